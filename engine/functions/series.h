#pragma once

#include "foundation/text/string_list.h"

class TDataSet;
class TOVEngineBase;

// What the catalogue says about a profile series as a whole.

/// The brand; empty for an unknown series. `reopen` first looks whether the table has changed.
QString MarcaProfile(const TOVEngineBase& engine, const QString& series, bool reopen = true);

/// Whether reports say so when a profile of the series has no steel.
bool AdaugaTextFaraArmaturaInListaArmaturi(const TOVEngineBase& engine, const QString& series);

/// What stands between an article's code and its colour's: the article table's own, the series', or
/// that of the settings.
QString SeparCodCodCul(const TOVEngineBase& engine, const TDataSet* articles,
                       const QString& series);
QString SeparCodCodCulSerie(const TOVEngineBase& engine, const QString& series);
/// Both codes with that between them; the article's alone without a colour.
QString CodProfilCuSeparatie(const TOVEngineBase& engine, const QString& code,
                             const QString& colourCode, const TDataSet* articles,
                             const QString& series);

// A profile's drawing and picture: the file that its row names, or the one named by its code.
QString DXFFileName(const TOVEngineBase& engine, const QString& code, const QString& series,
                    const QString& namedFile);
QString PrImgFileName(const QString& code, const QString& folder, const QString& namedFile);

// Sub-series.

/// The settings of the sub-series, as the current row of TabConsDeb's table; null without them.
const TDataSet* SubSeriesRow(const TOVEngineBase& engine, const QString& series,
                             const QString& subSeries);

/// It exists, and belongs to this installation's offer zones.
bool SerieSiSubSerieZoneOfOK(const TOVEngineBase& engine, const QString& series,
                             const QString& subSeries);
/// Neither is hidden, too; and, when asked, it is offered in the light edition.
bool SerieSiSubSerieVizibila(const TOVEngineBase& engine, const QString& series,
                             const QString& subSeries, bool galerixLite = false);

struct TOptiuniSubSerii {
    bool ExVizualizare = false; ///< leaves out hidden ones
    bool CuTraducere = false;
    QString Filtru1 = {};
    bool GalerixLite = false;
};
/// Those of the offer zones, by name.
TStringList SubSeriiLaSeria(const TOVEngineBase& engine, const QString& series,
                            const TOptiuniSubSerii& options = {});

// Kinds of installation.
TStringList CompleteazaListaMontaj(const TOVEngineBase& engine, TDataSet& installations,
                                   bool translated);
TStringList CompleteazaListaMontajStringLists(const TOVEngineBase& engine, const QString& series,
                                              bool translated);

// Predefined shapes: order files below "FormePredef\", named by their path without extension.

/// Those that the sub-series accepts; all for an empty series. `untranslated` gets their own names.
TStringList GetListaFormePredef(const TOVEngineBase& engine, const QString& series,
                                const QString& subSeries, bool translated,
                                TStringList* untranslated = nullptr);
QString AdaugaExtensieCFUDacaAsaExistaFisierul(const TOVEngineBase& engine, const QString& shape);
