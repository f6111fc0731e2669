/*
 * Reads one numbered stock table of whole bars and offcuts, and adds whole bars that it lacks.
 * ReadWithLengths takes a first look and, when bars are missing and the user may add them, hands
 * over to AddLengths, which writes under a stock lock and reads again. Both answers come from
 * Read, so callers get the same order of rows either way. The functions at the end open the
 * settings queries of the machine and the profiles.
 */
#include "engine/calc/optimisers/bars/internal/bar_stock.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/designdb/database.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/workshop/machine_settings.h"
#include "engine/designdb/workshop/stock.h"
#include "engine/plans/stock/stock_rows.h"
#include "platform/data/row_reader.h"

TBarStock::TBarStock(TOVEngineBase& engine, int number)
    : FEngine(engine), FDateLoc(engine.DateLoc()), FNumber(number),
      FTable(NumeTabelStocProfile(number)) {
    SeteazaTabel_StocProfile(FDateLoc, number);
}

TBarStock::TOfProfile TBarStock::Read(const TListaProfile& profile) const {
    TRowReader rows(
        FDateLoc.ucDL,
        "SELECT Lung,NrBucati,Bara,RestFolosit,VechimeRest,SertarRest,CodCicluProdSertarRest,"
        "NrFisierCNCSertarRest,IDRest,ID,SerieProfile,Denumire FROM " +
            FTable + " WHERE " + StockRowsOfProfile + " ORDER BY Lung,ID",
        StockKeyOf(profile));
    TOfProfile stock;
    while (rows.Next()) {
        const TRowView row = rows.Row();
        const auto number = [&](int column) { return int(row.AsInt64(column)); };
        const auto isMarked = [&](int column) { return !row.AsString(column).trimmed().isEmpty(); };
        // The current row isn't in the list yet, so this holds for the first whole bar alone; a
        // profile with nothing but offcuts leaves both texts empty.
        if (isMarked(2) && std::ranges::none_of(stock.Rows, &TNrBuc::Bara)) {
            stock.SerieProfile = row.AsString(10);
            stock.Denumire = row.AsString(11);
        }
        stock.Rows.push_back({.Lung = number(0),
                              .NrBuc = number(1),
                              .Bara = isMarked(2),
                              .RestFolosit = isMarked(3),
                              .VechimeRest = number(4),
                              .SertarRest = number(5),
                              .CodCicluProdRest = number(6),
                              .NrFisierCNCRest = number(7),
                              .IDRest = number(8),
                              .ID_InStoc = row.AsInt64(9)});
    }
    // False sorts before true, which puts the offcuts first; the sort must be stable to keep the
    // query's order by length and ID within each kind.
    std::ranges::stable_sort(stock.Rows, {}, &TNrBuc::Bara);
    return stock;
}

/// The stock for prices holds the catalogue's lengths and no others.
bool TBarStock::MustBeMadeAnew(const TOfProfile& stock, const std::vector<int>& lengths) const {
    // Compares place by place in Read's order, so the wanted lengths must come in ascending order
    // to match; a surplus row of either kind also makes a difference.
    return FNumber == ForPrices && !std::ranges::equal(stock.Rows, lengths, {}, &TNrBuc::Lung);
}

bool TBarStock::HasAll(const TOfProfile& stock, const std::vector<int>& lengths) const {
    // Outside the stock for prices this counts whole bars without comparing lengths: bars of 6000
    // and 6500 satisfy a request for two lengths, whichever they are.
    return !MustBeMadeAnew(stock, lengths) &&
           std::ranges::count(stock.Rows, true, &TNrBuc::Bara) >= std::ssize(lengths);
}

TBarStock::TOfProfile TBarStock::ReadWithLengths(const TListaProfile& profile,
                                                 const std::vector<int>& lengths,
                                                 bool withoutRights) {
    const TOfProfile stock = Read(profile);
    if (HasAll(stock, lengths))
        return stock;
    // Takes both rights, to add bars and to change them; otherwise the caller gets the stock as it
    // stands, perhaps short of lengths.
    const bool mayAdd =
        withoutRights ||
        (IsCurrentUserRigthTrue(FDateLoc, UserRight::AddBarsToStock) && MayMakeSettings());
    return mayAdd ? AddLengths(profile, lengths) : stock;
}

TBarStock::TOfProfile TBarStock::AddLengths(const TListaProfile& profile,
                                            const std::vector<int>& lengths) {
    const TStockLock lock(FDateLoc.ucDL, FNumber);
    // The caller's read was made without the lock, so the rows are judged again here; otherwise
    // two users could both insert the same bar.
    const TOfProfile stock = Read(profile);
    if (HasAll(stock, lengths)) // a colleague has added them just now
        return stock;
    const bool isMadeAnew = MustBeMadeAnew(stock, lengths);
    const TColumnValue created{"DataCreare", FDateLoc.DataDePeServer()};
    std::vector<TRowValues> added;
    for (const int length : lengths) {
        // An offcut of the wanted length doesn't stand in for a whole bar. With a 6000 bar in
        // stock and 6000 and 6500 wanted, just 6500 is added.
        const auto isThatBar = [&](const TNrBuc& row) { return row.Bara && row.Lung == length; };
        if (!isMadeAnew && std::ranges::any_of(stock.Rows, isThatBar))
            continue;
        added.push_back(StockRow({.SerieProfile = profile.SerieBD,
                                  .Cod = profile.Cod,
                                  .Culoare = profile.Culoare,
                                  .SufixCod = profile.SufixCod,
                                  .Denumire = profile.Denumire,
                                  .NrBuc = FEngine.SetariOV().StocOpti_NrBareImplicit,
                                  .Lung = length,
                                  .Bara = true})
                        << created);
    }
    const TTableRows table(FDateLoc, FTable);
    // Delete and insert share one transaction, so that the profile isn't left without rows if the
    // insert fails.
    TTransaction transaction(FDateLoc.ucDL);
    if (isMadeAnew)
        FDateLoc.ucDL.Execute("DELETE FROM " + FTable + " WHERE " + StockRowsOfProfile,
                              StockKeyOf(profile));
    table.InsertAll(FDateLoc.ucDL, added);
    transaction.Commit();
    return Read(profile);
}

bool TBarStock::MayMakeSettings() const {
    return IsCurrentUserRigthTrue(FDateLoc, UserRight::ChangeBarsInStock);
}

// The stock's variable and the stamps on the rows are set and cleared together, so a call with
// true needs a later one with false.
void TBarStock::MarkInUse(const TArrayOfTListaProfile& profiles, bool isInUse) {
    if (FDateLoc.IsSqlite())
        return;
    (isInUse ? UpdateVariabilaSeOptimizeazaXX : ReseteazaVariabilaSeOptimizeazaXX)(FDateLoc,
                                                                                   FNumber);
    StampStock(FDateLoc, FNumber, profiles, isInUse);
}

std::unique_ptr<TQuery> OpenMachineSettings(TOVEngineBase& engine) {
    const TVariabile_OV& variables = engine.VarOV();
    return CreazaUniQuerySetariMasiniCuVar(engine.DateLoc(), variables.sDenSetariCNC,
                                           variables.sDenSetariCNCVarianta);
}

std::unique_ptr<TQuery> OpenProfileSettings(TOVEngineBase& engine, int number) {
    auto settings = std::make_unique<TQuery>(engine.DateLoc().ucDL);
    SeteazaTabel_SetariBarluxInUQ(engine.DateLoc(), number, *settings);
    settings->Open();
    return settings;
}
