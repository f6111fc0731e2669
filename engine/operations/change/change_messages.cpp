/*
 * Puts the messages of a change into trees of text nodes, and copies collected trees to where they
 * belong. Nodes are copied by their text, so the collecting node can be thrown away afterwards.
 */
#include "engine/operations/change/change_messages.h"

#include "engine/core/engine_base.h"
#include "engine/model/panel.h"
#include "foundation/translation/messages.h"

void AddMessage(TStringTreeNode* node, const QString& text) {
    if (node && !text.isEmpty())
        node->AddChild(text);
}

// Unlike AddMessage, this doesn't drop an empty text.
void MesajLaNod(const TOVEngineBase& engine, TStringTreeNode* node, const QString& text) {
    if (node)
        node->AddChild(text);
    else
        engine.ShowMessage(text);
}

void AddMessages(TStringTreeNode* node, const TStringTreeNode& collected) {
    // Each child's copy becomes the node for its own children, so the nesting is kept. Without a
    // node nothing is copied.
    for (int i = 0; node && i < collected.Count(); ++i)
        AddMessages(node->AddChild(collected.Child(i)->Text()), *collected.Child(i));
}

void FileMessages(TStringTreeNode* node, const TStringTreeNode& collected) {
    if (node && collected.HasChildren())
        AddMessages(node->AddChild(collected.Text()), collected);
}

void FileMessages(TStringTree& tree, const TStringTreeNode& collected) {
    if (collected.HasChildren())
        AddMessages(tree.AddChild(collected.Text()), collected);
}

// A panel has one fixed word, while a window's word is translated from its type. The position
// follows without a space.
QString KindAndPosition(const TObjComanda& item) {
    const TOVTrsStringsV2& rs = item.FOVEng.RS();
    return (AsPanel(item) ? rs.toPanou : rs.TraduceTipFerUsaDinRO(item.FTip)) +
           QString::number(item.FPozitie);
}
