/*
 * Takes a user's prefix and password, typed or scanned, and hands both to store once the two
 * passwords agree. The comparison runs inside the dialog's Ask, so a mismatch is told like an
 * error of storing and the fields keep their contents. TFirstPassword takes the Enter that would
 * otherwise press "OK" while the second password is still missing.
 */
#include "apps/admin/dialogs/badge_dialog.h"

#include "apps/admin/dialogs/form_dialog.h"
#include "desktop/controls/base/form_controls.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/process_translator.h"
#include "platform/base/errors.h"

#include <QFormLayout>
#include <QKeyEvent>
#include <QLineEdit>

namespace {

/// Scanners press Enter behind each code: behind the first one it leads to the field for the
/// second.
class TFirstPassword : public QLineEdit {
public:
    QLineEdit* Second = nullptr;

protected:
    void keyPressEvent(QKeyEvent* event) override {
        const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
        // With "abc" here and nothing in the second field, Enter only moves on. Once the second is
        // filled, or while this one is empty, Enter is handled as usual.
        if (isEnter && !text().isEmpty() && Second->text().isEmpty())
            Second->setFocus();
        else
            QLineEdit::keyPressEvent(event);
    }
};

} // namespace

bool SchimbaParola(QWidget* parent, const TOVTrsStringsV2& texts, const QString& userName,
                   const QString& prefix, const std::function<void(const TBadge& badge)>& store) {
    TFormDialog dialog(parent, texts.rsSchimbaParola + " - " + userName,
                       Tradus("Codul de bare de pe ecuson este prefixul urmat de parolă. "
                              "Fără parolă utilizatorul nu are ecuson."));
    dialog.setObjectName("FormSchimbaParola");
    const auto add = [&](const QString& label, const char* name, QLineEdit::EchoMode echo,
                         QLineEdit* field = new QLineEdit) {
        field->setObjectName(name);
        field->setEchoMode(echo);
        dialog.Form().addRow(label, field);
        return field;
    };
    QLineEdit* edtPrefix = add(NumeCampTradus("PrefixLogin"), "edtPrefix", QLineEdit::Normal);
    auto* edtParola = new TFirstPassword;
    add(texts.rsNouaParola, "edtParola", QLineEdit::Password, edtParola);
    QLineEdit* edtParola2 = add(texts.rsReintroducetiParola, "edtParola2", QLineEdit::Password);
    // Has to be set before the dialog runs, since the key handler relies on it.
    edtParola->Second = edtParola2;
    edtPrefix->setMaxLength(20);
    edtPrefix->setText(prefix);
    // The prefix is the first field and would otherwise receive what is scanned.
    edtParola->setFocus();
    return dialog.Ask([&] {
        if (edtParola->text() != edtParola2->text())
            throw EDoNotSendException(Tradus("Cele două parole nu sunt la fel."));
        // Only the prefix is trimmed: " 12 " becomes "12", but spaces in a password count. Two
        // empty passwords agree too.
        store({edtPrefix->text().trimmed(), edtParola->text()});
    });
}
