#pragma once

#include "engine/model/fwd.h"

#include <memory>

class TOVDXF;
class TProfileDrawings;

/// Draws cross-sections of windows from the catalogue's drawings of their profiles, with the beads,
/// steel and other pieces that the order's cut list attaches to them. Whatever has no drawing is
/// left out. An object serves for as long as its engine, and reads each drawing once.
class TSectiuneFerUsa {
public:
    explicit TSectiuneFerUsa(TOVEngineBase& engine);
    ~TSectiuneFerUsa();

    /// Along the upright line at X = `cota`: the section's X is the depth, from 0, and its Y is
    /// minus the window's. Or along the level line at that Y: X is the window's, and Y is minus the
    /// depth.
    void CreazaSectiuneFerUsa(const TFereastraUsa& window, TOVDXF& section, double cota,
                              bool vertical);
    /// Through the middle of one side of a window, with its top left corner at the origin.
    void CreazaSectiuneProfil(const TLatura& side, TOVDXF& section);

private:
    TProfileDrawings& DrawingsFor(const TFereastraUsa& window);

    TOVEngineBase& FOVEng;
    std::unique_ptr<TProfileDrawings> FDrawings; ///< made when it is first needed
};
