#include "apps/mobile/testing/device_test.h"

#include "apps/mobile-server/session/session.h"

constexpr char Password[] = "abcde:123456";

DeviceTest::DeviceTest() {
    qputenv("HOME", Home.path().toLocal8Bit());
    StartServer();
    Network = std::make_unique<TTcpProxy>("127.0.0.1", Server->Port());
    Form = std::make_unique<TMainForm>(PictureCamera(Home.path()), Network->Port());
    Form->Settings().SetHostName("127.0.0.1");
    Form->Settings().SetServerPassword(Password);
    Form->Texts().SetLanguage("Română");
}

DeviceTest::~DeviceTest() {
    qputenv("HOME", FHome);
}

void DeviceTest::StartServer() {
    const auto authenticate = [](const QString& user, const QString& password) {
        return password == Password ? std::optional(user) : std::nullopt;
    };
    Server = std::make_unique<TRemoteServer>(
        TRemoteServerOptions{.Host = "127.0.0.1", .Authenticate = authenticate},
        MetodeTarkonMobile(), [] { return std::make_unique<TDataSnapTarkonMobile>(); });
}

bool DeviceTest::WaitForAnswers() const {
    return Eventually([this] { return Form->Waiting() == 0; });
}

QVariant DeviceTest::Value(const QString& code, const QString& column) const {
    TOVConnection connection(TSettingsScope::User, TS);
    connection.Connect();
    TFoundElement found(connection);
    found.CautaCodBare(code);
    found.CautaFerestreAccesoriiSauTermopane();
    return found.uqFerAccTerm().FieldByName(column).Value();
}
