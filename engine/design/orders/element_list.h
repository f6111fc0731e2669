#pragma once

#include "engine/model/fwd.h"
#include "foundation/text/string_list.h"

// A placed order may include only a part of its offer. That choice is a text of items between
// commas:
//
//     3                 the window at 3, or the whole panel
//     3002              the second window of that panel
//     3000              its coupling profiles and additional profiles
//     Accesorii         the order's own accessories
//     AccGr=Rulouri     of all accessories, only that group
//     AccNo=0.2;3.0     exactly these, by position (0 for the order) and index
//
// The name of a group may hold commas, too.

/// With `detaliat`, the accessories of a group are listed even if all of them are included.
QString ListaElementeComanda(const TComandaCFU& order, bool detaliat);
/// The items of a list that is for this order. A group is named as its accessories name it.
QStringList ItemsOfElementList(const TComandaCFU& order, const QString& elemente);
/// Those without what is none.
TStringList CreazaListaElemente(const TComandaCFU& order, const QString& elemente);
/// The items for the group that an order is limited to; unless all of its accessories are included,
/// or if asked, the second one lists them.
QStringList ItemsOfIncludedGroup(const TComandaCFU& order, bool detaliat);

/// Raises EConvertError, and changes nothing, for a list of accessories that holds no numbers.
void SeteazaElementeleComenzii(TComandaCFU& order, QString elemente);
void SeteazaElementeleDeLaUltimaSalvare(TComandaCFU& order); ///< and the list that it came from
void ReseteazaElementeleComenzii(TComandaCFU& order);        ///< all is included

/// Whether a row of the elements' consumption is included. Raises EConvertError when its label
/// lacks a number.
bool ConsumElm_InclusInComanda(const TComandaCFU& order, int pozitie, const QString& subPozitie2);

// The element whose pieces begin with this code; false when there is none.
bool CodUnicElementInclusInComanda(const TComandaCFU& order, int primulCod); ///< true in an offer
bool CodUnicElementExclusLaListare(const TComandaCFU& order, int primulCod);
