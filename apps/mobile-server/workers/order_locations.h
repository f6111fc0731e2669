#pragma once

#include "apps/mobile-server/protocol/methods.h"

class TDataModuleTarkonClient;

/// Where all elements of an order lie. The order is found by a part of its internal code or by its
/// unique offer code, as the installation is set up.
class TTarkonClientLocatiiComanda {
public:
    explicit TTarkonClientLocatiiComanda(TDataModuleTarkonClient& dm) : FdmTarkonC(dm) {}

    TRaspunsLocatiiComanda PrelucreazaCodIntern(const QString& code);

private:
    struct TComanda {
        QString IDUnicOferta;
        QString Cod;
        int An = 0;
    };
    std::vector<TComanda> CautaComenzi(const QString& code);
    QString ListaLocatii(const TComanda& order);

    TDataModuleTarkonClient& FdmTarkonC;
};

/// Where the outer frame and the sashes of a window lie, found by any of its barcodes.
class TTarkonClientLocatiiTocCcv {
public:
    explicit TTarkonClientLocatiiTocCcv(TDataModuleTarkonClient& dm) : FdmTarkonC(dm) {}

    TRaspunsLocatiiTocCcv PrelucreazaCodBare(const QString& code);

private:
    TDataModuleTarkonClient& FdmTarkonC;
};
