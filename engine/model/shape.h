#pragma once

#include "engine/model/division_line.h"
#include "engine/model/pointers.h"
#include "engine/model/side.h"

/// The tips of the symbols that show how a sash opens.
struct TPuncteOsciloBatant {
    TPointD Oscilant; ///< across from the side that they are drawn from
    TPointD BatantSt; ///< across from the side before it
    TPointD BatantDr; ///< across from the side after it
};

/// The outline of a window, a sash, an opening or a panel: a ring of sides, clockwise on the
/// screen. It owns them, has one at least, and keeps them linked.
class TFormaNereg {
public:
    TFormaNereg(TOVEngineBase& engine, const TSideStart& first, TOchi* parinteOchi = nullptr);
    ~TFormaNereg();
    TFormaNereg(const TFormaNereg&) = delete;
    TFormaNereg& operator=(const TFormaNereg&) = delete;

    TOVEngineBase& FOVEng;
    TOchi* FParinteOchi = nullptr;
    TFereastraUsa* FParinteFereastraUsa = nullptr;

    // Sides with a role, all of this ring
    TLatura* FLaturaSelectata = nullptr;
    TLatura* FLaturaBalamaleCcv = nullptr; ///< of a sash: where its hinges are, and its handle
    TLatura* FLaturaManerCcv = nullptr;
    TLatura* FLaturaBalamaleOchiCuCcv = nullptr; ///< the same in the opening that holds a sash
    TLatura* FLaturaManerOchiCuCcv = nullptr;

    TPuncteOsciloBatant FPuncte;         ///< from the hinge side
    TPuncteOsciloBatant FPuncteImperial; ///< from the handle side

    // How it is divided
    TDimImpartLat FDimImpartLat;
    TDimImpartLat FDimImpartLatGrupa; ///< lines that run through the openings below it
    TTipImpNereg FTipImpNereg = tinNu;
    TLatura* FLaturaImp = nullptr;        ///< the side that the division starts from
    bool FImpartireInainteDeVer6 = false; ///< it was read from a file that old

    void SetParinteOchi(TOchi* opening); ///< and the opening's window

    // The ring
    TPointers<TLatura> Laturi() const { return FLaturi; }
    std::vector<TLatura*> LaturiDeLa(const TLatura& first) const; ///< all, from another start
    TLatura* Latura() const { return FLaturi.front().get(); }     ///< the first
    int NrLaturi() const { return int(FLaturi.size()); }
    int NrLatura(const TLatura* side) const { return IndexOfItem(Laturi(), side); }
    TLatura* LaturaDupaNr(int nr) const; ///< none below 0; round again past the last

    TLatura* AdaugaLatura(const TSideStart& start); ///< after the last
    TLatura* InsereazaLatura(const TLatura& after, const TSideStart& start);
    /// Takes a side out, unless it is the only one; no point moves. The next side takes over its
    /// roles, also that of being the first.
    void StergeLatura(TLatura& side);

    // Finding sides. Any identifier that belongs to a bar finds it: also that of its steel or bead.
    TLatura* LaturaDupaIDProfil(int id) const; ///< the first side is asked last
    bool AreIDUnicProfil(int id) const { return LaturaDupaIDProfil(id) != nullptr; }
    TLatura* LaturaSimilara(const TLatura& ofAnotherShape) const; ///< the nearest by both ends
    /// The side with the same number in this ring; the nearest one if the rings differ in length.
    TLatura* LaturaPereche(const TLatura& ofAnotherShape) const;

    // By position. There is one of each, though they may be the same side.
    TLatura* LaturaSt() const;
    TLatura* LaturaDr() const;
    TLatura* LaturaSus() const;
    TLatura* LaturaJos() const;
    TLatura* LaturaPrag() const;
    TLatura* LaturaDupaPozitie(TPozitieProfilSDSJ position) const; ///< none for ppNu
    TLatura* LaturaDreaptaVerticalaSt() const; ///< none unless it is straight and upright
    TLatura* LaturaDreaptaVerticalaDr() const;
    TLatura* LaturaDreaptaOrizontalaSus() const;
    TLatura* LaturaDreaptaOrizontalaJos() const;
    TPozitieProfilSDSJ PozProfilLaturaSDSJ(const TLatura* side, bool inverseazaStDr = false) const;
    /// The same, but every side gets one.
    TPozitieProfilSDSJ PozObligatorieProfil(const TLatura* side, bool inverseazaStDr = false) const;

    // The corners that lie furthest out, and the sides that start there
    TLatura* LaturaPunctSt() const;
    TLatura* LaturaPunctDr() const;
    TLatura* LaturaPunctSus() const;
    TLatura* LaturaPunctJos() const;
    TPointD PunctSt() const { return LaturaPunctSt()->P1(); }
    TPointD PunctDr() const { return LaturaPunctDr()->P1(); }
    TPointD PunctSus() const { return LaturaPunctSus()->P1(); }
    TPointD PunctJos() const { return LaturaPunctJos()->P1(); }

    // The bounding box, with the arches
    TBounds DeterminaMargini(TTipCotaProfil level = cp0) const;
    TPointD DeterminaDimensiuni(TTipCotaProfil level = cp0) const;
    double Left() const { return DeterminaMargini().XMin; }
    double Right() const { return DeterminaMargini().XMax; }
    double Top() const { return DeterminaMargini().YMin; }
    double Bottom() const { return DeterminaMargini().YMax; }
    double Width() const { return DeterminaDimensiuni().X; }
    double Height() const { return DeterminaDimensiuni().Y; }

    // The selected side
    void SetLaturaSelectata(TLatura* side); ///< only one of this ring
    void SelecteazaLaturaAnterioara() { FLaturaSelectata = FLaturaSelectata->LSt(); }
    void SelecteazaLaturaUrmatoare() { FLaturaSelectata = FLaturaSelectata->LDr(); }
    void SelecteazaLatura(const TPointD& point); ///< whose line passes nearest

    // The corners of all sides at the levels. `ccv` is the shape of the sash in its opening,
    // `ramaParinte` that of the opening which holds its frame.
    void CalculeazaPuncteInterioare(const TFormaNereg* ccv = nullptr,
                                    const TFormaNereg* ramaParinte = nullptr);
    void CalculeazaPuncteInterioareTipCota(TTipCotaProfil level, const TFormaNereg* ccv = nullptr,
                                           const TFormaNereg* ramaParinte = nullptr);
    void CalculeazaPuncteInterioareCcv_DeLaCotaInt(const TFormaNereg& ccv); ///< each FP1Ccv

    // Division lines of another shape, on the sides of this one that have the same numbers. Their
    // computed ends stay behind.
    TImpartLat CopiazaImpartLat(const TImpartLat& source) const;
    void CopiazaDimImpartLatGrupa(const TFormaNereg& source);

private:
    void PassRoles(const TLatura& from, TLatura& to);

    std::vector<std::unique_ptr<TLatura>> FLaturi;
};

/// Straight sides from corner to corner; raises Exception without any.
std::unique_ptr<TFormaNereg> CreareFormaNereg(TOVEngineBase& engine,
                                              const std::vector<TPointD>& corners);
