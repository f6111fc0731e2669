#pragma once

#include "platform/web/widgets/panel.h"

#include <QMap>

#include <optional>

class TOVTrsStringsV2;

/// What a panel of the layout shows. Layouts hold these numbers.
enum TTipCadran {
    cadNiciunul,
    cadDocument,
    cadImg1,
    cadImg2,
    cadTab,
    cadTabTermFer,
    cadTabBuffer,
    cadTabFerRamase,
    cadTabContorCitiri,
    cadText,
    cadModifText20,
    cadUrmarire,
    cadFormular, ///< stays empty in browsers
    cadModifLocatie,
    cadWndCode,
    cadTab3Acc,
    cadRaportOpti
};
/// What users call them, in the order of the numbers.
QStringList NumeTipuriCadran(const TOVTrsStringsV2& texts);

/// A panel of a workstation's page: a leaf that shows something, or one divided into a side panel
/// and the rest, the centre panel.
struct TPanouForma {
    int ID = 0;
    int PanelType = 0; ///< of a leaf
    // Of a side panel
    QString Region = {}; ///< "west", "east", "north" or "south"
    QString Width = {};  ///< "50%", or pixels
    QString Height = {};
    std::vector<TPanouForma> Parts = {};  ///< none, or the side panel and the centre panel
    QMap<QString, QString> Settings = {}; ///< named values that the layout keeps for it

    bool operator==(const TPanouForma&) const = default;
};

/// An empty text stands for the default layout. Raises Exception when it is no layout.
TPanouForma CitesteFormaXML(const QString& text);
QString ScrieFormaXML(const TPanouForma& layout);

/// Whether the side panel has a width of its own, not a height.
bool EstePeVerticala(const TPanouForma& side);

/// Makes the panels, and calls `fillLeaf` for each that isn't divided, in their order.
void CreeazaForma(const TPanouForma& layout, TWebPanel& owner,
                  const std::function<void(const TPanouForma&, TWebPanel&)>& fillLeaf);
