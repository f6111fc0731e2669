#pragma once

#include "engine/editing/properties/facade.h"
#include "engine/model/window.h"
#include "platform/data/client_dataset.h"

/// The properties of the mullion that is selected in a window. Without one, writes do nothing; and
/// one that the window can't be built with leaves the mullion as it was.
class TProprietatiBandou : public TFacade {
public:
    explicit TProprietatiBandou(TOVEngineBase& engine);

    void SetFerUsa(TFereastraUsa* window); ///< one without a selected mullion counts as none
    TFereastraUsa* FerUsa() const { return FFerUsa; }
    bool BandouSelectatValid() const;

    // Lists to choose from: the profiles that suit its place and colour, and the steels of the
    // current one of those.
    TDataSet& cdsBandou() { return FcdsBandou; }
    TDataSet& cdsOtel() { return FcdsOtel; }
    QStringList CompleteazaListaProfile(); ///< "code, name" for each row of cdsBandou
    int IndexProfilSelectat() const { return FcdsBandou.RecNo() - 1; } ///< among those lines

    const TProfil& Profil() const;                 ///< with its variant and its steel
    void SetProfil(QString cod, QString varianta); ///< one of cdsBandou, with the current steel
    void SetProfilDupaIndex(int index);
    void SetOtel(const QString& cod, const QString& functieDXF);

    const QString& Culoare() const { return FCuloare; } ///< its base colour
    void SetCuloare(const QString& value);

    // Only in a shaped window
    double UnghiAbsolut() const;
    void SetUnghiAbsolut(double value);
    double HBolta() const; ///< with its direction as the sign
    void SetHBolta(double value);

private:
    TCuloareSimplu WantedColour() const; ///< with the window's foils
    void RefaceTabeleBandou();
    void RefaceTabelOtel();
    bool ExcludesFrenchMullions() const;
    void ApplyCurrentProfile();

    TFereastraUsa* FFerUsa = nullptr;
    QString FCuloare;
    TClientDataSet FcdsBandou;
    TClientDataSet FcdsOtel;
};

/// Gives the selected mullion of a shaped window an arch. Answers the window that stands in its
/// place; none when it stays as it was.
TFereastraUsa* BendSelectedMullion(TFereastraUsa& window, double height);

/// The length of a coupling profile.
class TProprietatiPrLeg {
public:
    void SetPrLeg(TProfilLegatura* coupling) { FPrLeg = coupling; }
    TProfilLegatura& PrLeg() const { return Bound(FPrLeg); }

    double Length() const;
    void SetLength(double value); ///< unless the catalogue allows less in its direction

private:
    TProfilLegatura* FPrLeg = nullptr;
};
