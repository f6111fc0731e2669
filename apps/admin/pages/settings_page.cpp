#include "apps/admin/pages/settings_page.h"

#include "apps/admin/dialogs/badge_dialog.h"
#include "apps/admin/dialogs/memo_dialog.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/inputs/db_combo_box.h"
#include "desktop/controls/inputs/db_memo.h"
#include "desktop/controls/program/connection_box.h"
#include "foundation/drawing/tools.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/process_translator.h"

#include <QColorDialog>
#include <QComboBox>
#include <QCoreApplication>
#include <QFileInfo>
#include <QGroupBox>
#include <QLabel>
#include <QLocale>
#include <QPainter>
#include <QPushButton>
#include <QSplitter>
#include <QVBoxLayout>

namespace {

/// What stands for a password that is set, whatever it is.
constexpr char PasswordIsSet[] = "********";

/// All columns of the users, with the passwords left on the server.
QString UsersStatement(TOVConnection& connection) {
    const QString& table = connection.TblNames().Utilizatori;
    QStringList columns;
    for (const TFieldDef& column : connection.ucDL().Columns(table)) {
        if (column.Name.compare("Parola", Qt::CaseInsensitive) == 0)
            columns.append(QString("CASE WHEN Parola IS NULL OR Parola='' THEN '' ELSE '%1' END "
                                   "AS Parola")
                               .arg(PasswordIsSet));
        else
            columns.append(column.Name);
    }
    return "SELECT " + columns.join(", ") + " FROM " + table;
}

bool IsLongText(const TGridColumn& column) {
    static const char* const names[] = {"CoduriTabPr", "CoduriManopere", "DocFerBorder",
                                        "DocAccBorder", "DocTermBorder"};
    return column.FieldName.startsWith("TextLabel", Qt::CaseInsensitive) ||
           std::any_of(std::begin(names), std::end(names),
                       [&](const char* name) { return column.Is(name); });
}

} // namespace

TSettingsPage::TSettingsPage(TOVConnection& connection, const TOVTrsStringsV2& texts,
                             const TStringList& languages)
    : FConnection(connection), FTexts(texts),
      FUsers(new TTableEditor(connection.ucDL(), "Utilizatori", "dbgUser")),
      FWorkstations(new TTableEditor(connection.ucDL(), "Posturi de lucru", "dbgPosturi")) {
    FUsers->Query().SetGeneratedKey("ID");
    FUsers->SetUpColumn = [](TGridColumn& column) {
        column.ReadOnly = column.Is("ID");
        column.EditButton = column.Is("PrefixLogin") || column.Is("Parola") ||
                            column.FieldName.startsWith("CampuriModifCentr", Qt::CaseInsensitive);
    };
    FUsers->Grid().OnEditButtonClick = [this](const QString& fieldName) {
        Attempt(this, [&] { EditUser(fieldName); });
    };

    auto* tables = new QSplitter(Qt::Vertical);
    tables->setObjectName("Splitter1");
    tables->setChildrenCollapsible(false);
    tables->addWidget(FUsers);
    tables->addWidget(MakeWorkstations());
    tables->setStretchFactor(1, 1);
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(12, 12, 12, 12);
    layout->setSpacing(16);
    layout->addWidget(MakeTop(languages));
    layout->addWidget(tables, 1);
}

QWidget* TSettingsPage::MakeTop(const TStringList& languages) {
    gboxDateTarkon = new TConnectionBox;
    gboxDateTarkon->SetAddress(FConnection.Address);
    cbxLimba = new QComboBox;
    cbxLimba->setObjectName("cbxLimba");
    cbxLimba->setMaxVisibleItems(50);
    cbxLimba->addItems(languages.Lines());
    connect(cbxLimba, &QComboBox::activated, this,
            [this] { emit LanguageChosen(cbxLimba->currentText()); });
    auto* language = new QGroupBox("Limbă");
    (new QVBoxLayout(language))->addWidget(cbxLimba);
    auto* btnSave = new QPushButton("Salvează / Reîmprospătează");
    btnSave->setObjectName("btnSave");
    connect(btnSave, &QPushButton::clicked, this, [this] {
        Attempt(this, [this] {
            FUsers->Refresh();
            FWorkstations->Refresh();
        });
    });
    lblVer = new QLabel;
    lblVer->setObjectName("lblVer");

    auto* side = new QWidget;
    side->setFixedWidth(360);
    auto* layout = new QVBoxLayout(side);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(gboxDateTarkon);
    layout->addWidget(language);
    layout->addWidget(btnSave);
    layout->addWidget(lblVer);
    layout->addStretch();
    return side;
}

QWidget* TSettingsPage::MakeWorkstations() {
    const auto kind = [this](int, const QString& number) { return KindOfReads(number); };
    const QStringList kinds{"0", "1", "2", "3", "4", "5"};
    FWorkstations->SetUpColumn = [=](TGridColumn& column) {
        column.EditButton = column.Is("Culoare") || IsLongText(column);
        if (column.Is("TipCitiri") || column.Is("TipCitiri2")) {
            column.PickList = kinds;
            column.ShownText = kind;
        }
    };
    TDBGrid& grid = FWorkstations->Grid();
    grid.OnDrawCell = [](QPainter& painter, const TGridCell& cell) {
        if (!cell.Column.Is("Culoare") || cell.Row.IsNull(cell.Field.Index()))
            return;
        DeseneazaTextCelula(painter, cell, {}); // no number, only the colour
        const int side = cell.Rectangle.height();
        painter.fillRect(QRect(cell.Rectangle.topLeft(), QSize(side, side)).adjusted(2, 2, -2, -2),
                         QColor(TCuloareDesen(TColor(cell.Row.AsInt64(cell.Field.Index())))));
    };
    grid.OnEditButtonClick = [this](const QString& fieldName) {
        Attempt(this, [&] { EditWorkstation(fieldName); });
    };

    dbcbxTipCitiri = new TZDDBComboBox;
    dbcbxTipCitiri->setObjectName("ZDDBComboBox1");
    dbcbxTipCitiri->addItems(kinds);
    dbcbxTipCitiri->SetExt_TraduceLocal(kind);
    dbmemoTexteDefect = new TDBMemo;
    dbmemoTexteDefect->setObjectName("dbmemoTexteDefect");
    dbmemoUtilizatoriPermisi = new TDBMemo;
    dbmemoUtilizatoriPermisi->setObjectName("dbmemoUtilizatoriPermisi");
    dbcbxTipCitiri->SetDataField(&FWorkstations->Query(), "TipCitiri");
    dbmemoTexteDefect->SetDataField(&FWorkstations->Query(), "TexteDefect");
    dbmemoUtilizatoriPermisi->SetDataField(&FWorkstations->Query(), "UtilizatoriPermisi");

    auto* details = new QWidget;
    details->setFixedWidth(260);
    auto* column = new QVBoxLayout(details);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(new QLabel("Tip citiri"));
    column->addWidget(dbcbxTipCitiri);
    column->addWidget(new QLabel("Texte defect"));
    column->addWidget(dbmemoTexteDefect, 1);
    column->addWidget(new QLabel("Utilizatori permiși"));
    column->addWidget(dbmemoUtilizatoriPermisi, 1);

    auto* page = new QWidget;
    auto* layout = new QHBoxLayout(page);
    layout->setContentsMargins(0, 8, 0, 0);
    layout->addWidget(FWorkstations, 1);
    layout->addWidget(details);
    return page;
}

QString TSettingsPage::KindOfReads(const QString& number) const {
    const QString* const kinds[] = {&FTexts.rsFerestre, &FTexts.rsRame, &FTexts.rsProfile,
                                    &FTexts.rsTermopane, &FTexts.rsAccesorii};
    const int kind = number.toInt();
    return kind >= 1 && kind <= int(std::size(kinds)) ? *kinds[kind - 1] : QString();
}

void TSettingsPage::OpenTables() {
    const TOVTarkonTableNames& names = FConnection.TblNames();
    FUsers->Open(names.Utilizatori, "ID", "UserName", UsersStatement(FConnection));
    FWorkstations->Open(names.Posturi, "Cod", "Cod");
}

void TSettingsPage::Post() {
    FUsers->Post();
    FWorkstations->Post();
}

void TSettingsPage::SaveLayout() {
    FUsers->SaveLayout();
    FWorkstations->SaveLayout();
}

void TSettingsPage::ShowLanguage(const QString& displayName) {
    cbxLimba->setCurrentIndex(std::max(cbxLimba->findText(displayName), 0));
    const QFileInfo program(QCoreApplication::applicationFilePath());
    lblVer->setText(FTexts.rsVersiune + ' ' +
                    QLocale().toString(program.lastModified(), QLocale::ShortFormat));
    FUsers->ShowTitles();
    FWorkstations->ShowTitles();
}

TServerAddress TSettingsPage::Address() const {
    return gboxDateTarkon->Address();
}

// Editing in dialogs

/// A badge is changed as a whole: its prefix and its password are stored together.
void TSettingsPage::EditUser(const QString& fieldName) {
    TQuery& users = FUsers->Query();
    if (users.IsEmpty())
        return;
    if (fieldName.startsWith("CampuriModifCentr", Qt::CaseInsensitive))
        return EditMemo(*FUsers, fieldName);
    FUsers->Post();
    const int id = users.FieldByName("ID").AsInteger();
    const auto store = [&](const TBadge& badge) {
        FConnection.SetBadge(id, badge.Prefix, badge.Password);
    };
    if (SchimbaParola(this, FTexts, users.FieldByName("UserName").AsString(),
                      users.FieldByName("PrefixLogin").AsString(), store))
        users.RefreshRecord();
}

void TSettingsPage::EditWorkstation(const QString& fieldName) {
    TQuery& workstations = FWorkstations->Query();
    if (workstations.IsEmpty())
        return;
    if (fieldName.compare("Culoare", Qt::CaseInsensitive) != 0)
        return EditMemo(*FWorkstations, fieldName);
    const QColor colour = QColorDialog::getColor(
        TCuloareDesen(TColor(workstations.FieldByName(fieldName).AsInteger())), this);
    if (colour.isValid())
        FWorkstations->Store(fieldName, colour.red() | colour.green() << 8 | colour.blue() << 16);
}

void TSettingsPage::EditMemo(TTableEditor& table, const QString& fieldName) {
    const std::optional<QString> text = EditeazaMemo(
        this, NumeCampTradus(fieldName), table.Query().FieldByName(fieldName).AsString());
    if (text)
        table.Store(fieldName, *text);
}
