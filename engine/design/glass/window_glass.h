#pragma once

#include "engine/model/glazing_bars.h"
#include "engine/model/window.h"

/// The glass that stands for the window: its default one, unless only others are in it.
TTermopan Termopan(const TFereastraUsa& window);
QString DenTermopan(const TFereastraUsa& window);
inline QString DenTermopanImplicit(const TFereastraUsa& window) {
    return window.FTermopanImplicit.Denumire;
}

/// Where several are in it, `exempluDiferit` gets the name of the last.
bool ToateOchiurileAuTermopanulFerestrei(const TFereastraUsa& window, QString& exempluDiferit);

/// By how much the glass of fixed openings is thicker in this sub-series than that of sashes: whole
/// millimetres between commas, the preferred ones first. Mostly empty.
QString DecalajeGeamToc(const TFereastraUsa& window);
/// The catalogue's glass that is so much thicker than the named or else the default one; the
/// default one when there is none. Raises EDoNotSendException for an offset that is no number.
TTermopan TermopanImplicitDecalatPtToc(const TFereastraUsa& window,
                                       const QString& denTermopan = {});

/// All glass of a window or a panel, or only that of this name; also the default one. Glass that
/// the series doesn't take changes nothing in a window.
void SchimbaTermopan(TObjComanda& item, TTermopan glass, QString denTermDeSchimbat);
void SchimbaSimpluTermopan(TFereastraUsa& window, TTermopan glass); ///< only the default one

// Glazing bars
void AddSprosuriLaOchiSel(TFereastraUsa& window, const TArticolSpros& article);
void SchimbaTipSprosuri(TFereastraUsa& window, const TArticolSpros& article, double cTotal,
                        TCuloriSpros colours);
void SchimbaTipSprosuri(TPanou& panel, const TArticolSpros& article, double cTotal,
                        TCuloriSpros colours);
