#include "foundation/schema/common_tables.h"

using namespace column;

TTableDef SettingsTable(const QString& name) {
    return {
        name,
        {
            {"Categorie", WideText(100)},
            {"Denumire", WideText(100)},
            {"ValAnsiStr", AnsiText(10485760)},
            {"ValStr", WideText(10485760)},
            {"ValInt", Integer()},
            {"ValFloat", Decimal(10, 6)},
            {"ValBool", FixedFlag()}, // "X" for yes
            {"ValBlob", Blob(10485760)},
        },
        {{"Categorie", "Categorie,Denumire", true}},
    };
}

TTableDef ElementConsumptionTable(const QString& name) {
    return {
        name,
        {
            {"CodUnicOferta", Integer().Required()},
            {"IDUnicOferta", KeyText(20).Required()},
            // The element holds this code and the following ones, one for each of its pieces
            {"PrimulCodUnicElement", Integer().Required()},
            {"NrBucTotalElement", Integer().Required()},
            {"Pozitie", Integer().Required()},
            {"SubPozitie", WideText(10).Required()},
            {"SubPozitie2", WideText(15).Required()},
            {"OrdineCat", Integer().Required()}, // order of the categories in lists
            {"Categorie", WideText(30).Required()},
            {"Cod_Mag", WideText(50).Required()}, // article code, with its colour
            {"CodSimplu", WideText(50).Required()},
            {"CodCuloare", WideText(20).Required()},
            {"Denumire", WideText(100).Required()},
            // Quantities are those of one piece of the element
            {"CantitateInit", Number().Required()},
            {"Cantitate", Number().Required()}, // with losses
            {"NrBuc", Number().Required()},
            {"UM", WideText(10)}, // unit of measure
            {"Pret", Number()},
            {"PretCuTaxe", Number().Required()},
            {"PretFaraFormarePret", Number()},
            {"ProcentPierdere", Number().Required()},
            {"Gramaj", Integer()},
            {"MinuteNormare", Number()},      // labour minutes of one piece of the article
            {"MinuteNormareTotal", Number()}, // of all pieces of the element
            {"IDUnicProfil", Integer()},
            {"NrRama", Integer()},
            {"NrTermopan", Integer()},
            {"FisaMontaj", AnsiText(1)}, // "X": stands on the assembly sheet
            {"TermenAprovizionare", Integer()},
            {"GrupaCentraliz0", WideText(20)},
            {"GrupaCentraliz1", WideText(20)},
        },
        {{"IDUnicOferta", "IDUnicOferta,PrimulCodUnicElement"}},
    };
}
