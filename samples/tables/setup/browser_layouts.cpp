/*
 * Describes each workstation's page as a tree of panels and turns it into XML. A panel either
 * shows one frame or is split in two, a side panel with a given share and a centre panel that
 * takes the rest. The tree is built by nested calls, then written out recursively with a running
 * number as each element's ID.
 */
#include "samples/tables/setup/browser_layouts.h"

#include "samples/plant/workstations.h"

#include <vector>

namespace sample {

namespace {

// The numbers go out as PanelType, so a frame inserted in between would shift those after it.
// Tracking is 11, and 12 is left unused.
enum TFrameKind {
    Document = 1,
    Image1,
    Image2,
    Table,
    GlassTable,
    Buffer,
    RemainingWindows,
    ReadCounters,
    Text,
    Text20,
    Tracking,
    Location = 13,
    WindowCode,
    AccessoryTable,
    OptimisationReport
};

/// A frame, or two panels: one on a side, the other in what is left.
struct TPanel {
    // Stays 0 in a split panel, where it isn't written.
    int Frame = 0;
    QString Side = {}; ///< attributes that tell the place of the first panel
    // Either empty or exactly two panels, as PanelXML reads both without checking.
    std::vector<TPanel> Parts = {};
};

TPanel Leaf(TFrameKind frame) {
    return {frame};
}
TPanel Columns(int percent, TPanel left, TPanel rest) {
    return {0, QString("Region=\"west\" Width=\"%1%\"").arg(percent), {left, rest}};
}
TPanel Rows(int percent, TPanel upper, TPanel rest) {
    return {0, QString("Region=\"north\" Height=\"%1%\"").arg(percent), {upper, rest}};
}

// IDs are given from the outside in and the side panel first. For PostDebitare, Base is 1, the
// side panel 2 with 3 and 4 inside it, and the centre panel 5.
QString PanelXML(const QString& element, const QString& place, const TPanel& panel, int& id) {
    QString xml = QString("<%1 ID=\"%2\"").arg(element).arg(++id) + place;
    if (panel.Parts.empty())
        return xml + QString(" PanelType=\"%1\"/>").arg(panel.Frame);
    xml += '>' + PanelXML("SidePanel", ' ' + panel.Side, panel.Parts[0], id);
    xml += PanelXML("CenterPanel", " Region=\"center\"", panel.Parts[1], id);
    return xml + QString("</%1>").arg(element);
}

TPanel LayoutOf(int post) {
    switch (post) {
    case PostDebitare:
        return Columns(50, Rows(50, Leaf(Image1), Leaf(Table)), Leaf(OptimisationReport));
    case PostTermopane:
        return Columns(45, Rows(50, Leaf(Image1), Leaf(Text)),
                       Rows(60, Leaf(Table), Leaf(Location)));
    case PostGeamuire:
        return Columns(50, Rows(55, Leaf(Document), Leaf(GlassTable)),
                       Rows(55, Leaf(Image1), Leaf(Buffer)));
    case PostControl:
        // Percentages refer to the enclosing panel: below the 42% for Image2, the remaining 58% is
        // halved, which leaves 29% each for Text and WindowCode.
        return Columns(50, Rows(60, Leaf(Document), Leaf(Text20)),
                       Rows(42, Leaf(Image2), Rows(50, Leaf(Text), Leaf(WindowCode))));
    case PostDepozit:
    case PostIncarcare:
        return Columns(
            60, Leaf(Tracking),
            Rows(40, Leaf(AccessoryTable), Rows(50, Leaf(Location), Leaf(RemainingWindows))));
    case PostRemediere:
        return Columns(50, Leaf(Document), Rows(50, Leaf(Text), Leaf(ReadCounters)));
    default:
        return Columns(50, Rows(60, Leaf(Document), Leaf(Table)),
                       Rows(60, Leaf(Image1), Leaf(RemainingWindows)));
    }
}

} // namespace

QString BrowserLayout(int post) {
    int id = 0;
    return "<?xml version=\"1.0\" standalone=\"yes\"?>" + PanelXML("Base", {}, LayoutOf(post), id);
}

} // namespace sample
