#pragma once

#include "apps/mobile-server/protocol/methods.h"
#include "apps/mobile-server/workers/scanned_element.h"

/// Orders and items in one list, for older hand-helds.
TRaspunsPachet IntrOSinguraLista(const TRaspunsPachet2& answer);

/// Elements are scanned one by one; the code of a package ("PK…") then packs them.
class TTarkonClientPachetMobile {
public:
    explicit TTarkonClientPachetMobile(TDataModuleTarkonClient& dm) : FdmTarkonC(dm) {}

    TRaspunsPachet2 PrelucreazaCodBare2(const QString& code);
    QString NumarArticoleIntroduse() const; ///< "3 articole"
    void StergeLista() { FListaBC.Sterge(); }

private:
    TRaspunsMesaj Prelucreaza(const QString& code);
    TRaspunsMesaj CreeazaPachet(const QString& code);

    TDataModuleTarkonClient& FdmTarkonC;
    TListaBC FListaBC;
};

/// What a package holds.
class TTarkonClientContinutPachet {
public:
    explicit TTarkonClientContinutPachet(TDataModuleTarkonClient& dm) : FdmTarkonC(dm) {}

    TRaspunsPachet2 PrelucreazaCodBare2(const QString& code);

private:
    TDataModuleTarkonClient& FdmTarkonC;
};
