/*
 * Copies component trees and finds properties and objects by name. What the class describes goes
 * through its getter and setter, and any other name is kept in FOthers, so FClass must be set
 * before a property is used or a copy made.
 */
#include "platform/report/template/component.h"

#include "platform/report/template/classes.h"

TReportComponent::TReportComponent(const TReportComponent& other)
    : Name(other.Name), Left(other.Left), Top(other.Top), Width(other.Width), Height(other.Height),
      Visible(other.Visible), Font(other.Font), FClass(other.FClass), FOthers(other.FOthers) {
    // Each child is cloned by its own class, which keeps its real type.
    for (const auto& child : other.Children)
        Children.push_back(child->Clone());
}

std::unique_ptr<TReportComponent> TReportComponent::Clone() const {
    return FClass->Copy(*this);
}

QVariant TReportComponent::Property(const QString& name) const {
    if (const TReportProperty* property = FClass->Find(name))
        return property->Get(*this);
    return FOthers.value(name.toLower());
}

void TReportComponent::SetProperty(const QString& name, const QVariant& value) {
    if (const TReportProperty* property = FClass->Find(name))
        property->Set(*this, value);
    else
        FOthers.insert(name.toLower(), value);
}

TReportComponent* TReportComponent::FindObject(const QString& name) const {
    for (const auto& child : Children) {
        // The component itself isn't compared, and a child's subtree comes before its next
        // sibling.
        if (child->Name.compare(name, Qt::CaseInsensitive) == 0)
            return child.get();
        if (TReportComponent* found = child->FindObject(name))
            return found;
    }
    return nullptr;
}
