/*
 * Makes the picture of an accessory from the catalogue row that bears its name. If the row's unit
 * is "script", a script draws it; otherwise the stored image is handed out as it is. The EMF and
 * PNG functions differ only in the painter that they pass to PictureOfAccessory. The canvas
 * overloads lead to the last one, which has the rules run the script and then shows its error.
 */
#include "engine/drawing/accessory_pictures.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/design/accessories/accessory_functions.h"
#include "engine/drawing/paper/surfaces.h"
#include "engine/model/accessories.h"
#include "foundation/numbers/rounding.h"

namespace {

/// The catalogue's accessories, standing on the entry's row; null without one.
TDataSet* RowOfAccessory(const TAccesorii& accessories, int index) {
    const TAccesoriu* accessory = accessories.PAccesoriu(index);
    if (!accessory || !accessories.FOVEng.BazaDateDisponibila())
        return nullptr;
    TDataSet* catalogue = accessories.FOVEng.TabConsDeb().cdsAccesorii;
    // Locate moves the engine's own table, so the row is valid only until something else moves it.
    return catalogue->Active() && catalogue->Locate("Denumire", accessory->Denumire) ? catalogue
                                                                                     : nullptr;
}

bool IsScripted(const TDataSet& row) {
    return row.FieldByName("UM").AsString().compare("script", Qt::CaseInsensitive) == 0;
}

QByteArray PictureOfAccessory(TAccesorii& accessories, int index, const QSize& size,
                              const std::function<QByteArray(const TPainting&)>& fileOf) {
    const TDataSet* row = RowOfAccessory(accessories, index);
    if (!row)
        return {};
    if (IsScripted(*row))
        return fileOf([&](TVCLCanvasEml& canvas) {
            CreazaImagineAccesoriuCanvas(accessories, index, TTipScriptAcc::Desen,
                                         {.Canvas = &canvas, .Area = QRect({}, size), .Border = 5});
        });
    // A stored picture ignores the requested size and keeps its own format, also when a PNG was
    // asked for.
    const QString name = row->FieldByName("DbImage").AsString();
    TFolderCache& files = accessories.FOVEng.DateCache();
    const QString path = "Images\\" + name;
    return !name.isEmpty() && files.FileExists(path) ? files.OpenFile(path) : QByteArray();
}

} // namespace

QByteArray CreazaImagineAccesoriuEMF(TAccesorii& accessories, int index, const QSize& size) {
    return PictureOfAccessory(accessories, index, size,
                              [&](const TPainting& paint) { return PaintMetafile(size, paint); });
}

QByteArray CreazaImagineAccesoriuPNG(TAccesorii& accessories, int index, const QSize& size) {
    return PictureOfAccessory(accessories, index, size, [&](const TPainting& paint) {
        return ImageFile(PaintImage(size, TPixels::Smooth, paint), "PNG");
    });
}

void CreazaImagineAccesoriuCanvas(TAccesorii& accessories, int index, TTipScriptAcc kind,
                                  TAccessoryCanvas place, double zoom) {
    TAccesoriu* accessory = accessories.PAccesoriu(index);
    if (!accessory)
        return;
    const TAccScriptCache& cache = accessory->Cache(kind);
    // Dividing by the scale of the last drawing gives millimetres: 300 drawn at a scale of 0.5 are
    // 600 mm, which take 60 pixels at a zoom of 0.1.
    const double width = cache.OutMaxDrawW / cache.OutScale * zoom;
    const double height = cache.OutMaxDrawH / cache.OutScale * zoom;
    // Converting a double to an int that can't hold it is undefined, so such sizes must leave
    // before the conversion below.
    if (!(std::abs(width) < 100'000 && std::abs(height) < 100'000)) // also what is no number
        return;
    // Only this function's copy of the place changes, and its corner stays where it was.
    place.Area.setSize({int(TrunchiazaPrecis(width)), int(TrunchiazaPrecis(height))});
    CreazaImagineAccesoriuCanvas(accessories, index, kind, place);
}

void CreazaImagineAccesoriuCanvas(TAccesorii& accessories, int index, TTipScriptAcc kind,
                                  const TAccessoryCanvas& place) {
    if (const TDataSet* row = RowOfAccessory(accessories, index); row && IsScripted(*row))
        CreazaImagineAccesoriuCanvas(accessories, index, ScriptOfRow(*row, kind), place);
}

void CreazaImagineAccesoriuCanvas(TAccesorii& accessories, int index,
                                  const TAccessoryScript& script, const TAccessoryCanvas& place) {
    accessories.FOVEng.Rules().DrawAccessoryScript(accessories, index, script, place);
    TAccesoriu* accessory = accessories.PAccesoriu(index);
    if (!accessory)
        return;
    // The error is read after the run, from the cache of the script's own kind.
    if (const TAccScriptCache& cache = accessory->Cache(script.Kind); !cache.OutErrorMsg.isEmpty())
        accessories.FOVEng.ShowMessage(
            QString("Drawing Script: %1 (line %2 in %3)")
                .arg(cache.OutErrorMsg, cache.OutErrorPos, cache.OutErrorUnit));
}
