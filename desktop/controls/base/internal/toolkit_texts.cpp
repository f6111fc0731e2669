/*
 * Translates Qt's own texts in two steps: a fixed table leads from Qt's English to Romanian, and
 * Tradus leads from there to the program's language. The context and the count that Qt passes are
 * ignored, so one entry serves a text wherever Qt uses it.
 */
#include "desktop/controls/base/internal/toolkit_texts.h"

#include "desktop/controls/base/form_controls.h"
#include "foundation/translation/process_translator.h"
#include "foundation/translation/translation_engine.h"

/// An empty answer leaves Qt its English.
QString TToolkitTexts::translate(const char*, const char* english, const char*, int) const {
    // Built at the first call and kept for the later ones. Keys are written without the & of
    // keyboard shortcuts, because the lookup removes it, and must otherwise equal Qt's source text
    // to the letter, including colons and line breaks. A placeholder such as %1 has to stay in the
    // Romanian text, since Qt fills it in afterwards.
    static const QHash<QString, QString> romanian{
        {"Cancel", "Anulează"},
        {"Close", "Închide"},
        {"Save", "Salvează"},
        {"Open", "Deschide"},
        {"Choose", "Alege"},
        {"Yes", "Da"},
        {"No", "Nu"},
        // Menus of text fields and scroll bars
        {"Undo", "Anulează modificarea"},
        {"Redo", "Refă modificarea"},
        {"Cut", "Decupează"},
        {"Copy", "Copiază"},
        {"Paste", "Lipește"},
        {"Delete", "Șterge"},
        {"Select All", "Selectează tot"},
        {"Step up", "Mărește"},
        {"Step down", "Micșorează"},
        {"Scroll here", "Derulează aici"},
        {"Top", "Sus"},
        {"Bottom", "Jos"},
        {"Left edge", "La stânga"},
        {"Right edge", "La dreapta"},
        {"Page up", "Pagina anterioară"},
        {"Page down", "Pagina următoare"},
        {"Page left", "O pagină la stânga"},
        {"Page right", "O pagină la dreapta"},
        {"Scroll up", "Derulează în sus"},
        {"Scroll down", "Derulează în jos"},
        {"Scroll left", "Derulează la stânga"},
        {"Scroll right", "Derulează la dreapta"},
        // Colours
        {"Select Color", "Alegeți culoarea"},
        {"Basic colors", "Culori de bază"},
        {"Custom colors", "Culori proprii"},
        {"Add to Custom Colors", "Adaugă la culorile proprii"},
        {"Pick Screen Color", "Preia de pe ecran"},
        {"Hue:", "Nuanță:"},
        {"Sat:", "Saturație:"},
        {"Val:", "Luminozitate:"},
        {"Red:", "Roșu:"},
        {"Green:", "Verde:"},
        {"Blue:", "Albastru:"},
        // Files
        {"Look in:", "Folder:"},
        {"Directory:", "Folder:"},
        {"Directories", "Foldere"},
        {"File name:", "Nume fișier:"},
        {"Files of type:", "Tip fișier:"},
        {"All Files (*)", "Toate fișierele (*)"},
        {"Computer", "Calculator"},
        {"My Computer", "Calculator"},
        {"Name", "Nume"},
        {"Size", "Mărime"},
        {"Type", "Tip"},
        {"Date Modified", "Modificat la"},
        {"Back", "Înapoi"},
        {"Forward", "Înainte"},
        {"Parent Directory", "Folderul de deasupra"},
        {"Create New Folder", "Folder nou"},
        {"New Folder", "Folder nou"},
        {"List View", "Listă"},
        {"Detail View", "Detalii"},
        {"Rename", "Redenumește"},
        {"Show hidden files", "Arată fișierele ascunse"},
        {"%1 already exists.\nDo you want to replace it?", "Fișierul %1 există. Îl înlocuiți?"},
    };
    // Without a translator, or in English, Qt's own text is already the right one, so the way
    // through Romanian is skipped.
    if (!ProcessTranslator() || ProcessTranslator()->LangASCIIName() == "English")
        return {};
    // "Cu&t" becomes "Cut" and finds "Decupează". The translated text carries no shortcut letter.
    const auto found = romanian.constFind(QString::fromUtf8(english).remove('&'));
    // The answer for an unknown text must be a null QString: Qt then asks the next translator and
    // at last falls back to its source text. An empty string that isn't null would count as a
    // translation and leave the control blank.
    return found == romanian.cend() ? QString() : Tradus(*found);
}
