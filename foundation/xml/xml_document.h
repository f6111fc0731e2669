#pragma once

#include <QByteArray>
#include <QString>

#include <memory>
#include <vector>

/// An element of an XML document. It owns its children and keeps their order; the order of its
/// attributes carries no meaning. Names may hold any character but blanks and those with a meaning
/// in XML ("0" is one), else Exception is raised.
class TOVXMLNode {
public:
    explicit TOVXMLNode(const QString& name);

    const QString& Name() const { return FName; }

    /// Written only when there are no children.
    const QString& Text() const { return FText; }
    void SetText(const QString& text) { FText = text; }

    TOVXMLNode* AddChild(const QString& name);
    int Count() const { return int(FChildren.size()); }
    TOVXMLNode* GetNode(int index) const { return FChildren[index].get(); }
    TOVXMLNode* FindNode(const QString& name) const; ///< the first of that name, or nullptr

    void SetAttribute(const QString& name, const QString& value);
    QString GetAttribute(const QString& name) const; ///< empty when missing
    bool HasAttribute(const QString& name) const;

private:
    friend class TXMLParser;
    friend class TXMLWriter;

    struct TAttribute {
        QString Name;
        QString Value;
    };
    TOVXMLNode() = default;
    std::vector<TAttribute>::const_iterator Place(const QString& name) const;

    QString FName;
    QString FText;
    std::vector<TAttribute> FAttributes; ///< ordered by name
    std::vector<std::unique_ptr<TOVXMLNode>> FChildren;
};

/// An XML document in memory, read and written as UTF-8.
class TOVXMLDocument {
public:
    /// The root element; nullptr when empty.
    TOVXMLNode* GetRoot() const { return FRoot.get(); }

    /// Makes a new root element in place of the old one.
    TOVXMLNode* AddChild(const QString& name);

    /// Raises EFormatError when the text isn't well-formed, and keeps the old content then.
    void LoadFromStream(const QByteArray& utf8);
    void LoadFromFile(const QString& fileName);

    /// The readable form puts each element on a line of its own. Nothing when there is no root.
    QByteArray SaveToStream(bool readable) const;
    QString SaveToString() const { return QString::fromUtf8(SaveToStream(false)); }

private:
    std::unique_ptr<TOVXMLNode> FRoot;
};
