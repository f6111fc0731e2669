// What the properties of an order have to do with the design database.

#include "engine/core/engine_base.h"
#include "engine/core/seams/listing.h"
#include "engine/core/settings/settings.h"
#include "engine/design/orders/order_features.h"
#include "engine/designdb/database.h"
#include "engine/designdb/offers/marks.h"
#include "engine/designdb/offers/order_data.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/designdb/statements.h"
#include "engine/editing/properties/order_properties.h"
#include "engine/functions/tables.h"
#include "foundation/translation/messages.h"

#include <QLocale>

namespace {

/// Empty when the table or the row is missing.
QStringList TextsOfRow(TDateLoc& db, const QString& table, const QStringList& columns,
                       const QString& keyColumn, const QVariant& key) {
    TQuery row(db.ucDL);
    QStringList texts;
    if (db.TableExistsNow(table) &&
        OpenQuery(row,
                  "SELECT " + columns.join(", ") + " FROM " + CheckedName(table) + " WHERE " +
                      keyColumn + "=:1",
                  {key}))
        for (const QString& column : columns)
            texts += TCurrentRow(row).Text(column);
    return texts;
}

/// Why the engine's user may neither approve nor reject it; empty when they may.
QString ObstacleToApproval(TDateLoc& db, const TComandaCFU& order) {
    const TOVEngineBase& engine = order.FOVEng;
    if (!IsCurrentUserRigthTrue(db, UserRight::ApproveTechnically))
        return FormatText(engine.RS().rsXNuAreDreptulDeAAprobaTehnic, {db.UserName()});
    engine.SetariOV().CitesteSetariDateLoc();
    const int mostDays = engine.SetariOV().Drept_VechimeMaxFerUsaPtComandaFermaSiAprobatTenic;
    if (mostDays >= 1 && !IsCurrentUserRigthTrue(db, UserRight::MarkOldOffers) &&
        !VechimeFerUsiCelMult(order, mostDays))
        return FormatText(engine.RS().rsNuAvetiDreptulDeComandaFermaSauAprobaTehnicXZile,
                          {QString::number(mostDays)});
    return {};
}

void TellDealerOfApproval(TComandaCFU& order) {
    const TOVEngineBase& engine = order.FOVEng;
    const TSetariOV& settings = engine.SetariOV();
    if (!settings.SetariRaspunsEMail_cbxRaspunsAT || !engine.Listing.IsSet())
        return;
    const QString file = QString(order.FFisierComanda).replace('\\', '/').section('/', -1);
    const QString today = QLocale().toString(QDate::currentDate(), QLocale::ShortFormat);
    engine.Listing().TrimiteRaspunsEmail(
        &order, settings.SetariRaspunsEMail_ListBoxRaspunsAT,
        FormatText(engine.RS().rsXAFostAprobataTehnicInX, {file, today}), {});
}

} // namespace

void TProprietatiOferta::ReadFromDesignDatabase() {
    TComandaCFU& order = Oferta();
    TDateLoc& db = FOVEng.DateLoc();
    const TOfferKey offer = OfferKeyOf(order);
    const QStringList row = TextsOfRow(db, offer.Table, {"AprobatTehnic", "DZ_Cod", "CP_Cod"},
                                       "IDUnicOferta", offer.IDUnicOferta);
    if (!row.isEmpty()) {
        order.FDateOferta.TextAprobataT = row[0];
        order.FDateOferta.EsteAprobataT = EsteCampMarcat(row[0]);
    }
    FDZ_Cod = row.value(1);
    FCP_Cod = row.value(2);

    const bool isPlaced = order.DeschisDinListaDeComenzi();
    if (isPlaced || order.DeschisDinListaDeComenziEx()) {
        const QString table = isPlaced ? "Comenzi" : NumeTabelComenziEx(order.FDataTabelComenziEx);
        FCP_Cod = TextsOfRow(db, table, {"CP_Cod"}, "CodUnic", order.FCodUnic).value(0);
    }
}

void TProprietatiOferta::SetEsteAprobataT(bool value) {
    if (!FOferta || FOferta->EsteComandaSauComandaEx())
        return;
    TDateLoc& db = FOVEng.DateLoc();
    if (const QString obstacle = ObstacleToApproval(db, *FOferta); !obstacle.isEmpty()) {
        FOVEng.ShowMessage(obstacle);
        return;
    }
    const TOfferKey offer = OfferKeyOf(*FOferta);
    const std::optional<bool> wasApproved =
        EsteCampMarcatSQL(db, offer, TTipCampMarcatOferte::tcmoAprobatTehnic);
    if (!wasApproved)
        return;
    if (!value)
        RespingeTehnic(db, offer);
    else if (!*wasApproved)
        AprobaTehnic(db, offer);
    ReadFromDesignDatabase();
    if (FOferta->FDateOferta.EsteAprobataT && !*wasApproved)
        TellDealerOfApproval(*FOferta);
}
