#pragma once

#include "engine/functions/colour_checks.h"
#include "engine/operations/create/series_tables.h"
#include "engine/records/glass.h"

#include <array>

/// What is chosen for a new window and for a new panel alike. The setters keep it within what the
/// catalogue has.
class TItemCreation {
public:
    virtual ~TItemCreation() = default;

    QString FCodificare; ///< its code
    QString FDestinatie; ///< where it is installed
    QString FTipMontaj;
    bool FChecksCode = true; ///< off for an item that will take the code of the one it replaces

    const QString& Serie() const { return FTab.SerieProfile(); }
    const QString& SubSerie() const { return FSubSerie; }

    const TCuloareSimplu& Culoare() const { return FCuloare; }
    virtual void SetCuloare(TCuloareSimplu value) = 0;
    void SetCuloareBaza(const QString& value);
    const QString& CuloriAcceptate() const { return FCuloriAcceptate; } ///< all when it is empty

    const TTermopan& Termopan() const { return FTermopan; }
    const QString& DenTermopan() const { return FTermopan.Denumire; }
    void SetDenTermopan(QString name); ///< one that the catalogue lacks has only its name
    const std::array<QString, 5>& Umpluturi() const { return FUmpluturi; } ///< names of its layers

    TDataSet& cdsCulori() const { return *FTab.cdsCulori; }
    TDataSet& cdsCuloriApl() const { return *FTab.cdsCuloriApl; }
    TDataSet& cdsCuloriPlc() const { return *FTab.cdsCuloriPlc; }
    TDataSet& cdsMontaj() const { return *FTab.cdsMontaj; }

protected:
    TItemCreation(TOVEngineBase& engine, TTabeleBazaDate furtherTables);

    void OpenSeries(const QString& series);
    QString SubSerieImplicita() const;
    void ReadAcceptedFoils();
    /// After a change of the sub-series: the colour stays if it can, else that one's own is taken.
    void KeepColourOrTakeDefault();
    void TakeValidColour(TCuloareSimplu value);

    enum class TCodeCheck { Passed, Empty, Taken };
    /// Where the order knows its items by codes. `message` gets what is wrong.
    TCodeCheck CheckCode(const TComandaCFU& order, QString& message) const;
    /// An item of another series than its order's is priced by that series' formulas.
    void GiveMarkups(TObjComanda& item, const TComandaCFU& order) const;

    TOVEngineBase& FOVEng;
    TSeriesTables FTab;
    QString FSubSerie;
    TCuloareSimplu FCuloare;
    QString FCuloriAcceptate;
    TTermopan FTermopan;

private:
    std::array<QString, 5> FUmpluturi;
    TCuloriAplAcceptate FCulAplAcceptate;
};
