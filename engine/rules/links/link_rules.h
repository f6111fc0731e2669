#pragma once

#include "engine/core/seams/rules.h"
#include "engine/rules/links/consumption_state.h"
#include "engine/rules/links/link_lists.h"
#include "engine/rules/links/link_requests.h"
#include "engine/rules/script-hosts/function_script.h"
#include "engine/rules/script-library/func_script_val.h"

/// The engine's link rules: `engine.Legaturi()`. A catalogue row carries a link list, whose items
/// are built-in rules (built-in/) or functions of the catalogue's script. They add articles to the
/// consumption, whose own lists are run in turn; docs/link-rules.md tells them all.
///
/// Every operation leaves the context, `TabLeg` and `Val` as it found them, also when it raises.
/// The cursors of the catalogue's tables move.
class TLegaturi final : public IRules, public TConsumptionState {
public:
    explicit TLegaturi(TOVEngineBase& engine);
    ~TLegaturi() override;

    TOVEngineBase& FOVEng;
    TBazaDateCDS* const FTab; ///< the engine's TabConsDeb; null without a catalogue
    TTabelePentruLegaturi TabLeg;
    TLinkContext Context;
    TFuncScriptVal IFuncScriptVal;
    TScriptFunctii& ScriptFunc() { return FScriptFunc; }

    bool swCuMontaj = false;           ///< the order is priced with installation
    bool swSeVerificaLegaturi = false; ///< lists are being checked: no condition ends one

    void ReseteazaVariabileI();  ///< forgets the tables, the parts and the caller; the node stays
    void RefreshTabeleBD();      ///< reopens the tables of fillings
    double CostOraMunca() const; ///< of an hour of labour, by the settings
    QString ValutaOraMunca() const;
    QString FunctiiArticol(const TDataSet& table) const; ///< the list of its current row

    // Running a list. False when a condition or a script function has ended it.
    bool PrelucreazaLegaturiProfile(const QString& legaturi, const TLinkCaller& caller,
                                    const TProfileLinks& bar);
    bool PrelucreazaLegaturiFeronerie(const QString& legaturi, const TLinkCaller& caller,
                                      const THardwareLinks& hardware);
    bool PrelucreazaLegaturiMontajFer(const QString& legaturi, const TLinkCaller& caller,
                                      const TMountingLinks& mounting, TFereastraUsa& window);
    bool PrelucreazaLegaturiMontajPanou(const QString& legaturi, const TLinkCaller& caller,
                                        const TMountingLinks& mounting, TPanou& panel);
    bool PrelucreazaLegaturiGeam(const QString& legaturi, const TLinkCaller& caller,
                                 const TGlassLinks& glass);
    bool PrelucreazaLegaturiScurgere(const QString& legaturi, const TLinkCaller& caller,
                                     const TLinkTables& tables, TFereastraUsa& window,
                                     double nrBuc);
    bool PrelucreazaLegaturiSprosuri(const QString& legaturi, const TLinkCaller& caller,
                                     const TGlazingBarLinks& bars);
    bool PrelucreazaLegaturiImbinari(const QString& legaturi, const TLinkCaller& caller,
                                     const TLinkTables& tables, TLatura& latura2);
    bool PrelucreazaLegaturiOptiuniSel(const QString& legaturi, const TLinkCaller& caller,
                                       const TLinkTables& tables, TFereastraUsa& window);
    bool PrelucreazaLegaturiAccesorii(const QString& legaturi, const TLinkCaller& caller,
                                      const TAccessoryLinks& accessory);
    /// A script's error raises EDoNotSendException.
    bool PrelucreazaLegaturiPlusIF(const QString& links, const TConditionContext& context) override;

    // The consumption
    /// Completes the article from its rows, and adds it to the row of its category and code. Raises
    /// Exception for a quantity or price that is no finite number.
    TResultAdaugaArticol AdaugaArticol(const TArticolConsum& article);
    QString TraduceTextConsum(const QString& text) const; ///< if the settings say so
    /// 0 for an unknown currency; none while the base currency is worth nothing.
    std::optional<double> InBaseCurrency(double value, const QString& currency) const;
    /// The order's exchange rates, or the catalogue's for a currency that is newer than the order.
    TDataSet& RatesFor(const QString& currency) const;

    // What a list would give. No consumption is written.
    /// The profiles' table stands on the profile.
    TArrayOfTCodOtelDXF CoduriOtelDinProfil(TZDClientDataSet& profiles, TZDClientDataSet* prices,
                                            const TProfil& profile, const TLocProfil& place,
                                            const TSteelScanOptions& options);
    /// The bars that a list gives the cut list, and theirs in turn. `run` runs it by one of the
    /// operations above, for the same thing as the consumption does. `owner` is the profile whose
    /// list it is, and `fixings` what is fixed to that bar.
    TArrayOfTProfilLung ProfileDinMLPerML(const std::function<void()>& run,
                                          const TProfil& owner = {},
                                          const TArrayOfLegT& fixings = {});
    /// The same for the parts of an accessory that are cut to size.
    TArrayOfTAccesoriuDebitare ArticoleDeDebitatDinAccExp(const QString& legaturi,
                                                          const TLinkCaller& caller,
                                                          const TAccessoryLinks& accessory);
    /// The bar inside the glass that goes with the applied bar of the current row.
    QString CodSpIntPtSpApl(const TDataSet& table);
    TGlazingBarJoints CodTeuCruceCapatDinSprosuri(TDataSet& table, const QString& codSpros,
                                                  const QString& catCulSpros);
    bool FunctiePlusIf(const QString& name) const;    ///< it is a condition
    bool FunctieDimDebGen(const QString& name) const; ///< it gives bars to cut

    // What the catalogue's script is asked at fixed points. It adds no articles there.
    /// The profile's colour code. A script may also change its colours.
    QString FunctieCodCuloare(TProfil& profile, TFereastraUsa* window,
                              const TColourCodeTables& tables, TStringTreeNode* messages);
    /// For the article of the table's current row.
    void FunctieTermenAprovizionareProfil(const TProfil* profile, TSupplyTerms& terms,
                                          TDataSet* articles, TStringTreeNode* messages);
    bool FunctieNoDeburringWelding(TFereastraUsa& window, TStringTreeNode* messages) override;
    QString FunctieAutomataTipFereastra(TFereastraUsa& window, TStringTreeNode* messages) override;
    bool FunctieAddGlassToOVTarkon(TOchi& opening, TStringTreeNode* messages);
    bool Functie_ModifyOrderAccessoryAfterWindowsConsumption(TAccesorii& accCom,
                                                             TStringTreeNode* messages);
    QVariant FunctieArmaturaSel(const QString& name, const QStringList& parameters,
                                const QString& profileCode, const TCuloareSimplu& colour) override;
    QString FunctiePostProcesareCampSup(const QString& function, const QString& value,
                                        TComandaCFU* order, TStringTreeNode* messages) override;

    // The rest of IRules
    TGlassScriptResult ExecuteGlassScript(TDataSet& script, TDataSet& glass,
                                          const TGlassScriptInput& pane) override;
    bool TrebuieRecalculatScriptul(TAccesorii& accessories, int index,
                                   const TAccessoryScript& script) override;
    void RunAccessoryScript(TAccesorii& accessories, int index,
                            const TAccessoryScript& script) override;
    void DrawAccessoryScript(TAccesorii& accessories, int index, const TAccessoryScript& script,
                             const TAccessoryCanvas& place) override;
    TArrayOfTCodOtelDXF CoduriOtelDinProfil(TDataSet& profiles, TDataSet& prices,
                                            const TProfil& profile,
                                            const TLocProfil& place) override;
    bool ExistaFunctieScript(const QString& name) override;

    // For rules and scans
    /// The list of an article that a rule has just added, in the context of that rule.
    bool PrelucreazaLegaturiArticol(const QString& legaturi, const QString& cod, double cant,
                                    double nrBuc, const QString& apelant);
    /// The conditions of a list, for the context's openings and side.
    bool ConditionsHold(const QString& legaturi, bool asksScript);
    bool ExecutaFunctie(const QString& name, const QStringList& param); ///< a built-in rule
    TScriptFunctionResult ExecutaFunctieScript(const QString& name, const QStringList& param,
                                               TTipApelFunctieScript kind);
    void IncarcaValoriScript(); ///< fills `Val` from the context
    void IncarcaValoriScriptFeronerie();
    void LoadDueScriptValues();
    std::shared_ptr<const TLinkList> Items(const QString& legaturi); ///< each text is parsed once
    bool IsWellFormed(const TLinkItem& item) const;                  ///< else it is reported
    void Tell(TStringTreeNode* node, const QString& message) const;  ///< without a node, the user

private:
    /// Runs a list in the context that `prepare` makes of the present one.
    template <class TPrepare>
    bool RunFor(const QString& legaturi, const TLinkCaller& caller, const TPrepare& prepare);
    bool PrelucreazaLegaturi(const QString& legaturi, const QString& apelant);
    bool RunItems(const TLinkList& items);
    bool ExecutaFunctieDinScript(const QString& name, const QStringList& param);
    bool RunRule(const TRule& rule, const QString& name, const QStringList& param);
    bool AskConditionScript(const TLinkItem& item);
    void BeginScan(TLinkScan& scan);
    bool ScanFunction(const TLinkItem& item);
    void PassOn(const TScriptFunctionResult& result, TTipApelFunctieScript kind) const;

    TScriptFunctii FScriptFunc;
    QHash<QString, std::shared_ptr<const TLinkList>> FParsed;
    std::vector<const TLinkList*> FOpenLists; ///< the outermost first
    bool FNestedTooDeep = false;              ///< since the outermost list began
    bool FCoduriOtelDinProfil_DejaApelat = false;
};

/// Puts the context, the tables and `Val` back when it goes.
class TLinkScope {
public:
    explicit TLinkScope(TLegaturi& links);
    ~TLinkScope();
    TLinkScope(const TLinkScope&) = delete;
    TLinkScope& operator=(const TLinkScope&) = delete;

private:
    TLegaturi& FLinks;
    TLinkContext FContext;
    TTabelePentruLegaturi FTables;
    TFuncScriptVal FValues;
};
