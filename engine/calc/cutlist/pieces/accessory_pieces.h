#pragma once

#include "engine/calc/cutlist/pieces/walk.h"
#include "engine/records/accessory.h"
#include "engine/rules/links/link_requests.h"
#include "engine/rules/script-hosts/accessory_methods.h"

/// Writes what is cut for one entry of a list of accessories.
class TAccessoryPieces {
public:
    TAccessoryPieces(TCutListRun& run, TAccesorii& list, int index)
        : FRun(run), FList(list), FIndex(index) {}

    void AdaugaAccesoriuDimDebitare(); ///< one of the catalogue's accessories
    void AdaugaAccesoriuProfil();      ///< a profile that is sold by the metre

private:
    TAccesoriu& Entry() const; ///< raises Exception when a script has deleted it
    int Copies() const;
    bool LocateAccessory(const QString& name) const;
    void CitesteCuloriAccesoriu();

    TPiesaDebitare NewPiece(const TAccesoriu& accessory, int copies) const;
    TDate_DimDebGen NewDetails(TZDClientDataSet* articles) const;
    TDimensiuni_DimDebGen SizeAsOrdered(double length, const TDataSet& article) const;
    /// Answers how many pieces it is; none when that is no whole number.
    std::optional<int> AdaugaAccesoriuLaLungime();

    // Its parts. `whole` is the entry, or a part of it that is an accessory itself, of which
    // `inEachCopy` go into one copy of the entry.
    void AdaugaArticoleDebitatDinAccExp(TAccesoriu& whole, int inEachCopy = 1);
    void AdaugaRandAccesoriuDebitare(const TAccesoriu& whole, const TAccesoriuDebitare& part,
                                     int group);

    // Those that its script adds (accessory_script.cpp)
    void AdaugaArticoleleDinScriptAcc();
    void AdaugaInListaAccScript();
    bool AsksForOwnColour(const QString& category, const TScriptPlace& caller,
                          const QString& message) const;
    void ScriptAdaugaArticolDebitare(const TAccessoryCutItem& item);
    void ScriptAdaugaArticol(const TAccessoryItem& item);
    void ScriptAdaugaRamaSudura(const TAccessoryWeldingFrame& frame);

    TCutListRun& FRun;
    TAccesorii& FList;
    const int FIndex;
    TZDClientDataSet* FColours = nullptr;
    TZDClientDataSet* FComponents = nullptr;
    QString FGrupa;
    QStringList FAncestors;        ///< the accessories that are being taken apart
    int FListaAccScriptIndex = -1; ///< of a scripted one, which its pieces tell
    bool FIgnoraScript = false;    ///< it is running; its calls count when they are played again
    int FGrupaInSertar = 0;        ///< of the script's next piece
};
