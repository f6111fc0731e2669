/*
 * Finds the glazing beads, additional profiles, gaskets and adaptors around a pane and adds them
 * to the consumption. Each side of the pane gets its own TGlazedSide, which chooses colours, finds
 * a row in the table of beads and gaskets, and adds first what lies inside and then what lies
 * outside. The current row of that table and the length that is left pass from step to step, so
 * the order of the calls matters. The opening collects the codes and names found, and its glass
 * measure follows when the sides are done.
 */
#include "engine/calc/consumption/items/beads.h"

#include "engine/calc/consumption/items/profile_piece.h"
#include "engine/calc/consumption/order/run.h"
#include "engine/calc/cutlist/measures/bead_ends.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/openings/bars.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/reading_order.h"
#include "engine/functions/colours.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"

namespace {

// What is asked of AdaugaBagheta. An empty code is allowed and means that there is no such bead.
struct TBead {
    QString Code;
    int IDUnicProfil = 0;
    TCuloriBazaFata Colours;
    double Length = 0;
    bool FollowsGlazingSide = true; ///< its foils change faces when it is put in from outside
    // Its Depth is filled in later, when the bead's profile is known.
    TBeadJoint Joint = {};
};

// What AdaugaBagheta put in. If it added nothing, C_Total is 0 and Length is the length asked for,
// so callers can go on reckoning without a special case.
struct TAddedBead {
    QString Name;
    double C_Total = 0;
    double Length = 0;
};

/// One side of a pane.
class TGlazedSide {
public:
    // A curved side gets the allowance at both ends: a profile length of 1000 with an allowance of
    // 50 gives 1100. A straight side takes its plain length.
    TGlazedSide(TConsumptionRun& run, TOchi& opening, TLatura& side)
        : FRun(run), FRows(*run.Tab.cdsSipciSiGarnituri), FOpening(opening),
          FWindow(*opening.FParinteFereastraUsa), FSide(side), FProfil(side.FProfil),
          FLength(side.AreBolta()
                      ? side.LengthProfile() + 2 * run.Settings.SetariDiverse_edtAdausLaBolte
                      : side.Length()) {}

    void ConsumSipciSiGarnituriLatura(bool beadsButt) {
        // Puts the table on the profile's own row, from which the kind is read next.
        FindRow(*FRun.Tab.cdsProfile, "Cod_Mag;Varianta", {FProfil.Cod, FProfil.Varianta});
        FKind = CitesteCampString(*FRun.Tab.cdsProfile, "TipSG");
        // The kind set for the profile goes before that of the opening.
        if (FKind.isEmpty())
            FKind = FOpening.FTipSipciSiGarnituri;
        if (!ChooseColours() || !FindInnerRow())
            return;
        // Has to be reckoned before AddInside, which shortens FLength with each bead.
        const double outerLength =
            FSide.AreBolta() ? FLength
                             : FLength - LostInwards(FSide, FProfil.C_Total - FProfil.C_Int);
        AddInside(beadsButt);
        // Without foils or outer cladding the row found for the inside serves the outside too.
        // Otherwise the search moves the table to another row, so it must come after AddInside has
        // read its own.
        if (!(FProfil.AreCuloriAplicate() || FProfil.ArePlacareExt()) ||
            MayGoOn(FindRowOfFace(FColours.Ext)))
            AddOutside(outerLength);
    }

private:
    bool ChooseColours() {
        const QString& base = FProfil.CulBaza.Culoare;
        // An empty base colour is accepted and leaves FColours unset; a colour that is named but
        // doesn't exist ends the side.
        if (!FRun.CuloareExista(base))
            return base.isEmpty();
        FColours = DeterminaCulBazaBaghetaIntExt(FProfil, LocBagheta(FOpening), *FRun.Tab.cdsCulori,
                                                 *FRun.Tab.cdsCuloriApl, *FRun.Tab.cdsCuloriPlc);
        return true;
    }

    /// Without such a row the table goes to one of another kind, if there is any.
    bool CautaSipciSiGarnituri(const QString& category, bool reports = true) {
        const int thickness = FOpening.FGrosimeTermopanDinConsum;
        if (FindRow(FRows, "CategorieCuloareProfil;TipSG;Grosime", {category, FKind, thickness}))
            return true;
        // The answer stays false, but the table may now stand on a row of the same category and
        // thickness, which MayGoOn can let the caller use.
        FindRow(FRows, "CategorieCuloareProfil;Grosime", {category, thickness});
        if (reports)
            ReportMissingBeads(category);
        return false;
    }

    // Goes to the window's own messages, under the profile's code, and not through the run.
    void ReportMissingBeads(const QString& category) const {
        FWindow.AddMesajeCalculareConsum(
            FProfil.Cod + ": " +
            FormatText(FRun.RS.rsNuExistaSipciSiGarnituriTipXGrosimeXCatCulX,
                       {FKind, QString::number(FOpening.FGrosimeTermopanDinConsum), category}));
    }

    bool FindRowOfFace(const TCuloriBazaFata& face) {
        const auto find = [&](const QString& colour, bool reports) {
            return FRun.CuloareExista(colour) &&
                   CautaSipciSiGarnituri(FRun.CategorieCuloare(colour), reports);
        };
        // The first colour reports a missing row only if there is no second to try, so a face with
        // two colours gives no message when the second one fits.
        return find(face.Cul1, face.Cul2.isEmpty()) || find(face.Cul2, true);
    }

    // With the setting on, a failed search doesn't stop the side: the row where the table stands
    // is used, provided that the table is open.
    bool MayGoOn(bool found) const {
        return found || (FRun.Settings.AdaugaBGChiarDacaSuntNecorespunzatoare && FRows.Active());
    }

    // With foils the bead's face decides, without them the base colour. An empty base colour looks
    // for rows with an empty category.
    bool FindInnerRow() {
        const bool hasFoils = FProfil.AreCuloriAplicate();
        const QString& colour = hasFoils ? FColours.Bagheta.Cul1 : FProfil.CulBaza.Culoare;
        if (colour.isEmpty())
            return CautaSipciSiGarnituri({});
        return MayGoOn(hasFoils ? FindRowOfFace(FColours.Bagheta)
                                : CautaSipciSiGarnituri(FRun.CategorieCuloare(colour)));
    }

    // Adaptors come first, at the full length of the side. The gasket comes last, at what the
    // additional profile and the bead have left.
    void AddInside(bool beadsButt) {
        const TCurrentRow row(FRows);
        FWindow.FDenTipSG = row.Text("Denumire");
        FOpening.FDifC_Geam = row.Real("DifC_Geam"); // the contours follow when all sides are done
        AdaugaAdaptorClot(row.Text("AdaptorClot"), 1);
        AdaugaAdaptorClot(row.Text("CodClot"), row.Real("CantClotPerLatura"));
        const TRama& frame = *FOpening.RamaInCareEste();
        if (RO_ProfilCuSipca(FProfil.TipProfilConsDeb)) {
            const QString bead = row.Text("Bagheta");
            AddInnerBeads(row.Text("ProfilSuplimentar"), bead, beadsButt);
            if (bead.isEmpty() && frame.FCodBaghetaDinFunctii.isEmpty()) // no link list brings one
                ReportMissingBeads(row.Text("CategorieCuloareProfil"));
        }
        // A code from the table goes before the one that the frame got from its link lists.
        if (FOpening.FCodBaghetaDinConsum.isEmpty()) {
            FOpening.FCodBaghetaDinConsum = frame.FCodBaghetaDinFunctii;
            FOpening.FDenBaghetaDinConsum = frame.FDenBaghetaDinFunctii;
        }
        AdaugaGarnitura(row.Text("GarnituraSipca"));
    }

    void AddInnerBeads(const QString& additional, const QString& bead, bool beadsButt) {
        // The additional profile lies under the bead, so it is added first. Its C_Total narrows
        // the side for the bead, and is 0 if there is none.
        const TAddedBead below =
            AdaugaBagheta({additional, FProfil.IDUnicProfilBaghetaSup, FColours.Bagheta, FLength});
        FOpening.FCodPrSupBaghetaDinConsum = additional;
        FOpening.FDenPrSupBaghetaDinConsum = below.Name;
        FLength -= LostInwards(FSide, below.C_Total);
        if (bead.isEmpty())
            return;
        // The joint needs to know what lies under the bead as well as whether the beads butt.
        const TAddedBead added = AdaugaBagheta({bead,
                                                FProfil.IDUnicProfilBagheta,
                                                FColours.Bagheta,
                                                FLength,
                                                true,
                                                {.Butts = beadsButt, .Under = below.C_Total}});
        FOpening.FCodBaghetaDinConsum = bead;
        FOpening.FDenBaghetaDinConsum = added.Name;
        // Already shortened at the ends, and the length that the inner gasket gets.
        FLength = added.Length;
    }

    void AddOutside(double beadLength) {
        const TCurrentRow row(FRows);
        const QString gasket = row.Text("Garnitura");
        if (RO_ProfilCuSipca(FProfil.TipProfilConsDeb)) {
            // Only the first outer colour counts. It stands in both places with the same field
            // name, so a message about a missing colour names the right field.
            const QString& colour = FColours.Ext.Cul1;
            AdaugaBagheta({row.Text("ProfilSuplimentarExt"),
                           FProfil.IDUnicProfilBaghetaSupExt,
                           {colour, "CuloareExt", colour, "CuloareExt"},
                           beadLength,
                           false});
        }
        AdaugaGarnitura(gasket);
        FOpening.FCodGarnituraGeamDinConsum = gasket;
    }

    // The number covers all pieces of the window: 4 windows with 2 adaptors on each side give 8.
    // FLength is read at the moment of the call.
    TProfileLinks Place(double forEachPiece = 1) const {
        return {.Ochi = &FOpening,
                .Latura = &FSide,
                .Lungime = FLength,
                .NrBuc = FWindow.NrBucatiTotal() * forEachPiece};
    }

    // An empty code means that the row has no adaptor, and passes without a message.
    void AdaugaAdaptorClot(const QString& code, double count) {
        if (!code.isEmpty() &&
            !AddPlainProfile(FRun, {.Cod = code, .IsByTheMetre = false}, Place(count)))
            FRun.Tell(FRun.RS.rsNuExistaAdaptorClot, {code});
    }

    void AdaugaGarnitura(const QString& code) {
        if (!code.isEmpty() && !AddPlainProfile(FRun, {code}, Place()))
            FRun.Tell(FRun.RS.rsNuExistaGarnitura, {code});
    }

    /// The first of the two that the series has; the table of colours stands on it.
    std::optional<QString> ColourOfBead(const TCuloriBazaFata& face) const {
        for (const QString& colour : {face.Cul1, face.Cul2})
            if (FindRow(*FRun.Tab.cdsCulori, "Culoare", {colour}))
                return colour;
        // Names the colour that was tried last, together with the field it came from.
        const bool hasSecond = !face.Cul2.isEmpty();
        FRun.Tell(FRun.RS.rsNuExistaCuloareaXDinCampulX,
                  {hasSecond ? face.Cul2 : face.Cul1,
                   FRun.RS.FTrsFN.TranslateFieldName(hasSecond ? face.Camp2 : face.Camp1)});
        return {};
    }

    // Which of the two queries applies depends on the face that the profile has its bead on. A
    // profile with the exchange blocked never counts as glazed from outside.
    bool IsGlazedFromOutside() const {
        return !FProfil.InversareIntExtBlocata &&
               (FProfil.BaghetaPeExterior ? EOchiInTocCuDescInt(FOpening)
                                          : EOchiInTocCuDescExt(FOpening));
    }

    std::optional<TProfil> ProfileOfBead(const TBead& bead) const {
        const std::optional<QString> colour = ColourOfBead(bead.Colours);
        if (!colour)
            return {};
        // Reads the row that ColourOfBead has just found, so no other search in the table of
        // colours may come between.
        const QString category = TCurrentRow(*FRun.Tab.cdsCulori).Text("CategorieCuloare");
        TDataSet& profiles = FRun.Profile_Cod_CCul;
        // A row marked as a bead is preferred; failing that, any row with the code and category
        // will do.
        if (!FindRow(profiles, "Cod_Mag;CategorieCuloare;Tip_Profil",
                     {bead.Code, category, "Bagheta"}) &&
            !FindRow(profiles, "Cod_Mag;CategorieCuloare", {bead.Code, category})) {
            FRun.Tell(FRun.RS.rsNuExistaSipca, {bead.Code + " " + category});
            return {};
        }
        // The foils come from the side's profile, and only the base is the bead's own. The faces
        // are exchanged last.
        TCuloareSimplu colours = FProfil.GetCulori();
        colours.Baza = *colour;
        if (bead.FollowsGlazingSide && IsGlazedFromOutside())
            colours.InvAplIntExt();
        TProfil profile;
        profile.IDUnicProfil = bead.IDUnicProfil;
        ExtrageProfilDinTabel(FRun.Engine, profile,
                              {profiles, FRun.Tab.cdsCulori, FRun.Tab.cdsCuloriApl},
                              {FWindow.FSerieProfile, colours}, FRun.Asker(bead.Code));
        return profile;
    }

    TAddedBead AdaugaBagheta(TBead bead) {
        const std::optional<TProfil> profile =
            bead.Code.isEmpty() ? std::nullopt : ProfileOfBead(bead);
        if (!profile)
            return {{}, 0, bead.Length};
        TProfileLinks bar = Place();
        bar.Pozitie = FSide.PozObligatorieProfil();
        bar.Profil = *profile;
        bar.Lungime = bead.Length;
        // The depth is known only now, and EndsOfBead needs it.
        bead.Joint.Depth = profile->C_Total;
        // Each end takes its share: a length of 1000 with two ends that take 20 each leaves 960.
        for (const TBeadEnd& end : EndsOfBead(FSide, FSide, bead.Joint))
            bar.Lungime -= end.TakenByNeighbour(profile->C_Total);
        AdaugaProfilInConsum(FRun, {.Bar = bar, .NrTermopan = NrUmplutura(FWindow, FOpening)});
        return {profile->Denumire, profile->C_Total, bar.Lungime};
    }

    TConsumptionRun& FRun;
    // Its current row is part of this object's state: the searches move it, and AddInside and
    // AddOutside read it.
    TDataSet& FRows;
    TOchi& FOpening;
    TFereastraUsa& FWindow;
    TLatura& FSide;
    const TProfil& FProfil;
    double FLength; ///< that is left inside what has been added
    QString FKind;
    TCuloriBazaBagheta FColours;
};

} // namespace

void ConsumSipciSiGarnituriOchi(TConsumptionRun& run, TOchi& opening) {
    // Openings without glass, or without an inner contour to walk along, get nothing.
    if (!EOchiCuGeamDimPeste0mm(opening) || !opening.FFormaNC_Int)
        return;
    const bool isSquare =
        run.Settings.Read_BaghetaLa90(opening.FParinteFereastraUsa->FSerieProfile);
    // Cleared once for the whole pane and not for each side, so a code found on one side survives
    // the next. An empty code is also what lets AddInside take the frame's.
    opening.FCodBaghetaDinConsum.clear();
    opening.FDenBaghetaDinConsum.clear();
    for (TLatura* side : opening.FFormaNC_Int->Laturi())
        TGlazedSide(run, opening, *side).ConsumSipciSiGarnituriLatura(isSquare);
    // Has to wait for the last side, since each side that finds a row writes FDifC_Geam anew.
    SeteazaC_GeamConformGrosimeTermopanDinConsum(opening);
}
