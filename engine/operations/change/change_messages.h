#pragma once

#include "engine/model/fwd.h"
#include "foundation/messages/string_tree.h"

// A change collects its messages under a node of its own, so that it can tell whether there were
// any, and files them afterwards. No node that it was handed is ever deleted.

/// Nothing without a node or without a text.
void AddMessage(TStringTreeNode* node, const QString& text);
/// Without a node the user is shown it.
void MesajLaNod(const TOVEngineBase& engine, TStringTreeNode* node, const QString& text);

/// Copies all that stands below `collected`.
void AddMessages(TStringTreeNode* node, const TStringTreeNode& collected);
// These copy its own text too, as their heading, unless there is nothing below it.
void FileMessages(TStringTreeNode* node, const TStringTreeNode& collected);
void FileMessages(TStringTree& tree, const TStringTreeNode& collected);

/// "Fereastra3", "Panou2"
QString KindAndPosition(const TObjComanda& item);
