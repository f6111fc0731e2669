// Prepares a grouped list of 10,000 rows and one of ten times as many, beside a plain loop that
// makes the same texts.

#include "platform/data/client_dataset.h"
#include "platform/report/output/paged_output.h"
#include "platform/report/report.h"

#include <QElapsedTimer>
#include <QGuiApplication>

#include <cstdio>

namespace {

// Measures how long a report takes to prepare against a loop that only formats the texts. For each
// of two sizes, Fill builds a dataset in memory, the loop walks it once, and a report loaded from
// this template walks it again through the OnDataSet hook. The template calls for a script event
// on the rows, groups kept together, stretched lines, a sum per group and a total page count. The
// second size is measured by its ratio to the first, so the short list has to run first.
constexpr char CutList[] = R"xml(<TfrxReport ScriptText.Text="
    procedure Stripe(Sender: TfrxComponent);
    begin
      if <Line#> mod 2 = 0 then Code.Color := clSilver else Code.Color := clWhite
    end;
    begin end.">
  <TfrxReportPage Name="Page" LeftMargin="10" RightMargin="10" TopMargin="10" BottomMargin="10">
    <TfrxPageHeader Top="0" Height="30"><TfrxMemoView Width="300" Height="20" Text="Cut list"/></TfrxPageHeader>
    <TfrxGroupHeader Top="40" Height="20" Condition='Pieces."Job"' KeepTogether="True">
      <TfrxMemoView Width="300" Height="20" Text='Job [Pieces."Job"]'/>
    </TfrxGroupHeader>
    <TfrxMasterData Name="Row" Top="80" Height="18" DataSetName="Pieces" Stretched="True" OnBeforePrint="Stripe">
      <TfrxMemoView Width="50" Height="18" Text="[Line#]"/>
      <TfrxMemoView Name="Code" Left="50" Width="90" Height="18" Text='[Pieces."Code"]'/>
      <TfrxMemoView Left="140" Width="250" Height="18" StretchMode="smActualHeight" Text='[Pieces."Name"]'/>
      <TfrxMemoView Left="390" Width="80" Height="18" HAlign="haRight" Text='[Pieces."Length" #n%2.1n]'/>
      <TfrxMemoView Left="470" Width="80" Height="18" Frame.Typ="15" StretchMode="smMaxHeight" Text='[Pieces."Job"]'/>
      <TfrxMemoView Left="550" Width="100" Height="18" Text='[<Pieces."Length"> * 2 / 1000 #n0.00] m'/>
    </TfrxMasterData>
    <TfrxGroupFooter Top="120" Height="20">
      <TfrxMemoView Width="300" Height="20" Text='[SUM(<Pieces."Length">, Row)]'/>
    </TfrxGroupFooter>
    <TfrxPageFooter Top="160" Height="20"><TfrxMemoView Width="300" Height="20" Text="[Page#] / [TotalPages#]"/></TfrxPageFooter>
  </TfrxReportPage>
</TfrxReport>)xml";

void Fill(TClientDataSet& pieces, int count) {
    // The definitions must be there before CreateDataSet, and their order gives the numbers that
    // Field takes.
    pieces.FieldDefs() = {{"Job", TFieldKind::Int32},
                          {"Code", TFieldKind::WideString, 20},
                          {"Name", TFieldKind::WideString, 200},
                          {"Length", TFieldKind::Float}};
    pieces.CreateDataSet();
    for (int row = 0; row < count; ++row) {
        pieces.Append();
        // Twelve neighbouring rows share a job, so 10,000 rows make 834 groups, the last one with
        // 4 rows. Groups are found by comparing neighbours, so equal jobs have to stand together.
        pieces.Field(0).SetValue(row / 12);
        pieces.Field(1).SetValue("B70-" + QString::number(row % 97));
        // One to three copies of 33 characters: at most 99, well within the field's 200.
        pieces.Field(2).SetValue(
            QString("Frame profile, white, with steel ").repeated(1 + row % 3));
        // Runs from 400.5 to 2099.5 and starts over at row 1700.
        pieces.Field(3).SetValue(400 + row % 1700 + 0.5);
        pieces.Post();
    }
}

double Milliseconds(const std::function<void()>& work) {
    QElapsedTimer timer;
    timer.start();
    work();
    return double(timer.nsecsElapsed()) / 1e6;
}

} // namespace

int main(int argc, char** argv) {
    // Qt chooses its platform plugin while the application object is made, so this must be set
    // before it; then no display is needed.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    TScriptRuntime runtime;
    double first = 0;
    for (const int count : {10'000, 100'000}) {
        // Declared before the report and so destroyed after it, since the hook hands out its
        // address.
        TClientDataSet pieces;
        Fill(pieces, count);
        QStringList texts;
        const double bare = Milliseconds([&] {
            // This leaves the dataset at its end; preparing the report goes back to the first row
            // by itself.
            for (pieces.First(); !pieces.Eof(); pieces.Next()) {
                const double length = pieces.Field(3).AsFloat();
                texts << QString::number(pieces.RecNo()) << pieces.Field(1).AsString()
                      << pieces.Field(2).AsString() << QString::number(length, 'f', 1)
                      << pieces.Field(0).AsString()
                      << QString::number(length * 2 / 1000, 'f', 2) + " m";
            }
        });
        TReport report(runtime);
        report.Host.OnDataSet = [&](const QString&) { return &pieces; };
        report.Load(CutList);
        const double prepared = Milliseconds([&] { report.Prepare(); });
        std::printf("%d rows, %zu pages: %.0f ms, %.0f times the plain loop", count,
                    report.Pages().size(), prepared, prepared / bare);
        // 0 means that there is no earlier round. After 500 ms for the short list, 6000 ms for the
        // long one prints 12.0, where growth in step with the rows gives 10.0.
        if (first == 0)
            std::printf(" (mark: 1000 ms); as PDF %.0f ms\n",
                        Milliseconds([&] { ExportPdf(report.Pages()); }));
        else
            std::printf(", %.1f times the short list (mark: 10)\n", prepared / first);
        first = prepared;
    }
}
