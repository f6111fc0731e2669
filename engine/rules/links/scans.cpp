// What a link list would give, without running it.

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/functions/colours.h"
#include "engine/functions/profiles/drawing_functions.h"
#include "engine/functions/profiles/steel.h"
#include "engine/model/accessories/accessories.h"
#include "engine/model/windows/window.h"
#include "engine/rules/built-in/accessory_expression.h"
#include "engine/rules/built-in/rule.h"
#include "engine/rules/built-in/rule_colours.h"
#include "engine/rules/built-in/script_items.h"
#include "engine/rules/links/table_rows.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/texts.h"

#include <QScopedValueRollback>

namespace {

/// Of glass or an installation, which have no profile, the tables stay as they are.
void OpenSeriesOfProfile(const TLegaturi& links) {
    const QString& series = links.Context.IProfil.Serie;
    if (links.FTab && !series.isEmpty() && links.FTab->SerieProfile() != series)
        links.FTab->SeteazaSerie(series);
}

/// What a wrapper wraps, if its condition holds. Another item stays as it is.
std::optional<TLinkItem> EvalueazaFunctieIf(TLegaturi& links, TLinkItem item) {
    if (!item.Rule || !item.Rule->Wrapper.IsOpenToScans)
        return item;
    const TRuleWrapper& wrapper = item.Rule->Wrapper;
    if (wrapper.ReadsSeries)
        OpenSeriesOfProfile(links);
    if (item.Param.size() <= wrapper.NameAt || !TRuleCall(links, *item.Rule, item.Param).Holds())
        return std::nullopt;
    DespacheteazaFunctieIf(item);
    return item;
}

void BeginScan(TLinkContext& c, TTipApelFunctieScript kind, const TProfil& profile) {
    c.ITipApel = kind;
    c.IsQuery = true;
    c.ValuesDue = TScriptValuesDue::Plain;
    c.ITable2 = nullptr;
    c.IProfil = profile;
    c.IApelant = profile.Cod + ", " + profile.CulBaza.CategorieCuloare;
}

TArrayOfTProfilLung BarsOfScript(TLegaturi& links, const TLinkItem& item) {
    TArrayOfTProfilLung bars;
    const QScopedValueRollback collector(links.Context.FProfileDinScript, &bars);
    links.LoadDueScriptValues();
    links.ExecutaFunctieScript(item.Nume, item.Param, links.Context.ITipApel);
    return bars;
}

QString DrawingFunctionOf(const TLegaturi& links, const TLinkItem& item, int alternative,
                          const QString& code) {
    const QString own = ExtrageReferintaDXF(item.Text, alternative);
    return own.isEmpty() ? DrawingFunctionOnProfile(links.FOVEng, links.Context.IProfil.Cod, code)
                         : own;
}

/// The steels that a list names, and that their lists name.
class TSteelCollector {
public:
    TSteelCollector(TLegaturi& links, const TSteelScanOptions& options)
        : FLinks(links), FProfiles(*links.Context.ITable), FOptions(options) {}

    TArrayOfTCodOtelDXF Collect() {
        const QString legaturi = FLinks.FunctiiArticol(FProfiles);
        if (FOptions.swCuOtelAles) {
            const TOtelAles chosen =
                CodOtelAlesSiFunctieDXF(FLinks.FOVEng, FProfiles, FLinks.Context.IProfil.CodOtel);
            FChosenIsFirst = !chosen.Cod.isEmpty();
            if (FChosenIsFirst)
                AddSteel(chosen.Cod, chosen.FunctieDXF, true);
        }
        Scan(legaturi, false);
        return FSteels;
    }

private:
    void Scan(const QString& legaturi, bool ofChosen) {
        const std::shared_ptr<const TLinkList> items = FLinks.Items(legaturi);
        for (const TLinkItem& written : *items) {
            const std::optional<TLinkItem> item = EvalueazaFunctieIf(FLinks, written);
            if (!item || !item->Nume.startsWith(u"Otel", Qt::CaseInsensitive))
                continue;
            FLinks.Context.IFunctie = item->Text;
            if (const TSteelChoice steel = Choose(*item); !steel.Cod.isEmpty())
                AddSteel(steel.Cod, DrawingFunctionOf(FLinks, *item, steel.Index, steel.Cod),
                         ofChosen);
        }
    }

    TSteelChoice Choose(const TLinkItem& item) {
        if (item.Rule && item.Rule->Steel)
            return item.Rule->Steel(TRuleCall(FLinks, *item.Rule, item.Param));
        if (item.Rule == FindRule("OtelAles")) {
            if (FChosenIsFirst && FSteels.size() > 1) {
                std::ranges::rotate(FSteels, FSteels.begin() + 1);
                FChosenIsFirst = false;
            }
        } else if (FLinks.ScriptFunc().EsteFunctieOtel(item.Nume)) {
            if (const TArrayOfTProfilLung bars = BarsOfScript(FLinks, item); !bars.empty())
                return {bars.front().Profil.Cod};
        }
        return {};
    }

    void AddSteel(const QString& code, const QString& drawing, bool ofChosen) {
        const QString& outer = FOptions.FunctiiDXFParinte;
        TCodOtelDXF& steel = FSteels.emplace_back();
        steel.Cod = code;
        steel.FunctieDXF = outer.isEmpty() ? drawing : drawing + "|" + outer;
        steel.EsteOtelAles = ofChosen;
        if (!RowWith(&FProfiles, u"Cod_Mag"_qs, {code}))
            return;
        ReadBars(steel);
        if (FChain.contains(code))
            return;
        FChain.append(code);
        FLinks.Context.IApelant = code;
        Scan(FLinks.FunctiiArticol(FProfiles), ofChosen);
        FChain.removeLast();
    }

    void ReadBars(TCodOtelDXF& steel) const {
        const TDataSet* row = &FProfiles;
        steel.Denumire = TextIn(row, u"Denumire"_qs);
        steel.DenumireScurta = TextIn(row, u"DenumireScurta"_qs);
        steel.SufixCod = TextIn(row, u"SufixCod"_qs);
        steel.LungBara = RealIn(row, u"LungBara"_qs);
        steel.LungBara2 = RealIn(row, u"LungBara2"_qs);
        steel.LungBara3 = RealIn(row, u"LungBara3"_qs);
        steel.OptiPtConsum = MarcajXBInValoare(TextIn(row, u"OptiPtConsum"_qs));
        steel.DeviatieDebitareMMperM = RealIn(row, u"DeviatieDebitareMMperM"_qs);
        steel.DeviatieDebitare = RealIn(row, u"DeviatieDebitare"_qs);
        steel.ExDebitare = IsMarkedIn(row, u"ExDebitare"_qs);
    }

    TLegaturi& FLinks;
    TZDClientDataSet& FProfiles;
    const TSteelScanOptions& FOptions;
    TArrayOfTCodOtelDXF FSteels;
    QStringList FChain; ///< the steels whose lists are being scanned
    bool FChosenIsFirst = false;
};

void ColourCutBar(const TRuleCall& call, const TRuleCuts& cuts, TProfilLung& bar) {
    const TLinkContext& c = call.I;
    TProfil& profile = bar.Profil;
    ClearProfileColours(profile);
    if (cuts.Colouring == TCutColouring::None)
        return;
    bar.swCuloarePlacare = cuts.Colouring == TCutColouring::Cladding;
    TZDClientDataSet* colours = bar.swCuloarePlacare ? call.Tab.cdsCuloriPlc : call.Tab.cdsCulori;
    if (cuts.Colouring == TCutColouring::WithFoils) {
        TakeColours(call, cuts.Culori, profile);
        profile.CulPlcExt = c.IProfil.CulPlcExt;
    } else if (RowWith(colours, "Culoare", {cuts.Culori.Baza})) {
        ExtrageCuloarePlcPrDinTabel(*c.ITable, *colours, profile.CulPlcExt, call.Caller());
        profile.CulBaza.LoadTCuloare(profile.CulPlcExt);
    }
    bar.CodCuloare = ColourCodeOf(call, profile, colours,
                                  call.Links.FTab ? call.Links.FTab->cdsCuloriApl : nullptr);
    if (!bar.EsteArticolLaBucata)
        bar.OptiPtConsum = MarcajXBInValoare(
            TextIn(RowWith(colours, "Culoare", {profile.CulBaza.Culoare}), "OptiPtConsum"));
}

/// Glazing bars have only some of these columns.
void ReadCrossSection(const TDataSet& articles, TProfil& profile) {
    const TDataSet* row = &articles;
    const QString face = TextIn(row, "IntExt");
    profile.IntExt = face.isEmpty() ? QChar() : face.front();
    profile.TipProfil = TextIn(row, "Tip_Profil");
    profile.TipProfilConsDeb = TextIn(row, "TipProfilConsDeb");
    if (profile.TipProfilConsDeb.isEmpty())
        profile.TipProfilConsDeb = profile.TipProfil;
    profile.BaghetaPeExterior = IsMarkedIn(row, "BaghetaPeExterior");
    profile.InversareIntExtBlocata = IsMarkedIn(row, "InversareIntExtBlocata");
    profile.C_Total = RealIn(row, "C_Total");
    profile.C_Latime = RealIn(row, "C_Latime");
    profile.C_Int = RealIn(row, "C_Int");
    profile.C_Geam = profile.C_GeamBaza = RealIn(row, "C_Geam");
    profile.C_Otel = RealIn(row, "C_Otel");
    profile.Armatura45gr = IsMarkedIn(row, "Armatura45gr");
    profile.RazaCurburaMin = CitesteCampInteger(articles, "RazaCurburaMin");
}

/// All but its length. The articles' table stands on it.
TProfilLung CutBarOf(const TRuleCall& call, const TLinkItem& item, const TRuleCuts& cuts) {
    const TDataSet* row = call.I.ITable;
    TProfilLung bar;
    bar.ExDebitare = IsMarkedIn(row, "ExDebitare");
    bar.NrBuc = cuts.NrBuc;
    bar.U1 = cuts.U1;
    bar.U2 = cuts.U2;
    bar.UBeta1 = cuts.UBeta1;
    bar.UBeta2 = cuts.UBeta2;
    bar.EsteArticolLaBucata = cuts.EsteArticolLaBucata;

    TProfil& profile = bar.Profil;
    profile.Cod = cuts.Cod;
    profile.Varianta = TextIn(row, "Varianta");
    profile.Denumire = TextIn(row, "Denumire");
    profile.Serie = call.I.IProfil.Serie;
    profile.Marca = call.I.IProfil.Marca;
    profile.VariantaCodCuloare = CitesteCampInteger(*row, "VariantaCodCuloare");
    ColourCutBar(call, cuts, bar);
    if (row->FindField("Tip_Profil")) {
        ReadCrossSection(*row, profile);
        bar.FunctieDXF = DrawingFunctionOf(call.Links, item, 0, cuts.Cod);
    } else if (row->FindField("TipProfil")) {
        profile.TipProfil = profile.TipProfilConsDeb = TextIn(row, "TipProfil");
        profile.C_Total = RealIn(row, "C_Total");
    }
    PositionCutBar(call.Links, ExtrageReferintaPOS(item.Text), bar);
    return bar;
}

TArrayOfTProfilLung BarsOfRule(TLegaturi& links, const TLinkItem& item) {
    const TRuleCall call(links, *item.Rule, item.Param);
    if (!call.IsAccepted())
        return {};
    TRuleCuts cuts = item.Rule->Cuts(call);
    std::erase_if(cuts.Lengths, [](double length) { return !(length > 0); });
    if (cuts.Lengths.empty() || cuts.NrBuc <= 0)
        return {};
    TArrayOfTProfilLung bars(cuts.Lengths.size(), CutBarOf(call, item, cuts));
    for (size_t i = 0; i < bars.size(); ++i)
        bars[i].Lungime = cuts.Lengths[i];
    return bars;
}

/// The first argument of the first item with that name.
QString ArgumentOfMarker(TLegaturi& links, const TDataSet& table, QStringView name) {
    const std::shared_ptr<const TLinkList> items = links.Items(links.FunctiiArticol(table));
    for (const TLinkItem& item : *items)
        if (links.IsWellFormed(item) && item.Nume.compare(name, Qt::CaseInsensitive) == 0)
            return item.Param.value(0);
    return {};
}

} // namespace

TArrayOfTCodOtelDXF TLegaturi::CoduriOtelDinProfil(TZDClientDataSet& profiles,
                                                   TZDClientDataSet* prices, const TProfil& profile,
                                                   const TLocProfil& place,
                                                   const TSteelScanOptions& options) {
    if (FCoduriOtelDinProfil_DejaApelat)
        return {};
    const QScopedValueRollback running(FCoduriOtelDinProfil_DejaApelat, true);
    const TRowKeeper profileRow(&profiles);
    const TLinkScope scope(*this);
    TLinkContext& c = Context;
    BeginScan(c, TTipApelFunctieScript::Otel, profile);
    c.ITable = &profiles;
    TabLeg.cdsPreturi = prices;
    c.StandIn(place.Ochi);
    c.IPanou = c.IFereastra ? c.IFereastra->FParintePanou : nullptr;
    c.IPozitie = place.Pos;
    c.ILungime = place.Lung;
    c.ILatura = place.Latura;
    c.IImpartLat = place.ImpartLat;
    c.IIndexBnd = place.IndexBnd;
    c.IswAreArmaturiOptionale = !TextIn(&profiles, u"Armaturi"_qs).trimmed().isEmpty();
    c.ICant = c.INrBuc = 1;
    c.INod = nullptr;
    return TSteelCollector(*this, options).Collect();
}

TArrayOfTCodOtelDXF TLegaturi::CoduriOtelDinProfil(TDataSet& profiles, TDataSet& prices,
                                                   const TProfil& profile,
                                                   const TLocProfil& place) {
    return CoduriOtelDinProfil(dynamic_cast<TZDClientDataSet&>(profiles),
                               dynamic_cast<TZDClientDataSet*>(&prices), profile, place, {});
}

TArrayOfTProfilLung TLegaturi::ProfileDinMLPerML(const TCutScan& scan) {
    const QString legaturi = IsOpen(scan.TableFunctii) ? FunctiiArticol(*scan.TableFunctii) : "";
    if (legaturi.isEmpty())
        return {};
    const TLinkScope scope(*this);
    TLinkContext& c = Context;
    BeginScan(c, TTipApelFunctieScript::Debitare, scan.Profil);
    c.ITable = scan.TableArticole;
    TabLeg.cdsPreturi = scan.TablePret;
    TabLeg.cdsCulori = scan.TableCulori;
    c.ILatura = scan.Latura;
    c.IImpartLat = scan.ImpartLat;
    c.IPrLeg = scan.PrLegatura;
    c.IPrSupLat = scan.PrSupLat;
    c.IPozitie = scan.Pozitie;
    c.ILegT1 = scan.LegT1;
    c.ILungime = scan.Lung;
    c.ICant = c.INrBuc = scan.NrBuc;
    c.IWidthGeam = scan.GlassWidth;
    c.IHeightGeam = scan.GlassHeight;
    c.IOchi = c.IOchiBaza = scan.Ochi;
    c.IFereastra = scan.Fer;
    c.IPanou = scan.Panou;
    c.INod = scan.Nod;

    TArrayOfTProfilLung bars;
    const std::shared_ptr<const TLinkList> items = Items(legaturi);
    for (const TLinkItem& written : *items) {
        c.IFunctie = written.Text;
        c.INumeFunctie = written.Nume;
        const auto item = IsWellFormed(written) ? EvalueazaFunctieIf(*this, written) : std::nullopt;
        if (item && item->Rule && item->Rule->Cuts)
            std::ranges::move(BarsOfRule(*this, *item), std::back_inserter(bars));
        else if (item && FScriptFunc.EsteFunctieDebitare(item->Nume))
            std::ranges::move(BarsOfScript(*this, *item), std::back_inserter(bars));
    }
    return bars;
}

TArrayOfTAccesoriuDebitare TLegaturi::ArticoleDeDebitatDinAccExp(const TAccessoryCutScan& scan) {
    const TAccesoriu* accessory = scan.PAcc;
    if (!accessory || !RowWith(scan.TableOrig, "Denumire", {accessory->Denumire}))
        return {};
    const TLinkScope scope(*this);
    Context.ITable = scan.TableAcc;
    Context.ITable2 = scan.TableComp;
    TabLeg.cdsCulori = scan.TableCul;
    Context.IPAcc = scan.PAcc;
    Context.INod = scan.Nod;
    Context.IApelant = accessory->Denumire;

    TArrayOfTAccesoriuDebitare pieces;
    const std::shared_ptr<const TLinkList> items = Items(FunctiiArticol(*scan.TableOrig));
    for (const TLinkItem& item : *items) {
        if (!IsWellFormed(item) || item.Rule != FindRule("AccExp"))
            continue;
        Context.INumeFunctie = item.Nume;
        const TRuleCall call(*this, *item.Rule, item.Param);
        const auto part = call.IsAccepted() ? EvalueazaAccExp(call) : std::nullopt;
        if (!part || !IsMarkedIn(part->TabelGasit, "DimDebitare"))
            continue;
        pieces.push_back({.Cod = TextIn(part->TabelGasit, "Cod_Mag"),
                          .Den = TextIn(part->TabelGasit, "Denumire"),
                          .SerieProfile = TextIn(part->TabelGasit, "SerieProfile"),
                          .Obs = accessory->Obs,
                          .NrOchi = scan.Acc ? scan.Acc->OchiDeCareApartineStr(scan.IndexAcc) : "",
                          .Lung = part->Cant * 1000,
                          .NrBuc = ClampedInt(double(TrunchiazaPrecis(part->NrBuc))),
                          .Pozitie = part->Pozitie,
                          .U1 = part->U1,
                          .U2 = part->U2,
                          .C_Total = part->C_Total,
                          .Culoare = part->Culoare,
                          .CodCuloare = part->CodCuloare,
                          .CategorieCuloare = part->CategorieCuloare,
                          .OptiPtConsum = part->OptiPtConsum,
                          .LivrarePeFer = accessory->LivrarePeFer,
                          .TableOrig = part->TabelGasit});
    }
    return pieces;
}

QString TLegaturi::CodSpIntPtSpApl(const TDataSet& table) {
    return ArgumentOfMarker(*this, table, u"mlPermlGeam");
}

TGlazingBarJoints TLegaturi::CodTeuCruceCapatDinSprosuri(TDataSet& table, const QString& codSpros,
                                                         const QString& catCulSpros) {
    if (!RowWith(&table, "Cod_Mag;CategorieCuloare", {codSpros, catCulSpros}))
        return {};
    return {ArgumentOfMarker(*this, table, u"TeuSp"), ArgumentOfMarker(*this, table, u"CruceSp"),
            ArgumentOfMarker(*this, table, u"CapatSp")};
}
