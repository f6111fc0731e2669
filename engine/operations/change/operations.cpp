/*
 * Hands each call of the interface on to the free function of the same name, or to FSectiuneFer
 * for sections, and keeps no result of its own. The leading :: is needed, since a plain name would
 * find the method itself.
 */
#include "engine/operations/change/operations.h"

#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/size/direct_edits.h"
#include "engine/operations/rebuild/equalising.h"

std::unique_ptr<TFereastraUsa>
TOperations::ModificaDimFerUsaNereg(TFereastraUsa& window, double totalWidth, double totalHeight) {
    return ::ModificaDimFerUsaNereg(window, totalWidth, totalHeight);
}

std::unique_ptr<TFereastraUsa> TOperations::ModificaDimOchiFerUsaNereg(TFereastraUsa&,
                                                                       TOchi& opening, double width,
                                                                       double height) {
    // The opening alone is passed on; the window is unnamed because nothing here reads it.
    return ::ModificaDimOchiFerUsaNereg(opening, width, height);
}

std::unique_ptr<TFereastraUsa> TOperations::ModificaFerUsaNeregDirect(TFereastraUsa& window,
                                                                      TStringTreeNode* messages) {
    return ::ModificaFerUsaNeregDirect(window, messages);
}

TFereastraUsa& TOperations::EgalizeazaToateOchiurileDacaSaBifat(TFereastraUsa& window) {
    // The interface offers no parameter for the second argument, so it is null for callers that
    // come this way.
    return ::EgalizeazaToateOchiurileDacaSaBifat(window, nullptr);
}

TFereastraUsa* TOperations::SchimbareProfilFerUsa(TFereastraUsa& window,
                                                  TStringTreeNode* messages) {
    // After an answer other than null, the caller must go on with that window, as it stands in the
    // place of the one passed in.
    return ::SchimbareProfilFerUsa(window, messages);
}

void TOperations::CreazaSectiuneFerUsa(TFereastraUsa& window, TOVDXF& section, double cota,
                                       bool vertical) {
    FSectiuneFer.CreazaSectiuneFerUsa(window, section, cota, vertical);
}
