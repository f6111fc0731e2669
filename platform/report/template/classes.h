#pragma once

#include "platform/report/template/component.h"

#include <QMap>
#include <QStringList>

#include <functional>

enum class TPropertyKind { Real, Integer, Boolean, Text, Bytes, Choice, Component, Any };

/// One row drives the template's reader and the script's view of a property.
struct TReportProperty {
    QString Name;
    TPropertyKind Kind = TPropertyKind::Any;
    std::function<QVariant(const TReportComponent&)> Get;
    /// Also takes the text of a file. A value that makes no sense changes nothing.
    std::function<void(TReportComponent&, const QVariant&)> Set;
    QStringList Choices; ///< in the order of the enumeration; constants of the script
};

struct TReportClass {
    QString Name;
    QString Ancestor;
    QMap<QString, TReportProperty> Properties; ///< also inherited ones, by names in small letters
    std::function<std::unique_ptr<TReportComponent>()> Create;
    std::function<std::unique_ptr<TReportComponent>(const TReportComponent&)> Copy;

    const TReportProperty* Find(const QString& property) const;
};

// What the file or a script gives, as a property's type; false when it isn't one.
bool ReadPropertyValue(const QVariant& value, double& real);
bool ReadPropertyValue(const QVariant& value, int& integer);
bool ReadPropertyValue(const QVariant& value, bool& boolean);
bool ReadPropertyValue(const QVariant& value, QString& text);
bool ReadPropertyValue(const QVariant& value, QByteArray& bytes);
bool ReadPropertyValue(const QVariant& value, QVariant& any);
bool ReadPropertyChoice(const QVariant& value, const QStringList& choices, int& index);

/// Lists the properties of a class. Each is a member, or a member's member:
///     .Property("GapX", &TTextView::GapX).Property("Fill.BackColor", &T::Fill, &TFill::BackColor)
template <class T>
class TReportClassBuilder {
public:
    explicit TReportClassBuilder(TReportClass& described) : FClass(described) {}

    template <class... TPath>
    TReportClassBuilder& Property(const QString& name, TPath... path) {
        return Choice(name, {}, path...);
    }
    /// For an enumeration, with the names of its values.
    template <class... TPath>
    TReportClassBuilder& Choice(const QString& name, const QStringList& choices, TPath... path) {
        return Computed(
            name, [=](const T& object) { return (object.*....*path); },
            [=](T& object, const auto& value) { (object.*....*path) = value; }, choices);
    }
    /// For one whose setter does more than store.
    template <class TGet, class TSet>
    TReportClassBuilder& Computed(const QString& name, TGet get, TSet set,
                                  const QStringList& choices = {}) {
        using TValue = std::decay_t<std::invoke_result_t<TGet, const T&>>;
        FClass.Properties[name.toLower()] = {
            name, KindOf<TValue>(),
            [=](const TReportComponent& object) {
                return Boxed(std::invoke(get, static_cast<const T&>(object)));
            },
            [=](TReportComponent& object, const QVariant& given) {
                if (TValue value{}; Unbox(given, choices, value))
                    std::invoke(set, static_cast<T&>(object), value);
            },
            choices};
        return *this;
    }
    /// A further name of a property that is there.
    TReportClassBuilder& Alias(const QString& name, const QString& property) {
        TReportProperty alias = FClass.Properties.value(property.toLower());
        alias.Name = name;
        FClass.Properties[name.toLower()] = alias;
        return *this;
    }

private:
    template <class TValue>
    static constexpr TPropertyKind KindOf() {
        using enum TPropertyKind;
        return std::is_enum_v<TValue>                   ? Choice
               : std::is_same_v<TValue, double>         ? Real
               : std::is_same_v<TValue, int>            ? Integer
               : std::is_same_v<TValue, bool>           ? Boolean
               : std::is_same_v<TValue, QString>        ? Text
               : std::is_same_v<TValue, QByteArray>     ? Bytes
               : std::is_same_v<TValue, TComponentName> ? Component
                                                        : Any;
    }
    template <class TValue>
    static QVariant Boxed(const TValue& value) {
        if constexpr (std::is_enum_v<TValue>)
            return int(value);
        else if constexpr (std::is_same_v<TValue, TComponentName>)
            return value.Name;
        else
            return value;
    }
    template <class TValue>
    static bool Unbox(const QVariant& given, const QStringList& choices, TValue& value) {
        if constexpr (std::is_enum_v<TValue>) {
            int index = 0;
            const bool isKnown = ReadPropertyChoice(given, choices, index);
            value = TValue(index);
            return isKnown;
        } else if constexpr (std::is_same_v<TValue, TComponentName>) {
            return ReadPropertyValue(given, value.Name);
        } else {
            return ReadPropertyValue(given, value);
        }
    }

    TReportClass& FClass;
};

/// The classes that templates may hold, by the names that files and scripts give them. It starts
/// with the report, its pages, bands and dialog controls.
class TReportClasses {
public:
    TReportClasses();

    /// T is copyable, and derives from the type that its ancestor was added with. It has the
    /// ancestor's properties, and those that the answer is told of.
    template <class T>
    TReportClassBuilder<T> Add(const QString& name, const QString& ancestor,
                               std::function<void(T&)> setDefaults = {}) {
        TReportClass& added = AddClass(name, ancestor);
        added.Create = [setDefaults] {
            auto object = std::make_unique<T>();
            if (setDefaults)
                setDefaults(*object);
            return object;
        };
        added.Copy = [](const TReportComponent& object) {
            return std::make_unique<T>(static_cast<const T&>(object));
        };
        return TReportClassBuilder<T>(added);
    }

    std::unique_ptr<TReportComponent> Create(const QString& name) const; ///< null when unknown
    template <class T>
    std::shared_ptr<T> CreateAs(const QString& name) const {
        return std::dynamic_pointer_cast<T>(std::shared_ptr(Create(name)));
    }
    /// Ancestors come first.
    const std::vector<std::shared_ptr<TReportClass>>& List() const { return FClasses; }

private:
    TReportClass& AddClass(const QString& name, const QString& ancestor);

    std::vector<std::shared_ptr<TReportClass>> FClasses;
    QHash<QString, std::shared_ptr<TReportClass>> FByName; ///< in small letters
};

/// A component with a background and a frame.
class TFramedComponent : public TReportComponent {
public:
    TReportFrame Frame;
    TReportFill Fill;
};
