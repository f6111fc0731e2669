#pragma once

#include "engine/editing/properties/facade.h"
#include "engine/model/order.h"

/// A host's editor of the order's table of currencies. Answers whether the user confirmed.
using TFuncEditareCursValutar = std::function<bool(TComandaCFU& order, bool permiteSchimbValute)>;

/// The properties of an offer or order. A write reaches all its items, and may replace them.
class TProprietatiOferta : public TFacade {
public:
    explicit TProprietatiOferta(TOVEngineBase& engine) : TFacade(engine) {}

    /// Also reads its approval and its two codes from the design database, if there is one.
    void SetOferta(TComandaCFU* order);
    bool OfertaValida() const { return FOferta != nullptr; }
    TComandaCFU& Oferta() const { return Bound(FOferta); }
    const QString& DZ_Cod() const { return FDZ_Cod; } ///< its regional warehouse
    const QString& CP_Cod() const { return FCP_Cod; } ///< its production centre

    QString SerieProfile() const { return Oferta().FSerieProfile; }
    QString SubSerieProfile() const { return Oferta().FSubSerieProfile; }
    TCuloareSimplu Culoare() const { return Oferta().FCuloare; }
    QString GrupaFeronerieImplicita() const { return Oferta().FGrupaFeronerieImplicita; }
    QString DenTermopanImplicit() const { return Oferta().FTermopanImplicit.Denumire; }
    QString TipMontaj() const { return Oferta().FTipMontaj; }
    QString DenSetAdausuri() const { return Oferta().FDenSetAdausuri; }
    QString Valuta() const { return Oferta().FValutaBaza; }

    void SetSerieProfile(const QString& value); ///< with its first sub-series
    void SetSubSerieProfile(const QString& value);
    void SetCuloare(const TCuloareSimplu& value);
    void SetGrupaFeronerieImplicita(const QString& value);
    /// Asks before it changes other glass than the default one. An unknown name only takes the
    /// default away.
    void SetDenTermopanImplicit(const QString& value);
    void SetTipMontaj(const QString& value);
    /// Asks when the set that it has already has other formulas by now.
    void SetDenSetAdausuri(const QString& value);
    void SetValuta(const QString& value) { Oferta().SetValutaBaza(value); }

    /// Approves an offer technically, or rejects it, if the user may. It shows afterwards what the
    /// design database has.
    void SetEsteAprobataT(bool value);
    /// An order without currencies is offered those of the catalogue.
    void ModificaCursuriValute(const TFuncEditareCursValutar& editareCursValutar);

private:
    void AplicaSerie(const TSerieSiSubSerie& target);
    void ReadFromDesignDatabase();

    TComandaCFU* FOferta = nullptr;
    QString FDZ_Cod;
    QString FCP_Cod;
};
