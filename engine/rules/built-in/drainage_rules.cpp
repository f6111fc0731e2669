// The caps over the drains of a window's level bars, and the labour of milling these.

#include "engine/model/frame.h"
#include "engine/model/shape_queries.h"
#include "engine/model/window.h"
#include "engine/rules/built-in/articles.h"
#include "engine/rules/built-in/rule_colours.h"
#include "engine/rules/links/table_rows.h"
#include "foundation/numbers/rounding.h"

namespace {

/// The arguments: the distance from the ends, the step, the labour, and where caps are placed and
/// where labour is counted: T the frame, B its transoms, C the sashes that open outward.
class TDrainCounter {
public:
    explicit TDrainCounter(const TRuleCall& call) : FCall(call), FWindow(*call.I.IFereastra) {}

    void Add() {
        AddToFrame();
        AddToTransoms();
        for (const TRama* sash : FWindow.Cercevele())
            if (!sash->DeschidereInterior())
                AddToBar(u'C', sash->ProfilJos(), sash->Width());
        if (FMilled > 0)
            TRuleCall(FCall.Links, *FindRule("MT"), {FCall.Text(2), QString::number(FMilled)})
                .Run();
    }

private:
    bool IsNamed(int argument, QChar place) const {
        return FCall.Param.value(argument, "TB").contains(place, Qt::CaseInsensitive);
    }
    bool GetsCaps(QChar place) const { return IsNamed(3, place); }
    bool IsMilled(QChar place) const { return IsNamed(4, place); }

    qint64 NrPicuratori(double length) const {
        const double between = double(TrunchiazaPrecis(length)) - 2.0 * FCall.Whole(0);
        const int step = FCall.Whole(1);
        if (step == 0)
            return 0;
        return std::max<qint64>(TrunchiazaPrecis(between / step) + 1 + (between > 0), 0);
    }

    void AddToFrame() {
        const double width = FWindow.Toc()->Width();
        if (IsMilled(u'T'))
            FMilled += NrPicuratori(width);
        const TFormaNereg* shape = FWindow.FormaNereg();
        if (!shape || !GetsCaps(u'T'))
            return;
        const std::vector<TLatura*> bottom = LaturiTocJos(*shape);
        for (const TLatura* side : bottom)
            AdaugaPicurator(side->FProfil, NrPicuratori(side->LengthX()));
        if (bottom.empty() && EsteCuDouaLaturi(*shape))
            AdaugaPicurator(shape->Latura()->FProfil, NrPicuratori(width));
    }

    void AddToTransoms() {
        for (const TBandouSort& bar : FWindow.Bandouri()) {
            const TOchi& opening = *bar.Ochi;
            if (!opening.EOchiInToc())
                continue;
            if (const TImpartLat* line = bar.PImpLat()) {
                const TImpartLat& first = opening.FormaNereg()->FDimImpartLat.front();
                if (first.Bottom() - first.Top() < first.Right() - first.Left())
                    AddToBar(u'B', line->Profil, line->Right() - line->Left());
            } else if (opening.FImpartire == imORIZONTAL) {
                AddToBar(u'B', bar.Profil(), opening.FWidth);
            }
        }
    }

    void AddToBar(QChar place, const TProfil& profile, double length) {
        const qint64 count = NrPicuratori(length);
        if (GetsCaps(place))
            AdaugaPicurator(profile, count);
        if (IsMilled(place))
            FMilled += count;
    }

    /// The row of the colour that is seen from outside.
    TZDClientDataSet* CuloarePicurator(const TProfil& profile) const {
        const TTabelePentruLegaturi& tables = FCall.Tab;
        if (profile.ArePlacareExt())
            return ColourRow(FCall, tables.cdsCuloriPlc, profile.CulPlcExt.Culoare);
        if (!profile.CulAplExt.Culoare.isEmpty())
            return ColourRow(FCall, tables.cdsCuloriApl, profile.CulAplExt.Culoare);
        return ColourRow(FCall, tables.cdsCulori, profile.CulBaza.Culoare);
    }

    void AdaugaPicurator(const TProfil& profile, qint64 count) const {
        TZDClientDataSet* colours = count > 0 ? CuloarePicurator(profile) : nullptr;
        const QString code = TextIn(colours, "CodPicuratori");
        if (code.isEmpty())
            return;
        const QString colourCode = TextIn(colours, "CuloarePicuratori");
        const TDataSet* own =
            colourCode.isEmpty() ? nullptr : RowWith(colours, "CodCuloare", {colourCode});
        if (!own && !colourCode.isEmpty())
            ReportMissingColour(FCall, FCall.Label(), colourCode, FWindow.FSerieProfile);
        if (!LocateArticleIn(FCall, code, TextIn(own, "CategorieCuloare")))
            return;
        TRuleArticle cap = CurrentArticle(FCall, {code, TextIn(own, "CategoriePretBaza")});
        cap.Culoare = TextIn(own, "Culoare");
        cap.CodCuloare = colourCode;
        cap.NameColour(cap.Culoare);
        cap.Cantitate = cap.NrBuc = double(count) * FCall.I.ICant;
        cap.TabelCulOrigine = colours;
        FCall.Links.AdaugaArticol(cap);
    }

    const TRuleCall& FCall;
    const TFereastraUsa& FWindow;
    qint64 FMilled = 0;
};

void Picuratori(const TRuleCall& call) {
    if (InWindow(call))
        TDrainCounter(call).Add();
}

} // namespace

TRules DrainageRules() {
    return {{"Picuratori", "iit|tt", Picuratori}};
}
