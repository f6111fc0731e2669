/*
 * Applies one change to a whole order: the order's own default or setting is updated, and the same
 * value is then handed to its items through the overloads for a window or an item. Some changes
 * reach all items, others only those whose profile series equals the order's. Where consumption
 * depends on the change, the items are marked for a new computation instead of being computed
 * here. The rest resets groups of data while keeping a few of their fields, or moves the opening
 * and closing texts between the order and files.
 */
#include "engine/design/orders/order_changes.h"

#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/design/accessories/order_accessories.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/hardware-choice/window_hardware.h"
#include "engine/design/hardware-sets/sash_layout.h"
#include "engine/design/structure/window_profiles.h"
#include "engine/model/accessories.h"
#include "engine/model/order_tables.h"
#include "platform/base/files.h"

namespace {

// Compares the main series only, so windows of another subseries are among them. The pointers lead
// to the order's own windows, which callers change in place.
std::vector<TFereastraUsa*> WindowsOfOwnSeries(const TComandaCFU& order) {
    return AllThat(order.ToateFerestrele(), [&](const TFereastraUsa& window) {
        return window.FSerieProfile == order.FSerieProfile;
    });
}

// Stores the gasket kind in the order's local settings for its series, and marks the windows of
// that series for a new consumption. The marking is done even when the settings have no row for
// the series.
void SetGasketsOfOwnSeries(TComandaCFU& order, const QString& column, const QString& value) {
    order.SetswModificat(true);
    TDataSet& settings = order.FcdsSetariSeriiLoc;
    // A successful search leaves the cursor on the row found, and that is the row edited next.
    if (LocateSerieSauSubSerie(settings, order.FSerieProfile, order.FSubSerieProfile)) {
        settings.Edit();
        settings.FieldByName(column).SetValue(value);
        settings.Post();
    }
    for (TFereastraUsa* window : WindowsOfOwnSeries(order)) {
        // The mark of a window inside a panel goes on the panel, not on the window.
        if (window->InPanou())
            window->FParintePanou->SetswReConsum(true);
        else
            window->SetswReConsum(true);
    }
}

// RTF is 8-bit text, and the order keeps a character for each byte.

bool WriteRichText(const QString& fileName, const QString& text) {
    // Only a file error becomes false; any other exception reaches the caller.
    try {
        ReplaceFile(fileName, text.toLatin1());
        return true;
    } catch (const EFileError&) {
        return false;
    }
}

bool ReadRichText(const QString& fileName, QString& text) {
    try {
        // If reading fails, the exception comes before the assignment, so the order keeps the text
        // it had.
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
    // Each item gets its own copy of the glass; it may be moved away only after this loop.
    for (TObjComanda* item : order.ObiecteInListe())
        SchimbaTermopan(*item, glass, denTermDeSchimbat);
    // The default changes only if it is the glass being replaced or no name was given. With a
    // default named B, replacing A leaves the default as it is.
    if (denTermDeSchimbat.isEmpty() || denTermDeSchimbat == order.FTermopanImplicit.Denumire)
        order.FTermopanImplicit = std::move(glass);
}

void SchimbaSimpluTermopanImplicit(TComandaCFU& order, TTermopan glass) {
    order.FswModificat = true;
    order.FTermopanImplicit = std::move(glass);
}

// The order keeps the value even if none of its windows has its series.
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

void SchimbaCuloarePlacare(TComandaCFU& order, TCuloare cladding) {
    order.FCuloarePlc = cladding.Culoare;
    // The remark belonged to the former cladding, so it must not stay beside the new one.
    order.FCuloarePlcObs.clear();
    for (TObjComanda* item : order.ObiecteInListe())
        if (item->FSerieProfile == order.FSerieProfile)
            SchimbaCuloarePlacare(*item, cladding);
}

// The order and its items are checked separately: the items are visited even when the order's own
// cladding is another colour.
void Set_CuloarePlcObs(TComandaCFU& order, QString obs, QString culDeVerificat) {
    if (order.FCuloarePlc == culDeVerificat)
        order.FCuloarePlcObs = obs;
    for (TObjComanda* item : order.ObiecteInListe())
        Set_CuloarePlcObs(*item, obs, culDeVerificat);
}

void SeteazaScurgere(TComandaCFU& order, const QString& cod, const QString& denumire) {
    // Leaves before the order is marked as modified, so setting the same drainage again counts as
    // no change.
    if (cod == order.FCodTipScurgere && denumire == order.FTipScurgere)
        return;
    TDataSet& kinds = order.FOVEng.StrLists().cdsScurgereSerii(order.FSerieProfile);
    // The name is tried only when the code is empty or not found. Whichever search succeeds leaves
    // the cursor on its row, which is read below.
    const bool isKnown = kinds.Active() && ((!cod.isEmpty() && kinds.Locate("Cod", cod)) ||
                                            kinds.Locate("TipScurgere", denumire));
    if (!isKnown)
        return;
    order.FswModificat = true;
    // Both values come from the row found and not from the arguments, so code and name belong
    // together even if the caller's did not.
    order.FCodTipScurgere = kinds.FieldByName("Cod").AsString();
    order.FTipScurgere = kinds.FieldByName("TipScurgere").AsString();
    for (TFereastraUsa* window : order.ToateFerestrele())
        SeteazaScurgere(*window, order.FCodTipScurgere, order.FTipScurgere);
}

double SchimbaArticolFeronerie(TComandaCFU& order, const QString& codV, const QString& codN) {
    double replaced = 0;
    for (TFereastraUsa* window : order.ToateFerestrele())
        replaced += SchimbaArticolFeronerie(*window, codV, codN);
    return replaced;
}

void CalculeazaCotePrinDesenareFeronerieDinSet(TComandaCFU& order) {
    for (const TFereastraUsa* window : order.ToateFerestrele())
        LayOutHardware(*window);
}

// Prices

void StergePreturi(TComandaCFU& order) {
    // The text is a list of name=value lines with both prices at zero; the items below get this
    // same text, so order and items agree.
    order.FAdausuri = "PretTamplarie=0\r\nPretMontaj=0";
    order.FAdausuriMontaj.clear();
    for (TObjComanda* item : order.ToateFerestreleSiPanourile()) {
        item->SetAdausuri(order.FAdausuri);
        item->SetAdausuriMontaj({});
        item->SetVariabileAdausuri({});
    }
    // Accessories hold price variables of their own, apart from those of the items cleared above.
    for (TAccesorii* list : AccessoryLists(order))
        list->SetVariabileAdausuri({});
    // Comes last, when all the price data is already reset, because consumption computed earlier
    // would rest on the old prices.
    order.SeteazaSwReconsumLaToateElementeleSiStergeConsum();
}

void AscundeFerUsiSiStergePreturi(TComandaCFU& order) {
    order.FAscundeFerUsi = true;
    StergePreturi(order);
}

// Marks

void ReseteazaReConsumSiVerificaIy(TComandaCFU& order) {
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
    // A panel has a second flag for its coupling profiles, additional profiles and accessories,
    // which the item's flag above does not cover.
    for (TPanou* panel : order.Panouri())
        panel->FExclusLaListarePrLegAdausTocAcc = value;
    for (TAccesorii* list : AccessoryLists(order))
        list->SetExcluseToateLaListare(value);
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
    // The exchange leaves a default-made record in the order and hands back the old one, from
    // which the kept field is restored.
    const TDateClient old = std::exchange(order.FDateClient, {});
    order.FDateClient.PersoanaJuridica = old.PersoanaJuridica;
}

void ReseteazaDateOferta(TComandaCFU& order) {
    // Any field not copied back below is reset, so a new field of the offer that must survive
    // needs a line here.
    const TDateOferta old = std::exchange(order.FDateOferta, {});
    order.FDateOferta.EsteAprobataT = old.EsteAprobataT;
    order.FDateOferta.TextAprobataT = old.TextAprobataT;
    order.FDateOferta.NrFisiereCNC = old.NrFisiereCNC;
}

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
