// The interpreter against Python 3 on the same loops. Both print their sums, which must agree.
// With two files, a script and a Python program, it compares those instead.

#include "platform/base/files.h"
#include "platform/script/library.h"

#include <QElapsedTimer>
#include <QProcess>

#include <cstdio>

namespace {

const char* const PascalLoops = R"(
var
  Bars: array of Double;
  i, j, Cuts, Letters: Integer;
  Waste: Double;
  Codes: String;

function CutLength(Side: Double; Weld: Double = 3): Double;
begin
  Result := Side + 2 * Weld;
end;

function Ways(Steps: Integer): Integer;
begin
  if Steps < 2 then Result := 1 else Result := Ways(Steps - 1) + Ways(Steps - 2);
end;

begin
  SetLength(Bars, 1000);
  for j := 1 to 600 do
    for i := 0 to 999 do
    begin
      Bars[i] := Bars[i] + CutLength((i * 37 + j) mod 1900);
      if Bars[i] > 6000 then
      begin
        Waste := Waste + (Bars[i] - 6000) / 8;
        Bars[i] := 0;
        Inc(Cuts);
      end;
    end;
  for i := 1 to 300000 do
  begin
    Codes := Codes + 'T' + IntToStr(i mod 70) + ',';
    if Length(Codes) > 150 then
    begin
      Letters := Letters + Pos('9,', Codes);
      Codes := Copy(Codes, 140, 6);
    end;
  end;
  Print(Format('%d %.3f %d %d', [Cuts, Waste, Letters, Ways(26)]));
end.
)";

const char* const PythonLoops = R"(
def cut_length(side, weld=3.0):
    return side + 2 * weld

def ways(steps):
    return 1 if steps < 2 else ways(steps - 1) + ways(steps - 2)

def main():
    bars, cuts, letters, waste, codes = [0.0] * 1000, 0, 0, 0.0, ''
    for j in range(1, 601):
        for i in range(1000):
            bars[i] = bars[i] + cut_length((i * 37 + j) % 1900)
            if bars[i] > 6000:
                waste = waste + (bars[i] - 6000) / 8
                bars[i] = 0.0
                cuts += 1
    for i in range(1, 300001):
        codes = codes + 'T' + str(i % 70) + ','
        if len(codes) > 150:
            letters = letters + codes.find('9,') + 1
            codes = codes[139:145]
    print('%d %.3f %d %d' % (cuts, waste, letters, ways(26)))

main()
)";

struct TOutcome {
    double Milliseconds;
    QString Output;
};

TOutcome RunPascal(const QString& text) {
    QString output;
    auto library = std::make_shared<TScriptLibrary>();
    library->Add("procedure Print(S: String)", [&](const QString& line) { output += line + '\n'; });
    QElapsedTimer timer;
    timer.start();
    TScriptRuntime runtime;
    TScript script(library, runtime);
    script.Compile(text);
    script.Run();
    return {double(timer.nsecsElapsed()) / 1e6, output};
}

/// Timed from within, so that Python's start doesn't count.
TOutcome RunPython(const QString& text) {
    QProcess python;
    python.start("python3", {"-c", "import sys, time\nstart = time.perf_counter()\n" + text +
                                       "\nsys.stderr.write(str(time.perf_counter() - start))"});
    python.waitForFinished(-1);
    return {python.readAllStandardError().toDouble() * 1000,
            QString::fromUtf8(python.readAllStandardOutput())};
}

} // namespace

int main(int argc, char** argv) {
    const QString pascal = argc == 3 ? ReadWholeFile(argv[1]) : QByteArray(PascalLoops);
    const QString python = argc == 3 ? ReadWholeFile(argv[2]) : QByteArray(PythonLoops);
    double own = 1e18;
    double reference = 1e18;
    for (int i = 0; i < 5; ++i) {
        const TOutcome a = RunPascal(pascal);
        const TOutcome b = RunPython(python);
        if (a.Output != b.Output) {
            std::printf("The outputs differ:\n%s%s", qUtf8Printable(a.Output),
                        qUtf8Printable(b.Output));
            return 1;
        }
        own = std::min(own, a.Milliseconds);
        reference = std::min(reference, b.Milliseconds);
    }
    std::printf("script %.0f ms  Python %.0f ms  ratio %.2f (at most 2)\n", own, reference,
                own / reference);
}
