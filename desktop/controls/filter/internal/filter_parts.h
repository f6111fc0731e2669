#pragma once

#include "desktop/controls/filter/grid_filter.h"
#include "desktop/controls/filter/internal/column_chooser.h"
#include "desktop/controls/filter/internal/column_filter.h"

#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QSet>
#include <QTimer>

/// The widgets of a panel, and what it remembers.
struct TDBGridFilter::TParts {
    struct TColumn {
        QString FieldName;
        TColumnFilter* Fields;
        TTypedFilter Applied;
    };

    TDBGrid* Grid;
    QWidget* Row;       ///< above the titles
    QWidget* FieldArea; ///< above the columns
    QWidget* Buttons;   ///< over the right end of the row
    QLabel* MaxLabel;
    QPushButton* FilterButton;
    QPushButton* MenuButton;
    QLineEdit* Advanced;
    QWidget* MaxMarker;
    QLineEdit* Max;
    TColumnChooser* Chooser;
    QTimer Instant; ///< waits for a pause in the typing

    std::vector<TColumn> Columns;
    TDataSet* DataSet = nullptr;
    TSubscription Subscription;
    bool IsActive = false;
    bool IsSimple = false;
    bool IsInstant = false;
    bool WatchesMax = false;
    QString ExtraFilter1, ExtraFilter2;
    QString Order;                           ///< of a dataset that was closed
    QSet<QString> UserHidden, ProgramHidden; ///< in upper case

    TColumn* Find(const QString& fieldName);
    void DropFields();
};
