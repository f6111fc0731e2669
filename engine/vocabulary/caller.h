#pragma once

#include <QString>

class TStringTreeNode;

/// Who asks, and where the messages for them are collected.
struct TApelant {
    TStringTreeNode* Nod = nullptr;
    QString Nume = {};    ///< an article, a line of a script
    QString Functie = {}; ///< the rule of it that is running
};
