/*
 * Looks up an article's drawing function in the engine's shared table by profile and article code;
 * a closed table or an unknown pair gives an empty text.
 */
#include "engine/functions/profiles/drawing_functions.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/functions/tables.h"

QString DrawingFunctionOnProfile(const TOVEngineBase& engine, const QString& profileCode,
                                 const QString& articleCode) {
    TClientDataSet& functions = *engine.FunctiiOV().Tab().cdsFunctiiDXF;
    // FindKey searches the table's active index, so that must begin with the profile code and then
    // the article code.
    const bool found = functions.Active() && functions.FindKey({profileCode, articleCode});
    return found ? TCurrentRow(functions).Text("FunctieDXF") : QString();
}
