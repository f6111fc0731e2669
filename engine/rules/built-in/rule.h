#pragma once

#include "engine/rules/links/link_rules.h"
#include "engine/vocabulary/caller.h"

class TOVTrsStringsV2;
class TRuleCall;

/// How the bars that a rule gives the cut list get their colours.
enum class TCutColouring { None, WithFoils, BaseOnly, Cladding };

/// The bars that a rule stands for. The articles' table stands on their row.
struct TRuleCuts {
    std::vector<double> Lengths = {};
    QString Cod = {};
    TCutColouring Colouring = TCutColouring::None;
    TCuloareSimplu Culori = {};
    int NrBuc = 1;  ///< of each length
    double U1 = -1; ///< −1 where the rule gives no angle
    double U2 = -1;
    double UBeta1 = 90;
    double UBeta2 = 90;
    bool EsteArticolLaBucata = false;
    std::optional<TProfil> Profil = {}; ///< for which its own list runs, if not for the context's
};

struct TSteelChoice {
    QString Cod = {}; ///< empty for none
    int Index = 0;    ///< among the rule's alternatives, which tells its drawing function
};

/// Of a rule that runs another one when its condition holds.
struct TRuleWrapper {
    int NameAt = 0; ///< the argument that names the other rule; its own arguments follow
    int LeastArguments = 0;
    bool ReadsSeries = false; ///< tables of the profile's series
};

/// A built-in rule: a row in the table of its family.
struct TRule {
    QString Nume;
    /// A letter for each argument: t any text, i a whole number, r a real one. Those behind a "|"
    /// may be left out, and a "*" takes any number of further ones. Without any the rule checks
    /// them itself.
    const char* Arguments = nullptr;
    void (*Run)(const TRuleCall&) = nullptr; ///< none for what only marks a list
    /// Where it doesn't, it does nothing and says nothing, not even of its arguments.
    bool (*Applies)(const TRuleCall&) = nullptr;

    // Of conditions and wrappers. The negative twin is asked with `positive` false, and doesn't
    // always say the opposite.
    bool (*Condition)(const TRuleCall&, bool positive) = nullptr;
    bool IsPositive = true;
    TRuleWrapper Wrapper = {};

    // What scans collect
    TRuleCuts (*Cuts)(const TRuleCall&) = nullptr;
    TSteelChoice (*Steel)(const TRuleCall&) = nullptr;
    QStringList (*Codes)(const QStringList& param) = nullptr; ///< if not just its first argument

    bool IsCondition() const { return Nume.startsWith(u'+'); } ///< ends a list where it fails
};
using TRules = std::vector<TRule>;

const TRules& AllRules();
const TRule* FindRule(const QString& name); ///< in any letter case; null for none

// The families
TRules ConditionRules();
TRules QuantityRules();
TRules LengthRules();
TRules SashRules();
TRules SteelRules();
TRules JointRules();
TRules LabourRules();
TRules DrainageRules();
TRule AccessoryExpressionRule();
TRule ProfileExpressionRule();

/// One use of a rule: its arguments, and the context in which it stands. Its messages go to the
/// context's node, and nowhere without one.
class TRuleCall {
public:
    TRuleCall(TLegaturi& links, const TRule& rule, const QStringList& param)
        : Links(links), I(links.Context), Tab(links.TabLeg), Rule(rule), Param(param) {}

    TLegaturi& Links;
    const TLinkContext& I;
    const TTabelePentruLegaturi& Tab;
    const TRule& Rule;
    const QStringList& Param;

    bool Run() const;        ///< false only from a condition
    bool IsAccepted() const; ///< it applies, and its arguments are right
    bool Holds() const { return Rule.Condition(*this, Rule.IsPositive); }

    // Arguments, from 0. One that is missing is empty.
    int Count() const { return int(Param.size()); }
    QString Text(int index) const { return Param.value(index); }
    int Whole(int index) const;
    double Real(int index, double missing = 0) const;
    // These report what isn't so, under the rule's name unless another is given.
    bool HasArguments(const char* kinds) const;
    bool HasAtLeast(int count, const QString& name = {}) const;
    bool IsWhole(int index, const QString& name = {}) const;
    bool IsReal(int index) const;
    /// Scripts write numbers as the engine's locale does, link lists always with a point.
    QString WithPoint(QString number) const;

    // Messages
    const TOVTrsStringsV2& RS() const;
    TApelant Caller() const { return {I.INod, I.IApelant, I.IFunctie}; }
    QString Label() const;     ///< "B70.101 (mlPerml)"
    QString PathLabel() const; ///< "B70.101 (mlPerml(G1, 0))"
    void Report(const QString& format, const QStringList& values) const;
    void ReportText(const QString& text) const;
};

/// The geometry's lengths miss whole millimetres by binary roundings. These don't count.
bool IsAtLeast(double length, double least);

// Where rules apply
inline bool InOpening(const TRuleCall& call) {
    return call.I.IOchi != nullptr;
}
inline bool InWindow(const TRuleCall& call) {
    return call.I.IFereastra != nullptr;
}
