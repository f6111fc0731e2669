/*
 * Checks that layouts survive a round trip through INI files in a temporary folder: filter panels,
 * a plain grid in a splitter, windows and table views. The tests save a layout, disturb what is on
 * screen or reopen the table with other fields, restore, and compare. The fixture points the
 * global folder and file name at its own folder, and its table and panel are shared by the
 * helpers. For panels a restore has to come before a save that is meant to count.
 */
#include "desktop/controls/filter/grid_filter.h"
#include "desktop/controls/layouts/layouts.h"
#include "desktop/controls/tableview/table_view.h"
#include "platform/data/client_dataset.h"
#include "platform/settings/ini_file.h"
#include "platform/testing/print.h"

#include <QGuiApplication>
#include <QScreen>
#include <QSplitter>
#include <QTemporaryDir>

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Sets the globals for the length of one test and clears them afterwards, so no test finds the
// folder of another.
class Layouts : public testing::Test {
protected:
    // The panel has a name because its layout is kept under it, and a width of 900 because the
    // first test measures columns against that.
    Layouts() {
        FolderSetari = FFolder.path() + '/';
        NumeFisierSetari = "Test";
        FPanel.setObjectName("dbgfOferte");
        FPanel.SetCDS(&FTable);
        FPanel.resize(900, 300);
        FPanel.show();
    }
    ~Layouts() override {
        FolderSetari.clear();
        NumeFisierSetari.clear();
    }

    // Reopens the table with other fields, as if the query had changed. The old definitions are
    // cleared once the table is closed, and the panel is opened again on the new ones.
    void Open(const QStringList& fields) {
        FTable.Close();
        FTable.FieldDefs().Clear();
        for (const QString& field : fields)
            FTable.FieldDefs().Add(field, TFieldKind::Int32);
        FTable.CreateDataSet();
        FPanel.Open();
    }
    // One text for each column, in the order shown: "C 100", or "C 0" when it is hidden, so a
    // single comparison covers place, width and visibility.
    QStringList Columns() const {
        QStringList names;
        for (const TGridColumn& column : FPanel.DBGrid().Columns())
            names += QString("%1 %2").arg(column.FieldName).arg(column.Visible ? column.Width : 0);
        return names;
    }
    void SetColumns(std::vector<TGridColumn> columns) {
        FPanel.DBGrid().SetColumns(std::move(columns));
    }

    QTemporaryDir FFolder;
    TClientDataSet FTable;
    TDBGridFilter FPanel;
};

} // namespace

TEST_F(Layouts, AColumnThatIsAwayForATimeComesBackToItsPlace) {
    Open({"A", "B", "C"});
    // Nothing is stored yet; this restore is what lets the save below take effect.
    RefaceSetariDBGridFilter(FPanel);
    // The order is the reverse of the fields', so a layout that wasn't restored can't pass by
    // chance. The 5000 is wider than the whole panel.
    SetColumns({{"C", {}, 100}, {"B", {}, 110}, {"A", {}, 5000}});
    SalveazaSetariDBGridFilter(FPanel);

    Open({"A", "C", "D"});
    RefaceSetariDBGridFilter(FPanel);
    EXPECT_EQ(Columns()[0], "C 100");
    // The stored 5000 must not come back as it is: the second column has to stay under 820, so
    // that it doesn't fill the panel.
    EXPECT_LT(FPanel.DBGrid().Columns()[1].Width, 900 - 80);
    // Saved while B is away; this must not lose the place and width that B had.
    SalveazaSetariDBGridFilter(FPanel);

    Open({"A", "B", "C"});
    RefaceSetariDBGridFilter(FPanel);
    // B is second again with its 110, between C and the rest, although the save before this one
    // knew nothing of it.
    EXPECT_THAT(Columns().first(2), ElementsAre("C 100", "B 110"));
}

TEST_F(Layouts, OrderHiddenColumnsAndTheFilterRowComeBack) {
    Open({"A", "B"});
    RefaceSetariDBGridFilter(FPanel);
    FPanel.OrderBy("B;A");
    FPanel.SetUserHidenColumns("A");
    FPanel.SetFilterVisible(false);
    SalveazaSetariDBGridFilter(FPanel);
    // Order and hidden columns are wiped, so that what is expected below can come only from the
    // file.
    FPanel.OrderBy("");
    FPanel.SetUserHidenColumns("");

    // A panel whose layout wasn't restored saves nothing over it.
    SalveazaSetariDBGridFilter(FPanel);
    RefaceSetariDBGridFilter(FPanel);
    EXPECT_EQ(FPanel.IndexFieldNames(), "B;A");
    EXPECT_EQ(FPanel.GetUserHidenColumns(), "A");
    EXPECT_FALSE(FPanel.FilterVisible());

    SalveazaSetariDBGridFilter(FPanel);
    Open({"A"});
    RefaceSetariDBGridFilter(FPanel);
    // The stored order "B;A" names a field that is gone. The whole order is dropped, not shortened
    // to "A".
    EXPECT_EQ(FPanel.IndexFieldNames(), "");
}

TEST_F(Layouts, APartOfASplitterGetsItsSizeBack) {
    Open({"A"});
    QSplitter splitter;
    auto* grid = new TDBGrid;
    grid->setObjectName("grid");
    grid->SetDataSet(&FTable);
    splitter.addWidget(grid);
    splitter.addWidget(new QWidget);
    splitter.resize(800, 300);
    splitter.show();
    // Both calls of setSizes add up to the splitter's 800 with its handle: 200 and 600 here, 500
    // and 300 below. The grid's part therefore really changes before the restore.
    splitter.setSizes({200, 600 - splitter.handleWidth()});
    SalveazaSetariDbGrid(*grid, "s", "grids.ini", TGridSize::Width);
    splitter.setSizes({500, 300 - splitter.handleWidth()});
    RefaceSetariDBGrid(*grid, "s", "grids.ini", TGridSize::Width);
    EXPECT_EQ(grid->width(), 200);
    grid->SetDataSet(nullptr);
}

// Writes the keys by hand, so the test also holds the format of the files fast: the window's name
// "Form" followed by "Top", "Left" and so on.
TEST_F(Layouts, AWindowComesBackToAScreenThatIsThere) {
    const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
    const QString file = FolderSetari + "windows.ini";
    // The second window starts beyond the right edge. The third starts at -30, and the point
    // tested, 20 further in, is still outside at -10. State 1 is a minimised window, which comes
    // back maximised.
    const struct {
        QRect Saved;
        int State;
        bool IsCentred;
        bool IsMaximized;
    } cases[] = {
        {{100, 50, 300, 200}, 0, false, false},
        {{screen.width() + 30, 50, 300, 200}, 0, true, false},
        {{-30, 50, 300, 200}, 0, true, false},
        {{100, 50, 300, 200}, 1, false, true},
    };
    for (const auto& [saved, state, isCentred, isMaximized] : cases) {
        TMemIniFile ini(file);
        ini.WriteInteger("w", "FormTop", saved.top());
        ini.WriteInteger("w", "FormLeft", saved.left());
        ini.WriteInteger("w", "FormWidth", saved.width());
        ini.WriteInteger("w", "FormHeight", saved.height());
        ini.WriteInteger("w", "FormWindowState", state);
        ini.UpdateFile();
        QWidget form;
        form.setObjectName("Form");
        RefacePozitieForma(form, "w", file);
        EXPECT_EQ(form.isMaximized(), isMaximized);
        // A maximised window has the screen's size, so the comparisons with the saved rectangle
        // don't apply to it.
        if (isMaximized)
            continue;
        EXPECT_EQ(form.size(), saved.size());
        EXPECT_EQ(form.pos() == saved.topLeft(), !isCentred);
        EXPECT_TRUE(screen.contains(form.geometry()));
        // The way back: the new width must replace the one written above.
        form.resize(310, 210);
        SalveazaPozitieForma(form, "w", file);
        EXPECT_EQ(TIniFile(file).ReadInteger("w", "FormWidth", 0), 310);
    }
}

TEST_F(Layouts, ATableViewKeepsItsColumnsGroupsAndSummaries) {
    TTableView view;
    view.setObjectName("cxGridFerRamase");
    view.SetDataSet(&FTable);
    Open({"A", "B", "C"});
    // C is hidden but has a width and a place in the middle; both matter for the order expected
    // below.
    view.SetColumns({{"B", {}, 90}, {"C", {}, 80, false}, {"A", {}, 70}});
    const TColumnView grouped{.GroupIndex = 0,
                              .Descending = true,
                              .Footer = TSummaryKind::Sum,
                              .FooterFormat = "0.0 h",
                              .SortByGroupSummary = true};
    view.SetColumnView("B", grouped);
    view.SetColumnView("A", {.SortIndex = 0});
    view.SetOptions({.GroupByBox = false,
                     .GridLines = TGridLines::Horizontal,
                     .GroupRowHeight = 31,
                     .GroupRowStyle = 1,
                     .GroupFooterMultiSummaries = true});
    SalveazaSetariCxGrid(view, "s", "views.ini");

    Open({"A", "B", "C", "D"});
    // Column views and options go back to their defaults, so that the values checked afterwards
    // must have been read from the file.
    view.SetColumnViews({});
    view.SetOptions({});
    RefaceSetariCxGrid(view, "s", "views.ini");
    QStringList columns;
    for (const TGridColumn& column : view.Columns())
        columns += QString("%1 %2").arg(column.FieldName).arg(column.Visible ? column.Width : 0);
    // C shows 0 because it is hidden. D, which the file doesn't know, makes the fourth column.
    EXPECT_THAT(columns.first(3), ElementsAre("B 90", "C 0", "A 70"));
    EXPECT_EQ(columns.size(), 4);
    EXPECT_EQ(view.ColumnView("B"), grouped);
    // The grouped column leads the table's order with its own direction, and the sorted one
    // follows.
    EXPECT_EQ(FTable.IndexFieldNames(), "B DESC;A");
    EXPECT_FALSE(view.Options().GroupByBox);
    EXPECT_EQ(view.Options().GridLines, TGridLines::Horizontal);
    EXPECT_EQ(view.Options().GroupRowHeight, 31);
    EXPECT_EQ(view.Options().GroupRowStyle, 1);
    EXPECT_TRUE(view.Options().GroupFooterMultiSummaries);
}
