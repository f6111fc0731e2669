#pragma once

#include "engine/core/seams/glass_script.h"
#include "engine/core/seams/script_values.h"

#include <QDateTime>
#include <QRect>
#include <QVariant>

class TAccesorii;
class TComandaCFU;
class TDataSet;
class TFereastraUsa;
class TLatura;
class TOchi;
class TStringTreeNode;
class TVCLCanvasEml;
struct TImpartLat;

/// What the conditions of a link list are asked about.
struct TConditionContext {
    TOchi* OchiBaza = nullptr; ///< whose hardware is being chosen
    TOchi* Ochi = nullptr;     ///< the leaf that the article is for
    TPozitieProfilSDSJ PosLatura = ppNu;
    /// Script functions see these, with that leaf and side. Without them they are passed over.
    const TScriptValues* Values = nullptr;
};

/// Where a bar stands, for the rules that choose its steel.
struct TLocProfil {
    double Lung = 0;
    TOchi* Ochi = nullptr;
    TPozitieProfilSDSJ Pos = ppNu;
    TLatura* Latura = nullptr;
    TImpartLat* ImpartLat = nullptr; ///< of a mullion
    int IndexBnd = -1;
};

/// One of the scripts of an accessory's row in the catalogue.
struct TAccessoryScript {
    TTipScriptAcc Kind;
    QString Text;
    QString CommonUnit;
    QDateTime DataModifScript;
};

/// Where an accessory's script draws.
struct TAccessoryCanvas {
    TVCLCanvasEml* Canvas = nullptr;
    QRect Area = {}; ///< in pixels, with the border
    int Border = 0;
    TTipFiltruDesenAcc Filtru = TTipFiltruDesenAcc::Nedefinit; ///< which of its faces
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

    /// Whether what the accessory keeps of that script is out of date.
    virtual bool TrebuieRecalculatScriptul(TAccesorii& accessories, int index,
                                           const TAccessoryScript& script) = 0;
    /// Runs it for both faces; what it makes, and its error, stand in the accessory's cache for
    /// that kind. A drawing is made on no canvas: 1000 by 1000 pixels at 96 DPI, with a border
    /// of 5.
    virtual void RunAccessoryScript(TAccesorii& accessories, int index,
                                    const TAccessoryScript& script) = 0;
    /// The same for a drawing that is fitted into an area.
    virtual void DrawAccessoryScript(TAccesorii& accessories, int index,
                                     const TAccessoryScript& script,
                                     const TAccessoryCanvas& place) = 0;

    /// The steels that the link list of the table's current row gives a bar, with its chosen one.
    virtual TArrayOfTCodOtelDXF CoduriOtelDinProfil(TDataSet& profiles, TDataSet& prices,
                                                    const TProfil& profile,
                                                    const TLocProfil& place) = 0;
    virtual bool ExistaFunctieScript(const QString& name) = 0;
    /// What a script function answers for the steel of a profile: entries as lines, or a Boolean.
    virtual QVariant FunctieArmaturaSel(const QString& name, const QStringList& parameters,
                                        const QString& profileCode,
                                        const TCuloareSimplu& colour) = 0;

    /// What a script function makes of the value that an order gives a plant's own column.
    virtual QString FunctiePostProcesareCampSup(const QString& function, const QString& value,
                                                TComandaCFU* order, TStringTreeNode* messages) = 0;

    // What the catalogue's script functions say of a window: whether its corners are welded without
    // a bead, and its type.
    virtual bool FunctieNoDeburringWelding(TFereastraUsa& window, TStringTreeNode* messages) = 0;
    virtual QString FunctieAutomataTipFereastra(TFereastraUsa& window,
                                                TStringTreeNode* messages) = 0;
};
