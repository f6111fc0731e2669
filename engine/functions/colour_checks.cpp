/*
 * Makes a chosen colour fit the catalogue, changing it in place. The base colour is settled first,
 * because that leaves its table on the row whose TipCuloriApl decides which foils are dropped,
 * kept or filled in. Foils that stay go through the same table check as the base.
 */
#include "engine/functions/colour_checks.h"

#include "engine/functions/tables.h"
#include "foundation/data/field_values.h"

void ValideazaCuloareInTabel(QString& colour, TDataSet& table, bool isRequired,
                             const TStringList& accepted) {
    if (!table.Active() || table.IsEmpty())
        return colour.clear();
    // Follows the table's current row, so it also reads the row that GoToFirstRow finds.
    const TField& name = table.FieldByName("Culoare");
    const auto canBeChosen = [&] {
        const bool isAccepted =
            accepted.IsEmpty() || accepted.Lines().contains(name.AsString(), Qt::CaseInsensitive);
        return !CitesteCampBoolean(table, "ExVizualizare") &&
               (!isRequired || (!name.AsString().isEmpty() && isAccepted));
    };
    if (table.Locate("Culoare", colour) && canBeChosen())
        return;
    colour = GoToFirstRow(table, canBeChosen) ? name.AsString() : QString();
}

void ValideazaCuloareSimplu(TCuloareSimplu& colour, TDataSet& colours, TDataSet& foils,
                            const TCuloriAplAcceptate& accepted) {
    using enum TTipCuloriApl;
    ValideazaCuloareInTabel(colour.Baza, colours);
    const auto rule = TTipCuloriApl(CitesteCampInteger(colours, "TipCuloriApl"));
    const bool isOptional = rule == Permite || rule == IntExt;
    const bool isEitherFace = rule == OriIntOriExtOriFara;
    // An empty foil stays empty under the optional and either-face rules; under a requiring one
    // the table check fills it.
    const auto check = [&](QString& foil, bool isTaken, const TStringList& acceptedFoils) {
        if (!isTaken)
            foil.clear();
        else if (!foil.isEmpty() || !(isOptional || isEitherFace))
            ValideazaCuloareInTabel(foil, foils, !isOptional, acceptedFoils);
    };
    if (rule < Nu || rule > DoarExtOblig)
        throw Exception(QString("Valoare TipCuloriApl netratata: %1").arg(int(rule)));
    // Settled before the inner check can change AplInt. With both faces set under the either-face
    // rule, the inner foil wins and the outer is cleared.
    const bool innerOnly = rule == DoarIntOblig || (isEitherFace && !colour.AplInt.isEmpty());
    check(colour.AplInt, rule != Nu && rule != DoarExtOblig, accepted.Int);
    check(colour.AplExt, rule != Nu && !innerOnly, accepted.Ext);
    check(colour.AplFlt, rule == Permite || rule == Obligatoriu, accepted.Flt);
}
