/*
 * Builds a table of an order's item counts and price variables, and can pack it into an encrypted
 * stream. Each figure is added up in a row for the whole order and, where it applies, in rows per
 * profile series and per colour. TStatisticsTable finds or creates the row by code, series and
 * colour, so contributions from several windows meet in one sum. The code is the same in all these
 * rows; the series and colour columns tell them apart.
 */
#include "engine/order-file/statistics.h"

#include "engine/core/engine_base.h"
#include "engine/core/tables/columns.h"
#include "engine/design/totals/order_totals.h"
#include "engine/design/totals/window_counts.h"
#include "engine/functions/order_passwords.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "foundation/files/zip.h"
#include "foundation/translation/messages.h"

namespace {

/// What is counted.
struct TStatistic {
    QString Code;
    QString Label;
};

class TStatisticsTable {
public:
    TStatisticsTable() {
        // The three key columns have to come first and in this order, since Add fills them by
        // position. The index below names them in the same order, as FindKey searches by it.
        CreateTable(*FTable,
                    ColumnsFrom({"Cod W50, Serie W50, Culoare W200, Denumire W250, Valoare F"}));
        FTable->SetIndexFieldNames("Cod;Serie;Culoare");
    }

    void AddToTotal(const TStatistic& what, double value) { Add(what, {}, {}, value); }
    void AddToSeries(const TStatistic& what, const TFereastraUsa& window, double value) {
        Add(Of(what, window.FSerieProfile), window.FSerieProfile, {}, value);
    }
    void AddToColour(const TStatistic& what, const TFereastraUsa& window, double value) {
        const QString colour = window.FCuloare.CuloareCompleta();
        Add(Of(what, colour), {}, colour, value);
    }
    void AddToSeriesAndColour(const TStatistic& what, const TFereastraUsa& window, double value) {
        AddToSeries(what, window, value);
        AddToColour(what, window, value);
    }

    // Gives the table away and leaves this object without one, so nothing can be added afterwards.
    std::unique_ptr<TZDClientDataSet> Take() { return std::move(FTable); }

private:
    static TStatistic Of(const TStatistic& what, const QString& part) {
        return {what.Code, what.Label + " (" + part + ")"};
    }

    void Add(const TStatistic& what, const QString& series, const QString& colour, double value) {
        TZDClientDataSet& table = *FTable;
        // Cut to the widths of the columns, so that the key searched for equals the one stored.
        // With the full text, a long colour name would never be found again and would get a new
        // row each time.
        const QVariantList key{what.Code.left(50), series.left(50), colour.left(200)};
        if (table.FindKey(key)) {
            table.Edit();
        } else {
            table.Append();
            for (int column = 0; column < key.size(); ++column)
                table.Field(column).SetValue(key[column]);
            // The label is written with the first contribution only; later ones under the same key
            // don't change it.
            table.FieldByName("Denumire").SetValue(what.Label);
        }
        TField& sum = table.FieldByName("Valoare");
        // A new row relies on its unset value reading as 0. Windows of 3 and then 2 pieces in one
        // series leave 3, then 5.
        sum.SetValue(sum.AsFloat() + value);
        table.Post();
    }

    std::unique_ptr<TZDClientDataSet> FTable = std::make_unique<TZDClientDataSet>();
};

void AddCounts(TStatisticsTable& table, const TComandaCFU& order,
               const std::vector<TFereastraUsa*>& included) {
    const TOVTrsStringsV2& rs = order.FOVEng.RS();
    const TStatistic items{"001", rs.rsDenCvsNrTotalElm}, windows{"002", rs.rsDenCvsNrTotalFer},
        doors{"003", rs.rsDenCvsNrTotalUsi}, balconyDoors{"004", rs.rsDenCvsNrTotalUsiB},
        fixedLights{"005", rs.rsDenCvsNrTotalOchiFix}, sashes{"006", rs.rsDenCvsNrTotalCcv};

    // The totals come from the order's own counting functions and aren't summed from the rows per
    // window below.
    table.AddToTotal(items, NrTotalFerestreUsi(order, mnfuInclusInComanda));
    table.AddToTotal(windows, NrTotalFerestre(order, mnfuInclusInComanda));
    table.AddToTotal(doors, NrTotalUsi(order, mnfuInclusInComanda));
    table.AddToTotal(balconyDoors, NrTotalUsiBalcon(order, mnfuInclusInComanda));
    table.AddToTotal(fixedLights, NrTotalOchiFix(order, mnfuInclusInComanda));
    table.AddToTotal(sashes, NrTotalCcv(order));

    for (const TFereastraUsa* window : included) {
        const double pieces = window->FNrBucati;
        // A window of another kind contributes 0 but still creates its row. A door of 2 pieces
        // adds 2 to items and doors, and 0 to windows and balcony doors of its series and colour.
        const auto piecesOf = [&](const char* kind) { return window->FTip == kind ? pieces : 0; };
        table.AddToSeriesAndColour(items, *window, pieces);
        table.AddToSeriesAndColour(windows, *window, piecesOf("Fereastra"));
        table.AddToSeriesAndColour(doors, *window, piecesOf("Usa"));
        table.AddToSeriesAndColour(balconyDoors, *window, piecesOf("UsaBalcon"));
        table.AddToSeries(fixedLights, *window, NrTotalOchiFix(*window) * pieces);
        // One frame is taken off as not being a sash: 3 frames in 2 pieces count as (3 - 1) * 2 =
        // 4.
        table.AddToColour(sashes, *window, (window->FramesCount() - 1) * pieces);
    }
}

void AddPriceVariables(TStatisticsTable& table, const TComandaCFU& order,
                       const std::vector<TFereastraUsa*>& included) {
    const auto variables = std::views::filter(&TVariabila::EsteVariabila);
    for (const TFereastraUsa* window : included)
        for (const TVariabila& variable : window->FVariabileAdausuri | variables) {
            // The value is added once per window and, unlike the counts, isn't multiplied by the
            // pieces.
            table.AddToTotal({variable.Den, variable.DenLung}, variable.Val);
            table.AddToSeriesAndColour({variable.Den, variable.DenLung}, *window, variable.Val);
        }
    // The order's own accessories belong to no window, so their variables go into the totals
    // alone.
    if (order.FAccesorii->IncluseToateInComanda())
        for (const TVariabila& variable : order.FAccesorii->FVariabileAdausuri | variables)
            table.AddToTotal({variable.Den, variable.DenLung}, variable.Val);
}

} // namespace

std::unique_ptr<TZDClientDataSet> CreazaTabelVariabileStatistica(const TComandaCFU& order) {
    const auto included = AllThat(order.ToateFerestrele(), &TFereastraUsa::InclusInComanda);
    TStatisticsTable table;
    AddCounts(table, order, included);
    AddPriceVariables(table, order, included);
    return table.Take();
}

QByteArray CreazaTabelVariabileStatisticaInStreamCriptat(const TComandaCFU& order) {
    const QByteArray packet = CreazaTabelVariabileStatistica(order)->SaveToBytes();
    // Zipped before it is encrypted, because encrypted data would hardly shrink.
    return CripteazaCuParolaCFU(order.FOVEng, ArhiveazaStreamZip(packet));
}
