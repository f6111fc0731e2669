#pragma once

#include <QDateTime>

#include <optional>
#include <vector>

// Which panes are cut from which sheets, by cuts that run right across what they divide. Lengths
// are whole millimetres; X is the width, Y the height.

enum class TDirTaiere : quint8 { dtORIZ, dtVERT };
enum class TDirPrimaTaietura { ptIndiferent, ptOrizontal, ptVertical };
/// Where a glass is described: as a layer of glass units, as a whole unit, or among the
/// accessories.
enum class TSursaGeam { sgStraturi, sgTermopan, sgCompAcc };
using enum TDirTaiere;
using enum TDirPrimaTaietura;
using enum TSursaGeam;

/// The records whose names the bar plans use, too.
namespace PanluxBaza {

/// A pane to cut.
struct TDeOptimizat {
    int X = 0;
    int Y = 0;
    QString NumeCom, NrComanda; ///< its order
    QString Descriere, Descriere2, ObsOchi;
    QString DenTermopan;
    QString FormaNereg; ///< a mark, when it is cut to a shape afterwards
    int NrCrt = 0;      ///< its glass unit
    QChar Fata;         ///< its letter within that unit
    int CodCicluProd = 0;
    QString CodBare;
    QString CodDist1, CodDist2, CodGeam1, CodGeam2, CodGeam3; ///< the unit's spacers and panes

    bool operator==(const TDeOptimizat&) const = default;
};

struct TSetariProfile {
    int RefolosireResturi = 0; ///< how readily stored offcuts are used, 0 to 10
    int AruncaXsauY = 0;       ///< an offcut with one side below this is waste
    int AruncaXsiY = 0;        ///< so is one with both sides below this
    int LatMinTaiere = 0;      ///< the narrowest strip that can be broken off
    double GrosimeDisc = 0;
    bool Rotire = false; ///< panes may be turned
    bool SlefuireLowE = false;
    TDirPrimaTaietura DirPrimaTaietura = ptIndiferent;

    int Kerf() const; ///< GrosimeDisc, rounded up
    /// Whether a free rectangle is an offcut worth keeping.
    bool IsOffcut(int x, int y) const;
};

/// A rectangle of a sheet: free, or with a pane at its lower left corner and two rests. The first
/// cut takes Rest1 off, the second one parts the pane from Rest2.
struct TPasTaiere {
    int X = 0;
    int Y = 0;
    int CodRest = 0; ///< -1 for an offcut that isn't in the stock yet
    std::optional<TDeOptimizat> Geam;
    bool Rotit = false;
    TDirTaiere PrimaTaiere = dtORIZ;
    int Rest1 = -1; ///< indexes in the sheet's steps; -1 for none
    int Rest2 = -1;

    // The pane's sides as it lies
    int XGeam() const { return Rotit ? Geam->Y : Geam->X; }
    int YGeam() const { return Rotit ? Geam->X : Geam->Y; }
    bool operator==(const TPasTaiere&) const = default;
};

/// A sheet or a stored offcut with its cuts.
struct TOptimizat {
    int X = 0;
    int Y = 0;
    int CodRest = 0;
    bool Coala = false; ///< a whole sheet
    QString CodCoala;
    /// A tree in pre-order: the whole sheet first, and Rest1 with all its steps before Rest2.
    std::vector<TPasTaiere> PasTaiere;

    bool operator==(const TOptimizat&) const = default;
};

} // namespace PanluxBaza

using TListaOptimizata = std::vector<PanluxBaza::TOptimizat>;

/// Whole sheets in the stock.
struct TCoala {
    int X = 0;
    int Y = 0;
    int NrBuc = 0;
    QString CodCoala;
};
using TArrayOfTCoala = std::vector<TCoala>;

/// Offcuts in the stock.
struct TRest {
    int X = 0;
    int Y = 0;
    int CodRest = 0;
    int Vechime = 0; ///< age
    int NrBuc = 0;
};
using TArrayOfTRest = std::vector<TRest>;

/// One kind of glass: its panes, and the plan for them.
struct TGeamOpti {
    TSursaGeam SursaGeam = sgStraturi;
    QString Cod;
    QString Denumire;
    double Grosime = 0;
    int StocColi = 0, StocCapeti = 0, ColiRamase = 0;
    PanluxBaza::TSetariProfile Setari;
    std::vector<PanluxBaza::TDeOptimizat> ListaInit;  ///< as they came
    std::vector<PanluxBaza::TDeOptimizat> DeOptiInit; ///< in the order of the search
    TArrayOfTCoala ListaColiIn;                       ///< the sheets that were offered

    TListaOptimizata Opti;
    double vPierdere = 0, vCapeti = 0; ///< waste and new offcuts, per cent
    int vNrCapetiIn = 0, vNrCapetiOut = 0, vNrColiIn = 0, vMetoda = 0;
    int vNrTai = 0, vLungTai = 0;        ///< the cuts
    std::vector<qint64> vListaSupCapeti; ///< the areas of the new offcuts, largest first
    double vSupCapeti = 0;
    int NrOpti = 0;
    QDateTime DataOpti;

    /// Answers the new pane, for the caller to tell the rest of it.
    PanluxBaza::TDeOptimizat& AdaugaGeamLaListaInit(const QString& numeCom,
                                                    const QString& descriere, int nrCrt, int x,
                                                    int y);
    double SupTotalIntratMP() const; ///< of the sheets and offcuts that are cut, m²
    void ClearMeasures();
};
using ArrayOfTListaGeamuri = std::vector<TGeamOpti>;

bool EsteDeAruncat(int aruncaXsauY, int aruncaXsiY, int x, int y);

/// A step with the place of its lower left corner on the sheet.
struct TPlacedStep {
    const PanluxBaza::TPasTaiere* Step;
    int Left;
    int Bottom;
};
std::vector<TPlacedStep> PlacesOfSteps(const PanluxBaza::TOptimizat& sheet, int kerf);
