#pragma once

#include <QList>
#include <QString>

/// What a profile is in a window. Files and scripts hold the ordinals.
enum class TTipProfilSimplu : quint8 {
    Nedeterminat,
    Toc,
    Prag,
    Ccv,
    Bandou,
    Stulp,
    Otel,
    Lacrimar,
    AdausToc,
    Imbinare,
    Bagheta,
    SupBagheta,
    SprosInt,
    SprosExt
};

/// How a length is adjusted for consumption: not at all, by the bar optimiser, or up to whole bars.
/// Files hold the ordinals.
enum class TTipAjustareConsum {
    tacNu,
    tacOptiPtConsum,
    tacRotunjesteInSusLaBara,
    tacOptiPtConsum_Manual
};

/// The catalogue's mark: empty, "B" for whole bars, anything else for the optimiser.
TTipAjustareConsum MarcajXBInValoare(const QString& mark);

/// The operations that a machine carries out on a cut piece.
struct TCotaAditionala {
    QString Cod;
    double Cota = 0;
};

struct TCote {
    double CotaX = 0;
    double Lung = 0;
    QList<TCotaAditionala> CoteAditionale;
    QString CodTarkon;
    QString ObsTarkon;
    QString TabelSursa;
};

struct TPrelucrare {
    bool InvSens = false;
    QString Unealta;
    QString UnealtaOrig;
    QString UnealtaOpusa;
    QList<TCote> Cote;
};

using TPrelucrari = QList<TPrelucrare>;
