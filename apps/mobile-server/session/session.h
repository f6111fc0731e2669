#pragma once

#include "apps/mobile-server/protocol/methods.h"
#include "apps/mobile-server/workers/delivery.h"
#include "apps/mobile-server/workers/location_registration.h"
#include "apps/mobile-server/workers/order_locations.h"
#include "apps/mobile-server/workers/packages.h"
#include "apps/mobile-server/workers/remnants.h"
#include "tracking/client-core/configuration/pocklet_configuration.h"

#include <optional>

struct TLogEntry;

/// What a hand-held can do, as long as its session lasts. protocol/methods.inc tells what each
/// method is for. Scans need a badge login and a configuration that offers their screen; those that
/// move something are logged.
class TDataSnapTarkonMobile : public TRemoteObject {
public:
    TDataSnapTarkonMobile();
    ~TDataSnapTarkonMobile() override;

    void KeppAlive() {}
    bool LoginOVTarkon(const QString& sCodBare);
    TRaspunsLogin LoginOVTarkon2(const QString& sCodBare, const QString& ALangASCII,
                                 const QString& ACodConfig);
    QDateTime LogOffOVTarkon();
    void SetLanguage(const QString& ALangASCII);

    TRaspunsMesaj InregProdFinit_PrelucreazaCodBare(const QString& sBC);
    TRaspunsMesaj InregProdFinit_PrelucreazaCodBareProfileUnice(const QString& sBC);
    TRaspunsMesaj InregProdFinit_PrelucreazaCodBareRame(const QString& sBC);
    TRaspunsMesaj InregProdFinit_SeteazaLocatiePrestabilita(const QString& sBC);
    QDateTime InregProdFinit_Reseteaza();

    TRaspunsLivrare Livrare_PrelucreazaCodBare(const QString& sBC);
    TRaspunsDispLivrare Livrare_SetNrDispLivrare(int Value);
    TRaspunsDispLivrare2 Livrare_SetNrDispLivrare2(int Value);
    TRaspunsDispLivrare2 Livrare_SetGrupaDispLivrare(int Value);

    QString PachetMobile_NumarArticoleIntroduse();
    TRaspunsPachet PachetMobile_PrelucreazaCodBare(const QString& sBC);
    TRaspunsPachet2 PachetMobile_PrelucreazaCodBare2(const QString& sBC);
    QDateTime PachetMobile_StergeLista();
    TRaspunsPachet ContinutPachet_PrelucreazaCodBare(const QString& sBC);
    TRaspunsPachet2 ContinutPachet_PrelucreazaCodBare2(const QString& sBC);

    TRaspunsLocatiiComanda LocatiiComanda_PrelucreazaCodIntern(const QString& sCodIntern);
    TRaspunsLocatiiTocCcv LocatiiTocCcv_PrelucreazaCodBare(const QString& sCodBare);
    TRaspunsMesaj GestRest_PrelucreazaCodBare(const QString& sBC);

    int CodUnicitatePocklet();
    QString ListaCodConfigPocklet();
    QString ListaDenConfigPocklet();
    void SetConfigPocklet(const QString& ACod);
    QString OptiuniPocklet();
    bool EsteUserTarkonAdmin();

private:
    /// What is remembered between the scans of one user.
    struct TWorkers {
        explicit TWorkers(TDataModuleTarkonClient& dm);

        TTarkonClientInregProdFinit InregProdFinit;
        TTarkonClientLivrare Livrare;
        TTarkonClientPachetMobile PachetMobile;
        TTarkonClientContinutPachet ContinutPachet;
        TTarkonClientLocatiiComanda LocatiiComanda;
        TTarkonClientLocatiiTocCcv LocatiiTocCcv;
        TTarkonClientGestRest GestRest;
    };

    /// The workers, for somebody who may use one of these screens. Raises Exception for others.
    TWorkers& Workers(TSetOfOptiuniPocklet screens);
    TDataModuleTarkonClient& LoggedIn() const; ///< raises Exception while nobody is
    bool IsBadge(const QString& code);
    template <class TWork>
    auto Scan(const QString& code, const TWork& work);
    template <class TWorker, class TAnswer>
    TAnswer LoggedScan(const char* action, TWorker& worker,
                       TAnswer (TWorker::*scan)(const QString&), const QString& code);
    void Log(const TLogEntry& entry) const;

    std::unique_ptr<TDataModuleTarkonClient> FdmTarkonC;
    std::optional<TWorkers> FWorkers;
    QString FCodConfig; ///< the chosen configuration; empty for none
};

/// The table of the methods, for the server.
TRemoteMethods MetodeTarkonMobile();
