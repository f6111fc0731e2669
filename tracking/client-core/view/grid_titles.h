#pragma once

#include "tracking/client-core/view/tracking_view.h"

// Titles of workstations' columns, for the columns of any kind of grid: they need a FieldName, a
// Title, a Width and Visible.

/// Shows who read an element and when.
constexpr int LatimeColoanaPost = 170;

/// 5 for "Post5", "Post5Data" …; 0 for other columns.
int NrPostDinCampPost(const QString& fieldName);
/// Whether the lists of a window's progress show the column besides those of workstations.
bool EsteCampDetaliiFereastra(const QString& fieldName);

/// For the lists of windows and other elements: gives the workstations' columns their names, and
/// hides all others but the element's name, its place, its package and its defect.
template <class TColumn>
void RefaceTitluriPosturiInGrid(std::vector<TColumn>& columns, const TVistelBaza& view) {
    for (TColumn& column : columns) {
        if (const int post = NrPostDinCampPost(column.FieldName)) {
            column.Title = view.PostNr(post).Denumire;
            column.Width = column.Width > 0 ? column.Width : LatimeColoanaPost;
        } else {
            column.Visible = column.Visible && EsteCampDetaliiFereastra(column.FieldName);
        }
    }
}

/// For the list of orders: "Sudare (FinalFer3)".
template <class TColumn>
void RefaceTitluriCampuriFinale(std::vector<TColumn>& columns, const TVistelBaza& view) {
    for (TColumn& column : columns) {
        if (const int post = TVistelBaza::NrPostDinCampFinal(column.FieldName))
            column.Title = view.PostNr(post).Denumire + " (" + column.FieldName + ')';
    }
}
