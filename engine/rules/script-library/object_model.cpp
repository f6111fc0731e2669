/*
 * Gives scripts their view of data tables and of the window model by binding C++ classes to Pascal
 * declarations in a TScriptLibrary. Each declaration is paired with a member, a free function or a
 * lambda that supplies the value. Many of them return further model objects, so a script can walk
 * from a window to its frames and squares and back out again. The names in the strings are what
 * scripts are written against, so changing one breaks the scripts that use it, while the C++ side
 * can be renamed freely.
 */
#include "engine/rules/script-library/object_model.h"

#include "engine/design/features/window_features.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/design/totals/order_totals.h"
#include "engine/model/order.h"
#include "engine/model/order_tables.h"
#include "platform/data/query.h"
#include "platform/script/library.h"

namespace {

// TCustomClientDataSet is bound to the C++ TDataSet itself. The classes below it follow from base
// to derived, each naming the one before as its parent.
void AddTableClasses(TScriptLibrary& library) {
    library.AddClass<TQuery>("TUniQuery", "TQuery");
    library.AddClass<TDataSet>("TCustomClientDataSet", "TDataSet");
    // A script that creates a TClientDataSet gets a TZDClientDataSet, the derived class. The Owner
    // argument is accepted but not used: the new table is handed over as a unique_ptr, which
    // settles who frees it.
    library.AddClass<TClientDataSet, TDataSet>("TClientDataSet", "TCustomClientDataSet")
        .Method("constructor Create(Owner: TObject = nil)",
                [](const TScriptValue&) { return std::make_unique<TZDClientDataSet>(); });
    library.AddClass<TZDClientDataSet, TClientDataSet>("TZDClientDataSet", "TClientDataSet")
        .Method("procedure EmptyDataSet", &TZDClientDataSet::EmptyDataSet)
        .Method("procedure CreateDataSet", &TZDClientDataSet::CreateDataSet);
}

// The properties have no setter, so scripts can only read them. LeftSide and RightSide return
// sides again, which lets a script go round an outline.
void AddSideClass(TScriptLibrary& library) {
    library.AddClass<TLatura>("TOVSide")
        .Method("function Length: Double", &TLatura::Length)
        .Property("Angle: Double", &TLatura::Angle)
        .Property("Angle2: Double", &TLatura::Angle2)
        .Property("LeftSide: TOVSide", &TLatura::LSt)
        .Property("RightSide: TOVSide", &TLatura::LDr);
}

void AddSquareClass(TScriptLibrary& library) {
    using T = TOchi;
    // Three frames can be reached from a square: Frame is its own, ParentFrame the one stored as
    // its parent, and BaseParentFrame what RamaInCareEste finds. Frame can be nil, as
    // TFuncScriptVal's tests of Rama() show, so a script should check it before reading on.
    library.AddClass<T>("TOVSquare")
        .Method("function LeftTopSquare: TOVSquare", &T::OchiStSus)
        .Method("function LeftBottomSquare: TOVSquare", &T::OchiStJos)
        .Method("function RightTopSquare: TOVSquare", &T::OchiDrSus)
        .Method("function RightBottomSquare: TOVSquare", &T::OchiDrJos)
        // Scripts may store these six in integers, but they come with their fractions.
        .Method("function InternalWidth: Integer", InternalWidth)
        .Method("function InternalHeight: Integer", InternalHeight)
        .Method("function LightWidth: Integer", Lumina_Width)
        .Method("function LightHeight: Integer", Lumina_Height)
        .Method("function GlassWidth: Integer", GlassWidth)
        .Method("function GlassHeight: Integer", GlassHeight)
        .Method("function GlassWeightGramPerSqm: Integer", [](T& o) { return o.FTermopan.Gramaj; })
        .Method("function NumberOfMullions: Integer", NumberOfMullions)
        .Method("function NumberOfFalseMullions: Integer", NumberOfFalseMullions)
        .Method("function SashBarsIntColour: String", SashBarsIntColour)
        .Method("function SashBarsIntColourCode: String", SashBarsIntColourCode)
        .Method("function SashBarsIntColourCategory: String", SashBarsIntColourCategory)
        .Method("function SashBarsExtColour: String", SashBarsExtColour)
        .Method("function SashBarsExtColourCode: String", SashBarsExtColourCode)
        .Method("function SashBarsExtColourCategory: String", SashBarsExtColourCategory)
        .Method("function Frame: TOVFrame", &T::Rama)
        .Method("function ParentFrame: TOVFrame", &T::FParinteRama)
        .Method("function ParentSquare: TOVSquare", &T::FParinteOchi)
        .Method("function ParentWindow: TOVWindowDoor", [](T& o) { return o.FParinteFereastraUsa; })
        .Method("function BaseParentFrame: TOVFrame", &T::RamaInCareEste)
        .Property("GlassThickness: Integer", [](T& o) { return o.FGrosimeTermopanDinConsum; })
        .Property("GlassName: String", &T::DenTermopan)
        .Property("GlassType: Integer", [](T& o) { return int(o.FTermopan.Tip); })
        .Property("OpeningType: String", &T::OpeningType)
        .Property("OpeningMark: String", &T::OpeningMark)
        .Property("OpeningSet: String", &T::OpeningSet)
        .Property("LeftPrCode: String", &T::LeftPrCode)
        .Property("RightPrCode: String", &T::RightPrCode)
        .Property("TopPrCode: String", &T::TopPrCode)
        .Property("BottomPrCode: String", &T::BottomPrCode);
}

// Turns a getter of TOchi into a function on a frame, by calling it on the frame's own opening.
// The getter is a template argument, so each use yields a plain function that can be registered
// like the others; it must be const and return QString.
template <QString (TOchi::*Code)() const>
QString OfRoot(TRama& frame) {
    return (frame.Ochi()->*Code)();
}

// Square leads inwards to the opening that the frame encloses, ParentSquare outwards to the one
// that the frame stands in.
void AddFrameClass(TScriptLibrary& library) {
    library.AddClass<TRama>("TOVFrame")
        .Method("function Width: Double", &TRama::Width)
        .Method("function Height: Double", &TRama::Height)
        .Method("function LeftPrCode: String", OfRoot<&TOchi::LeftPrCode>)
        .Method("function RightPrCode: String", OfRoot<&TOchi::RightPrCode>)
        .Method("function TopPrCode: String", OfRoot<&TOchi::TopPrCode>)
        .Method("function BottomPrCode: String", OfRoot<&TOchi::BottomPrCode>)
        .Method("function IsRectangle: Boolean", &TRama::IsRectangle)
        .Method("function ParentSquare: TOVSquare", &TRama::FParinteOchi)
        .Method("function Square: TOVSquare", &TRama::Ochi)
        .Property("HasArch: Boolean", &TRama::HasArch);
}

void AddItemClasses(TScriptLibrary& library) {
    using TItem = TObjComanda;
    // Width and Height are given a setter as well, so assigning them in a script resizes the item
    // through SetWidth or SetHeight. The totals can only be read.
    library.AddClass<TItem>("TOVWindowDoorPanel")
        .Method("function SquaresWithGlass(Index: Integer): TOVSquare",
                [](TItem& item, int index) { return SquaresWithGlass(item, index); })
        .Method("function SquaresWithGlassCount: Integer",
                [](TItem& item) { return SquaresWithGlassCount(item); })
        .Property("Width: Double", &TItem::Width, SetWidth)
        .Property("Height: Double", &TItem::Height, SetHeight)
        .Property("TotalWidth: Double", &TItem::TotalWidth)
        .Property("TotalHeight: Double", &TItem::TotalHeight);

    using TWindow = TFereastraUsa;
    // With TItem as the C++ base and TOVWindowDoorPanel as the script parent, a window also offers
    // the sizes and glass squares registered above. DesiredCornerCoupling reads a stored field,
    // while CornerCoupling is worked out by TipImbColt, so the two may differ.
    library.AddClass<TWindow, TItem>("TOVWindowDoor", "TOVWindowDoorPanel")
        .Method("function Frames(Index: Integer): TOVFrame",
                [](TWindow& w, int i) { return ItemAt(w.FRame, i); })
        .Method("function FramesCount: Integer", &TWindow::FramesCount)
        .Method("function Squares(Index: Integer): TOVSquare",
                [](TWindow& w, int i) { return ItemAt(w.FOchiuri, i); })
        .Method("function SquaresCount: Integer", &TWindow::SquaresCount)
        .Method("function DesiredCornerCoupling: Integer",
                [](TWindow& w) { return w.FTipImbColtDorita; })
        .Method("function CornerCoupling: Integer", [](TWindow& w) { return TipImbColt(w); })
        .Property("Number: Integer", [](TWindow& w) { return w.FPozitie; });

    // Everything here is read-only. The total quantity is counted anew at each read, so it follows
    // changes to the order.
    library.AddClass<TComandaCFU>("TOVOrder")
        .Method("function GlobalValuesValue(ACode: String): Double", ValoriGlobale_Valoare)
        .Property("InternalCode: String", [](TComandaCFU& o) { return o.FCodInternComanda; })
        .Property("InternalCode2: String", [](TComandaCFU& o) { return o.FCodIntern2Comanda; })
        .Property("WindowsDoorsTotalQty: Integer",
                  [](TComandaCFU& o) { return NrTotalFerestreUsi(o, mnfuToate); });
}

} // namespace

// TOVSquare and TOVFrame mention each other in their declarations, so no order of these calls
// could register every class before its first mention. Script parents registered here do come
// before their children, and that order should be kept when classes are added.
void AddModelClasses(TScriptLibrary& library) {
    AddTableClasses(library);
    AddSideClass(library);
    AddSquareClass(library);
    AddFrameClass(library);
    AddItemClasses(library);
}
