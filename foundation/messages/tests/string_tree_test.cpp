/*
 * Checks that equal texts under one parent share a single node, and that pruning removes childless
 * nodes while sparing those with messages. The tree owns the nodes throughout; the tests hold
 * plain pointers into it, which are good only until their node is removed.
 */
#include "foundation/messages/string_tree.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(StringTree, KeepsEachMessageOnceInItsOrder) {
    TStringTree tree;
    TStringTreeNode* window = tree.AddChild("F2");
    window->AddChild("too wide");
    window->AddChild("no steel");
    EXPECT_EQ(window->AddChild("too wide"), window->Child(0));
    EXPECT_EQ(tree.AddChild("F2"), window);
    EXPECT_EQ(window->Count(), 2);
    // All levels count: the node "F2" and its two messages.
    EXPECT_EQ(tree.Count(), 3);
    EXPECT_EQ(window->Child(1)->Text(), QString("no steel"));
    tree.Clear();
    EXPECT_EQ(tree.Count(), 0);
}

TEST(StringTree, NodesWithoutMessagesGo) {
    TStringTree tree;
    TStringTreeNode* empty = tree.AddChild("F1");
    TStringTreeNode* full = tree.AddChild("F2");
    full->AddChild("too wide");

    TStringTreeNode::DeleteAndNilIfEmpty(full);
    ASSERT_TRUE(full);
    TStringTreeNode::DeleteAndNilIfEmpty(empty);
    EXPECT_FALSE(empty);
    // The variable is null by now, so this checks that a null node is accepted.
    TStringTreeNode::DeleteAndNil(empty);

    tree.AddChild("F1");
    tree.DeleteEmptyNodesFromBase();
    EXPECT_EQ(tree.Count(), 2);
    EXPECT_FALSE(tree.AddChild("F1")->HasChildren());

    TStringTreeNode::DeleteAndNil(full);
    EXPECT_EQ(tree.Count(), 1);
}
