/*
 * Writes a cutting plan in three forms: zipped XML for another program to read, a PDF that draws
 * each bar to scale, and a PDF table of totals. The XML follows the nesting of the data, with
 * AddList calling AddProfile, AddBar and AddPiece one inside the other. Both PDFs are drawn
 * through TReport, which hands out vertical space with Take and begins a new page when the space
 * runs out. Finish closes the file and gives its bytes.
 */
#include "samples/content/bar_plans.h"

#include "foundation/drawing/canvas.h"
#include "foundation/files/zip.h"
#include "foundation/xml/xml_document.h"

#include <QBuffer>
#include <QPageSize>
#include <QPainter>
#include <QPdfWriter>

namespace sample {

namespace {

// The plan as XML. What a reader doesn't find it takes as 0 or empty.

void SetNumber(TOVXMLNode* node, const QString& name, double number) {
    // Flags and whole numbers pass through double as well, so true is written as 1.
    node->SetAttribute(name, QString::number(number));
}

void AddPiece(TOVXMLNode* node, const TBarPiece& piece) {
    SetNumber(node, "LungTaiere", piece.Piece.Length);
    SetNumber(node, "Unghi1", piece.Piece.LeftAngle);
    SetNumber(node, "Unghi2", piece.Piece.RightAngle);
    SetNumber(node, "NrRama", piece.Piece.NrRama);
    SetNumber(node, "IDUnicProfil", piece.Piece.IDUnicProfil);
    SetNumber(node, "CodUnicElement", piece.Code);
    SetNumber(node, "PozFerUsa", piece.NrFer);
    // The piece points to its order, which must be there and outlive the call.
    SetNumber(node, "CodUnicOferta", piece.Order->CodUnicOferta);
    SetNumber(node, "CodUnicComanda", piece.Order->CodUnicComanda);
    SetNumber(node, "CodCicluProd", piece.Order->CodCicluProd);
    node->SetAttribute("IDUnicOferta", piece.Order->IDUnicOferta);
    node->SetAttribute("CodInternComanda", piece.Order->InternalCode());
    node->SetAttribute("PozProfil", piece.Piece.Position);
}

/// A node that holds a list: "Opti" with "Opti_0", "Opti_1" ...
template <class TList, class TAction>
void AddList(TOVXMLNode* parent, const QString& name, const QString& itemName, const TList& list,
             const TAction& addItem) {
    TOVXMLNode* node = parent->AddChild(name);
    // Length is written for an empty list too, so the node is there with a count of 0.
    SetNumber(node, "Length", double(list.size()));
    for (size_t i = 0; i < list.size(); ++i)
        addItem(node->AddChild(itemName + QString::number(i)), list[i]);
}

void AddBar(TOVXMLNode* node, const TBar& bar) {
    SetNumber(node, "Lung", bar.Length);
    // A bar without an incoming remnant is a new one and gives 1; a bar cut from a remnant gives 0
    // and names it in IDRestIntrat.
    SetNumber(node, "Bara", bar.IDRestIntrat == 0);
    SetNumber(node, "LungRamas", bar.Left);
    SetNumber(node, "swCeARamasEsteRest", bar.IDRestRezultat > 0);
    SetNumber(node, "SertarRestIntrat", bar.SertarRestIntrat);
    SetNumber(node, "IDRestIntrat", bar.IDRestIntrat);
    SetNumber(node, "IDRestRezultat", bar.IDRestRezultat);
    AddList(node, "Debitare", "Debitare_", bar.Pieces, AddPiece);
}

void AddProfile(TOVXMLNode* node, const TBarList& list) {
    // The kind holds an index into ProfileColours, which must be in its range.
    const TProfileColour& colour = ProfileColours()[list.Kind.Colour];
    node->SetAttribute("Serie", list.Kind.SerieProfile);
    node->SetAttribute("Cod", list.Kind.Cod);
    node->SetAttribute("Denumire", list.Kind.Denumire);
    node->SetAttribute("Culoare", colour.CulBaza);
    node->SetAttribute("CuloareAplInt", colour.CulAplInt);
    node->SetAttribute("CuloareAplExt", colour.CulAplExt);
    SetNumber(node, "NrStoc", 1);
    SetNumber(node, "LungBaraMax", WholeBar);
    node->AddChild("Setari")->SetAttribute("GrupaSertarRest", list.Kind.GrupaSertar);
    AddList(node, "Opti", "Opti_", list.Bars, AddBar);
}

// Reports

constexpr int Left = 40, Right = 1080, Top = 40, Bottom = 740;

/// Pages of a PDF file, written from top to bottom.
class TReport {
public:
    TReport(const TOptimisation& optimisation, const QString& title)
        : FWriter(&FFile), FTitle(QString("%1 - ciclul %2, fișier CNC %3")
                                      .arg(title)
                                      .arg(optimisation.Cycle.CodCicluProd)
                                      .arg(optimisation.Cycle.NrFisierCNC)) {
        FFile.open(QIODevice::WriteOnly);
        // The page is set up before the painter begins, because the first page starts there with
        // the size and resolution of that moment. Without margins, the origin is the corner of the
        // paper.
        FWriter.setPageSize(QPageSize(QPageSize::A4));
        FWriter.setPageOrientation(QPageLayout::Landscape);
        FWriter.setPageMargins({});
        FWriter.setResolution(96);
        FPainter.begin(&FWriter);
        // Made here and not in the initialiser list, so that the canvas gets a painter that has
        // already begun.
        FCanvas.emplace(FPainter);
        StartPage();
    }

    TVCLCanvasEml& Canvas() { return *FCanvas; }

    /// The upper edge of the next lines; a new page when they don't fit.
    int Take(int height) {
        // A fresh page starts at 76, so it takes 19 bars of 34, which end at 722; a twentieth
        // would reach 756 and goes to the next page. The test is made once, so a height must not
        // exceed the 664 of one page.
        if (FY + height > Bottom) {
            FWriter.newPage();
            StartPage();
        }
        return std::exchange(FY, FY + height);
    }

    // Sets the whole font each time, so no call depends on the one before. It leaves RAREziva
    // clear, so whoever fills a shape afterwards must set it again.
    void Text(int x, int y, const QString& text, int size = 9, bool bold = false) {
        FCanvas->DAROzer.SetSize(size);
        FCanvas->DAROzer.SetStyle(bold ? fsBold : TFontStyles());
        FCanvas->RAREziva.SetStyle(bsClear);
        FCanvas->TextOut(x, y, text);
    }

    QByteArray Finish() {
        // The end of a PDF is written when the painter ends, so the bytes are complete only after
        // this. Nothing can be drawn later.
        FPainter.end();
        return FFile.data();
    }

private:
    void StartPage() {
        Text(Left, Top, FTitle, 14, true);
        Text(Right - 60, Top + 4, QString("Pagina %1").arg(++FPage));
        FY = Top + 36;
    }

    // The order matters: the writer needs the buffer and the canvas the painter, and they are
    // destroyed in reverse, each before what it uses.
    QBuffer FFile;
    QPdfWriter FWriter;
    QPainter FPainter;
    std::optional<TVCLCanvasEml> FCanvas;
    const QString FTitle;
    int FY = 0, FPage = 0;
};

QString NameOf(const TBarKind& kind) {
    // One call with all three texts, so that a % in a name isn't taken for a place to fill.
    return QString("%1  %2, %3").arg(kind.Cod, kind.Denumire, ProfileColours()[kind.Colour].Name);
}

/// The bar to scale, with the length of each piece and the window that it is for.
void DrawBar(TReport& report, int number, const TBar& bar) {
    // Taken before anything is drawn, so a bar is never split between pages. Its box is 26 high,
    // which leaves 8 to the next.
    const int y = report.Take(34);
    constexpr int barLeft = Left + 90, height = 26;
    // A whole bar fills the 950 dots from 130 to 1080, and a shorter one ends earlier at the same
    // scale.
    const double scale = double(Right - barLeft) / WholeBar;
    TVCLCanvasEml& canvas = report.Canvas();
    report.Text(Left, y + 6,
                bar.IDRestIntrat ? QString("%1. rest %2").arg(number).arg(bar.IDRestIntrat)
                                 : QString("%1. bară").arg(number));
    // Kept as a real number, and rounded just for drawing, so that errors don't add up along the
    // bar.
    double x = barLeft;
    canvas.RARAze.SetColor(QColor(60, 60, 60));
    for (const TBarPiece& piece : bar.Pieces) {
        const double width = piece.Piece.Length * scale;
        // Set for every piece, because the labels of the piece before have changed RAREziva.
        canvas.RAREziva.SetColor(QColor(226, 236, 244));
        canvas.Rectangle(int(x), y, int(x + width) + 1, y + height);
        // Narrower pieces have no room for the texts and stay without them.
        if (width > 45) {
            report.Text(int(x) + 3, y, QString::number(piece.Piece.Length, 'f', 1), 8, true);
            report.Text(int(x) + 3, y + 12,
                        QString("%1 F%2").arg(piece.Order->CodUnicOferta).arg(piece.NrFer), 6);
        }
        // The gap of 5 is in the units of the lengths, not in dots, so it is scaled too.
        x += width + 5 * scale;
    }
    // What is left is green when it is kept as a remnant and grey when it isn't. It runs from the
    // last piece to the end given by the bar's own length.
    canvas.RAREziva.SetColor(bar.IDRestRezultat ? QColor(190, 225, 180) : QColor(215, 215, 215));
    canvas.Rectangle(int(x), y + 6, barLeft + int(bar.Length * scale), y + height - 6);
    if (bar.IDRestRezultat)
        report.Text(int(x) + 3, y + 6,
                    QString("R%1: %2").arg(bar.IDRestRezultat).arg(int(bar.Left)), 8);
}

} // namespace

QByteArray ZippedPlan(const TOptimisation& optimisation) {
    TOVXMLDocument document;
    TOVXMLNode* root = document.AddChild("Optimizare");
    root->SetAttribute("Ver", "17.0.0");
    SetNumber(root, "VerInt", 9);
    AddList(root, "ListaProfile", "Profil_", optimisation.Profiles, AddProfile);
    return ArhiveazaStreamZip(document.SaveToStream(false), "Opti.xml");
}

QByteArray BarReport(const TOptimisation& optimisation) {
    TReport report(optimisation, "Plan de debitare");
    for (const TBarList& list : optimisation.Profiles) {
        // Take comes first, as an argument, so a page that it begins is there before the name is
        // drawn.
        report.Text(Left, report.Take(24) + 4, NameOf(list.Kind), 11, true);
        // Bars are numbered from 1 again for each profile.
        int number = 0;
        for (const TBar& bar : list.Bars)
            DrawBar(report, ++number, bar);
    }
    return report.Finish();
}

QByteArray TotalsReport(const TOptimisation& optimisation) {
    TReport report(optimisation, "Necesar de profile");
    // The left edges of the columns; a line may have no more texts than there are edges.
    const int columns[] = {Left, 520, 620, 740, 880};
    const auto line = [&](const QStringList& texts, bool bold) {
        // Taken once for the line, so that its texts share one height and one page.
        const int y = report.Take(20);
        for (int i = 0; i < texts.size(); ++i)
            report.Text(columns[i], y, texts[i], 10, bold);
    };
    // Written once, so pages that follow have the title but not these headings.
    line({"Profil", "Bare", "Bucăți", "Resturi păstrate", "Pierdere"}, true);
    for (const TBarList& list : optimisation.Profiles) {
        const TBarTotals totals = list.Totals();
        line({NameOf(list.Kind), QString::number(totals.Bars), QString::number(totals.Pieces),
              QString::number(totals.RemnantsOut),
              QString::number(totals.LossPercent, 'f', 1) + " %"},
             false);
    }
    return report.Finish();
}

} // namespace sample
