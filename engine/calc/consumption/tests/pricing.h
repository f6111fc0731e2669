/*
 * Gives the pricing tests a whole engine with a catalogue they may alter, and reads results back
 * by article code. A test adds items to the order, changes or adds catalogue rows if it needs to,
 * calls Calculate, and then looks up quantities and prices in the order's consumption table. The
 * calculator reports into two message trees that the fixture owns and empties before each run, so
 * the text returned tells of the last run.
 */
#pragma once

#include "engine/calc/consumption/consumption.h"
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "engine/root/engine.h"
#include "engine/testing/test_engine.h"
#include "foundation/messages/string_tree.h"
#include "samples/gallery/gallery.h"

#include <gtest/gtest.h>

/// The sum of a column over the rows that pass a filter.
inline double SumOf(TDataSet& table, const QString& filter, const QString& column = "Cantitate") {
    // The filter replaces whatever the table had, and the cursor moves. No matching row gives 0,
    // just as rows that cancel out do.
    table.SetFilter(filter);
    table.SetFiltered(true);
    double sum = 0;
    for (table.First(); !table.Eof(); table.Next())
        sum += table.FieldByName(column).AsFloat();
    table.SetFiltered(false);
    return sum;
}

inline void SetInRow(TDataSet& rows, const QString& code, const QString& column,
                     const QVariant& value) {
    // A failed assertion leaves only this function, so the row stays as it was while the calling
    // test goes on.
    ASSERT_TRUE(rows.Locate("CodSimplu", code));
    rows.Edit();
    rows.FieldByName(column).SetValue(value);
    rows.Post();
}

/// "Fereastra01: …" for each message.
inline QStringList LinesOf(const TStringTreeNode& node, const QString& above = {}) {
    // Only leaves make a line, and each level above puts its text in front: "A" with the leaves
    // "B" and "C" gives "A: B" and "A: C".
    QStringList lines;
    for (int i = 0; i < node.Count(); ++i) {
        const TStringTreeNode& child = *node.Child(i);
        if (child.HasChildren())
            lines << LinesOf(child, above + child.Text() + ": ");
        else
            lines << above + child.Text();
    }
    return lines;
}

/// A whole engine on a sample catalogue of its own, and an empty order.
class TPricing : public testing::Test, public TTestEngineGround {
protected:
    // Members are built in the order written. The settings, the order and the calculator all take
    // the engine, so it comes first, and the two trees come before the calculator that is given
    // them.
    TOVEngine Engine{Translation, {.Cai = Installation.Cai(), .LogShowMessage = true}};
    TSetariOV& Settings = Engine.SetariOV();
    std::unique_ptr<TComandaCFU> Order = NewOrder(Engine);
    TStringTree Errors, Warnings;
    TConsum Calculator{Errors, Warnings, {}, Engine};

    void Change(const QString& file, const QString& filter, const QVariantMap& values) {
        ChangeCatalogueRows(Engine.DateCache(), file, filter, values);
    }
    void AddRows(const QString& file, const QString& rows) {
        AddCatalogueRows(Engine.DateCache(), file, rows);
    }

    /// Answers all that it has to say, a line each.
    std::string Calculate() {
        Errors.Clear();
        Warnings.Clear();
        Engine.SetLogShowMessage(false);
        Engine.SetLogShowMessage(true);
        Calculator.CalculatieConsum(*Order);
        return (LinesOf(Errors.Base()) + LinesOf(Warnings.Base()) + Engine.Log())
            .join('\n')
            .toStdString();
    }
    std::string CalculateAgain() {
        Order->SeteazaSwReconsumLaToateElementele();
        return Calculate();
    }

    /// Of the rows of an article, in whatever colour.
    double Used(const QString& code, const QString& column = "Cantitate") {
        // The code goes between single quotes as it is, so it can't hold one itself.
        return SumOf(Order->FConsum, "CodSimplu = '" + code + "'", column);
    }
    double PriceOf(const QString& code) { return Used(code, "PretCuTaxe"); }
};

class TPricingOfWindow : public TPricing {
protected:
    /// Fixed, 1000 by 1200: its frame takes 4.424 m and 8 % more.
    TFereastraUsa& Window = AddGalleryWindow(*Order, "fixed");
    // 4.424 is 2 * (1.006 + 1.206), each bar being 6 mm longer than its side. With the 8 % it
    // comes to 4.77792.
    static constexpr double FrameMetres = 4.424 * 1.08;
};

// IsSubstring wants the part first and the whole text second, the reverse of this macro's own
// order.
#define EXPECT_SAYS(said, part) EXPECT_PRED_FORMAT2(testing::IsSubstring, part, said)
