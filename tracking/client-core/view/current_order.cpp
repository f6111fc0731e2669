/*
 * Keeps the lists of elements in step with the current order and the current window. A move in
 * Oferte runs DupaMutareInOferte, which has CitesteListe read the lists between the view's two
 * callbacks. CitesteListe then selects a window and calls DupaMutareInFerestre, which filters the
 * other lists by it. While CitesteListele is set, the scroll handlers do nothing, so half-read
 * lists are never filtered.
 */
#include "foundation/schema/period_names.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/view/internal/state.h"

#include <QScopedValueRollback>

// The order that is current in the list, with its elements.

namespace {

/// By their codes, what tells that the office has changed the order and launched it anew: then its
/// windows have other pictures.
QMap<qint64, QVariantList> LaunchedWindows(const TClientDataSet& windows) {
    // Comparing two such maps shows a changed position, name or time as well as a window added or
    // removed. A closed list gives an empty map.
    QMap<qint64, QVariantList> launched;
    if (!windows.Active())
        return launched;
    const auto column = [&](const char* name) { return windows.FieldByName(name).Index(); };
    const int code = column("CodUnicElement"), position = column("NrFer"),
              name = column("Denumire"), time = column("Data");
    for (int i = 0; i < windows.RowCount(); ++i) {
        const TRowView row = windows.RowAt(i);
        launched.insert(row.AsInt64(code), {row.Value(position), row.Value(name), row.Value(time)});
    }
    return launched;
}

} // namespace

TVistelBaza::TState::TState(TVistelBaza& view, TOVConnection& connection,
                            const TOVTrsStringsV2& texts, TFoundElement& found)
    : View(view), Connection(connection), Texts(texts), Found(found), Oferte(connection.ucDL()) {
    // Both handlers hold a pointer to this state, so it must stay where it is for as long as the
    // data sets can scroll.
    Oferte.AfterScroll = [this](TDataSet&) {
        if (!CitesteListele)
            DupaMutareInOferte();
    };
    Ferestre.Randuri.AfterScroll = [this](TDataSet&) {
        if (!CitesteListele)
            DupaMutareInFerestre();
    };
}

void TVistelBaza::TState::DupaMutareInOferte() {
    if (View.Before_uqOferteAfterScroll)
        View.Before_uqOferteAfterScroll(Oferte);
    // After a failed read all lists are closed and the exception goes on to the caller, so the
    // callback below doesn't run.
    try {
        CitesteListe();
    } catch (const Exception&) { // what is left would be that of another order
        FereastraAleasa.Close();
        for (TListaElemente* list : {&Ferestre, &Accesorii, &Termopane, &Rame, &ProfileUnice})
            list->Randuri.Close();
        throw;
    }
    // The last argument is the index of the last window: 4 for five windows, -1 when there are
    // none or the list is closed.
    if (View.After_uqOferteAfterScroll)
        View.After_uqOferteAfterScroll(
            Oferte, Ferestre.Randuri.Active() ? Ferestre.Randuri.RowCount() - 1 : -1);
}

void TVistelBaza::TState::CitesteListe() {
    TClientDataSet& windows = Ferestre.Randuri;
    TComandaCurenta order;
    if (Oferte.Active() && !Oferte.IsEmpty())
        order = {Oferte.FieldByName("IDUnicOferta").AsString(),
                 Oferte.FieldByName("TableYear").AsInteger()};
    // Comanda is still the previous order here. The selection and the launch data must be taken
    // before the lists are read again, since that replaces the rows.
    const bool isSame = order.IDUnicOferta == Comanda.IDUnicOferta;
    const int selected = isSame && windows.Active() && !windows.IsEmpty()
                             ? windows.FieldByName("CodUnicElement").AsInteger()
                             : 0;
    // For another order this stays empty, so that windows read below count as changed and the kept
    // pictures are dropped.
    const auto drawn = isSame ? LaunchedWindows(windows) : QMap<qint64, QVariantList>();
    Comanda = order;

    // No order has year 0, and a year may have no table; in both cases read closes the lists
    // instead of querying.
    const bool isTracked =
        order.An > 0 &&
        Connection.TableExists_Tarkon(YearlyName(Connection.TblNames().Ferestre, order.An));
    const auto read = [&](TListaElemente& list, bool isListed, bool withoutMountedOnes = false) {
        if (isTracked && isListed)
            return list.Citeste(Connection, order, View.Posturi, withoutMountedOnes);
        list.Randuri.Close();
        return false;
    };
    {
        // Resets the flag at the end of the block, also when a read throws.
        const QScopedValueRollback isReading(CitesteListele, true);
        // A true answer means that the list was created anew, as also happens after it was closed;
        // only then does the cursor have to be cloned again.
        if (read(Ferestre, true))
            FereastraAleasa.CloneCursor(windows, true);
        if (LaunchedWindows(windows) != drawn)
            Desene.clear();
        read(Accesorii, View.AccVizibil, View.ExAccLivratePeFer);
        read(Termopane, View.TermVizibil, View.ExTermLivratePeFer);
        read(Rame, View.RameVizibil);
        read(ProfileUnice, View.PrUnicVizibil);
        // What was read last takes precedence over the window that was selected before.
        if (!AlegeElementulCitit() && selected > 0)
            windows.Locate("CodUnicElement", selected);
    }
    // Called directly because the handler was held back during the reading.
    DupaMutareInFerestre();
}

/// Goes to the order of what was read last, when it is listed.
bool TVistelBaza::TState::AlegeComandaCitita() {
    return Found.An() > 0 &&
           Oferte.Locate("IDUnicOferta", Found.uqProfil().FieldByName("IDUnicOferta").Value());
}

/// Goes to what was read last, when it belongs to this order.
bool TVistelBaza::TState::AlegeElementulCitit() {
    if (Found.An() == 0 || !Ferestre.Randuri.Active() ||
        Found.uqProfil().FieldByName("IDUnicOferta").AsString() != Comanda.IDUnicOferta)
        return false;
    const QVariant element = Found.uqProfil().FieldByName("CodUnicElement").Value();
    if (Ferestre.Randuri.Locate("CodUnicElement", element))
        return true;
    // An accessory isn't in the list of windows, so its number leads to its window: one with NrFer
    // 3 selects the window with NrFer 3.
    TClientDataSet& accessories = Accesorii.Randuri;
    return accessories.Active() && accessories.Locate("CodUnicElement", element) &&
           Ferestre.Randuri.Locate("NrFer", accessories.FieldByName("NrFer").Value());
}

void TVistelBaza::TState::DupaMutareInFerestre() {
    const TClientDataSet& windows = Ferestre.Randuri;
    if (!windows.Active())
        return FereastraAleasa.Close();
    const auto filter = [&](TClientDataSet& list, const char* field, bool isFiltered) {
        if (!list.Active())
            return;
        const int column = list.FieldByName(field).Index();
        const qint64 value = windows.FieldByName(field).AsInt64();
        // The column and the value are copied into the function, so the filter must be set again
        // after each move to another window.
        list.SetFilterFunction([=](const TRowView& row) { return row.AsInt64(column) == value; });
        list.SetFiltered(isFiltered);
    };
    filter(FereastraAleasa, "NrCrt", true);
    // With no windows there is nothing to filter by, and the lists stay whole.
    const bool onlySelected = DoarFereastraAleasa && !windows.IsEmpty();
    // Accessories have codes of their own and are matched by the window's number, the other parts
    // by the window's code.
    filter(Accesorii.Randuri, "NrFer", onlySelected);
    for (TListaElemente* parts : {&Termopane, &Rame, &ProfileUnice})
        filter(parts->Randuri, "CodUnicElement", onlySelected);
}
