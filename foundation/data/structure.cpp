#include "foundation/data/structure.h"

#include <algorithm>

bool AdaugaCampCDS(TClientDataSet& dataSet, const TFieldDef& field, const QString& after,
                   const QVariant& fill) {
    TFieldDefs defs = dataSet.FieldDefs();
    if (defs.IndexOf(field.Name) >= 0)
        return false;
    const int neighbour = defs.IndexOf(after);
    defs.Insert(neighbour < 0 ? defs.Count() : neighbour + 1, field);
    dataSet.ChangeStructure(defs);
    if (!fill.isValid())
        return true;

    TClientDataSet rows; // all of them, whatever the table shows
    rows.CloneCursor(dataSet, true);
    TField& added = rows.FieldByName(field.Name);
    for (rows.First(); !rows.Eof(); rows.Next()) {
        rows.Edit();
        added.SetValue(fill);
        rows.Post();
    }
    dataSet.MergeChangeLog();
    return true;
}

bool StergeCampCDS(TClientDataSet& dataSet, const QString& fieldName) {
    TFieldDefs defs = dataSet.FieldDefs();
    const int index = defs.IndexOf(fieldName);
    if (index < 0)
        return false;
    defs.Remove(index);
    dataSet.ChangeStructure(defs);
    return true;
}

bool ModificaDimensiuneCampCDS(TClientDataSet& dataSet, const QString& fieldName, int size) {
    TFieldDefs defs = dataSet.FieldDefs();
    const int index = defs.IndexOf(fieldName);
    if (index < 0 || defs[index].Size == size)
        return false;
    defs[index].Size = size;
    dataSet.ChangeStructure(defs);
    return true;
}

bool ModificaTipCampuriCDS(TClientDataSet& dataSet, const QStringList& fieldNames, TFieldKind kind,
                           int size) {
    TFieldDefs defs = dataSet.FieldDefs();
    for (const QString& name : fieldNames) {
        if (const int index = defs.IndexOf(name); index >= 0) {
            defs[index].Kind = kind;
            defs[index].Size = size;
        }
    }
    if (defs == dataSet.FieldDefs())
        return false;
    dataSet.ChangeStructure(defs);
    return true;
}

bool ConvertesteCDSLaUnicode(TClientDataSet& dataSet, const QString& fileName) {
    TFieldDefs defs = dataSet.FieldDefs();
    for (int i = 0; i < defs.Count(); ++i) {
        TFieldDef& def = defs[i];
        if (CampExclusDeLaUnicode(def.Name))
            continue;
        if (def.Kind == TFieldKind::Memo)
            def.Kind = TFieldKind::WideMemo;
        else if ((def.Kind == TFieldKind::String || def.Kind == TFieldKind::FixedString) &&
                 def.Size > 1) // one character is a mark, "X" or nothing
            def.Kind = TFieldKind::WideString;
    }
    if (defs == dataSet.FieldDefs())
        return false;
    dataSet.ChangeStructure(defs);
    dataSet.SaveToFile(fileName);
    return true;
}

bool CampExclusDeLaUnicode(const QString& fieldName) {
    static const QStringList names{"IDUnicOferta", "IDUnicClient",       "CreatIn",
                                   "NrFisiereCNC", "CoduriUniceComanda", "CoduriCicluProd",
                                   "Elemente",     "IncheiereExec",      "Test",
                                   "Test2",        "ValAnsiStr"};
    return names.contains(fieldName, Qt::CaseInsensitive);
}

void CopiazaFieldDefs(TFieldDefs& target, const TFieldDefs& source) {
    for (const TFieldDef& def : source)
        target.Insert(target.Count(), def);
}
