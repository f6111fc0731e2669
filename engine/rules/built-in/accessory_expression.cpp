// AccExp(code, quantity, pieces, position, colour, angle 1, angle 2): a part of an accessory, by
// formulas of its sizes X and Y.

#include "engine/rules/built-in/accessory_expression.h"

#include "engine/functions/colours.h"
#include "engine/records/accessory.h"
#include "engine/rules/built-in/articles.h"
#include "engine/rules/links/table_rows.h"
#include "foundation/formulas/formulas.h"
#include "foundation/translation/messages.h"

namespace {

QString ColourOfAccessoryPart(const TAccesoriu& accessory, const QString& text) {
    const QString word = text.toLower();
    return word == u"parent"      ? accessory.Culoare
           : word == u"parentint" ? accessory.CuloareInt
           : word == u"parentext" ? accessory.CuloareExt
                                  : text;
}

bool TakeColourOfPart(const TRuleCall& call, TDetaliiAccesoriuAccExp& part) {
    const TAccesoriu& accessory = *call.I.IPAcc;
    TZDClientDataSet* colours = call.Tab.cdsCulori;
    if (!IsOpen(colours)) {
        call.ReportText(call.Label() + ": Table AccesoriiCulori" + accessory.TabelCulori + ".cds?");
        return false;
    }
    part.Culoare = ColourOfAccessoryPart(accessory, call.Text(4));
    if (!colours->Locate("Culoare", part.Culoare)) {
        call.ReportText(call.Label() + ": " +
                        FormatText(call.RS().rsNuExistaCuloareaX, {part.Culoare}));
        return false;
    }
    part.TabelCuloare = colours;
    part.CategorieCuloare = TextIn(colours, "CategorieCuloare");
    part.OptiPtConsum = MarcajXBInValoare(TextIn(colours, "OptiPtConsum"));
    return true;
}

TZDClientDataSet* CautaArticolCuCategorie(const TRuleCall& call, const QString& code,
                                          const QString& category) {
    for (TZDClientDataSet* table : {call.I.ITable, call.I.ITable2})
        if (RowWith(table, "Cod_Mag;CategorieCuloare", {code, category}))
            return table;
    call.Report(call.RS().rsXNuExistaArticolulCuCodulXCatCulX, {call.Label(), code, category});
    return nullptr;
}

double ValueBySizes(const TRuleCall& call, const QString& formula) {
    const auto value = EvalueazaFormulaXY(formula, call.I.IPAcc->X, call.I.IPAcc->Y);
    if (!value)
        call.Report(call.RS().rsExpresieEronataLaAccesorii, {call.Label(), formula});
    return value.value_or(0);
}

double AngleOfPart(const TRuleCall& call, int argument, double ofAccessory) {
    return call.Text(argument).compare(u"parent", Qt::CaseInsensitive) == 0
               ? ofAccessory
               : call.Real(argument, 90);
}

void AccExp(const TRuleCall& call) {
    const auto part = EvalueazaAccExp(call);
    if (!part)
        return;
    TZDClientDataSet& table = *part->TabelGasit;
    TRuleArticle article = UnpricedArticle(call, table, TextIn(&table, "Cod_Mag"));
    SetPrice(article, PretCuTaxeV(table), &table);
    article.Culoare = part->Culoare;
    article.CodCuloare = part->CodCuloare;
    article.TabelCulOrigine = part->TabelCuloare;
    AddWithItsList(call, article, article.WithLoss(part->Cant) * part->NrBuc * call.I.ICant,
                   part->NrBuc * call.I.INrBuc, article.Cod + " " + article.Denumire);
}

} // namespace

std::optional<TDetaliiAccesoriuAccExp> EvalueazaAccExp(const TRuleCall& call) {
    const TAccesoriu* accessory = call.I.IPAcc;
    if (!accessory) {
        call.Report(call.RS().rsXFunctiaXSePoateFolosiDoarLaAcc, {call.I.IApelant, call.Rule.Nume});
        return std::nullopt;
    }
    TDetaliiAccesoriuAccExp part;
    if (!call.Text(4).isEmpty() && !TakeColourOfPart(call, part))
        return std::nullopt;
    part.TabelGasit = CautaArticolCuCategorie(call, call.Text(0), part.CategorieCuloare);
    if (!part.TabelGasit)
        return std::nullopt;
    if (part.TabelCuloare)
        part.CodCuloare = VariantaCodCuloare(*part.TabelGasit, *part.TabelCuloare, call.Caller());
    part.Cant = ValueBySizes(call, call.Text(1));
    part.NrBuc = call.Count() < 3 ? 1 : ValueBySizes(call, call.Text(2));
    part.Pozitie = call.Text(3);
    part.U1 = AngleOfPart(call, 5, accessory->U1);
    part.U2 = AngleOfPart(call, 6, accessory->U2);
    part.C_Total = part.TabelGasit->FieldByName("C_Total").AsFloat();
    return part.Cant > 0 && part.NrBuc > 0 ? std::optional(part) : std::nullopt;
}

TRule AccessoryExpressionRule() {
    return {"AccExp", "tt|ttttt", AccExp};
}
