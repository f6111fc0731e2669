#pragma once

#include <QHash>
#include <QString>

#include <memory>
#include <vector>

/// A message, or the object that messages belong to. It owns its children, each text once, in the
/// order in which they came.
class TStringTreeNode {
public:
    explicit TStringTreeNode(const QString& text, TStringTreeNode* parent = nullptr)
        : FText(text), FParent(parent) {}
    TStringTreeNode(const TStringTreeNode&) = delete;
    TStringTreeNode& operator=(const TStringTreeNode&) = delete;

    const QString& Text() const { return FText; }
    TStringTreeNode* Parent() const { return FParent; }

    TStringTreeNode* AddChild(const QString& text); ///< the child that has the text already, if any
    int Count() const { return int(FChildren.size()); }
    bool HasChildren() const { return !FChildren.empty(); }
    TStringTreeNode* Child(int index) const { return FChildren[index].get(); }

    int CountAll() const; ///< on all levels below
    void Clear();
    void DeleteEmptyNodes(); ///< those children that have none themselves

    // Remove a node from its parent, with all below it, and clear the variable. The second keeps a
    // node that has children.
    static void DeleteAndNil(TStringTreeNode*& node);
    static void DeleteAndNilIfEmpty(TStringTreeNode*& node);

private:
    QString FText;
    TStringTreeNode* FParent;
    std::vector<std::unique_ptr<TStringTreeNode>> FChildren;
    QHash<QString, TStringTreeNode*> FByText;
};

/// The messages that a calculation collects: errors, warnings, notes.
class TStringTree {
public:
    TStringTreeNode* AddChild(const QString& text) { return FBase.AddChild(text); }
    int Count() const { return FBase.CountAll(); }
    void Clear() { FBase.Clear(); }
    void DeleteEmptyNodesFromBase() { FBase.DeleteEmptyNodes(); }
    const TStringTreeNode& Base() const { return FBase; }

private:
    TStringTreeNode FBase{QString()};
};
