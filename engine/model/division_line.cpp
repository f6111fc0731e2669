#include "engine/model/division_line.h"

#include "engine/model/side.h"

namespace {

/// The two faces end on different sides, of which the first runs on into the next.
bool LandsOnStraightJoint(const TLatura* before, const TLatura* after) {
    return before && before != after && before->EsteColiniaraCuLaturaDr();
}

} // namespace

std::array<TLineEnds*, 12> TImpartLat::AllEnds() {
    return {this, &St, &Dr, &St0, &Dr0, &StI, &DrI, &StG, &DrG, &StT, &DrT, &AxT};
}

const TProfil& TLineEnds::Profil1() const {
    return LatInt1 ? LatInt1->FProfil : ProfilGol();
}

const TProfil& TLineEnds::Profil2() const {
    return LatInt2 ? LatInt2->FProfil : ProfilGol();
}

double TImpartLat::LungAprox() const {
    return LungAx() - Profil1().C_Int - Profil2().C_Int;
}

TImpartire TImpartLat::TipImpartLat() const {
    return EsteOrizontal() ? imORIZONTAL : EsteVertical() ? imVERTICAL : imNU;
}

TPozitieProfil TImpartLat::PozitieProfilOV() const {
    return Bottom() - Top() > Right() - Left() ? ppVERTICAL : ppORIZONTAL;
}

TPozitieProfil TImpartLat::PozitieStrictaProfilOV() const {
    return Right() - Left() < 1 ? ppVERTICAL : Bottom() - Top() < 1 ? ppORIZONTAL : ppDIAGONAL;
}

void TImpartLat::SetHBolta(double value) {
    HBolta = std::abs(value);
    DirBolta = (value > 0) - (value < 0);
}

TPointD TImpartLat::PCentruCerc() const {
    return CentruArcDinHBolta(P1, P2, HBolta, DirBolta);
}

double TImpartLat::RazaCerc() const {
    return RazaDinHBolta(HBolta, LungAx());
}

double TImpartLat::RazaCercCota(TDirBandou face, TTipCotaProfil level) const {
    const double offset = Profil.Cota(level) * DirBolta;
    return std::max(0.0, RazaCerc() + (face == dbndSt ? offset : -offset));
}

double TImpartLat::RazaCercC_Total() const {
    return std::abs(HBolta) < 0.001 ? 0 : RazaCerc() + Profil.C_Total;
}

double TImpartLat::HBoltaC_Total() const {
    return std::abs(HBolta) < 0.001 ? 0 : HBolta + Profil.C_Total;
}

double TImpartLat::CoardaCercC_Total() const {
    const double height = HBoltaC_Total();
    return std::sqrt(std::max(0.0, 8 * height * (RazaCercC_Total() - height / 2)));
}

bool TImpartLat::Int1PeProfileColiniare() const {
    return LandsOnStraightJoint(Dr.LatInt1, St.LatInt1);
}

bool TImpartLat::Int2PeProfileColiniare() const {
    return LandsOnStraightJoint(St.LatInt2, Dr.LatInt2);
}

bool TImpartLat::IntSusDr1PeProfileColiniare() const {
    const bool isEnd1 = EsteVertical() ? P1.Y < P2.Y : P1.X > P2.X;
    return !EsteDiagonal() && (isEnd1 ? Int1PeProfileColiniare() : Int2PeProfileColiniare());
}

bool TImpartLat::IntJosSt2PeProfileColiniare() const {
    const bool isEnd2 = EsteVertical() ? P1.Y < P2.Y : P1.X > P2.X;
    return !EsteDiagonal() && (isEnd2 ? Int2PeProfileColiniare() : Int1PeProfileColiniare());
}

TDreaptaSauCerc DreaptaSauCercDinImpartire(const TImpartLat& line, TDirBandou face,
                                           TTipCotaProfil level) {
    if (face == dbndAx)
        level = cp0;
    const double depth = line.Profil.Cota(level);
    TDreaptaSauCerc edge;
    std::tie(edge.P1, edge.P2) =
        ParalelaLaDistanta(line.P1, line.P2, face == dbndSt ? -depth : depth);
    edge.P1Baza = line.P1;
    edge.P2Baza = line.P2;
    if (line.AreBolta()) {
        edge.PCC = line.PCentruCerc();
        edge.Raza = std::max(1e-9, line.RazaCercCota(face, level)); // without any it is a line
        // A face may reach the outline beyond the ends of the axis.
        edge.DirBoltaFiltru = face == dbndAx ? line.DirBolta : 0;
    }
    return edge;
}
