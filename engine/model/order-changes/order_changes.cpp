/*
 * Carries out changes that reach through a whole order: its defaults, its windows and panels, its
 * accessories and its consumption tables. Series-bound changes touch only items of the order's own
 * series, while others go to every item. The consumption rows refer to items by position, so they
 * are moved whenever positions change. Rows of removed items are parked under negative positions
 * until DeleteConsumptionOfDeletedItems drops them.
 */
#include "engine/model/order-changes/order_changes.h"

#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/model/accessories/accessories.h"
#include "engine/model/additions/additions.h"
#include "engine/model/hardware-sets/sash_layout.h"
#include "engine/model/order/order_accessories.h"
#include "engine/model/order/order_tables.h"
#include "engine/model/window-changes/window_hardware.h"
#include "engine/model/window-changes/window_profiles.h"
#include "engine/model/windows/reading_order.h"
#include "platform/base/files.h"

namespace {

std::vector<TFereastraUsa*> WindowsOfOwnSeries(const TComandaCFU& order) {
    return AllThat(order.ToateFerestrele(), [&](const TFereastraUsa& window) {
        return window.FSerieProfile == order.FSerieProfile;
    });
}

// Writes the value into the order's own copy of the series settings. Where that table has no row
// for the series and subseries nothing is written, but the windows are still marked for
// calculation. A window inside a panel is not marked itself; its panel is.
void SetGasketsOfOwnSeries(TComandaCFU& order, const QString& column, const QString& value) {
    order.SetswModificat(true);
    TDataSet& settings = order.FcdsSetariSeriiLoc;
    if (LocateSerieSauSubSerie(settings, order.FSerieProfile, order.FSubSerieProfile)) {
        settings.Edit();
        settings.FieldByName(column).SetValue(value);
        settings.Post();
    }
    for (TFereastraUsa* window : WindowsOfOwnSeries(order)) {
        if (window->InPanou())
            window->FParintePanou->SetswReConsum(true);
        else
            window->SetswReConsum(true);
    }
}

// RTF is 8-bit text, and the order keeps a character for each byte.

bool WriteRichText(const QString& fileName, const QString& text) {
    // A file error becomes false here, so callers get an answer instead of an exception.
    try {
        ReplaceFile(fileName, text.toLatin1());
        return true;
    } catch (const EFileError&) {
        return false;
    }
}

bool ReadRichText(const QString& fileName, QString& text) {
    try {
        // If reading throws, the assignment is not reached and the text keeps its former value.
        text = QString::fromLatin1(ReadWholeFile(fileName));
        return true;
    } catch (const EFileError&) {
        return false;
    }
}

} // namespace

// What it is made of

void SchimbaTermopan(TComandaCFU& order, TTermopan glass, QString denTermDeSchimbat) {
    order.FswModificat = true;
    for (TObjComanda* item : order.ObiecteInListe())
        item->SchimbaTermopan(glass, denTermDeSchimbat);
    // An empty name means that any glass is to be replaced, the default included. Otherwise the
    // default changes only if it has the name being replaced. The glass is moved only now, because
    // the loop above still needed it.
    if (denTermDeSchimbat.isEmpty() || denTermDeSchimbat == order.FTermopanImplicit.Denumire)
        order.FTermopanImplicit = std::move(glass);
}

void SchimbaSimpluTermopanImplicit(TComandaCFU& order, TTermopan glass) {
    order.FswModificat = true;
    order.FTermopanImplicit = std::move(glass);
}

// Sets the default and then calls the overload for a single window on those of the order's own
// series. Windows of other series keep what they have.
void SetTipSGTocImplicita(TComandaCFU& order, QString value) {
    order.FTipSGTocImplicita = value;
    for (TFereastraUsa* window : WindowsOfOwnSeries(order))
        SetTipSGTocImplicita(*window, value);
}

void SetTipSGCcvImplicita(TComandaCFU& order, QString value) {
    order.FTipSGCcvImplicita = value;
    for (TFereastraUsa* window : WindowsOfOwnSeries(order))
        SetTipSGCcvImplicita(*window, value);
}

void SetTipGarnituriFer(TComandaCFU& order, const QString& value) {
    SetGasketsOfOwnSeries(order, "TipGarnituriFereastra", value);
}

void SetTipGarnituriUsa(TComandaCFU& order, const QString& value) {
    SetGasketsOfOwnSeries(order, "TipGarnituriUsa", value);
}

// The old remark on the colour is dropped, as it belonged to the former cladding. Only items of
// the order's own series are recoloured.
void SchimbaCuloarePlacare(TComandaCFU& order, TCuloare cladding) {
    order.FCuloarePlc = cladding.Culoare;
    order.FCuloarePlcObs.clear();
    for (TObjComanda* item : order.ObiecteInListe())
        if (item->FSerieProfile == order.FSerieProfile)
            item->SchimbaCuloarePlacare(cladding);
}

// The remark is stored in the order only if its cladding has the colour asked about. Each item
// receives that colour too, to compare with its own.
void Set_CuloarePlcObs(TComandaCFU& order, QString obs, QString culDeVerificat) {
    if (order.FCuloarePlc == culDeVerificat)
        order.FCuloarePlcObs = obs;
    for (TObjComanda* item : order.ObiecteInListe())
        item->Set_CuloarePlcObs(obs, culDeVerificat);
}

void SeteazaScurgere(TComandaCFU& order, const QString& cod, const QString& denumire) {
    if (cod == order.FCodTipScurgere && denumire == order.FTipScurgere)
        return;
    TDataSet& kinds = order.FOVEng.StrLists().cdsScurgereSerii(order.FSerieProfile);
    // The code is tried first, and the name only if the code is empty or not found. A kind found
    // by neither leaves the order as it is.
    const bool isKnown = kinds.Active() && ((!cod.isEmpty() && kinds.Locate("Cod", cod)) ||
                                            kinds.Locate("TipScurgere", denumire));
    if (!isKnown)
        return;
    order.FswModificat = true;
    // Both values are read from the row found, so code and name match even if the caller passed an
    // outdated name with a good code.
    order.FCodTipScurgere = kinds.FieldByName("Cod").AsString();
    order.FTipScurgere = kinds.FieldByName("TipScurgere").AsString();
    for (TFereastraUsa* window : order.ToateFerestrele())
        SeteazaScurgere(*window, order.FCodTipScurgere, order.FTipScurgere);
}

// Runs the change for one window on each window, those in panels included, and adds up the amounts
// they report as replaced.
double SchimbaArticolFeronerie(TComandaCFU& order, const QString& codV, const QString& codN) {
    double replaced = 0;
    for (TFereastraUsa* window : order.ToateFerestrele())
        replaced += SchimbaArticolFeronerie(*window, codV, codN);
    return replaced;
}

// Lays out the hardware again sash by sash, in the order that CcvSort gives. Sashes in openings of
// the mode mdFIX are passed over.
void CalculeazaCotePrinDesenareFeronerieDinSet(TComandaCFU& order) {
    for (const TFereastraUsa* window : order.ToateFerestrele())
        for (TRama* sash : CcvSort(*window))
            if (sash->FParinteOchi->FModDeschidere != mdFIX)
                LayOutHardware(*sash);
}

// Prices

void StergePreturi(TComandaCFU& order) {
    // The two entries stay in the text with the value 0. The same text goes to the windows and
    // panels below, so that order and items agree.
    order.FAdausuri = "PretTamplarie=0\r\nPretMontaj=0";
    order.FAdausuriMontaj.clear();
    for (TObjComanda* item : order.ToateFerestreleSiPanourile()) {
        item->SetAdausuri(order.FAdausuri);
        item->SetAdausuriMontaj({});
        item->SetVariabileAdausuri({});
    }
    for (TAccesorii* list : AccessoryLists(order))
        list->SetVariabileAdausuri({});
    // The rows calculated with the former prices are emptied and the items marked, so the next
    // calculation starts from nothing.
    order.SeteazaSwReconsumLaToateElementeleSiStergeConsum();
}

void AscundeFerUsiSiStergePreturi(TComandaCFU& order) {
    order.FAscundeFerUsi = true;
    StergePreturi(order);
}

// Marks

void ReseteazaReConsumSiVerificaIy(TComandaCFU& order) {
    // Turns the strength check on, then makes both the consumption and the check itself due again
    // for the items.
    order.FswVerificareRezistenta = true;
    order.SetswReConsum(true);
    order.SeteazaSwVerificaIyLaToateElementele();
}

void ReseteazaTipImbColtLaToateFerestrele(TComandaCFU& order) {
    for (TFereastraUsa* window : order.ToateFerestrele())
        window->FTipImbColtDorita = TFereastraUsa::ImbColtNesetata;
}

void SeteazaExclusLaListare(TComandaCFU& order, bool value) {
    for (TObjComanda* item : order.ToateFerestreleSiPanourile())
        item->FExclusLaListare = value;
    // Panels carry a second flag of this kind, which has to follow the first.
    for (TPanou* panel : order.Panouri())
        panel->FExclusLaListarePrLegAdausTocAcc = value;
    for (TAccesorii* list : AccessoryLists(order))
        list->SetExcluseToateLaListare(value);
}

// Consumption

namespace {

/// Its rows by position. The table itself keeps its order, its filter and its cursor.
class TConsumptionByPosition {
public:
    explicit TConsumptionByPosition(TClientDataSet& table) {
        // The clone works on the same rows as the table, so edits made here are edits of the
        // table. Its own index is what FindKey searches.
        FRows.CloneCursor(table, true);
        FRows.SetIndexFieldNames("Pozitie");
    }

    void Move(int from, int to) {
        TField* ofWindow = FRows.FindField("PozitieFerUsa"); // only where elements are told apart
        // Each posted row leaves the key that is searched, so the loop finds the next one until
        // none is left. If both positions were equal it would never end, hence the first test.
        while (from != to && FRows.FindKey({from})) {
            FRows.Edit();
            // A window standing alone has its own position here and simply gets the new one. A
            // window in a panel is shifted by thousands: moving panel 5 to 4 turns 5002 into 4002.
            // The shift also survives a detour over −1: 5002 becomes −998, and moving on to 2
            // gives 2002. Zero names no window and stays.
            if (const int window = ofWindow ? ofWindow->AsInteger() : 0; window != 0)
                ofWindow->SetValue(window == from ? to : window + (to - from) * 1000);
            FRows.FieldByName("Pozitie").SetValue(to);
            FRows.Post();
        }
    }
    void Delete(int position) {
        while (FRows.FindKey({position}))
            FRows.Delete();
    }
    int First() {
        FRows.First();
        return FRows.FieldByName("Pozitie").AsInteger();
    }

private:
    TClientDataSet FRows;
};

std::array<TClientDataSet*, 2> ConsumptionOf(TComandaCFU& order) {
    return {&order.FConsum, &order.FConsumElement};
}

/// The label of an element: "F002R00" in the second window of a panel.
QString WithNrOfWindow(const QString& label, int nr) {
    // Replaces the letter and the three digits after it and keeps the rest: with 3, "F002R00"
    // becomes "F003R00". Labels that start otherwise are returned unchanged.
    return label.startsWith('F') ? QString("F%1").arg(nr, 3, 10, QChar('0')) + label.mid(4) : label;
}

} // namespace

void ModificaPozitieInConsum(TClientDataSet& table, int pozVeche, int pozNoua) {
    TConsumptionByPosition(table).Move(pozVeche, pozNoua);
}

// Swaps by way of −1; moved directly, the rows of both positions would run together and could not
// be told apart. No other rows may stand at −1, which is why parked rows begin at −2.
void InverseazaPozitieInConsum(TClientDataSet& table, int poz1, int poz2) {
    TConsumptionByPosition rows(table);
    rows.Move(poz1, -1);
    rows.Move(poz2, poz1);
    rows.Move(-1, poz2);
}

// Does nothing unless the consumption was changed by hand.
void InverseazaPozitieInConsum(TComandaCFU& order, int poz1, int poz2) {
    if (!order.FConsumulAFostModificat)
        return;
    for (TClientDataSet* table : ConsumptionOf(order))
        InverseazaPozitieInConsum(*table, poz1, poz2);
}

void DeleteConsumptionOf(TComandaCFU& order, const std::vector<int>& positions) {
    for (TClientDataSet* table : ConsumptionOf(order)) {
        TConsumptionByPosition rows(*table);
        for (const int position : positions)
            rows.Delete(position);
        // Merging the change log makes the deletions final, so they can no longer be undone from
        // it.
        table->MergeChangeLog();
    }
}

// Closes the gap that a removed item leaves, and expects the item to be gone from the order's
// lists already. If item 2 of 5 was removed, UltimaPozitie() gives 4 and last is 5, the position
// that no longer exists.
void CloseGapInConsumption(TComandaCFU& order, int pozitie) {
    const int last = order.UltimaPozitie() + 1;
    // Without changes by hand the rows are not shifted; only those at the vanished last position
    // are deleted.
    if (!order.FConsumulAFostModificat)
        return DeleteConsumptionOf(order, {last});
    for (TClientDataSet* table : ConsumptionOf(order)) {
        TConsumptionByPosition rows(*table);
        // Parks the removed item's rows below all others. With the lowest position at 3 they go to
        // −2; if −2 is taken already, they go to −3. Separate numbers keep several removed items
        // apart.
        rows.Move(pozitie, std::min(rows.First(), -1) - 1);
        // Going upwards matters: each position has just been emptied when the next rows move into
        // it.
        for (int next = pozitie + 1; next <= last; ++next)
            rows.Move(next, next - 1);
    }
}

// Call it once the windows have their new positions, since their labels are built from those. The
// rows still have the old numbers; newIndex turns an old index, counted from 0, into the new one,
// or −1 for a window that is gone.
void RenumberWindowsInConsumption(TPanou& panel, const std::function<int(int)>& newIndex) {
    for (TFereastraUsa* window : panel.FerestreUsi()) {
        const int nr = window->FPozitie % 1000;
        window->FSubPozitie = WithNrOfWindow(window->FSubPozitie, nr);
        window->FSubPozitie2 = WithNrOfWindow(window->FSubPozitie2, nr);
        for (TProfilSupLatura* bar : window->PrSup().ProfileSupLaturi()) {
            bar->FSubPozitie = WithNrOfWindow(bar->FSubPozitie, nr);
            bar->FSubPozitie2 = WithNrOfWindow(bar->FSubPozitie2, nr);
        }
    }

    TComandaCFU* order = panel.ParinteComanda();
    if (!order)
        return;
    TClientDataSet rows;
    rows.CloneCursor(order->FConsumElement, true);
    // No index may be active during this walk, because changing an indexed field would move the
    // row and the loop could skip or repeat some.
    rows.SetIndexFieldNames({});
    TField &position = rows.FieldByName("Pozitie"), &ofWindow = rows.FieldByName("PozitieFerUsa");
    for (rows.First(); !rows.Eof(); rows.Next()) {
        const int window = ofWindow.AsInteger() % 1000;
        if (position.AsInteger() != panel.FPozitie || window == 0)
            continue;
        // For window 5003 the old index is 2. If newIndex gives 1, nr is 2 and the row becomes
        // 5002.
        const int nr = newIndex(window - 1) + 1;
        rows.Edit();
        // The window is gone, so its row is parked at −2 for DeleteConsumptionOfDeletedItems.
        if (nr == 0)
            position.SetValue(-2);
        ofWindow.SetValue(panel.FPozitie * 1000 + nr);
        for (const char* column : {"SubPozitie", "SubPozitie2"}) {
            TField& label = rows.FieldByName(column);
            label.SetValue(WithNrOfWindow(label.AsString(), nr));
        }
        rows.Post();
    }
}

// Removes for good what was parked under negative positions. The rows are sorted by position, so
// reading the first one again after each deletion is enough, and the loop stops at the first
// position that is not negative.
void DeleteConsumptionOfDeletedItems(TComandaCFU& order) {
    for (TClientDataSet* table : ConsumptionOf(order)) {
        TConsumptionByPosition rows(*table);
        for (int position = rows.First(); position < 0; position = rows.First())
            rows.Delete(position);
    }
}

// Its seller, its client and its offer

void SeteazaDateVanzator(TComandaCFU& order, const TDateVanzator& seller) {
    order.FVanzator_Cod = seller.Cod;
    order.FVanzator_Nume = seller.Nume;
    order.FVanzator_Tel = seller.Tel;
    order.FVanzator_email = seller.email;
    order.FVanzator_Functie = seller.Functie;
}

void ReseteazaDateClient(TComandaCFU& order) {
    // Everything about the client is emptied except whether it is a legal person.
    const TDateClient old = std::exchange(order.FDateClient, {});
    order.FDateClient.PersoanaJuridica = old.PersoanaJuridica;
}

void ReseteazaDateOferta(TComandaCFU& order) {
    // Resets the offer to its defaults, then puts back the approval, its text and the number of
    // CNC files.
    const TDateOferta old = std::exchange(order.FDateOferta, {});
    order.FDateOferta.EsteAprobataT = old.EsteAprobataT;
    order.FDateOferta.TextAprobataT = old.TextAprobataT;
    order.FDateOferta.NrFisiereCNC = old.NrFisiereCNC;
}

// The file name is joined on directly, so the folder must end with a separator. This holds for the
// three functions below as well.
bool CopiazaInFisierIntroducerea(const TComandaCFU& order, const QString& folder) {
    return WriteRichText(folder + "Introducere.rtf", order.FIntroducere);
}

bool CopiazaInFisierIncheierea(const TComandaCFU& order, const QString& folder) {
    return WriteRichText(folder + "Incheiere.rtf", order.FIncheiere);
}

bool CopiazaDinFisierIntroducerea(TComandaCFU& order, const QString& folder) {
    return ReadRichText(folder + "Introducere.rtf", order.FIntroducere);
}

bool CopiazaDinFisierIncheierea(TComandaCFU& order, const QString& folder) {
    return ReadRichText(folder + "Incheiere.rtf", order.FIncheiere);
}
