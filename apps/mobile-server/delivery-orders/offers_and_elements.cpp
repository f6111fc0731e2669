// The offers that can be chosen for a delivery order, and the elements of the selected one.

#include "apps/mobile-server/delivery-orders/delivery_orders.h"
#include "apps/mobile-server/workers/delivery_offers.h"
#include "foundation/translation/messages.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/schema/tables.h"

namespace {

/// The time of each workstation's read, by the workstation's number less one, then what users see.
/// What passed a workstation with a later read was never there.
QString ElementColumns(TElementKind kind) {
    QString columns;
    for (int post = 1; post <= NrMaximPosturi; ++post)
        columns += QString("CASE WHEN Post%1<>'%2' THEN Post%1Data END AS Post%1Data,")
                       .arg(post)
                       .arg(PostTrecutAutomat);
    return columns + "Denumire,NrDispLivrare,Locatie,Pachet,IDUnicOferta,CodUnicElement" +
           (kind == TElementKind::GlassUnit ? ",CodBare" : "");
}

} // namespace

// Offers

void TDispLivBaza::SetPerioada(const QString& text) {
    FPerioada = text;
    RefreshComplet();
}

void TDispLivBaza::SetFaraDispLivrare(bool only) {
    FFaraDispLivrare = only;
    RefreshComplet();
}

void TDispLivBaza::SetDoarDispCurenta(bool only) {
    FDoarDispCurenta = only;
    RefreshComplet();
}

void TDispLivBaza::RefreshComplet() {
    const QVariant selected = FOffer ? FuqOferte.FieldByName("IDUnicOferta").Value() : QVariant();
    CloseOffers();
    const TPerioada period = FdmTarkonC.Perioada(FPerioada);
    if (!period.Start.isValid())
        return;
    const TFiltruOferte filter{.FaraDispozitie = FFaraDispLivrare,
                               .NrDispLivrare = FDoarDispCurenta ? FNrDispLiv : 0,
                               .DeLa = period.Start,
                               .Tara = Tara,
                               .NumeFisier = NumeFisier};
    FuqOferte.SetSQL({});
    for (int year = period.End.year(); year >= period.Start.year(); --year)
        AdaugaSelectOferte(FdmTarkonC, FuqOferte, year, filter);
    if (FuqOferte.SQL().isEmpty())
        return;
    FuqOferte.SetSQL(FuqOferte.SQL() + " ORDER BY 1"); // by IDUnicOferta: the oldest first
    FuqOferte.Open();
    if (selected.isValid())
        FuqOferte.Locate("IDUnicOferta", selected);
}

void TDispLivBaza::CloseOffers() {
    CloseElements();
    FuqOferte.Close();
}

TOfferToDeliver TDispLivBaza::OfferOf(const TRowView& listed) const {
    return {FdmTarkonC, int(listed.AsInt64(FuqOferte.FieldByName("AnOferta").Index())),
            listed.AsString(FuqOferte.FieldByName("IDUnicOferta").Index())};
}

// Elements

TQuery& TDispLivBaza::Elements(TElementKind kind) {
    return kind == TElementKind::Window      ? FuqFer
           : kind == TElementKind::Accessory ? FuqAcc
                                             : FuqTerm;
}

void TDispLivBaza::CloseElements() {
    ExecutaPost();
    for (const TElementKind kind : AllElementKinds)
        Elements(kind).Close();
    FOffer.reset();
}

void TDispLivBaza::DeschideElementeOfertaSel() {
    CloseElements();
    if (!FuqOferte.Active() || FuqOferte.IsEmpty())
        return;
    FOffer.emplace(OfferOf(FuqOferte.CurrentRow()));
    for (const TElementKind kind : AllElementKinds)
        OpenElements(kind);
}

void TDispLivBaza::OpenElements(TElementKind kind) {
    const std::optional<TRowKey> elements = FOffer->Elements(kind);
    if (!elements)
        return;
    QString condition = elements->Condition;
    if (FFaraDispLivrare)
        condition += " AND (NrDispLivrare=0 OR NrDispLivrare IS NULL)";
    if (FDoarDispCurenta)
        condition += " AND NrDispLivrare=" + QString::number(FNrDispLiv);
    if (kind != TElementKind::Window)
        condition += NotMounted;

    const bool isGlass = kind == TElementKind::GlassUnit;
    TQuery& rows = Elements(kind);
    rows.SetSQL(
        QString("SELECT %1 FROM %2 WHERE %3 ORDER BY CodUnicElement%4")
            .arg(ElementColumns(kind), elements->Table, condition, isGlass ? ",CodBare" : ""));
    rows.SetParam("1", elements->Values.first(), TFieldKind::String);
    rows.SetUpdateTable(elements->Table, isGlass ? "CodBare" : "IDUnicOferta;CodUnicElement");
    rows.Open();
    FdmTarkonC.TS().FTrsFN.TranslateDataSetFields(rows);
}

/// Where and when it was read last.
QString TDispLivBaza::UltimaScanare(const TRowView& element) const {
    QDateTime latest;
    int latestPost = 0;
    for (int post = 1; post <= NrMaximPosturi; ++post) {
        const QDateTime time = element.AsDateTime(post - 1);
        if (time.date().year() >= 1900 && time > latest) { // earlier ones stand for none
            latest = time;
            latestPost = post;
        }
    }
    if (latestPost == 0)
        return "--";
    const QString time = DisplayDateTime(latest);
    return FPosturi.contains(latestPost) ? FPosturi[latestPost] + " - " + time : time;
}
