#pragma once

#include "engine/operations/create/item_creation.h"

/// Why no panel was made: its code is missing, or another item has it.
enum class TTipMesajCrearePanou { mcpNu, mcfuCodObjVid, mcfuCodObjNonunic };

struct TMesajCrearePanou {
    TTipMesajCrearePanou Tip = TTipMesajCrearePanou::mcpNu;
    QString sMesaj;
};

/// Adds an empty panel to an order. It starts with the order's defaults.
class TCrearePanou final : public TItemCreation {
public:
    explicit TCrearePanou(TComandaCFU& order);

    TPanou* CreazaPanou(TMesajCrearePanou& message); ///< none when `message` tells why not

    int FNrBuc = 1;

    TComandaCFU& Comanda() const { return FComanda; }
    TBazaDateCDS& Tabele() { return FTab; }
    /// With its default sub-series. An unknown one raises Exception.
    void SetSerie(const QString& value);
    void SetSubSerie(QString value);
    void SetCuloare(TCuloareSimplu value) override { TakeValidColour(std::move(value)); }

private:
    TComandaCFU& FComanda;
};

/// Adds a coupling profile to a panel: the current one of its list, which a dialog may move.
class TCreareProfilLeg {
public:
    explicit TCreareProfilLeg(TOVEngineBase& engine);

    /// It is as long as the side of the panel's selected window.
    void Initializeaza(TPanou& panel, TPozitieProfil pozitie);
    TProfilLegatura* CreazaProfil(); ///< none without a profile or a length

    bool FScadeDinFerUsaSel = false; ///< that window becomes smaller by the profile's thickness

    TPanou* Panou() const { return FPanou; }
    TPozitieProfil Pozitie() const { return FPozitie; }
    const QString& Serie() const { return FTab.SerieProfile(); }
    void SetSerie(const QString& value); ///< an unknown one raises Exception
    const TCuloareSimplu& Culoare() const { return FCuloare; }
    void SetCuloare(TCuloareSimplu value);
    const QString& CuloriAcceptate() const { return FCuloriAcceptate; }
    double Lungime() const { return FLungime; }
    void SetLungime(double value); ///< the list shows the profiles that may be so long

    TDataSet& cdsProfilLeg() { return FcdsProfilLeg; }
    TDataSet& cdsOtel() { return FcdsOtel; }
    TDataSet& cdsCulori() const { return *FTab.cdsCulori; }
    TDataSet& cdsCuloriApl() const { return *FTab.cdsCuloriApl; }
    TDataSet& cdsCuloriPlc() const { return *FTab.cdsCuloriPlc; }
    std::function<void()> FcdsProfilLegAfterScroll_Extern;
    void RetineProfilImplicit(); ///< saves the choice as the sub-series' default

private:
    void AplicaFiltruProfilLeg();
    void ShortenSelectedWindow(const TProfilLegatura& coupling);

    TOVEngineBase& FOVEng;
    TSeriesTables FTab;
    TZDClientDataSet FcdsProfilLeg;
    TZDClientDataSet FcdsOtel;

    TPanou* FPanou = nullptr;
    int FPozFerSel = -1; ///< the position of its selected window
    TPozitieProfil FPozitie = ppORIZONTAL;
    double FLungime = 0;
    QString FSubSerie;
    TCuloareSimplu FCuloare;
    QString FFiltruCuloare;
    QString FCoduriProfileAcceptate;
    QString FCuloriAcceptate;
};
