// Makes the table of a language, such as English.cds, from its text file.

#include "foundation/translation/internal/translation_file.h"
#include "foundation/translation/internal/translation_table.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"

#include <QFile>

#include <iostream>

int main(int argc, char** argv) {
    // The program's own name counts as the first argument, so two file names make three.
    if (argc != 3) {
        std::cerr << "usage: make_translation_table English.txt English.cds\n";
        return 2;
    }
    try {
        TClientDataSet table;
        table.FieldDefs() = TranslationTableDefs(false);
        table.CreateDataSet();
        // Rows keep the order of the text file. An Exception while reading ends the run before
        // SaveToFile.
        for (const TTranslatedText& text : ReadTranslationFile(QFile::decodeName(argv[1]))) {
            table.Append();
            table.FieldByName("Nume").SetValue(text.Name);
            table.FieldByName("Text").SetValue(text.Text);
            table.FieldByName("TextTran").SetValue(text.Translation);
            table.Post();
        }
        // Merged before saving, so that the appended rows go into the file as plain data instead
        // of pending insertions.
        table.MergeChangeLog();
        table.SaveToFile(QFile::decodeName(argv[2]));
        return 0;
    } catch (const Exception& error) {
        // Answers 1 for a failed run, against 2 for a wrong call.
        std::cerr << error.what() << '\n';
        return 1;
    }
}
