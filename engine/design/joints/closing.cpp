#include "engine/design/joints/closing.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/design/joints/sash_fit.h"
#include "engine/design/joints/side_cutting.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/contours.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/shapes/lines.h"
#include "engine/model/additions.h"
#include "engine/model/angles.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/shape_queries.h"
#include "engine/model/side_corners.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

namespace {

/// A tenth of a millimetre is no gap.
constexpr double tolerance = 0.1;

double DistanceFrom(const TDreaptaSauCerc& edge, const TPointD& point) {
    return edge.EsteCerc() ? std::abs(Distanta(edge.PCC, point) - edge.Raza)
                           : DistantaPunctDreapta(point, edge.P1, edge.P2);
}

/// Between the mitres of its ends. They pass each other in a bar that is too short for its depth.
double InnerLength(const TLatura& side) {
    const TPointD way = side.P2() - side.P1(), inner = side.P2C(cpTotal) - side.P1C(cpTotal);
    return (way.X * inner.X + way.Y * inner.Y) / side.Length();
}

/// Where two inner edges cross. Beside an arch that runs on into a bar of another depth they don't.
bool MeetsSideBefore(const TLatura& side) {
    const TLatura& before = *side.LSt();
    const double step = std::abs(side.FProfil.C_Total - before.FProfil.C_Total);
    const bool runsOn = side.FEsteColiniaraCuLaturaSt || side.AreBolta() || before.AreBolta();
    const TPointD corner = side.P1C(cpTotal);
    return DistanceFrom(side.DreaptaSauCercDr(side.FProfil.C_Total), corner) <= tolerance &&
           DistanceFrom(before.DreaptaSauCercDr(before.FProfil.C_Total), corner) <=
               tolerance + (runsOn ? step : 0);
}

/// A bar that is cut square runs on at a step, along the next one. Where that turns off only a
/// little, its end may be reached first.
bool RunsPastNeighbour(const TLatura& side) {
    const auto runsPast = [](double setBack, double corner, const TLatura& neighbour) {
        return IsReentrant(corner) &&
               -setBack / std::tan(Radians(corner - 180)) > neighbour.Length();
    };
    return runsPast(JointAtStart(side), side.UnghiCuLatSt(), *side.LSt()) ||
           runsPast(JointAtEnd(side), side.UnghiCuLatDr(), *side.LDr());
}

/// Less than 0 outside the side.
double DepthBeyond(const TLatura& side, const TPointD& point) {
    return side.AreBolta()
               ? (side.RazaCerc() - Distanta(side.PCentruCerc(), point)) * side.FDirBolta
               : DistantaCuSemnPunctDreapta(point, side.P1(), side.P2());
}

/// Whether a side of a sash runs along one of the edges around it, with the air that the two bars
/// ask for between them, or as much more or less as hinges adjust.
bool HasItsAir(const TOchi& opening, const TLatura& ofSash) {
    constexpr double adjustable = 3;
    return FirstThat(opening.FFormaNC_Int->Laturi(), [&](const TLatura& around) {
        const double depth = InsetOfSash(around, ofSash);
        return std::abs(DepthBeyond(around, ofSash.P1()) - depth) <= adjustable &&
               std::abs(DepthBeyond(around, ofSash.P2()) - depth) <= adjustable;
    });
}

/// Where a mullion stands on the joint of two bars that run in one line, each of them ends at the
/// mullion, if the catalogue has a joint for that.
bool JoinsBarsBelow(const TOchi& opening, int index) {
    const TLatura* after = BandouPeTocSiPragL(opening, index, 2);
    if (!after)
        after = BandouPeTocSiPragL(opening, index, 1);
    const TProfil& mullion = ProfilBandou(opening, index);
    return !after || (mullion.AreImbinariColt() &&
                      mullion.IDUnicImbinareSt == after->LSt()->FProfil.IDUnicImbinareDr &&
                      mullion.IDUnicImbinareDr == after->FProfil.IDUnicImbinareSt);
}

class TGapSearch {
public:
    explicit TGapSearch(const TFereastraUsa& window) : FWindow(window), FRS(window.FOVEng.RS()) {}

    QStringList Run() {
        for (const TRama* frame : FWindow.FRame)
            if (frame->FormaNereg() && !CheckFrame(*frame))
                return FGaps;
        for (const TOchi* opening : FWindow.FOchiuri)
            CheckOpening(*opening);
        return FGaps;
    }

private:
    void Report(const QString& message, const QString& place) {
        FGaps.append(FormatText(message, {place}));
    }

    /// Its filling's number, or else how far it lies from the left and the top.
    QString PlaceOf(const TOchi& opening) const {
        const QString number = NrPrimeiUmpluturiStr(FWindow, &opening, false, ppSus);
        return number.isEmpty() ? QString("(%1, %2)")
                                      .arg(RotunjesteLaIntreg(opening.Left()))
                                      .arg(RotunjesteLaIntreg(opening.Top()))
                                : number;
    }

    static QString PlaceOf(const TLatura& side) {
        const QString position = side.PozProfilLatura();
        return side.FProfil.Cod + ' ' +
               (position.isEmpty() ? side.OVEng().RS().rsPPLatura + QString::number(side.NrLatura())
                                   : position);
    }

    /// Without an outline that holds, there is nothing to look for in it.
    bool CheckFrame(const TRama& frame) {
        if (!EnclosesArea(EdgesAt(*frame.FormaNereg(), cp0))) {
            Report(FRS.rsConturulXSeIntretaie, PlaceOf(*frame.Ochi()));
            return false;
        }
        for (const TLatura* side : frame.FormaNereg()->Laturi())
            if (!MeetsSideBefore(*side) || InnerLength(*side) < -tolerance ||
                RunsPastNeighbour(*side))
                Report(FRS.rsBaraXNuSeTerminaPeVecina, PlaceOf(*side));
        return true;
    }

    void CheckOpening(const TOchi& opening) {
        if (opening.FFormaNereg && opening.EOchiImpartit())
            CheckMullions(opening);
        if (opening.FRama) {
            const bool isShaped = opening.FFormaNC_Int != nullptr;
            if (!HasRoomForItsSash(opening) ||
                (isShaped &&
                 !AllAre(opening.FRama->FormaNereg()->Laturi(),
                         [&](const TLatura& side) { return HasItsAir(opening, side); })))
                Report(FRS.rsCerceveaXNuStaInOchiulEi, PlaceOf(opening));
        } else if (!opening.EOchiImpartit()) {
            if (ShortestEdge(opening, cpTotal) < -tolerance)
                Report(FRS.rsBagheteleNuInchidOchiulX, PlaceOf(opening));
            if (opening.FSprosuri)
                CheckGlazingBars(opening);
        }
    }

    void CheckMullions(const TOchi& opening) {
        const TOutlineEdges outline = EdgesAt(*opening.FFormaNereg, cp0);
        const auto isOnOutline = [&](const TPointD& end) {
            return std::abs(DepthWithin(outline, end)) <= tolerance;
        };
        for (int index = 0; const TImpartLat& line : opening.FFormaNereg->FDimImpartLat) {
            const bool isJoined = JoinsBarsBelow(opening, index++);
            if (!isJoined || !isOnOutline(line.P1) || !isOnOutline(line.P2) || AFaceHasNoRoom(line))
                Report(FRS.rsBaraXNuSeTerminaPeVecina, line.Profil.Cod);
        }
    }

    void CheckGlazingBars(const TOchi& opening) {
        for (const TSpros& bar : opening.FSprosuri->FItem)
            if (bar.Capat2() - bar.Capat1() <= 0)
                Report(FRS.rsPiesaXNuAreLungime, opening.FSprosuri->FCod + ' ' + PlaceOf(opening));
    }

    const TFereastraUsa& FWindow;
    const TOVTrsStringsV2& FRS;
    QStringList FGaps;
};

/// Additional and coupling profiles.
QStringList PiecesWithoutLength(const TObjComanda& item) {
    QStringList pieces;
    for (const TProfileSupLatura* list : item.PrSup().Liste())
        for (int index = 1; index <= list->Count(); ++index)
            if (LungPr(*list, index) <= 0)
                pieces.append(list->GetProfile(index)->FProfil.Cod);
    if (const auto* panel = AsPanel(item))
        for (const TProfilLegatura* coupling : panel->ProfileLegatura())
            if (coupling->FLungime <= 0)
                pieces.append(coupling->FProfil.Cod);
    return pieces;
}

} // namespace

QStringList FindGaps(const TObjComanda& item) {
    QStringList gaps;
    if (const auto* window = dynamic_cast<const TFereastraUsa*>(&item))
        gaps = TGapSearch(*window).Run();
    for (const QString& piece : PiecesWithoutLength(item))
        gaps.append(FormatText(item.FOVEng.RS().rsPiesaXNuAreLungime, {piece}));
    return gaps;
}

void WarnOfGaps(const TObjComanda& item, TStringTree& warnings) {
    TStringTreeNode* node = warnings.AddChild(
        FormatText(item.FOVEng.RS().rsXNuSeInchide, {FormateazaDenumire(item, {.CuNrBuc = true})}));
    node->Clear();
    for (const QString& gap : FindGaps(item))
        node->AddChild(gap);
    TStringTreeNode::DeleteAndNilIfEmpty(node);
    if (const auto* panel = AsPanel(item))
        for (const TFereastraUsa* window : panel->FerestreUsi())
            WarnOfGaps(*window, warnings);
}

void WarnOfGaps(const TObjComanda& item) {
    const TComandaCFU* order = item.ParinteComanda();
    if (order && order->ObjComandaDupaOricePozitie(item.FPozitie) == &item)
        WarnOfGaps(item, item.FOVEng.VarOV().MesajeWarn);
}
