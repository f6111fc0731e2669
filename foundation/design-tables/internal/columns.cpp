/*
 * Appends shared groups of columns to a table under construction, and builds the tables that give
 * out numbers. The Add functions change the definition they are handed, so columns stand in the
 * order of the calls, and a table must not already have a column of the same name.
 */
#include "foundation/design-tables/internal/columns.h"

using namespace column;

void AddColours(TTableDef& table) {
    table.Add({
        {"SerieProfile", WideText(30)},
        {"SubSerieProfile", WideText(150)},
        {"Culoare", WideText(200)},
        {"CuloareAplInt", WideText(50)}, // foils: inner, outer, rebate
        {"CuloareAplExt", WideText(50)},
        {"CuloareAplFlt", WideText(50)},
        {"CuloarePlcExt", WideText(50)}, // outer cladding
        {"CuloarePlcExtObs", WideText(50)},
        {"Bolte", Integer()}, // arched profiles
        {"AreFormeNereg", FixedFlag().Filled("")},
        {"AreFeronerieDeUsa", FixedFlag().Filled("")},
    });
}

void AddGroups(TTableDef& table) {
    table.Add({
        {"GrupeAccesorii", WideText(500)},
        {"FurnizoriFeronerie", WideText(2000)},
        {"GrupeFeronerie", WideText(2000)},
        {"SeturiFeronerie", WideText(2000)},
        {"MarciFeronerie", WideText(2000)},
        {"TipuriMontaj", WideText(2000)},
        {"TipuriFerestre", WideText(2000)},
        {"OptiuniSelectabile", WideText(2000)},
    });
}

void AddDocuments(TTableDef& table) {
    // The size is 2^31 - 1, the largest signed 32-bit number.
    for (int i = 1; i <= 10; ++i)
        table.Add({{QString("Doc%1").arg(i), Blob(2147483647)}});
}

void AddProfileColour(TTableDef& table) {
    // The parts may not be null. FilledFrom leaves this constant as it is and returns a changed
    // copy, so only CulBaza gets the expression: the first 50 of up to 200 characters, with
    // COALESCE turning a null colour into an empty text.
    const TColumnType part = WideText(50).Required().Default("");
    table.Add({
        {"Culoare", WideText(200)},
        {"CulBaza", part.FilledFrom("COALESCE(SUBSTRING(Culoare, 1, 50), '')")},
        {"CulAplInt", part}, // foils: inner, outer, rebate
        {"CulAplExt", part},
        {"CulAplFlt", part},
    });
}

TTableDef CounterTable(const QString& name, const QString& counter) {
    return {
        name,
        {{counter, Counter()}, {"ID", KeyText(20).Required()}},
        {{counter, counter}, {"ID", "ID"}},
    };
}
