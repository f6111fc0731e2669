#pragma once

#include "samples/plant/random.h"
#include "samples/plant/windows/catalogue.h"

#include <QRectF>

#include <vector>

namespace sample {

enum class TWindowKind { Fereastra, Usa, UsaBalcon };

/// How a field opens; the hinges are on the side that is named.
enum class TOpeningKind { Fix, Batant, Oscilobatant, Rabatant };

/// A part of a window that is filled with one glass unit.
struct TField {
    QRectF Opening; ///< between frame and mullions, mm from the upper left corner seen from inside
    TOpeningKind Kind = TOpeningKind::Fix;
    bool HingesLeft = false;
    int NrRama = 0;     ///< of its sash; 0: the glass stands in the outer frame
    int NrTermopan = 0; ///< 1 ...
};

struct TMullion {
    QRectF Area;
    bool IsVertical = true;
};

/// What a window looks like, seen from inside.
struct TWindowDesign {
    TWindowKind Kind = TWindowKind::Fereastra;
    int Width = 0, Height = 0; ///< mm
    int Series = 0;            ///< index in ProfileSeries
    std::vector<TField> Fields;
    std::vector<TMullion> Mullions;

    const TProfileSeries& Profiles() const { return ProfileSeries()[Series]; }
    int SashCount() const;
    /// "Fereastră 1400 x 1350"
    QString Description() const;

    QRectF SashOf(const TField& field) const;  ///< empty without a sash
    QRectF GlassOf(const TField& field) const; ///< what is seen of it
};

/// A cut piece of a window.
struct TPiece {
    TProfileKind Kind = TProfileKind::Toc;
    int NrRama = 0;
    int IDUnicProfil = 0; ///< 1 ...
    QString Position;     ///< "Sus", "Dr", "Jos", "St"; "O", "V" for mullions
    double Length = 0;    ///< mm
    int LeftAngle = 45, RightAngle = 45;
    QRectF Area; ///< in the window

    bool IsFollowedAlone() const {
        return Kind == TProfileKind::Bandou || Kind == TProfileKind::Prag;
    }
};

TWindowDesign DesignWindow(TRandom& random, int series);
/// Frame, mullions, sashes, glazing beads.
std::vector<TPiece> PiecesOf(const TWindowDesign& window);
/// The size to order a field's glass unit in, mm.
QSize GlassSize(const TWindowDesign& window, const TField& field);

} // namespace sample
