#pragma once

#include "apps/mobile-server/protocol/methods.h"

#include <QList>

class TDataModuleTarkonClient;
class TDataSet;
struct TListaProfile;
struct TOptimizat;

/// A drawer with the offcuts in it.
struct TSertarFolosit {
    int Numar = 0;
    int NrBucati = 0;
};

/// The drawer for some more pieces: one with room, a free one before it, or the next one. The used
/// drawers come by their numbers.
int UrmatorulSertarLiber(const QList<TSertarFolosit>& used, int capacity, int pieces = 1);

/// Offcuts go into numbered drawers, and leave the stock once an optimisation has used them.
class TTarkonClientGestRest {
public:
    explicit TTarkonClientGestRest(TDataModuleTarkonClient& dm) : FdmTarkonC(dm) {}

    /// The label of an offcut ("R123") or of an optimisation ("O20240517").
    TRaspunsMesaj PrelucreazaCodBare(const QString& code);

private:
    TRaspunsMesaj ScoateResturiOptimizare(const QString& code);
    void ScoateRest(const QString& stock, const TListaProfile& profile, const TOptimizat& bar);
    TRaspunsMesaj PuneRestInSertar(const QString& code);
    QVariant AdaugaInStoc(const QString& stock, const TDataSet& rest);
    QVariant AlegeSertar(const QString& stock, const QString& group);

    TDataModuleTarkonClient& FdmTarkonC;
};
