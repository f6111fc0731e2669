/*
 * Copies rows of the colour tables into colour records, and derives from them the colours of a
 * profile's faces, beads, hardware and glazing bars. The tables are shared cursors: one step
 * locates a row and the readers then take whatever row is current, so locating has to come before
 * reading. For a profile the base colour comes first, since its row holds the rule that settles
 * which faces take a foil. A profile's missing foil, or a missing code column, is added to the
 * caller's node, or raised when there is none.
 */
#include "engine/functions/colours.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/prices/taxes.h"
#include "engine/functions/tables.h"
#include "foundation/data/field_values.h"
#include "foundation/messages/string_tree.h"
#include "foundation/translation/messages.h"

namespace {

/// One of the three faces that can have a foil.
struct TFoilFace {
    QString TCuloareSimplu::*Wanted;
    TCuloare TProfil::*Foil;
    // Ends as the profile's mark narrowed by the base colour's rule, whereas AllowedByProfile
    // takes the mark alone.
    bool TProfil::*Allowed;
    bool TProfil::*AllowedByProfile;
    const char* Column;
};
constexpr std::array<TFoilFace, 3> foilFaces{
    {{&TCuloareSimplu::AplInt, &TProfil::CulAplInt, &TProfil::PermiteCulAplInt,
      &TProfil::PermiteCulAplIntCaProfil, "PermiteCulAplInt"},
     {&TCuloareSimplu::AplExt, &TProfil::CulAplExt, &TProfil::PermiteCulAplExt,
      &TProfil::PermiteCulAplExtCaProfil, "PermiteCulAplExt"},
     {&TCuloareSimplu::AplFlt, &TProfil::CulAplFlt, &TProfil::PermiteCulAplFlt,
      &TProfil::PermiteCulAplFltCaProfil, "PermiteCulAplFlt"}}};

// Refused also takes away the face's permission; LeftBare empties the foil but leaves the
// permission as it was.
enum class TFoilUse { Taken, Refused, LeftBare };

/// What a base colour's rule does with the inner, the outer and the rebate face.
std::array<TFoilUse, 3> FoilUses(TTipCuloriApl rule, bool canHaveInner, bool canHaveOuter) {
    using enum TFoilUse;
    using enum TTipCuloriApl;
    switch (rule) {
    case Nu:
        return {Refused, Refused, Refused};
    case Permite:
    case Obligatoriu:
        return {Taken, Taken, Taken};
    case ObligIntExtFaraFalt:
    case IntExt:
        return {Taken, Taken, Refused};
    case OriIntOriExtOriFara:
        // The inner face wins when both could have a foil: true and true give Taken, Refused,
        // Refused. The recursion ends at once, as the two rules passed on don't look at the flags.
        if (canHaveInner || canHaveOuter)
            return FoilUses(canHaveInner ? DoarIntOblig : DoarExtOblig, false, false);
        return {LeftBare, LeftBare, Refused};
    case DoarIntOblig:
        return {Taken, Refused, Refused};
    case DoarExtOblig:
        return {Refused, Taken, Refused};
    }
    throw Exception(QString("Valoare TipCuloriApl netratata: %1").arg(int(rule)));
}

/// A face that can't have a foil takes the row without a name, which stands for none.
bool TakeFoil(const TOVEngineBase& engine, TDataSet* foils, const TFoilFace& face,
              const TCuloareSimplu& wanted, TProfil& profile, const TApelant& caller) {
    const QString& name = wanted.*face.Wanted;
    // An empty name is looked up as well, so the foil table needs its nameless row even for a face
    // that the profile doesn't allow. Having no foil table counts as not found.
    if (foils && LocateColour(*foils, profile.*face.Allowed ? name : QString(""))) {
        ExtrageCuloareAplDinTabel(*foils, 0, profile.*face.Foil, caller);
        return true;
    }
    const QString message =
        caller.Nume + " - " + FormatText(engine.RS().rsNuExistaCuloareaAplicataX, {name});
    if (!caller.Nod)
        throw Exception(message);
    caller.Nod->AddChild(message);
    return false;
}

/// The base colours that a foil or a cladding asks for, else the one that the base colour names.
TCuloriBazaFata BaseColoursOfFace(const TDataSet& colours, const QString& column, TDataSet& covers,
                                  const QString& cover) {
    const TCurrentRow base(colours), covering(covers);
    // The cover's row is read after LocateColour has reached it, so the order within the condition
    // matters. A cover that is missing or has no CulBazaCeruta falls through to the base colour's
    // own columns.
    if (!cover.isEmpty() && LocateColour(covers, cover) && covering.IsMarked("CulBazaCeruta"))
        return {covering.Text("CulBazaCeruta"), "CulBazaCeruta", covering.Text("CulBazaCeruta2"),
                "CulBazaCeruta2"};
    // The same colour serves as first and second choice here, while the fallback below leaves the
    // second one empty.
    if (base.IsMarked(column))
        return {base.Text(column), column, base.Text(column), column};
    return {base.Text("Culoare"), "Culoare", {}, {}};
}

QString HardwareColourOf(TDataSet& table, const QString& colour) {
    return LocateColour(table, colour) ? TCurrentRow(table).Text("CuloareFeronerie") : "";
}

} // namespace

bool LocateColour(TDataSet& table, const QString& name) {
    return table.Active() && table.Locate(QStringLiteral("Culoare"), name);
}

QString VariantaCodCuloare(int variant, const TDataSet& colours, const TApelant& caller) {
    try {
        // Zero and negative variants share the plain column; 3 reads "CodCuloare3".
        return TCurrentRow(colours).Text(variant > 0 ? "CodCuloare" + QString::number(variant)
                                                     : "CodCuloare");
    } catch (const Exception& error) {
        if (!caller.Nod)
            throw;
        caller.Nod->AddChild(caller.Nume + ": " + error.Message());
        return "??";
    }
}

QString VariantaCodCuloare(const TDataSet& article, const TDataSet& colours,
                           const TApelant& caller) {
    return VariantaCodCuloare(CitesteCampInteger(article, "VariantaCodCuloare"), colours, caller);
}

// Single colours

void ExtrageCuloareBazaDinTabel(const TDataSet& colours, int variant, TCuloareBaza& colour,
                                const TApelant& caller) {
    const TCurrentRow row(colours);
    colour.Culoare = row.Text("Culoare");
    colour.CodCuloare = VariantaCodCuloare(variant, colours, caller);
    colour.CategorieCuloare = row.Text("CategorieCuloare");
    // Without this column the remaining fields keep what the record held before, as nothing here
    // clears them.
    if (!colours.FindField("CategoriePretBaza"))
        return;
    colour.CategoriePret = row.Text("CategoriePretBaza");
    colour.RGBInt = row.Whole("RGBInterior");
    colour.RGBExt = row.Whole("RGBExterior");
    colour.DbImageInt = row.Text("DbImageInt");
    colour.DbImageExt = row.Text("DbImageExt");
}

void ExtrageCuloareBazaPrDinTabel(const TDataSet& profiles, const TDataSet& colours,
                                  TCuloareBaza& colour, const TApelant& caller) {
    ExtrageCuloareBazaDinTabel(colours, CitesteCampInteger(profiles, "VariantaCodCuloare"), colour,
                               caller);
}

bool ExtrageCuloareBazaDinTabelLocate(TDataSet& colours, int variant, QString name,
                                      TCuloareBaza& colour, const TApelant& caller) {
    if (!LocateColour(colours, name)) {
        colour.Clear();
        return false;
    }
    ExtrageCuloareBazaDinTabel(colours, variant, colour, caller);
    return true;
}

void ExtrageCuloareAplDinTabel(const TDataSet& foils, int variant, TCuloare& colour,
                               const TApelant& caller) {
    const TCurrentRow row(foils);
    colour.Culoare = row.Text("Culoare");
    colour.CodCuloare = VariantaCodCuloare(variant, foils, caller);
    // Foils get no colour category, so one left from an earlier use of the record is removed.
    colour.CategorieCuloare.clear();
    colour.CategoriePret = row.Text("CategoriePret");
    colour.RGB = row.Whole("RGB");
    colour.DbImage = row.Text("DbImage");
}

bool ExtrageCuloareAplDinTabelLocate(TDataSet& foils, int variant, QString name, TCuloare& colour,
                                     const TApelant& caller) {
    if (!LocateColour(foils, name)) {
        colour.Clear();
        colour.RGB = 0;
        return false;
    }
    ExtrageCuloareAplDinTabel(foils, variant, colour, caller);
    return true;
}

void ExtrageCuloarePlcDinTabel(const TDataSet& claddings, int variant, TCuloare& colour,
                               const TApelant& caller) {
    const TCurrentRow row(claddings);
    colour.Culoare = row.Text("Culoare");
    colour.CodCuloare = VariantaCodCuloare(variant, claddings, caller);
    colour.CategorieCuloare = row.Text("CategorieCuloare");
    // Claddings are read through the base colours' column names, and from the outer face alone.
    colour.CategoriePret = row.Text("CategoriePretBaza");
    colour.RGB = row.Whole("RGBExterior");
    colour.DbImage = row.Text("DbImageExt");
}

void ExtrageCuloarePlcPrDinTabel(const TDataSet& profiles, const TDataSet& claddings,
                                 TCuloare& colour, const TApelant& caller) {
    ExtrageCuloarePlcDinTabel(claddings, CitesteCampInteger(profiles, "VariantaCodCuloare"), colour,
                              caller);
}

QString CategoriePret(const TOVEngineBase& engine, TDataSet& foils, const QString& foil,
                      const QString& messagePrefix, TStringTreeNode* errors) {
    if (foil.isEmpty())
        return {};
    if (LocateColour(foils, foil))
        return TCurrentRow(foils).Text("CategoriePret");
    if (errors)
        errors->AddChild(messagePrefix +
                         FormatText(engine.RS().rsNuExistaCuloareaAplicataX, {foil}));
    return {};
}

// The colours of a profile

bool ExtrageCuloriPrDinTabel(const TOVEngineBase& engine, const TTabeleProfil& tables,
                             const TCuloareSimplu& wanted, TProfil& profile,
                             const TApelant& caller) {
    const TDataSet& row = tables.Profile;
    // The profile is filled step by step, so a false result leaves it partly changed: the variant
    // is already set, and foils handled before the failing one stay.
    profile.VariantaCodCuloare = CitesteCampInteger(row, "VariantaCodCuloare");
    if (!tables.Culori ||
        !ExtrageCuloareBazaDinTabelLocate(*tables.Culori, profile.VariantaCodCuloare, wanted.Baza,
                                          profile.CulBaza, caller))
        return false;
    profile.FunctieCodCuloare =
        CitesteCampString(row, "FunctieCodCuloare", profile.FunctieCodCuloare);

    // Can be read only now: the lookup above has put the table on the wanted base colour.
    const auto rule = TTipCuloriApl(CitesteCampInteger(*tables.Culori, "TipCuloriApl"));
    // FoilUses is given these permissions below, so they have to be set before it is called.
    for (const TFoilFace& face : foilFaces)
        profile.*face.Allowed = rule != TTipCuloriApl::Nu && TCurrentRow(row).IsMarked(face.Column);
    // The flags matter under OriIntOriExtOriFara. If the profile permits both faces and only an
    // outer foil is wanted, they are false and true: the outer foil is taken and the inner face
    // loses its permission.
    const auto uses = FoilUses(rule, profile.PermiteCulAplInt && !wanted.AplInt.isEmpty(),
                               profile.PermiteCulAplExt && !wanted.AplExt.isEmpty());
    for (size_t i = 0; i < foilFaces.size(); ++i) {
        const TFoilFace& face = foilFaces[i];
        if (uses[i] == TFoilUse::Refused)
            profile.*face.Allowed = false;
        if (uses[i] != TFoilUse::Taken)
            (profile.*face.Foil).Clear();
        else if (!TakeFoil(engine, tables.CuloriApl, face, wanted, profile, caller))
            return false;
    }

    // This one column stands for the three; without it the profile's earlier marks remain.
    if (row.FindField("PermiteCulAplInt")) {
        for (const TFoilFace& face : foilFaces)
            profile.*face.AllowedByProfile = TCurrentRow(row).IsMarked(face.Column);
    }
    // Looked up by the profile's series, which must already be set in the record.
    profile.SufixCodCuloareApl = engine.SetariOV().Read_SufixCodCuloriApl(profile.Serie);
    return true;
}

// Colours that follow from others

TCuloriBazaBagheta DeterminaCulBazaBaghetaIntExt(const TProfil& profile, TLocBagheta place,
                                                 const TDataSet& colours, TDataSet& foils,
                                                 TDataSet& claddings) {
    // The texts are copied out before the next lookup, so the inner and the outer face can both
    // use the foil table.
    const TCuloriBazaFata inner =
        BaseColoursOfFace(colours, "CuloareInt", foils, profile.CulAplInt.Culoare);
    const TCuloriBazaFata outer =
        profile.ArePlacareExt()
            ? BaseColoursOfFace(colours, "CuloareExt", claddings, profile.CulPlcExt.Culoare)
            : BaseColoursOfFace(colours, "CuloareExt", foils, profile.CulAplExt.Culoare);
    // InToc always gives the inner colour. In the other two places the outer one also needs
    // InversareIntExtBlocata to be off and an outer base colour to be known.
    const bool liesOutside = place == TLocBagheta::InTocCuDescExt ||
                             (place == TLocBagheta::InCcv && profile.BaghetaPeExterior);
    const bool takesOuter = liesOutside && !profile.InversareIntExtBlocata && !outer.Cul1.isEmpty();
    return {inner, outer, takesOuter ? outer : inner};
}

QString CuloareFeronerieImplicita(const TCuloareSimplu& colour, TDataSet& foils, TDataSet& colours,
                                  bool opensInward) {
    const QString& foil = opensInward ? colour.AplInt : colour.AplExt;
    const QString ofFoil = foil.isEmpty() ? QString() : HardwareColourOf(foils, foil);
    // The base colour is looked up only when the foil gives no hardware colour, so the table of
    // base colours doesn't move in every case.
    return ofFoil.isEmpty() ? HardwareColourOf(colours, colour.Baza) : ofFoil;
}

std::optional<TCuloare>
LocateSprosCuCuloareCuPretMaiMare(const TOVEngineBase& engine, TDataSet& bars, const QString& code,
                                  const std::pair<TCuloare, TCuloare>& colours,
                                  TStringTreeNode* errors) {
    const auto locate = [&](const TCuloare& colour) {
        const bool found = bars.Locate("Cod_Mag;CategorieCuloare", {code, colour.CategorieCuloare});
        if (!found && errors)
            errors->AddChild(
                FormatText(engine.RS().rsNuExistaSpros, {code + ", " + colour.CategorieCuloare}));
        return found;
    };
    const auto& [first, second] = colours;
    if (!locate(first))
        return std::nullopt;
    // Bars are found by code and colour category, so two colours of one category share a row and
    // need no price comparison.
    if (second.CategorieCuloare == first.CategorieCuloare)
        return first;
    // Read now, since the price is that of the current row and the next lookup moves it.
    const double firstPrice = PretCuTaxe(bars);
    const TBookmark firstRow = bars.Bookmark();
    // The second has to be strictly dearer: 120 against 120 keeps the first, 120 against 135 takes
    // the second. If the second is missing, that is reported and the first still answers.
    if (locate(second) && PretCuTaxe(bars) > firstPrice)
        return second;
    // Trying the second may have moved the table, which must end on the row of the colour
    // answered.
    bars.GotoBookmark(firstRow);
    return first;
}
