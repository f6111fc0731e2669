#pragma once

#include <QString>

class TOVTrsStringsV2;

// The short names by which labels and lists know an order's items: "F7", "P3", "P3-F5".

/// The letters of an item's type: "F", "U", "UB" or "P", translated.
QString ROTipObjToIndiceObj(const TOVTrsStringsV2& rs, const QString& itemType);

/// A negative position stands for the order itself, which goes by its file's name.
QString ObiectComanda(int position, const QString& typeLetters, const QString& orderFile);

/// By the item's own code, when it has one. A window in a panel adds its place to the code.
QString ObiectComandaCodObj(int position, const QString& typeLetters, const QString& orderFile,
                            const QString& code);
