#include "engine/calc/cutlist/measures/bar_parts.h"

#include "engine/core/tables/working_tables.h"
#include "engine/model/angles.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"
#include "platform/data/dataset.h"

#include <algorithm>

namespace {

/// No window has a piece of more: beyond it, a figure of the catalogue is wrong.
constexpr double MostParts = 1000;

/// What is shorter is of no use, whatever the settings say.
constexpr int LeastOffcut = 50;

QString KeyOfBars(const TBarKind& bars) {
    return bars.Cod + '|' + bars.Culoare;
}

int Truncated(double length) {
    return ClampedInt(std::trunc(length));
}

/// A quotient such as 2.0000000004 asks for no third bar.
int PartsNeeded(double length, double usable) {
    return ClampedInt(std::ceil(RotunjesteLaCifra(length / usable, -6)));
}

double BladeAlongBar(double blade, double angle) {
    return std::abs(blade / std::sin(Radians(angle == NotchedEnd ? 45 : angle)));
}

/// Where a part lies in its piece. Towards a neighbour it is cut square, and its joint and steel
/// count from the far end of the piece.
struct TPlaceOfPart {
    int Index, Count;
    double Before, After;
};

void OpenTowardsNeighbours(TDimProfilLaAdaugare& part, const TPlaceOfPart& place) {
    const bool isFirst = place.Index == 0;
    const bool isLast = place.Index == place.Count - 1;
    part.LungPInterior = part.LungP - (isFirst ? part.LungColtA : isLast ? part.LungColtB : 0);
    const double steelSetBack = isFirst ? part.C_OtelA : isLast ? part.C_OtelB : 0;
    part.LungO = part.LungO_Nerotunjit = std::max(0.0, part.LungP - steelSetBack);
    if (!isFirst) {
        part.C_OtelA += place.Before;
        part.C_DifA -= place.Before;
        part.C_SuduraA = 0;
        part.ImbinareA = {};
        part.UnghiA = part.Unghi1 = part.UBeta1 = 90;
    }
    if (!isLast) {
        part.C_OtelB += place.After;
        part.C_DifB -= place.After;
        part.C_SuduraB = 0;
        part.ImbinareB = {};
        part.UnghiB = part.Unghi2 = part.UBeta2 = 90;
    }
}

std::array<double*, 6> LengthsOf(TDimProfilLaAdaugare& part) {
    return {&part.LungPOrig,  &part.LungP_UnCap,  &part.LungP,
            &part.LungPTotal, &part.LungPInitial, &part.LungBandouFrezat};
}

std::vector<TDimProfilLaAdaugare> IntoEqualParts(const TDimProfilLaAdaugare& piece, int count) {
    std::vector<TDimProfilLaAdaugare> parts(size_t(count), piece);
    for (int i = 0; i < count; ++i) {
        TDimProfilLaAdaugare& part = parts[size_t(i)];
        for (double* length : LengthsOf(part))
            *length /= count;
        OpenTowardsNeighbours(part, {i, count, i * part.LungP, (count - 1 - i) * part.LungP});
    }
    return parts;
}

/// The first part, whole bars, and the rest: as many as `count`, or fewer if that leaves no rest.
std::vector<double> LengthsOnBars(double length, double first, int bar, int count) {
    std::vector<double> lengths;
    for (double next = first; int(lengths.size()) < count - 1 && next < length; next = bar) {
        lengths.push_back(next);
        length -= next;
    }
    lengths.push_back(length);
    return lengths;
}

} // namespace

TSaw TSaw::Of(const TDataSet* machineSettings) {
    if (!machineSettings || !machineSettings->Active() || machineSettings->IsEmpty())
        return {};
    return {CitesteCampFloat(*machineSettings, "Deb_GrosimeDisc"),
            CitesteCampInteger(*machineSettings, "Deb_PierdereLaInceput"),
            CitesteCampInteger(*machineSettings, "Deb_PierdereLaSfarsit"),
            CitesteCampBoolean(*machineSettings, "Deb_IndreaptaRest")};
}

double TSaw::UsableLength(int bar) const {
    return double(bar) - PierdereLaInceput - PierdereLaSfarsit - (IndreaptaRest ? GrosimeDisc : 0);
}

std::vector<TDimProfilLaAdaugare> TBarDivider::Divide(const TDimProfilLaAdaugare& piece,
                                                      TTipImpartPrInDebLaBara mode,
                                                      const TBarKind& bars) {
    const bool mayBeDivided = mode != tipNu && IsWithin(piece.LungP, piece.LungPTotal, 0.1);
    const int count = mayBeDivided ? NrBucatiPeBare(piece, mode == tipBara, bars) : 1;
    if (count > 1)
        return mode == tipEgal ? IntoEqualParts(piece, count) : IntoWholeBars(piece, count, bars);
    if (mode == tipBara)
        CutFromOffcut(piece.LungP, bars);
    return {piece};
}

int TBarDivider::NrBucatiPeBare(const TDimensiuni_DimDebGen& piece, bool swDinRestStoc,
                                const TBarKind& bars) {
    double usable = FSaw.UsableLength(bars.LungBara);
    if (!swDinRestStoc)
        usable = usable - BladeAlongBar(FSaw.GrosimeDisc, piece.UnghiA) -
                 BladeAlongBar(FSaw.GrosimeDisc, piece.UnghiB);
    if (bars.LungBara <= 0 || !(piece.LungP > 0) || !(usable * MostParts > piece.LungP))
        return 1;
    const int offcut = swDinRestStoc ? LungRestDinStoc(bars) : 0;
    return std::max(1, offcut > 0 ? PartsNeeded(piece.LungP - offcut, usable) + 1
                                  : PartsNeeded(piece.LungP, usable));
}

std::vector<TDimProfilLaAdaugare> TBarDivider::IntoWholeBars(const TDimProfilLaAdaugare& piece,
                                                             int count, const TBarKind& bars) {
    const int bar = bars.LungBara;
    const int offcut = LungRestDinStoc(bars);
    const int first = offcut > 0 ? offcut : bar;
    const auto lengthsLeaving = [&](int shortest) {
        const int lastLacks = std::min(shortest, first) - (Truncated(piece.LungP) - first) % bar;
        if (lastLacks > 0 && lastLacks < first) {
            std::vector<double> lengths = LengthsOnBars(piece.LungP, first - lastLacks, bar, count);
            if (lengths.back() <= bar)
                return lengths;
        }
        return LengthsOnBars(piece.LungP, first, bar, count);
    };
    std::vector<double> lengths = lengthsLeaving(LungMinCapeti(bars));
    if (lengths.back() < LeastOffcut)
        lengths = lengthsLeaving(LeastOffcut);
    if (lengths.size() == 1) {
        CutFromOffcut(piece.LungP, bars);
        return {piece};
    }

    std::vector<TDimProfilLaAdaugare> parts(lengths.size(), piece);
    for (int i = 0; i < int(parts.size()); ++i) {
        TDimProfilLaAdaugare& part = parts[size_t(i)];
        for (double* length : LengthsOf(part))
            *length = lengths[size_t(i)];
        const double before = double(i) * bar;
        OpenTowardsNeighbours(part, {i, int(parts.size()), before, piece.LungPOrig - before});
    }
    parts.front().ScurtareProfilStart = lengths.front() < first;
    SeteazaLungRestDinStoc(bars, Truncated(bar - lengths.back() - FSaw.GrosimeDisc));
    return parts;
}

void TBarDivider::CutFromOffcut(double length, const TBarKind& bars) {
    const int offcut = LungRestDinStoc(bars);
    const int taken = ClampedInt(std::ceil(FSaw.GrosimeDisc + length));
    SeteazaLungRestDinStoc(bars, offcut - taken + (offcut > length ? 0 : bars.LungBara));
}

int TBarDivider::LungRestDinStoc(const TBarKind& bars) {
    const QString key = KeyOfBars(bars);
    if (!FLungRestDinStoc.contains(key)) {
        const int shortest = FStock.ShortestOffcut ? FStock.ShortestOffcut(bars) : 0;
        FLungRestDinStoc[key] = shortest < bars.LungBara ? std::max(0, shortest) : 0;
    }
    return FLungRestDinStoc[key];
}

int TBarDivider::LungMinCapeti(const TBarKind& bars) {
    const QString key = KeyOfBars(bars);
    if (!FLungMinCapeti.contains(key))
        FLungMinCapeti[key] = FStock.ShortestUseful ? FStock.ShortestUseful(bars) : 0;
    return FLungMinCapeti[key];
}

void TBarDivider::SeteazaLungRestDinStoc(const TBarKind& bars, int length) {
    FLungRestDinStoc[KeyOfBars(bars)] =
        length < std::max(LungMinCapeti(bars), LeastOffcut) ? 0 : length;
}
