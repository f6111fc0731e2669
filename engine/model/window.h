#pragma once

#include "engine/model/frame.h"
#include "engine/model/item.h"

/// A mullion of a window: bar `IndexBnd` of a divided opening.
struct TBandouSort {
    TOchi* Ochi = nullptr;
    int IndexBnd = 0;

    /// None in a rectangular window.
    TImpartLat* PImpLat() const {
        return Ochi->FFormaNereg ? &Ochi->FFormaNereg->FDimImpartLat[IndexBnd] : nullptr;
    }
    TProfil& Profil() const { return *Ochi->PProfilBandou(IndexBnd); }
    TOchi* Ochi1() const { return Ochi->Ochiuri()[IndexBnd]; } ///< the openings beside it
    TOchi* Ochi2() const { return Ochi->Ochiuri()[IndexBnd + 1]; }
    bool operator==(const TBandouSort&) const = default;
};

/// A mullion by its places in the window's lists.
struct TBandouSelectat {
    int IndexOchi = -1; ///< −1 for none
    int IndexBandou = 0;
    int IndexRama = 0;

    bool operator==(const TBandouSelectat&) const = default;
};

/// A glazing bar that is picked for alignment.
struct TPickedBar {
    int NrOchi = -1; ///< −1 for none
    int NrSpros = -1;
};

/// What is selected in a window. Its shape and its glazing bars keep their own.
struct TWindowSelection {
    int OchiSel = -1;            ///< the number of an opening, or −1
    std::vector<int> OchiuriSel; ///< and of those selected with it
    TBandouSelectat BandouSelectat;
    int NrBucataSel = 0; ///< which of its pieces in a panel
    TPickedBar SprosSel1;
    TPickedBar SprosSel2;
};

/// What a new window is, and what its openings and sashes start with.
struct TNewWindow {
    int Pozitie = 0;
    double Width = 0;
    double Height = 0;
    QString Tip; ///< "Fereastra", "Usa" or "UsaBalcon"
    int NrBucati = 1;
    QString SerieProfile;
    QString SubSerieProfile;
    TCuloareSimplu Culoare;
    QString TipSGToc;
    QString TipSGCcv;
    QString CodTipScurgere;
    QString TipScurgere;
    QString GrupaFero;
    QString CuloareFero;
    TTermopan Termopan;
    /// Of the window that it replaces, whose bars' identifiers its own ones keep.
    std::optional<int> UltimulIDUnicProfil = {};
};

/// A window or door, alone in its order or part of a panel: the root of a tree of frames and
/// openings. Its origin is the top left corner of its outer frame.
class TFereastraUsa final : public TObjComanda {
public:
    TFereastraUsa(TOVEngineBase& engine, const TNewWindow& window); ///< SetToc gives it its frame
    explicit TFereastraUsa(TOVEngineBase& engine); ///< blank, for readers and copies
    ~TFereastraUsa() override;

    TPanou* FParintePanou = nullptr;

    // The tree, and flat lists of it in the order of creation. Numbers are never used again.
    std::unique_ptr<TRama> FToc;
    std::vector<TRama*> FRame;    ///< the outer frame first
    std::vector<TOchi*> FOchiuri; ///< its root first
    int FNrUltimeiRame = 1;
    int FNrUltimuluiOchi = 1;
    int FUltimulIDGrupaBandou = 0;

    // The same in reading order. Empty ones are built when they are asked for.
    mutable std::vector<TRama*> FRameSort;
    mutable std::vector<TOchi*> FOchiuriCuGeamSort;
    mutable std::vector<TBandouSort> FBandouriSort;

    // Around the frame
    std::unique_ptr<TProfileSupPeLaturi> FPrSup;
    std::unique_ptr<TProfileSup4Laturi> FProfileSupOLD; ///< as older files bring them
    std::unique_ptr<TAccesorii> FAccesorii;

    // Size, without and with the additional profiles, and the place of each piece in its panel
    double FWidth = 0;
    double FHeight = 0;
    double FTotalWidth = 0;
    double FTotalHeight = 0;
    std::vector<double> FLeft;
    std::vector<double> FTop;
    TPointD FSizeInPanel; ///< the total size that its panel was last laid out with

    // What new openings and sashes get
    QString FTipSGTocImplicita; ///< the kind of beads and gaskets
    QString FTipSGCcvImplicita;
    TTermopan FTermopanImplicit;
    QString FGrupaFeronerieImplicita;
    QString FCuloareFeronerieImplicita;

    // How it is built
    QString FTipFereastra;
    QString FCodTipScurgere; ///< drainage
    QString FTipScurgere;
    TStringList FOptiuniSel;
    bool FPermiteImbTehnoHFL = false; ///< the special welded corner is allowed
    static constexpr int ImbColtNesetata = 255;
    int FTipImbColt = ImbColtNesetata;
    int FTipImbColtDorita = ImbColtNesetata;
    TTipInversareTocIntExt FTipInversareTocIntExt = ttbDescExtInToc;
    bool FBoltaCuplataCuProfileleAlaturate = false; ///< an arch is bent with its neighbours
    bool FCreataCaFiindCuDeschidereExterior = false;
    bool FEgalizareToateOriz = false; ///< its openings are made equal after each change
    bool FEgalizareToateVert = false;

    // What the calculation and the production left
    QString FDenTipSG;
    QString FDenTipGarnituriBataie;
    QString FDenTipGarnituriBataieInt;
    QString FDenTipGarnituriBataieExt;
    QString FDenTipGarnituriBataieFlt;
    double FTransmitantaSuprafataUf_DinScript = 0;
    TStringList FReportsMsg;
    TStringList FReportsMsg_Rezistenta;
    int FCodUnicElement = 0;
    bool FExportatGeamOpti = false;
    int FSertarFerUsa = 0; ///< its drawer and cart
    QString FCaruciorV2FerUsa;
    QString FSertarV2FerUsa;

    // While it is edited
    TWindowSelection FSelection;
    bool FEsteNecesaraRecreareaFerestrei = false;
    bool InCursDeModificare = false;
    bool TrebuieStearsa = false;

    // Setters that mark it
    void SetswReConsum(bool value) override;
    void SetCodUnicElement(int value);
    void SetExportatGeamOpti(bool value);
    void ReportsMsgAdd(const QString& message) { AddMessageOnce(FReportsMsg, message); }
    void ReportsMsg_RezistentaAdd(const QString& message) {
        AddMessageOnce(FReportsMsg_Rezistenta, message);
    }
    void SetPermiteImbTehnoHFL(bool value);
    void SetTipInversareTocIntExt(TTipInversareTocIntExt value);
    void SetTipImbColtDorita(int value);

    // Its parts
    TRama* Toc() const { return FToc.get(); }
    const TProfil& ProfilToc() const { return FToc->ProfilSus(); }
    TFormaNereg* FormaNereg() const { return FToc && FToc->FOchi ? FToc->FormaNereg() : nullptr; }
    TFormaNereg* FN() const override { return FormaNereg(); }
    TProfileSupPeLaturi& PrSup() const override { return *FPrSup; }
    TAccesorii& Accesorii() const override { return *FAccesorii; }
    int FramesCount() const { return int(FRame.size()); }
    int SquaresCount() const { return int(FOchiuri.size()); }
    bool InPanou() const { return FParintePanou != nullptr; }

    // Look-ups; none or −1 when there is no such thing
    TOchi* OchiDupaNr(int nr) const;
    TRama* RamaDupaNr(int nr) const;
    int IndexOchi(const TOchi* opening) const { return IndexOfItem(FOchiuri, opening); }
    int IndexRama(const TRama* frame) const { return IndexOfItem(FRame, frame); }
    std::vector<TRama*> Cercevele() const;     ///< all frames but the outer one
    std::vector<TBandouSort> Bandouri() const; ///< with or without a shape, in the lists' order
    TOchi* OchiSelectat() const;

    /// Its first one, which is listed, and whose root opening is selected.
    void SetToc(std::unique_ptr<TRama> frame);
    // Take an opening or a frame, and all below it, out of the lists before the tree is cut back.
    void ScoateOchiDinListe(int nr);
    void ScoateRamaDinListe(int nr);
    void ForgetReadingOrder(); ///< after the tree or a size has changed

    // Sizes
    double Width() const override { return FWidth; }
    double Height() const override { return FHeight; }
    double TotalWidth() const override { return FTotalWidth; }
    double TotalHeight() const override { return FTotalHeight; }

    // The rest of TObjComanda
    bool swReConsumNecesarInConsum() const override;

    void SetCodObj(const QString& value) override;
    void SetTipFereastra(const QString& value) override;

    int NrBucatiTotal() const override;
    QString TipMontaj() const override;
};

inline bool EsteTipUsa(const TFereastraUsa& window) {
    return window.FTip == "Usa";
}
inline bool EsteTipUsaBalcon(const TFereastraUsa& window) {
    return window.FTip == "UsaBalcon";
}
inline bool EsteUsaDeOriceTip(const TFereastraUsa& window) {
    return EsteTipUsa(window) || EsteTipUsaBalcon(window);
}
