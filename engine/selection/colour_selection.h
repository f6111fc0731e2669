#pragma once

#include "engine/selection/selection.h"
#include "foundation/catalogue/colour_table.h"
#include "foundation/data/zd_client_dataset.h"

/// A host's lists for the base colour and for the foils inside, outside and on the rebate.
struct TListeCulori {
    TStringList* Baza = nullptr;
    TStringList* Int = nullptr;
    TStringList* Ext = nullptr;
    TStringList* Flt = nullptr;
};

/// The colours that a sub-series offers: base colours or claddings, and the foils that the chosen
/// base colour takes.
class TSelectieCuloriBaza : public TSelectie {
public:
    TTipSortareCulori TipSortareCulori = TTipSortareCulori::CuloareTrs;
    QString LOCAL_rsInterior = "Interior";
    QString LOCAL_rsExterior = "Exterior";
    QString LOCAL_rsFalt = "Falt";
    QString LOCAL_rsBaza = "Baza";

    // Setting up
    /// Names are shown translated in the group, unless that is ttNu.
    void Initializeaza(const TListeCulori& colours, const TListeCulori& categories,
                       TCategorieTraducereBazaDate group, bool claddings);
    void SeteazaDateCache(TFolderCache* cache);
    const QString& LOCAL_FiltruZoneOfertare() const { return FFiltruZone; }
    void SetLOCAL_FiltruZoneOfertare(const QString& filter); ///< counts from the next rebuild on
    bool CuloriPlacare() const { return FCuloriPlacare; }
    void Reseteaza();

    // The series. Both answer whether the lists were made anew.
    bool SetSerieSiSubSerie(const QString& series, const QString& subSeries);
    bool UpdateTables();
    const QString& SerieProfile() const { return FSerieProfile; }
    const QString& SubSerieProfile() const { return FSubSerieProfile; }
    QString SistemSelectat() const { return {}; }

    // The chosen colour
    const TCuloareSimplu& Culoare() const { return FCuloare; }
    void SetCuloare(const TCuloareSimplu& colour); ///< without the foils that its base refuses
    TTipCuloriApl CuloareBazaTipCuloriApl();
    QString CuloareBazaCulAplPermisePeBaza();
    TCuloareSimplu CuloarePrimaInLista() const;
    static QString CuloareCompleta(const QString& base, const QString& inner, const QString& outer,
                                   const QString& rebate);

    // Narrowing: a colour has all the categories, and the text somewhere in its translated name.
    void SetFiltruCulBaza(const QStringList& categories, const QString& text);
    void SetFiltruCulInt(const QStringList& categories, const QString& text);
    void SetFiltruCulExt(const QStringList& categories, const QString& text);
    void SetFiltruCulFlt(const QStringList& categories, const QString& text);
    void ClearFilters();

    // Filling the host's lists
    void RefreshCulori();
    void RefreshCuloriBaza() { Refresh(FBaza); }
    void RefreshCuloriInt() { Refresh(FInt); }
    void RefreshCuloriExt() { Refresh(FExt); }
    void RefreshCuloriFlt() { Refresh(FFlt); }

    // What a line looks like: inside and outside for a base colour, the foil and 0 for the others.
    // A line that isn't there leaves both as they are.
    void GetBaseColors(int line, TColor& rgb1, TColor& rgb2) const;
    void GetIntAppliedColors(int line, TColor& rgb1, TColor& rgb2) const;
    void GetExtAppliedColors(int line, TColor& rgb1, TColor& rgb2) const;
    void GetFltAppliedColors(int line, TColor& rgb1, TColor& rgb2) const;

private:
    struct TLista {
        TStringList* Afisate = nullptr;
        TStringList* Categorii = nullptr;
        std::vector<TCuloareCompleta> Culori;
        std::vector<size_t> Index; ///< of each shown line's colour
        QStringList CatFiltru;
        QString SubStr;

        const TCuloareCompleta* Linia(int line) const;
        void CuloareFolie(int line, TColor& rgb1, TColor& rgb2) const;
    };
    /// What the lists were made from.
    struct TCheie {
        TCachedFile Culori, CuloriApl, Setari;
        QString SubSerie;
        TTipCuloriApl TipCuloriApl;
        QString CulAplPermise;

        bool operator==(const TCheie&) const = default;
    };

    void SetFiltru(TLista& list, const QStringList& categories, const QString& text);
    void Refresh(TLista& list) const;
    void AfiseazaCategorii(const TLista& list, bool withEmptyFirst) const;
    std::vector<TCuloareCompleta> CitesteCulori(TDataSet& table, const QString& accepted,
                                                bool withEmptyFirst) const;
    std::vector<TCuloareCompleta> CitesteFolii();
    bool LocateCuloareBaza();
    bool GolesteCuloriBaza();

    TCategorieTraducereBazaDate FTexteTraduse = ttNu;
    bool FCuloriPlacare = false;
    QString FSerieProfile, FSubSerieProfile;
    QString FFiltruZone;
    TCuloareSimplu FCuloare;
    TLista FBaza, FInt, FExt, FFlt;
    std::optional<TCheie> FCheie;
    TZDClientDataSet cdsSeriiPr, cdsSetariSeriiPr, cdsCulori, cdsCuloriApl;
};
