#pragma once

#include "engine/model/window.h"

/// Fills the sets of the sashes that are marked for it, and leaves the marks. Answers the last
/// opening whose set failed; none when all went well.
TOchi* RefaceSeturiFeronerieDacaTrebuie(TFereastraUsa& window);
void AnuleazaSetFeroTrebuieRefacut(TFereastraUsa& window);

/// In all sets; answers the quantity that was replaced.
double SchimbaArticolFeronerie(TFereastraUsa& window, const QString& codV, const QString& codN);

// What new sashes get
void SetGrupaFeronerieImplicita(TFereastraUsa& window, const QString& value);
void SetCuloareFeronerieImplicita(TFereastraUsa& window, const QString& value);
/// And those that are there, unless one of their sets can't be had in that colour.
void SetCuloareFeronerieImplicita_IntrodSetSef(TFereastraUsa& window, QString culoare);

/// The default colour, unless no active sash has it: then that of the first.
QString CuloareFeronerieImplicitaSauExistenta(const TFereastraUsa& window);
QString PrimaCuloareFixaFeronerie(const TFereastraUsa& window);
