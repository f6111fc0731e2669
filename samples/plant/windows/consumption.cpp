/*
 * Lists what a window takes in hardware and steel, worked out from its geometry. HardwareOf walks
 * the fields that have a sash and picks parts by opening kind and sash size; SteelOf walks the cut
 * pieces and derives a bar from those that are long enough. Both collect into a local list that
 * merges equal articles, then hand its rows to the caller.
 */
#include "samples/plant/windows/consumption.h"

#include <QMap>

namespace sample {

namespace {

class TArticleList {
public:
    void Add(const QString& code, const QString& name, double quantity, const QString& unit) {
        // Code and name must both agree, since steel bars share a code and differ by the length in
        // their name. Two bars of 1286 mm give one row with quantity 2.
        const auto same =
            std::find_if(FArticles.begin(), FArticles.end(), [&](const auto& article) {
                return article.Cod == code && article.Denumire == name;
            });
        if (same == FArticles.end())
            FArticles.push_back({code, name, quantity, unit});
        else
            same->Cantitate += quantity;
    }
    std::vector<TConsumedArticle> Take() { return std::move(FArticles); }

private:
    std::vector<TConsumedArticle> FArticles;
};

/// The size of a part that is made for sashes up to so many millimetres.
int SizeFor(double length) {
    // An exact multiple goes up a size too: 799 gives 800, but 800 gives 1200.
    return (int(length) / 400 + 1) * 400;
}

void AddSash(TArticleList& articles, const TField& field, const QRectF& sash, bool isDoor) {
    const int height = SizeFor(sash.height()), width = SizeFor(sash.width());
    if (isDoor) {
        articles.Add("FZ.910", "Broască multipunct 35/92", 1, "buc");
        articles.Add("FZ.921", "Mâner ușă cu șild", 1, "set");
        articles.Add("FZ.930", "Balama ușă reglabilă", 3, "buc");
        return;
    }
    // A sash 1316 high takes size 1600, so the code becomes FZ.116.
    articles.Add(QString("FZ.1%1").arg(height / 100), QString("Cremon %1").arg(height), 1, "buc");
    articles.Add("FZ.201", "Mâner fereastră", 1, "buc");
    // Only whole steps add a piece: a sash of 716 x 1316 takes 2 + 1 + 0 = 3.
    articles.Add("FZ.300", "Blocator toc", 2 + int(sash.height() / 700) + int(sash.width() / 900),
                 "buc");
    if (field.Kind == TOpeningKind::Rabatant) {
        articles.Add("FZ.410", "Balama rabatantă", 2, "buc");
        articles.Add("FZ.415", "Foarfecă de siguranță", 2, "buc");
        return;
    }
    const QString side = field.HingesLeft ? "stânga" : "dreapta";
    articles.Add("FZ.401", "Balama inferioară " + side, 1, "buc");
    if (field.Kind == TOpeningKind::Oscilobatant)
        articles.Add(QString("FZ.5%1").arg(width / 100),
                     QString("Foarfecă oscilo %1 %2").arg(width).arg(side), 1, "buc");
    else
        articles.Add("FZ.402", "Balama superioară " + side, 1, "buc");
}

} // namespace

std::vector<TConsumedArticle> HardwareOf(const TWindowDesign& window) {
    TArticleList articles;
    for (const TField& field : window.Fields)
        if (field.NrRama > 0)
            AddSash(articles, field, window.SashOf(field), window.Kind == TWindowKind::Usa);
    return articles.Take();
}

std::vector<TConsumedArticle> SteelOf(const TWindowDesign& window) {
    TArticleList articles;
    for (const TPiece& piece : PiecesOf(window)) {
        // A piece of 1406 mm gets a bar of 1286. The limit below applies to the bar, so a piece of
        // 520 mm gets none.
        const int length = qRound(piece.Length) - 120;
        if (piece.Kind != TProfileKind::Bagheta && piece.Kind != TProfileKind::Prag && length > 400)
            articles.Add(window.Profiles().Armatura, QString("Armătură %1 mm").arg(length), 1,
                         "buc");
    }
    return articles.Take();
}

} // namespace sample
