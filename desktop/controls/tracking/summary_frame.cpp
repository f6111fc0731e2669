#include "desktop/controls/tracking/summary_frame.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/filter/grid_filter.h"
#include "desktop/controls/layouts/layouts.h"
#include "platform/settings/ini_file.h"

#include <QSplitter>
#include <QTimer>
#include <QVBoxLayout>

namespace {

constexpr char Section[] = R"(\Software\Norvend\Tallox 5.0)";

} // namespace

struct TFrameCentr::TParts {
    TParts(TOVConnection& connection, TTipCentralizator kind) : Centralizator(connection, kind) {}

    TCentralizator Centralizator;
    QString LayoutFile;
    QSplitter* Splitter = nullptr;
    TDBGridFilter* Lista = nullptr;
    TDBGrid* Linii = nullptr;

    QString SplitterKey() const { return Lista->objectName() + "Splitter"; }
};

TFrameCentr::TFrameCentr(TOVConnection& connection, TTipCentralizator kind,
                         const QString& layoutFile, QWidget* parent)
    : QWidget(parent), FParts(std::make_unique<TParts>(connection, kind)) {
    TParts& parts = *FParts;
    parts.LayoutFile = layoutFile;
    parts.Splitter = new QSplitter(Qt::Vertical);
    parts.Lista = new TDBGridFilter;
    parts.Linii = new TDBGrid;
    // Both kinds may share a file.
    const QString suffix = kind == TTipCentralizator::Comezi ? "Comenzi" : "Cicluri";
    parts.Lista->setObjectName("dbgfListaCentr" + suffix);
    parts.Lista->DBGrid().setObjectName(parts.Lista->objectName() + "DBGrid");
    parts.Linii->setObjectName("dbgCentr" + suffix);
    parts.Lista->SetCDS(&parts.Centralizator.uqListaCentr());
    parts.Lista->EnableEditing();
    parts.Linii->SetDataSet(&parts.Centralizator.uqCentr());
    parts.Linii->SetReadOnly(false);

    parts.Splitter->addWidget(parts.Lista);
    parts.Splitter->addWidget(parts.Linii);
    parts.Splitter->setStretchFactor(0, 1);
    parts.Splitter->setStretchFactor(1, 2);
    parts.Splitter->setChildrenCollapsible(false);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(parts.Splitter);

    auto* timer = new QTimer(this);
    timer->start(TCentralizator::IntervalRecalculare);
    connect(timer, &QTimer::timeout, this, [this] {
        TCentralizator& centralizator = FParts->Centralizator;
        if (isVisible() && centralizator.uqListaCentr().Active())
            Attempt(this, [&] { centralizator.RefreshSauRecalculeazaCentralizator(); });
    });
}

TFrameCentr::~TFrameCentr() = default;

void TFrameCentr::InitAndOpenListaCentr() {
    TParts& parts = *FParts;
    parts.Centralizator.Open();
    parts.Lista->Open();
    RefaceSetariDBGridFilter(*parts.Lista, Section, parts.LayoutFile);
    RefaceSetariDBGrid(*parts.Linii, Section, parts.LayoutFile);
    const TMemIniFile ini = CreeazaIniCuReincercare(parts.LayoutFile);
    parts.Splitter->restoreState(ini.ReadBinary(Section, parts.SplitterKey()));
}

void TFrameCentr::SaveSettings() {
    TParts& parts = *FParts;
    SalveazaSetariDBGridFilter(*parts.Lista, Section, parts.LayoutFile);
    SalveazaSetariDbGrid(*parts.Linii, Section, parts.LayoutFile);
    TMemIniFile ini = CreeazaIniCuReincercare(parts.LayoutFile);
    ini.WriteBinary(Section, parts.SplitterKey(), parts.Splitter->saveState());
    ini.UpdateFile();
}

TCentralizator& TFrameCentr::Centralizator() const {
    return FParts->Centralizator;
}

TDBGridFilter& TFrameCentr::dbgfListaCentr() const {
    return *FParts->Lista;
}

TDBGrid& TFrameCentr::dbgCentr() const {
    return *FParts->Linii;
}
