#include "apps/web-workstation/pages/settings/documents_tab.h"

#include "foundation/data/editing.h"
#include "foundation/data/packets.h"
#include "foundation/schema/period_names.h"
#include "foundation/sql/text.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "platform/web/widgets/grid_columns.h"

namespace {

constexpr const char* MarginFields[] = {"DocFerBorder", "DocAccBorder", "DocTermBorder"};
constexpr int TOVBorder::*Sides[] = {&TOVBorder::Left, &TOVBorder::Right, &TOVBorder::Top,
                                     &TOVBorder::Bottom};
constexpr int DocumentCount = 9;
constexpr int WeeksOfSamples = 6;

/// A line for each document.
QStringList Lines(const TDataSet& posturi, int group) {
    return posturi.FieldByName(MarginFields[group]).AsString().remove('\r').split('\n');
}

} // namespace

TDocumentsTab::TDocumentsTab(TUniMainModule& module)
    : TSettingsTab(module, "Ajustare documente", TWebLayout::Border, "tabAjustareDoc"),
      FPosturi(FdmTarkonC.uqPosturi()) {
    FGrid.SetRegion(TWebRegion::West);
    FGrid.SetWidth("46%");
    FGrid.SetResizable(true);
    FPages.SetFramed(true);
    FMargins.SetCaption("Margini");
    FTexts.SetCaption("Texte suplimentare");
    FPages.OnChange = [this] { ShowPost(); };
    BuildMargins();
    BuildTexts();
}

void TDocumentsTab::Open() {
    using TKind = TWebColumn::TKind;
    FGrid.SetColumns({{.FieldName = "Cod", .Width = 64},
                      {.FieldName = "Nume"},
                      {.FieldName = "NrDocFer", .Editable = true},
                      {.FieldName = "NrDocAcc", .Editable = true},
                      {.FieldName = "DocFerBorder", .Editable = true, .Kind = TKind::Lines},
                      {.FieldName = "DocAccBorder", .Editable = true, .Kind = TKind::Lines}});
    FPosturi.Locate("Cod", FdmTarkonC.NrPost());
    FGrid.SetDataSet(&FPosturi);
    TraduceColoaneGrid(FGrid);
    TraduceColoaneGrid(*FTextsGrid);
    FPosturi.AfterScroll = [this](TDataSet&) { ShowPost(); };
    ShowPost();
}

void TDocumentsTab::Save() {
    SalveazaInregistrare(FPosturi);
}

void TDocumentsTab::Leave() {
    FPosturi.AfterScroll = {};
    FGrid.SetDataSet(nullptr);
}

void TDocumentsTab::ShowPost() {
    if (FPages.ActiveIndex() == 0)
        ShowMargins();
    else
        LoadTexts();
}

// Margins

void TDocumentsTab::BuildMargins() {
    FMargins.SetPadded(true);
    FMargins.SetScrollable(true);
    auto& groups = FMargins.Add<TWebPanel>(TWebLayout::Row);
    const char* captions[] = {"Ferestre", "Accesorii", "Termopane"};
    for (int i = 0; i < 3; i++) {
        auto& button = groups.Add<TWebButton>("", captions[i]);
        button.SetGroup("group");
        button.SetDown(i == 0);
        button.OnClick = [this, i] {
            FGroup = i;
            ShowMargins();
        };
    }
    auto& documents = FMargins.Add<TWebPanel>(TWebLayout::Row);
    for (int number = 1; number <= DocumentCount; number++) {
        auto& button = documents.Add<TWebButton>("", QString::number(number));
        button.SetGroup("document");
        button.SetDown(number == 1);
        button.OnClick = [this, number] {
            FNrDoc = number;
            ShowMargins();
        };
    }
    auto& edits = FMargins.Add<TWebPanel>(TWebLayout::Row);
    for (const char* caption : {"Stânga", "Dreapta", "Sus", "Jos"}) {
        auto& edit = edits.Add<TWebEdit>("", caption);
        edit.SetWidth("84");
        edit.SetKind(TWebEdit::TKind::Number);
        FEdits.push_back(&edit);
    }
    auto& apply = edits.Add<TWebButton>("btnAplica", "Aplică");
    apply.SetPrimary(true);
    apply.OnClick = [this] { ApplyMargins(); };
    FSample =
        &FMargins.Add<TPreparedImage>(FModule.Pictures, "UniImageDoc", TWebImage::TFit::Width);
    FSample->SetIcon("document");
}

void TDocumentsTab::ShowMargins() {
    FShownMargins =
        TOVBorder(FPosturi.IsEmpty() ? QString() : Lines(FPosturi, FGroup).value(FNrDoc - 1));
    for (size_t i = 0; i < FEdits.size(); i++)
        FEdits[i]->SetValue(QString::number(FShownMargins.*Sides[i]));
    FSample->ShowPicture(FindSample(), FShownMargins);
}

/// Writes those that were changed here. Another administrator may have changed others meanwhile.
void TDocumentsTab::ApplyMargins() {
    TOVBorder typed;
    for (size_t i = 0; i < FEdits.size(); i++) {
        const TWebEdit& edit = *FEdits[i];
        bool isNumber = false;
        typed.*Sides[i] = edit.Value().trimmed().toInt(&isNumber);
        if (!isNumber)
            throw EConvertError(edit.Label() + ": " + FModule.TS().rsNuEsteUnNumar + " (" +
                                edit.Value() + ')');
    }
    if (FPosturi.IsEmpty())
        return;
    FPosturi.RefreshRecord();
    QStringList lines = Lines(FPosturi, FGroup);
    while (lines.size() < FNrDoc)
        lines += QString();
    TOVBorder margins(lines[FNrDoc - 1]);
    for (const auto side : Sides)
        if (typed.*side != FShownMargins.*side)
            margins.*side = typed.*side;
    lines[FNrDoc - 1] = margins.AsString();
    for (QString& line : lines)
        line = line.trimmed();
    if (lines.first().isEmpty()) // or the others would move up, to other documents
        lines.first() = "0 0 0 0";
    PuneInEditare(FPosturi);
    FPosturi.FieldByName(MarginFields[FGroup]).SetValue(lines.join("\r\n").trimmed());
    SalveazaInregistrare(FPosturi);
    ShowMargins();
}

/// Such a document of the last weeks.
QByteArray TDocumentsTab::FindSample() {
    TOVConnection& connection = FdmTarkonC.OVConn();
    const QString column = "Doc" + QString::number(FNrDoc);
    const QDate today = QDate::currentDate();
    for (int week = 0; week < WeeksOfSamples; week++) {
        const QDate date = today.addDays(-7 * week);
        const QString table = FGroup == 0   ? FdmTarkonC.NumeTabelFerestre2(date)
                              : FGroup == 1 ? FdmTarkonC.NumeTabelAccesorii2(date)
                                            : FdmTarkonC.NumeTabelTermopane(date);
        if (!connection.TableExists_Tarkon(table))
            continue;
        const QString sql =
            "SELECT " + column + " FROM " + table + " WHERE " + column + " IS NOT NULL";
        const QByteArray document = connection.ucDL()
                                        .QueryValue(PrimeleRanduriSQL(sql, 1, connection.Dialect()))
                                        .toByteArray();
        if (!document.isEmpty())
            return document;
    }
    return {};
}

// Texts printed on documents

void TDocumentsTab::BuildTexts() {
    FTexts.SetPadded(true);
    cdsTexteSup.FieldDefs() = {{"NrDoc", TFieldKind::Int32},
                               {"Variabila", TFieldKind::WideString, 30},
                               {"X", TFieldKind::Int32},
                               {"Y", TFieldKind::Int32},
                               {"FontSize", TFieldKind::Int32}};
    cdsTexteSup.SetLogChanges(false);
    cdsTexteSup.CreateDataSet();
    cdsTexteSup.SetIndexFieldNames("NrDoc;Variabila;X");
    auto& title = FTexts.Add<TWebLabel>("Texte suplimentare pentru listarea la imprimantă");
    title.SetRegion(TWebRegion::North);
    auto& strip = FTexts.Add<TWebPanel>(TWebLayout::Row);
    strip.SetRegion(TWebRegion::South);
    auto& navigator = strip.Add<TWebNavigator>("dbnTexteSup");
    navigator.SetDataSet(&cdsTexteSup);
    navigator.SetPostButtons(false);
    navigator.SetGrow(true);
    auto& save = strip.Add<TWebButton>("btnSaveCdsTexteSup", "Salvează");
    save.SetPrimary(true);
    save.OnClick = [this] { SaveTexts(); };
    FTextsGrid = &FTexts.Add<TWebGrid>("dbgTexteSup");
    FTextsGrid->SetColumns({{.FieldName = "NrDoc", .Editable = true},
                            {.FieldName = "Variabila",
                             .Editable = true,
                             .Kind = TWebColumn::TKind::Choice,
                             .Choices = {"date", "time"}},
                            {.FieldName = "X", .Editable = true},
                            {.FieldName = "Y", .Editable = true},
                            {.FieldName = "FontSize", .Editable = true}});
    FTextsGrid->SetDataSet(&cdsTexteSup);
    navigator.OnInsert = [this] { FTextsGrid->EditRow(); };
}

void TDocumentsTab::LoadTexts() {
    cdsTexteSup.Cancel();
    if (!FPosturi.IsEmpty())
        IncarcaCDSDinStreamCompatibil(cdsTexteSup, FPosturi.FieldByName("cdsTexteSup").AsBytes());
}

void TDocumentsTab::SaveTexts() {
    SalveazaInregistrare(cdsTexteSup);
    if (FPosturi.IsEmpty())
        return;
    const QByteArray before = FPosturi.FieldByName("cdsTexteSup").AsBytes();
    FPosturi.RefreshRecord();
    if (FPosturi.FieldByName("cdsTexteSup").AsBytes() != before) {
        LoadTexts();
        throw EDoNotSendException(FModule.Translate(
            "Altcineva a schimbat textele între timp. Faceți din nou modificările."));
    }
    PuneInEditare(FPosturi);
    FPosturi.FieldByName("cdsTexteSup").SetValue(cdsTexteSup.SaveToBytes());
    SalveazaInregistrare(FPosturi);
    Session().Notify(FModule.TS().rsTextulAFostSalvat);
}
