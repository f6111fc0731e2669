/*
 * Answers questions about the hardware table of an opening: which articles, quantities and colours
 * it has, on which side they lie and whether there is a handle. Some functions read the opening's
 * own FcdsSetFer, others the active leaf's through cdsSetFerOchiActiv, so for an inactive leaf the
 * two kinds look at different tables. Searches with FindSetRow move the table's cursor and leave
 * it on the row found; the quantity sums and AreCremonSiManer use a TOwnCursor instead and can be
 * called in the middle of a walk.
 */
#include "engine/design/hardware-sets/sash_set.h"

#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/functions/hardware/set_rows.h"
#include "engine/hardware/set_table.h"
#include "engine/model/window.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/lists.h"

namespace {

// Moves the cursor of the set it is given, to the row found or to the end, so the caller must not
// be walking that same cursor.
bool HasArticleType(TDataSet* set, const QString& type) {
    return FindSetRow(set, [&](const TCurrentRow& row) { return row.Text("TipArticol") == type; });
}

/// Of the opening that holds this sash, or else of any opening that lies on the same bar.
template <class TTest>
bool AnySashOnBar(const TOchi& opening, TPozitieProfilSDSJ side, TTest test) {
    // A holder settles the question alone; other openings on the bar are then not asked.
    if (const TOchi* holder = opening.HolderOfSash())
        return test(*holder);
    const int id = opening.ProfilLatura(side).IDUnicProfil;
    // The bar has to lie on the same side of both openings. If bar 7 is on the right of one and on
    // the left of its neighbour, a question about the right side doesn't reach the neighbour.
    return FirstThat(opening.FParinteFereastraUsa->FOchiuri, [&](const TOchi& other) {
        return other.FRama && other.ProfilLatura(side).IDUnicProfil == id && test(other);
    });
}

bool HasHingesOn(const TOchi& leaf, TPozitieProfilSDSJ side) {
    // It is enough that the active leaf has a set; its rows aren't looked at here.
    // AreBalamaleUsaPeLatura adds the test for an article type.
    return leaf.FRama && cdsSetFerOchiActiv(leaf) && PozLaturaBalamale(*leaf.FRama) == side;
}

bool HasAtHandleSide(const TOchi& opening, TPozitieProfilSDSJ side, const QString& type) {
    return AnySashOnBar(opening, side, [&](const TOchi& leaf) {
        // The row's own Latura column isn't read: an article of this type is taken to lie on the
        // leaf's handle side.
        return leaf.FActiv && leaf.FRama && HasArticleType(leaf.FcdsSetFer.get(), type) &&
               PozLaturaManerChiarSiFaraManer(*leaf.FRama).Latura == side;
    });
}

bool UsesColour(TDataSet* set, const QString& colour) {
    return FindSetRow(set, [&](const TCurrentRow& row) {
        // Rows with a quantity of 0 stay in the set but don't count as using their colour.
        return row.Text("Culoare") == colour && row.Real("Cantitate") > 0;
    });
}

void AddOnce(TStringList& messages, const QString& message) {
    if (!messages.Contains(message))
        messages.Add(message);
}

} // namespace

bool EOchiCuFeronerie(const TOchi& opening) {
    return opening.FRama && !opening.OpeningType().isEmpty();
}

bool EOchiCuFeronerieDimFaltPeste0(const TOchi& opening) {
    if (!EOchiCuFeronerie(opening))
        return false;
    const TRama& sash = *opening.FRama;
    // What remains between the two profiles must exceed 0.5 both ways: a height of 40 with 20 and
    // 20 leaves 0 and fails, 41 leaves 1 and passes.
    return sash.Height() - sash.ProfilSus().C_Buza - sash.ProfilJos().C_Buza > 0.5 &&
           sash.Width() - sash.ProfilSt().C_Buza - sash.ProfilDr().C_Buza > 0.5;
}

void Recreaza_FcdsSetFer(TOchi& opening) {
    // A table pointer obtained earlier from cdsSetFerOchiActiv has to be fetched again after this,
    // since it refers to the table that is replaced here.
    opening.FcdsSetFer = CreazaCdsSetFer();
    opening.FcdsSetFerOrig = CreazaCdsSetFer();
}

TZDClientDataSet* cdsSetFerOchiActiv(const TOchi& opening) {
    return opening.OchiActivOricare()->FcdsSetFer.get();
}

// What is in it

bool cdsSetFer_AreArticoleInactive(const TOchi& opening) {
    return FindSetRow(opening.FcdsSetFer.get(),
                      [](const TCurrentRow& row) { return row.IsMarked("CanatInactiv"); });
}

bool cdsSetFer_LocateCodCuCantitatePozitiva(const TOchi& opening, const QString& code) {
    return FindSetRow(opening.FcdsSetFer.get(), [&](const TCurrentRow& row) {
        return row.Text("Cod") == code && row.Real("Cantitate") > 0;
    });
}

bool cdsSetFer_LocateCoduriCuCantitatePozitiva(const TOchi& opening, const TStringList& codes) {
    return FindSetRow(opening.FcdsSetFer.get(), [&](const TCurrentRow& row) {
        return codes.Contains(row.Text("Cod")) && row.Real("Cantitate") > 0;
    });
}

void FurnizoriFeronerieDinSet(const TOchi& opening, std::map<QString, int>& quantities) {
    ForEachSetRow(opening.FcdsSetFer.get(), [&](const TCurrentRow& row) {
        // Quantities become integers row by row, so fractions of several rows are not added up
        // first. A supplier gets an entry even when its quantity is 0.
        quantities[row.Text("DenumireFurnizor")] += ClampedInt(row.Real("Cantitate"));
    });
}

bool SetFerEsteSchimbat(const TOchi& opening) {
    return FindSetRow(opening.FcdsSetFer.get(), [](const TCurrentRow& row) {
        // Compares with the initial quantity, so a row that was changed and then set back counts
        // as unchanged.
        return row.Real("Cantitate") != row.Real("CantitateInit");
    });
}

// Whoever asks for these two may be walking the set.

double CantitateArtFeroInSet(const TOchi& opening, const QString& code) {
    // The clone shows all rows, whatever filter the set itself has. For a missing or closed set it
    // stays closed, the walk visits nothing and the sum is 0.
    TOwnCursor set(cdsSetFerOchiActiv(opening));
    double quantity = 0;
    ForEachSetRow(&set, [&](const TCurrentRow& row) {
        if (row.Text("Cod") == code)
            quantity += row.Real("Cantitate");
    });
    return quantity;
}

double CantitateTipArtFeroInSet(const TOchi& opening, const QString& tipRO,
                                TPozitieProfilSDSJ position) {
    TOwnCursor set(cdsSetFerOchiActiv(opening));
    double quantity = 0;
    ForEachSetRow(&set, [&](const TCurrentRow& row) {
        if (position != ppNu &&
            PozitieLaturaDupaCampulLaturaFero(row.Text("Latura"), opening) != position)
            return;
        // A row counts once for its own type and, when blockers are asked for, once more for each
        // non-empty code in CoduriBlocatori. With quantity 2 and two codes, a row of type Blocator
        // adds (1 + 2) * 2 = 6, a row of another type 2 * 2 = 4.
        int pieces = row.Text("TipArticol") == tipRO;
        if (tipRO == "Blocator")
            for (const QString& code : CreeazaListaDinText(row.Text("CoduriBlocatori").trimmed()))
                pieces += !code.isEmpty();
        quantity += pieces * row.Real("Cantitate");
    });
    return quantity;
}

// What lies on a side

bool AreBalamalePeLatura(const TOchi& opening, TPozitieProfilSDSJ position) {
    return AnySashOnBar(opening, position,
                        [&](const TOchi& leaf) { return HasHingesOn(leaf, position); });
}

bool AreBalamaleUsaPeLatura(const TOchi& opening, TPozitieProfilSDSJ position) {
    return AnySashOnBar(opening, position, [&](const TOchi& leaf) {
        return HasHingesOn(leaf, position) && HasArticleType(cdsSetFerOchiActiv(leaf), "BalamaUsa");
    });
}

bool AreButucPeLatura(const TOchi& opening, TPozitieProfilSDSJ position) {
    return HasAtHandleSide(opening, position, "Butuc");
}

bool AreManerPeLatura(const TOchi& opening, TPozitieProfilSDSJ position) {
    return HasAtHandleSide(opening, position, "Maner");
}

// Its handle

bool AreCremonSiManer(const TOchi& opening) {
    TOwnCursor set(cdsSetFerOchiActiv(opening));
    // Both searches run on the clone, so wherever they leave it, the set's own cursor is not
    // affected.
    return set.Active() && LocateTipArticol_RO_CremonSauBroasca(set, opening.FActiv) &&
           LocateTipArticol_RO_Maner(set, opening.FActiv);
}

bool AreCremonSiManer(const TRama& frame) {
    return frame.FParinteOchi && AreCremonSiManer(*frame.FParinteOchi);
}

void Seteaza_FerAreManer(TOchi& opening) {
    TDataSet* set = cdsSetFerOchiActiv(opening);
    // The flag is a snapshot: it has to be set again after the set's rows change. The search gets
    // the table itself, not a clone, so the cursor may move.
    opening.FFerAreManer = set && set->Active() && LocateTipArticol_RO_Maner(*set, opening.FActiv);
}

// Its colour

QString CuloareFeronerieAleasa(const TOchi& opening) {
    // The result is still empty when the active leaf has no chosen colour either.
    return (opening.FCuloareFeronerieAleasa.isEmpty() ? *opening.OchiActivOricare() : opening)
        .FCuloareFeronerieAleasa;
}

bool CuloareFeronerieOK(const TOchi& opening, const QString& colour) {
    return colour.isEmpty() || colour == opening.FCuloareFixaFeronerie ||
           colour == CuloareFeronerieAleasa(opening);
}

bool AreCuloareFeronerieInSet(const TOchi& opening, const QString& colour) {
    return UsesColour(cdsSetFerOchiActiv(opening), colour);
}

QString AlegeCuloareFeronerieDinSet(const TOchi& opening) {
    TDataSet* set = opening.FcdsSetFer.get();
    // The order of the window's list decides: the first of its colours that the set uses wins,
    // however many rows have another.
    for (const QString& colour :
         ImparteTextInLista(opening.FParinteFereastraUsa->FCuloareFeronerieImplicita, ',', true))
        if (UsesColour(set, colour))
            return colour;
    const bool found = FindSetRow(set, [](const TCurrentRow& row) {
        return row.IsMarked("Culoare") && row.Real("Cantitate") > 0;
    });
    // FindSetRow has left the cursor on the row it found, so the colour can be read from the table
    // directly.
    return found ? TCurrentRow(*set).Text("Culoare") : QString();
}

// Messages

void MsgBlockSave_IntroducereSetFeronerie_Add(TOchi& opening, const QString& message) {
    AddOnce(opening.FMsgBlockSave_IntroducereSetFeronerie, message);
}

void MsgBlockReports_IntroducereSetFeronerie_Add(TOchi& opening, const QString& message) {
    AddOnce(opening.FMsgBlockReports_IntroducereSetFeronerie, message);
}

void MsgReports_IntroducereSetFeronerie_Add(TOchi& opening, const QString& message) {
    AddOnce(opening.FMsgReports_IntroducereSetFeronerie, message);
}
