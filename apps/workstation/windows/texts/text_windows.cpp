/*
 * Three work windows that show texts from the shared data module and, in two of them, hand the
 * user's text back to it. Refresh fills a control from Data, while Clear empties just the control
 * and leaves Data as it is. Writing goes through Attempt, which shows an exception to the user and
 * answers false, so the step after a write runs only when the write succeeded.
 */
#include "apps/workstation/windows/texts/text_windows.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"

#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QVBoxLayout>

namespace {

QPlainTextEdit* NewMemo() {
    auto* memo = new QPlainTextEdit;
    QFont font;
    font.setFamilies({"Courier New", "Liberation Mono", "DejaVu Sans Mono"});
    font.setPixelSize(19);
    font.setBold(true);
    memo->setFont(font);
    return memo;
}

// The layout installs itself on the window, so each widget added to it becomes a child of the
// window and is deleted with it. The small margins are defaults that a caller may set anew.
QVBoxLayout* NewLayout(QWidget* window) {
    auto* layout = new QVBoxLayout(window);
    layout->setContentsMargins(2, 2, 2, 2);
    layout->setSpacing(2);
    return layout;
}

} // namespace

TFormText::TFormText(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TWorkWindow(data, settings), Memo1(NewMemo()) {
    Memo1->setReadOnly(true);
    NewLayout(this)->addWidget(Memo1);
}

void TFormText::Refresh() {
    Memo1->setPlainText(Data.TextPentruFormText());
}

void TFormText::Clear() {
    Memo1->clear();
}

TFormModifText20::TFormModifText20(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TWorkWindow(data, settings), Memo1(NewMemo()) {
    QVBoxLayout* layout = NewLayout(this);
    layout->setContentsMargins(6, 6, 6, 6);
    layout->setSpacing(6);
    layout->addWidget(new QLabel("Textul 20"));
    layout->addWidget(Memo1, 1);
    auto* bar = new QHBoxLayout;
    layout->addLayout(bar);
    const std::pair<const char*, TTipGrupareProduse> buttons[] = {
        {"Setează pe tot ciclul de producție", TTipGrupareProduse::CicluProd},
        {"Setează pe toată oferta", TTipGrupareProduse::IDUnicOferta},
    };
    for (const auto& [text, grouping] : buttons) {
        auto* button = new QPushButton(text);
        bar->addWidget(button);
        // The grouping is captured as a copy, since the loop variable no longer exists when a
        // click comes. The memo is read at the click, so the edited text is sent and not the one
        // that Refresh put there.
        connect(button, &QPushButton::clicked, this, [this, grouping = grouping] {
            if (Attempt(this, [&] { Data.SeteazaText20(grouping, Memo1->toPlainText()); }))
                emit Saved(Tradus("Textul 20"));
        });
    }
}

void TFormModifText20::Refresh() {
    Memo1->setPlainText(Data.TextPentruModifText20(Settings.PrefixText20));
}

void TFormModifText20::Clear() {
    Memo1->clear();
}

TFormWndCode::TFormWndCode(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TWorkWindow(data, settings), edtWndCode(new QLineEdit) {
    // A child widget doesn't paint its background by itself; without this the colours set in
    // Refresh would not be seen.
    setAutoFillBackground(true);
    QFont font = edtWndCode->font();
    font.setPixelSize(19);
    edtWndCode->setFont(font);
    auto* save = new QPushButton("Salvează valoarea");
    QVBoxLayout* layout = NewLayout(this);
    layout->setContentsMargins(10, 10, 10, 10);
    layout->setSpacing(6);
    layout->addWidget(new QLabel("Cod fereastră"));
    layout->addWidget(edtWndCode);
    layout->addWidget(save);
    layout->addStretch();
    connect(save, &QPushButton::clicked, this, [this] {
        // After a success, the text and the colour are taken from Data again. After an error the
        // typed text stays, ready for another try.
        if (Attempt(this, [this] { Data.WriteWndCode(edtWndCode->text().trimmed()); }))
            Refresh();
    });
}

void TFormWndCode::Refresh() {
    edtWndCode->setText(Data.TempWndCode);
    // A fresh palette sets no colour of its own. In any other state the window thus inherits its
    // usual background again, and an earlier yellow or green goes away.
    QPalette palette;
    if (Data.WndCodeReading == TWndCodeReading::wcrRead)
        palette.setColor(QPalette::Window, Qt::yellow);
    else if (Data.WndCodeReading == TWndCodeReading::wcrOK)
        palette.setColor(QPalette::Window, Qt::green);
    setPalette(palette);
}

void TFormWndCode::Clear() {
    edtWndCode->clear();
}
