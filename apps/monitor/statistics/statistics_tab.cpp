#include "apps/monitor/statistics/statistics_tab.h"

#include "apps/monitor/grids/layout_files.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/export/export.h"
#include "desktop/controls/inputs/date_edit.h"
#include "desktop/controls/layouts/layouts.h"
#include "desktop/controls/tableview/table_view.h"
#include "foundation/translation/messages.h"
#include "tracking/client-core/view/tracking_view.h"
#include "tracking/schema/tables.h"

#include <QAction>
#include <QButtonGroup>
#include <QCheckBox>
#include <QLabel>
#include <QPushButton>
#include <QRadioButton>
#include <QRegularExpression>
#include <QVBoxLayout>

namespace {

constexpr char LayoutSection[] = "Main";

/// What the tab is called, in Romanian.
const char* NameOf(TTipCitiri kind) {
    constexpr const char* names[] = {"", "Ferestre", "Rame", "Profile", "Termopane", "Accesorii"};
    return names[size_t(kind)];
}

/// Dates and names of workstations may hold what file names can't.
QString FileNameOf(QString text) {
    static const QRegularExpression forbidden(R"([\\/:*?"<>|\x00-\x1f])");
    return text.replace(forbidden, ".");
}

} // namespace

TStatisticsTab::TStatisticsTab(TOVConnection& connection, TVistelBaza& view, TTipCitiri kind,
                               const QString& suffix)
    : FView(view), FKind(kind), FTotals(connection, view.Posturi, kind),
      dtpInceput(new TDateEdit(true)), dtpSfarsit(new TDateEdit(true)),
      FTipTotal(new QButtonGroup(this)), cxgCitite(new TTableView) {
    const QString name = "cxg" + suffix + "Citite";
    cxgCitite->setObjectName(name);
    FTotals.Randuri.SetName(name); // the choice of exported columns is kept under this name
    TViewOptions options;
    options.GroupByBox = false;
    cxgCitite->SetOptions(options);
    cxgCitite->SetDataSet(&FTotals.Randuri);

    const auto addAction = [this](const char* text, const std::function<void()>& action) {
        auto* item = new QAction(text, cxgCitite);
        connect(item, &QAction::triggered, this, [=, this] { Attempt(this, action); });
        cxgCitite->addAction(item);
    };
    addAction("Exportă în format Excel", [this] { ExportaDataSetInExcel(this, FTotals.Randuri); });
    addAction("Exportă în format Excel detaliat per post", [this] { ExportaDetaliatPerPost(); });

    auto* layout = new QVBoxLayout(this);
    layout->addWidget(MakeChoices(suffix));
    layout->addWidget(cxgCitite, 1);
}

TStatisticsTab::~TStatisticsTab() = default;

QWidget* TStatisticsTab::MakeChoices(const QString& suffix) {
    const QDateTime today = QDate::currentDate().startOfDay();
    dtpInceput->setObjectName("dtpInceput" + suffix);
    dtpSfarsit->setObjectName("dtpSfarsit" + suffix);
    for (TDateEdit* date : {dtpInceput, dtpSfarsit})
        date->setFixedWidth(date->sizeHint().width());
    dtpInceput->SetValue(today);
    dtpSfarsit->SetValue(today);
    connect(dtpInceput, &QLineEdit::editingFinished, this,
            [this] { KeepInOneYear(*dtpInceput, *dtpSfarsit); });
    connect(dtpSfarsit, &QLineEdit::editingFinished, this,
            [this] { KeepInOneYear(*dtpSfarsit, *dtpInceput); });
    auto* refresh = new QPushButton("Reîmprospătare");
    refresh->setObjectName("btnRefresh" + suffix + "Citite");
    connect(refresh, &QPushButton::clicked, this, [this] { Attempt(this, [this] { Refresh(); }); });

    auto* choices = new QWidget;
    auto* rows = new QVBoxLayout(choices);
    rows->setContentsMargins({});
    auto* period = new QHBoxLayout;
    auto* counting = new QHBoxLayout;
    rows->addLayout(period);
    rows->addLayout(counting);
    period->addWidget(new QLabel("Perioada:"));
    period->addWidget(dtpInceput);
    period->addWidget(new QLabel("–"));
    period->addWidget(dtpSfarsit);
    if (FKind == TTipCitiri::Ferestre) {
        edtTaraLivrare = new QLineEdit;
        edtTaraLivrare->setObjectName("edtTaraLivrareFer");
        edtTaraLivrare->setFixedWidth(140);
        period->addSpacing(20);
        period->addWidget(new QLabel("Țară livrare:"));
        period->addWidget(edtTaraLivrare);
    }
    period->addSpacing(20);
    period->addWidget(refresh);
    period->addStretch();

    counting->addWidget(new QLabel("Contorizare:"));
    const std::pair<const char*, const char*> totals[] = {
        {"Număr de citiri", "rbtnNrCitiri"},
        {"Ore de manoperă", "rbtnTotalOreManopera"},
        {"Preț manoperă", "rbtnPretManopera"}};
    for (const auto& [text, name] : totals) {
        auto* button = new QRadioButton(text);
        button->setObjectName(name + suffix);
        FTipTotal->addButton(button, int(FTipTotal->buttons().size()));
        counting->addWidget(button);
    }
    FTipTotal->button(0)->setChecked(true);
    cbxVerificaSiPostSec = new QCheckBox("Verifică și utilizator secundar");
    cbxVerificaSiPostSec->setObjectName("cbxVerificaSiPostSec" + suffix);
    counting->addSpacing(20);
    counting->addWidget(cbxVerificaSiPostSec);
    counting->addStretch();
    return choices;
}

/// The reads of one year are counted at a time.
void TStatisticsTab::KeepInOneYear(const TDateEdit& changed, TDateEdit& other) {
    Attempt(this, [&] {
        const QDateTime value = changed.Value(), current = other.Value();
        if (!value.isValid() || !current.isValid() || value.date().year() == current.date().year())
            return;
        const QDate moved(value.date().year(), current.date().month(), current.date().day());
        if (!moved.isValid()) // 29 February
            throw EConvertError(FormatText(Tradus("„%s” nu este o dată"),
                                           {QString("29.02.%1").arg(value.date().year())}));
        other.SetValue(QDateTime(moved, current.time()));
    });
}

void TStatisticsTab::FirstShow() {
    if (std::exchange(FWasShown, true))
        return;
    FView.Posturi.RefaceListaPosturi();
    ShowWorkstations();
    RefaceSetariCxGrid(*cxgCitite, LayoutSection, FisierAspectStatistici);
    for (int post = 1; post <= NrMaximPosturi; ++post) {
        const QString field = QString("Post%1").arg(post);
        TColumnView column = cxgCitite->ColumnView(field);
        column.Footer = TSummaryKind::Sum;
        cxgCitite->SetColumnView(field, column);
    }
}

/// Columns without a workstation that is counted here would always be empty.
void TStatisticsTab::ShowWorkstations() {
    std::vector<TGridColumn> columns = cxgCitite->Columns();
    for (TGridColumn& column : columns) {
        if (column.Is("User"))
            continue;
        const TPostWatch& post = FView.PostNr(column.FieldName.mid(4).toInt());
        FTotals.Randuri.FieldByName(column.FieldName).SetDisplayLabel(post.Denumire);
        column.Visible = FTotals.SeContorizeaza(post);
    }
    cxgCitite->SetColumns(std::move(columns));
}

void TStatisticsTab::Refresh() {
    TAlegereCitiri choice;
    choice.Inceput = dtpInceput->Value();
    choice.Sfarsit = dtpSfarsit->Value();
    if (!choice.Inceput.isValid() || !choice.Sfarsit.isValid())
        throw EConvertError(FormatText(Tradus("„%s” nu este o dată"), {{}}));
    if (edtTaraLivrare)
        choice.TaraLivrare = edtTaraLivrare->text().trimmed();
    choice.TipTotal = TTipTotalCitiri(FTipTotal->checkedId());
    choice.VerificaSiPostSecundar = cbxVerificaSiPostSec->isChecked();
    FTotals.Refresh(choice);
    ShowWorkstations();
    SaveLayout();
    const auto text = [](const QDateTime& time) {
        return QLocale().toString(time, QLocale::ShortFormat);
    };
    FView.PerioadaSiSursaCitiriInUqTemp =
        text(choice.Inceput) + '-' + text(choice.Sfarsit) + '-' + Tradus(NameOf(FKind));
}

void TStatisticsTab::SaveLayout() {
    if (FWasShown)
        SalveazaSetariCxGrid(*cxgCitite, LayoutSection, FisierAspectStatistici);
}

void TStatisticsTab::ExportaDetaliatPerPost() {
    FTotals.ForEachDetail([this](const QString& post, TQuery& details) {
        details.SetName("DetaliiCitiri");
        ExportaDataSetInExcel(this, details,
                              FileNameOf(FView.PerioadaSiSursaCitiriInUqTemp + '-' + post));
    });
}
