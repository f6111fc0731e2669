#pragma once

#include "engine/core/seams/script_values.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"

class TOVTrsStringsV2;

struct TPlaceOfArticle {
    bool OnInactiveLeaf = false;
    TPozitieProfilSDSJ Side = ppNu;
};

/// A sash while its hardware is chosen: what the choice goes by, and what it has found so far.
class TSashToEquip {
public:
    TSashToEquip(TOchi& opening, const QString& drainageCapsCode);

    TOchi& Opening;
    const TOVTrsStringsV2& RS;
    const TGreutateTermopane Glass;
    const TLimiteFalt Largest;
    TDimFaltPereche Sizes;
    bool SizesAreForced = false; ///< into the set's range

    int HandleHeight = 0;
    int RequiredHandleHeight = 0;
    QString ActiveEspagCode;
    QString InactiveEspagCode;

    int HandleSideLength() const;
    TOchi& LeafOf(bool inactive) const; ///< that an article is for
    /// The side that a word of the column "Latura" names, and that of a "Referinta" on it.
    TPozitieProfilSDSJ SideOf(const QString& word, bool inactiveLeaf) const;
    TPozitieProfilSDSJ ReferenceOf(const QString& word, TPozitieProfilSDSJ side,
                                   bool inactiveLeaf) const;
    /// An espagnolette or lock, or perhaps an inactive leaf's mechanism, that stands upright.
    bool ArticolDepindeDeInaltimeManer(int height, const QString& type, bool alsoMechanism,
                                       TPozitieProfilSDSJ side) const;

    // Conditions

    TScriptValues ValuesFor(TOchi& leaf, TPozitieProfilSDSJ side) const;
    /// What they are told of an article, when it is chosen and when it is consumed.
    void TellArticle(TScriptValues& values, const TPlaceOfArticle& place,
                     const QString& colour) const;
    /// The values are only asked for when there is a condition.
    bool Holds(const QString& conditions, TOchi& leaf, TPozitieProfilSDSJ side,
               const std::function<TScriptValues()>& values) const;

    // Messages are shown, and kept by the opening.

    void AdaugaMesaj(const QString& text) const;
    void AdaugaMesajAvertizare(const QString& text) const;
    QString WithWindow(const QString& text) const; ///< after the window's name
    QString FillNumber() const;

private:
    TModDeschidere ModeOf(bool inactiveLeaf) const;

    QString FDrainageCapsCode;
};
