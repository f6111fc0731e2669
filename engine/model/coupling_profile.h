#pragma once

#include "engine/model/fwd.h"
#include "engine/records/profile.h"
#include "foundation/geometry/points.h"

/// One piece of a window in a panel.
struct TFerUsaSelectata {
    int Poz = 0;   ///< the window's position
    int NrBuc = 0; ///< which of its pieces, from 0

    bool operator==(const TFerUsaSelectata&) const = default;
};

/// The straight bar that joins two windows of a panel. Its place is in the panel's coordinates.
class TProfilLegatura {
public:
    explicit TProfilLegatura(TPanou& panel) : FParintePanou(&panel) {}

    TPanou* const FParintePanou;

    TProfil FProfil;
    TPozitieProfil FPozitie = ppORIZONTAL;
    double FLungime = 0;
    double FGrosime = 0;
    double FLeft = 0;
    double FTop = 0;

    bool FLivrarePeFer = false; ///< it is delivered mounted on a window:
    int FIndexFerPtLivrare = 0; ///< the one with this index in the panel

    // The pieces that touch its corners, while a common arch is made
    TFerUsaSelectata FFerUsaStSus;
    TFerUsaSelectata FFerUsaStJos;
    TFerUsaSelectata FFerUsaDrSus;
    TFerUsaSelectata FFerUsaDrJos;

    // What the calculation left
    QString FSubPozitie;
    QString FSubPozitie2;
    double FMateriale_Pret_Elm = 0;
    double FMateriale_GreutateKg_Elm = 0;

    // Setters that mark the panel
    void SeteazaCodOtel(const QString& cod, const QString& den, const QString& functieDXF,
                        bool swIx);
    void SetLivrarePeFer(bool value);
    void SetIndexFerPtLivrare(int value);

    double Width() const { return FPozitie == ppORIZONTAL ? FLungime : FGrosime; }
    double Height() const { return FPozitie == ppORIZONTAL ? FGrosime : FLungime; }
    double Right() const { return FLeft + Width(); }
    double Bottom() const { return FTop + Height(); }
    TPointD LeftTop() const { return {FLeft, FTop}; }
    TPointD RightTop() const { return {Right(), FTop}; }
    TPointD LeftBottom() const { return {FLeft, Bottom()}; }
    TPointD RightBottom() const { return {Right(), Bottom()}; }
    double Left_Privitor() const; ///< as the viewer sees it
    double UnghiDreaptaFaxaDeAxaX() const { return FPozitie == ppORIZONTAL ? 0 : 90; }
    double SuprafataMP() const { return FLungime * FGrosime / 1'000'000; }

    int PozitieNrInPanou(int index) const; ///< its position in the order
    TFereastraUsa* FereastraDeCareAparinte() const;
    TPozitieProfilSDSJ PozProfilSTDR() const; ///< on which side of that window it lies
};
