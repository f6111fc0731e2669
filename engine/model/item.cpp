/*
 * Holds the state and rules that order items of different kinds share. Setters store a value and
 * then mark the item as modified, as due for consumption, or both; some go through the virtual
 * setters, so a derived class can react, while others write the fields directly. Whether an item
 * is included, left out of lists or drawn faded is worked out from its own flags and the state of
 * its order together, so the answers can change without the item being touched. Identifiers for
 * bars come from one counter per item, which moves upwards here.
 */
#include "engine/model/item.h"

#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "foundation/text/texts.h"

namespace {

bool IsPlacedOrder(const TComandaCFU* order) {
    return order && order->EsteComandaSauComandaEx();
}

/// Without a calculation. The total that was printed last isn't the order's any more.
void MarkPriceChanged(TObjComanda& item) {
    // The virtual setter also asks for the mullions' fixings again; the consumption flag stays as
    // it was.
    item.SetswModificat(true);
    if (TComandaCFU* order = item.ParinteComanda())
        order->FDateOferta.TotalPret = 0;
}

} // namespace

double ValueOfFirstVariable(const std::vector<TVariabila>& variables, const QString& denumire) {
    // Names must match in case too. A result of 0 can mean a missing variable or one whose value
    // is 0.
    const auto found = std::ranges::find(variables, denumire, &TVariabila::Den);
    return found == variables.end() ? 0 : found->Val;
}

void CreazaCdsPretPerCat(TZDClientDataSet& table) {
    table.FieldDefs().Add("Categorie", TFieldKind::WideString, 30);
    table.FieldDefs().Add("Valuta", TFieldKind::WideString, 3);
    table.FieldDefs().Add("PretCuTaxe", TFieldKind::Float);
    table.CreateDataSet();
    table.SetLogChanges(false);
}

void AddMessageOnce(TStringList& messages, const QString& message) {
    if (!message.isEmpty() && !messages.Contains(message))
        messages.Add(message);
}

TObjComanda::TObjComanda(TOVEngineBase& engine) : FOVEng(engine) {
    CreazaCdsPretPerCat(FcdsPretPerCat);
    // Texts that differ only in case are different messages, so AddMessageOnce keeps both.
    for (TStringList* list : {&FMsgErr, &FMsgBlockSave, &FMsgBlockReports, &FMsgErr_Rezistenta,
                              &FMsgBlockSave_Rezistenta, &FMsgBlockReports_Rezistenta})
        list->SetCaseSensitive(true);
}

TObjComanda::~TObjComanda() = default;

// Flags

void TObjComanda::SetswModificat(bool value) {
    // Passing false clears only the modified flag. A pending request for the mullions' fixings
    // survives it.
    FswModificat = value;
    if (value)
        FswRe_AplicaLogica_PrindereBandou = true;
}

void TObjComanda::MarkChanged() {
    SetswModificat(true);
    SetswReConsum(true);
}

void TObjComanda::RaiseFlags() {
    // Bypasses the virtual setters on purpose of scope: overrides don't run, and the request for
    // the mullions' fixings isn't raised.
    FswModificat = true;
    FswReConsum = true;
}

// Setters

void TObjComanda::SetPozitie(int value) {
    FPozitie = value;
    RaiseFlags();
}

void TObjComanda::SetAmplasare(const QString& value) {
    FAmplasare = value;
    FswModificat = true;
}

void TObjComanda::SetCodObj(const QString& value) {
    // The code bears on consumption only where the order uses FswSeFolosesteCodifElemente; an item
    // that stands alone is just marked as modified.
    FCodObj = value.trimmed();
    FswModificat = true;
    if (FParinteCustomComanda && FParinteCustomComanda->FswSeFolosesteCodifElemente)
        FswReConsum = true;
}

void TObjComanda::SetAdausuri(const QString& value) {
    if (TextEgalFaraCR(value, FAdausuri))
        return;
    FAdausuri = value;
    RaiseFlags();
}

void TObjComanda::SetAdausuriMontaj(const QString& value) {
    if (value == FAdausuriMontaj)
        return;
    FAdausuriMontaj = value;
    RaiseFlags();
}

void TObjComanda::SetParinteCustomComanda(TComandaCFU* order) {
    // The item points at its order without owning it. Assigning the same order again still raises
    // both flags.
    FParinteCustomComanda = order;
    RaiseFlags();
}

void TObjComanda::SetTipMontaj(const QString& value) {
    FTipMontaj = value;
    RaiseFlags();
}

void TObjComanda::SetVariabileAdausuri(std::vector<TVariabila> value) {
    FVariabileAdausuri = std::move(value);
    RaiseFlags();
}

void TObjComanda::SetDataCalcConsum(const QDateTime& value) {
    FDataCalcConsum = value;
    FswModificat = true;
}

void TObjComanda::SetCodFormaPredef(const QString& value) {
    // A locked code makes this a silent no-op: nothing is stored and no flag is raised.
    if (!FCodFormaPredefBlocata.isEmpty())
        return;
    FCodFormaPredef = value;
    FswModificat = true;
}

void TObjComanda::SetswSaOptimizat(const QString& value) {
    // The exchange stores the new value and hands back the old one, so the item is marked only
    // when they differ.
    if (std::exchange(FswSaOptimizat, value) != value)
        SetswModificat(true);
}

void TObjComanda::SetswSaListatProductie(bool value) {
    if (std::exchange(FswSaListatProductie, value) != value)
        FswModificat = true;
}

void TObjComanda::SetPretTamplarieFixat(std::optional<double> value) {
    if (std::exchange(FPretTamplarieFixat, value) != value)
        MarkPriceChanged(*this);
}

void TObjComanda::SetPretMontajFixat(std::optional<double> value) {
    if (std::exchange(FPretMontajFixat, value) != value)
        MarkPriceChanged(*this);
}

void TObjComanda::SetPunctSectiune(const TPointD& value) {
    if (value.SimilarTo(FPunctSectiune, 0.001))
        return;
    FPunctSectiune = value;
    FswModificat = true;
}

void TObjComanda::SetSetariTabelPret(const TSetariTabelPret& value) {
    if (std::exchange(FSetariTabelPret, value) != value)
        FswModificat = true;
}

void TObjComanda::SetTransmitanta_Uw(double value) {
    // A result that was merely computed again, say 1.3000001 after 1.3, doesn't mark the item, and
    // the old value stays.
    if (std::abs(value - FTransmitanta_Uw) <= 1e-6)
        return;
    FTransmitanta_Uw = value;
    FswModificat = true;
}

// In its order

bool TObjComanda::CodObjEsteUnic() const {
    // The order answers with a number, not with yes or no; up to 1 passes. An item without an
    // order counts as unique.
    return !ParinteComanda() || ParinteComanda()->CodObjEsteUnic(FCodObj) <= 1;
}

bool TObjComanda::InclusInComanda() const {
    const TComandaCFU* order = FParinteCustomComanda;
    if (!order)
        return false;
    // The item's own flag decides only in a placed order that isn't producing accessory documents;
    // in other orders the item is included whatever the flag says.
    return FInclusInComanda || order->FSeGenereazaDocumenteAccesoriu || !IsPlacedOrder(order);
}

bool TObjComanda::ExclusLaListare() const {
    const TComandaCFU* order = FParinteCustomComanda;
    if (!order)
        return FExclusLaListare;
    // Comes before the other tests because it overrides them all, even the item's own exclusion.
    if (order->FSeGenereazaDocumenteAccesoriu)
        return false;
    const bool leftOut = IsPlacedOrder(order) && !FInclusInComanda && !FswSeScriuDocumenteOVTarkon;
    return order->AscundeFerUsi() || leftOut || FExclusLaListare;
}

void TObjComanda::SetExclusLaListare(bool value) {
    // Set FInclusInComanda first: in a placed order, false is stored as true while the item isn't
    // included, and including it later doesn't undo that.
    FExclusLaListare = value || (IsPlacedOrder(FParinteCustomComanda) && !FInclusInComanda);
}

bool TObjComanda::DesenareTransparenta() const {
    // The test for a placed order comes first, as it also rules out a null order before the
    // pointer is used.
    return IsPlacedOrder(FParinteCustomComanda) &&
           (!InclusInComanda() || FParinteCustomComanda->AscundeFerUsi());
}

bool TObjComanda::HasAdditionalProfilesWithWeldingOnFrame() const {
    using enum TCorner;
    return std::ranges::any_of(std::array{SusSt, SusDr, JosDr, JosSt},
                               [&](TCorner corner) { return PrSup().Sudura(corner); });
}

// Identifiers

int TObjComanda::GenereazaIDUnicProfil(int count) {
    // With the counter at 10, a request for 3 answers 11 and leaves 13, so 11 to 13 are taken.
    // Counting starts above 0, which leaves 0 free to mean none.
    return std::exchange(FUltimulIDUnicProfil, FUltimulIDUnicProfil + count) + 1;
}

void TObjComanda::GenereazaIDuriProfil(TProfil& profile) {
    // The insertion succeeds once per identifier, so a second bar that brings the same one gets
    // new numbers. Keeping one doesn't move the counter, which must already stand at or above the
    // kept identifiers for new ones to differ from them.
    if (FIDuriPastrate && profile.IDUnicProfil > 0 &&
        FIDuriPastrate->insert(profile.IDUnicProfil).second)
        return;
    // Has to run before the beads are numbered, since it sets their identifiers to 0.
    GenereazaIDuriProfilFaraBaghete(profile);
    profile.IDUnicProfilBagheta = GenereazaIDUnicProfil(1);
    profile.IDUnicProfilBaghetaSup = GenereazaIDUnicProfil(1);
    profile.IDUnicProfilBaghetaSupExt = GenereazaIDUnicProfil(1);
}

void TObjComanda::GenereazaIDuriProfilFaraBaghete(TProfil& profile) {
    profile.IDUnicProfil = GenereazaIDUnicProfil(1);
    // Steel and rules each reserve a run of consecutive numbers, of which the bar stores only the
    // first.
    profile.IDUnicProfilOtel = GenereazaIDUnicProfil(TProfil::NrIDOtel);
    profile.IDUnicProfilFunctii = GenereazaIDUnicProfil(TProfil::NrIDFunctii);
    profile.IDUnicProfilBagheta = 0;
    profile.IDUnicProfilBaghetaSup = 0;
    profile.IDUnicProfilBaghetaSupExt = 0;
}

// Remarks and messages

QString TObjComanda::ObservatiiNr(int nrObs) const {
    // Reading outside the range answers "err", whereas SetObservatii throws there.
    return nrObs >= 1 && nrObs <= int(FObservatii.size()) ? FObservatii[nrObs - 1] : "err";
}

void TObjComanda::SetObservatii(int nrObs, const QString& value) {
    if (std::exchange(FObservatii.at(nrObs - 1), value) != value)
        SetswModificat(true);
}

QString TObjComanda::ObservatiiCuCod(const QString& code, int nrObs) const {
    const QString remark = ObservatiiNr(nrObs);
    return remark.isEmpty() ? remark : code + " - " + remark;
}

QString TObjComanda::ObservatiiComplete(const std::array<QString, 5>& codes) const {
    QString text;
    for (int i = 0; i < int(FObservatii.size()); ++i)
        if (!FObservatii[i].isEmpty())
            text += (i > 0 ? "\r\n" : "") + ObservatiiCuCod(codes[i], i + 1);
    return text;
}

void TObjComanda::AddMesajeCalculareConsum(const QString& message) {
    if (!FMesajeCalculareConsum.contains(message))
        FMesajeCalculareConsum.append(message);
}
