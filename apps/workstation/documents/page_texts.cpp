/*
 * Reads a table of text positions from hexadecimal text and picks the date and time entries of one
 * document. PageTexts opens its own table through OpenTexteSup, so damaged text gives it no rows
 * instead of an exception.
 */
#include "apps/workstation/documents/page_texts.h"

#include "foundation/data/packets.h"
#include "platform/base/errors.h"

void OpenTexteSup(TClientDataSet& table, const QString& hex) {
    using enum TFieldKind;
    table.Close();
    table.FieldDefs() = {{"NrDoc", Int32},
                         {"Variabila", WideString, 30},
                         {"X", Int32},
                         {"Y", Int32},
                         {"FontSize", Int32}};
    table.CreateDataSet();
    table.SetLogChanges(false);
    try {
        if (!hex.isEmpty())
            IncarcaCDSDinHex(table, hex);
    } catch (const Exception&) {
        // Drops rows that may have been read before the failure; the fields stay, and the table
        // remains open.
        table.EmptyDataSet();
    }
}

std::vector<TPageText> PageTexts(const QString& hex, int document) {
    TClientDataSet table;
    OpenTexteSup(table, hex);
    std::vector<TPageText> texts;
    for (table.First(); !table.Eof(); table.Next()) {
        // Lower case lets "Date" and "DATE" both match.
        const QString kind = table.FieldByName("Variabila").AsString().toLower();
        if (table.FieldByName("NrDoc").AsInteger() != document || table.FieldByName("X").IsNull() ||
            (kind != "date" && kind != "time"))
            continue;
        TPageText& text = texts.emplace_back();
        text.Kind = kind == "date" ? TPageText::Date : TPageText::Time;
        text.X = table.FieldByName("X").AsInteger();
        text.Y = table.FieldByName("Y").AsInteger();
        // A missing or smaller size keeps the default of TPageText.
        if (const int size = table.FieldByName("FontSize").AsInteger(); size >= 1)
            text.FontSize = size;
    }
    return texts;
}
