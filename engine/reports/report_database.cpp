#include "engine/reports/report_database.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/names/display_names.h"
#include "engine/design/names/row_filters.h"
#include "engine/design/orders/order_features.h"
#include "engine/designdb/database.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/lists/list_queries.h"
#include "engine/designdb/offers/new_offer.h"
#include "engine/designdb/offers/offer_state.h"
#include "engine/designdb/orders/registering.h"
#include "engine/designdb/people/clients.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/designdb/schema/tables.h"
#include "engine/designdb/statements.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "engine/reports/tables/table_builder.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/data/copying.h"
#include "foundation/data/marks.h"

#include <QScopeGuard>

namespace {

TDateLoc* DatabaseOf(const TOVEngineBase& engine) {
    return engine.DateLoc.IsSet() && engine.DateLoc().Connected() ? &engine.DateLoc() : nullptr;
}

/// A script's dates are numbers, its numbers may be texts, and what it leaves unset is an empty
/// one.
QVariant ValueForColumn(const QVariant& value, TFieldKind kind, const TScriptLocale& locale) {
    if (IsTextKind(kind))
        return value;
    if (value.toString().isEmpty())
        return {};
    if (kind == TFieldKind::Boolean)
        return MarkFrom(value);
    const bool isFlag = value.typeId() == QMetaType::Bool; // its True would be -1
    const TScriptValue scripted =
        TScriptValue::FromVariant(isFlag ? QVariant(value.toInt()) : value);
    if (IsDateTimeKind(kind))
        return scripted.AsDateTime(locale);
    if (IsWholeNumberKind(kind))
        return scripted.AsInteger(locale);
    return IsNumberKind(kind) ? scripted.AsReal(locale) : value;
}

} // namespace

bool OpenReportedOffer(TOVEngineBase& engine, TComandaCFU* order) {
    TDateLoc* db = DatabaseOf(engine);
    if (!db)
        return false;
    db->uqOferteB.Close();
    SeteazaSQLQueryOferteBCuID_Temp(engine, order);
    return db->uqOferteB.Active() && !db->uqOferteB.IsEmpty();
}

void OpenReportedOrders(TOVEngineBase& engine, const std::vector<TComandaCFU*>& orders,
                        TComandaCFU* only) {
    TDateLoc* db = DatabaseOf(engine);
    if (!db)
        return;
    const QString codes = ListaCodUnicIN(orders);
    const TListFilter listed{codes.isEmpty() ? "1=0" : codes};
    SeteazaSQLQueryComenzi(*db, db->uqComenziB, listed);
    db->uqComenziB.Open();

    db->uqComenziEx2.Close();
    if (only && only->DeschisDinListaDeComenziEx() &&
        SeteazaSQLQueryComenziExX(*db, db->uqComenziEx2, DataTabelSursa(*only), listed))
        db->uqComenziEx2.Open();

    db->uqTabelSursaOferta.Close();
    SeteazaSQLQueryTabelSursaOferta(engine, only);
}

bool OpenReportedClient(TOVEngineBase& engine, const TComandaCFU* order) {
    TDateLoc* db = DatabaseOf(engine);
    if (!db)
        return false;
    const auto open = [&] {
        SeteazaSQLQueryClienti2(*db, order ? order->FIDUnicClient : "inexistent");
        db->uqClienti2.Open();
        return !db->uqClienti2.IsEmpty();
    };
    if (open() || !order)
        return order != nullptr;
    InregistreazaClientInBazaDeDate(*db, order->FIDUnicClient, order->FDateClient, false);
    return open();
}

void TCreareTableleListare::CreazaTabelListaOferte(const TOrders& orders) {
    TDateLoc* db = DatabaseOf(FOVEng);
    if (!db)
        return;
    db->vtListaOferte.Close();

    const TConditieCuParametri offers = ListaIDUnicOfertaIN(orders);
    QStringList tables, selects;
    for (const TComandaCFU* order : orders) {
        const QString table = NumeTabelOferte(order->FDataTabelOferta);
        if (tables.contains(table) || !db->TableExistsNow(table))
            continue;
        tables << table;
        selects << "SELECT " + ListaCampuriOferte(*db, table, true) + " FROM " + table + " WHERE " +
                       offers.Conditie;
    }
    if (selects.isEmpty())
        return;

    TQuery query(db->ucDL);
    OpenQuery(query, selects.join(" UNION ALL "),
              QVariantList(offers.Parametri.begin(), offers.Parametri.end()));
    TClientDataSet& list = db->vtListaOferte;
    CopiazaStructuraSiDateCDS(list, query);
    for (const TComandaCFU* order : orders) {
        if (list.Locate("IDUnicOferta", order->FIDUnicOferta))
            ChangeRow(list, {{"NumeFisier", DoarFisierComanda(*order).left(200)}});
    }
    list.First();
}

void CopyOffersIntoDatabase(TOVEngineBase& engine, const std::vector<TComandaCFU*>& orders) {
    TDateLoc* db = DatabaseOf(engine);
    if (!db)
        return;

    // Neither tables nor numbers can be made within the transaction.
    std::vector<int> numbers;
    for (const TComandaCFU* order : orders) {
        SeteazaTabelOferte(*db, order->FDataTabelOferta, true);
        const std::optional<int> known = OfertaEsteInTabelul(
            *db, {NumeTabelOferte(order->FDataTabelOferta), order->FIDUnicOferta});
        numbers.push_back(known ? *known : GenereazaCodUnicOferta(*db));
    }

    TTransaction transaction(db->ucDL);
    for (size_t index = 0; index < orders.size(); ++index) {
        TComandaCFU& order = *orders[index];
        const QString table = NumeTabelOferte(order.FDataTabelOferta);
        InregistreazaClientInBazaDeDate(*db, order.FIDUnicClient, order.FDateClient, true);
        if (!ActualizeazaInTabelOferte(order, table, numbers[index]))
            InregistreazaDoarInTabelOferte(order, table, {}, numbers[index]);
    }
    transaction.Commit();
}

void StoreOfferTotal(const TComandaCFU& order) {
    TDateLoc* db = DatabaseOf(order.FOVEng);
    const QString table = NumeTabelOferte(order.FDataTabelOferta);
    if (db && db->TableExistsNow(table))
        TTableRows(*db, table)
            .Update(
                {{"TotalPret", order.FDateOferta.TotalPret}, {"TotalPretVal", order.FValutaBaza}},
                {"IDUnicOferta", order.FIDUnicOferta})
            .Run(db->ucDL);
}

void StoreReportedFields(const TComandaCFU& order,
                         const std::function<QVariant(const QString& variable)>& valueOf) {
    TDateLoc* db = DatabaseOf(order.FOVEng);
    const TTipListaComanda list = order.FTipListaLaDeschidere;
    if (!db || list == tlNu)
        return;

    const QString table = NumeTabelSursa(DataTabelSursa(order), list);
    const TScriptLocale& locale = order.FOVEng.ScriptFunctions().Runtime().Locale;
    TRowValues values;
    for (const TCampSup& field : CampuriSup(*db, list)) {
        const QVariant value =
            field.VariabilaRaport.isEmpty() ? QVariant() : valueOf(field.VariabilaRaport);
        if (!value.isNull() && db->Columns(table).IndexOf(field.Nume) >= 0)
            values.append({field.Nume, ValueForColumn(value, field.Kind, locale)});
    }
    const TColumnValue key = list == tlOferte ? TColumnValue{"IDUnicOferta", order.FIDUnicOferta}
                                              : TColumnValue{"CodUnic", order.FCodUnic};
    if (!values.isEmpty())
        TTableRows(*db, table).Update(values, key).Run(db->ucDL);
}

TDealerAddress FindDealerAddress(const TComandaCFU& order) {
    TDateLoc* db = DatabaseOf(order.FOVEng);
    if (!db)
        return {};
    TQuery& dealers = db->uqDealer;
    dealers.Close();
    dealers.Open();
    const auto close = qScopeGuard([&] { dealers.Close(); });
    const auto addressBy = [&](const char* column, const QString& value) {
        return !value.isEmpty() && dealers.Locate(column, value)
                   ? TCurrentRow(dealers).Text("email")
                   : QString();
    };

    const bool keyIsKnown = dealers.Locate("NrCheie", order.FDateCreare.NrCheie);
    const QString ofCreator = keyIsKnown ? TCurrentRow(dealers).Text("email") : QString();
    if (keyIsKnown && order.FOVEng.SetariOV().SetariRaspunsEMail_cbxRaspunsCautareEmailCreare)
        return {ofCreator, true};

    QString address = addressBy("NrCheie", order.FDateOferta.NrCheieOfertare);
    if (address.isEmpty())
        address = addressBy("CodPunctOfertare", order.FDateOferta.CodPunctOfertare);
    return {address.isEmpty() ? ofCreator : address, keyIsKnown};
}
