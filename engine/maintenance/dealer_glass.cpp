#include "engine/maintenance/dealer_glass.h"

#include "engine/catalogue/table_kinds.h"
#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/maintenance/integrity.h"
#include "engine/maintenance/table_care.h"
#include "engine/maintenance/upgrades.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/structure.h"

#include <QFile>
#include <QScopeGuard>

namespace {

constexpr char DealerMark[] = "AditionalGlazing";

/// Changes of the table aren't logged until the guard goes.
[[nodiscard]] auto WithoutChangeLog(TClientDataSet& table) {
    const bool logged = table.LogChanges();
    table.SetLogChanges(false);
    return qScopeGuard([&table, logged] { table.SetLogChanges(logged); });
}

bool DeleteDealerRows(TClientDataSet& table) {
    if (!table.FindField(DealerMark))
        return false;
    const auto unlogged = WithoutChangeLog(table);
    table.SetFiltered(false);
    return DeleteRowsWhere(table, [](const TDataSet& row) {
        return !row.FieldByName(DealerMark).AsString().isEmpty();
    });
}

bool AddDealerRows(TClientDataSet& table, TDataSet& dealers, const QString& keyColumn,
                   QHash<QString, QVariant> fixedValues) {
    if (dealers.IsEmpty())
        return false;
    const auto unlogged = WithoutChangeLog(table);
    if (TField* mark = table.FindField(DealerMark))
        mark->SetReadOnly(false);
    table.SetIndexFieldNames(keyColumn);
    fixedValues[DealerMark] = "X";
    bool added = false;
    for (dealers.First(); !dealers.Eof(); dealers.Next()) {
        const QString key = '+' + dealers.FieldByName(keyColumn).AsString();
        if (table.FindKey({key}))
            continue;
        fixedValues[keyColumn] = key;
        AppendValuesOfSameName(dealers, table, fixedValues);
        added = true;
    }
    return added;
}

/// False for a file that is there and doesn't load.
bool LoadDealerFile(const TOVEngineBase& engine, TClientDataSet& dealers, const QString& file) {
    try {
        dealers.LoadFromFile(file);
        return true;
    } catch (const Exception& error) {
        engine.ShowMessage(error.Message());
        return false;
    }
}

void RefreshDealerFillings(const TOVEngineBase& engine) {
    TFolderCache& cache = engine.DateCache();
    const QString tableFile = TableFileName(tabTipuriUmplutura);
    const QString dealerFile = engine.VarOV().Path.sRootPath + "AditionalGlazing.cds";
    TZDClientDataSet dealers;
    if (!QFile::exists(dealerFile)) {
        cache.OpenTable(dealers, tableFile);
        dealers.EmptyDataSet();
        for (int layer = 1; layer <= 5; ++layer)
            StergeCampCDS(dealers, QString("CodUmplutura%1").arg(layer));
        dealers.SaveToFile(dealerFile);
    } else if (!LoadDealerFile(engine, dealers, dealerFile)) {
        return;
    } else if (ActualizeazaTabelTipuriUmplutura(dealers)) {
        dealers.SaveToFile(dealerFile);
    }
    TZDClientDataSet fillings;
    cache.OpenTable(fillings, tableFile);
    const bool deleted = StergeTermopaneDealer(fillings);
    if (AdaugaTermopaneDealer(fillings, dealers) || deleted) {
        cache.SaveTable(fillings);
        InregistreazaDataFisierului(engine, cache.Folder() + tableFile);
    }
}

void RefreshDealerScripts(const TOVEngineBase& engine) {
    TFolderCache& cache = engine.DateCache();
    const QString dealerFile = engine.VarOV().Path.sRootPath + "AditionalGlazingScript.cds";
    TZDClientDataSet scripts, dealers;
    cache.OpenTable(scripts, TableFileName(tabScriptPretTermopan), TFisierLipsa::InchideTabelul);
    if (!QFile::exists(dealerFile)) {
        if (!scripts.Active())
            return;
        dealers.OpenCopyOf(scripts);
        dealers.EmptyDataSet();
        dealers.SaveToFile(dealerFile);
    } else if (!LoadDealerFile(engine, dealers, dealerFile)) {
        return;
    }
    if (!scripts.Active())
        throw Exception("Table ScriptPretTermopan.cds does not exist");
    const bool deleted = StergeScriptTermopaneDealer(scripts);
    if (AdaugaScriptTermopaneDealer(scripts, dealers) || deleted)
        cache.SaveTable(scripts);
}

} // namespace

void ActualizeazaTermopaneDealer(const TOVEngineBase& engine) {
    if (!engine.CuBazaDeDate())
        return;
    RefreshDealerFillings(engine);
    RefreshDealerScripts(engine);
}

bool StergeTermopaneDealer(TClientDataSet& fillings) {
    return DeleteDealerRows(fillings);
}

bool AdaugaTermopaneDealer(TClientDataSet& fillings, TDataSet& dealers) {
    return AddDealerRows(fillings, dealers, "Denumire",
                         {{"CategorieConsum", "AditionalGlazing"}, {"SwPretLaMP", "X"}});
}

bool StergeScriptTermopaneDealer(TClientDataSet& scripts) {
    return DeleteDealerRows(scripts);
}

bool AdaugaScriptTermopaneDealer(TClientDataSet& scripts, TDataSet& dealers) {
    return AddDealerRows(scripts, dealers, "Cod", {});
}
