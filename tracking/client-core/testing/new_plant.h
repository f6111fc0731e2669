#pragma once

#include "foundation/design-tables/tables.h"
#include "foundation/translation/messages.h"
#include "platform/testing/database/database.h"
#include "platform/testing/print.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/testing/test_settings.h"

#include <gtest/gtest.h>

/// A design database with nobody in it and nothing made yet, and a connection to it.
class TNewPlant : public testing::TestWithParam<TDialect> {
protected:
    TNewPlant() { CreateTable(*Database.Connect(), TabelUsersList()); }
    void SetUp() override { Connection.Connect(); }

    const TOVTrsStringsV2 Texts;
    const TTestDatabase Database{GetParam()};
    const TTestSettings Settings{Database.Settings()};
    TOVConnection Connection{TSettingsScope::User, Texts};
    TDbConnection& Db = Connection.ucDL();
};

#define ON_ALL_SERVERS(Suite)                                                                      \
    INSTANTIATE_TEST_SUITE_P(                                                                      \
        Servers, Suite, testing::Values(TDialect::PostgreSql, TDialect::MySql),                    \
        [](const auto& info) { return ProviderName(info.param).toStdString(); })
