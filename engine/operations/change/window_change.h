#pragma once

#include "engine/operations/change/change_messages.h"
#include "engine/operations/rebuild/window_rebuild.h"

class TSeriesTables;

/// Where a profile stands that is being mapped.
struct TProfilePlace {
    TPozitieProfilSDSJ Pozitie = ppNu; ///< of a side on the bounding box
    /// The opening beside a mullion, or the root for a side of the outer frame.
    const TOchi* Ochi = nullptr;
    bool IsAddition = false; ///< added around the outline
};

/// What the changes of size, colour and series share: a window is built anew beside the old one,
/// with each of its profiles, glasses and division lines passed through a mapping. A derived class
/// overrides the mappings that it has, and calls the steps in its own order. An object serves one
/// window; a step that fails raises Exception.
class TWindowChange : private TTreeRebuild {
protected:
    TWindowChange(const TFereastraUsa& old, TStringTreeNode* messages);

    // The mappings. As they stand they change nothing.
    virtual TProfil MappedProfile(const TProfil& old, const TProfilePlace& place);
    virtual TTermopan MappedGlass(const TTermopan& old) { return old; }
    /// For a new outline or sash, once its sides have their profiles.
    virtual void JoinCorners(TFormaNereg& /*shape*/, bool /*isSash*/) {}
    virtual void JoinCornersOfRectangle(TSideProfiles& /*frame*/) {}
    /// Those that are about to divide the opening, or to run through it as groups.
    virtual void MoveLines(TDimImpartLat& /*lines*/, const TOchi& /*opening*/,
                           const TOchi& /*old*/) {}
    /// The opening isn't divided as the old one is. As it stands it reports that, and goes on.
    virtual void LoseDivision(const TOchi& opening, const QString& reason);

    // The steps
    std::unique_ptr<TFormaNereg> MappedOutline(const TFormaNereg& source);
    /// It stands where the old one does. Without an outline it is a rectangle.
    std::unique_ptr<TFereastraUsa> NewFrame(const TNewWindow& description,
                                            std::unique_ptr<TFormaNereg> outline);
    /// With the old one's tree, accessories and additional profiles, and the fields that every
    /// change carries. The hardware sets wait.
    void Fill(TFereastraUsa& window, bool actualizeazaAcc = false);

    TOVEngineBase& FOVEng;
    const TFereastraUsa& FOld;
    TStringTreeNode* const FMessages; ///< may be null

    void CompleteSash(TOchi& opening, const TOchi& old) override;

private:
    std::vector<TOchi*> Divide(TOchi& opening, const TOchi& old) override;
    void Glaze(TOchi& opening, const TOchi& old) override;
    void GiveSashProfiles(TFormaNereg& shape, const TRama& old) override;

    void DivideRectangle(TOchi& opening, const TOchi& old);
    void DivideShape(TOchi& opening, const TOchi& old);
    void RefaceBandouriGrupate(TOchi& opening, const TOchi& old);
    void TakeAdditionalProfiles(TFereastraUsa& window);
};

/// Its sides with their profiles, without what divides it or is added around it.
std::unique_ptr<TFormaNereg> OutlineOf(const TFormaNereg& source);

/// Lips that came with the additional profiles of another window become those of its own frame.
void FitFrameLips(TFereastraUsa& window);

/// Its handles are on the inner face. So will be that of a fixed window, should it get a sash.
bool HasHandlesInside(const TFereastraUsa& window);

/// What the current sub-series says of corners and of turned frames.
void TakeSeriesSettings(TFereastraUsa& window, const TSeriesTables& tables);

/// Raises Exception, which names the window as `named`, when a sash gets no hardware.
void FillHardwareSets(TFereastraUsa& window, const TFereastraUsa& named);

/// Puts it in the old one's place, and lets the accessories of its glass follow.
TFereastraUsa& CommitChange(TFereastraUsa& old, std::unique_ptr<TFereastraUsa> window);
