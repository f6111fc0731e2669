/*
 * Implements IOperations by forwarding, so that code which knows only the interface can reach the
 * operations on windows. The one state it holds is the section builder, made with the engine and
 * used again for each section.
 */
#pragma once

#include "engine/core/seams/operations.h"
#include "engine/operations/sections/window_section.h"

/// Serves the lower rooms with the operations of this one. Those above call them directly.
class TOperations : public IOperations {
public:
    explicit TOperations(TOVEngineBase& engine) : FSectiuneFer(engine) {}

    TSectiuneFerUsa FSectiuneFer;

    // A window answered as unique_ptr belongs to the caller, who has to put it in place or drop
    // it.
    std::unique_ptr<TFereastraUsa> ModificaDimFerUsaNereg(TFereastraUsa& window, double totalWidth,
                                                          double totalHeight) override;
    std::unique_ptr<TFereastraUsa> ModificaDimOchiFerUsaNereg(TFereastraUsa& window, TOchi& opening,
                                                              double width, double height) override;
    std::unique_ptr<TFereastraUsa> ModificaFerUsaNeregDirect(TFereastraUsa& window,
                                                             TStringTreeNode* messages) override;
    TFereastraUsa& EgalizeazaToateOchiurileDacaSaBifat(TFereastraUsa& window) override;
    // The pointer isn't owned by the caller; null means that the window passed in still stands.
    TFereastraUsa* SchimbareProfilFerUsa(TFereastraUsa& window, TStringTreeNode* messages) override;
    void CreazaSectiuneFerUsa(TFereastraUsa& window, TOVDXF& section, double cota,
                              bool vertical) override;
};
