/*
 * Keeps a tree of texts in which each node owns its children and also finds them by text. Adding
 * and deleting must change the list and the lookup together.
 */
#include "foundation/messages/string_tree.h"

#include <algorithm>

TStringTreeNode* TStringTreeNode::AddChild(const QString& text) {
    // A reference to the entry in the lookup, so assigning the new child below also registers it.
    TStringTreeNode*& child = FByText[text];
    if (!child) {
        FChildren.push_back(std::make_unique<TStringTreeNode>(text, this));
        child = FChildren.back().get();
    }
    return child;
}

int TStringTreeNode::CountAll() const {
    int count = Count();
    for (const auto& child : FChildren)
        count += child->CountAll();
    return count;
}

void TStringTreeNode::Clear() {
    FByText.clear();
    FChildren.clear();
}

void TStringTreeNode::DeleteEmptyNodes() {
    // Backwards, because a deletion shifts the children after it.
    for (int i = Count() - 1; i >= 0; --i) {
        TStringTreeNode* child = Child(i);
        DeleteAndNilIfEmpty(child);
    }
}

void TStringTreeNode::DeleteAndNil(TStringTreeNode*& node) {
    TStringTreeNode* const deleted = std::exchange(node, nullptr);
    if (!deleted || !deleted->FParent)
        return;
    TStringTreeNode& parent = *deleted->FParent;
    // Comes first, because the text is destroyed with the node.
    parent.FByText.remove(deleted->FText);
    std::erase_if(parent.FChildren, [&](const auto& child) { return child.get() == deleted; });
}

void TStringTreeNode::DeleteAndNilIfEmpty(TStringTreeNode*& node) {
    if (node && !node->HasChildren())
        DeleteAndNil(node);
}
