#pragma once

#include "engine/design/hardware-choice/espagnolette.h"

enum class TArticlesChosen {
    All,
    ProfileNotAccepted, ///< one of them isn't made for the sash or its frame; the user was told
    NoWeightClass,      ///< none of those that go by weight carries the glass
    NoEspagnolette,     ///< no espagnolette or lock does, so that the others are alone
};

/// Appends to the opening's set those of the catalogue's that suit the sash.
TArticlesChosen ChooseArticles(TSashToEquip sash, TCatalogueSet& set, const THandleChoice& handle);
