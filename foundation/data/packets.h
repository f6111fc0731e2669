#pragma once

#include "foundation/data/zd_client_dataset.h"
#include "foundation/records/name_values.h"

#include <functional>

// Tables inside files, blobs and texts. A damaged packet raises EFormatError.

/// The table kept in a blob field; none when the field is empty and, when asked, when it is
/// damaged.
std::unique_ptr<TZDClientDataSet> CDSDinCampBlob(const TField& blob, bool ignoreErrors = false);

/// The parameters kept in a blob field, a row each: `Name`, `Value` as text, and `Type`, which
/// VariantDinTextCuTip understands.
QList<TOVNameValuePair> CitestePerechiDinBlob(const TField& blob, bool unknownAsNull = false);

/// An open table as hexadecimal text, packed as a ZIP archive when asked; empty for a closed one.
QString CDSInHex(const TClientDataSet& dataSet, bool packed = false);
QString CDSInBase64(const TClientDataSet& dataSet);

/// The table takes the packet's columns.
void IncarcaCDSDinBase64(TClientDataSet& dataSet, const QString& text);

/// Called for each row that comes from other columns, before it is posted.
using TLaCopiereRand = std::function<void(const TDataSet& stored, TDataSet& target)>;

// An open table keeps its columns and indexes: the rows of a packet with other columns are copied,
// field by field of the same name. An empty packet leaves no rows.

void IncarcaCDSDinStreamCompatibil(TClientDataSet& dataSet, const QByteArray& packet,
                                   const TLaCopiereRand& onRow = {});
/// Reads texts of CDSInHex, packed or not.
void IncarcaCDSDinHex(TClientDataSet& dataSet, const QString& text,
                      const TLaCopiereRand& onRow = {});

/// False when the file doesn't exist.
bool IncarcaCDSDinFisier(TClientDataSet& dataSet, const QString& fileName);
/// Whether the file exists and holds a table. One that doesn't load is deleted.
bool VerificaFisierCDS(const QString& fileName);
