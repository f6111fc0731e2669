#pragma once

#include "engine/model/window.h"
#include "engine/operations/create/series_tables.h"

#include <span>

/// Divides the selected opening of a shaped window, one mullion after the other. The current one
/// stands in the window already, as a preview: it is edited, then accepted, and the next is
/// proposed. Its profile and its steel are the current rows of two lists.
///
/// Distances count along the reference side, the selected one of the opening's shape. In an opening
/// that is divided or holds a sash the mullions are grouped: they run through all that is in it.
class TImpartNereg {
public:
    /// Into `nrOchiuri` parts, along a level side (ppORIZONTAL) or an upright one. Raises Exception
    /// without a selected opening that has a shape, and for an unknown series.
    TImpartNereg(TFereastraUsa& window, int nrOchiuri, TPozitieProfil pozLaturaImp,
                 std::function<void()> bandouAfterScroll = {});
    ~TImpartNereg(); ///< cancels what isn't finished

    /// While it is set, filtering the list anew goes back to the default mullion.
    bool FInSetariInitiale = true;
    std::function<void()> FProceduraRepaintExt;

    // The steps
    void InitializeazaImpartirea(bool cuImpartire); ///< proposes all sizes anew
    void ImparteFaraAInainta();                     ///< shows the current mullion
    void ButtonOKClick();                           ///< accepts it
    void ButtonToateClick();                        ///< and all further ones, as they are proposed
    /// Empties the opening in which the division would go on, or takes the grouped mullions out.
    void FinalizeazaFaraDestroy();

    TFereastraUsa* FerUsa() const { return FFerUsa; } ///< none after FinalizeazaFaraDestroy
    bool HasCurrent() const { return FFerUsa && !FImpartireFinalizata && FIndexBandou < Count(); }
    const TImpartLat* ShownLine() const; ///< the current mullion in the window, if it fits
    int IndexBandou() const { return FIndexBandou; }
    bool ImpartireFinalizata() const { return FImpartireFinalizata; }
    TLatura& ReferenceSide() const;
    TPointD PreviousAxis() const; ///< where the current mullion's distance starts on that side,
    TPointD CurrentAxis() const;  ///< and where it ends

    // What a dialog offers: accepting all, and a mullion close to either end of the reference side
    bool ButtonToateVisible() const { return FButtonToateVisible; }
    bool ButtonMinVisible() const { return FButtonMinVisible; }
    bool ButtonMaxVisible() const { return FButtonMaxVisible; }

    // The current mullion. The angle and the arch of the first are also those of the others.
    // SetEdit… shows the change, SetSimplu_… doesn't.
    double EditDim() const;
    double EditUnghi() const { return Current().Unghi1; }
    double EditHBolta() const { return Current().HBolta * Current().DirBolta; }
    void SetEditDim(double value);
    void SetEditUnghi(double value);
    void SetEditHBolta(double value);
    void SetSimplu_EditDim(double value);
    void SetSimplu_EditUnghi(double value);
    void SetSimplu_EditHBolta(double value);
    const TEcuatieDreapta& EditDreaptaImp() const { return Current().DreaptaImp; }
    void SetEditDreaptaImp(const TEcuatieDreapta& line); ///< it counts for tinDreapta

    TTipImpNereg TipImpartire() const { return FTipImpartire; }
    void SetTipImpartire(TTipImpNereg value);
    TTipCotaImpart TipCota() const { return FTipCota; } ///< how EditDim is measured
    void SetTipCota(TTipCotaImpart value);
    bool ImparteCuVirgula() const { return FImparteCuVirgula; } ///< sizes have two decimals
    void SetImparteCuVirgula(bool value); ///< only before the first is accepted

    // Its profile
    TDataSet& cdsBandou() { return FcdsBandou; }
    TDataSet& cdsOtel() { return FcdsOtel; }
    const TCatalogueTables& Tabele() const { return FTab; } ///< settings and colours
    void SeteazaFiltruProfil(TTipPrImplicitImpartire tipPrImplicit);
    const TCuloareSimplu& Culoare() const { return FCuloare; }
    void SetCuloare(TCuloareSimplu value);
    QString CuloriAcceptate() const { return FTab.Setting("CuloriAcceptate"); }
    void RetineProfilImplicit(); ///< saves the choice as the sub-series' default

private:
    int Count() const { return int(DimImpN.size()); }
    const TImpartLat& Current() const;
    std::span<TImpartLat> EditedTogether();
    TOchi& Selected() const;

    void SelecteazaLaturaImp(TPozitieProfil direction);
    double FixSizesAtThreshold();
    void ProposeFrom(int first, double length, int parts);
    void TakeProfile();
    void ApplyCurrent();
    void AcceptCurrent();
    void SelecteazaOchiulDoiPentruImpartire();
    void Finish();
    void cdsBandouAfterScroll();
    void Repaint() const;

    TOVEngineBase& FOVEng;
    TFereastraUsa* FFerUsa;
    TSeriesTables FTab;
    TZDClientDataSet FcdsBandou;
    TZDClientDataSet FcdsOtel;
    std::function<void()> FcdsProfilLocAfterScroll_Extern;
    TCuloareSimplu FCuloare;
    QString FDefaultSteel; ///< to go to when the list of steels is filled next

    TTipImpNereg FTipImpartire = tinLaturaUnghi;
    TDimImpartLat DimImpN;
    int FIndexBandou = 0;
    int FIndexDimImpNSchimbabil = 0; ///< those before it stand at the ends of a threshold
    double Cumulat = 0;              ///< of the accepted ones, where they are grouped
    bool swImpartireGrupata = false;
    bool swFaraStulp = false;
    bool swSeImparte = false;
    bool FImpartireFinalizata = false;

    TTipCotaImpart FTipCota = tcAxAx;
    bool FImparteCuVirgula = false;
    bool FButtonToateVisible = true;
    bool FButtonMinVisible = false;
    bool FButtonMaxVisible = false;
};

/// One mullion. Without a size or a code it is as proposed.
struct TAtributeImp {
    double Cota = 0;
    TTipCotaImpart TipCota = tcAxAx;
    QString CodBandou = {};
    QString VariantaBandou = {};
    QString CodOtel = {};
};
using TArrayOfAtributeImp = std::vector<TAtributeImp>;

// Divide the selected opening at once, by upright mullions from the left or by level ones from the
// top. Into one part means emptying it.

void ImparteOchiSel(TFereastraUsa& window, const TArrayOfAtributeImp& mullions, bool vertical);
/// Evenly; the first mullion is selected then. False for a window without a shape.
bool ImparteOchiSelSimplu(TFereastraUsa& window, int nrOchiuri, bool vertical);

/// Where a threshold at the bottom of the opening runs on into the frame and no mullion stands yet,
/// from the left.
std::vector<TPointD> PunctLiberPragColiniarCuToc(const TOchi& opening);
bool PunctAlUnuiCapatDeBandou(const TFereastraUsa& window, const TPointD& point); ///< within 1 mm
