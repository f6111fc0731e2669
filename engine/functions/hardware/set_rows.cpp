#include "engine/functions/hardware/set_rows.h"

#include "engine/functions/tables.h"
#include "engine/vocabulary/hardware_types.h"
#include "engine/vocabulary/sides.h"

#include <QSet>

namespace {

bool IsArticleOfLeaf(const TDataSet& set, bool (*isOfType)(const QString&), bool activeLeaf,
                     const QString& quantity = QStringLiteral("Cantitate")) {
    const TCurrentRow row(set);
    return isOfType(row.Text(QStringLiteral("TipArticol"))) && row.Real(quantity) > 0 &&
           row.IsMarked("CanatInactiv") != activeLeaf;
}

bool LocateArticleOfLeaf(TDataSet& set, bool (*isWanted)(const TDataSet&, bool), bool activeLeaf) {
    return GoToFirstRow(set, [&] { return isWanted(set, activeLeaf); });
}

/// Of the handles for both faces, "IE" is preferred on the face to which the sash opens.
bool LocateHandleOfFace(TDataSet& set, bool activeLeaf, const QString& face, bool opensToFace) {
    const QStringList preferred{face, opensToFace ? "IE" : "EI", ""};
    const bool found = std::ranges::any_of(preferred, [&](const QString& faces) {
        return set.Locate("TipArticol;IntExt", {"Maner", faces});
    });
    if (found && EsteManer(set, activeLeaf))
        return true;
    const QStringList possible{face, "IE", "EI", ""};
    return GoToFirstRow(set, [&] {
        return EsteManer(set, activeLeaf) && possible.contains(TCurrentRow(set).Text("IntExt"));
    });
}

void SetNumberOfRow(TField& field, int number) {
    if (field.AsInteger() == number)
        return;
    field.DataSet().Edit();
    field.SetValue(number);
    field.DataSet().Post();
}

void FixOrderOfSet(TDataSet& set) {
    set.SetIndexFieldNames(hardwareSetOrder);
    TField& place = set.FieldByName("Sortare");
    for (set.First(); !set.Eof(); set.Next())
        SetNumberOfRow(place, set.RecNo());
    set.SetIndexFieldNames("Sortare");
}

} // namespace

bool EsteManer(const TDataSet& set, bool activeLeaf) {
    return IsArticleOfLeaf(set, TipArticol_RO_Maner, activeLeaf);
}

bool EsteCasetaManer(const TDataSet& set, bool activeLeaf) {
    return IsArticleOfLeaf(set, TipArticol_RO_CasetaManer, activeLeaf);
}

bool EsteBroasca(const TDataSet& set, bool activeLeaf) {
    return IsArticleOfLeaf(set, TipArticol_RO_Broasca, activeLeaf);
}

bool EsteButuc(const TDataSet& set, bool activeLeaf) {
    return IsArticleOfLeaf(set, TipArticol_RO_Butuc, activeLeaf);
}

bool EsteBalamaUsa(const TDataSet& set, bool activeLeaf) {
    return IsArticleOfLeaf(set, TipArticol_RO_BalamaUsa, activeLeaf);
}

bool EsteMecanismStulp(const TDataSet& set, bool activeLeaf) {
    return IsArticleOfLeaf(set, TipArticol_RO_MecanismStulp, activeLeaf);
}

bool EsteCremonSauBroasca(const TDataSet& set, bool activeLeaf) {
    return IsArticleOfLeaf(set, TipArticol_RO_CremonSauBroasca, activeLeaf);
}

bool EsteCremonSauBroasca_OriginalInSet(const TDataSet& set, bool activeLeaf) {
    return IsArticleOfLeaf(set, TipArticol_RO_CremonSauBroasca, activeLeaf, "CantitateInit");
}

// Finding rows

bool LocateTipArticol_RO_CasetaManer(TDataSet& set, bool activeLeaf) {
    return LocateArticleOfLeaf(set, EsteCasetaManer, activeLeaf);
}

bool LocateTipArticol_RO_Broasca(TDataSet& set, bool activeLeaf) {
    return LocateArticleOfLeaf(set, EsteBroasca, activeLeaf);
}

bool LocateTipArticol_RO_Butuc(TDataSet& set, bool activeLeaf) {
    return LocateArticleOfLeaf(set, EsteButuc, activeLeaf);
}

bool LocateTipArticol_RO_BalamaUsa(TDataSet& set, bool activeLeaf) {
    return LocateArticleOfLeaf(set, EsteBalamaUsa, activeLeaf);
}

bool LocateTipArticol_RO_MecanismStulp(TDataSet& set, bool activeLeaf) {
    return LocateArticleOfLeaf(set, EsteMecanismStulp, activeLeaf);
}

bool LocateTipArticol_RO_CremonSauBroasca(TDataSet& set, bool activeLeaf) {
    return LocateArticleOfLeaf(set, EsteCremonSauBroasca, activeLeaf);
}

bool LocateTipArticol_RO_CremonSauBroasca_OriginalInSet(TDataSet& set, bool activeLeaf) {
    return LocateArticleOfLeaf(set, EsteCremonSauBroasca_OriginalInSet, activeLeaf);
}

bool LocateTipArticol_RO_Maner(TDataSet& set, bool activeLeaf) {
    return LocateArticleOfLeaf(set, EsteManer, activeLeaf);
}

bool LocateTipArticol_RO_Maner(TDataSet& set, bool activeLeaf, TPozitieProfilSDSJ side,
                               const std::function<TPozitieProfilSDSJ(const QString&)>& sideOf) {
    if (side == ppNu)
        return LocateTipArticol_RO_Maner(set, activeLeaf);
    if (set.Locate("TipArticol;Latura", {"Maner", PozitieProfilRO(side)}) &&
        EsteManer(set, activeLeaf))
        return true;
    return GoToFirstRow(set, [&] {
        return EsteManer(set, activeLeaf) && sideOf(TCurrentRow(set).Text("Latura")) == side;
    });
}

bool LocateTipArticol_RO_ManerInt(TDataSet& set, bool activeLeaf, TDeschidereIntExt direction) {
    return LocateHandleOfFace(set, activeLeaf, "I", direction == pieInt);
}

bool LocateTipArticol_RO_ManerExt(TDataSet& set, bool activeLeaf, TDeschidereIntExt direction) {
    return LocateHandleOfFace(set, activeLeaf, "E", direction == pieExt);
}

// Numbering rows

int SeteazaIDulInSetulDeFeronerie(TDataSet& set) {
    if (set.Locate("ID", 0))
        return SeteazaIDulInSetulDeFeronerieVechi(set);
    FixOrderOfSet(set);
    TField& id = set.FieldByName("ID");
    int greatest = 0;
    for (set.First(); !set.Eof(); set.Next())
        greatest = std::max(greatest, id.AsInteger());
    QSet<int> taken;
    for (set.First(); !set.Eof(); set.Next()) {
        if (id.AsInteger() <= 0 || taken.contains(id.AsInteger()))
            SetNumberOfRow(id, ++greatest);
        taken.insert(id.AsInteger());
    }
    return set.IsEmpty() ? -1 : greatest;
}

int SeteazaIDulInSetulDeFeronerieVechi(TDataSet& set) {
    FixOrderOfSet(set);
    TField& id = set.FieldByName("ID");
    const TField& initialQuantity = set.FieldByName("CantitateInit");
    int greatest = 0;
    for (const bool cameWithSet : {true, false}) {
        for (set.First(); !set.Eof(); set.Next()) {
            if ((initialQuantity.AsFloat() != 0) == cameWithSet)
                SetNumberOfRow(id, ++greatest);
        }
    }
    return set.IsEmpty() ? -1 : greatest;
}
