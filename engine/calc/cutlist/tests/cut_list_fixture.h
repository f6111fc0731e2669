#pragma once

#include "engine/calc/cutlist/cut_list.h"
#include "engine/calc/cutlist/tests/workshop.h"
#include "engine/core/tables/listing_tables.h"

class CutList : public TWorkshopTest {
protected:
    void MakeList(const TOptiuniDimDeb& options = {.swInclusivSipciNereg = true}) {
        TCalculareDimDebGen(Engine, Messages, Warnings)
            .CalculeazaDimDebitareGen({Order.get()},
                                      CreazaListaFerLegCompletaComenzi({Order.get()}), options);
    }

    /// The rows that pass a filter, as they were written: "1506 45; 1406 45". Reals have at most
    /// two decimals, and an empty value is a "-".
    static QString RowsOf(TClientDataSet& table, const QString& filter, const QString& columns) {
        TClientDataSet rows;
        rows.CloneCursor(table, true);
        rows.SetFilter(filter);
        rows.SetFiltered(!filter.isEmpty());
        QStringList lines;
        for (rows.First(); !rows.Eof(); rows.Next()) {
            QStringList values;
            for (const QString& column : columns.split(' ')) {
                const TField& field = rows.FieldByName(column);
                values << (field.AsString().isEmpty() ? "-"
                           : field.Kind() == TFieldKind::Float
                               ? QString::number(std::round(field.AsFloat() * 100) / 100 + 0.0, 'g',
                                                 10)
                               : field.AsString());
            }
            lines << values.join(' ');
        }
        return lines.join("; ");
    }
    QString Rows(const QString& filter, const QString& columns) const {
        return RowsOf(Engine.DateList().cdsDimDebGen, filter, columns);
    }
    QString Welded(const QString& columns) const {
        return RowsOf(Engine.DateList().cdsListaSuduri, {}, columns);
    }
    QString Reported() const { return MessagesIn(Messages.Base()); }

    TStringTree Messages, Warnings;
};
