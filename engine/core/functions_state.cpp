/*
 * Holds the state behind the general functions: catalogue tables with their own cursors and the
 * name of the current catalogue. OpenTables has to run before Tab can answer. The name is looked
 * up in the open archive or in the root folder, and is remembered once it has been found.
 */
#include "engine/core/functions_state.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "platform/base/code_pages.h"

TFunctiiOV::TFunctiiOV(TOVEngineBase& engine) : FEngine(engine) {}
// Stands here because unique_ptr needs the whole of TBazaDateCDS, which the header only declares.
TFunctiiOV::~TFunctiiOV() = default;

TBazaDateCDS& TFunctiiOV::Tab() const {
    return Existing(FTab.get(), "catalogue");
}

void TFunctiiOV::OpenTables() {
    constexpr TTabeleBazaDate kinds{tabSeriiProfile,    tabSetariFeronerieImplicita,
                                    tabManopera,        tabUmpluturi,
                                    tabTipuriUmplutura, tabAdausuri,
                                    tabAdausuriMontaj,  tabArticoleFeronerie,
                                    tabFunctiiDXF,      tabProfile,
                                    tabProfilePreturi,  tabCulori,
                                    tabCuloriPlc,       tabCuloriApl,
                                    tabTransmitPrComb,  tabParamPerformanta};
    // Another call replaces the whole set, so references taken from Tab before it must not be used
    // afterwards.
    FTab = std::make_unique<TBazaDateCDS>(kinds, FEngine.DateCache());
    FTab->cdsArticoleFeronerie->SetIndexFieldNames("Cod_Mag");
    FTab->cdsProfile->SetIndexFieldNames("Cod_Mag;Varianta");
    FTab->cdsTransmitPrComb->SetIndexFieldNames("CodPrCcv;CodPrOchi");
}

QString TFunctiiOV::ExtrageNumeBazaDeDateActuala() const {
    if (!FEngine.CuBazaDeDate())
        return {};
    // An active archive alone decides: if it has no "!DBN", the name is empty and the file in the
    // root folder isn't asked.
    if (TFolderCache& cache = FEngine.DateCache(); cache.ArhivaOV_Active())
        return cache.FileExists("!DBN") ? DecodeText(cache.OpenFile("!DBN"), InstalledCodePage)
                                        : QString();
    const TCaiOrvanta& folders = FEngine.VarOV().Path;
    TFolderCache root(folders.sRootPath);
    if (!root.FileExists(folders.sDatePath_DBNames))
        return {};
    return root.OpenStrings(folders.sDatePath_DBNames).Lines().value(0);
}

const QString& TFunctiiOV::NumeBazaDeDateActuala() {
    // An empty answer isn't remembered, so the search is repeated on the next call. A name once
    // found stays for the life of this object.
    if (FNumeBazaDeDateActuala.isEmpty())
        FNumeBazaDeDateActuala = ExtrageNumeBazaDeDateActuala();
    return FNumeBazaDeDateActuala;
}
