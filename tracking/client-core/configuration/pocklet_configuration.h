#pragma once

#include "tracking/client-core/connection/connection.h"

#include <QFlags>

/// The screens that a hand-held can offer. Its app knows them by these numbers.
enum class TOptiunePocklet {
    InregLocatie = 1 << 1,
    InregLocatieCadru = 1 << 2,
    InregLocatieProfil = 1 << 3,
    CrearePachet = 1 << 4,
    ContinutPachet = 1 << 5,
    LivrareDupaNumar = 1 << 6,
    LivrareDupaGrupa = 1 << 7,
    LocatiiComanda = 1 << 8,
    GestiuneResturiDinOpti = 1 << 9,
    LocatiiTocCcv = 1 << 10,
};
Q_DECLARE_FLAGS(TSetOfOptiuniPocklet, TOptiunePocklet)
Q_DECLARE_OPERATORS_FOR_FLAGS(TSetOfOptiuniPocklet)

/// The configurations of the hand-helds, and the one chosen for this session.
class TConfigPocklet {
public:
    explicit TConfigPocklet(TOVConnection& connection) : FConnection(connection) {}

    // Those that can be chosen, in the order of their names
    QStringList ListaCoduri() { return Visible("Cod"); }
    QStringList ListaDenumiri() { return Visible("Denumire"); }

    /// One that is missing or hidden leaves none chosen.
    void SetCodConfig(const QString& code);
    TSetOfOptiuniPocklet Optiuni() const { return FOptiuni; }
    int NrPost() const { return FNrPost; } ///< the workstation; 0: none

private:
    QStringList Visible(const QString& column);

    TOVConnection& FConnection;
    TSetOfOptiuniPocklet FOptiuni;
    int FNrPost = 0;
};
