#pragma once

#include "foundation/records/border.h"
#include "foundation/text/lists.h"
#include "platform/data/dataset.h"

/// The columns of one row in the forms that settings have.
class TSettingsRow {
public:
    TSettingsRow(const TDataSet& table, const TRowView& row) : FTable(table), FRow(row) {}

    QString Text(const QString& column) const { return FRow.AsString(IndexOf(column)); }
    int Integer(const QString& column) const { return int(FRow.AsInt64(IndexOf(column))); }
    double Float(const QString& column) const { return FRow.AsFloat(IndexOf(column)); }
    QByteArray Bytes(const QString& column) const { return FRow.AsBytes(IndexOf(column)); }
    bool Flag(const QString& column) const { return !Text(column).trimmed().isEmpty(); }
    QList<int> Numbers(const QString& column) const {
        return ListaIntregiDinText(Text(column).remove(' '), ",");
    }
    TStringList List(const QString& column, QChar separator) const {
        const bool dropEmpty = true;
        return ImparteTextInLista(Text(column), separator, dropEmpty);
    }
    TStringList Lines(const QString& column) const { return List(column, '\n'); }
    /// Also the empty ones, where the place of a line counts.
    TStringList AllLines(const QString& column) const { return CreeazaListaDinText(Text(column)); }
    QList<TOVBorder> Borders(const QString& column) const {
        QList<TOVBorder> borders;
        for (const QString& line : AllLines(column))
            borders.append(TOVBorder(line.trimmed()));
        return borders;
    }

private:
    int IndexOf(const QString& column) const { return FTable.FieldByName(column).Index(); }

    const TDataSet& FTable;
    TRowView FRow;
};
