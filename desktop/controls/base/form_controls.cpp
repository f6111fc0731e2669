/*
 * Helpers that translate controls and change them under a fixed rule about who is told. Where a
 * change must stay silent, the control's signals are blocked for the length of the call; where
 * listeners must react, the signal is emitted by hand.
 */
#include "desktop/controls/base/form_controls.h"

#include "foundation/translation/process_translator.h"
#include "foundation/translation/translation_engine.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QCoreApplication>
#include <QEvent>
#include <QLineEdit>
#include <QScreen>
#include <QSignalBlocker>
#include <QTabWidget>

QString Tradus(const QString& romanian) {
    return TranslateItem(ttOrvanta, romanian);
}

void TraduceControale(QWidget& window) {
    if (!ProcessTranslator())
        return;
    ProcessTranslator()->TranslateForm(window);
    // Sent after TranslateForm and handled before this function returns; QWidget passes the event
    // on to its children.
    QEvent change(QEvent::LanguageChange); // for what controls make up themselves
    QCoreApplication::sendEvent(&window, &change);
}

void AdaugaPagina(QTabWidget& pages, QWidget* page, const QString& title) {
    page->setWindowTitle(title);
    pages.addTab(page, title);
    // The index is looked up at each change, because tabs may have moved since the page was added.
    QObject::connect(page, &QWidget::windowTitleChanged, &pages,
                     [&pages, page](const QString& translated) {
                         pages.setTabText(pages.indexOf(page), translated);
                     });
}

void SetFocusDacaPosibil(QWidget* control) {
    if (control->isVisible() && control->isEnabled())
        control->setFocus(Qt::OtherFocusReason);
}

void SelecteazaTextInCombo(QComboBox& comboBox, const QString& text) {
    // findText answers −1 when nothing matches, and max turns that into 0, the first item. An
    // empty box is left alone.
    if (comboBox.count() > 0)
        comboBox.setCurrentIndex(std::max(comboBox.findText(text, Qt::MatchFixedString), 0));
    // Qt emits activated for a user's choice only, not for setCurrentIndex. An empty box reports
    // −1.
    emit comboBox.activated(comboBox.currentIndex());
}

bool SelecteazaTextInComboCuHint(QComboBox& comboBox, const QString& text, int otherwise) {
    const QSignalBlocker blocker(comboBox);
    const int found = comboBox.findText(text, Qt::MatchFixedString);
    comboBox.setCurrentIndex(found < 0 ? otherwise : found);
    // With three items, an unknown text and −1, nothing is selected, the text becomes the hint and
    // the answer is false. With 0 instead, the first item is selected, the hint is emptied and the
    // answer is true.
    comboBox.setPlaceholderText(comboBox.currentIndex() < 0 && comboBox.count() > 0 ? text
                                                                                    : QString());
    return comboBox.currentIndex() >= 0;
}

void SeteazaCheckedFaraEveniment(QAbstractButton& button, bool checked) {
    const QSignalBlocker blocker(button);
    button.setChecked(checked);
}

void ResizeWithinScreen(QWidget& window, int width, int height) {
    constexpr QMargins Frame(4, 40, 4, 8); // not known before the window is shown
    // Width and height are limited separately: on 1280×720 free pixels the limit is 1272×672, so
    // 1400×600 becomes 1272×600.
    window.resize(QSize(width, height).boundedTo(window.screen()->availableSize().shrunkBy(Frame)));
}
