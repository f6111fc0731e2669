/*
 * Builds the drawing of one bar where a section cuts it, in the coordinates of the bar's own
 * profile drawing; the caller turns and moves the result. The constructor copies the window's rows
 * of the cut list into FPieces, and Of consults them for each side it is given. Of puts the bar
 * first, then the beads of any panes beside it, then the steel and other attached pieces.
 * Placements are lists of commands that run from first to last, so turns and moves can't change
 * places.
 */
#include "engine/operations/sections/side_section.h"

#include "engine/core/tables/working_tables.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/vocabulary/profile_types.h"

namespace {

constexpr double dripBarBeyondLip = 13;

bool PassesThrough(const TLatura& side, const TPointD& point) {
    constexpr double tolerance = 0.001;
    if (side.NuAreBolta())
        return PunctPeSegment(point, side.P1(), side.P2(), tolerance);
    const TPointD centre = side.PCentruCerc();
    // An arch is checked by its radius too: the point must lie within 0.001 of the circle as well
    // as between the ends.
    return std::abs(Distanta(centre, point) - side.RazaCerc()) <= tolerance &&
           PunctPeArc(side.P1(), point, side.P2(), side.FDirBolta, centre);
}

/// The sides of up to two glazed openings that lie along a bar at a point.
void FindGlassAlong(const TOchi& opening, int idProfil, const TPointD& point,
                    std::vector<const TLatura*>& found) {
    if (opening.Rama())
        return FindGlassAlong(*opening.Rama()->Ochi(), idProfil, point, found);
    for (const TOchi* child : opening.Ochiuri())
        FindGlassAlong(*child, idProfil, point, found);
    // The children have been searched by now, and each opening adds at most one side, so the list
    // stops at two: one for each pane beside a mullion.
    if (found.size() == 2 || !EOchiCuGeamDimPeste0mm(opening))
        return;
    const auto isThere = [&](const TLatura& side) {
        return side.FProfil.IDUnicProfil == idProfil && PassesThrough(side, point);
    };
    if (const TLatura* side = FirstThat(opening.FormaNereg()->Laturi(), isThere))
        found.push_back(side);
}

} // namespace

TSideSections::TSideSections(TProfileDrawings& drawings, const TFereastraUsa& window, bool vertical)
    : FDrawings(drawings), FFerUsa(window), FSectiuneVert(vertical) {
    // Without an order, or with a cut list that isn't open, FPieces stays empty and Of draws the
    // bar alone.
    if (TComandaCFU* order = window.ParinteComanda(); order && order->FcdsDimDebGen.Active())
        ReadCutList(order->FcdsDimDebGen);
}

void TSideSections::ReadCutList(TClientDataSet& cutList) {
    TClientDataSet pieces; // the list keeps this order for the other windows
    pieces.CloneCursor(cutList, true);
    // The range below works on the leading field of the index, so PozFerUsa comes first; the
    // list's own fields after it keep this window's rows in their usual order.
    pieces.SetIndexFieldNames("PozFerUsa;" + cutList.IndexFieldNames());
    pieces.SetRange({FFerUsa.FPozitie}, {FFerUsa.FPozitie});
    const auto column = [&](const QString& name) { return pieces.FieldByName(name).Index(); };
    const int id = column("IDUnicProfil"), carrier = column("IDUnicProfilBaza"),
              kind = column("TipProfilSimplu"), glass = column("NrTermopanBagheta"),
              code = column("CodP"), variant = column("VariantaP"), width = column("C_TotalP"),
              functions = column("FunctiiDXF");
    std::array<std::pair<int, int>, SteelsOfAProfile> components;
    for (int i = 0; i < SteelsOfAProfile; ++i)
        components[size_t(i)] = {column("CodO" + QString::number(i)),
                                 column("FunctiiDXFO" + QString::number(i))};

    for (int index = 0; index < pieces.RowCount(); ++index) {
        const TRowView row = pieces.RowAt(index);
        TCutPiece& piece =
            FPieces.emplace_back(TCutPiece{.IDUnicProfil = int(row.AsInt64(id)),
                                           .IDUnicProfilBaza = int(row.AsInt64(carrier)),
                                           .Tip = TTipProfilSimplu(row.AsInt64(kind)),
                                           .NrTermopanBagheta = int(row.AsInt64(glass)),
                                           .Cod = row.AsString(code),
                                           .Varianta = row.AsString(variant),
                                           .C_Total = row.AsFloat(width),
                                           .FunctiiDXF = row.AsString(functions)});
        for (const auto& [componentCode, componentFunctions] : components) {
            // The first empty code ends the list: with CodO0 and CodO2 filled but CodO1 empty,
            // only CodO0 is kept.
            if (row.AsString(componentCode).isEmpty())
                break;
            piece.Components.push_back(
                {row.AsString(componentCode), row.AsString(componentFunctions)});
        }
    }
}

bool TSideSections::FacesBack(const TLatura& side, const TPointD& crossing) const {
    if (side.AreBolta()) {
        // An arch has no single direction, so the crossing's place beside the centre decides. With
        // a positive FDirBolta, a level cut 400 right of the centre gives true and one 400 left of
        // it false.
        const TPointD fromCentre = crossing - side.PCentruCerc();
        return (FSectiuneVert ? -fromCentre.Y : fromCentre.X) * side.FDirBolta > 0;
    }
    // The direction tells the sides apart: a top one runs to the right and a right one downwards,
    // as the window's Y grows downwards.
    return FSectiuneVert ? side.P2().X > side.P1().X : side.P2().Y > side.P1().Y;
}

TOVDXF TSideSections::Of(const TLatura& side, const TPointD& crossing) {
    const TProfil& bar = side.FProfil;
    TOVDXF section;
    FDrawings.Add(section, bar.Cod, bar.Varianta);
    if (!RO_ProfilStulp(bar.TipProfil)) {
        const TOchi* opening = side.ParinteOchi();
        // A mullion's side belongs to one of the openings it parts; the parent opening holds the
        // panes on both sides of it.
        if (RO_ProfilBandou(bar.TipProfil) && opening->FParinteOchi)
            opening = opening->FParinteOchi;
        std::vector<const TLatura*> ofGlass;
        FindGlassAlong(*opening, bar.IDUnicProfil, crossing, ofGlass);
        for (const TLatura* each : ofGlass)
            AddBeads(section, side, *each, crossing);
    }
    AddAttachedPieces(section, side);
    return section;
}

void TSideSections::AddBeads(TOVDXF& section, const TLatura& side, const TLatura& ofGlass,
                             const TPointD& crossing) {
    const TProfil& bar = side.FProfil;
    const int glass = NrUmplutura(FFerUsa, *ofGlass.ParinteOchi());
    double raisedBy = 0;
    // The support comes before the bead, because its C_Total is how far the bead is raised: a
    // support of 5 moves the bead by 5. Of each kind only the first row for this bar and glass is
    // drawn.
    for (const auto kind : {TTipProfilSimplu::SupBagheta, TTipProfilSimplu::Bagheta}) {
        const auto piece = std::ranges::find_if(FPieces, [&](const TCutPiece& each) {
            return each.Tip == kind && each.IDUnicProfilBaza == bar.IDUnicProfil &&
                   each.NrTermopanBagheta == glass;
        });
        if (piece == FPieces.end())
            continue;
        QStringList placement = FDrawings.Placement(bar.Cod, piece->Cod);
        if (placement.isEmpty())
            placement +=
                Translation(RO_ProfilCcvExterior(bar.TipProfil) ? bar.C_Latime : 0, bar.C_Int);
        if (raisedBy > 0)
            placement += Translation(0, raisedBy);
        // A mullion isn't turned as a whole later on, so the bead of one of its panes is mirrored
        // here, after the moves. With C_Int 22, a bead from 0,0 to -30,20 goes to 0,22 and -30,42,
        // then to 0,-22 and -30,-42.
        if (RO_ProfilBandou(bar.TipProfil) && FacesBack(ofGlass, crossing))
            placement += "Y";
        FDrawings.Add(section, piece->Cod, piece->Varianta, placement);
        raisedBy = piece->C_Total;
    }
}

void TSideSections::AddAttachedPieces(TOVDXF& section, const TLatura& side) {
    for (const TCutPiece& piece : FPieces) {
        // Of has already drawn the bar, so its own row adds only its components, with no further
        // move.
        if (piece.IDUnicProfil == side.FProfil.IDUnicProfil) {
            AddComponents(section, piece, {});
        } else if (const QStringList placement = PlacementOn(side, piece); !placement.isEmpty()) {
            FDrawings.Add(section, piece.Cod, piece.Varianta, placement);
            AddComponents(section, piece, placement);
        }
    }
}

void TSideSections::AddComponents(TOVDXF& section, const TCutPiece& piece,
                                  const QStringList& placement) {
    for (const TComponent& component : piece.Components) {
        // The component is first placed within its piece and then goes along with it, so `own` has
        // to stand before `placement`. Without a placement of its own it is left out.
        const QStringList own = FDrawings.Placement(piece.Cod, component.Cod, component.FunctiiDXF);
        if (!own.isEmpty())
            FDrawings.Add(section, component.Cod, {}, own + placement);
    }
}

/// Empty for a piece that isn't drawn with this side.
QStringList TSideSections::PlacementOn(const TLatura& side, const TCutPiece& piece) {
    const TProfil& bar = side.FProfil;
    const auto indexOfExtension = [list = side.FProfileSupLatura.get()](int id) {
        return list && id > 0 ? list->IndexProfilDupaID(id) : -1;
    };
    const int carrier = indexOfExtension(piece.IDUnicProfilBaza);
    // An index below 1 doesn't count as an extension, so such a piece must name the bar itself as
    // its carrier. Beads stop here because AddBeads places them by their pane.
    if ((carrier < 1 && piece.IDUnicProfilBaza != bar.IDUnicProfil) ||
        piece.Tip == TTipProfilSimplu::Bagheta || piece.Tip == TTipProfilSimplu::SupBagheta)
        return {};
    if (carrier >= 1 || piece.Tip == TTipProfilSimplu::AdausToc)
        return PlacementOfExtension(side, piece,
                                    carrier >= 1 ? carrier : indexOfExtension(piece.IDUnicProfil));
    if (piece.Tip != TTipProfilSimplu::Lacrimar)
        return FDrawings.Placement(bar.Cod, piece.Cod, piece.FunctiiDXF);
    const QStringList placement = FDrawings.Placement(bar.Cod, piece.Cod);
    // A drip bar gets a place even without one in the catalogue: with C_Latime 70 and C_Buza 0 it
    // moves by -70,13.
    return placement.isEmpty()
               ? QStringList{Translation(-bar.C_Latime, bar.C_Buza + dripBarBeyondLip)}
               : placement;
}

/// For the additional profile at that index of the side, and for what is attached to it. They stand
/// outside the frame, below its drawing.
QStringList TSideSections::PlacementOfExtension(const TLatura& side, const TCutPiece& piece,
                                                int index) {
    const TProfileSupLatura* list = side.FProfileSupLatura.get();
    const TProfilSupLatura* extension = list ? list->GetProfile(index) : nullptr;
    if (!extension || !extension->Vizibil())
        return {};
    const QString& carrier = side.FProfil.Cod;
    const QStringList own = FDrawings.Placement(carrier, piece.Cod);
    // For extensions 30 and 60 high without a placement of their own, the offsets are 30 and 90.
    // With its own placement, the second would count only the one before it, 30.
    const double offset =
        FFerUsa.PrSup().SpreInterior() ? 0 : list->C_TotalPart(own.isEmpty() ? index : index - 1);
    // The move at the end keeps the list from being empty, which AddAttachedPieces would take as a
    // piece to leave out.
    return FDrawings.Placement(carrier, piece.Cod, piece.FunctiiDXF)
           << own << Translation(0, -offset);
}
