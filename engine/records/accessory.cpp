/*
 * Interprets the stored fields of an accessory: how many pieces it stands for, which cache belongs
 * to a script, what a script parameter is worth, and what the catalogue's wording means. Units and
 * parameter names are compared without regard to case, but languages and catalogue phrases must
 * match exactly. The piece count goes through the unit tests, and parameter lookups try the given
 * list before the accessory's own colour fields.
 */
#include "engine/records/accessory.h"

#include "foundation/numbers/rounding.h"
#include "foundation/text/variants.h"

#include <algorithm>
#include <limits>
#include <ranges>

namespace {

bool SameName(const QString& a, const QString& b) {
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

/// Units that say how an accessory is calculated; each counts pieces.
bool IsCalculatedUnit(const QString& unit) {
    // A unit added here becomes a counted one too, and UM_PentruClient shows it to the client as
    // "buc".
    static const QStringList units{"ex", "tabel", "tab", "functii", "script"};
    return units.contains(unit, Qt::CaseInsensitive);
}

bool IsCountedUnit(const QString& unit) {
    static const QStringList units{"buc", "per", "set"};
    return units.contains(unit, Qt::CaseInsensitive) || IsCalculatedUnit(unit);
}

// The first match wins when a name is repeated. The pointer leads into the caller's list, so it
// must not outlive a change to that list.
const TOVNameValuePair* FindParam(const QList<TOVNameValuePair>& params, const QString& name) {
    for (const TOVNameValuePair& param : params)
        if (SameName(param.Name, name))
            return &param;
    return nullptr;
}

} // namespace

QString TAccScriptCache::OutDescription(const QString& language) const {
    const auto entry =
        std::ranges::find(OutDescriptionList, language, &TAccScriptDescriptionLang::Lang);
    // An empty result may also be a stored empty description; ExistaDescriereInLimba tells the two
    // apart.
    return entry == OutDescriptionList.end() ? QString() : entry->Desc;
}

void TAccScriptCache::SetOutDescription(const QString& language, const QString& description) {
    const auto entry =
        std::ranges::find(OutDescriptionList, language, &TAccScriptDescriptionLang::Lang);
    // Replacing an existing entry keeps one description per language, which matters because
    // OutDescription returns the first it finds.
    if (entry == OutDescriptionList.end())
        OutDescriptionList.push_back({language, description});
    else
        entry->Desc = description;
}

bool TAccScriptCache::ExistaDescriereInLimba(const QString& language) const {
    return std::ranges::count(OutDescriptionList, language, &TAccScriptDescriptionLang::Lang) > 0;
}

double TAccesoriu::NrBucDinCantitate() const {
    // Without sizes, an uncounted unit's quantity is itself the length or area, so it is one
    // piece. For example, 2.5 "m" with X and Y at 0 gives 1, but with X at 1200 it gives 2.5.
    return X != 0 || Y != 0 || IsCountedUnit(UM) ? Cantitate : 1;
}

int TAccesoriu::NrBucIntegerDinCantitate() const {
    using TLimits = std::numeric_limits<int>;
    // The limits are applied in 64 bits, before the cast, so a count of 3000000000 becomes
    // 2147483647 instead of wrapping to a negative number.
    return int(
        std::clamp<qint64>(TrunchiazaPrecis(NrBucDinCantitate()), TLimits::min(), TLimits::max()));
}

QString TAccesoriu::UM_PentruClient() const {
    return IsCalculatedUnit(UM) ? "buc" : UM;
}

void TAccesoriu::ResetCache() {
    // A fresh cache has swReScript set, so this also marks all four scripts to run again.
    CacheConsumDeb = CacheDescriere = CacheDesen = CacheDesenVExt = {};
}

TAccScriptCache& TAccesoriu::Cache(TTipScriptAcc script) {
    switch (script) {
    case TTipScriptAcc::Descriere:
        return CacheDescriere;
    case TTipScriptAcc::Desen:
        return CacheDesen;
    case TTipScriptAcc::DesenVExt:
        return CacheDesenVExt;
    case TTipScriptAcc::ConsumDeb:
        break;
    }
    // ConsumDeb arrives here through its break, and so would a value outside the enumeration. The
    // caller gets the member itself, so writes through the reference change this accessory.
    return CacheConsumDeb;
}

bool TAccesoriu::HasScriptParam(const QString& name) const {
    return FindParam(ScriptParams, name) != nullptr;
}

QVariant TAccesoriu::ScriptParam(const QString& name) const {
    // A given parameter wins even when its value is empty; the colour fields are consulted only if
    // the name is absent.
    if (const TOVNameValuePair* param = FindParam(ScriptParams, name))
        return param->Value;
    if (SameName(name, "AccColor") && !Culoare.isEmpty())
        return Culoare;
    if (SameName(name, "AccColorCode") && !CodCuloare.isEmpty())
        return CodCuloare;
    return QVariant::fromValue(nullptr);
}

QString TAccesoriu::ScriptParamAsString(const QString& name) const {
    return VariantInText(ScriptParam(name));
}

double TAccesoriu::PretDinAdausuri() const {
    return ValoareVariabila(VariabileAdausuri, "PretTotal");
}

double TAccesoriu::PretMontajDinAdausuri() const {
    return ValoareVariabila(VariabileAdausuri, "PretTotalMontaj");
}

TTipSelectieOchi TAccesoriu::TipSelectieOchiAcc() const {
    static const QHash<QString, TTipSelectieOchi> meanings{
        {"Oricare", tsoOricare},
        {"Ochi cu cercevea", tsoOchiCuCcv},
        {"Ochi cu termopan", tsoOchiCuTermopan},
        {"Tocul ferestrei", tsoOchiRadacina},
        {"Tocul ferestrei (inclusiv panou)", tsoOchiRadacinaSiPanou},
        {"Ochi in tocul ferestrei", tsoOchiInToc},
        {"Tocul complet sau ochi neimpartit pe tocul de jos",
         tsoToculCompletSauOchiNeimpartitPeToculDeJos},
        {"Cercevea", tsoCcv},
        {"Dimensiunea totala a ferestrei", tsoDimTotaleFer},
        {"Dimensiunea totala a ferestrei (inclusiv panou)", tsoDimTotaleFerSiPanou}};
    // Unknown or empty wording gives tsoFARA, not tsoOricare, so a misspelt phrase does not turn
    // into "any opening".
    return meanings.value(TipSelectieOchi, tsoFARA);
}

TTipCalcCoteAcc TAccesoriu::TipCalcCoteAcc() const {
    static const QHash<QString, TTipCalcCoteAcc> meanings{{"De la axul profilelor", tccaAx},
                                                          {"De la cota de geam", tccaGeam},
                                                          {"De la cota de lumina", tccaLumina}};
    // Here unknown wording falls back to a real choice, the axis.
    return meanings.value(TipCalcCote, tccaAx);
}
