// The context that each kind of thing gives its link list.

#include "engine/core/engine_base.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/totals/panel_totals.h"
#include "engine/design/totals/window_counts.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "engine/records/accessory.h"
#include "engine/rules/links/link_rules.h"
#include "engine/rules/links/table_rows.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/translation/messages.h"

#include <QScopeGuard>

namespace {

bool IsBentByLabour(const TProfil& profile) {
    const QString& type = profile.TipProfil;
    return !profile.Cod.isEmpty() &&
           (RO_ProfilToc(type) || RO_ProfilBandou(type) || RO_ProfilCcv(type));
}

bool NamesBendingLabour(const QString& legaturi) {
    return std::ranges::any_of(std::array{u"M83", u"M84", u"M85", u"M86", u"M87", u"M88"},
                               [&](QStringView code) { return legaturi.contains(code); });
}

void UseTables(TLegaturi& links, TZDClientDataSet* articles, TZDClientDataSet* prices,
               TZDClientDataSet* second = nullptr) {
    links.Context.ITable = articles;
    links.Context.ITable2 = second;
    links.TabLeg.cdsPreturi = prices;
}

void PrepareMounting(TLegaturi& links, const TMountingLinks& mounting, const TObjComanda& item) {
    UseTables(links, mounting.Table, mounting.Table);
    TLinkContext& c = links.Context;
    c.IAccesorii = mounting.Accesorii;
    c.IIndexAcc = mounting.IndexAcc;
    c.ILungime = 0;
    c.ICant = c.INrBuc = item.FNrBucati;
    links.FOrigine_cdsArticoleMontaj = true;
}

} // namespace

template <class TPrepare>
bool TLegaturi::RunFor(const QString& legaturi, const TLinkCaller& caller,
                       const TPrepare& prepare) {
    if (legaturi.isEmpty())
        return true;
    const TLinkScope scope(*this);
    Context.IPoz = caller.Poz;
    Context.IProdus = caller.Produs;
    Context.IApelant = caller.Apelant;
    Context.INod = caller.Nod;
    Context.ValuesDue = TScriptValuesDue::Plain;
    prepare(Context);
    return PrelucreazaLegaturi(legaturi, Context.IApelant);
}

bool TLegaturi::PrelucreazaLegaturiProfile(const QString& legaturi, const TLinkCaller& caller,
                                           const TProfileLinks& bar) {
    return RunFor(legaturi, caller, [&](TLinkContext& c) {
        UseTables(*this, bar.Table, bar.TablePreturi);
        TabLeg.cdsCulori = bar.TableCulori;
        c.StandIn(bar.Ochi);
        c.IPanou = c.IFereastra ? c.IFereastra->FParintePanou : bar.Panou;
        c.IIndexBnd = bar.NrTeu;
        c.IPozitie = bar.Pozitie;
        c.IProfil = bar.Profil;
        c.ILatura = bar.Latura;
        c.IImpartLat = bar.ImpartLat;
        c.IPrLeg = bar.PrLegatura;
        c.IPrSupLat = bar.PrSupLat;
        c.ILungime = bar.Lungime;
        c.ILungimeO = bar.LungimeO;
        c.ICant = c.INrBuc = bar.NrBuc;
        c.IAccesorii = bar.Accesorii;
        c.IIndexAcc = bar.IndexAcc;
        c.ICodApelant = bar.CodApelant;
        c.IswAreArmaturiOptionale = bar.swAreArmaturiOptionale;
        const bool isItsOwnList = bar.CodApelant == bar.Profil.Cod; // not a gasket's on it
        if (!c.Scan && isItsOwnList && c.LaturaCurbata() && IsBentByLabour(bar.Profil) &&
            !NamesBendingLabour(legaturi))
            Tell(c.INod, FormatText(FOVEng.RS().rsProfilXCurbatFaraManopera, {c.IApelant}));
    });
}

bool TLegaturi::PrelucreazaLegaturiFeronerie(const QString& legaturi, const TLinkCaller& caller,
                                             const THardwareLinks& hardware) {
    TOchi* opening = hardware.Ochi;
    const TRowKeeper setRow(opening && !legaturi.isEmpty() ? cdsSetFerOchiActiv(*opening)
                                                           : nullptr);
    return RunFor(legaturi, caller, [&](TLinkContext& c) {
        UseTables(*this, hardware.Table, hardware.TablePret, hardware.Table2);
        c.StandIn(opening);
        c.IPanou = c.IFereastra ? c.IFereastra->FParintePanou : nullptr;
        c.IProfil = opening ? opening->ProfilLatura(hardware.PozitiePr) : TProfil();
        c.IPozitie = hardware.PozitiePr;
        c.IAccesorii = hardware.Accesorii;
        c.IIndexAcc = hardware.IndexAcc;
        c.ICant = hardware.Cant;
        c.INrBuc = hardware.NrBuc;
        c.ICodApelant = hardware.CodApelant;
        c.FArticolChematDinFeronerie = true;
        c.ValuesDue = TScriptValuesDue::Hardware;
        c.TellChoice = &hardware.TellChoice;
    });
}

bool TLegaturi::PrelucreazaLegaturiMontajFer(const QString& legaturi, const TLinkCaller& caller,
                                             const TMountingLinks& mounting,
                                             TFereastraUsa& window) {
    if (legaturi.isEmpty())
        return true;
    const auto end = qScopeGuard([this] { FOrigine_cdsArticoleMontaj = false; });
    return RunFor(legaturi, caller, [&](TLinkContext& c) {
        PrepareMounting(*this, mounting, window);
        c.IFereastra = &window;
        c.IPanou = nullptr;
        c.IPerimetru = Perimetru(window);
        c.INrFerestreInPanou = 1;
    });
}

bool TLegaturi::PrelucreazaLegaturiMontajPanou(const QString& legaturi, const TLinkCaller& caller,
                                               const TMountingLinks& mounting, TPanou& panel) {
    if (legaturi.isEmpty())
        return true;
    const auto end = qScopeGuard([this] { FOrigine_cdsArticoleMontaj = false; });
    return RunFor(legaturi, caller, [&](TLinkContext& c) {
        PrepareMounting(*this, mounting, panel);
        c.IFereastra = nullptr;
        c.IPanou = &panel;
        c.IPerimetru = PerimetruPtMontaj(panel);
        c.INrFerestreInPanou = panel.FNrBucati ? NrTotalFerestreUsi(panel) / panel.FNrBucati : 0;
    });
}

bool TLegaturi::PrelucreazaLegaturiGeam(const QString& legaturi, const TLinkCaller& caller,
                                        const TGlassLinks& glass) {
    return RunFor(legaturi, caller, [&](TLinkContext& c) {
        UseTables(*this, glass.Table, glass.TablePret ? glass.TablePret : glass.Table);
        c.StandIn(glass.Ochi);
        const TPointD size = glass.Ochi ? DeterminaDimensiuniCotaGeam(*glass.Ochi) : TPointD();
        c.IWidthGeam = size.X;
        c.IHeightGeam = size.Y;
        c.ICant = glass.Cant;
        c.INrBuc = glass.NrBuc;
        c.ICodApelant = glass.CodApelant;
    });
}

bool TLegaturi::PrelucreazaLegaturiScurgere(const QString& legaturi, const TLinkCaller& caller,
                                            const TLinkTables& tables, TFereastraUsa& window,
                                            double nrBuc) {
    return RunFor(legaturi, caller, [&](TLinkContext& c) {
        UseTables(*this, tables.Table, tables.TablePret);
        c.IFereastra = &window;
        c.ICant = c.INrBuc = nrBuc;
    });
}

bool TLegaturi::PrelucreazaLegaturiSprosuri(const QString& legaturi, const TLinkCaller& caller,
                                            const TGlazingBarLinks& bars) {
    return RunFor(legaturi, caller, [&](TLinkContext& c) {
        UseTables(*this, bars.Table, bars.TablePret ? bars.TablePret : bars.Table);
        TabLeg.cdsCulori = bars.TableCulori;
        c.StandIn(bars.Ochi);
        c.IProfil = bars.Profil;
        c.ILungime = bars.Lungime;
        c.ICant = bars.Cant;
        c.INrBuc = bars.NrBuc;
        c.ICodApelant = bars.CodApelant;
    });
}

bool TLegaturi::PrelucreazaLegaturiImbinari(const QString& legaturi, const TLinkCaller& caller,
                                            const TLinkTables& tables, TLatura& latura2) {
    return RunFor(legaturi, caller, [&](TLinkContext& c) {
        UseTables(*this, tables.Table, tables.TablePret);
        TabLeg.cdsCulori = tables.TableCulori;
        c.IOchi = c.IOchiBaza = latura2.ParinteOchi();
        c.ILatura = &latura2;
        c.IProfil = latura2.FProfil;
        c.IPozitie = latura2.PozObligatorieProfil();
        const TFereastraUsa* window = latura2.ParinteFereastraUsa();
        c.ICant = c.INrBuc = window ? window->NrBucatiTotal() : 0;
    });
}

bool TLegaturi::PrelucreazaLegaturiOptiuniSel(const QString& legaturi, const TLinkCaller& caller,
                                              const TLinkTables& tables, TFereastraUsa& window) {
    return RunFor(legaturi, caller, [&](TLinkContext& c) {
        UseTables(*this, tables.Table, tables.TablePret);
        c.IFereastra = &window;
        c.IPanou = nullptr;
        c.IPerimetru = Perimetru(window);
        c.ICant = c.INrBuc = window.NrBucatiTotal();
    });
}

bool TLegaturi::PrelucreazaLegaturiAccesorii(const QString& legaturi, const TLinkCaller& caller,
                                             const TAccessoryLinks& accessory) {
    if (legaturi.isEmpty())
        return true;
    const auto end = qScopeGuard([this] { swLivrarePeFer.reset(); });
    return RunFor(legaturi, caller, [&](TLinkContext& c) {
        UseTables(*this, accessory.Table, accessory.Table, accessory.Table2);
        TabLeg.cdsCulori = accessory.TableCulori;
        c.IAccesorii = accessory.Accesorii;
        c.IIndexAcc = accessory.IndexAcc;
        c.IPAcc = accessory.PAcc;
        c.ICant = accessory.Cant;
        c.INrBuc = accessory.NrBuc;
        c.ICodApelant = accessory.CodApelant;
        if (c.IPAcc) {
            c.ILungime = c.IPAcc->X;
            swLivrarePeFer = c.IPAcc->LivrarePeFer;
        }
    });
}
