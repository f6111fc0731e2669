#include "engine/root/engine.h"

#include "engine/calc/consumption/consumption_helper.h"
#include "engine/core/functions_state.h"
#include "engine/designdb/database.h"
#include "engine/editing/properties/properties.h"
#include "engine/maintenance/catalogue_maintenance.h"
#include "engine/model/model_state.h"
#include "engine/operations/change/operations.h"
#include "engine/reports/listing.h"
#include "engine/rules/links/link_rules.h"
#include "engine/rules/script-hosts/accessory_script.h"
#include "engine/rules/script-hosts/cutting_script.h"
#include "engine/rules/script-hosts/glass_script.h"
#include "engine/rules/script-library/script_functions.h"
#include "tracking/schema/tracking_database.h"

namespace {

/// Makes a service, and lets the lower rooms find it in each of those places.
template <class T, class... TPlaces>
std::unique_ptr<T> StartService(TOVEngineBase& engine, TPlaces&... places) {
    auto service = std::make_unique<T>(engine);
    (places.Set(service.get()), ...);
    return service;
}

} // namespace

TOVEngine::TOVEngine(TOVTrsEngineV2& translation, const TEngineOptions& options)
    : TOVEngineBase(translation, options) {
    FFunctiiDateP = StartService<TFunctiiDateProd>(*this);
    OpenCatalogue();
    ReadCatalogue();

    FVarDefO = StartService<TVariabile_DefOchiuri>(*this, VarDefO);
    FOperations = StartService<TOperations>(*this, Operations);
    FProprietati = StartService<TProprietati>(*this);
    FScriptFunctions = StartService<TFunctions>(*this, ScriptFunctions);
    FScriptAcc = StartService<TScriptAccesorii>(*this, ScriptAcc);
    FScriptTerm = StartService<TScriptTermopan>(*this, ScriptTerm);
    FScriptDeb = StartService<TScriptDebitare>(*this, ScriptDeb);
    FLegaturi = StartService<TLegaturi>(*this, Rules, Legaturi);
    FConsumHelper = StartService<TConsumHelper>(*this, Calculation);
}

TListare& TOVEngine::StartListing() {
    if (!FListare)
        FListare = std::make_unique<TListare>(*this);
    return *FListare;
}

TOVEngine::~TOVEngine() {
    FunctiiOV().FormePredef_Free(); // orders, while the services are still there
}

TRezultatConectare TOVEngine::ConnectDesignDatabase(const TOptiuniConectare& options) {
    if (!FDateLoc)
        FDateLoc = std::make_unique<TDateLoc>(*this);
    return FDateLoc->Conecteaza(options);
}

TDateOVTarkon& TOVEngine::ConnectTrackingDatabase() {
    if (!FDateOVTarkon) {
        FDateOVTarkon = std::make_unique<TDateOVTarkon>(DateLoc().ucDL);
        DateOVTarkon.Set(FDateOVTarkon.get());
    }
    try {
        FDateOVTarkon->Conectare_OVTarkon();
    } catch (const ETarkonPreaVechi&) {
        SetswProgramulSeInchideFortat(true);
        throw;
    }
    return *FDateOVTarkon;
}
