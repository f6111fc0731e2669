#include "engine/calc/cutlist/rows/welding_rows.h"

#include "engine/calc/cutlist/rows/row_columns.h"
#include "engine/calc/cutlist/rows/welding_drills.h"
#include "engine/design/features/item_features.h"
#include "engine/design/features/window_features.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/functions/colours.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/model/order.h"
#include "engine/model/side_additions.h"
#include "engine/vocabulary/kinds.h"
#include "foundation/data/field_values.h"
#include "foundation/data/marks.h"
#include "foundation/numbers/rounding.h"

namespace {

/// The sides that the machine joins, and whether it can't take the frame at all.
struct TWeldedSides {
    int NrLaturi = 4;
    bool Exclus = false;
};

TWeldedSides WeldedSidesOf(const TCutListRun& run, const TRama* frame) {
    if (!frame)
        return {};
    const TOchi& opening = *frame->Ochi();
    const bool areAlike = ToateLaturileAuAcelasiProfil(opening, true, true);
    TWeldedSides sides;
    if (run.SetariMasini && CitesteCampBoolean(*run.SetariMasini, "Sudura_DoarCuPrindreMecanica")) {
        sides.NrLaturi = !ToateColturileSePrindMecanic(opening) ? 0
                         : areAlike                             ? 4
                         : TreiLaturiAuAcelasiProfil(opening)   ? 3
                                                                : 0;
    } else {
        sides.NrLaturi = areAlike && ToateColturileSeSudeaza(opening)                   ? 4
                         : EsteDreptunghi_TreiLaturiAuAcelasiProfilSiSeSudeaza(opening) ? 3
                                                                                        : 0;
        sides.Exclus = sides.NrLaturi == 0;
    }
    return opening.FormaEsteDreptunghi() ? sides : TWeldedSides{0, true};
}

double WithWeldersAllowance(const TCutListRun& run, double size, const TProfil& profile) {
    size = RotunjesteLaCifra(size, -2);
    if (run.LocateProfile(profile) &&
        CitesteCampBoolean(*run.Tab.cdsProfile, "DeviatieDebitareSiLaSudura"))
        AdaugaDeviatiiDebitare(size, *run.Tab.cdsProfile, false);
    return size;
}

/// Gives a window's profile the colour that it is stocked in, and answers that colour's code.
QString TakeStockColour(const TCutListRun& run, TProfil& profile) {
    run.AplicaInversareProfil(profile, run.DG.FerUsa->Toc()->Ochi());
    TDataSet& colours = *run.Tab.cdsCulori;
    if (LocateColour(colours, profile.CulBaza.Culoare)) {
        const QString stocked = CitesteCampString(colours, "CuloareBaza");
        if (!stocked.isEmpty() && LocateColour(colours, stocked)) {
            profile.CulBaza.Culoare = stocked;
            profile.CulBaza.CodCuloare =
                VariantaCodCuloare(profile.VariantaCodCuloare, colours, {run.DG.Nod, profile.Cod});
            profile.CulBaza.CategorieCuloare = CitesteCampString(colours, "CategorieCuloare");
        }
    }
    return run.CodCuloare(profile);
}

QString CodPrSupSudat(const TRama& frame, TPozitieProfilSDSJ position) {
    const TLatura* side = frame.LaturaPozitie(position);
    const TProfilSupLatura* bar =
        side && side->FProfileSupLatura ? side->FProfileSupLatura->PrimulProfilVizibil() : nullptr;
    return bar && bar->FSuduraSt && bar->FSuduraDr ? bar->FProfil.Cod : QString();
}

/// "width;height;thickness;bar code;kind" for each pane of a frame, or of the whole window.
QString DescriereTermopane(const TCutListRun& run, const TRama* frame, int nrBucata) {
    QStringList lines;
    for (const TOchi* opening : OchiuriCuGeam(*run.DG.FerUsa)) {
        if (frame && opening->RamaInCareEste() != frame)
            continue;
        const TPointD size = DeterminaDimensiuniCotaGeam(*opening);
        TDataSet* kinds = run.Tab.cdsTipuriUmplutura;
        const int kind = FindRow(kinds, "Denumire", {opening->DenTermopan()})
                             ? CitesteCampInteger(*kinds, "Tip")
                             : 0;
        lines << QStringList{QString::number(RotunjesteLaIntreg(size.X)),
                             QString::number(RotunjesteLaIntreg(size.Y)),
                             QString::number(opening->FGrosimeTermopanDinConsum),
                             CodBareUmplutura(*opening, nrBucata), QString::number(kind)}
                     .join(';');
    }
    return lines.join("\r\n");
}

void FillWeldedItem(TCutListRun& run, const TRamaDeSudat& frame) {
    const TDateGenerale_DimDebGen& DG = run.DG;
    TRowFiller& row = run.WeldingRows;
    static const QSet<QByteArray> ofOrder{"FisierComanda",  "NumeClient",   "CodDocument",
                                          "IDUnicOferta",   "IDUnicClient", "NrOferta",
                                          "DataLivrare",    "DataMontaj",   "CodUnicOferta",
                                          "CodUnicComanda", "CodCicluProd", "CodInternComanda"};
    for (const auto& [column, value] : run.OrderColumns)
        if (ofOrder.contains(column))
            row.Set(column, value);

    TObiectDimDeb item = DG.Obiect;
    item.TipObj.truncate(1);
    const bool isNamed = item.PozFerUsa >= 1 || DG.Comanda->FswSeFolosesteCodifElemente;
    row.Set({{"TipObj", DG.Obiect.TipObj},
             {"PozFerUsa", item.PozFerUsa},
             {"CodObiect", item.CodObj},
             {"Amplasare", item.Amplasare},
             {"Obiect", isNamed ? NameOfItem(*DG.Comanda, item) : QString()},
             {"ObiectNrBuc", DG.Obj.NrBuc},
             {"ObiectSerie", DG.Obj.Serie},
             {"ObiectCul", DG.Obj.Culoare.CuloareCompleta()},
             {"Imagine", DG.Obj.Imagine + ";x;" +
                             QString::number(frame.Rama ? frame.Rama->Ochi()->FNrOchi : 0)},
             {"Ordine", DG.Ordine}});
}

void FillWeldedProfiles(TRowFiller& row, const TRamaDeSudat& frame) {
    const auto& [left, top, right, bottom] = frame.Profile;
    const QString program = QString::asprintf("%.4d", frame.CodMasina.toInt()).left(4);
    row.Set({{"Marca", top.Marca},
             {"SerieProfile", top.Serie},
             {"DenP", top.Denumire},
             {"SufixCod", top.SufixCod},
             {"TipProfil", top.TipProfilConsDeb},
             {"CodP", top.CodDinFunctiiDacaEsteExDebitare()},
             {"CodPSus", top.CodDinFunctiiDacaEsteExDebitare()},
             {"CodPSt", left.CodDinFunctiiDacaEsteExDebitare()},
             {"CodPDr", right.CodDinFunctiiDacaEsteExDebitare()},
             {"CodRealPJos", bottom.CodDinFunctiiDacaEsteExDebitare()},
             {"PrJosUnghiIntreg", MarkIf(bottom.UnghiIntregStDr())},
             {"CodMasina", frame.CodMasina},
             {"HOLLINGER_MSE", program.repeated(4)}});
    if (!bottom.PrindereMecSt && !bottom.PrindereMecDr)
        row.Set("CodPJos", bottom.CodDinFunctiiDacaEsteExDebitare());
}

void FillWeldedColour(TRowFiller& row, const TProfil& profile, const QString& code) {
    row.Set({{"CuloareP", profile.CuloareCompleta()},
             {"CuloareAfisata", profile.CuloareCompleta()},
             {"CodCuloare", code},
             {"CodCuloareAfisata", code},
             {"CatCuloareP", profile.CulBaza.CategorieCuloare},
             {"CatPretCuloareAplInt", profile.CulAplInt.CategoriePret},
             {"CatPretCuloareAplExt", profile.CulAplExt.CategoriePret}});
}

void FillWeldedWindow(TCutListRun& run, const TRama& frame, int nrBucata) {
    TFereastraUsa& window = *run.DG.FerUsa;
    const TRama& outer = *window.Toc();
    run.WeldingRows.Set({{"CodPSupSudatSt", CodPrSupSudat(outer, ppSt)},
                         {"CodPSupSudatDr", CodPrSupSudat(outer, ppDr)},
                         {"CodPSupSudatSus", CodPrSupSudat(outer, ppSus)},
                         {"CodPSupSudatJos", CodPrSupSudat(outer, ppJos)},
                         {"Termopane", DescriereTermopane(run, &frame, nrBucata)},
                         {"TermopaneFereastra", DescriereTermopane(run, nullptr, nrBucata)},
                         {"SW_TOC", MarkIf(&frame == &outer)},
                         {"UsaDupaDen", MarkIf(EsteTipUsa(window))},
                         {"UsaDupaFero", MarkIf(AreFeronerieDeUsa(window))},
                         {"UsaDupaFeroBroasca", MarkIf(AreFeronerieCuBroasca(window))},
                         {"UsaBalcon", MarkIf(EsteTipUsaBalcon(window))},
                         {"TipImbColt", TipImbColt(window)},
                         {"CuloarePlc", window.FCuloarePlc}});
}

/// The bars that a sash closes on.
void FillParentProfiles(TRowFiller& row, const TOchi& parent) {
    const auto kind = [](const TProfil& profile) { return int(TipProfilSimpluConsDeb(profile)); };
    row.Set({{"CodPrStParinte", parent.ProfilSt().Cod},
             {"CodPrDrParinte", parent.ProfilDr().Cod},
             {"CodPrSusParinte", parent.ProfilSus().Cod},
             {"CodPrJosParinte", parent.ProfilJos().Cod},
             {"TipPrStParinte", kind(parent.ProfilSt())},
             {"TipPrDrParinte", kind(parent.ProfilDr())},
             {"TipPrSusParinte", kind(parent.ProfilSus())},
             {"TipPrJosParinte", kind(parent.ProfilJos())}});
}

} // namespace

void AdaugaRamaLaListaSuduri(TCutListRun& run, const TRamaDeSudat& frame) {
    const TWeldedSides sides = WeldedSidesOf(run, frame.Rama);
    const double width = WithWeldersAllowance(run, frame.DimX, frame.Profile.St);
    const double height = WithWeldersAllowance(run, frame.DimY, frame.Profile.Sus);
    TProfil& top = run.DG.Profil = frame.Profile.Sus;
    const QString colourCode = frame.Rama ? TakeStockColour(run, top) : top.CulBaza.CodCuloare;

    TRowFiller& row = run.WeldingRows;
    const int rows = run.Options.swCuID ? frame.NrBuc : 1;
    for (int copy = 0; copy < rows; ++copy) {
        row.Table.Append();
        row.Set({{"DimX", width},
                 {"DimY", height},
                 {"NrBucati", run.Options.swCuID ? 1 : frame.NrBuc},
                 {"Sertar", frame.Sertare.ID_Sertar + copy},
                 {"ID_Rama", frame.Sertare.ID_Rama + copy},
                 {"ID_RamaDeLaToc", frame.Sertare.ID_RamaDeLaToc + copy},
                 {"NrCercevea", frame.NrCercevea},
                 {"NrLaturi", sides.NrLaturi},
                 {"ExclusDejaDinDebitare", sides.Exclus}});
        FillWeldedItem(run, frame);
        FillWeldedProfiles(row, frame);
        FillWeldedColour(row, top, colourCode);
        if (frame.Rama) {
            FillWeldedWindow(run, *frame.Rama, copy + 1);
            if (frame.Rama->FParinteOchi)
                FillParentProfiles(row, *frame.Rama->FParinteOchi);
            FillDrilledHinges(run, *frame.Rama);
            AdaugaCoteBandouri(run, *frame.Rama);
        }
        row.Table.Post();
    }
}

void AdaugaEticheteGoaleLaInceput(TCutListRun& run, int count) {
    for (int i = 0; i < count; ++i) {
        run.WeldingRows.Table.Append();
        run.WeldingRows.Set("EmptyLabel", MarkIf(true));
        run.WeldingRows.Table.Post();
    }
}
