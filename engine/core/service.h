#pragma once

#include "platform/base/errors.h"

/// The place of something that an upper room owns: `engine.Rules().…` calls it, and raises
/// Exception while nothing is there.
template <class T>
class TService {
public:
    explicit TService(const char* name) : FName(name) {}

    T& operator()() const {
        if (!FService)
            throw Exception(QString("The engine has no %1").arg(FName));
        return *FService;
    }
    bool IsSet() const { return FService != nullptr; }
    void Set(T* service) { FService = service; }

private:
    const char* FName;
    T* FService = nullptr;
};
