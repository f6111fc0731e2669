#include "engine/calc/cutlist/pieces/walk.h"
#include "engine/design/articles/window_articles.h"
#include "engine/design/features/item_features.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/frame_queries.h"
#include "engine/design/parts/reading_order.h"
#include "engine/functions/installation.h"
#include "engine/functions/profiles/steel.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "engine/rules/links/link_rules.h"
#include "engine/vocabulary/profile_types.h"
#include "engine/vocabulary/sides.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"

#include <QScopedValueRollback>

// The profiles that the catalogue's link lists ask for.

namespace {

/// A negative angle stands for that of the parent.
TDimensiuni_DimDebGen PlainSizeOf(const TProfilLung& derived, const TDimensiuni_DimDebGen& parent) {
    return TDimensiuni_DimDebGen::Plain(derived.Lungime, derived.Profil.C_Total,
                                        derived.U1 >= 0 ? derived.U1 : parent.UnghiA,
                                        derived.U2 >= 0 ? derived.U2 : parent.UnghiB);
}

bool HaveSameCuts(const TDimensiuni_DimDebGen& a, const TDimensiuni_DimDebGen& b) {
    return IsWithin(a.LungP, b.LungP, 0.01) && IsWithin(a.UnghiA, b.UnghiA, 0.01) &&
           IsWithin(a.UnghiB, b.UnghiB, 0.01);
}

bool HaveSameDepth(const TDimensiuni_DimDebGen& a, const TDimensiuni_DimDebGen& b) {
    return IsWithin(a.C_TotalP, b.C_TotalP, 0.01);
}

TDate_DimDebGen DetailsOfDerived(const TCutListRun& run, const TProfilLung& derived,
                                 const TOchi* opening, const TPanou* panel) {
    return {.FerDeCareApartine = WindowOrFirstOf(run.DG.FerUsa, panel),
            .OptiPtConsum = derived.OptiPtConsum,
            .EsteArticolLaBucata = derived.EsteArticolLaBucata,
            .EsteInCCV = opening && EOchiInCcv(*opening),
            .UBeta1 = derived.UBeta1,
            .UBeta2 = derived.UBeta2};
}

/// Where a shorter or longer piece lies along the base bar: in its middle, or from one end.
void PlaceAlongBase(const TProfilLung& derived, const TDimensiuni_DimDebGen& parent,
                    const TDimensiuni_DimDebGen& base, TDimensiuni_DimDebGen& size) {
    if (derived.CapatCotaDif == ccpCentrat) {
        size.C_DifA = base.C_DifA - (base.LungP - derived.Lungime) / 2;
        size.C_DifB = base.C_DifB - (base.LungP - derived.Lungime) / 2;
        return;
    }
    auto near = &TDimensiuni_DimDebGen::C_DifA, far = &TDimensiuni_DimDebGen::C_DifB;
    if (derived.CapatCotaDif == ccpB)
        std::swap(near, far);
    size.*near = derived.C_Dif + (derived.StartCotaDif == scpParentPr ? parent.*near
                                  : derived.StartCotaDif == scpBasePr ? base.*near
                                                                      : 0);
    size.*far = -(base.LungimeLaAx() - derived.Lungime + size.*near);
}

/// The bar whose link list gives others.
struct TParentBar {
    const TProfil& Profil;
    const TDimensiuni_DimDebGen& Dim;
    const QString& FunctiiDXF;
    int Cantitate; ///< on one base bar
};

/// Walks the link lists from one bar downwards.
class TDerivedProfiles {
public:
    TDerivedProfiles(TCutListRun& run, const TBaseBar& base)
        : FRun(run), FBase(base), FRows{.IDUnicProfilLiber = base.IDUnicProfilLiber} {}

    void Write(const TArrayOfTProfilLung& list, const TParentBar& parent);
    const TDerivedRows& Rows() const { return FRows; }

private:
    TDate_DimDebGen Details(const TProfilLung& derived, const TParentBar& parent) const;
    QString Direction() const;
    bool IsCutLikeBase(const TDimensiuni_DimDebGen& size) const;
    TDimensiuni_DimDebGen Size(const TProfilLung& derived, const TParentBar& parent) const;
    TPiesaDebitare Piece(const TProfilLung& derived, const TParentBar& parent,
                         const QString& functiiDXF);
    int NextId();

    TCutListRun& FRun;
    const TBaseBar& FBase;
    TDerivedRows FRows;
    QStringList FAncestors; ///< whose lists are being walked
};

QString KeyOfProfile(const TProfil& profile) {
    return profile.Cod + '\n' + profile.Varianta;
}

/// The bars that the base's link list gives, for the same place as in the consumption.
TArrayOfTProfilLung ListOfBase(TCutListRun& run, const TBaseBar& base) {
    TProfileLinks bar = base.Place;
    if (!run.LocateProfile(bar.Profil))
        return {};
    const TBazaDateCDS& tables = run.Tab;
    const TDataSet& row = *tables.cdsProfile;
    bar.Table = tables.cdsProfile;
    bar.TablePreturi = tables.cdsProfilePreturi;
    bar.TableCulori = tables.cdsCulori;
    bar.Lungime = base.Dim.LungP;
    bar.LungimeO = base.Otel.empty() ? 0 : LungimeOtelDupaPasArmatura(row, base.Dim.LungO);
    if (bar.LungimeO <= 0)
        bar.LungimeO = LengthForSteel(row, bar.Profil, base.Dim.LungPInitial);
    bar.NrBuc = run.DG.NrBuc;
    bar.CodApelant = bar.Profil.Cod;
    bar.swAreArmaturiOptionale = !CitesteCampString(row, "Armaturi").trimmed().isEmpty();

    TLegaturi& links = run.Engine.Legaturi();
    const QString list = LinkListOfBar(row, bar, run.DG.Nod);
    const TLinkCaller caller{.Apelant = bar.Profil.Cod + ", " + bar.Profil.CulBaza.CategorieCuloare,
                             .Nod = run.DG.Nod};
    const QScopedValueRollback delivery(links.swLivrarePeFer, bar.LivrarePeFer);
    return links.ProfileDinMLPerML([&] { links.PrelucreazaLegaturiProfile(list, caller, bar); },
                                   bar.Profil, run.DG.LegT1);
}

void TDerivedProfiles::Write(const TArrayOfTProfilLung& list, const TParentBar& parent) {
    FAncestors << KeyOfProfile(parent.Profil);
    for (const TProfilLung& derived : list) {
        if (!RO_ProfilPtDebitare(derived.Profil.TipProfil) || !FRun.LocateProfile(derived.Profil))
            continue;
        TDate_DimDebGen details = Details(derived, parent);
        TPiesaDebitare piece = Piece(derived, parent, details.FunctiiDXF);
        piece.Dim = Size(derived, parent);
        if (FBase.Profil.ExDebitare && details.LungSiUnghiIdenticeCuProfilBaza &&
            HaveSameDepth(piece.Dim, FBase.Dim))
            FRows.CodDinFunctii = derived.Profil.Cod;
        TProfil profile = derived.Profil;
        FRows.AreRanduri |= AdaugaRandDimDebGen(FRun, piece, profile, details).has_value();
        // What a script's bar brings counts even where the script has it cut elsewhere.
        const int pieces = derived.NrBuc > 0 ? piece.Cantitate : parent.Cantitate;
        if (FAncestors.contains(KeyOfProfile(derived.Profil)))
            FRun.Report(FRun.RS.rsXApelRecursiv, {derived.Profil.Cod});
        else
            Write(derived.Derivate, {profile, piece.Dim, details.FunctiiDXF, pieces});
    }
    FAncestors.removeLast();
}

TDate_DimDebGen TDerivedProfiles::Details(const TProfilLung& derived,
                                          const TParentBar& parent) const {
    TDate_DimDebGen details = DetailsOfDerived(FRun, derived, FBase.Place.Ochi, FBase.Place.Panou);
    details.TabelOrigine = FRun.Tab.cdsProfile;
    details.LivrarePeFer = FBase.Date.LivrarePeFer;
    details.NrProfilInCadru = PozitieProfilCaNumar(FBase.Place.Pozitie);
    details.PozProfilSimpluRO = FBase.Date.PozProfilSimpluRO;
    details.PozObligProfilOV = Direction();
    details.IDUnicProfilBaza = FBase.Profil.IDUnicProfil;
    details.IDUnicProfilInConsum = FBase.Date.IDUnicProfilInConsum;
    details.LungProfilBaza = FBase.Dim.LungP;
    details.LungSiUnghiIdenticeCuProfilBaza = IsCutLikeBase(PlainSizeOf(derived, parent.Dim));
    if (!parent.FunctiiDXF.isEmpty())
        details.FunctiiDXF = derived.FunctieDXF + '|' + parent.FunctiiDXF;
    else if (FAncestors.size() == 1) // further down, a place without its parent's says nothing
        details.FunctiiDXF = derived.FunctieDXF;
    if (const TFereastraUsa* window = FRun.DG.FerUsa) {
        details.FeroCuBroasca = AreFeronerieCuBroasca(*window, &details.DetaliiBroasca);
        details.FeroCuArticol1 = FRun.AreFeroCuArticol1(FBase.Profil.IDUnicProfil);
        details.ObsOchiuri = ObsOchiuri(*window, parent.Profil.IDUnicProfil);
    }
    return details;
}

QString TDerivedProfiles::Direction() const {
    const TProfileLinks& place = FBase.Place;
    const bool isUpright = place.Pozitie == ppSt || place.Pozitie == ppDr;
    return PozitieProfilOVRO(place.Latura       ? place.Latura->PozObligatorieProfilOV()
                             : place.ImpartLat  ? place.ImpartLat->PozitieProfilOV()
                             : place.PrLegatura ? place.PrLegatura->FPozitie
                             : isUpright        ? ppVERTICAL
                                                : ppORIZONTAL);
}

bool TDerivedProfiles::IsCutLikeBase(const TDimensiuni_DimDebGen& size) const {
    const bool isSquare = IsWithin(size.UnghiA, 90, 0.1) && IsWithin(size.UnghiB, 90, 0.1);
    return HaveSameCuts(size, FBase.Dim) && (isSquare || HaveSameDepth(size, FBase.Dim));
}

/// One that is cut like the base bar is machined like it too.
TDimensiuni_DimDebGen TDerivedProfiles::Size(const TProfilLung& derived,
                                             const TParentBar& parent) const {
    const TDimensiuni_DimDebGen& base = FBase.Dim;
    TDimensiuni_DimDebGen size = PlainSizeOf(derived, parent.Dim);
    const bool isAsDeep = HaveSameDepth(size, base);
    const bool isAlike = IsCutLikeBase(size);
    if (isAlike) {
        size = base;
        size.C_TotalP = derived.Profil.C_Total;
        if (!isAsDeep)
            size.C_DifA = size.C_DifB = size.C_DifA_Buza = 0;
    } else {
        size.SetCorners(size.C_TotalP, size.C_TotalP);
        size.SetCutLength(derived.Lungime);
        PlaceAlongBase(derived, parent.Dim, base, size);
    }
    if (!isAlike || !isAsDeep) {
        size.C_OtelA = size.C_OtelB = FRun.DG.Profil.C_Otel;
        size.LungO = derived.Lungime - 2 * FRun.DG.Profil.C_Otel;
    }
    size.CodPtPrelucrari = derived.CodPtPrelucrari;
    return size;
}

int TDerivedProfiles::NextId() {
    int& free = FRows.IDUnicProfilLiber;
    return free > 0 && free < FBase.Profil.IDUnicProfilFunctii + TProfil::NrIDFunctii ? free++ : 0;
}

TPiesaDebitare TDerivedProfiles::Piece(const TProfilLung& derived, const TParentBar& parent,
                                       const QString& functiiDXF) {
    const TDateGenerale_DimDebGen& DG = FRun.DG;
    TPiesaDebitare piece = FRun.NewPiece();
    piece.SetProfile(derived.Profil, derived.CodCuloare);
    piece.SetJoints(DG.Profil);
    piece.swCuloarePlacare = derived.swCuloarePlacare;
    piece.Cantitate = ClampedInt(double(parent.Cantitate) * derived.NrBuc);
    piece.Otel = FRun.CoduriOtelProfil(derived.Profil, PlaceOfSteel(FBase.Place, derived.Lungime),
                                       functiiDXF);
    piece.Sertare = FBase.Sertare;
    piece.SertareCercevele = DG.ID_Sertare_Cercevele;
    piece.SertareBagheta = DG.ID_Sertare_Bagheta;
    if (!DG.FerUsa)
        piece.CodUnicElement = parent.Profil.CodUnicElement ? parent.Profil.CodUnicElement
                                                            : FBase.Profil.CodUnicElement;
    piece.IDUnicProfil = NextId();
    return piece;
}

/// The pieces of the list of a table's current row, which have no parent to take after.
void WritePlainList(TCutListRun& run, const TArrayOfTProfilLung& list, const TOchi* opening,
                    const TPanou* panel) {
    for (const TProfilLung& derived : list)
        if (RO_ProfilPtDebitare(derived.Profil.TipProfil))
            AdaugaProfilDerivat(run, derived,
                                {.TipProfil = derived.Profil.TipProfilConsDeb,
                                 .Cantitate = derived.NrBuc,
                                 .Ochi = opening,
                                 .Panou = panel});
}

} // namespace

TDerivedRows AdaugaProfileDinFunctii(TCutListRun& run, const TBaseBar& base) {
    TDerivedProfiles derived(run, base);
    derived.Write(ListOfBase(run, base), {base.Place.Profil, base.Dim, base.Date.FunctiiDXF, 1});
    return derived.Rows();
}

QString AdaugaProfilCuDerivate(TCutListRun& run, const TPiesaDebitare& piece, TProfil& own,
                               TDate_DimDebGen& details, TProfileLinks place) {
    TDateGenerale_DimDebGen& DG = run.DG;
    DG.LungPrOrigBaza = piece.Dim.LungP;
    // A kind of mullion stands for the profiles of its list; only its steel is cut.
    const bool isOnlyKind = piece.TipProfil == u"TipBandou" || piece.TipProfil == u"TipStulp";
    QString machineCode;
    if (!isOnlyKind || !piece.Otel.empty()) {
        machineCode = AdaugaRandDimDebGen(run, piece, DG.Profil, details).value_or(QString());
        own.ExDebitare = DG.Profil.ExDebitare;
    }

    place.Profil = DG.Profil;
    place.Panou = DG.FerUsa->FParintePanou;
    const TDerivedRows derived =
        AdaugaProfileDinFunctii(run, {.Profil = DG.Profil,
                                      .IDUnicProfilLiber = own.IDUnicProfilFunctii,
                                      .Dim = piece.Dim,
                                      .Otel = piece.Otel,
                                      .Date = details,
                                      .Sertare = piece.Sertare,
                                      .Place = std::move(place)});
    own.IDUnicProfilFunctiiLiber = derived.IDUnicProfilLiber;
    own.CodDinFunctii = derived.CodDinFunctii;
    DG.LungPrOrigBaza = 0;
    DG.LegT1.clear();
    DG.LegT2.clear();
    return machineCode;
}

TDimensiuni_DimDebGen AdaugaProfilDerivat(TCutListRun& run, const TProfilLung& derived,
                                          const TSimpleDerivation& from) {
    const TDateGenerale_DimDebGen& DG = run.DG;
    TDate_DimDebGen details = DetailsOfDerived(run, derived, from.Ochi, from.Panou);
    details.LungProfilBaza = from.Parent.LungP;
    details.IDUnicProfilInConsum = 0;
    if (from.Ochi)
        details.NrTermopanInConsum = NrUmplutura(*DG.FerUsa, *from.Ochi);
    TDimensiuni_DimDebGen size = PlainSizeOf(derived, from.Parent);
    size.C_OtelA = size.C_OtelB = DG.Profil.C_Otel;
    details.LungSiUnghiIdenticeCuProfilBaza =
        HaveSameCuts(size, from.Base) && HaveSameDepth(size, from.Base);
    if (details.LungSiUnghiIdenticeCuProfilBaza)
        size = from.Base;
    if (derived.ExDebitare)
        return size;

    TProfil profile = derived.Profil;
    profile.IDUnicProfil = profile.IDUnicProfilOtel = 0;
    TPiesaDebitare piece = run.NewPiece();
    piece.TipProfil = from.TipProfil;
    piece.Cod = profile.Cod;
    piece.Denumire = profile.Denumire;
    piece.Culoare = profile.CulBaza.Culoare;
    piece.CodCuloare = profile.CulBaza.CodCuloare;
    piece.CatCuloare = profile.CulBaza.CategorieCuloare;
    piece.IDUnicProfil = DG.Profil.IDUnicProfil;
    piece.Cantitate = from.Cantitate;
    piece.Dim = size;
    piece.Sertare = DrawersOfLoosePiece(DG);
    AdaugaRandDimDebGen(run, piece, profile, details);
    return size;
}

TSertarePiesa DrawersOfLoosePiece(const TDateGenerale_DimDebGen& DG) {
    return {.ID_Sertar = DG.ID_FerUsa,
            .ID_RamaDeLaToc = DG.ID_FerUsa,
            .ID_FerUsa = DG.ID_FerUsa,
            .GrupaInSertar = 10};
}

void AdaugaMontaj(TCutListRun& run, TObjComanda& item) {
    TDateGenerale_DimDebGen& DG = run.DG;
    DG.SursaLivrarePeFer = TSursaLivrarePeFer::TabelArticol;
    DG.Ordine = odMontaj;
    DG.NrRama = 0;
    DG.PozProfil = DG.PozProfilSimplu = {};
    DG.swInversareProfilIntExt = false;
    run.Tab.SeteazaSerie(item.FSerieProfile);

    auto* panel = AsPanel(item);
    TDataSet& kinds = *run.Tab.cdsMontaj;
    const QString kind = item.TipMontaj();
    const auto list = ListOfInstallation(kinds, kind, panel);
    if (!list ||
        !(panel ? TipMontajCuManopera(run.RS, kinds, kind) : !EsteFaraMontaj(run.RS, kind)))
        return;
    TLegaturi& links = run.Engine.Legaturi();
    const TLinkCaller caller{.Apelant = kind, .Nod = DG.Nod};
    const TMountingLinks mounting{run.Tab.cdsArticoleMontaj};
    const auto scan = [&] {
        if (panel)
            links.PrelucreazaLegaturiMontajPanou(list->Links, caller, mounting, *panel);
        else
            links.PrelucreazaLegaturiMontajFer(list->Links, caller, mounting, *DG.FerUsa);
    };
    WritePlainList(run, links.ProfileDinMLPerML(scan), nullptr, panel);
}

void AdaugaUmpluturaOchi(TCutListRun& run, TOchi& opening) {
    TDateGenerale_DimDebGen& DG = run.DG;
    DG.Ordine = odUmplutura;
    DG.NrRama = NrRamaInListaRame(*opening.RamaInCareEste());
    DG.PozProfil = QString::number(NrUmplutura(*DG.FerUsa, opening));
    DG.PozProfilSimplu = {};
    TZDClientDataSet* fillings = run.Tab.cdsTipuriUmplutura;
    if (!FindRow(fillings, "Denumire", {opening.DenTermopan()}))
        return;
    TLegaturi& links = run.Engine.Legaturi();
    const QString list = CitesteCampString(*fillings, "Functii");
    const TLinkCaller caller{.Apelant = opening.DenTermopan(), .Nod = DG.Nod};
    const TGlassLinks glass{run.Tab.cdsUmpluturi, &opening, double(DG.NrBuc), double(DG.NrBuc),
                            CitesteCampString(*fillings, "Cod_Mag")};
    WritePlainList(
        run, links.ProfileDinMLPerML([&] { links.PrelucreazaLegaturiGeam(list, caller, glass); }),
        &opening, DG.FerUsa->FParintePanou);
}
