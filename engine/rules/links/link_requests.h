#pragma once

#include "engine/rules/links/link_context.h"

// What a link list is run or scanned for, by the kind of thing that it belongs to. `Table` is where
// its articles are looked up. Lengths are millimetres.

/// Who gets a list's articles and its messages.
struct TLinkCaller {
    int Poz = 0;
    QString Produs = {};
    QString Apelant = {}; ///< begins its messages
    TStringTreeNode* Nod = nullptr;
};

struct TProfileLinks {
    TZDClientDataSet* Table = nullptr;
    TZDClientDataSet* TablePreturi = nullptr;
    TZDClientDataSet* TableCulori = nullptr;
    TOchi* Ochi = nullptr;
    TPanou* Panou = nullptr; ///< counts only without an opening
    int NrTeu = -1;          ///< the index of a mullion
    TPozitieProfilSDSJ Pozitie = ppNu;
    TProfil Profil = {};
    TLatura* Latura = nullptr;
    TImpartLat* ImpartLat = nullptr;
    TProfilLegatura* PrLegatura = nullptr;
    const TProfilSupLatura* PrSupLat = nullptr;
    double Lungime = 0;
    double LungimeO = 0; ///< of its steel
    double NrBuc = 0;
    TAccesorii* Accesorii = nullptr;
    int IndexAcc = -1;
    QString CodApelant = {};
    bool swAreArmaturiOptionale = false;
    std::optional<bool> LivrarePeFer = {}; ///< it comes mounted on the window, or not
};

struct THardwareLinks {
    TZDClientDataSet* Table = nullptr;
    TZDClientDataSet* TablePret = nullptr;
    TZDClientDataSet* Table2 = nullptr;
    TOchi* Ochi = nullptr;
    TPozitieProfilSDSJ PozitiePr = ppNu;
    TAccesorii* Accesorii = nullptr;
    int IndexAcc = -1;
    double Cant = 0;
    double NrBuc = 0;
    QString CodApelant = {};
    /// What scripts are told as they were when the article was chosen.
    std::function<void(TScriptValues&)> TellChoice = {};
};

struct TMountingLinks {
    TZDClientDataSet* Table = nullptr;
    TAccesorii* Accesorii = nullptr;
    int IndexAcc = -1;
};

struct TGlassLinks {
    TZDClientDataSet* Table = nullptr;
    TOchi* Ochi = nullptr;
    double Cant = 0;
    double NrBuc = 0;
    QString CodApelant = {};
    TZDClientDataSet* TablePret = nullptr; ///< without it, the articles' own
};

struct TGlazingBarLinks {
    TZDClientDataSet* Table = nullptr;
    TZDClientDataSet* TableCulori = nullptr;
    TOchi* Ochi = nullptr;
    TProfil Profil = {};
    double Lungime = 0;
    double Cant = 0;
    double NrBuc = 0;
    QString CodApelant = {};
    TZDClientDataSet* TablePret = nullptr; ///< without it, the articles' own
};

/// Of a drainage type, a corner joint or an option. Only joints have colours.
struct TLinkTables {
    TZDClientDataSet* Table = nullptr;
    TZDClientDataSet* TablePret = nullptr;
    TZDClientDataSet* TableCulori = nullptr;
};

struct TAccessoryLinks {
    TZDClientDataSet* Table = nullptr;
    TZDClientDataSet* Table2 = nullptr;
    TZDClientDataSet* TableCulori = nullptr;
    TAccesorii* Accesorii = nullptr;
    int IndexAcc = -1;
    TAccesoriu* PAcc = nullptr;
    double Cant = 0;
    double NrBuc = 0;
    QString CodApelant = {};
};

/// The tables for a profile's colour code.
struct TColourCodeTables {
    TZDClientDataSet* Profile = nullptr;
    bool DejaPozitionat = false; ///< it stands on the profile's row
    TZDClientDataSet* Culori = nullptr;
    TZDClientDataSet* CuloriApl = nullptr;
};

/// How an article is bought.
struct TSupplyTerms {
    int TermenAprovizionare = 0; ///< days
    double MinOrderQty = 0;
    TTipAjustareConsum OptiPtConsum = tacNu;
};

// Scans

struct TSteelScanOptions {
    QString FunctiiDXFParinte = {}; ///< follow each steel's own, behind a "|"
    bool swCuOtelAles = true;       ///< the profile's chosen steel is among them
};

/// A piece of an accessory that is cut to size.
struct TAccesoriuDebitare {
    QString Cod = {};
    QString Den = {};
    QString SerieProfile = {};
    QString Obs = {};
    QString NrOchi = {};
    double Lung = 0;
    int NrBuc = 0;
    QString Pozitie = {};
    double U1 = 0;
    double U2 = 0;
    double C_Total = 0;
    QString Culoare = {};
    QString CodCuloare = {};
    QString CategorieCuloare = {};
    TTipAjustareConsum OptiPtConsum = tacNu;
    bool LivrarePeFer = false;
    TZDClientDataSet* TableOrig = nullptr; ///< in which it was found
};
using TArrayOfTAccesoriuDebitare = std::vector<TAccesoriuDebitare>;

/// The articles that join glazing bars in a T and in a cross, and that end them.
struct TGlazingBarJoints {
    QString CodTeu, CodCruce, CodCapat;
};
