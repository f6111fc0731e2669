#pragma once

#include "platform/report/template/look.h"

#include <QImage>
#include <QStringList>

#include <optional>
#include <vector>

class QPainter;

// Texts are broken into lines in report units, from the widths of their letters alone, so that a
// line ends at the same word on every device.

enum class THAlign { Left, Right, Center, Block };
QStringList HAlignNames();
/// How much of the free room lies before something so aligned.
double AlignedPart(THAlign align);

struct TTextStyle {
    QString Family = QStringLiteral("Arial");
    double Em = 13;
    int Style = 0; ///< as of TReportFont
    QColor Color = Qt::black;
    QColor Background = {};
    int Level = 0; ///< 1 raised, −1 lowered

    static TTextStyle Of(const TReportFont& font);
    double ShownEm() const { return Level == 0 ? Em : Em * 0.66; }
    double Rise() const { return Level > 0 ? Em * 0.33 : Level * Em * 0.15; }
    bool operator==(const TTextStyle&) const = default;
};

/// Letters of one style, or one character that stands for a picture.
struct TTextRun {
    QString Text;
    TTextStyle Style;
    QImage Picture = {};
    QSizeF PictureSize = {};
};

struct TTabStop {
    double Place = 0;
    THAlign Align = THAlign::Left;
};

/// It has a run even when it is empty, for its height. "\n" begins a new line within it.
struct TParagraph {
    std::vector<TTextRun> Runs;
    THAlign Align = THAlign::Left;
    double LeftIndent = 0, RightIndent = 0, FirstIndent = 0;
    double SpaceBefore = 0, SpaceAfter = 0;
    double LineFactor = 1;
    std::vector<TTabStop> Tabs = {};

    QString Text() const;
};
using TParagraphs = std::vector<TParagraph>;

struct TLinePiece {
    TTextRun Run;
    double Left = 0, Width = 0;
};

struct TTextLine {
    std::vector<TLinePiece> Pieces;
    double Top = 0, Baseline = 0, Bottom = 0; ///< from the text's top
    QString Source; ///< with the blanks at which it was broken, or the "\n" that ends it

    double Width() const;
};
using TTextLines = std::vector<TTextLine>;

struct TTextLayoutOptions {
    double Width = 0;
    bool Wraps = true;
    /// Lines stand an em and so much apart; without it, as far as their fonts say.
    std::optional<double> LineSpacing = {};
    double Slack = 0.01; ///< by which a line may be too long
};

TTextLines LayOutText(const TParagraphs& paragraphs, const TTextLayoutOptions& options);
void DrawTextLine(QPainter& painter, const TTextLine& line, const QPointF& textCorner);
/// The font of this machine that stands in for one of that name.
QString InstalledFamily(const QString& family);
