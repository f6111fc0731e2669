/*
 * Copies pictures, textures and the drawings of keeps from the catalogue into tables that belong
 * to the order, and picks the colour or texture in which a profile is seen. Each table is searched
 * by name or code before a row is written: pictures and textures already there stay as they are,
 * while keeps are written over with the catalogue's present values. What is needed from the
 * catalogue is fetched before a row is begun, so a failed look-up leaves no half-filled row
 * behind. Glass pictures that no opening uses any more are removed by a separate pass over all
 * windows of the order.
 */
#include "engine/model/catalogue_copies.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"
#include "foundation/data/field_values.h"
#include "foundation/pictures/pictures.h"
#include "foundation/text/lists.h"
#include "platform/base/errors.h"

#include <QBuffer>
#include <QSet>

namespace {

// No value means that there is no name, no database or no such file. A file that exists but is
// empty still counts as found.
std::optional<QByteArray> PictureOfCatalogue(const TOVEngineBase& engine, const QString& name) {
    const QString path = "Images\\" + name;
    if (name.isEmpty() || !engine.CuBazaDeDate() || !engine.DateCache().FileExists(path))
        return std::nullopt;
    return engine.DateCache().OpenFile(path);
}

/// Empty for what is no picture.
QByteArray TurnedPicture(const QByteArray& picture) {
    const QImage image = CreeazaBitmapDinStream(picture);
    QBuffer turned;
    // For a null image the buffer is never opened, so the result stays empty. The turned copy is a
    // BMP whatever the format of the source.
    if (!image.isNull() && turned.open(QIODevice::WriteOnly))
        RotesteBitmap90(image).save(&turned, "BMP");
    return turned.data();
}

void AppendTexture(TDataSet& textures, const QString& name, bool isVertical,
                   const QByteArray& picture) {
    textures.Append();
    textures.FieldByName("DbImage").SetValue(name);
    textures.FieldByName("Vertical").SetValue(isVertical);
    textures.FieldByName("Imagine").SetValue(picture);
    textures.Post();
}

void AddKeepsOfWindow(TComandaCFU& order, const TFereastraUsa& window) {
    for (const TRama* sash : window.Cercevele()) {
        const TDataSet* set = sash->FParinteOchi->FcdsSetFer.get();
        // The field is null if the opening has no hardware set, or the set is closed or lacks the
        // column; the loop below then doesn't run.
        const TField* keeps = set && set->Active() ? set->FindField("CoduriBlocatori") : nullptr;
        for (int row = 0; keeps && row < set->RowCount(); ++row)
            AdaugaBlocatoriLaDetaliiBlocatori(order, set->RowAt(row).AsString(keeps->Index()),
                                              *order.FOVEng.TabConsDeb().cdsArticoleFeronerie);
    }
}

} // namespace

// Pictures

bool AdaugaImagineTermopan(TComandaCFU& order, const QString& denumire) {
    TClientDataSet& pictures = order.FImgTermopan;
    TBazaDateCDS* catalogue = order.FOVEng.VarDefO().FTab.get();
    // A name that is already there answers false and isn't refreshed.
    if (!catalogue || !pictures.Active() || pictures.Locate("Denumire", denumire))
        return false;
    catalogue->RedeschideTabele(true, {tabTipuriUmplutura});
    // Reopening may leave the table closed, so it is tested before it is copied.
    if (!catalogue->cdsTipuriUmplutura->Active())
        return false;
    TClientDataSet fillings; // the caller may stand on a row of the catalogue's own
    fillings.OpenCopyOf(*catalogue->cdsTipuriUmplutura);
    if (!fillings.Locate("Denumire", denumire))
        return false;
    const auto picture = PictureOfCatalogue(order.FOVEng, CitesteCampString(fillings, "DbImage"));
    if (!picture)
        return false;

    pictures.Append();
    pictures.FieldByName("Denumire").SetValue(denumire);
    // Where SchimbClrImg is filled, the row gets its size limits but no picture. It still counts
    // as added, and later calls for the same name stop at it.
    if (CitesteCampString(fillings, "SchimbClrImg").isEmpty())
        pictures.FieldByName("ImaginePlaca").SetValue(*picture);
    for (const char* limit :
         {"LatimeMinPlaca", "LatimeMaxPlaca", "InaltimeMinPlaca", "InaltimeMaxPlaca"})
        pictures.FieldByName(limit).SetValue(CitesteCampInteger(fillings, limit));
    pictures.Post();
    // Takes the new row into the data itself, so that it doesn't remain as a pending change.
    pictures.MergeChangeLog();
    return true;
}

bool AdaugaImagineDbImage(TComandaCFU& order, const QString& dbImage, bool siVertical) {
    TDataSet& textures = order.FDbImage;
    // The search goes by name alone, whatever the direction, so the upright and the turned row
    // have to be added in the same call.
    if (!textures.Active() || textures.Locate("DbImage", dbImage))
        return false;
    const std::optional<QByteArray> picture = PictureOfCatalogue(order.FOVEng, dbImage);
    if (!picture)
        return false;
    QByteArray turned;
    // Turning comes before the first row is written: a picture that raises a format error is
    // logged and leaves nothing in the table.
    try {
        turned = siVertical ? TurnedPicture(*picture) : QByteArray();
    } catch (const EFormatError& error) {
        order.FOVEng.AddToLog(dbImage + ": " + error.Message());
        return false;
    }
    AppendTexture(textures, dbImage, false, *picture);
    // If the picture can't be turned, the upright row stands alone and the answer is still true.
    if (!turned.isEmpty())
        AppendTexture(textures, dbImage, true, turned);
    return true;
}

void AdaugaImaginiTermopane(TComandaCFU& order, const TFereastraUsa& window) {
    QStringList names;
    for (const TOchi* opening : window.FOchiuri)
        names << opening->DenTermopan();
    // Panes of the same kind share one picture, so each name is looked up once.
    names.removeDuplicates();
    for (const QString& name : names)
        AdaugaImagineTermopan(order, name);
}

void RenameGlassPicture(TComandaCFU& order, const QString& oldName, const QString& newName) {
    TDataSet& pictures = order.FImgTermopan;
    if (!pictures.Locate("Denumire", oldName))
        return;
    pictures.Edit();
    pictures.FieldByName("Denumire").SetValue(newName);
    pictures.Post();
}

void StergeImaginiTermopaneInexistente(TComandaCFU& order) {
    QSet<QString> inUse;
    for (const TFereastraUsa* window : order.ToateFerestrele())
        for (const TOchi* opening : window->FOchiuri)
            inUse.insert(opening->DenTermopan());

    TClientDataSet& pictures = order.FImgTermopan;
    const TField& name = pictures.FieldByName("Denumire");
    // Runs from the last row to the first, since a deletion moves the later rows up. Of rows 1 to
    // 4, deleting row 3 makes row 4 the new row 3, which has been tested already; going forwards
    // would skip it. `name` reads the row that SetRecNo has just chosen.
    for (int row = pictures.RecordCount(); row > 0; --row) {
        pictures.SetRecNo(row);
        if (!inUse.contains(name.AsString()))
            pictures.Delete();
    }
    pictures.MergeChangeLog();
}

// From inside, the applied colour wins if it has a name, or else the base colour. From outside,
// CulPlcExt comes before both when ArePlacareExt holds, even if an applied colour is named too.
TAspectProfil CuloareProfil(const TComandaCFU& order, const TProfil& profile) {
    const auto of = [](const TCuloare& face) { return TAspectProfil{face.RGB, face.DbImage}; };
    const TCuloareBaza& base = profile.CulBaza;
    if (order.FOVEng.VarDefO().swDesenVedereDinInterior)
        return profile.CulAplInt.Culoare.isEmpty() ? TAspectProfil{base.RGBInt, base.DbImageInt}
                                                   : of(profile.CulAplInt);
    if (profile.ArePlacareExt())
        return of(profile.CulPlcExt);
    return profile.CulAplExt.Culoare.isEmpty() ? TAspectProfil{base.RGBExt, base.DbImageExt}
                                               : of(profile.CulAplExt);
}

// Keeps

void AdaugaBlocatoriLaDetaliiBlocatori(TComandaCFU& order, const QString& blocatori,
                                       TDataSet& articles) {
    TDataSet& details = order.FDetaliiBlocatori;
    for (const QString& line : CreeazaListaDinText(blocatori)) {
        const QString code = line.trimmed();
        // Blank lines and codes that the articles lack are skipped, and a row that the order
        // already has for such a code stays. The search moves the current row of `articles`, from
        // which the columns below are read.
        if (code.isEmpty() || !articles.Active() || !articles.Locate("Cod_Mag", code))
            continue;
        // Editing the existing row keeps one row for each code, however many windows use it.
        if (details.Locate("Cod", code))
            details.Edit();
        else
            details.Append();
        details.FieldByName("Cod").SetValue(code);
        for (const char* column :
             {"Desen", "TipDesen1", "TipDesen2", "TipDesen3", "TipDesen4", "AfisCotaInDeb"})
            details.FieldByName(column).SetValue(CitesteCampString(articles, column));
        details.Post();
    }
}

void AdaugaBlocatoriObjLaDetaliiBlocatori(TComandaCFU& order, const TObjComanda& item) {
    // AddKeepsOfWindow uses these tables without asking, so their absence has to be caught here.
    if (!order.FOVEng.HasTabConsDeb())
        return;
    for (const TFereastraUsa* window : WindowsOfItem(item))
        AddKeepsOfWindow(order, *window);
}
