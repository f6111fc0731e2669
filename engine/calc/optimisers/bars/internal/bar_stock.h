#pragma once

#include "engine/calc/optimisers/search/bar_search.h"

class TDateLoc;
class TOVEngineBase;
class TQuery;

/// One of the design database's stocks of bars and offcuts.
class TBarStock {
public:
    /// This one serves prices, and holds nothing that a plant has counted.
    static constexpr int ForPrices = 99;

    TBarStock(TOVEngineBase& engine, int number);

    struct TOfProfile {
        std::vector<TNrBuc> Rows; ///< offcuts first, both kinds by ascending length
        QString SerieProfile;     ///< as its first row of whole bars says
        QString Denumire;
    };
    TOfProfile Read(const TListaProfile& profile) const;
    /// After adding the catalogue's lengths that it lacks, if the user may or needn't be asked.
    TOfProfile ReadWithLengths(const TListaProfile& profile, const std::vector<int>& lengths,
                               bool withoutRights);
    bool MayMakeSettings() const;

    /// Stamps the profiles' rows with the server's time, or takes the stamp away.
    void MarkInUse(const TArrayOfTListaProfile& profiles, bool isInUse);

private:
    bool MustBeMadeAnew(const TOfProfile& stock, const std::vector<int>& lengths) const;
    bool HasAll(const TOfProfile& stock, const std::vector<int>& lengths) const;
    /// Answers what it holds then.
    TOfProfile AddLengths(const TListaProfile& profile, const std::vector<int>& lengths);

    TOVEngineBase& FEngine;
    TDateLoc& FDateLoc;
    int FNumber;
    QString FTable;
};

/// The row of the machine that the engine's variables name; null when there is none.
std::unique_ptr<TQuery> OpenMachineSettings(TOVEngineBase& engine);
/// The settings of all profiles, to be read and added to.
std::unique_ptr<TQuery> OpenProfileSettings(TOVEngineBase& engine, int number);
