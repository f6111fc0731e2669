#pragma once

#include "engine/calc/cutlist/measures/piece_size.h"
#include "engine/records/enumerations.h"

#include <QHash>

#include <functional>
#include <vector>

class TDataSet;

// Dividing a piece that is longer than its bars.

/// The joint at one end of a piece.
struct TImbinareCapat {
    QString CodPrindere = {};
    QString DenImbinare = {};
};

/// A piece as its row tells it, or a part of that piece.
struct TDimProfilLaAdaugare : TDimensiuni_DimDebGen {
    double LungPOrig = 0;        ///< before the catalogue's allowances
    double LungO_Nerotunjit = 0; ///< before it is shortened to whole steps
    double LungBandouFrezat = 0;
    TImbinareCapat ImbinareA, ImbinareB;
    double Unghi1 = 0; ///< as the ends are shown: those of a turned profile change places
    double Unghi2 = 0;
    double UBeta1 = 90; ///< the tilt of the blade
    double UBeta2 = 90;
    bool ScurtareProfilStart = false; ///< shortened, so that the last part is long enough
};

/// What the saw takes of a bar.
struct TSaw {
    double GrosimeDisc = 5;
    int PierdereLaInceput = 0;
    int PierdereLaSfarsit = 0;
    bool IndreaptaRest = false; ///< the rest is cut straight once more

    static TSaw Of(const TDataSet* machineSettings);
    double UsableLength(int bar) const;
};

/// The bars of an article in one colour.
struct TBarKind {
    QString Cod;
    QString Culoare;
    int LungBara = 0; ///< 0 when it isn't known
};

/// What the stock knows of them. Each answers 0 for nothing, as an empty function does.
struct TOffcutStock {
    std::function<int(const TBarKind&)> ShortestOffcut = {};
    std::function<int(const TBarKind&)> ShortestUseful = {}; ///< what is shorter is thrown away
};

/// Divides pieces for one cut list. For each kind of bar it keeps the one offcut that is being used
/// up, and asks the stock only once.
class TBarDivider {
public:
    explicit TBarDivider(const TSaw& saw = {}, TOffcutStock stock = {})
        : FSaw(saw), FStock(std::move(stock)) {}

    /// The parts from end A on; the piece itself when it stays whole, as one with a tip does.
    std::vector<TDimProfilLaAdaugare> Divide(const TDimProfilLaAdaugare& piece,
                                             TTipImpartPrInDebLaBara mode, const TBarKind& bars);
    /// Into equal parts, or into whole bars after the offcut.
    int NrBucatiPeBare(const TDimensiuni_DimDebGen& piece, bool swDinRestStoc,
                       const TBarKind& bars);
    int LungRestDinStoc(const TBarKind& bars);

private:
    std::vector<TDimProfilLaAdaugare> IntoWholeBars(const TDimProfilLaAdaugare& piece, int count,
                                                    const TBarKind& bars);
    void CutFromOffcut(double length, const TBarKind& bars);
    int LungMinCapeti(const TBarKind& bars);
    void SeteazaLungRestDinStoc(const TBarKind& bars, int length);

    TSaw FSaw;
    TOffcutStock FStock;
    QHash<QString, int> FLungRestDinStoc;
    QHash<QString, int> FLungMinCapeti;
};
