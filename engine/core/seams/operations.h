#pragma once

#include <memory>

class TFereastraUsa;
class TOchi;
class TOVDXF;
class TStringTreeNode;

/// What the lower rooms ask of the operations that rebuild a window.
class IOperations {
public:
    virtual ~IOperations() = default;

    /// A shaped window built anew at another total size, for the caller to put in its place; none
    /// when that is refused.
    virtual std::unique_ptr<TFereastraUsa>
    ModificaDimFerUsaNereg(TFereastraUsa& window, double totalWidth, double totalHeight) = 0;
    /// The same with one of its openings at another size.
    virtual std::unique_ptr<TFereastraUsa> ModificaDimOchiFerUsaNereg(TFereastraUsa& window,
                                                                      TOchi& opening, double width,
                                                                      double height) = 0;
    /// The same at the size that it has, after its division lines were moved.
    virtual std::unique_ptr<TFereastraUsa> ModificaFerUsaNeregDirect(TFereastraUsa& window,
                                                                     TStringTreeNode* messages) = 0;

    /// Makes the openings of a window in an order equal, if it asks for that. Answers the window
    /// that stands in its place then.
    virtual TFereastraUsa& EgalizeazaToateOchiurileDacaSaBifat(TFereastraUsa& window) = 0;

    /// Builds a window of an order anew after a change of its profiles, and answers the one that
    /// stands in its place then. Null, with the reason under the node, when it stays as it was.
    virtual TFereastraUsa* SchimbareProfilFerUsa(TFereastraUsa& window,
                                                 TStringTreeNode* messages) = 0;

    /// Draws the upright section at an X, or the level one at a Y.
    virtual void CreazaSectiuneFerUsa(TFereastraUsa& window, TOVDXF& section, double cota,
                                      bool vertical) = 0;
};
