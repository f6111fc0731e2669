#include "engine/maintenance/table_care.h"

#include "engine/catalogue/columns/columns.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/sql/text.h"

#include <QScopeGuard>

namespace {

constexpr char SetKeyColumns[] = "Deschidere;FU;Marca;SetF";

constexpr const char* Typologies[] = {
    "",
    "Fereastra",
    "Fereastra cu stulp",
    "Usa balcon cu toc inchis",
    "Usa balcon cu toc inchis",
    "Usa PSK",
    "Usa culisanta cu ridicare",
    "Usa intrare cu prag",
    "Fereastra pivotanta",
    "Usa PSK cu stulp",
    "Usa intrare cu toc inchis",
    "Usa intrare cu garnitura automata",
    "Usa intrare fara prag",
    "Usa intrare cu stulp si prag",
    "Usa intrare cu stulp si toc inchis",
    "Usa intrare cu stulp si garnitura automata",
    "Usa intrare cu stulp si fara prag",
    "Culisanta",
    "Usa balcon cu prag",
    "Usa balcon cu garnitura automata",
    "Usa balcon fara prag",
    "Usa balcon cu stulp si prag",
    "Usa balcon cu stulp si garnitura automata",
    "Usa balcon cu stulp si fara prag",
    "Usa pivotanta vertical",
};

std::unique_ptr<TZDClientDataSet> NewUnloggedTable(const TFieldDefs& columns) {
    auto table = std::make_unique<TZDClientDataSet>();
    table->FieldDefs() = columns;
    table->SetLogChanges(false);
    table->CreateDataSet();
    return table;
}

QVariantList SetKeyOf(const TDataSet& table) {
    QVariantList key;
    for (const QString& name : QString(SetKeyColumns).split(';'))
        key << table.FieldByName(name).Value();
    return key;
}

/// Where a set is offered, when nobody has said so yet.
void FillVisibility(TDataSet& list, bool isNew) {
    const QString kind = list.FieldByName("FU").AsString();
    for (const auto& [name, forKind] :
         {std::pair("VizibilLaFereastra", "Fereastra"), std::pair("VizibilLaUsa", "Usa"),
          std::pair("VizibilLaUsaBalcon", "Fereastra")}) {
        if (TField& visible = list.FieldByName(name); visible.IsNull()) {
            list.Edit();
            visible.SetValue(QString(isNew && kind == forKind ? "X" : ""));
        }
    }
    if (list.IsEditing())
        list.Post();
}

} // namespace

std::unique_ptr<TZDClientDataSet> NewCatalogueTable(const QString& fileName) {
    return NewUnloggedTable(CatalogueColumns(fileName));
}

std::unique_ptr<TZDClientDataSet> CreazaCdsBlocatori() {
    auto strikers = NewUnloggedTable(NestedTableColumns("cdsBlocatori"));
    strikers->SetIndexFieldNames("IndexCota;Cota;StDr;MinX;MaxX;MinY;MaxY");
    return strikers;
}

void CreazaTabelAccesoriiCulori(TFolderCache& cache, const QString& name) {
    cache.SaveTable(*NewUnloggedTable(CatalogueColumns(tabAccesoriiCulori)),
                    "AccesoriiCulori" + name + ".cds");
}

void CreazaTabelAccesoriiCuloriApl(TFolderCache& cache, const QString& name) {
    const QString file = "AccesoriiCuloriApl" + name + ".cds";
    cache.SaveTable(*NewCatalogueTable(file), file);
}

bool ActualizeazaContinutTabel_ListaSeturi(TClientDataSet& list, TClientDataSet& hardware) {
    if (!list.Active() || !hardware.Active())
        return false;
    const TControlsDisabler listUnwatched(list), hardwareUnwatched(hardware);
    const QStringList keyNames = QString(SetKeyColumns).split(';');
    list.SetIndexFieldNames(SetKeyColumns);
    bool added = false;
    for (hardware.First(); !hardware.Eof(); hardware.Next()) {
        const QVariantList key = SetKeyOf(hardware);
        const bool isNew = !list.FindKey(key);
        if (isNew) {
            list.Append();
            for (qsizetype i = 0; i < key.size(); ++i)
                list.FieldByName(keyNames[i]).SetValue(key[i]);
        }
        FillVisibility(list, isNew);
        added |= isNew;
    }
    hardware.SetIndexFieldNames(SetKeyColumns);
    const bool deleted = DeleteRowsWhere(
        list, [&](const TDataSet& set) { return !hardware.FindKey(SetKeyOf(set)); });
    hardware.SetIndexFieldNames({});
    return added || deleted;
}

void RenumeroteazaUnicSeturileDeFeronerie(TClientDataSet& hardware) {
    TClientDataSet sorted;
    sorted.OpenCopyOf(hardware);
    sorted.SetIndexFieldNames(QString(SetKeyColumns) + ";NrCrt;CanatInactiv;Cod_Mag;Culoare;MinX;"
                                                       "MaxX;MinY;MaxY;Latura;Referinta");
    const TControlsDisabler unwatched(hardware);
    hardware.SetIndexFieldNames({});
    hardware.EmptyDataSet();
    QVariantList set;
    int count = 0;
    for (sorted.First(); !sorted.Eof(); sorted.Next()) {
        if (const QVariantList key = SetKeyOf(sorted); std::exchange(set, key) != key)
            count = 0;
        const int number = sorted.FieldByName("NrCrt").AsInteger();
        AppendValuesOfSameName(sorted, hardware, {{"NrCrt", number < 1000 ? ++count : number}});
    }
}

bool VerificaTabelParamPerformanta(TClientDataSet& parameters, TDataSet& seriesSettings,
                                   const QString& series) {
    const TControlsDisabler unwatched(parameters);
    const auto unfilter = qScopeGuard([&] { seriesSettings.SetFiltered(false); });
    seriesSettings.SetFilter("SerieProfile=" + TextPentruFiltru(series));
    seriesSettings.SetFiltered(true);
    TClientDataSet models;
    models.CloneCursor(parameters);
    const auto nothing = NewUnloggedTable(parameters.FieldDefs());
    bool added = false;
    for (seriesSettings.First(); !seriesSettings.Eof(); seriesSettings.Next()) {
        const QVariant subSeries = seriesSettings.FieldByName("SubSerie").Value();
        for (int code = 1; code < int(std::size(Typologies)); ++code) {
            if (parameters.Locate("CodTipologie;SubSerie", {code, subSeries}))
                continue;
            AppendValuesOfSameName(models.Locate("CodTipologie", code) ? models : *nothing,
                                   parameters,
                                   {{"CodTipologie", code},
                                    {"SubSerie", subSeries},
                                    {"Tipologie", TipologieParamPerformanta(code)}});
            added = true;
        }
    }
    return added;
}

QString TipologieParamPerformanta(int code) {
    return code >= 0 && code < int(std::size(Typologies)) ? Typologies[code] : "";
}

void AppendValuesOfSameName(const TDataSet& source, TDataSet& target,
                            const QHash<QString, QVariant>& otherValues) {
    target.Append();
    for (int i = 0; i < source.FieldCount(); ++i) {
        const TField& field = source.Field(i);
        if (TField* same = target.FindField(field.Name()); same && !same->IsCalculated())
            same->SetValue(field.Value());
    }
    for (auto value = otherValues.begin(); value != otherValues.end(); ++value) {
        if (TField* field = target.FindField(value.key()))
            field->SetValue(*value);
    }
    target.Post();
}

bool DeleteRowsWhere(TDataSet& table, const std::function<bool(const TDataSet&)>& condition) {
    std::vector<TBookmark> rows;
    for (table.First(); !table.Eof(); table.Next()) {
        if (condition(table))
            rows.push_back(table.Bookmark());
    }
    for (const TBookmark& row : rows) {
        table.GotoBookmark(row);
        table.Delete();
    }
    return !rows.empty();
}
