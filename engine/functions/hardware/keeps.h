#pragma once

#include <QString>

#include <functional>
#include <optional>

class TField;
class TOVEngineBase;

/// A piece of hardware that needs keeps in the frame.
struct TPiesaCuBlocatori {
    QString Cote; ///< where it locks, a position on each line
    int FFB = 0;  ///< the sash's width in the rebate
    int FFH = 0;  ///< and its height
    QString StDrNecesar = {};
    bool EstePrelungire = false;
};

/// Whether the conditions of a keep's link list hold for this sash (PrelucreazaLegaturiPlusIF). The
/// colour is its article's, when the catalogue has that; scripts see it as FArticleColor.
using TConditieBlocator =
    std::function<bool(const QString& links, const std::optional<QString>& articleColour)>;

/// A line for each keep in both.
struct TBlocatori {
    QString Cote;
    QString Coduri;
};

/// The article's column that says where it locks, by a set row's "swCote2Blocatori": empty for the
/// first, a mark for the second, or a column's number.
QString NumeCamp_CoteXBlocatori(const QString& swCote2Blocatori);

/// The keeps that apply, out of the table in a blob field of the piece's article.
TBlocatori ExtrageBlocatori(const TOVEngineBase& engine, const TField& keeps,
                            const TPiesaCuBlocatori& piece, const TConditieBlocator& applies);
