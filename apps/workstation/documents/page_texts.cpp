#include "apps/workstation/documents/page_texts.h"

#include "foundation/data/packets.h"
#include "platform/base/errors.h"

void DeschideTexteSup(TClientDataSet& table, const QString& hex) {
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
        table.EmptyDataSet();
    }
}

std::vector<TTextPagina> TextePagina(const QString& hex, int document) {
    TClientDataSet table;
    DeschideTexteSup(table, hex);
    std::vector<TTextPagina> texts;
    for (table.First(); !table.Eof(); table.Next()) {
        const QString kind = table.FieldByName("Variabila").AsString().toLower();
        if (table.FieldByName("NrDoc").AsInteger() != document || table.FieldByName("X").IsNull() ||
            (kind != "date" && kind != "time"))
            continue;
        TTextPagina& text = texts.emplace_back();
        text.Kind = kind == "date" ? TTextPagina::Data : TTextPagina::Ora;
        text.X = table.FieldByName("X").AsInteger();
        text.Y = table.FieldByName("Y").AsInteger();
        if (const int size = table.FieldByName("FontSize").AsInteger(); size >= 1)
            text.FontSize = size;
    }
    return texts;
}
