/*
 * Writes filter conditions as text, for use where rows are chosen by a query or a data set instead
 * of by testing each type in code. The family functions pass their type words to AnyTypeOf, which
 * wraps the whole in parentheses so that a caller can join it to other conditions with AND. The
 * words are the ones that the RO_Profil functions compare with, but some families differ in
 * extent. FiltruCoduriUniceOferta stands apart and filters by offer numbers.
 */
#include "engine/vocabulary/profile_filters.h"

#include <QStringList>

namespace {

QStringList TypeConditions(const QString& field, QStringList types) {
    for (QString& type : types)
        type = field + "='" + type + '\'';
    return types;
}

QString AnyTypeOf(const QString& field, const QStringList& types,
                  const QString& separator = " OR ") {
    // The join closes and opens the inner parentheses: for field T with types A and B it gives
    // ((T='A') OR (T='B')).
    return "((" + TypeConditions(field, types).join(')' + separator + '(') + "))";
}

QStringList CouplingFilterTypes() {
    return {"Imbinare", "Imbinare90", "Imbinare135", "ImbinareVar", "TipImbinare"};
}

} // namespace

QString RO_FiltruToc(const QString& field) {
    return '(' + field + "='Toc')";
}

QString RO_FiltruPrag(const QString& field) {
    return '(' + TypeConditions(field, {"Prag", "PragAuto", "PragNul"}).join(" OR ") + ')';
}

QString RO_FiltruAdausToc(const QString& field) {
    return AnyTypeOf(field, {"AdausToc", "TipAdausToc"});
}

QString RO_FiltruCcv(const QString& field) {
    return AnyTypeOf(field, {"Cercevea", "CerceveaExt", "CerceveaFaraBg", "CerceveaExtFaraBg",
                             "CerceveaInversor"});
}

QString RO_FiltruCcvInterior(const QString& field) {
    return AnyTypeOf(field, {"Cercevea", "CerceveaFaraBg", "CerceveaInversor"});
}

// Narrower than RO_ProfilCcvExterior, which accepts CerceveaInversor as well.
QString RO_FiltruCcvExterior(const QString& field) {
    return AnyTypeOf(field, {"CerceveaExt", "CerceveaExtFaraBg"});
}

QString RO_FiltruCcvInv(const QString& field) {
    return AnyTypeOf(field, {"CerceveaInversor"});
}

QString RO_FiltruCcvBandou(const QString& field) {
    return AnyTypeOf(field, {"CerceveaBandou"});
}

QString RO_FiltruCcvGeneral(const QString& field) {
    return '(' + RO_FiltruCcv(field) + " OR " + RO_FiltruCcvBandou(field) + ')';
}

QString RO_FiltruBandou(const QString& field) {
    return AnyTypeOf(field, {"Bandou", "BandouC", "BandouT", "BandouFaraBg"});
}

QString RO_FiltruBandouPtCcv(const QString& field) {
    return AnyTypeOf(field, {"Bandou", "BandouC", "BandouFaraBg"});
}

QString RO_FiltruBandouPtToc(const QString& field) {
    return AnyTypeOf(field, {"Bandou", "BandouT"});
}

QString RO_FiltruStulp(const QString& field) {
    return AnyTypeOf(field, {"Stulp", "TipStulp"});
}

// Leaves out ElementImbinare, which RO_ProfilImbinare accepts; RO_FiltruImbinareComplet covers the
// same types as that test.
QString RO_FiltruImbinare(const QString& field) {
    return AnyTypeOf(field, CouplingFilterTypes(), "OR ");
}

QString RO_FiltruImbinareComplet(const QString& field) {
    return AnyTypeOf(field, CouplingFilterTypes() << "ElementImbinare", "OR ");
}

QString RO_FiltruSipcaComplet(const QString& field) {
    return AnyTypeOf(field, {"Bagheta", "PrSupBagheta"});
}

QString RO_FiltruLacrimar(const QString& field) {
    return AnyTypeOf(field, {"Lacrimar"});
}

QString RO_FiltruOtel(const QString& field) {
    return AnyTypeOf(field, {"Otel"});
}

QString FiltruProfileImbinare() {
    return '(' + RO_FiltruImbinare("Tip_Profil") + " AND ExVizualizare='')";
}

// The answer has no parentheses around it, so with several lists it needs them before it is joined
// with AND. No codes give the empty text, which is not a condition that rejects every row.
QString FiltruCoduriUniceOferta(const QList<int>& codes) {
    constexpr qsizetype longestList = 499;
    QStringList texts;
    for (const int code : codes)
        texts.append(QString::number(code));
    // Repeats go before the cutting, so they take no room: 1000 different codes make lists of 499,
    // 499 and 2.
    texts.removeDuplicates();
    QStringList lists;
    for (qsizetype first = 0; first < texts.size(); first += longestList)
        lists.append("CodUnicOferta IN (" + texts.mid(first, longestList).join(',') + ')');
    return lists.join(" OR ");
}
