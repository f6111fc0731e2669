#pragma once

#include "engine/vocabulary/opening_codes.h"
#include "foundation/catalogue/code_names.h"
#include "foundation/data/zd_client_dataset.h"

#include <map>

class TOVEngineBase;

/// What there is to choose from: the trade's fixed words, and lists made of the catalogue for this
/// installation's offer zones. Texts compare exactly.
class TStringLists {
public:
    explicit TStringLists(TOVEngineBase& engine);

    void RefaceToateListele();         ///< raises when the catalogue lacks a table or column
    void RefaceToateListeleSeriilor(); ///< those from ListaDenSeriiProfile on
    void RefaceListeleFixe();          ///< again when the language has changed

    // Fixed. The first four begin with an empty line.
    TStringList ListaTipProfile; ///< Romanian, in the order of their translations
    TStringList ListaTipArtFero;
    TStringList ListaUM;
    TStringList ListaMateriale;
    TListaDeschideri ListaDeschideri;
    TListaDeschideri ListaDeschideriStDrX;

    // Of the catalogue.
    TStringList ListaValute; ///< the first is the main currency
    std::vector<double> ListaValoriValute;
    TStringList ListaTermopane;
    TListaCodDen ListaCodDen_StraturiTermV; ///< the layers of glass units
    TStringList ListaFurnizoriFer;
    TStringList ListaGrupeAcc;
    TStringList ListaSetAdausuri;
    TStringList ListaSetAdausuriOfertare; ///< of these zones
    void RefaceListaValute(TDataSet& currencies);
    void RefaceListaTermopane(TDataSet& fillings);
    void RefaceListaFurnizoriFer(TDataSet& suppliers);
    void RefaceListaGrupeAccesorii(TDataSet& accessories);
    void RefaceListaSetAdausuri(TDataSet& additions);

    // Profile series: all, and those that this user may offer here.
    TStringList ListaDenSeriiProfile;
    TStringList ListaDenSeriiProfileOfertare;
    TStringList ListaFiltru1SeriiProfileOfertare;
    TStringList ListaDenSeriiProfileOfertareCuFiltru1(TDataSet& seriesSettings,
                                                      const QString& filter1) const;

    // Tables of a series, by its name; closed when the catalogue has no such series or table.
    TZDClientDataSet& cdsMontajSerii(const QString& series) { return FSerii[series].cdsMontaj; }
    TZDClientDataSet& cdsCuloriSerii(const QString& series) { return FSerii[series].cdsCulori; }
    TZDClientDataSet& cdsCuloriPlcSerii(const QString& series) {
        return FSerii[series].cdsCuloriPlc;
    }
    TZDClientDataSet& cdsCuloriAplSerii(const QString& series) {
        return FSerii[series].cdsCuloriApl;
    }
    TZDClientDataSet& cdsSipciGSerii(const QString& series) { return FSerii[series].cdsSipciG; }
    TZDClientDataSet& cdsTipGarnituriCcvSerii(const QString& series) {
        return FSerii[series].cdsTipGarnituriCcv;
    }
    TZDClientDataSet& cdsScurgereSerii(const QString& series) { return FSerii[series].cdsScurgere; }
    bool cdsMontajSerii_TipMontajExistent(const QString& series, const QString& kind);
    /// The kind of installation to propose: that of these zones, else the sub-series' own.
    QString cdsMontajSerii_TipMontaj_ImplicitPtZonaOf(const QString& series,
                                                      const QString& ofSubSeries);

    // Of the design database, which fills them.
    TStringList ListaLogo;
    TStringList ListaIntInc; ///< texts that open and close an offer
    void RefaceListaLogo(TDataSet& logos);
    void RefaceListaIntInc(TDataSet& texts);
    TNameListaCodDenList ListeCodDen; ///< the next five, by the offer's column
    TListaCodDen& ListaCodDen_DepozitZonal;
    TListaCodDen& ListaCodDen_CentruProductie;
    TListaCodDen& ListaCodDen_FurnizorTermopan;
    TListaCodDen& ListaCodDen_ListaDiverse1;
    TListaCodDen& ListaCodDen_LabelType;
    TListaCodDen ListaCodDen_TipuriFerestre;
    TNameListaCodDenList ListeCodDenCampuriSup; ///< by the name of a plant's own field

private:
    struct TListeSerii {
        TZDClientDataSet cdsMontaj, cdsCulori, cdsCuloriPlc, cdsCuloriApl, cdsSipciG,
            cdsTipGarnituriCcv, cdsScurgere;
    };
    void RefaceListaDenSeriiProfile(TDataSet& series, TDataSet& seriesSettings);
    void OpenSeriesTables(const QString& name, const QString& code);

    TOVEngineBase& FEngine;
    std::map<QString, TListeSerii> FSerii;
};
