/*
 * Starts an engine on its own sample catalogue and lets tests change that catalogue while the
 * engine runs. A change is saved through the engine's cache first; ReadAgain then makes the
 * holders of open tables take it up.
 */
#include "engine/testing/test_engine.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/functions_state.h"
#include "engine/core/variables.h"
#include "engine/maintenance/catalogue_maintenance.h"
#include "engine/testing/neutral_rules.h"
#include "foundation/settings/setari_date.h"

// TTestEngineGround is the first base, so the installation and the translation exist before
// TOVEngineBase receives them.
TTestEngine::TTestEngine()
    : TOVEngineBase(
          Translation,
          {.Cai = Installation.Cai(), .LogShowMessage = true, .HostLog = [](const QString&) {}}),
      FRules(std::make_unique<TNeutralRules>()) {
    const TFunctiiDateProd maintenance(*this);
    if (!BazaDateDisponibila())
        throw Exception("The sample catalogue doesn't open: " + Log().join('\n'));
    OpenCatalogue();
    // The rules are in place before the catalogue is read.
    Rules.Set(FRules.get());
    ReadCatalogue();
}

TTestEngine::~TTestEngine() = default;

void TTestEngine::AddRows(const QString& fileName, const QString& rows) {
    AddCatalogueRows(DateCache(), fileName, rows);
    ReadAgain();
}

void TTestEngine::ChangeRows(const QString& fileName, const QString& filter,
                             const QVariantMap& values) {
    ChangeCatalogueRows(DateCache(), fileName, filter, values);
    ReadAgain();
}

void TTestEngine::ReadAgain() {
    // Tables that are already open keep their old rows until they are reopened, so this comes
    // before ReadCatalogue.
    TabConsDeb().RedeschideToateTabele();
    FunctiiOV().Tab().RedeschideToateTabele();
    if (const auto& settings = VarOV().SetariDate)
        settings->InchideFisierSetari();
    ReadCatalogue();
}
