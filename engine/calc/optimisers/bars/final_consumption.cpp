/*
 * Scales the quantities of an offer's consumption to the lengths that the saved bar plans used for
 * it. Plans are collected from monthly tables and unpacked through a cache, and the bars of each
 * profile are divided among the offers cut from them. The shares are added up by article, meaning
 * code and full colour, and every row of an article is multiplied by the same ratio of length
 * taken to quantity computed. Articles that no plan covers keep their quantities.
 */
#include "engine/calc/optimisers/bars/final_consumption.h"

#include "engine/plans/saved_bar_plan.h"
#include "foundation/files/zip.h"
#include "foundation/numbers/rounding.h"
#include "foundation/schema/period_names.h"
#include "foundation/text/string_list.h"
#include "platform/data/connection.h"
#include "platform/data/dataset.h"
#include "platform/data/row_reader.h"

#include <set>

namespace {

struct TSavedPlanRow {
    // Table name, dot and plan number, so that equal numbers in two monthly tables stay apart in
    // the cache.
    QString Key;
    QByteArray Zipped;
    bool IsOfPiecesLeftOut;
};

std::vector<TSavedPlanRow> PlansOfOffer(TDbConnection& db, int offer,
                                        const TAdjustmentOptions& options) {
    const QDate today = db.ServerTime().date();
    const QStringList tables = options.TableExists ? QStringList() : db.TableNames();
    std::vector<TSavedPlanRow> plans;
    // The current month and the five before it; older plans aren't found. Going back from the 31st
    // lands on the last day of a shorter month, so no month is skipped.
    for (int months = 0; months <= 5; ++months) {
        const QString table = MonthlyName("Optimizari", today.addMonths(-months));
        if (!(options.TableExists ? options.TableExists(table)
                                  : tables.contains(table, Qt::CaseInsensitive)))
            continue;
        // The bars around the number keep offer 12 from matching |112|.
        TRowReader rows(db,
                        "SELECT NrOpti,Opti,OptiPrExOpti FROM " + table +
                            " WHERE CoduriUniceOferta LIKE :1",
                        {QString("%|" + QString::number(offer) + "|%")});
        while (rows.Next()) {
            const TRowView row = rows.Row();
            plans.push_back({table + '.' + row.AsString(0), row.AsBytes(1),
                             !row.AsString(2).trimmed().isEmpty()});
        }
    }
    return plans;
}

/// In metres; nothing when the offer has no piece there. The offer of the first piece gets what
/// rounding leaves over.
std::optional<double> ShareOfOffer(const TListaProfile& profile, int offer,
                                   bool countsPiecesLeftOut) {
    std::map<int, double> cutFor;
    // A multiset, because several pieces of one offer can have the same length and each must be
    // matched separately.
    std::multiset<std::pair<int, double>> leftOutOnBars; // left out, but with their room on a bar
    double bars = 0, cut = 0;
    const auto add = [&](const TDeOptimizat& piece) {
        cutFor[piece.CodUnicOferta] += piece.LungTaiere;
        cut += piece.LungTaiere;
    };
    for (const TOptimizat& bar : profile.Opti) {
        const bool returnsOffcut =
            bar.swCeARamasEsteRest && profile.OptiPtConsum == TTipAjustareConsum::tacNu;
        // A 6000 mm bar with 1500 mm left counts as 4.5 m if the rest is kept as an offcut, and as
        // 6 m otherwise.
        bars += (bar.Lung - (returnsOffcut ? bar.LungRamas : 0)) / 1000;
        for (const TDeOptimizat& piece : bar.Profile) {
            add(piece);
            if (piece.ExDebInOpti)
                leftOutOnBars.emplace(piece.CodUnicOferta, piece.LungTaiere);
        }
    }
    for (size_t i = 0; countsPiecesLeftOut && i < profile.ExOpti.size(); ++i) {
        const TDeOptimizat& piece = profile.ExOpti[i];
        // Extracting removes one match, so each piece on a bar excuses just one entry. Of two
        // excluded 800 mm pieces with one on a bar, the first is skipped and the second adds 0.8
        // m.
        if (leftOutOnBars.extract({piece.CodUnicOferta, piece.LungTaiere}))
            continue;
        bars += piece.LungTaiere / 1000;
        add(piece);
    }
    if (profile.Opti.empty() || !cutFor.contains(offer) || cut <= 0)
        return {};
    const std::vector<TDeOptimizat>& firstPieces = profile.Opti.front().Profile;
    if (firstPieces.empty() && !(countsPiecesLeftOut && !profile.ExOpti.empty()))
        return {};

    const auto shareOf = [&](double length) {
        return RotunjesteLaCifraBancar(length / cut * bars, -2);
    };
    // When the first bar is empty, no offer takes the remainder and each gets its rounded share.
    if (firstPieces.empty() || firstPieces.front().CodUnicOferta != offer)
        return shareOf(cutFor[offer]);
    // Subtracting the others' rounded shares makes the total come out exactly: 10 m over three
    // equal offers gives 3.33, 3.33 and, for this one, 3.34.
    double share = bars;
    for (const auto& [other, length] : cutFor)
        share -= other == offer ? 0 : shareOf(length);
    return share;
}

} // namespace

const TArrayOfTListaProfile& TCacheOptimizari::Add(const QString& key,
                                                   const QByteArray& zippedPlan) {
    // The entry exists before the reading, so after a failure GetOpti returns an empty plan and
    // the same cache doesn't try it again.
    TArrayOfTListaProfile& plan = FLista[key]; // stays empty when it can't be read
    plan = CitesteOptimizareProfile(DezarhiveazaStreamZip(zippedPlan));
    return plan;
}

const TArrayOfTListaProfile* TCacheOptimizari::GetOpti(const QString& key) const {
    const auto found = FLista.find(key);
    return found == FLista.end() ? nullptr : &found->second;
}

void AjusteazaConsumCuOptimizariFinale_ResturiIncluse(TDataSet& consumption, int codUnicOferta,
                                                      TDbConnection& designDatabase,
                                                      const TAdjustmentOptions& options) {
    TCacheOptimizari ownCache;
    TCacheOptimizari& cache = options.Cache ? *options.Cache : ownCache;
    const std::vector<TSavedPlanRow> rows = PlansOfOffer(designDatabase, codUnicOferta, options);
    // One plan made of left-out pieces is enough to stop counting them in all the offer's plans,
    // since they would otherwise count twice.
    const bool countsPiecesLeftOut = std::ranges::none_of(rows, &TSavedPlanRow::IsOfPiecesLeftOut);

    using TArticle = std::pair<QString, QString>;
    std::map<TArticle, double> taken, computed;
    for (const TSavedPlanRow& row : rows) {
        // Caught for each plan, so one that can't be read doesn't keep the others from counting.
        try {
            const TArrayOfTListaProfile* plan = cache.GetOpti(row.Key);
            for (const TListaProfile& profile : plan ? *plan : cache.Add(row.Key, row.Zipped)) {
                if (const auto share = ShareOfOffer(profile, codUnicOferta, countsPiecesLeftOut))
                    taken[{profile.Cod, profile.CuloareCompleta()}] += *share;
            }
        } catch (const Exception& error) {
            if (options.Log)
                options.Log->Add("Ajustare consum: " + error.Message());
        }
    }

    // With an index on, posting a changed quantity could move the row and make the loop miss or
    // repeat it.
    consumption.SetIndexFieldNames({});
    TField& quantity = consumption.FieldByName("Cantitate");
    const auto article = [&] {
        return TArticle(consumption.FieldByName("CodSimplu").AsString(),
                        consumption.FieldByName("Culoare").AsString());
    };
    // The totals have to be complete before the first row is changed.
    for (consumption.First(); !consumption.Eof(); consumption.Next())
        computed[article()] += quantity.AsFloat();
    for (consumption.First(); !consumption.Eof(); consumption.Next()) {
        const auto found = taken.find(article());
        if (found == taken.end() || computed[found->first] == 0)
            continue;
        consumption.Edit();
        // Rows of 4 and 6 with 12 taken become 4.8 and 7.2. A total of zero was skipped above, as
        // it can't be divided by.
        quantity.SetValue(quantity.AsFloat() * found->second / computed[found->first]);
        consumption.Post();
    }
}
