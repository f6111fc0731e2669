#include "engine/maintenance/price_list.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/catalogue/columns/column_groups.h"
#include "engine/functions/prices/taxes.h"
#include "engine/maintenance/table_care.h"

namespace {

constexpr char ProfilePriceKey[] =
    "Cod_Mag;CategoriePretBaza;CategoriePretInt;CategoriePretExt;CategoriePretFlt";

bool IsFileOfAny(const TZDClientDataSet& table, TTabeleBazaDate kinds) {
    const std::optional<TTabelBazaDate> kind = KindOfTableFile(table.CachedFile.Path);
    return kind && kinds.Contains(*kind);
}

/// In the price list their name stands for their code.
bool IsKnownByName(const TZDClientDataSet& table) {
    return IsFileOfAny(table, {tabTipuriUmplutura, tabAccesorii});
}

void CopiazaPreturiInTabelExport(TZDClientDataSet& source, TDataSet& prices) {
    for (; source.Active() && !source.Eof(); source.Next()) {
        QHash<QString, QVariant> values{{"TabelSursa", source.CachedFile.Path}};
        if (IsKnownByName(source))
            values["Cod_Mag"] = source.FieldByName("Denumire").Value();
        if (!source.FindField("PretFinal"))
            values["PretFinal"] = source.FindField("ProcentRabat")
                                      ? QVariant(PretCuTaxe(source))
                                      : source.FieldByName("Pret").Value();
        if (!source.FindField("PretFinalCulAplDiferite") && source.FindField("PretCulAplDiferite"))
            values["PretFinalCulAplDiferite"] = PretCuTaxe(source, QString("PretCulAplDiferite"));
        AppendValuesOfSameName(source, prices, values);
    }
}

/// A table of the catalogue that takes prices back.
class TPricedTable {
public:
    TPricedTable(TFolderCache& cache, const TDataSet& prices) : FCache(cache), FPrices(prices) {}

    /// Of the price list's current row.
    bool TakeValues() {
        const QString file = FPrices.FieldByName("TabelSursa").AsString();
        if (file.compare(FTable.CachedFile.Path, Qt::CaseInsensitive) != 0)
            Open(file);
        if (!FTable.Active() || !FindRow())
            return false;
        FTable.Edit();
        for (int i = 0; i < FPrices.FieldCount(); ++i) {
            const TField& value = FPrices.Field(i);
            TField* target = FTable.FindField(value.Name());
            if (target && !FKey.contains(target->Name(), Qt::CaseInsensitive) &&
                value.Name().compare("Cod_Mag", Qt::CaseInsensitive) != 0)
                target->SetValue(value.Value());
        }
        FTable.Post();
        return true;
    }

    void Save() { FCache.SaveTable(FTable); }

private:
    void Open(const QString& file) {
        Save();
        FTable.Close();
        FTable.SetIndexFieldNames({});
        FCache.OpenTable(FTable, file, TFisierLipsa::InchideTabelul);
        if (!FTable.Active())
            return;
        FTable.SetLogChanges(false);
        FKey = KeyColumns().split(';');
        FTable.SetIndexFieldNames(IsKnownByName(FTable) ? "Denumire" : FKey.join(';'));
    }

    QString KeyColumns() const {
        if (FTable.FindField("CategoriePretBaza"))
            return ProfilePriceKey;
        const bool byColour = IsFileOfAny(
            FTable, {tabAccesoriiComp, tabSprosuriAplicateProfile, tabSprosuriInterioareProfile});
        return byColour && FPrices.FindField("CategorieCuloare") ? "Cod_Mag;CategorieCuloare"
                                                                 : "Cod_Mag";
    }

    bool FindRow() {
        QVariantList key;
        for (const QString& name : FKey)
            key << FPrices.FieldByName(name).Value();
        return FTable.FindKey(key);
    }

    TFolderCache& FCache;
    const TDataSet& FPrices;
    TZDClientDataSet FTable;
    QStringList FKey; ///< columns of the price list
};

} // namespace

std::unique_ptr<TZDClientDataSet> CreazaTabelExportPreturiComplet() {
    using namespace Column;
    auto prices = std::make_unique<TZDClientDataSet>();
    prices->FieldDefs() = Table({
        Text(50, "TabelSursa"),
        Text(150, "Cod_Mag"),
        Text(30, "CategorieCuloare CategoriePretBaza CategoriePretInt CategoriePretExt "
                 "CategoriePretFlt"),
        Text(200, "Denumire"),
        Text(10, "UM"),
        Real("Pret PretCulAplDiferite ProcentRabat"),
        Text(10, "GrupaRabat"),
        Real("ProcentVama ProcentAlteTaxe ProcentAlteTaxe2 ProcentAlteTaxe3 ProcentAlteTaxe4 "
             "AdaosFix PretFinal PretFinalCulAplDiferite"),
        Text(3, "Valuta"),
        Text(15, "GrupaPretGramaj"),
        Real("ProcentPierdere"),
        Whole("TermenAprovizionare"),
    });
    prices->SetLogChanges(false);
    prices->CreateDataSet();
    return prices;
}

std::unique_ptr<TZDClientDataSet> GenereazaTabelExportPreturiComplet(TFolderCache& cache) {
    auto prices = CreazaTabelExportPreturiComplet();
    TBazaDateCDS tab({tabProfilePreturi}, cache);
    for (const QString& series : tab.DenumiriiSeriiProfile()) {
        tab.SeteazaSerie(series);
        CopiazaPreturiInTabelExport(*tab.cdsProfilePreturi, *prices);
    }
    for (const TTabelBazaDate kind :
         {tabArticoleFeronerie, tabArticoleMontaj, tabTipuriUmplutura, tabUmpluturi, tabAccesorii,
          tabAccesoriiComp, tabSprosuriAplicateProfile, tabSprosuriInterioareProfile}) {
        TZDClientDataSet source;
        cache.OpenTable(source, TableFileName(kind), TFisierLipsa::InchideTabelul);
        CopiazaPreturiInTabelExport(source, *prices);
    }
    return prices;
}

int PreiaPreturiDinTabelComplet(TFolderCache& cache, TDataSet& prices) {
    for (const QString& required : (QString("TabelSursa;") + ProfilePriceKey).split(';'))
        prices.FieldByName(required);
    TPricedTable table(cache, prices);
    int found = 0;
    for (prices.First(); !prices.Eof(); prices.Next())
        found += table.TakeValues();
    table.Save();
    return found;
}
