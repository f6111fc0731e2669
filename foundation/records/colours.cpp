/*
 * Turns the colour names of a piece into text and back, strips the foils that a rule forbids, and
 * answers small questions about colours. Writing and reading share one fixed order of parts, so a
 * name is known by its place alone. The foil rules work on the names in place and never touch the
 * base.
 */
#include "foundation/records/colours.h"

#include "platform/base/errors.h"

TCuloareSimplu TCuloareSimplu::FromStr(const QString& text) {
    const QStringList parts = text.split(';');
    // Blanks around a name are lost here, so such a name doesn't come back as it was written.
    return {parts.value(0).trimmed(), parts.value(1).trimmed(), parts.value(2).trimmed(),
            parts.value(3).trimmed()};
}

QString TCuloareSimplu::CuloareCompleta() const {
    // Empty foils keep their semicolons, as in "Alb;;Nuc;" for an outer foil alone; without them
    // it would be read as the inner one.
    return AreCuloriAplicate() ? QStringList{Baza, AplInt, AplExt, AplFlt}.join(';') : Baza;
}

void TCuloareSimplu::ClearApl() {
    *this = {Baza, {}, {}, {}};
}

bool TCuloareSimplu::AreCuloriAplicate() const {
    return !AplInt.isEmpty() || !AplExt.isEmpty() || !AplFlt.isEmpty();
}

// The values follow the order of the fields in TCuloareBaza. SufixCodCuloare has no counterpart
// there and is dropped.
void TCuloareBaza::LoadTCuloare(const TCuloare& colour) {
    *this = {colour.Culoare,
             colour.CodCuloare,
             colour.CategorieCuloare,
             colour.CategoriePret,
             colour.RGB,
             clAlb,
             colour.DbImage,
             {}};
}

bool TCuloareCompleta::CategoriiFiltruOK(const QStringList& categories) const {
    // An empty list of categories passes, because there is nothing to fail the test.
    return std::all_of(categories.begin(), categories.end(), [&](const QString& category) {
        return category == Cat1Filtru || category == Cat2Filtru || category == Cat3Filtru;
    });
}

void CurataCuloriNeaplicabile(TTipCuloriApl rule, TCuloareSimplu& colour) {
    switch (rule) {
    case TTipCuloriApl::Nu:
        colour.ClearApl();
        return;
    case TTipCuloriApl::Permite:
    case TTipCuloriApl::Obligatoriu:
        return;
    case TTipCuloriApl::ObligIntExtFaraFalt:
    case TTipCuloriApl::IntExt:
        colour.AplFlt.clear();
        return;
    case TTipCuloriApl::OriIntOriExtOriFara:
        colour.AplFlt.clear();
        // With both foils present the inner one wins; an outer one stays when it is alone.
        if (!colour.AplInt.isEmpty())
            colour.AplExt.clear();
        return;
    case TTipCuloriApl::DoarIntOblig:
        colour = {colour.Baza, colour.AplInt, {}, {}};
        return;
    case TTipCuloriApl::DoarExtOblig:
        colour = {colour.Baza, {}, colour.AplExt, {}};
        return;
    }
    // Reached by a number outside the enumeration, such as 8; the colour is unchanged then.
    throw Exception(QString("Valoare TipCuloriApl netratata: %1").arg(int(rule)));
}

TColor CuloareContrastanta(TColor colour) {
    // The sum of the three channels runs from 0 to 765, each counting alike. Pure red of 200 just
    // gets black, while red 99 with blue 100 makes 199 and gets white.
    const int brightness = (colour & 0xFF) + (colour >> 8 & 0xFF) + (colour >> 16 & 0xFF);
    return brightness >= 200 ? 0 : clAlb;
}
