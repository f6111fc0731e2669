#include "apps/monitor/orders/window_pages.h"

#include "apps/monitor/common/controls.h"
#include "apps/monitor/orders/element_grid.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/image/db_image.h"
#include "desktop/controls/inputs/db_memo.h"
#include "desktop/controls/tracking/window_tiles.h"
#include "tracking/client-core/view/tracking_view.h"

#include <QLabel>
#include <QPushButton>
#include <QTabBar>
#include <QVBoxLayout>

namespace {

constexpr QSize Tile(190, 160);
constexpr int HeightOfOneRow = 67;
constexpr int Gap = 2;
constexpr int PictureWidth = 260;

} // namespace

TWindowPages::TWindowPages(TVistelBaza& view, QWidget* parent)
    : QTabWidget(parent), FView(view), dgDesenFer(new TWindowTiles(view, Tile)),
      FNoWindows(new QWidget), Img1(new TZDDBImage), FLocatiiTrecute(new TDBMemo) {
    setDocumentMode(true);
    FImagine.FieldDefs() = {{"Img1", TFieldKind::Blob}};
    FImagine.CreateDataSet();
    FImagine.Append();
    FImagine.Post();
    AdaugaPagina(*this, MakeDrawings(), "Listă cu imagini");
    AdaugaPagina(*this, MakeList(), "Listă simplă");
    FSubscription = view.uqListaFer().Subscribe([this](TDataSetNotice notice) {
        dgDesenFer->viewport()->update();
        if (notice == TDataSetNotice::Scrolled || notice == TDataSetNotice::Closed)
            ShowPicture();
    });
    connect(this, &QTabWidget::currentChanged, this, &TWindowPages::ShowPicture);
}

QWidget* TWindowPages::MakeDrawings() {
    auto* posts = new TElementGrid(FView, FView.dsListaFerClona(), TTipCitiri::Ferestre,
                                   "dbgPosturiFer", "dbgPreview_2_Posturi");
    posts->setFixedHeight(HeightOfOneRow);
    FGrids.push_back(posts);
    dgDesenFer->setObjectName("dgDesenFer");
    FNoWindows->hide();
    dgDesenFer->setMinimumHeight(Tile.height() / 2);
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->setContentsMargins({});
    layout->setSpacing(Gap);
    layout->addWidget(dgDesenFer, 1);
    layout->addWidget(FNoWindows, 1);
    layout->addWidget(posts);
    return page;
}

QWidget* TWindowPages::MakeList() {
    auto* list = new TElementGrid(FView, FView.uqListaFer(), TTipCitiri::Ferestre, "dbgListaFer",
                                  "dbgFerestre_2");
    FGrids.push_back(list);
    Img1->setObjectName("Img1");
    Img1->Stretch = Img1->MaintainAspectRatio = Img1->ReadOnly = true;
    Img1->SetDataField(&FImagine, "Img1");
    FLocatiiTrecute->setReadOnly(true);
    FLocatiiTrecute->setFixedHeight(2 * fontMetrics().lineSpacing() + 12);
    auto* documents = new QPushButton("Documente");
    documents->setObjectName("btnDocFerUsa");
    connect(documents, &QPushButton::clicked, this, &TWindowPages::DocumentsAsked);

    auto* side = new QWidget;
    side->setFixedWidth(PictureWidth);
    auto* details = new QVBoxLayout(side);
    details->setContentsMargins({});
    details->addWidget(Img1, 1);
    details->addWidget(new QLabel("Locații trecute"));
    details->addWidget(FLocatiiTrecute);
    details->addWidget(documents);
    auto* page = new QWidget;
    auto* layout = new QHBoxLayout(page);
    layout->setContentsMargins({});
    layout->addWidget(list, 1);
    layout->addWidget(side);
    return page;
}

QSize TWindowPages::sizeHint() const {
    const int tiles = Tile.height() + 2 * dgDesenFer->frameWidth();
    return {Tile.width(), tabBar()->sizeHint().height() + tiles + Gap + HeightOfOneRow};
}

void TWindowPages::ShowWindows(int highestNrCrt) {
    for (TElementGrid* grid : FGrids)
        grid->ShowColumns();
    FLocatiiTrecute->SetDataField(&FView.uqListaFer(), "LocatiiTrecute");
    dgDesenFer->ShowWindows(highestNrCrt);
    dgDesenFer->setVisible(highestNrCrt >= 0);
    FNoWindows->setVisible(highestNrCrt < 0);
    const TDataSet& orders = FView.uqOferte();
    ShowHint(*FNoWindows,
             orders.Active() && !orders.IsEmpty() ? "Comanda nu are ferestre în producție." : "");
    ShowPicture();
}

/// Only while it is seen, since it comes from the server.
void TWindowPages::ShowPicture() {
    if (currentIndex() == 0)
        return;
    const TClientDataSet& windows = FView.uqListaFer();
    const bool isThere = windows.Active() && !windows.IsEmpty();
    Attempt(this, [&] {
        const QByteArray picture =
            isThere ? FView.ImagineFereastra(windows.FieldByName("NrCrt").AsInteger())
                    : QByteArray();
        FImagine.Edit();
        FImagine.Field(0).SetValue(picture);
        FImagine.Post();
    });
}
