#include "engine/catalogue/columns/columns.h"
#include "engine/core/engine_base.h"
#include "engine/maintenance/upgrades.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/structure.h"
#include "foundation/files/files.h"
#include "foundation/records/colours.h"

namespace {

constexpr const char* PlateSizeColumns[] = {"LatimeMinPlaca", "LatimeMaxPlaca", "InaltimeMinPlaca",
                                            "InaltimeMaxPlaca"};

/// Changes the columns of a table of filling types; new ones are as new tables have them.
class TFillingColumns {
public:
    explicit TFillingColumns(TClientDataSet& table) : FTable(table) {}

    bool Changed = false;

    /// The names are separated by blanks; "B>A" puts B behind A.
    bool Add(const QString& names, const QVariant& fill = {}, int size = 0) {
        bool added = false;
        for (const QString& item : names.split(' ')) {
            TFieldDef column = FToday[FToday.IndexOf(item.section('>', 0, 0))];
            column.Size = size ? size : column.Size;
            added |= AdaugaCampCDS(FTable, column, item.section('>', 1), fill);
        }
        Changed |= added;
        return added;
    }
    void Drop(const QString& name) { Changed |= StergeCampCDS(FTable, name); }
    void Resize(const QString& name) {
        Changed |= ModificaDimensiuneCampCDS(FTable, name, FToday[FToday.IndexOf(name)].Size);
    }

private:
    TClientDataSet& FTable;
    const TFieldDefs FToday = CatalogueColumns(tabTipuriUmplutura);
};

void CategorisePanels(TDataSet& fillings) {
    for (fillings.First(); !fillings.Eof(); fillings.Next()) {
        for (const QString category : {"Panel", "Panou"}) {
            if (!fillings.FieldByName("Denumire")
                     .AsString()
                     .startsWith(category, Qt::CaseInsensitive))
                continue;
            fillings.Edit();
            fillings.FieldByName("Categorie1").SetValue(category);
            fillings.Post();
        }
    }
}

/// Room for "Termopan\NAME.jpg".
int SizeOfPicturePaths(const TDataSet& fillings) {
    const int name = fillings.FieldByName("Denumire").Index();
    qsizetype size = 80;
    for (int row = 0; row < fillings.RowCount(); ++row)
        size = std::max(size, fillings.RowAt(row).AsString(name).size() + 13);
    return int(size);
}

} // namespace

bool ActualizeazaTabelTipuriUmplutura(TClientDataSet& fillings) {
    fillings.SetLogChanges(false);
    const QString empty("");
    TFillingColumns columns(fillings);
    columns.Add("Grosime GrosimeSticla>Grosime AdausProcentFormaNereg AdausFixFormaNereg "
                "SuprafataMinima CatCentralizMontaj");
    columns.Resize("CatCentralizMontaj");
    columns.Add("Cat1Centralizator>CatCentralizMontaj Cat2Centralizator>Cat1Centralizator "
                "Cat3Centralizator>Cat2Centralizator GrupaCentraliz0>CatCentralizMontaj "
                "GrupaCentraliz1>Cat1Centralizator GrupaCentraliz2>Cat2Centralizator "
                "GrupaCentraliz3>Cat3Centralizator swConsum");
    columns.Add("Culoare", clAlb);
    columns.Add("DenumireVeche");
    columns.Add("Cumparat", empty);
    columns.Add("Gramaj ProcentPierdere TransmitantaSuprafata TransmitantaLiniara "
                "TransmitantaLiniaraAl>TransmitantaLiniara Sg_FactorSolar>TransmitantaLiniaraAl");
    columns.Add("Gaz", empty);
    if (columns.Add("Categorie1"))
        CategorisePanels(fillings);
    columns.Add("Categorie2 Categorie3 Categorie4 Categorie5 Categorie6 Furnizor Fonic_Rw Fonic_C "
                "Fonic_Ctr Ascuns");
    columns.Resize("Denumire");
    columns.Resize("DenumireVeche");
    columns.Add("TransLuminoasa PermLaEnergTotala ArePretLaBuc AditionalGlazing");
    columns.Drop("LocalGlazing");
    columns.Add("CodScriptPret UMScript CodScriptVerif SePoateRoti TermenAprovizionare");
    columns.Add("ExportVidrel ExportOVTarkon", "X");
    columns.Drop("swPretLaBuc");
    columns.Drop("ExMtrlDinPret");
    columns.Add("ZoneOf", empty);
    columns.Add("Tip CodAccesoriu CodGeamExport OptiPtConsum Opti_LatMinTaiere Opti_GrosimeDisc "
                "Opti_SePoateRoti Opti_DimColi Opti_CoduriColi DenumireTrad Functii");
    columns.Add("ProcentRabat>ProcentPierdere ProcentVama>ProcentRabat ProcentAlteTaxe>ProcentVama "
                "ProcentAlteTaxe2>ProcentAlteTaxe ProcentAlteTaxe3>ProcentAlteTaxe2 "
                "ProcentAlteTaxe4>ProcentAlteTaxe3 AdaosFix>ProcentAlteTaxe4");
    if (columns.Add("DbImage", {}, SizeOfPicturePaths(fillings))) {
        for (const char* size : PlateSizeColumns)
            columns.Add(size);
    }
    return columns.Changed;
}

void MoveFillingPictures(const TOVEngineBase& engine, TClientDataSet& fillings) {
    TFolderCache& cache = engine.DateCache();
    TZDClientDataSet old;
    cache.OpenTable(old, "ImaginiTipuriUmplutura.cds", TFisierLipsa::InchideTabelul);
    for (; old.Active() && !old.Eof(); old.Next()) {
        const QString name = old.FieldByName("Denumire").AsString();
        if (!fillings.Locate("Denumire", name))
            continue;
        fillings.Edit();
        for (const char* size : PlateSizeColumns)
            fillings.FieldByName(size).SetValue(old.FieldByName(size).Value());
        if (const QByteArray picture = old.FieldByName("ImaginePlaca").AsBytes();
            picture.size() > 10) {
            const QString path = "Termopan\\" + NumeFisierValid(name) + ".jpg";
            ShowUpgradeStatus(engine, path);
            cache.SaveFile("Images\\" + path, picture);
            fillings.FieldByName("DbImage").SetValue(path);
        }
        fillings.Post();
    }
}
