#pragma once

#include "engine/model/panel.h"

// The items of an order come, go and change places. Positions stay without gaps.

// Adding. Each answers the new position, whatever its arguments say, and raises Exception when
// there are 999 already.
int AdaugaFerUsa(TComandaCFU& order, TNewWindow window, std::unique_ptr<TFormaNereg> shape,
                 bool excludePlacarea);
int AdaugaFerUsaLaPanouSelectat(TComandaCFU& order, TNewWindow window,
                                std::unique_ptr<TFormaNereg> shape, bool excludePlacarea);
int AdaugaPanou(TComandaCFU& order, TNewPanel panel);
int AdaugaFereastraUsa(TComandaCFU& order, std::unique_ptr<TFereastraUsa> window);
int AdaugaPanou(TComandaCFU& order, std::unique_ptr<TPanou> panel);
/// A window goes into the selected panel.
int AdaugaObjComanda(TComandaCFU& order, std::unique_ptr<TObjComanda> item);

// Replacing. Each hands back what stood there, or the given one if nothing did.
std::unique_ptr<TFereastraUsa> SetFereastraUsaDupaPozitie(TComandaCFU& order, int pozitie,
                                                          std::unique_ptr<TFereastraUsa> window);
std::unique_ptr<TPanou> SetPanouDupaPozitie(TComandaCFU& order, int pozitie,
                                            std::unique_ptr<TPanou> panel);
std::unique_ptr<TObjComanda> SchimbaObjComanda(TComandaCFU& order, int pozitie,
                                               std::unique_ptr<TObjComanda> item);

// Deleting and moving
void StergeObiect(TComandaCFU& order, int pozitie);
void StergeFereastra(TComandaCFU& order, int pozitie);
void StergeFereastraSelectata(TComandaCFU& order);
/// One that was only just added: its panel stays whole.
void RetrageFereastra(TComandaCFU& order, int pozitie);
void StergePanou(TComandaCFU& order, int pozitie);
void StergeLegatura(TComandaCFU& order, int pozitie);
void UrcaPozitiaObj(TComandaCFU& order, int pozitie);    ///< to the next position
void CoboaraPozitiaObj(TComandaCFU& order, int pozitie); ///< to the one before
void InterschimbaPozitiaObj(TComandaCFU& order, int pozitie1, int pozitie2);
