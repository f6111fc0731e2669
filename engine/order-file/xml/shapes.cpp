/*
 * Carries irregular shapes, with their sides, dividing lines and side additions, and the glazing
 * bars of openings between the model and XML, and reads the window additions of older files. The
 * ring of sides always goes first, because everything else in a shape refers to a side by its
 * number, which reading turns back into a pointer into that ring. A shape or a set of bars is
 * preceded by a flag, and without it nothing more is written or read. CompleteShape ends the
 * reading of a shape.
 */
#include "engine/design/glass/opening_glass.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/old_additions.h"
#include "engine/model/side_additions.h"
#include "engine/order-file/internal/assembly.h"
#include "engine/order-file/xml/records.h"

namespace {

/// Of a side or a mullion, whose glass is measured from the catalogue's depth again.
void BarProfile(const TXmlElement& e, TProfil& profile) {
    // The profile has to be read before its C_Geam is replaced, since the new value comes from the
    // C_GeamBaza that it holds by then.
    ProfileFields(e, profile);
    if (e.IsRead())
        profile.C_Geam = BoundedLength(profile.C_GeamBaza);
}

void ArchDirection(const TXmlElement& e, const TXmlName& name, int& direction) {
    // A file may hold any number, but only −1, 0 and 1 are kept: 5 becomes 1 and −7 becomes −1.
    e(name, direction);
    if (e.IsRead())
        direction = std::clamp(direction, -1, 1);
}

void SideByNumber(const TXmlElement& e, const TXmlName& name, const TFormaNereg& shape,
                  TLatura*& side) {
    // Works only when the ring is complete, since the number is looked up among the sides that the
    // shape has now. An absent attribute is looked up as number 0. Writing leaves the pointer
    // alone.
    int number = shape.NrLatura(side);
    e(name, number);
    if (e.IsRead())
        side = shape.LaturaDupaNr(number);
}

void AdditionFields(const TXmlElement& e, TProfilSupLatura& bar) {
    ProfileFields(e.Child(u"FProfil"), bar.FProfil);
    e(u"EsteBuzaToc", bar.FEsteBuzaToc);
    e(u"EsteAcc", bar.FEsteAcc);
    if (e.IsRead()) {
        // A bar cannot be both. If a file sets the two flags, EsteBuzaToc wins and EsteAcc is
        // cleared.
        bar.FEsteAcc &= !bar.FEsteBuzaToc;
        e(u"Vizibil", bar.FVizibil);
        e(u"LivrarePeFer", bar.FLivrarePeFer);
    } else { // as they take effect
        e.Write(u"Vizibil", bar.Vizibil());
        e.Write(u"LivrarePeFer", bar.LivrarePeFer());
    }
    e(u"SubPozitie", bar.FSubPozitie);
    e(u"SubPozitie2", bar.FSubPozitie2);
    e(u"FaraDesen", bar.FFaraDesen);
    e(u"SuprSt", bar.FSuprSt);
    e(u"SuprDr", bar.FSuprDr);
    e(u"SuduraSt", bar.FSuduraSt);
    e(u"SuduraDr", bar.FSuduraDr);
    // −1 and not 0 when absent, as 0 would be taken for an index.
    e(u"IndexFerPtLivrare", bar.FIndexFerPtLivrare, -1);
    e(u"Materiale_Pret_Elm", bar.FMateriale_Pret_Elm);
    e(u"Materiale_GreutateKg_Elm", bar.FMateriale_GreutateKg_Elm);
}

void AdditionsOfSide(const TXmlElement& sideElement, TLatura& side, TObjComanda& owner) {
    // Must return before Child is called, which would create an empty element for a side without
    // additions.
    if (sideElement.IsWritten() && !side.FProfileSupLatura)
        return;
    const TXmlElement e = sideElement.Child(u"FProfileSupLatura");
    // A side without this child keeps the list that it had, or none.
    if (!e.Exists())
        return;
    if (e.IsRead())
        side.FProfileSupLatura = std::make_unique<TProfileSupLatura>(side, false, owner);

    TProfileSupLatura& list = *side.FProfileSupLatura;
    e(u"FSpreInterior", list.FSpreInterior);
    int number = 0;
    // These children count from 1 and are counted by "Count": two bars stand as FProfile1 and
    // FProfile2, and GetProfile counts from 1 in the same way.
    for (const TXmlElement& item :
         e.Items({"FProfile", u"Count", 1, MostAdditionsOfSide}, size_t(list.Count()))) {
        // The new bar is appended first, so that GetProfile finds it under the next number.
        if (e.IsRead())
            list.Add(list.NewBar(TTipProfilSupLatura::Profil), false);
        AdditionFields(item, *list.GetProfile(++number));
    }
}

void SideFields(const TXmlElement& e, TLatura& side, TObjComanda& owner) {
    e.Length(u"FX", side.FX);
    e.Length(u"FY", side.FY);
    e.Length(u"FHBolta", side.FHBolta);
    ArchDirection(e, u"FDirBolta", side.FDirBolta);
    // Needs the height and the direction, so it follows both. A direction of 0 survives only on
    // side 0 without an arch: side 0 with a height of 30 becomes 1, and so does side 2 even with
    // height 0. −1 is kept.
    if (e.IsRead() && side.FDirBolta == 0 && (side.FHBolta > 0 || side.NrLatura() > 0))
        side.FDirBolta = 1;
    BarProfile(e.Child(u"FProfil"), side.FProfil);
    e(u"FswPrag", side.FswPrag);
    e(u"FUnghi", side.FUnghi);
    AdditionsOfSide(e, side, owner);
}

void RingFields(const TXmlElement& e, TFormaNereg& shape, TObjComanda& owner) {
    std::vector<TXmlElement> sides =
        e.Items({"FLatura_", u"NrLaturi", 0, MostPartsOfItem}, size_t(shape.NrLaturi()));
    if (sides.empty()) // every shape has its first one
        sides.push_back(e.Child(u"FLatura_0"));
    // A new shape starts with one side, so a file with four adds three. While writing, both counts
    // agree and nothing is added.
    while (shape.NrLaturi() < std::ssize(sides))
        shape.AdaugaLatura({});
    for (int i = 0; i < shape.NrLaturi(); ++i)
        SideFields(sides[size_t(i)], *shape.Laturi()[i], owner);
}

void LineFields(const TXmlElement& e, TImpartLat& line, const TFormaNereg& shape) {
    e.Length(u"Dim", line.Dim);
    // The line keeps pointers into the ring of `shape`, so it must not outlive the sides that it
    // names.
    SideByNumber(e, u"LatInt1", shape, line.LatInt1);
    SideByNumber(e, u"LatInt2", shape, line.LatInt2);
    SideByNumber(e, u"LatInt1St", shape, line.St.LatInt1);
    SideByNumber(e, u"LatInt2St", shape, line.St.LatInt2);
    SideByNumber(e, u"LatInt1Dr", shape, line.Dr.LatInt1);
    SideByNumber(e, u"LatInt2Dr", shape, line.Dr.LatInt2);
    e.Length(u"X1", line.P1.X);
    e.Length(u"Y1", line.P1.Y);
    e.Length(u"X2", line.P2.X);
    e.Length(u"Y2", line.P2.Y);
    e.Length(u"X1st", line.St.P1.X);
    e.Length(u"Y1st", line.St.P1.Y);
    e.Length(u"X2st", line.St.P2.X);
    e.Length(u"Y2st", line.St.P2.Y);
    e.Length(u"X1dr", line.Dr.P1.X);
    e.Length(u"Y1dr", line.Dr.P1.Y);
    e.Length(u"X2dr", line.Dr.P2.X);
    e.Length(u"Y2dr", line.Dr.P2.Y);
    e(u"Unghi1", line.Unghi1);
    e(u"Unghi2", line.Unghi2);
    e.Length(u"HBolta", line.HBolta);
    ArchDirection(e, u"DirBolta", line.DirBolta);
    e(u"DreaptaImp_a", line.DreaptaImp.a);
    e(u"DreaptaImp_b", line.DreaptaImp.b);
    e(u"DreaptaImp_c", line.DreaptaImp.c);
    e(u"IDGrupa", line.IDGrupa);
    e(u"SertarBnd", line.SertarBnd);
    BarProfile(e.Child(u"Profil"), line.Profil);
}

void DivisionFields(const TXmlElement& e, TFormaNereg& shape) {
    const auto lines = [&](const QString& name, TDimImpartLat& list) {
        e.Child(name).Records(
            {.Stem = name + '_', .Most = MostPartsOfItem}, list,
            [&](const TXmlElement& item, TImpartLat& line) { LineFields(item, line, shape); });
    };
    // The name serves twice, for the child that holds the list and for the stem of its items:
    // FDimImpartLat contains FDimImpartLat_0, FDimImpartLat_1 and so on.
    lines("FDimImpartLat", shape.FDimImpartLat);
    SideByNumber(e, u"LaturaImp_NrLatura", shape, shape.FLaturaImp);
    // Relies on the side read just above. Without the attribute, a shape with a dividing side gets
    // tinLaturaUnghi and one without gets tinNu.
    if (e.Lacks(u"LaturaImp_TipImpNereg"))
        shape.FTipImpNereg = shape.FLaturaImp ? tinLaturaUnghi : tinNu;
    else
        e.Ordinal(u"LaturaImp_TipImpNereg", shape.FTipImpNereg, tinDreapta);
    e(u"FImpartireInainteDeVer6", shape.FImpartireInainteDeVer6);
    lines("FDimImpartLatGrupa", shape.FDimImpartLatGrupa);
}

void OneGlazingBar(const TXmlElement& e, TSpros& bar) {
    // Files before 12.0.37 call this attribute Cota. Writing always takes CotaT, because an
    // element being written is never older.
    e.Length(e.IsOlderThan({12, 0, 37}) ? TXmlName(u"Cota") : u"CotaT", bar.CotaT);
    e.Length(u"Marg1", bar.Marg1);
    e.Length(u"Marg2", bar.Marg2);
    e(u"Int1", bar.Int1);
    e(u"Int2", bar.Int2);
    e(u"Int1St", bar.Int1St);
    e(u"Int1Dr", bar.Int1Dr);
    e(u"Int2St", bar.Int2St);
    e(u"Int2Dr", bar.Int2Dr);
    e(u"Oriz", bar.Oriz);
}

void ReadOldSide(const TXmlElement& e, TProfileSup& list) {
    for (const TXmlElement& item : e.Items({"ProfileSup_", u"Count", 0, MostAdditionsOfSide})) {
        TProfilSup bar;
        ProfileFields(item.Child(u"Profil"), bar.Profil);
        item(u"swVizibil", bar.swVizibil);
        item(u"LivrarePeFer", bar.LivrarePeFer);
        list.Add(bar, bar.Profil.IDUnicProfil <= 3);
    }
}

} // namespace

// A missing flag or a missing element reads as "no shape", and the pointer is then left as it was.
// Otherwise reading replaces it with a new shape.
void ShapeFields(const TXmlElement& e, std::unique_ptr<TFormaNereg>& shape, TObjComanda& owner,
                 TOchi* opening) {
    bool hasShape = shape != nullptr;
    e(u"AreFormaNereg", hasShape);
    if (!hasShape)
        return;
    if (e.IsRead())
        shape = std::make_unique<TFormaNereg>(owner.FOVEng, TSideStart{}, opening);

    // Must stay ahead of the hinge sides and the divisions, whose numbers are looked up in this
    // ring.
    RingFields(e.Child(u"Laturi"), *shape, owner);
    SideByNumber(e, u"FLaturaBalamale_NrLatura", *shape, shape->FLaturaBalamaleOchiCuCcv);
    SideByNumber(e, u"FLaturaBalamaleParinte_NrLatura", *shape, shape->FLaturaBalamaleCcv);
    DivisionFields(e, *shape);
    if (e.IsRead())
        CompleteShape(*shape);
}

void GlazingBarFields(const TXmlElement& e, TOchi& opening) {
    bool hasBars = opening.FSprosuri != nullptr;
    e(u"AreSprosuri", hasBars);
    if (!hasBars)
        return;
    // Reading creates the set on the opening, and writing uses the one that the flag has just
    // shown to exist.
    TSprosuri& bars = e.IsRead() ? AddSprosuri(opening, {}) : *opening.FSprosuri;

    e(u"FCod", bars.FCod);
    e(u"FDenumire", bars.FDenumire);
    // FCodExt decides for both outer attributes. A file without it gives the outer bars the code
    // and name of FCod and FDenumire. Writing finds nothing lacking, so both pairs are written.
    const bool hasOuter = !e.Lacks(u"FCodExt");
    e(hasOuter ? TXmlName(u"FCodExt") : u"FCod", bars.FCodExt);
    e(hasOuter ? TXmlName(u"FDenumireExt") : u"FDenumire", bars.FDenumireExt);
    e.Ordinal(u"FTip", bars.FTip, tsAPLICAT);
    e.Length(u"FC_Total", bars.FC_Total);
    ColourFields(e.Child(u"FCuloare"), bars.FCuloare);
    ColourFields(e.Child(u"FCuloareExt"), bars.FCuloareExt);
    ColourFields(e.Child(u"FCuloareInt"), bars.FCuloareInt);
    e.Child(u"FItem").Records({.Stem = "FItem_", .Most = MostPartsOfItem}, bars.FItem,
                              OneGlazingBar);
}

// For reading only: the bars are appended to the four lists, which should be empty before.
void ReadOldAdditions(const TXmlElement& window, TProfileSup4Laturi& additions) {
    window(u"FProfileSup.FSpreInt", additions.FSpreInt);
    ReadOldSide(window.Child(u"FProfileSt"), additions.FSt);
    ReadOldSide(window.Child(u"FProfileDr"), additions.FDr);
    ReadOldSide(window.Child(u"FProfileSus"), additions.FSus);
    ReadOldSide(window.Child(u"FProfileJos"), additions.FJos);
    // Two attributes name their corner the other way round than the field: FImbStSus fills
    // FImbSusSt, and FImbDrJos fills FImbJosDr. The attribute names belong to the files and must
    // stay.
    window.Ordinal(u"FImbStSus", additions.FImbSusSt, ips12Complet);
    window.Ordinal(u"FImbSusDr", additions.FImbSusDr, ips12Complet);
    window.Ordinal(u"FImbDrJos", additions.FImbJosDr, ips12Complet);
    window.Ordinal(u"FImbJosSt", additions.FImbJosSt, ips12Complet);
}
