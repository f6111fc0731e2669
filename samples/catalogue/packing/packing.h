#pragma once

#include <QString>

/// Makes a catalogue archive of a folder of text files (see AppendRowsOfText):
///
///     general/Manopera.table                     Manopera.cds
///     series/B70/Profile.table                   B70Profile.cds
///     changes/B70_A65Standard_Profile.table      B70_A65Standard_Profile.cds
///     translation/English.table                  Translation\English.cds: of texts
///     translation/names/Romana.table             Translation\Date\Romana.cds: of the catalogue's
///     names files/Images/B70.101.dxf                   Images\B70.101.dxf, as it is
///
/// A table that has no file is packed without rows. Raises EFormatError, which names the file and
/// the line.
void PackCatalogue(const QString& folder, const QString& archiveFile);
