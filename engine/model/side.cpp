/*
 * Works out where a side lies, how it meets its neighbours, and what its arch measures. The circle
 * is derived from chord, height and direction at each call, so a moved point takes effect at once.
 * The corners at the inner levels, by contrast, are read as they were last set, and the measures
 * at a level combine them with that live circle; after a change the corners must be set again
 * first. As a side ends where the next one starts, it has to be linked into its ring before its
 * measures mean anything. Y grows downwards.
 */
#include "engine/model/side.h"

#include "engine/core/engine_base.h"
#include "engine/model/angles.h"
#include "engine/model/side_additions.h"
#include "engine/model/window.h"
#include "engine/vocabulary/kinds.h"
#include "engine/vocabulary/sides.h"
#include "foundation/numbers/rounding.h"

#include <numbers>

namespace {

// FswVerificatIy goes back to false because a result found for the former bar or steel need not
// hold for the new one. A side without a window has nothing to mark.
void MarkForStrengthCheck(TFereastraUsa* window) {
    if (!window)
        return;
    window->RaiseFlags();
    window->FswVerificatIy = false;
}

/// The point at a distance from a corner of a bar, towards its other end, at which a joint of that
/// depth ends.
TPointD ShortenedByJoint(const TPointD& corner, const TPointD& towards, double depth,
                         double angle) {
    // The joint cuts the bar at a slant, so it takes more length than its depth: 10 deep takes 10
    // at 90° and 10 / 0.5 = 20 at 30°. Near 0° and 180° the sine vanishes, and a fixed 100000
    // replaces the division by almost zero.
    const double sine = std::sin(Radians(angle));
    return PunctPeDreaptaLaDistanta(corner, towards,
                                    std::abs(sine) <= 1e-6 ? 100000 : depth / sine);
}

} // namespace

const TProfil& ProfilGol() {
    // One shared empty profile that lives until the program ends, so callers may keep the
    // reference.
    static const TProfil none;
    return none;
}

TLatura::TLatura(TFormaNereg& shape, const TSideStart& start)
    : FParinteFormaN(&shape), FX(start.P1.X), FY(start.P1.Y), FHBolta(std::abs(start.HBolta)),
      FDirBolta(start.DirBolta), FswPrag(start.Prag) {
    // The height is already stored without its sign here, so the bulge comes from DirBolta alone.
    // An arch given no direction bulges outwards; with 0 the products with FDirBolta would cancel
    // the arch.
    if (AreBolta() && FDirBolta == 0)
        FDirBolta = 1;
    FProfil.ReseteazaImbColt();
    FProfil.IDUnicProfil = FProfil.IDUnicProfilOtel = FProfil.IDUnicProfilFunctii = -1;
    FProfil.IDUnicProfilBagheta = FProfil.IDUnicProfilBaghetaSup = -1;
    FProfil.IDUnicProfilBaghetaSupExt = -1;
}

// Defined here because the unique_ptr needs the complete TProfileSupLatura to delete it, and the
// header only has it declared.
TLatura::~TLatura() = default;

// In the tree

TLatura* TLatura::LStColiniarPrima() const {
    // The neighbour's link gives this same side as a non-const pointer, which a const method could
    // not take from `this`.
    TLatura* const self = FLSt->FLDr;
    TLatura* side = self;
    // Walks back as long as each side continues the one before. In a ring where every side is
    // marked so there is no first one; the walk then stops after one round and the answer is the
    // side itself.
    while (side->FEsteColiniaraCuLaturaSt && side->FLSt != self)
        side = side->FLSt;
    return side->FEsteColiniaraCuLaturaSt ? self : side;
}

int TLatura::NrLatura() const {
    return FParinteFormaN->NrLatura(this);
}

TOVEngineBase& TLatura::OVEng() const {
    return FParinteFormaN->FOVEng;
}

TOchi* TLatura::ParinteOchi() const {
    return FParinteFormaN->FParinteOchi;
}

TFereastraUsa* TLatura::ParinteFereastraUsa() const {
    return FParinteFormaN->FParinteFereastraUsa;
}

TComandaCFU* TLatura::ParinteComanda() const {
    if (const TFereastraUsa* window = ParinteFereastraUsa())
        return window->ParinteComanda();
    // Without a window the owner of the additional bars leads to the order; with neither, the
    // answer is null.
    return FProfileSupLatura ? FProfileSupLatura->FParinteObj->ParinteComanda() : nullptr;
}

// Its bar

void TLatura::SeteazaCodProfil(const QString& cod, const QString& varianta) {
    MarkForStrengthCheck(ParinteFereastraUsa());
    FProfil.Cod = cod;
    FProfil.Varianta = varianta;
}

void TLatura::SeteazaCodOtelLaProfil(const QString& cod, const QString& den,
                                     const QString& functieDXF, bool swIx) {
    MarkForStrengthCheck(ParinteFereastraUsa());
    FProfil.CodOtel = cod;
    FProfil.DenOtel = den;
    FProfil.FuncDXFOtel = functieDXF;
    FProfil.swIx = swIx;
}

TProfil TLatura::ProfilBuzaFictivCaAdausToc() const {
    // A copy, so the side's own profile stays as it is. With the codes cleared and the lip's width
    // as total width, it takes up room without naming an article.
    TProfil lip = FProfil;
    lip.Cod.clear();
    lip.CodOtel.clear();
    lip.C_Total = FProfil.C_Buza;
    return lip;
}

double TLatura::Angle() const {
    return RotunjesteLaCifra(UnghiCuLatSt(), -1);
}

TTipProfilSimplu TLatura::ProfileType() const {
    return TipProfilSimplu(FProfil.TipProfilConsDeb);
}

// The chord

void TLatura::SetP1(const TPointD& point) {
    FX = point.X;
    FY = point.Y;
}

TPointD TLatura::PSt() const {
    // On a vertical chord this and PDr both give P2, so the two need not be different ends.
    return FX < FLDr->FX ? P1() : P2();
}

TPointD TLatura::PDr() const {
    return FX > FLDr->FX ? P1() : P2();
}

TPointD TLatura::PJos() const {
    return FY > FLDr->FY ? P1() : P2();
}

TPointD TLatura::PLaDistDeP1(double distance) const {
    return PunctPeDreaptaLaDistanta(P1(), P2(), distance);
}

// Its direction and place

bool TLatura::EsteMaiOrizDecat(const TLatura& other) const {
    // Compares the slopes by cross products, which spares a division by zero on a horizontal side.
    // Sides of 300 × 100 and 200 × 100 give 30000 > 20000, so the first is the flatter. Equal
    // slopes give false in both directions.
    return LengthX() * other.LengthY() > other.LengthX() * LengthY();
}

bool TLatura::EsteMaiVertDecat(const TLatura& other) const {
    return other.EsteMaiOrizDecat(*this);
}

TPozitieProfil TLatura::PozProfilOV() const {
    // X is tested first, so a side shorter than 1 mm both ways counts as vertical;
    // PozProfilOVStrict tests in the other order and calls a tiny one horizontal.
    return LengthX() < 1 ? ppVERTICAL : LengthY() < 1 ? ppORIZONTAL : ppDIAGONAL;
}

TPozitieProfil TLatura::PozProfilOVStrict() const {
    return EsteOrizontala() ? ppORIZONTAL : EsteVerticala() ? ppVERTICAL : ppDIAGONAL;
}

TPozitieProfil TLatura::PozObligatorieProfilOV() const {
    return LengthX() <= LengthY() ? ppVERTICAL : ppORIZONTAL;
}

// A tangent stands at right angles to the radius, so a quarter turn of the centre and the end
// gives a point on it. The turn's sense follows the bulge, and is the opposite one at P2, so that
// the point lies on the side's own way.
TPointD TLatura::PunctPeTangentaLaP1() const {
    if (NuAreBolta())
        return P2();
    return FDirBolta == 1 ? RotestePunctMinus90(PCentruCerc(), P1())
                          : RotestePunctPlus90(PCentruCerc(), P1());
}

TPointD TLatura::PunctPeTangentaLaP2() const {
    if (NuAreBolta())
        return P1();
    return FDirBolta == 1 ? RotestePunctPlus90(PCentruCerc(), P2())
                          : RotestePunctMinus90(PCentruCerc(), P2());
}

// Measured between tangents and not chords, so a corner next to an arch gets the angle at which
// the edges really meet there.
double TLatura::UnghiCuLatSt() const {
    return UnghiTreiPuncte(P1(), FLSt->PunctPeTangentaLaP2(), PunctPeTangentaLaP1());
}

TPozitieProfilSDSJ TLatura::PozitieProfil() const {
    // Both tests are needed: the side must run along an axis and also lie on that edge of the box,
    // each within 1 mm. A slanted side, or one set back in a notch, ends as ppNu. Bottom comes
    // first, which decides for a side tiny in both directions.
    const auto liesAt = [](double place, double edge) { return std::abs(place - edge) <= 1; };
    const TFormaNereg& shape = *FParinteFormaN;
    if (LengthY() <= 1 && liesAt(FY, std::max(0.0, shape.PunctJos().Y)))
        return ppJos;
    if (LengthY() <= 1 && liesAt(FY, shape.PunctSus().Y))
        return ppSus;
    if (LengthX() <= 1 && liesAt(FX, std::max(0.0, shape.PunctDr().X)))
        return ppDr;
    if (LengthX() <= 1 && liesAt(FX, shape.PunctSt().X))
        return ppSt;
    return ppNu;
}

TPozitieProfilSDSJ TLatura::PozProfilLaturaSDSJ(bool inverseazaStDr) const {
    return FParinteFormaN->PozProfilLaturaSDSJ(this, inverseazaStDr);
}

TPozitieProfilSDSJ TLatura::PozObligatorieProfil() const {
    return FParinteFormaN->PozObligatorieProfil(this);
}

QString TLatura::PozProfilLatura(bool inverseazaStDr) const {
    return PozitieProfilTradus(OVEng().RS(), PozProfilLaturaSDSJ(inverseazaStDr));
}

QString TLatura::PozProfilLatura_RO(bool inverseazaStDr) const {
    return PozitieProfilRO(PozProfilLaturaSDSJ(inverseazaStDr));
}

// The arch

double TLatura::RazaCerc() const {
    return AreBolta() ? RazaDinHBolta(FHBolta, Length()) : 0;
}

TPointD TLatura::PCentruCerc() const {
    if (NuAreBolta())
        return PMijloc();
    // A chord of almost no length has no direction from which to place a centre.
    return Length() <= 1e-5 ? P1() : CentruArcDinHBolta(P1(), P2(), FHBolta, FDirBolta);
}

TCerc TLatura::Cerc() const {
    const TPointD centre = PCentruCerc();
    return {centre.X, centre.Y, RazaCerc()};
}

double TLatura::LengthProfile() const {
    return LengthBetween(P1(), P2(), RazaCerc());
}

// The chord and radius alone fit two arcs. For a chord of 600 at radius 500 the shorter is 2 · 500
// · asin(0.6) ≈ 643.5 and the longer 3141.6 − 643.5 ≈ 2498.1; the tests below choose between them.
double TLatura::LengthBetween(const TPointD& from, const TPointD& to, double radius) const {
    const double chord = Distanta(from, to);
    if (NuAreBolta() || radius <= 0)
        return chord;
    const double shorterArc = 2 * radius * ArcSinSigur(chord / (2 * radius));
    // Ends that have passed each other, as on a side shorter than its mitres, span no long arc.
    const TPointD way = to - from;
    const bool runsWithSide = way.X * (FLDr->FX - FX) + way.Y * (FLDr->FY - FY) > 0;
    // The centre lies on the bulging side of the chord only when the arch is higher than its
    // radius, and then the edge takes the long way round. The product with FDirBolta makes one
    // sign serve both bulges.
    const bool passesCentre = DistantaCuSemnPunctDreapta(PCentruCerc(), from, to) * FDirBolta < 0;
    return runsWithSide && passesCentre && chord < 2 * radius
               ? 2 * std::numbers::pi * radius - shorterArc
               : shorterArc;
}

TPointD TLatura::PMijlocPeBolta() const {
    return AreBolta() ? CalculeazaPunctPeMijlocBolta(0) : PMijloc();
}

TPointD TLatura::PLaDistDeP1PeBolta(double distance) const {
    // The sign of the distance sets the sense in which the arc is followed, so that it leads from
    // P1 towards P2 for either bulge.
    return AreBolta() ? PunctPeArcLaDistanta(P1(), PCentruCerc(), distance * FDirBolta)
                      : PLaDistDeP1(distance);
}

TPointD TLatura::CalculeazaPunctPeMijlocBolta(double outwards) const {
    // `outwards` counts out of the outline, not along the bulge. At a height of 100 and 20
    // outwards the point is 120 from the chord for a bulge outwards, and −100 + 20 = −80 for one
    // inwards.
    const auto [start, end] = ParalelaLaDistantaInvers(P1(), P2(), FDirBolta * FHBolta + outwards);
    return MijlocSegment(start, end);
}

TDreaptaSauCerc TLatura::DreaptaSauCerc() const {
    TDreaptaSauCerc line;
    line.P1 = P1();
    line.P2 = P2();
    line.PCC = PCentruCerc();
    line.Raza = RazaCerc();
    return line;
}

TDreaptaSauCerc TLatura::DreaptaSauCercDr(double inwards) const {
    TDreaptaSauCerc line = DreaptaSauCerc();
    if (!line.EsteCerc()) {
        std::tie(line.P1, line.P2) = ParalelaLaDistanta(line.P1, line.P2, inwards);
        return line;
    }
    constexpr double leastRadius = 1e-9; // without any it would count as a line
    // The centre stays, so moving inwards shrinks an arch that bulges out and widens one that
    // bulges in: radius 500 moved by 70 becomes 430 or 570. The ends move along their radii by the
    // same amount.
    line.Raza = std::max(leastRadius, line.Raza - inwards * FDirBolta);
    line.P1 = PunctPeDreaptaLaDistanta(line.P1, line.PCC, inwards * FDirBolta);
    line.P2 = PunctPeDreaptaLaDistanta(line.P2, line.PCC, inwards * FDirBolta);
    return line;
}

// At a level

TPointD TLatura::P1C(TTipCotaProfil level) const {
    // The outline level is read from the live points, and its slot in the array is not used. `at`
    // throws for a level beyond the six.
    return level == cp0 ? P1() : FP1C.at(size_t(level));
}

TPointD TLatura::P2C(TTipCotaProfil level) const {
    return level == cp0 ? P2() : FP2C.at(size_t(level));
}

void TLatura::SetP1C(TTipCotaProfil level, const TPointD& point) {
    if (level == cp0)
        SetP1(point);
    else
        FP1C.at(size_t(level)) = point;
}

// At cp0 this moves the start of the next side, as the two share that point. At other levels each
// side keeps its own end, and the neighbour's P1C stays as it was.
void TLatura::SetP2C(TTipCotaProfil level, const TPointD& point) {
    if (level == cp0)
        SetP2(point);
    else
        FP2C.at(size_t(level)) = point;
}

// Taken from the profile's depth and not from the kept corners, so it has no mitre and does not
// depend on them being up to date.
TPointD TLatura::P1CColiniar(TTipCotaProfil level) const {
    return ParalelaLaDistanta(P1(), P2(), FProfil.Cota(level)).first;
}

TPointD TLatura::P2CColiniar(TTipCotaProfil level) const {
    return ParalelaLaDistanta(P1(), P2(), FProfil.Cota(level)).second;
}

TPointD TLatura::P1CDesen(TTipCotaProfil level) const {
    return ShortenedByJoint(P1C(level), P2C(level), FProfil.CotaImbStDesen, FUnghi);
}

TPointD TLatura::P2CDesen(TTipCotaProfil level) const {
    // The corner at the end belongs to the next side, which holds its angle.
    return ShortenedByJoint(P2C(level), P1C(level), FProfil.CotaImbDrDesen, FLDr->FUnghi);
}

TPointD TLatura::PMijlocC(TTipCotaProfil level) const {
    // Uses the next side's start, which at an inner level may differ from this side's own P2C.
    // Length_Int and LengthC_Buza measure to that same point.
    return MijlocSegment(P1C(level), FLDr->P1C(level));
}

TEcuatieDreapta TLatura::EcuatieDr(TTipCotaProfil level) const {
    return EcuatieDreapta(P1C(level), P2C(level));
}

TBounds TLatura::Margini(TTipCotaProfil level) const {
    TCerc circle;
    // Where the arch has all but vanished at this level no circle is filled in, and the limits
    // follow from the two ends.
    if (HBoltaC(level) > 0.1) {
        circle = Cerc();
        circle.r = RazaCercC(level);
    }
    return LimiteArc(P1C(level), P2C(level), circle, FDirBolta);
}

double TLatura::LengthC(TTipCotaProfil level) const {
    return Distanta(P1C(level), P2C(level));
}

double TLatura::LengthProfileC(TTipCotaProfil level) const {
    return LengthBetween(P1C(level), P2C(level), RazaCercC(level));
}

double TLatura::RazaCercC(TTipCotaProfil level) const {
    // A depth greater than the radius leaves 0, which LengthBetween takes as a straight edge.
    return std::max(0.0, RazaCerc() - FProfil.Cota(level) * FDirBolta);
}

double TLatura::HBoltaC(TTipCotaProfil level) const {
    // The flag settles which arc is meant: a chord of 600 at radius 500 has a height of 100 or of
    // 900.
    return AreBolta() ? HBoltaDinRaza(RazaCercC(level), LengthC(level), HBoltaMaiMareCaRaza()) : 0;
}

double TLatura::CoardaCerc(TTipCotaProfil level) const {
    // Here only a height of exactly 0 is straight, unlike in AreBolta, so a height of 0.3 still
    // gives the chord.
    return FHBolta == 0 ? 0 : LengthC(level);
}

double TLatura::Length_Int() const {
    return Distanta(P1C(cpInt), FLDr->P1C(cpInt));
}

double TLatura::LengthC_Buza() const {
    return Distanta(P1C(cpBuza), FLDr->P1C(cpBuza));
}

double TLatura::LengthC_Falt() const {
    // On a chord of 1000 the switch from arc to chord comes at a height above 0.95 · 500 = 475.
    return BoltaCompleta() ? LengthC(cpFalt) : LengthProfileC(cpFalt);
}

double TLatura::LengthFaltC_Buza() const {
    return BoltaCompleta() ? LengthC(cpBuza) : LengthProfileC(cpBuza);
}

double TLatura::YFaltJosPropriu() const {
    // The larger Y is the lower end.
    return std::max(P1C(cpBuza).Y, FLDr->P1C(cpBuza).Y);
}
