#pragma once

#include "engine/calc/optimisers/bars/machine.h"
#include "engine/calc/optimisers/search/bar_search.h"
#include "foundation/messages/string_tree.h"
#include "foundation/text/string_list.h"

class TBarStock;
class TOVEngineBase;
class TQuery;

/// Lets a user change the settings that a profile gets when it is optimised for the first time.
using TOnEditSetariProfilOpti = std::function<void(
    TSetariProfile& setari, const TListaProfile& profil, TDataSet& setariBarlux)>;

/// Lays the pieces of the engine's cut list on the bars and offcuts of the design database's stock,
/// profile by profile. It serves one job: set what differs, Initializeaza, optimise, and read
/// ListaProfile. The stock itself is left as it is, but for lengths of bars that it lacked.
class TBarlux : public TBarSearchHost {
public:
    /// For the machine that the engine's sDenSetariCNC names, or for a usual saw.
    TBarlux(TOVEngineBase& engine, TTipOptimizare tipOpti);
    ~TBarlux();

    // To be set before Initializeaza
    qint64 TimpMaxPerProfilDeOpti = 83;
    bool FaraResturi = false;
    bool OSinguraLungBara = false;
    bool BareCuResturiLaFinal = false;
    /// Pieces that the machine can't cut get their room on its bars all the same; with the second
    /// switch they are taken off the plan afterwards.
    bool swOptiSiProfileExOptiChiarFaraOptiPtCosum = false;
    bool swStergeProfileExDebInOpti = false;
    int NrFisierCNC = 0;
    TSearchClock Clock; ///< counts work for a consumption, and is real otherwise
    /// The pieces are those that a saved plan left out, not those of the cut list.
    void SetStrmProfileExOpti(const QByteArray& savedPlan);
    bool OptiPrExOpti() const { return FListaProfileExOpti.has_value(); }

    TOnEditSetariProfilOpti OnEditSetariProfilOpti; ///< needed unless it is silent, or for stock 99
    std::function<void(int profile)> OnStartOptiNextPr;
    std::function<void(int profile)> OnAfiseazaNrBareRamaseInStoc;
    std::function<void()> OnEndOptiPrSel;

    // The work
    void Initializeaza();
    void Optimizeaza(); ///< the profiles that have no plan yet
    void OptimizeazaProfilSelectat(int iPr);
    void OptimizeazaPentruConsum(); ///< also the pieces that the machine couldn't cut
    void RefaceNrBareRamaseInStoc();

    // The result
    TArrayOfTListaProfile ListaProfile;
    TStringList ListaPrInexInStoc;   ///< profiles without stock, which have no entry
    TStringList ListaPrInexInSetari; ///< nor have those whose settings the user may not make
    TStringList MotiveExOpti;        ///< why each piece of the last profile was left out
    TStringTree TreeMesaje;          ///< the pieces that found no bar
    bool OptiAreProfileExcluse() const { return ListaAreProfileExcluse(ListaProfile); }
    bool AreProfileExDebInOpti() const;
    /// Empties the tables of plans and their labels, and begins the labels with so many empty ones.
    void SalveazaInTableBarluxTotul(int nrEticGoale);

    // Tell other stations that this job's stock is in use, every few seconds, and that it no longer
    // is. Nobody shares a SQLite database, so nothing is written there.
    void RefreshOptiTimeSiFolosireaOptimizarii();
    void ResetOptiTimeSiFolosireaOptimizarii();

    TTipOptimizare TipOpti() const { return FTipOpti; }
    bool swOptiPtConsum() const { return FTipOpti == toOptiPtConsum || swOptiPtConsumInGalerix(); }
    /// The stock is number 99, which always holds just the catalogue's lengths.
    bool swOptiPtConsumInGalerix() const { return FTipOpti == toOptiPtConsumInGalerix; }
    const TCuttingMachine& Machine() const { return FMachine; }
    bool GestiuneManualaResturi() const;
    TQuery& uqSetariOptiPr() const { return *FuqSetariOptiPr; }
    TQuery* uqSetariCNC() const { return FuqSetariCNC.get(); } ///< null for the usual saw

private:
    struct TCandidate;

    // profile_list.cpp
    void ExcludeOtelDupaTipProfil();
    void CreazaListaProfile();
    void AddProfile(const TCandidate& candidate);
    bool ProfilInLista(const QString& cod, const QString& culoare, const QString& sufixCod) const;
    void PastreazaDoarRandurileOptimizate();
    void RenumeroteazaSertare();

    // profile_settings.cpp
    bool LocateSettings(const QString& cod, const QString& culoare);
    void CitesteSetariProfil(TListaProfile& profil);
    void CitesteSetariProfilPtConsumInGalerix(TListaProfile& profil) const;
    bool ProfilInGrupeleMasinii(const TListaProfile& profil) const;

    // pieces.cpp
    TBarJob PregatesteDeOptiInit(int iPr);
    std::vector<TDeOptimizat> IncarcaDeOptiDinDimDeb(int iPr);
    void PairDimensions(int iPr, TBarJob& job);
    void MarcheazaExDebInOptiLaRestInDoua(int iPr);
    void AdaugaDeOptimizatInProfileExOpti(int iPr, const TDeOptimizat& piece,
                                          const QString& reason);
    void ListExcluded(int iPr, const TDeOptimizat& piece, int count, const QString& reason);

    void Search(int iPr);
    void ReportPiecesLeft(int iPr, const std::vector<TDeOptimizat>& pieces, bool hasStock);
    TDataSet& CutList() const;

    TOVEngineBase& FEngine;
    TTipOptimizare FTipOpti;
    std::unique_ptr<TQuery> FuqSetariCNC;
    TCuttingMachine FMachine;
    std::unique_ptr<TBarStock> FStock;
    std::unique_ptr<TQuery> FuqSetariOptiPr;
    std::optional<TArrayOfTListaProfile> FListaProfileExOpti;
};
