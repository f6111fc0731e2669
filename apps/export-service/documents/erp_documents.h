#pragma once

#include <QString>

#include <vector>

class TComandaCFU;

// The two kinds of XML document that the ERP takes.

/// What the documents give as their language. The orders' engine has to speak it, too, since it
/// makes the names of windows.
constexpr char LanguageOfDocuments[] = "Romana";

/// A line for each window and panel, with its sashes, their glass and what is delivered beside it,
/// and a line for each piece of the order's own accessories. Weights are those of the consumption
/// that was saved with the order.
QByteArray SalesOrderDocument(const TComandaCFU& order, const QString& idUnicOferta);

/// A code that was fixed on a window.
struct TWindowTag {
    QString IDUnicOferta;
    int NrFer = 0; ///< its position; window k of the panel at P has P × 1000 + k
    QString WndCode;
};
/// Each tag names a line of its order's document, and a frame of that line.
QByteArray TagsDocument(const std::vector<TWindowTag>& tags);
