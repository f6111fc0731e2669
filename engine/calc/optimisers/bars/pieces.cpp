// The pieces of one profile: which go on its bars, and the list of those that don't.

#include "engine/calc/optimisers/bars/bar_optimiser.h"
#include "engine/calc/optimisers/bars/internal/bar_stock.h"
#include "engine/calc/optimisers/bars/internal/cut_list_row.h"
#include "engine/core/engine_base.h"
#include "engine/core/tables/listing_tables.h"
#include "foundation/data/marks.h"
#include "foundation/numbers/rounding.h"
#include "foundation/progress/progress.h"
#include "foundation/translation/messages.h"
#include "platform/data/query.h"

namespace {

/// Rows that the machine leaves out without a trace don't pass.
bool PassesRowFilter(const TCutListRow& row, bool isSteel, const TSetariCNC& machine) {
    // A nonzero HBoltaCerc makes the row an arch, and that decides which of the two machine
    // switches below applies: Deb_ExcludeCompletBoltele for arches, Deb_ExcludeTotulInAfaraDeBolte
    // for the rest. With both on, nothing passes.
    const bool isArch = row.Real("HBoltaCerc") != 0;
    if (row.Real(isSteel ? "LungO" : "LungP") <= 0 ||
        (isArch ? machine.Deb_ExcludeCompletBoltele : machine.Deb_ExcludeTotulInAfaraDeBolte))
        return false;
    const auto kind = TTipProfilSimplu(row.Integer("TipProfilSimplu"));
    if ((kind != TTipProfilSimplu::Bagheta && kind != TTipProfilSimplu::SupBagheta) ||
        row.Flag("BaghetaDirectInCadru"))
        return true;
    return !machine.Deb_ExcludeCompletBagheteDinRameImpartite &&
           (!machine.Deb_ExcludeCompletBagheteDinTocurileImpartite || row.Flag("EsteInCcv"));
}

struct TRowOfProfile {
    int Index;
    int Times; ///< a row may have the same steel more than once
};

/// The rows that have the profile as their own, or as a steel, in the cut list's present order.
std::vector<TRowOfProfile> RowsOfProfile(const TDataSet& cutList, const TListaProfile& profile,
                                         bool asSteel) {
    std::vector<std::pair<int, int>> columns;
    const auto indexOf = [&](const QString& name) { return cutList.FieldByName(name).Index(); };
    for (int i = 0; i < (asSteel ? SteelsOfAProfile : 1); ++i) {
        const QString ending = asSteel ? "O" + QString::number(i) : QString("P");
        columns.emplace_back(indexOf("Cod" + ending), indexOf("SufixCod" + ending));
    }
    const int colourColumn = indexOf("CuloareP");
    const QString colour = profile.CuloareCompleta();
    std::vector<TRowOfProfile> rows;
    // Steel has no colour, so a profile that has one is nobody's steel.
    for (int index = 0; index < cutList.RowCount() && (!asSteel || colour.isEmpty()); ++index) {
        const TRowView row = cutList.RowAt(index);
        // Counts the slots whose code and suffix both match, case included. The same steel in
        // CodO0 and CodO1 gives 2; a row's own profile has one slot, so it gives 0 or 1.
        const auto times = std::ranges::count_if(columns, [&](const auto& column) {
            return row.AsString(column.first) == profile.Cod &&
                   row.AsString(column.second) == profile.SufixCod;
        });
        if (times > 0 && (asSteel || row.AsString(colourColumn) == colour))
            rows.push_back({index, int(times)});
    }
    return rows;
}

// Clears what an earlier load listed for the profile. Here case is ignored in all three columns,
// while RowsOfProfile compares exactly.
void DeleteRowsOfProfile(TDataSet& table, const TListaProfile& profile) {
    const auto is = [&](const char* column, const QString& value) {
        return table.FieldByName(column).AsString().compare(value, Qt::CaseInsensitive) == 0;
    };
    // Goes from the last record to the first, because a deletion renumbers the records after it,
    // and those have been visited already.
    for (int recNo = table.RecordCount(); recNo > 0; --recNo) {
        table.SetRecNo(recNo);
        if (is("Cod", profile.Cod) && is("Culoare", profile.CuloareCompleta()) &&
            is("SufixCod", profile.SufixCod))
            table.Delete();
    }
}

/// For a price, a piece that is longer than every bar is made of several.
void DivideLongPieces(std::vector<TDeOptimizat>& pieces, const TListaProfile& profile) {
    const TSetariProfile& setari = profile.Setari;
    // Room for pieces on the longest bar, once the losses at the ends and the saw's width are
    // taken off; a negative sum of losses counts as 0. With a bar of 6500, losses of 20 and 30 and
    // a disc of 5, the room is 6500 - 50 - 10 = 6440, or 6430 when GrosimeDiscDubla is set.
    const int usable =
        profile.LungMaxBara() - std::max(setari.PierdereLaInceput + setari.PierdereLaSfarsit, 0) -
        ClampedInt(RotunjesteInSus(setari.GrosimeDisc * (setari.GrosimeDiscDubla ? 4 : 2)));
    // Sets both lengths together so that LungTotal stays LungTotal_GrosT less GrosT. LungTaiere
    // isn't touched, so every part still shows the cut length of the undivided piece.
    const auto setWidth = [](TDeOptimizat& piece, int width) {
        piece.LungTotal_GrosT = width;
        piece.LungTotal = width - piece.GrosT;
    };
    // The count is taken before the loop, since the parts are appended to the same vector and need
    // no second look. When no room is left on the bar the count is 0, which also keeps the
    // division below from dividing by zero.
    for (size_t i = 0, count = usable > 0 ? pieces.size() : 0; i < count; ++i) {
        if (pieces[i].LungTaiere <= usable ||
            std::abs(pieces[i].LungTaiere - profile.LungMaxBara()) <= 0.1)
            continue;
        const int whole = ClampedInt(RotunjesteInSus(pieces[i].LungTotal_GrosT));
        // Less 1, so that an exact multiple doesn't leave an empty remainder. With 6000 usable,
        // 12000 gives 1 full part and 6000 left, and 13000 gives 2 full parts and 1000 left.
        const int fullParts = (whole - 1) / usable;
        TDeOptimizat part = pieces[i];
        setWidth(part, usable);
        setWidth(pieces[i], whole - fullParts * usable);
        pieces.insert(pieces.end(), fullParts, part);
    }
}

QVariant OrNull(const QDateTime& date) {
    return date.isValid() ? QVariant(date) : QVariant();
}

} // namespace

TBarJob TBarlux::PregatesteDeOptiInit(int iPr) {
    TListaProfile& profile = ListaProfile[iPr];
    TBarJob job;
    profile.ExOpti.clear();
    MotiveExOpti.Clear();
    if (FListaProfileExOpti) {
        const auto saved =
            std::ranges::find_if(*FListaProfileExOpti, [&](const TListaProfile& other) {
                return other.IdenticCu(profile);
            });
        if (saved != FListaProfileExOpti->end())
            job.Pieces = saved->ExOpti;
        // Another machine was to cut them, which is this one.
        for (TDeOptimizat& piece : job.Pieces)
            piece.ExDebInOpti = false;
    } else {
        job.Pieces = IncarcaDeOptiDinDimDeb(iPr);
    }
    // Pieces divided at the bar keep the order in which the cut list gave them. The others go by
    // width, and the stable sort leaves those of equal width in their loaded order.
    if (profile.ImpartPrInDebLaBara != tipBara) {
        std::ranges::stable_sort(job.Pieces, {}, &TDeOptimizat::LungTotal_GrosT);
        // Has to follow the sort, because PairDimensions takes the pair that comes first in a
        // drawer as the shorter.
        if (FMachine.Deb_LMT2_DouaDimDeTaiereDeodata)
            PairDimensions(iPr, job);
    }

    job.Stock = FStock->Read(profile).Rows;
    job.Options = {.TimpMaxPerProfilDeOpti = TimpMaxPerProfilDeOpti,
                   .PtConsum = swOptiPtConsum(),
                   .FaraResturi = FaraResturi,
                   .OSinguraLungBara = OSinguraLungBara,
                   .BareCuResturiLaFinal = BareCuResturiLaFinal,
                   .IntaiMici = FMachine.Opti_InvPrPeBara,
                   .LungMinIncarcare = FMachine.Deb_LungMinIncarcare,
                   .LungMaxRest = FMachine.Deb_LungMaxRest,
                   .LungRest2 = FMachine.Deb_LungRest2};
    return job;
}

// Walks the cut list twice, for the rows that have the profile as their own and then for those
// that have it as a steel. Each row yields as many equal entries as it has pieces. An excluded
// piece is listed with its reason and joins the result only when plansExcluded allows it.
std::vector<TDeOptimizat> TBarlux::IncarcaDeOptiDinDimDeb(int iPr) {
    TListaProfile& profile = ListaProfile[iPr];
    TDateList& tables = FEngine.DateList();
    TZDClientDataSet& cutList = tables.cdsDimDebGen;
    // Loading lists the exclusions anew, so the profile's old rows go first; otherwise a second
    // run would show them twice.
    DeleteRowsOfProfile(tables.cdsProfileExOpti, profile);
    DeleteRowsOfProfile(tables.cdsEticExOpti, profile);
    const bool isDividedAtBar = profile.ImpartPrInDebLaBara == tipBara;
    const bool excludes = !isDividedAtBar && !swOptiPtConsumInGalerix();
    const bool plansExcluded = swOptiSiProfileExOptiChiarFaraOptiPtCosum ||
                               profile.OptiPtConsum == TTipAjustareConsum::tacOptiPtConsum;
    const TPieceSource source{profile, FMachine, FuqSetariCNC.get(), FEngine.RS()};
    swStopOpti = swStopOptiComplet = false;

    std::vector<TDeOptimizat> pieces;
    for (const bool isSteel : {false, true}) {
        // Sorting is spared when no row has the profile. These indexes are thrown away, as the
        // change of index below reorders the rows.
        if (RowsOfProfile(cutList, profile, isSteel).empty())
            continue;
        if (isDividedAtBar)
            cutList.SetIndexName("IndexInversOrdineGenerare");
        else
            cutList.SetIndexFieldNames(QString(isSteel ? "LungO" : "LungPTotal") +
                                       ";ID_FerUsa;ID_Sertar;GrupaInSertar;PozProfil");
        const std::vector<TRowOfProfile> rows = RowsOfProfile(cutList, profile, isSteel);
        if (Prog)
            Prog->SetAndShowPB(0, int(rows.size()), 1, 0);
        for (const auto [index, times] : rows) {
            const TCutListRow row(cutList, index);
            const int count = row.Integer("NrBucati") * times;
            if (count <= 0 || !(isDividedAtBar || PassesRowFilter(row, isSteel, FMachine)))
                continue;
            // Kept as it was before Prepare, so that the list of exclusions shows the piece with
            // the values from the cut list, while the plan gets the prepared one.
            const TDeOptimizat listed = CompleteazaDeOptimizatDinRand(row, isSteel, source);
            TDeOptimizat piece = listed;
            const bool isPlainFrame =
                row.Flag("EsteDreptunghi") && row.Flag("ToateLaturileAuAcelasiPr");
            const QString reason = FMachine.Prepare(piece, profile, isPlainFrame);
            if (excludes && !reason.isEmpty()) {
                ListExcluded(iPr, listed, count, reason);
                profile.ExOpti.insert(profile.ExOpti.end(), count, piece);
                piece.ExDebInOpti = true;
            }
            // Only plain frames have the pairs that a saw for two dimensions asks for.
            const bool canBeCut = isPlainFrame || !FMachine.Deb_LMT2_DouaDimDeTaiereDeodata;
            if (!piece.ExDebInOpti || (plansExcluded && canBeCut))
                pieces.insert(pieces.end(), count, piece);
            if (Prog)
                Prog->StepItPB();
            if (OnProcessMessages && pieces.size() % 10 == 0)
                OnProcessMessages();
            if (swStopOpti)
                return {};
        }
    }
    if (swOptiPtConsumInGalerix())
        DivideLongPieces(pieces, profile);
    return pieces;
}

/// A frame has two pairs of like pieces. The longer one is searched, and the other follows it. What
/// lacks its like, or the other pair, can't be cut: a steel may be in one side only.
void TBarlux::PairDimensions(int iPr, TBarJob& job) {
    const std::vector<TDeOptimizat> pieces = std::exchange(job.Pieces, {});
    using TPair = std::array<size_t, 2>;
    // Pieces still waiting for their like, at most one for each drawer and length. Lengths must be
    // exactly equal to match.
    std::map<std::pair<int, double>, size_t> alone; // by drawer and length
    std::map<int, std::vector<TPair>> pairsOf;      // by drawer
    for (size_t i = 0; i < pieces.size(); ++i) {
        const std::pair key(pieces[i].Sertar, pieces[i].LungTaiere);
        // extract takes the waiting piece out, so a third like piece starts a new pair: four equal
        // ones at 0, 1, 2 and 3 become {0, 1} and {2, 3}.
        if (const auto like = alone.extract(key))
            pairsOf[key.first].push_back({like.mapped(), i});
        else
            alone[key] = i;
    }

    std::vector<std::pair<TPair, TPair>> frames;
    for (const auto& [drawer, pairs] : pairsOf) {
        // Joins a drawer's pairs two by two in the order they were completed. Widths 500, 500,
        // 1200, 1200 make one frame with the 500s as the shorter pair; a third pair would be left
        // over.
        for (size_t i = 1; i < pairs.size(); i += 2)
            frames.emplace_back(pairs[i - 1], pairs[i]);
    }
    // The map gave the frames by drawer number; this puts them by the position of their shorter
    // pair, hence by its width.
    std::ranges::sort(frames);
    std::vector<bool> isTaken(pieces.size());
    for (const auto& [shorter, longer] : frames) {
        // Both lists grow together: the entry at a position in SecondDimension is the other
        // dimension of the one at the same position in Pieces. Adding to one alone would shift all
        // the later matches.
        for (const size_t twin : {0, 1}) {
            job.SecondDimension.push_back(pieces[shorter[twin]]);
            job.Pieces.push_back(pieces[longer[twin]]);
            isTaken[shorter[twin]] = isTaken[longer[twin]] = true;
        }
    }
    // What was left without a partner is dropped from the job. Those marked ExDebInOpti were
    // listed when they were loaded, so they aren't listed again.
    for (size_t i = 0; i < pieces.size(); ++i) {
        if (!isTaken[i] && !pieces[i].ExDebInOpti)
            AdaugaDeOptimizatInProfileExOpti(iPr, pieces[i], "loc_Deb_LMT2_DouaDimDeTaiereDeodata");
    }
}

/// Where halving a bar's offcut would spoil the pieces that are cut elsewhere, the whole bar goes
/// there.
void TBarlux::MarcheazaExDebInOptiLaRestInDoua(int iPr) {
    TListaProfile& profile = ListaProfile[iPr];
    for (int index = 0; index < std::ssize(profile.Opti); ++index) {
        TOptimizat& bar = profile.Opti[index];
        if (bar.swRestulSeTaieInDoua || bar.LengthProfileCuExDebInOpti() == 0 ||
            !profile.RestulFaraPrExDebInOptiSeTaieInDouaSiPrExDebNuIntraPeCeleDouaJumatati(
                index, FMachine.Deb_LungMaxRest))
            continue;
        for (TDeOptimizat& piece : bar.Profile) {
            // exchange sets the mark and tells whether it was there before, so a piece that was
            // already excluded isn't listed a second time.
            if (!std::exchange(piece.ExDebInOpti, true))
                AdaugaDeOptimizatInProfileExOpti(iPr, piece,
                                                 "ExDebInOpti daca restul se imparte in doua");
        }
    }
}

// Records one piece in both places. ListExcluded alone doesn't touch ExOpti, which is why the
// loader fills it by itself, with count entries for one listed row.
void TBarlux::AdaugaDeOptimizatInProfileExOpti(int iPr, const TDeOptimizat& piece,
                                               const QString& reason) {
    ListaProfile[iPr].ExOpti.push_back(piece);
    ListExcluded(iPr, piece, 1, reason);
}

// Writes one line of text and one table row for count equal pieces, the number going to Cantitate.
// Cod, Culoare and SufixCod have to be filled, since DeleteRowsOfProfile finds the rows by them.
void TBarlux::ListExcluded(int iPr, const TDeOptimizat& piece, int count, const QString& reason) {
    const TListaProfile& profile = ListaProfile[iPr];
    MotiveExOpti.Add(QStringList{
        profile.Cod, profile.CuloareCompleta(),
        QLocale().toString(piece.LungTaiere, 'f', 1).remove(QLocale().groupSeparator()) + "mm",
        piece.PozProfilSimpluRO, reason}
                         .join(" - "));
    const bool isSteel = piece.swEsteOtel;
// These two macros name the column after the field, so renaming such a field changes the column
// looked up. A column with another name needs its own pair written out.
#define OF_PROFILE(name)                                                                           \
    { #name, profile.name }
#define OF_PIECE(name)                                                                             \
    { #name, piece.name }
    // Ordine spaces the profiles a million apart: index 3 gives 3000000. The index is capped at
    // INT_MAX / 1'000'000 = 2147, so the product stays within an int. A steel gets no LungO, and
    // its shown angles are Unghi1 and Unghi2 themselves.
    const std::pair<const char*, QVariant> values[] = {
        {"Grupare", profile.Setari.Grupare},
        {"Ordine", std::min(iPr, INT_MAX / 1'000'000) * 1'000'000},
        {"SerieProfile", profile.Serie},
        OF_PROFILE(Cod),
        OF_PROFILE(SufixCod),
        OF_PROFILE(CodMasina),
        {"Culoare", profile.CuloareCompleta()},
        {"CulBaza", profile.Culoare.Baza},
        {"CulAplInt", profile.Culoare.AplInt},
        {"CulAplExt", profile.Culoare.AplExt},
        {"CulAplFlt", profile.Culoare.AplFlt},
        OF_PROFILE(CuloareAfisata),
        OF_PROFILE(CodCuloare),
        OF_PROFILE(DenCuloare),
        OF_PROFILE(CodCuloareAfisata),
        OF_PROFILE(C_Total),
        OF_PIECE(Denumire),
        {"EsteOtel", MarkIf(isSteel)},
        {"ScurtareProfilStart", MarkIf(piece.tipBara_ScurtareProfilStart)},
        {"Lung", piece.LungTaiere},
        OF_PIECE(LungInterior),
        OF_PIECE(LungBandouFrezat),
        {"LungAfisata", piece.LungTaiereAfisata},
        OF_PIECE(LungInteriorAfisata),
        {"Cantitate", count},
        OF_PIECE(TipProfil),
        {"TipProfilPVC", FEngine.RS().TraduceTipProfilDinRO(piece.TipProfilPVC)},
        {"LungO", isSteel ? QVariant() : piece.LungOtel},
        {"CodOtel", piece.CodOtel[0]},
        {"DenOtel", piece.DenOtel[0]},
        OF_PIECE(CodPrag),
        OF_PIECE(DenPrag),
        OF_PIECE(DenPragScurta),
        OF_PIECE(DenAccesoriu),
        OF_PIECE(GrupaAcc),
        OF_PIECE(ObsAccesoriu),
        OF_PIECE(NrOchi),
        {"FisierComanda", piece.NumeCom},
        OF_PIECE(NumeClient),
        OF_PIECE(CodClient),
        OF_PIECE(CodUnicOferta),
        OF_PIECE(CodUnicElement),
        OF_PIECE(CodPunctOfertare),
        OF_PIECE(DZ_Denumire),
        OF_PIECE(IDUnicClient),
        OF_PIECE(IDUnicOferta),
        OF_PIECE(NrOferta),
        {"DataLivrare", OrNull(piece.DataLivrare)},
        {"DataMontaj", OrNull(piece.DataMontaj)},
        OF_PIECE(CodUnicComanda),
        OF_PIECE(CodCicluProd),
        OF_PIECE(CodInternComanda),
        {"PozObiect", piece.PozObj},
        OF_PIECE(Obiect),
        OF_PIECE(CodObiect),
        OF_PIECE(Amplasare),
        {"ObiectObs", piece.ObjObs},
        OF_PIECE(PozProfil),
        OF_PIECE(PozProfilSimplu),
        OF_PIECE(PozProfilSimpluRO),
        OF_PIECE(AreManer),
        OF_PIECE(CotaManer),
        OF_PIECE(Fero_Set),
        OF_PIECE(Fero_Marca),
        OF_PIECE(Fero_Desc),
        OF_PIECE(FeroCuBroasca),
        OF_PIECE(FeroCuArticol1),
        OF_PIECE(DornmassBroasca),
        {"LivrarePeFer", MarkIf(piece.LivrarePeFer)},
        OF_PIECE(DeschidereExt),
        OF_PIECE(Unghi1),
        OF_PIECE(Unghi2),
        {"Unghi1Afisat", isSteel ? piece.Unghi1 : piece.Unghi1Afisat},
        {"Unghi2Afisat", isSteel ? piece.Unghi2 : piece.Unghi2Afisat},
        OF_PIECE(Unghi1Bold),
        OF_PIECE(Unghi2Bold),
        OF_PIECE(Sertar),
        OF_PIECE(Sertar_v2),
        OF_PIECE(Carucior_v2),
        OF_PIECE(ID_FerUsa),
        OF_PIECE(Sertar_v2_FerUsa),
        OF_PIECE(Carucior_v2_FerUsa),
        OF_PIECE(SertarBnd),
        OF_PIECE(Sertar_v2_Bnd),
        OF_PIECE(Carucior_v2_Bnd),
        {"SertarPrSup", piece.ID_SertarPrSup},
        OF_PIECE(Sertar_v2_PrSup),
        OF_PIECE(Carucior_v2_PrSup),
        OF_PIECE(ID_Rama),
        OF_PIECE(ID_RamaDeLaToc)};
#undef OF_PIECE
#undef OF_PROFILE
    TDataSet& table = FEngine.DateList().cdsProfileExOpti;
    table.Append();
    for (const auto& [column, value] : values)
        table.FieldByName(column).SetValue(value);
    table.Post();
}
