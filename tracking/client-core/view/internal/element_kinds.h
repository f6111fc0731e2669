#pragma once

#include "tracking/client-core/view/tracking_view.h"
#include "tracking/schema/table_names.h"

#include <array>

/// A kind of elements that workstations follow.
struct TFelElement {
    const char* Sufix; ///< of the columns about them: "Fer" in "FinalFer5"
    QString TOVTarkonTableNames::*Tabel;
    TStringList TVistelBaza::*PosturiFinal;
    // Columns of their list, separated by ",": those before the workstations', the first of which
    // numbers them, and those behind, besides what all kinds have
    const char* PrimeleCampuri;
    const char* AlteCampuri;
};

constexpr std::array<TFelElement, 5> FeluriElemente = {{
    {"Fer", &TOVTarkonTableNames::Ferestre, &TVistelBaza::PosturiFinalFer,
     "NrFer,Denumire,Locatie,DataLocatie,Pachet",
     "SerieProfile,NrFisiereCNC,WndCode,PachetData,NrDispLivrare,DataLivrare,NumeFisFerestre2"},
    {"Acc", &TOVTarkonTableNames::Accesorii, &TVistelBaza::PosturiFinalAcc,
     "NrFer,Denumire,NrBucatiTotal,Locatie,DataLocatie,Pachet",
     "LivrarePeFer,PachetData,NrDispLivrare,DataLivrare,NumeFisAccesorii2"},
    {"Term", &TOVTarkonTableNames::Termopane, &TVistelBaza::PosturiFinalTerm,
     "NrTermopan,Denumire,Locatie,DataLocatie,Pachet",
     "LivrarePeFer,CodBare,PachetData,NrDispLivrare,DataLivrare"},
    {"Rame", &TOVTarkonTableNames::Rame, &TVistelBaza::PosturiFinalRame,
     "NrRama,Denumire,Locatie,DataLocatie", ""},
    {"PrUnic", &TOVTarkonTableNames::ProfileUnice, &TVistelBaza::PosturiFinalPrUnic,
     "IDUnicProfil,Denumire,Locatie,DataLocatie", ""},
}};

/// What a column "FinalFer5" counts: the elements, and the workstation that hasn't read them.
struct TCampFinal {
    const TFelElement* Fel = nullptr; ///< null for other columns
    int Post = 0;
};
TCampFinal CampFinal(const QString& fieldName);
