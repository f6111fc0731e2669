/*
 * Turns layout text into a tree of TPanouForma, the tree back into text, and the tree into
 * widgets. Reading, writing and building all recurse the same way: a panel has either no parts or
 * exactly two, the side panel first and the centre second. Code that indexes Parts[0] and Parts[1]
 * after a check for emptiness relies on this.
 */
#include "apps/web-workstation/layout/layout.h"

#include "foundation/translation/messages.h"
#include "foundation/xml/xml_document.h"
#include "platform/base/errors.h"

namespace {

// The root has depth 0; a panel at depth 30 may still be a leaf but not be divided, which bounds
// the recursion on read text.
constexpr int DeepestPanel = 30;

// A missing or empty attribute counts as 0. Blanks around the digits are accepted, but "9a",
// blanks alone or a number too large for int raise EConvertError.
int Number(const TOVXMLNode& element, const char* attribute) {
    const QString text = element.GetAttribute(attribute);
    bool isNumber = true;
    const int number = text.isEmpty() ? 0 : text.trimmed().toInt(&isNumber);
    if (!isNumber)
        throw EConvertError(QString("%1=\"%2\" is no number in the layout").arg(attribute, text));
    return number;
}

QMap<QString, QString> CitesteSetariPanouXML(const TOVXMLNode& element) {
    QMap<QString, QString> settings;
    // Settings are numbered from 1 without gaps: reading stops at the first missing number, so
    // Settings3 is not reached when Settings2 is absent. Of two with the same name the later one
    // wins.
    for (int k = 1; const TOVXMLNode* setting = element.FindNode("Settings" + QString::number(k));
         ++k)
        settings[setting->GetAttribute("Name")] = setting->GetAttribute("Value");
    return settings;
}

TPanouForma ReadPanel(const TOVXMLNode& element, int depth = 0) {
    TPanouForma panel;
    panel.ID = Number(element, "ID");
    panel.PanelType = Number(element, "PanelType");
    panel.Region = element.GetAttribute("Region");
    panel.Width = element.GetAttribute("Width");
    panel.Height = element.GetAttribute("Height");
    panel.Settings = CitesteSetariPanouXML(element);
    const TOVXMLNode* side = element.FindNode("SidePanel");
    // The side panel alone decides whether a panel is divided; without it the panel is a leaf.
    if (!side)
        return panel;
    const TOVXMLNode* centre = element.FindNode("CenterPanel");
    if (!centre || depth == DeepestPanel)
        throw EFormatError(QString("Panel %1 of the layout isn't divided into two").arg(panel.ID));
    panel.Parts = {ReadPanel(*side, depth + 1), ReadPanel(*centre, depth + 1)};
    return panel;
}

void WriteParts(const TPanouForma& panel, TOVXMLNode& element) {
    const auto write = [&](const TPanouForma& part, const char* name) {
        TOVXMLNode& node = *element.AddChild(name);
        node.SetAttribute("ID", QString::number(part.ID));
        node.SetAttribute("Region", part.Region);
        // Only leaves write their kind; a divided panel comes back with PanelType 0.
        if (part.Parts.empty())
            node.SetAttribute("PanelType", QString::number(part.PanelType));
        WriteParts(part, node);
        return &node;
    };
    int k = 0;
    // The map runs in order of names, so numbers may change between reading and writing: Zoom as 1
    // and Font as 2 come back as Font 1 and Zoom 2. The names and values stay the same.
    for (const auto [name, value] : panel.Settings.asKeyValueRange()) {
        TOVXMLNode& setting = *element.AddChild("Settings" + QString::number(++k));
        setting.SetAttribute("Name", name);
        setting.SetAttribute("Value", value);
    }
    if (panel.Parts.empty())
        return;
    const TPanouForma& side = panel.Parts[0];
    TOVXMLNode* sideNode = write(side, "SidePanel");
    // Only the size that fits the region is written; a height left over in a west panel is
    // dropped.
    if (EstePeVerticala(side))
        sideNode->SetAttribute("Width", side.Width);
    else
        sideNode->SetAttribute("Height", side.Height);
    write(panel.Parts[1], "CenterPanel");
}

// Document above table on the left, first image above buffer on the right. IDs follow the order
// that TFormaEditata uses: 1 for the whole, 2 and 3 for its halves, then 4 and 5, 6 and 7.
TPanouForma DefaultLayout() {
    const auto rows = [](int id, int upper, int lower) {
        return std::vector<TPanouForma>{
            {.ID = id, .PanelType = upper, .Region = "north", .Height = "50%"},
            {.ID = id + 1, .PanelType = lower, .Region = "center"}};
    };
    TPanouForma base{.ID = 1};
    base.Parts = {
        {.ID = 2, .Region = "west", .Width = "50%", .Parts = rows(4, cadDocument, cadTab)},
        {.ID = 3, .Region = "center", .Parts = rows(6, cadImg1, cadTabBuffer)}};
    return base;
}

TWebRegion RegionOf(const TPanouForma& side) {
    if (side.Region == "east")
        return TWebRegion::East;
    if (side.Region == "north")
        return TWebRegion::North;
    return side.Region == "south" ? TWebRegion::South : TWebRegion::West;
}

} // namespace

// The position in this list is the panel's number, so it must keep step with TTipCadran: cadText
// is 9 and finds rsText at index 9. The layout editor also stores the chosen index as PanelType.
QStringList NumeTipuriCadran(const TOVTrsStringsV2& texts) {
    return {"---",
            texts.rsDocument,
            texts.rsImagine1,
            texts.rsImagine2,
            texts.rsTabel,
            texts.rsTabTermFer,
            texts.rsTabBuffer,
            texts.rsTabFerestreRamase,
            texts.rsTabContorCitiri,
            texts.rsText,
            texts.rsModifText20,
            texts.rsUrmarire,
            texts.rsFormular,
            texts.rsModifLocatie,
            texts.rsCodFereastra,
            texts.rsTabel3Acc,
            texts.rsRaportOpti};
}

TPanouForma CitesteFormaXML(const QString& text) {
    if (text.isEmpty())
        return DefaultLayout();
    TOVXMLDocument document;
    document.LoadFromStream(text.toUtf8());
    // A document without a root gives the default layout as well. The root's name isn't checked.
    return document.GetRoot() ? ReadPanel(*document.GetRoot()) : DefaultLayout();
}

QString ScrieFormaXML(const TPanouForma& layout) {
    TOVXMLDocument document;
    TOVXMLNode& base = *document.AddChild("Base");
    base.SetAttribute("ID", QString::number(layout.ID));
    WriteParts(layout, base);
    return document.SaveToString();
}

bool EstePeVerticala(const TPanouForma& side) {
    return side.Region == "west" || side.Region == "east";
}

void CreeazaForma(const TPanouForma& layout, TWebPanel& owner,
                  const std::function<void(const TPanouForma&, TWebPanel&)>& fillLeaf) {
    if (layout.Parts.empty())
        return fillLeaf(layout, owner);
    for (const TPanouForma& part : layout.Parts) {
        auto& panel = owner.Add<TWebPanel>(TWebLayout::Border);
        // Compares addresses, which works because the loop takes the parts by reference; a copy
        // would match neither. Only the side panel gets a region, a size and a draggable edge.
        if (&part == &layout.Parts[0]) {
            panel.SetRegion(RegionOf(part));
            if (EstePeVerticala(part))
                panel.SetWidth(part.Width);
            else
                panel.SetHeight(part.Height);
            panel.SetResizable(true);
        }
        CreeazaForma(part, panel, fillLeaf);
    }
}
