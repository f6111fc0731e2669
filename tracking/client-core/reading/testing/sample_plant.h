#pragma once

#include "foundation/translation/messages.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/found/found_element.h"

/// The sample plant as a workstation sees it: connected, with the element that was read last.
struct TSamplePlant {
    explicit TSamplePlant(TDialect dialect = TDialect::PostgreSql);

    TTestPlant Plant;
    const TSampleCodes& Codes = Plant.Codes();
    TOVTrsStringsV2 TS;
    TOVConnection OVConn;
    TFoundElement Found;

    /// Finds a code with its element, without registering anything.
    void Find(const QString& code);
    /// Somebody logs in with a badge; returns the user's name.
    QString Login(const QString& badge, bool twoUsers = false);
    /// Changes the row of the found element.
    void SetElement(const QString& column, const QVariant& value);
};
