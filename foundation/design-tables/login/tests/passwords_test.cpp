/*
 * Logs in against an in-memory user table whose rows combine both stored forms, a current and a
 * next password, and a disabled mark. All cases run over the same dataset, since each login looks
 * its user up anew.
 */
#include "foundation/design-tables/login/passwords.h"
#include "foundation/text/ciphers.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

using enum TMesajLogin;

TEST(DesignPasswords, EitherFormOfEitherPasswordLogsIn) {
    const TCifruParole cipher{"cheie", "<control"};
    const auto wide = [&](const char* password) { return ParolaPentruCamp(password, cipher); };
    const auto singleBytes = [&](const char* password) {
        // The literal's bytes are taken as they are, so this helper suits only ASCII passwords.
        QByteArray bytes = password + cipher.CheckText.toLatin1();
        // The key repeats: with the five letters of "cheie", byte 5 meets the first letter again.
        for (int i = 0; i < bytes.size(); ++i)
            bytes[i] = char(bytes[i] ^ cipher.Key[i % cipher.Key.size()].toLatin1());
        return bytes;
    };

    TClientDataSet users;
    users.FieldDefs() = {{"UserName", TFieldKind::WideString, 70},
                         {"Password", TFieldKind::Blob},
                         {"NewPassword", TFieldKind::Blob},
                         {"Dezactivat", TFieldKind::WideString, 1}};
    users.CreateDataSet();
    const auto add = [&](const char* name, const QVariant& password, const QVariant& next,
                         const char* disabled) {
        users.Append();
        users.Field(0).SetValue(name);
        users.Field(1).SetValue(password);
        users.Field(2).SetValue(next);
        users.Field(3).SetValue(disabled);
        users.Post();
    };
    add("Ana", wide("țeavă"), {}, "");
    add("Dan", singleBytes("veche"), wide("nouă"), "");
    add("Ion", wide("a"), wide("b"), "X");
    // Null fields must refuse even the empty password.
    add("Nou", {}, {}, "");

    // Dan's "nouă" fails on Password and matches NewPassword, so EsteNoua is true. Ion's "b"
    // matches NewPassword too, but the user is disabled and the flag stays false.
    const struct {
        const char* User;
        const char* Password;
        TMesajLogin Mesaj;
        bool EsteNoua;
    } cases[] = {
        {"Ana", "țeavă", mlOK, false},
        {"Ana", "Țeavă", mlUserParolaGresita, false},
        {"Ana", "", mlUserParolaGresita, false},
        {"ana", "țeavă", mlUserParolaGresita, false},
        {"Dan", "veche", mlOK, false},
        {"Dan", "nouă", mlOK, true},
        {"Ion", "a", mlUserDezactivat, false},
        {"Ion", "b", mlUserDezactivat, false},
        {"Ion", "c", mlUserParolaGresita, false},
        {"Nou", "", mlUserParolaGresita, false},
    };
    for (const auto& [user, password, message, isNew] : cases) {
        const auto result = VerificaParolaUtilizatorOV(users, user, password, cipher);
        EXPECT_EQ(result.Mesaj, message) << user << ' ' << password;
        EXPECT_EQ(result.EsteNoua, isNew) << user << ' ' << password;
    }
    // The password is right, but a default cipher has no key, and that must throw and not count as
    // a wrong password.
    EXPECT_THROW(VerificaParolaUtilizatorOV(users, "Ana", "țeavă", {}), Exception);
}
