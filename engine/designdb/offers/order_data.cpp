/*
 * Carries the data of an open offer or order between its TComandaCFU and the database. Reading
 * fills FDateOferta from the offer's row, and for an order the order's own row then replaces some
 * of it; the client is read after that. Columns that can be edited are also kept in FKnownRow as
 * they were read. OnlyChanged compares with them, so a save writes what was changed here and
 * doesn't put old values over another user's. After a full save RememberAsStored brings FKnownRow
 * up to date.
 */
#include "engine/designdb/offers/order_data.h"

#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/settings/settings.h"
#include "engine/design/orders/element_codes.h"
#include "engine/designdb/database.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/offers/marks.h"
#include "engine/designdb/people/clients.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/model/order.h"
#include "foundation/data/field_values.h"
#include "platform/data/spelling.h"

namespace {

// Pairs a column with the member it is read into. ReadOfferRow also uses the column's name as the
// key in FKnownRow, so it must be spelled as in EditedColumns, TownColumns and StreetColumns, or
// OnlyChanged won't find the old value.
const std::pair<const char*, QString TDateOferta::*> OfferTexts[] = {
    {"Obs", &TDateOferta::Obs},
    {"StradaLivrare", &TDateOferta::StradaLivrare},
    {"CodPostalLivrare", &TDateOferta::CodPostalLivrare},
    {"OrasLivrare", &TDateOferta::OrasLivrare},
    {"JudetLivrare", &TDateOferta::JudetLivrare},
    {"TaraLivrare", &TDateOferta::TaraLivrare},
    {"CodPunctOfertare", &TDateOferta::CodPunctOfertare},
    {"ComandaFerma", &TDateOferta::ComandaFerma},
    {"DZ_Cod", &TDateOferta::DZ_Cod},
    {"FT_Cod", &TDateOferta::FT_Cod},
    {"Div1_Cod", &TDateOferta::Div1_Cod},
    {"Label_Cod", &TDateOferta::Label_Cod},
    {"Dealer", &TDateOferta::Dealer},
    {"AprobatTehnic", &TDateOferta::TextAprobataT},
    {"NrFisiereCNC", &TDateOferta::NrFisiereCNC},
};

const std::pair<const char*, QDateTime TDateOferta::*> OfferDates[] = {
    {"DataCreare", &TDateOferta::DataCreare},
    {"DataModificare", &TDateOferta::DataModificare},
    {"DataLivrare", &TDateOferta::DataLivrare},
    {"DataMontaj", &TDateOferta::DataMontaj},
    {"DataComandaFerma", &TDateOferta::DataComandaFerma},
};

// The date names the table of the year, so without a valid one there is nothing to look up. The
// same goes for an order that wasn't opened from a list, or without a database.
bool HasRows(const TComandaCFU& order) {
    return order.FDataTabelOferta.isValid() && order.FTipListaLaDeschidere != tlNu &&
           order.FOVEng.DateLoc.IsSet();
}

// The values come in the order of their sorted names, whatever the order of the descriptions.
QList<TOVNameValuePairStr> ExtraValuesOf(TDateLoc& db, const TDataSet& row) {
    TStringList names;
    for (const TCampSup& field : CampuriSup(db))
        names.Add(field.Nume);
    names.Sort();
    QList<TOVNameValuePairStr> values;
    for (const QString& name : names)
        values.append({name, CitesteCampString(row, name)});
    return values;
}

/// What the offer has alike with all orders that were made of it.
TRowValues TownColumns(const TDateOferta& offer) {
    // EditedColumns cuts CodPunctOfertare to the same 20 characters, so that both sets leave one
    // value in FKnownRow.
    return {{"OrasLivrare", offer.OrasLivrare},
            {"JudetLivrare", offer.JudetLivrare},
            {"TaraLivrare", offer.TaraLivrare},
            {"Dealer", offer.Dealer},
            {"CodPunctOfertare", offer.CodPunctOfertare.left(20)}};
}

// Kept apart from the town because SalvarePartialDateOfertaInTabel writes the street to the offer
// alone, not to its orders.
TRowValues StreetColumns(const TDateOferta& offer) {
    return {{"StradaLivrare", offer.StradaLivrare}, {"CodPostalLivrare", offer.CodPostalLivrare}};
}

/// Another user may have added it since the list was made.
QString NameOfWarehouse(TDateLoc& db, const QString& code) {
    if (code.isEmpty())
        return {};
    TListaCodDen& warehouses = db.FOVEng.StrLists().ListaCodDen_DepozitZonal;
    // The list is read again just when the code has no name in it. A code that the database
    // doesn't know either costs that reading each time and ends with an empty name.
    if (warehouses.IntoarceDenumire(code).isEmpty()) {
        db.uqDepozitZonal.Close();
        warehouses.RefaceListaCodDen(db.uqDepozitZonal);
    }
    return warehouses.IntoarceDenumire(code);
}

// False when the offer has no row; the order is then left as it was.
bool ReadOfferRow(TDateLoc& db, TComandaCFU& order) {
    TQuery row(db.ucDL);
    if (!OpenRow(row, OfferKeyOf(order).Table, {"IDUnicOferta", order.FIDUnicOferta}))
        return false;
    TDateOferta& offer = order.FDateOferta;
    QVariantMap& known = order.FKnownRow.Values;
    for (const auto& [column, member] : OfferTexts)
        known[column] = offer.*member = row.FieldByName(column).AsString();
    for (const auto& [column, member] : OfferDates)
        known[column] = offer.*member = row.FieldByName(column).AsDateTime();
    // Where offers are kept as files, the number already in the order stays.
    if (!db.FOVEng.SetariOV().MediuDeLucru_SeLucreazaDoarCuFisiereDeOf)
        offer.CodUnicOferta = row.FieldByName("CodUnicOferta").AsInteger();
    offer.NrOfertaClient = row.FieldByName("NrOferta").AsInteger();
    offer.EsteAprobataT = EsteAprobatTehnic(offer.TextAprobataT);
    offer.DZ_Denumire = NameOfWarehouse(db, offer.DZ_Cod);
    // For an order these two come from its own row, in ReadOrderRow.
    if (order.EsteOferta()) {
        offer.CP_Cod = row.FieldByName("CP_Cod").AsString();
        offer.CampSup = ExtraValuesOf(db, row);
    }
    return true;
}

// Runs after ReadOfferRow and replaces the remark and both dates, in the offer's data and in
// FKnownRow alike. Without the table or the row, the values of the offer stay.
void ReadOrderRow(TDateLoc& db, TComandaCFU& order) {
    const QString table = NumeTabelSursa(order.FDataTabelComenziEx, order.FTipListaLaDeschidere);
    TQuery row(db.ucDL);
    // Not all columns: the row holds files and documents.
    const auto open = [&](const QStringList& columns) {
        // Both readings share one query, so the second replaces the row of the first: whatever is
        // needed from the first must be read before it.
        return OpenQuery(row,
                         "SELECT " + columns.join(", ") + " FROM " + table + " WHERE CodUnic=:1",
                         {order.FCodUnic});
    };
    if (!db.TableExistsNow(table) ||
        !open({"Obs", "DataLivrare", "DataMontaj", "CP_Cod", "CodCicluProd"}))
        return;
    TDateOferta& offer = order.FDateOferta;
    QVariantMap& known = order.FKnownRow.Values;
    known["Obs"] = offer.Obs = row.FieldByName("Obs").AsString();
    known["DataLivrare"] = offer.DataLivrare = row.FieldByName("DataLivrare").AsDateTime();
    known["DataMontaj"] = offer.DataMontaj = row.FieldByName("DataMontaj").AsDateTime();
    offer.CP_Cod = row.FieldByName("CP_Cod").AsString();
    // An order whose row has no such number, or 0, keeps the one it already has.
    if (const int cycle = row.FieldByName("CodCicluProd").AsInteger(); cycle > 0)
        order.FCodCicluProd = cycle;

    // Also those that the list of orders hides.
    QStringList extra;
    const std::vector<TCampSup> described = CampuriSup(db);
    // Goes by the columns that the table really has, since a SELECT that names a missing one would
    // fail. An extra field that is described but has no column in this table is left out.
    for (const TFieldDef& column : db.Columns(table)) {
        const auto isIt = [&](const TCampSup& field) {
            return TSameName()(field.Nume, column.Name);
        };
        if (std::ranges::any_of(described, isIt))
            extra.append(QuotedName(db.Dialect(), column.Name));
    }
    // Without extra columns the second query is spared, and ExtraValuesOf works on the row already
    // open. If the row has gone in between, CampSup keeps its old values.
    if (extra.isEmpty() || open(extra))
        offer.CampSup = ExtraValuesOf(db, row);
}

} // namespace

std::optional<TDateClient> TDateLoc::DateClient(const QString& idUnicClient) {
    TDateClient client;
    return CitesteDateClientDinTabel(*this, idUnicClient, client) ? std::optional(client)
                                                                  : std::nullopt;
}

// The answer speaks of the offer's row alone; whether the client was found isn't told.
bool TDateLoc::CitesteDateDinTabele(TComandaCFU& order) {
    const bool hasRow = CitesteDateOfertaDinTabel(order);
    CitesteDateClientDinTabel(order, false);
    return hasRow;
}

TOfferKey OfferKeyOf(const TComandaCFU& order) {
    return {NumeTabelOferte(order.FDataTabelOferta), order.FIDUnicOferta};
}

// With `obligatoriu` the client is also read for an order that wasn't opened from a list, as is
// needed when the user has just chosen another client.
void CitesteDateClientDinTabel(TComandaCFU& order, bool obligatoriu) {
    const TOVEngineBase& engine = order.FOVEng;
    if (!engine.DateLoc.IsSet() || (!obligatoriu && order.FTipListaLaDeschidere == tlNu))
        return;
    TDateClient& client = order.FDateClient;
    try {
        // If the setting asks for one client per tax number, a client already stored with this
        // number goes before the order's FIDUnicClient. Without the setting, or without such a
        // client, the identifier decides.
        std::optional<QString> withSameTaxNumber;
        if (engine.SetariOV().MediuDeLucru_cbxCIFClientUnic)
            withSameTaxNumber = CIFClientExistentSQL(engine.DateLoc(), client.CIF);
        // Reading fills the whole client, so the order's own choice between company and person is
        // put aside and set again afterwards.
        const bool isCompany = client.PersoanaJuridica;
        CitesteDateClientDinTabel(engine.DateLoc(), withSameTaxNumber.value_or(order.FIDUnicClient),
                                  client);
        client.PersoanaJuridica = isCompany;
    } catch (const EDatabaseError& error) {
        LogUnlessConnectionLost(engine, error);
    }
}

void SeteazaIDUnicClientSiCitesteDateClientDinTabel(TComandaCFU& order,
                                                    const QString& idUnicClient) {
    // Set first, because the reading takes the identifier from the order.
    order.FIDUnicClient = idUnicClient;
    CitesteDateClientDinTabel(order, true);
}

bool CitesteDateOfertaDinTabel(TComandaCFU& order) {
    // During a save the order's data are on their way to the database, and a reading would put the
    // stored values over them.
    if (!HasRows(order) || order.FEsteInSalvare)
        return false;
    TDateLoc& db = order.FOVEng.DateLoc();
    bool hasRow = false;
    try {
        if (db.TableExistsNow(OfferKeyOf(order).Table)) {
            hasRow = ReadOfferRow(db, order);
            // Doesn't depend on hasRow: an order is read from its own row even when the offer's
            // row is gone, but the answer is then still false.
            if (order.EsteComandaSauComandaEx())
                ReadOrderRow(db, order);
        }
    } catch (const EDatabaseError& error) {
        LogUnlessConnectionLost(db.FOVEng, error);
    }
    // Done on every way out of the reading, also after an error that was caught; it then copies
    // the date that the offer's data hold at that point.
    order.FDateCreare.Data = order.FDateOferta.DataCreare;
    return hasRow;
}

TRowValues EditedColumns(const TComandaCFU& order) {
    return {{"IDUnicClient", order.FIDUnicClient},
            {"CodIntern", order.FCodInternComanda},
            {"CodIntern2", order.FCodIntern2Comanda},
            {"Obs", order.FDateOferta.Obs},
            {"DataLivrare", order.FDateOferta.DataLivrare},
            {"DataMontaj", order.FDateOferta.DataMontaj},
            {"Dealer", order.FDateOferta.Dealer},
            {"CodPunctOfertare", order.FDateOferta.CodPunctOfertare.left(20)}};
}

// A column that FKnownRow doesn't contain counts as changed. If "Obs" is known as "a" and is now
// "b", it stays; a "Dealer" equal to the known one is dropped. IDUnicClient, CodIntern and
// CodIntern2 aren't remembered by the reading here, so they stay in until RememberAsStored has
// entered them.
TRowValues OnlyChanged(const TComandaCFU& order, TRowValues values) {
    const QVariantMap& known = order.FKnownRow.Values;
    values.removeIf([&](const TColumnValue& value) {
        return known.contains(value.Column) && known[value.Column] == value.Value;
    });
    return values;
}

// To be called when the values are really in the database: from then on OnlyChanged leaves them
// out. Columns that stand in more than one of the three sets have the same value in each, so their
// order doesn't matter.
void RememberAsStored(TComandaCFU& order) {
    for (const TColumnValue& value :
         EditedColumns(order) + TownColumns(order.FDateOferta) + StreetColumns(order.FDateOferta))
        order.FKnownRow.Values[value.Column] = value.Value;
    order.FKnownRow.Pieces = PiecesByCode(order);
}

// The order is const, so FKnownRow stays as it was, and a second call writes the same changes
// again unless RememberAsStored came between.
void SalvarePartialDateOfertaInTabel(const TComandaCFU& order) {
    if (!HasRows(order))
        return;
    TDateLoc& db = order.FOVEng.DateLoc();
    const auto write = [&](const QString& table, const TRowValues& values) {
        // With nothing changed there is no statement at all, as an UPDATE needs at least one
        // column.
        if (const TRowValues changed = OnlyChanged(order, values); !changed.isEmpty())
            TTableRows(db, table)
                .Update(changed, {"IDUnicOferta", order.FIDUnicOferta})
                .Run(db.ucDL);
    };
    const TRowValues town = TownColumns(order.FDateOferta);
    if (const QString table = OfferKeyOf(order).Table; db.TableExistsNow(table))
        write(table, town + StreetColumns(order.FDateOferta));
    // The row is sought by the offer's identifier, so all orders in "Comenzi" that were made of
    // this offer get the new town, dealer and sales point.
    write("Comenzi", town);
}

// An order from the current list is written by its CodUnic, so other orders of the same offer keep
// their date. One from the list of finished orders is written nowhere, and anything else goes to
// the offer's row, if its year is known. Unlike the other writes here it doesn't ask OnlyChanged.
void ActualizeazaPeServer_DataMontaj(TComandaCFU& order) {
    TDateLoc& db = order.FOVEng.DateLoc();
    const TRowValues date{{"DataMontaj", order.FDateOferta.DataMontaj}};
    if (order.DeschisDinListaDeComenzi())
        TTableRows(db, "Comenzi").Update(date, {"CodUnic", order.FCodUnic}).Run(db.ucDL);
    else if (order.FDataTabelOferta.isValid() && !order.DeschisDinListaDeComenziEx())
        TTableRows(db, OfferKeyOf(order).Table)
            .Update(date, {"IDUnicOferta", order.FIDUnicOferta})
            .Run(db.ucDL);
    // From here on OnlyChanged takes this date as unchanged, and the next save leaves the column
    // alone.
    order.FKnownRow.Values["DataMontaj"] = order.FDateOferta.DataMontaj;
}
