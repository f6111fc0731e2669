#pragma once

#include "engine/model/fwd.h"
#include "engine/records/accessory.h"
#include "foundation/data/zd_client_dataset.h"

/// The accessories of a window, a panel or the order itself. An entry's "parent" is the nearest
/// that it belongs to: an opening, a window, a panel, or the order. For an index that has no entry,
/// look-ups answer as for an entry without a window, and edits do nothing.
class TAccesorii {
public:
    explicit TAccesorii(TObjComanda& owner);
    TAccesorii(TComandaCFU& order, TOVEngineBase& engine);
    ~TAccesorii();
    TAccesorii(const TAccesorii&) = delete;
    TAccesorii& operator=(const TAccesorii&) = delete;

    TOVEngineBase& FOVEng;
    TObjComanda* const FParinteObj; ///< none for the order's own list
    TComandaCFU* const FParinteCom; ///< only of the order's own list

    std::vector<TAccesoriu> FAccesorii;
    std::vector<TVariabila> FVariabileAdausuri;
    TZDClientDataSet FcdsPretPerCat;
    int FIndexAccPtDocumenteAccesoriu = 0; ///< the entry whose documents are being made
    bool FswModificat = true;
    bool FswReConsum = true;

    // Entries
    int Count() const { return int(FAccesorii.size()); }
    TAccesoriu* PAccesoriu(int index);
    const TAccesoriu* PAccesoriu(int index) const;
    TAccesoriu* PAccesoriuIDLocal(const QString& idLocal);
    int IndexAccDupaIDLocal(const QString& idLocal) const;
    int IndexAccDupaIDUnicProfilAdausToc(int idUnicProfil) const;

    // Edits
    void MarkChanged(); ///< the list and its owner
    /// Marks nothing: PostAddAll follows a batch. `actualizeazaAcc` takes from the catalogue how
    /// much the accessory shortens the glass.
    void AddSimple(TAccesoriu accessory, bool actualizeazaAcc = false);
    void DeleteSimpleTheLast();
    void Delete(int index);
    void Clear();
    void InlocuiesteAcc(int index, TAccesoriu accessory);
    void SetAccesorii(int index, TAccesoriu accessory); ///< the same, if the user sees a difference
    void SeteazaCodUnicElement(int index, int cod);
    void SeteazaIDUnicProfilAdausToc(int index, int idUnicProfil);
    void ReseteazaCacheScript();

    // Flags. An empty list has none.
    bool swModificat() const { return FswModificat && !FAccesorii.empty(); }
    bool swReConsum() const { return FswReConsum && !FAccesorii.empty(); }
    bool swReConsumNecesarInConsum() const { return swReConsum(); }
    void SetswReConsum(bool value); ///< it stays set while an entry has errors
    bool EroriLaCalculareConsDeb() const;
    bool AreAccesoriiCareNecesitaCalculareConsumPentruVizualizareCorecta() const;

    void SetVariabileAdausuri(std::vector<TVariabila> value);
    double ValVariabilaAdausuri(const QString& denumire) const;

    // What a placed order includes, and what is listed
    bool InclusInComandaV12(int index) const;
    bool ExclusLaListare(int index) const;
    bool IncluseToateInComanda() const;
    bool ExcluseToateLaListare() const;
    void SetInclusInComandaV12(int index, bool value);
    void SetExclusLaListare(int index, bool value);
    void SetIncluseToateInComanda(bool value);
    void SetExcluseToateLaListare(bool value);
    void SetInclusInComandaLaToate(const TAccesorii& source);

    // What an entry belongs to
    TComandaCFU* Comanda() const;
    TFereastraUsa* FereastraDeCareApartine(int index) const;
    TFereastraUsa* FereastraDeCareApartineOricare(int index) const; ///< or the panel's first
    TObjComanda* ObjDeCareApartine(int index) const; ///< its window, its panel, or none: the order
    TOchi* OchiDeCareApartine(int index) const;
    TOchi* Ochi2DeCareApartine(int index) const;
    QString Amplasare(int index) const;
    /// By how much the accessories of an opening shorten its glass at the top.
    double DifC_GeamAccSus(const TOchi& opening) const;

    // Its parent
    TTipParinte TipParinte() const;
    bool ViewFromInside() const;
};

TAccesorii& AccesoriiValide(const TFereastraUsa& window); ///< in a panel, the panel's list
/// Equal windows of a panel have equal identifiers in the list that they share.
bool IsOnAnotherWindow(const TAccesorii& list, int index, const TFereastraUsa& window);
