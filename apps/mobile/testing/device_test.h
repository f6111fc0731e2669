#pragma once

#include "apps/mobile/form/main_form.h"
#include "foundation/translation/messages.h"
#include "platform/remote/server/remote_server.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/wait.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/testing/test_settings.h"

#include <gtest/gtest.h>

/// A device of its own with the app in Romanian, and the plant's server behind a network that can
/// fail.
class DeviceTest : public testing::Test {
protected:
    DeviceTest();
    ~DeviceTest() override;

    void StartServer(); ///< on any free port
    bool WaitForAnswers() const;
    QVariant Value(const QString& code, const QString& column) const; ///< of the code's element

    const QTemporaryDir Home; ///< also with the pictures that the camera sees
    TTestPlant Plant;
    const TSampleCodes& Codes = Plant.Codes();
    const TTestSettings Settings{Plant.Settings()};
    const TOVTrsStringsV2 TS;
    std::unique_ptr<TRemoteServer> Server;
    std::unique_ptr<TTcpProxy> Network;
    std::unique_ptr<TMainForm> Form;

private:
    const QByteArray FHome = qgetenv("HOME");
};
