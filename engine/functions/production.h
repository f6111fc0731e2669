#pragma once

#include "foundation/text/string_list.h"

class TDataSet;
class TOVEngineBase;

/// Where a cut piece is laid: a compartment such as "2C" of a numbered cart.
struct TSertarCarucior {
    QString Sertar;
    int Carucior = 0;

    bool operator==(const TSertarCarucior&) const = default;
};

/// For the piece of this number, by the saw's racks; nowhere when it has none. `side` is "Sus",
/// "Jos" or another one.
TSertarCarucior GenereazaSertarCarucior(const TDataSet* machineSettings, int number,
                                        const QString& side, const QString& profileType);

/// The matching files in the matching folders of root + base folder, as "BASE\FOLDER\FILE".
TStringList CautaFisiereCNC(const QString& root, const QString& baseFolder,
                            const QString& folderPattern, const QString& filePattern);

/// Whether the bar optimiser keeps the stock of bars.
bool GestiuneBareStocOpti(const TOVEngineBase& engine);
