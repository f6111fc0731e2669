/*
 * Finds the drawing of a profile through the catalogue, reads it once per file date and adds it to
 * a target drawing, moved by a list of commands. Those commands come from function texts, either
 * passed in or stored in the catalogue for a pair of profiles. SeteazaSerie decides which series
 * the lookups use.
 */
#include "engine/operations/sections/profile_drawings.h"

#include "engine/core/engine_base.h"
#include "engine/functions/series.h"
#include "foundation/data/field_values.h"
#include "foundation/text/conversions.h"
#include "foundation/text/texts.h"

namespace {

// The parameters XY, 12 and -3 become the commands X, Y and T12,-3. Without exactly three
// parameters there is no placement.
QStringList CommandsOf(const TNumeSiParametri& function) {
    if (function.Nume.isEmpty() || function.Parametri.size() != 3)
        return {};
    QStringList commands;
    for (const QChar mirroring : function.Parametri[0])
        commands += QString(mirroring);
    return commands << 'T' + function.Parametri[1] + ',' + function.Parametri[2];
}

} // namespace

TProfileDrawings::TProfileDrawings(TOVEngineBase& engine)
    : FOVEng(engine), FTab({tabProfile, tabFunctiiDXF}, engine.DateCache()) {}

void TProfileDrawings::SeteazaSerie(const QString& series) {
    FTab.RedeschideTabele(true, {tabFunctiiDXF});
    FTab.SeteazaSerie(series);
}

void TProfileDrawings::Add(TOVDXF& target, const QString& code, const QString& variant,
                           const QStringList& placement) {
    if (const QString path = PathOf(code, variant); !path.isEmpty()) {
        // A copy, so that handing entities to the target leaves the stored drawing whole.
        TOVDXF drawing = DrawingAt(path);
        target.CutPasteEntities(drawing, placement);
    }
}

QString TProfileDrawings::PathOf(const QString& code, const QString& variant) {
    TDataSet& profiles = *FTab.cdsProfile;
    // The exact variant is preferred, then any row with the code. The successful search leaves the
    // table on the row that is read next.
    if (!profiles.Active() ||
        !(profiles.Locate("Cod_Mag;Varianta", {code, variant}) || profiles.Locate("Cod_Mag", code)))
        return {};
    const QString file =
        DXFFileName(FOVEng, code, FTab.SerieProfile(), CitesteCampString(profiles, "DXF"));
    return (file.startsWith('\\') ? "Images" : "Images\\") + file;
}

const TOVDXF& TProfileDrawings::DrawingAt(const QString& path) {
    const QDateTime date = FTab.Cache().GetFileDate(path);
    TReadDrawing& read = FByPath[path];
    if (read.Date == date)
        return read.Drawing;
    // The date is stored before reading, so a file that fails is logged once and not tried again
    // until its date changes.
    read = {date, {}};
    try {
        if (date.isValid())
            read.Drawing.AddFromStream(FTab.Cache().OpenFile(path));
    } catch (const Exception& error) {
        read.Drawing.Clear();
        FOVEng.AddToLog(path + ": " + error.Message());
    }
    return read.Drawing;
}

QStringList TProfileDrawings::Placement(const QString& carrier, const QString& piece) {
    TClientDataSet& functions = *FTab.cdsFunctiiDXF;
    if (!functions.Active() || !functions.FindKey({carrier, piece}))
        return {};
    return CommandsOf(ExtrageNumeSiParametri(CitesteCampString(functions, "FunctieDXF").trimmed()));
}

QStringList TProfileDrawings::Placement(const QString& carrier, const QString& piece,
                                        const QString& functions) {
    QStringList commands;
    for (const QString& text : functions.split('|', Qt::SkipEmptyParts)) {
        const TNumeSiParametri function = ExtrageNumeSiParametri(text.trimmed());
        // Both "DXF" and "DXF()" count as bare. In "DXF|DXF(X,5,0)" the catalogue's commands come
        // first, followed by X and T5,0.
        const bool isBare = function.Parametri.size() <= 1 && function.Parametri.value(0).isEmpty();
        commands += isBare ? Placement(carrier, piece) : CommandsOf(function);
    }
    return commands;
}

QString Translation(double x, double y) {
    return 'T' + RealInTextCuPunct(x) + ',' + RealInTextCuPunct(y);
}
