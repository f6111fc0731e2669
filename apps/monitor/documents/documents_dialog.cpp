#include "apps/monitor/documents/documents_dialog.h"

#include "apps/monitor/common/layout_files.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/layouts/layouts.h"
#include "desktop/controls/preview/preview.h"
#include "platform/data/query.h"
#include "platform/data/spelling.h"
#include "tracking/client-core/connection/connection.h"

#include <QButtonGroup>
#include <QToolButton>
#include <QVBoxLayout>

TFormDocumente::TFormDocumente(QWidget* parent)
    : QDialog(parent, Qt::Window), FPreview(new TFormPreviewImg(100)),
      ButtonGroup1(new QHBoxLayout) {
    setObjectName("FormDocumente");
    setWindowTitle("Documente");
    ResizeWithinScreen(*this, 900, 700);
    ButtonGroup1->setAlignment(Qt::AlignLeft);
    auto* layout = new QVBoxLayout(this);
    layout->addLayout(ButtonGroup1);
    layout->addWidget(FPreview, 1);
}

TFormDocumente::~TFormDocumente() {
    Attempt(parentWidget(),
            [this] { SalveazaPozitieForma(*this, objectName(), FolderSetari + FisierAspect); });
}

void TFormDocumente::SetAndShow(TDataSet& documents) {
    auto* buttons = new QButtonGroup(this);
    for (int number = 1; documents.FindField(QString("Doc%1").arg(number)); ++number) {
        auto* button = new QToolButton;
        button->setText(QString::number(number));
        button->setFixedSize(32, 32);
        button->setCheckable(true);
        QFont font = button->font(); // those with a page stand out
        font.setBold(!documents.FieldByName(QString("Doc%1").arg(number)).AsBytes().isEmpty());
        button->setFont(font);
        button->setAutoRaise(!font.bold());
        buttons->addButton(button, number);
        ButtonGroup1->addWidget(button);
    }
    connect(buttons, &QButtonGroup::idClicked, this, [this, &documents](int number) {
        Attempt(this, [&] {
            FPreview->LoadImage(documents.FieldByName(QString("Doc%1").arg(number)).AsBytes());
        });
    });
    if (QAbstractButton* first = buttons->button(1))
        first->click();
    TraduceControale(*this);
    RefacePozitieForma(*this, objectName(), FolderSetari + FisierAspect);
    exec();
}

void AfiseazaDocumente(QWidget* parent, TOVConnection& connection,
                       const TElementCuDocumente& element) {
    const QString table = element.Tabel.section('.', -1);
    const Exception none(Tradus("Elementul nu are documente."));
    if (!IsPlainName(table) || !connection.TableExists_Tarkon(table))
        throw none;
    TQuery documents(connection.ucDL());
    documents.SetSQL("SELECT * FROM " + connection.SQL_DB_Tarkon() + table +
                     " WHERE IDUnicOferta=:1 AND CodUnicElement=:2");
    documents.SetParam("1", element.IDUnicOferta);
    documents.SetParam("2", element.CodUnicElement);
    documents.Open();
    if (documents.IsEmpty())
        throw none;
    TFormDocumente(parent).SetAndShow(documents);
}
