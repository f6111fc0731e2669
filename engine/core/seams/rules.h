#pragma once

#include "engine/core/seams/glass_script.h"
#include "engine/core/seams/script_values.h"

class TDataSet;
class TFereastraUsa;
class TOchi;
class TStringTreeNode;

/// What the conditions of a link list are asked about.
struct TConditionContext {
    TOchi* OchiBaza = nullptr; ///< whose hardware is being chosen
    TOchi* Ochi = nullptr;     ///< the leaf that the article is for
    TPozitieProfilSDSJ PosLatura = ppNu;
    /// Script functions see these, with that leaf and side. Without them they are passed over.
    const TScriptValues* Values = nullptr;
};

/// What the lower rooms ask of the catalogue's link rules and scripts.
class IRules {
public:
    virtual ~IRules() = default;

    /// Whether all conditions of a link list hold. Its other entries are passed over.
    virtual bool PrelucreazaLegaturiPlusIF(const QString& links,
                                           const TConditionContext& context) = 0;

    /// Runs the script of one table's current row for the glass of the other's, adding no articles.
    virtual TGlassScriptResult ExecuteGlassScript(TDataSet& script, TDataSet& glass,
                                                  const TGlassScriptInput& pane) = 0;

    virtual bool ExistaFunctieScript(const QString& name) = 0;
    /// What a script function answers for the steel of a profile: entries as lines, or a Boolean.
    virtual QVariant FunctieArmaturaSel(const QString& name, const QStringList& parameters,
                                        const QString& profileCode, const TCuloareSimplu& colour) = 0;

    // What the catalogue's script functions say of a window: whether its corners are welded without
    // a bead, and its type.
    virtual bool FunctieNoDeburringWelding(TFereastraUsa& window, TStringTreeNode* messages) = 0;
    virtual QString FunctieAutomataTipFereastra(TFereastraUsa& window,
                                                TStringTreeNode* messages) = 0;
};
