/*
 * Holds a saw's settings and decides for a piece whether that saw can cut it. One constructor
 * fills in a usual saw; the other reads a settings row and then corrects values that depend on one
 * another. Prepare changes the piece in place: it refuses by angle, squares odd ends, works out
 * the blade's loss and then refuses by range. Its answer names the setting that refused the piece.
 */
#include "engine/calc/optimisers/bars/machine.h"

#include "engine/core/tables/working_tables.h"
#include "foundation/data/field_values.h"

#include <QRegularExpression>

#include <climits>
#include <cmath>

namespace {

/// A notched end is two mitres.
double AngleOfMitre(double angle) {
    return angle == NotchedEnd ? 45 : angle;
}

bool IsAngle(double angle, double wanted) {
    return std::abs(AngleOfMitre(angle) - wanted) <= 0.1;
}

bool IsUsualAngle(double angle) {
    return IsAngle(angle, 45) || IsAngle(angle, 90);
}

bool IsWithin(double angle, int from, int to) {
    return AngleOfMitre(angle) >= from - 0.0001 && AngleOfMitre(angle) <= to + 0.0001;
}

// Holds references into the piece, so that one loop can treat both ends and write back; it mustn't
// outlive the piece.
struct TPieceEnd {
    double& Angle;
    double& Allowance;
};

std::array<TPieceEnd, 2> EndsOf(TDeOptimizat& piece) {
    return {{{piece.Unghi1, piece.C_DifA}, {piece.Unghi2, piece.C_DifB}}};
}

// Each odd end becomes square and gets the fixed allowance, and each 45 degree end shortens the
// inside by the width. With ends of 45 and 60, a total of 1000, a width of 70 and an allowance of
// 20, total and cut length become 1020 and the inside 950.
void AdaosLaNeregulat90(TDeOptimizat& piece, double width, int allowance) {
    int mitres = 0;
    for (const TPieceEnd& end : EndsOf(piece)) {
        mitres += IsAngle(end.Angle, 45);
        if (IsUsualAngle(end.Angle)) {
            end.Angle = std::round(end.Angle);
            continue;
        }
        end.Angle = 90;
        end.Allowance += allowance;
        piece.LungTotal += allowance;
    }
    piece.LungTaiere = piece.LungTotal;
    piece.LungInterior = piece.LungTotal - mitres * width;
}

// An end outside the machine's range is squared by geometry. At 60 degrees and a width of 70 the
// slope is tan(30) * 70, about 40.4, and goes to the inside length; at 120 it goes to the cut
// length. The fixed allowance is then added to all three lengths.
void AdaosLaNeregulatTrigonometric(TDeOptimizat& piece, double width, const TSetariCNC& machine) {
    for (const TPieceEnd& end : EndsOf(piece)) {
        if (IsWithin(end.Angle, machine.Deb_AdausLaNereg90_U1, machine.Deb_AdausLaNereg90_U2))
            continue;
        const double angle = AngleOfMitre(end.Angle);
        const double slope = std::abs(std::tan(qDegreesToRadians(90 - angle)) * width);
        (angle > 90 ? piece.LungTaiere : piece.LungInterior) += slope;
        end.Angle = 90;
        for (double* length :
             {&piece.LungTaiere, &piece.LungInterior, &piece.LungTotal, &end.Allowance})
            *length += machine.Deb_AdausLaNereg90;
    }
}

void SquareOddEnds(TDeOptimizat& piece, const TListaProfile& profile, const TSetariCNC& machine) {
    // Setting 1 picks the geometric way and 0 the fixed one; other values leave the piece alone.
    // The fixed way recomputes lengths from the total, so pieces with two usual ends are kept from
    // it.
    if (machine.Deb_AdausLaNereg90_Unghiuri == 1) {
        const bool isMullion = profile.TipProfilSimplu == TTipProfilSimplu::Bandou;
        AdaosLaNeregulatTrigonometric(piece, profile.C_Total * (isMullion ? 2 : 1), machine);
    } else if (machine.Deb_AdausLaNereg90_Unghiuri == 0 &&
               !(IsUsualAngle(piece.Unghi1) && IsUsualAngle(piece.Unghi2))) {
        AdaosLaNeregulat90(piece, profile.C_Total, machine.Deb_AdausLaNereg90);
    }
}

/// What a slanted cut takes of the bar. An end without an angle counts as square.
double CutWidth(double kerf, double angle) {
    // A kerf of 5 takes 5 / sin(45), about 7.07, at a mitre and 5 at a square end. The floor on
    // the sine prevents a division by zero at an angle of 0.
    const double sine = std::abs(std::sin(qDegreesToRadians(AngleOfMitre(angle))));
    return kerf <= 0.01 ? 0 : kerf / (sine < 0.001 ? 1 : sine);
}

QString RangeReason(const TDeOptimizat& piece, const TSetariCNC& machine) {
    if (machine.Deb_ExcludeDomeniuUnghi) {
        if (!IsWithin(piece.Unghi2, machine.Deb_ExcludeDomeniuUnghi_U1_2,
                      machine.Deb_ExcludeDomeniuUnghi_U2_2))
            return "Deb_ExcludeDomeniuUnghi 2";
        if (!IsWithin(piece.Unghi1, machine.Deb_ExcludeDomeniuUnghi_U1,
                      machine.Deb_ExcludeDomeniuUnghi_U2))
            return "Deb_ExcludeDomeniuUnghi 1";
    }
    const auto length = [&](TModExDomeniuOpti mode) {
        return mode == ModExDomeniu_Int ? piece.LungInterior : piece.LungTaiere;
    };
    const bool isInRange = length(machine.ModExcludereDomeniu1) >= machine.Domeniu1 &&
                           length(machine.ModExcludereDomeniu2) <= machine.Domeniu2;
    // ExInDomeniu chooses which side is refused. With limits of 300 and 6000, a length of 250 is
    // refused when it is off, and one of 1000 when it is on.
    if (isInRange != machine.ExInDomeniu)
        return {};
    return isInRange ? "swExcludeInDomeniu" : "swExcludeInAfaraDomeniului";
}

QList<TTipProfilSimplu> KindsLeftOutBy(const TDataSet& settings) {
    using enum TTipProfilSimplu;
    constexpr std::pair<TTipProfilSimplu, const char*> Switches[] = {
        {Toc, "Toc"},
        {Prag, "Prag"},
        {Ccv, "Cercevea"},
        {Bandou, "Bandou"},
        {Stulp, "Stulp"},
        {Otel, "Otel"},
        {Lacrimar, "Lacrimar"},
        {AdausToc, "AdausToc"},
        {Imbinare, "Leg"},
        {Bagheta, "Bagheta"},
        {SupBagheta, "SupBagheta"},
        {Nedeterminat, "ToateCelelalte"},
        {SprosInt, "ToateCelelalte"},
        {SprosExt, "ToateCelelalte"}};
    QList<TTipProfilSimplu> kinds;
    for (const auto& [kind, name] : Switches) {
        // An empty column leaves the kind out. The last three kinds share one switch, and a kind
        // that isn't in the table can't be left out.
        if (settings.FieldByName(QString("OptiPr") + name).AsString().isEmpty())
            kinds.append(kind);
    }
    return kinds;
}

// The member's type picks the overload; a flag is on when its column holds any text, "0" included.
void ReadSetting(const TField& field, bool& flag) {
    flag = !field.AsString().isEmpty();
}
void ReadSetting(const TField& field, int& number) {
    number = field.AsInteger();
}
void ReadSetting(const TField& field, double& number) {
    number = field.AsFloat();
}
void ReadSetting(const TField& field, QString& text) {
    text = field.AsString();
}
void ReadSetting(const TField& field, TModExDomeniuOpti& mode) {
    mode = TModExDomeniuOpti(field.AsInteger());
}

} // namespace

TCuttingMachine::TCuttingMachine() {
    NrStoc = NrSetariCNC = 1;
    Domeniu2 = Deb_LungMaxRest = INT_MAX;
    Deb_ExcludeDomeniuUnghi_U2 = Deb_ExcludeDomeniuUnghi_U2_2 = 180;
    Deb_GrosimeDisc = 5;
    Deb_GrosimeDiscDubla = true;
    Deb_PierdereLaInceput = Deb_PierdereLaSfarsit = 10;
}

TCuttingMachine::TCuttingMachine(const TDataSet& settings)
    : KindsLeftOut(KindsLeftOutBy(settings)) {
// The member's name doubles as the column's name, so renaming a member changes the column that is
// asked for.
#define READ(name) ReadSetting(settings.FieldByName(#name), name)
    READ(CodSetariMasini), READ(DenumireDoc), READ(NrStoc), READ(ExcludereProfile);
    READ(ExNereg), READ(Doar45Grade), READ(Deb_AdausLaNereg90), READ(Deb_AdausLaNereg90_Unghiuri);
    READ(Deb_AdausLaNereg90_U1), READ(Deb_AdausLaNereg90_U2);
    READ(ExDomeniu), READ(Domeniu1), READ(Domeniu2);
    READ(ModExcludereDomeniu1), READ(ModExcludereDomeniu2), READ(Deb_ExcludeDomeniuUnghi);
    READ(Deb_ExcludeDomeniuUnghi_U1), READ(Deb_ExcludeDomeniuUnghi_U2);
    READ(Deb_ExcludeDomeniuUnghi_U1_2), READ(Deb_ExcludeDomeniuUnghi_U2_2);
    READ(Deb_ExcludeCompletBoltele), READ(Deb_ExcludeTotulInAfaraDeBolte);
    READ(Deb_ExcludeCompletBagheteDinRameImpartite),
        READ(Deb_ExcludeCompletBagheteDinTocurileImpartite);
    READ(Deb_EticNuSeListeazaLaDebitare), READ(Deb_GrosimeDisc), READ(Deb_GrosimeDiscDubla);
    READ(Deb_PierdereLaInceput), READ(Deb_PierdereLaSfarsit), READ(Deb_LungMinIncarcare);
    READ(Deb_LungMaxRest), READ(Deb_LungRest2), READ(Deb_IndreaptaRest);
    READ(Deb_LMT2_DouaDimDeTaiereDeodata), READ(InvStDrLaTocExt), READ(ReorganizareSertar);
    READ(SertarBaghetaSeparat), READ(Opti_InvPrPeBara);
#undef READ
    NrSetariCNC = settings.FieldByName("NrSetariOpti").AsInteger();
    ExInDomeniu = CitesteCampBoolean(settings, "ExInDomeniu");
    Deb_IndreaptaSiPierderea = CitesteCampBoolean(settings, "Deb_IndreaptaSiPierderea");
    Grupe = settings.FieldByName("Grupe").AsString().trimmed().split(
        QRegularExpression("\r\n|[\r\n]"), Qt::SkipEmptyParts);
    SertarBaghetaSeparat |= Deb_LMT2_DouaDimDeTaiereDeodata;
    // Needs the values read above. A limit of 0, or one not above Deb_LungRest2, becomes no limit:
    // 500 beside a Deb_LungRest2 of 800 turns into INT_MAX.
    if (Deb_LungMaxRest == 0 || Deb_LungRest2 >= Deb_LungMaxRest)
        Deb_LungMaxRest = INT_MAX;
}

void TCuttingMachine::CutEverything() {
    // With ExDomeniu off, Prepare doesn't reach RangeReason at all. The allowance for odd ends and
    // the kinds left out stay as they were read.
    ExNereg = Doar45Grade = ExDomeniu = ExInDomeniu = Deb_ExcludeDomeniuUnghi = false;
    Deb_ExcludeCompletBoltele = Deb_ExcludeTotulInAfaraDeBolte = false;
}

QString TCuttingMachine::Prepare(TDeOptimizat& piece, const TListaProfile& profile,
                                 bool isPlainFrame) const {
    QString reason;
    // Judged on the angles as listed, because SquareOddEnds would turn odd ones into 90. If both
    // tests refuse, the second reason replaces the first.
    if (ExNereg && !(IsUsualAngle(piece.Unghi1) && IsUsualAngle(piece.Unghi2)))
        reason = "swExcludeNeregulate";
    if (Doar45Grade && !(IsAngle(piece.Unghi1, 45) && IsAngle(piece.Unghi2, 45)))
        reason = "swDoar45Grade";
    if (reason.isEmpty() && Deb_AdausLaNereg90 > 0 && !piece.swEsteOtel)
        SquareOddEnds(piece, profile, *this);

    const TSetariProfile& setari = profile.Setari;
    // Follows the squaring, which changes the angles, and is done for refused pieces too. The kerf
    // is the profile's, not the machine's. With ends of 45 and 90, a kerf of 5 and both ends
    // counted, it is 7.07 + 5, so a total of 1000 becomes 1012.07.
    piece.GrosT = CutWidth(setari.GrosimeDisc, piece.Unghi1) +
                  (setari.GrosimeDiscDubla ? CutWidth(setari.GrosimeDisc, piece.Unghi2) : 0);
    piece.LungTotal_GrosT = piece.LungTotal + piece.GrosT;

    // The range is tested on the squared piece, so allowances count towards its limits.
    if (reason.isEmpty() && ExDomeniu)
        reason = RangeReason(piece, *this);
    if (reason.isEmpty() && Deb_LMT2_DouaDimDeTaiereDeodata && !isPlainFrame)
        reason = "loc_Deb_LMT2_DouaDimDeTaiereDeodata";
    return reason;
}
