#pragma once

#include "engine/catalogue/catalogue_tables.h"
#include "engine/model/order.h"

#include <map>

class TStringTreeNode;

enum class TArticleState { Current, Replaced, Unknown };

/// Gives a sash's hardware the name that its set has in that list today.
void TakeNewSetName(TDataSet& sets, TFeronerie& key);

/// Looks the articles of one order up in the catalogue, and gives those that were renamed their new
/// identity. It remembers each replacement, so that the user is asked once.
class TReplacements {
public:
    TReplacements(TComandaCFU& order, TTipVerificareComanda level);

    /// For the profiles and hardware that follow; false when the catalogue lacks it.
    bool UseSeries(const QString& series);

    // Articles that are hidden in the catalogue are reported under the node.
    TArticleState CheckProfile(TProfil& profile, const TFereastraUsa* window,
                               TStringTreeNode& node);
    TArticleState CheckGlass(TTermopan& glass);
    void CheckHardware(TFeronerie& key);
    void CheckAccessories(TAccesorii& list, TStringTreeNode& node);

private:
    /// A steel, as it replaces another.
    struct TOtel {
        QString CodN, DenN, FunctiiDXFN;
    };
    struct TProf {
        QString CodN, VariantaN, DenN;
        TOtel Otel;
    };
    using TProfileKey = std::array<QString, 4>; ///< series, code, variant, steel

    bool ApplyKnownSteel(TProfil& profile);
    bool ApplyKnownProfile(TProfil& profile);
    bool CheckSteel(TProfil& profile, const TFereastraUsa* window, TStringTreeNode& node);
    void GiveUsualSteel(TProfil& profile, TStringTreeNode& node);
    std::optional<TOtel> SuccessorOfSteel(const TProfil& profile, const TFereastraUsa* window);
    TOtel SteelOfEntry(const QString& entry);
    TProf ProfileOfCurrentRow(const TProfil& old);
    bool AskForProfile(const TProfil& profile, const TFereastraUsa* window);
    bool AskForGlass(const TTermopan& glass);
    void WarnIfHidden(const TDataSet& row, TStringTreeNode& node) const;

    TComandaCFU& FOrder;
    TOVEngineBase& FEngine;
    TTipVerificareComanda FLevel;
    TBazaDateCDS FTab; ///< its own, since somebody else's filter would hide articles
    std::map<TProfileKey, TProf> FProfiles;
    std::map<std::pair<QString, QString>, TOtel> FSteels; ///< by series and code
    std::map<QString, TTermopan> FGlass;
};
