#pragma once

#include "desktop/controls/layouts/layouts.h"

class TIniFile;

// The size of a control that the user can change: its own, or that of the part of a splitter that
// it stands in. It is kept under "<name>Width" and "<name>Height".

void SaveWidgetSize(const QWidget& widget, const QString& name, const QString& section,
                    TIniFile& ini, TGridSizes sizes);
void RestoreWidgetSize(QWidget& widget, const QString& name, const QString& section,
                       const TIniFile& ini, TGridSizes sizes);

/// A name without a folder stands in FolderSetari.
QString LayoutFileName(const QString& fileName);
