#pragma once

#include "engine/records/installation.h"
#include "foundation/messages/string_tree.h"
#include "foundation/text/string_list.h"

#include <QLocale>
#include <QVariant>

#include <functional>

class TDataSet;
class TFolderCache;

/// What the machine that welds mullions can do, and how its pieces are laid into drawers.
struct TSetariSuduraX {
    int NrCapete_SuduraX = 4;
    bool DoarBndV_SuduraX = false;      ///< vertical mullions only
    bool DoarBndCuWeld_SuduraX = false; ///< only those marked for welding

    // Limits of a frame's size and of the distances between axes; Null without one.
    QVariant DimRamaMin_SuduraX = QVariant::fromValue(nullptr);
    QVariant DimRamaMax_SuduraX = QVariant::fromValue(nullptr);
    QVariant DimRamaMaxOriz_SuduraX = QVariant::fromValue(nullptr);
    QVariant DimRamaMaxLatInalt_SuduraX = QVariant::fromValue(nullptr);
    QVariant DimMinAxAxTocBnd_SuduraX = QVariant::fromValue(nullptr);
    QVariant DimMinAxAxBndBnd_SuduraX = QVariant::fromValue(nullptr);

    // All mullions or none; none unless all, or all welded ones, run the same way.
    bool ToateBndSauNu_SuduraX = false;
    bool ToateBndAceeasiDirSauNu_SuduraX = false;
    bool ToateBndSudAceeasiDirSauNu_SuduraX = false;
    TStringList PerechiBndToc_SuduraX; ///< "mullion, frame" on each line
    bool BndSiDoarPeOParte_SuduraX = false;
    bool NuBndDinUsa_SuduraX = false;

    bool SertarBandouPerRama = false;
    bool SertarStulpDupaCcvInactiva = false;
    bool SertarPrSupSeparatDeToc = false;
    bool SertarToc_PrimeleCeleFaraCcv = false;

    void Reset_SetariCNC_Sudura() { *this = {}; }
    /// From the current row of the machines' settings; without one they are reset.
    void Set_SetariCNC_Sudura(const TDataSet* machineSettings);
    /// Whether the machine welds that mullion into that frame. Without pairs it welds all.
    bool PerechiBndToc_SuduraX_InLista(const QString& mullionCode, const QString& frameCode) const;
};

/// What an engine's parts share: its folders, its user, switches, and the collected messages.
class TVariabile_OV_Baza : public TSetariSuduraX {
public:
    TVariabile_OV_Baza();
    ~TVariabile_OV_Baza();

    // The installation and its data.
    TCaiOrvanta Path;
    QString sAppIniName;
    std::unique_ptr<TFolderCache> FccDateCache; ///< the catalogue's files
    QString sDateLocalePeServerX;               ///< the design database's kind, such as "SQLite"
    QString sDateTarkonPeServerX;               ///< and the tracking database's
    TStringList ServerBDParams;                 ///< of the server that the catalogue comes from
    std::function<void()> LoadServerBDParamsFromSpecificDB;
    std::function<void()> SaveServerBDParamsInSpecificDB;
    QString TestePath() const;

    // The user.
    QString sUserName = "0";
    QString sUserName_Cod = "0";
    QString sUserName_Nume;
    QString sUserName_Tel;
    QString sUserName_email;
    QString sUserName_Functie;
    QString sUserName_Dealer;
    QString sUserName_GrupaBazaDate;
    QString sUserName_Grupa;
    QString sUserName_UtilizatoriInGrupa;
    TStringList SL_UserName_SeriiPermise;

    // The machine settings in use.
    QString sDenSetariCNC;
    QString sDenSetariCNCVarianta;
    QString sCodSetariCNC;
    bool swIntreabaDacaSeSudeazaBandouri = false;

    // How saved orders are named.
    int Tip_NumeFisierSalvat = 1;
    QString Tip_NumeFisPersonalizat;

    bool swListProdDinOrice = false; ///< production documents may be listed from any order
    bool swArticoleGoaleLaInceput = false;
    bool swInregistrareCopieInComenzi = false;
    bool swBuzaTocVizibila = false;
    bool swAccCaAdausTocVizibil = true;
    bool swBlocheazaVerificareRezistenta = false;
    QLocale AFormatSettings;

    TStringTree Mesaje;
    TStringTree MesajeWarn;
};
