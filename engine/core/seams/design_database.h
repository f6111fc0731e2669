#pragma once

#include <QDateTime>

class TSetariDateCDS;

/// What the lower rooms ask of the database of offers and orders. The host plugs it in, so ask
/// IsSet where an engine can do without.
class IDesignDatabase {
public:
    virtual ~IDesignDatabase() = default;

    virtual bool Connected() const = 0;
    virtual QDateTime DataDePeServer() = 0;
    virtual TSetariDateCDS& SetariDateLoc() = 0; ///< the settings that its users share
};
