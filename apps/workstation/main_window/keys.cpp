// Who gets the keys, and what those of the main window do.

#include "apps/workstation/desk/desk.h"
#include "apps/workstation/documents/document_window.h"
#include "apps/workstation/main_window/main_window.h"
#include "desktop/controls/sql/sql_window.h"
#include "foundation/translation/translation_engine.h"

#include <QApplication>
#include <QCheckBox>
#include <QKeyEvent>
#include <QLineEdit>

/// Otherwise the keys are the scanner's.
void TFormOVTarkon::SetManual(bool manual) {
    if (manual != cbxManual->isChecked())
        return cbxManual->setChecked(manual); // and comes back
    edtCititor->clear();
    edtCititor->setVisible(manual);
    if (!FKeys) // not shown yet
        return;
    FKeys->SetActive(!manual);
    if (manual) {
        TimerFocusCititor.stop();
        edtCititor->setFocus();
    } else {
        TimerFocusCititor.start();
        setFocus();
    }
}

/// Codes must arrive here, whatever else has opened a window on this computer.
void TFormOVTarkon::KeepFocus() {
    const bool isElsewhere = QApplication::activeModalWidget() ||
                             QApplication::activePopupWidget() ||
                             (FFormSQL && FFormSQL->isActiveWindow());
    if (!isVisible() || isElsewhere)
        return;
    if (!isActiveWindow()) {
        raise();
        activateWindow();
    }
    setFocus();
    if (!FKeys->IsReading())
        FDesk->GoOn(); // windows may have come into view
}

bool TFormOVTarkon::OnFormKey(const QKeyEvent& key) {
    if (key.key() == Qt::Key_F12 && !cbxManual->isHidden()) {
        cbxManual->toggle();
        return true;
    }
    if (key.key() < Qt::Key_F1 || key.key() > Qt::Key_F5)
        return false;
    if (FData->Screen.Proc_DOC_)
        Try([&] { FData->Screen.Proc_DOC_(key.key() - Qt::Key_F1 + 1); });
    return true;
}

void TFormOVTarkon::OpenSql() {
    if (!FData->OVConn().UserNameTarkonEsteAdmin())
        return;
    if (!FFormSQL) {
        FFormSQL = std::make_unique<TFormSQL>(FData->OVConn().ucDL());
        FData->TrsEngV2().TranslateForm(*FFormSQL);
    }
    FFormSQL->show();
    FFormSQL->activateWindow();
}
