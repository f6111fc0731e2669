/*
 * Checks that the version told to others has its parts raised to the minimum, while the program's
 * own version stays as set, Build included. The application version is shared by the whole
 * process, so the test saves it and puts it back for those that follow.
 */
#include "foundation/records/program_version.h"
#include "platform/testing/print.h"

#include <QCoreApplication>

#include <gtest/gtest.h>

TEST(ProgramVersion, IsNeverToldOlderThanPeersKnow) {
    const QString before = QCoreApplication::applicationVersion();
    struct {
        QString Program, Told;
    } cases[] = {
        {"", "17.0.11"}, {"16.2.5.100", "17.2.11"}, {"17.0.65", "17.0.65"}, {"18.1.3", "18.1.11"}};
    for (const auto& test : cases) {
        QCoreApplication::setApplicationVersion(test.Program);
        EXPECT_EQ(VersiuneCompletaText(), test.Told);
    }
    // This version is below the minimum, so a raised result would show here.
    QCoreApplication::setApplicationVersion("16.2.5.100");
    EXPECT_EQ(VersiuneProgram().ToStringComplete(), "16.2.5.100");
    QCoreApplication::setApplicationVersion(before);
}
