#include "engine/calc/cutlist/rows/row_columns.h"

#include "engine/calc/cutlist/measures/bar_parts.h"
#include "engine/core/tables/working_tables.h"
#include "engine/design/names/display_names.h"
#include "engine/design/parts/frame_queries.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/functions/series.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/model/window.h"
#include "engine/plans/bar_plan.h"
#include "engine/vocabulary/kinds.h"
#include "engine/vocabulary/short_names.h"
#include "foundation/data/marks.h"
#include "foundation/numbers/rounding.h"

namespace {

/// As the bar plans read them back.
QString CampSupOfertaXML(const QList<TOVNameValuePairStr>& fields) {
    TDeOptimizat piece;
    piece.CampSup = fields;
    return piece.GenereazaXMLDinCampSup();
}

int NumberOfCopy(int first, int copy) {
    return first >= 1 ? first + copy : 0;
}

template <class TItems, class TText>
QString JoinedByCommas(const TItems& items, TText textOf) {
    QStringList texts;
    for (const auto& item : items)
        texts << textOf(item);
    return texts.join(", ");
}

TTipProfilSimplu KindByUse(int ordine) {
    using enum TTipProfilSimplu;
    static const std::map<int, TTipProfilSimplu> kinds{{odToc, Toc},
                                                       {odPrag, Prag},
                                                       {odBandou, Bandou},
                                                       {odStulp, Stulp},
                                                       {odCercevea, Ccv},
                                                       {odImbinare, Imbinare},
                                                       {odAdausToc, AdausToc},
                                                       {odBagheta, Bagheta},
                                                       {odPrSupBagheta, SupBagheta},
                                                       {odSprosInterior, SprosInt},
                                                       {odSprosAplicat, SprosExt}};
    const auto found = kinds.find(ordine);
    return found == kinds.end() ? Nedeterminat : found->second;
}

/// Lists print an angle bold where the operator has to look twice.
bool IsUnusualAngle(double angle, double otherEnd) {
    const auto is = [&](double value) { return IsWithin(angle, value, 0.01); };
    return !is(45) && !((is(90) || is(270)) && is(otherEnd));
}

void FillItem(TCutListRun& run, const TObiectDimDeb& item) {
    const TDescriereObiect& obj = run.DG.Obj;
    run.CutRows.Set({{"Obiect", NameOfItem(*run.DG.Comanda, item)},
                     {"TipObj", item.TipObj},
                     {"PozFerUsa", item.PozFerUsa},
                     {"PozObiect", item.PozObiect},
                     {"CodObiect", item.CodObj.left(10)},
                     {"Amplasare", item.Amplasare.left(50)},
                     {"Suprafata", item.Sup},
                     {"SuprafataBrut", item.SupB},
                     {"Produs", item.Produs},
                     {"ProdusFisaMontaj", item.ProdusFisaMontaj},
                     {"Imagine", obj.Imagine},
                     {"ObjNrBuc", obj.NrBuc},
                     {"ObjSerie", obj.Serie},
                     {"ObjSubSerie", obj.SubSerie},
                     {"ObjCuloare", obj.Culoare.CuloareCompleta()},
                     {"ObjCuloareBaza", obj.Culoare.Baza},
                     {"ObjCuloareAplInt", obj.Culoare.AplInt},
                     {"ObjCuloareAplExt", obj.Culoare.AplExt},
                     {"ObjCuloareAplFlt", obj.Culoare.AplFlt},
                     {"ObjCuloarePlcExt", obj.CuloarePlc},
                     {"ObjCuloarePlcExtObs", obj.CuloarePlcObs},
                     {"ObjObs", obj.Obs[0].trimmed()},
                     {"ObjObs2", obj.Obs[1].trimmed()},
                     {"ObjObs3", obj.Obs[2].trimmed()},
                     {"ObjObs4", obj.Obs[3].trimmed()},
                     {"ObjObs5", obj.Obs[4].trimmed()},
                     {"OptiuniSelFerUsa", obj.OptiuniSel.trimmed()},
                     {"ObjTipMontaj", obj.TipMontaj},
                     {"ObjGarnituriBataieFer", obj.GarnituriBataieFer},
                     {"ObjGarnituriBataieUsa", obj.GarnituriBataieUsa},
                     {"ObjGarnituriTermopanToc", obj.GarnituriTermopanToc},
                     {"ObjGarnituriTermopanCcv", obj.GarnituriTermopanCcv},
                     {"ObjFeroMarcaCuloare", obj.FeroMarcaCuloare},
                     {"DeschidereExt", MarkIf(run.DG.swDescExt)}});
    if (run.DG.FerUsa)
        run.CutRows.Set("TipObjRO", run.DG.FerUsa->FTip.left(1));
}

void FillNumbersOfCopy(TCutListRun& run, const TPendingPiece& pending, const TRowOfPiece& place) {
    TRowFiller& row = run.CutRows;
    const TPiesaDebitare& piece = pending.Piece;
    const TSertarePiesa& first = piece.Sertare;
    const int copy = place.Copy;
    const auto drawerOfCopy = [&](int drawer) { return QString::number(drawer + copy); };
    row.Set({{"NrBucataFereastra", copy + 1},
             {"ID_Rama", NumberOfCopy(first.ID_Rama, copy)},
             {"ID_RamaDeLaToc", NumberOfCopy(first.ID_RamaDeLaToc, copy)},
             {"ID_FerUsa", NumberOfCopy(first.ID_FerUsa, copy)},
             {"SertarBnd", NumberOfCopy(pending.Date.SertarBnd, copy)},
             {"ID_SertarBagheta", first.ID_SertarBagheta + copy},
             {"GrupaInSertar", first.GrupaInSertar},
             {"PrimulCodUnicElement", piece.CodUnicElement},
             {"CodUnicElement", piece.CodUnicElement + copy},
             {"ToateSertareleFer",
              JoinedByCommas(std::views::iota(first.ID_Sertar, first.ID_Sertar + place.Copies),
                             [](int drawer) { return QString::number(drawer); })}});
    if (first.ID_Sertar >= 1)
        row.Set("ID_Sertar", first.ID_Sertar + copy);
    if (!piece.SertareCercevele.empty())
        row.Set("ID_Sertare_Cercevele", JoinedByCommas(piece.SertareCercevele, drawerOfCopy));
    if (!piece.SertareBagheta.empty()) {
        row.Set("ID_Sertare_Bagheta", JoinedByCommas(piece.SertareBagheta, [&](const auto& beads) {
                    return drawerOfCopy(beads.Sertar);
                }));
        row.Set("ID_Sertare_Bagheta_Ochi",
                JoinedByCommas(piece.SertareBagheta, [&](const auto& beads) {
                    return '(' + run.RS.rsIPOchi + beads.NrUmplutura + ')';
                }));
    }
    if (run.DG.PrSup && run.DG.PrSup->AreProfile())
        row.Set("ID_SertarPrSup", run.DG.ID_SertarPrSup + copy);
    if (const TFereastraUsa* window = pending.Date.FerDeCareApartine;
        window && window->NrBucatiTotal() >= 1)
        row.Set("CodUnicElementFereastra",
                copy % window->NrBucatiTotal() + window->FCodUnicElement);
}

void FillPlace(TCutListRun& run, const TPiesaDebitare& piece) {
    run.CutRows.Set({{"Ordine", piece.Ordine},
                     {"RO_TipProfil", piece.TipProfil},
                     {"TipProfil", piece.TipProfil},
                     {"TipProfilSimplu", int(TipProfilSimplu(piece.TipProfil))},
                     {"TipProfilSimpluDupaUtilizare", int(KindByUse(piece.Ordine))},
                     {"NrRama", piece.NrRama},
                     {"PozProfil", piece.PozProfil},
                     {"PozProfilSimplu", piece.PozProfilSimplu},
                     {"IDUnicProfil", piece.IDUnicProfil},
                     {"Lung_Alaturi", piece.Lung_Alaturi},
                     {"AreManer", MarkIf(piece.AreManer)},
                     {"CotaManerP", piece.CotaManerP},
                     {"CotaManerO", piece.CotaManerO},
                     {"Fero_Marca", piece.Fero_Marca},
                     {"Fero_Desc", piece.Fero_Desc},
                     {"Fero_Set", piece.Fero_Set},
                     {"Feronerie", piece.Feronerie},
                     {"DenAccesoriu", piece.Accesoriu.Denumire},
                     {"GrupaAcc", piece.Accesoriu.Grupa},
                     {"InvSensLaDescExt", run.DG.swInversareProfilIntExt},
                     {"ObsProfil", run.DG.Profil.Obs}});
    if (piece.Ordine == odAccesoriu)
        run.CutRows.Set("IndexAccesoriu", piece.Accesoriu.Index);
    if (run.DG.Ochi)
        run.CutRows.Set("IndexRama", IndexRama(*run.DG.Ochi->RamaInCareEste()));
}

void FillDetails(TRowFiller& row, const TDate_DimDebGen& date) {
    row.Set({{"PozProfilSimpluRO", date.PozProfilSimpluRO},
             {"NrProfilInCadru", date.NrProfilInCadru},
             {"PozObligProfilOV", date.PozObligProfilOV},
             {"DenManer", date.DenManer},
             {"FunctiiDXF", date.FunctiiDXF},
             {"NrTermopanBagheta", date.NrTermopanBagheta},
             {"BaghetaDirectInCadru", date.BaghetaDirectInCadru},
             {"NrTermopanSpros", date.NrTermopanSpros},
             {"CodPrag", date.CodPrag},
             {"DenPrag", date.DenPrag},
             {"DenPragScurta", date.DenPragScurta},
             {"FeronerieModif", date.FeronerieModif},
             {"ObsAccesoriu", date.ObsAccesoriu},
             {"NrOchi", date.NrOchi},
             {"ListaAccScriptIndex", date.ListaAccScriptIndex},
             {"EsteInCCV", date.EsteInCCV},
             {"FeroCuBroasca", date.FeroCuBroasca},
             {"DornmassBroasca", double(date.DetaliiBroasca.Dornmass)},
             {"FeroCuArticol1", date.FeroCuArticol1},
             {"ObsOchiuri", date.ObsOchiuri},
             {"CotePeProfil", date.CotePeProfil},
             {"PiesePeProfil", date.PiesePeProfil},
             {"EsteDreptunghi", date.EsteDreptunghi},
             {"ToateLaturileAuAcelasiPr", date.ToateLaturileAuAcelasiPr},
             {"AreAccSauPrCuLivrarePeFer", date.AreAccSauPrCuLivrarePeFer},
             {"IDUnicProfilBaza", date.IDUnicProfilBaza},
             {"LungSiUnghiIdenticeCuProfilBaza", date.LungSiUnghiIdenticeCuProfilBaza},
             {"DimBaghete", date.DimBaghete},
             {"OptiPtConsum", int(date.OptiPtConsum)}});
    if (date.LungProfilBaza > 0)
        row.Set("LungProfilBaza", date.LungProfilBaza);
}

void FillArticle(TCutListRun& run, const TPendingPiece& pending) {
    const TPiesaDebitare& piece = pending.Piece;
    const TArticleFacts& facts = pending.Facts;
    const auto bar = [&](size_t index) {
        return ClampedInt(RotunjesteLaCifra(facts.LungBara[index] * 1000, 0));
    };
    run.CutRows.Set(
        {{"SerieProfile", piece.Serie},
         {"CodP", piece.Cod},
         {"VariantaP", piece.Varianta},
         {"DenP", piece.Denumire},
         {"UM", piece.UM},
         {"CodMasina", facts.CodMasina},
         {"SufixCodP", facts.SufixCod},
         {"LungBara", bar(0)},
         {"LungBara2", bar(1)},
         {"LungBara3", bar(2)},
         {"LungBara4", bar(3)},
         {"LungBara5", bar(4)},
         {"IgnoraLungMaxBara", facts.IgnoraLungMaxBara},
         {"ImpartPrInDebLaBara", int(facts.ImpartPrInDebLaBara)},
         {"LivrarePeFer", facts.LivrarePeFer.value_or(pending.Date.LivrarePeFer)},
         {"CodCuloareAfisata", facts.CodCuloareAfisata},
         {"CuloareAfisata", facts.CuloareAfisata},
         {"CatCuloareP", piece.CatCuloare},
         {"CodCuloareP", piece.CodCuloare},
         {"CuloareIntP", facts.CuloareInt},
         {"CuloareExtP", facts.CuloareExt},
         {"SeparatorCodCul", SeparCodCodCul(run.Engine, pending.Date.TabelOrigine, piece.Serie)}});
}

void FillProfile(TRowFiller& row, const TPendingPiece& pending) {
    const TProfil& profile = pending.Profil;
    if (profile.IsEmpty())
        return row.Set({{"CuloareP", pending.Piece.Culoare},
                        {"CodCulBaza", pending.Piece.CodCuloare},
                        {"CulBaza", pending.Piece.Culoare}});
    row.Set({{"Marca", profile.Marca},
             {"IDUnicProfilOtel", profile.IDUnicProfilOtel},
             {"C_LatimeP", profile.C_Latime},
             {"C_BuzaP", profile.C_BuzaBaza},
             {"C_BuzaPFinal", profile.C_Buza},
             {"CuloareP", profile.CuloareCompleta()},
             {"DenCuloareP", pending.Facts.DenCuloare},
             {"CodCulBaza", profile.CulBaza.CodCuloare},
             {"CulBaza", profile.CulBaza.Culoare},
             {"CodCulAplInt", profile.CulAplInt.CodCuloare},
             {"CulAplInt", profile.CulAplInt.Culoare},
             {"CodCulAplExt", profile.CulAplExt.CodCuloare},
             {"CulAplExt", profile.CulAplExt.Culoare},
             {"CodCulAplFlt", profile.CulAplFlt.CodCuloare},
             {"CulAplFlt", profile.CulAplFlt.Culoare},
             {"CulPlcExt", profile.CulPlcExt.Culoare},
             {"CulPlcExtObs", profile.CuloarePlcObs}});
}

void FillSteels(TRowFiller& row, const TPendingPiece& pending, const TDimProfilLaAdaugare& part) {
    if (part.LungO <= 0)
        return;
    const TArrayOfTCodOtelDXF& steels = pending.Piece.Otel;
    const auto bar = [](double metres) {
        return ClampedInt(double(TrunchiazaPrecis(metres * 1000)));
    };
    for (size_t i = 0; i < std::min<size_t>(steels.size(), SteelsOfAProfile); ++i) {
        const TCodOtelDXF& steel = steels[i];
        const QString n = QString::number(i);
        row.SetByName("CodO" + n, steel.Cod);
        row.SetByName("FunctiiDXFO" + n, steel.FunctieDXF);
        row.SetByName("SufixCodO" + n, steel.SufixCod);
        row.SetByName("DenO" + n, steel.Denumire);
        row.SetByName("DenO" + n + "Scurta", steel.DenumireScurta);
        row.SetByName("LungBaraO" + n, bar(steel.LungBara));
        row.SetByName("LungBara2O" + n, bar(steel.LungBara2));
        row.SetByName("LungBara3O" + n, bar(steel.LungBara3));
        row.SetByName("OptiPtConsumO" + n, int(steel.OptiPtConsum));
    }
    if (pending.Piece.Armatura45gr)
        row.Set({{"Unghi1Otel", pending.Size.Unghi1}, {"Unghi2Otel", pending.Size.Unghi2}});
}

void FillSize(TCutListRun& run, const TDimProfilLaAdaugare& part,
              const TDimProfilLaAdaugare& whole) {
    const auto shown = [&](double angle) {
        const bool isTurned = run.Setari.SetariDiverse_cbxUnghiu90este0 && angle != NotchedEnd;
        return isTurned ? 90 - angle : angle;
    };
    run.CutRows.Set({{"LungP", run.Setari.SetariDiverse_cbxDebitareUnghiLaUnCap ? part.LungP_UnCap
                                                                                : part.LungP},
                     {"LungPOrig", part.LungPOrig},
                     {"LungPTotal", part.LungPTotal},
                     {"LungPInterior", part.LungPInterior},
                     {"LungP_UnCap", part.LungP_UnCap},
                     {"LungPInitial", part.LungPInitial},
                     {"LungBandouFrezat", part.LungBandouFrezat},
                     {"tipBara_ScurtareProfilStart", part.ScurtareProfilStart},
                     {"LungO", part.LungO},
                     {"LungO_Nerotunjit", part.LungO_Nerotunjit},
                     {"C_OtelA", part.C_OtelA},
                     {"C_OtelB", part.C_OtelB},
                     {"C_DifA", part.C_DifA},
                     {"C_DifB", part.C_DifB},
                     {"C_DifA_Buza", part.C_DifA_Buza},
                     {"C_DifB_Buza", part.C_DifB_Buza},
                     {"C_SuduraA", part.C_SuduraA},
                     {"C_SuduraB", part.C_SuduraB},
                     {"CodPrindereA", part.ImbinareA.CodPrindere},
                     {"CodPrindereB", part.ImbinareB.CodPrindere},
                     {"DenImbinareA", part.ImbinareA.DenImbinare},
                     {"DenImbinareB", part.ImbinareB.DenImbinare},
                     {"UnghiA", part.UnghiA},
                     {"UnghiB", part.UnghiB},
                     {"Unghi1", part.Unghi1},
                     {"Unghi2", part.Unghi2},
                     {"UnghiBeta1", part.UBeta1},
                     {"UnghiBeta2", part.UBeta2},
                     {"Unghi1Afisat", shown(part.Unghi1)},
                     {"Unghi2Afisat", shown(part.Unghi2)},
                     {"Unghi1Bold", MarkIf(IsUnusualAngle(part.Unghi1, whole.Unghi2))},
                     {"Unghi2Bold", MarkIf(IsUnusualAngle(part.Unghi2, whole.Unghi1))},
                     {"CodPtPrelucrari", part.CodPtPrelucrari},
                     {"C_TotalP", part.C_TotalP},
                     {"HBoltaCerc", part.HBoltaCerc},
                     {"RazaCerc", part.RazaCerc},
                     {"CoardaCerc", part.CoardaCerc}});
    const TDateGenerale_DimDebGen& DG = run.DG;
    if (IsWithin(whole.LungPOrig, DG.LungPrOrigBaza, 0.1))
        run.CutRows.Set({{"SwLegaturaT1", int(DG.LegT1.size())},
                         {"SwLegaturaT2", int(DG.LegT2.size())},
                         {"LegT1", LegTInText(DG.LegT1)},
                         {"LegT2", LegTInText(DG.LegT2)}});
}

/// What the last consumption chose to hold the glass on that bar.
void FillGlazing(TCutListRun& run, const TProfil& profile) {
    if (!run.DG.FerUsa || profile.IsEmpty() || profile.IDUnicProfil < 1)
        return;
    if (const TOchi* glazed =
            OchiCuGeamDimPeste0mmDupaIDProfil(*run.DG.FerUsa, profile.IDUnicProfil))
        run.CutRows.Set({{"GrosimeTermopanDinConsum", glazed->FGrosimeTermopanDinConsum},
                         {"CodBaghetaDinConsum", glazed->FCodBaghetaDinConsum},
                         {"CodGarnituraGeamDinConsum", glazed->FCodGarnituraGeamDinConsum}});
}

} // namespace

TCellValues ColumnsOfOrder(const TComandaCFU& order) {
    const TDateOferta& offer = order.FDateOferta;
    return {{"OrdineVizualizareCom", order.FOrdineVizualizareCom},
            {"OrdineCampSup",
             offer.ValoareCampSup(order.FOVEng.SetariOV().Rapoarte_cbxCampSupPentruSortare)},
            {"CampSupXML", CampSupOfertaXML(offer.CampSup)},
            {"ObjObsOferta", offer.Obs},
            {"ObjOrasLivrare", offer.OrasLivrare},
            {"ObjJudetLivrare", offer.JudetLivrare},
            {"ObjTaraLivrare", offer.TaraLivrare},
            {"ObjDealer", offer.Dealer},
            {"ObjJudetClient", order.FDateClient.Judet},
            {"FisierComanda", DoarFisierComanda(order)},
            {"NumeClient", order.FDateClient.Nume1},
            {"CodClient", order.FDateClient.CodClient},
            {"CodDocument", order.FIDUnicOferta},
            {"IDUnicClient", order.FIDUnicClient},
            {"IDUnicOferta", order.FIDUnicOferta},
            {"NrOferta", offer.NrOfertaClient},
            {"DataTabelOferta", order.FDataTabelOferta},
            {"DataLivrare", offer.DataLivrare},
            {"DataMontaj", offer.DataMontaj},
            {"DataComandaFerma", offer.DataComandaFerma},
            {"CodUnicComanda", order.FCodUnic},
            {"CodCicluProd", order.FCodCicluProd},
            {"CodInternComanda", order.FCodInternComanda},
            {"CodIntern2Comanda", order.FCodIntern2Comanda},
            {"CodIntern3Comanda", order.FCodIntern3Comanda},
            {"CodUnicOferta", offer.CodUnicOferta},
            {"CodPunctOfertare", offer.CodPunctOfertare},
            {"DZ_Cod", offer.DZ_Cod},
            {"DZ_Denumire", offer.DZ_Denumire},
            {"Div1_Cod", offer.Div1_Cod},
            {"Label_Cod", offer.Label_Cod}};
}

void FillCutRow(TCutListRun& run, const TPendingPiece& pending, const TDimProfilLaAdaugare& part,
                const TRowOfPiece& row) {
    run.CutRows.Set({{"OrdineGenerare", run.OrdineGenerare++},
                     {"NrBucati", row.NrBucati},
                     {"NrBucImpInDeb", row.Parts}});
    run.CutRows.Set(run.OrderColumns);
    FillItem(run, pending.Piece.Obiect);
    FillNumbersOfCopy(run, pending, row);
    FillPlace(run, pending.Piece);
    FillDetails(run.CutRows, pending.Date);
    FillArticle(run, pending);
    FillProfile(run.CutRows, pending);
    FillSteels(run.CutRows, pending, part);
    FillSize(run, part, pending.Size);
    FillGlazing(run, pending.Profil);
}

QString NameOfItem(const TComandaCFU& order, const TObiectDimDeb& item) {
    const QString file = DoarFisierComanda(order);
    return order.FswSeFolosesteCodifElemente
               ? ObiectComandaCodObj(item.PozFerUsa, item.TipObj, file, item.CodObj)
               : ObiectComanda(item.PozFerUsa, item.TipObj, file);
}
