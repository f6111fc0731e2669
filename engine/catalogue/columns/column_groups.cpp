/*
 * Turns short descriptions of columns into the field definitions of a table. Of() makes a group
 * from a string of names, Join() strings groups together and Table() appends them one by one, so
 * columns stand in the order in which they are written. The shared groups are built the same way,
 * and a change to one reaches each table that takes it.
 */
#include "engine/catalogue/columns/column_groups.h"

namespace Column {

TGroup Of(TFieldKind kind, const QString& names, int size) {
    TGroup group;
    for (const QString& name : names.split(' ', Qt::SkipEmptyParts))
        group.push_back({name, kind, size});
    return group;
}

// Both ends count, and %1 may occur more than once: ("X%1 Y%1", 0, 1) gives "X0 Y0 X1 Y1". The
// result is empty when last is below first.
QString Numbered(const QString& pattern, int first, int last) {
    QStringList names;
    for (int number = first; number <= last; ++number)
        names << pattern.arg(number);
    return names.join(' ');
}

TGroup Join(std::initializer_list<TGroup> groups) {
    TGroup all;
    for (const TGroup& group : groups)
        all.insert(all.end(), group.begin(), group.end());
    return all;
}

TFieldDefs Table(std::initializer_list<TGroup> groups) {
    TFieldDefs columns;
    for (const TFieldDef& column : Join(groups))
        columns.Insert(columns.Count(), column);
    return columns;
}

TGroup Price() {
    return Join({Real("Pret"), Text(3, "Valuta"), Text(10, "GrupaRabat"),
                 Real("ProcentPierdere ProcentRabat ProcentVama ProcentAlteTaxe ProcentAlteTaxe2 "
                      "ProcentAlteTaxe3 ProcentAlteTaxe4 AdaosFix")});
}

TGroup Reporting() {
    return Join({Text(30, "CategorieConsum"),
                 Text(70, "CatCentralizMontaj " + Numbered("Cat%1Centralizator", 1, 3)),
                 Text(20, Numbered("GrupaCentraliz%1", 0, 3)),
                 Whole("Gramaj"), // grams in one unit
                 Mark("FisaMontaj MaterialeMontaj ExportVidrel ExportOVTarkon")});
}

// Five lengths: LungBara, then LungBara2 to LungBara5. A table with this group mustn't name
// OptiPtConsum again, since Join() keeps repeats.
TGroup Bars() {
    return Join({Real("LungBara " + Numbered("LungBara%1", 2, 5)),
                 Mark("IgnoraLungMaxBara OptiPtConsum ImpartPrInDebLaBara")});
}

TGroup Sheets() {
    return Join({Whole("Opti_LatMinTaiere"), Real("Opti_GrosimeDisc"), Mark("Opti_SePoateRoti"),
                 Ascii(30, "Opti_DimColi"), Text(60, "Opti_CoduriColi")});
}

TGroup HardwareSetKey() {
    return Join({Ascii(10, "Deschidere FU"), Text(30, "Marca"), Text(50, "SetF")});
}

TGroup SizeRange() {
    return Of(TFieldKind::Int16, "MinX MaxX MinY MaxY");
}

} // namespace Column
