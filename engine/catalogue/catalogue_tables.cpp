/*
 * Keeps the catalogue's tables in memory and points them at the right files of a folder cache. The
 * constructor creates the kinds asked for, owns them in FTabele and opens the general ones if told
 * to. Tables of a series follow in SeteazaSerie, which looks up the series in FcdsSeriiPr and
 * builds the file names from its code. The currencies in FValuta stand outside FTabele, so loops
 * over the tables miss them and they are opened, saved and closed by separate calls. Edits have to
 * be posted before they show up as logged changes and can be saved.
 */
#include "engine/catalogue/catalogue_tables.h"

#include "engine/catalogue/filtered_dataset.h"
#include "engine/catalogue/reference_currency.h"
#include "foundation/data/editing.h"

namespace {

// Ties a kind to the pointer that callers use for it, so that CreateTable can fill the pointer
// without a case for each kind.
struct TTableMember {
    TTabelBazaDate Kind;
    TZDClientDataSet* TCatalogueTables::*Member;
};

// A kind that is missing here gets no table, unless CreateTable handles it itself. The currencies
// are left out because FValuta is a member and not created on demand.
constexpr TTableMember TableMembers[] = {
    {tabSeriiProfile, &TCatalogueTables::cdsSeriiProfile},
    {tabSetariSeriiProfile, &TCatalogueTables::cdsSetariSeriiProfile},
    {tabSetariFeronerieImplicita, &TCatalogueTables::cdsSetariFeronerieImplicita},
    {tabSetariOptiPtConsum, &TCatalogueTables::cdsSetariOptiPtConsum},
    {tabManopera, &TCatalogueTables::cdsManopera},
    {tabManoperaMontaj, &TCatalogueTables::cdsManoperaMontaj},
    {tabUmpluturi, &TCatalogueTables::cdsUmpluturi},
    {tabTipuriUmplutura, &TCatalogueTables::cdsTipuriUmplutura},
    {tabScriptPretTermopan, &TCatalogueTables::cdsScriptPretTermopan},
    {tabSprosuriAplicateProfile, &TCatalogueTables::cdsSprAplPr},
    {tabSprosuriAplicateCulori, &TCatalogueTables::cdsSprAplCul},
    {tabSprosuriInterioareProfile, &TCatalogueTables::cdsSprIntPr},
    {tabSprosuriInterioareCulori, &TCatalogueTables::cdsSprIntCul},
    {tabAdausuri, &TCatalogueTables::cdsAdausuri},
    {tabAdausuriMontaj, &TCatalogueTables::cdsAdausuriMontaj},
    {tabAdausuriAccesorii, &TCatalogueTables::cdsAdausuriAccesorii},
    {tabCatAdausuri, &TCatalogueTables::cdsCatAdausuri},
    {tabCatListConsum, &TCatalogueTables::cdsCatListConsum},
    {tabCatListFisaFer, &TCatalogueTables::cdsCatListFisaFer},
    {tabCatListGreutate, &TCatalogueTables::cdsCatListGreutate},
    {tabCatListDiverseCat, &TCatalogueTables::cdsCatListDiverseCat},
    {tabCatListComProfile, &TCatalogueTables::cdsCatListComProfile},
    {tabCatListComFeronerie, &TCatalogueTables::cdsCatListComFeronerie},
    {tabCatExportConsum, &TCatalogueTables::cdsCatExportConsum},
    {tabAccesorii, &TCatalogueTables::cdsAccesorii},
    {tabAccesoriiCulori, &TCatalogueTables::cdsAccesoriiCulori},
    {tabAccesoriiComp, &TCatalogueTables::cdsAccesoriiComp},
    {tabSetariRapoarte, &TCatalogueTables::cdsSetariRapoarte},
    {tabArticoleMontaj, &TCatalogueTables::cdsArticoleMontaj},
    {tabImaginiSerii, &TCatalogueTables::cdsImaginiSerii},
    {tabArticoleFeronerie, &TCatalogueTables::cdsArticoleFeronerie},
    {tabFurnizorFeronerie, &TCatalogueTables::cdsFurnizorFeronerie},
    {tabDesenArtFer, &TCatalogueTables::cdsDesenArtFer},
    {tabValoriGlobale, &TCatalogueTables::cdsValoriGlobale},
    {tabFunctiiDXF, &TCatalogueTables::cdsFunctiiDXF},
    {tabProfile, &TCatalogueTables::cdsProfile},
    {tabProfilePreturi, &TCatalogueTables::cdsProfilePreturi},
    {tabCulori, &TCatalogueTables::cdsCulori},
    {tabCuloriPlc, &TCatalogueTables::cdsCuloriPlc},
    {tabCuloriApl, &TCatalogueTables::cdsCuloriApl},
    {tabFeronerie, &TCatalogueTables::cdsFeronerie},
    {tabListaSeturi, &TCatalogueTables::cdsListaSeturi},
    {tabDesenSetFer, &TCatalogueTables::cdsDesenSetFer},
    {tabTipGarnituri, &TCatalogueTables::cdsTipGarnituri},
    {tabSipciSiGarnituri, &TCatalogueTables::cdsSipciSiGarnituri},
    {tabMontaj, &TCatalogueTables::cdsMontaj},
    {tabScurgere, &TCatalogueTables::cdsScurgere},
    {tabImbinariColt, &TCatalogueTables::cdsImbinariColt},
    {tabOptiuniSel, &TCatalogueTables::cdsOptiuniSel},
    {tabTransmitPrComb, &TCatalogueTables::cdsTransmitPrComb},
    {tabParamPerformanta, &TCatalogueTables::cdsParamPerformanta},
    {tabSeturiPrCcv, &TCatalogueTables::cdsSeturiPrCcv},
    {tabSeturiPrToc, &TCatalogueTables::cdsSeturiPrToc},
    {tabSchimbareProfile, &TCatalogueTables::cdsSchimbareProfile},
    {tabSchimbareTermopan, &TCatalogueTables::cdsSchimbareTermopan},
    {tabSchimbareFeronerie, &TCatalogueTables::cdsSchimbareFeronerie},
    {tabFonicSimplaRw, &TCatalogueTables::cdsFonicSimplaRw},
    {tabFonicSimplaRwCtr, &TCatalogueTables::cdsFonicSimplaRwCtr},
    {tabFonicCulisantaRw, &TCatalogueTables::cdsFonicCulisantaRw},
    {tabFonicCulisantaRwCtr, &TCatalogueTables::cdsFonicCulisantaRwCtr},
    {tabRezistentaCcv, &TCatalogueTables::cdsRezistentaCcv},
};

// The index fields a table gets when it is created; a caller may set others later.
QString FirstOrderOf(TTabelBazaDate kind) {
    switch (kind) {
    case tabAdausuri:
    case tabAdausuriMontaj:
        return "DenumireSet;Serie";
    case tabAdausuriAccesorii:
        return "DenumireSet;Cod";
    case tabFunctiiDXF:
        return "CodProfilBaza;CodProfil";
    default:
        return {};
    }
}

bool IsAskedFor(TTabelBazaDate kind, TTabeleBazaDate kinds) {
    // An empty set stands for all kinds here. The constructor asks Contains directly, so there an
    // empty set creates none.
    return kinds.IsEmpty() || kinds.Contains(kind);
}

} // namespace

TBazaDateCDS::TBazaDateCDS(TTabeleBazaDate kinds, TFolderCache& cache, bool logChanges,
                           bool openTables)
    : FCache(cache), FLogChanges(logChanges) {
    // Set whatever kinds are asked for, so Table finds the currencies even when they aren't open.
    cdsValutaEx = &FValuta;
    FValuta.SetLogChanges(logChanges);
    FCurrencyEdits = GuardReferenceCurrency(FValuta);
    // The list of series is opened even if openTables is false, as a series can't be looked up
    // without it.
    Open(FcdsSeriiPr, TableFileName(tabSeriiProfile));
    for (int kind = 0; kind < TableKindCount; ++kind) {
        if (kinds.Contains(TTabelBazaDate(kind)))
            CreateTable(TTabelBazaDate(kind));
    }
    for (const auto& [kind, table] : FTabele) {
        // Tables of a series need its code for their file names, so they wait for SeteazaSerie.
        if (GroupOfTable(kind) != TTableGroup::General)
            continue;
        if (openTables)
            Open(*table, TableFileName(kind));
        else
            FCache.SetTable(*table, TableFileName(kind));
    }
    if (openTables)
        OpenCurrencies();
}

TBazaDateCDS::~TBazaDateCDS() = default;

void TBazaDateCDS::CreateTable(TTabelBazaDate kind) {
    std::unique_ptr<TZDClientDataSet> table;
    // This kind needs a class of its own. The pointer is taken before the move, which leaves
    // withLists empty.
    if (kind == tabCuloriAplExOptiPtConsum) {
        auto withLists = std::make_unique<TCNCClientDataSet>();
        cdsCuloriAplExOptiPtConsum = withLists.get();
        table = std::move(withLists);
    }
    for (const TTableMember& member : TableMembers) {
        if (member.Kind == kind) {
            table = std::make_unique<TZDClientDataSet>();
            this->*member.Member = table.get();
        }
    }
    // Neither the special case nor the list knows the kind, so nothing is added and no member is
    // set.
    if (!table)
        return;
    table->SetLogChanges(FLogChanges);
    table->SetIndexFieldNames(FirstOrderOf(kind));
    // The tables live on the heap, so the pointers set above stay valid when FTabele grows and
    // moves its entries.
    FTabele.push_back({kind, std::move(table)});
}

// Answers null for a kind that wasn't created, so callers have to check. The currencies are the
// exception.
TZDClientDataSet* TBazaDateCDS::Table(TTabelBazaDate kind) const {
    for (const TTabelBazaDateCDS& table : FTabele) {
        if (table.Tip == kind)
            return table.cds.get();
    }
    return kind == tabValuta ? cdsValutaEx : nullptr;
}

void TBazaDateCDS::Open(TZDClientDataSet& table, const QString& fileName) {
    table.SetName(fileName); // for its errors
    // A missing file closes the table instead of raising an error, so callers check Active before
    // they read.
    FCache.OpenTable(table, fileName, TFisierLipsa::InchideTabelul);
    table.SetLogChanges(FLogChanges);
}

void TBazaDateCDS::OpenCurrencies() {
    FValuta.SetName(TableFileName(tabValuta));
    FCache.OpenTableValuta(FValuta, FValuta.Name());
    FValuta.SetLogChanges(FLogChanges);
}

// The series

bool TBazaDateCDS::LocateSeries(const QString& seriesName) {
    // The list may be closed if its file is missing. A hit also moves the current row to the
    // series, which is why callers can read Cod straight afterwards.
    return FcdsSeriiPr.Active() && FcdsSeriiPr.Locate("Denumire", seriesName);
}

// Switches the tables to another series and answers whether it exists. An unknown name closes all
// tables of the series group, whatever kinds were asked for, and clears the chosen name.
bool TBazaDateCDS::SeteazaSerie(const QString& seriesName, TTabeleBazaDate kinds) {
    // Opened anew on each call, so that the lookup works on what the cache now has.
    Open(FcdsSeriiPr, TableFileName(tabSeriiProfile));
    const bool known = LocateSeries(seriesName);
    FSerieProfile = known ? seriesName : QString();
    const QString code = known ? FcdsSeriiPr.FieldByName("Cod").AsString() : QString();
    for (const auto& [kind, table] : FTabele) {
        if (GroupOfTable(kind) != TTableGroup::Series)
            continue;
        if (!known)
            table->Close();
        else if (IsAskedFor(kind, kinds))
            Open(*table, TableFileName(kind, code));
    }
    return known;
}

QString TBazaDateCDS::CodSerieProfile() {
    // Searches again instead of trusting the current row, which another lookup may have moved.
    return LocateSeries(FSerieProfile) ? FcdsSeriiPr.FieldByName("Cod").AsString() : QString();
}

QStringList TBazaDateCDS::DenumiriiSeriiProfile() {
    Open(FcdsSeriiPr, TableFileName(tabSeriiProfile));
    if (!FcdsSeriiPr.Active())
        return {};
    // The column is looked up once and the rows are read by number, so the loop doesn't step the
    // current row along.
    const int name = FcdsSeriiPr.FieldByName("Denumire").Index();
    QStringList names;
    for (int row = 0; row < FcdsSeriiPr.RowCount(); ++row)
        names << FcdsSeriiPr.RowAt(row).AsString(name);
    return names;
}

// Reopening

void TBazaDateCDS::Reopen(TTableGroup group, bool closeIfMissing, TTabeleBazaDate kinds) {
    for (const auto& [kind, table] : FTabele) {
        // Both conditions must hold, so a kind named in kinds is still passed over when it belongs
        // to another group.
        if (GroupOfTable(kind) != group || !IsAskedFor(kind, kinds))
            continue;
        // Here the caller chooses what a missing file means: a closed table or an error. Open
        // always settles for the closed table.
        FCache.ReOpenTable(*table,
                           closeIfMissing ? TFisierLipsa::InchideTabelul : TFisierLipsa::Eroare);
        table->SetLogChanges(FLogChanges);
    }
}

// The three calls cover different groups, so no table is reopened twice. Miscellaneous tables
// belong to none of them and are left alone.
void TBazaDateCDS::RedeschideToateTabele(bool closeIfMissing, TTabeleBazaDate kinds) {
    RedeschideTabele(closeIfMissing, kinds);
    RedeschideTabeleSerii(closeIfMissing, kinds);
    RedeschideTabeleSchimbSerii(closeIfMissing, kinds);
}

void TBazaDateCDS::RedeschideTabele(bool closeIfMissing, TTabeleBazaDate kinds) {
    Reopen(TTableGroup::General, closeIfMissing, kinds);
    // The currencies aren't in FTabele, so Reopen can't reach them. closeIfMissing has no effect
    // on them.
    if (IsAskedFor(tabValuta, kinds))
        OpenCurrencies();
}

void TBazaDateCDS::RedeschideTabeleSerii(bool closeIfMissing, TTabeleBazaDate kinds) {
    Reopen(TTableGroup::Series, closeIfMissing, kinds);
}

void TBazaDateCDS::RedeschideTabeleSchimbSerii(bool closeIfMissing, TTabeleBazaDate kinds) {
    Reopen(TTableGroup::SeriesChange, closeIfMissing, kinds);
}

void TBazaDateCDS::InchideToateTabele() {
    for (const auto& [kind, table] : FTabele) {
        // Miscellaneous tables stay open, and so does the list of series, which isn't in FTabele.
        if (GroupOfTable(kind) != TTableGroup::Miscellaneous)
            table->Close();
    }
    FValuta.Close();
}

// Changes

void TBazaDateCDS::ExecutePostForAllTables() {
    for (const TTabelBazaDateCDS& table : FTabele)
        SalveazaInregistrare(*table.cds);
}

int TBazaDateCDS::ChangeCountForAllTables() const {
    int count = 0;
    for (const TTabelBazaDateCDS& table : FTabele)
        count += table.cds->ChangeCount() + int(table.cds->IsEditing());
    return count;
}

void TBazaDateCDS::SaveAllTablesWithChangeCount() {
    for (const TTabelBazaDateCDS& table : FTabele) {
        // Posting comes first, because a table whose only change is an open edit would otherwise
        // have a count of 0 and be passed over.
        SalveazaInregistrare(*table.cds);
        if (table.cds->ChangeCount() > 0)
            SaveTable(*table.cds);
    }
}

void TBazaDateCDS::SaveTableValuta() {
    // SaveAllTablesWithChangeCount doesn't include the currencies, so a caller who changed them
    // needs this as well.
    FCache.SaveTableValuta(FValuta, TableFileName(tabValuta));
}

bool TBazaDateCDS::RenameFile(const QString& subPath, const QString& oldName,
                              const QString& newName) {
    // The slash is added only after a folder name, so an empty subPath gives a plain file name:
    // "Sub" and "a" become "Sub/a", while "a" alone stays "a".
    const QString folder = subPath.isEmpty() ? QString() : subPath + "/";
    return FCache.RenameFile(folder + oldName, folder + newName);
}
