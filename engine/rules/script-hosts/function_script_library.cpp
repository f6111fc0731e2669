// What the catalogue's script functions can call, beside what every script can.

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/design/accessories/order_accessories.h"
#include "engine/model/order.h"
#include "engine/rules/script-hosts/function_script.h"
#include "engine/rules/script-library/func_script_val.h"
#include "foundation/translation/messages.h"
#include "platform/script/library.h"

namespace {

/// Hands out a call's arguments one after the other. Null is an empty text, but no number.
class TArgumentCursor {
public:
    // Each read moves on by one argument, so reads must follow the order of the parameters in the
    // script declaration. A parameter added there needs its read at the same place.
    explicit TArgumentCursor(const TScriptCall& call) : FCall(call) {}

    QString Text() { return Next().OrEmpty().AsText(FCall.Locale()); }
    double Real() { return Next().AsReal(FCall.Locale()); }
    int Whole() { return Next().AsInt32(FCall.Locale()); }
    bool Boolean() { return Next().AsBoolean(FCall.Locale()); }

    // Reads five arguments, the table's number and four colours, which both kinds of article
    // declare side by side in this order.
    void ReadTableAndColours(TScriptArticle& article) {
        const int table = Whole();
        // Scripts pass the plain number, 0 for Profile up to 8 for Montaj, so the order of the
        // enumerators is part of what scripts rely on. An enumerator added after Montaj needs this
        // limit moved.
        if (table < 0 || table > int(TTipTabelScriptFunctii::Montaj))
            throw Exception(QString("Unknown SourceTable: %1").arg(table));
        article.SourceTable = TTipTabelScriptFunctii(table);
        for (QString* colour : {&article.BaseColor, &article.IntApplColor, &article.ExtApplColor,
                                &article.RabbetApplColor})
            *colour = Text();
    }

private:
    // There is no bounds check: the call must hold an argument for each declared parameter, with
    // the default where the script gave none.
    const TScriptValue& Next() { return FCall.Arguments[FNext++]; }

    const TScriptCall& FCall;
    size_t FNext = 0;
};

// Follows the declaration of OV_AddItem, where price and description come after the colours.
// Length is not among the arguments and stays 0.
TScriptItem ItemOfCall(const TScriptCall& call) {
    TArgumentCursor arguments(call);
    TScriptItem item;
    item.Caller = call.Place();
    item.Code = arguments.Text();
    item.Quantity = arguments.Real();
    arguments.ReadTableAndColours(item);
    item.Price = arguments.Real();
    item.Description = arguments.Text();
    return item;
}

TScriptCutItem CutItemOfCall(const TScriptCall& call, bool markIsText) {
    TArgumentCursor arguments(call);
    TScriptCutItem item;
    item.Caller = call.Place();
    item.Code = arguments.Text();
    item.Length = arguments.Real();
    item.NumberOfPieces = arguments.Real();
    item.NumberOfCutedPieces = arguments.Whole();
    item.Angle1 = arguments.Real();
    item.Angle2 = arguments.Real();
    arguments.ReadTableAndColours(item);
    // Either way exactly one argument is read, so Positioning comes next in both forms.
    // OV_AddCutItem2 hands its text on unchanged, while OV_AddCutItem turns True into "X" and
    // False into an empty text.
    item.OptimizationNeeded = markIsText ? arguments.Text() : arguments.Boolean() ? "X" : "";
    item.Positioning = arguments.Text();
    return item;
}

/// As a link list would write them: with a point, whatever the locale.
QStringList RuleArguments(std::span<const TScriptValue> values) {
    // Unlike the cursor, this passes no locale, so 2.5 becomes "2.5" even where the script itself
    // writes a comma. Null becomes an empty text.
    QStringList texts;
    for (const TScriptValue& value : values)
        texts << value.OrEmpty().AsText();
    return texts;
}

// What a call that adds an article or runs a rule is charged through Spend. OV_AddAccessory is
// charged ten times as much, 2000.
constexpr int StepsOfARule = 200;

} // namespace

void TScriptFunctii::AddArticleFunctions() {
    // Order and defaults must match CutItemOfCall. OV_AddCutItem('P1', 1200) asks for one piece of
    // 1200 with both angles 90, from table 0, which is Profile, and without a mark.
    const QString cutItemHead =
        "function %1(Code: String; Length: Double; NumberOfPieces: Double = 1; "
        "NumberOfCutedPieces: Integer = 0; Angle1: Double = 90; Angle2: Double = 90;SourceTable: "
        "Integer = 0; BaseColor: String = ''; IntApplColor: String = ''; ExtApplColor: String = "
        "''; RabbetApplColor: String = ''; OptimizationNeeded: %2; Positioning: String = ''): "
        "Double";
    // Registers two functions that differ only in name and in the type of OptimizationNeeded. The
    // flag is captured by value, because the loop is long over when a script calls.
    for (bool markIsText : {false, true})
        FLibrary->Add(markIsText ? cutItemHead.arg("OV_AddCutItem2", "String = ''")
                                 : cutItemHead.arg("OV_AddCutItem", "Boolean = False"),
                      [this, markIsText](TScriptCall& call) {
                          call.Spend(StepsOfARule);
                          // The arguments are read before the callback is looked at, so an unknown
                          // table raises even where the article would be dropped.
                          const TScriptCutItem item = CutItemOfCall(call, markIsText);
                          // An empty code or a context without the callback gives 0 and adds
                          // nothing. Outside a running function, Context raises.
                          return Context().AddCutItem && !item.Code.isEmpty()
                                     ? Context().AddCutItem(item)
                                     : 0;
                      });
    FLibrary->Add(
        "function OV_AddItem(Code: String; Quantity: Double; SourceTable: Integer = 0; BaseColor: "
        "String = ''; IntApplColor: String = ''; ExtApplColor: String = ''; RabbetApplColor: "
        "String = ''; Price: Double = 0; Description: String = ''): Double",
        [this](TScriptCall& call) {
            call.Spend(StepsOfARule);
            const TScriptItem item = ItemOfCall(call);
            // An item is dropped on the same terms as a cut item, and its answer is then 0 too.
            return Context().AddItem && !item.Code.isEmpty() ? Context().AddItem(item) : 0;
        });
}

void TScriptFunctii::AddRuleFunctions() {
    FLibrary->Add("function ProfilExp(Cod: String; Culoare: String = ''; Catitate: Variant = '1'; "
                  "NrBuc: Variant = '1'; PozProfil: String = ''; U1: Double = -1; U2: Double = -1; "
                  "SubSerie: String = ''; UBeta1: Double = 90; UBeta2: Double = 90): Boolean",
                  [this](TScriptCall& call) {
                      // All ten arguments are passed on, defaults included, so the rule finds each
                      // at a fixed position: the angles UBeta1 and UBeta2 are the last two, 90
                      // unless given. Without ExecutaFunctie the answer is False.
                      call.Spend(StepsOfARule);
                      return ExecutaFunctie &&
                             ExecutaFunctie("PROFILEXP", RuleArguments(call.Arguments));
                  });
    FLibrary->Add(
        "function ExecFunc(FunctionName: String; Param1: Variant; Param2: Variant = ''; Param3: "
        "Variant = ''; Param4: Variant = ''; Param5: Variant = ''; Param6: Variant = ''; Param7: "
        "Variant = ''; Param8: Variant = ''; Param9: Variant = ''; Param10: Variant = ''): Boolean",
        [this](TScriptCall& call) {
            call.Spend(StepsOfARule);
            QStringList arguments = RuleArguments(call.Arguments);
            const QString rule = arguments.takeFirst();
            // Drops the empty texts at the end, which parameters left out have by default, but
            // keeps at least one argument. ExecFunc('R', 'a', '', 'b') passes "a", "" and "b": an
            // empty text in the middle stays, as it holds a position.
            while (arguments.size() > 1 && arguments.last().isEmpty())
                arguments.removeLast();
            return ExecutaFunctie && ExecutaFunctie(rule, arguments);
        });
}

void TScriptFunctii::AddCatalogueTables() {
    struct TTableRow {
        const char* Name;
        TZDClientDataSet* TCatalogueTables::*Table;
        std::optional<TTabelBazaDate> OfSeries;
    };
    // The last column is the table to set to the series. Where it is empty, as for cdsHardware and
    // cdsGlass, no Open procedure is registered.
    const TTableRow rows[] = {{"cdsProfile", &TCatalogueTables::cdsProfile, tabProfile},
                              {"cdsColor", &TCatalogueTables::cdsCulori, tabCulori},
                              {"cdsAppliedColor", &TCatalogueTables::cdsCuloriApl, tabCuloriApl},
                              {"cdsPlatingColor", &TCatalogueTables::cdsCuloriPlc, tabCuloriPlc},
                              {"cdsHardware", &TCatalogueTables::cdsArticoleFeronerie, {}},
                              {"cdsGlass", &TCatalogueTables::cdsTipuriUmplutura, {}}};
    for (const TTableRow& row : rows) {
        FLibrary->Add(QString("function %1: TZDClientDataSet").arg(row.Name),
                      [this, row](TScriptCall& call) {
                          // The member pointer is followed at each call, so the script gets the
                          // table that the engine holds at that moment, not the one from when the
                          // library was built.
                          return call.Script.Keep(FOVEng.TabConsDeb().*row.Table);
                      });
        if (row.OfSeries)
            FLibrary->Add(QString("procedure %1Open").arg(row.Name), [this, row] {
                (FOVEng.TabConsDeb().*row.Table)->SetFiltered(false);
                // The series is that of the running function's Val, so the Open procedures work
                // only during Execute. The filter goes first, so the script starts from an
                // unfiltered table.
                FOVEng.TabConsDeb().SeteazaSerie(Context().Val.PrSeries, {*row.OfSeries});
            });
    }
}

void TScriptFunctii::AddOrderFunctions() {
    // Looks at FContext when a script calls, since no call is running while the library is filled.
    // Outside a call, or without an order, it gives null, where Context would raise.
    const auto order = [this] { return FContext ? FContext->CFU : nullptr; };
    // Execute puts back the sorting of these same three tables after a call. A table added here
    // needs an entry in OrdersOfTables too.
    for (const auto& row : {std::pair{"cdsCons", &TComandaCFU::FConsum},
                            {"cdsConsElm", &TComandaCFU::FConsumElement},
                            {"cdsCutDim", &TComandaCFU::FcdsDimDebGen}})
        FLibrary->Add(
            QString("function %1: TZDClientDataSet").arg(row.first),
            [order, table = row.second] { return order() ? &(order()->*table) : nullptr; });

    // The three procedures below go through this, so within a question they leave the order alone,
    // as they do without an order.
    const auto changed = [order, this] { return FIsAsking ? nullptr : order(); };
    FLibrary->Add("procedure OV_AddAccessory(Code: String; Quantity: Double; Price: Double = 0)",
                  [changed](TScriptCall& call, const QString& code, double quantity, double price) {
                      call.Spend(10 * StepsOfARule);
                      if (changed())
                          AddAccessory(*changed(), code, quantity, price);
                  });
    FLibrary->Add(
        "procedure OV_AddOrModifyAccessory(Code: String; Quantity: Double; Price: Double = 0; Obs: "
        "String = '')",
        [this, changed](const QString& code, double quantity, double price, const QString& remark) {
            // The test for an order comes first, so a question does not raise for a code that is
            // missing from the accessory list.
            if (changed() && !AddOrModifyAccessory(*changed(), code, quantity, price, remark))
                throw Exception(FormatText(FOVEng.RS().rsInListaDeAccNuExistaX, {code}));
        });
    FLibrary->Add("procedure OV_DeleteAccessory(Code: String)", [changed](const QString& code) {
        if (changed())
            DeleteAccessory(*changed(), code);
    });
}

void TScriptFunctii::AddPersistentValues() {
    FLibrary->Add(
        "function OV_GetPersistentVal(AName: String): Variant",
        [this](const QString& name) { return FPersistentVal.value(name, TScriptValue::Null()); });
    FLibrary->Add("procedure OV_SetPersistentVal(AName: String; AValue: Variant)",
                  [this](TScriptCall& call, const QString& name, const TScriptValue& value) {
                      call.Spend(20);
                      // Replaces an earlier value of that name. Names are compared exactly, so
                      // 'Total' and 'total' are two values. They are kept outside the script, so
                      // they outlast a call and even a Compile, until they are cleared or Restart
                      // is called.
                      FPersistentVal.insert(name, value);
                  });
    FLibrary->Add("procedure OV_ClearPersistentVal", [this] { OV_ClearPersistentVal(); });
}
