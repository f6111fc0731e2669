#pragma once

#include <QFlags>
#include <QString>

class QWidget;
class TDBGrid;
class TDBGridFilter;
class TField;
class TMemIniFile;

// Layouts of grids and windows, kept in INI files from one run of a program to the next. Several
// programs may share a file. Grids and windows are known there by their object names. Errors of the
// files are raised.

/// The folder of the layout files, ending with a separator, and the name of the usual one without
/// ".ini". The program sets both at its start; without a folder nothing is saved or restored.
extern QString FolderSetari;
extern QString NumeFisierSetari;

enum class TGridSize { Width = 1, Height = 2 };
Q_DECLARE_FLAGS(TGridSizes, TGridSize)
Q_DECLARE_OPERATORS_FOR_FLAGS(TGridSizes)

// Columns with their order and widths, while the dataset is open. A column that the query lacks now
// keeps its place for later. A file name without a folder stands in FolderSetari.
void SalveazaSetariDbGrid(const TDBGrid& grid, const QString& section, const QString& fileName,
                          TGridSizes sizes = {});
void RefaceSetariDBGrid(TDBGrid& grid, const QString& section, const QString& fileName,
                        TGridSizes sizes = {}, bool restoreColumns = true);

// The same with the order, the columns that the user has hidden, and whether the filters are shown.
// An empty section stands for the panel's name, an empty file name for the usual file.
void SalveazaSetariDBGridFilter(TDBGridFilter& panel, const QString& section = {},
                                const QString& fileName = {});
void RefaceSetariDBGridFilter(TDBGridFilter& panel, const QString& section = {},
                              const QString& fileName = {});

// The same for the table views in a widget, or that it is itself: columns with their order, groups
// and summaries, and the view's options.
void SalveazaSetariCxGrid(const QWidget& grid, const QString& section, const QString& fileName,
                          TGridSizes sizes = {});
void RefaceSetariCxGrid(QWidget& grid, const QString& section, const QString& fileName,
                        TGridSizes sizes = {});

// Place, size and state of a window. It always comes back to a screen that is there.
void SalveazaPozitieForma(const QWidget& form, const QString& section, const QString& fileName);
void SalveazaPozitieForma(const QWidget& form, const QString& section, TMemIniFile& ini);
void RefacePozitieForma(QWidget& form, const QString& section, const QString& fileName);
void RefacePozitieForma(QWidget& form, const QString& section, const TMemIniFile& ini);

/// Gives the columns what users read in place of the fields' names.
void TraduceTitluriColoane(TDBGrid& grid);
