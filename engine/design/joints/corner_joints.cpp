/*
 * Chooses the joint where two bars meet and copies what it says into both: into the right end of
 * the one and the left end of the next. The search leaves the joints table on the row it settles
 * on and the setter reads the current row, so nothing may move the table in between. The ID stored
 * in the first bar is looked for before anything else on a later run, which is how a choice lasts.
 * The versions for a shape or a rectangle go around it and treat each corner as such a pair.
 */
#include "engine/design/joints/corner_joints.h"

#include "engine/design/openings/opening_queries.h"
#include "engine/functions/tables.h"

namespace {

/// What a joint says about one of the two bars.
struct TJointEnd {
    double Cota = 0;
    double CotaDesen = 0;
    double CotaOtel = 0;
};

/// One with nothing set stands for no joint.
struct TJoint {
    QString IDUnic = "-";
    QString Denumire;
    QString Cod;
    bool UnghiIntreg = false;
    bool PrindereMec = false;
    TJointEnd P1;
    TJointEnd P2;
};

// ID, name, code and marks hold for both bars, the measures for one each. When inverted, the row's
// Cota2 goes to P1 and its Cota1 to P2, because the row lists the two bars the other way round.
TJoint JointOfRow(const TCurrentRow& row, bool isInverted) {
    const auto end = [&](const QString& nr) {
        return TJointEnd{row.Real("Cota" + nr), row.Real("Cota" + nr + "Desen"),
                         row.Real("CotaOtel" + nr)};
    };
    return {.IDUnic = row.Text("IDUnicImbinare"),
            .Denumire = row.Text("DenImbinare"),
            .Cod = row.Text("CodImbinare"),
            .UnghiIntreg = row.IsMarked("UnghiIntreg"),
            .PrindereMec = row.IsMarked("PrindereMec"),
            .P1 = end(isInverted ? "2" : "1"),
            .P2 = end(isInverted ? "1" : "2")};
}

void Join(TProfil& p1, TProfil& p2, const TJoint& joint) {
    p1.IDUnicImbinareDr = p2.IDUnicImbinareSt = joint.IDUnic;
    p1.DenImbinareDr = p2.DenImbinareSt = joint.Denumire;
    p1.CodImbinareDr = p2.CodImbinareSt = joint.Cod;
    p1.UnghiIntregDr = p2.UnghiIntregSt = joint.UnghiIntreg;
    p1.PrindereMecDr = p2.PrindereMecSt = joint.PrindereMec;
    p1.CotaImbDr = joint.P1.Cota;
    p1.CotaImbDrDesen = joint.P1.CotaDesen;
    p1.CotaOtelImbDr = joint.P1.CotaOtel;
    p2.CotaImbSt = joint.P2.Cota;
    p2.CotaImbStDesen = joint.P2.CotaDesen;
    p2.CotaOtelImbSt = joint.P2.CotaOtel;
}

/// Bars of different widths in one line are cut square and screwed together.
void JoinInLine(TProfil& p1, TProfil& p2) {
    // The table isn't asked here. Name, code and the CotaOtel measures of both ends keep the
    // values they had.
    p1.IDUnicImbinareDr = p2.IDUnicImbinareSt = "implicit coliniar";
    p1.UnghiIntregDr = p2.UnghiIntregSt = true;
    p1.PrindereMecDr = p2.PrindereMecSt = true;
    p1.CotaImbDr = p1.CotaImbDrDesen = p2.CotaImbSt = p2.CotaImbStDesen = 0;
}

/// The most particular of the rows that may be chosen without being asked for.
bool LocateDefaultJoint(TDataSet& joints, const TProfil& first, const TProfil& second) {
    // Which of colour category 1, type 1, colour category 2 and type 2 are the bars' own
    constexpr int attempts[] = {0b1111, 0b1110, 0b1011, 0b1101, 0b0111, 0b1100, 0b1010, 0b1001,
                                0b1000, 0b0110, 0b0101, 0b0100, 0b0011, 0b0010, 0b0001, 0b0000};
    // A bit that is 1 asks for the bar's own value, a 0 for ALL: 0b1011 wants both colour
    // categories and type 2 to fit and type 1 to be ALL. The first hit ends the search and leaves
    // the table on its row, so the order of the attempts is the order of preference.
    return std::ranges::any_of(attempts, [&](int own) {
        const auto key = [&](int bit, const QString& value) { return own & bit ? value : "ALL"; };
        return joints.Locate(
            "CodProfil1;CodProfil2;CatCul1;TipProfil1;CatCul2;TipProfil2;Implicit",
            QVariantList{first.Cod, second.Cod, key(0b1000, first.CulBaza.CategorieCuloare),
                         key(0b0100, first.TipProfil), key(0b0010, second.CulBaza.CategorieCuloare),
                         key(0b0001, second.TipProfil), "X"});
    });
}

TProfile0123Coliniare StraightRunBeside(const TLatura& side) {
    using enum TProfile0123Coliniare;
    if (side.FEsteColiniaraCuLaturaSt)
        return P0P1Coliniare;
    return side.LDr()->EsteColiniaraCuLaturaDr() ? P2P3Coliniare : Nu;
}

} // namespace

bool CautaImbinarileLaColturiP1P2(TDataSet& joints, const TProfil& p1, const TProfil& p2,
                                  const TCornerOptions& options) {
    if (!joints.Active())
        return false;
    // Of several rows that fit, the same one wins for every caller.
    if (const QString order = "CodProfil1;CodProfil2;IDUnicImbinare";
        joints.IndexFieldNames() != order)
        joints.SetIndexFieldNames(order);

    const TProfil& first = options.InverseazaP1P2 ? p2 : p1;
    const TProfil& second = options.InverseazaP1P2 ? p1 : p2;
    const auto locate = [&](const QString& column, const QVariant& value) {
        return joints.Locate("CodProfil1;CodProfil2;" + column,
                             QVariantList{first.Cod, second.Cod, value});
    };
    const auto runsOn = [&](TProfile0123Coliniare run) {
        return options.ProfileColiniare == run && first.Cod == second.Cod;
    };
    // The first hit ends the chain with the table on its row. The stored ID must be found together
    // with both profile codes, so a bar that was changed to another profile falls through to the
    // later choices.
    return locate("IDUnicImbinare", p1.IDUnicImbinareDr) ||
           (runsOn(TProfile0123Coliniare::P0P1Coliniare) && locate("Cota2", 0)) ||
           (runsOn(TProfile0123Coliniare::P2P3Coliniare) && locate("Cota1", 0)) ||
           LocateDefaultJoint(joints, first, second);
}

void SeteazaImbinarileLaColturiP1P2(TDataSet& joints, TProfil& p1, TProfil& p2,
                                    const TCornerOptions& options) {
    // With EsteDejaPozitionat the current row is taken as it stands, whatever profiles it names.
    const bool isFound =
        joints.Active() && !joints.IsEmpty() &&
        (options.EsteDejaPozitionat || CautaImbinarileLaColturiP1P2(joints, p1, p2, options));
    if (isFound) {
        Join(p1, p2, JointOfRow(TCurrentRow(joints), options.InverseazaP1P2));
    } else if (options.ReseteazaDacaNuGaseste) {
        TJoint none; // but it is drawn as before
        none.P1.CotaDesen = p1.CotaImbDrDesen;
        none.P2.CotaDesen = p2.CotaImbStDesen;
        Join(p1, p2, none);
    }
}

void SeteazaImbinarileLaColturi(TDataSet& joints, TFormaNereg& shape, bool reseteazaDacaNuGaseste,
                                bool excludeDacaProfileleSuntIdentice) {
    const bool isTurned = shape.FParinteOchi && EOchiInTocCuDescExt(*shape.FParinteOchi);
    for (TLatura* side : shape.Laturi()) {
        TProfil& p1 = side->FProfil;
        TProfil& p2 = side->LDr()->FProfil;
        // Tested first, so equal profiles are left alone even where they run on in one line.
        if (excludeDacaProfileleSuntIdentice && p1.Cod == p2.Cod)
            continue;
        // Bars in one line with depths of 60 and 70 are joined without the table; with equal
        // depths the table decides.
        if (side->EsteColiniaraCuLaturaDr() && p1.C_Total != p2.C_Total)
            JoinInLine(p1, p2);
        else
            SeteazaImbinarileLaColturiP1P2(joints, p1, p2,
                                           {.InverseazaP1P2 = isTurned,
                                            .ProfileColiniare = StraightRunBeside(*side),
                                            .ReseteazaDacaNuGaseste = reseteazaDacaNuGaseste});
    }
}

void ReseteazaImbinarileLaColturi(TFormaNereg& shape) {
    for (TLatura* side : shape.Laturi())
        side->FProfil.ReseteazaImbColt();
}

void SeteazaImbinarileLaColturi(TDataSet& joints, TProfil& st, TProfil& dr, TProfil& sus,
                                TProfil& jos) {
    // Each call fills the right end of its first bar and the left end of its second, so the four
    // calls together do both ends of each bar. Swapped arguments would put a joint on the wrong
    // ends. With the default options, a corner without a row keeps its joint.
    SeteazaImbinarileLaColturiP1P2(joints, st, sus);
    SeteazaImbinarileLaColturiP1P2(joints, sus, dr);
    SeteazaImbinarileLaColturiP1P2(joints, dr, jos);
    SeteazaImbinarileLaColturiP1P2(joints, jos, st);
}

void ReseteazaImbinarileLaColturi(TProfil& st, TProfil& dr, TProfil& sus, TProfil& jos) {
    for (TProfil* bar : {&st, &dr, &sus, &jos})
        bar->ReseteazaImbColt();
}
