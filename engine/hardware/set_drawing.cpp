/*
 * Draws the articles of a finished layout for one view and collects their locking points. Each
 * article is first checked against the face that the view shows, then moved apart if an explosion
 * is asked for, and drawn if it has a drawing of the view's kind. Its locking points are answered
 * whether or not anything was drawn for them.
 */
#include "engine/hardware/set_drawing.h"

#include "platform/data/dataset.h"

namespace {

/// "I" and "E" name a face of the window; "IE" is the face that the sash opens to, "EI" the other.
bool IsSeen(const QString& intExt, const THardwareView& view, bool opensInward) {
    // Seen from inside, a sash that opens inward shows "I", "IE" and rows without a face, but not
    // "E" or "EI".
    const bool showsBothFaces = view.TipDesen == 2 || view.TipDesen == 3;
    return showsBothFaces || intExt.isEmpty() || intExt == (view.FromInside ? "I" : "E") ||
           intExt == (view.FromInside == opensInward ? "IE" : "EI");
}

/// Away from the sash by the whole factor, and along its side by half of it.
TPointD Exploded(const TLaidArticle& article, const THardwareExplosion& explosion) {
    // For 200 on a sash of 1000 by 2000, a top article 500 right of and 1000 above the centre
    // moves by 50 and 100. Empty sizes return early, as they are divided by.
    const TPointD& point = article.Drawing.PosP;
    const TPointD& size = explosion.SashSize;
    if (explosion.LungExplozie <= 0 || article.Side == ppNu || size.X <= 0 || size.Y <= 0)
        return point;
    const bool across = article.Side == ppSus || article.Side == ppJos;
    return point + (point - explosion.CentruGreutate)
                       .Zoom(explosion.LungExplozie / size.X / (across ? 2 : 1),
                             explosion.LungExplozie / size.Y / (across ? 1 : 2));
}

// The drawing is a copy, so what is replaced here doesn't reach the article's next locking point.
void DrawBlocker(const THardwareView& view, TParamDesenArtFeronerieDinSet drawing,
                 const TBlocator& blocker, TDataSet& details) {
    if (!details.Active() || !details.Locate("Cod", blocker.Cod) ||
        details.FieldByName("TipDesen" + QString::number(view.TipDesen)).AsString().isEmpty())
        return;
    drawing.sDesen = details.FieldByName("Desen").AsString();
    drawing.PosP = blocker.P;
    drawing.Flip = blocker.Flip;
    drawing.End1 = blocker.End;
    // These belong to the article as a whole and mustn't carry over to a single point.
    drawing.End2.ULat = drawing.WS1 = drawing.WS2 = 0;
    DeseneazaArticolFeronerie(view, drawing);
}

} // namespace

TArrayOfTBlocator DeseneazaSetFeronerie(const THardwareView& view, const THardwareLayout& layout,
                                        const THardwareDrawingOptions& options) {
    TArrayOfTBlocator outBlocList;
    // The kind minus one is used as an index below.
    if (view.TipDesen < 1 || view.TipDesen > 4)
        return outBlocList;
    for (const TLaidArticle& article : layout.Articles) {
        if (!IsSeen(article.IntExt, view, options.OpensInward))
            continue;
        TParamDesenArtFeronerieDinSet drawing = article.Drawing;
        drawing.PosP = Exploded(article, options.Explosion);
        // A negative number highlights nothing, even if a row carries the same number.
        drawing.ArticolMarcat =
            options.NrCrtArticolMarcat >= 0 && article.NrCrt == options.NrCrtArticolMarcat;
        if (article.TipDesen[size_t(view.TipDesen - 1)])
            DeseneazaArticolFeronerie(view, drawing);
        for (const TBlocator& blocker : article.BlocList) {
            // A point at zero was never given a place.
            if (blocker.P.IsZero())
                continue;
            if (options.DetaliiBlocatori)
                DrawBlocker(view, drawing, blocker, *options.DetaliiBlocatori);
            outBlocList.push_back(blocker);
        }
    }
    return outBlocList;
}
