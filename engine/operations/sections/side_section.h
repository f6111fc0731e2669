#pragma once

#include "engine/model/side.h"
#include "engine/operations/sections/profile_drawings.h"

/// Draws the sides of one window as they are cut through, each where its profile's own drawing
/// lies: the bar, the beads beside it, and the pieces that the order's cut list attaches to it.
class TSideSections {
public:
    TSideSections(TProfileDrawings& drawings, const TFereastraUsa& window, bool vertical);

    TOVDXF Of(const TLatura& side, const TPointD& crossing);

    /// Its drawing is mirrored to face the opening: there it is a top side in an upright section,
    /// or a right one in a level section. An arch may be cut at both ends.
    bool FacesBack(const TLatura& side, const TPointD& crossing) const;

private:
    struct TComponent {
        QString Cod;
        QString FunctiiDXF;
    };
    /// A row of the cut list.
    struct TCutPiece {
        int IDUnicProfil = 0;
        int IDUnicProfilBaza = 0;
        TTipProfilSimplu Tip = TTipProfilSimplu::Nedeterminat;
        int NrTermopanBagheta = 0;
        QString Cod;
        QString Varianta;
        double C_Total = 0;
        QString FunctiiDXF;
        std::vector<TComponent> Components = {};
    };

    void ReadCutList(TClientDataSet& cutList);
    void AddBeads(TOVDXF& section, const TLatura& side, const TLatura& ofGlass,
                  const TPointD& crossing);
    void AddAttachedPieces(TOVDXF& section, const TLatura& side);
    void AddComponents(TOVDXF& section, const TCutPiece& piece, const QStringList& placement);
    QStringList PlacementOn(const TLatura& side, const TCutPiece& piece);
    QStringList PlacementOfExtension(const TLatura& side, const TCutPiece& piece, int index);

    TProfileDrawings& FDrawings;
    const TFereastraUsa& FFerUsa;
    bool FSectiuneVert;
    std::vector<TCutPiece> FPieces;
};
