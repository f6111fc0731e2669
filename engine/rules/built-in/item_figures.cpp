#include "engine/rules/built-in/item_figures.h"

#include "engine/design/totals/item_areas.h"
#include "engine/design/totals/item_materials.h"
#include "engine/design/totals/panel_totals.h"
#include "engine/design/totals/window_counts.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"

namespace {

double SashesOfItem(const TFereastraUsa& window) {
    return window.FramesCount() - 1;
}
double SashesOfItem(const TPanou& panel) {
    return NrCercevele(panel);
}

double PerimeterOfItem(const TFereastraUsa& window) {
    return Perimetru(window);
}
double PerimeterOfItem(const TPanou& panel) {
    return PerimetruPtMontaj(panel);
}

template <class TItem>
double NamedFigureOf(const TItem* item, const QString& name) {
    if (!item)
        return 1;
    if (name == u"glasses")
        return NrGeamuri(*item);
    if (name == u"frames" || name == u"sashes")
        return SashesOfItem(*item);
    if (name == u"activesashes")
        return NrCerceveleActive(*item);
    if (name == u"perimeter")
        return PerimeterOfItem(*item) / 1000;
    if (name == u"area")
        return SuprafataTamplarieMPBrutTotal(*item);
    if (name == u"sqm")
        return SuprafataTamplarieMP(*item);
    if (name == u"glass_sqm")
        return SuprafataGeamMP(*item);
    int supplyTerm = 0;
    const double ofAllPieces = GreutateInKgDinConsumPart(*item, true, supplyTerm);
    const int pieces = item->NrBucatiTotal();
    return pieces > 0 ? ofAllPieces / pieces : 0;
}

} // namespace

std::optional<double> FigureOfItems(const TRuleCall& call, const QStringList& known) {
    const QString name = call.Text(0);
    if (known.contains(name))
        return NamedFigureOf(call.I.IFereastra, name) * NamedFigureOf(call.I.IPanou, name);
    call.ReportText(call.I.IApelant + ": " + call.Rule.Nume + "(" + name + "?");
    return std::nullopt;
}
