/*
 * Keeps the registry of report classes: which properties a class has by name, and how stored
 * values are converted for them. A class starts with a copy of its ancestor's properties, so
 * registration goes from ancestors to descendants. The ReadPropertyValue overloads convert a
 * QVariant to the type of a property and tell by their result whether the value was usable. Names
 * of classes and properties are looked up in small letters.
 */
#include "platform/report/template/classes.h"

#include "platform/base/errors.h"
#include "platform/report/template/report_template.h"

#include <cmath>

namespace {

/// Far beyond any sheet, and safe to round.
constexpr double LargestPropertyReal = 1e6;

// A text may have a decimal comma: "12,5" gives 12.5, but "1,234.5" gets two points and fails.
// Infinity and NaN are refused. The number may be overwritten even when the result is false.
bool ReadStoredNumber(const QVariant& value, double& number) {
    bool isNumber = false;
    if (value.typeId() == QMetaType::QString)
        number = value.toString().replace(',', '.').toDouble(&isNumber);
    else
        number = value.toDouble(&isNumber);
    return isNumber && std::isfinite(number);
}

// Registers one attribute of the frame's lines five times: once for the frame as a whole and once
// for each side.
template <class TValue>
void AddFrameLineProperty(TReportClassBuilder<TFramedComponent>& framed, const QString& name,
                          TValue TFrameLine::*member, const QStringList& choices = {}) {
    // The whole frame reads the attribute from its pen, but writes it to the four lines.
    framed.Computed(
        "Frame." + name, [=](const TFramedComponent& object) { return object.Frame.Pen().*member; },
        [=](TFramedComponent& object, TValue value) {
            for (TFrameLine& line : object.Frame.Lines)
                line.*member = value;
        },
        choices);
    // The lambdas copy the index as it is in their pass of the loop, so "Frame.TopLine.Width"
    // stays with Lines[2]. The names must keep the order of Frame.Lines.
    size_t side = 0;
    for (const char* line :
         {"Frame.LeftLine.", "Frame.RightLine.", "Frame.TopLine.", "Frame.BottomLine."}) {
        framed.Computed(
            line + name,
            [=](const TFramedComponent& object) { return object.Frame.Lines[side].*member; },
            [=](TFramedComponent& object, TValue value) {
                object.Frame.Lines[side].*member = value;
            },
            choices);
        ++side;
    }
}

void AddBaseClasses(TReportClasses& classes) {
    using T = TFramedComponent;
    // This class has to get its properties before the next one is added, which copies them.
    // Font.Size has no field of its own here; it goes through the font's Size and SetSize.
    classes.Add<TReportComponent>("TfrxComponent", {})
        .Property("Name", &T::Name)
        .Property("Left", &T::Left)
        .Property("Top", &T::Top)
        .Property("Width", &T::Width)
        .Property("Height", &T::Height)
        .Property("Visible", &T::Visible)
        .Property("Font.Name", &T::Font, &TReportFont::Name)
        .Property("Font.Height", &T::Font, &TReportFont::Height)
        .Property("Font.Color", &T::Font, &TReportFont::Color)
        .Property("Font.Style", &T::Font, &TReportFont::Style)
        .Computed(
            "Font.Size", [](const TReportComponent& object) { return object.Font.Size(); },
            [](TReportComponent& object, int points) { object.Font.SetSize(points); });

    auto framed = classes.Add<T>("TfrxReportComponent", "TfrxComponent");
    // The place of a name in the list of styles is its number: bsClear is 1. The aliases let the
    // shorter names reach the same properties.
    framed.Property("Frame.Typ", &T::Frame, &TReportFrame::Sides)
        .Property("Frame.DropShadow", &T::Frame, &TReportFrame::DropShadow)
        .Property("Frame.ShadowColor", &T::Frame, &TReportFrame::ShadowColor)
        .Property("Frame.ShadowWidth", &T::Frame, &TReportFrame::ShadowWidth)
        .Property("Fill.BackColor", &T::Fill, &TReportFill::BackColor)
        .Property("Fill.ForeColor", &T::Fill, &TReportFill::ForeColor)
        .Choice("Fill.Style",
                {"bsSolid", "bsClear", "bsHorizontal", "bsVertical", "bsFDiagonal", "bsBDiagonal",
                 "bsCross", "bsDiagCross"},
                &T::Fill, &TReportFill::Style)
        .Alias("Color", "Fill.BackColor")
        .Alias("BrushStyle", "Fill.Style");
    AddFrameLineProperty(framed, "Width", &TFrameLine::Width);
    AddFrameLineProperty(framed, "Color", &TFrameLine::Color);
    // The names stand in the order of TFrameStyle, because a choice is stored as its index.
    AddFrameLineProperty(framed, "Style", &TFrameLine::Style,
                         {"fsSolid", "fsDash", "fsDot", "fsDashDot", "fsDashDotDot", "fsDouble",
                          "fsAltDot", "fsSquare"});
}

} // namespace

bool ReadPropertyValue(const QVariant& value, double& real) {
    if (!ReadStoredNumber(value, real))
        return false;
    // A huge value is limited rather than refused: 5e7 becomes 1e6.
    real = std::clamp(real, -LargestPropertyReal, LargestPropertyReal);
    return true;
}

bool ReadPropertyValue(const QVariant& value, int& integer) {
    // The members are combined as bits: 1 and 2 give 3, and an empty set gives 0.
    if (value.typeId() == QMetaType::QVariantList) { // a set, such as [fsBold, fsItalic]
        integer = 0;
        for (const QVariant& member : value.toList())
            integer |= member.toInt();
        return true;
    }
    double number = 0;
    // A system colour may come as a number without a sign.
    if (!ReadStoredNumber(value, number) || std::abs(number) > 0xFFFFFFFF)
        return false;
    // The way through 64 bits keeps the low 32 bits of a large unsigned number: 4294967295 becomes
    // -1. A direct conversion from double would be undefined for it.
    integer = int(qint64(std::nearbyint(number)));
    return true;
}

bool ReadPropertyValue(const QVariant& value, bool& boolean) {
    // QVariant takes an empty text, "0" and "false" in any case as false, and other texts as true.
    boolean = value.toBool();
    return true;
}

bool ReadPropertyValue(const QVariant& value, QString& text) {
    text = value.toString();
    return true;
}

bool ReadPropertyValue(const QVariant& value, QByteArray& bytes) {
    bytes = value.toByteArray();
    return true;
}

bool ReadPropertyValue(const QVariant& value, QVariant& any) {
    any = value;
    return true;
}

// Names are tried first, without regard to case, and then the value as an index. With the eight
// fill styles, "bsclear" and "1" both give 1, while "9" gives false.
bool ReadPropertyChoice(const QVariant& value, const QStringList& choices, int& index) {
    const QString name = value.toString();
    for (index = 0; index < choices.size(); ++index) {
        if (choices[index].compare(name, Qt::CaseInsensitive) == 0)
            return true;
    }
    if (ReadPropertyValue(value, index) && index >= 0 && index < choices.size())
        return true;
    // The attempt to read a number may have left one outside the list, so the index returns to the
    // first choice.
    index = 0;
    return false;
}

// Null for an unknown property. The pointer leads into the class's own table, so adding properties
// may invalidate it.
const TReportProperty* TReportClass::Find(const QString& property) const {
    const auto found = Properties.constFind(property.toLower());
    return found == Properties.cend() ? nullptr : &*found;
}

TReportClasses::TReportClasses() {
    // These come first because AddClass raises for an ancestor that it doesn't know.
    AddBaseClasses(*this);
    AddTemplateClasses(*this);
}

// The properties are copied at this moment: what is added to the ancestor later doesn't reach the
// new class. The caller fills in the rest through the returned reference.
TReportClass& TReportClasses::AddClass(const QString& name, const QString& ancestor) {
    auto added = std::make_shared<TReportClass>();
    added->Name = name;
    added->Ancestor = ancestor;
    if (const auto base = FByName.value(ancestor.toLower()))
        added->Properties = base->Properties;
    else if (!ancestor.isEmpty())
        throw Exception("Unknown report class " + ancestor);
    // A second class of the same name takes the place of the first in lookups, while FClasses
    // keeps both.
    FByName.insert(name.toLower(), added);
    FClasses.push_back(added);
    return *added;
}

// Gives an empty pointer for an unknown name, which the caller has to check.
std::unique_ptr<TReportComponent> TReportClasses::Create(const QString& name) const {
    const auto found = FByName.value(name.toLower());
    if (!found)
        return {};
    auto object = found->Create();
    // Set after construction, so an object's constructor can't rely on its class.
    object->FClass = found;
    return object;
}
