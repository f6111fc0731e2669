/*
 * Chooses from a catalogue set the hardware articles that suit one sash and writes them as rows
 * into the opening's table. The rows of the set are taken in order: each becomes a candidate with
 * its side and sizes, is weighed against the glass and is then written, followed by extensions
 * where a mechanism is too short. What one article settles, such as the handle height, is noted in
 * the sash for later steps, so the order matters. Rows that don't suit are passed over, but a
 * profile that isn't accepted ends the choice unless the settings force it.
 */
#include "engine/design/hardware-choice/article_choice.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/hardware-choice/catalogue_set.h"
#include "engine/design/hardware-choice/sash_to_equip.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/functions/hardware/hardware_catalogue.h"
#include "engine/functions/hardware/keeps.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/order.h"
#include "engine/vocabulary/hardware_types.h"
#include "foundation/catalogue/weight_diagram.h"
#include "foundation/data/field_values.h"
#include "foundation/data/packets.h"
#include "foundation/numbers/intervals.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

namespace {

/// A row of the catalogue's set, as it would lie on this sash.
struct TCandidate {
    // Refers into the set, so a candidate must not outlive it.
    const TCatalogueSetRow& Row;
    TOchi& Leaf;
    QString Type = {};
    QString Colour = {};
    QString SideWord = {};
    TPozitieProfilSDSJ Side = ppNu;
    int Width = 0; ///< of the rebate, as this row is judged by
    int Height = 0;
    // Length of the article's side on its own leaf, whatever Width and Height are judged by. Where
    // it isn't positive, Extend goes by the side of the handle.
    int SideLength = 0;
};

/// Those that the source lacks stay empty.
void CopyColumns(TDataSet& target, const TDataSet& source,
                 std::initializer_list<const char*> columns) {
    // As null fields are passed over, a second copy replaces only what its source really gives.
    for (const QString column : columns)
        if (const TField* field = source.FindField(column); field && !field->IsNull())
            target.FieldByName(column).SetValue(field->Value());
}

QString OneDecimal(double value) {
    return RealInTextCuPunct(RotunjesteLaCifra(value, -1));
}

class TArticleChoice {
public:
    TArticleChoice(TSashToEquip& sash, TCatalogueSet& set, const THandleChoice& handle)
        : FSash(sash), FSet(set), FHandle(handle), FOpening(sash.Opening), FRS(sash.RS),
          FSettings(FOpening.FOVEng.SetariOV()), FTarget(*FOpening.FcdsSetFer) {}

    TArticlesChosen Run() {
        const std::vector<TCatalogueSetRow>& rows = FSet.Articles;
        double acceptedClass = 0;
        bool lacksEspagnolette = false;
        for (size_t i = 0; i < rows.size(); ++i) {
            const double weightClass = rows[i].GreutateMax;
            // While a class is accepted, rows of other classes are passed over. A row with 0 has
            // no class and is judged for any weight.
            if (acceptedClass != 0 && weightClass != 0 && weightClass != acceptedClass)
                continue;
            const std::optional<TCandidate> candidate = CandidateOf(rows[i]);
            if (!candidate)
                continue;
            const TWeightVerdict verdict = VerificaGreutate(*candidate);
            if (verdict == TWeightVerdict::NoDiagram)
                continue;
            // One row that is too heavy rules out the rest of its class. With classes 80, 80, 100
            // and glass of 90 kg, the first row moves `i` to the second, and the loop goes on at
            // 100. IsForced is asked after the verdict because it reports the excess when it
            // agrees.
            if (const size_t last = LastOfClass(i);
                verdict == TWeightVerdict::TooHeavy && !IsForced(last)) {
                // This matters only if no row supplies an espagnolette in the end, which the last
                // return checks by the code noted in the sash.
                lacksEspagnolette |= TipArticol_RO_CremonSauBroasca(candidate->Type);
                i = last;
                continue;
            }
            // The rows written so far stay in the table, the refused one among them.
            if (!Take(*candidate))
                return TArticlesChosen::ProfileNotAccepted;
            acceptedClass = weightClass;
        }
        if (acceptedClass == 0 && !rows.empty() && rows.back().GreutateMax > 0)
            return TArticlesChosen::NoWeightClass;
        return lacksEspagnolette && FSash.ActiveEspagCode.isEmpty()
                   ? TArticlesChosen::NoEspagnolette
                   : TArticlesChosen::All;
    }

private:
    // TooHeavy rules out the rest of the class, NoDiagram just the one row.
    enum class TWeightVerdict { Carries, TooHeavy, NoDiagram };

    // Whether a row suits the sash

    const TDataSet* KnownArticle(const QString& code) {
        const TDataSet* article = FSet.Article(code);
        if (!article)
            FSash.AdaugaMesaj(FormatText(FRS.rsArticolFeronerieInexistent, {code}));
        return article;
    }

    /// None unless its colour, its sizes and its conditions suit.
    std::optional<TCandidate> CandidateOf(const TCatalogueSetRow& row) {
        const TDataSet* article = KnownArticle(row.Cod);
        if (!article || !CuloareFeronerieOK(FOpening, TCurrentRow(*article).Text("Culoare")))
            return {};
        const TDataSet& columns = FSet.Row(row);
        TCandidate candidate{.Row = row,
                             .Leaf = FSash.LeafOf(row.CanatInactiv),
                             .Type = TCurrentRow(*article).Text("TipArticol"),
                             .Colour = TCurrentRow(*article).Text("Culoare"),
                             .SideWord = OwnOrArticles(columns, *article, "Latura")};
        // The side comes first: Measure chooses the sizes by it, and the checks below use both.
        candidate.Side = FSash.SideOf(candidate.SideWord, row.CanatInactiv);
        Measure(candidate, OwnOrArticles(columns, *article, "Referinta"));

        // An article that depends on the handle is judged by the handle's height instead of the
        // sash's. In a rebate 1400 high with the handle at 1000, a row for 900 to 1100 suits.
        // `candidate.Height` stays 1400 for the weight diagram and the written row.
        const bool goesByHandle =
            FHandle.RebateHeight > 0 && FSash.ArticolDepindeDeInaltimeManer(
                                            FHandle.Height, candidate.Type, true, candidate.Side);
        if (!ValoriInIntervale(candidate.Width, row.MinX, row.MaxX,
                               goesByHandle ? FHandle.RebateHeight : candidate.Height, row.MinY,
                               row.MaxY) ||
            !Holds(FunctiiArticoleFero(*article) + "\r\n" + row.Functii, candidate,
                   candidate.Colour))
            return {};
        return candidate;
    }

    /// On a shaped sash an article goes by its own side, and across it by the bounding box.
    void Measure(TCandidate& candidate, const QString& referenceWord) const {
        const TDimFaltPereche& sizes = FSash.Sizes;
        const bool forInactive = candidate.Row.CanatInactiv;
        // An inactive leaf without a width of its own is judged by the sizes of the sash.
        const bool byInactive = forInactive && sizes.Inactiv.Jos > 0;
        const TDimFalt& leaf = byInactive ? sizes.Inactiv : sizes.Propriu;
        candidate.SideLength = (forInactive ? sizes.Inactiv : sizes.Propriu).Of(candidate.Side);

        const bool bySide = candidate.Side != ppNu && FOpening.FFormaNereg && !FSash.SizesAreForced;
        candidate.Width = (bySide ? sizes.Propriu : leaf).Jos;
        candidate.Height = (bySide ? sizes.Propriu : leaf).St;
        if (!bySide)
            return;
        (candidate.Side == ppSus || candidate.Side == ppJos ? candidate.Width : candidate.Height) =
            leaf.Of(candidate.Side);
        // For a top article whose side is 700 long, Width is 700 by now. If its reference is a
        // left or right side, Height becomes that of the bounding box; without a reference it
        // stays the sash's own.
        const TPozitieProfilSDSJ reference =
            FSash.ReferenceOf(referenceWord, candidate.Side, forInactive);
        if (reference == ppSus || reference == ppJos)
            candidate.Width = byInactive ? FSash.Largest.FFB_Inactiv : FSash.Largest.FFB;
        else if (reference != ppNu)
            candidate.Height = byInactive ? FSash.Largest.FFH_Inactiv : FSash.Largest.FFH;
    }

    bool Holds(const QString& conditions, const TCandidate& candidate,
               const QString& colour) const {
        // The values are put together when the sash calls for them. The colour is passed apart
        // from the candidate because a keep may bring its own.
        return FSash.Holds(conditions, candidate.Leaf, candidate.Side, [&] {
            TScriptValues values = FSash.ValuesFor(candidate.Leaf, candidate.Side);
            FSash.TellArticle(values, {candidate.Row.CanatInactiv, candidate.Side}, colour);
            values.HasActiveOpening = candidate.Leaf.FActiv;
            return values;
        });
    }

    // Whether it carries the glass

    TWeightVerdict VerificaGreutate(const TCandidate& candidate) {
        const TCatalogueSetRow& row = candidate.Row;
        const int grams = FSash.Glass.GreutateTotalGrame;
        // Glass of unknown weight gets through with a warning.
        if (row.GreutateMax > 0 && grams == 0)
            FSash.AdaugaMesajAvertizare(FRS.rsGreutateTermopanInexistenta);
        if (row.GreutateMax == 0 || grams == 0)
            return TWeightVerdict::Carries;
        // Kilograms against grams: 80000 g still suits a class of 80, 80001 g doesn't.
        if (row.GreutateMax < grams / 1000.0)
            return TWeightVerdict::TooHeavy;
        if (!TCurrentRow(FSet.Row(row)).IsMarked("VerifDiagGreutate"))
            return TWeightVerdict::Carries;

        // The article is there, or CandidateOf would have dropped the row.
        const auto diagram = CDSDinCampBlob(FSet.Article(row.Cod)->FieldByName("DiagramaGreutate"));
        if (!diagram) {
            FSash.AdaugaMesajAvertizare(
                FormatText(FRS.rsDiagramaDeGreutateLaXNedefinita, {row.Cod}));
            return TWeightVerdict::NoDiagram;
        }
        // Sorted so that the first match is the lightest area that still covers the glass: of 20,
        // 30 and 40 kg per square metre, glass of 25 takes 30. The search has to come before the
        // polygon is read, as it leaves the diagram on that row. Glass above all areas is too
        // heavy.
        diagram->SetIndexFieldNames("KgPerMP");
        const auto isForThisGlass = [&](const TCurrentRow& area) {
            return area.Real("KgPerMP") >= FSash.Glass.GreutateKgPerMP;
        };
        return FindSetRow(diagram.get(), isForThisGlass) &&
                       PunctInPoligonDinCampuri(*diagram, candidate.Width, candidate.Height)
                   ? TWeightVerdict::Carries
                   : TWeightVerdict::TooHeavy;
    }

    size_t LastOfClass(size_t index) const {
        const std::vector<TCatalogueSetRow>& rows = FSet.Articles;
        // Counts on the rows of a class lying next to each other.
        while (index + 1 < rows.size() && rows[index + 1].GreutateMax == rows[index].GreutateMax)
            ++index;
        return index;
    }

    /// The settings may let the heaviest class serve for what is heavier still.
    bool IsForced(size_t lastOfClass) {
        if (lastOfClass + 1 < FSet.Articles.size() ||
            !FSettings.SetariDiverse_cbxFortareDiagramaGreutate)
            return false;
        // Reported once, though several rows of the class may get here.
        if (!std::exchange(FWeightIsForced, true))
            FSash.AdaugaMesaj(FormatText(FRS.rsFeroneriaXInAfaraDiagrameiDeGreutateX,
                                         {QString::number(FOpening.FNrOchi),
                                          RealInTextCuPunct(FSet.Articles.back().GreutateMax)}));
        return true;
    }

    // Taking it

    /// False when the sash can't have the set because of it.
    bool Take(const TCandidate& candidate) {
        const TDataSet& article = *FSet.Article(candidate.Row.Cod);
        const TDataSet& row = FSet.Row(candidate.Row);
        BeginRow(candidate, article, false);
        // The article's values go in first, then those of the set's row over them, where it has
        // any.
        CopyColumns(FTarget, article,
                    {"Culoare", "Lungime2", "Lungime2Min", "Referinta", "IntExt",
                     "OrdinePozitionare", "Cota", "CotaProcent"});
        CopyColumns(FTarget, row,
                    {"Cota", "CotaProcent", "Lungime", "OrdineDesenare", "OrdinePozitionare",
                     "DesenInvers", "InvRAPID"});
        // These two replace the article's values only when the row marks them; CopyColumns would
        // take whatever isn't null.
        for (const QString column : {"Referinta", "IntExt"})
            if (TCurrentRow(row).IsMarked(column))
                SetColumns(FTarget, {{column, TCurrentRow(row).Text(column)}});
        if (candidate.Side == ppSus || candidate.Side == ppJos)
            SetColumns(FTarget, {{"MaxFalt", candidate.Row.MaxX}, {"LungFalt", candidate.Width}});
        else if (candidate.Side != ppNu)
            SetColumns(FTarget, {{"MaxFalt", candidate.Row.MaxY}, {"LungFalt", candidate.Height}});
        // Writes into the row that is still open, so it has to come before Post.
        NoteMechanism(candidate, article);
        const int order = TCurrentRow(FTarget).Whole("OrdinePozitionare");
        FTarget.Post();

        // Both are asked before deciding, so that both refusals are reported, even when the
        // settings then force the article.
        const bool suitsSash = CcvAcceptata(article);
        const bool suitsFrame = TocAcceptat(article, candidate);
        if (!(suitsSash && suitsFrame) && !FSettings.SetariDiverse_cbxForteazaCcvSauTocAcceptat)
            return false;
        Extend(candidate, article, order);
        return true;
    }

    /// What an article of the set and an extension of it have alike.
    void BeginRow(const TCandidate& candidate, const TDataSet& article, bool isExtension) {
        const TDataSet& row = FSet.Row(candidate.Row);
        const TBlocatori keeps = KeepsOf(candidate, article, isExtension);
        const QVariant quantity = row.FieldByName("CANT").Value();
        // The row stays open: the caller adds what differs and posts it.
        FTarget.Append();
        CopyColumns(FTarget, article,
                    {"Denumire", "DenumireFurnizor", "UM", "TipArticol", "AfisatPeOferta",
                     "AfisCotaInDeb", "Evitare1Bandou", "Evitare2Bandou", "Lungime", "LungimeMin",
                     "LocMontaj", "Desen", "OrdineDesenare", "TipDesen1", "TipDesen2", "TipDesen3",
                     "TipDesen4", "C_LuftMinCerut"});
        CopyColumns(FTarget, row, {"CanatInactiv", "NrCrt", "ParentID", "ChildParentsIDs"});
        SetColumns(FTarget, {{"Cod", TCurrentRow(article).Text("Cod_Mag")},
                             {"CantitateInit", quantity},
                             {"Cantitate", quantity},
                             {"Latura", candidate.SideWord},
                             {"PosLatura", int(candidate.Side)},
                             {"CoteBlocatori", keeps.Cote},
                             {"CoduriBlocatori", keeps.Coduri}});
        // An opening outside an order has no list of keep details to add to.
        if (TComandaCFU* order = FOpening.ParinteComanda())
            AdaugaBlocatoriLaDetaliiBlocatori(*order, keeps.Coduri,
                                              *FOpening.FOVEng.TabConsDeb().cdsArticoleFeronerie);
    }

    TBlocatori KeepsOf(const TCandidate& candidate, const TDataSet& article, bool isExtension) {
        const TDataSet& row = FSet.Row(candidate.Row);
        const QString column = NumeCamp_CoteXBlocatori(TCurrentRow(row).Text("swCote2Blocatori"));
        return ExtrageBlocatori(
            FOpening.FOVEng, row.FieldByName("cdsBlocatori"),
            {CitesteCampString(article, column), candidate.Width, candidate.Height, FSet.StDr,
             isExtension},
            [&](const QString& conditions, const std::optional<QString>& colour) {
                return Holds(conditions, candidate, colour.value_or(candidate.Colour));
            });
    }

    /// The articles that follow may ask about it.
    void NoteMechanism(const TCandidate& candidate, const TDataSet& article) {
        const bool isEspagnolette = TipArticol_RO_CremonSauBroasca(candidate.Type);
        if (isEspagnolette || TipArticol_RO_CasetaManer(candidate.Type))
            CopyColumns(FTarget, article, {"Dornmass"});
        if (TipArticol_RO_MecanismStulp(candidate.Type))
            FSash.InactiveEspagCode = candidate.Row.Cod;
        if (!isEspagnolette)
            return;
        int ownHeight = 0;
        // An article with a fixed height keeps it: 1000 stays 1000 even if 1050 is wanted. One
        // that isn't fixed follows the wanted 1050 and uses its own height only if none is wanted.
        // AreInaltimeManerFixa has to run first, as it fills `ownHeight`.
        const bool takesItsOwn =
            AreInaltimeManerFixa(article, ownHeight) || (FHandle.Height == 0 && ownHeight > 0);
        SetColumns(FTarget,
                   {{"InaltimeManer", takesItsOwn ? ownHeight : FHandle.Height},
                    {"InaltimeManerCeruta", FHandle.Required > 0 ? FHandle.Required : QVariant()}});
        // Looked up once the columns above are filled. If no height is found, the handle is taken
        // to sit halfway, at 700 on a side of 1400. Extend goes by this height.
        const int height = InaltimeManerGasitInSet(FTarget, true);
        FSash.HandleHeight = height != 0 ? height : FSash.HandleSideLength() / 2;
        FSash.ActiveEspagCode = candidate.Row.Cod;
    }

    bool Accepts(const TDataSet& article, const QString& column, const TProfil& profile,
                 const QString& refusal) {
        const TCurrentRow row(article);
        if (TextAcceptatDeListaText(profile.Cod, row.Text(column)))
            return true;
        FSash.AdaugaMesaj(FormatText(refusal, {row.Text("Cod_Mag") + "  " + row.Text("Denumire"),
                                               profile.Cod + "  " + profile.Denumire}));
        return false;
    }

    // The top profile stands for the whole sash here, while TocAcceptat asks the profile next to
    // the article's side.
    bool CcvAcceptata(const TDataSet& article) {
        return Accepts(article, "CerceveleAcceptate", FOpening.FRama->ProfilSus(),
                       FRS.rsArticolFeronerieXIncompCuCcvX);
    }

    bool TocAcceptat(const TDataSet& article, const TCandidate& candidate) {
        return Accepts(article, "TocuriAcceptate",
                       ProfilLangaFeronerie({candidate.Leaf, candidate.Side}),
                       FRS.rsArticolFeronerieXIncompCuTocSauBndX);
    }

    // Extensions of a mechanism that is too short for its side

    void Extend(const TCandidate& mechanism, const TDataSet& article, int order) {
        const TDataSet& row = FSet.Row(mechanism.Row);
        const QString codes = TCurrentRow(row).Text("PrelungiriCremon");
        // Only a mechanism that depends on the handle height is lengthened, since the need at
        // either end is worked out from that height.
        if (codes.isEmpty() || !FSash.ArticolDepindeDeInaltimeManer(
                                   FSash.HandleHeight, mechanism.Type, true, mechanism.Side))
            return;
        const QString topCodes = CitesteCampString(row, "PrelungiriSusCremon");
        const int length =
            mechanism.SideLength > 0 ? mechanism.SideLength : FSash.HandleSideLength();
        const auto [top, bottom] =
            NecesarPrelungiri(article, mechanism.Row, {mechanism.Side, length, FSash.HandleHeight});
        // `order` counts down across both calls: from a mechanism at 50, two pieces at the top get
        // 49 and 48, and one at the bottom gets 47.
        if (top.Least > 0)
            IntroducePrelungiriCremon(mechanism, Extensions(topCodes.isEmpty() ? codes : topCodes),
                                      top, "SusStLeg", order);
        if (bottom.Least > 0)
            IntroducePrelungiriCremon(mechanism, Extensions(codes), bottom, "JosDrLeg", order);
    }

    /// The longest first.
    TArrayOfTPrelungire Extensions(const QString& codes) {
        TArrayOfTPrelungire pieces;
        for (const QString& line : CreeazaListaDinText(codes)) {
            const QString code = line.trimmed();
            const TDataSet* article = code.isEmpty() ? nullptr : KnownArticle(code);
            // A piece without a length can't be fitted to a need, so it is reported and left out.
            // Unknown codes have already been reported by KnownArticle.
            if (article && TCurrentRow(*article).Real("Lungime") > 0)
                pieces.push_back({code, TCurrentRow(*article).Real("Lungime")});
            else if (article)
                FSash.AdaugaMesaj(FormatText(FRS.rsArticolFeronerieFaraLungime, {code}));
        }
        std::ranges::stable_sort(pieces, std::greater(), &TPrelungire::Lung);
        return pieces;
    }

    /// They are positioned before the mechanism, which gets the room that they leave.
    void IntroducePrelungiriCremon(const TCandidate& mechanism, const TArrayOfTPrelungire& pieces,
                                   const TExtensionNeed& need, const QString& reference,
                                   int& order) {
        const TArrayOfTPrelungire chosen = AlegePrelungiri(pieces, need.Least, need.Most);
        double length = 0;
        // Goes backwards so that the first chosen piece gets the lowest number: with A and B
        // before a mechanism at 50, B gets 49 and A 48.
        for (const TPrelungire& piece : chosen | std::views::reverse) {
            BeginRow(mechanism, *FSet.Article(piece.Cod), true);
            SetColumns(FTarget, {{"Referinta", reference}, {"OrdinePozitionare", --order}});
            FTarget.Post();
            length += piece.Lung;
        }
        // This only reports; the pieces stay as chosen. With none chosen the length is 0, which is
        // below any need that gets here.
        if (length < need.Least || length > need.Most)
            FSash.AdaugaMesaj(FSash.WithWindow(
                FormatText(FRS.rsLungPrelXLaMecanismXInAfaraDomeniuluiX,
                           {OneDecimal(length), mechanism.Row.Cod,
                            OneDecimal(need.Least) + "..." + OneDecimal(need.Most)})));
    }

    TSashToEquip& FSash;
    TCatalogueSet& FSet;
    const THandleChoice FHandle;
    // FSettings and FTarget are reached through this one, so it has to stay declared before them.
    TOchi& FOpening;
    const TOVTrsStringsV2& FRS;
    const TSetariOV& FSettings;
    TDataSet& FTarget;
    bool FWeightIsForced = false;
};

} // namespace

// The sash is a copy, so the handle height and the espagnolette codes noted during the choice
// don't reach the caller's own. The rows do, as they go into the opening's table.
TArticlesChosen ChooseArticles(TSashToEquip sash, TCatalogueSet& set, const THandleChoice& handle) {
    sash.RequiredHandleHeight = handle.Required;
    return TArticleChoice(sash, set, handle).Run();
}
