#pragma once

#include <QDeadlineTimer>
#include <QHash>
#include <QStringList>

#include <bitset>

class TDataSet;
class TDateLoc;
struct TInstallationKeys;

// What the users of the design database may do. A right has a number, and is a column of UsersList.

namespace UserRight {
enum : int {
    MarkFirmOrderAgain = 0,
    DeleteOthersOffers = 1,
    ChangeOthersOffers = 2,
    ApproveTechnically = 5,
    ChangeOrders = 10,
    SeeOthersOffers = 12,
    MarkOthersFirmOrder = 16,
    AddBarsToStock = 18,
    ChangeBarsInStock = 19,
    ChangeApprovedOffers = 22,
    OptimiseBesideOthers = 24,
    SeeOnlyOwnGroup = 28,    ///< limits SeeOthersOffers
    ChangeOnlyOwnGroup = 29, ///< limits ChangeOthersOffers
    ChangeTrackedOrders = 30,
    ChangeFirmOrders = 33,
    MarkOldOffers = 34,
    CancelFirmOrder = 36,
    ChangeOffersInProduction = 41,
};
} // namespace UserRight
inline constexpr int LastRight = 42;
inline QString RightColumn(int right) {
    return 'R' + QString::number(right);
}

/// User "0", and everybody while there are fewer than two users, has all but those that limit.
bool IsUserRigthTrue(TDateLoc& db, const QString& user, int right);
bool IsCurrentUserRigthTrue(TDateLoc& db, int right);
void IsUserRigthRefresh(TDateLoc& db);        ///< else a change takes up to a minute to count
QStringList UtilizatoriInGrupa(TDateLoc& db); ///< of the current user's group

/// Whether the current user may only read the offers of that one.
bool OferteReadOnly(TDateLoc& db, const QString& creator);

/// Rights as older programs kept them, enciphered in one column.
bool AreDreptulInBlob(const QString& user, int right, const QByteArray& rights,
                      const TInstallationKeys& keys);

/// Makes a user of the table (UsersList) the engine's. Answers why not, or nothing.
QString VerificaLoginSiInregistreaza(TDateLoc& db, TDataSet& users, const QString& user,
                                     const QString& password);

/// The rights of all users, as they were at most a minute ago.
class TUserRights {
public:
    explicit TUserRights(TDateLoc& db) : FDb(db) {}

    bool Has(const QString& user, int right);
    QStringList GroupOf(const QString& user);
    void Refresh() { FValid = {}; }

private:
    struct TUser {
        QString Name;
        QString Grupa;
        std::bitset<LastRight + 2> Rights; ///< production tracking has one more
    };
    const TUser* Find(const QString& user); ///< reads them again when it is time

    TDateLoc& FDb;
    std::vector<TUser> FUsers;
    QDeadlineTimer FValid;
};
