#pragma once

#include "engine/rules/links/link_rules.h"

/// Says what becomes of the articles that a script function adds: consumption, bars of a scan, or
/// nothing.
void SetItemCallbacks(TScriptFunctionContext& call, TLegaturi& links, TTipApelFunctieScript kind);

/// Where it lies on its carrier, by a text "POS(…)".
void PositionCutBar(const TLegaturi& links, const QString& text, TProfilLung& bar);
