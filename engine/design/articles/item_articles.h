#pragma once

#include "engine/model/item.h"

// What an item is made of, for offers and listings. Codes stand between commas, names on lines of
// their own, each once. A panel is described like a single item: what its windows have is merged,
// and of texts that differ only in letter case the first stays.

// Frame and sashes
QString CodToc(const TObjComanda& item);
QString DenumireToc(const TObjComanda& item);
QString DenumireTocCuPozitii(const TObjComanda& item); ///< translated, each after its sides
TCodDenOtel CodDenOtelToc(const TObjComanda& item);
QString CodCulAplIntToc(const TObjComanda& item); ///< these two of the left bar, or the first
QString CodCulAplExtToc(const TObjComanda& item); ///< window's
QString CodPrag(const TObjComanda& item);
QString DenumirePrag(const TObjComanda& item);
QString CodCercevea(const TObjComanda& item);
QString DenumireCercevea(const TObjComanda& item);
TCodDenOtel CodDenOtelCercevea(const TObjComanda& item);
QString CodLacrimar(const TObjComanda& item);
QString DenumireLacrimar(const TObjComanda& item);

// Mullions and glazing bars
QString CodBandou(const TObjComanda& item);
QString DenumireBandou(const TObjComanda& item);
TCodDenOtel CodDenOtelBandou(const TObjComanda& item);
QString CodStulp(const TObjComanda& item);
QString DenumireStulp(const TObjComanda& item);
QString CodSpros(const TObjComanda& item);
QString DenumireSpros(const TObjComanda& item);
QString CuloareSpros(const TObjComanda& item);

// Glass, and what the last calculation chose to hold it
QString ListaCodTermopanVirgula(const TObjComanda& item);
QString ListaDenTermopan(const TObjComanda& item);
QString CodBaghetaDinConsum(const TObjComanda& item);
QString DenBaghetaDinConsum(const TObjComanda& item);
QString CodPrSupBaghetaDinConsum(const TObjComanda& item);
QString DenPrSupBaghetaDinConsum(const TObjComanda& item);
QString CodGarnituraGeamDinConsum(const TObjComanda& item);

// Hardware
QString DenumireManer(const TObjComanda& item);
QString ArticoleFeronerieAfisatePeOferta(const TObjComanda& item);
QString CoteManerDeJos(const TObjComanda& item); ///< of the active sashes, above the window's foot

/// The type that it was given. A panel has those of its windows, sorted; here letter case counts.
QString TipFereastra(const TObjComanda& item);
