#pragma once

#include "engine/core/installation_keys.h"
#include "engine/records/base_variables.h"

class TSetariDateCDS;

/// An engine's variables, with the stores of its settings.
class TVariabile_OV : public TVariabile_OV_Baza {
public:
    TVariabile_OV();
    ~TVariabile_OV();

    TInstallationKeys Keys;
    std::unique_ptr<TSetariDateCDS> SetariLocale; ///< this workstation's; null without a database
    std::unique_ptr<TSetariDateCDS> SetariDate;   ///< the catalogue's; null without one
    bool SetariDateInitializat() const;

    // Both trees of messages.
    int MesajeCount() const { return Mesaje.Count() + MesajeWarn.Count(); }
    void ClearMesaje();
    void StergeRadaciniGoale_Mesaje();

    // The server that the catalogue comes from.
    QString GetServerBDParam(const QString& name) const { return ServerBDParams.Value(name); }
    void SetServerBDParam(const QString& name, const QString& value);
    void LoadServerBDParam();

    // The catalogue's versions: of the program that wrote it, and of its tables' structure.
    int GetVersiuneOVInBD() const; ///< 0 when it doesn't tell
    int TechnicalDBVersionFromDB() const;
    bool TechnicalDBVersionOK() const;
    void SetTechnicalDBVersion();
};
