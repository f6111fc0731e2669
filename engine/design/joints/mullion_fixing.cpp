/*
 * Gives the mullions of a window their fixings: kind, code and measures at both ends, from the
 * table of fixings in the catalogue row of each one's profile. For one mullion after another, the
 * rule is read from that row, turned into a kind for each end, matched with the table, and the bar
 * is stored if its fixings changed. The position of the profiles dataset is shared state: reading
 * the rule moves it to the mullion's profile, and the later steps rely on it. Each bar is stored
 * before the next is decided, since rules for crossings look at the kinds of neighbours.
 */
#include "engine/design/joints/mullion_fixing.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/variables.h"
#include "engine/design/joints/fixing_kinds.h"
#include "engine/design/joints/mullion_ends.h"
#include "engine/design/parts/mullions.h"
#include "engine/functions/tables.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/data/packets.h"
#include "foundation/progress/progress.h"
#include "foundation/text/lists.h"

#include <QScopeGuard>

namespace {

// The rules that need more than a row of the table in fixing_kinds.cpp
constexpr int RuleWeldedByHand = 5;
constexpr int RuleWithVariants = 7;
// Sets kind 10 at both ends and looks nothing up.
constexpr int RuleWithoutTable = 10;
constexpr int RuleWeldedByMachine = 20;
constexpr int RuleFillingGaps = 99;

/// A row of a mullion profile's table of fixings.
struct TFixing {
    int TipPrindere = 0;
    QString Profile; ///< the codes of the bars that it is for, between commas; empty for all
    QString Cod;
    double C_Otel = 0;
    double C_Bandou = 0;
    QString CodInlocuireBnd; ///< the profile that the mullion is made of then
};

/// Those that name their bars come first.
std::vector<TFixing> FixingsOfProfile(const TDataSet& profiles) {
    std::vector<TFixing> fixings;
    const auto table = CDSDinCampBlob(profiles.FieldByName("PrindereBandou"));
    if (!table)
        return fixings;
    const TCurrentRow row(*table);
    for (table->First(); !table->Eof(); table->Next())
        if (!table->FieldByName("TipPrindere").IsNull())
            fixings.push_back({row.Whole("TipPrindere"), row.Text("Profile"), row.Text("Cod"),
                               row.Real("C_Otel"), row.Real("C_Bandou"),
                               CitesteCampString(*table, "CodInlocuireBnd")});
    // Sorted downwards, an empty list of codes comes last, so a search from the front meets a row
    // that names the bar before one that is for all. Rows with the same text keep the table's
    // order.
    std::ranges::stable_sort(fixings, std::greater(), &TFixing::Profile);
    return fixings;
}

bool NamesBar(const TFixing& fixing, int rule, const QString& cod, const QString& varianta) {
    // These two rules ignore blanks around the codes, and a text of nothing but commas counts as
    // empty, so it fits all bars. With "A1, B2" both A1 and B2 are named.
    if (rule == RuleWeldedByMachine || rule == RuleFillingGaps) {
        const QStringList codes = fixing.Profile.split(',', Qt::SkipEmptyParts);
        return codes.isEmpty() || std::ranges::any_of(codes, [&](const QString& code) {
                   return code.trimmed() == cod.trimmed();
               });
    }
    const TStringList codes = ImparteTextInLista(fixing.Profile, ',', true);
    return fixing.Profile.trimmed().isEmpty() || codes.Contains(cod) ||
           (rule == RuleWithVariants && codes.Contains(cod + ';' + varianta));
}

void TakeFixing(TProfil& bar, int end, const TFixing& fixing) {
    (end == 0 ? bar.TipPrindere1 : bar.TipPrindere2) = fixing.TipPrindere;
    (end == 0 ? bar.CodPrindere1 : bar.CodPrindere2) = fixing.Cod;
    (end == 0 ? bar.C_Otel1 : bar.C_Otel2) = fixing.C_Otel;
    (end == 0 ? bar.C_Bandou1 : bar.C_Bandou2) = fixing.C_Bandou;
}

// The tuple refers to the bar's own fields, so the bar must outlive it.
auto FixingsOfBar(const TProfil& bar) {
    return std::tie(bar.TipPrindere1, bar.TipPrindere2, bar.CodPrindere1, bar.CodPrindere2,
                    bar.C_Otel1, bar.C_Otel2, bar.C_Bandou1, bar.C_Bandou2);
}

void StoreIfFixedOtherwise(const TBandouSort& mullion, TProfil bar) {
    if (FixingsOfBar(bar) == FixingsOfBar(mullion.Profil()))
        return;
    // A mullion of a shape keeps its profile in its line, any other in its opening.
    if (TImpartLat* line = mullion.PImpLat())
        line->Profil = std::move(bar);
    else
        SetProfilTeuri(*mullion.Ochi, mullion.IndexBnd, std::move(bar));
}

bool CarriesHinges(const TFereastraUsa& window, int idUnicProfil) {
    return FirstThat(window.FOchiuri, [&](const TOchi& opening) {
        if (!opening.EOchiCuCcv())
            return false;
        // An opening that doesn't open inwards has its code turned round first, so that D and S
        // below mean the same bars for both.
        const QString code = opening.FDeschidereInterior
                                 ? opening.OpeningType()
                                 : DeschidereOpusa_RO(opening.OpeningType());
        if (code == u"OBD" || code == u"OD")
            return opening.ProfilDr().IDUnicProfil == idUnicProfil;
        return (code == u"OBS" || code == u"OS") && opening.ProfilSt().IDUnicProfil == idUnicProfil;
    });
}

/// One run of the rules over a window's mullions.
class TMullionFixer {
public:
    // The weldable mullions are found once, before any fixing is changed. Settings for the welding
    // machine must be in place by then.
    TMullionFixer(TFereastraUsa& window, TDataSet& profiles, IGenericProgressBar* progress)
        : FWindow(window), FProfiles(profiles), FProgress(progress),
          FWeldable(CautaBandouriSudabileConformSetariCNC(window)) {}

    void Run() {
        const std::vector<TBandouSort> mullions = FWindow.Bandouri();
        // At a crossing, the machine's rule must find the mullion that comes later undecided.
        for (const TBandouSort& mullion : mullions)
            if (TProfil& bar = mullion.Profil();
                ReadRule(bar) == RuleWeldedByMachine && !KeepsFixing(mullion))
                bar.TipPrindere1 = bar.TipPrindere2 = 0;
        // The rule is read again because that also moves the dataset to this mullion's row, which
        // Apply needs.
        for (const TBandouSort& mullion : mullions)
            Apply(ReadRule(mullion.Profil()), mullion);
    }

private:
    bool LocateProfile(const TProfil& bar) {
        return FProfiles.Active() &&
               FProfiles.Locate("Cod_Mag;Varianta", QVariantList{bar.Cod, bar.Varianta});
    }

    /// Goes to the bar's row and notes its rule in the bar; 0 without a row.
    int ReadRule(TProfil& bar) {
        // No rule has the number 0, so a mullion whose profile isn't in the catalogue keeps its
        // fixings.
        if (!LocateProfile(bar))
            return 0;
        return bar.UltimaRegulaPrindereBandou =
                   TCurrentRow(FProfiles).Whole("RegulaPrindereBandou");
    }

    /// The table of its profile, which was located last, can't be read. LinkListOfBar reports that.
    bool KeepsFixing(const TBandouSort& mullion) const {
        const TProfil& bar = mullion.Profil();
        const TField& table = FProfiles.FieldByName("PrindereBandou");
        // An empty table isn't an unreadable one: it leads to a lookup that finds nothing.
        return mullion.PImpLat() && (bar.TipPrindere1 > 0 || bar.TipPrindere2 > 0) &&
               !table.AsBytes().isEmpty() && !CDSDinCampBlob(table, true);
    }

    void Apply(int rule, const TBandouSort& mullion) {
        // All changes are made to a copy, and the window sees them only once it is stored at the
        // end.
        TProfil bar = mullion.Profil();
        const bool takesFrenchMullions = rule == RuleWeldedByMachine || rule == RuleFillingGaps;
        if (!RO_ProfilBandou(bar.TipProfilConsDeb) &&
            !(takesFrenchMullions && RO_ProfilStulp(bar.TipProfilConsDeb)))
            return;
        if (rule == RuleWithoutTable)
            bar.TipPrindere1 = bar.TipPrindere2 = 10;
        else if (const std::optional<TFixingKinds> kinds = KindsByRule(rule, mullion))
            try {
                LookUpFixings(rule, mullion, *kinds, bar);
            } catch (const EFormatError&) {
                // If the fixing is to be kept, the error ends here and the remaining mullions
                // still get their turn. Otherwise it leaves the whole run.
                if (!KeepsFixing(mullion))
                    throw;
            }
        StoreIfFixedOtherwise(mullion, std::move(bar));
    }

    std::optional<TFixingKinds> KindsByRule(int rule, const TBandouSort& mullion) {
        if (rule == RuleWeldedByHand)
            return KindsForWeldingByHand(mullion);
        if (rule != RuleFillingGaps)
            return FixingKindsByRule(rule, mullion, FWeldable);
        const TProfil& bar = mullion.Profil();
        // This rule passes over a mullion that has a kind at both ends, or that belongs to no
        // shape.
        if (!mullion.PImpLat() || (bar.TipPrindere1 != 0 && bar.TipPrindere2 != 0))
            return std::nullopt;
        // Diagonal here whatever the line's slope, so that the bars met are those that the line
        // itself names.
        return TFixingKinds{ppDIAGONAL, {1, 1}};
    }

    void LookUpFixings(int rule, const TBandouSort& mullion, const TFixingKinds& kinds,
                       TProfil& bar) {
        // Read before the kinds are cleared: if this throws, the caller's bar is still unchanged
        // and there is nothing to store.
        const std::vector<TFixing> fixings = FixingsOfProfile(FProfiles);
        const auto met = BarsAtEnds(mullion, kinds.Direction);
        // The rule has to be tested as well, since in the other rules a kind of 3 is a slanted
        // end.
        const bool isWeldedByHand = rule == RuleWeldedByHand && kinds.Kinds[0] == KindWeldedByHand;
        bar.TipPrindere1 = bar.TipPrindere2 = 0;
        // A mullion welded by hand is looked up by the bar at end 1 alone, and that fixing serves
        // both ends.
        for (int end = 0; end < (isWeldedByHand ? 1 : 2); ++end) {
            const QString variant = kinds.Direction == ppDIAGONAL ? QString() : met[end]->Varianta;
            const auto fixing = std::ranges::find_if(fixings, [&](const TFixing& row) {
                return row.TipPrindere == kinds.Kinds[end] &&
                       NamesBar(row, rule, met[end]->Cod, variant);
            });
            // The end stays at kind 0.
            if (fixing == fixings.end())
                continue;
            TakeFixing(bar, end, *fixing);
            if (isWeldedByHand)
                TakeFixing(bar, 1, *fixing);
            if (rule != RuleWeldedByHand || fixing->CodInlocuireBnd.isEmpty())
                continue;
            // This moves the dataset to the new profile's row. The search for end 2 still uses the
            // rows of the old one, which were copied above.
            const bool isKnown = ReplaceProfile(bar, fixing->CodInlocuireBnd);
            // For a welded mullion the new code is spread over the window even if the catalogue
            // lacks it; otherwise only from end 1, and only if it is known.
            if (isWeldedByHand || (end == 0 && isKnown))
                SchimbaSuperficialCodProfilPesteTot(FWindow, bar.IDUnicProfil, bar.Cod, bar.CodOtel,
                                                    bar.FuncDXFOtel);
        }
    }

    // Welding by hand: one short upright mullion of a window, from frame to frame

    static constexpr int KindWeldedByHand = 3;

    TFixingKinds KindsForWeldingByHand(const TBandouSort& mullion) {
        // Asked before the mullion is looked at, so the question may come up even if none turns
        // out to suit.
        const bool isWanted = IsWeldingWanted();
        const TPozitieProfil direction = RoughDirection(mullion);
        int kind = direction == ppDIAGONAL ? 0 : 1;
        // The first mullion that suits takes the welding, and later ones of this window get kind
        // 1.
        if (direction == ppVERTICAL && isWanted && !FHasWeldedByHand && SuitsWelding(mullion)) {
            kind = KindWeldedByHand;
            FHasWeldedByHand = true;
        }
        return {direction, {kind, kind}};
    }

    bool IsWeldingWanted() const {
        const TOVEngineBase& engine = FWindow.FOVEng;
        // A reference into the engine's state, so the answer also holds for later windows until
        // the question is due again.
        bool& isWanted = engine.FunctiiOV().swLogica5_SeSudeazaBandouri;
        // The request is cleared as it is read, so one request leads to one question.
        if (std::exchange(engine.VarOV().swIntreabaDacaSeSudeazaBandouri, false)) {
            if (FProgress)
                FProgress->HidePB();
            isWanted = engine.Ask("        Cu sudura montanti ?        ", TMessageKind::Question,
                                  {TAnswer::Ok, TAnswer::Cancel}) == TAnswer::Ok;
            if (FProgress)
                FProgress->ShowPB();
        }
        return isWanted;
    }

    bool SuitsWelding(const TBandouSort& mullion) const {
        const auto isFrame = [](const TProfil& bar) { return RO_ProfilToc(bar.TipProfilConsDeb); };
        return AllAre(BarsAtEnds(mullion, ppVERTICAL), isFrame) &&
               mullion.Ochi->FHeight <= 1500 + ComputingNoise &&
               FWindow.Toc()->Width() < 3000 - ComputingNoise &&
               !CarriesHinges(FWindow, mullion.Profil().IDUnicProfil);
    }

    /// With the first steel of that profile. Answers whether the catalogue has it.
    bool ReplaceProfile(TProfil& bar, const QString& cod) {
        // The code is set before the search and stays even if there is no such row; the steel is
        // then left as it was.
        bar.Cod = cod;
        if (!LocateProfile(bar))
            return false;
        const TStringList steels = CreeazaListaDinText(TCurrentRow(FProfiles).Text("Armaturi"));
        if (!steels.IsEmpty())
            bar.SetCodOtelCuFunctieDXF(steels[0]);
        return true;
    }

    TFereastraUsa& FWindow;
    TDataSet& FProfiles;
    IGenericProgressBar* const FProgress;
    const TBandouriSudabile FWeldable;
    bool FHasWeldedByHand = false;
};

} // namespace

void AplicaLogica_PrindereBandou(TFereastraUsa& window, TDataSet& profiles,
                                 IGenericProgressBar* progress) {
    TMullionFixer(window, profiles, progress).Run();
}

void AplicaLogica_PrindereBandouCuSetariDinBazaDate(TFereastraUsa& window, TDataSet* profiles,
                                                    IGenericProgressBar* progress) {
    const TOVEngineBase& engine = window.FOVEng;
    if (!engine.BazaDateDisponibila())
        return;
    TBazaDateCDS& catalogue = engine.TabConsDeb();
    catalogue.RedeschideTabele(true, {tabSetariOptiPtConsum});
    TDataSet& machines = *catalogue.cdsSetariOptiPtConsum;
    const bool hasSettings = machines.Active() && machines.Locate("Serie", window.FSerieProfile);

    // Set up before the settings, so they are withdrawn on every way out, an exception included.
    // They have to be there before the call below, which looks for the weldable mullions.
    const auto forgetWelder = qScopeGuard([&] { engine.VarOV().Reset_SetariCNC_Sudura(); });
    engine.VarOV().Set_SetariCNC_Sudura(hasSettings ? &machines : nullptr);
    // A dataset that the caller passes is used as it is; only the catalogue's own is switched to
    // the window's series first.
    if (!profiles) {
        catalogue.SeteazaSerie(window.FSerieProfile);
        profiles = catalogue.cdsProfile;
    }
    AplicaLogica_PrindereBandou(window, *profiles, progress);
}

// Changes the code, the steel and its function in the bars that carry this ID around the openings;
// their measures stay. The texts are passed by value, so they may come from a bar that the loop
// itself overwrites.
void SchimbaSuperficialCodProfilPesteTot(TFereastraUsa& window, int idProfil, QString codPr,
                                         QString codOtel, QString functieDXF) {
    for (TOchi* opening : window.FOchiuri) {
        for (TProfil* bar : opening->FFormaNereg
                                ? opening->ProfileLaturi()
                                : std::vector{&opening->FProfilSt, &opening->FProfilDr}) {
            if (bar->IDUnicProfil != idProfil)
                continue;
            bar->Cod = codPr;
            bar->CodOtel = codOtel;
            bar->FuncDXFOtel = functieDXF;
        }
    }
}
