#pragma once

// The files, in FolderSetari, that keep how windows and grids are laid out. The administration
// program uses the first one, too, also for the language.
constexpr char FisierAspect[] = "Korbel.INI";
constexpr char FisierAspectStatistici[] = "Korbel.XML"; ///< an INI file all the same
