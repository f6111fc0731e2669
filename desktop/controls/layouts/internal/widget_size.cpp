/*
 * Saves and restores the size that the user really drags: SizedWidget() climbs to the part of the
 * nearest splitter, and SetSize() gives that part its size at a neighbour's cost. A widget outside
 * any splitter is resized itself.
 */
#include "desktop/controls/layouts/internal/widget_size.h"

#include "platform/settings/ini_file.h"

#include <QSplitter>

namespace {

// Used where the file has no size yet.
constexpr int UsualSize = 300;

/// The widget itself, or what it stands in inside a splitter.
const QWidget& SizedWidget(const QWidget& widget) {
    // The climb ends at the window, so a splitter beyond it doesn't count.
    for (const QWidget* part = &widget; part->parentWidget() && !part->isWindow();
         part = part->parentWidget()) {
        if (qobject_cast<const QSplitter*>(part->parentWidget()))
            return *part;
    }
    return widget;
}

/// The splitter's neighbours share what is left.
void SetSize(QWidget& part, Qt::Orientation orientation, int size) {
    auto* splitter = qobject_cast<QSplitter*>(part.parentWidget());
    if (!splitter) {
        const bool isWidth = orientation == Qt::Horizontal;
        return part.resize(isWidth ? size : part.width(), isWidth ? part.height() : size);
    }
    // Across its direction a splitter sizes all parts alike, so there is nothing to set.
    if (splitter->orientation() != orientation)
        return;
    QList<int> sizes = splitter->sizes();
    const int index = splitter->indexOf(&part);
    const int neighbour = index + 1 < sizes.size() ? index + 1 : index - 1;
    if (neighbour >= 0)
        sizes[neighbour] = std::max(sizes[neighbour] + sizes[index] - size, 0);
    sizes[index] = size;
    splitter->setSizes(sizes);
}

} // namespace

void SaveWidgetSize(const QWidget& widget, const QString& name, const QString& section,
                    TIniFile& ini, TGridSizes sizes) {
    const QSize size = SizedWidget(widget).size();
    if (sizes & TGridSize::Width)
        ini.WriteInteger(section, name + "Width", size.width());
    if (sizes & TGridSize::Height)
        ini.WriteInteger(section, name + "Height", size.height());
}

void RestoreWidgetSize(QWidget& widget, const QString& name, const QString& section,
                       const TIniFile& ini, TGridSizes sizes) {
    // The caller's widget isn't const, so the part found for it may be changed.
    auto& part = const_cast<QWidget&>(SizedWidget(widget));
    if (sizes & TGridSize::Width)
        SetSize(part, Qt::Horizontal, ini.ReadInteger(section, name + "Width", UsualSize));
    if (sizes & TGridSize::Height)
        SetSize(part, Qt::Vertical, ini.ReadInteger(section, name + "Height", UsualSize));
}
