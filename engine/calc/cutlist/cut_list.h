#pragma once

#include "engine/calc/cutlist/order_parts.h"
#include "engine/records/enumerations.h"

#include <QString>

#include <functional>
#include <optional>

class TDataSet;
class TStringTree;

/// What a cut list is to hold.
struct TOptiuniDimDeb {
    /// Only that for cutting has frames, sashes, mullions, beads and welding rows.
    TTipGenerareDimDeb TipGenerare = tgddDebitare;
    bool swCuID = false;               ///< a row for each copy of a window, with its own numbers
    bool swFeronerie = false;          ///< hardware that is cut to size
    bool swInclusivSipciNereg = false; ///< the beads of shaped windows
    bool swUnghiLaBolte = false;       ///< arches get their angles, and nothing added for bending
    bool DebitareCompleta = false;     ///< also windows that their order hides
    /// The machines, as its current row. Without it each series has those of the catalogue.
    const TDataSet* SetariMasini = nullptr;
};

/// The column `Ordine` of a cut list: what a piece is.
enum TOrdineDebitare {
    odToc = 1,
    odPrag = 2,
    odBandou = 3,
    odStulp = 4,
    odCercevea = 5, ///< and its drip profile
    odImbinare = 6,
    odAdausToc = 7,
    odBagheta = 8,
    odPrSupBagheta = 9,
    odMontaj = 10,
    odAccesoriu = 11,
    odFeronerieDinDesen = 12,
    odSprosInterior = 13,
    odSprosAplicat = 14,
    odUmplutura = 15,
    odSetFeronerie = 100,
};

/// Turns orders into the cut list: a row for each piece that is cut or delivered, in the engine's
/// `DateList().cdsDimDebGen`. It also fills the welding lists, `cdsImaginiProfileList` and
/// `cdsAccCompPanlux`, and leaves drawer numbers with windows, frames and mullions.
///
/// What the catalogue lacks is reported in the tree of messages, and the run goes on. One engine
/// makes one list at a time.
class TCalculareDimDebGen {
public:
    /// Each run empties both trees first. The callback may show them afterwards.
    TCalculareDimDebGen(TOVEngineBase& engine, TStringTree& tree, TStringTree& treeWarn,
                        std::function<void(bool)> afiseazaMesajeTree = {});

    /// The columns `Imagine` and `ListaAccScriptIndex` count in the engine's `DefRapoarte()`, whose
    /// `ListaObj` and `ListaAccScript` grow: the caller empties those before the orders go.
    void CalculeazaDimDebitareGen(const std::vector<TComandaCFU*>& orders,
                                  const TElementeComenzi& parts, const TOptiuniDimDeb& options);

    /// Asks how many empty labels the welding list begins with. Without it there are none.
    std::function<std::optional<QString>(const QString& caption, const QString& prompt,
                                         const QString& defaultText)>
        OnInputQuery;

    // Runs with a generator of their own, which leave `DefRapoarte()` as it was. Without trees the
    // messages are dropped. After the first two, an order that is alone gets copies of the list and
    // of `cdsAccCompPanlux`.
    static void CalculareDimDebGenPtConsum(const std::vector<TComandaCFU*>& orders,
                                           TStringTree* tree = nullptr,
                                           TStringTree* treeWarn = nullptr);
    /// All that production needs, copy by copy.
    static void CalculareDimDebGenCuIDPtTest(const std::vector<TComandaCFU*>& orders,
                                             TStringTree* tree = nullptr,
                                             TStringTree* treeWarn = nullptr);
    /// The same without hardware.
    static void CalculareDimDebGenCompletaPtTeste(const std::vector<TComandaCFU*>& orders);
    static void CalculareDimDebGenPtNecesar(TComandaCFU& order, const TElementeComenzi& parts);

private:
    TOVEngineBase& FOVEng;
    TStringTree& FTree;
    TStringTree& FTreeWarn;
    std::function<void(bool)> FAfiseazaMesajeTree;
};
