#pragma once

#include <QList>
#include <QString>

namespace sample {

// What the sample plant makes its windows of.

enum class TProfileKind { Toc, Cercevea, Bandou, Prag, Bagheta };

/// A profile of a series.
struct TProfileArticle {
    QString Cod;
    QString Denumire;
    int Width = 0; ///< that is seen, mm
};

struct TProfileSeries {
    QString Name;
    TProfileArticle Toc, Cercevea, CerceveaUsa, Bandou, Prag, Bagheta;
    QString Armatura; ///< code of the steel inside
    int Depth = 0;    ///< mm, from inside to outside

    const TProfileArticle& Article(TProfileKind kind, bool ofDoor) const;
};

/// A profile's colour: the base, and the foils on its inner and outer face.
struct TProfileColour {
    QString Name;
    QString Cod;
    QString CulBaza, CulAplInt, CulAplExt;
    int RgbInside = 0; ///< 0xRRGGBB
};

struct TGlassKind {
    QString Cod;
    QString Denumire; ///< layers from outside to inside
    int Thickness = 0;
};

struct TAccessoryKind {
    QString Cod;
    QString Denumire;
    QString UM;
    bool LivrarePeFer = false; ///< delivered mounted on its window
    double Pret = 0;
};

/// Work on a window, as its consumption lists it.
struct TLabour {
    QString Cod;
    QString Denumire;
    int Post = 0;          ///< the workstation that does it
    double MinuteFix = 0;  ///< of each window
    double MinuteRama = 0; ///< and of each of its frames
    double PretMinut = 0;
};

const QList<TProfileSeries>& ProfileSeries();
const QList<TProfileColour>& ProfileColours();
const QList<TGlassKind>& GlassKinds();
const QList<TAccessoryKind>& AccessoryKinds(); ///< the last is the box of small parts
const QList<TLabour>& Labour();

} // namespace sample
