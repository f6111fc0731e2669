#pragma once

#include <QString>
#include <QStringList>

/// A colour as it is stored: 0x00BBGGRR.
using TColor = int;
inline constexpr TColor clAlb = 0xFFFFFF;

/// The colour names of one piece: the base and the foils applied inside, outside and on the rebate.
struct TCuloareSimplu {
    QString Baza;
    QString AplInt;
    QString AplExt;
    QString AplFlt;

    /// Reads what CuloareCompleta writes; missing parts stay empty.
    static TCuloareSimplu FromStr(const QString& text);

    /// The base alone when there is no foil, else all four names joined by ";".
    QString CuloareCompleta() const;

    void Clear() { *this = {}; }
    void ClearApl();
    void InvAplIntExt() { std::swap(AplInt, AplExt); }
    bool AreCuloriAplicate() const;
    bool AreCuloareAplExt() const { return !AplExt.isEmpty(); }
    bool operator==(const TCuloareSimplu&) const = default;
};

/// A foil or cladding colour.
struct TCuloare {
    QString Culoare;
    QString CodCuloare;
    QString CategorieCuloare;
    QString CategoriePret;
    QString SufixCodCuloare;
    TColor RGB = clAlb;
    QString DbImage;

    void Clear() { *this = {}; }
    bool operator==(const TCuloare&) const = default;
};

/// A profile's own colour, which may differ between its two faces.
struct TCuloareBaza {
    QString Culoare;
    QString CodCuloare;
    QString CategorieCuloare;
    QString CategoriePret;
    TColor RGBInt = clAlb;
    TColor RGBExt = clAlb;
    QString DbImageInt;
    QString DbImageExt;

    void Clear() { *this = {}; }
    void LoadTCuloare(const TCuloare& colour); ///< the outer face becomes white, without picture
    bool operator==(const TCuloareBaza&) const = default;
};

/// A row of a catalogue's colour table, as colour pickers show it.
struct TCuloareCompleta {
    int Ordine = 0;
    TCuloare Cul;
    TCuloare CulInt;    ///< RGB and DbImage of the inner face
    TCuloare CulExt;    ///< and of the outer one
    QString CuloareTrs; ///< the translated name
    QString Cat1Filtru;
    QString Cat2Filtru;
    QString Cat3Filtru;

    /// Each of the categories is one of the three.
    bool CategoriiFiltruOK(const QStringList& categories) const;
};

/// Which foils a base colour takes.
enum class TTipCuloriApl {
    Nu,
    Permite,
    Obligatoriu,
    ObligIntExtFaraFalt,
    IntExt,
    OriIntOriExtOriFara,
    DoarIntOblig,
    DoarExtOblig
};

/// Clears the foils that the rule doesn't allow; raises Exception for an unknown rule.
void CurataCuloriNeaplicabile(TTipCuloriApl rule, TCuloareSimplu& colour);

/// Black on light colours, white on dark ones.
TColor CuloareContrastanta(TColor colour);
