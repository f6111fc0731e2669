#pragma once

#include "tracking/client-core/configuration/workstation.h"
#include "tracking/client-core/reading/found/found_element.h"

/// The windows of the order that was read which this workstation hasn't read yet.
class TFerestreRamase {
public:
    explicit TFerestreRamase(TOVConnection& connection);

    TQuery& uqTabFerRamase() { return FQuery; } ///< closed while nothing was found
    void Refresh(TFoundElement& found, const TPost& post);

private:
    TOVConnection& FConnection;
    TQuery FQuery;
};

/// The windows on their way from an earlier workstation to this one: read there, with something to
/// be read here.
class TBufferFerIntrePosturi {
public:
    explicit TBufferFerIntrePosturi(TOVConnection& connection);

    int NrPost = 0; ///< the earlier workstation; 0: there is no buffer
    QString Statie; ///< only what was read at this station of it; empty: at any

    TQuery& uqBufferFerIntrePosturi() { return FQuery; } ///< the newest 20, newest first
    void Refresh(const TPost& post);
    /// Marks the current window as passed here without a read of its own. False when there is none,
    /// or when somebody has read it meanwhile.
    bool MarcheazaCaCitita(const TPost& post, const QString& station);

private:
    QString YearSQL(int year, const TPost& post, bool isOlder) const;

    TOVConnection& FConnection;
    TQuery FQuery;
};
