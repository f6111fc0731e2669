#pragma once

#include "foundation/text/string_list.h"
#include "foundation/translation/text_category.h"

#include <functional>
#include <optional>

class TFolderCache;

using TTranslateText = std::function<QString(TCategorieTraducereBazaDate, const QString&)>;

/// What the pickers of colours, glass units and profile systems have in common. A picker reads the
/// catalogue's files by itself and fills lists that its host owns; a list may be left unbound.
class TSelectie {
public:
    TSelectie() = default;
    TSelectie(const TSelectie&) = delete;
    TSelectie& operator=(const TSelectie&) = delete;

    TTranslateText OnTraduceText;
    TTranslateText OnTraduceInversText;                  ///< from what is shown to what is stored
    std::function<void()> OnRefaceDimensiuniPanelFiltru; ///< the lists were made anew
    TFolderCache* DateCache = nullptr;                   ///< set by SeteazaDateCache

protected:
    ~TSelectie() = default;
    // Without a callback, or in the group ttNu, a text stays as it is.
    QString Tradus(TCategorieTraducereBazaDate group, const QString& text) const;
    QString Netradus(TCategorieTraducereBazaDate group, const QString& text) const;
    void AnuntaListeNoi() const;
};

/// The values of one column, of which the user ticks some to narrow a picker.
struct TListaValori {
    QString Camp;
    TCategorieTraducereBazaDate Grupa = ttNu;
    bool EsteNumar = false;         ///< its empty value is 0, and it has no line for "none"
    TStringList* Afisate = nullptr; ///< the host's list
    TStringList Bifate = {};
};

/// A picker that is narrowed by lists of values.
class TSelectieCuValori : public TSelectie {
public:
    // The lines that end a list of values: "all" and "none".
    QString LOCAL_rsToate = "Toate";
    QString LOCAL_rsFara = "Fara";
    QString LOCAL_FiltruZoneOfertare;

    QString SerieProfile;
    QString SubSerieProfile;

    static QString TextCuSpatiuDeAfisat(const QString& text) { return ' ' + text; }
    static QString TextGrosimeCuSpatiiInainte(const QString& text) {
        return text.rightJustified(4);
    }

protected:
    ~TSelectieCuValori() = default;
    /// The filter condition for what is ticked; empty when that restricts nothing.
    QString Conditie(const TListaValori& list) const;
    QString LinieAfisata(const TListaValori& list, const QString& value) const;
    bool EsteValoare(const QString& line) const;
    /// The host's list gets these lines and those that end it. Without values it stays empty,
    /// unless it is to keep its end.
    void Afiseaza(const TListaValori& list, QStringList lines, bool keepsEnd = false) const;

    bool FTexteTraduse = false;
    std::optional<QString> FUltimulFiltru;
};
