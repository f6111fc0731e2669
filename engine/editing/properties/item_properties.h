#pragma once

#include "engine/design/sizes/pieces.h"
#include "engine/editing/properties/facade.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"

struct TNewSide;

/// The properties that windows and panels have alike. A change of colour or series that draws a
/// message leaves a window as it was.
class TProprietatiPozitie : public TFacade {
public:
    TObjComanda& Obj() const { return Bound(FObj); }

    QString SerieProfile() const { return Obj().FSerieProfile; }
    QString SubSerieProfile() const { return Obj().FSubSerieProfile; }
    TCuloareSimplu Culoare() const { return Obj().FCuloare; }
    QString GrupaFeronerieImplicita() const; ///< of its first window
    virtual QString DenTermopanImplicit() const = 0;
    QString TipMontaj() const { return Obj().TipMontaj(); }
    QString DenSetAdausuri() const { return {}; } ///< only an order has one
    int Cantitate() const { return Obj().FNrBucati; }
    int HManerCcv() const;             ///< from below, of its first handle; 0 without one
    virtual double HBolta() const = 0; ///< an arch's height, with its direction as the sign

    void SetSerieProfile(const QString& value) { SchimbaSerie(WithFirstSubSeries(value)); }
    void SetSubSerieProfile(const QString& value) { SchimbaSerie({SerieProfile(), value}); }
    /// Answers the item that stands in its place; none when it stays as it was.
    TObjComanda* SchimbaSerie(const TSerieSiSubSerie& target);
    void SetCuloare(const TCuloareSimplu& value);
    void SetCuloareBaza(const QString& value); ///< its foils stay
    void SetGrupaFeronerieImplicita(const QString& value);
    /// Asks before it changes other glass than the default one. An unknown name only takes the
    /// default away.
    void SetDenTermopanImplicit(const QString& value);
    void SetTipMontaj(const QString& value) { Obj().SetTipMontaj(value); }
    void SetCantitate(int value) { SetNrBucati(Obj(), value); }
    void SetHManerCcv(int value);
    virtual void SetHBolta(double value) = 0;

protected:
    using TFacade::TFacade;
    ~TProprietatiPozitie() = default;

    void Bind(TObjComanda* item);

    virtual std::vector<TFereastraUsa*> Windows() const = 0;
    virtual TObjComanda* AplicaSerie(const TSerieSiSubSerie& target, TOperatie& operation) = 0;
    virtual bool HasOnlyDefaultGlass(QString& exempluDiferit) const = 0;
    virtual void DropDefaultGlass() = 0;

    TObjComanda* FObj = nullptr;

private:
    TRama* RamaCuManer() const;
};

class TProprietatiFereastra final : public TProprietatiPozitie {
public:
    explicit TProprietatiFereastra(TOVEngineBase& engine) : TProprietatiPozitie(engine) {}

    void SetFerUsa(TFereastraUsa* window) { Bind(window); }
    bool FerUsaValida() const { return FObj != nullptr; }
    TFereastraUsa& FerUsa() const { return static_cast<TFereastraUsa&>(Obj()); }

    QString DenTermopanImplicit() const override { return FerUsa().FTermopanImplicit.Denumire; }
    double HBolta() const override; ///< of the selected side
    /// Of that side while the outer frame is selected, else of the selected mullion.
    void SetHBolta(double value) override;

    // Move the corner at which the selected side starts.
    void MovePoint(const TPointD& to);
    void MovePointLeft(double step) { MovePointBy({-step, 0}); }
    void MovePointRight(double step) { MovePointBy({step, 0}); }
    void MovePointUp(double step) { MovePointBy({0, -step}); }
    void MovePointDown(double step) { MovePointBy({0, step}); }

private:
    std::vector<TFereastraUsa*> Windows() const override { return {&FerUsa()}; }
    TObjComanda* AplicaSerie(const TSerieSiSubSerie& target, TOperatie& operation) override;
    bool HasOnlyDefaultGlass(QString& exempluDiferit) const override;
    void DropDefaultGlass() override;

    void MovePointBy(const TPointD& step);
    void RebuildWithSide(const TNewSide& selected);
};

class TProprietatiPanou final : public TProprietatiPozitie {
public:
    explicit TProprietatiPanou(TOVEngineBase& engine) : TProprietatiPozitie(engine) {}

    void SetPanou(TPanou* panel) { Bind(panel); }
    bool PanouValid() const { return FObj != nullptr; }
    TPanou& Panou() const { return static_cast<TPanou&>(Obj()); }

    QString DenTermopanImplicit() const override { return Panou().FTermopanImplicit.Denumire; }
    double HBolta() const override { return 0; }
    void SetHBolta(double value) override; ///< one arch over all its windows

private:
    std::vector<TFereastraUsa*> Windows() const override {
        return Panou().FerestreUsi().ToVector();
    }
    TObjComanda* AplicaSerie(const TSerieSiSubSerie& target, TOperatie& operation) override;
    bool HasOnlyDefaultGlass(QString& exempluDiferit) const override;
    void DropDefaultGlass() override { Panou().SchimbaSimpluTermopan({}); }
};

/// Leads to the properties of an item, whichever of the two kinds it is.
class TProprietatiObiect {
public:
    TProprietatiObiect(TProprietatiFereastra& window, TProprietatiPanou& panel)
        : FPropFer(window), FPropPanou(panel) {}

    void SetObj(TObjComanda* item); ///< raises Exception for none
    TProprietatiPozitie* operator->() const { return &Bound(FPropObj); }

private:
    TProprietatiFereastra& FPropFer;
    TProprietatiPanou& FPropPanou;
    TProprietatiPozitie* FPropObj = nullptr;
};
