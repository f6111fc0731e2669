#pragma once

#include "engine/model/fwd.h"

#include <QString>

// What a customer pays for an item: as the last calculation left it, or as it was fixed by hand
double PretTamplarie(const TObjComanda& item); ///< for the joinery
double PretMontaj(const TObjComanda& item);    ///< for its installation
double PretFaraTVA(const TObjComanda& item);   ///< for both
double PretCuTVA(const TObjComanda& item);     ///< the same, less the order's discount
double PretAccFaraTVA(const TObjComanda& item);
double PretAccCuTVA(const TObjComanda& item);

/// What a markup formula has given the variable of this name; 0 without one.
double ValVariabilaAdausuri(const TObjComanda& item, const QString& denumire);

// As the last calculation left them

double CautaPretTamplarieObjCom(const TObjComanda& item); ///< of the joinery
double CautaPretMontajObjCom(const TObjComanda& item);    ///< of its installation
double CautaPretObjCom(const TObjComanda& item);          ///< both
// Of a panel without its windows
double CautaPretTamplarieDoarPanou(const TPanou& panel);
double CautaPretMontajDoarPanou(const TPanou& panel);

struct TPretAccesoriu {
    bool Gasit = false; ///< it is in the consumption; its installation may be there without it
    double Pret = 0;
    double PretMontaj = 0;
    double PretFaraAdausuri = 0; ///< before the order's additional markup and its own discount
    double PretMontajFaraAdausuri = 0;
};
TPretAccesoriu PretAccDinConsum(const TAccesorii& accessories, int index);

// With installation. Each price is rounded at a digit, −2 for cents, halves to the even neighbour.
double CautaPretAccesoriu(const TAccesorii& accessories, int index, int digit);
double CautaPretAcc(const TAccesorii& accessories, int digit);
double CautaPretAccObjCom(const TObjComanda& item, int digit);

/// By the order's own rates, or else by the catalogue's.
bool ConversieValuta(TComandaCFU& order, const QString& from, double& amount, const QString& to);
