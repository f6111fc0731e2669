#pragma once

#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/summaries/summary.h"

/// The tables of a kind of summaries, and what their lines are.
struct TTabeleCentralizator {
    QString Lista;
    QString Linii;
    QString Campuri;
    const char* Cheie;          ///< column that tells a line from the others of its summary
    const char* Legatura;       ///< column that a line shares with the elements that it counts
    const char* CampuriProprii; ///< columns that each line has, separated by ","
    TStringList TUtilizatorTarkon::*CampuriModificabile;
};

inline TTabeleCentralizator TabeleCentralizator(const TOVTarkonTableNames& names,
                                                TTipCentralizator kind) {
    if (kind == TTipCentralizator::Comezi)
        return {names.ListaCentrComenzi,
                names.CentrComenzi,
                names.CampuriCentrComenzi,
                "CodUnicComanda",
                "CodUnicOferta",
                "NumeFisier,CodUnicComanda,CodUnicOferta",
                &TUtilizatorTarkon::CampuriModifCentrComenzi};
    return {names.ListaCentrCicluriProd,
            names.CentrCicluriProd,
            names.CampuriCentrCicluriProd,
            "CodCicluProd",
            "CodCicluProd",
            "CodCicluProd",
            &TUtilizatorTarkon::CampuriModifCentrCicluri};
}
