#include "apps/workstation/main_window/settings_panel.h"

#include "apps/workstation/dialogs/dialogs.h"
#include "apps/workstation/documents/page_texts.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/base/look.h"
#include "desktop/controls/grid/grid.h"
#include "desktop/controls/inputs/combo_box.h"
#include "desktop/controls/inputs/number_field.h"
#include "desktop/controls/program/connection_box.h"
#include "foundation/data/packets.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/translation_engine.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/schema/tables.h"

#include <QButtonGroup>
#include <QCheckBox>
#include <QCoreApplication>
#include <QFileDialog>
#include <QFileInfo>
#include <QFormLayout>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QPrinterInfo>
#include <QPushButton>
#include <QRadioButton>
#include <QRegularExpressionValidator>
#include <QScrollArea>
#include <QSerialPortInfo>

namespace {

QStringList SerialPorts() {
    QStringList names;
    for (const QSerialPortInfo& port : QSerialPortInfo::availablePorts())
        names.append(port.portName());
    return names;
}

/// A field with a button that finds its value.
QHBoxLayout* WithButton(QLineEdit* field, const std::function<QString(const QString&)>& choose) {
    auto* button = new QPushButton("…");
    button->setFixedWidth(button->sizeHint().height());
    QObject::connect(button, &QPushButton::clicked, field, [=] {
        if (const QString chosen = choose(field->text()); !chosen.isEmpty())
            field->setText(chosen);
    });
    auto* layout = new QHBoxLayout;
    layout->addWidget(field, 1);
    layout->addWidget(button);
    return layout;
}

QFormLayout* AddForm(QVBoxLayout* layout) {
    auto* form = new QFormLayout;
    form->setRowWrapPolicy(QFormLayout::WrapLongRows);
    form->setFieldGrowthPolicy(QFormLayout::AllNonFixedFieldsGrow);
    layout->addLayout(form);
    return form;
}

/// What belongs to the option above it.
QVBoxLayout* AddIndented(QVBoxLayout* layout) {
    auto* part = new QVBoxLayout;
    part->setContentsMargins(30, 0, 0, 6);
    layout->addLayout(part);
    return part;
}

} // namespace

TSettingsPanel::TSettingsPanel(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : FData(data), FSettings(settings) {
    setFrameStyle(QFrame::Panel | QFrame::Raised);
    setLineWidth(2);
    QPalette colours; // stands out from the windows that it covers
    colours.setColor(QPalette::Window, QColor(192, 220, 192));
    setPalette(colours);
    setAutoFillBackground(true);
    auto* area = new QScrollArea;
    auto* groups = new QWidget;
    auto* columns = new QHBoxLayout(groups);
    QVBoxLayout* column[2];
    for (QVBoxLayout*& one : column) {
        one = new QVBoxLayout;
        columns->addLayout(one, 1);
    }
    AddConnection(column[0]);
    AddProgram(column[0]);
    AddReader(column[0]);
    AddCounter(column[0]);
    AddLabels(column[0]);
    AddWorkstation(column[1]);
    AddWindows(column[1]);
    AddPageTexts(column[1]);
    for (QVBoxLayout* one : column)
        one->addStretch();
    // Labels stand level with fields of any height.
    for (const QFormLayout* form : groups->findChildren<QFormLayout*>()) {
        for (int i = 0; i < form->rowCount(); ++i) {
            QLayoutItem* label = form->itemAt(i, QFormLayout::LabelRole);
            if (label && label->widget())
                label->widget()->setMinimumHeight(Look().ControlHeight);
        }
    }
    area->setWidget(groups);
    area->setWidgetResizable(true);
    area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    area->setFrameShape(NoFrame);

    const QFileInfo program(QCoreApplication::applicationFilePath());
    auto* lblVer = new QLabel(QLocale().toString(program.lastModified(), QLocale::ShortFormat));
    auto* save = new QPushButton("Salvează și închide");
    save->setObjectName("btnSalveazaSiInchide");
    connect(save, &QPushButton::clicked, this, &TSettingsPanel::SaveClicked);
    auto* bar = new QHBoxLayout;
    bar->addWidget(new QLabel("Versiune"));
    bar->addWidget(lblVer, 1);
    bar->addWidget(save);
    auto* layout = new QVBoxLayout(this);
    layout->addWidget(area, 1);
    layout->addLayout(bar);
}

void TSettingsPanel::ShowSettings() {
    FConnection->SetAddress(FData.OVConn().Address);
    FStartDelay = FData.OVConn().Address.IntarzierePornire;
    for (const auto& show : FShow)
        show();
}

void TSettingsPanel::TakeSettings() {
    for (const auto& take : FTake)
        take();
}

TServerAddress TSettingsPanel::Address() const {
    TServerAddress address = FConnection->Address();
    address.IntarzierePornire = FStartDelay;
    return address;
}

// Controls

QVBoxLayout* TSettingsPanel::AddGroup(QVBoxLayout* column, const char* title) {
    auto* group = new QGroupBox(title);
    column->addWidget(group);
    return new QVBoxLayout(group);
}

void TSettingsPanel::Bind(std::function<void()> show, std::function<void()> take) {
    FShow.push_back(std::move(show));
    FTake.push_back(std::move(take));
}

QLineEdit* TSettingsPanel::Text(QString& value, int maxLength) {
    auto* field = new QLineEdit;
    if (maxLength > 0)
        field->setMaxLength(maxLength);
    Bind([=, &value] { field->setText(value); }, [=, &value] { value = field->text(); });
    return field;
}

QSpinBox* TSettingsPanel::Number(int& value, int highest) {
    auto* field = new TNumberField;
    field->setRange(0, highest);
    Bind([=, &value] { field->setValue(value); }, [=, &value] { value = field->value(); });
    return field;
}

QCheckBox* TSettingsPanel::Check(const char* text, bool& value) {
    auto* box = new QCheckBox(text);
    Bind([=, &value] { box->setChecked(value); }, [=, &value] { value = box->isChecked(); });
    return box;
}

QButtonGroup* TSettingsPanel::Radios(QVBoxLayout* layout, const QStringList& texts, int& value) {
    auto* group = new QButtonGroup(this);
    for (int i = 0; i < texts.size(); ++i) {
        auto* button = new QRadioButton(texts[i]);
        group->addButton(button, i);
        layout->addWidget(button);
    }
    const auto show = [=, &value] {
        if (QAbstractButton* button = group->button(value))
            button->setChecked(true);
    };
    Bind(show, [=, &value] { value = group->checkedId() < 0 ? value : group->checkedId(); });
    return group;
}

QComboBox* TSettingsPanel::Choice(const QStringList& items, QString& value) {
    auto* box = new TZDComboBox;
    box->SetExt_TraduceLocal(
        [](int, const QString& item) { return item == TipTastatura ? Tradus(item) : item; });
    const auto show = [=, &value] {
        box->clear();
        box->addItems(items);
        if (!value.isEmpty() && box->findText(value) < 0)
            box->addItem(value);
        box->setCurrentIndex(std::max(box->findText(value), 0));
    };
    Bind(show, [=, &value] {
        if (box->currentIndex() > 0 || !value.isEmpty()) // the first one stands for none, too
            value = box->currentText();
    });
    return box;
}

QPlainTextEdit* TSettingsPanel::Lines(TStringList& value) {
    auto* memo = new QPlainTextEdit;
    memo->setFixedHeight(7 * memo->fontMetrics().lineSpacing());
    const auto text = [](const TStringList& lines) { return lines.Lines().join('\n'); };
    Bind([=, &value] { memo->setPlainText(text(value)); },
         [=, &value] {
             if (memo->toPlainText() != text(value))
                 value.SetText(memo->toPlainText());
         });
    return memo;
}

QCheckBox* TSettingsPanel::Window(TDeskWindow window, const char* text) {
    QCheckBox* box = Check(text, FSettings.IsOpen[size_t(window)]);
    box->setObjectName(DeskWindows[size_t(window)].Setting);
    connect(box, &QCheckBox::toggled, this, [=, this](bool open) {
        if (isVisible())
            emit WindowToggled(window, open);
    });
    return box;
}

// Groups

void TSettingsPanel::AddConnection(QVBoxLayout* column) {
    FConnection = new TConnectionBox;
    column->addWidget(FConnection);
    auto* delay = new QHBoxLayout;
    delay->addWidget(Number(FStartDelay, 100), 1);
    delay->addWidget(new QLabel("Secunde"));
    AddGroup(column, "Întârziere la conectare")->addLayout(delay);
}

void TSettingsPanel::AddProgram(QVBoxLayout* column) {
    auto* languages = new TZDComboBox;
    languages->setObjectName("cbxLimba");
    languages->setMaxVisibleItems(50);
    Bind(
        [=, this] {
            languages->clear();
            languages->addItems(FData.LimbiUnicodeV2().Lines());
            languages->setCurrentIndex(
                std::max(languages->findText(FData.TrsEngV2().LangUnicodeName()), 0));
        },
        [] {});
    connect(languages, &QComboBox::activated, this,
            [=, this] { emit LanguageChosen(languages->currentText()); });
    AddGroup(column, "Limbă")->addWidget(languages);

    QVBoxLayout* tracking = AddGroup(column, "Urmărire");
    QFormLayout* lists = AddForm(tracking);
    lists->addRow("Posturi afișate ca final pentru ferestre:", Lines(FData.MemoPosturiFinalFer));
    lists->addRow("Posturi afișate ca final pentru accesorii:", Lines(FData.MemoPosturiFinalAcc));
}

void TSettingsPanel::AddReader(QVBoxLayout* column) {
    QVBoxLayout* layout = AddGroup(column, "Dispozitiv citire");
    layout->addWidget(Choice(QStringList{TipTastatura} + SerialPorts(), FSettings.ReaderPort));
    layout->addWidget(new QLabel("Fișier de sunet la înregistrarea citirii:"));
    layout->addLayout(WithButton(Text(FSettings.FisierSunetOK), [this](const QString& current) {
        return QFileDialog::getOpenFileName(
            this, Tradus("Fișier de sunet la înregistrarea citirii:"), current);
    }));
    layout->addWidget(new QLabel("Cale salvare fișier Barcode.txt la fiecare citire"));
    layout->addLayout(
        WithButton(Text(FSettings.CaleFisierBarcodeTXT),
                   [this](const QString& current) { return ChooseFolder(this, current); }));
    layout->addWidget(
        Check("Permite conectarea simultan a doi utilizatori", FSettings.DoiUtilizatoriSimultan));
}

void TSettingsPanel::AddCounter(QVBoxLayout* column) {
    QVBoxLayout* layout = AddGroup(column, "Afișare contor Citiri");
    layout->addWidget(Check("Verifică și citirea secundară (utilizatorul 2)",
                            FSettings.VerificaSiPostSecundarLaContorCitiri));
    cbxVerifPerStatieLaContorCitiri =
        Check("Verifică per stație (nu per utilizator)", FSettings.VerificaPerStatieLaContorCitiri);
    layout->addWidget(cbxVerifPerStatieLaContorCitiri);
    layout->addWidget(new QLabel("Contorizare"));
    Radios(AddIndented(layout), {"Număr de citiri", "Ore de manoperă", "Preț manoperă"},
           FSettings.VerificaContorCitiri_TipTotal);
    auto* factor = new QLineEdit;
    factor->setObjectName("edtCoefMulAfisCitiri");
    factor->setValidator(
        new QRegularExpressionValidator(QRegularExpression("[0-9]+[.,]?[0-9]*"), factor));
    Bind(
        [=, this] {
            factor->setText(RealInTextCuSeparator(FSettings.CoefMulAfisCitiri,
                                                  QLocale().decimalPoint().front()));
        },
        [=, this] { FSettings.CoefMulAfisCitiri = TextInRealDef(factor->text(), 1); });
    AddForm(layout)->addRow("Coeficient de multiplicare:", factor);
}

void TSettingsPanel::AddWorkstation(QVBoxLayout* column) {
    QFormLayout* form = AddForm(AddGroup(column, "Post de lucru"));
    auto* number = new TNumberField;
    number->setRange(0, NrMaximPosturi);
    number->setSpecialValueText("-");
    Bind([=, this] { number->setValue(FData.NrPost()); },
         [=, this] { FData.SetNrPost(number->value()); });
    form->addRow("Nr. post de lucru", number);
    auto* station = new QLineEdit;
    station->setMaxLength(20);
    Bind([=, this] { station->setText(FData.NumeStatie()); },
         [=, this] { FData.SetNumeStatie(station->text()); });
    form->addRow("Cod stație", station);
    auto* location = new QLineEdit;
    location->setMaxLength(std::max(11, int(FData.Locatie().size()))); // a computer's name stays
    Bind([=, this] { location->setText(FData.Locatie()); },
         [=, this] { FData.SetLocatie(location->text()); });
    form->addRow("Locație", location);
}

void TSettingsPanel::AddWindows(QVBoxLayout* column) {
    using enum TDeskWindow;
    QVBoxLayout* layout = AddGroup(column, "Ferestre");
    layout->addWidget(Window(Document, "Document"));
    QVBoxLayout* printing = AddIndented(layout);
    QFormLayout* printers = AddForm(printing);
    const QStringList names = QStringList{""} + QPrinterInfo::availablePrinterNames();
    for (size_t i = 0; i < FSettings.PrinterDoc.size(); ++i)
        printers->addRow(QString("Doc%1").arg(i + 1), Choice(names, FSettings.PrinterDoc[i]));
    auto* automatic = new TZDComboBox;
    automatic->addItems({"", "1", "2", "3"});
    Bind([=, this] { automatic->setCurrentIndex(FSettings.PrintDocXAuto); },
         [=, this] { FSettings.PrintDocXAuto = automatic->currentIndex(); });
    AddForm(printing)->addRow("Document tipărit automat la înregistrarea citirii", automatic);

    layout->addWidget(Window(Imagine1, "Imaginea principală"));
    layout->addWidget(Window(Imagine2, "Imaginea doi"));
    layout->addWidget(Window(Tabel, "Tabel"));
    const auto addPair = [&](const QStringList& texts, std::function<bool()> isSecond,
                             std::function<void(bool)> choose) {
        auto* group = new QButtonGroup(this);
        QVBoxLayout* part = AddIndented(layout);
        for (int i = 0; i < 2; ++i) {
            auto* button = new QRadioButton(texts[i]);
            group->addButton(button, i);
            part->addWidget(button);
        }
        Bind([=] { group->button(isSecond())->setChecked(true); },
             [=] { choose(group->checkedId() == 1); });
    };
    addPair(
        {"Tabel din câmpuri cu tabele", "Tabel cu termopane ale ferestrei"},
        [this] { return FSettings.Tabel_TermFer; },
        [this](bool glass) {
            FSettings.Tabel_Camp = !glass;
            FSettings.Tabel_TermFer = glass;
        });
    layout->addWidget(Window(Tabel3Acc, "Tabel 3 accesorii fereastră"));
    layout->addWidget(Window(TabelBuffer, "Tabel Buffer"));
    QFormLayout* buffer = AddForm(AddIndented(layout));
    buffer->addRow("Număr post", Number(FSettings.Buffer_NrPost, NrMaximPosturi));
    buffer->addRow("Stație", this->Text(FSettings.Buffer_Statie, 20));
    layout->addWidget(Window(TDeskWindow::Text, "Căsuță text"));
    layout->addWidget(Window(ModifText20, "Modificarea textului 20"));
    AddForm(AddIndented(layout))->addRow("Prefix", this->Text(FSettings.PrefixText20, 11));
    layout->addWidget(Window(FerRamase, "Ferestre rămase (nescanate)"));
    layout->addWidget(Window(Urmarire, "Urmărire"));
    layout->addWidget(Window(Centralizator, "Centralizator"));
    addPair(
        {"Comenzi", "Cicluri producție"}, [this] { return !FSettings.CentrComenzi; },
        [this](bool cycles) { FSettings.CentrComenzi = !cycles; });
    QCheckBox* counter = Window(ContorCitiri, "Tabel contor citiri pe toate posturile");
    layout->addWidget(counter);
    layout->addWidget(Window(WndCode, "Asociere cod per fereastră (NFC sau altele)"));

    // Reads of a station aren't counted by workstation.
    const auto allow = [=, this] {
        const bool isPerStation = cbxVerifPerStatieLaContorCitiri->isChecked();
        counter->setEnabled(!isPerStation);
        if (isPerStation)
            counter->setChecked(false);
    };
    connect(cbxVerifPerStatieLaContorCitiri, &QCheckBox::toggled, counter, allow);
    Bind(allow, [] {});
}

void TSettingsPanel::AddPageTexts(QVBoxLayout* column) {
    QVBoxLayout* layout = AddGroup(column, "Texte suplimentare pe etichetele din documente");
    auto* grid = new TDBGrid;
    grid->setObjectName("dbgTexteSup");
    grid->SetReadOnly(false);
    grid->SetDataSet(&cdsTexteSup);
    grid->setMinimumHeight(200);
    layout->addWidget(grid);
    auto* bar = new QHBoxLayout;
    layout->addLayout(bar);
    const auto add = [&](const char* text, const std::function<void()>& change) {
        auto* button = new QPushButton(text);
        bar->addWidget(button);
        connect(button, &QPushButton::clicked, this, [=, this] { Attempt(this, change); });
    };
    add("Adaugă un rând", [this] { cdsTexteSup.Append(); });
    add("Șterge rândul", [this] {
        if (!cdsTexteSup.IsEmpty())
            cdsTexteSup.Delete();
    });
    bar->addStretch();
    const auto show = [=, this] {
        OpenTexteSup(cdsTexteSup, FSettings.TexteSup);
        grid->SetColumns({{"NrDoc", Tradus("Document"), 95},
                          {.FieldName = "Variabila",
                           .Title = Tradus("Text"),
                           .Width = 120,
                           .PickList = {"date", "time"}},
                          {"X", {}, 70},
                          {"Y", {}, 70},
                          {"FontSize", Tradus("Mărime litere"), 125}});
        FShownTexteSup = CDSInHex(cdsTexteSup);
    };
    const auto take = [this] {
        if (cdsTexteSup.IsEditing())
            cdsTexteSup.Post();
        if (const QString hex = CDSInHex(cdsTexteSup); hex != FShownTexteSup)
            FSettings.TexteSup = hex;
    };
    Bind(show, take);
}

void TSettingsPanel::AddLabels(QVBoxLayout* column) {
    QVBoxLayout* layout = AddGroup(column, "Tipărire etichetă în mod automat");
    layout->addWidget(new QLabel("Machetă etichetă"));
    Radios(AddIndented(layout),
           {"Nici o etichetă", "Etichetă text 1", "Etichetă text 2", "Etichetă text 3"},
           FSettings.LabelTemplate);
    layout->addWidget(new QLabel("Mod tipărire"));
    QVBoxLayout* mode = AddIndented(layout);
    auto* onPort = new QRadioButton("Direct pe portul");
    auto* asText = new QRadioButton("Text simplu la imprimanta implicită");
    QComboBox* port =
        Choice(QStringList{""} + QPrinterInfo::availablePrinterNames() + SerialPorts(),
               FSettings.LabelPort);
    port->setToolTip("Imprimantele pe USB sunt primele în listă");
    for (QWidget* widget : {static_cast<QWidget*>(onPort), static_cast<QWidget*>(port),
                            static_cast<QWidget*>(asText)})
        mode->addWidget(widget);
    connect(asText, &QRadioButton::clicked, port, [port] { port->setCurrentIndex(0); });
    Bind([=, this] { (FSettings.EticImprImplicita ? asText : onPort)->setChecked(true); },
         [=, this] { FSettings.EticImprImplicita = asText->isChecked(); });
}
