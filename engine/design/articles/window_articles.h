#pragma once

#include "engine/model/window.h"

// The articles of a window. A list holds each text once, compared exactly, in the order in which
// they are met; item_articles.h joins them into texts.

// Frame and sashes
TStringList CreazaLista_CodToc(const TFereastraUsa& window);
/// `pozitii` gets the sides on which each name stands, if the window has a shape.
TStringList CreazaLista_DenumireToc(const TFereastraUsa& window,
                                    std::vector<TSetPozitieProfilSDSJ>* pozitii = nullptr);
TStringList CreazaLista_CodPrag(const TFereastraUsa& window);
TStringList CreazaLista_DenumirePrag(const TFereastraUsa& window);
TStringList CreazaLista_CodCercevea(const TFereastraUsa& window);
TStringList CreazaLista_DenumireCercevea(const TFereastraUsa& window);
TStringList CreazaLista_CodLacrimar(const TFereastraUsa& window);
TStringList CreazaLista_DenumireLacrimar(const TFereastraUsa& window);
TStringList CreazaLista_CodPrSup(const TFereastraUsa& window);
const TProfil& ProfilCcv(const TFereastraUsa& window); ///< the top bar of the first sash

/// A translated name on each line; of several, each after its sides.
QString DenumiriTocCuPozitii(const TOVEngineBase& engine, const TStringList& names,
                             const std::vector<TSetPozitieProfilSDSJ>& pozitii);

// Mullions and glazing bars
TStringList CreazaLista_CodBandou(const TFereastraUsa& window);
TStringList CreazaLista_DenumireBandou(const TFereastraUsa& window);
TStringList CreazaLista_CodStulp(const TFereastraUsa& window);
TStringList CreazaLista_DenumireStulp(const TFereastraUsa& window);
TStringList CreazaLista_CodSpros(const TFereastraUsa& window);
TStringList CreazaLista_DenumireSpros(const TFereastraUsa& window);
TStringList CreazaLista_CuloareSpros(const TFereastraUsa& window);

/// The steel that fits, in two lists whose lines don't pair up. Empty without a shape.
struct TListeOtel {
    TListeOtel();
    TCodDenOtel Texts() const; ///< sorted: the codes between commas, a name on each line

    TStringList Cod;
    TStringList Den;
};
TListeOtel CreazaLista_CodDenOtelToc(const TFereastraUsa& window);
TListeOtel CreazaLista_CodDenOtelCercevea(const TFereastraUsa& window);
TListeOtel CreazaLista_CodDenOtelBandou(const TFereastraUsa& window);

// Glass, and what the last calculation chose to hold it
TStringList CreazaLista_ListaCodTermopan(const TFereastraUsa& window);
TStringList CreazaLista_ListaDenTermopan(const TFereastraUsa& window);
TStringList CreazaLista_CodGarnituraGeamDinConsum(const TFereastraUsa& window);
TStringList CreazaLista_CodBaghetaDinConsum(const TFereastraUsa& window);
TStringList CreazaLista_DenBaghetaDinConsum(const TFereastraUsa& window);
TStringList CreazaLista_CodPrSupBaghetaDinConsum(const TFereastraUsa& window);
TStringList CreazaLista_DenPrSupBaghetaDinConsum(const TFereastraUsa& window);
QString DenTipSG(const TFereastraUsa& window);

// Hardware
TStringList CreazaLista_DenumireManer(const TFereastraUsa& window);
TStringList CreazaLista_ArticoleFeronerieAfisatePeOferta(const TFereastraUsa& window); ///< sorted
QString Fero_Desc(const TFereastraUsa& window, bool traduse); ///< the opening codes of its sashes

/// Door hinges: a line for each article in all three lists.
struct TListeBalamale {
    TListeBalamale();
    void Add(const QString& cod, const QString& den, int cant); ///< to its line, if it has one

    TStringList Cod;
    TStringList Den;
    TStringList Cant;
};
TListeBalamale CreazaLista_CodDenCant_BalamaleUsa(const TFereastraUsa& window);

// Remarks
QString ObsOchiuri(const TFereastraUsa& window, int idProfil); ///< of the openings along a bar
QString ObservatiiCompleteDirect(const TObjComanda& item);     ///< under the codes of the settings
