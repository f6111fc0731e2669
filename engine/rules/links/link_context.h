#pragma once

#include "engine/model/fwd.h"
#include "engine/records/profile.h"

class TLinkScan;
class TProfilSupLatura;
class TStringTreeNode;
class TZDClientDataSet;
struct TScriptValues;
struct TAccesoriu;

/// The tables in which rules look up prices, colours and labour. They start as the catalogue's own;
/// a list replaces the first two while it runs.
struct TTabelePentruLegaturi {
    TZDClientDataSet* cdsPreturi = nullptr;
    TZDClientDataSet* cdsCulori = nullptr;
    TZDClientDataSet* cdsCuloriPlc = nullptr;
    TZDClientDataSet* cdsCuloriApl = nullptr;
    TZDClientDataSet* cdsManopera = nullptr;
    TZDClientDataSet* cdsManoperaMontaj = nullptr;
    TZDClientDataSet* cdsCatAdausuri = nullptr;
};

/// What `Val` is loaded with before the next script function. Most lists never call one.
enum class TScriptValuesDue { None, Plain, Hardware };

/// What the innermost link list is run for. A nested list starts from a copy, and whatever it
/// changes is put back when it ends. Any of the pointers may be null. Lengths are millimetres.
struct TLinkContext {
    // Who gets the articles
    int IPoz = 0;
    QString IProdus;
    double ICant = 0; ///< quantity and pieces of the article whose list it is
    double INrBuc = 0;

    // Where articles are looked up
    TZDClientDataSet* ITable = nullptr;
    TZDClientDataSet* ITable2 = nullptr;

    // The bar
    TProfil IProfil;
    TPozitieProfilSDSJ IPozitie = ppNu;
    TLatura* ILatura = nullptr;
    TImpartLat* IImpartLat = nullptr;
    int IIndexBnd = -1;
    TProfilLegatura* IPrLeg = nullptr;
    const TProfilSupLatura* IPrSupLat = nullptr;
    double ILungime = 0;
    double ILungimeO = 0; ///< of its steel
    bool IswAreArmaturiOptionale = false;
    TArrayOfLegT ILegT1;

    // Where it stands
    TOchi* IOchi = nullptr;
    TOchi* IOchiBaza = nullptr;
    TFereastraUsa* IFereastra = nullptr;
    TPanou* IPanou = nullptr;
    TComandaCFU* IComanda = nullptr; ///< where no part tells it
    double IPerimetru = 0;
    int INrFerestreInPanou = 0;
    double IWidthGeam = 0;
    double IHeightGeam = 0;
    bool FArticolChematDinFeronerie = false; ///< the list is a hardware article's

    // The accessory
    TAccesoriu* IPAcc = nullptr;
    TAccesorii* IAccesorii = nullptr;
    int IIndexAcc = -1;

    // For messages
    TStringTreeNode* INod = nullptr;
    QString IApelant; ///< whose list it is
    QString ICodApelant;
    QString IFunctie;     ///< the item, and the rules that a script has reached from it
    QString INumeFunctie; ///< the rule or script function that is running

    // What it is run for
    bool IsQuery = false;      ///< somebody only asks: no consumption is written
    bool FunctiiCaAcc = false; ///< for an accessory: articles have their lists in that column
    TScriptValuesDue ValuesDue = TScriptValuesDue::None;
    TLinkScan* Scan = nullptr; ///< reads the list, whose rules then add nothing
    const std::function<void(TScriptValues&)>* TellChoice = nullptr; ///< of hardware: last of them

    void StandIn(TOchi* opening); ///< as opening and base opening, and in its window

    TComandaCFU* ComandaCurenta() const;
    TObjComanda* FerUsaSauPanouCurent() const;
    TOchi* HolderOfSash() const; ///< the opening that holds the sash whose root IOchi is
    bool LaturaCurbata() const;  ///< the side or the mullion is arched
    bool LatInt1Curbata() const; ///< the mullion is, or that end of it meets an arch
    bool LatInt2Curbata() const;
};
