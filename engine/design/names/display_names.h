#pragma once

#include "engine/model/fwd.h"

#include <QString>

// What items and orders are called in lists and messages.

struct TItemNameOptions {
    bool DoarCuCodificare = false; ///< its code in place of kind and position, if it has one
    bool RO = false;               ///< its kind is not translated
    bool CuNrBuc = false;
};

QString TipEN(const TObjComanda& item); ///< "Window", "Door", "BalconyDoor"; empty for a panel

/// "Fereastra05 - 2 buc. (A1)".
QString FormateazaDenumire(const TObjComanda& item, const TItemNameOptions& options = {});
/// "F7"; a window of a panel has the panel's position.
QString CodificareScurtaFerUsa(const TFereastraUsa& window);

QString TipOfCom(const TComandaCFU& order);          ///< the word for the list that it came from
QString DoarFisierComanda(const TComandaCFU& order); ///< its file, without folder and extension
/// "Comandă03 - [12] Popescu", with its production cycle and the accessories that it is limited to.
QString FormateazaDenumireOfCom(const TComandaCFU& order, int number);
