#pragma once

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/prices/taxes.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "engine/rules/links/link_rules.h"
#include "foundation/data/field_values.h"
#include "foundation/messages/string_tree.h"
#include "foundation/translation/messages.h"

#include <QScopeGuard>
#include <QScopedValueRollback>
#include <QSet>

#include <map>

/// A row of the cut list, as far as the consumption asks.
struct TCutLengths {
    double LungPTotal = 0;
    double LungPInitial = 0;
    double LungO = 0;
    double LungProfilBaza = 0;
    bool IsWhole = false; ///< it isn't cut in several parts
};

/// What a minute of the current row's labour costs.
TPretInValuta PriceOfMinute(const TLegaturi& links, const TDataSet& labour);

/// Goes to a row; a table that the catalogue lacks has none.
bool FindRow(TDataSet& table, const QString& columns, const QVariantList& values);

/// One calculation of one order: what its passes share. While it lasts, the link rules write into
/// the two tables of the part in hand.
class TConsumptionRun {
public:
    TConsumptionRun(TComandaCFU& order, TStringTree& tree, TStringTree& treeWarn);
    ~TConsumptionRun();
    TConsumptionRun(const TConsumptionRun&) = delete;
    TConsumptionRun& operator=(const TConsumptionRun&) = delete;

    TComandaCFU& Order;
    TOVEngineBase& Engine;
    const TOVTrsStringsV2& RS;
    const TSetariOV& Settings;
    TLegaturi& Links;
    TBazaDateCDS& Tab;
    TClientDataSet& Part; ///< the rows of the position in hand, and those of its elements
    TClientDataSet& ElementPart;

    /// The order's two tables as the user had edited them; closed when they weren't.
    TZDClientDataSet ConsVechi, ConsElmVechi;
    void PutEarlierRowsAside(); ///< there, and drops those of deleted items
    /// The selectable options that a window's series has had; none before the first window.
    std::optional<QSet<QString>> OptionsFound;
    TTipCalculSprosuriInt TipPretSpInt() const;

    // The position that gets the articles
    int Pozitie = 0;
    QString Produs;
    TResultAdaugaArticol Add(TArticolConsum article);
    TLinkCaller Caller(const QString& name) const { return {Pozitie, Produs, name, NodTree}; }
    TApelant Asker(const QString& name) const { return {NodTree, name}; }
    void SetSubPositions(const QString& subPozitie, const QString& subPozitie2);

    // Messages go to the node of what is being worked on, or else to the general one.
    TStringTreeNode* NodTree = nullptr;
    TStringTreeNode* NodTreeWarn = nullptr;
    TStringTreeNode* NodTreeGeneral = nullptr;
    TStringTreeNode* NodTreeWarnGeneral = nullptr;
    void AddGeneralNodes();
    void Under(const QString& name, const std::function<void()>& work);
    void Tell(const QString& message) const { NodTree->AddChild(message); }
    void Tell(const QString& text, const QStringList& values) const;
    void WarnInGeneral(const QString& text, const QStringList& values) const;

    // The catalogue
    void ReimprospateazaTabeleConsum();
    /// The user is told of a series that isn't there.
    bool SeteazaSerieCurenta(const QString& series);
    bool OpenSeries(const QString& series); ///< the same without a word
    double C_Sudura = 0;
    bool ImbColtObligatorii = false;
    TZDClientDataSet Profile_Cod; ///< further cursors in the series' profiles
    TZDClientDataSet Profile_Cod_CCul;
    /// The series' row of settings, standing on that of the sub-series if there is one.
    const TDataSet& SeriesSettings(const TObjComanda& item) const;
    TLinkTables ProfileTables() { return {&Profile_Cod, Tab.cdsProfilePreturi, Tab.cdsCulori}; }
    /// Goes to the colour's row, and reports a missing one.
    bool CuloareExista(const QString& colour) const;
    QString CategorieCuloare(const QString& colour) const;
    /// "Frame 70, White", translated if the settings say so; the name alone without a colour.
    QString NameWithColour(const QString& name, const QString& colour) const;

    // Currencies
    QString MainCurrency() const; ///< of the catalogue
    double InMainCurrency(double amount, const QString& currency) const;
    /// Into that of the order; a price stays as it is when either currency is unknown.
    TPretInValuta ConvertesteInValutaBaza(TPretInValuta price) const;

    // The order's cut list
    void ReadCutList();
    /// Of a bar of an element; beads are told apart by their glass. None without such a row.
    const TCutLengths* CutLengths(int element, int idUnicProfil, int nrTermopan = 0) const;

private:
    void SeteazaNodTree(TStringTreeNode* node, TStringTreeNode* warnings);

    TStringTree& FTree;
    TStringTree& FTreeWarn;
    QString FSeriePrecedenta;
    bool FLendsCurrencies = false;
    std::map<std::array<int, 3>, TCutLengths> FCutList;
};

/// Lengthens both labels of the element in hand for as long as it lives.
class TSubElement {
public:
    TSubElement(TLegaturi& links, const QString& ending)
        : FFirst(links.sSubPozitie, links.sSubPozitie + ending),
          FSecond(links.sSubPozitie2, links.sSubPozitie2 + ending) {}

private:
    QScopedValueRollback<QString> FFirst, FSecond;
};
