// How each profile is optimised: by its row in the design database, or for a price by its series.

#include "engine/calc/optimisers/bars/bar_optimiser.h"
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "foundation/data/field_values.h"
#include "foundation/data/marks.h"
#include "platform/data/query.h"

namespace {

/// Calls back with each setting that a profile's row holds.
void ForEachStoredSetting(TSetariProfile& setari, const auto& visit) {
// The column and the field go by one name, so a setting added here is both read and stored,
// provided the table has a column called the same.
#define VISIT(name) visit(#name, setari.name)
    VISIT(NrMinimBare), VISIT(Domeniu2), VISIT(LungMinCapeti), VISIT(OptimizareDubla);
    VISIT(OptimizareSimplaPeUltimaBaraDacaIntra), VISIT(ComandaUtilaje), VISIT(Grupare);
    VISIT(GrupaSertarRest), VISIT(swDenProfilDinStoc), VISIT(IgnoraMsgFolosit), VISIT(CodBacSudura);
    VISIT(LimitaVechimeRest);
#undef VISIT
}

void ReadStoredSettings(const TDataSet& table, TSetariProfile& setari) {
    ForEachStoredSetting(setari, [&]<class T>(const char* column, T& value) {
        const TField& field = table.FieldByName(column);
        // Any text but blanks counts as true; AppendSettings writes these through MarkIf.
        if constexpr (std::is_same_v<T, bool>)
            value = !field.AsString().trimmed().isEmpty();
        else
            value = field.Value().template value<T>();
    });
}

void AppendSettings(TDataSet& table, TListaProfile& profile, const QString& user) {
    const auto set = [&]<class T>(const char* column, const T& value) {
        TField& field = table.FieldByName(column);
        if constexpr (std::is_same_v<T, bool>)
            field.SetValue(MarkIf(value));
        else
            field.SetValue(value);
    };
    // The caller has to cancel the row if Post throws, for it would stay pending in the table.
    table.Append();
    set("Serie", profile.Serie);
    set("Cod", profile.Cod);
    set("Culoare", profile.CuloareCompleta());
    set("CulBaza", profile.Culoare.Baza);
    set("CulAplInt", profile.Culoare.AplInt);
    set("CulAplExt", profile.Culoare.AplExt);
    set("CulAplFlt", profile.Culoare.AplFlt);
    set("Denumire", profile.Denumire);
    set("ModificatDe", user);
    ForEachStoredSetting(profile.Setari, set);
    table.Post();
}

// Starting values only. ReadStoredSettings replaces LungMinCapeti and LimitaVechimeRest;
// IndreaptaRest and IndreaptaSiPierderea aren't among the stored settings and come from the
// machine once a stored row is found.
TSetariProfile UsualSettings() {
    TSetariProfile setari;
    setari.LungMinCapeti = 300;
    setari.IndreaptaRest = setari.IndreaptaSiPierderea = true;
    setari.LimitaVechimeRest = 100;
    return setari;
}

} // namespace

/// An empty colour may be stored as null.
bool TBarlux::LocateSettings(const QString& cod, const QString& culoare) {
    const auto locate = [&](const QVariant& colour) {
        return FuqSetariOptiPr->Locate("Cod;Culoare", {cod, colour},
                                       TLocateOption::CaseInsensitive);
    };
    const auto isThere = [&] {
        // An empty colour is tried as an empty string, then as null. A hit leaves the cursor on
        // the row, where ReadStoredSettings takes its values.
        return locate(culoare.isEmpty() ? "" : culoare) || (culoare.isEmpty() && locate({}));
    };
    if (isThere())
        return true;
    FuqSetariOptiPr->Refresh(); // a colleague may have made them just now
    return isThere();
}

void TBarlux::CitesteSetariProfil(TListaProfile& profil) {
    TSetariProfile& setari = profil.Setari = UsualSettings();
    profil.SetariCNC = FMachine;
    setari.GrosimeDisc = FMachine.Deb_GrosimeDisc;
    setari.GrosimeDiscDubla = FMachine.Deb_GrosimeDiscDubla;
    setari.PierdereLaInceput = FMachine.Deb_PierdereLaInceput;
    setari.PierdereLaSfarsit = FMachine.Deb_PierdereLaSfarsit;
    const auto readStored = [&] {
        if (!LocateSettings(profil.Cod, profil.CuloareCompleta()))
            return false;
        ReadStoredSettings(*FuqSetariOptiPr, setari);
        setari.IndreaptaRest = FMachine.Deb_IndreaptaRest;
        setari.IndreaptaSiPierderea = FMachine.Deb_IndreaptaSiPierderea;
        return true;
    };
    // For a price the method called here assigns Setari anew, so the saw values copied from the
    // machine above are replaced. Otherwise the stored row is used, and when there is none, a new
    // one is made from defaults, handed to OnEditSetariProfilOpti unless the run is
    // toNormalFaraMesaje, and stored.
    if (swOptiPtConsumInGalerix()) {
        CitesteSetariProfilPtConsumInGalerix(profil);
    } else if (!readStored()) {
        setari.NrMinimBare = profil.OptiPtConsum == TTipAjustareConsum::tacOptiPtConsum;
        setari.Domeniu2 = 1000;
        setari.swDenProfilDinStoc = true;
        if (FTipOpti != toNormalFaraMesaje) {
            if (!OnEditSetariProfilOpti)
                throw Exception("TOVEngine.OnEditSetariProfilOpti = nil");
            OnEditSetariProfilOpti(setari, profil, *FuqSetariOptiPr);
        }
        try {
            AppendSettings(*FuqSetariOptiPr, profil, FEngine.VarOV().sUserName);
        } catch (const EDatabaseError& error) {
            // Cancel drops the rejected row, so that the search can move the cursor. On a key
            // violation the colleague's stored settings then replace what the user entered; other
            // errors go on to the caller.
            FuqSetariOptiPr->Cancel();
            // A colleague made them while this user was asked.
            if (error.Kind() != EDatabaseError::TKind::KeyViolation || !readStored())
                throw;
        }
    }
    // Comes after all the sources, so a stored or entered false can't switch it off on a machine
    // that cuts two dimensions at once.
    setari.OptimizareDubla |= FMachine.Deb_LMT2_DouaDimDeTaiereDeodata;
    setari.SetariModificateManual = false;
}

void TBarlux::CitesteSetariProfilPtConsumInGalerix(TListaProfile& profil) const {
    TSetariProfile& setari = profil.Setari = UsualSettings();
    setari.NrMinimBare = true;
    // These hold when the table isn't open or lacks the series. DivideLongPieces then takes 5 * 4
    // = 20 off the longest bar for the saw.
    setari.GrosimeDisc = 5;
    setari.GrosimeDiscDubla = true;
    const TBazaDateCDS tables({tabSetariOptiPtConsum}, FEngine.DateCache());
    TDataSet& saws = *tables.cdsSetariOptiPtConsum;
    if (!saws.Active() || !saws.Locate("Serie", profil.SerieBD))
        return;
    const auto flag = [&](const char* column) {
        return !saws.FieldByName(column).AsString().isEmpty();
    };
    setari.GrosimeDisc = saws.FieldByName("Deb_GrosimeDisc").AsFloat();
    setari.GrosimeDiscDubla = flag("Deb_GrosimeDiscDubla");
    setari.PierdereLaInceput = saws.FieldByName("Deb_PierdereLaInceput").AsInteger();
    setari.PierdereLaSfarsit = saws.FieldByName("Deb_PierdereLaSfarsit").AsInteger();
    const bool isBead = profil.TipProfilSimplu == TTipProfilSimplu::Bagheta ||
                        profil.TipProfilSimplu == TTipProfilSimplu::SupBagheta;
    // Both switches get the same value. With Deb_OptimizareDublaDoarBagheta set only beads keep
    // it, without it all kinds do.
    setari.OptimizareDubla = setari.OptimizareSimplaPeUltimaBaraDacaIntra =
        flag("Deb_OptimizareDubla") &&
        (isBead || !CitesteCampBoolean(saws, "Deb_OptimizareDublaDoarBagheta"));
}

// Needs the settings read first, as Grupare comes from them. A machine without groups takes every
// profile.
bool TBarlux::ProfilInGrupeleMasinii(const TListaProfile& profil) const {
    return swOptiPtConsum() || FMachine.Grupe.isEmpty() ||
           FMachine.Grupe.contains(profil.Setari.Grupare, Qt::CaseInsensitive);
}
