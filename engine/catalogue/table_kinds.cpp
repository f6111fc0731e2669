/*
 * Ties each kind of catalogue table to its group and file name, and finds the kind again from a
 * file name. Both directions draw on one constant array, in which a kind's number is its index; a
 * check at compile time holds the array to that. Files whose names can't be built from the kind
 * alone, those of accessories' colours and of series changes, are recognised by how their names
 * begin or end.
 */
#include "engine/catalogue/table_kinds.h"

namespace {

struct TTableKind {
    TTabelBazaDate Kind;
    TTableGroup Group;
    // Without series code or extension. It is empty, not null, where no name can be built, because
    // the code below reads its first character.
    const char* File;
};

// Rows must follow the order of the enumeration, so a new kind needs its row at the same place.
// The file need not be called after the kind: tabAdausuri is stored in Serii.cds.
constexpr TTableKind TableKinds[TableKindCount] = {
    {tabSeriiProfile, TTableGroup::General, "SeriiProfile"},
    {tabSetariSeriiProfile, TTableGroup::General, "SetariSeriiProfile"},
    {tabSetariFeronerieImplicita, TTableGroup::General, "SetariFeronerieImplicita"},
    {tabSetariOptiPtConsum, TTableGroup::General, "SetariOptiPtConsum"},
    {tabManopera, TTableGroup::General, "Manopera"},
    {tabManoperaMontaj, TTableGroup::General, "ManoperaMontaj"},
    {tabUmpluturi, TTableGroup::General, "Umpluturi"},
    {tabTipuriUmplutura, TTableGroup::General, "TipuriUmplutura"},
    {tabScriptPretTermopan, TTableGroup::General, "ScriptPretTermopan"},
    {tabSprosuriAplicateProfile, TTableGroup::General, "SprosuriAplicateProfile"},
    {tabSprosuriAplicateCulori, TTableGroup::General, "SprosuriAplicateCulori"},
    {tabSprosuriInterioareProfile, TTableGroup::General, "SprosuriInterioareProfile"},
    {tabSprosuriInterioareCulori, TTableGroup::General, "SprosuriInterioareCulori"},
    {tabValuta, TTableGroup::Currency, "Valuta"},
    {tabAdausuri, TTableGroup::General, "Serii"},
    {tabAdausuriMontaj, TTableGroup::General, "AdausuriMontaj"},
    {tabAdausuriAccesorii, TTableGroup::General, "AdausuriAccesorii"},
    {tabCatAdausuri, TTableGroup::General, "CategoriiAdausuri"},
    {tabCatListConsum, TTableGroup::General, "CategoriiListConsum"},
    {tabCatListFisaFer, TTableGroup::General, "CategoriiListFisaFer"},
    {tabCatListGreutate, TTableGroup::General, "CategoriiListGreutate"},
    {tabCatListDiverseCat, TTableGroup::General, "CategoriiListDiverseCat"},
    {tabCatListComProfile, TTableGroup::General, "CategoriiListComProfile"},
    {tabCatListComFeronerie, TTableGroup::General, "CategoriiListComFeronerie"},
    {tabCatExportConsum, TTableGroup::General, "CategoriiExportConsum"},
    {tabAccesorii, TTableGroup::General, "Accesorii"},
    {tabAccesoriiCulori, TTableGroup::Miscellaneous, ""},
    {tabAccesoriiComp, TTableGroup::General, "AccesoriiComp"},
    {tabSetariRapoarte, TTableGroup::General, "SetariRapoarte"},
    {tabArticoleMontaj, TTableGroup::General, "ArticoleMontaj"},
    {tabImaginiSerii, TTableGroup::General, "ImaginiSerii"},
    {tabArticoleFeronerie, TTableGroup::General, "ArticoleFeronerie"},
    {tabFurnizorFeronerie, TTableGroup::General, "FurnizorFeronerie"},
    {tabDesenArtFer, TTableGroup::General, "DesenArtFer"},
    {tabScriptFeronerie, TTableGroup::None, ""},
    {tabValoriGlobale, TTableGroup::General, "ValoriGlobale"},
    {tabFunctiiDXF, TTableGroup::General, "FunctiiDXF"},
    {tabProfile, TTableGroup::Series, "Profile"},
    {tabProfilePreturi, TTableGroup::Series, "ProfilePreturi"},
    {tabCulori, TTableGroup::Series, "Culori"},
    {tabCuloriPlc, TTableGroup::Series, "CuloriPlc"},
    {tabCuloriApl, TTableGroup::Series, "CuloriApl"},
    {tabCuloriAplExOptiPtConsum, TTableGroup::Series, "CuloriAplExOptiPtConsum"},
    {tabFeronerie, TTableGroup::Series, "Feronerie"},
    {tabListaSeturi, TTableGroup::Series, "ListaSeturi"},
    {tabDesenSetFer, TTableGroup::Series, "DesenSetFer"},
    {tabTipGarnituri, TTableGroup::Series, "TipGarnituri"},
    {tabSipciSiGarnituri, TTableGroup::Series, "SipciSiGarnituri"},
    {tabMontaj, TTableGroup::Series, "Montaj"},
    {tabScurgere, TTableGroup::Series, "Scurgere"},
    {tabImbinariColt, TTableGroup::Series, "ImbinariColt"},
    {tabOptiuniSel, TTableGroup::Series, "OptiuniSel"},
    {tabTransmitPrComb, TTableGroup::Series, "TransmitPrComb"},
    {tabParamPerformanta, TTableGroup::Series, "ParamPerformanta"},
    {tabSeturiPrCcv, TTableGroup::Series, "SeturiPrCcv"},
    {tabSeturiPrToc, TTableGroup::Series, "SeturiPrToc"},
    {tabSchimbareProfile, TTableGroup::SeriesChange, ""},
    {tabSchimbareTermopan, TTableGroup::SeriesChange, ""},
    {tabSchimbareFeronerie, TTableGroup::SeriesChange, ""},
    {tabFonicSimplaRw, TTableGroup::Series, "FonicFerSimplaRw"},
    {tabFonicSimplaRwCtr, TTableGroup::Series, "FonicFerSimplaRwCtr"},
    {tabFonicCulisantaRw, TTableGroup::Series, "FonicFerCulisantaRw"},
    {tabFonicCulisantaRwCtr, TTableGroup::Series, "FonicFerCulisantaRwCtr"},
    {tabRezistentaCcv, TTableGroup::Series, "RezistentaCcv"},
};

// Compares each row's kind with its position. A forgotten last row is caught too: it would be
// filled with zeros and so carry kind 0 at a higher index.
constexpr bool EachKindStandsAtItsNumber() {
    for (int i = 0; i < TableKindCount; ++i) {
        if (TableKinds[i].Kind != i)
            return false;
    }
    return true;
}
static_assert(EachKindStandsAtItsNumber());

} // namespace

TTableGroup GroupOfTable(TTabelBazaDate kind) {
    // Indexing without a search or a range check is possible because of the assertion above; the
    // kind must be one of the enumerators.
    return TableKinds[kind].Group;
}

QString TableFileName(TTabelBazaDate kind, const QString& seriesCode) {
    const TTableKind& table = TableKinds[kind];
    if (!*table.File)
        return {};
    // The code counts only for series tables: with "P70", tabProfile gives "P70Profile.cds", while
    // tabManopera still gives "Manopera.cds".
    return (table.Group == TTableGroup::Series ? seriesCode : QString()) + table.File + ".cds";
}

// Expects a bare file name, without a folder, and ignores case. The four steps go from the most
// exact test to the loosest, and their order decides the answer where several would fit.
std::optional<TTabelBazaDate> KindOfTableFile(const QString& fileName) {
    const auto endsWith = [&](const QString& end) {
        return fileName.endsWith(end, Qt::CaseInsensitive);
    };
    // Full names come first because some of them end like a series table: "SeriiProfile.cds" also
    // ends in "Profile.cds" and would otherwise be taken for tabProfile. The test for an empty
    // name keeps an empty fileName from matching a kind that has no file.
    for (const TTableKind& table : TableKinds) {
        if (*table.File && fileName.compare(TableFileName(table.Kind), Qt::CaseInsensitive) == 0)
            return table.Kind;
    }
    if (fileName.startsWith("AccesoriiCulori", Qt::CaseInsensitive))
        return tabAccesoriiCulori;
    // These endings must be tried before those of the series tables: "P70_A65Standard_Profile.cds"
    // ends in "Profile.cds" as well, and would be read as the profiles of a series.
    for (const auto& [end, kind] : {std::pair("_Profile.cds", tabSchimbareProfile),
                                    std::pair("_Termopan.cds", tabSchimbareTermopan),
                                    std::pair("_Feronerie.cds", tabSchimbareFeronerie)}) {
        if (endsWith(end))
            return kind;
    }
    // What stands before the ending is taken as the series code and not checked. No series name is
    // the ending of another, so the order of rows doesn't matter here; a new one should keep to
    // that. Its name must not be empty either, or every file would match.
    for (const TTableKind& table : TableKinds) {
        if (table.Group == TTableGroup::Series && endsWith(TableFileName(table.Kind)))
            return table.Kind;
    }
    return std::nullopt;
}
