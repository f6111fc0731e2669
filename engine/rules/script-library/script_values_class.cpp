/*
 * Declares to a script library the class TFuncScriptVal, through which scripts reach the values of
 * a calculation. Plain fields come from tables of names and member pointers, while other values go
 * through getters, setters or methods that mark writes, adjust a number or ask the model.
 * AddScriptValuesClass runs all the groups on one class object. The declarations hold no values
 * themselves: each access works on the TVal that the script call supplies.
 */
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/totals/item_materials.h"
#include "engine/design/totals/order_totals.h"
#include "engine/model/item.h"
#include "engine/model/order.h"
#include "engine/rules/script-library/func_script_val.h"
#include "engine/rules/script-library/object_model.h"
#include "platform/script/library.h"

namespace {

using TVal = TFuncScriptVal;
using TValClass = TScriptClass<TVal>;

// Ties a script name to a field. T keeps a table to one C++ type, so a field of another type in it
// does not compile.
template <class T>
struct TValRow {
    const char* Name;
    T TVal::*Field;
};

// The quoted name is what scripts write, and it must stay when a C++ field is renamed: the
// compiler follows the member pointer but knows nothing of the text.
constexpr TValRow<int> WholeValues[] = {
    {"Left", &TVal::Left},
    {"Right", &TVal::Right},
    {"Up", &TVal::Up},
    {"Down", &TVal::Down},
    {"LeftActive", &TVal::LeftActive},
    {"RightActive", &TVal::RightActive},
    {"UpActive", &TVal::UpActive},
    {"DownActive", &TVal::DownActive},
    {"LeftInactive", &TVal::LeftInactive},
    {"RightInactive", &TVal::RightInactive},
    {"UpInactive", &TVal::UpInactive},
    {"DownInactive", &TVal::DownInactive},
    {"ActiveHandleHeight", &TVal::ActiveHandleHeight},
    {"ActiveRequiredHandleHeight", &TVal::ActiveRequiredHandleHeight},
    {"HandleSideLength", &TVal::HandleSideLength},
    {"RabbeteLength", &TVal::RabbeteLength},
    {"FrameType", &TVal::FrameType},
    {"PrType", &TVal::PrType},
    {"BasePrType", &TVal::BasePrType},
    {"OfferWindowsQty", &TVal::OfferWindowsQty},
    {"WindowQty", &TVal::WindowQty},
    {"PanelQty", &TVal::PanelQty},
    {"CallerPosition", &TVal::CallerPosition},
    {"PrPosition", &TVal::PrPosition},
};

// Fields held as double. A field that changes between int and double has to move to the other
// table, and scripts then see its declared type change too.
constexpr TValRow<double> RealValues[] = {
    {"SashPrHeight", &TVal::SashPrHeight},
    {"SashPrWidth", &TVal::SashPrWidth},
    {"FramePrHeight", &TVal::FramePrHeight},
    {"FramePrWidth", &TVal::FramePrWidth},
    {"PrLength", &TVal::PrLength},
    {"PrArchHeight", &TVal::PrArchHeight},
    {"PrAngle1", &TVal::PrAngle1},
    {"PrAngle2", &TVal::PrAngle2},
    {"CallerQty", &TVal::CallerQty},
    {"CallerPcs", &TVal::CallerPcs},
    {"BasePrWidth", &TVal::BasePrWidth},
    {"BasePrHeight", &TVal::BasePrHeight},
    {"BasePrTotalInternalHeight", &TVal::BasePrTotalInternalHeight},
    {"GlassHeight", &TVal::GlassHeight},
    {"GlassWidth", &TVal::GlassWidth},
};

// The colour names here are plain values. Their codes, such as PrIntAplColorCode beside
// PrIntAplColor, are declared in AddMarkedValues, so only the codes have a _Modif flag.
constexpr TValRow<QString> TextValues[] = {
    {"ActiveEspagCode", &TVal::ActiveEspagCode},
    {"InactiveEspagCode", &TVal::InactiveEspagCode},
    {"SashCode", &TVal::SashCode},
    {"FrameCode", &TVal::FrameCode},
    {"DownFrameCode", &TVal::DownFrameCode},
    {"ThresholdCode", &TVal::ThresholdCode},
    {"OrderPrSeries", &TVal::OrderPrSeries},
    {"OrderPrSubSeries", &TVal::OrderPrSubSeries},
    {"PrSeries", &TVal::PrSeries},
    {"PrSubSeries", &TVal::PrSubSeries},
    {"PrBaseColor", &TVal::PrBaseColor},
    {"PrBaseColorCategory", &TVal::PrBaseColorCategory},
    {"PrIntAplColor", &TVal::PrIntAplColor},
    {"PrExtAplColor", &TVal::PrExtAplColor},
    {"PrRabbetAplColor", &TVal::PrRabbetAplColor},
    {"PrExtPlatingColor", &TVal::PrExtPlatingColor},
    {"WindowHardwareColor", &TVal::WindowHardwareColor},
    {"HardwareColor", &TVal::HardwareColor},
    {"HardwareFixedColor", &TVal::HardwareFixedColor},
    {"ArticleColor", &TVal::ArticleColor},
    {"FalseMullionCode", &TVal::FalseMullionCode},
    {"OpeningType", &TVal::OpeningType},
    {"OpeningSet", &TVal::OpeningSet},
    {"ActiveOpeningSet", &TVal::ActiveOpeningSet},
    {"DrainageCapsCode", &TVal::DrainageCapsCode},
    {"WindowType", &TVal::WindowType},
    {"CallerCode", &TVal::CallerCode},
    {"BasePrCode", &TVal::BasePrCode},
    {"SalesAreas", &TVal::SalesAreas},
};

// OutsideOpening and OutOpening are two script names for one field, so they always agree; scripts
// may use either.
constexpr TValRow<bool> BooleanValues[] = {
    {"OutsideOpening", &TVal::OutsideOpening},
    {"ProfilesInFrameAreTurned", &TVal::ProfilesInFrameAreTurned},
    {"HasFalseMullion", &TVal::HasFalseMullion},
    {"HasActiveOpening", &TVal::HasActiveOpening},
    {"PrWeld1", &TVal::PrWeld1},
    {"PrWeld2", &TVal::PrWeld2},
    {"WithInstallation", &TVal::WithInstallation},
    {"OutOpening", &TVal::OutsideOpening},
};

// Joins name and type into a declaration: "Left" with "Integer" gives "Left: Integer". N is
// deduced from the table, so a new row needs no other change. The type is mere text that the
// compiler cannot check against T, so the caller must pass the matching one.
template <class T, size_t N>
void AddPlainValues(TValClass& val, const TValRow<T> (&rows)[N], const char* type) {
    for (const TValRow<T>& row : rows)
        val.Property(QString("%1: %2").arg(row.Name, type), row.Field);
}

// Decides whether writing the value that is already there counts as a modification. With
// SupplyTerm at 5, a script that assigns 5 marks it under EveryWrite, but would not under Change.
enum class TMarksOn { EveryWrite, Change };

// Declares two properties: the value, whose setter raises the mark, and a Boolean that reads the
// mark. TOwner is deduced apart from TVal because a pointer to an inherited field carries the type
// of the base class that declares it.
template <class T, class TOwner>
void AddMarkedValue(TValClass& val, const QString& declaration, T TOwner::*field,
                    bool TScriptValueMarks::*mark, TMarksOn when) {
    // The lambda captures by copy. The member pointers and the mode must live on in the library
    // after this function has returned.
    val.Property(declaration, field, [=](TVal& values, const T& value) {
        // The comparison must come before the assignment, since afterwards the two are equal and
        // Change would never mark. The mark is only ever raised here: going from "A" to "B" and
        // back to "A" leaves it True.
        if (when == TMarksOn::EveryWrite || values.*field != value)
            values.*mark = true;
        values.*field = value;
    });
    // Takes the text before the colon, so "SupplyTerm: Integer" also yields "SupplyTerm_Modif:
    // Boolean". Only a getter is given, so the mark follows writes to the value and is not
    // assigned by itself.
    val.Property(declaration.section(':', 0, 0) + "_Modif: Boolean",
                 [mark](TVal& values) { return values.*mark; });
}

// Colour codes are marked only by a different code, so a script may write back the code it has
// read without effect. The remaining values are marked by any write.
void AddMarkedValues(TValClass& val) {
    using enum TMarksOn;
    AddMarkedValue(val, "PrBaseColorCode: String", &TVal::PrBaseColorCode,
                   &TVal::PrBaseColorCode_Modif, Change);
    AddMarkedValue(val, "PrIntAplColorCode: String", &TVal::PrIntAplColorCode,
                   &TVal::PrIntAplColorCode_Modif, Change);
    AddMarkedValue(val, "PrExtAplColorCode: String", &TVal::PrExtAplColorCode,
                   &TVal::PrExtAplColorCode_Modif, Change);
    AddMarkedValue(val, "PrRabbetAplColorCode: String", &TVal::PrRabbetAplColorCode,
                   &TVal::PrRabbetAplColorCode_Modif, Change);
    // From here on EveryWrite applies, so a script that assigns 0 to a field already at 0 can be
    // told from one that never touched it.
    AddMarkedValue(val, "SupplyTerm: Integer", &TVal::SupplyTerm, &TVal::SupplyTerm_Modif,
                   EveryWrite);
    AddMarkedValue(val, "MinOrderQty: Double", &TVal::MinOrderQty, &TVal::MinOrderQty_Modif,
                   EveryWrite);
    AddMarkedValue(val, "OptimizationNeeded: String", &TVal::OptimizationNeeded,
                   &TVal::OptimizationNeeded_Modif, EveryWrite);
    AddMarkedValue(val, "WindowUfValue: Double", &TVal::WindowUfValue, &TVal::WindowUfValue_Modif,
                   EveryWrite);
    AddMarkedValue(val, "SquareRemark: String", &TVal::SquareRemark, &TVal::SquareRemark_Modif,
                   EveryWrite);
}

// Gives 0 for a missing item. The weight function needs an int variable as its last argument; it
// is a local one and is dropped, so reading a weight leaves the SupplyTerm of the values alone.
double WeightInKg(const TObjComanda* item) {
    int supplyTerm = 0;
    return item ? GreutateInKgDinConsumPart(*item, true, supplyTerm) : 0;
}

// Property returns the class, which allows the single chain. The type in each head is separate
// text and must be changed together with the C++ type of the member it stands for.
void AddComputedValues(TValClass& val) {
    val.Property("ActiveHandlesCodes: String", &TVal::ActiveHandlesCodes)
        .Property("ActiveHandlesNames: String", &TVal::ActiveHandlesNames)
        .Property("LeftFrameCode: String", &TVal::LeftFrameCode)
        .Property("LeftFrameType: Integer", &TVal::LeftFrameType)
        .Property("MullionTooCloseToTheHandle: Boolean", &TVal::MullionTooCloseToTheHandle)
        .Property("OpeningTypeList: String", &TVal::OpeningTypeList)
        .Property("OpeningMark: String", &TVal::OpeningMark)
        .Property("PrLength_Int: Double", &TVal::PrLength_Int)
        .Property("PrWithMullionOnIt: Boolean", &TVal::PrWithMullionOnIt)
        .Property("BasePrTotalDim: Double", &TVal::BasePrTotalDim)
        .Property("PrArchRadius: Double", &TVal::PrArchRadius)
        .Property("PrAllMullionPositions: Variant", &TVal::PrAllMullionPositions)
        .Property("End1OnArch: Boolean", &TVal::End1OnArch)
        .Property("End2OnArch: Boolean", &TVal::End2OnArch)
        .Property("InstallationType: String", &TVal::InstallationType)
        .Property("MaxGlassThickness: Integer", &TVal::MaxGlassThickness)
        .Property("HasAdditionalProfilesWithWeldingOnFrame: Boolean",
                  &TVal::HasAdditionalProfilesWithWeldingOnFrame)
        .Property("InSash: Boolean", &TVal::InSash)
        .Property("SashWeight: Double", &TVal::SashWeight);
}

// The model objects behind these values can be null, depending on what the script is run for. Each
// getter that uses one tests it first and answers False, 0 or an empty text, so scripts need no
// test of their own.
void AddValuesOfParts(TValClass& val) {
    // The four checks share one signature, an opening and a position of the profile, so a further
    // check of that shape needs only a row here.
    const std::pair<const char*, bool (*)(const TOchi&, TPozitieProfilSDSJ)> hardware[] = {
        {"PrWithKeyCylinder: Boolean", AreButucPeLatura},
        {"PrWithHandle: Boolean", AreManerPeLatura},
        {"PrWithHinge: Boolean", AreBalamalePeLatura},
        {"PrWithDoorHinge: Boolean", AreBalamaleUsaPeLatura}};
    // The function pointer is copied into the handler. A reference to the row would dangle, as
    // this array is gone once the function returns.
    for (const auto& row : hardware)
        val.Property(row.first,
                     [has = row.second](TVal& v) { return v.FOchi && has(*v.FOchi, v.FPozitie); });

    // Reading and writing differ for the first two. WeightGr is read through GlassWeightGr but
    // written to the field, so a script reads back what that member makes of it. KgPerSqm never
    // reads below zero: a stored -1 reads as 0 while the field keeps -1, and a script that assigns
    // the property to itself turns it into 0.
    val.Property("WeightGr: Integer", &TVal::GlassWeightGr, [](TVal& v, int g) { v.WeightGr = g; })
        .Property(
            "KgPerSqm: Double", [](TVal& v) { return std::max(v.KgPerSqm, 0.0); },
            [](TVal& v, double kg) { v.KgPerSqm = kg; })
        .Property("SquareHasArch: Boolean",
                  [](TVal& v) { return v.FOchi && v.FOchi->FormaAreBolte(); })
        .Property("WindowWeightKg: Double", [](TVal& v) { return WeightInKg(v.FFerUsa); })
        .Property("PanelWeightKg: Double", [](TVal& v) { return WeightInKg(v.FPanou); })
        .Property("OfferArchCount: Integer",
                  [](TVal& v) { return v.FCom ? NumarProfileCuBolta(*v.FCom) : 0; })
        .Property("DelivCountry: String",
                  [](TVal& v) { return v.FCom ? v.FCom->FDateOferta.TaraLivrare : QString(); })
        .Property("DelivDistKm: Integer",
                  [](TVal& v) { return v.FCom ? v.FCom->FDateOferta.DistLiv.Km : 0; });
}

// Object functions hand out the pointers of the model itself, not copies, and those pointers can
// be null, as the tests in AddValuesOfParts show. Positions and PositionsType read Cota and Tip of
// the same entry, so one index serves both; PositionsLength takes its count from FLegT1. Defaults
// stand in the heads: HardwareItemTypeQty called with a type alone gets False for
// OnlyOnTheCallerProfile.
void AddValFunctions(TValClass& val) {
    val.Method("function SashSteelCode(Index: Integer): String", &TVal::SashSteelCode)
        .Method("function FrameSteelCode(Index: Integer): String", &TVal::FrameSteelCode)
        .Method("function SteelCode(Index: Integer): String", &TVal::SteelCode)
        .Method("function GlassTableField(const AFieldN: String): Variant", &TVal::GlassTableField)
        .Method("function HardwareItemQty(ItemCode: String): Double", &TVal::HardwareItemQty)
        .Method("function HardwareItemTypeQty(ItemType: String; OnlyOnTheCallerProfile: Boolean = "
                "False): Double",
                &TVal::HardwareItemTypeQty)
        .Method("function WindowDoorPanel: TOVWindowDoorPanel", &TVal::WindowDoorPanel)
        .Method("function WindowDoor: TOVWindowDoor", &TVal::FFerUsa)
        .Method("function Panel: TOVWindowDoorPanel",
                [](TVal& v) -> TObjComanda* { return v.FPanou; })
        .Method("function Square: TOVSquare", &TVal::FOchi)
        .Method("function FrameSide: TOVSide", &TVal::FrameSide)
        .Method("function Side: TOVSide", &TVal::FLatura)
        .Method("function OVOrder: TOVOrder", &TVal::FCom)
        .Method("function PositionsLength: Integer", [](TVal& v) { return v.FLegT1.size(); })
        .Method("function Positions(AIndex: Integer): Integer",
                [](TVal& v, int i) { return v.Position(i).Cota; })
        .Method("function PositionsType(AIndex: Integer): Integer",
                [](TVal& v, int i) { return v.Position(i).Tip; });
}

} // namespace

void AddScriptValuesClass(TScriptLibrary& library) {
    // Stands for the class within the library, so what the calls below add needs no handing back.
    TValClass val = library.AddClass<TVal>("TFuncScriptVal");
    // Table and type text must agree in these four calls: int with Integer, double with Double,
    // QString with String, bool with Boolean.
    AddPlainValues(val, WholeValues, "Integer");
    AddPlainValues(val, RealValues, "Double");
    AddPlainValues(val, TextValues, "String");
    AddPlainValues(val, BooleanValues, "Boolean");
    AddMarkedValues(val);
    AddComputedValues(val);
    AddValuesOfParts(val);
    AddValFunctions(val);
}
