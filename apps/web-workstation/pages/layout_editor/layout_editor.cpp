/*
 * Builds the editor page and keeps its tree, property fields and preview in step with FLayout.
 * Buttons and fields change FLayout first and then call ShowTree, which rebuilds the nodes, sets
 * the selection and refreshes the rest. A mere change of selection refreshes only the properties
 * and the preview. Panels are found again by the ID in the node's Tag, and -1 stands for no
 * selection.
 */
#include "apps/web-workstation/pages/layout_editor/layout_editor.h"

#include "foundation/translation/messages.h"

namespace {

// The order must also match the captions that BuildProperties gives FRegion: left, right, top,
// bottom.
constexpr const char* Regions[] = {"west", "east", "north", "south"}; ///< as FRegion lists them
const QColor Selected("#ffaa00");

/// Both parts of a panel have the icon of its division; leaves tell their frame.
TWebTree::TNode NodeOf(const TPanouForma& panel, const char* caption, const QString& icon,
                       const QStringList& kinds) {
    TWebTree::TNode node{.Caption = caption, .Tag = panel.ID, .Icon = icon};
    if (panel.Parts.empty()) {
        node.Note = kinds.value(panel.PanelType, "???");
        return node;
    }
    const QString split = EstePeVerticala(panel.Parts[0]) ? "splitLevel" : "splitUpright";
    node.Nodes = {NodeOf(panel.Parts[0], "SidePanel", split, kinds),
                  NodeOf(panel.Parts[1], "CenterPanel", split, kinds)};
    return node;
}

} // namespace

TfrmEditareForma::TfrmEditareForma(TWebSession& session, TUniMainModule& module,
                                   const QString& layout)
    : TWebPage(session, "frmEditareForma"), FModule(module) {
    BuildHeader();
    // Has to run before ShowTree, as it sets the pointers in FWidth and FHeight that
    // ShowProperties uses.
    BuildProperties();
    FLayout.Citeste(layout);
    FTree.OnChange = [this] {
        ShowProperties();
        ShowPreview();
    };
    ShowTree(FLayout.Baza() ? FLayout.Baza()->ID : -1);
    module.Translate(*this);
}

void TfrmEditareForma::BuildHeader() {
    auto& cancel = FHeader.Add<TWebButton>("Anuleaza1", "Anulează");
    cancel.OnClick = [this] { Close(); };
    auto& ok = FHeader.Add<TWebButton>("OK1", "OK");
    ok.SetPrimary(true);
    ok.OnClick = [this] { Close(TWebResult::OK); };
}

void TfrmEditareForma::BuildProperties() {
    FLeft.SetRegion(TWebRegion::West);
    FLeft.SetWidth("380");
    FLeft.SetResizable(true);
    FLeft.SetFramed(true);
    FBody.SetPadded(true);
    FTools.SetRegion(TWebRegion::North);
    FTools.SetBar(true);
    auto& divide = FTools.Add<TWebButton>("btnVertical", "Împarte");
    divide.SetIcon("splitLevel");
    divide.OnClick = [this] {
        FLayout.Imparte(FTree.Selected());
        // Without a selection the whole is selected; it exists by now, because Imparte makes one
        // if there was none. Otherwise the divided panel stays selected.
        ShowTree(FTree.Selected() < 0 ? FLayout.Baza()->ID : FTree.Selected());
    };
    auto& remove = FTools.Add<TWebButton>("btnSterge", "Elimină");
    remove.SetIcon("remove");
    remove.OnClick = [this] {
        FLayout.Sterge(FTree.Selected());
        // The selected panel is gone after this, so the selection moves to the whole, or to
        // nothing.
        ShowTree(FLayout.Baza() ? FLayout.Baza()->ID : -1);
    };
    FProperties.SetRegion(TWebRegion::South);
    FProperties.SetPadded(true);
    const TOVTrsStringsV2& texts = FModule.TS();
    FRegion.SetItems({texts.rsStanga, texts.rsDreapta, texts.rsSus, texts.rsJos});
    FKind.SetItems(NumeTipuriCadran(texts));
    FWidth = AddSize("Width", "Lățime");
    FHeight = AddSize("Height", "Înălțime");
    // The casts give the list one element type, as the fields are of different classes.
    for (TWebInput* input :
         {static_cast<TWebInput*>(&FKind), static_cast<TWebInput*>(&FRegion),
          static_cast<TWebInput*>(FWidth.Number), static_cast<TWebInput*>(FWidth.Unit),
          static_cast<TWebInput*>(FHeight.Number), static_cast<TWebInput*>(FHeight.Unit)})
        input->OnChange = [this] { TakeProperties(); };
}

TfrmEditareForma::TSizeFields TfrmEditareForma::AddSize(const QString& name, const QString& label) {
    TSizeFields fields;
    fields.Panel = &FProperties.Add<TWebPanel>(TWebLayout::Row);
    fields.Number = &fields.Panel->Add<TWebEdit>("edt" + name, label);
    fields.Number->SetKind(TWebEdit::TKind::Number);
    fields.Number->SetGrow(true);
    fields.Unit = &fields.Panel->Add<TWebComboBox>("cbx" + name + "Type");
    fields.Unit->SetItems({"%", "px"});
    return fields;
}

// "50%" shows as 50 with "%", "240" as 240 with "px". An empty size shows as an empty number with
// "%".
void TfrmEditareForma::TSizeFields::Show(const QString& size) const {
    const bool isShare = size.isEmpty() || size.endsWith('%');
    Number->SetValue(isShare ? size.chopped(size.isEmpty() ? 0 : 1) : size);
    Unit->SetItemIndex(isShare ? 0 : 1);
}

// Pixels are stored without a unit. An emptied field gives "%" or an empty text, both of which
// TakeProperties replaces for a side panel.
QString TfrmEditareForma::TSizeFields::Size() const {
    const QString number = Number->Value().trimmed();
    return Unit->ItemIndex() == 1 ? number : number + '%';
}

void TfrmEditareForma::ShowTree(int selected) {
    std::vector<TWebTree::TNode> nodes;
    if (FLayout.Baza())
        nodes.push_back(NodeOf(*FLayout.Baza(), "Base", {}, NumeTipuriCadran(FModule.TS())));
    FTree.SetNodes(nodes);
    FTree.SetSelected(selected);
    ShowProperties();
    ShowPreview();
}

/// Only what the selected panel has: a leaf its frame, a side panel its place and size.
void TfrmEditareForma::ShowProperties() {
    const TPanouForma* panel = FLayout.Gaseste(FTree.Selected());
    const TPanouForma* whole = FLayout.GasesteIntreg(FTree.Selected());
    // Both pointers lead into the same tree, so comparing addresses is enough to tell the side
    // panel from the centre.
    const bool isSide = whole && panel == &whole->Parts[0];
    // A panel that is part of another one can be found itself, so testing whole also guards the
    // use of panel. For the whole layout, or without a selection, all fields are hidden.
    FKind.SetVisible(whole && panel->Parts.empty());
    FRegion.SetVisible(isSide);
    FWidth.Panel->SetVisible(isSide && EstePeVerticala(*panel));
    FHeight.Panel->SetVisible(isSide && !EstePeVerticala(*panel));
    if (!whole)
        return;
    FKind.SetItemIndex(panel->PanelType);
    const auto region = std::find(std::begin(Regions), std::end(Regions), panel->Region);
    // An unknown region selects nothing, and TakeProperties then leaves it untouched.
    FRegion.SetItemIndex(region == std::end(Regions) ? -1 : int(region - std::begin(Regions)));
    FWidth.Show(panel->Width);
    FHeight.Show(panel->Height);
}

// Visibility tells which fields belong to the selected panel, so hidden ones, which may hold
// values of another panel, are not taken over.
void TfrmEditareForma::TakeProperties() {
    TPanouForma* panel = FLayout.Gaseste(FTree.Selected());
    if (!panel)
        return;
    // No choice gives index -1, which is stored as cadNiciunul.
    if (FKind.Visible())
        panel->PanelType = std::max(FKind.ItemIndex(), 0);
    if (FWidth.Panel->Visible())
        panel->Width = FWidth.Size();
    if (FHeight.Panel->Visible())
        panel->Height = FHeight.Size();
    // Comes after the sizes: the visible size field still belongs to the old region.
    if (FRegion.Visible() && FRegion.ItemIndex() >= 0)
        panel->Region = Regions[FRegion.ItemIndex()];
    // Uses the new region. Moving a west panel of width "50%" to the north makes Height count, and
    // if that is empty it becomes "50%".
    QString& size = EstePeVerticala(*panel) ? panel->Width : panel->Height;
    if (FRegion.Visible() && (size.isEmpty() || size == "%"))
        size = "50%";
    // Rebuilds the tree, since the kind is a node's note and the region decides the icons.
    ShowTree(panel->ID);
}

void TfrmEditareForma::ShowPreview() {
    FPreview.Clear();
    const QStringList kinds = NumeTipuriCadran(FModule.TS());
    const auto fillLeaf = [&](const TPanouForma& leaf, TWebPanel& panel) {
        auto& label = panel.Add<TWebLabel>(kinds.value(leaf.PanelType, "???"));
        label.SetLarge(true);
        label.SetFontSize(24);
        panel.SetFramed(true);
        // IDs survive the way through the text, so leaves of the copy can be looked up in FLayout.
        // Selecting a divided panel colours all the leaves in it.
        if (FLayout.EsteIn(leaf.ID, FTree.Selected()))
            label.SetColor(Selected);
    };
    // Goes through the text, so the preview shows what would be saved. Without panels the text is
    // empty and the default layout appears.
    CreeazaForma(CitesteFormaXML(XMLForma()), FPreview, fillLeaf);
}
