#pragma once

#include <QString>

class TFolderCache;

/// Gives a new catalogue what is the installation's own in the current one: the parameters of its
/// server, and the values of its price additions. One of another supplier stays as it is.
void CarryOverToNewCatalogue(TFolderCache& current, TFolderCache& fresh,
                             const QString& supplierCode);
