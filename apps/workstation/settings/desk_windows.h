#pragma once

#include <QtGlobal>

/// The windows of a workstation, in the order in which they open.
enum class TDeskWindow {
    Imagine1,
    Imagine2,
    Document,
    Tabel,
    Tabel3Acc,
    TabelBuffer,
    Text,
    ModifText20,
    FerRamase,
    Urmarire,
    Centralizator,
    ContorCitiri,
    WndCode,
    Formular,
};

struct TDeskWindowInfo {
    const char* Title;
    const char* Component; ///< its place is stored under this name
    const char* Setting;   ///< under which is stored whether it is open; null for the questions
    bool IsOpenAtFirst;
};

inline constexpr TDeskWindowInfo DeskWindows[] = {
    {"Imagine 1", "FormImagine1", "cbxImg1", true},
    {"Imagine 2", "FormImagine2", "cbxImg2", true},
    {"Document", "FormDocument", "cbxDocument", true},
    {"Tabel", "FormTabel", "cbxTabel", true},
    {"Tabel accesorii", "FormTabel3Acc", "cbxTabel3Acc", false},
    {"Tabel Buffer", "FormTabelBuffer", "cbxTabelBuffer", true},
    {"Text", "FormText", "cbxText", true},
    {"Modificare Text", "FormModifText20", "cbxSetareText", false},
    {"Ferestre rămase", "FormTabFerRamase", "cbxFerRamase", true},
    {"Urmărire", "FormUrmarire", "cbxUrmarire", true},
    {"Centralizator", "FormCentralizator", "cbxCentralizator", false},
    {"Contor citiri", "FormTabelContorCitiri", "cbxTabelTipContorCitiri", false},
    {"Asociere cod per fereastră (NFC sau altele)", "FormWndCode", "cbxWndCode", false},
    {"Formular", "FormFormular", nullptr, false},
};
inline constexpr int DeskWindowCount = std::size(DeskWindows);
