#include "apps/admin/main_window/tests/korbel.h"
#include "desktop/controls/sql/sql_window.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QDialog>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QTest>

namespace {

class KorbelStart : public TKorbelTest {};
INSTANTIATE_TEST_SUITE_P(Servers, KorbelStart, testing::Values(TDialect::PostgreSql));

TEST_P(KorbelStart, OnlyTheAdministratorsPasswordLetsIn) {
    for (const QString& wrong : {QString(), QString(AdminPassword).toUpper()}) {
        EXPECT_FALSE(Start(wrong));
        EXPECT_EQ(Dialogs.TakeMessages(), Texts.rsUtilizatorSauParolaGresita);
        EXPECT_FALSE(Find<TDBGrid>("dbgUser").DataSet()->Active());
    }
    EXPECT_TRUE(Start());
    EXPECT_EQ(Dialogs.TakeMessages(), "");
}

TEST_P(KorbelStart, InANewDatabaseThePasswordIsChosenAtTheFirstLogin) {
    Db.Execute("UPDATE " + Names.Utilizatori + " SET Parola = NULL");
    QStringList hints;
    const auto pressEnter = [&hints](QDialog& login) {
        hints += login.findChild<QLineEdit*>("edtPasswordLogin")->placeholderText();
        login.accept();
    };
    Dialogs.Expect(pressEnter);
    Dialogs.Expect([](QDialog& choice) {
        Type(choice, "edtParola", "prima parola");
        Type(choice, "edtParola2", "prima parola");
        PressOK(choice);
    });
    EXPECT_TRUE(Start(std::nullopt));
    Dialogs.Expect(pressEnter);
    EXPECT_FALSE(Start(std::nullopt));
    EXPECT_EQ(hints, QStringList({"încă nu există: apăsați Enter", ""}));
    EXPECT_TRUE(Start("prima parola"));
}

TEST_P(KorbelStart, WithoutAServerOnlyTheAddressCanBeCorrected) {
    const TServerAddress right = Connection.Address;
    Connection.Address.PortList = "1";
    Connection.SaveSettings(TSettingsScope::User);
    ASSERT_TRUE(Start(std::nullopt));
    EXPECT_NE(Dialogs.TakeMessages(), "");
    EXPECT_FALSE(Find<TDBGrid>("dbgPosturi").isEnabled());
    EXPECT_FALSE(Find<QAbstractButton>("btnSave").isEnabled());
    Type(*Window, "edtPort", right.PortList);
    EXPECT_TRUE(Window->close());
    EXPECT_TRUE(ReadServerAddress(TSettingsScope::User) == right);
}

TEST_P(KorbelStart, ADatabaseWithoutWorkstationsIsRefused) {
    Db.Execute("DROP TABLE " + Names.Posturi);
    ASSERT_TRUE(Start(std::nullopt));
    EXPECT_TRUE(Dialogs.TakeMessages().startsWith("Bază de date OVTarkon invalidă"));
    EXPECT_FALSE(Find<TDBGrid>("dbgUser").isEnabled());
}

TEST_P(KorbelStart, TheLanguageChangesAllThatIsReadAndIsKept) {
    const auto texts = [this] {
        Find<TDBGrid>("dbgfLogDBGrid");
        QStringList all;
        for (const QWidget* control : Window->findChildren<QWidget*>()) {
            for (const char* property : {"text", "title", "windowTitle", "toolTip"})
                all += control->property(property).toString();
        }
        for (const TDBGrid* grid : Window->findChildren<TDBGrid*>()) {
            for (int i = 0; grid->DataSet()->Active() && i < int(grid->Columns().size()); ++i)
                all += grid->TitleOf(i);
        }
        return all;
    };
    const auto choose = [this](const char* language) {
        auto& box = Find<QComboBox>("cbxLimba");
        box.setCurrentText(language);
        emit box.activated(box.currentIndex());
    };
    ASSERT_TRUE(Start());
    const QStringList romanian = texts();
    choose("English");
    EXPECT_EQ(texts().filter(QRegularExpression("[ăâîșțÎȘ]")).join('|'), "");
    ASSERT_TRUE(Start());
    EXPECT_EQ(Find<QAbstractButton>("btnSave").text(), "Save and refresh");
    texts();
    choose("Română");
    EXPECT_EQ(texts(), romanian);
}

TEST_P(KorbelStart, TheChordOpensOneSqlWindow) {
    ASSERT_TRUE(Start());
    const auto all = Qt::ControlModifier | Qt::AltModifier | Qt::ShiftModifier;
    for (int i = 0; i < 2; ++i) {
        QTest::keyClick(Window->windowHandle(), Qt::Key_Minus, all | Qt::KeypadModifier);
        QTest::keyClick(Window->windowHandle(), Qt::Key_Insert, all);
    }
    EXPECT_EQ(Window->findChildren<TFormSQL*>().size(), 1);
}

TEST_P(KorbelStart, ColumnsComeBackAsTheyWereLeft) {
    const char* const grids[] = {"dbgUser", "dbgPosturi", "dbgConfigPocklet",
                                 "dbgCampuriCentrCicluri", "dbgfLogDBGrid"};
    ASSERT_TRUE(Start());
    for (const char* name : grids) {
        std::vector<TGridColumn> columns = Find<TDBGrid>(name).Columns();
        columns[1].Width = 177;
        std::swap(columns[0], columns[1]);
        Find<TDBGrid>(name).SetColumns(columns);
    }
    Window->close();
    ASSERT_TRUE(Start());
    for (const char* name : grids)
        EXPECT_EQ(Find<TDBGrid>(name).Columns()[0].Width, 177) << name;
}

} // namespace
