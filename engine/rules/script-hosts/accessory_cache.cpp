/*
 * Gathers the values that an accessory's script receives and decides from them whether its kept
 * answers can be used again. AccessoryScriptParameters builds the list for a run,
 * RememberScriptInputs stores a part of it in the cache, and IsScriptCacheStale later compares a
 * fresh list with what was stored. Storing and comparing go through the same two tables, so an
 * input added to a table takes part in both.
 */
#include "engine/rules/script-hosts/accessory_cache.h"

#include "engine/core/engine_base.h"
#include "engine/design/articles/accessory_parents.h"
#include "engine/model/accessories.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/translation_engine.h"
#include "platform/script/formatting.h"

namespace {

// Lives only while one parameter is computed. It holds references, so it must not be kept beyond
// that, and the index is there because the questions about the parent are put to the list.
struct TAccessoryInList {
    const TAccesoriu& Entry;
    const TAccesorii& List;
    int Index;
};

struct TComputedParameter {
    const char* Name;
    QVariant (*Value)(const TAccessoryInList&);
};

// The field is a template argument, so each use becomes an ordinary function whose address fits
// the Value pointer of the table. The two templates below work in the same way.
template <auto Field>
QVariant OfEntry(const TAccessoryInList& accessory) {
    return accessory.Entry.*Field;
}

template <auto Ask>
QVariant OfParent(const TAccessoryInList& accessory) {
    return Ask(accessory.List, accessory.Index);
}

template <auto Field>
QVariant OfParentsColour(const TAccessoryInList& accessory) {
    return CuloareParinte(accessory.List, accessory.Index).*Field;
}

// The kind of parent belongs to the list as a whole, so the entry and its index play no part.
QVariant TypeOfParent(const TAccessoryInList& accessory) {
    return int(accessory.List.TipParinte());
}

// The names are what scripts see. The input tables below look parameters up by the same texts, so
// a name changed here must be changed there too; otherwise the lookup finds nothing and the
// compiler does not notice.
constexpr TComputedParameter ComputedParameters[] = {
    {"Angle1", OfEntry<&TAccesoriu::U1>},
    {"Angle2", OfEntry<&TAccesoriu::U2>},
    {"ParentType", TypeOfParent},
    {"Width", OfEntry<&TAccesoriu::X>},
    {"Height", OfEntry<&TAccesoriu::Y>},
    {"AccColor", OfEntry<&TAccesoriu::Culoare>},
    {"AccColorCode", OfEntry<&TAccesoriu::CodCuloare>},
    {"DelivOnWnd", OfEntry<&TAccesoriu::LivrarePeFer>},
    {"ParentOutsideOpening", OfParent<DeschidereExtCcvParinte>},
    {"ParentOpeningType", OfParent<TipDeschidereCcvParinte>},
    {"ParentSashCode", OfParent<CodCcvParinte>},
    {"ParentThresholdCode", OfParent<CodPragParinte>},
    {"ParentDownFrameCode", OfParent<CodRamaJosParinte>},
    {"ParentDornmass", OfParent<DornmassParinte>},
    {"ParentHandleHeight", OfParent<InaltimeManerFaltParinte>},
    {"ParentIntHandleCode", OfParent<CodManerIntParinte>},
    {"ParentExtHandleCode", OfParent<CodManerExtParinte>},
    {"ParentProfileSeries", OfParent<SerieProfileParinte>},
    {"ParentProfileSubSeries", OfParent<SubSerieProfileParinte>},
    {"ParentWidth", OfParent<WidthParinte>},
    {"ParentTotalWidth", OfParent<TotalWidthParinte>},
    {"ParentHeight", OfParent<HeightParinte>},
    {"ParentTotalHeight", OfParent<TotalHeightParinte>},
    {"ParentBaseColor", OfParentsColour<&TCuloareSimplu::Baza>},
    {"ParentIntColor", OfParentsColour<&TCuloareSimplu::AplInt>},
    {"ParentExtColor", OfParentsColour<&TCuloareSimplu::AplExt>},
    {"ParentGlass", OfParent<TermopanParinte>},
    {"ParentGlassThickness", OfParent<GrosimeTermopanParinte>}};

struct TMeasuredInput {
    const char* Name;
    double TAccScriptCache::*Kept;
    double Tolerance;
};
// A difference has to exceed the tolerance to count: an angle going from 45 to 45.005 keeps the
// cached answer, while 45.02 asks for a new run.
constexpr TMeasuredInput MeasuredInputs[] = {{"Angle1", &TAccScriptCache::InAngle1, 0.01},
                                             {"Angle2", &TAccScriptCache::InAngle2, 0.01},
                                             {"Width", &TAccScriptCache::InWidth, 0.001},
                                             {"Height", &TAccScriptCache::InHeight, 0.001}};

// These are compared exactly, including case. A parameter that is in neither table, nor among the
// two compared separately in InputsDiffer, does not cause a new run by its change alone.
constexpr std::pair<const char*, QString TAccScriptCache::*> TextInputs[] = {
    {"AccColor", &TAccScriptCache::InAccColor},
    {"ParentProfileSeries", &TAccScriptCache::InParentProfileSeries},
    {"ParentProfileSubSeries", &TAccScriptCache::InParentProfileSubSeries},
    {"ParentBaseColor", &TAccScriptCache::InParentBaseColor},
    {"ParentIntColor", &TAccScriptCache::InParentIntColor},
    {"ParentExtColor", &TAccScriptCache::InParentExtColor},
    {"ParentGlass", &TAccScriptCache::InParentGlass}};

/// The last of that name: a computed parameter wins over the accessory's own.
QVariant ParameterNamed(const QList<TOVNameValuePair>& parameters, const char* name) {
    // Searches from the end because computed parameters are appended after the accessory's own. If
    // its own list has a Width of 100 and the computed one is 250, the result is 250. A name that
    // is absent gives an empty variant, which reads as 0, false or an empty text.
    const auto found =
        std::find_if(parameters.rbegin(), parameters.rend(),
                     [&](const auto& parameter) { return parameter.Name == QLatin1String(name); });
    return found == parameters.rend() ? QVariant() : found->Value;
}

bool InputsDiffer(const TAccScriptCache& cache, const QList<TOVNameValuePair>& parameters) {
    for (const TMeasuredInput& input : MeasuredInputs)
        if (std::abs(ParameterNamed(parameters, input.Name).toDouble() - cache.*input.Kept) >
            input.Tolerance)
            return true;
    for (const auto& [name, kept] : TextInputs)
        if (ParameterNamed(parameters, name).toString() != cache.*kept)
            return true;
    return ParameterNamed(parameters, "DelivOnWnd").toBool() != cache.InDelivOnWnd ||
           ParameterNamed(parameters, "ParentGlassThickness").toInt() !=
               cache.InParentGlassThickness;
}

bool IsScriptNewer(const QDateTime& script, const QDateTime& kept) {
    const double scriptDays = Pascal::DaysOf(script);
    const double keptDays = Pascal::DaysOf(kept);
    // A kept date of 0 days counts as older than a script with any later date, whatever the
    // rounded comparison says.
    return MaiMicRotunjit(keptDays, scriptDays, -7) || (keptDays == 0 && scriptDays > 0);
}

} // namespace

QList<TOVNameValuePair> AccessoryScriptParameters(TAccesorii& accessories, int index,
                                                  bool paramsInit) {
    // The entry is dereferenced for every computed parameter, so an index without an accessory has
    // to stop here.
    const TAccesoriu* entry = accessories.PAccesoriu(index);
    if (!entry)
        throw Exception(QString("There is no accessory at index %1").arg(index));
    // Works on a copy, so the computed values are not added to the accessory's own parameters.
    QList<TOVNameValuePair> parameters = entry->ScriptParams;
    for (const TComputedParameter& parameter : ComputedParameters)
        parameters.append({parameter.Name, parameter.Value({*entry, accessories, index})});
    // Comes last and therefore wins over an own parameter of the same name. It is not compared
    // with the cache, so it never makes an answer stale.
    parameters.append({"ParamsInit", paramsInit});
    return parameters;
}

const QStringList& ComputedAccessoryParameterNames() {
    // Built once, on the first call, from the table that also supplies the values, so a new row
    // there shows up in both.
    static const QStringList names = [] {
        QStringList all = {"ParamsInit"};
        for (const TComputedParameter& parameter : ComputedParameters)
            all << parameter.Name;
        return all;
    }();
    return names;
}

// Needs the same parameters that the script was run with; otherwise the next check compares with
// values that did not lead to the kept answer. The script's date, the used tables and swReScript
// are not touched here.
void RememberScriptInputs(TAccScriptCache& cache, const QList<TOVNameValuePair>& parameters) {
    for (const TMeasuredInput& input : MeasuredInputs)
        cache.*input.Kept = ParameterNamed(parameters, input.Name).toDouble();
    for (const auto& [name, kept] : TextInputs)
        cache.*kept = ParameterNamed(parameters, name).toString();
    cache.InDelivOnWnd = ParameterNamed(parameters, "DelivOnWnd").toBool();
    cache.InParentGlassThickness = ParameterNamed(parameters, "ParentGlassThickness").toInt();
}

bool IsScriptCacheStale(const TOVEngineBase& engine, const TAccScriptCache& cache,
                        TTipScriptAcc kind, const QDateTime& dataModifScript,
                        const QList<TOVNameValuePair>& parameters) {
    // Any one reason is enough, and the tables that the script used are asked about only when
    // nothing else calls for a run. A description also depends on the language: with equal inputs
    // it is still stale if the cache has no text in the current one.
    return cache.swReScript || IsScriptNewer(dataModifScript, cache.DataModifScript) ||
           InputsDiffer(cache, parameters) ||
           (kind == TTipScriptAcc::Descriere &&
            !cache.ExistaDescriereInLimba(engine.TrsEng().LangASCIIName())) ||
           engine.ScriptFunctions().Tables.AnyChangedSince(cache.OutUsedScriptTablesList);
}
