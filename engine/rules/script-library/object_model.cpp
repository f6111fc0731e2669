#include "engine/rules/script-library/object_model.h"

#include "engine/design/parts/reading_order.h"
#include "engine/model/item.h"
#include "engine/model/order_base.h"
#include "engine/model/part_bases.h"
#include "platform/data/query.h"
#include "platform/script/library.h"

namespace {

void AddTableClasses(TScriptLibrary& library) {
    library.AddClass<TQuery>("TUniQuery", "TQuery");
    library.AddClass<TDataSet>("TCustomClientDataSet", "TDataSet");
    library.AddClass<TClientDataSet, TDataSet>("TClientDataSet", "TCustomClientDataSet")
        .Method("constructor Create(Owner: TObject = nil)",
                [](const TScriptValue&) { return std::make_unique<TZDClientDataSet>(); });
    library.AddClass<TZDClientDataSet, TClientDataSet>("TZDClientDataSet", "TClientDataSet")
        .Method("procedure EmptyDataSet", &TZDClientDataSet::EmptyDataSet)
        .Method("procedure CreateDataSet", &TZDClientDataSet::CreateDataSet);
}

void AddSideClass(TScriptLibrary& library) {
    library.AddClass<TOVSide>("TOVSide")
        .Method("function Length: Double", &TOVSide::Length)
        .Property("Angle: Double", &TOVSide::Angle)
        .Property("Angle2: Double", &TOVSide::Angle2)
        .Property("LeftSide: TOVSide", &TOVSide::LeftSide)
        .Property("RightSide: TOVSide", &TOVSide::RightSide);
}

void AddSquareClass(TScriptLibrary& library) {
    using T = TOVSquare;
    library.AddClass<T>("TOVSquare")
        .Method("function LeftTopSquare: TOVSquare", &T::LeftTopSquare)
        .Method("function LeftBottomSquare: TOVSquare", &T::LeftBottomSquare)
        .Method("function RightTopSquare: TOVSquare", &T::RightTopSquare)
        .Method("function RightBottomSquare: TOVSquare", &T::RightBottomSquare)
        // Scripts may store these six in integers, but they come with their fractions.
        .Method("function InternalWidth: Integer", &T::InternalWidth)
        .Method("function InternalHeight: Integer", &T::InternalHeight)
        .Method("function LightWidth: Integer", &T::Lumina_Width)
        .Method("function LightHeight: Integer", &T::Lumina_Height)
        .Method("function GlassWidth: Integer", &T::GlassWidth)
        .Method("function GlassHeight: Integer", &T::GlassHeight)
        .Method("function GlassWeightGramPerSqm: Integer", &T::GlassWeightGramPerSqm)
        .Method("function NumberOfMullions: Integer", &T::NumberOfMullions)
        .Method("function NumberOfFalseMullions: Integer", &T::NumberOfFalseMullions)
        .Method("function SashBarsIntColour: String", &T::SashBarsIntColour)
        .Method("function SashBarsIntColourCode: String", &T::SashBarsIntColourCode)
        .Method("function SashBarsIntColourCategory: String", &T::SashBarsIntColourCategory)
        .Method("function SashBarsExtColour: String", &T::SashBarsExtColour)
        .Method("function SashBarsExtColourCode: String", &T::SashBarsExtColourCode)
        .Method("function SashBarsExtColourCategory: String", &T::SashBarsExtColourCategory)
        .Method("function Frame: TOVFrame", &T::Frame)
        .Method("function ParentFrame: TOVFrame", &T::ParentFrame)
        .Method("function ParentSquare: TOVSquare", &T::ParentSquare)
        .Method("function ParentWindow: TOVWindowDoor", &T::ParentWindow)
        .Method("function BaseParentFrame: TOVFrame", &T::BaseParentFrame)
        .Property("GlassThickness: Integer", &T::GlassThickness)
        .Property("GlassName: String", &T::GlassName)
        .Property("GlassType: Integer", &T::GlassType)
        .Property("OpeningType: String", &T::OpeningType)
        .Property("OpeningMark: String", &T::OpeningMark)
        .Property("OpeningSet: String", &T::OpeningSet)
        .Property("LeftPrCode: String", &T::LeftPrCode)
        .Property("RightPrCode: String", &T::RightPrCode)
        .Property("TopPrCode: String", &T::TopPrCode)
        .Property("BottomPrCode: String", &T::BottomPrCode);
}

void AddFrameClass(TScriptLibrary& library) {
    library.AddClass<TOVFrame>("TOVFrame")
        .Method("function Width: Double", &TOVFrame::Width)
        .Method("function Height: Double", &TOVFrame::Height)
        .Method("function LeftPrCode: String", &TOVFrame::LeftPrCode)
        .Method("function RightPrCode: String", &TOVFrame::RightPrCode)
        .Method("function TopPrCode: String", &TOVFrame::TopPrCode)
        .Method("function BottomPrCode: String", &TOVFrame::BottomPrCode)
        .Method("function IsRectangle: Boolean", &TOVFrame::IsRectangle)
        .Method("function ParentSquare: TOVSquare", &TOVFrame::ParentSquare)
        .Method("function Square: TOVSquare", &TOVFrame::Square)
        .Property("HasArch: Boolean", &TOVFrame::HasArch);
}

void AddItemClasses(TScriptLibrary& library) {
    using TItem = TOVWindowDoorPanel;
    library.AddClass<TItem>("TOVWindowDoorPanel")
        .Method("function SquaresWithGlass(Index: Integer): TOVSquare",
                [](TItem& item, int index) { return SquaresWithGlass(item, index); })
        .Method("function SquaresWithGlassCount: Integer",
                [](TItem& item) { return SquaresWithGlassCount(item); })
        .Property("Width: Double", &TItem::Width, &TItem::SetWidth)
        .Property("Height: Double", &TItem::Height, &TItem::SetHeight)
        .Property("TotalWidth: Double", &TItem::TotalWidth)
        .Property("TotalHeight: Double", &TItem::TotalHeight);

    using TWindow = TOVWindowDoor;
    library.AddClass<TWindow, TItem>("TOVWindowDoor", "TOVWindowDoorPanel")
        .Method("function Frames(Index: Integer): TOVFrame", &TWindow::Frames)
        .Method("function FramesCount: Integer", &TWindow::FramesCount)
        .Method("function Squares(Index: Integer): TOVSquare", &TWindow::Squares)
        .Method("function SquaresCount: Integer", &TWindow::SquaresCount)
        .Method("function DesiredCornerCoupling: Integer", &TWindow::DesiredCornerCoupling)
        .Method("function CornerCoupling: Integer", [](TWindow& w) { return w.TipImbColt(); })
        .Property("Number: Integer", &TWindow::Number);

    library.AddClass<TOVOrder>("TOVOrder")
        .Method("function GlobalValuesValue(ACode: String): Double", &TOVOrder::GlobalValuesValue)
        .Property("InternalCode: String", &TOVOrder::InternalCode)
        .Property("InternalCode2: String", &TOVOrder::InternalCode2)
        .Property("WindowsDoorsTotalQty: Integer", &TOVOrder::WindowsDoorsTotalQty);
}

} // namespace

void AddModelClasses(TScriptLibrary& library) {
    AddTableClasses(library);
    AddSideClass(library);
    AddSquareClass(library);
    AddFrameClass(library);
    AddItemClasses(library);
}
