#pragma once

#include "platform/base/errors.h"

/// Raises Exception that names a part which this engine is without.
template <class T>
T& Existing(T* part, const char* name) {
    if (!part)
        throw Exception(QString("The engine has no %1").arg(name));
    return *part;
}

/// The place of something that an upper room owns: `engine.Rules().…` calls it, and raises
/// Exception while nothing is there.
template <class T>
class TService {
public:
    explicit TService(const char* name) : FName(name) {}

    T& operator()() const { return Existing(FService, FName); }
    bool IsSet() const { return FService != nullptr; }
    void Set(T* service) { FService = service; }

private:
    const char* FName;
    T* FService = nullptr;
};
