/*
 * Fills cells of the dataset row being edited and turns dates, numbers and item names into cell
 * values. The cell writers neither append nor post, so a caller puts them between its own Append
 * and Post. AddDrawnObject touches no table: it extends the engine's drawing list, and the caller
 * stores the index.
 */
#include "engine/reports/tables/rows.h"

#include "engine/core/engine_base.h"
#include "engine/core/report_definitions.h"
#include "engine/core/variables.h"
#include "engine/design/names/display_names.h"
#include "engine/model/order.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"
#include "platform/data/dataset.h"

void SetCells(TDataSet& table, std::initializer_list<TCell> cells) {
    for (const TCell& cell : cells)
        table.FieldByName(QString::fromLatin1(cell.Column)).SetValue(cell.Value);
}

void CopyCells(TDataSet& table, const TDataSet& source, const QString& columns) {
    // Exactly one blank may part two names: split keeps empty parts, so a doubled blank would look
    // up a column without a name.
    for (const QString& column : columns.split(' '))
        table.FieldByName(column).SetValue(source.FieldByName(column).Value());
}

TListCells::TListCells(const QString& columns)
    : FColumns(columns.split(' ')), FLines(FColumns.size()) {}

void TListCells::AddLine(const QStringList& values) {
    // value() gives an empty string past the end of a short list, so line n of every cell still
    // belongs to the same thing.
    for (qsizetype column = 0; column < FColumns.size(); ++column)
        FLines[column] << values.value(column);
}

void TListCells::WriteTo(TDataSet& table) const {
    for (qsizetype column = 0; column < FColumns.size(); ++column)
        table.FieldByName(FColumns[column]).SetValue(FLines[column].join("\r\n"));
}

TCatalogueWords::TCatalogueWords(const TOVEngineBase& engine) : FTranslation(engine.TradDate()) {}

QVariant DateCell(const QDateTime& date) {
    return date.isValid() ? date : QVariant();
}

QString NumberText(const TOVEngineBase& engine, double value) {
    return RealInTextCuSeparator(value, engine.VarOV().AFormatSettings.decimalPoint().front());
}

QString WholeText(double value) {
    return QString::number(ClampedInt(std::round(value)));
}

QString ProdusText(const TObjComanda& item) {
    const TComandaCFU* order = item.ParinteComanda();
    return FormateazaDenumire(
        item, {.DoarCuCodificare = order && order->FswSeFolosesteCodifElemente, .CuNrBuc = true});
}

int AddDrawnObject(TObjComanda& item) {
    std::vector<TObjComanda*>& objects = item.FOVEng.DefRapoarte().ListaObj;
    objects.push_back(&item);
    return int(objects.size()) - 1;
}
