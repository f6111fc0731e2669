/*
 * Asks for the two secrets that encipher passwords and passes store a complete pair, whether the
 * user typed both, one or none. The fields learn only whether a secret is stored, not what it is.
 */
#include "apps/admin/dialogs/design_passwords_dialog.h"

#include "apps/admin/dialogs/form_dialog.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/inputs/secret_edit.h"

#include <QFormLayout>

bool SchimbaCifruParole(QWidget* parent, const TCifruParole& stored,
                        const std::function<void(const TCifruParole& cipher)>& store) {
    TFormDialog dialog(
        parent, Tradus("Parole Orvanta"),
        Tradus("Orvanta cifrează parolele utilizatorilor săi cu o cheie și un text de "
               "control. Introduceți-le aici pe ale sale: fără ele nimeni nu se poate "
               "autentifica în Vistel și în paginile de livrare."));
    const auto add = [&](const char* label, const char* name, const QString& secret) {
        auto* field = new TSecretEdit;
        field->setObjectName(name);
        field->ShowStored(!secret.isEmpty());
        dialog.Form().addRow(Tradus(label), field);
        return field;
    };
    const TSecretEdit* key = add("Cheia parolelor", "edtCheieParola", stored.Key);
    const TSecretEdit* checkText = add("Text de control", "edtTextControl", stored.CheckText);
    return dialog.Ask([&] {
        // Fills in what was not typed: with "k1" and "c1" stored and only "k2" typed as the key,
        // store gets "k2" and "c1".
        store({key->Typed().value_or(stored.Key), checkText->Typed().value_or(stored.CheckText)});
    });
}
