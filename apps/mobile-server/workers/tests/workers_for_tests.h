#pragma once

#include "apps/mobile-server/protocol/methods.h"
#include "apps/mobile-server/workers/scanned_element.h"
#include "foundation/translation/messages.h"
#include "platform/testing/print.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/reading/registration/row_update.h"
#include "tracking/client-core/testing/test_settings.h"

#include <gmock/gmock.h>
#include <thread>

/// The sample plant with a worker who is logged in. The workstations of the hand-helds are off.
class WorkersTest : public testing::Test {
protected:
    WorkersTest() {
        Dm.LoginOVTarkon(Codes.Badge);
        Dm.OVConn().Server = {};
    }

    /// The element of a code, as it is now.
    TRowKey Element(const QString& code) {
        if (!CautaElement(Dm, code))
            throw Exception("The sample plant has no element " + code);
        return Dm.Found().FerAccTerm();
    }
    QVariant Value(const QString& code, const QString& column) {
        const TRowKey row = Element(code);
        return Db.QueryValue("SELECT " + column + " FROM " + row.Table + " WHERE " + row.Condition,
                             row.Values);
    }
    void Set(const QString& code, const QString& column, const QVariant& value) {
        const TRowKey row = Element(code);
        TRowUpdate update(row);
        update.Set(column, value);
        update.Execute(Db);
    }

    /// For another thread, until somebody waits for a row that it has locked.
    void WaitForAWaitingOne() const {
        const auto watcher = Plant.Connect();
        while (watcher->QueryValue("SELECT COUNT(*) FROM pg_stat_activity WHERE "
                                   "datname=current_database() AND wait_event_type='Lock'") == 0)
            std::this_thread::yield();
    }

    TTestPlant Plant;
    const TSampleCodes& Codes = Plant.Codes();
    const TTestSettings Settings{Plant.Settings()};
    TDataModuleTarkonClient Dm{nullptr, "Romana", TSettingsScope::Machine};
    TDbConnection& Db = Dm.OVConn().ucDL();
    const TOVTrsStringsV2& TS = Dm.TS();
};

/// An answer's message and colour.
template <class TAnswer>
std::pair<QString, int> Told(const TAnswer& answer) {
    return {answer.OutMsg, answer.OutMsgColor};
}
using TTold = std::pair<QString, int>;
