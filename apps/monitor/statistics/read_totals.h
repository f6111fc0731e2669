#pragma once

#include "platform/data/client_dataset.h"
#include "tracking/client-core/reading/counters/read_statistics.h"

class TPosturiWatch;
struct TPostWatch;

/// What of the reads is counted, and when they were made.
struct TAlegereCitiri {
    QDateTime Inceput;        ///< first moment that counts
    QDateTime Sfarsit;        ///< first one that doesn't
    QString TaraLivrare = {}; ///< beginning of the delivery's country, for windows
    TTipTotalCitiri TipTotal = TTipTotalCitiri::Numar;
    bool VerificaSiPostSecundar = false; ///< a second user is credited, too
};

/// The reads of one calendar year are counted at a time, so the other end of a period follows the
/// one that was changed into its year. A period may end where the next year begins.
QDateTime SfarsitInAnul(const QDateTime& start, const QDateTime& end);
QDateTime InceputInAnul(const QDateTime& start, const QDateTime& end);

/// How much each user did at each workstation: a row for each user, with the columns "User" and
/// "Post1" to "Post20".
class TTotaluriCitiri {
public:
    /// Both must outlive it. Counted are the workstations for that kind of elements, and those for
    /// none in particular.
    TTotaluriCitiri(TOVConnection& connection, TPosturiWatch& workstations, TTipCitiri kind);

    TClientDataSet Randuri;
    QSet<int> PosturiFaraTotal; ///< whose condition doesn't fit these elements
    bool SeContorizeaza(const TPostWatch& post) const; ///< its column may have values

    /// Fills the rows; an error leaves none. The workstations' queries then hold the details, until
    /// they are reset.
    void Refresh(const TAlegereCitiri& choice);
    /// Calls back with the details of each workstation that has any, in their order.
    void ForEachDetail(const std::function<void(const QString& post, TQuery& details)>& use);

private:
    using TTotaluri = QMap<QString, QMap<int, double>>; ///< by user and workstation
    void Count(int index, const TAlegereCitiri& choice, TTotaluri& totals);

    TOVConnection& FConnection;
    TPosturiWatch& FPosturi;
    TTipCitiri FTip;
};
