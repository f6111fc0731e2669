/*
 * Keeps the accessories of either one order item or the order itself; the constructor used decides
 * which, and exactly one of FParinteObj and FParinteCom is set from then on. Edits raise flags for
 * a changed list and for a new calculation of the consumption, and some pass the news on to the
 * owner. Accessories are known by their index, so removing one also renumbers the rows of a
 * consumption that was corrected by hand. Whether an accessory is part of a placed order or of a
 * listing depends on the owner, the kind of order and the accessory's own marks.
 */
#include "engine/model/accessories.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/model/order.h"
#include "engine/model/order_tables.h"
#include "engine/model/panel.h"
#include "engine/vocabulary/names.h"
#include "foundation/data/field_values.h"

namespace {

/// What of an accessory a user edits or sees.
auto EditedFields(const TAccesoriu& a) {
    // Ties references, so a comparison copies nothing, but the result must not outlive the
    // accessory. SetAccesorii takes two accessories for the same when these fields agree; a
    // difference in others, such as IDLocal or InclusInComanda, doesn't lead to a replacement.
    return std::tie(a.CodObj, a.Denumire, a.Obs, a.Amplasare, a.Cantitate, a.X, a.Y, a.UM,
                    a.UMAfisata, a.TipAccesoriu, a.Montaj, a.LivrarePeFer, a.Cod, a.CodMontaj,
                    a.CodOrig, a.TabelCulori, a.Culoare, a.CuloareInt, a.CuloareExt, a.RGBInterior,
                    a.RGBExterior, a.DbImageInt, a.DbImageExt, a.DbImageAcc, a.DifC_GeamAccSus,
                    a.CodCuloare, a.Grupa, a.CodUnicElement, a.ProcentRabat, a.Cumparat,
                    a.OrdineCat, a.ScriptParams, a.rho_FactorReflexieExt, a.tau_FactorTransmisieExt,
                    a.PozitieIntExt, a.NrOchi1, a.NrOchi2, a.PozitieFerUsa, a.PretLocal,
                    a.PretBaza);
}

// Answers the index of the first accessory whose field has the value, or -1. PAccesoriu turns that
// -1 into null, so the two can be chained.
template <class Value>
int IndexOfEntry(const TAccesorii& list, Value TAccesoriu::*field, const Value& value) {
    const auto found = std::ranges::find(list.FAccesorii, value, field);
    return found == list.FAccesorii.end() ? -1 : int(found - list.FAccesorii.begin());
}

/// What was corrected by hand in the consumption has to follow its accessory, which its rows know
/// by its index. Those of the deleted one wait for the next calculation, as a deleted item's do.
void CloseGapInConsumption(const TAccesorii& list, int deleted) {
    TComandaCFU* order = list.Comanda();
    if (!order || !order->FConsumulAFostModificat)
        return;
    // The accessories of the order itself have no item, so their rows stand under a fixed
    // position.
    const int position =
        list.FParinteObj ? list.FParinteObj->FPozitie : TComandaCFU::PozitieAccesorii;
    for (TClientDataSet* table : {&order->FConsum, &order->FConsumElement}) {
        TClientDataSet rows;
        // Works through a cursor of its own, so that the current row and the sort order of the
        // order's table stay as they are.
        rows.CloneCursor(*table, true);
        rows.SetIndexFieldNames("Pozitie;IndexAccesoriu");
        TField& place = rows.FieldByName("Pozitie");
        TField& index = rows.FieldByName("IndexAccesoriu");
        // Where elements aren't told apart, accessories share the rows of their parts.
        const bool hasSharedRows = table == &order->FConsum;
        const TField& isAccessory = rows.FieldByName("EsteAccesoriu");
        rows.First();
        // The index sorts by Pozitie, so the first row has the lowest one. If that is 1, the
        // deleted rows go to -2; if earlier deletions already reach -2, they go to -3.
        const int waiting = std::min(place.AsInteger(), -1) - 1; // where no other deleted one does
        std::vector<TBookmark> theirs; // by index, since each frees its code for the next
        // Only collects the rows. The edits below change the fields by which the cursor is sorted,
        // so editing during this walk could skip rows or meet them twice.
        for (; !rows.Eof(); rows.Next())
            if (place.AsInteger() == position && !index.IsNull() && index.AsInteger() >= deleted &&
                (!hasSharedRows || isAccessory.AsBoolean()))
                theirs.push_back(rows.Bookmark());
        for (const TBookmark& row : theirs) {
            rows.GotoBookmark(row);
            // Read before the edit, since the new index and the renamed codes are both derived
            // from the old value.
            const int old = index.AsInteger();
            const auto rename = [&](const char* column, const QString& from, const QString& to) {
                // The column is looked for first, so a table without it is passed over.
                if (TField* field = rows.FindField(column))
                    field->SetValue(field->AsString().replace(from, to));
            };
            rows.Edit();
            // The deleted accessory's rows keep their index and only change position. In FConsum
            // the walk took nothing but rows marked as accessories, so TakeOffPosition concerns
            // FConsumElement alone.
            if (old == deleted) {
                if (!isAccessory.AsBoolean())
                    TakeOffPosition(*order, rows);
                place.SetValue(waiting);
            } else {
                // After accessory 3 is deleted, a row of accessory 5 gets the index 4, and "#ID5"
                // in its code becomes "#ID4". Index and labels have to change together, or the row
                // would point to two accessories.
                index.SetValue(old - 1);
                rename("Cod_Mag", QString("#ID%1").arg(old), QString("#ID%1").arg(old - 1));
                for (const char* label : {"SubPozitie", "SubPozitie2"})
                    rename(label, 'A' + WithDigits(old, 3), 'A' + WithDigits(old - 1, 3));
            }
            rows.Post();
        }
    }
}

// Asks the test for each index and stops at the first "no". An empty list passes, so it counts
// both as wholly included and as wholly excluded.
bool HoldsForAll(const TAccesorii& list, bool (TAccesorii::*test)(int) const) {
    for (int index = 0; index < list.Count(); ++index)
        if (!(list.*test)(index))
            return false;
    return true;
}

} // namespace

TAccesorii::TAccesorii(TObjComanda& owner)
    : FOVEng(owner.FOVEng), FParinteObj(&owner), FParinteCom(nullptr) {
    CreazaCdsPretPerCat(FcdsPretPerCat);
}

TAccesorii::TAccesorii(TComandaCFU& order, TOVEngineBase& engine)
    : FOVEng(engine), FParinteObj(nullptr), FParinteCom(&order) {
    CreazaCdsPretPerCat(FcdsPretPerCat);
}

TAccesorii::~TAccesorii() = default;

// Entries

TAccesoriu* TAccesorii::PAccesoriu(int index) {
    // Null for an index out of range, on which most methods here rely instead of checking it
    // themselves. The pointer holds only until accessories are added or removed.
    return index >= 0 && index < Count() ? &FAccesorii[index] : nullptr;
}

const TAccesoriu* TAccesorii::PAccesoriu(int index) const {
    return index >= 0 && index < Count() ? &FAccesorii[index] : nullptr;
}

TAccesoriu* TAccesorii::PAccesoriuIDLocal(const QString& idLocal) {
    return PAccesoriu(IndexAccDupaIDLocal(idLocal));
}

int TAccesorii::IndexAccDupaIDLocal(const QString& idLocal) const {
    return IndexOfEntry(*this, &TAccesoriu::IDLocal, idLocal);
}

int TAccesorii::IndexAccDupaIDUnicProfilAdausToc(int idUnicProfil) const {
    return IndexOfEntry(*this, &TAccesoriu::IDUnicProfilAdausToc, idUnicProfil);
}

// Edits

void TAccesorii::MarkChanged() {
    // Also tells the item, if there is one. The script caches aren't marked here; SetswReConsum
    // does that.
    FswModificat = FswReConsum = true;
    if (FParinteObj)
        FParinteObj->MarkChanged();
}

// Appends without raising any flag or telling the owner. If asked to, it takes DifC_GeamAccSus
// from the catalogue's row of the same name; when there is no such row, the accessory keeps its
// own value.
void TAccesorii::AddSimple(TAccesoriu accessory, bool actualizeazaAcc) {
    if (actualizeazaAcc && FOVEng.HasTabConsDeb()) {
        TZDClientDataSet& table = *FOVEng.TabConsDeb().cdsAccesorii;
        // A filter could hide the row that is looked for.
        table.SetFiltered(false);
        if (table.Active() && table.FindKey({accessory.Denumire}))
            accessory.DifC_GeamAccSus = CitesteCampFloat(table, "DifC_GeamAccSus");
    }
    FAccesorii.push_back(std::move(accessory));
}

// Takes back what AddSimple appended, likewise without flags and without touching the consumption.
// Does nothing on an empty list.
void TAccesorii::DeleteSimpleTheLast() {
    if (!FAccesorii.empty())
        FAccesorii.pop_back();
}

// Takes the accessory out and closes the gap in the consumption. Then all elements of the order
// are told to calculate again, not just the item that owned it.
void TAccesorii::Delete(int index) {
    MarkChanged();
    if (PAccesoriu(index)) {
        FAccesorii.erase(FAccesorii.begin() + index);
        CloseGapInConsumption(*this, index);
    }
    if (TComandaCFU* order = Comanda())
        order->SeteazaSwReconsumLaToateElementele();
}

void TAccesorii::Clear() {
    // From the last to the first, so no row has to be renumbered: at each step the rows of higher
    // indexes have already left this position. Each accessory's rows get a waiting position of
    // their own.
    for (int last = Count() - 1; last >= 0; --last)
        CloseGapInConsumption(*this, last);
    FAccesorii.clear();
    if (FParinteCom)
        FParinteCom->SeteazaSwReconsumLaToateElementele();
}

// Replaces the whole accessory, with its marks for order and listing. The index stays the same, so
// the rows of the consumption need no renumbering.
void TAccesorii::InlocuiesteAcc(int index, TAccesoriu accessory) {
    if (!PAccesoriu(index))
        return;
    FswModificat = FswReConsum = true;
    if (FParinteObj)
        FParinteObj->SetswModificat(true);
    if (FParinteCom)
        FParinteCom->FswModificat = true;
    FAccesorii[index] = std::move(accessory);
}

void TAccesorii::SetAccesorii(int index, TAccesoriu accessory) {
    const TAccesoriu* stored = PAccesoriu(index);
    if (!stored)
        return;
    // An accessory that agrees in all edited fields isn't stored again, and so causes no new
    // calculation.
    if (EditedFields(*stored) != EditedFields(accessory))
        InlocuiesteAcc(index, std::move(accessory));
    else if (stored->CoteManual != accessory.CoteManual)
        FswModificat = true;
}

// Sets the code alone: neither the list nor its owner is marked as changed.
void TAccesorii::SeteazaCodUnicElement(int index, int cod) {
    if (TAccesoriu* accessory = PAccesoriu(index))
        accessory->CodUnicElement = cod;
}

void TAccesorii::SeteazaIDUnicProfilAdausToc(int index, int idUnicProfil) {
    if (TAccesoriu* accessory = PAccesoriu(index))
        accessory->IDUnicProfilAdausToc = idUnicProfil;
}

void TAccesorii::ReseteazaCacheScript() {
    for (TAccesoriu& accessory : FAccesorii)
        accessory.ResetCache();
}

// Flags and prices

void TAccesorii::SetswReConsum(bool value) {
    // The flag can't be cleared while an accessory still has errors from its last calculation;
    // passing false then acts like true.
    FswReConsum = value || EroriLaCalculareConsDeb();
    if (!FswReConsum)
        return;
    // A new calculation has to run the scripts again, so the caches of consumption, description
    // and both drawings are all marked as out of date.
    for (TAccesoriu& accessory : FAccesorii)
        for (TAccScriptCache* cache : {&accessory.CacheConsumDeb, &accessory.CacheDescriere,
                                       &accessory.CacheDesen, &accessory.CacheDesenVExt})
            cache->swReScript = true;
}

bool TAccesorii::EroriLaCalculareConsDeb() const {
    return std::ranges::any_of(FAccesorii, &TAccesoriu::EroriLaCalculareConsDeb);
}

// One accessory is enough: a ventilation grille of one of the three kinds, or any accessory with a
// DifC_GeamAccSus above 0.
bool TAccesorii::AreAccesoriiCareNecesitaCalculareConsumPentruVizualizareCorecta() const {
    return std::ranges::any_of(FAccesorii, [](const TAccesoriu& accessory) {
        using enum TTipAccesoriu;
        const TTipAccesoriu kind = accessory.TipAccesoriu;
        return kind == GrilaVentSusTerm || kind == GrilaVentSusProfil ||
               kind == GrilaVentJosProfil || accessory.DifC_GeamAccSus > 0;
    });
}

// Marks this list only; the item or order isn't told.
void TAccesorii::SetVariabileAdausuri(std::vector<TVariabila> value) {
    FswModificat = FswReConsum = true;
    FVariabileAdausuri = std::move(value);
}

double TAccesorii::ValVariabilaAdausuri(const QString& denumire) const {
    return ValueOfFirstVariable(FVariabileAdausuri, denumire);
}

// What a placed order includes, and what is listed

bool TAccesorii::InclusInComandaV12(int index) const {
    // The order of the tests matters. A chosen group of accessories comes first and overrides the
    // rest; then, in anything but a placed order, everything counts as included. In a placed order
    // the order's own accessories go by their own mark, while those of an item follow the item,
    // and in a panel also the panel's switch.
    const TAccesoriu* accessory = PAccesoriu(index);
    const TComandaCFU* order = Comanda();
    if (!accessory || !order)
        return false;
    if (!order->FGrupaAccInclusa.isEmpty())
        return order->EsteInclusDoarOGrupaDeAcc() && accessory->Grupa == order->FGrupaAccInclusa &&
               accessory->InclusInComanda;
    if (!order->EsteComandaSauComandaEx())
        return true;
    if (FParinteCom)
        return accessory->InclusInComanda;
    // FParinteObj can't be null here, since a list without FParinteCom was made for an item.
    const auto* panel = dynamic_cast<const TPanou*>(FParinteObj);
    return FParinteObj->InclusInComanda() && (!panel || panel->InclusInComandaPrLegAdausTocAcc());
}

bool TAccesorii::ExclusLaListare(int index) const {
    const TAccesoriu* accessory = PAccesoriu(index);
    const TComandaCFU* order = Comanda();
    // Without an order nothing is excluded; with one, an index out of range counts as excluded.
    if (!order || !accessory)
        return order != nullptr;
    // In these cases the accessory's own marks decide, even if it belongs to an item, and one that
    // isn't included isn't listed either. Otherwise an item's accessories don't use their own
    // marks.
    const bool isChosenOneByOne = (FParinteCom && order->EsteComandaSauComandaEx()) ||
                                  order->EsteInclusDoarOGrupaDeAcc() ||
                                  order->FSeGenereazaDocumenteAccesoriu;
    if (isChosenOneByOne)
        return !accessory->InclusInComanda || accessory->ExclusLaListare;
    return FParinteCom ? accessory->ExclusLaListare
                       : !order->AscundeFerUsi() && FParinteObj->ExclusLaListare();
}

bool TAccesorii::IncluseToateInComanda() const {
    return HoldsForAll(*this, &TAccesorii::InclusInComandaV12);
}

bool TAccesorii::ExcluseToateLaListare() const {
    return HoldsForAll(*this, &TAccesorii::ExclusLaListare);
}

// Sets the accessory's own mark. InclusInComandaV12 may still answer otherwise, for instance when
// the accessory belongs to an item and the item decides.
void TAccesorii::SetInclusInComandaV12(int index, bool value) {
    if (TAccesoriu* accessory = PAccesoriu(index))
        accessory->InclusInComanda = value;
}

// In the order's own list of a placed order, an accessory that isn't included stays excluded even
// when the value is false. So set the inclusion first and the listing after it; a later change of
// the inclusion doesn't update this mark.
void TAccesorii::SetExclusLaListare(int index, bool value) {
    if (TAccesoriu* accessory = PAccesoriu(index))
        accessory->ExclusLaListare =
            value ||
            (FParinteCom && FParinteCom->EsteComandaSauComandaEx() && !accessory->InclusInComanda);
}

void TAccesorii::SetIncluseToateInComanda(bool value) {
    for (TAccesoriu& accessory : FAccesorii)
        accessory.InclusInComanda = value;
}

void TAccesorii::SetExcluseToateLaListare(bool value) {
    for (int index = 0; index < Count(); ++index)
        SetExclusLaListare(index, value);
}

// Pairs the accessories by index. Surplus ones of the source are ignored, and surplus ones here
// keep their mark.
void TAccesorii::SetInclusInComandaLaToate(const TAccesorii& source) {
    for (int index = 0; index < source.Count(); ++index)
        SetInclusInComandaV12(index, source.FAccesorii[index].InclusInComanda);
}

// The windows of a panel share the panel's list, so changes made through this reference concern
// all of them.
TAccesorii& AccesoriiValide(const TFereastraUsa& window) {
    return window.InPanou() ? window.FParintePanou->Accesorii() : window.Accesorii();
}

// Needed because a panel's list holds the accessories of several windows. Windows are compared by
// position, not by address, and an accessory without a window is on no other one.
bool IsOnAnotherWindow(const TAccesorii& list, int index, const TFereastraUsa& window) {
    const TFereastraUsa* carrier = list.FereastraDeCareApartine(index);
    return carrier && carrier->FPozitie != window.FPozitie;
}
