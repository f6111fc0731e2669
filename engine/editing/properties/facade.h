#pragma once

#include "engine/model/fwd.h"
#include "engine/operations/change/series/series_change.h"
#include "engine/operations/create/series_tables.h"
#include "engine/records/glass.h"
#include "foundation/messages/string_tree.h"
#include "platform/base/errors.h"

#include <memory>
#include <optional>

/// One write of a property. It empties the engine's trees of messages, and at its end files there
/// what it has collected, if anything. Its nodes are its own, so they outlast whatever clears the
/// trees meanwhile.
class TOperatie {
public:
    TOperatie(const TOVEngineBase& engine, const QString& heading);
    explicit TOperatie(const TComandaCFU& order);
    explicit TOperatie(const TObjComanda& item);
    ~TOperatie();

    bool HasMessages() const; ///< here or in the trees

    TStringTreeNode FNod;
    TStringTreeNode FNodWarn;

private:
    const TOVEngineBase& FOVEng;
};

/// What the facades share. Each has cursors of its own in the catalogue, so that the lists which a
/// host shows of one stay as they are while it uses another.
class TFacade {
public:
    TFacade(const TFacade&) = delete;
    TFacade& operator=(const TFacade&) = delete;

    // Of the bound object's series
    TDataSet& cdsCulori() const { return *Tab().cdsCulori; }
    TDataSet& cdsCuloriPlc() const { return *Tab().cdsCuloriPlc; }

protected:
    explicit TFacade(TOVEngineBase& engine) : FOVEng(engine) {}
    ~TFacade() = default;

    TSeriesTables& Tab() const; ///< raises Exception in an engine without a catalogue
    void UseSeries(const QString& series) const;
    TSerieSiSubSerie WithFirstSubSeries(const QString& series) const; ///< raises without one

    std::optional<TTermopan> GlassNamed(const QString& name) const;
    /// Asks whether other glass than the present one is to change too. Answers the name that the
    /// change is limited to, which is empty unless the user says no.
    QString AskWhichGlass(const QString& example, const QString& present) const;

    TOVEngineBase& FOVEng;

private:
    mutable std::unique_ptr<TSeriesTables> FTab;
};

/// What a facade is bound to.
template <class T>
T& Bound(T* object) {
    if (!object)
        throw Exception("FPropObj nedefinit.");
    return *object;
}
