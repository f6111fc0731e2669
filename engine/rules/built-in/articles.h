#pragma once

#include "engine/functions/prices/taxes.h"
#include "engine/rules/built-in/rule.h"

// What the rules have in common: an article is found, priced and added, and then its own list runs.

/// All that is needed of an article's rows is read at once, since lists move the cursors.
struct TRuleArticle : TArticolConsum {
    QString Legaturi; ///< its own list

    double WithLoss(double net) const { return net * (1 + Pierdere / 100); }
    void NameColour(const QString& colour); ///< behind its name, if there is one
};

// Go to a row of the context's table, or report under the label (by default the call's own) that
// there is none.
bool LocateArticle(const TRuleCall& call, const QString& code, const QString& label = {});
bool LocateArticleIn(const TRuleCall& call, const QString& code, const QString& colourCategory,
                     const QString& label = {});

/// Of the table's current row, without a price.
TRuleArticle UnpricedArticle(const TRuleCall& call, TZDClientDataSet& table, const QString& code);
/// Gives it a price and the loss that goes with it. A price that is missing has no row.
void SetPrice(TRuleArticle& article, const TPretInValuta& price, TZDClientDataSet* prices);
void FindPrice(const TRuleCall& call, TRuleArticle& article, TZDClientDataSet* prices,
               const TCheiePretProfil& key);
TCheiePretProfil PriceKeyOf(const TProfil& profile);
TRuleArticle PricedArticle(const TRuleCall& call, TZDClientDataSet& table, TZDClientDataSet* prices,
                           const TCheiePretProfil& key);
TRuleArticle CurrentArticle(const TRuleCall& call, const TCheiePretProfil& key); ///< of ITable
std::optional<TRuleArticle> FindArticle(const TRuleCall& call, const QString& code);

/// Adds so much of it; its list runs for that quantity and those pieces, under its code unless
/// another label is given.
void AddWithItsList(const TRuleCall& call, TRuleArticle article, double quantity, double pieces,
                    const QString& label = {});

/// As what the list of an added bar runs. The rest is the context's.
struct TAddedBar {
    double Lungime = 0;
    double NrBuc = 0;
    QString Label = {};              ///< if not its code
    const TProfil* Profil = nullptr; ///< if not the context's
};
void RunListOfBar(const TRuleCall& call, const TRuleArticle& article, const TAddedBar& bar);
void RunListOfGlass(const TRuleCall& call, const TRuleArticle& article, double quantity,
                    double pieces);
/// Adds its length, with the loss, for each unit of the caller, and runs its list. Answers the
/// quantity that was booked.
double AddBar(const TRuleCall& call, TRuleArticle article, const TAddedBar& bar);

/// The paint that an article's row asks for, read before the article is added.
class TPainting {
public:
    explicit TPainting(const TRuleArticle& painted);

    bool Translates = false; ///< each part of its name
    QString Owner;           ///< begins the message of a missing paint
    QString ColourName;
    void Add(const TRuleCall& call, double paintedQuantity, double pieces) const;

private:
    TZDClientDataSet* FTable;
    QString FCode, FCuloare, FCodCuloare;
    double FPerimeter, FFactor;
};

/// The length of the glass's edge. With `inWholeMillimetres` each side is rounded.
double GlassPerimeter(const TOchi& opening, bool inWholeMillimetres);
/// Whether a text such as "SusJos" names the side, in any letter case.
bool NamesSide(const QString& sides, TPozitieProfilSDSJ side);
