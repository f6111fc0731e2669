#pragma once

#include <QStringList>

class TDataSet;
struct TRule;

// Link lists as texts: an item on each line, such as "BucPerArt(A1, 2)>DXF(Hole)".

/// Its lines, trimmed, but for those that begin with "//".
QStringList ImparteLegaturi(const QString& legaturi);

struct TLinkItem {
    QString Text;
    QString Nume; ///< as it is written; empty when the item is malformed
    QStringList Param;
    const TRule* Rule = nullptr; ///< none for a function of the script
};
using TLinkList = std::vector<TLinkItem>;

TLinkItem ParseLinkItem(const QString& text);
TLinkList ParseLinkList(const QString& legaturi); ///< without its empty lines

/// Whether it is one of the rules that wrap another.
bool FunctieIf(const QString& name);
/// Makes such a wrapper the item that it wraps. Its text stays.
void DespacheteazaFunctieIf(TLinkItem& item);

/// Appends the codes of the profiles or steels that an item names.
void AdaugaProfileDinFunctieDebitareFaraExecutie(const QString& functie, QStringList& profile);

/// Replaces a code wherever it is a whole argument, and answers how often.
int ModificaCodInLegaturi(QString& legaturi, const QString& codV, const QString& codN);

/// The loss in percent: of the price's row when that table has losses, else of the article's.
double ProcentPierdereArticol(const TDataSet& articles, const TDataSet* prices);
