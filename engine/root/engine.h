#pragma once

#include "engine/core/engine_base.h"

class TConsumHelper;
class TFunctiiDateProd;
class TListare;
class TOperations;
class TProprietati;
struct TOptiuniConectare;
struct TRezultatConectare;

/// A whole design engine for one catalogue:
///
///     TOVTrsEngineV2 translation;
///     TOVEngine engine(translation, {.Cai = DeterminaCaiOV("Date Firma", root)});
///
/// It starts without a catalogue too: ask BazaDateDisponibila. It outlives the orders that are made
/// with it.
class TOVEngine : public TOVEngineBase {
public:
    /// Raises EVerOVMinException for a catalogue that needs a newer program, and another Exception,
    /// which names the file, for one that lacks a table or column.
    TOVEngine(TOVTrsEngineV2& translation, const TEngineOptions& options);
    ~TOVEngine() override;

    TFunctiiDateProd& FunctiiDateP() const { return *FFunctiiDateP; }
    TConsumHelper& ConsumHelper() const { return *FConsumHelper; }
    /// The listing, for a host that makes documents. Until the first call the engine has none.
    TListare& StartListing();
    TProprietati& Proprietati() const { return *FProprietati; } ///< for a host that edits designs

    /// Gives it its DateLoc, or connects that anew: see TDateLoc::Conecteaza. Until then it has no
    /// design database.
    TRezultatConectare ConnectDesignDatabase(const TOptiuniConectare& options);
    /// Gives it its DateOVTarkon, beside the design database, or connects that anew: see
    /// TDateOVTarkon::Conectare_OVTarkon. When that is too old, the program has to close.
    TDateOVTarkon& ConnectTrackingDatabase();

private:
    // The services, in the order in which they are made. Each may use those before it.
    std::unique_ptr<TFunctiiDateProd> FFunctiiDateP;
    std::unique_ptr<TDateLoc> FDateLoc;
    std::unique_ptr<TDateOVTarkon> FDateOVTarkon;
    std::unique_ptr<TVariabile_DefOchiuri> FVarDefO;
    std::unique_ptr<TOperations> FOperations;
    std::unique_ptr<TProprietati> FProprietati;
    std::unique_ptr<TFunctions> FScriptFunctions;
    std::unique_ptr<TScriptAccesorii> FScriptAcc;
    std::unique_ptr<TScriptTermopan> FScriptTerm;
    std::unique_ptr<TScriptDebitare> FScriptDeb;
    std::unique_ptr<TLegaturi> FLegaturi;
    std::unique_ptr<TConsumHelper> FConsumHelper;
    std::unique_ptr<TListare> FListare;
};
