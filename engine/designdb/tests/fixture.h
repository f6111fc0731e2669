#pragma once

#include "engine/designdb/offers/new_offer.h"
#include "engine/designdb/offers/offer_state.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/designdb/testing/test_design_database.h"
#include "engine/testing/test_engine.h"
#include "platform/testing/print.h"

#include <gmock/gmock.h>

/// For tests that run on each kind of database.
using TOnDialect = testing::TestWithParam<TDialect>;

inline std::string DialectName(const testing::TestParamInfo<TDialect>& info) {
    return ProviderName(info.param).toStdString();
}
#define ON_EVERY_DATABASE(suite)                                                                   \
    INSTANTIATE_TEST_SUITE_P(                                                                      \
        , suite, testing::Values(TDialect::PostgreSql, TDialect::MySql, TDialect::Sqlite),         \
        DialectName)
#define ON_EVERY_SERVER(suite)                                                                     \
    INSTANTIATE_TEST_SUITE_P(, suite, testing::Values(TDialect::PostgreSql, TDialect::MySql),      \
                             DialectName)

inline TDateClient ClientNamed(const QString& name) {
    TDateClient client;
    client.Nume1 = name;
    return client;
}

/// An engine with a new design database.
class TWithDesignDatabase : public TOnDialect {
protected:
    TTestEngine Engine;
    TTestDesignDatabase Db{Engine, GetParam()};

    /// Of the current user, who holds its lock.
    TOfferKey AddOffer(const QString& client = "Pop") {
        const auto created =
            CreazaFisierNou(Db, {.IDUnicClient = "C1", .Client = ClientNamed(client)});
        return {NumeTabelOferte(created.DataTabelOferta), created.IDUnicOferta};
    }
    QString Column(const TOfferKey& offer, const QString& column) {
        return Db.Text("SELECT " + column + " FROM " + offer.Table + " WHERE IDUnicOferta=:1",
                       {offer.IDUnicOferta});
    }
    QString LastMessage() const { return Engine.Log().value(Engine.Log().size() - 1); }
};

/// A quote, a separator, a letter beyond Latin-1, a place for a value; longer than most columns.
inline QString HostileText() {
    return QString("x'); DROP TABLE Clienti; -- ../ș :1 \\ %1 ").leftJustified(300, u'ș');
}
