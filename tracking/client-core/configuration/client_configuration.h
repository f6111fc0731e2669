#pragma once

#include "tracking/client-core/connection/connection.h"

/// What a browser workstation is like.
struct TOptiuniClientSrv {
    int Post = 0;     ///< the workstation that it stands for
    QString FormaXML; ///< the layout of its page
    bool DoiUtilizatoriSimultan = false;
    QString FisierSunetOK; ///< sound of a registered read
    int BufferFerIntrePosturi_NrPost = 0;
    QString BufferFerIntrePosturi_Statie;
    QString PrefixModifText20;
    // The tracking frame: workstations shown as final, and its lists
    TStringList Urmarire_PosturiFinalFer;
    TStringList Urmarire_PosturiFinalAcc;
    bool Urmarire_ListaOf = false;
    bool Urmarire_ListaDesenFer = true;
    bool Urmarire_DetaliiFer = false;
    bool Urmarire_ListaAcc = false;
    bool RaportOpti_RaportSecundar = false; ///< the optimisation's second report
};

/// The configurations of the browser workstations, and the one chosen for this session. The table
/// is read when it is first needed, over an open connection.
class TConfigClientSrv {
public:
    explicit TConfigClientSrv(TOVConnection& connection);

    // Choosing. One that is missing or hidden leaves none chosen.
    const QString& CodConfig() const { return FCod; }
    void SetCodConfig(const QString& code) { Choose("Cod", code); }
    const QString& DenConfig() const { return FDenumire; }
    void SetDenConfig(const QString& name) { Choose("Denumire", name); }
    QStringList ListaDenumiri(); ///< those that can be chosen, in order
    void RefreshConfiguratie();  ///< after changes of the table

    const TOptiuniClientSrv& Optiuni() const { return FOptiuni; }
    /// After each choice: another workstation may be meant, or the same one with other settings.
    std::function<void()> OnChoice;

    TQuery& uqConfigClient(); ///< the table, for the page that edits it

private:
    void Choose(const QString& field, const QString& value);

    TOVConnection& FConnection;
    TQuery FTable{FConnection.ucDL()};
    QString FCod, FDenumire;
    TOptiuniClientSrv FOptiuni;
};
