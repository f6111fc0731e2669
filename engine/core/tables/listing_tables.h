#pragma once

#include "foundation/data/zd_client_dataset.h"

#include <vector>

/// A table as report templates and their scripts reach it.
struct TReportSource {
    QString UserName; ///< the table's without "cds"
    TZDClientDataSet* Table;
    bool CanBeMaster;

    QString ComponentName() const { return UserName + "DS"; }
};

/// The tables that an engine calculates in and prints from. All are open and empty at first, but
/// for cdsOfertare, whose columns each offer defines.
class TDateList {
public:
    /// `orderSorting` answers the setting by which several orders are sorted in one listing.
    explicit TDateList(std::function<int()> orderSorting);

    // For the calculation; reports don't see them.
    TZDClientDataSet cdsConsum;
    TZDClientDataSet cdsConsumPart; ///< of the part that the rules are working on
    TZDClientDataSet cdsConsumElmPart;
    TZDClientDataSet cdsDimDebGen;
    TZDClientDataSet cdsAccCompPanlux;

    // Offers, consumption, prices and purchases.
    TZDClientDataSet cdsOfertare, cdsAccesoriiProdus, cdsAccesoriiOferta;
    TZDClientDataSet cdsListareConsum, cdsListConsInsumat;
    TZDClientDataSet cdsFormarePret, cdsFormarePretFerUsi, cdsFormarePretAcc;
    TZDClientDataSet cdsComandaProfile, cdsComandaFeronerie, cdsComandaGeam, cdsComandaAcc;

    // Production and installation.
    TZDClientDataSet cdsListaFerUsi, cdsDimGeam, cdsDimFalt;
    TZDClientDataSet cdsListareDimDebGen, cdsDimDebitare, cdsListaDebitareProfile;
    TZDClientDataSet cdsImaginiProfileList;
    TZDClientDataSet cdsListaSuduri, cdsListaSuduri2, cdsListaSuduri3;
    TZDClientDataSet cdsListaSuduriEx, cdsListaSuduriEx2, cdsListaSuduriEx3;
    TZDClientDataSet cdsFisaMontaj, cdsFisaMontaj_Imb, cdsCentMontaj;

    // What the bar optimiser planned, and what it left out (ExOpti).
    TZDClientDataSet cdsBarlux, cdsDetaliiOpti, cdsProfileExOpti, cdsArmaturiProfileOpti;
    TZDClientDataSet cdsEticBarlux, cdsEticExOpti;

    TZDClientDataSet cdsTabelGol;   ///< one row, for a band that is printed once
    TZDClientDataSet cdsUserTable1; ///< whatever a script loads
    void Base64ToUserTable1(const QString& packet);

    std::vector<TReportSource> ReportSources();

    /// Takes back the filters and orders that a report has set.
    void SeteazaFiltruSiIndexTabeleListare();
    /// Empties those that each listing fills anew, and unlinks all from their masters.
    void GolesteTabeleListare();
    /// Gives cdsDimDebGen "IndexPrelucrareProfil", "IndexPrelucrareOtel" and
    /// "IndexInversOrdineGenerare", by the present setting.
    void SeteazaIndex_cdsDimDebGen();
    void CloseAll();

    /// Closes the table and gives it the columns of listed accessories, for more to be added.
    static void RecreazaTabelAccesoriiProdus_Simplu(TClientDataSet& table);

private:
    void DefinesteTabeleListare();
    std::vector<TZDClientDataSet*> AllTables();
    QString OrderSortKey() const;

    std::function<int()> FOrderSorting;
};
