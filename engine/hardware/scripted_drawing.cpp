/*
 * Draws hardware from two levels of catalogue scripts. TSetScript runs the scripts of a set: Set
 * stores variables in the article drawer, and Draw finds an article's row, computes its place in
 * pixels and hands both to the drawer. TScriptedArticle then runs that article's own text, in
 * millimetres around its origin, and turns each point into a pixel by flipping, scaling, moving
 * and, for an opposite opening, mirroring it. The variables outlive a single script, so the order
 * of Set and Draw commands matters.
 */
#include "engine/hardware/scripted_drawing.h"

#include "engine/hardware/internal/commands.h"
#include "foundation/numbers/intervals.h"
#include "foundation/text/conversions.h"
#include "platform/data/dataset.h"

namespace {

// Pixels for one millimetre: 96 DPI at a scale of 0.1 give about 0.378.
double ZoomOf(const TScriptedSash& sash) {
    return sash.DPI / 25.4 * sash.Scara;
}

// Builds the names that an article's text may use, anew for each article, so that variables set in
// between take effect.
TNamedValues ScriptedArticleValues(const TScriptedSash& sash, const TScriptedPlace& place,
                                   const TPointD& ownSize, const TStringList& variables) {
    // A size of exactly -1 is replaced by the article's own, separately for width and height.
    const double width = place.FinalSize.X == -1 ? ownSize.X : place.FinalSize.X;
    const double height = place.FinalSize.Y == -1 ? ownSize.Y : place.FinalSize.Y;
    const std::tuple<const char*, const char*, double> builtIn[] = {
        {"OW", "OrigWidth", ownSize.X},      {"OH", "OrigHeight", ownSize.Y},
        {"FX", "FinalX", place.Final.X},     {"FY", "FinalY", place.Final.Y},
        {"FW", "FinalWidth", width},         {"FH", "FinalHeight", height},
        {"RW", "RabbetWidth", sash.LatFalt}, {"RH", "RabbetHeight", sash.InaltFalt}};
    TNamedValues values;
    for (const auto& [brief, name, value] : builtIn)
        values += {{brief, value}, {name, value}};

    // Variables are evaluated with the rebate's size alone. They can refer neither to the
    // article's values nor to one another.
    const TNamedValues rebate{{"RW", sash.LatFalt}, {"RH", sash.InaltFalt}};
    for (int i = 0; i < variables.Count(); ++i)
        if (!variables.Name(i).isEmpty())
            values.append(
                {variables.Name(i), ExpressionValue(variables.ValueFromIndex(i), rebate)});
    return values;
}

/// One article's text while it is drawn.
class TScriptedArticle {
public:
    // Place and sash are kept by reference and have to outlive the drawing, while the values are
    // owned.
    TScriptedArticle(const TScriptedSash& sash, const TScriptedPlace& place, TNamedValues values)
        : FSash(sash), FPlace(place), FSurface(sash.Suprafata), FValues(std::move(values)) {}

    void Draw(const QString& text) {
        using T = TScriptedArticle;
        // The number is the count of arguments that the method works with. The methods index their
        // arguments without checking, so the two have to change together.
        static constexpr TFunctie<T> commands[] = {
            {"MoveTo", 2, &T::MoveTo}, {"LineTo", 2, &T::LineTo},   {"Arc", 8, &T::Arc},
            {"Chord", 8, &T::Chord},   {"Ellipse", 4, &T::Ellipse}, {"Rectangle", 4, &T::Rectangle},
            {"Brush", 1, &T::Brush},   {"Pen", 1, &T::Pen},         {"TextOut", 3, &T::TextOut},
            {"Font", 4, &T::Font}};

        // The surface is shared by all articles, so pen and brush start afresh instead of keeping
        // what the last text chose.
        ResetPenAndBrush(FSurface);
        // A text that begins with LineTo draws from the article's origin.
        const QPoint origin = NearestPixel(FPlace.Dep);
        FSurface.MoveTo(origin.x(), origin.y());
        for (const QString& line : CommandLines(text))
            RunCommand<T>(*this, commands, line);
    }

private:
    // Takes two arguments from index on as a point, each of them an expression over the article's
    // names.
    TPointD Own(const QStringList& arguments, qsizetype index) const {
        return {ExpressionValue(arguments[index], FValues),
                ExpressionValue(arguments[index + 1], FValues)};
    }
    /// MoveTo and TextOut take a plain number for X.
    TPointD OwnWithPlainX(const QStringList& arguments) const {
        return {TextCuPunctInReal(arguments[0]), ExpressionValue(arguments[1], FValues)};
    }
    // The flip comes first, while the point is still relative to the article's origin; scaling and
    // moving follow. At 0.378 pixels per millimetre, an unflipped X of 100 lands 37.8 pixels right
    // of Dep.
    TPointD Placed(const TPointD& own) const {
        return FPlace.Dep + Flipped(own, FPlace.Flip).Zoom(ZoomOf(FSash), ZoomOf(FSash));
    }
    // Mirrors about the article's origin and not about the leaf, since DrawOnLeaf() has already
    // mirrored the origin itself. With Dep.X at 200, a point at 230 goes to 171, the added pixel
    // included. Rounding comes last.
    QPoint ForOpening(TPointD point) const {
        if (FSash.swDeschidereOpusaX)
            point.X = 2 * FPlace.Dep.X - point.X + 1;
        if (FSash.swDeschidereOpusaY)
            point.Y = 2 * FPlace.Dep.Y - point.Y + 1;
        return NearestPixel(point);
    }
    QPoint PixelOf(const TPointD& own) const { return ForOpening(Placed(own)); }

    void MoveTo(const QStringList& arguments) {
        const QPoint point = PixelOf(OwnWithPlainX(arguments));
        FSurface.MoveTo(point.x(), point.y());
    }

    void LineTo(const QStringList& arguments) {
        const QPoint point = PixelOf(Own(arguments, 0));
        FSurface.LineTo(point.x(), point.y());
    }

    // Arc and Chord share their arguments: two corners of the box, then the start and the end
    // point. The canvas method is passed in.
    void PartOfEllipse(const QStringList& arguments, decltype(&TVCLCanvasEml::Arc) draw) {
        const QPoint a = PixelOf(Own(arguments, 0));
        const QPoint b = PixelOf(Own(arguments, 2));
        // Flipping or mirroring can swap the corners, so the box is rebuilt from the smaller
        // coordinates and positive sizes.
        const QRect box(std::min(a.x(), b.x()), std::min(a.y(), b.y()), std::abs(b.x() - a.x()),
                        std::abs(b.y() - a.y()));
        QPoint start = PixelOf(Own(arguments, 4));
        QPoint end = PixelOf(Own(arguments, 6));
        // A flip that reverses the turning would otherwise yield the other part of the ellipse.
        if (ReversesTurning(FPlace.Flip))
            std::swap(start, end);
        (FSurface.*draw)(box, start, end, {});
    }
    void Arc(const QStringList& arguments) { PartOfEllipse(arguments, &TVCLCanvasEml::Arc); }
    void Chord(const QStringList& arguments) { PartOfEllipse(arguments, &TVCLCanvasEml::Chord); }

    void Ellipse(const QStringList& arguments) {
        const QPoint a = PixelOf(Own(arguments, 0));
        const QPoint b = PixelOf(Own(arguments, 2));
        FSurface.Ellipse(a.x(), a.y(), b.x(), b.y());
    }

    void Rectangle(const QStringList& arguments) {
        // The covering corners are found on the placed rectangle, before it is mirrored for the
        // opening.
        const auto [from, to] =
            CoveringCorners(Placed(Own(arguments, 0)), Placed(Own(arguments, 2)));
        const QPoint a = ForOpening(from);
        const QPoint b = ForOpening(to);
        FSurface.Rectangle(a.x(), a.y(), b.x(), b.y());
    }

    void TextOut(const QStringList& arguments) {
        const QPoint point = PixelOf(OwnWithPlainX(arguments));
        FSurface.TextOut(point.x(), point.y(), arguments[2]);
    }

    void Brush(const QStringList& arguments) {
        // What isn't the name of a colour is taken as a style, so one command serves both.
        if (const auto colour = BasicColour(arguments[0]))
            FSurface.RAREziva.SetColor(*colour);
        else
            SetBrushStyle(FSurface, arguments[0]);
    }

    void Pen(const QStringList& arguments) {
        // An unknown colour leaves the pen as it was.
        if (const auto colour = BasicColour(arguments[0]))
            FSurface.RARAze.SetColor(*colour);
    }

    void Font(const QStringList& arguments) {
        SetFontFace(FSurface, arguments);
        // The colour is the third argument; if it is unknown, the face still changes and the
        // colour stays.
        if (const auto colour = BasicColour(arguments[2]))
            FSurface.DAROzer.SetColor(*colour);
    }

    const TScriptedSash& FSash;
    const TScriptedPlace& FPlace;
    TVCLCanvasEml& FSurface;
    const TNamedValues FValues;
};

// The names for the arguments of Draw and Draw2. Variables are not among them.
TNamedValues ScriptedSetValues(const TScriptedSash& sash) {
    return {{"RW", sash.LatFalt},           {"RH", sash.InaltFalt},
            {"RW2", sash.LatFalt2},         {"DHW", sash.DHW},
            {"RabbetWidth", sash.LatFalt},  {"RabbetHeight", sash.InaltFalt},
            {"RabbetWidth2", sash.LatFalt2}};
}

/// The scripts of one sash while they run.
class TSetScript {
public:
    // The values are computed once for the sash, so a Set command doesn't change what later Draw
    // arguments evaluate to; it acts on the articles' texts.
    TSetScript(const TScriptedSash& sash, TDesenArtFeronerie& drawer, TDataSet& articles)
        : FSash(sash), FDrawer(drawer), FArticles(articles), FValues(ScriptedSetValues(sash)) {}

    void Run(const QString& script) {
        static constexpr TFunctie<TSetScript> commands[] = {{"Draw", 6, &TSetScript::Draw},
                                                            {"Draw2", 6, &TSetScript::Draw2},
                                                            {"Set", 2, &TSetScript::Set}};
        for (const QString& line : CommandLines(script))
            RunCommand<TSetScript>(*this, commands, line);
    }

    bool DidSomething() const { return FDidSomething; }

private:
    void Draw(const QStringList& arguments) { DrawOnLeaf(arguments, FSash.Dep.X, FSash.LatFalt); }

    // Without a second leaf the command does nothing and doesn't count as carried out.
    void Draw2(const QStringList& arguments) {
        if (FSash.DepX2)
            DrawOnLeaf(arguments, *FSash.DepX2, FSash.LatFalt2);
    }

    // The expression is stored as text and evaluated when an article is drawn.
    void Set(const QStringList& arguments) {
        FDidSomething = true;
        FDrawer.Variabile.SetValue(arguments[0], arguments[1]);
    }

    void DrawOnLeaf(const QStringList& arguments, double left, double width) {
        // Set before the lookup, so a Draw whose code is not in the table counts as well.
        FDidSomething = true;
        // Moves the table to the article's row, which the drawer reads further down.
        if (!FArticles.Locate("Cod_Mag", arguments[0]))
            return;
        const auto value = [&](int index) { return ExpressionValue(arguments[index], FValues); };
        TScriptedPlace place{.Final = {value(1), value(2)}, .FinalSize = {value(3), value(4)}};
        // For the opposite opening the origin is mirrored on the leaf: 100 on a width of 800
        // becomes 700. Final keeps the script's own numbers, so FX is still 100 in the article's
        // text.
        const TPointD onLeaf{FSash.swDeschidereOpusaX ? width - place.Final.X : place.Final.X,
                             FSash.swDeschidereOpusaY ? FSash.InaltFalt - place.Final.Y
                                                      : place.Final.Y};
        place.Dep = TPointD{left, FSash.Dep.Y} + onLeaf.Zoom(ZoomOf(FSash), ZoomOf(FSash));
        // The letters may come in any order and in either case.
        const QString flags = arguments[5].toUpper();
        place.Flip.setFlag(fltFlipX, flags.contains('O'));
        place.Flip.setFlag(fltFlipY, flags.contains('V'));
        place.Flip.setFlag(fltFlipDiagonal, flags.contains('D'));
        FDrawer.DeseneazaArticolFeronerie(FSash, place, FArticles);
    }

    const TScriptedSash& FSash;
    TDesenArtFeronerie& FDrawer;
    TDataSet& FArticles;
    const TNamedValues FValues;
    bool FDidSomething = false;
};

// Several rows may match; their scripts are returned in the order of the table.
QStringList ScriptsForSize(const TDataSet& table, int width, int height) {
    QStringList scripts;
    for (int i = 0; i < table.RowCount(); ++i) {
        const TRowView row = table.RowAt(i);
        const auto limit = [&](const char* name) {
            return row.AsFloat(table.FieldByName(name).Index());
        };
        if (ValoriInIntervale(width, limit("MinX"), limit("MaxX"), height, limit("MinY"),
                              limit("MaxY")))
            scripts.append(row.AsString(table.FieldByName("Desen").Index()));
    }
    return scripts;
}

} // namespace

void TDesenArtFeronerie::DeseneazaArticolFeronerie(const TScriptedSash& sash,
                                                   const TScriptedPlace& place,
                                                   const TDataSet& cdsDesenArt) const {
    // Size and text come from the row that the table stands on, so the caller has to locate it
    // first.
    const TPointD ownSize{cdsDesenArt.FieldByName("Latime").AsFloat(),
                          cdsDesenArt.FieldByName("Inaltime").AsFloat()};
    TScriptedArticle(sash, place, ScriptedArticleValues(sash, place, ownSize, Variabile))
        .Draw(cdsDesenArt.FieldByName("Desen").AsString());
}

bool TDesenSetFeronerie::DeseneazaSetFeronerie(const TScriptedSash& sash,
                                               const TDataSet& cdsDesenSetFer,
                                               TDataSet& cdsDesenArt,
                                               const QString& doarArticolulCurent) {
    // Leaves no pen or brush of earlier drawing on the surface before the first script.
    ResetPenAndBrush(sash.Suprafata);
    TSetScript script(sash, FDesenArtFer, cdsDesenArt);
    // A script that is passed in runs whatever the sash's size, and the table of sets isn't read.
    // Otherwise the first leaf's size selects the rows.
    for (const QString& text : doarArticolulCurent.isEmpty()
                                   ? ScriptsForSize(cdsDesenSetFer, sash.LatFalt, sash.InaltFalt)
                                   : QStringList{doarArticolulCurent})
        script.Run(text);
    return script.DidSomething();
}
