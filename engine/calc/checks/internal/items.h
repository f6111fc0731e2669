#pragma once

#include "engine/model/panel.h"
#include "engine/model/window.h"

/// The window itself, or those of a panel.
inline std::vector<TFereastraUsa*> WindowsOfItem(TObjComanda& item) {
    if (const auto* panel = dynamic_cast<TPanou*>(&item))
        return panel->FerestreUsi().ToVector();
    if (auto* window = dynamic_cast<TFereastraUsa*>(&item))
        return {window};
    return {};
}
