/*
 * Declares how to open a bulk row sink for either database.
 */
#pragma once

#include "samples/tables/row_writer.h"

std::unique_ptr<TRowSink> OpenPostgresSink(const TConnectionSettings& settings);
std::unique_ptr<TRowSink> OpenMySqlSink(const TConnectionSettings& settings);
