/*
 * Fills a sash with the hardware set that the catalogue has for its key, without losing what the
 * user changed. A run checks the sizes, sets the old table aside, chooses articles into a new one,
 * copies that as the original, and only then brings the user's changes in. The opening itself
 * carries the state between the steps: its key, both tables, the chosen colour and the messages.
 * When a new key doesn't fit, kept copies bring the old hardware back. Finally the air gaps that
 * the articles need go into the sash's profiles, which may make it necessary to rebuild the
 * window.
 */
#include "engine/design/hardware-choice/set_filling.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/hardware-choice/article_choice.h"
#include "engine/design/hardware-choice/catalogue_set.h"
#include "engine/design/hardware-choice/sash_to_equip.h"
#include "engine/design/hardware-choice/set_edits.h"
#include "engine/design/hardware-choice/size_ranges.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/hardware-sets/sash_layout.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/contours.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/functions/hardware/set_rows.h"
#include "engine/hardware/set_table.h"
#include "engine/model/model_state.h"
#include "engine/model/window.h"
#include "engine/vocabulary/opening_codes.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

namespace {

// The tuple holds references: assigning to it writes into the opening, while storing it as
// TFillingMessages makes a copy. Both must list the members in the same order.
auto FillingMessagesOf(TOchi& opening) {
    return std::tie(opening.FMesajeIntroducereSetFeronerie,
                    opening.FMsgBlockSave_IntroducereSetFeronerie,
                    opening.FMsgBlockReports_IntroducereSetFeronerie,
                    opening.FMsgReports_IntroducereSetFeronerie);
}
using TFillingMessages = std::tuple<QString, TStringList, TStringList, TStringList>;

/// A row stays only with one of the rows that it names as its parents, which may hang on others.
void StergeArticoleFaraParinte(TClientDataSet& set) {
    // A cursor of its own, so that looking for a parent doesn't move the row being tested.
    TOwnCursor parents(&set);
    const auto lacksParent = [&](const TCurrentRow& row) {
        return row.IsMarked("ChildParentsIDs") &&
               std::ranges::none_of(ListaIntregiDinText(row.Text("ChildParentsIDs"), ","),
                                    [&](int id) { return parents.Locate("ParentID", id); });
    };
    // The search is repeated after each deletion, because the deleted row may have been a parent.
    // If C hangs on B and B on a missing A, B goes first and then C.
    while (FindSetRow(&set, lacksParent))
        set.Delete();
}

/// A lock that the user chose stands where the one that it replaced did.
void RefaceInaltimeManerDinOrig(const TRama& sash) {
    TDataSet* set = LocateCremonSauBroasca_OriginalInSet(sash);
    if (!set || TCurrentRow(*set).Real("Cantitate") != 0)
        return;
    // Copied before the next search, which moves the same table's cursor away from the original
    // row.
    const QVariant height = set->FieldByName("InaltimeManer").Value();
    const QVariant wanted = set->FieldByName("InaltimeManerCeruta").Value();
    // CantitateInit 0 tells that the lock now in use was put in by the user; one that the set came
    // with keeps its own heights.
    if (LocateCremonSauBroasca(sash) && TCurrentRow(*set).Real("CantitateInit") == 0)
        ChangeCurrentRow(*set, {{"InaltimeManer", height}, {"InaltimeManerCeruta", wanted}});
}

/// One filling of one sash's set.
class TIntroduceSetFeronerie {
public:
    // The messages are copied here because Run clears them at once, and PutOldSetBack needs them.
    TIntroduceSetFeronerie(TOchi& opening, const TOldHardwareSet& old)
        : FOchi(opening), FWindow(*opening.FParinteFereastraUsa), FOVEng(opening.FOVEng),
          FRS(FOVEng.RS()), FOld(old), FMessagesBefore(FillingMessagesOf(opening)) {}

    /// `triesAgain`: without an espagnolette or lock, the handle goes half way up.
    bool Run(int cotaManer, bool triesAgain) {
        ClearMessages();
        // With nothing to fill the answer is true, so that callers don't take it for a set that
        // doesn't fit.
        if (!FOchi.FRama || !FOVEng.BazaDateDisponibila())
            return true;
        std::optional<TCatalogueSet> set;
        if (!DeschideSetul(set))
            return true;
        if (set->Articles.empty() && set->Ranges.empty())
            return NeedsNoSet();

        FWindow.MarkChanged();
        // This may recalculate the inactive leaf's contours, so it comes before the sash's
        // measures are taken.
        ReadSetList();
        TSashToEquip sash(FOchi, ReadSashColour());
        // The old set is still in the opening, so a refusal here has no tables to put back.
        if (!FitsOverallRange(sash, *set)) {
            ClearMessages();
            return false;
        }
        const THandleChoice handle = ChooseHandleHeight(sash, *set, cotaManer);
        SetOldSetAside();
        try {
            // Comes after SetOldSetAside, which notes the old colour that this overwrites.
            ChooseColour(*set);
            return Fill(sash, *set, handle, triesAgain);
        } catch (const Exception& error) {
            // Only an Exception is dealt with here. Anything else passes on to the caller;
            // SetFeronerie undoes its change and throws it again.
            PutOldSetBack();
            FOVEng.ShowMessage(error.Message());
            return false;
        }
    }

private:
    TBazaDateCDS& Tables() const { return *FOVEng.VarDefO().FTab; }
    void ClearMessages() { FillingMessagesOf(FOchi) = TFillingMessages(); }
    TStringList WindowColours() const {
        return ImparteTextInLista(FWindow.FCuloareFeronerieImplicita, ',', true);
    }

    // The catalogue

    bool DeschideSetul(std::optional<TCatalogueSet>& set) {
        FOVEng.TabConsDeb().RedeschideTabele(true, {tabArticoleFeronerie});
        if (!Tables().SeteazaSerie(FWindow.FSerieProfile,
                                   {tabFeronerie, tabListaSeturi, tabCulori, tabCuloriApl})) {
            FOVEng.VarDefO().AfiseazaMesaj(
                FormatText(FRS.rsNuExistaSeriaDeProfile, {FWindow.FSerieProfile}));
            return false;
        }
        set.emplace(Tables(), FOVEng.TabConsDeb(), FOchi.FFeronerie);
        // Lowered as soon as the set is opened, before it is known whether it fits.
        FOchi.FRama->FSetFeroTrebuieRefacut = false;
        return true;
    }

    /// Else the user is told that the catalogue lacks it.
    bool NeedsNoSet() const {
        if (FOchi.OpeningType() == "CF" ||
            (FOVEng.VarDefO().swSeActualizeazaFerUsa && FOchi.OpeningSet().isEmpty()))
            return true;
        QStringList quoted;
        for (const QString& text : FOchi.FFeronerie)
            quoted.append("'" + text + "'");
        FOVEng.ShowMessage(FormateazaDenumire(FWindow) + "\r\n" +
                           FormatText(FRS.rsNuExistaFeroneriaXXXX, quoted));
        return false;
    }

    /// What the list of sets says of the active leaf's.
    void ReadSetList() {
        // The list is searched by the active leaf's key, even when the inactive one is being
        // filled. Without a key or a row, a missing colour stays forbidden and the rebate is left
        // as it was.
        const TFeronerie& key = FOchi.OchiActivOricare()->FFeronerie;
        TOwnCursor sets(Tables().cdsListaSeturi);
        if (key[0].isEmpty() || !sets.Find("Deschidere;FU;Marca;SetF",
                                           {DeschidereStDrX_RO(key[0]), key[1], key[2], key[3]}))
            return;
        FMayLackColour = CitesteCampBoolean(sets, "IgnoraLipsaArtCulImpl");
        SeteazaFaltSubStulp(CitesteCampBoolean(sets, "AreFaltSubStulp"));
    }

    // Concerns only a pair of leaves, where the inactive one is an opening of its own with a sash.
    // The rebate changes the contours, so the points of that opening and of the one inside its
    // sash are calculated again.
    void SeteazaFaltSubStulp(bool hasRebate) {
        TOchi* inactive = FOchi.OchiInactivOricare();
        if (!inactive || !inactive->FRama || inactive == FOchi.OchiActivOricare())
            return;
        inactive->FRama->FAreFaltSubStulp = hasRebate;
        CalculeazaPuncteInterioare(*inactive);
        CalculeazaPuncteInterioare(*inactive->FRama->FOchi);
    }

    // Colours

    /// The foil on the face that the hardware is seen on, or else any, if the series says so.
    QString FoilOf(const TProfil& sash) const {
        if (!FOVEng.SetariOV().Read_CulFixaFeroDeLaOriceCulApl(FWindow.FSerieProfile))
            return (FOchi.FDeschidereInterior ? sash.CulAplInt : sash.CulAplExt).Culoare;
        for (const TCuloare* foil : {&sash.CulAplInt, &sash.CulAplExt, &sash.CulAplFlt})
            if (!foil->Culoare.isEmpty())
                return foil->Culoare;
        return {};
    }

    /// Sets the hardware colour that it imposes, and answers the code of its drainage caps.
    QString ReadSashColour() {
        const TProfil& sash = FOchi.FRama->ProfilSus();
        // Cleared first, so that a colour imposed by an earlier foil or base colour doesn't
        // linger.
        QString& fixed = FOchi.FCuloareFixaFeronerie = {};
        if (const QString foil = FoilOf(sash); !foil.isEmpty())
            if (TOwnCursor foils(Tables().cdsCuloriApl); foils.Find("Culoare", {foil}))
                fixed = CitesteCampString(foils, "CuloareFixaFeronerie");
        TOwnCursor colours(Tables().cdsCulori);
        if (!colours.Find("Culoare", {sash.CulBaza.Culoare}))
            return {};
        // The foil's colour goes before the base colour's, which only fills a gap. The drainage
        // caps go by the base colour alone.
        if (fixed.isEmpty())
            fixed = CitesteCampString(colours, "CuloareFixaFeronerie");
        return CitesteCampString(colours, "CodPicuratori");
    }

    /// The first of the window's that the set is made in.
    void ChooseColour(const TCatalogueSet& set) {
        // A reference to the opening's field, so CuloareFeronerieAleasa gets the opening with the
        // first result already in it. With window colours A, B and articles only in B, that result
        // is B; with neither it is empty.
        QString& chosen = FOchi.FCuloareFeronerieAleasa = {};
        for (const QString& colour : WindowColours())
            if (chosen.isEmpty() &&
                std::ranges::count(set.Articles, colour, &TCatalogueSetRow::Culoare) > 0)
                chosen = colour;
        chosen = CuloareFeronerieAleasa(FOchi);
    }

    // One row in one of the window's colours is enough. The inactive leaf is not tested.
    bool HasWindowsColour() const {
        const QString& colours = FWindow.FCuloareFeronerieImplicita;
        return FMayLackColour || colours.isEmpty() || !FOchi.FActiv ||
               FOchi.OpeningType() == "CF" ||
               FindSetRow(FOchi.FcdsSetFer.get(), [&](const TCurrentRow& row) {
                   return TextInListaSeparata(row.Text("Culoare"), colours);
               });
    }

    // The old set

    void SetOldSetAside() {
        FOwnSet = std::move(FOchi.FcdsSetFer);
        FOwnOriginal = std::move(FOchi.FcdsSetFerOrig);
        // An old set given by the caller goes first; otherwise the opening's own is used. FOld
        // only points to the tables, so the two owners above must keep them alive for the whole
        // run.
        if (!FOld.cdsSetFer)
            FOld = {FOwnSet.get(), FOwnOriginal.get(), FOld.AuFostSchimbariManuale,
                    FOchi.FCuloareFeronerieAleasa};
        Recreaza_FcdsSetFer(FOchi);
    }

    void PutOldSetBack() {
        // Has to be found out before the move below, which empties FOwnSet. The opening's own
        // tables move back, whereas a caller's set stays the caller's and is copied.
        const bool wasItsOwn = FOld.cdsSetFer == FOwnSet.get();
        FOchi.FcdsSetFer = wasItsOwn ? std::move(FOwnSet) : CopyOfHardwareSet(FOld.cdsSetFer);
        FOchi.FcdsSetFerOrig =
            wasItsOwn ? std::move(FOwnOriginal) : CopyOfHardwareSet(FOld.cdsSetFerOrig);
        FOchi.FCuloareFeronerieAleasa = FOld.CuloareFeronerieAleasa;
        FillingMessagesOf(FOchi) = FMessagesBefore;
    }

    /// Also where the user deleted some of them; a set that was emptied has no changes to keep.
    bool CameWithTheSameArticles() const {
        TZDClientDataSet* fresh = FOchi.FcdsSetFer.get();
        // The first comparison wants the original's rows in the old set and fails if the user
        // deleted one. The second looks for them in the new set instead.
        return SeturiFeronerieEgale(fresh, FOld.cdsSetFer, FOld.cdsSetFerOrig) ||
               (FOld.cdsSetFerOrig && !FOld.cdsSetFer->IsEmpty() &&
                SeturiFeronerieEgale(fresh, fresh, FOld.cdsSetFerOrig));
    }

    void KeepUsersChanges(const TSashToEquip& sash) {
        // A reference to the opening's flag: assigning to it below changes what the next filling
        // starts from.
        bool& wasChanged = FOchi.FAuFostSchimbariManualeInCdsSetFer;
        if (!FOld.cdsSetFer || !FOld.cdsSetFer->Active()) {
            wasChanged = false;
            return;
        }
        wasChanged |= FOld.AuFostSchimbariManuale;
        if (CameWithTheSameArticles()) {
            if (FOld.cdsSetFerOrig && FOld.cdsSetFerOrig->Active())
                PreiaModificariDinSetFeronerieVechi(*FOchi.FcdsSetFer, *FOld.cdsSetFer,
                                                    *FOld.cdsSetFerOrig);
            // The same articles came back, so the old colour stays chosen and the flag of manual
            // changes remains up.
            FOchi.FCuloareFeronerieAleasa = FOld.CuloareFeronerieAleasa;
            return;
        }

        const auto tell = [&](const QString& text) {
            if (!FOVEng.VarDefO().swSeDeschideCFU)
                FOVEng.VarDefO().AfiseazaMesaj(sash.WithWindow(text));
        };
        // Of other articles, only what these calls can place is carried over. A refusal of the
        // handles doesn't stop the hinges, cylinder and lock.
        if (!PreiaModificariManere(FOchi, *FOld.cdsSetFer))
            tell(FRS.rsManereleSelNuPentruCaNuSuntComp);
        PreiaModificari_BalamaUsa_Butuc_Broasca(FOchi, *FOld.cdsSetFer);
        // Needs the user's lock in the set already, so it follows the swaps.
        RefaceInaltimeManerDinOrig(*FOchi.FRama);
        // The flag goes down because the new set starts afresh; the message appears only if it was
        // up.
        if (std::exchange(wasChanged, false))
            tell(FRS.rsSetFeroSaSchimbatIarModificarileSauPierdut);
    }

    // The new set

    bool Fill(TSashToEquip& sash, TCatalogueSet& set, const THandleChoice& handle,
              bool triesAgain) {
        using enum TArticlesChosen;
        // Kept so that a second try starts with the messages about sizes but without those of the
        // first try.
        const TFillingMessages ofSizes = FillingMessagesOf(FOchi);
        TArticlesChosen chosen = ChooseArticles(sash, set, handle);
        // A second try is only worth it when articles were found but no espagnolette or lock;
        // other failures don't depend on the handle's height here.
        if (triesAgain && (chosen == All || chosen == NoEspagnolette) &&
            !LocateCremonSauBroasca(*FOchi.FRama)) {
            FillingMessagesOf(FOchi) = ofSizes;
            Recreaza_FcdsSetFer(FOchi);
            chosen = ChooseArticles(sash, set, HandleHalfWayUp(sash, set, handle));
        }
        if (chosen != All) {
            ClearMessages();
            if (chosen != ProfileNotAccepted)
                sash.AdaugaMesaj(FormatText(FRS.rsFeroXArePieseCareVerifGreutateaDarToateAuFostEx,
                                            {FOchi.OpeningSet()}));
            // The opening is left with an empty table and without the last part of its key, so a
            // later filling doesn't look for the same set again.
            FOchi.FFeronerie[3].clear();
            Recreaza_FcdsSetFer(FOchi);
            return triesAgain && FOVEng.VarDefO().swSeActualizeazaFerUsa; // then it may have none
        }
        TellOfMissingEspagnolette(sash, set);
        // The order matters: rows without a parent go before numbering, and the copy that becomes
        // the original is taken before the user's changes come in. Otherwise those changes
        // couldn't be told from what the set came with.
        StergeArticoleFaraParinte(*FOchi.FcdsSetFer);
        SeteazaIDulInSetulDeFeronerie(*FOchi.FcdsSetFer);
        FOchi.FcdsSetFerOrig = CopyOfHardwareSet(FOchi.FcdsSetFer.get());
        KeepUsersChanges(sash);
        if (!FOchi.FFerAreManer)
            Seteaza_FerAreManer(FOchi);
        Seteaza_PozLaturaManer_LaToateCercevelele(FWindow);

        // From here on a refusal leaves the new set in the opening. SetFeronerie then goes back to
        // the old one by its own copies.
        if (!FitsSideRanges(sash, set))
            return false;
        if (!HasWindowsColour()) {
            sash.AdaugaMesaj(
                sash.WithWindow(FormatText(FRS.rsNuSaGasitNiciUnArticolFeronerieDeCuloareaX,
                                           {FWindow.FCuloareFeronerieImplicita})) +
                "\r\n\r\n" + FRS.rsCcvNuPoateFiPusa + "!");
            return false;
        }
        // The set may hold rows for both leaves, so the inactive sash gets its gaps as well.
        Modifica_C_LuftSupCcvUser_ConformSetuluiDeFeronerie(*FOchi.FRama);
        if (TOchi* inactive = FOchi.OchiInactiv(); inactive && inactive->FRama)
            Modifica_C_LuftSupCcvUser_ConformSetuluiDeFeronerie(*inactive->FRama);
        DeseneazaFeroneriaDinSetDoarPentruCalcul(*FOchi.FRama);
        FOchi.FDesenFeronerieV8 = false;
        return true;
    }

    TOchi& FOchi;
    TFereastraUsa& FWindow;
    TOVEngineBase& FOVEng;
    const TOVTrsStringsV2& FRS;
    // Holds plain pointers, to the caller's tables or to those owned below.
    TOldHardwareSet FOld;
    const TFillingMessages FMessagesBefore;
    std::unique_ptr<TZDClientDataSet> FOwnSet; ///< the opening's, while it has a new one
    std::unique_ptr<TZDClientDataSet> FOwnOriginal;
    bool FMayLackColour = false;
};

/// The sides that have a role, and the symbol's points, of a shaped sash and its opening.
auto RolesOf(TOchi& opening) {
    // Gives references for reading and writing alike, and needs both the opening's shape and a
    // sash that has one.
    TFormaNereg& around = *opening.FFormaNereg;
    TRama& sash = *opening.FRama;
    TFormaNereg& own = *sash.FormaNereg();
    return std::tie(around.FLaturaBalamaleOchiCuCcv, around.FLaturaManerOchiCuCcv,
                    own.FLaturaBalamaleCcv, own.FLaturaManerCcv, own.FPuncte, own.FPuncteImperial);
}

/// Answers what puts all back that a change of the opening mode alters in the shapes.
std::function<void()> RolesRestorer(TOchi& opening) {
    if (!opening.FFormaNereg)
        return [] {};
    // The references are turned into values here, so the copy is not touched by what MoveHinges
    // does later.
    const auto kept =
        std::apply([](const auto&... roles) { return std::tuple(roles...); }, RolesOf(opening));
    // The opening is captured by reference and must outlive the function returned.
    return [&opening, kept] { RolesOf(opening) = kept; };
}

// Reads the mode from the opening, so the new one must be set before. The points are calculated
// last, once the hinge and handle sides are the new ones.
void MoveHinges(TOchi& opening) {
    const TModDeschidere mode = opening.FModDeschidere;
    TRama& sash = *opening.FRama;
    opening.FFormaNereg->FLaturaBalamaleOchiCuCcv =
        DeterminaLaturaBalamale(*opening.FFormaNereg, mode);
    sash.FormaNereg()->FLaturaBalamaleCcv = DeterminaLaturaBalamale(*sash.FormaNereg(), mode);
    Seteaza_PozLaturaManer_DupaModDeschidere(sash);
    CalculeazaPuncteOsciloBatant(*sash.FormaNereg());
}

/// The least air gap that the articles on each side need, by the sides' numbers.
std::vector<double> AirGapsDemanded(const TRama& sash) {
    // Starts at 0 for each side, which means that nothing is demanded. The sides' numbers are used
    // as indexes and must lie below NrLaturi.
    std::vector<double> gaps(size_t(sash.FormaNereg()->NrLaturi()));
    TDataSet* set = cdsSetFerOchiActiv(*sash.FParinteOchi);
    if (!set)
        return gaps;
    const TCurrentRow row(*set);
    for (set->First(); !set->Eof(); set->Next()) {
        // The active leaf's set serves both leaves: for the active one the rows marked
        // CanatInactiv are passed over, for the inactive one the unmarked. A replaced article with
        // quantity 0 demands nothing.
        if (row.IsMarked("CanatInactiv") == sash.FParinteOchi->FActiv || row.Real("Cantitate") <= 0)
            continue;
        if (const TLatura* side = sash.LaturaPozitie(TPozitieProfilSDSJ(row.Whole("PosLatura")))) {
            double& gap = gaps[size_t(side->NrLatura())];
            // The greatest demand counts: articles that need 3 and 5 on one side give 5.
            gap = std::max(gap, row.Real("C_LuftMinCerut"));
        }
    }
    return gaps;
}

} // namespace

// Copies the tables, so later changes to the opening don't reach what is kept. The opening is only
// pointed to and must live at least as long.
TKeptHardware::TKeptHardware(TOchi& opening)
    : FOpening(&opening), FKey(opening.FFeronerie),
      FSet(CopyOfHardwareSet(opening.FcdsSetFer.get())),
      FOriginal(CopyOfHardwareSet(opening.FcdsSetFerOrig.get())),
      FWasChanged(opening.FAuFostSchimbariManualeInCdsSetFer),
      FColour(opening.FCuloareFeronerieAleasa) {}

// The result points into these copies and is valid only while this object lives. Without a kept
// set it is empty, and the filling then goes by the opening's own.
TOldHardwareSet TKeptHardware::AsOldSet() const {
    return FSet ? TOldHardwareSet{FSet.get(), FOriginal.get(), FWasChanged, FColour}
                : TOldHardwareSet();
}

// Copies again instead of moving, so that AsOldSet can still be used afterwards, as the undo in
// SetFeronerie does.
void TKeptHardware::PutBack() const {
    FOpening->FFeronerie = FKey;
    FOpening->FcdsSetFer = CopyOfHardwareSet(FSet.get());
    FOpening->FcdsSetFerOrig = CopyOfHardwareSet(FOriginal.get());
    FOpening->FAuFostSchimbariManualeInCdsSetFer = FWasChanged;
    FOpening->FCuloareFeronerieAleasa = FColour;
}

bool IntroduceSetFeronerie(TOchi& opening, int cotaManer, const TOldHardwareSet& old) {
    return TIntroduceSetFeronerie(opening, old).Run(cotaManer, false);
}

bool IntroduceSetFeronerieCuReincercareCotaManer(TOchi& opening, int cotaManer,
                                                 const TOldHardwareSet& old) {
    // A second try may move the handle, so it is allowed only when no height was asked for.
    return TIntroduceSetFeronerie(opening, old).Run(cotaManer, cotaManer == 0);
}

bool ReintroduceSeturiFeronerie(TOchi& opening, int cotaManer) {
    bool allFit = IntroduceSetFeronerieCuReincercareCotaManer(opening, cotaManer);
    // The compound assignment always calls its right side, so the remaining sashes are filled even
    // after one didn't fit. A short-circuit && would stop at the first.
    if (opening.FRama)
        allFit &= ReintroduceSeturiFeronerie(*opening.FRama->FOchi, cotaManer);
    for (TOchi* child : opening.Ochiuri())
        allFit &= ReintroduceSeturiFeronerie(*child, cotaManer);
    return allFit;
}

void SetFeronerie(TOchi& opening, TFeronerie key) {
    opening.FParinteFereastraUsa->MarkChanged();
    if (!opening.FRama)
        return;
    const TKeptHardware kept(opening);
    const TModDeschidere oldMode = opening.FModDeschidere;
    // The sides are copied at this point, while the shapes still have their old ones, and not when
    // undo is called.
    const auto undo = [&, restoreRoles = RolesRestorer(opening)] {
        kept.PutBack();
        opening.FModDeschidere = oldMode;
        restoreRoles();
        Seteaza_PozLaturaManer(*opening.FRama);
        // Filling again with the old set as the model brings back what follows from it, such as
        // the air gaps. Key, mode and sides must be the old ones by then.
        IntroduceSetFeronerieCuReincercareCotaManer(opening, 0, kept.AsOldSet());
    };

    // Read before the key is moved from.
    const TModDeschidere named = ModDeschidere_RO(key[0]);
    opening.FFeronerie = std::move(key);
    // The key names the mode for a sash that opens inwards; for one that opens outwards left and
    // right change places.
    opening.FModDeschidere = opening.FDeschidereInterior ? named : DeschidereOpusa_StDr(named);
    if (opening.FModDeschidere != oldMode && opening.FFormaNereg) {
        MoveHinges(opening);
        // If the mode became its mirror image, the old rows stay as a source of the user's
        // changes. With another mode the table is emptied, so the filling finds none to carry
        // over.
        if (opening.FModDeschidere != DeschidereOpusa_StDr(oldMode) && opening.FcdsSetFer)
            opening.FcdsSetFer->EmptyDataSet();
    }
    bool fits = false;
    try {
        fits = IntroduceSetFeronerieCuReincercareCotaManer(opening);
    } catch (...) {
        // The caller still gets the error, but with the old hardware back in the opening.
        undo();
        throw;
    }
    if (!fits)
        undo();
}

void Modifica_C_LuftSupCcvUser_ConformSetuluiDeFeronerie(TRama& sash) {
    if (!sash.FormaNereg() || !sash.FParinteOchi)
        return;
    // A reference to the window's flag, which this function only raises, so a need found elsewhere
    // isn't lost.
    bool& mustBeRebuilt = sash.FParinteFereastraUsa->FEsteNecesaraRecreareaFerestrei;
    const std::vector<double> gaps = AirGapsDemanded(sash);
    for (TLatura* side : sash.FormaNereg()->Laturi()) {
        TProfil& profile = side->FProfil;
        if (const double gap = gaps[size_t(side->NrLatura())]; gap > 0) {
            profile.C_LuftCcvMinCerutDeFero = gap;
            mustBeRebuilt |= profile.AjusteazaLuftulCaSaCorespundaCuCeeaCeCereFeroneria(
                sash.FParinteOchi->ProfilLatura(side->PozObligatorieProfil()).C_Luft);
        } else if (profile.C_LuftCcvMinCerutDeFero > 0) {
            // Cleared only where hardware had demanded a gap before. A side that never had such a
            // demand keeps the gap the user gave it.
            profile.C_LuftCcvMinCerutDeFero = profile.C_LuftSupCcvUser = 0;
            mustBeRebuilt = true;
        }
    }
}

void SeteazaInaltimeManerInSet(TRama& sash, int cota, TTipCotaManer from) {
    // The height is turned into one from the rebate: 1050 with 50 below the rebate gives 1000.
    // Sashes nested inside this one are filled again with the same height.
    if (sash.FParinteOchi && sash.FParinteOchi->FcdsSetFer && from >= cmFaltCcv && from <= cmDeJos)
        ReintroduceSeturiFeronerie(*sash.FParinteOchi, ClampedInt(cota - BelowRebate(sash, from)));
}
