/*
 * Looks for a predefined shape among the orders already read, and otherwise reads it through the
 * given function.
 */
#include "engine/design/orders/predefined_orders.h"

#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/functions/series.h"
#include "engine/model/order.h"
#include "platform/process/process.h"

std::shared_ptr<TComandaCFU> GetCFUFormePredef(const TOVEngineBase& engine, const QString& shape,
                                               const TDeschideFormaPredef& open) {
    constexpr quint64 mostMemory = 1500 * 1024 * 1024;
    const QString file = AdaugaExtensieCFUDacaAsaExistaFisierul(engine, shape);
    std::vector<std::shared_ptr<TComandaCFU>>& kept = engine.FunctiiOV().FFormePredef;
    for (const std::shared_ptr<TComandaCFU>& order : kept) {
        if (order->FFisierCompletFormaPredef == file)
            return order;
    }
    // The front was read longest ago, as a hit doesn't move an order back. Callers that still hold
    // it keep it alive.
    if (!kept.empty() && MemorieAlocata() > mostMemory)
        kept.erase(kept.begin());
    std::shared_ptr<TComandaCFU> order = open(file);
    // A failed reading isn't kept, so the next request tries again.
    if (order) {
        order->FFisierCompletFormaPredef = file;
        kept.push_back(order);
    }
    return order;
}
