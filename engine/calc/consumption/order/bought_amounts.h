#pragma once

#include "engine/design/items/item_consumption.h"
#include "engine/records/enumerations.h"

#include <QStringList>

class TDataSet;
class TOVTrsStringsV2;

// What is bought is not what is built in: these bring the rows of a whole order up to whole bars,
// sheets and packs. Each works on one table of consumption, whose filter is off.

/// What makes rows those of one article.
struct TConsumedArticle {
    QString CodSimplu;
    QString Culoare = {};
    QString SufixCod = {};
    QStringList OtherColours = {}; ///< that are cut from the same bars

    bool operator==(const TConsumedArticle&) const = default;
};

/// The colours of an order that are stocked as the article's, and pay for its bars by that mark.
QStringList ColoursStockedAs(const TConsumedArticle& article, const TDataSet& cutList,
                             TTipAjustareConsum mark);

/// The largest row takes what rounding has left between the rows and the metres of their bars.
void AjusteazaTotalProfil(TDataSet& table, const TConsumedArticle& article, double metres);
/// The same for a glass and the area of its sheets. What was cut from sheets with codes of their
/// own ("A=7.2;B=3.6;") goes under those. Raises Exception for a sheet that has the glass's code.
void AjusteazaTotalGeam(TDataSet& table, const QString& glass, double area, const QString& sheets,
                        const TOVTrsStringsV2& rs);
/// Up to a whole number of units, each row by its share. The rest becomes their loss.
void RotunjesteLaUnitate(TDataSet& table, const TConsumedArticle& article, double unit);
void AjusteazaLaCantitateMinima(TDataSet& table, const QString& initialCode, double minimum);

// For both tables of an order, in this order.
void AplicaPierderiProfile(TComandaCFU& order, TDataSet& losses);
void AplicaPierderiGeam(TComandaCFU& order, TDataSet& losses);
/// To whole bars, least quantities and packs.
void RotunjesteCeSeCumpara(TComandaCFU& order);

/// For tables that the user has edited: what that rounding made of a calculated quantity was no
/// edit, and becomes the calculated one. Else the order would buy it again each time.
void CountRoundingAsCalculated(const TConsumptionTables& edited, TDataSet& cutList);

/// Gives each window and panel the cost of its elements' rows, by category.
void CalculeazaPretPerCategorie(TComandaCFU& order);
