#pragma once

class QPainter;
class QStyle;
class QStyleOptionTitleBar;
class QWidget;

/// The title of a window inside another one.
void DrawTitleBar(const QStyle& style, const QStyleOptionTitleBar& option, QPainter& painter,
                  const QWidget* widget);
