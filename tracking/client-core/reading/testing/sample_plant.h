#pragma once

#include "foundation/translation/messages.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/found/found_element.h"
#include "tracking/client-core/testing/test_settings.h"

/// The sample plant as a workstation sees it: connected, with the element that was read last.
struct TSamplePlant {
    explicit TSamplePlant(TDialect dialect = TDialect::PostgreSql);

    TTestPlant Plant;
    const TSampleCodes& Codes = Plant.Codes();
    const TTestSettings Settings{Plant.Settings()};
    const TOVTrsStringsV2 TS;
    TOVConnection OVConn{TSettingsScope::User, TS};
    TFoundElement Found{OVConn};

    /// Finds a code with its element, without registering anything.
    void Find(const QString& code);
    /// Changes the row of the found element.
    void SetElement(const QString& column, const QVariant& value);
};
