#include "apps/monitor/settings_tab/settings_tab.h"

#include "apps/monitor/settings/monitor_settings.h"
#include "desktop/controls/base/look.h"
#include "desktop/controls/program/connection_box.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/view/tracking_view.h"

#include <QCheckBox>
#include <QComboBox>
#include <QCoreApplication>
#include <QFileInfo>
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QPlainTextEdit>
#include <QVBoxLayout>

namespace {

constexpr int BoxWidth = 400;

/// What can be set up for a kind of elements. Windows are always listed.
struct TKind {
    const char* Label;
    const char* Memo;
    const char* ListBox;
    bool TSetariMonitor::*IsListed;
    const char* WithoutMounted;
    const char* WithoutMountedBox;
    bool TSetariMonitor::*IsWithoutMounted;
};

/// In the order of TSetariMonitor::PosturiFinal.
const TKind Kinds[] = {
    {"Posturi afișate ca final pentru ferestre:", "MemoPosturiFinalFer", nullptr, nullptr, nullptr,
     nullptr, nullptr},
    {"Posturi afișate ca final pentru accesorii:", "MemoPosturiFinalAcc", "cbxAccVizibil",
     &TSetariMonitor::AccVizibil, "Exclude din listă accesoriile livrate pe fereastră",
     "cbxExAccLivratePeFer", &TSetariMonitor::ExAccLivratePeFer},
    {"Posturi afișate ca final pentru termopane:", "MemoPosturiFinalTerm", "cbxTermVizibil",
     &TSetariMonitor::TermVizibil, "Exclude din listă termopanele livrate pe fereastră",
     "cbxExTermLivratePeFer", &TSetariMonitor::ExTermLivratePeFer},
    {"Posturi afișate ca final pentru rame:", "MemoPosturiFinalRame", "cbxRameVizibil",
     &TSetariMonitor::RameVizibil, nullptr, nullptr, nullptr},
    {"Posturi afișate ca final pentru profile:", "MemoPosturiFinalPrUnic", "cbxPrUnicVizibil",
     &TSetariMonitor::PrUnicVizibil, nullptr, nullptr, nullptr},
};

QLabel* NewRemark(const QString& text = {}) {
    auto* label = new QLabel(text);
    label->setTextFormat(Qt::PlainText);
    label->setWordWrap(true);
    QPalette muted = label->palette();
    muted.setColor(QPalette::WindowText, Look().MutedText);
    label->setPalette(muted);
    return label;
}

} // namespace

TSettingsTab::TSettingsTab(TDataModuleTarkonClient& data, const TPosturiWatch& workstations,
                           TSetariMonitor& settings)
    : FData(data), FWorkstations(workstations), FSettings(settings),
      gboxDateTarkon(new TConnectionBox), cbxLimba(new QComboBox), lblVer(NewRemark()),
      FAllWorkstations(new QLabel) {
    gboxDateTarkon->SetAddress(data.OVConn().Address);
    cbxLimba->setObjectName("cbxLimba");
    cbxLimba->setMaxVisibleItems(50);
    cbxLimba->addItems(data.LimbiUnicodeV2().Lines());
    connect(cbxLimba, &QComboBox::activated, this,
            [this] { emit LanguageChosen(cbxLimba->currentText()); });
    auto* language = new QGroupBox("Limbă");
    (new QVBoxLayout(language))->addWidget(cbxLimba);
    lblVer->setObjectName("lblVer");

    auto* program = new QVBoxLayout;
    program->addWidget(gboxDateTarkon);
    program->addWidget(NewRemark("Modificările bazei de date se aplică la următoarea pornire."));
    program->addSpacing(8);
    program->addWidget(language);
    program->addWidget(lblVer);
    program->addStretch();
    for (QWidget* box : {static_cast<QWidget*>(gboxDateTarkon), static_cast<QWidget*>(language)})
        box->setFixedWidth(BoxWidth);
    auto* page = new QWidget;
    auto* layout = new QHBoxLayout(page);
    layout->setContentsMargins(16, 16, 16, 16);
    layout->setSpacing(16);
    layout->addLayout(program);
    auto* numbers = new QGroupBox("Numerele posturilor");
    numbers->setMinimumWidth(200);
    FAllWorkstations->setTextFormat(Qt::PlainText);
    (new QVBoxLayout(numbers))->addWidget(FAllWorkstations);
    layout->addWidget(MakeProgress(), 0, Qt::AlignTop);
    layout->addWidget(numbers, 0, Qt::AlignTop);
    layout->addStretch(1);
    setWidget(page);
    setWidgetResizable(true);
    setFrameShape(QFrame::NoFrame);
}

QWidget* TSettingsTab::MakeProgress() {
    auto* group = new QGroupBox("Oferte");
    auto* layout = new QGridLayout(group);
    layout->setSpacing(14);
    const auto addBox = [&](QVBoxLayout& column, const char* text, const char* name,
                            bool TSetariMonitor::*value) {
        if (!text)
            return;
        auto* box = new QCheckBox(text);
        box->setObjectName(name);
        box->setChecked(FSettings.*value);
        connect(box, &QCheckBox::toggled, this, [=, this](bool checked) {
            FSettings.*value = checked;
            emit OrdersChanged();
        });
        column.addWidget(box);
    };
    int row = 0;
    for (const TKind& kind : Kinds) {
        TStringList& workstations = FSettings.PosturiFinal[size_t(row)];
        auto* memo = new QPlainTextEdit(workstations.Lines().join('\n'));
        memo->setObjectName(kind.Memo);
        memo->setFixedSize(90, 6 * memo->fontMetrics().lineSpacing() + 12);
        memo->setTabChangesFocus(true);
        memo->setToolTip("Numărul unui post pe fiecare rând");
        connect(memo, &QPlainTextEdit::textChanged, this, [=, this, &workstations] {
            workstations.SetText(memo->toPlainText());
            ShowNames();
            emit OrdersChanged();
        });
        auto* choices = new QVBoxLayout;
        choices->setSpacing(4);
        choices->addWidget(new QLabel(kind.Label));
        FNames.push_back(NewRemark());
        FNames.back()->setFixedWidth(BoxWidth);
        choices->addWidget(FNames.back());
        addBox(*choices, kind.ListBox ? "Afișează lista" : nullptr, kind.ListBox, kind.IsListed);
        addBox(*choices, kind.WithoutMounted, kind.WithoutMountedBox, kind.IsWithoutMounted);
        choices->addStretch();
        layout->addLayout(choices, row, 0);
        layout->addWidget(memo, row, 1);
        ++row;
    }
    return group;
}

void TSettingsTab::showEvent(QShowEvent* event) {
    QScrollArea::showEvent(event);
    ShowNames();
}

/// What the numbers stand for. A line that is no workstation is seen to have no effect.
void TSettingsTab::ShowNames() {
    QStringList all;
    for (int i = 0; i <= FWorkstations.Posturi_High(); ++i)
        all.append(QString("%1 – %2")
                       .arg(FWorkstations.GetPost(i).Cod)
                       .arg(FWorkstations.GetPost(i).Denumire));
    FAllWorkstations->setText(all.join('\n'));
    FAllWorkstations->parentWidget()->setVisible(!all.isEmpty());
    for (size_t kind = 0; kind < FNames.size(); ++kind) {
        TStringList numbers;
        TVistelBaza::SeteazaListaCampuriFinaleDinMemo(numbers, FSettings.PosturiFinal[kind]);
        QStringList names;
        for (const QString& number : numbers) {
            const TPostWatch& post = FWorkstations.PostNr(number.toInt());
            names.append(post.Cod > 0 ? post.Denumire : number);
        }
        FNames[kind]->setText(names.isEmpty() ? "–" : names.join(", "));
    }
}

void TSettingsTab::ShowLanguage() {
    const TOVTrsEngineV2& texts = FData.TrsEngV2();
    cbxLimba->setCurrentIndex(std::max(cbxLimba->findText(texts.LangUnicodeName()), 0));
    const QFileInfo program(QCoreApplication::applicationFilePath());
    lblVer->setText(FData.TS().rsVersiune + ' ' +
                    QLocale().toString(program.lastModified(), QLocale::ShortFormat));
}

void TSettingsTab::SaveAddress() {
    FData.OVConn().Address = gboxDateTarkon->Address();
    FData.OVConn().SaveSettings(TSettingsScope::User);
}
