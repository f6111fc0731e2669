#pragma once

#include "desktop/controls/filter/internal/typed_filter.h"

#include <QWidget>

class QLineEdit;
class QPushButton;

/// The fields above one column: "from" and "to", or how a text is compared and the text.
class TColumnFilter : public QWidget {
    Q_OBJECT
public:
    TColumnFilter(TFilterKind kind, bool isSimple, QWidget* parent);

    TFilterKind Kind() const { return FKind; }
    TTypedFilter Typed() const;
    /// Invalid dates empty the fields; false when the column has no two fields for dates.
    bool SetDates(const QDate& from, const QDate& to);
    /// Empties the fields. How texts are compared stays, unless that needs no text.
    void Clear();

    /// The colours tell whether what stands here is in effect: what was applied, and why not.
    void ShowApplied(const TTypedFilter& applied, const QString& error = {});

    QLineEdit& LastField() const { return *FTo; }
    static int HeightFor(const QWidget& widget, bool isSimple);

signals:
    void Changed(); ///< by the user
    void Entered(); ///< Enter in the last field
    void Cancelled();
    void Focused();

protected:
    bool eventFilter(QObject* object, QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void changeEvent(QEvent* event) override;

private:
    void ShowComparison();
    void NextComparison();

    TFilterKind FKind;
    TComparison FComparison = TComparison::Contains;
    QLineEdit* FFrom = nullptr;
    QPushButton* FComparisonButton = nullptr;
    QLineEdit* FTo;
};
