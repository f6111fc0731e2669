#pragma once

#include "foundation/drawing/tools.h"
#include "foundation/records/colours.h"
#include "foundation/records/name_values.h"

#include <QDateTime>
#include <QImage>

#include <vector>

class TAccesorii;
class TObjComanda;

/// A piece on an optimised bar, as it is drawn.
struct TProfilAfis {
    double Lung = 0;
    double LungT = 0; ///< with its cuts
    double LungInitial = 0;
    double GrosT = 0; ///< a cut's width
    double U1 = 0;
    double U2 = 0;
    bool ExDebInOpti = false; ///< left out of the plan
};

/// An optimised bar, as it is drawn.
struct TImpartireAfis {
    double LungBara = 0;
    double C_Total = 0;
    bool swRestulSeTaieInDoua = false; ///< the offcut is cut in two
    double LungRest = 0;
    std::vector<TProfilAfis> Profile;
};

/// An accessory that a report has drawn or described by its script.
struct TAccCuScript {
    QString SubPozitie;
    QString Denumire;
    QString Culoare;
    QString CodCuloare;
    bool LivrarePeFer = false;
    QString Obs;
    double Cantitate = 0;
    double ScriptParamW = 0;
    double ScriptParamH = 0;
    QList<TOVNameValuePair> ScriptParams;
    QString ScriptDesen;
    QString ScriptCommonUnit;
    QDateTime DataModifScript;
    TAccesorii* Accesorii = nullptr; ///< the list in which it stands, at IndexAcc
    int IndexAcc = 0;
};

/// One of its properties ("Width", "AccName" …) or parameters, in any letter case; else Null.
QVariant ValoareAccScript(const TAccCuScript& accessory, const QString& name);

enum class TFormatDocument { fdJPEG, fdPDF, fdPNG, fdEMF, fdHTML };
using enum TFormatDocument;

/// In the order of the setting's numbers.
enum class TCheckBoxState { cbUnchecked, cbChecked, cbGrayed };
using enum TCheckBoxState;

/// How windows are drawn for reports, and what the report in hand draws from. Whoever changes a
/// switch for one drawing puts it back.
class TDefinitiiRapoarte {
public:
    // The report in hand.
    std::vector<TObjComanda*> ListaObj;
    std::vector<TAccCuScript> ListaAccScript;
    std::vector<QImage> ListaImaginiBMP; ///< pictures of profiles
    std::vector<TImpartireAfis> ListaImpartiriOpti;
    void FreeListaImaginiProfile() { ListaImaginiBMP.clear(); }
    void FreeListaImpartiriOpti() { ListaImpartiriOpti.clear(); }

    bool ListareLaImprimata = false;
    bool ListareColor = false;
    TCheckBoxState ListareFeronerie = cbGrayed; ///< whether hardware is drawn
    double GrosimeLinii = 0;
    TVCLFontEml FontImplicit;
    bool swInghesuieCotele = false; ///< dimension lines stand close
    bool swDesenInSistemImperial = false;
    bool swDesenHideHardwareSetName = false;

    // What is highlighted: a profile, in a colour, and a filling from 1 on.
    int MARCARE_IDUnicProfil = -2;
    TColor CULOARE_IDUnicProfil = 0;
    int MARCARE_NrTermopan = -1;

    /// Millimetres with at most that many decimals, or inches.
    QString DimToText(double millimetres, int decimals) const;
    /// The number at an index from 0 of "12;7;30"; −1 when none stands there.
    static int GasesteValoare(const QString& list, int index);
};
