#pragma once

#include "engine/model/coupling_profile.h"
#include "engine/model/window.h"

/// A glazing bar of one of a panel's windows that is picked for alignment.
struct TPickedPanelBar : TPickedBar {
    int Pozitie = -1; ///< of the window
};

/// What is selected in a panel.
struct TPanelSelection {
    int PozFereastraUsaSel = -1;
    std::vector<TFerUsaSelectata> FerUsiSel;      ///< several pieces at once
    TProfilLegatura* ProfilLegaturaSel = nullptr; ///< deleting a profile takes it out of these two
    std::vector<TProfilLegatura*> ProfileLegSel;  ///< those that a common arch takes along
    TPickedPanelBar SprosSel1;
    TPickedPanelBar SprosSel2;
};

struct TNewPanel {
    int Pozitie = 0;
    int NrBucati = 1;
    QString SerieProfile;
    QString SubSerieProfile;
    TCuloareSimplu Culoare;
    QString Destinatie;
    QString TipMontaj;
    TTermopan Termopan;
};

/// Windows and doors that are built side by side and joined by coupling profiles. Those of the
/// panel at P have the positions P × 1000 + 1, + 2, … in the order of its list.
class TPanou final : public TObjComanda {
public:
    TPanou(TOVEngineBase& engine, const TNewPanel& panel);
    explicit TPanou(TOVEngineBase& engine); ///< without an outline, for readers and copies
    ~TPanou() override;

    std::vector<std::unique_ptr<TFereastraUsa>> FFerestreUsi;
    std::vector<std::unique_ptr<TProfilLegatura>> FProfileLegatura;
    std::unique_ptr<TFormaNereg> FFormaNereg; ///< a rectangle around all of them
    std::unique_ptr<TProfileSupPeLaturi> FPrSup;
    std::unique_ptr<TAccesorii> FAccesorii; ///< also those of its windows

    TTermopan FTermopanImplicit;
    bool FSaAranjatManual = false; ///< its parts were placed by hand, and stay so
    std::vector<TVariabila> FVariabileAdausuriFaraFer; ///< of its price without the windows
    TPanelSelection FSelection;

    // Of its coupling profiles, additional profiles and accessories; read through their functions
    bool FInclusInComandaPrLegAdausTocAcc = false;
    bool FExclusLaListarePrLegAdausTocAcc = false;
    bool InclusInComandaPrLegAdausTocAcc() const;
    bool ExclusLaListarePrLegAdausTocAcc() const;
    void SetInclusInComandaPrLegAdausTocAcc(bool value);
    void SetExclusLaListarePrLegAdausTocAcc(bool value);

    // Windows
    TPointers<TFereastraUsa> FerestreUsi() const { return FFerestreUsi; }
    TFereastraUsa* FereastraUsa(int index) const { return ItemAt(FerestreUsi(), index); }
    TFereastraUsa* FereastraUsaDupaPozitie(int pozitie) const;
    TFereastraUsa* FereastraUsaSelectata() const;
    int IndexFereastraDupaPozitie(int pozitie) const;
    int UltimaPozitie() const { return FPozitie * 1000 + int(FFerestreUsi.size()); }

    // Coupling profiles
    TPointers<TProfilLegatura> ProfileLegatura() const { return FProfileLegatura; }
    TProfilLegatura* ProfilLegaturaDupaID(int idUnicProfil) const;

    // Its outline
    void CreazaFormaNeregImplicita(); ///< 1 by 1
    TFormaNereg* FN() const override { return FFormaNereg.get(); }
    TProfileSupPeLaturi& PrSup() const override { return *FPrSup; }
    TAccesorii& Accesorii() const override { return *FAccesorii; }

    // What it passes on to its windows
    void SetParinteComanda(TComandaCFU* order);
    void SetPozitie(int value) override;
    void SetAmplasare(const QString& value) override;
    bool swModificat() const override;
    bool swReConsum() const override;
    void SetswModificat(bool value) override;
    void SetswReConsum(bool value) override;
    void SetswVerificatIy(bool value) override;

    // What it doesn't
    void SetVariabileAdausuriFaraFer(std::vector<TVariabila> value);
    void SchimbaSimpluTermopan(TTermopan glass);
    void SchimbaSeriaSimpluFaraFerestre(const QString& serie, const QString& subSerie,
                                        const QString& tipMontaj, TTermopan glass);

    // Its size follows what it holds.
    double Width() const override;
    double Height() const override;
    double TotalWidth() const override;
    double TotalHeight() const override;

    // The rest of TObjComanda
    QString TipMontaj() const override { return FTipMontaj; }

    bool swReConsumNecesarInConsum() const override;

    void SetCodObj(const QString& value) override;
    void SetTipFereastra(const QString& value) override;
};

// An item of an order is a panel or else a window.

inline TPanou* AsPanel(TObjComanda& item) { ///< none for a window
    return dynamic_cast<TPanou*>(&item);
}
inline const TPanou* AsPanel(const TObjComanda& item) {
    return dynamic_cast<const TPanou*>(&item);
}
inline TFereastraUsa& AsWindow(TObjComanda& item) { ///< of one that is no panel
    return static_cast<TFereastraUsa&>(item);
}
inline const TFereastraUsa& AsWindow(const TObjComanda& item) {
    return static_cast<const TFereastraUsa&>(item);
}

/// The window itself, or those of a panel.
std::vector<TFereastraUsa*> WindowsOfItem(TObjComanda& item);
std::vector<const TFereastraUsa*> WindowsOfItem(const TObjComanda& item);

/// The pieces of its windows, in all its pieces.
int NrTotalFerestreUsi(const TPanou& panel);

// Its selected window or coupling profile, by position in the order
void SetPozFereastraUsaSel(TPanou& panel, int pozitie);
int IndexProfilLegaturaSel(const TPanou& panel); ///< these two are −1 for none
int PozProfilLegSel(const TPanou& panel);
void SetPozProfilLegSel(TPanou& panel, int pozitie);
