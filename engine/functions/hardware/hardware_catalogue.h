#pragma once

#include "engine/records/enumerations.h"
#include "foundation/text/string_list.h"

class TCNCClientDataSet;
class TDataSet;
class TOVEngineBase;

// Articles.

/// The table of articles, standing on this one; null when it isn't there.
const TDataSet* HardwareArticleRow(const TOVEngineBase& engine, const QString& code);
QString FunctiiArticoleFero(const TDataSet& articles); ///< its link list; a group has none
QString DenumireArtFero(const TOVEngineBase& engine,
                        const QString& code); ///< empty for an unknown one

/// Whether the article allows only its own height of the handle, which `height` gets in any case.
bool AreInaltimeManerFixa(const TDataSet& articles, int& height);
bool AreInaltimeManerFixa(const TOVEngineBase& engine, const QString& code,
                          int& height); ///< else −1

// Lists to choose from.

/// An empty line, and the brands that the sub-series accepts.
TStringList FurnizoriFeronerieLaSeria(const TOVEngineBase& engine, const QString& series,
                                      const QString& subSeries);
/// The groups of default hardware that the sub-series has in the offer zones.
TStringList GrupeFeronerieLaSeria(const TOVEngineBase& engine, const QString& series,
                                  const QString& subSeries, bool onlyAccepted);
/// The hardware colours that a table of colours names, in order.
TStringList CompleteazaCuloriFeronerie(TDataSet& colours);

struct TAlegereSet {
    TModDeschidere ModDesc;
    QString TipFerUsa;
    QString FU; ///< hardware for a "Fereastra" or for an "Usa"
    QString Marca;
    QString SubSerie;
};
/// An empty line, and the sets that fit. The table keeps showing just those.
TStringList RefaceComboBoxSet(const TOVEngineBase& engine, TCNCClientDataSet& sets,
                              const TAlegereSet& sash);

// Default hardware: a group's row has a brand and a set for each kind of sash.

/// Goes to the sub-series' own row or, unless strict, to that for all of them.
bool cdsSetariFeronerieImplicita_Locate(TDataSet& defaults, const QString& series,
                                        const QString& subSeries, const QString& group,
                                        bool strict);

/// What the default hardware of a sash depends on.
struct TFelCercevea {
    enum class TForma { Dreptunghi, Bolta, BoltaIncompleta, Trapez };

    QString Deschidere; ///< the opening code
    QString FU = {};    ///< may be empty
    QString TipFerUsa = {};
    bool ArePrag = false;
    bool LangaStulp = false;
    bool Activa = true;
    TForma Forma = TForma::Dreptunghi;
};

/// What its columns begin with, such as "OBX_FS"; "_M" for the brand or "_T" for the set follows.
/// A shape's own columns count where the current row fills them.
QString DeterminaCampDinSetariFeronerieImplicita(const TFelCercevea& sash,
                                                 const TDataSet& defaults);
