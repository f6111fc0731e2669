// The connectors at a mullion's ends, and articles by a figure of the whole item.

#include "engine/design/shapes/division_cutting.h"
#include "engine/model/window.h"
#include "engine/rules/built-in/articles.h"
#include "engine/rules/built-in/item_figures.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

namespace {

void AddTimes(const TRuleCall& call, const QString& code, double factor) {
    if (const auto article = FindArticle(call, code))
        AddWithItsList(call, *article, factor * call.I.ICant, factor * call.I.INrBuc);
}

struct TConnectorEnd {
    TPointD Point;
    bool IsSquare = true;
    const TProfil* Abuts = nullptr;
};
using TConnectorEnds = std::array<TConnectorEnd, 2>;

TConnectorEnds EndsOfLine(const TImpartLat& line) {
    return {{{line.P1, Unghi1TaiereEste90sau270(line, 0.1), &line.Profil1()},
             {line.P2, Unghi2TaiereEste90sau270(line, 0.1), &line.Profil2()}}};
}

/// Of the bar before a part of a rectangular opening, in whole millimetres. It is as long as
/// `measured`.
TConnectorEnds EndsBefore(const TOchi& part, const TOchi& measured) {
    const auto at = [&](double right, double down) {
        return TPointD{double(RotunjesteLaIntreg(part.Left() + right)),
                       double(RotunjesteLaIntreg(part.Top() + down))};
    };
    const TOchi& whole = *part.FParinteOchi;
    if (whole.FImpartire == imVERTICAL)
        return {{{at(0, 0), true, &whole.ProfilSus()},
                 {at(0, measured.FHeight), true, &whole.ProfilJos()}}};
    return {
        {{at(0, 0), true, &whole.ProfilSt()}, {at(measured.FWidth, 0), true, &whole.ProfilDr()}}};
}

std::optional<TConnectorEnds> EndsOfContextMullion(const TRuleCall& call) {
    const TLinkContext& c = call.I;
    if (!c.IOchi) {
        call.Report(call.RS().rsXFunctiaXTrebuiePusaPeUnProfilDinFereastra,
                    {c.IApelant, call.Rule.Nume});
        return std::nullopt;
    }
    if (c.IOchi->FormaNereg())
        return c.IImpartLat ? std::optional(EndsOfLine(*c.IImpartLat)) : std::nullopt;
    const TPointers<TOchi> parts = c.IOchi->Ochiuri();
    if (c.IIndexBnd >= parts.size() - 1)
        return std::nullopt;
    return EndsBefore(*parts[c.IIndexBnd + 1], *parts[c.IIndexBnd]);
}

/// The square ends of another opening's mullions that one of `own` may meet.
std::vector<TPointD> SquareEndsIn(const TOchi& other, const TOchi& own) {
    std::vector<TPointD> points;
    const auto add = [&](const TConnectorEnds& ends) {
        for (const TConnectorEnd& end : ends)
            if (end.IsSquare)
                points.push_back(end.Point);
    };
    if (&other == &own || !other.EOchiImpartit())
        return {};
    if (own.FormaNereg() && other.FormaNereg())
        for (const TImpartLat& line : other.FormaNereg()->FDimImpartLat)
            add(EndsOfLine(line));
    else if (!own.FormaNereg() && other.FImpartire == own.FImpartire)
        for (int i = 1; i < other.Ochiuri().size(); ++i)
            add(EndsBefore(*other.Ochiuri()[i], *other.Ochiuri()[i]));
    return points;
}

/// How many other openings have a mullion that ends at one of the points. Shapes allow a
/// millimetre, and just that much only `withEdge`.
int OpeningsMeeting(const TOchi& own, const std::vector<TPointD>& points, bool withEdge) {
    const auto meets = [&](const TPointD& end) {
        return std::ranges::any_of(points, [&](const TPointD& point) {
            const double gap = std::max(std::abs(end.X - point.X), std::abs(end.Y - point.Y));
            return gap < 1 || (gap == 1 && withEdge && own.FormaNereg());
        });
    };
    return int(std::ranges::count_if(own.FParinteFereastraUsa->FOchiuri, [&](const TOchi* other) {
        return std::ranges::any_of(SquareEndsIn(*other, own), meets);
    }));
}

bool IsOnMullion(const TRuleCall& call) {
    return call.I.IIndexBnd >= 0;
}

/// Three articles, for a plain end, a crossing and a slanted end; their factors; and perhaps the
/// profiles on which ends count.
void LegaturaT(const TRuleCall& call) {
    if (call.Count() < 6)
        return call.Report(call.RS().rsXFunctiaXNecesitaXParametrii,
                           {call.I.IApelant, call.Rule.Nume, "6"});
    const auto ends = call.HasArguments("tttrrr*") ? EndsOfContextMullion(call) : std::nullopt;
    if (!ends)
        return;
    const QStringList profiles = call.Param.mid(6);
    for (const TConnectorEnd& end : *ends) {
        if (!profiles.isEmpty() && !profiles.contains(end.Abuts->Cod))
            continue;
        const int kind = !end.IsSquare                                           ? 2
                         : OpeningsMeeting(*call.I.IOchi, {end.Point}, true) > 0 ? 1
                                                                                 : 0;
        AddTimes(call, call.Text(kind), call.Real(kind + 3));
    }
}

/// The pairs of LegaturaT2's arguments, in their order.
enum TConnectorKind { UprightOnFrame, LevelOrOnSash, Crossing, Slanted };
using TConnectorKinds = std::pair<TConnectorKind, TConnectorKind>;

bool AbutsSashKind(const TConnectorEnd& end) {
    return RO_ProfilCcvStulpCcvbandouCcvInv(end.Abuts->TipProfilConsDeb);
}

TConnectorKind PlainConnector(bool isOnSash) {
    return isOnSash ? LevelOrOnSash : UprightOnFrame;
}

TConnectorKinds ConnectorsInRectangle(const TOchi& opening, const TConnectorEnds& ends) {
    const auto& [first, second] = ends;
    const int crossings = OpeningsMeeting(opening, {first.Point, second.Point}, false);
    if (crossings >= 2)
        return {Crossing, Crossing};
    if (opening.FImpartire != imVERTICAL)
        return {LevelOrOnSash, LevelOrOnSash};
    if (crossings == 1)
        return {Crossing, PlainConnector(AbutsSashKind(first) || AbutsSashKind(second))};
    return {PlainConnector(AbutsSashKind(first)), PlainConnector(AbutsSashKind(second))};
}

TConnectorKinds ConnectorsInShape(const TOchi& opening, const TConnectorEnds& ends) {
    const auto& [first, second] = ends;
    std::vector<TPointD> squareEnds;
    for (const TConnectorEnd& end : ends)
        if (end.IsSquare)
            squareEnds.push_back(end.Point);
    const int crossings = OpeningsMeeting(opening, squareEnds, false);
    const bool isUpright = std::abs(first.Point.X - second.Point.X) <= 1;
    if (crossings >= 2)
        return {Crossing, Crossing};
    if (crossings == 1)
        return {isUpright ? Crossing : LevelOrOnSash,
                first.IsSquare && second.IsSquare
                    ? PlainConnector(!isUpright || AbutsSashKind(first) || AbutsSashKind(second))
                    : Slanted};
    const auto kindOf = [&](const TConnectorEnd& end) {
        return end.IsSquare
                   ? PlainConnector(!isUpright || RO_ProfilCcv(end.Abuts->TipProfilConsDeb))
                   : Slanted;
    };
    return {kindOf(first), kindOf(second)};
}

void LegaturaT2(const TRuleCall& call) {
    for (int at = 0; at < call.Count(); at += 2)
        if (!call.Text(at).isEmpty() && !call.IsReal(at + 1))
            return;
    const auto ends = EndsOfContextMullion(call);
    if (!ends)
        return;
    const TOchi& opening = *call.I.IOchi;
    const auto [first, second] = opening.FormaNereg() ? ConnectorsInShape(opening, *ends)
                                                      : ConnectorsInRectangle(opening, *ends);
    const auto add = [&](TConnectorKind kind, int count) {
        if (const QString code = call.Text(2 * kind); !code.isEmpty())
            AddTimes(call, code, count * call.Real(2 * kind + 1));
    };
    add(first, first == second ? 2 : 1);
    if (first != second)
        add(second, 1);
}

void Obiect(const TRuleCall& call) {
    static const QStringList figures{"glasses",      "frames",    "sashes",
                                     "activesashes", "perimeter", "area"};
    if (!LocateArticle(call, call.Text(1)))
        return;
    if (const auto figure = FigureOfItems(call, figures))
        AddTimes(call, call.Text(1), call.Real(2, 1) * *figure);
}

} // namespace

TRules JointRules() {
    return {
        {"LegaturaT", nullptr, LegaturaT, IsOnMullion},
        {"LegaturaT2", "tttttttt", LegaturaT2, IsOnMullion},
        {"Obiect", "tt|r", Obiect},
    };
}
