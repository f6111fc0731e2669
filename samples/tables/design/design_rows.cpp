/*
 * Turns the clients and orders of a plant into rows of the design database. Each table has a list
 * of columns that pairs a name with a function computing the value from a row, and the writer gets
 * the list together with that row. The lists are layered: CommonColumns serves offers and orders
 * alike, OrderColumns adds what both tables of orders share, and the outer functions add the rest.
 * WriteOffer decides which tables an order reaches, and the values for finished orders count on
 * that choice.
 */
#include "samples/tables/design/design_rows.h"

#include "foundation/schema/period_names.h"

namespace sample {

namespace {

/// A row of an offers table or of one of the tables of orders, with what they have alike.
struct TOfferRow {
    // Both are references, so a row is good for as long as the plant and the order it was made
    // from; WriteOffer keeps one just for its own calls.
    const TPlant& Plant;
    const TOrder& Order;

    const TClient& Client() const { return Plant.ClientOf(Order); }
    const TProfileColour& Colour() const { return ProfileColours()[Order.Colour]; }
    // Counts pieces and not positions: a position of 3 windows and one of 2 doors give 3 for
    // Fereastra and 2 for Usa.
    int CountOf(TWindowKind kind) const {
        int count = 0;
        for (const TPosition& position : Order.Positions)
            count += position.Design.Kind == kind ? position.Count : 0;
        return count;
    }
};
using TOfferColumns = TColumnValues<TOfferRow>;
using TRow = const TOfferRow&;

constexpr const char* Sellers[] = {"Dumbravă", "Grigoraș", "Lupeanu"};

// Derived from the offer's number, so every column and table that asks about the same order gets
// the same seller. Offer 7 gives 7 % 3 = 1, the second name.
QString SellerOf(const TOrder& order) {
    return QString::fromUtf8(Sellers[size_t(order.CodUnicOferta) % std::size(Sellers)]);
}

// Two pieces of 1200 by 1500 give 2 * 1200 * 1500 / 1e6 = 3.6.
double Area(const TOrder& order) {
    double area = 0;
    for (const TPosition& position : order.Positions)
        area += position.Count * position.Design.Width * position.Design.Height / 1e6;
    return area;
}

// `of` gives the number for one window, which is then taken as often as the position is ordered: 3
// windows with 2 fields each add 6. It is a plain function pointer, so a lambda passed here can't
// capture anything.
int Count(const TOrder& order, int (*of)(const TWindowDesign& window)) {
    int count = 0;
    for (const TPosition& position : order.Positions)
        count += position.Count * of(position.Design);
    return count;
}

// A piece costs 180 plus 210 for each sash, the area 640 per unit, and accessories are added at
// their own price. One window with one sash and an area of 1.8 comes to 390 + 1152 = 1542.
// Rounding is left to the end, to two decimals, so that errors of single positions don't add up.
double Price(const TOrder& order) {
    double price = 0;
    for (const TPosition& position : order.Positions)
        price += position.Count * (180 + position.Design.SashCount() * 210);
    for (const TAccessory& accessory : order.Accessories)
        price += AccessoryKinds()[accessory.Kind].Pret * accessory.Quantity * accessory.Count;
    return std::round((price + Area(order) * 640) * 100) / 100;
}

/// What offers and orders say of the client, the product and its totals.
TOfferColumns CommonColumns() {
    // Returned by value because With appends to it. The functions capture nothing and take all
    // they need from the row, which is why one list can serve every order.
    return {
        {"CodUnicOferta", [](TRow row) { return row.Order.CodUnicOferta; }},
        {"IDUnicOferta", [](TRow row) { return row.Order.IDUnicOferta; }},
        {"CodIntern", [](TRow row) { return row.Order.InternalCode(); }},
        {"CreatDe", [](TRow row) { return SellerOf(row.Order); }},
        {"InregistratDe", [](TRow row) { return SellerOf(row.Order); }},
        {"IDUnicClient", [](TRow row) { return row.Client().ID; }},
        {"CodClient", [](TRow row) { return row.Client().Code; }},
        {"Nume", [](TRow row) { return row.Client().Name; }},
        {"Nume2", [](TRow row) { return row.Client().Name2; }},
        {"NrOferta", [](TRow) { return 1; }},
        {"Obs", [](TRow row) { return row.Order.Project; }},
        {"NumeFisier", [](TRow row) { return row.Plant.FileName(row.Order); }},
        {"DataLivrare", [](TRow row) { return row.Order.Delivery; }},
        {"DataMontaj", [](TRow row) { return row.Order.Delivery.addDays(2); }},
        {"OrasLivrare", [](TRow row) { return row.Client().Place.Town; }},
        {"JudetLivrare", [](TRow row) { return row.Client().Place.County; }},
        {"TaraLivrare", [](TRow row) { return row.Client().Place.Country; }},
        {"TotalSuprafata", [](TRow row) { return Area(row.Order); }},
        {"TotalFerestreUsi", [](TRow row) { return row.Order.WindowCount(); }},
        {"TotalFerestre", [](TRow row) { return row.CountOf(TWindowKind::Fereastra); }},
        {"TotalUsi", [](TRow row) { return row.CountOf(TWindowKind::Usa); }},
        {"TotalUsiBalcon", [](TRow row) { return row.CountOf(TWindowKind::UsaBalcon); }},
        {"TotalTermopane",
         [](TRow row) {
             return Count(row.Order,
                          [](const TWindowDesign& window) { return int(window.Fields.size()); });
         }},
        {"TotalRame",
         [](TRow row) {
             // The outer frame counts as one more, so a window with two sashes has 3.
             return Count(row.Order,
                          [](const TWindowDesign& window) { return window.SashCount() + 1; });
         }},
        {"SerieProfile", [](TRow row) { return row.Order.Series().Name; }},
        {"Culoare", [](TRow row) { return row.Colour().Name; }},
        {"CuloareAplInt", [](TRow row) { return row.Colour().CulAplInt; }},
        {"CuloareAplExt", [](TRow row) { return row.Colour().CulAplExt; }},
        {"Salvari",
         [](TRow row) {
             return row.Order.Created.toString("dd.MM.yyyy HH:mm ") + SellerOf(row.Order);
         }},
        {"NrFisiereCNC",
         [](TRow row) {
             // 0 means that the order is in no production cycle yet, so there is none to look up
             // and the text stays empty.
             return row.Order.CodCicluProd
                        ? QString::number(row.Plant.CycleOf(row.Order).NrFisierCNC)
                        : "";
         }},
        {"TrecutInProdDe",
         [](TRow row) { return row.Order.CodCicluProd ? SellerOf(row.Order) : QString(); }},
        {"DataTrecutInProd", [](TRow row) { return row.Order.Launched; }},
    };
}

// Puts the columns of one table behind the common ones. Nothing removes duplicates, so `own` must
// not repeat a name from CommonColumns; a column that differs between tables, such as
// DataModificare, belongs in the lists of those tables.
TOfferColumns With(const TOfferColumns& own) {
    TOfferColumns columns = CommonColumns();
    columns.insert(columns.end(), own.begin(), own.end());
    return columns;
}

// The numbers use 0 for "none", and in these text columns that has to be empty: 12 gives "12", 0
// gives "".
QString NumberText(int number) {
    return number ? QString::number(number) : "";
}

// The list is static, so it is built at the first call and shared by all offers after that. A
// value that depends on the order must therefore be worked out inside its function, not while the
// list is being made.
const TOfferColumns& OfferColumns() {
    static const TOfferColumns columns = With({
        {"CreatIn", [](TRow row) { return row.Order.IDUnicOferta.left(8).toInt(); }},
        {"DataCreare", [](TRow row) { return row.Order.Created; }},
        {"DataInregistrare", [](TRow row) { return row.Order.Created; }},
        {"DataModificare", [](TRow row) { return row.Order.Ordered; }},
        {"ComandaFerma",
         [](TRow row) { return row.Order.CodUnicComanda ? SellerOf(row.Order) : QString(); }},
        {"DataComandaFerma", [](TRow row) { return row.Order.Ordered; }},
        {"TrecutInProductie", [](TRow row) { return row.Order.CodCicluProd ? "X" : ""; }},
        {"StradaLivrare", [](TRow row) { return row.Client().Address; }},
        {"CodPostalLivrare", [](TRow row) { return row.Client().Place.PostalCode; }},
        {"TotalPret", [](TRow row) { return Price(row.Order); }},
        {"TotalPretVal", [](TRow) { return "LEI"; }},
        {"CoduriUniceComanda", [](TRow row) { return NumberText(row.Order.CodUnicComanda); }},
        {"CoduriCicluProd", [](TRow row) { return NumberText(row.Order.CodCicluProd); }},
        {"NrDispLivrare", [](TRow row) { return NumberText(row.Order.NrDispLivrare); }},
    });
    return columns;
}

/// Both tables of orders have these.
TOfferColumns OrderColumns(const TOfferColumns& own) {
    // The result runs from the common columns through those of orders to `own`, so the rule of
    // With holds here against both earlier groups.
    TOfferColumns columns = With({
        {"CodUnic", [](TRow row) { return row.Order.CodUnicComanda; }},
        {"CodCicluProd", [](TRow row) { return row.Order.CodCicluProd; }},
        {"DataModificare", [](TRow row) { return row.Order.Ordered; }},
        {"DataLivrareInitiala", [](TRow row) { return row.Order.Delivery; }},
        {"DataLansareExec", [](TRow row) { return row.Order.Launched; }},
        {"TotalGeneralFerUsi", [](TRow row) { return row.Order.WindowCount(); }},
        {"TotalGeneralPret", [](TRow row) { return Price(row.Order); }},
        {"CoduriToc", [](TRow row) { return row.Order.Series().Toc.Cod; }},
        {"CoduriCcv", [](TRow row) { return row.Order.Series().Cercevea.Cod; }},
        {"CoduriBndStulp", [](TRow row) { return row.Order.Series().Bandou.Cod; }},
        {"CoduriBagheta", [](TRow row) { return row.Order.Series().Bagheta.Cod; }},
    });
    columns.insert(columns.end(), own.begin(), own.end());
    return columns;
}

// For orders not delivered yet. The planned launch is counted back from the delivery, 14 days
// before it.
const TOfferColumns& OpenOrderColumns() {
    static const TOfferColumns columns = OrderColumns({
        {"DataDeLansatExec", [](TRow row) { return row.Order.Delivery.addDays(-14); }},
    });
    return columns;
}

// These read Delivered without checking it, so they suit just the orders for which WriteOffer has
// found a valid date.
const TOfferColumns& FinishedOrderColumns() {
    static const TOfferColumns columns = OrderColumns({
        {"DataIncheiereExec", [](TRow row) { return row.Order.Delivered; }},
        {"IncheiereExecDe", [](TRow row) { return SellerOf(row.Order); }},
        {"IntratInMagazie", [](TRow) { return "X"; }},
        {"IesitDinMagazie", [](TRow) { return "X"; }},
        {"DataRealaLivrare", [](TRow row) { return row.Order.Delivered; }},
        {"IncheiereExec", [](TRow row) { return row.Order.Delivered.toString("yyyyMM"); }},
    });
    return columns;
}

// The local TRow hides the one for offers, so the functions below take a client.
void WriteClients(TRowWriter& writer, const TPlant& plant) {
    using TRow = const TClient&;
    const TColumnValues<TClient> columns = {
        {"CreatDe", [](TRow) { return Sellers[0]; }},
        {"IDUnicClient", [](TRow client) { return client.ID; }},
        {"CodClient", [](TRow client) { return client.Code; }},
        {"Nume1", [](TRow client) { return client.Name; }},
        {"Nume2", [](TRow client) { return client.Name2; }},
        {"Mobil", [](TRow client) { return client.Phone; }},
        {"eMail", [](TRow client) { return client.Email; }},
        {"Strada", [](TRow client) { return client.Address; }},
        {"CodPostal", [](TRow client) { return client.Place.PostalCode; }},
        {"Oras", [](TRow client) { return client.Place.Town; }},
        {"Judet", [](TRow client) { return client.Place.County; }},
        {"Tara", [](TRow client) { return client.Place.Country; }},
        {"PersoanaJuridica", [](TRow client) { return client.IsFirm ? "X" : ""; }},
    };
    for (const TClient& client : plant.Clients)
        writer.Add("Clienti", columns, client);
}

} // namespace

void WriteDesignLists(TRowWriter& writer, const TPlant& plant) {
    WriteClients(writer, plant);
}

// The offer's row is written in any case. A delivered order then goes to ComenziEx and one that is
// still open to Comenzi, never to both, as the delivery is tested first. An order without a
// CodUnicComanda remains a mere offer.
void WriteOffer(TRowWriter& writer, const TPlant& plant, const TOrder& order) {
    const TOfferRow row{plant, order};
    // The offer's table goes by the year of the order, but ComenziEx by the year of delivery, so
    // an order delivered after New Year can have its two rows in tables of different years.
    writer.Add(YearlyName("Oferte", order.Year()), OfferColumns(), row);
    if (order.Delivered.isValid())
        writer.Add(YearlyName("ComenziEx", order.Delivered.date().year()), FinishedOrderColumns(),
                   row);
    else if (order.CodUnicComanda > 0)
        writer.Add("Comenzi", OpenOrderColumns(), row);
}

} // namespace sample
