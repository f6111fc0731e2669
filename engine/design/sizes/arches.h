#pragma once

#include "engine/model/window.h"

// The arches of a window's outline and mullions. A height that is written carries the direction as
// its sign. Without a shape, or without the selection, all read 0 and change nothing.

/// The window's size follows. A threshold refuses, with a message.
void SeteazaBoltaPeLatura(TFereastraUsa& window, TLatura* side, double valoare);
void SetBoltaCuplataCuProfileleAlaturate(TFereastraUsa& window, bool value);

double BoltaLatura(const TFereastraUsa& window, int index);
void SetBoltaLatura(TFereastraUsa& window, int index, double value);

double BoltaLaturaSelectata(const TFereastraUsa& window);
int DirBoltaLaturaSelectata(const TFereastraUsa& window);
double RazaLaturaSelectata(const TFereastraUsa& window);
void SetBoltaLaturaSelectata(TFereastraUsa& window, double value);
double BoltaCompletaLaturaSelectataDinRaza(const TFereastraUsa& window, double raza); ///< to write

// A group counts as one mullion. Writing changes only its line: the caller rebuilds the window.
double BoltaBandouSelectat(const TFereastraUsa& window);
int DirBoltaBandouSelectat(const TFereastraUsa& window);
double RazaBandouSelectat(const TFereastraUsa& window);
void SetBoltaBandouSelectat(TFereastraUsa& window, double value);
double BoltaCompletaBandouSelectatDinRaza(const TFereastraUsa& window, double raza);
