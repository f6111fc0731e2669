#pragma once

#include <QString>

class QAbstractButton;
class QComboBox;
class QTabWidget;
class QWidget;

/// A text of a control in the program's language.
QString Tradus(const QString& romanian);

/// Translates all that a window or a control says, again after each change of the language.
void TraduceControale(QWidget& window);

/// Adds a page whose tab shows its window title, and so follows the program's language.
void AdaugaPagina(QTabWidget& pages, QWidget* page, const QString& title);

/// A window's first size, or as much of it as the screen has room for with the window's title.
void ResizeWithinScreen(QWidget& window, int width, int height);

/// Nothing happens when the control, or what it stands in, is hidden or disabled.
void SetFocusDacaPosibil(QWidget* control);

/// Selects the item with the text, whatever its letter case, or the first one. Those who listen to
/// QComboBox::activated are told either way.
void SelecteazaTextInCombo(QComboBox& comboBox, const QString& text);

/// Selects the item with the text or the one at `otherwise`, and tells nobody. With −1 the text
/// that wasn't found is shown as a hint. Answers whether an item is selected.
bool SelecteazaTextInComboCuHint(QComboBox& comboBox, const QString& text, int otherwise);

/// Nobody is told.
void SeteazaCheckedFaraEveniment(QAbstractButton& button, bool checked);
