#pragma once

#include "engine/model/fwd.h"

// The size of a window or of its selected opening, asked of the order or the panel that holds it.
// Without such a thing it reads −1 and doesn't change. A shaped window is replaced by a new one.

// By position. An order reads only those of the windows outside its panels.
double TotalWidthFerUsaPoz(const TComandaCFU& order, int pozitie);
double TotalHeightFerUsaPoz(const TComandaCFU& order, int pozitie);
void SetTotalWidthFerUsaPoz(TComandaCFU& order, int pozitie, double value);
void SetTotalHeightFerUsaPoz(TComandaCFU& order, int pozitie, double value);
void SetTotalWidthAndHeightFerUsaPoz(TComandaCFU& order, int pozitie, double width, double height);

double TotalWidthFerUsaPoz(const TPanou& panel, int pozitie);
double TotalHeightFerUsaPoz(const TPanou& panel, int pozitie);
void SetTotalWidthFerUsaPoz(TPanou& panel, int pozitie, double value);
void SetTotalHeightFerUsaPoz(TPanou& panel, int pozitie, double value);
void SetTotalWidthAndHeightFerUsaPoz(TPanou& panel, int pozitie, double width, double height);

// The selected window
double TotalWidthFerUsaSel(const TComandaCFU& order);
double TotalHeightFerUsaSel(const TComandaCFU& order);
void SetTotalWidthFerUsaSel(TComandaCFU& order, double value);
void SetTotalHeightFerUsaSel(TComandaCFU& order, double value);

double TotalWidthFerUsaSel(const TPanou& panel);
double TotalHeightFerUsaSel(const TPanou& panel);
void SetTotalWidthFerUsaSel(TPanou& panel, double value);
void SetTotalHeightFerUsaSel(TPanou& panel, double value);

// Its selected opening. An order tells in the model's `swEroare` how a rectangular one fared.
double WidthOchiSel(const TComandaCFU& order);
double HeightOchiSel(const TComandaCFU& order);
void SetWidthOchiSel(TComandaCFU& order, double value);
void SetHeightOchiSel(TComandaCFU& order, double value);

double WidthOchiSel(const TPanou& panel);
double HeightOchiSel(const TPanou& panel);
void SetWidthOchiSel(TPanou& panel, double value);
void SetHeightOchiSel(TPanou& panel, double value);
