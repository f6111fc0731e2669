/*
 * Collects the codes, names and quantities of what a window is made of, and the remarks on it.
 * Most functions pick objects first, by walking frames, mullions, openings or the hardware rows of
 * the sashes, and pass them with a field to NamesOf, which keeps each text once in the order met.
 * Steel and hinges fill several lists in a single walk instead, through AddSteelOfBar and
 * TListeBalamale::Add. The order of a walk is therefore the order of the texts, unless a function
 * sorts them at the end.
 */
#include "engine/design/articles/window_articles.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/hardware-sets/hardware_rows.h"
#include "engine/design/openings/bars.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/functions/hardware/hardware_catalogue.h"
#include "engine/functions/hardware/set_rows.h"
#include "engine/functions/series.h"
#include "engine/functions/tables.h"
#include "engine/model/additions.h"
#include "engine/model/glazing_bars.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/profile_types.h"
#include "engine/vocabulary/sides.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/lists.h"
#include "foundation/translation/design_data.h"
#include "foundation/translation/messages.h"

namespace {

using TBars = std::vector<const TProfil*>;
using TTypeTest = bool (*)(const QString& type);

// Lists that are searched for duplicates start here. Those that may repeat, as in Fero_Desc, are
// plain ones.
TStringList NewNameList() {
    return CreeazaListaDinText({});
}

// An empty text is added like any other, so a list can hold one empty entry. A caller that doesn't
// want it has to filter beforehand, as CreazaLista_CodBaghetaDinConsum does.
void AddName(TStringList& list, const QString& text) {
    if (!list.Contains(text))
        list.Add(text);
}

/// The distinct values of a field.
template <class TRange, class TField>
TStringList NamesOf(const TRange& items, TField field) {
    TStringList list = NewNameList();
    // The range must hold pointers that aren't null. std::invoke lets `field` be a data member, a
    // const method or a lambda.
    for (const auto* item : items)
        AddName(list, std::invoke(field, *item));
    return list;
}

TBars BarsOfType(const TBars& bars, TTypeTest isOfType) {
    return AllThat(bars, [&](const TProfil& bar) { return isOfType(bar.TipProfil); });
}

// A shape can have another number of sides than four, so its bars are taken from the opening.
// Without one there are these four, and their order here decides the order of the names in the
// lists.
TBars BarsOfFrame(const TRama& frame) {
    if (frame.FormaNereg())
        return std::as_const(*frame.Ochi()).ProfileLaturi();
    return {&frame.ProfilSus(), &frame.ProfilJos(), &frame.ProfilSt(), &frame.ProfilDr()};
}

// Without FToc there are no bars, so the lists built on this come out empty instead of failing.
TBars OuterBars(const TFereastraUsa& window, TTypeTest isOfType) {
    return window.FToc ? BarsOfType(BarsOfFrame(*window.FToc), isOfType) : TBars();
}

// Repeats are left in: two sashes with the same profile on four sides give eight bars, which
// NamesOf reduces to one text.
TBars SashBars(const TFereastraUsa& window) {
    TBars bars;
    for (const TRama* sash : window.Cercevele())
        std::ranges::copy(BarsOfFrame(*sash), std::back_inserter(bars));
    return bars;
}

TBars MullionBars(const TFereastraUsa& window, TTypeTest isOfType) {
    TBars bars;
    for (const TBandouSort& mullion : window.Bandouri())
        bars.push_back(&mullion.Profil());
    return BarsOfType(bars, isOfType);
}

// FSprosuri is null in an opening without glazing bars. Those are left out here, so callers can
// use each pointer without a test.
std::vector<const TSprosuri*> GlazingBarsOf(const TFereastraUsa& window) {
    std::vector<const TSprosuri*> sets;
    for (const TOchi* opening : window.FOchiuri)
        if (opening->FSprosuri)
            sets.push_back(opening->FSprosuri.get());
    return sets;
}

// `place.Ochi` must be set, because the window, its engine and its series are reached through it.
// Codes and names are checked for duplicates separately: two steels with different codes but the
// same name give two codes and one name.
void AddSteelOfBar(TListeOtel& lists, const TProfil& bar, const TLocProfil& place) {
    const TFereastraUsa& window = *place.Ochi->FParinteFereastraUsa;
    const TArrayOfTCodOtelDXF steels = ArmaturiProfil(bar, place);
    for (const TCodOtelDXF& steel : steels) {
        AddName(lists.Cod, steel.Cod);
        AddName(lists.Den, steel.Denumire);
    }
    // Whether a bar without fitting steel is mentioned depends on the profile series. The text
    // goes into both lists, once, however many such bars there are.
    if (steels.empty() &&
        AdaugaTextFaraArmaturaInListaArmaturi(window.FOVEng, window.FSerieProfile)) {
        AddName(lists.Cod, window.FOVEng.RS().rsFaraOtel);
        AddName(lists.Den, window.FOVEng.RS().rsFaraOtel);
    }
}

// A side hands over itself and its position, and leaves ImpartLat and IndexBnd at their defaults;
// CreazaLista_CodDenOtelBandou does the reverse for mullions.
void AddSteelOfSide(TListeOtel& lists, TLatura& side) {
    AddSteelOfBar(lists, side.FProfil,
                  {.Lung = side.Length(),
                   .Ochi = side.ParinteOchi(),
                   .Pos = side.PozProfilLaturaSDSJ(),
                   .Latura = &side});
}

/// `visit` gets a row, and the name of its article.
template <class TTest, class TVisit>
void ForEachHardwareArticle(const TFereastraUsa& window, TTest test, TVisit visit) {
    for (const TRama* sash : window.Cercevele()) {
        // The hardware set belongs to the opening in which the sash hangs, hence the step to
        // FParinteOchi.
        ForEachHardwareRow(sash->FParinteOchi->FcdsSetFer.get(), [&](const TDataSet& set) {
            // Leaves only this row; the walk goes on with the next one.
            if (!test(set))
                return;
            const TCurrentRow row(set);
            const QString name = row.Text("Denumire");
            // A name in the row itself has precedence. Only a row without one is named by its
            // code.
            visit(row, name.isEmpty() ? DenumireArtFero(window.FOVEng, row.Text("Cod")) : name);
        });
    }
}

template <class TTest>
TStringList NamesOfHardware(const TFereastraUsa& window, TTest test) {
    TStringList list = NewNameList();
    ForEachHardwareArticle(window, test,
                           [&](const TCurrentRow&, const QString& name) { AddName(list, name); });
    return list;
}

QString JoinedByCommas(const TStringList& list) {
    return ListaInTextVirgulaSiElibereaza(list);
}

} // namespace

// Frame and sashes

TStringList CreazaLista_CodToc(const TFereastraUsa& window) {
    return NamesOf(OuterBars(window, RO_ProfilToc), &TProfil::Cod);
}

TStringList CreazaLista_DenumireToc(const TFereastraUsa& window,
                                    std::vector<TSetPozitieProfilSDSJ>* pozitii) {
    TStringList names = NamesOf(OuterBars(window, RO_ProfilToc), &TProfil::Denumire);
    // `pozitii` runs parallel to `names`, with an empty set for each name to be filled below.
    // Without a shape it is emptied, so nothing from an earlier call remains in it.
    if (pozitii)
        pozitii->assign(window.FormaNereg() ? size_t(names.Count()) : 0, {});
    // A name that stands on several sides collects them all in its one set. The type test has to
    // stay the one that chose `names`: a side whose name isn't among them would give the index -1,
    // which the cast turns into a huge one.
    if (pozitii && window.FormaNereg())
        for (const TLatura* side : window.FormaNereg()->Laturi())
            if (RO_ProfilToc(side->FProfil.TipProfil))
                (*pozitii)[size_t(names.IndexOf(side->FProfil.Denumire))].Include(
                    side->PozObligatorieProfil());
    return names;
}

// Expects untranslated names, as CreazaLista_DenumireToc returns them, because the translation is
// looked up by name. A single name stands alone; with two, of which the first is on two sides, its
// line reads side, side, name.
QString DenumiriTocCuPozitii(const TOVEngineBase& engine, const TStringList& names,
                             const std::vector<TSetPozitieProfilSDSJ>& pozitii) {
    QStringList lines;
    for (int i = 0; i < names.Count(); ++i) {
        QString line;
        // The sides come in this order, whatever the order in which they were included. `pozitii`
        // may be empty or shorter than `names`; the names beyond its end get no sides.
        for (const TPozitieProfilSDSJ side : {ppNu, ppSus, ppJos, ppSt, ppDr})
            if (names.Count() > 1 && i < int(pozitii.size()) && pozitii[size_t(i)].Contains(side))
                line += PozitieProfilTradus(engine.RS(), side) + ", ";
        lines.append(line + engine.TradDate().TraduceBazaDeDate(ttTabelProfile, names[i]));
    }
    return lines.join("\r\n");
}

// Searches the same outer bars as CreazaLista_CodToc, with another type test.
TStringList CreazaLista_CodPrag(const TFereastraUsa& window) {
    return NamesOf(OuterBars(window, RO_ProfilPrag), &TProfil::Cod);
}

TStringList CreazaLista_DenumirePrag(const TFereastraUsa& window) {
    return NamesOf(OuterBars(window, RO_ProfilPrag), &TProfil::Denumire);
}

// There is no type test here: each bar of each sash counts.
TStringList CreazaLista_CodCercevea(const TFereastraUsa& window) {
    return NamesOf(SashBars(window), &TProfil::Cod);
}

TStringList CreazaLista_DenumireCercevea(const TFereastraUsa& window) {
    return NamesOf(SashBars(window), &TProfil::Denumire);
}

// Takes one profile from each sash, not one from each side. A sash whose code is empty adds an
// empty text.
TStringList CreazaLista_CodLacrimar(const TFereastraUsa& window) {
    return NamesOf(window.Cercevele(), [](const TRama& sash) { return sash.FProfilLacrimar.Cod; });
}

TStringList CreazaLista_DenumireLacrimar(const TFereastraUsa& window) {
    return NamesOf(window.Cercevele(),
                   [](const TRama& sash) { return sash.FProfilLacrimar.Denumire; });
}

// Of the profiles along the sides, only those for which EstePrAdaus holds are listed.
TStringList CreazaLista_CodPrSup(const TFereastraUsa& window) {
    return NamesOf(AllThat(window.PrSup().ProfileSupLaturi(), &TProfilSupLatura::EstePrAdaus),
                   [](const TProfilSupLatura& bar) { return bar.FProfil.Cod; });
}

const TProfil& ProfilCcv(const TFereastraUsa& window) {
    // FRame holds the outer frame at 0, so the first sash is at 1. Without one the result refers
    // to ProfilGol(), so a caller gets a valid reference in either case.
    const TRama* sash = ItemAt(window.FRame, 1);
    return sash ? sash->ProfilSus() : ProfilGol();
}

// Mullions and glazing bars

TStringList CreazaLista_CodBandou(const TFereastraUsa& window) {
    return NamesOf(MullionBars(window, RO_ProfilT), &TProfil::Cod);
}

TStringList CreazaLista_DenumireBandou(const TFereastraUsa& window) {
    return NamesOf(MullionBars(window, RO_ProfilT), &TProfil::Denumire);
}

TStringList CreazaLista_CodStulp(const TFereastraUsa& window) {
    return NamesOf(MullionBars(window, RO_ProfilStulp), &TProfil::Cod);
}

TStringList CreazaLista_DenumireStulp(const TFereastraUsa& window) {
    return NamesOf(MullionBars(window, RO_ProfilStulp), &TProfil::Denumire);
}

TStringList CreazaLista_CodSpros(const TFereastraUsa& window) {
    return NamesOf(GlazingBarsOf(window), &TSprosuri::FCod);
}

TStringList CreazaLista_DenumireSpros(const TFereastraUsa& window) {
    return NamesOf(GlazingBarsOf(window), &TSprosuri::FDenumire);
}

// A set adds its Culoare even if that is empty, but FCuloareExt only when it is filled in. A set
// with X and Y gives X, Y; a further set with Y alone adds nothing.
TStringList CreazaLista_CuloareSpros(const TFereastraUsa& window) {
    TStringList colours = NewNameList();
    for (const TSprosuri* bars : GlazingBarsOf(window)) {
        AddName(colours, bars->FCuloare.Culoare);
        if (!bars->FCuloareExt.Culoare.isEmpty())
            AddName(colours, bars->FCuloareExt.Culoare);
    }
    return colours;
}

// Steel

TListeOtel::TListeOtel() : Cod(NewNameList()), Den(NewNameList()) {}

TCodDenOtel TListeOtel::Texts() const {
    // A copy is sorted, so the lists themselves keep the order in which texts were met and can
    // still be added to. trimmed() takes off a line break at the end of the names.
    TListeOtel sorted = *this;
    sorted.Cod.Sort();
    sorted.Den.Sort();
    return {JoinedByCommas(sorted.Cod), sorted.Den.Text().trimmed()};
}

// Sides are picked by TipProfilConsDeb, whereas the lists of codes and names test TipProfil, so
// the two can cover different sides.
TListeOtel CreazaLista_CodDenOtelToc(const TFereastraUsa& window) {
    TListeOtel lists;
    if (window.FormaNereg())
        for (TLatura* side : window.FormaNereg()->Laturi())
            if (RO_ProfilToc(side->FProfil.TipProfilConsDeb))
                AddSteelOfSide(lists, *side);
    return lists;
}

// Once the window has a shape, each sash must have one too, since it is used here without a test.
TListeOtel CreazaLista_CodDenOtelCercevea(const TFereastraUsa& window) {
    TListeOtel lists;
    if (window.FormaNereg())
        for (const TRama* sash : window.Cercevele())
            for (TLatura* side : sash->FormaNereg()->Laturi())
                AddSteelOfSide(lists, *side);
    return lists;
}

// Type and profile are read from the dividing line of the shape, not from the mullion's Profil().
// A mullion whose PImpLat() is null is skipped.
TListeOtel CreazaLista_CodDenOtelBandou(const TFereastraUsa& window) {
    TListeOtel lists;
    for (const TBandouSort& mullion : window.Bandouri())
        if (TImpartLat* line = mullion.PImpLat(); line && RO_ProfilT(line->Profil.TipProfil))
            AddSteelOfBar(lists, line->Profil,
                          {.Lung = line->LungAprox(),
                           .Ochi = mullion.Ochi,
                           .ImpartLat = line,
                           .IndexBnd = mullion.IndexBnd});
    return lists;
}

// Glass

TStringList CreazaLista_ListaCodTermopan(const TFereastraUsa& window) {
    return NamesOf(OchiuriCuGeam(window),
                   [](const TOchi& opening) { return opening.FTermopan.Cod; });
}

TStringList CreazaLista_ListaDenTermopan(const TFereastraUsa& window) {
    return NamesOf(OchiuriCuGeam(window), &TOchi::DenTermopan);
}

TStringList CreazaLista_CodGarnituraGeamDinConsum(const TFereastraUsa& window) {
    return NamesOf(OchiuriCuGeam(window), &TOchi::FCodGarnituraGeamDinConsum);
}

// Leaves out empty codes, whereas CreazaLista_DenBaghetaDinConsum keeps an empty name. An entry
// here can't be matched with a name there by its index.
TStringList CreazaLista_CodBaghetaDinConsum(const TFereastraUsa& window) {
    const auto hasBead = [](const TOchi& opening) {
        return !opening.FCodBaghetaDinConsum.isEmpty();
    };
    return NamesOf(AllThat(OchiuriCuGeam(window), hasBead), &TOchi::FCodBaghetaDinConsum);
}

TStringList CreazaLista_DenBaghetaDinConsum(const TFereastraUsa& window) {
    return NamesOf(OchiuriCuGeam(window), &TOchi::FDenBaghetaDinConsum);
}

TStringList CreazaLista_CodPrSupBaghetaDinConsum(const TFereastraUsa& window) {
    return NamesOf(OchiuriCuGeam(window), &TOchi::FCodPrSupBaghetaDinConsum);
}

TStringList CreazaLista_DenPrSupBaghetaDinConsum(const TFereastraUsa& window) {
    return NamesOf(OchiuriCuGeam(window), &TOchi::FDenPrSupBaghetaDinConsum);
}

QString DenTipSG(const TFereastraUsa& window) {
    // The window's own text wins; the default one for the frame only fills in when that is empty.
    return window.FDenTipSG.isEmpty() ? window.FTipSGTocImplicita : window.FDenTipSG;
}

// Hardware

TStringList CreazaLista_DenumireManer(const TFereastraUsa& window) {
    // EsteManer is asked with both values of its flag, so a handle of either sort is listed.
    return NamesOfHardware(
        window, [](const TDataSet& set) { return EsteManer(set, false) || EsteManer(set, true); });
}

TStringList CreazaLista_ArticoleFeronerieAfisatePeOferta(const TFereastraUsa& window) {
    TStringList names = NamesOfHardware(window, [](const TDataSet& set) {
        const TCurrentRow row(set);
        // A marked row with a quantity of 0 stays out.
        return row.IsMarked("AfisatPeOferta") && row.Real("Cantitate") > 0;
    });
    names.Sort();
    return names;
}

// Repeats are kept: two sashes with the same code give it twice. "CF" is compared before the
// translation, so it is left out in both modes.
QString Fero_Desc(const TFereastraUsa& window, bool traduse) {
    TStringList codes;
    for (const TOchi* opening : OchiuriCuCcvSort(window))
        if (const QString code = opening->OpeningType(); code != "CF")
            codes.Add(traduse ? CodDeschidereTradus(window.FOVEng.RS(), code) : code);
    return JoinedByCommas(codes);
}

TListeBalamale::TListeBalamale() : Cod(NewNameList()) {}

// The three lists grow together, so an index found in Cod is valid in Den and Cant; sorting one
// alone would break that. Adding 2 and then 3 under one code leaves one line with "5". The first
// name stays and a later one is ignored.
void TListeBalamale::Add(const QString& cod, const QString& den, int cant) {
    if (const int index = Cod.IndexOf(cod); index >= 0)
        return Cant.Set(index, QString::number(Cant[index].toLongLong() + cant));
    Cod.Add(cod);
    Den.Add(den);
    Cant.Add(QString::number(cant));
}

// Hinges of all sashes are added up by code: 3 on each of two sashes give one line with 6. Rows
// without a quantity above 0 don't count.
TListeBalamale CreazaLista_CodDenCant_BalamaleUsa(const TFereastraUsa& window) {
    const auto isHinge = [](const TDataSet& set) {
        const TCurrentRow row(set);
        return row.Text("TipArticol") == "BalamaUsa" && row.Real("Cantitate") > 0;
    };
    TListeBalamale hinges;
    ForEachHardwareArticle(window, isHinge, [&](const TCurrentRow& row, const QString& name) {
        hinges.Add(row.Text("Cod"), name, ClampedInt(row.Real("Cantitate")));
    });
    return hinges;
}

// Remarks

QString ObsOchiuri(const TFereastraUsa& window, int idProfil) {
    // Gathers the remark of each opening that has a side on the bar with this id, in the order of
    // FOchiuri. Openings without a remark add nothing, not even a comma.
    QStringList remarks;
    for (const TOchi* opening : window.FOchiuri) {
        for (const TProfil* bar : opening->ProfileLaturi()) {
            if (opening->FObsOchi.isEmpty() || !bar->AreIDUnicProfilOricare(idProfil))
                continue;
            remarks.append(opening->FObsOchi);
            // Without a shape the first matching side ends the search, so the remark comes once.
            // With a shape the walk goes on, and two sides on the bar give the remark twice.
            if (!opening->FFormaNereg)
                break;
        }
    }
    return remarks.join(", ");
}

QString ObservatiiCompleteDirect(const TObjComanda& item) {
    const TSetariOV& settings = item.FOVEng.SetariOV();
    return item.ObservatiiComplete({settings.CodObs1Fer, settings.CodObs2Fer, settings.CodObs3Fer,
                                    settings.CodObs4Fer, settings.CodObs5Fer});
}
