#pragma once

#include "engine/model/order.h"
#include "engine/records/accessory.h"

// What a designer does, a call for each step, with the catalogue's defaults. A step that is refused
// raises Exception.

/// What the windows of a new order start with. What is left empty is the sub-series' default.
struct TOrderDefaults {
    QString Series = "Brădet 70";
    QString SubSeries = "Standard";
    TCuloareSimplu Colour = {};
    QString Glass = {};
    QString PriceSet = "Retail";
};
std::unique_ptr<TComandaCFU> NewOrder(TOVEngineBase& engine, const TOrderDefaults& defaults = {});

struct TFrameDesign {
    double Width = 0;
    double Height = 0;
    QString Kind = "Fereastra"; ///< or "Usa", "UsaBalcon"
    /// Clockwise, and stretched to the size. A rectangle without any.
    std::vector<TSideStart> Outline = {};
    int Pieces = 1;
    QString Code = {};
};
TFereastraUsa& AddWindow(TComandaCFU& order, const TFrameDesign& frame);
TFereastraUsa& AddWindow(TPanou& panel, const TFrameDesign& frame);

TPanou& AddPanel(TComandaCFU& order, const QString& code = {});
/// Beside the panel's last window (ppVERTICAL), or below it.
TProfilLegatura& AddCoupling(TPanou& panel, TPozitieProfil direction);

inline TOchi& RootOf(const TFereastraUsa& window) {
    return *window.Toc()->Ochi();
}

// Each size is that of a part, between axes; one more part takes the rest. These answer the parts
// from the left, or from the top.
std::vector<TOchi*> AddMullions(TOchi& opening, const std::vector<double>& widths);
std::vector<TOchi*> AddTransoms(TOchi& opening, const std::vector<double>& heights);
std::vector<TOchi*> AddFrenchMullion(TOchi& opening, double width);

/// Answers the opening inside the sash. Beside a French mullion the second leaf comes with it.
TOchi& AddSash(TOchi& opening, TModDeschidere mode, bool opensInward = true);

/// Between the panes, evenly.
void AddGlazingBars(TOchi& opening, int upright, int level);
/// One of the catalogue's accessories, by its name. Its sizes are typed, not measured.
TAccesoriu& AddAccessory(TAccesorii& list, const QString& name, double quantity,
                         const TPointD& size = {});
/// A profile of the item's series, outside what that side has already.
void AddExtension(TObjComanda& item, TPozitieProfilSDSJ side, const QString& code);
