#pragma once

#include "foundation/design-tables/login/passwords.h"

class QWidget;

/// Asks what the passwords of the design program's users are enciphered with. A field that stays
/// empty keeps what is stored. `store` gets both; while it raises an error, the dialog tells it and
/// stays. False when the user gives up.
bool SchimbaCifruParole(QWidget* parent, const TCifruParole& stored,
                        const std::function<void(const TCifruParole& cipher)>& store);
