/*
 * Turns the entries of a list of accessories into rows of pieces to be cut. The loop over the list
 * picks the entries that count, describes the window or panel they belong to, and gives each a
 * fresh TAccessoryPieces, which works from the catalogue of accessories or from that of profiles.
 * Pieces come from a length, a script or the catalogue's functions, and parts that are accessories
 * themselves are taken apart in turn. The tables are shared cursors, so a row has to be located
 * again after anything that may have moved it. The run's drawer counter moves on once an entry is
 * finished.
 */
#include "engine/model/accessories.h"

#include "engine/calc/cutlist/pieces/accessory_pieces.h"
#include "engine/core/report_definitions.h"
#include "engine/core/variables.h"
#include "engine/functions/colours.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "engine/rules/links/link_rules.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"

namespace {

int WholePieces(double quantity) {
    return ClampedInt(double(TrunchiazaPrecis(quantity)));
}

/// "(1200x800mm)", with only the sizes that it has.
QString SizeText(const TAccesoriu& accessory, const QLocale& locale) {
    const auto text = [&](double size) {
        return RealInTextCuSeparator(size, locale.decimalPoint().front());
    };
    // When one size is zero the sum is simply the other one: 1200 and 0 give the text of 1200,
    // with no "x".
    return '(' +
           (accessory.X != 0 && accessory.Y != 0 ? text(accessory.X) + 'x' + text(accessory.Y)
                                                 : text(accessory.X + accessory.Y)) +
           "mm)";
}

/// While the documents of one accessory are made, that one alone.
bool IsToBeCut(const TComandaCFU& order, const TAccesorii& accessories, int index) {
    if (order.FSeGenereazaDocumenteAccesoriu)
        return index == accessories.FIndexAccPtDocumenteAccesoriu;
    const TFereastraUsa* window = accessories.FereastraDeCareApartine(index);
    // An entry that the order doesn't include is still cut when its window has the documents flag
    // set and isn't excluded from listing. An entry without a window has just the first test to
    // pass.
    return accessories.InclusInComandaV12(index) ||
           (window && window->FswSeScriuDocumenteOVTarkon && !window->ExclusLaListare());
}

} // namespace

void AdaugaAccesorii(TCutListRun& run, TAccesorii& accessories) {
    TDateGenerale_DimDebGen& DG = run.DG;
    // These fields belong to the whole run, and the pieces made before may have left their
    // profile, inversion and mounting type in them, so they are reset before the first accessory.
    DG.SursaLivrarePeFer = TSursaLivrarePeFer::Fara;
    DG.swInversareProfilIntExt = false;
    DG.Obj.TipMontaj.clear();
    DG.Profil = {};
    DG.Ordine = odAccesoriu;
    // Null for a list whose parent is no panel. The loop then leaves the window and the item's
    // description as the caller has set them.
    auto* panel = dynamic_cast<TPanou*>(accessories.FParinteObj);
    for (int index = 0; index < accessories.Count(); ++index) {
        // Cleared before the test below, so that an entry which is skipped doesn't keep the error
        // of an earlier calculation.
        accessories.PAccesoriu(index)->EroriLaCalculareConsDeb = false;
        if (!IsToBeCut(*DG.Comanda, accessories, index))
            continue;
        // Declared outside the branch so that the scope lasts until this entry's pieces are made,
        // and their messages carry the name of its item.
        std::optional<TMessageScope> messages;
        if (panel) {
            DG.FerUsa = accessories.FereastraDeCareApartine(index);
            TObjComanda& item = DG.FerUsa ? static_cast<TObjComanda&>(*DG.FerUsa) : *panel;
            DescribeItem(run, item);
            messages.emplace(run, NameInMessages(item));
        }
        // A new object for each entry: the colours, the script's index, the drawer groups and the
        // chain of ancestors must not pass from one accessory to the next.
        TAccessoryPieces pieces(run, accessories, index);
        if (accessories.PAccesoriu(index)->Sursa == tsaAccesorii)
            pieces.AdaugaAccesoriuDimDebitare();
        else if (accessories.PAccesoriu(index)->Sursa == tsaProfile)
            pieces.AdaugaAccesoriuProfil();
    }
}

// The unit in the catalogue decides the way: "script" runs the accessory's script, "functii"
// leaves all to the catalogue's functions, and other units give one row cut to length. An
// accessory that isn't found, or whose DimDebitare is off, adds nothing.
void TAccessoryPieces::AdaugaAccesoriuDimDebitare() {
    const TDataSet& catalogue = *FRun.Tab.cdsAccesorii;
    if (!LocateAccessory(Entry().Denumire) || !CitesteCampBoolean(catalogue, "DimDebitare"))
        return;
    const TCurrentRow row(catalogue);
    const QString unit = row.Text("UM").toLower();
    Entry().CodOrig = row.Text("Cod_Mag");
    Entry().Grupa = FGrupa = row.Text("Grupa").trimmed();
    FComponents = FRun.Tab.cdsAccesoriiComp;
    FRun.Engine.Legaturi().swCuMontaj = Entry().Montaj;
    CitesteCuloriAccesoriu();

    std::optional<int> pieces = Copies();
    if (unit == u"script") {
        // The script's pieces must carry the index of a listing that is appended after the run, so
        // the present size of the list is taken as that index. Nothing else may be appended in
        // between, or the pieces would point to the wrong listing.
        FListaAccScriptIndex = int(FRun.Engine.DefRapoarte().ListaAccScript.size());
        AdaugaArticoleleDinScriptAcc();
        AdaugaInListaAccScript();
    } else if (unit != u"functii") {
        pieces = AdaugaAccesoriuLaLungime();
    }
    // Without a whole number of pieces the functions aren't run either, and the drawer counter
    // stays where it is.
    if (!pieces)
        return;
    if (unit == u"functii" || FRun.Setari.SetariAccesorii_ExecutaToateFunctiile)
        AdaugaArticoleDebitatDinAccExp(Entry());
    // Last, because NewPiece takes the drawer from this counter for every piece of the entry. From
    // 5, an entry of 3 copies has its pieces start at 5 and leaves 8 to the next one.
    FRun.DG.ID_Acc += *pieces;
}

void TAccessoryPieces::AdaugaAccesoriuProfil() {
    const TAccesoriu& accessory = Entry();
    const TProfil& profile = accessory.Profil;
    if (accessory.UM.compare(u"ml", Qt::CaseInsensitive) != 0 ||
        !FRun.SeteazaSerieCatalog(accessory.SerieProfile))
        return;
    TZDClientDataSet* profiles = FRun.Tab.cdsProfile;
    // The exact profile is tried first, then any row with its code and colour category; a message
    // is given when both searches fail.
    if (!FRun.LocateProfile(profile) && !FindRow(profiles, "Cod_Mag;CategorieCuloare",
                                                 {profile.Cod, profile.CulBaza.CategorieCuloare}))
        return FRun.Report(FRun.RS.rsNuExistaInBazaDeDate,
                           {profile.Cod, profile.CulBaza.CategorieCuloare, profile.Denumire});
    if (CitesteCampBoolean(*profiles, "ExDebitare"))
        return;

    // NewPiece hands this table on with the piece, so it is set first. A profile takes the common
    // colours, not a table of the accessory's own.
    FColours = FRun.Tab.cdsCulori;
    TDate_DimDebGen details = NewDetails(profiles);
    details.OptiPtConsum = MarcajXBInValoare(CitesteCampString(*profiles, "OptiPtConsum"));
    // The profile's own mark comes first; the colour is asked when the profile says tacNu.
    if (details.OptiPtConsum == tacNu && LocateColour(*FColours, profile.CulBaza.Culoare))
        details.OptiPtConsum = MarcajXBInValoare(CitesteCampString(*FColours, "OptiPtConsum"));

    const int copies = Copies();
    TPiesaDebitare piece = NewPiece(accessory, copies);
    piece.TipProfil = "Accesorii";
    // The later column wins: a filled TipProfilConsDeb replaces Tip_Profil, and "Accesorii" stays
    // when both are empty.
    for (const char* column : {"Tip_Profil", "TipProfilConsDeb"})
        if (const QString type = CitesteCampString(*profiles, column); !type.isEmpty())
            piece.TipProfil = type;
    piece.Serie = accessory.SerieProfile;
    piece.CatCuloare = profile.CulBaza.CategorieCuloare;
    piece.CodCuloare = profile.CulBaza.CodCuloare;
    piece.Dim = SizeAsOrdered(accessory.X, *profiles);
    AdaugaRandDimDebGen(FRun, piece, details);
    FRun.DG.ID_Acc += copies;
}

// Looks the entry up anew at each call, since a script can move or delete entries. Don't keep the
// reference across a script's run.
TAccesoriu& TAccessoryPieces::Entry() const {
    TAccesoriu* entry = FList.PAccesoriu(FIndex);
    if (!entry)
        throw Exception("An accessory was deleted while its pieces were being listed");
    return *entry;
}

int TAccessoryPieces::Copies() const {
    return WholePieces(Entry().Cantitate);
}

bool TAccessoryPieces::LocateAccessory(const QString& name) const {
    return FindRow(FRun.Tab.cdsAccesorii, "Denumire", {name});
}

/// Its table of colours stays closed when it has none.
void TAccessoryPieces::CitesteCuloriAccesoriu() {
    TAccesoriu& accessory = Entry();
    FColours = FRun.Tab.cdsAccesoriiCulori;
    // Closed first, so that an accessory without colours can't be matched against the table of the
    // one before it.
    FColours->Close();
    if (accessory.TabelCulori.isEmpty() || accessory.Culoare.isEmpty())
        return;
    const QString file = "AccesoriiCulori" + accessory.TabelCulori + ".cds";
    FRun.Engine.DateCache().OpenTable(*FColours, file, TFisierLipsa::InchideTabelul);
    if (!FColours->Active())
        return FRun.Report(FRun.RS.rsFisierulXNuExista, {file});
    // The table stays open after this message, and the entry keeps the colour codes it had.
    if (!LocateColour(*FColours, accessory.Culoare))
        return FRun.Report(FRun.RS.rsNuExistaCuloareaX, {accessory.Culoare});
    const TCurrentRow row(*FColours);
    // Written into the entry itself, where NewPiece and the script's methods read the code later.
    accessory.CodCuloare = row.Text("CodCuloare");
    accessory.CuloareInt = row.Text("CuloareInt");
    accessory.CuloareExt = row.Text("CuloareExt");
}

/// The accessory itself, in the drawers that come next.
TPiesaDebitare TAccessoryPieces::NewPiece(const TAccesoriu& accessory, int copies) const {
    TPiesaDebitare piece;
    piece.Ordine = odAccesoriu;
    piece.TipProfil = "Accesoriu";
    piece.Excluderi = false;
    piece.Cod = accessory.CodOrig;
    piece.Denumire = accessory.Denumire;
    piece.Culoare = accessory.Culoare;
    piece.CodCuloare = accessory.CodCuloare;
    piece.NrBuc = copies;
    piece.Obiect = FRun.DG.Obiect;
    piece.Obiect.Amplasare = FList.Amplasare(FIndex);
    piece.Obiect.Sup = piece.Obiect.SupB = 0;
    // Taken from the entry and not from the parameter, which may be a nested part built on the
    // spot without a code of its own.
    piece.CodUnicElement = Entry().CodUnicElement;
    piece.Sertare = {.ID_Sertar = FRun.DG.ID_Acc, .ID_Rama = FRun.DG.ID_RamaAcc};
    piece.Accesoriu = {accessory.Denumire, FGrupa, FIndex, FColours};
    return piece;
}

TDate_DimDebGen TAccessoryPieces::NewDetails(TZDClientDataSet* articles) const {
    return {.TabelOrigine = articles,
            .FerDeCareApartine = FList.FereastraDeCareApartineOricare(FIndex),
            .LivrarePeFer = Entry().LivrarePeFer,
            .ObsAccesoriu = Entry().Obs,
            .ListaAccScriptIndex = FListaAccScriptIndex};
}

/// With its own angles where the article may have any.
TDimensiuni_DimDebGen TAccessoryPieces::SizeAsOrdered(double length,
                                                      const TDataSet& article) const {
    // Either mark is enough for the entry's U1 and U2 to be used.
    const bool hasAngles = CitesteCampBoolean(article, "UnghiManualCaAcc") ||
                           CitesteCampBoolean(article, "UnghiDeLaTocCaAcc");
    return hasAngles ? TDimensiuni_DimDebGen::Plain(length, 0, Entry().U1, Entry().U2)
                     : TDimensiuni_DimDebGen::Plain(length, 0);
}

/// Without a width its quantity is its length in metres.
std::optional<int> TAccessoryPieces::AdaugaAccesoriuLaLungime() {
    const TAccesoriu& accessory = Entry();
    const bool isOneLength = accessory.X == 0;
    const int copies = isOneLength ? 1 : Copies();
    // With X at 0 a quantity of 2.5 is one piece of 2500 mm. With X at 1200 a quantity of 3 is
    // three pieces of 1200, while 2.5 gives none, as it is no whole number.
    if (!isOneLength && !IsWithin(accessory.Cantitate, copies, 1e-10))
        return std::nullopt;

    TPiesaDebitare piece = NewPiece(accessory, copies);
    TDate_DimDebGen details = NewDetails(FRun.Tab.cdsAccesorii);
    if (LocateColour(*FColours, accessory.Culoare)) {
        piece.CatCuloare = CitesteCampString(*FColours, "CategorieCuloare");
        details.OptiPtConsum = MarcajXBInValoare(CitesteCampString(*FColours, "OptiPtConsum"));
    }
    piece.Dim = SizeAsOrdered(isOneLength ? accessory.Cantitate * 1000 : accessory.X,
                              *FRun.Tab.cdsAccesorii);
    AdaugaRandDimDebGen(FRun, piece, details);
    return copies;
}

// Asks the catalogue's functions for the parts of an accessory, writes a row for each, and is
// called again by AdaugaRandAccesoriuDebitare for parts that are accessories too.
void TAccessoryPieces::AdaugaArticoleDebitatDinAccExp(TAccesoriu& whole, int inEachCopy) {
    // An accessory that contains itself, directly or through others, would never end. If A holds B
    // and B holds A, the second A is reported and left out.
    if (FAncestors.contains(whole.Denumire))
        return FRun.Report(FRun.RS.rsXApelRecursiv, {whole.Denumire});
    // Needed even when the caller has located the row before: a script or a nested part may have
    // moved the cursor, and the functions are read from the current row.
    if (!LocateAccessory(whole.Denumire))
        return;
    const TAccesoriu asOrdered = whole; // a script may move the list's entries
    TArrayOfTAccesoriuDebitare parts = FRun.Engine.Legaturi().ArticoleDeDebitatDinAccExp(
        CitesteCampString(*FRun.Tab.cdsAccesorii, "Functii"),
        {.Apelant = whole.Denumire, .Nod = FRun.DG.Nod},
        {.Table = FComponents ? FRun.Tab.cdsAccesorii : FRun.Tab.cdsAccesoriiComp,
         .Table2 = FComponents,
         .TableCulori = FColours,
         .Accesorii = &FList,
         .IndexAcc = FIndex,
         .PAcc = &whole,
         .Cant = whole.Cantitate,
         .NrBuc = whole.NrBucDinCantitate(),
         .CodApelant = whole.CodOrig});
    FAncestors << asOrdered.Denumire;
    for (int group = 0; TAccesoriuDebitare & part : parts) {
        // Counts are per copy of the entry. If a copy holds 2 of an inner accessory and its
        // functions answer 3 bars, the row gets 6, and that 6 is passed down to the next level.
        part.NrBuc *= inEachCopy;
        AdaugaRandAccesoriuDebitare(asOrdered, part, group++);
    }
    FAncestors.removeLast();
}

void TAccessoryPieces::AdaugaRandAccesoriuDebitare(const TAccesoriu& whole,
                                                   const TAccesoriuDebitare& part, int group) {
    TDate_DimDebGen details = NewDetails(part.TableOrig);
    details.ObsAccesoriu = part.Obs;
    details.NrOchi = part.NrOchi;
    details.OptiPtConsum = part.OptiPtConsum;
    details.LivrarePeFer = part.LivrarePeFer;

    // NrBuc is the number of copies of the entry, while Cantitate below is the number of this part
    // in one copy.
    TPiesaDebitare piece = NewPiece(whole, Copies());
    piece.Accesoriu.Denumire +=
        ", " + part.Culoare + ' ' + SizeText(whole, FRun.Engine.VarOV().AFormatSettings);
    piece.Cod = part.Cod;
    piece.Denumire = part.Den;
    piece.Serie = part.SerieProfile;
    piece.Culoare = part.Culoare;
    piece.CodCuloare = part.CodCuloare;
    piece.CatCuloare = part.CategorieCuloare;
    piece.Cantitate = part.NrBuc;
    piece.NrRama = 0;
    piece.PozProfil = piece.PozProfilSimplu = part.Pozitie;
    piece.Sertare.GrupaInSertar = group;

    // Its length is that of the inner edge where a tip reaches beyond it.
    TDimensiuni_DimDebGen& size = piece.Dim;
    // The length starts at 0 and is filled by SetCutLength; LungP and LungPInitial copy
    // LungPTotal, so they have to come after it.
    size = TDimensiuni_DimDebGen::Plain(0, part.C_Total, part.U1, part.U2);
    size.SetCorners(part.C_Total, part.C_Total);
    size.SetCutLength(part.Lung);
    size.LungP = size.LungPInitial = size.LungPTotal;
    AdaugaRandDimDebGen(FRun, piece, details);

    // Parts from the table of components end here. One from the table of accessories is taken
    // apart with its own length and count, as if it had been ordered.
    if (part.TableOrig == FRun.Tab.cdsAccesorii) {
        TAccesoriu inner;
        inner.Denumire = part.Den;
        inner.X = part.Lung;
        inner.Cantitate = part.NrBuc;
        inner.Culoare = part.Culoare;
        inner.LivrarePeFer = part.LivrarePeFer;
        AdaugaArticoleDebitatDinAccExp(inner, part.NrBuc);
    }
}
