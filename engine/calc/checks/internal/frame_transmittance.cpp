#include "engine/calc/checks/internal/frame_transmittance.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/totals/item_areas.h"
#include "engine/model/additions.h"
#include "engine/model/panel.h"
#include "engine/model/side_additions.h"
#include "engine/model/window.h"
#include "engine/records/accessory.h"
#include "foundation/data/field_values.h"

namespace {

constexpr double SquareMetre = 1'000'000;

/// Sums the U of profiles by their areas. One without a value spoils the sum, unless its series
/// passes over such.
class TFrameSum {
public:
    TFrameSum(TBazaDateCDS& tables, const TSetariOV& settings)
        : FTab(tables), FSettings(settings) {}

    void AddWindow(const TFereastraUsa& window);
    void AddCoupling(const TProfilLegatura& coupling);
    TTransmitantaRama Result(double visibleArea) const;

private:
    void TakeSeries(const QString& series);
    double ValueOf(TDataSet& table, const QString& columns, const QVariantList& key) const;
    double ValueOf(const TProfil& profile) const;
    bool Add(double u, double area); ///< false without a value

    void AddSides(const TOchi& opening);
    void AddSash(const TRama& sash);
    void AddMullions(const TOchi& opening);
    void AddAdditions(const TFereastraUsa& window);

    TBazaDateCDS& FTab;
    const TSetariOV& FSettings;
    bool FIgnoraTransmit0 = false;
    double FUfDinScript = 0; ///< stands for that of every profile
    double FArea = 0;
    double FUTimesArea = 0;
    double FExcludedArea = 0;
    bool FHasFailed = false;
};

void TFrameSum::TakeSeries(const QString& series) {
    FHasFailed |= !FTab.SeteazaSerie(series);
    FIgnoraTransmit0 = FSettings.Read_TransmitantaDetaliataIgnora0(series);
}

double TFrameSum::ValueOf(TDataSet& table, const QString& columns, const QVariantList& key) const {
    if (FUfDinScript > 0)
        return FUfDinScript;
    return table.Active() && table.Locate(columns, key)
               ? CitesteCampFloat(table, "TransmitantaSuprafata")
               : 0;
}

double TFrameSum::ValueOf(const TProfil& profile) const {
    return ValueOf(*FTab.cdsProfile, "Cod_Mag;Varianta", {profile.Cod, profile.Varianta});
}

bool TFrameSum::Add(double u, double area) {
    if (u > 0) {
        FArea += area;
        FUTimesArea += u * area;
    } else if (!FIgnoraTransmit0) {
        FHasFailed = true;
    }
    return u > 0;
}

void TFrameSum::AddSides(const TOchi& opening) {
    for (const TLatura* side : opening.FormaNereg()->Laturi())
        Add(ValueOf(side->FProfil),
            (side->Length() + side->LengthC(cpTotal)) / 2 * side->FProfil.C_Total / SquareMetre);
}

/// Each of its bars counts together with the one that it closes on.
void TFrameSum::AddSash(const TRama& sash) {
    for (const TLatura* side : sash.FormaNereg()->Laturi()) {
        const TLatura& under = *LaturaCorespunzatoareDinOchi(sash, *side);
        const TProfil& ccv = side->FProfil;
        const TProfil& toc = under.FProfil;
        const double width =
            ccv.C_LuftSupCcvTotal() + toc.C_Int + toc.C_Luft + ccv.C_Total - ccv.C_Buza;
        const double area = (under.Length() + side->LengthC(cpTotal)) * width / 2 / SquareMetre;
        if (!Add(ValueOf(*FTab.cdsTransmitPrComb, "CodPrCcv;CodPrOchi", {ccv.Cod, toc.Cod}),
                 area) &&
            !Add(ValueOf(ccv), area))
            Add(ValueOf(toc), area);
    }
}

void TFrameSum::AddMullions(const TOchi& opening) {
    for (const TImpartLat& line : opening.FormaNereg()->FDimImpartLat)
        Add(ValueOf(line.Profil),
            (Distanta(line.St.P1, line.St.P2) + Distanta(line.Dr.P1, line.Dr.P2)) *
                line.Profil.C_Total / SquareMetre);
}

void TFrameSum::AddAdditions(const TFereastraUsa& window) {
    const bool excludesUnknown =
        FSettings.Read_TransmitantaDetaliataExclude0AdausToc(window.FSerieProfile);
    for (const TProfileSupLatura* list : window.PrSup().Liste()) {
        for (int index = 1; index <= list->Count(); ++index) {
            const TProfilSupLatura& bar = *list->GetProfile(index);
            const double area = bar.Vizibil() ? SuprafataMP(*list, index) : 0;
            if (area <= 0)
                continue;
            if (bar.FEsteAcc) {
                const TAccesoriu* accessory =
                    window.PrSup().AccesoriuDupaIDProfil(bar.FProfil.IDUnicProfil);
                const double ofScript = accessory ? accessory->CacheConsumDeb.OutU_Value : 0;
                Add(FUfDinScript > 0 ? FUfDinScript : ofScript, area);
            } else if (!Add(ValueOf(bar.FProfil), area) && excludesUnknown) {
                FExcludedArea += area;
            }
        }
    }
}

void TFrameSum::AddWindow(const TFereastraUsa& window) {
    TakeSeries(window.FSerieProfile);
    FUfDinScript = window.FTransmitantaSuprafataUf_DinScript;
    FHasFailed |= !window.FormaNereg();
    if (FHasFailed)
        return;
    for (const TOchi* opening : window.FOchiuri) {
        if (!opening->EOchiInToc())
            AddMullions(*opening);
        else if (opening->EOchiCuCcv())
            AddSash(*opening->Rama());
        else if (EOchiCuGeam(*opening))
            AddSides(*opening);
    }
    AddAdditions(window);
    if (FArea == 0 && FIgnoraTransmit0)
        AddSides(*window.Toc()->Ochi());
}

void TFrameSum::AddCoupling(const TProfilLegatura& coupling) {
    TakeSeries(coupling.FProfil.Serie);
    Add(ValueOf(coupling.FProfil), coupling.SuprafataMP());
}

TTransmitantaRama TFrameSum::Result(double visibleArea) const {
    if (FHasFailed)
        return {};
    const double area = visibleArea - FExcludedArea;
    return {area, FArea > 0 ? FUTimesArea / FArea : 0, FArea > 0 || area <= 0.0001};
}

} // namespace

TTransmitantaRama TransmitantaRama(TBazaDateCDS& tables, const TObjComanda& item) {
    TFrameSum sum(tables, item.FOVEng.SetariOV());
    for (const TFereastraUsa* window : WindowsOfItem(item))
        sum.AddWindow(*window);
    if (const TPanou* panel = AsPanel(item)) {
        for (const TProfilLegatura* coupling : panel->ProfileLegatura())
            sum.AddCoupling(*coupling);
    }
    return sum.Result(SuprafataProfilVizibilMPTotal(item));
}
