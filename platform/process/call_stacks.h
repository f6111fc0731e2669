#pragma once

#include <QString>

/// A report for whoever looks for a fault: where this thread raised its last error, and the call
/// stacks of all threads, each of which is interrupted for a moment. It holds names and addresses
/// of functions, nothing of the data that they work on.
QString CallStacks();
