/*
 * Checks the password scheme for orders, a repeating XOR, on an engine without a database, where
 * the passwords sit in the shared State and the key in the engine's variables.
 */
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/variables.h"
#include "engine/functions/order_passwords.h"
#include "foundation/translation/translation_engine.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

namespace {

class OrderPasswords : public testing::Test {
protected:
    TOVTrsEngineV2 Translation;
    TOVEngineBase Engine{Translation, {.CuBazaDeDate = false}};
    TFunctiiOV& State = Engine.FunctiiOV();
    const QByteArray Archive = "PK\3\4 and the rest";
};

TEST_F(OrderPasswords, CountFromFiveCharactersOn) {
    State.ParolaCFU = "    ";
    EXPECT_EQ(CripteazaCuParolaCFU(Engine, "abcdef"), "abcdef");
    State.ParolaCFU = "    ș"; // a blank turns the case; the last letter counts as "?"
    // At the fifth place "e" (0x65) XOR "?" (0x3F) gives "Z" (0x5A), and then the password starts
    // again with a blank.
    EXPECT_EQ(CripteazaCuParolaCFU(Engine, "abcdef"), "ABCDZF");
}

TEST_F(OrderPasswords, TheOneUnderWhichTheArchiveOpensIsTaken) {
    const auto opens = [this](const QByteArray& bytes) { return bytes == Archive; };
    // Both passwords begin with "same-", so the wrong one still restores the first five bytes,
    // including the archive's signature. Only opening the whole archive tells them apart.
    State.ParolaCFU = "same-old";
    const QByteArray file = CripteazaCuParolaCFU(Engine, Archive);
    State.ParolaCFU = "same-new";
    EXPECT_EQ(DecripteazaCuParolaCFU(Engine, file, opens), std::nullopt);
    State.ParolaCFU2 = "same-old";
    EXPECT_EQ(DecripteazaCuParolaCFU(Engine, file, opens), Archive);
    EXPECT_EQ(DecripteazaCuParolaCFU(Engine, "PK", opens), std::nullopt);
}

TEST_F(OrderPasswords, AreStoredUnderTheInstallationsKey) {
    EXPECT_THROW(CripteazaParolaCFU(Engine, "abc"), Exception);
    DecripteazaParolaCFU(Engine, "202022", 1);
    EXPECT_EQ(State.ParolaCFU, "");

    Engine.VarOV().Keys.CheieParolaCFU = "AB";
    EXPECT_EQ(CripteazaParolaCFU(Engine, "abc"), "202022");
    // "c" XOR "A" is 0x22, so a lone final 2 must count as 22. From an invalid digit on, the bytes
    // count as zero and the key's own letters B and A come through.
    const std::pair<QString, QString> cases[] = {
        {"202022", "abc"}, {"20202", "abc"}, {"202x22", "aBA"}};
    for (const auto& [stored, password] : cases) {
        DecripteazaParolaCFU(Engine, stored, 2);
        EXPECT_EQ(State.ParolaCFU2, password);
    }
}

} // namespace
