#include "engine/calc/cutlist/measures/fixing_points.h"

#include "engine/design/hardware-sets/hardware_rows.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/model/order.h"
#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/text/conversions.h"

#include <algorithm>

namespace {

int SignOf(double value) {
    return (value > 0) - (value < 0);
}

/// None for a point at the start itself, or before it by more than the offset.
std::optional<double> PlaceOnStretch(const TPointD& point, const TStretch& stretch) {
    constexpr double noise = 1e-10;
    const TPointD toStart = stretch.Start - point;
    const TPointD toEnd = stretch.End - point;
    const double distance = Distanta(stretch.Start, point);
    if (SignOf(toStart.X) == SignOf(toEnd.X) && SignOf(toStart.Y) == SignOf(toEnd.Y))
        return stretch.Offset - distance > noise ? std::optional(stretch.Offset - distance)
                                                 : std::nullopt;
    return distance > noise ? std::optional(distance + stretch.Offset) : std::nullopt;
}

/// Collects the hardware of one sash on one side.
struct THardwareOnSide {
    TArrayOfLegT& Points;
    const TLatura& Side;
    double Offset;
    TPozitieProfilSDSJ Position = Side.PozitieProfil();

    void Add(const QString& code, const TPointD& point, TTipLegT kind) const {
        if (const auto foot = ProiectiePunctPeDreapta(point, Side.EcuatieDr(cp0))) {
            const double place = Offset + Distanta(Side.P2(), *foot);
            AdaugaLegT(Points, {place, place + Side.FProfil.C_BuzaBaza, 90, code, kind});
        }
    }

    void AddPiece(const TDataSet& row, const TOchi& opening, THardwareMount mount) const {
        if (CitesteCampBoolean(row, "AfisCotaInDeb") &&
            (CitesteCampString(row, "LocMontaj").toUpper() == u"T") ==
                (mount == THardwareMount::Frame) &&
            CitesteCampBoolean(row, "CanatInactiv") == opening.Inactiv() &&
            PozitieLaturaDupaCampulLaturaFero(CitesteCampString(row, "Latura"), opening) ==
                Position)
            Add(CitesteCampString(row, "Cod"),
                {CitesteCampFloat(row, "PunctX"), CitesteCampFloat(row, "PunctY")}, tltPiesaFero);
    }

    /// The list holds "code,side,x,y;" for each.
    void AddKeeps(const QString& list, TDataSet& details) const {
        for (const QString& item : list.split(';', Qt::SkipEmptyParts)) {
            const QStringList parts = item.split(',');
            if (parts.value(1).trimmed() == QString::number(int(Position)) &&
                details.Locate("Cod", parts[0]) && CitesteCampBoolean(details, "AfisCotaInDeb"))
                Add(parts[0],
                    {TextCuPunctInRealDef(parts.value(2), 0),
                     TextCuPunctInRealDef(parts.value(3), 0)},
                    tltBlocator);
        }
    }
};

} // namespace

void AdaugaLegT(TArrayOfLegT& points, const TLegT& point) {
    const auto place = std::ranges::lower_bound(points, point.Cota, {}, &TLegT::Cota);
    if (place == points.end() || place->Cota != point.Cota || place->Unghi != point.Unghi)
        points.insert(place, point);
}

TArrayOfLegT LegTPeLatura(const TOchi& opening, const TLatura& side, const TStretch& stretch) {
    TArrayOfLegT points;
    const auto addEnd = [&](const TPointD& end, const TPointD& otherEnd) {
        if (!(DistantaPunctDreapta(end, side.P1(), side.P2()) < 1))
            return;
        if (const auto place = PlaceOnStretch(end, stretch))
            AdaugaLegT(points, {*place,
                                *place + side.FProfil.C_BuzaBaza,
                                UnghiTreiPuncte(end, side.P2(), otherEnd),
                                {},
                                tltBandou});
    };
    for (const TOchi* divided : opening.FParinteFereastraUsa->FOchiuri) {
        if (!divided->FFormaNereg || (divided != &opening && !opening.IsChild(divided)))
            continue;
        for (const TImpartLat& line : divided->FFormaNereg->FDimImpartLat) {
            if (RO_ProfilT(line.Profil.TipProfil)) {
                addEnd(line.P1, line.P2);
                addEnd(line.P2, line.P1);
            }
        }
    }
    return points;
}

void AdaugaBlocatoriLegT(TArrayOfLegT& points, const TLatura& side, THardwareMount mount,
                         double offset) {
    const TFereastraUsa& window = *side.ParinteFereastraUsa();
    TComandaCFU* order = window.ParinteComanda();
    const bool withKeeps =
        mount == THardwareMount::Frame && order && order->FDetaliiBlocatori.Active();
    const THardwareOnSide onSide{points, side, offset};
    for (const TOchi* opening : window.FOchiuri) {
        if (!opening->FFormaNereg ||
            !opening->FFormaNereg->AreIDUnicProfil(side.FProfil.IDUnicProfil))
            continue;
        const TOchi* holder = mount == THardwareMount::Sash ? opening->HolderOfSash() : opening;
        if (!holder || !holder->EOchiCuCcv())
            continue;
        ForEachHardwareRow(cdsSetFerOchiActiv(*holder), [&](const TDataSet& row) {
            onSide.AddPiece(row, *holder, mount);
            if (withKeeps)
                onSide.AddKeeps(CitesteCampString(row, "BlocList"), order->FDetaliiBlocatori);
        });
    }
}
