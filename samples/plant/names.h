#pragma once

#include "samples/plant/random.h"

namespace sample {

// People, firms and places that don't exist.

struct TPlace {
    QString Town;
    QString County;
    QString PostalCode;
    QString Country;
};

QString FirstName(TRandom& random);
QString FamilyName(TRandom& random);
QString FirmName(TRandom& random);
QString StreetAddress(TRandom& random);
TPlace Place(TRandom& random);
QString BuildingProject(TRandom& random); ///< "Vila Teilor": what an order is called by its client

} // namespace sample
