#include "apps/monitor/orders/element_pages.h"

#include "apps/monitor/orders/element_grid.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "tracking/client-core/view/tracking_view.h"

#include <QCheckBox>
#include <QHBoxLayout>
#include <QPushButton>

TElementPages::TElementPages(TVistelBaza& view, QWidget* parent) : QTabWidget(parent), FView(view) {
    setDocumentMode(true);
    const auto add = [this](TDataSet& elements, TTipCitiri kind, const char* name,
                            const char* title) {
        auto* grid = new TElementGrid(FView, elements, kind, name);
        FGrids.push_back(grid);
        auto* page = new QWidget;
        auto* layout = new QHBoxLayout(page);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(grid, 1);
        AdaugaPagina(*this, page, title);
        return layout;
    };
    QLayout* accessories =
        add(view.dsAccesorii(), TTipCitiri::Accesorii, "dbgAccesorii", "Accesorii");
    add(view.dsTermopane(), TTipCitiri::Termopane, "dbgTermopane", "Termopane");
    add(view.dsRame(), TTipCitiri::Rame, "dbgRame", "Rame");
    add(view.dsProfileUnice(), TTipCitiri::Profile, "dbgProfileUnice", "Profile");

    auto* documents = new QPushButton("Documente");
    documents->setObjectName("btnDocAcc");
    accessories->addWidget(documents);
    accessories->setAlignment(documents, Qt::AlignTop);
    connect(documents, &QPushButton::clicked, this, &TElementPages::DocumentsAsked);

    auto* onlySelected = new QCheckBox("Filtrează după fereastra selectată");
    onlySelected->setObjectName("cbxFiltruPerFerDetaliiCom");
    onlySelected->setChecked(true);
    view.SetFiltruPerFerDetaliiCom(true);
    setCornerWidget(onlySelected);
    connect(onlySelected, &QCheckBox::clicked, this,
            [this](bool only) { Attempt(this, [&] { FView.SetFiltruPerFerDetaliiCom(only); }); });
}

void TElementPages::ShowChosenLists() {
    const std::array isChosen{FView.AccVizibil, FView.TermVizibil, FView.RameVizibil,
                              FView.PrUnicVizibil};
    for (size_t i = 0; i < isChosen.size(); ++i)
        setTabVisible(int(i), isChosen[i]);
    setVisible(std::find(isChosen.begin(), isChosen.end(), true) != isChosen.end());
}

void TElementPages::ShowElements() {
    for (TElementGrid* grid : FGrids)
        grid->ShowColumns();
}
