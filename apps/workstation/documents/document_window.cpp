/*
 * Shows one document of an element beside a column of number buttons. Refresh and the buttons both
 * end in ShowDocument, which marks the button, empties the preview and loads the picture. Zoom
 * changes go straight into the settings, whose value the next window starts with.
 */
#include "apps/workstation/documents/document_window.h"

#include "apps/workstation/documents/number_buttons.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/preview/preview.h"

#include <QHBoxLayout>

TFormDocument::TFormDocument(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TWorkWindow(data, settings), FPreview(new TFormPreviewImg(settings.DocumentZoom)),
      FButtons(new TNumberButtons(1, 10)) {
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(6, 6, 6, 6);
    layout->setSpacing(6);
    layout->addWidget(FPreview, 1);
    layout->addWidget(FButtons);
    connect(FPreview, &TFormPreviewImg::ZoomChanged, this,
            [this](int percent) { Settings.DocumentZoom = percent; });
    connect(FButtons, &TNumberButtons::Pressed, this,
            [this](int number) { Attempt(this, [&] { ShowDocument(number); }); });
}

void TFormDocument::Refresh() {
    ShowDocument(1);
}

void TFormDocument::Clear() {
    FPreview->LoadImage({});
}

void TFormDocument::ShowDocument(int number) {
    // An unknown number leaves the present document in view. Marking the button emits no Pressed,
    // so this doesn't call itself again.
    if (!FButtons->SetDown(number))
        return;
    Clear(); // in case this one can't be read
    // Buttons count from 1, the data from 0: button 3 loads document 2.
    FPreview->LoadImage(Data.CreateBlobStreamDocument(number - 1));
}

void TFormDocument::PgUp() {
    FPreview->PgUp();
}

void TFormDocument::PgDown() {
    FPreview->PgDown();
}
