#include "engine/hardware/set_table.h"

#include "engine/functions/hardware/set_rows.h"

const TFieldDefs& HardwareSetFields() {
    using enum TFieldKind;
    static const TFieldDefs fields{
        {"ID", Int32}, // -1 until a row that the user added is numbered
        {"NrCrt", Int32},
        {"Sortare", Int32},
        {"Cod", WideString, 30},
        {"Culoare", WideString, 25},
        {"Denumire", WideString, 100},
        {"DenumireFurnizor", WideString, 50},
        {"CantitateInit", Float}, // as the catalogue gave it; 0 in a row that the user added
        {"Cantitate", Float},     // 0 when the user removed the article
        {"InaltimeManer", Int32},
        {"InaltimeManerCeruta", Int32}, // the handle height that the user asked for
        {"Dornmass", Float},
        {"TipArticol", WideString, 20},
        {"AfisatPeOferta", String, 1},
        {"AfisCotaInDeb", String, 1},
        {"Evitare1Bandou", Int32}, // from here to there about the handle, no mullion may stand
        {"Evitare2Bandou", Int32},
        {"Latura", String, 12},
        {"Referinta", String, 15},
        {"DesenInvers", String, 1},
        {"Cota", Float},
        {"CotaProcent", Float},
        {"InvRAPID", Int32},
        {"CanatInactiv", String, 1}, // marked: for the inactive leaf of a pair
        {"IntExt", String, 2},
        {"Lungime", Float},
        {"Lungime2", Float},
        {"LungimeMin", Float},
        {"Lungime2Min", Float},
        {"MaxFalt", Float}, // the largest rebate that the catalogue allows for the article
        {"LungFalt", Float},
        {"LungDinDesen", Float}, // from here to BlocList: what the layout found
        {"C1", Float},
        {"C2", Float},
        {"LungTaiere1", Float},
        {"LungTaiere2", Float},
        {"UM", WideString, 3},
        {"PozProfilRO", String, 3},
        {"PozProfil2RO", String, 3},
        {"PunctX", Float},
        {"PunctY", Float},
        {"X1DirCeasPeFalt", Float},
        {"X2DirCeasPeFalt", Float},
        {"X1EndDirCeasPeFalt", Float},
        {"X2EndDirCeasPeFalt", Float},
        {"Capat1DirCeasPeFalt", Float},
        {"Capat2DirCeasPeFalt", Float},
        {"Dir1Piesa", UInt8},
        {"BlocList", WideMemo},
        {"LocMontaj", String, 3},
        {"Desen", WideMemo},
        {"OrdineDesenare", Int32},
        {"OrdinePozitionare", Int32},
        {"CoteBlocatori", Memo}, // a line for each locking point
        {"CoduriBlocatori", WideMemo},
        {"TipDesen1", String, 1},
        {"TipDesen2", String, 1},
        {"TipDesen3", String, 1},
        {"TipDesen4", String, 1},
        {"C_LuftMinCerut", Float},
        {"PosLatura", Int32},
        {"ParentID", Int32},
        {"ChildParentsIDs", String, 20}, // the row stays only with one of these ParentIDs
        {"SelectatManual", String, 1},
        {"CodVechi", WideString, 30}, // the article that the user replaced
    };
    return fields;
}

std::unique_ptr<TZDClientDataSet> CreazaCdsSetFer() {
    auto set = std::make_unique<TZDClientDataSet>();
    set->FieldDefs() = HardwareSetFields();
    set->CreateDataSet();
    set->SetLogChanges(false);
    set->SetIndexFieldNames(hardwareSetOrder);
    return set;
}

std::unique_ptr<TZDClientDataSet> CopyOfHardwareSet(const TClientDataSet* set) {
    if (!set)
        return {};
    auto copy = std::make_unique<TZDClientDataSet>();
    if (set->Active()) {
        copy->SetLogChanges(false);
        copy->OpenCopyOf(*set);
        copy->SetIndexFieldNames(set->IndexFieldNames());
    }
    return copy;
}
