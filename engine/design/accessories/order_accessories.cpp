/*
 * Looks through the accessories of a whole order: the order's own list and those of its items.
 * AccessoryLists and ListaToateAcc gather these lists, with the order's own first, and the
 * searches, counts and collected texts go over the result. Texts for documents use only entries
 * that IncludedAccessories lets through, whereas searches by code and the total count take in the
 * excluded ones too. The lists are borrowed from the order, so they must not outlive it.
 */
#include "engine/design/accessories/order_accessories.h"

#include "engine/core/engine_base.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/names/distinct_texts.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"

TAccesorii* AccesoriiObj(const TObjComanda* item) {
    return item ? &item->Accesorii() : nullptr;
}

TAccesorii* AccesoriiPozObj(const TComandaCFU& order, int pozitie) {
    // When no item is found at the position, the null passes through and the answer is null.
    return AccesoriiObj(order.ObiectDupaPozitie(pozitie));
}

TAccesorii& AccesoriiFerUsaSauPanou(const TObjComanda& item) {
    const auto* window = dynamic_cast<const TFereastraUsa*>(&item);
    return window ? AccesoriiValide(*window) : item.Accesorii();
}

std::vector<TAccesorii*> ListaToateAcc(const TComandaCFU& order) {
    std::vector<TAccesorii*> lists{order.FAccesorii.get()};
    // Goes over Obiecte(), while AccessoryLists takes ObiecteInListe(); choose between them by
    // which items should count.
    std::ranges::transform(order.Obiecte(), std::back_inserter(lists), AccesoriiObj);
    return lists;
}

std::vector<TAccesorii*> AccessoryLists(const TComandaCFU& order) {
    std::vector<TAccesorii*> lists{order.FAccesorii.get()};
    std::ranges::transform(order.ObiecteInListe(), std::back_inserter(lists), AccesoriiObj);
    return lists;
}

std::vector<const TAccesoriu*> IncludedAccessories(const TAccesorii& accessories) {
    std::vector<const TAccesoriu*> included;
    for (int index = 0; index < accessories.Count(); ++index)
        if (accessories.InclusInComandaV12(index))
            included.push_back(accessories.PAccesoriu(index));
    return included;
}

TAccessoryPlace AccesoriiDupaCodElm(const TComandaCFU& order, int primulCodUnicElm) {
    for (TAccesorii* list : AccessoryLists(order))
        for (int index = 0; index < list->Count(); ++index)
            if (list->FAccesorii[index].CodUnicElement == primulCodUnicElm)
                return {list, index};
    return {};
}

TAccesoriu AccesoriuDupaCodElm(const TComandaCFU& order, int primulCodUnicElm) {
    const auto [list, index] = AccesoriiDupaCodElm(order, primulCodUnicElm);
    // The caller gets a copy, so changing it doesn't touch the order; an unknown code gives a
    // default entry.
    return list ? list->FAccesorii[index] : TAccesoriu();
}

TAccesoriu AccesoriuPtGenereazaDocumenteAccesoriu(const TComandaCFU& order) {
    for (const TAccesorii* list : AccessoryLists(order))
        if (const TAccesoriu* marked = list->PAccesoriu(list->FIndexAccPtDocumenteAccesoriu))
            return *marked;
    return {};
}

int NumarTotalAccesorii(const TComandaCFU& order) {
    int count = 0;
    for (const TAccesorii* list : AccessoryLists(order))
        count += list->Count();
    return count;
}

bool AreAccesoriiIncluseLaListare(const TObjComanda& item) {
    // Asks about the exclusion from listings, which is set apart from the inclusion in the order
    // that the functions below test.
    return !item.Accesorii().ExcluseToateLaListare();
}

// Of those that are included

bool AreAccesoriiIncluseInComanda(const TComandaCFU& order) {
    // The order's own list is tried first; the items are then asked one by one through the
    // overload below.
    return !IncludedAccessories(*order.FAccesorii).empty() ||
           FirstThat(order.ObiecteInListe(),
                     [](const TObjComanda& item) { return AreAccesoriiIncluseInComanda(item); });
}

bool AreAccesoriiIncluseInComanda(const TObjComanda& item) {
    return !IncludedAccessories(item.Accesorii()).empty();
}

QString ListaSeriiProfileAcc(const TComandaCFU& order) {
    std::vector<TAccesorii*> lists = AccessoryLists(order);
    // The order's own list is always there, so begin() + 1 is valid even without items. Order,
    // first, second becomes first, second, order.
    std::ranges::rotate(lists, lists.begin() + 1); // the order's own come last
    TDistinctTexts series;
    for (const TAccesorii* list : lists)
        for (const TAccesoriu* accessory : IncludedAccessories(*list))
            if (!accessory->SerieProfile.isEmpty())
                series.Add(accessory->SerieProfile);
    return series.LinesTrimmedAtEnd();
}

QString GrupeAccesorii(TComandaCFU& order) {
    TDistinctTexts groups;
    for (TAccesorii* list : AccessoryLists(order)) {
        // Writes "0" into entries without a group, excluded ones too, which is why the order isn't
        // const here. It must happen before the collecting below, so that such entries are listed
        // under "0".
        for (TAccesoriu& accessory : list->FAccesorii)
            if (accessory.Grupa.isEmpty())
                accessory.Grupa = "0";
        for (const TAccesoriu* accessory : IncludedAccessories(*list))
            groups.Add(accessory->Grupa);
    }
    return groups.Sorted().Lines();
}

TStringList ListaValoriParametriAccesorii(const TComandaCFU& order, const QString& parametri) {
    TDistinctTexts values;
    for (const QString& name : ImparteTextInLista(parametri, ',', true))
        for (const TAccesorii* list : ListaToateAcc(order))
            for (const TAccesoriu* accessory : IncludedAccessories(*list))
                if (const QString value = accessory->ScriptParamAsString(name); !value.isEmpty())
                    values.Add(value);
    return values.Sorted().List();
}

QString ValoriParametriAccesorii(const TComandaCFU& order, const QString& parametri) {
    return ListaInTextFaraSfarsit(ListaValoriParametriAccesorii(order, parametri));
}

// Changes

void SeteazaApartineDeLaAccesorii(TComandaCFU& order) {
    // Without a database the existing texts are kept.
    if (!order.FOVEng.BazaDateDisponibila())
        return;
    // Only the items' lists are renewed; the order's own isn't among them.
    for (const TObjComanda* item : order.ObiecteInListe())
        SeteazaApartineDe(item->Accesorii());
}

void Reseteaza_IndexAccPtDocumenteAccesoriu(TComandaCFU& order) {
    // After this, AccesoriuPtGenereazaDocumenteAccesoriu finds no mark and answers a default
    // entry.
    for (TAccesorii* list : AccessoryLists(order))
        list->FIndexAccPtDocumenteAccesoriu = -1;
}

// Taking an article from the catalogue needs an editor of accessories, which no host offers.

bool AddAccessory(TComandaCFU&, const QString&, double, double) {
    return false;
}

bool AddOrModifyAccessory(TComandaCFU&, const QString&, double, double, const QString&) {
    return false;
}

// Removes the entries with this initial code from the order's own list; those of the items stay.
bool DeleteAccessory(TComandaCFU& order, const QString& code) {
    TAccesorii& list = *order.FAccesorii;
    const int count = list.Count();
    // Runs backwards because deleting moves the later entries down. With matches at 1 and 2, going
    // forwards would delete 1 and then step over the other, which has moved into its place.
    for (int index = count - 1; index >= 0; --index)
        if (list.FAccesorii[index].CodInitial == code)
            list.Delete(index);
    const bool hasDeleted = list.Count() < count;
    // Adds to the flag instead of setting it, so an earlier change isn't forgotten when nothing
    // was deleted.
    order.FswModificat |= hasDeleted;
    return hasDeleted;
}
