#pragma once

#include <QtGlobal>

/// What a text of the design data names. Texts are translated by category, since one word can mean
/// several things. The numbers stand in stored translations.
enum TCategorieTraducereBazaDate : quint8 {
    ttNu = 0, ///< not translated
    ttTermopan = 1,
    ttMontaj = 2,
    ttTipScurgere = 3,
    ttTipSipciTermopan = 4,
    ttDenTipSG = 5,
    ttDenTipGarnituriBataie = 6,
    ttCuloriProfile = 7,
    ttCuloriPlacare = 8,
    ttDenCuloare = 9,
    ttDenCuloarePlc = 10,
    ttCatXCuloare = 11,
    ttCuloareFeronerie = 12,
    ttSubSerie = 13,
    ttSetFeronerie = 14,
    ttDenumireSerieOf = 15,
    ttTabelProfile = 16,
    ttDenSprosuri = 17,
    ttCuloriSprosuri = 18,
    ttDenArtFeronerie = 19,
    ttAccesori = 20,
    ttAccesoriComp = 21,
    ttCat1Termopan = 22,
    ttParamPerformanta = 23,
    ttFiltreOfertarePeSisteme = 24,
    ttFisierFormePredef = 25,
    ttTabeleScript = 26,
    ttMesajeScript = 27, ///< the TrsText_ texts of scripts
    ttOrvanta = 41,      ///< a text of the program itself
    ttValoriGlobale = 42,
};
