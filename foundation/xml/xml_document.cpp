/*
 * Holds the tree behind an XML document and passes reading and writing on to TXMLParser and
 * TXMLWriter. Each element keeps its attributes sorted by name; Place does the search that
 * setting, getting and testing share. Replacing the root, by AddChild or by loading, frees the old
 * tree, and pointers into it end with it.
 */
#include "foundation/xml/xml_document.h"

#include "foundation/xml/internal/xml_parser.h"
#include "foundation/xml/internal/xml_writer.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"

#include <algorithm>

static void CheckName(const QString& name) {
    bool isFit = !name.isEmpty();
    // Letters above '>' pass at once. Below that, blanks and control characters are refused, and
    // the rest is looked up in the list.
    for (const char16_t c : std::u16string_view(QStringView(name).utf16(), size_t(name.size())))
        isFit &= c > '>' || (c > ' ' && !QStringView(u"<>&\"'/=").contains(c));
    if (!isFit)
        throw Exception(QString("'%1' can't be a name in an XML document").arg(name));
}

TOVXMLNode::TOVXMLNode(const QString& name) : FName(name) {
    CheckName(name);
}

TOVXMLNode* TOVXMLNode::AddChild(const QString& name) {
    FChildren.push_back(std::make_unique<TOVXMLNode>(name));
    // The pointer stays good when more children are added, as the vector moves only the owning
    // pointers.
    return FChildren.back().get();
}

TOVXMLNode* TOVXMLNode::FindNode(const QString& name) const {
    const auto child = std::find_if(FChildren.begin(), FChildren.end(),
                                    [&](const auto& child) { return child->FName == name; });
    return child == FChildren.end() ? nullptr : child->get();
}

std::vector<TOVXMLNode::TAttribute>::const_iterator TOVXMLNode::Place(const QString& name) const {
    // Gives the attribute of that name or, when missing, the place where it belongs, so callers
    // must still compare the name.
    return std::lower_bound(
        FAttributes.begin(), FAttributes.end(), name,
        [](const TAttribute& attribute, const QString& name) { return attribute.Name < name; });
}

void TOVXMLNode::SetAttribute(const QString& name, const QString& value) {
    // Place is const; the distance turns its result into an iterator that can change the element.
    const auto place = FAttributes.begin() + (Place(name) - FAttributes.cbegin());
    if (place != FAttributes.end() && place->Name == name) {
        place->Value = value;
        return;
    }
    // Only a new name needs the check. It comes before the insertion, so a refused name changes
    // nothing.
    CheckName(name);
    FAttributes.insert(place, {name, value});
}

QString TOVXMLNode::GetAttribute(const QString& name) const {
    const auto place = Place(name);
    return place != FAttributes.end() && place->Name == name ? place->Value : QString();
}

bool TOVXMLNode::HasAttribute(const QString& name) const {
    const auto place = Place(name);
    return place != FAttributes.end() && place->Name == name;
}

TOVXMLNode* TOVXMLDocument::AddChild(const QString& name) {
    // The new root is made first, so an unfit name raises while the old tree is still there.
    FRoot = std::make_unique<TOVXMLNode>(name);
    return FRoot.get();
}

void TOVXMLDocument::LoadFromStream(const QByteArray& utf8) {
    FRoot = TXMLParser(utf8).Parse();
}

void TOVXMLDocument::LoadFromFile(const QString& fileName) {
    LoadFromStream(ReadWholeFile(fileName));
}

QByteArray TOVXMLDocument::SaveToStream(bool readable) const {
    return FRoot ? TXMLWriter(readable).Write(*FRoot) : QByteArray();
}
