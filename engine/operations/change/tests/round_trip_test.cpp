// Changes of the whole gallery in a whole engine, as its order file and its consumption show them.

#include "engine/core/seams/calculation.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/items/order_items.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/design/totals/item_prices.h"
#include "engine/model/shape_queries.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/series/series_change.h"
#include "engine/operations/change/size/size_change.h"
#include "engine/operations/change/tests/changing.h"
#include "engine/operations/rebuild/window_rebuild.h"
#include "engine/order-file/order_file.h"
#include "engine/root/engine.h"
#include "foundation/files/zip.h"

#include <QXmlStreamReader>

namespace {

using TSavedValues = QMap<QString, QString>;

/// Openings keep their numbers, but not their places in the lists. A frame goes by its root.
QString StepOfPath(const QXmlStreamReader& element) {
    const QXmlStreamAttributes attributes = element.attributes();
    // Asked first, so that a frame is named by its opening's number and not by its own, which
    // changes when windows are rebuilt.
    if (attributes.hasAttribute("FNrRama"))
        return "frame" + attributes.value("FOchi.FNrOchi").toString();
    if (attributes.hasAttribute("FNrOchi") && attributes.hasAttribute("FActiv"))
        return "opening" + attributes.value("FNrOchi").toString();
    return element.name().toString();
}

/// The names of the attributes that differ.
QStringList Differences(const TSavedValues& before, const TSavedValues& after) {
    QStringList names;
    // Goes through the keys of both sides, so an attribute that exists on one side alone is
    // compared with "none" and reported.
    for (const QString& path : before.keys() + after.keys()) {
        const QString one = before.value(path, "none"), other = after.value(path, "none");
        bool areNumbers = false, isOtherNumber = false;
        const double gap = one.toDouble(&areNumbers) - other.toDouble(&isOtherNumber);
        // Numbers written differently count as equal within 1e-6. If one side isn't a number, the
        // texts must match exactly.
        if (one != other && !(areNumbers && isOtherNumber && std::abs(gap) < 1e-6))
            names += path.section('@', 1);
    }
    names.removeDuplicates();
    names.sort();
    return names;
}

class RoundTrip : public testing::Test, public TTestEngineGround {
protected:
    // Saves the order and flattens the XML into a map from "path@attribute" to its value. The path
    // works as a stack: a start tag adds a step and its end tag removes it, so two saves can be
    // compared without regard to the order of openings.
    TSavedValues Saved() {
        TSavedValues values;
        QStringList path;
        for (QXmlStreamReader xml(DezarhiveazaStreamZip(Salveaza(*Order))); !xml.atEnd();) {
            if (xml.readNext() == QXmlStreamReader::EndElement)
                path.removeLast();
            if (!xml.isStartElement())
                continue;
            path += StepOfPath(xml);
            for (const QXmlStreamAttribute& each : xml.attributes())
                if (!each.name().contains(u"Modif")) // when it was saved
                    values[path.join('/') + '@' + each.name().toString()] = each.value().toString();
        }
        return values;
    }

    /// A line for each piece, sorted, and one for the price of each item.
    std::string CutListAndPrices() {
        // Must come before the list is read, as it fills the list and the prices for the order's
        // present state.
        EXPECT_TRUE(Engine.Calculation().CalculeazaConsumDacaEsteNecesar(*Order, false, false));
        TDataSet& list = Order->FcdsDimDebGen;
        QStringList pieces;
        for (list.First(); !list.Eof(); list.Next()) {
            QStringList words;
            for (const char* column : {"PozFerUsa", "CodP", "VariantaP", "CodO0"})
                words += list.FieldByName(column).AsString();
            for (const char* column : {"NrBucati", "LungP", "LungO", "Unghi1", "Unghi2"})
                words += Millimetres(list.FieldByName(column).AsFloat());
            pieces += words.join(' ');
        }
        // Two empty or cut-off lists would be equal as well, so a fair number of pieces is asked
        // for.
        EXPECT_GT(pieces.size(), 150);
        // Sorted before the prices are added, so the prices stay at the end in the order of the
        // items.
        pieces.sort();
        for (const TObjComanda* item : Order->Obiecte()) {
            EXPECT_GT(PretFaraTVA(*item), 0);
            pieces += item->FAmplasare + ' ' + Millimetres(PretFaraTVA(*item));
        }
        return pieces.join('\n').toStdString();
    }

    // Windows whose outline AreBolte reports are left as they are. Calling this again with the
    // opposite signs takes the sizes back.
    void ResizeStraightWindows(double byWidth, double byHeight) {
        for (TFereastraUsa* window : Order->ToateFerestrele())
            if (!AreBolte(*window->FormaNereg()))
                SetTotalWidthAndHeight(*window, window->TotalWidth() + byWidth,
                                       window->TotalHeight() + byHeight);
    }

    TOVEngine Engine{Translation, {.Cai = Installation.Cai(), .LogShowMessage = true}};
    // Declared after the engine it is built with, so it is also destroyed before it.
    std::unique_ptr<TComandaCFU> Order = GalleryOrder(Engine);
    TStringTreeNode Messages{"messages"};
};

TEST_F(RoundTrip, ARebuildThatChangesNothingSavesTheSameOrder) {
    const QStringList givenAnew{
        // Frames are numbered as they are built.
        "FUltimulIDUnicProfil", "FNrRama", "FRama.NrRama", "FParinteRama.FNrRama",
        // The openings beside a mullion get its record when its fixings are chosen already.
        "TipPrindere1", "TipPrindere2", "CodPrindere1", "CodPrindere2"};
    // These adjustments are made before the first save. If they first happened during a rebuild,
    // they would show up as differences.
    for (TPanou* panel : Order->Panouri()) {
        AjusteazaFormaNereg(*panel);
        panel->FSaAranjatManual = true;
    }
    const TSavedValues before = Saved();
    // With an empty change the window is built anew from its own division lines, so it should come
    // out as it was.
    for (TFereastraUsa* window : Order->ToateFerestrele())
        PutInPlaceOf(*window, SchimbaDimFerUsa(*window, {}, &Messages));
    // The listed names may differ but don't have to; a difference in another attribute fails.
    EXPECT_THAT(Differences(before, Saved()), testing::IsSubsetOf(givenAnew));
    // Both operations run on the windows rebuilt above and are still compared with the very first
    // save, so small shifts can't add up unseen.
    for (const auto operation : {opSchimbProfil, opActualizCote}) {
        SchimbaCuloareComanda(*Order, {}, operation, &Messages);
        EXPECT_THAT(Differences(before, Saved()), testing::IsSubsetOf(givenAnew));
    }
    EXPECT_EQ(TextOf(Messages), "");
}

// Beside a leaf that tilts the other one needs the same room at its top, whichever comes first.
TEST_F(RoundTrip, TheLeavesOfAPairStayAsHigh) {
    // The settings are changed before the order is made, so the pair is designed with them from
    // the start.
    ChangeCatalogueRows(Engine.DateCache(), "SetariSeriiProfile.cds", "1=1",
                        {{"LuftAuto_AdancimeProfil", 90}, {"LuftAuto_CotaLuftMin", 15}});
    Order = NewOrder(Engine);
    const TFereastraUsa& window = AddGalleryWindow(*Order, "double-sash");
    const std::string before = DesignOf(window);
    EXPECT_EQ(window.FRame[1]->Height(), window.FRame[2]->Height());
    // Neither result is put in the order, so both rebuilds start from the same untouched window.
    EXPECT_EQ(DesignOf(*SchimbaCuloareFerUsa(window, {}, opSchimbProfil, &Messages)), before);
    EXPECT_EQ(DesignOf(*SchimbaDimFerUsa(window, {}, &Messages)), before);
}

// The changes follow one another on the same order. Each must lead back exactly to the first list,
// which is also where the next one starts.
TEST_F(RoundTrip, AChangeThereAndBackGivesTheFirstCutListAndPrices) {
    const std::function<void(bool there)> changes[] = {
        [&](bool there) {
            SchimbaCuloareComanda(*Order, {there ? "Golden oak" : "White", "", "", ""}, opSchimbCul,
                                  &Messages);
        },
        [&](bool there) { ResizeStraightWindows(there ? 137 : -137, there ? 211 : -211); },
        [&](bool there) {
            SchimbaSerieComanda(*Order,
                                {there ? SampleAluminiumSeries : SamplePvcSeries, "Standard"},
                                Messages, Messages);
        }};
    const std::string first = CutListAndPrices();
    for (const auto& change : changes) {
        change(true);
        // Shows that the first half had an effect; otherwise coming back would prove nothing.
        EXPECT_NE(CutListAndPrices(), first);
        change(false);
        EXPECT_EQ(CutListAndPrices(), first);
    }
    EXPECT_EQ(TextOf(Messages), "");
}

// Without divided sashes: their transoms stay where they are in the window, while the other series
// has the sash's edge elsewhere, from which the gallery places them. And without claddings, which
// new windows get, but none that had none.
TEST_F(RoundTrip, WhatIsChangedEqualsWhatIsMadeSo) {
    ChangeCatalogueRows(Engine.DateCache(), "SetariSeriiProfile.cds", "1=1",
                        {{"ExcludePlacarea", "X"}});
    const auto make = [&](const TOrderDefaults& kind) {
        Order = GalleryOrder(Engine, kind);
        for (const char* name : {"door", "sash-in-sash"})
            StergeObiect(*Order, int(GalleryNames().indexOf(name)) + 1);
    };
    // Two series in two colours each. An empty entry leaves the order's default.
    const TOrderDefaults kinds[] = {
        {},
        {.Colour = {"Anthracite", "", "", ""}},
        {.Series = SampleAluminiumSeries},
        {.Series = SampleAluminiumSeries, .Colour = {"Anthracite", "", "", ""}}};
    std::vector<std::string> made;
    for (const TOrderDefaults& kind : kinds) {
        make(kind);
        made.push_back(CutListAndPrices());
    }
    // Goes from each of the four kinds to each of the four, itself included, so 16 ways must end
    // in the list of a gallery made like that from the start.
    for (const TOrderDefaults& from : kinds) {
        for (size_t to = 0; to < std::size(kinds); ++to) {
            make(from);
            // The windows are enlarged before the change of colour and brought back after it, so
            // the detour must leave no trace in the cut list.
            ResizeStraightWindows(150, 90);
            const QString& colour = kinds[to].Colour.Baza;
            // A kind without a colour means the default, which has to be spelled out as White to
            // leave another colour.
            SchimbaCuloareComanda(*Order, {colour.isEmpty() ? "White" : colour, "", "", ""},
                                  opSchimbCul, nullptr);
            ResizeStraightWindows(-150, -90);
            if (kinds[to].Series != from.Series)
                SchimbaSerieComanda(*Order, {kinds[to].Series, "Standard"}, Messages, Messages);
            EXPECT_EQ(CutListAndPrices(), made[to]) << to;
        }
    }
    EXPECT_EQ(TextOf(Messages), "");
}

/// The rows of a table, each as a text, sorted. Files hold 15 digits of a number.
QStringList RowsOf(TClientDataSet& table) {
    QStringList rows;
    for (int i = 0; i < table.RecordCount(); ++i) {
        QStringList row;
        for (int column = 0; column < table.FieldCount(); ++column) {
            const QString text = table.RowAt(i).AsString(column);
            bool isNumber = false;
            const double number = text.toDouble(&isNumber);
            // Twelve digits leave room for the last ones that a file rounds off, so a saved and a
            // computed number give the same text.
            row += isNumber ? QString::number(number, 'g', 12) : text;
        }
        rows += row.join('|');
    }
    rows.sort();
    return rows;
}

TEST_F(RoundTrip, AnOpenedOrderHasItsConsumptionAndComputesTheSameAnew) {
    CutListAndPrices();
    // The first calculation settles the beads and the second one uses them, so the second serves
    // as the reference.
    Order->SetswReConsum(true); // the cut list tells the beads that the last consumption chose
    const std::string calculated = CutListAndPrices();
    // Reads whatever order is current, so the same lambda serves for the opened order below.
    const auto tables = [&] {
        return RowsOf(Order->FConsum) + RowsOf(Order->FConsumElement) +
               RowsOf(Order->FcdsDimDebGen);
    };
    const QStringList rows = tables();

    // Saved to bytes first, because the next line destroys the old order.
    const QByteArray file = Salveaza(*Order);
    Order = std::make_unique<TComandaCFU>(Engine);
    ASSERT_EQ(Deschide(*Order, file, {.CodUnic = -1}).MesajEroare, "");
    // The consumption came with the file, so the comparison below sees the stored tables and not
    // newly computed ones.
    EXPECT_FALSE(swReConsumNecesarInConsum(*Order));
    EXPECT_TRUE(tables() == rows);
    // Forces a new calculation, which must agree with the stored tables from the opened order
    // alone.
    Order->SetswReConsum(true);
    EXPECT_EQ(CutListAndPrices(), calculated);
    EXPECT_TRUE(tables() == rows);
}

TEST_F(RoundTrip, ARefusedChangeLeavesTheSavedOrderAsItWas) {
    // The frame profiles get a counterpart that can't be found, which makes the change of series
    // fail.
    ChangeCatalogueRows(Engine.DateCache(), "B70_V65Standard_Profile.cds", "Cod_Mag LIKE 'B70.10%'",
                        {{"NCod_Mag", "None"}});
    // The hardware set is renamed, so a rebuild of a window with sashes fails. Both edits come
    // before the first save, which then differs from the last one just by what the refused changes
    // did.
    ChangeCatalogueRows(Engine.DateCache(), "B70Feronerie.cds", "1=1", {{"SetF", "Withdrawn"}});
    const TSavedValues before = Saved();
    for (TFereastraUsa* window : Order->ToateFerestrele()) {
        SCOPED_TRACE(window->FAmplasare.toStdString());
        ASSERT_FALSE(SchimbaCuloareFerUsa(*window, {"Pink", "", "", ""}, opSchimbCul, &Messages));
        ASSERT_FALSE(
            SchimbaSerieFerUsa(*window, {SampleAluminiumSeries, "Standard"}, Messages, Messages));
        // Without sashes the missing hardware doesn't matter, and the two changes below would
        // succeed.
        if (window->Cercevele().empty())
            continue;
        ASSERT_FALSE(SchimbareProfilFerUsa(*window, &Messages));
        // A refused resize returns the window it was given, so the addresses must match.
        ASSERT_EQ(&SetTotalWidth(*window, window->TotalWidth() + 50), window);
    }
    // Not even the numbering of frames may differ here, unlike after a rebuild that succeeds.
    EXPECT_EQ(Differences(before, Saved()), QStringList());
}

} // namespace
