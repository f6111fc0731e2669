#pragma once

#include "engine/plans/glass/glass_plan.h"
#include "platform/data/client_dataset.h"

#include <functional>

class TOVTrsStringsV2;
class TVCLCanvasEml;

/// What a drawing writes on a pane.
enum class TTipAfisIdentificare {
    taiNumeComDesc1Desc2,
    taiNrCrtFata,
    taiNumeComDesc1NrCrtFata,
    taiNumeCom_Desc1_Desc2_NrCrtFata
};
using enum TTipAfisIdentificare;

/// The plans of all the glass of a job, with the tables and drawings that reports show of them.
class TPanluxBaza {
public:
    explicit TPanluxBaza(const TOVTrsStringsV2& texts);

    ArrayOfTListaGeamuri ListaGeamuri;

    /// Adds a pane, and its glass when that is new. Answers the pane, for the caller to complete.
    PanluxBaza::TDeOptimizat& AdaugaGeamLaListaInit(const QString& cod, const QString& den,
                                                    TSursaGeam sursaGeam,
                                                    const PanluxBaza::TDeOptimizat& pane);
    void FreeListaGeamuriOpti(int pozitie); ///< forgets one glass's plan
    void ClearAll();

    // Saved plans take the place of all that are here. One of an unknown version is told through
    // DoShowMessage and left out; a damaged one raises EFormatError.
    bool IncarcaListaOptimizari(const std::vector<QByteArray>& plans); ///< whether all were read
    void IncarcaOptimizareaDinTabel(const TDataSet& dataSet);          ///< from "Opti"
    std::function<void(const QString&)> DoShowMessage;

    // Tables for reports
    TClientDataSet cdsPanlux;         ///< sheets
    TClientDataSet cdsListaTermopane; ///< glass units
    TClientDataSet cdsListaGeamuri;   ///< panes
    TClientDataSet cdsListaCapeti;    ///< new offcuts
    /// Only the sheets of one glass; the other tables are emptied.
    void CreazaTabelOptimizare(int indexLista, bool afiseazaCoord, bool afiseazaDim);
    void CreazaTabelToateOptimizarile(bool afiseazaCoord, bool afiseazaDim);
    QString ListaNumereOpti() const { return FListaNumereOpti.join(','); }

    // Drawings
    struct TFont {
        QString Name = "Arial";
        int Size = 8;
    };
    TFont FFontDim, FFontDesc;
    bool FFontDimRotit90 = false;
    bool swAfiseazaCoord = false; ///< where each cut runs
    bool swAfiseazaDim = false;   ///< each pane's size
    void ReadFonts(const QString& listingSettingsFile);
    /// Draws a sheet, by the indexes in cdsPanlux, from the canvas's upper left corner.
    void Tipareste(int indiceCod, int indiceCoala, TVCLCanvasEml& suprafata, int dpi, double scara,
                   TTipAfisIdentificare identificare) const;

private:
    void EmptyTables();
    void ListSheets(int glass);
    void ListPane(const PanluxBaza::TDeOptimizat& pane);
    void ListOffcuts(int glass);

    const TOVTrsStringsV2& FRS;
    QStringList FListaNumereOpti;
};
