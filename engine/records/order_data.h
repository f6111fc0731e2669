#pragma once

#include "foundation/records/name_values.h"
#include "foundation/records/version.h"

#include <QDateTime>

// Whom an order is for and where it came from. A date that isn't set is invalid.

struct TDateClient {
    QString Titlu;
    QString Nume1;
    QString Nume2;
    QString Nume3;
    QString Tel;
    QString Mobil;
    QString Fax;
    QString eMail;
    QString Strada;
    QString CodPostal;
    QString Oras;
    QString Judet;
    QString Tara;
    QDateTime DataCreare;
    QString CodClient;
    QString Categorie;
    bool PersoanaJuridica = false; ///< a company
    QString CIF;                   ///< its tax number
    QString NrRegCom;              ///< and that in the trade register

    bool operator==(const TDateClient&) const = default;
};

/// How far a delivery goes. The texts are the road-distance service's.
struct TDistLiv {
    int Km = 0;
    QString destination_addresses;
    QString origin_addresses;
    QString distance_text;
    QString distance_value;
    QString status;
    bool IntrodusManual = false;

    void SeteazaValuareManual(int km);
    bool operator==(const TDistLiv&) const = default;
};

struct TDateOferta {
    QString Obs;
    QDateTime DataCreare;
    QDateTime DataModificare;
    QDateTime DataLivrare;
    QDateTime DataMontaj;
    QDateTime DataComandaFerma;

    QString StradaLivrare;
    QString CodPostalLivrare;
    QString OrasLivrare;
    QString JudetLivrare;
    QString TaraLivrare;
    TDistLiv DistLiv;

    int CodUnicOferta = 0;
    int CodUnicOfertaAnterior = 0; ///< of the offer that it was made from
    QString CodPunctOfertare;
    QString NrCheieOfertare; ///< the installation that made it
    QString ComandaFerma;
    QString Dealer;

    // Regional warehouse, production centre, glass supplier, a list of the plant's own, label type.
    QString DZ_Cod;
    QString DZ_Denumire;
    QString CP_Cod;
    QString FT_Cod;
    QString Div1_Cod;
    QString Label_Cod;

    int NrOfertaClient = 0;
    double TotalPret = 0;
    bool EsteAprobataT = false; ///< technically approved
    QString TextAprobataT;
    QString NrFisiereCNC;
    QList<TOVNameValuePairStr> CampSup; ///< the plant's own fields

    // Empty for a field that isn't there. Names are found in any letter case.
    QString ValoareCampSup(const QString& name) const;
    QString ValoareCampSup(int index) const { return CampSup.value(index).Value; }
    QString NumeCampSup(int index) const { return CampSup.value(index).Name; }

    bool operator==(const TDateOferta&) const = default;
};

/// Who made or calculated something, when, and with what.
struct TDateCreare {
    QDateTime Data;
    QString NumeUtilizator;
    QString NrCheie; ///< the installation's number
    QString BazaDeDate;
    QString VersiuneOV; ///< "Major.Minor.Release.Build"
    QString ZoneOf;

    // Of VersiuneOV: 0 when it is empty, EConvertError when it holds something else than numbers.
    int MajorVersion() const;
    TZDVersion ZDVersion() const { return TZDVersion::FromString(VersiuneOV); }
    int Version() const { return ZDVersion().ToInteger(); }

    bool operator==(const TDateCreare&) const = default;
};
