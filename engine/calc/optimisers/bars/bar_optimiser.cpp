/*
 * Builds a list of profiles from the cut list and runs the bar search on them one at a time,
 * keeping each plan in its profile's entry. The constructor settles the machine, the stock and the
 * settings queries; Initializeaza then fills, sorts and prunes ListaProfile, and has to run before
 * anything is optimised. Optimizeaza and OptimizeazaPentruConsum both reach Search through
 * OptimizeazaProfilSelectat. Search prepares a job, lays its pieces, reports those that found no
 * bar and recounts the stock of the whole list.
 */
#include "engine/calc/optimisers/bars/bar_optimiser.h"

#include "engine/calc/optimisers/bars/internal/bar_stock.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/core/variables.h"
#include "engine/model/model_state.h"
#include "engine/plans/saved_bar_plan.h"
#include "foundation/progress/progress.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"
#include "platform/data/query.h"

#include <QScopeGuard>

// The order of the steps matters: the machine must be final before the stock is opened with its
// NrStoc and the profile settings with its NrSetariCNC.
TBarlux::TBarlux(TOVEngineBase& engine, TTipOptimizare tipOpti)
    : FEngine(engine), FTipOpti(tipOpti) {
    if (tipOpti < toNormal || tipOpti > toNormalFaraMesaje)
        throw Exception("TTipOptimizare necunoscut!");
    Clock = swOptiPtConsum() ? TSearchClock::Counting() : TSearchClock::Real();

    TVariabile_OV& variables = engine.VarOV();
    // A consumption opens machine settings only if a name is set; the other kinds always ask for
    // them. A null result leaves FMachine with its defaults.
    if (!swOptiPtConsum() || !variables.sDenSetariCNC.isEmpty())
        FuqSetariCNC = OpenMachineSettings(engine);
    if (FuqSetariCNC) {
        FMachine = TCuttingMachine(*FuqSetariCNC);
        FMachine.DenumireDocVarianta = variables.sDenSetariCNCVarianta;
        // This can only clear the flag: it stays set if the machine had it and the view isn't the
        // DIN one from inside.
        FMachine.InvStDrLaTocExt &= engine.VarDefO().FTipVedereIntExt != wsFromInside_DoorDIN;
    }
    variables.sCodSetariCNC = FMachine.CodSetariMasini;
    // Overrides the stock number and the kinds left out that the machine settings may have
    // brought, so it has to come after them and before the stock is opened.
    if (swOptiPtConsumInGalerix()) {
        FMachine.NrStoc = TBarStock::ForPrices;
        FMachine.KindsLeftOut.clear();
    }
    FStock = std::make_unique<TBarStock>(engine, FMachine.NrStoc);
    FuqSetariOptiPr = OpenProfileSettings(engine, FMachine.NrSetariCNC);
}

// Defined here because the unique pointers need the complete TBarStock and TQuery, which the
// header only declares.
TBarlux::~TBarlux() = default;

TDataSet& TBarlux::CutList() const {
    return FEngine.DateList().cdsDimDebGen;
}

bool TBarlux::GestiuneManualaResturi() const {
    return FEngine.SetariOV().Read_GestiuneManualaResturi(FMachine.NrStoc);
}

void TBarlux::SetStrmProfileExOpti(const QByteArray& savedPlan) {
    // Fills the optional even when the plan holds no profile, so OptiPrExOpti is true from here
    // on.
    FListaProfileExOpti = CitesteOptimizareProfile(savedPlan);
}

void TBarlux::Initializeaza() {
    CutList().SetFiltered(false);
    CutList().SetIndexFieldNames("CodP;CuloareP;SufixCodP;TipProfilSimplu");
    if (!swOptiPtConsum())
        ExcludeOtelDupaTipProfil();
    CreazaListaProfile();
    if (FMachine.ReorganizareSertar) {
        PastreazaDoarRandurileOptimizate();
        RenumeroteazaSertare();
    }
    FEngine.DateList().cdsDimDebGen.MergeChangeLog();

    for (TListaProfile& profile : ListaProfile)
        CitesteSetariProfil(profile);
    // Grupare comes from the settings read just above. The sort is stable, so profiles A, B, C in
    // groups 2, 1, 2 end up as B, A, C.
    std::ranges::stable_sort(ListaProfile, {},
                             [](const TListaProfile& profile) { return profile.Setari.Grupare; });
    // Erasing shifts the entries, so an index into ListaProfile taken before this point is no
    // longer valid.
    std::erase_if(ListaProfile, [this](const TListaProfile& profile) {
        return !ProfilInGrupeleMasinii(profile);
    });
}

void TBarlux::OptimizeazaPentruConsum() {
    FMachine.CutEverything();
    const std::unique_ptr<IGenericProgressBar> progress = FEngine.VarDefO().GetProgress();
    // Prog only borrows the progress bar. The guard is declared after the owner and so runs first,
    // clearing Prog before the bar is destroyed, also when an exception leaves the method.
    const auto forget = qScopeGuard([this] { Prog = nullptr; });
    Prog = progress.get();
    if (Prog)
        Prog->SetTitlePB(FEngine.RS().rsOptimizareProfile);
    Optimizeaza();
}

// Profiles that already have bars are skipped, so a second call goes on where a stopped one ended.
// The stop flag is looked at after a profile is finished, never before the first one.
void TBarlux::Optimizeaza() {
    for (int iPr = 0; iPr < std::ssize(ListaProfile); ++iPr) {
        if (!ListaProfile[iPr].Opti.empty())
            continue;
        if (OnStartOptiNextPr)
            OnStartOptiNextPr(iPr);
        OptimizeazaProfilSelectat(iPr);
        if (swStopOptiComplet)
            return;
    }
}

void TBarlux::OptimizeazaProfilSelectat(int iPr) {
    // An index out of range only skips the search; the progress bar is still hidden and
    // OnEndOptiPrSel still called.
    if (iPr >= 0 && iPr < std::ssize(ListaProfile))
        Search(iPr);
    if (Prog)
        Prog->HidePB();
    if (OnEndOptiPrSel)
        OnEndOptiPrSel();
}

void TBarlux::Search(int iPr) {
    TListaProfile& profile = ListaProfile[iPr];
    // These values are set before the early return below, so a profile without pieces keeps them.
    // While vNrBareIn is INT_MAX, RefaceNrBareRamaseInStoc leaves the profile's stock figures
    // alone.
    profile.vPierdere = profile.vCapeti = 100;
    profile.vLungCapetiOut = profile.vNrCapetiOut = profile.vNrBareIn = INT_MAX;
    profile.vNrCapetiIn = 0;
    const TBarJob job = PregatesteDeOptiInit(iPr);
    if (job.Pieces.empty())
        return;

    swStopOpti = swStopOptiComplet = false;
    // Only a warning, after which the search goes on: a minimum of 50 gives the message, 51
    // doesn't.
    if (profile.Setari.LungMinCapeti <= 50 && !swOptiPtConsum()) {
        FEngine.ShowMessage(
            QString("Lungimea minima pentru pastrarea resturilor la %1 %2 este prea mica!")
                .arg(profile.Cod, profile.CuloareCompleta()));
    }
    const bool hasStock =
        std::ranges::any_of(job.Stock, [](const TNrBuc& row) { return row.Lung > 0; });
    ReportPiecesLeft(iPr, SearchBars(profile, job, Clock, *this), hasStock);
    MarcheazaExDebInOptiLaRestInDoua(iPr);
    if (swStergeProfileExDebInOpti)
        profile.StergeProfileExDebInOpti(FMachine.Deb_LungMaxRest, FMachine.Deb_LungRest2);
    // Comes last because it counts the bars of the plan, which the removal above may have changed.
    RefaceNrBareRamaseInStoc();
}

void TBarlux::ReportPiecesLeft(int iPr, const std::vector<TDeOptimizat>& pieces, bool hasStock) {
    if (pieces.empty())
        return;
    const TOVTrsStringsV2& texts = FEngine.RS();
    const TListaProfile& profile = ListaProfile[iPr];
    const QString name = profile.Cod + ", " + profile.CuloareCompleta();
    TStringTreeNode* node =
        TreeMesaje.AddChild(hasStock ? texts.rsProfilExclusDinOpti + name + ", " + profile.Denumire
                                     : FormatText(texts.rsProfilDeLungime0, {'"' + name + '"'}));
    // Without stock the profile's heading is the whole message and no piece is listed under it.
    // Pieces not marked ExDebInOpti are entered among the excluded ones in both cases.
    for (const TDeOptimizat& piece : pieces) {
        if (hasStock) {
            node->AddChild(
                QString("%1 mm, %2, %3%4, %5")
                    .arg(RealInTextCuSeparator(piece.LungTaiere, QLocale().decimalPoint().front()),
                         piece.NumeCom, piece.TipObj, QString::number(piece.PozFerUsa),
                         piece.PozProfil));
        }
        if (!piece.ExDebInOpti)
            AdaugaDeOptimizatInProfileExOpti(iPr, piece,
                                             "cauze necunoscute din algoritmul de optimizare");
    }
}

void TBarlux::RefaceNrBareRamaseInStoc() {
    for (int iPr = 0; iPr < std::ssize(ListaProfile); ++iPr) {
        TListaProfile& profile = ListaProfile[iPr];
        if (profile.vNrBareIn != INT_MAX) {
            // Counted from the initial stock each time and not from the last result, so repeated
            // calls don't subtract twice: 10 bars with 3 used leave 7, however often this runs.
            profile.BareRamase = profile.StocBare - profile.vNrBareIn;
            for (TBaraStoc& bars : profile.BareStoc)
                bars.StocRamas = bars.StocInitial - profile.NrBareIn(bars.Lungime);
        }
        // Called for skipped profiles too, so a listener hears of every entry in the list.
        if (OnAfiseazaNrBareRamaseInStoc)
            OnAfiseazaNrBareRamaseInStoc(iPr);
    }
}

bool TBarlux::AreProfileExDebInOpti() const {
    return std::ranges::any_of(ListaProfile, &TListaProfile::AreProfileExDebInOpti);
}

void TBarlux::SalveazaInTableBarluxTotul(int nrEticGoale) {
    TDateList& tables = FEngine.DateList();
    for (TClientDataSet* table : {&tables.cdsBarlux, &tables.cdsEticBarlux, &tables.cdsEticExOpti,
                                  &tables.cdsDetaliiOpti, &tables.cdsArmaturiProfileOpti})
        table->EmptyDataSet();
    // A count of zero or less leaves the label table empty.
    for (int i = 0; i < nrEticGoale; ++i) {
        tables.cdsEticBarlux.Append();
        tables.cdsEticBarlux.FieldByName("EmptyLabel").SetValue("X");
        tables.cdsEticBarlux.Post();
    }
}

void TBarlux::RefreshOptiTimeSiFolosireaOptimizarii() {
    FStock->MarkInUse(ListaProfile, true);
}

void TBarlux::ResetOptiTimeSiFolosireaOptimizarii() {
    FStock->MarkInUse(ListaProfile, false);
}
