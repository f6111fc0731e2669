#include "apps/monitor/settings_tab/settings_tab.h"

#include "apps/monitor/settings/monitor_settings.h"
#include "desktop/controls/program/connection_box.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "tracking/client-core/reading/data_module.h"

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

constexpr int BoxWidth = 420;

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

} // namespace

TSettingsTab::TSettingsTab(TDataModuleTarkonClient& data, TSetariMonitor& settings)
    : FData(data), FSettings(settings), gboxDateTarkon(new TConnectionBox), cbxLimba(new QComboBox),
      lblVer(new QLabel) {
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
    program->addWidget(language);
    program->addWidget(lblVer);
    program->addStretch();
    for (QWidget* box : {static_cast<QWidget*>(gboxDateTarkon), static_cast<QWidget*>(language)})
        box->setFixedWidth(BoxWidth);
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(16, 16, 16, 16);
    layout->setSpacing(16);
    layout->addLayout(program);
    auto* progress = new QVBoxLayout;
    progress->addWidget(MakeProgress());
    progress->addStretch();
    layout->addLayout(progress);
    layout->addStretch();
}

QWidget* TSettingsTab::MakeProgress() {
    auto* group = new QGroupBox("Oferte");
    auto* layout = new QGridLayout(group);
    layout->setHorizontalSpacing(16);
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
        memo->setFixedSize(120, 5 * memo->fontMetrics().lineSpacing() + 10);
        connect(memo, &QPlainTextEdit::textChanged, this, [=, this, &workstations] {
            workstations.SetText(memo->toPlainText());
            emit OrdersChanged();
        });
        auto* choices = new QVBoxLayout;
        choices->addWidget(new QLabel(kind.Label));
        addBox(*choices, kind.ListBox ? "Afișează lista" : nullptr, kind.ListBox, kind.IsListed);
        addBox(*choices, kind.WithoutMounted, kind.WithoutMountedBox, kind.IsWithoutMounted);
        choices->addStretch();
        layout->addLayout(choices, row, 0);
        layout->addWidget(memo, row, 1);
        ++row;
    }
    return group;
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
