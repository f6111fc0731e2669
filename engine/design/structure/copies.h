#pragma once

#include "engine/model/fwd.h"

#include <memory>

// A copy shares nothing with its source but the engine and the order. It starts modified and due
// for consumption, and gets its position from whoever takes it in.

/// With its profiles, divisions and hinge sides, but without additional profiles.
std::unique_ptr<TFormaNereg> CopiazaFormaNereg(const TFormaNereg& source,
                                               TOchi* parinteOchi = nullptr);

struct TCopyOptions {
    bool PastreazaCoduriUnice = false; ///< the codes by which production knows its elements
    bool CopiazaSelectia = false;
    bool AdaugaAccesoriiDinComanda = false; ///< those that its panel keeps for it
};

std::unique_ptr<TFereastraUsa> CopiazaFereastraUsa(const TFereastraUsa& source,
                                                   const TCopyOptions& options = {});
std::unique_ptr<TPanou> CopiazaPanou(const TPanou& source, bool pastreazaCoduriUnice);

/// Never with the selection, and a panel never with its codes.
std::unique_ptr<TObjComanda> CopiazaFereastraUsaSauPanou(const TObjComanda& source,
                                                         const TCopyOptions& options = {});

/// `CopyFields(to, from, &T::FOne, &T::FTwo)`
template <class T, class... TFields>
void CopyFields(T& copy, const std::type_identity_t<T>& source, TFields... fields) {
    ((copy.*fields = source.*fields), ...);
}
