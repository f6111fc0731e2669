#pragma once

#include <QString>

#include <functional>

class QAction;
class QWidget;
class TDBGrid;
class TPosturiWatch;
class TZDComboBox;

/// Adds a command to those that a grid offers by the right mouse button. An error is told.
QAction* AddCommand(QWidget& grid, const QString& text, const std::function<void()>& command);

/// Tells in the middle of an empty area why it is empty. An empty text takes the hint away.
void ShowHint(QWidget& area, const QString& romanian);

/// Users read "5 – Feronerie" for the item "5". The list must outlive the box; call again after it
/// was read anew.
void NameWorkstations(TZDComboBox& numbers, const TPosturiWatch& workstations);

/// Asks for a file and the columns, which are called as the grid calls them. Those that the grid
/// shows are proposed.
void ExportGrid(TDBGrid& grid);
