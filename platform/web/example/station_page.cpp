/*
 * Runs the scanning page: a menu, a message, pictures, a grid and a reader around one shared
 * dataset. A scanned code goes to the plant, which moves the current row; the dataset's
 * AfterScroll then calls ShowWindow to redraw the image, the PDF and the selected drawing.
 * Clicking a drawing takes the same path. The page hooks itself into the dataset in its
 * constructor and must unhook in Leave, because the dataset outlives it.
 */
#include "platform/web/example/station_page.h"

#include "platform/web/example/settings_page.h"
#include "platform/web/example/words.h"
#include "platform/web/widgets/grid_columns.h"

TStationPage::TStationPage(TWebSession& session, TSamplePlant& plant)
    : TWebPage(session, "MainForm"), FPlant(plant) {
    FMenu.SetRegion(TWebRegion::North);
    FMenu.SetItems({{.Name = "diverse",
                     .Caption = "Diverse",
                     .Items = {{.Name = "toate",
                                .Caption = "Marchează toate ca citite",
                                .OnClick = [this] { MarkAll(); }},
                               {.Name = "lista",
                                .Caption = "Exportă lista",
                                .OnClick = [this] { Export(); }}}},
                    {.Name = "setari", .Caption = "Setări", .OnClick = [this] {
                         Session().Show<TSettingsPage>(FPlant);
                     }}});
    FBody.SetPadded(true);
    FMessagePanel.SetFramed(true);
    FPictures.SetFramed(true);
    FMessagePanel.SetRegion(TWebRegion::North);
    FMessagePanel.SetHeight("20%");
    FMessagePanel.SetResizable(true);
    FMessage.SetGrow(true);
    FMessage.SetLarge(true);

    FPictures.SetRegion(TWebRegion::West);
    FPictures.SetWidth("42%");
    FPictures.SetResizable(true);
    FWindowTab.SetCaption("Fereastra");
    FDrawingsTab.SetCaption("Desene");
    FDocumentTab.SetCaption("Document");
    FDrawings.SetPictureSize(150, 120);
    // Pictures count from 0 and records from 1, so picture 0 is record 1.
    FDrawings.OnClick = [this] { FPlant.Windows().SetRecNo(FDrawings.Current() + 1); };
    BuildStrip();
    BuildGrid();
    // Set after the grid is bound; the call below draws the first window, as nothing has scrolled
    // yet.
    FPlant.Windows().AfterScroll = [this](TDataSet&) { ShowWindow(); };
    ShowWindow();
    ShowDrawings();
    TranslatePage(Translator(session.Cookie("Example_Lang")));
}

void TStationPage::BuildStrip() {
    FStrip.SetRegion(TWebRegion::South);
    FStrip.SetPadded(true);
    FStrip.SetFramed(true);
    FReader.HideOnly({"USER"});
    FReader.SetGrow(true);
    FReader.SetClipboard(true);
    FReader.OnStart = [this] { FReader.SetColor("#ffaa00"); };
    FReader.OnCode = [this](const QString& code) { Read(code); };
    auto& logout = FStrip.Add<TWebButton>("btnLogout", "Logout");
    logout.OnClick = [this] { Close(); };
}

void TStationPage::BuildGrid() {
    using TKind = TWebColumn::TKind;
    FGrid.SetColumns({{.FieldName = "Cod", .Sortable = true, .Filterable = true},
                      {.FieldName = "Denumire", .Sortable = true, .Filterable = true},
                      {.FieldName = "Latime", .Sortable = true},
                      {.FieldName = "Inaltime", .Sortable = true},
                      {.FieldName = "Pachet", .Editable = true},
                      {.FieldName = "Observatii", .Editable = true, .Kind = TKind::Lines},
                      {.FieldName = "Citit", .Editable = true}});
    // Marks widths above 1600, not 1600 itself; other cells get an invalid QColor, which names no
    // colour.
    FGrid.CellColor = [](const TRowView& row, const TField& field) {
        return field.Name() == "Latime" && row.AsInt64(field.Index()) > 1600 ? QColor("#ffd166")
                                                                             : QColor();
    };
    FGrid.OnFilter = [this](const TWebColumn& column, const QString& value) {
        // Field and value are captured by copy, because the filter runs after this handler has
        // returned. It keeps rows that contain the value anywhere, in either case.
        FPlant.Windows().SetFilterFunction(
            [this, field = column.FieldName, value](const auto& row) {
                return row.AsString(FPlant.Windows().FieldByName(field).Index())
                    .contains(value, Qt::CaseInsensitive);
            });
        // An empty value would match every row, so the filter is switched off instead.
        FPlant.Windows().SetFiltered(!value.isEmpty());
    };
    FGrid.OnClearFilters = [this] { FPlant.Windows().SetFiltered(false); };
    FGrid.SetDataSet(&FPlant.Windows());
    IncarcaColoaneGrid(FGrid, {"Inaltime"});
}

// The callback holds this page, while the dataset belongs to the session's module and lives on; a
// scroll after the page is gone would call into it.
void TStationPage::Leave() {
    SalveazaColoaneGrid(FGrid);
    FPlant.Windows().AfterScroll = {};
}

// An unknown code marks no row, and the message shows it behind a question mark. The name is read
// after FPlant.Read, when the current row is the scanned one.
void TStationPage::Read(const QString& code) {
    const bool isKnown = FPlant.Read(code);
    if (isKnown)
        Session().PlaySound(TSamplePlant::Sound());
    FReader.SetColor(isKnown ? "#00ff00" : "#ff0000");
    FMessage.SetCaption(isKnown ? FPlant.Windows().FieldByName("Denumire").AsString()
                                : "? " + code);
    FMessage.SetColor(isKnown ? "#008000" : "#ff0000");
}

// Draws only when the record number differs from the last one drawn, since an image and a PDF are
// made each time.
void TStationPage::ShowWindow() {
    TClientDataSet& windows = FPlant.Windows();
    if (windows.RecNo() == FShown || windows.IsEmpty())
        return;
    FShown = windows.RecNo();
    FImage.SetPicture(FPlant.Drawing(windows.CurrentRow()),
                      windows.FieldByName("Denumire").AsString());
    FDocument.SetDocument(FPlant.Document());
    FDrawings.SetCurrent(windows.RecNo() - 1);
}

// Needs at least 12 rows, which the plant's 2000 provide. The captions are the codes, field 0.
void TStationPage::ShowDrawings() {
    std::vector<TWebPictures::TPicture> pictures;
    for (int i = 0; i < 12; i++) {
        const TRowView window = FPlant.Windows().RowAt(i);
        pictures.push_back({FPlant.Drawing(window), window.AsString(0)});
    }
    FDrawings.SetPictures(std::move(pictures));
    FDrawings.SetCurrent(0);
}

void TStationPage::MarkAll() {
    Session().Ask("Marcați toate ferestrele?", [this] {
        TClientDataSet& windows = FPlant.Windows();
        // Created inside the callback, so it covers the loop and not the wait for the answer.
        const TControlsDisabler quiet(windows);
        for (int i = 0; i < windows.RowCount(); i++)
            FPlant.Read(windows.RowAt(i).AsString(0));
    });
}

void TStationPage::Export() {
    QByteArray list;
    for (int i = 0; i < FPlant.Windows().RowCount(); i++)
        list += FPlant.Windows().RowAt(i).AsString(0).toUtf8() + "\r\n";
    Session().Download("Ferestre.txt", list);
}
