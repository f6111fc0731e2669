#pragma once

#include <QString>

class TClientDataSet;
class TDataSet;
class TOVEngineBase;
class TStringTreeNode;

// A table of currencies tells what each is worth in a common unit.

/// The first by "Ordine", which becomes the table's order.
QString ValutaPrincipala_cdsValuta(TDataSet& currencies);

/// False, with the amount as it was, when a currency is unknown or the new one is worth nothing.
bool ConversieValuta(TDataSet& currencies, const QString& from, double& amount, const QString& to);

struct TMesajePret {
    TStringTreeNode* Erori = nullptr;
    TStringTreeNode* Avertizari = nullptr;
};

/// Converts the prices of all rows into the base currency; into the main one when that is unknown.
/// Unknown currencies are errors, and articles without a price or a weight get warnings.
void TransformaInValutaPrincipala(const TOVEngineBase& engine, TClientDataSet& priced,
                                  TDataSet& currencies, const QString& baseCurrency,
                                  const TMesajePret& messages = {});
