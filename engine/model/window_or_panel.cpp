// What windows and panels answer alike.

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/names/row_filters.h"
#include "engine/design/totals/item_prices.h"
#include "engine/model/additions.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"
#include "foundation/sql/text.h"
#include "foundation/text/texts.h"

// One welded corner is enough, whichever of the four it is.
bool TOVWindowDoorPanel::HasAdditionalProfilesWithWeldingOnFrame() const {
    using enum TCorner;
    return std::ranges::any_of(std::array{SusSt, SusDr, JosDr, JosSt},
                               [&](TCorner corner) { return PrSup().Sudura(corner); });
}

// An item outside an order has nothing to clash with. Within one, the order's method returns a
// number, and up to 1 still passes as unique.
bool TOVWindowDoorPanel::CodObjEsteUnic() const {
    return !ParinteComanda() || ParinteComanda()->CodObjEsteUnic(FCodObj) <= 1;
}

// Prices

void TOVWindowDoorPanel::SetAdausuri(const QString& value) {
    // Texts that this comparison takes for equal raise no flags, and the old text stays as it was.
    // SetAdausuriMontaj compares exactly instead.
    if (TextEgalFaraCR(value, FAdausuri))
        return;
    FAdausuri = value;
    RaiseFlags();
}

void TOVWindowDoorPanel::SetAdausuriMontaj(const QString& value) {
    if (value == FAdausuriMontaj)
        return;
    FAdausuriMontaj = value;
    RaiseFlags();
}

// Names may occur more than once, and then the first one counts. Without a match the value is 0.
double ValueOfFirstVariable(const std::vector<TVariabila>& variables, const QString& denumire) {
    const auto found = std::ranges::find(variables, denumire, &TVariabila::Den);
    return found == variables.end() ? 0 : found->Val;
}
