#include "desktop/controls/base/errors.h"

#include "desktop/controls/base/form_controls.h"
#include "platform/data/database_error.h"

#include <QMessageBox>

namespace {

/// What happens in everyday work is told in the user's language, with the server's words below.
QString Explanation(const EDatabaseError& error) {
    using enum EDatabaseError::TKind;
    switch (error.Kind()) {
    case KeyViolation:
        return Tradus("Există deja un rând cu acest cod sau nume.");
    case NotFound:
        return Tradus("Rândul a fost șters între timp de altcineva.");
    case ConnectionLost:
        return Tradus("Nu există legătură cu serverul bazei de date.") + "\n\n" + error.Message();
    default:
        return error.Message();
    }
}

} // namespace

void ShowError(QWidget* widget, const QString& text) {
    QMessageBox box(QMessageBox::Warning, Tradus("Eroare"), text, QMessageBox::Ok,
                    widget ? widget->window() : nullptr);
    box.setTextFormat(Qt::PlainText);
    box.exec();
}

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
    } catch (const EDatabaseError& error) {
        ShowError(widget, Explanation(error));
    } catch (const Exception& error) {
        ShowError(widget, error.Message());
    } catch (const std::exception& error) {
        ShowError(widget, QString::fromLocal8Bit(error.what()));
    }
    return false;
}
