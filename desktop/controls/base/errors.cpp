/*
 * Modal boxes for errors and questions, and Attempt, which turns an exception into such a box and
 * a false result. Texts are shown as plain text, so angle brackets in a message appear as they are
 * instead of being read as markup.
 */
#include "desktop/controls/base/errors.h"

#include "desktop/controls/base/form_controls.h"
#include "platform/base/errors.h"

#include <QMessageBox>

/// A window that isn't shown yet has no place that the message could stand over.
void ShowError(QWidget* widget, const QString& text) {
    QWidget* window = widget && widget->window()->isVisible() ? widget->window() : nullptr;
    QMessageBox box(QMessageBox::Warning, Tradus("Eroare"), text, QMessageBox::Ok, window);
    box.setTextFormat(Qt::PlainText);
    box.exec();
}

// Unlike ShowError, this needs a widget, whose window lends its title to the box. Escape counts as
// Cancel and gives false.
bool Confirm(QWidget* widget, const QString& question) {
    QMessageBox box(QMessageBox::Question, widget->window()->windowTitle(), question,
                    QMessageBox::Ok | QMessageBox::Cancel, widget->window());
    box.setTextFormat(Qt::PlainText);
    return box.exec() == QMessageBox::Ok;
}

bool Attempt(QWidget* widget, const std::function<void()>& action) {
    try {
        action();
        return true;
    } catch (const Exception& error) {
        ShowError(widget, error.Message());
    } catch (const std::exception& error) {
        ShowError(widget, QString::fromLocal8Bit(error.what()));
    }
    return false;
}
