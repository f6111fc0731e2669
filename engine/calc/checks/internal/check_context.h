#pragma once

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "foundation/messages/string_tree.h"
#include "foundation/translation/messages.h"

#include <limits>

/// What the checks of one item share.
struct TCheckContext {
    const TComandaCFU& Comanda;
    TStringTreeNode& NodWarn;
    TOVEngineBase& Engine = Comanda.FOVEng;
    const TOVTrsStringsV2& RS = Engine.RS();
    TBazaDateCDS& Tab = Engine.TabConsDeb();

    void Warn(const QString& message, const QStringList& values = {}) const;
    void SelectSeries(const QString& series) const;
    bool LocateProfile(const TProfil& profile) const;
    // Numbers as the user reads them
    QString Fixed(double value, int decimals) const;
    QString Shortest(double value) const;
};

/// What an item without a bar to check bears.
inline constexpr double AnyPressure = std::numeric_limits<double>::max();

// The wind (static_check.cpp). Each answers the lowest pressure that one of the bars bears, after
// those that are too weak have got the first steel that is strong enough, or else the strongest.
double VerificaBandouri(const TCheckContext& check, TFereastraUsa& window);
double VerificaProfilLegatura(const TCheckContext& check, TProfilLegatura& coupling);

/// The largest sizes, tightest arches and sharpest cuts of its profiles (limits.cpp).
void VerificaLimiteFerUsa(const TCheckContext& check, const TFereastraUsa& window);
// And what else can't be made as it is
void VerificaTermopane(const TCheckContext& check, const TFereastraUsa& window);
void VerificaMesajeFeronerie(const TCheckContext& check, const TFereastraUsa& window);
void VerificaLungimiTaiere(const TCheckContext& check, const TFereastraUsa& window);

/// Its sashes against the catalogue's diagrams (sash_check.cpp). Each keeps its result, and the
/// window the messages.
void VerificaRezistentaCcvFerUsa(const TCheckContext& check, TFereastraUsa& window);
