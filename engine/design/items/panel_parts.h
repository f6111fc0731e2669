#pragma once

#include "engine/model/panel.h"

// The windows and coupling profiles of a panel come, go and change places. Whatever sits on a
// window or is delivered with it follows, and the panel is laid out again.

/// Both answer the new position, whatever `window` says; −1 for none. They raise Exception when
/// there are 999 already.
int AdaugaFerUsa(TPanou& panel, TNewWindow window, std::unique_ptr<TFormaNereg> shape);
int AdaugaFereastraUsa(TPanou& panel, std::unique_ptr<TFereastraUsa> window);
/// Hands back the window that stood there, or the given one if none did.
std::unique_ptr<TFereastraUsa> SetFereastraUsaDupaPozitie(TPanou& panel, int pozitie,
                                                          std::unique_ptr<TFereastraUsa> window);
/// False unless both are its own.
bool InterschimbaFerestre(TPanou& panel, int pozitie1, int pozitie2);
/// With the coupling profile after it, or before it where it ends a row or a column. What was
/// arranged by hand keeps its profiles and its places.
void StergeFereastra(TPanou& panel, int pozitie);
void StergeFereastraSelectata(TPanou& panel);
/// Hands back one that was only just added; all coupling profiles stay.
std::unique_ptr<TFereastraUsa> RetrageFereastra(TPanou& panel, int pozitie);

/// They stand in the order of the windows that they are made for. Without one, it comes last.
TProfilLegatura* AdaugaProfilLegatura(TPanou& panel, double lungime, TPozitieProfil pozitie,
                                      TProfil profile, std::optional<int> indexFereastra = {});
void StergeProfilLegatura(TPanou& panel, int index);
void StergeProfilLegaturaSelectat(TPanou& panel);
