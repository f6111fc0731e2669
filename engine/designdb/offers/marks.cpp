/*
 * Sets, takes back and reads the marks in an offer's row. A mark is a text in its own column, and
 * the time of its last change stands in the column of that name behind "Data". Rights and age are
 * asked before the write, while the state of the marks themselves is left to the condition of the
 * UPDATE, so that test and write are one statement. A write whose condition fails changes no row,
 * so an empty answer doesn't prove that the mark was set.
 */
#include "engine/designdb/offers/marks.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/designdb/database.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/statements.h"
#include "foundation/translation/messages.h"

namespace {

// Both tests are needed: in SQL a NULL compared with '' is not true.
constexpr char NotInProduction[] = "TrecutInProductie='' OR TrecutInProductie IS NULL";

// False for a missing table as well as for a missing row. The table's name becomes part of the
// statement's text, where a parameter can't stand, hence CheckedName.
bool OpenOffer(TQuery& row, TDateLoc& db, const TOfferKey& offer, const QString& columns) {
    return db.TableExistsNow(offer.Table) &&
           OpenQuery(row,
                     "SELECT " + columns + " FROM " + CheckedName(offer.Table) +
                         " WHERE IDUnicOferta=:1",
                     {offer.IDUnicOferta});
}

// For "ComandaFerma" the server's time goes into "DataComandaFerma", in the same UPDATE. The
// condition narrows the row found by the key.
void WriteMark(TDateLoc& db, const TOfferKey& offer, const QString& column, const QString& mark,
               const QString& condition = {}) {
    TTableRows(db, offer.Table)
        .Update({{column, mark}, ServerNow(db.Dialect(), "Data" + column)},
                {"IDUnicOferta", offer.IDUnicOferta}, condition)
        .Run(db.ucDL);
}

} // namespace

std::optional<bool> EsteCampMarcatSQL(TDateLoc& db, const TOfferKey& offer,
                                      TTipCampMarcatOferte mark) {
    // Indexed by the value of the enumeration, so the order here must follow that of
    // TTipCampMarcatOferte.
    constexpr const char* columns[] = {"ComandaFerma", "AprobatTehnic", "TrecutInProductie"};
    TQuery row(db.ucDL);
    if (!OpenOffer(row, db, offer, columns[int(mark)]))
        return {};
    return EsteCampMarcat(row.Field(0).AsString());
}

QString MarcheazaComandaFerma(TDateLoc& db, const TOfferKey& offer) {
    TQuery row(db.ucDL);
    if (!OpenOffer(row, db, offer, "DataCreareMin, CreatDe") ||
        (row.Field(1).AsString() != db.UserName() &&
         !IsCurrentUserRigthTrue(db, UserRight::MarkOthersFirmOrder)))
        return {};

    TSetariOV& settings = db.FOVEng.SetariOV();
    settings.CitesteSetariDateLoc();
    const int mostDays = settings.Drept_VechimeMaxFerUsaPtComandaFermaSiAprobatTenic;
    const QDateTime oldest = row.Field(0).AsDateTime();
    // Whole days, cut off: with a limit of 30, an offer of 30 days and 23 hours still passes, one
    // of 31 days doesn't. A creation time ahead of the server's clock counts by its distance, and
    // an offer without a valid one isn't recent.
    const bool isRecent =
        oldest.isValid() && std::abs(oldest.secsTo(db.DataDePeServer())) / 86400 <= mostDays;
    // A limit below 1 switches the check of the age off.
    if (mostDays >= 1 && !isRecent && !IsCurrentUserRigthTrue(db, UserRight::MarkOldOffers))
        return FormatText(db.FOVEng.RS().rsNuAvetiDreptulDeComandaFermaSauAprobaTehnicXZile,
                          {QString::number(mostDays)});

    // Without that right the first mark stays: the UPDATE then meets just a mark that is empty or
    // was taken back by AnuleazaComandaFerma.
    WriteMark(db, offer, "ComandaFerma", db.UserName(),
              IsCurrentUserRigthTrue(db, UserRight::MarkFirmOrderAgain)
                  ? ""
                  : "ComandaFerma='' OR ComandaFerma IS NULL OR ComandaFerma LIKE '---%'");
    return {};
}

QString AnuleazaComandaFerma(TDateLoc& db, const TOfferKey& offer) {
    if (!IsCurrentUserRigthTrue(db, UserRight::CancelFirmOrder))
        return FormatText(db.FOVEng.RS().rsXNuAreDreptulDeAAnulaComandaFerma, {db.UserName()});
    // The "--- " keeps on record who took the mark back, while EsteCampMarcat reads it as not
    // marked.
    WriteMark(db, offer, "ComandaFerma", "--- " + db.UserName(), NotInProduction);
    return {};
}

void AprobaTehnic(TDateLoc& db, const TOfferKey& offer) {
    WriteMark(db, offer, "AprobatTehnic", db.UserName());
}

void RespingeTehnic(TDateLoc& db, const TOfferKey& offer) {
    WriteMark(db, offer, "AprobatTehnic", "--- " + db.UserName(), NotInProduction);
}

void MarcheazaCuXPeCeleMarcate(TDateLoc& db, TDataSet& rows, const QString& column,
                               int applyUpdateCount) {
    const TControlsDisabler quiet(rows);
    const TField& mark = rows.FieldByName(column);
    std::vector<TBookmark> marked; // first, since the rows may be sorted by their marks
    for (rows.First(); !rows.Eof(); rows.Next())
        if (!mark.AsString().isEmpty() && mark.AsString() != "X")
            marked.push_back(rows.Bookmark());
    int changed = 0;
    for (const TBookmark& row : marked) {
        rows.GotoBookmark(row);
        ChangeRow(rows, {{column, "X"}});
        auto* table = dynamic_cast<TClientDataSet*>(&rows);
        // With a limit of 2 and five marked rows, the table is written after the third; the last
        // two stay for the caller to write.
        if (table && ++changed > applyUpdateCount) {
            db.FOVEng.ApplyUpdatesCDS(*table);
            changed = 0;
        }
    }
}
