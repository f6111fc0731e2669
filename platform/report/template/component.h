#pragma once

#include "platform/report/template/look.h"

#include <QHash>
#include <QVariant>

#include <memory>
#include <vector>

struct TReportClass;
struct TTemplateElement;

/// A property that names another component.
struct TComponentName {
    QString Name;
};

/// Whatever stands in a template: the report, a page, a band, a view, a dialog's control. It is
/// made by TReportClasses, and copied with all that it holds by Clone.
class TReportComponent {
public:
    TReportComponent() = default;
    TReportComponent(const TReportComponent& other);
    TReportComponent& operator=(const TReportComponent&) = delete;
    virtual ~TReportComponent() = default;

    QString Name;
    double Left = 0, Top = 0, Width = 0, Height = 0; ///< in report units, within the parent
    bool Visible = true;
    TReportFont Font;
    std::vector<std::unique_ptr<TReportComponent>> Children;

    const TReportClass& Class() const { return *FClass; }
    std::unique_ptr<TReportComponent> Clone() const;

    // Properties by the names of the file, such as "Font.Height", in any letter case. One that the
    // class doesn't know is only kept; one that was never set is empty.
    QVariant Property(const QString& name) const;
    void SetProperty(const QString& name, const QVariant& value);
    /// The name of the script's procedure for an event, given in small letters ("onclick").
    QString Handler(const QString& event) const { return FOthers.value(event).toString(); }

    /// Takes a list of items, such as <Formats>; false when the element is none of its lists.
    virtual bool ReadList(const TTemplateElement&) { return false; }

    /// All of a kind below this one, depth first.
    template <class T = TReportComponent>
    std::vector<T*> All() const {
        std::vector<T*> found;
        Collect(found);
        return found;
    }
    /// Those of a kind right below this one.
    template <class T>
    std::vector<T*> Own() const {
        std::vector<T*> found;
        for (const auto& child : Children) {
            if (T* match = dynamic_cast<T*>(child.get()))
                found.push_back(match);
        }
        return found;
    }
    TReportComponent* FindObject(const QString& name) const; ///< null when missing

private:
    friend class TReportClasses;

    template <class T>
    void Collect(std::vector<T*>& found) const {
        for (const auto& child : Children) {
            if (T* match = dynamic_cast<T*>(child.get()))
                found.push_back(match);
            child->Collect(found);
        }
    }

    std::shared_ptr<const TReportClass> FClass;
    QHash<QString, QVariant> FOthers; ///< by their names in small letters
};

template <class T>
std::unique_ptr<T> CloneOf(const T& component) {
    return std::unique_ptr<T>(static_cast<T*>(component.Clone().release()));
}
