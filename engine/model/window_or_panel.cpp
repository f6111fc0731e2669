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

namespace {

double WithTVA(const TObjComanda& item, double price) {
    return price * (1 + item.FOVEng.SetariOV().ConsumSiOferta_TVA / 100);
}

QString RowsThatWeigh(const TObjComanda& item, bool cuTermopan) {
    if (const auto* panel = dynamic_cast<const TPanou*>(&item))
        return cuTermopan ? FiltruSubPozitiiPanou(*panel) : FiltruSubPozitiiPanouFaraT(*panel);
    TRowsOfItemSet rows = TRowsOfItem::Own | TRowsOfItem::Additions;
    if (cuTermopan)
        rows |= TRowsOfItem::Glass | TRowsOfItem::GlazingBars;
    return FiltruSubPozitiiFereastra(item, rows);
}

} // namespace

bool TOVWindowDoorPanel::HasAdditionalProfilesWithWeldingOnFrame() const {
    using enum TCorner;
    return std::ranges::any_of(std::array{SusSt, SusDr, JosDr, JosSt},
                               [&](TCorner corner) { return PrSup().Sudura(corner); });
}

bool TOVWindowDoorPanel::CodObjEsteUnic() const {
    return !ParinteComanda() || ParinteComanda()->CodObjEsteUnic(FCodObj) <= 1;
}

// Prices

void TOVWindowDoorPanel::SetAdausuri(const QString& value) {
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

double ValueOfFirstVariable(const std::vector<TVariabila>& variables, const QString& denumire) {
    const auto found = std::ranges::find(variables, denumire, &TVariabila::Den);
    return found == variables.end() ? 0 : found->Val;
}

double TOVWindowDoorPanel::ValVariabilaAdausuri(const QString& denumire) const {
    return ValueOfFirstVariable(FVariabileAdausuri, denumire);
}

double TOVWindowDoorPanel::PretFaraTVA() const {
    const double price = PretTamplarie() + PretMontaj();
    return std::isnan(price) ? 0 : price;
}

double TOVWindowDoorPanel::PretCuTVA() const {
    const double discount = ParinteComanda() ? ParinteComanda()->FDiscount : 0;
    return WithTVA(*this, PretFaraTVA() * (1 - discount / 100));
}

double TOVWindowDoorPanel::PretAccFaraTVA() const {
    return CautaPretAccObjCom(*this, -2);
}

double TOVWindowDoorPanel::PretAccCuTVA() const {
    return WithTVA(*this, PretAccFaraTVA());
}

// Weights

double TOVWindowDoorPanel::GreutateInKgDinTabelConsumSursa(TDataSet& cdsSursa, bool cuTermopan,
                                                           int& termenAprovizionare) const {
    termenAprovizionare = 0;
    TBazaDateCDS* catalogue = FOVEng.VarDefO().FTab.get();
    if (!catalogue || !cdsSursa.Active())
        return 0;
    if (!catalogue->cdsCatListGreutate->Active())
        catalogue->RedeschideTabele();
    const QString filter = CombinaConditiiAND(FiltruCategorii(*catalogue->cdsCatListGreutate),
                                              RowsThatWeigh(*this, cuTermopan));
    return GreutateKgDinTabelFiltrat(cdsSursa, filter, termenAprovizionare);
}

double TOVWindowDoorPanel::GreutateInKgDinConsum(bool cuTermopan, int& termenAprovizionare) const {
    termenAprovizionare = 0;
    if (!ParinteComanda())
        return 0;
    return GreutateInKgDinTabelConsumSursa(ParinteComanda()->FConsumElement, cuTermopan,
                                           termenAprovizionare);
}

double TOVWindowDoorPanel::GreutateInKgDinConsumPart(bool cuTermopan,
                                                     int& termenAprovizionare) const {
    // Only an element's rows tell the item that they belong to.
    return GreutateInKgDinTabelConsumSursa(FOVEng.DateList().cdsConsumElmPart, cuTermopan,
                                           termenAprovizionare);
}
