#pragma once

#include "apps/workstation/settings/desk_windows.h"

#include <QRect>
#include <QString>

#include <array>

/// What this workstation keeps for itself, beside its number and its connection.
struct TWorkstationSettings {
    QString Lang; ///< plain name of the language

    // Reader
    QString ReaderPort; ///< of a serial scanner; for one that types, TipTastatura or empty
    QString FisierSunetOK;
    QString CaleFisierBarcodeTXT;
    bool DoiUtilizatoriSimultan = false;

    // Windows
    std::array<bool, DeskWindowCount> IsOpen{};
    std::array<QRect, DeskWindowCount> Places{}; ///< null: wherever the program puts it
    bool Tabel_Camp = true;     ///< the table window shows the element's tables …
    bool Tabel_TermFer = false; ///< … or the window's glass units
    int Buffer_NrPost = 0;
    QString Buffer_Statie;
    QString PrefixText20;
    bool CentrComenzi = true; ///< the summary is of orders, not of production cycles
    int OrdersWidth = 0;
    int DocumentZoom = 0; ///< percent; 0 until somebody chooses one

    // Printing
    std::array<QString, 3> PrinterDoc; ///< of document 1 to 3; empty: the default one
    int PrintDocXAuto = 0;             ///< document printed after each read; 0: none
    QString TexteSup;                  ///< texts printed on documents: a table as hexadecimal text
    int LabelTemplate = 0;             ///< of automatic labels, 1 to 3; 0: none
    bool EticImprImplicita = false;    ///< labels go as plain text to the default printer
    QString LabelPort;

    // Counter of reads
    bool VerificaSiPostSecundarLaContorCitiri = false;
    bool VerificaPerStatieLaContorCitiri = false;
    int VerificaContorCitiri_TipTotal = 0;
    double CoefMulAfisCitiri = 1;

    bool operator==(const TWorkstationSettings&) const = default;
};

/// The first one on the list of readers.
inline constexpr char TipTastatura[] = "Tip tastatura";

/// Raises EFileError when the settings can't be read.
TWorkstationSettings ReadWorkstationSettings();
/// Writes what differs from `known`, so that a value that nobody has changed isn't stored. Raises
/// EFileError.
void WriteWorkstationSettings(const TWorkstationSettings& settings,
                              const TWorkstationSettings& known);
