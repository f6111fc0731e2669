/*
 * Adds one piece of a profile to the consumption, along with what follows from it: its link list,
 * the joints at a mullion's ends, paint and steel. The piece is first identified, given its cut
 * lengths and turned in colour if need be; then its row is read, and only after that are articles
 * booked. What later steps need is kept in fields, because link lists and scripts may move the
 * current rows of the shared tables. Corner joints and profiles known only by their code can also
 * be added from outside, by the same functions that the piece itself uses.
 */
#include "engine/calc/consumption/items/profile_piece.h"

#include "engine/calc/consumption/order/run.h"
#include "engine/design/features/window_features.h"
#include "engine/design/joints/corner_joints.h"
#include "engine/design/joints/side_cutting.h"
#include "engine/design/openings/bars.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/functions/colours.h"
#include "engine/functions/profiles/steel.h"
#include "engine/model/window.h"
#include "engine/rules/links/bar_places.h"
#include "engine/vocabulary/names.h"
#include "engine/vocabulary/profile_types.h"

namespace {

struct TProfilePrice : TPretInValuta {
    // In percent, so 5 turns 1000 mm into 1.05 metres.
    double Pierdere = 0;
};

/// With the loss of the price's row, if one was found.
TProfilePrice WithLoss(const TPretInValuta& price, const TDataSet& prices) {
    // The currency "!!!" marks a price that wasn't found. The table then stands on no row of this
    // article, so its loss must not be read.
    return {price, price.Valuta == "!!!" ? 0 : TCurrentRow(prices).Real("ProcentPierdere")};
}

TProfilePrice PriceOfCode(TConsumptionRun& run, const QString& code, const QString& asker) {
    TDataSet& prices = *run.Tab.cdsProfilePreturi;
    return WithLoss(PretCuTaxeProfile(run.Engine, prices, {code}, run.Asker(asker)), prices);
}

// The bar is taken by value, so the tables set here don't reach the caller's own bar.
void RunListOfProfile(TConsumptionRun& run, const QString& list, const QString& caller,
                      TProfileLinks bar) {
    bar.Table = &run.Profile_Cod;
    bar.TablePreturi = run.Tab.cdsProfilePreturi;
    bar.TableCulori = run.Tab.cdsCulori;
    run.Links.PrelucreazaLegaturiProfile(list, run.Caller(caller), bar);
}

/// The kinds that stand for the articles which their link lists choose.
bool HasNoPriceOfItsOwn(const QString& kind) {
    return kind == "TipStulp" || kind == "TipImbinare" || kind == "TipBandou" ||
           kind == "TipAdausToc";
}

class TPieceInConsumption {
public:
    // A bar without an opening has no window, so FWindow may be null and the methods check it
    // before use.
    TPieceInConsumption(TConsumptionRun& run, TProfilePiece piece)
        : FRun(run), FPiece(std::move(piece)), FBar(FPiece.Bar), FProfil(FBar.Profil),
          FWindow(FBar.Ochi ? FBar.Ochi->FParinteFereastraUsa : nullptr), FLength(FBar.Lungime),
          FInitialLength(FBar.Lungime) {}

    void Add() {
        TLegaturi& links = FRun.Links;
        // The three rollbacks restore the shared link state on each way out, including the early
        // return. Without them the label, the identifier and the delivery mark of this piece would
        // pass to the next one.
        const QScopedValueRollback label(links.sSubPozitie2);
        const QScopedValueRollback identifier(links.IDUnicProfil, QVariant());
        const QScopedValueRollback delivery(links.swLivrarePeFer);
        Identify();
        InverseazaCuloareProfil();
        if (!FindOwnRow())
            return FRun.Tell(FRun.RS.rsNuExistaInBazaDeDate, {FProfil.Cod, "", FProfil.Denumire});
        ReadOwnRow();

        const std::optional<double> metres = AddProfile();
        // Booking may have moved cdsProfile, and RunOwnList reads the link list from the table's
        // current row.
        FindOwnRow();
        RunOwnList();
        ImbinariCapeteBandou();
        if (metres)
            AddPaint(*metres);
        AddSteel();
    }

private:
    TZDClientDataSet& Profiles() const { return *FRun.Tab.cdsProfile; }
    bool FindOwnRow() const {
        return FindRow(Profiles(), "Cod_Mag;Varianta", {FProfil.Cod, FProfil.Varianta});
    }
    QString OwnName() const { return FProfil.Cod + ", " + FProfil.Varianta; }

    void Identify() {
        const int id = FProfil.IDUnicProfil;
        // The label has room for six digits, so a larger identifier is only reported, and the
        // piece goes on without a label or cut lengths. An identifier of 0 or less is passed over
        // without a message.
        if (id > 999999) {
            FRun.Tell("IDUnicProfil = " + QString::number(id));
        } else if (id > 0) {
            FRun.Links.sSubPozitie2 += "P" + WithDigits(id, 6);
            FRun.Links.IDUnicProfil = id;
            // The cut length of such a piece would take in the neighbours too, so it keeps the
            // length it came with.
            if (!IsBentWithNeighbour())
                TakeCutLengths();
        }
    }

    /// The cut list has such an arch and its neighbours as one piece.
    bool IsBentWithNeighbour() const {
        const TLatura* side = FBar.Latura;
        return side && side->AreBolta() && FWindow && FWindow->FBoltaCuplataCuProfileleAlaturate &&
               (UnghiCuLatStPtCuplareBolta(*side) || UnghiCuLatDrPtCuplareBolta(*side));
    }

    void TakeCutLengths() {
        // Profiles on the sides, coupling profiles and bars without a window are listed under
        // their own element's code, the others under their window's.
        const bool isElementItself = !FWindow || FBar.PrSupLat || FBar.PrLegatura;
        const int element = isElementItself ? FProfil.CodUnicElement : FWindow->FCodUnicElement;
        const TCutLengths* own = FRun.CutLengths(element, FProfil.IDUnicProfil, FPiece.NrTermopan);
        // An entry of the piece's own settles the matter even if it isn't whole: the lengths then
        // stay as they were, and the profile made by the rules isn't looked up.
        if (own && own->LungPTotal > 0) {
            if (own->IsWhole) {
                FLength = own->LungPTotal;
                FInitialLength = own->LungPInitial;
                FSteelLength = own->LungO;
                FIsAsCut = true;
            }
        } else if (FProfil.IDUnicProfilFunctii > 0) { // it is cut as what its rules make of it
            const TCutLengths* made = FRun.CutLengths(element, FProfil.IDUnicProfilFunctii);
            if (made && made->LungProfilBaza > 0 && made->IsWhole) {
                // Only the lengths for the link list and the steel come from here. FLength stays,
                // so the profile itself is still booked with its lips and extra length.
                FBaseLength = made->LungProfilBaza;
                FSteelLength = made->LungO;
            }
        }
    }

    /// A profile that is built in with its inner face outwards is bought in the opposite colours.
    void InverseazaCuloareProfil() {
        TDataSet& colours = *FRun.Tab.cdsCulori;
        // A base colour without a row in the table leaves the whole profile as it is, the applied
        // colours included.
        if (!InverseazaProfilIntExt(FProfil, FWindow && ProfileInversateIntExt(*FWindow),
                                    FBar.Ochi) ||
            !FindRow(colours, "Culoare", {FProfil.CulBaza.Culoare}))
            return;
        const TCurrentRow row(colours);
        if (const QString opposite = row.Text("CuloareInversaIntExt");
            FRun.CuloareExista(opposite)) {
            TCuloareBaza& colour = FProfil.CulBaza;
            colour.Culoare = opposite;
            colour.CodCuloare =
                VariantaCodCuloare(FProfil.VariantaCodCuloare, colours, FRun.Asker(OwnName()));
            colour.CategorieCuloare = row.Text("CategorieCuloare");
            colour.CategoriePret = row.Text("CategoriePretBaza");
        }
        // This happens even if the opposite base colour doesn't exist and the base therefore
        // stays.
        std::swap(FProfil.CulAplInt, FProfil.CulAplExt);
    }

    // The profile's own row must be current on entry, and is made current again at the end.
    void ReadOwnRow() {
        const TCurrentRow row(Profiles());
        if (FPiece.IsDeliveredByRow)
            FRun.Links.swLivrarePeFer = row.IsMarked("LivrarePeFer");
        FBar.swAreArmaturiOptionale = !row.Text("Armaturi").trimmed().isEmpty();
        FPaint = {row.Text("CodVopsire"), row.Real("PerimetruVopsire"),
                  row.Real("CantitateVopsire")};
        // A steel length from the cut list takes precedence; it is worked out from the row only if
        // there was none.
        if (FSteelLength == 0)
            FSteelLength = LengthForSteel(Profiles(), FProfil, FInitialLength);
        FProfil.CodOtel = CodOtelAlesSiFunctieDXF(FRun.Engine, Profiles(), FProfil.CodOtel).Cod;
        const TBazaDateCDS& tables = FRun.Tab;
        FColourCode = FRun.Links.FunctieCodCuloare(
            FProfil, FWindow, {&Profiles(), true, tables.cdsCulori, tables.cdsCuloriApl},
            FRun.NodTree);
        FindOwnRow(); // a script may have moved on
    }

    double ConsumedLength() const {
        // A length from the cut list is used as it stands, with nothing added.
        if (FIsAsCut)
            return FLength;
        // For the kinds that RO_ProfilToc accepts, the lip counts at both ends: a length of 1000
        // with a lip of 20 and an extra length of 6 gives 1046.
        const double lips = RO_ProfilToc(FProfil.TipProfilConsDeb) ? 2 * FProfil.C_BuzaBaza : 0;
        return FLength + lips + FPiece.ExtraLength;
    }

    /// Answers the metres of all its pieces that can be painted.
    std::optional<double> AddProfile() {
        const TBazaDateCDS& tables = FRun.Tab;
        // A kind without a price of its own is still booked, but at price 0, with no price table
        // and no paint.
        const bool isPriced = !HasNoPriceOfItsOwn(FProfil.TipProfilConsDeb);
        TProfilePrice price{{0, "0"}};
        if (isPriced) {
            price = WithLoss(PretCuTaxeProfileCuPr(FRun.Engine, *tables.cdsProfilePreturi, FProfil,
                                                   FRun.Asker(OwnName())),
                             *tables.cdsProfilePreturi);
        }
        // For one piece, loss included: 2000 mm with a loss of 5 percent gives 1.05 * 2 = 2.1
        // metres.
        const double metres = (price.Pierdere / 100 + 1) * ConsumedLength() / 1000;
        const bool isPainted = isPriced && metres > 0 && FBar.NrBuc > 0;
        const TCurrentRow row(Profiles());
        const QString colour = FProfil.CuloareCompleta();
        const TResultAdaugaArticol added =
            FRun.Add({.Cod = FProfil.Cod,
                      .Culoare = colour,
                      .CodCuloare = FColourCode,
                      .Denumire = FRun.NameWithColour(row.Text("Denumire"), colour),
                      .UM = row.Text("UM"),
                      .Cantitate = FBar.NrBuc * metres,
                      .NrBuc = FBar.NrBuc,
                      .Pierdere = price.Pierdere,
                      .PretCuTaxe = price.Pret,
                      .Valuta = price.Valuta,
                      .TabelOrigine = &Profiles(),
                      .TabelPretOrigine = isPriced ? tables.cdsProfilePreturi : nullptr,
                      .TabelCulOrigine = tables.cdsCulori,
                      .TabelCulAplOrigine = tables.cdsCuloriApl,
                      .Profil = &FProfil,
                      .SuprafataVopsire = isPainted ? metres / FBar.NrBuc * FPaint.Perimeter : 0});
        // The paint is reckoned from the quantity that Add answers, not from the one passed to it.
        // No value means no paint, which also keeps AddPaint from dividing by a count of zero.
        return isPainted ? std::optional(added.CantitateFinala) : std::nullopt;
    }

    void RunOwnList() {
        TProfileLinks bar = FBar;
        // The base length from the cut list goes first, if there is one. Otherwise the list gets
        // the initial length, not the one that is consumed.
        bar.Lungime = FBaseLength != 0 ? FBaseLength : FInitialLength;
        bar.LungimeO = FSteelLength;
        bar.CodApelant = FProfil.Cod;
        RunListOfProfile(FRun, LinkListOfBar(Profiles(), FBar, FRun.NodTree), OwnName(), bar);
    }

    /// An end of a mullion that stands between two bars of one line meets each in a corner.
    void ImbinariCapeteBandou() {
        const TImpartLat* line = FBar.ImpartLat;
        if (!line || !(line->Int1PeProfileColiniare() || line->Int2PeProfileColiniare()))
            return;
        // The line numbered NrTeu parts the openings NrTeu and NrTeu + 1. Both need a shape with
        // sides, or there are no corners to join.
        const TOchi* before = ItemAt(FBar.Ochi->Ochiuri(), FBar.NrTeu);
        const TOchi* after = ItemAt(FBar.Ochi->Ochiuri(), FBar.NrTeu + 1);
        if (!before || !after || !before->FFormaNereg || !after->FFormaNereg)
            return;
        TLatura* first = before->FFormaNereg->Latura();
        TLatura* second = after->FFormaNereg->LaturaDupaIDProfil(line->Profil.IDUnicProfil);
        if (!second)
            return;
        // At these ends a joint that isn't defined is reported, whatever the run's setting is. The
        // setting comes back when the method ends.
        const QScopedValueRollback mandatory(FRun.ImbColtObligatorii, true);
        // ConsumImbinareColt joins a side with its LSt neighbour, so passing a side's LDr asks for
        // the corner at its other end. The two ends of the line thus take opposite corners of the
        // two openings.
        if (line->Int1PeProfileColiniare()) {
            ConsumImbinareColt(FRun, *first);
            ConsumImbinareColt(FRun, *second->LDr());
        }
        if (line->Int2PeProfileColiniare()) {
            ConsumImbinareColt(FRun, *second);
            ConsumImbinareColt(FRun, *first->LDr());
        }
    }

    void TellMissing(const QString& code) const {
        FRun.Tell(FRun.RS.rsNuExistaInBazaDeDate, {FProfil.Cod + ": ", code, ""});
    }

    void AddPaint(double metres) {
        // A profile without a paint code or perimeter simply isn't painted; only a code that has
        // no article is reported.
        if (FPaint.Perimeter <= 0 || FPaint.Code.isEmpty())
            return;
        if (!FindRow(FRun.Profile_Cod, "Cod_Mag", {FPaint.Code}))
            return TellMissing(FPaint.Code);
        const TCurrentRow row(FRun.Profile_Cod);
        // The list is copied now because Profile_Cod is also the table that link lists work on,
        // and its current row may change before the list is run.
        const QString list = row.Text("Functii"), colour = FProfil.CuloareCompleta();
        const double areaOfPiece = FPaint.Perimeter * (metres / FBar.NrBuc);
        const TProfilePrice price = PriceOfCode(FRun, FPaint.Code, FPaint.Code);
        TProfileLinks bar = FBar;
        // With 12 metres in 4 pieces and a perimeter of 0.5, a piece has an area of 3 * 0.5 = 1.5.
        // At 0.2 of paint per unit of area, the count becomes 4 * 1.5 * 0.2 = 1.2, which is booked
        // as the quantity.
        bar.NrBuc *= areaOfPiece * FPaint.PerSquareMetre;
        FRun.Add({.Cod = FPaint.Code,
                  .Culoare = colour,
                  .CodCuloare = FColourCode,
                  .Denumire = FRun.NameWithColour(row.Text("Denumire"), colour),
                  .UM = row.Text("UM"),
                  .Cantitate = bar.NrBuc,
                  .NrBuc = FBar.NrBuc,
                  .PretCuTaxe = price.Pret,
                  .Valuta = price.Valuta,
                  .TabelOrigine = &FRun.Profile_Cod,
                  .TabelPretOrigine = FRun.Tab.cdsProfilePreturi,
                  .SuprafataVopsire = areaOfPiece});
        // The bar still has the amount of paint as its count, so the paint's list works by that
        // amount and not by the number of profiles.
        bar.Lungime = FLength;
        bar.LungimeO = FSteelLength;
        bar.CodApelant = FPaint.Code;
        RunListOfProfile(FRun, list, FPaint.Code, bar);
    }

    void AddSteel() {
        const QString& code = FProfil.CodOtel;
        // Steel is added only if the profile's row names some in `Armaturi`, a code was settled in
        // ReadOwnRow and the length is positive.
        if (!FBar.swAreArmaturiOptionale || code.isEmpty() || FSteelLength <= 0)
            return;
        TProfileLinks bar = FBar;
        // The steel's list must not see the data of the profile around it. Only the copy is
        // cleared, so `code`, which refers into FBar, stays valid.
        bar.Profil = {};
        bar.Lungime = bar.LungimeO = FSteelLength;
        if (!AddPlainProfile(FRun, {.Cod = code, .NamedAs = code}, bar))
            TellMissing(code);
    }

    TConsumptionRun& FRun;
    // FBar and FProfil refer into this member, so it must stay declared before them. A copy of the
    // object would still point into the first one's piece.
    TProfilePiece FPiece;
    TProfileLinks& FBar;
    TProfil& FProfil;
    TFereastraUsa* FWindow;
    // The length that is consumed, before lips and extra length unless FIsAsCut is set.
    double FLength;
    double FInitialLength; ///< without what melts in welding
    // Stays 0 unless the piece is cut as a profile that its rules made; RunOwnList then falls back
    // on FInitialLength.
    double FBaseLength = 0;
    // While it is 0, ReadOwnRow works it out. If it is still not positive after that, no steel is
    // added.
    double FSteelLength = 0;
    bool FIsAsCut = false;
    QString FColourCode;
    struct {
        QString Code;
        double Perimeter = 0;
        double PerSquareMetre = 0;
    } FPaint;
};

} // namespace

void AdaugaProfilInConsum(TConsumptionRun& run, TProfilePiece piece) {
    TPieceInConsumption(run, std::move(piece)).Add();
}

void ConsumImbinareColt(TConsumptionRun& run, TLatura& side) {
    const TProfil &first = side.LSt()->FProfil, &second = side.FProfil;
    TDataSet& joints = *run.Tab.cdsImbinariColt;
    // For an opening that EOchiInTocCuDescExt accepts, the joint is looked up with the two
    // profiles in reverse order. The message and the caller's name keep the usual order.
    const bool isTurned = side.ParinteOchi() && EOchiInTocCuDescExt(*side.ParinteOchi());
    if (joints.Active() &&
        CautaImbinarileLaColturiP1P2(joints, first, second, {.InverseazaP1P2 = isTurned})) {
        const TCurrentRow joint(joints);
        const QString name = first.Cod + " + " + second.Cod + ", " + joint.Text("DenImbinare");
        run.Links.PrelucreazaLegaturiImbinari(joint.Text("Functii"), run.Caller(name),
                                              run.ProfileTables(), side);
    } else if (run.ImbColtObligatorii) {
        // A joint that isn't found, or a table that isn't open, passes in silence unless the run
        // demands corner joints.
        run.Tell(run.RS.rsNuEsteDefinitaImbinareColtPentruProfileleXsiX, {first.Cod, second.Cod});
    }
}

bool AddPlainProfile(TConsumptionRun& run, const TPlainProfile& article, TProfileLinks bar) {
    // The answer is false with nothing booked, and the report is left to the caller, as in
    // AddSteel.
    if (!FindRow(run.Profile_Cod, "Cod_Mag", {article.Cod}))
        return false;
    const TCurrentRow row(run.Profile_Cod);
    // Copied before the article is booked, because the list runs last and the table's current row
    // may have changed by then.
    const QString list = row.Text("Functii");
    const QString name =
        article.NamedAs.isEmpty() ? article.Cod + ", " + row.Text("Varianta") : article.NamedAs;
    const TProfilePrice price = PriceOfCode(run, article.Cod, name);
    // By the metre, 1500 mm with a loss of 10 percent gives 1.1 * 1.5 = 1.65 for each piece.
    // Otherwise a piece counts as 1, and the loss is noted in the row without raising the
    // quantity.
    const double ofPiece =
        article.IsByTheMetre ? (price.Pierdere / 100 + 1) * bar.Lungime / 1000 : 1;
    run.Add({.Cod = article.Cod,
             .Denumire = row.Text("Denumire"),
             .UM = row.Text("UM"),
             .Cantitate = bar.NrBuc * ofPiece,
             .NrBuc = bar.NrBuc,
             .Pierdere = price.Pierdere,
             .PretCuTaxe = price.Pret,
             .Valuta = price.Valuta,
             .TabelOrigine = &run.Profile_Cod,
             .TabelPretOrigine = run.Tab.cdsProfilePreturi});
    bar.CodApelant = article.Cod;
    RunListOfProfile(run, list, name, std::move(bar));
    return true;
}
