#include "engine/functions/tables.h"

#include "engine/design/hardware-sets/sash_set.h"
#include "engine/hardware/set_table.h"
#include "engine/order-file/xml/records.h"
#include "engine/vocabulary/sides.h"
#include "foundation/data/editing.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/ciphers.h"

namespace {

TXmlName TableAttribute(const QString& name) {
    return name + ".CDSData";
}

void UpgradedTable(const TXmlElement& owner, const QString& name, TClientDataSet& table,
                   TPacking packing, const TLaCopiereRand& onOlderRow) {
    if (owner.IsWritten())
        owner.Write(TableAttribute(name), CDSInHex(table, packing == TPacking::Zip));
    else
        owner.Reading().LoadTable(table, HexInBytes(owner.Text(TableAttribute(name))), onOlderRow);
}

// Consumption

/// A row that is being copied from a table of other columns.
struct TOlderRow {
    const TDataSet& Stored;
    TDataSet& Row;

    bool Lacks(const QString& column) const {
        return !Stored.FindField(column) && Row.FindField(column);
    }
    void Fill(const QString& column, const QVariant& value) const {
        if (Lacks(column))
            Row.FieldByName(column).SetValue(value);
    }
    void FillFrom(const QString& column, const QString& source) const {
        Fill(column, CitesteCampVariant(Stored, source));
    }
};

void UpgradeConsumptionRow(const TDataSet& stored, TDataSet& target) {
    const TOlderRow row{stored, target};
    const bool hasFirstCode = !CitesteCampString(stored, "Cod_Mag_Initial").isEmpty();
    row.FillFrom("CantitateInit", "Cantitate");
    row.FillFrom("DenumireSimpla", "Denumire");
    row.FillFrom("Cod_Mag_Initial2", hasFirstCode ? "Cod_Mag_Initial" : "Cod_Mag");
    row.Fill("OrdineCat", 0);
    row.FillFrom("NrBucInit", "NrBuc");
}

void UpgradeElementRow(const TDataSet& stored, TDataSet& target, TDataSet& consumption) {
    UpgradeConsumptionRow(stored, target);
    const TOlderRow row{stored, target};
    for (const char* column : {"Valuta", "Denumire"})
        if (row.Lacks(column) &&
            consumption.Locate("Cod_Mag", CitesteCampString(stored, "Cod_Mag")))
            row.Fill(column, CitesteCampVariant(consumption, column));
}

void Campuri_FcdsDimDebGen_Diferite(const TDataSet& stored, TDataSet& target) {
    if (const TField* id = stored.FindField("ID_Profil"))
        target.FieldByName("IDUnicProfil").SetValue(id->Value());
}

void TableWithPrices(const TXmlElement& root, const QString& name, TClientDataSet& table,
                     const TLaCopiereRand& onOlderRow) {
    if (root.IsRead() || !root.Options().StergePreturi)
        return UpgradedTable(root, name, table, TPacking::Zip, onOlderRow);

    TClientDataSet copy;
    CopiazaCDSIdentic(table, copy);
    std::vector<TField*> prices;
    for (const char* column : {"Pret", "PretCuTaxe", "PretCuTaxeInitial", "PretFaraFormarePret"})
        if (TField* price = copy.FindField(column))
            prices.push_back(price);
    for (copy.First(); !copy.Eof(); copy.Next()) {
        copy.Edit();
        for (TField* price : prices)
            price->SetValue(1);
        copy.Post();
    }
    TableField(root, name, copy, TPacking::Zip);
}

// Hardware sets

/// One row for "so many, evenly" becomes a row for each.
void SpreadOverSide(TDataSet& set, TOrderReading& reading) {
    const int count = std::max(0, ClampedInt(std::trunc(TCurrentRow(set).Real("Cantitate"))));
    reading.Within(count, 0, 100, "Cantitate");
    set.FieldByName("Referinta").SetValue("SusSt");
    set.FieldByName("Cantitate").SetValue(1);
    for (int k = 1; k <= std::max(1, count); ++k) {
        if (k > 1)
            DubleazaInregistrare(set);
        set.FieldByName("CotaProcent").SetValue(RotunjesteLaCifra(100.0 * k / (count + 1), -1));
    }
}

void Campuri_FcdsSetFer_Diferite(const TDataSet& stored, TDataSet& set, TOrderReading& reading) {
    const TCurrentRow row(set);
    const TDataSet* article = reading.Row(tabArticoleFeronerie, "Cod_Mag", row.Text("Cod"));
    const auto reference = [&] {
        return article && !row.IsMarked("Referinta") ? CitesteCampString(*article, "Referinta")
                                                     : row.Text("Referinta");
    };
    if (!CitesteCampString(stored, "InaltimeManerModif").isEmpty())
        set.FieldByName("InaltimeManerCeruta").SetValue(set.FieldByName("InaltimeManer").Value());
    if (article && !stored.FindField("Culoare"))
        set.FieldByName("Culoare").SetValue(CitesteCampVariant(*article, "Culoare"));
    if (!CitesteCampString(stored, "CotaOpusa").isEmpty()) {
        set.FieldByName("DesenInvers").SetValue("X");
        set.FieldByName("Referinta").SetValue(ReferintaOpusa(reference()));
    }
    if (stored.FindField("CotaOpusa") && reference() == "Echidistant")
        SpreadOverSide(set, reading);
}

/// The set as it was before the user's changes.
std::unique_ptr<TZDClientDataSet> OriginalOfSet(const TClientDataSet& set) {
    std::unique_ptr<TZDClientDataSet> original = CopyOfHardwareSet(&set);
    std::vector<TBookmark> rows;
    for (int i = 0; i < original->RecordCount(); ++i)
        rows.push_back(original->BookmarkAt(i));
    for (const TBookmark& row : rows) {
        original->GotoBookmark(row);
        if (const double quantity = TCurrentRow(*original).Real("CantitateInit"); quantity != 0) {
            original->Edit();
            original->FieldByName("Cantitate").SetValue(quantity);
            original->Post();
        } else {
            original->Delete();
        }
    }
    return original;
}

void ReadHardwareSets(const TXmlElement& e, TOchi& opening) {
    if (e.Text(TableAttribute("FcdsSetFer")).isEmpty())
        return;
    TLaCopiereRand convert;
    if (e.IsOlderThan({12}) && e.Reading().Table(tabArticoleFeronerie))
        convert = [&](const TDataSet& stored, TDataSet& set) {
            Campuri_FcdsSetFer_Diferite(stored, set, e.Reading());
        };
    Recreaza_FcdsSetFer(opening);
    UpgradedTable(e, "FcdsSetFer", *opening.FcdsSetFer, TPacking::Zip, convert);
    UpgradedTable(e, "FcdsSetFerOrig", *opening.FcdsSetFerOrig, TPacking::Zip, convert);
    if (e.IsOlderThan({12, 0, 26}) || opening.FcdsSetFerOrig->IsEmpty())
        opening.FcdsSetFerOrig = OriginalOfSet(*opening.FcdsSetFer);
}

} // namespace

void TableField(const TXmlElement& owner, const QString& name, TClientDataSet& table,
                TPacking packing) {
    UpgradedTable(owner, name, table, packing, {});
}

void ConsumptionTable(const TXmlElement& root, TComandaCFU& order) {
    TableWithPrices(root, "FConsum", order.FConsum, UpgradeConsumptionRow);
}

void CalculationTables(const TXmlElement& root, TComandaCFU& order) {
    TableField(root, "FcdsSetariSeriiLoc", order.FcdsSetariSeriiLoc);
    TableWithPrices(root, "FConsumElement", order.FConsumElement,
                    [&](const TDataSet& stored, TDataSet& row) {
                        UpgradeElementRow(stored, row, order.FConsum);
                    });
    UpgradedTable(root, "FcdsDimDebGen", order.FcdsDimDebGen, TPacking::Zip,
                  Campuri_FcdsDimDebGen_Diferite);
    if (root.IsRead() || !order.FcdsAccCompPanlux.IsEmpty())
        TableField(root, "FcdsAccCompPanlux", order.FcdsAccCompPanlux, TPacking::Zip);
    TableField(root, "FTabelValute", order.FTabelValute);
    TableField(root, "FNecesarProfile", order.FNecesarProfile);
    TableField(root, "FValoriGlobale", order.FValoriGlobale);
}

void HardwareSetTables(const TXmlElement& e, TOchi& opening) {
    if (e.IsRead())
        return ReadHardwareSets(e, opening);
    const auto write = [&](const QString& name, const TClientDataSet* set) {
        e.Write(TableAttribute(name), set ? CDSInHex(*set, true) : QString());
    };
    write("FcdsSetFerOrig", opening.FcdsSetFerOrig.get());
    write("FcdsSetFer", opening.FcdsSetFer.get());
}
