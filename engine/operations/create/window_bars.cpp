// How the frame and the threshold of a new window are chosen. The sides of the outlines hold only
// the names of their bars and steels; the records are read when the window is made.

#include "engine/core/engine_base.h"
#include "engine/functions/tables.h"
#include "engine/model/shape.h"
#include "engine/operations/create/window_creation.h"
#include "engine/vocabulary/profile_filters.h"
#include "foundation/data/field_values.h"
#include "foundation/sql/text.h"

#include <QScopedValueRollback>

namespace {

void TakeBarName(TLatura& side, const TDataSet& profiles) {
    const TCurrentRow row(profiles);
    side.SeteazaCodProfil(row.Text("Cod_Mag"), row.Text("Varianta"));
}

void TakeSteel(TLatura& side, const TDataSet& steels) {
    const TCurrentRow row(steels);
    side.SeteazaCodOtelLaProfil(row.Text("Cod_Mag"), row.Text("Denumire"), row.Text("FunctieDXF"),
                                steels.FieldByName("swIx").AsBoolean());
}

bool HasCurrentBar(const TLatura& side, const TDataSet& profiles) {
    const TCurrentRow row(profiles);
    return side.FProfil.Cod == row.Text("Cod_Mag") && side.FProfil.Varianta == row.Text("Varianta");
}

bool LocateSteelOf(const TLatura& side, TDataSet& steels) {
    return steels.Locate("Cod_Mag;swIx", {side.FProfil.CodOtel, side.FProfil.swIx});
}

void TellHost(const std::function<void()>& callback) {
    if (callback)
        callback();
}

} // namespace

// The flag is read at each scroll, not when the handlers are attached, so a method mutes both
// lists just by holding it up for a while.
void TCreareFerUsa::AtaseazaAfterScroll() {
    const auto unlessSuppressed = [this](void (TCreareFerUsa::*react)(TBarLists&),
                                         TBarLists& lists) {
        return [this, react, &lists](TDataSet&) {
            if (!FAnuleaza_TocPragAfterScroll)
                (this->*react)(lists);
        };
    };
    for (TBarLists* lists : {&FToc, &FPrag}) {
        lists->Profiles.AfterScroll = unlessSuppressed(&TCreareFerUsa::FollowProfile, *lists);
        lists->Steels.AfterScroll = unlessSuppressed(&TCreareFerUsa::FollowSteel, *lists);
    }
}

// Defaults

void TCreareFerUsa::ChooseProfiles() {
    // A bar is carried over only if the user scrolled to it and FInSetariInitiale is off; an empty
    // name means no choice to keep. It is read before filtering, which can move the lists to other
    // rows.
    const auto chosenByUser = [this](const TBarLists& lists) {
        const TCurrentRow row(lists.Profiles);
        return lists.SelDeUser && !FInSetariInitiale
                   ? TBarName{row.Text("Cod_Mag"), row.Text("Varianta")}
                   : TBarName{};
    };
    const TBarName frame = chosenByUser(FToc), threshold = chosenByUser(FPrag);
    AplicaFiltreProfile();
    SelecteazaProfileImplicite(frame, threshold);
    // The two steps above mute the scroll handlers, so the reaction is run by hand to drop refused
    // foils and tell the host.
    FollowProfile(FToc);
    if (IsDoor())
        FollowProfile(FPrag);
    // FollowProfile marks a list as chosen by the user; without this reset the next colour change
    // would keep a default as if it had been picked.
    FToc.SelDeUser = FPrag.SelDeUser = false;
}

void TCreareFerUsa::AplicaFiltreProfile() {
    const QScopedValueRollback suppressed(FAnuleaza_TocPragAfterScroll, true);
    const QString offered = FiltruProfileExVizualizare(FOVEng, TipFerUsaStringRO()) + " AND " +
                            FilterForDirection(FDeschidereExterior);
    const QString colour = "CATEGORIECULOARE = " + TextPentruFiltru(FTab.CategoryOf(FCuloare.Baza));
    const auto show = [&](TDataSet& list, const QString& types, const QString& colours) {
        // The brackets keep each part whole: the threshold's colours contain an "or", which would
        // otherwise let rows with an empty category past the conditions on type and direction.
        list.SetFilter('(' + types + ") AND " + offered + " AND (" + colours + ')');
        KeepAcceptedProfiles(list, CoduriProfileAcceptate);
    };
    show(FToc.Profiles, RO_FiltruToc("TIP_PROFIL"), colour);
    if (IsDoor())
        show(FPrag.Profiles, RO_FiltruPrag("TIP_PROFIL"), colour + " or CATEGORIECULOARE=''");
}

QString TCreareFerUsa::DefaultColumn(const TBarLists& lists) const {
    return (&lists == &FToc ? "CodToc" : "CodPrag") + ItemTypeSuffix(TipFerUsaStringRO());
}

void TCreareFerUsa::SelecteazaProfileImplicite(const TBarName& frame, const TBarName& threshold) {
    const QScopedValueRollback suppressed(FAnuleaza_TocPragAfterScroll, true);
    FswProfileDif = LocateProfileSet();
    const auto select = [this](TBarLists& lists, const TBarName& current) {
        const QString column = DefaultColumn(lists);
        SeteazaProfilulImplicit(*FTab.cdsProfile, lists.Profiles, FTab.Setting(column), current.Cod,
                                current.Varianta);
        // The steels depend on the current bar, so they are filled after it is found and before a
        // default steel is sought.
        FTab.FillSteels(lists.Steels, lists.Profiles, FCuloare, TipFerUsaStringRO());
        SeteazaProfilulImplicit(*FTab.cdsProfile, lists.Steels, FTab.Setting(column + "_Otel"));
    };
    select(FToc, frame);
    if (IsDoor())
        select(FPrag, threshold);
    // The common bars go on first and the set then replaces them side by side; in the other order
    // the set would be overwritten.
    AplicaProfilTocLaForme();
    if (FswProfileDif)
        ApplyProfileSet();
}

void TCreareFerUsa::AplicaProfilTocLaForme() {
    const auto take = [](TLatura& side, const TBarLists& lists) {
        TakeBarName(side, lists.Profiles);
        TakeSteel(side, lists.Steels);
    };
    TFormaNereg* shape = FormeNereg(FNrFormaAleasa); // another one gets them when it is chosen
    if (!shape || !FToc.Profiles.Active())
        return;
    for (TLatura* side : shape->Laturi())
        take(*side, FToc);
    if (IsDoor())
        take(*shape->LaturaPrag(), FPrag);
}

// Choosing the same outline again changes nothing. With a named set the whole default choice is
// repeated, because the set has to be spread over the new outline; without one the current rows
// are copied to it.
void TCreareFerUsa::SetNrFormaAleasa(int index) {
    if (std::exchange(FNrFormaAleasa, index) == index)
        return;
    FNrLaturaSel = 0;
    if (!FSetPrToc.isEmpty())
        SelecteazaProfileImplicite({}, {});
    else
        AplicaProfilTocLaForme();
}

// Saves codes only, without variant or steel. Sides that come from a named set are not saved; if
// they differ without a set, the left side speaks for the frame.
void TCreareFerUsa::RetineProfilImplicit() {
    if (FswProfileDif && !FSetPrToc.isEmpty())
        return;
    const auto codeOf = [this](const TBarLists& lists, const TLatura* side) {
        return FswProfileDif ? side->FProfil.Cod : TCurrentRow(lists.Profiles).Text("COD_MAG");
    };
    QMap<QString, QString> defaults{{DefaultColumn(FToc), codeOf(FToc, ChosenShape().LaturaSt())}};
    if (IsDoor())
        defaults[DefaultColumn(FPrag)] = codeOf(FPrag, ChosenShape().LaturaPrag());
    FTab.SaveSettings(defaults);
}

// A profile for each side

void TCreareFerUsa::SetswProfileDif(bool value) {
    if (!FSetPrToc.isEmpty())
        SelecteazaProfileImplicite({}, {});
    else if (value && !FswProfileDif)
        AplicaProfilTocLaForme();
    // Tested after the selection, which may clear FSetPrToc: a value of false ends as true if the
    // named set was found, and as false if it was not.
    FswProfileDif = value || !FSetPrToc.isEmpty();
}

void TCreareFerUsa::SetSetPrToc(const QString& name) {
    FSetPrToc = name;
    SetswProfileDif(!name.isEmpty());
}

TStringList TCreareFerUsa::CompleteazaSeturiPrToc() const {
    return NamesOfSets(*FTab.cdsSeturiPrToc, true);
}

// With no name the default set is sought; with a name, the default set of that name and then any
// other of that name. FSetPrToc is rewritten with the result, so a name unknown to this subseries
// is forgotten and the next call looks for the default.
bool TCreareFerUsa::LocateProfileSet() {
    TDataSet& sets = *FTab.cdsSeturiPrToc;
    bool found = false;
    if (sets.Active()) {
        sets.SetFilter("SubSerie=" + TextPentruFiltru(FSubSerie) +
                       " AND Usa=" + TextPentruFiltru(IsDoor() ? "X" : ""));
        sets.SetFiltered(true);
        found = FSetPrToc.isEmpty() ? sets.Locate("Implicit", "X")
                                    : sets.Locate("Denumire;Implicit", {FSetPrToc, "X"}) ||
                                          sets.Locate("Denumire", FSetPrToc);
    }
    FSetPrToc = found ? TCurrentRow(sets).Text("Denumire") : QString();
    return !FSetPrToc.isEmpty();
}

// Uses the lists as cursors: each side in turn moves its list to the set's bar, refills the steels
// and copies the names. The caller has to keep the scroll handlers muted meanwhile.
void TCreareFerUsa::ApplyProfileSet() {
    TFormaNereg* shape = FormeNereg(FNrFormaAleasa);
    if (!shape)
        return;
    const auto apply = [&](TLatura& side, const QString& position, TBarLists& lists) {
        const TDataSet& set = *FTab.cdsSeturiPrToc;
        SeteazaProfilulImplicit(*FTab.cdsProfile, lists.Profiles,
                                CitesteCampString(set, "Cod" + position));
        FTab.FillSteels(lists.Steels, lists.Profiles, FCuloare, TipFerUsaStringRO());
        // Keeps the selected side in step with the row on which the frame list is left: the bottom
        // for a window, the top for a door.
        if (&lists == &FToc)
            FNrLaturaSel = side.NrLatura();
        TakeBarName(side, lists.Profiles);
        SeteazaOtelLaturaDupaCod(side, CitesteCampString(set, "CodArmatura" + position));
    };
    apply(*shape->LaturaSt(), "St", FToc);
    apply(*shape->LaturaDr(), "Dr", FToc);
    apply(*shape->LaturaSus(), "Sus", FToc);
    apply(*shape->LaturaPrag(), "Jos", IsDoor() ? FPrag : FToc);
}

// An empty code, or one that is not listed, clears the steel instead of leaving the former one.
void TCreareFerUsa::SeteazaOtelLaturaDupaCod(TLatura& side, const QString& code) {
    if (!code.isEmpty() && FToc.Steels.Locate("Cod_Mag", code))
        TakeSteel(side, FToc.Steels);
    else
        side.FProfil.ReseteazaArmatura();
}

void TCreareFerUsa::SelecteazaLaturaFN(const TPointD& point) {
    if (!FswProfileDif)
        return;
    TFormaNereg& shape = ChosenShape();
    shape.SelecteazaLatura(point);
    if (IsDoor() && shape.FLaturaSelectata == shape.LaturaPrag())
        shape.SelecteazaLaturaUrmatoare();
    const TProfil& bar = shape.FLaturaSelectata->FProfil;
    // Set before the search below: its scroll runs FollowProfile, which would otherwise write the
    // new bar into the side selected before.
    FNrLaturaSel = shape.FLaturaSelectata->NrLatura();
    FToc.Profiles.Locate("Cod_Mag;Varianta", {bar.Cod, bar.Varianta}); // its steel follows
}

// Following the lists

TLatura* TCreareFerUsa::SideChosenIn(const TBarLists& lists) const {
    // Null means that the list speaks for the frame or threshold as a whole, not for one side.
    const TFormaNereg* shape = FswProfileDif ? FormeNereg(FNrFormaAleasa) : nullptr;
    if (!shape)
        return nullptr;
    if (&lists == &FToc)
        return shape->LaturaDupaNr(FNrLaturaSel);
    return IsDoor() ? shape->LaturaPrag() : nullptr;
}

// Runs on a scroll of the bars, and directly from ChooseProfiles. With no separate side the
// outline takes the bar with its default steel; a side that already has this bar only moves the
// steel list to its own steel; another side takes the bar and the steel on which the list stands.
void TCreareFerUsa::FollowProfile(TBarLists& lists) {
    lists.SelDeUser = true;
    {
        // Refilling and searching the steels would set off FollowSteel and write passing rows into
        // the side. The block ends before the host is told, so a scroll made by the host is
        // followed.
        const QScopedValueRollback suppressed(FAnuleaza_TocPragAfterScroll, true);
        FTab.FillSteels(lists.Steels, lists.Profiles, FCuloareSelectata, TipFerUsaStringRO());
        DropFoilsThatFrameRefuses();
        if (TLatura* side = SideChosenIn(lists); !side) {
            SeteazaProfilulImplicit(*FTab.cdsProfile, lists.Steels,
                                    FTab.Setting(DefaultColumn(lists) + "_Otel"));
            AplicaProfilTocLaForme();
        } else if (HasCurrentBar(*side, lists.Profiles)) {
            LocateSteelOf(*side, lists.Steels);
        } else {
            TakeBarName(*side, lists.Profiles);
            TakeSteel(*side, lists.Steels);
        }
    }
    TellHost(&lists == &FToc ? FcdsTocAfterScroll_Extern : FcdsPragAfterScroll_Extern);
    TellHost(&lists == &FToc ? FcdsOtelAfterScroll_Extern : FcdsOtelPragAfterScroll_Extern);
}

// Without a separate side nothing is written here; PrepareShape reads the steel from the list's
// row.
void TCreareFerUsa::FollowSteel(TBarLists& lists) {
    if (TLatura* side = SideChosenIn(lists))
        TakeSteel(*side, lists.Steels);
    TellHost(&lists == &FToc ? FcdsOtelAfterScroll_Extern : FcdsOtelPragAfterScroll_Extern);
}
