#pragma once

#include "engine/catalogue/catalogue_tables.h"
#include "foundation/drawing/dxf.h"

class TOVEngineBase;

/// The catalogue's drawings of profiles, and where one stands in the drawing of another. A
/// placement is a list of TOVDXF's commands; an empty one means that none is known.
class TProfileDrawings {
public:
    explicit TProfileDrawings(TOVEngineBase& engine);

    void SeteazaSerie(const QString& series);

    /// Adds nothing for a profile without a drawing. One that can't be read is logged.
    void Add(TOVDXF& target, const QString& code, const QString& variant,
             const QStringList& placement = {});

    /// What the catalogue says for the pair.
    QStringList Placement(const QString& carrier, const QString& piece);
    /// Of "DXF(XY,12,-3)|…". A function without arguments stands for the catalogue's.
    QStringList Placement(const QString& carrier, const QString& piece, const QString& functions);

private:
    struct TReadDrawing {
        QDateTime Date;
        TOVDXF Drawing;
    };

    QString PathOf(const QString& code, const QString& variant);
    const TOVDXF& DrawingAt(const QString& path);

    TOVEngineBase& FOVEng;
    TBazaDateCDS FTab;
    QHash<QString, TReadDrawing> FByPath;
};

QString Translation(double x, double y); ///< as a command
