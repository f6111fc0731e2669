/*
 * Moves a user's changes to hardware between set tables, and swaps single articles inside one. Two
 * rows' columns carry the trace of a change: Cantitate is what the set holds now, CantitateInit
 * what it came with. When the new set came with the same articles as the old one, the differences
 * between the old set and its original are repeated by row ID; otherwise just handles, door
 * hinges, cylinders and locks are carried over, the last three through the same swap that a single
 * replacement uses. Most helpers work on the row that a table's cursor stands on, so the order of
 * searches, reads and writes matters.
 */
#include "engine/design/hardware-choice/set_edits.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/functions/hardware/hardware_catalogue.h"
#include "engine/functions/hardware/set_rows.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/model/window.h"
#include "engine/vocabulary/hardware_types.h"
#include "foundation/data/editing.h"
#include "foundation/data/field_values.h"
#include "foundation/text/lists.h"

namespace {

/// The ID of a row that the user added, until the set is numbered again.
constexpr int addedByUser = -1;

bool IsHandleRow(const TCurrentRow& row) {
    return TipArticol_RO_Maner(row.Text("TipArticol"));
}

// An added row has CantitateInit 0, so it counts as changed as soon as it has a quantity, just as
// an original does that was set to 0.
bool QuantityWasChanged(const TCurrentRow& row) {
    return row.Real("Cantitate") != row.Real("CantitateInit");
}

// Swapping an article

/// Goes to the article, or to its twin in a colour that suits the sash.
bool FindInSuitingColour(const TOchi& opening, TOwnCursor& articles, const QString& code) {
    // The view follows the cursor: the colour tested in the loop is that of the candidate just
    // found.
    const TCurrentRow article(articles);
    // The list has to be read while the cursor still stands on the caller's article, since the
    // searches below move it.
    const TStringList twins =
        CreeazaListaDinText(CitesteCampString(articles, "CoduriLaSchimbCuloare"));
    // The article itself is tried first, so with code A and twins B and C the order is A, B, C,
    // and a twin is taken only when A is missing or its colour doesn't suit.
    for (const QString& candidate : QStringList{code} + twins.Lines())
        if (articles.Find("Cod_Mag", {candidate.trimmed()}) &&
            CuloareFeronerieOK(opening, article.Text("Culoare")))
            return true;
    // No colour suited, and the cursor may now stand on a twin, so it goes back to the article
    // asked for.
    return articles.Find("Cod_Mag", {code});
}

// CantitateInit 0 makes the row count as added, and CodVechi lets
// PreiaModificari_BalamaUsa_Butuc_Broasca find which article to replace when the set is filled
// anew.
void MarkAsChosen(TDataSet& set, const TDataSet& articles, const QString& oldCode) {
    SetColumns(set, {{"ID", addedByUser},
                     {"Cod", TCurrentRow(articles).Text("Cod_Mag")},
                     {"CantitateInit", 0},
                     {"SelectatManual", "X"},
                     {"CodVechi", oldCode}});
}

/// The new hinge takes the old one's place on the sash. Its row is left to be posted.
void SwapHinge(TDataSet& set, const TDataSet& articles) {
    // Read first, because MarkAsChosen overwrites the code.
    const QString oldCode = TCurrentRow(set).Text("Cod");
    DubleazaInregistrare(set, {{"Cantitate", 0}});
    MarkAsChosen(set, articles, oldCode);
    // What this function doesn't write keeps the duplicated row's values, and that is what holds
    // the hinge in its place.
    for (const char* column : {"Culoare", "Denumire", "DenumireFurnizor", "Desen"})
        set.FieldByName(column).SetValue(articles.FieldByName(column).Value());
}

/// A handle, lock or cylinder is as the catalogue has it. Its row is left to be posted.
void SwapWholeArticle(TDataSet& set, const TDataSet& articles) {
    const auto value = [&](const char* column) { return set.FieldByName(column).Value(); };
    // All that the new row takes over is copied out now, as the old row is changed or deleted
    // before the new one exists.
    const QString oldCode = value("Cod").toString();
    const QVariant quantity = value("Cantitate"), leaf = value("CanatInactiv");
    const QVariant height = value("InaltimeManer"), wantedHeight = value("InaltimeManerCeruta");
    // An article that the set came with stays as a row of quantity 0, which records the change;
    // one that was itself added leaves no trace.
    if (value("CantitateInit").toDouble() != 0)
        ChangeCurrentRow(set, {{"Cantitate", 0}});
    else
        set.Delete();

    const TCurrentRow article(articles);
    // Swapping back revives the original row. With A at 1 of 1, a swap to B gives A 0 of 1 and B 1
    // of 0; swapping B for A deletes B, finds A at 0 and sets it to 1 of 1, so nothing counts as
    // changed.
    if (set.Locate("Cod;Cantitate", {article.Text("Cod_Mag"), 0})) {
        set.Edit();
    } else {
        set.Append();
        // Only columns that both tables have are copied. This comes before MarkAsChosen, whose
        // values must be the last ones written.
        for (int i = 0; i < set.FieldCount(); ++i)
            if (const TField* source = articles.FindField(set.Field(i).Name()))
                set.Field(i).SetValue(source->Value());
        MarkAsChosen(set, articles, oldCode);
        SetColumns(set, {{"CanatInactiv", leaf}});
    }
    SetColumns(set, {{"Cantitate", quantity}});
    if (TipArticol_RO_Broasca(article.Text("TipArticol")))
        SetColumns(set, {{"InaltimeManer", height}, {"InaltimeManerCeruta", wantedHeight}});
}

// Comparing sets

/// The articles that it came with, and how many of each, in an order of their own.
std::vector<std::pair<QString, double>> CompositionOf(TClientDataSet* set) {
    // Both compositions are read in the same order, so that they can be compared pair by pair.
    // Quantities are the initial ones: rows of A 2 of 2, B 0 of 1 and C 1 of 0 give A 2 and B 1,
    // whatever the user did since.
    TOwnCursor rows(set);
    if (rows.Active())
        rows.SetIndexFieldNames(hardwareSetOrder);
    std::vector<std::pair<QString, double>> articles;
    ForEachSetRow(&rows, [&](const TCurrentRow& row) {
        if (row.Real("CantitateInit") != 0)
            articles.emplace_back(row.Text("Cod"), row.Real("CantitateInit"));
    });
    return articles;
}

// Between two sets of the same articles

bool IsSameArticle(const TCurrentRow& original, const TCurrentRow& old, const TCurrentRow& fresh) {
    const auto isSameIn = [&](const QString& column) {
        return original.Text(column) == old.Text(column) &&
               original.Text(column) == fresh.Text(column);
    };
    // A different code is still the same article when the old and new rows both have a colour, the
    // colours differ, and the type agrees in all three rows. Changes made to a handle thus survive
    // a change of the hardware's colour.
    return isSameIn("Cod") || (old.IsMarked("Culoare") && fresh.IsMarked("Culoare") &&
                               old.Text("Culoare") != fresh.Text("Culoare") &&
                               original.IsMarked("TipArticol") && isSameIn("TipArticol"));
}

// A negative wanted height gives way to the actual one. The row must already be in editing, and
// the caller posts it.
void SettleWantedHeight(TDataSet& set) {
    const TCurrentRow row(set);
    if (row.Whole("InaltimeManerCeruta") < 0)
        SetColumns(set, {{"InaltimeManerCeruta", row.Whole("InaltimeManer")}});
}

// All three tables must stand on matching rows. A column is written only where the old row differs
// from its original: with quantities 2 in the original and 3 in the old row, the new row gets 3,
// while a column that the user left alone keeps the new set's value.
void RepeatChanges(TDataSet& fresh, const TDataSet& old, const TDataSet& original) {
    for (int i = 0; i < old.FieldCount(); ++i) {
        const TField& changed = old.Field(i);
        const TField* before = original.FindField(changed.Name());
        TField* target = fresh.FindField(changed.Name());
        // The layout writes a cutting length only where it cuts, so an old one would stay.
        if (!before || !target || changed.Value() == before->Value() ||
            changed.Name().startsWith("LungTaiere"))
            continue;
        // Editing starts at the first difference, so a row without any is neither opened nor
        // posted.
        PuneInEditare(fresh);
        target->SetValue(changed.Value());
    }
    if (!fresh.IsEditing())
        return;
    SettleWantedHeight(fresh);
    fresh.Post();
}

// One code may stand in several rows, so totals are compared and not single rows.
std::map<QString, double> QuantitiesByCode(TDataSet& set) {
    std::map<QString, double> quantities;
    ForEachSetRow(&set, [&](const TCurrentRow& row) {
        quantities[row.Text("Cod")] += row.Real("Cantitate");
    });
    return quantities;
}

/// What the user added stays only as far as the new set doesn't bring it by itself.
void TakeBackExcess(TDataSet& fresh, TDataSet& old) {
    const std::map<QString, double> before = QuantitiesByCode(old);
    std::map<QString, double> now = QuantitiesByCode(fresh);
    ForEachSetRow(&fresh, [&](const TCurrentRow& row) {
        const auto known = before.find(row.Text("Cod"));
        if (known == before.end())
            return;
        const double quantity = row.Real("Cantitate");
        // Never more than the row has above its initial quantity. If the old set had 3 in all and
        // the new one brings 3 by itself plus a copied row of 1, the total is 4: the row of 3
        // gives up 0 and the copied one gives up 1.
        const double taken =
            std::min(now[known->first] - known->second, quantity - row.Real("CantitateInit"));
        if (taken <= 0)
            return;
        // The running total falls, so that a later row of the same code gives up only what is
        // still in excess.
        now[known->first] -= taken;
        ChangeCurrentRow(fresh, {{"Cantitate", quantity - taken}});
    });
}

// From a set of other articles

/// Empty when its handles and espagnolettes go with all.
TStringList HandlesThatSuit(TOchi& opening) {
    TOwnCursor articles(opening.FOVEng.TabConsDeb().cdsArticoleFeronerie);
    TStringList codes;
    // The lists are joined: a handle suits when one article of the set names it, even if another's
    // list lacks it.
    ForEachSetRow(opening.FcdsSetFer.get(), [&](const TCurrentRow& row) {
        if ((IsHandleRow(row) || TipArticol_RO_CremonSauBroasca(row.Text("TipArticol"))) &&
            articles.Find("Cod_Mag", {row.Text("Cod")}))
            codes.AddStrings(
                CreeazaListaDinText(CitesteCampString(articles, "ManereComp").trimmed()));
    });
    return codes;
}

// The conditions run in this order because each search places the cursor that the next read
// depends on: the mark is read from the old row just located, and the code to replace from the new
// set's row.
void TakeChosenArticle(TOchi& opening, TDataSet& oldSet, bool (*locate)(TDataSet&, bool)) {
    const TCurrentRow old(oldSet);
    if (locate(oldSet, opening.FActiv) && old.IsMarked("SelectatManual") &&
        locate(*opening.FcdsSetFer, opening.FActiv))
        SchimbaArticolFeronerie(opening, TCurrentRow(*opening.FcdsSetFer).Text("Cod"),
                                old.Text("Cod"), true);
}

} // namespace

double SchimbaArticolFeronerie(TOchi& opening, QString codV, QString codN,
                               bool inclusivCoduriLaSchimbCuloare) {
    TOwnCursor articles(opening.FOVEng.TabConsDeb().cdsArticoleFeronerie);
    if (codV == codN || !articles.Find("Cod_Mag", {codN}))
        return 0;
    // This may move the cursor to a twin, so the article put in can have another code than codN.
    if (inclusivCoduriLaSchimbCuloare)
        FindInSuitingColour(opening, articles, codN);
    const TCurrentRow article(articles);
    const QString type = article.Text("TipArticol");
    const bool isHinge = TipArticol_RO_BalamaUsa(type);
    // The code is compared again, as the search for a colour may have led back to the very article
    // that is to be replaced.
    if (article.Text("Cod_Mag") == codV ||
        !(isHinge || TipArticol_RO_Maner(type) || TipArticol_RO_Broasca(type) ||
          TipArticol_RO_Butuc(type)) ||
        ProfileExVizualizare(opening.FOVEng, articles, opening.FParinteFereastraUsa->FTip))
        return 0;

    double moved = 0;
    // Ends only because each swap leaves no positive quantity under the old code in the row it
    // handled.
    while (cdsSetFer_LocateCodCuCantitatePozitiva(opening, codV)) {
        TDataSet& set = *opening.FcdsSetFer;
        opening.FParinteFereastraUsa->MarkChanged();
        // The quantity has to be added before the swap, which moves the cursor to another row.
        moved += isHinge ? 0 : TCurrentRow(set).Real("Cantitate");
        (isHinge ? SwapHinge : SwapWholeArticle)(set, articles);
        // AirGapsDemanded reads the gap from the set's rows, so it must be that of the new
        // article.
        SetColumns(set, {{"C_LuftMinCerut", articles.FieldByName("C_LuftMinCerut").Value()}});
        set.Post();
    }
    return moved;
}

bool ExistaManereOriginaleModificate(TDataSet& set) {
    return FindSetRow(&set, [](const TCurrentRow& row) {
        return IsHandleRow(row) && row.Real("CantitateInit") > 0 && QuantityWasChanged(row);
    });
}

bool SeturiFeronerieEgale(TClientDataSet* first, TClientDataSet* second,
                          TClientDataSet* reference) {
    TOwnCursor ofReference(reference);
    TOwnCursor ofSecond(second);
    // The composition below is taken from the reference, so a row deleted from the second set
    // shows only here.
    const bool lacksARow = FindSetRow(&ofReference, [&](const TCurrentRow& row) {
        return !ofSecond.Find("ID;Cod", {ofReference.FieldByName("ID").Value(), row.Text("Cod")});
    });
    return !lacksARow && CompositionOf(first) == CompositionOf(reference ? reference : second);
}

void PreiaModificariDinSetFeronerieVechi(TClientDataSet& newSet, TClientDataSet& oldSet,
                                         TClientDataSet& oldOriginal) {
    // Rows are matched by ID from here on, so an original that has a row with ID 0 is numbered
    // first, together with the old set that is compared with it.
    if (oldOriginal.Locate("ID", 0)) {
        SeteazaIDulInSetulDeFeronerie(oldOriginal);
        SeteazaIDulInSetulDeFeronerie(oldSet);
    }
    const TCurrentRow original(oldOriginal);
    const TCurrentRow fresh(newSet);
    ForEachSetRow(&oldSet, [&](const TCurrentRow& old) {
        if (oldOriginal.Locate("ID", old.Whole("ID"))) {
            // The views follow these searches, so both tables must be on the row before the
            // articles are compared.
            if (newSet.Locate("ID", old.Whole("ID")) && IsSameArticle(original, old, fresh))
                RepeatChanges(newSet, oldSet, oldOriginal);
        } else if (!oldOriginal.IsEmpty()) {
            // An ID that the original lacks means that the user added the row. An empty original
            // proves nothing, and then no row is taken for an addition.
            AdaugaInregistrareCopie(oldSet, newSet, {{"ID", addedByUser}});
            newSet.Edit();
            SettleWantedHeight(newSet);
            newSet.Post();
        }
    });
    // A row that the user deleted gets quantity 0 and stays, so that the new set still shows what
    // it came with.
    ForEachSetRow(&oldOriginal, [&](const TCurrentRow& row) {
        if (!oldSet.Locate("ID", row.Whole("ID")) &&
            newSet.Locate("ID;Cod", {row.Whole("ID"), row.Text("Cod")}))
            ChangeCurrentRow(newSet, {{"Cantitate", 0}});
    });
    // Has to come last: the totals must include the repeated quantities and the copied rows.
    TakeBackExcess(newSet, oldSet);
}

bool PreiaModificariManere(TOchi& opening, TClientDataSet& oldSet) {
    TZDClientDataSet* set = opening.FcdsSetFer.get();
    if (!set || !FindSetRow(&oldSet, [](const TCurrentRow& row) {
            return IsHandleRow(row) && QuantityWasChanged(row);
        }))
        return true;
    const TStringList suiting = HandlesThatSuit(opening);
    // Tested before anything is written, so a refusal leaves the new set's handles as they are.
    if (!suiting.IsEmpty() && FindSetRow(&oldSet, [&](const TCurrentRow& row) {
            return IsHandleRow(row) && !suiting.Contains(row.Text("Cod"));
        }))
        return false;

    // If an original handle was changed, the old handles replace all of the new set's, rows of
    // quantity 0 included. Otherwise the new set keeps its own and only gains the added ones that
    // have a quantity.
    const bool replacesAll = ExistaManereOriginaleModificate(oldSet);
    QSet<int> keptIDs;
    if (replacesAll)
        ForEachSetRow(set, [&](const TCurrentRow& row) {
            if (!IsHandleRow(row))
                return;
            // Noted before the deletion, while the new set can still show that it had the same
            // article under the same ID.
            if (oldSet.Locate("ID;Cod", {row.Whole("ID"), row.Text("Cod")}))
                keptIDs.insert(row.Whole("ID"));
            set->Delete();
        });
    ForEachSetRow(&oldSet, [&](const TCurrentRow& old) {
        constexpr int firstLastingID = 10000;
        if (!IsHandleRow(old) ||
            !(replacesAll || (old.Real("CantitateInit") == 0 && old.Real("Cantitate") > 0)))
            return;
        // An old ID below 10000 is kept only if the new set had that article under it: ID 7 stays
        // 7 on a match and is otherwise left empty.
        const int id = old.Whole("ID");
        AdaugaInregistrareCopie(
            oldSet, *set, {{"ID", id >= firstLastingID || keptIDs.contains(id) ? id : QVariant()}});
    });
    return true;
}

void PreiaModificari_BalamaUsa_Butuc_Broasca(TOchi& opening, TClientDataSet& oldSet) {
    TZDClientDataSet* set = opening.FcdsSetFer.get();
    if (!set)
        return;
    // The search serves as a loop: false goes on to the next old row, true ends it.
    FindSetRow(&oldSet, [&](const TCurrentRow& old) {
        const bool forActiveLeaf = !old.IsMarked("CanatInactiv");
        if (!old.IsMarked("SelectatManual") || !EsteBalamaUsa(oldSet, forActiveLeaf))
            return false;
        const auto isTheReplacedOne = [&](const TCurrentRow& row) {
            return row.Text("Cod") == old.Text("CodVechi") &&
                   row.Text("CanatInactiv") == old.Text("CanatInactiv");
        };
        // The replaced article on the same leaf is preferred, and failing that a door hinge of
        // that leaf. Either search leaves the cursor on the row whose code is swapped out.
        if (!FindSetRow(set, isTheReplacedOne) &&
            !LocateTipArticol_RO_BalamaUsa(*set, forActiveLeaf))
            return false;
        SchimbaArticolFeronerie(opening, TCurrentRow(*set).Text("Cod"), old.Text("Cod"), true);
        return !old.IsMarked("CodVechi"); // it doesn't say which it replaced, so it stands for all
    });
    TakeChosenArticle(opening, oldSet, LocateTipArticol_RO_Butuc);
    TakeChosenArticle(opening, oldSet, LocateTipArticol_RO_Broasca);
}

void PreiaModificariSetFer(TOchi& opening, const TOchi& ochiCuFero) {
    if (!opening.FRama || !ochiCuFero.FRama || !ochiCuFero.FcdsSetFer)
        return;
    TDetaliiCremon details;
    InaltimeManerDinSet(*ochiCuFero.FRama, &details);
    int usualHeight = 0;
    const bool isFixed = AreInaltimeManerFixa(opening.FOVEng, details.Cod, usualHeight);
    // Zero means that there is no height to take over. With a usual height of 1000, a wanted 1000
    // gives 0 and only the handles are taken, while 1100 stays 1100; a fixed height is passed on
    // as it is.
    const int height =
        !isFixed && details.InaltimeManerCeruta == usualHeight ? 0 : details.InaltimeManerCeruta;
    const bool keepsHeight = !isFixed && opening.FOVEng.SetariOV().Read_PastrareCotaManer(
                                             opening.FParinteFereastraUsa->FSerieProfile);

    // This fills the set again for the new height, and the other sash's handles are not copied
    // after it.
    if (height > 0 && !keepsHeight)
        return SeteazaInaltimeManerInSet(*opening.FRama, height);
    if (height > 0)
        SeteazaInaltimeManerInSetFortat(*opening.FRama, height);
    PreiaModificariManere(opening, *ochiCuFero.FcdsSetFer);
}
