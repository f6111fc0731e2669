#pragma once

#include "platform/data/field_defs.h"

#include <QDateTime>
#include <QVariant>

#include <functional>

class TDataSet;
class TRowView;

/// As the user's locale writes it. Without a locale, as under a service manager, in digits alone:
/// the names of months would be English whatever language the user reads.
QString DisplayDate(const QDate& date);
QString DisplayDateTime(const QDateTime& time);

/// One column of an open dataset, reading and writing the current row. It lives until the dataset
/// closes; keep it outside loops, since finding it by name costs more than reading it.
class TField {
public:
    const QString& Name() const { return FDef.Name; }
    TFieldKind Kind() const { return FDef.Kind; }
    int Size() const { return FDef.Size; }
    int Precision() const { return FDef.Precision; }
    int Index() const { return FIndex; }
    bool Required() const { return FDef.Required; }
    bool IsCalculated() const { return bool(FDef.Calculate); }
    const TFieldDef& Def() const { return FDef; }
    TDataSet& DataSet() const { return FDataSet; }

    // A null reads as an empty text, 0, false or an invalid date.
    bool IsNull() const;
    QVariant Value() const; ///< null when the field is
    QString AsString() const;
    int AsInteger() const;
    qint64 AsInt64() const;
    double AsFloat() const;
    bool AsBoolean() const;
    QDateTime AsDateTime() const;
    QByteArray AsBytes() const;

    /// Converts to the column's kind; raises EConvertError when the value doesn't fit, and
    /// EDatabaseError when the dataset isn't being edited or the field is read-only.
    void SetValue(const QVariant& value);
    void Clear() { SetValue(QVariant()); }

    /// What a user reads: the value in the user's number and date format, or what OnGetText makes.
    QString DisplayText() const;
    QString DisplayText(const TRowView& row) const; ///< of any row, without OnGetText
    std::function<QString(const TField&)> OnGetText;

    QString DisplayLabel() const { return FDisplayLabel.isEmpty() ? Name() : FDisplayLabel; }
    void SetDisplayLabel(const QString& label) { FDisplayLabel = label; }
    bool ReadOnly() const { return FReadOnly; }
    void SetReadOnly(bool readOnly) { FReadOnly = readOnly; }
    /// A grid has no column for a hidden field unless its host adds one.
    bool Visible() const { return FVisible; }
    void SetVisible(bool visible) { FVisible = visible; }
    /// How many digits a real number shows behind the point; −1 for as many as it has.
    void SetShownDecimals(int decimals) { FShownDecimals = decimals; }

private:
    friend class TDataSet;
    TField(TDataSet& dataSet, const TFieldDef& def, int index)
        : FDataSet(dataSet), FDef(def), FIndex(index), FReadOnly(def.ReadOnly) {}

    TDataSet& FDataSet;
    const TFieldDef& FDef; ///< of the store
    int FIndex;
    bool FReadOnly;
    bool FVisible = true;
    int FShownDecimals = -1;
    QString FDisplayLabel;
};
