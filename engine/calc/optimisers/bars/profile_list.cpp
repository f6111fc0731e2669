// Which profiles and steels of the cut list are optimised.

#include "engine/calc/optimisers/bars/bar_optimiser.h"
#include "engine/calc/optimisers/bars/internal/bar_stock.h"
#include "engine/calc/optimisers/bars/internal/cut_list_row.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/translation/design_data.h"
#include "foundation/translation/messages.h"

#include <set>

/// A profile or a steel as the cut list knows it.
struct TBarlux::TCandidate {
    TListaProfile Profile;
    std::vector<int> Lengths; ///< of its bars in the catalogue, ascending
    bool IsSteel = false;
};

namespace {

// Zero and negative lengths are left out and repeated ones merged: 6500, 0, 6000, 6500 gives 6000
// and 6500. An empty result tells AddProfile that the catalogue has no length.
std::vector<int> BarLengths(const TCutListRow& row, const QStringList& columns) {
    std::set<int> lengths;
    for (const QString& column : columns)
        lengths.insert(row.Integer(column));
    return {lengths.upper_bound(0), lengths.end()};
}

TListaProfile WhatBothHave(const TCutListRow& row, const QString& ending, const QString& mark) {
    TListaProfile profile;
    profile.Marca = row.Text("Marca");
    profile.SerieBD = profile.Serie = row.Text("SerieProfile");
    profile.Cod = row.Text("Cod" + ending);
    profile.SufixCod = row.Text("SufixCod" + ending);
    profile.Denumire = row.Text("Den" + ending);
    if (TTipAjustareConsum(row.Integer(mark)) == TTipAjustareConsum::tacOptiPtConsum)
        profile.OptiPtConsum = TTipAjustareConsum::tacOptiPtConsum;
    profile.ImpartPrInDebLaBara = TTipImpartPrInDebLaBara(row.Integer("ImpartPrInDebLaBara"));
    return profile;
}

TListaProfile ProfileOfRow(const TCutListRow& row) {
    TListaProfile profile = WhatBothHave(row, "P", "OptiPtConsum");
    profile.CodMasina = row.Text("CodMasina");
    profile.Culoare = {row.Text("CulBaza"), row.Text("CulAplInt"), row.Text("CulAplExt"),
                       row.Text("CulAplFlt")};
    if (!profile.Culoare.AreCuloriAplicate()) // CulBaza may be too short for a glazing bar's two
        profile.Culoare.Baza = row.Text("CuloareP");
    profile.CuloareInt = row.Text("CuloareIntP");
    profile.CuloareExt = row.Text("CuloareExtP");
    profile.CategorieCuloare = row.Text("CatCuloareP");
    profile.CodCuloare = row.Text("CodCuloareP");
    profile.DenCuloare = row.Text("DenCuloareP");
    profile.CodCuloareAfisata = row.Text("CodCuloareAfisata");
    profile.CuloareAfisata = row.Text("CuloareAfisata");
    profile.C_Total = row.Real("C_TotalP");
    profile.C_Latime = row.Real("C_LatimeP");
    profile.C_Buza = row.Real("C_BuzaP");
    profile.TipProfil = row.Text("RO_TipProfil");
    profile.TipProfilSimplu = TTipProfilSimplu(row.Integer("TipProfilSimplu"));
    return profile;
}

// Sets no colour, and it must stay so: RowsOfProfile looks for a profile among the steels only
// when its full colour is empty. C_Total, TipProfil and TipProfilSimplu are fixed, not read from
// the row.
TListaProfile SteelOfRow(const TCutListRow& row, const QString& digit) {
    TListaProfile steel = WhatBothHave(row, "O" + digit, "OptiPtConsumO" + digit);
    steel.C_Total = 50;
    steel.TipProfil = "Otel";
    steel.TipProfilSimplu = TTipProfilSimplu::Otel;
    return steel;
}

/// How a list of missing profiles names one.
QString LineOfProfile(const TListaProfile& profile, bool isSteel, const TOVTrsFieldNameV2& labels) {
    const auto named = [](const QString& label, const QString& value) {
        return label + " \"" + value + '"';
    };
    const QString gap = isSteel ? " " : "  ";
    return named(labels.rsNC_Cod, profile.Cod) + ", " +
           (isSteel ? QString() : named(labels.rsNC_SufixCod, profile.SufixCod) + gap) +
           named(labels.rsNC_Culoare, profile.CuloareCompleta()) + gap +
           named(labels.rsNC_Denumire, profile.Denumire);
}

void CitesteStocProfil(TListaProfile& profile, const std::vector<TNrBuc>& stock) {
    profile.IndiceOpti = profile.LungBaraOK = -1;
    profile.vNrBareInMinim = INT_MAX;
    for (const TNrBuc& row : stock) {
        (row.Bara ? profile.StocBare : profile.StocCapeti) += row.NrBuc;
        if (!row.Bara)
            continue;
        // Neighbouring rows of one length are merged, so equal lengths have to come one after the
        // other. 3 and 2 bars of 6500 followed by 4 of 6000 give the entries 5 and 4.
        if (profile.BareStoc.empty() || profile.BareStoc.back().Lungime != row.Lung)
            profile.BareStoc.push_back({row.Lung});
        profile.BareStoc.back().StocRamas = profile.BareStoc.back().StocInitial += row.NrBuc;
    }
    profile.LungBaraMax = profile.LungMaxBara();
    profile.BareRamase = profile.StocBare;
}

/// Calls back with the cursor on each row. The order must not depend on what is changed.
void ChangeEachRow(TDataSet& table, const std::function<void()>& change) {
    // Last to first, so that the callback may delete the current row without shifting those still
    // to come. An order that depended on a changed column would move the row on Post, and others
    // could be missed or met twice.
    for (int recNo = table.RecordCount(); recNo > 0; --recNo) {
        table.SetRecNo(recNo);
        change();
        if (table.IsEditing())
            table.Post();
    }
}

} // namespace

void TBarlux::ExcludeOtelDupaTipProfil() {
    const int which = FMachine.ExcludereProfile;
    // Values 1 and 2 look at RO_ProfilToc, 3 and 4 at RO_ProfilCcv. An odd value takes the steel
    // from rows whose type matches, an even one from those whose type doesn't; anything else
    // changes nothing.
    if (which < 1 || which > 4)
        return;
    TDataSet& cutList = CutList();
    ChangeEachRow(cutList, [&] {
        const QString type = cutList.FieldByName("TipProfil").AsString();
        if ((which <= 2 ? RO_ProfilToc(type) : RO_ProfilCcv(type)) != (which % 2 == 1))
            return;
        cutList.Edit();
        // The row stays for its own profile; with empty codes its steels are passed over when
        // CreazaListaProfile runs afterwards.
        for (int i = 0; i < SteelsOfAProfile; ++i)
            cutList.FieldByName("CodO" + QString::number(i)).SetValue("");
        cutList.FieldByName("LungO").SetValue(0);
        cutList.FieldByName("LungO_Nerotunjit").SetValue(0);
    });
}

bool TBarlux::ProfilInLista(const QString& cod, const QString& culoare,
                            const QString& sufixCod) const {
    return std::ranges::any_of(ListaProfile, [&](const TListaProfile& profile) {
        return profile.Cod == cod && profile.SufixCod == sufixCod &&
               profile.CuloareCompleta() == culoare;
    });
}

// A candidate ends in one of three places: ListaPrInexInStoc when it has no stock rows,
// ListaPrInexInSetari when it lacks settings that may not be made here, or else ListaProfile.
void TBarlux::AddProfile(const TCandidate& candidate) {
    TListaProfile profile = candidate.Profile;
    const bool isForPrice = swOptiPtConsumInGalerix();
    const TBarStock::TOfProfile stock =
        FStock->ReadWithLengths(profile, candidate.Lengths, isForPrice);
    const TOVTrsFieldNameV2& labels = FEngine.RS().FTrsFN;
    const QString line = LineOfProfile(profile, candidate.IsSteel, labels);
    if (stock.Rows.empty()) {
        const bool lacksLength = candidate.Lengths.empty() && !candidate.IsSteel;
        ListaPrInexInStoc.Add((lacksLength ? labels.rsNC_LungBara + " = 0,  " : QString()) + line);
        return;
    }
    if (!isForPrice && !FStock->MayMakeSettings() &&
        !LocateSettings(profile.Cod, profile.CuloareCompleta())) {
        ListaPrInexInSetari.Add(line);
        return;
    }
    // Serie now follows the stock, while SerieBD keeps the cut list's series, by which
    // CitesteSetariProfilPtConsumInGalerix searches later.
    profile.Serie = stock.SerieProfile;
    profile.Denumire = stock.Denumire;
    if (!candidate.IsSteel && FEngine.SetariOV().ConsumSiOferta_cbxTraduceConsumSiDebitare)
        profile.Denumire = FEngine.TradDate().TraduceGenerala(profile.Denumire);
    profile.NrStoc = FMachine.NrStoc;
    CitesteStocProfil(profile, stock.Rows);
    ListaProfile.push_back(std::move(profile));
}

// Two passes, the rows' own profiles first and the steels after, so steels end up last in the
// list. Each combination of code, colour and suffix is tried once.
void TBarlux::CreazaListaProfile() {
    const TDataSet& cutList = CutList();
    ListaProfile.clear();
    QSet<QStringList> seen;
    const auto isNew = [&](const TCutListRow& row, const QString& ending, const QString& colour,
                           const QString& mark) {
        const QStringList key{row.Text("Cod" + ending), colour, row.Text("SufixCod" + ending)};
        // For a price, a row without the mark isn't remembered, so a later row with the same key
        // that has the mark can still bring the profile in.
        if (key[0].isEmpty() || seen.contains(key) ||
            (swOptiPtConsumInGalerix() &&
             TTipAjustareConsum(row.Integer(mark)) != TTipAjustareConsum::tacOptiPtConsum))
            return false;
        seen.insert(key);
        return true;
    };
    for (int index = 0; index < cutList.RowCount(); ++index) {
        const TCutListRow row(cutList, index);
        // isNew comes last since it remembers the key: a row refused by the other tests must not
        // block a later one.
        if (FMachine.GrupaActiva(TTipProfilSimplu(row.Integer("TipProfilSimplu"))) &&
            !RO_ProfilTipX(row.Text("RO_TipProfil")) &&
            isNew(row, "P", row.Text("CuloareP"), "OptiPtConsum"))
            AddProfile({ProfileOfRow(row), BarLengths(row, {"LungBara", "LungBara2", "LungBara3",
                                                            "LungBara4", "LungBara5"})});
    }
    for (int index = 0; index < cutList.RowCount() && FMachine.GrupaActiva(TTipProfilSimplu::Otel);
         ++index) {
        const TCutListRow row(cutList, index);
        for (int i = 0; i < SteelsOfAProfile; ++i) {
            const QString digit = QString::number(i);
            // A steel is entered with an empty colour in the same set, so one that shares code and
            // suffix with a colourless profile from the first pass isn't added twice.
            if (isNew(row, "O" + digit, {}, "OptiPtConsumO" + digit)) {
                AddProfile({SteelOfRow(row, digit),
                            BarLengths(row, {"LungBaraO" + digit, "LungBara2O" + digit,
                                             "LungBara3O" + digit}),
                            true});
            }
        }
    }
}

void TBarlux::PastreazaDoarRandurileOptimizate() {
    TDataSet& cutList = CutList();
    ChangeEachRow(cutList, [&] {
        const auto text = [&](const QString& column) {
            return cutList.FieldByName(column).AsString();
        };
        // A row stays when its own profile or at least one of its steels is in the list. Empty
        // codes can't match, because isNew never lets them in.
        bool isOptimised = ProfilInLista(text("CodP"), text("CuloareP"), text("SufixCodP"));
        for (int i = 0; i < SteelsOfAProfile && !isOptimised; ++i)
            isOptimised = ProfilInLista(text("CodO" + QString::number(i)), {},
                                        text("SufixCodO" + QString::number(i)));
        if (!isOptimised)
            cutList.Delete();
    });
}

/// The drawers that are left get the numbers from 1 on.
void TBarlux::RenumeroteazaSertare() {
    TDataSet& cutList = CutList();
    // The four columns share one numbering, so a number that stands in two of them is still the
    // same in both afterwards.
    std::vector<TField*> columns;
    for (const char* name : {"ID_Sertar", "ID_Rama", "ID_RamaDeLaToc", "ID_FerUsa"})
        columns.push_back(&cutList.FieldByName(name));
    // Zero is entered beforehand and is the lowest, provided no number is negative, so it stays 0.
    std::map<int, int> numbers{{0, 0}};
    for (cutList.First(); !cutList.Eof(); cutList.Next()) {
        for (const TField* column : columns)
            numbers[column->AsInteger()];
    }
    // The map is in ascending order, so the order of the drawers is kept: 0, 4, 9 and 12 become 0,
    // 1, 2 and 3. All numbers must be collected before the first is changed.
    for (int next = 0; auto& entry : numbers)
        entry.second = next++;
    ChangeEachRow(cutList, [&] {
        cutList.Edit();
        for (TField* column : columns)
            column->SetValue(numbers[column->AsInteger()]);
    });
}
