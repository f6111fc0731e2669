// The steel in a bar, chosen by its length and its place.

#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/model/frame.h"
#include "engine/model/window.h"
#include "engine/rules/built-in/articles.h"
#include "engine/rules/links/table_rows.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/translation/messages.h"

namespace {

// Chooses the steel for a bar and adds it to the bar's articles. Choosing and adding are kept
// apart: a rule's Run goes through ChosenSteel, which calls the same rule's Steel function and
// looks up the code it returns, while Steel and Codes add no article themselves. A choice holds a
// code and an index that counts through the alternatives which the arguments offer. SteelRules
// binds these functions by name, and each rule made by SteelRule applies to straight bars only.
bool IsStraightBar(const TRuleCall& call) {
    return !call.I.LaturaCurbata();
}

/// A profile that names its one steel gets no other, and that is reported.
bool TakesChosenSteel(const TRuleCall& call) {
    // With IswAreArmaturiOptionale set, the profile's own steel does not stand in the way. Callers
    // must stop on false, as the message has been given by then.
    if (call.I.IProfil.CodOtel.isEmpty() || call.I.IswAreArmaturiOptionale)
        return true;
    call.Report(call.RS().rsProfilulXAreOArmatura_FunctiiOtelExcluse, {call.I.IApelant});
    return false;
}

// By length. From `first` on the arguments are pairs of a steel and the length from which it is
// taken.

bool LeastLengthsAreWhole(const TRuleCall& call, int first) {
    // The lengths stand at first + 1, first + 3 and so on, so for Otel3 with `first` = 1 they are
    // the third and the fifth argument. The check ends at the first bad one, which keeps it to one
    // message.
    for (int at = first + 1; at < call.Count(); at += 2)
        if (!call.IsWhole(at))
            return false;
    return true;
}

/// The bar's own length decides whether it gets any, `span` which.
TSteelChoice SteelByLength(const TRuleCall& call, int first, double span) {
    // The order matters: lengths are proved whole before Whole reads them, and a missing first
    // pair is caught before its length is read. A bar shorter than the first length gets nothing,
    // even if `span` is long enough.
    if (!LeastLengthsAreWhole(call, first) || first + 1 >= call.Count() ||
        !IsAtLeast(call.I.ILungime, call.Whole(first + 1)))
        return {};
    TSteelChoice choice;
    // The walk ends at the first length that `span` does not reach, so the pairs must stand in
    // rising order. With S1, 0, S2, 1200, S3, 1201 and a span of 1200 it ends on S2, index 1.
    for (int at = first; at + 1 < call.Count() && IsAtLeast(span, call.Whole(at + 1)); at += 2)
        choice = {call.Text(at), (at - first) / 2};
    return choice;
}

// `first` is a template argument so that an instance fits the plain function pointer in Codes. It
// skips the leading arguments that are no steels: one side for Otel3, a side and the opening types
// for OtelCcv2.
template <int first>
QStringList SteelsOfPairs(const QStringList& param) {
    QStringList codes;
    for (int at = first; at < param.size(); at += 2)
        codes.append(param[at]);
    return codes;
}

/// All bars of a frame or sash get the steel of its longest.
TSteelChoice AlegeCodOtel2(const TRuleCall& call) {
    const TLinkContext& c = call.I;
    double span = c.ILungime;
    const QString& type = c.IProfil.TipProfilConsDeb;
    // Other profiles, such as mullions, keep to their own length. An irregular outline is measured
    // side by side, any other by the larger of width and height.
    if (c.IOchi && (RO_ProfilToc(type) || RO_ProfilCcv(type))) {
        if (const TFormaNereg* shape = c.IOchi->FormaNereg())
            for (const TLatura* side : shape->Laturi())
                span = std::max(span, side->Length());
        else
            span = std::max({span, c.IOchi->FWidth, c.IOchi->FHeight});
    }
    return SteelByLength(call, 0, span);
}

// Unlike Otel2, this goes by the bar's own length alone, so a short and a long side of one frame
// may get different steels. A bar on a side that the first argument does not name gets an empty
// choice.
TSteelChoice AlegeCodOtel3(const TRuleCall& call) {
    return NamesSide(call.Text(0), call.I.IPozitie) ? SteelByLength(call, 1, call.I.ILungime)
                                                    : TSteelChoice();
}

// An argument that is a steel, or an Otel2 or Otel3 of its own

bool IsSteelExpression(const QString& text) {
    // The bracket is part of the test, so a plain code that merely begins with Otel2 or Otel3 is
    // still taken as a code.
    return text.startsWith(u"Otel2(", Qt::CaseInsensitive) ||
           text.startsWith(u"Otel3(", Qt::CaseInsensitive);
}

// A nested expression is judged for the same bar, through its rule's Steel and not its Run, so
// nothing is added here. Its rule is used only after IsWellFormed has accepted the item.
TSteelChoice SteelOfArgument(const TRuleCall& call, const QString& text) {
    if (!IsSteelExpression(text))
        return {text};
    const TLinkItem item = ParseLinkItem(text);
    if (!call.Links.IsWellFormed(item))
        return {};
    return item.Rule->Steel(TRuleCall(call.Links, *item.Rule, item.Param));
}

// Counts the alternatives in an argument. The character after "Otel" tells the two forms apart:
// Otel2 with four arguments has 4 / 2 = 2, Otel3 with five has (5 - 1) / 2 = 2, as its first is a
// side.
int NrVarianteOtel(const QString& text) {
    if (!IsSteelExpression(text))
        return 1;
    const int count = int(ParseLinkItem(text).Param.size());
    return (text[4] == u'2' ? count : count - 1) / 2;
}

// Nested expressions are spread out into their codes in place, so the list keeps the order of the
// arguments. Arguments beyond `count` are ignored.
template <int count>
QStringList SteelsOfArguments(const QStringList& param) {
    QStringList codes;
    for (const QString& text : param.mid(0, count)) {
        if (IsSteelExpression(text))
            AdaugaProfileDinFunctieDebitareFaraExecutie(text, codes);
        else
            codes.append(text);
    }
    return codes;
}

// In sashes

TSteelChoice AlegeCodOtelCcv(const TRuleCall& call) {
    const TLinkContext& c = call.I;
    if (!call.HasAtLeast(2))
        return {};
    if (const TOchi* holder = c.HolderOfSash()) {
        // The handle's side goes before the test for a sash that does not open. On the right, the
        // third argument replaces the second if it is given.
        if (c.IPozitie == c.IOchi->FParinteRama->FPozLaturaManer)
            return {call.Text(c.IPozitie == ppDr && !call.Text(2).isEmpty() ? 2 : 1)};
        if (!call.Text(3).isEmpty() &&
            (holder->FModDeschidere == mdFIX || holder->FModDeschidere == mdCF))
            return {call.Text(3)};
    }
    return SteelOfArgument(call, call.Text(0));
}

TSteelChoice AlegeCodOtelCcv2(const TRuleCall& call) {
    const TLinkContext& c = call.I;
    if (!IsStraightBar(call) || !call.HasAtLeast(3) || !TakesChosenSteel(call))
        return {};
    const TOchi* holder = c.HolderOfSash();
    // Outside a sash the rule gives nothing. While links are being checked, a profile whose table
    // row has a sash type is spared the message.
    if (!holder) {
        if (!call.Links.swSeVerificaLegaturi || !RO_ProfilCcv(TextIn(c.ITable, "Tip_Profil")))
            call.Report(call.RS().rsXFunctiaXSePoateFolosiDoarLaCcv, {c.IApelant, call.Rule.Nume});
        return {};
    }
    // The second argument is a list parted by spaces and compared by whole words, so "OS obd" fits
    // a sash of type OBD.
    if (!NamesSide(call.Text(0), c.IPozitie) ||
        !call.Text(1).split(u' ').contains(holder->OpeningType(), Qt::CaseInsensitive))
        return {};
    return SteelByLength(call, 2, c.ILungime);
}

/// The opening whose hardware counts for the context's bar: the one that holds its sash, or else
/// the first, from its own on, that is no empty active leaf with such hardware on that bar.
const TOchi* LeafOfSteel(const TLinkContext& c, bool (*hasHardware)(const TOchi&)) {
    if (!c.IOchi || c.HolderOfSash())
        return c.HolderOfSash();
    const int bar = c.IOchi->ProfilLatura(c.IPozitie).IDUnicProfil;
    const std::vector<TOchi*>& all = c.IOchi->FParinteFereastraUsa->FOchiuri;
    const TOchi* leaf = c.IOchi;
    size_t passed = 0;
    // The leaves are compared by the identity of the profile on that side. `passed` bounds the
    // walk, which ends in null when every opening is such a leaf.
    while (!leaf->Rama() && leaf->FActiv && hasHardware(*leaf) &&
           leaf->ProfilLatura(c.IPozitie).IDUnicProfil == bar && passed < all.size())
        leaf = all[passed++];
    return passed < all.size() ? leaf : nullptr;
}

bool HasLockCylinder(const TOchi& leaf) {
    return TOwnCursor(leaf.FcdsSetFer.get()).Find("TipArticol", {"Butuc"});
}

bool HasDoorHardware(const TOchi& leaf) {
    return leaf.OpeningProduct() == u"Usa";
}

bool IsHandleSideOf(const TOchi& leaf, TPozitieProfilSDSJ side) {
    return leaf.Rama() && PozLaturaManerChiarSiFaraManer(*leaf.Rama()).Latura == side;
}

// Turning the opening direction round swaps the side: OS lies right when it opens inwards and left
// when outwards, OD the other way about. Other opening types have no such side.
bool IsLockSideOf(const TOchi& leaf, TPozitieProfilSDSJ side) {
    const QString mode = leaf.OpeningType();
    return (mode == u"OS" || mode == u"OD") &&
           side == ((mode == u"OS") == leaf.FDeschidereInterior ? ppDr : ppSt);
}

/// The second argument on that side of an active leaf with such hardware, else the first.
template <bool (*hasHardware)(const TOchi&), bool (*isSide)(const TOchi&, TPozitieProfilSDSJ)>
TSteelChoice SteelOnLockSide(const TRuleCall& call) {
    if (!IsStraightBar(call) || !call.HasArguments("tt") || !TakesChosenSteel(call))
        return {};
    const TOchi* leaf = LeafOfSteel(call.I, hasHardware);
    if (!leaf || !leaf->FActiv || !hasHardware(*leaf) || !isSide(*leaf, call.I.IPozitie))
        return SteelOfArgument(call, call.Text(0));
    // The index runs on through both arguments. If the first is Otel2(S1, 0, S2, 1200), it holds
    // two alternatives, and a plain second argument gets index 2.
    TSteelChoice choice = SteelOfArgument(call, call.Text(1));
    choice.Index += NrVarianteOtel(call.Text(0));
    return choice;
}

// Adding it

std::optional<TRuleArticle> ChosenSteel(const TRuleCall& call) {
    const QString code = call.Rule.Steel(call).Cod;
    return code.isEmpty() ? std::nullopt : FindArticle(call, code);
}

// NamedSteel and the choosers of Otel2 and Otel3 do not look at the profile's own steel, so it is
// checked here before choosing.
void AddSteelByLength(const TRuleCall& call) {
    if (!TakesChosenSteel(call))
        return;
    if (const auto steel = ChosenSteel(call))
        AddBar(call, *steel, {call.I.ILungimeO, call.I.ICant});
}

/// A sash's steel may come cut to size.
void AdaugaArticolOtel(const TRuleCall& call) {
    // TakesChosenSteel is not asked here: OtelCcv does so before the call, and the other rules
    // that run this do so while choosing.
    auto steel = ChosenSteel(call);
    if (!steel)
        return;
    // Steel counted in pieces ("buc") is entered as one piece a bar, without loss. Any other unit
    // goes in by length.
    if (steel->UM != u"buc") {
        AddBar(call, *steel, {call.I.ILungimeO, call.I.ICant});
        return;
    }
    steel->Pierdere = 0;
    steel->Cantitate = steel->NrBuc = call.I.ICant;
    call.Links.AdaugaArticol(*steel);
    RunListOfBar(call, *steel, {1, call.I.ICant});
}

void Otel2(const TRuleCall& call) {
    if (call.Count() == 0 || call.Count() % 2 != 0)
        call.Report(call.RS().rsXFunctiaXNecesitaNrParParametrii,
                    {call.I.IApelant, call.Rule.Nume});
    else if (LeastLengthsAreWhole(call, 0))
        AddSteelByLength(call);
}

void Otel3(const TRuleCall& call) {
    // One side and at least one pair make three arguments, and further pairs keep the number odd.
    // Whether the lengths are whole is checked later, and just for a bar on the named side.
    if (call.Count() < 3 || call.Count() % 2 == 0)
        call.Report(call.RS().rsXFunctiaXNecesitaNrImparParametrii,
                    {call.I.IApelant, call.Rule.Nume});
    else
        AddSteelByLength(call);
}

void OtelCcv(const TRuleCall& call) {
    if (TakesChosenSteel(call))
        AdaugaArticolOtel(call);
}

TRule SteelRule(const QString& name, const char* arguments, void (*run)(const TRuleCall&),
                TSteelChoice (*choose)(const TRuleCall&),
                QStringList (*codes)(const QStringList&)) {
    return {.Nume = name,
            .Arguments = arguments,
            .Run = run,
            .Applies = IsStraightBar,
            .Steel = choose,
            .Codes = codes};
}

TSteelChoice NamedSteel(const TRuleCall& call) {
    return {call.Text(0)};
}

} // namespace

// Rules with a null argument pattern count their arguments themselves, in Run or while choosing.
TRules SteelRules() {
    return {
        SteelRule("Otel", "t", AddSteelByLength, NamedSteel, nullptr),
        SteelRule("Otel2", nullptr, Otel2, AlegeCodOtel2, SteelsOfPairs<0>),
        SteelRule("Otel3", nullptr, Otel3, AlegeCodOtel3, SteelsOfPairs<1>),
        SteelRule("OtelCcv", "tt*", OtelCcv, AlegeCodOtelCcv, SteelsOfArguments<4>),
        SteelRule("OtelCcv2", nullptr, AdaugaArticolOtel, AlegeCodOtelCcv2, SteelsOfPairs<2>),
        SteelRule("OtelCcvButuc", nullptr, AdaugaArticolOtel,
                  SteelOnLockSide<HasLockCylinder, IsHandleSideOf>, SteelsOfArguments<2>),
        SteelRule("OtelCcvUsa", nullptr, AdaugaArticolOtel,
                  SteelOnLockSide<HasDoorHardware, IsLockSideOf>, SteelsOfArguments<2>),
        {"OtelAles"}, // where the chosen steel stands among the others
    };
}
