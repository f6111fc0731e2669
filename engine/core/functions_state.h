#pragma once

#include <QString>

#include <memory>
#include <vector>

class TBazaDateCDS;
class TComandaCFU;
class TOVEngineBase;

/// What the general functions keep between their calls. They are free functions, by topic, in
/// engine/vocabulary, engine/functions and the rooms above.
class TFunctiiOV {
public:
    explicit TFunctiiOV(TOVEngineBase& engine);
    ~TFunctiiOV();

    /// Catalogue tables with cursors of their own; raises Exception without a catalogue.
    TBazaDateCDS& Tab() const;
    void OpenTables();

    // Order files are written with the first password and read with either. Never shown or logged.
    QString ParolaCFU;
    QString ParolaCFU2;
    QString ParolaExportERP; ///< marks the files of this installation

    /// The name that the catalogue's supplier gave it. The first answers it anew, the second once.
    QString ExtrageNumeBazaDeDateActuala() const;
    const QString& NumeBazaDeDateActuala();

    std::vector<std::shared_ptr<TComandaCFU>> FFormePredef; ///< template orders, once asked for
    void FormePredef_Free() { FFormePredef.clear(); }

    bool swLogica5_SeSudeazaBandouri = true;

private:
    TOVEngineBase& FEngine;
    std::unique_ptr<TBazaDateCDS> FTab;
    QString FNumeBazaDeDateActuala;
};
