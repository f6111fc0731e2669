#pragma once

#include "platform/data/connection.h"

/// What to scan in the sample plant. Codes of windows stand on a piece of their outer frame. They
/// are found in the tables as these are now, so a code stays right when the plant moves on; empty
/// for what there is none of.
struct TSampleCodes {
    // Badges
    QString Badge;          ///< of a worker who may work everywhere but where it is restricted
    QString SecondBadge;    ///< of another one
    QString InspectorBadge; ///< of one who may work at the restricted workstation, too
    QString AdminBadge;     ///< "Admin"; without its prefix it is the administrator's password

    // Windows, by how far they have come
    QString WindowNotStarted; ///< launched, read nowhere yet
    QString WindowInWork;     ///< read at the first workstations
    QString WindowFinished;   ///< in the store, on a location
    QString WindowDelivered;
    QString WindowDefect;
    QString WindowOfLastYear; ///< in the tables of the year before

    // Other pieces, of windows in work
    QString Sash;
    QString SingleProfile; ///< followed by itself
    QString Glass;
    QString Accessory;

    // What hand-helds scan
    QString Location;
    QString Package;
    QString Optimisation;  ///< whose offcuts are still in stock
    QString Offcut;        ///< that isn't in stock yet
    int DeliveryOrder = 0; ///< that is being loaded
};

/// `designDatabase` is the database that the connection works in.
TSampleCodes FindSampleCodes(TDbConnection& connection, const QString& designDatabase);
