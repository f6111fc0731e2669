#pragma once

#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/create/series_tables.h"

/// What a profile is looked up for.
struct TCulCeruta {
    const TObjComanda& ObjVechi; ///< the item that is being rebuilt
    TCuloareSimplu Culoare;
    TStringTreeNode* Nod = nullptr;
    bool ReportsMissing = true;
    TPozitieProfilSDSJ Pozitie = ppNu;
    QString TipFerUsa = {};
};

/// The tables of one series at a time, and the profiles that an operation finds in them. An object
/// serves one operation, over as many items as that has.
class TColourTables {
public:
    TColourTables(TOVEngineBase& engine, TOperatieSchimbCuloare operatie)
        : FOperatie(operatie), FOVEng(engine) {}

    const TOperatieSchimbCuloare FOperatie;

    /// Raises Exception for an unknown series, and for a new colour that it lacks.
    void DeschideTabele(const QString& series, const QString& subSeries,
                        const TCuloareSimplu& colour);
    /// None while the operation goes without the catalogue.
    TSeriesTables* Tables() const { return FIsOpen ? FTab.get() : nullptr; }

    /// The old one where there is no other.
    TProfil ProfilInCuloareNoua(const TProfil& old, const TCulCeruta& wanted);
    QString HardwareColour(const TCuloareSimplu& colour, bool opensInward) const;

private:
    void CheckColour(const TCuloareSimplu& colour) const;
    void ShowProfilesFor(const TObjComanda& item);
    bool LocateOwnRow(const TProfil& profile) const;
    bool LocateInCategory(const TProfil& old, const QString& category) const;
    TProfil InNewColour(const TProfil& old, const TCulCeruta& wanted);
    TProfil Refreshed(const TProfil& old, const TCulCeruta& wanted);
    void CompleteazaOtelProfil(TProfil& profile, const TProfil& old, const QString& itemType) const;

    TOVEngineBase& FOVEng;
    std::unique_ptr<TSeriesTables> FTab;
    bool FIsOpen = false;
};
