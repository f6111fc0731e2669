#pragma once

#include "engine/order-file/internal/reading.h"
#include "foundation/xml/xml_document.h"

/// The name of an attribute or a child. A literal costs no memory.
struct TXmlName : QString {
    template <size_t Size>
    TXmlName(const char16_t (&literal)[Size])
        : QString(fromRawData(reinterpret_cast<const QChar*>(literal), Size - 1)) {}
    TXmlName(QString name) : QString(std::move(name)) {}
    TXmlName(const QString& stem, qint64 index) : QString(stem + number(index)) {}
};

/// An element of a document that is being written or read. `element(u"Cod", profile.Cod)` moves one
/// value the way that the document goes, so one list of fields is a record's writer and its reader.
///
/// An element that a file lacks reads as one without attributes and children, and a missing
/// attribute as empty, 0 or false.
class TXmlElement {
public:
    TXmlElement(TOVXMLNode* node, const TSaveOptions& options) : FNode(node), FOptions(&options) {}
    TXmlElement(TOVXMLNode* node, TOrderReading& reading) : FNode(node), FReading(&reading) {}

    bool IsWritten() const { return FOptions != nullptr; }
    bool IsRead() const { return FReading != nullptr; }
    const TSaveOptions& Options() const { return *FOptions; }
    TOrderReading& Reading() const { return *FReading; }

    // What is being written is all there, and of today's version.
    bool Exists() const { return FNode != nullptr; }
    bool Lacks(const TXmlName& name) const;
    bool IsOlderThan(const TZDVersion& version) const {
        return FReading && FReading->IsOlderThan(version);
    }

    // One way
    QString Text(const TXmlName& name) const;
    void Write(const TXmlName& name, const QString& text) const; ///< nothing while it is read
    void Write(const TXmlName& name, int number) const;

    // Both ways
    void operator()(const TXmlName& name, QString& field) const;
    void operator()(const TXmlName& name, bool& field, bool absent = false) const;
    void operator()(const TXmlName& name, int& field, int absent = 0) const;
    void operator()(const TXmlName& name, quint16& field) const;
    void operator()(const TXmlName& name, double& field) const;
    void operator()(const TXmlName& name, double& field, double absent) const;
    void operator()(const TXmlName& name, float& field) const;
    void operator()(const TXmlName& name, std::optional<double>& field) const;
    void operator()(const TXmlName& name, QChar& field) const;
    void operator()(const TXmlName& name, QDateTime& field) const;
    void operator()(const TXmlName& name, TStringList& field) const;
    void Length(const TXmlName& name, double& field) const;
    void Natural(const TXmlName& name, int& field, int most) const;
    void ElementCode(const TXmlName& name, int& field) const;
    /// Is read under the name that it has in that table today.
    void NameIn(TTabelBazaDate kind, const TXmlName& name, QString& field) const;
    void Series(const TXmlName& name, QString& field) const {
        NameIn(tabSeriiProfile, name, field);
    }
    /// A value with its type. An "empty" one comes back as Null if `keepsNull`, else as a text.
    void Variant(const TXmlName& value, const TXmlName& type, QVariant& field,
                 bool keepsNull = false) const;

    template <class TEnum>
    void Ordinal(const TXmlName& name, TEnum& field, TEnum last) const {
        int ordinal = int(field);
        Natural(name, ordinal, int(last));
        field = TEnum(ordinal);
    }

    // Children: made while it is written, and found while it is read.
    TXmlElement Child(const TXmlName& name) const;

    /// How a list is laid out: children called stem0, stem1, …, and an attribute that counts them.
    struct TList {
        QString Stem;
        TXmlName Counter = u"Length";
        int First = 0;
        int Most = HighestNumber;
    };
    std::vector<TXmlElement> Items(const TList& list, size_t countToWrite = 0) const;

    template <class TValues, class TFields>
    void Records(const TList& list, TValues& values, const TFields& fields) const {
        const std::vector<TXmlElement> items = Items(list, size_t(values.size()));
        values.resize(items.size());
        for (size_t i = 0; i < items.size(); ++i)
            fields(items[i], values[i]);
    }

    /// Makes room for a list that stands in attributes called stem0, stem1, ….
    template <class TValues>
    void SizeFor(const QString& stem, int count, TValues& values) const {
        if (IsRead())
            values.resize(CheckedCount(stem, count));
    }
    /// Such lists, counted by "Length".
    void Numbers(std::vector<int>& values) const;
    void Lengths(std::vector<double>& values) const;

private:
    int CheckedCount(const QString& stem, int count) const;
    TXmlElement With(TOVXMLNode* node) const;

    TOVXMLNode* FNode;
    const TSaveOptions* FOptions = nullptr;
    TOrderReading* FReading = nullptr;
};
