#include "samples/catalogue/checks/catalogue_checks.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/functions/prices/taxes.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/functions/series.h"
#include "engine/functions/tables.h"
#include "engine/operations/sections/profile_drawings.h"
#include "engine/records/profile.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/data/packets.h"
#include "foundation/text/conversions.h"
#include "foundation/text/texts.h"
#include "platform/base/errors.h"

namespace {

// Where codes are named

struct TReference {
    TTabelBazaDate Table;
    const char* Columns;
    TTabelBazaDate Articles;
    const char* Nested = nullptr; ///< the column of the tables that the columns hold
};

constexpr TReference references[] = {
    {tabProfile, "Armaturi CodVopsire CodLacrimar", tabProfile},
    {tabImbinariColt, "CodProfil1 CodProfil2", tabProfile},
    {tabTipGarnituri, "GarnituraInt GarnituraMij GarnituraExt", tabProfile},
    {tabSipciSiGarnituri,
     "ProfilSuplimentar Bagheta ProfilSuplimentarExt Garnitura GarnituraSipca AdaptorClot CodClot",
     tabProfile},
    {tabCulori, "CodPicuratori", tabProfile},
    {tabCuloriApl, "CodPicuratori", tabProfile},
    {tabCuloriPlc, "CodPicuratori", tabProfile},
    {tabSetariSeriiProfile,
     "CodTocFer CodTocUsa CodTocUsaBalcon CodPragUsa CodPragUsaBalcon CodCerceveaFer "
     "CodCerceveaUsa CodCerceveaUsaBalcon CodBandou CodBandouCcv CodStulp CodImbinare "
     "CodTocFer_Otel CodTocUsa_Otel CodTocUsaBalcon_Otel CodCerceveaFer_Otel CodCerceveaUsa_Otel "
     "CodCerceveaUsaBalcon_Otel CodBandou_Otel CodBandouCcv_Otel CodStulp_Otel",
     tabProfile},
    {tabProfile, "PrindereBandou", tabProfile, "Cod"},
    {tabFeronerie, "Cod_Mag PrelungiriCremon PrelungiriSusCremon", tabArticoleFeronerie},
    {tabFeronerie, "cdsBlocatori", tabArticoleFeronerie, "Cod"},
    {tabTipuriUmplutura,
     "CodUmplutura1 CodUmplutura2 CodUmplutura3 CodUmplutura4 CodUmplutura5 Gaz", tabUmpluturi},
};
constexpr char RowOfSizes[] = "XY"; ///< no article, but the sizes that a set is made for

struct TLinkList {
    TTabelBazaDate Table;
    const char* Columns;
    TTabelBazaDate Articles;
    TTabelBazaDate Labour = tabManopera;
};

constexpr TLinkList linkLists[] = {
    {tabProfile, "Functii", tabProfile},
    {tabImbinariColt, "Functii", tabProfile},
    {tabScurgere, "Functii", tabProfile},
    {tabOptiuniSel, "Functii", tabProfile},
    {tabTipuriUmplutura, "Functii", tabProfile},
    {tabArticoleFeronerie, "Functii", tabArticoleFeronerie},
    {tabMontaj, "FunctiiFereastra FunctiiPanou", tabArticoleMontaj, tabManoperaMontaj},
};

// The rules whose arguments are codes: all that aren't numbers, or only the first.
constexpr char RulesOfArticles[] =
    "BucPerArt BucPerBuc BucPerArtCul BucPerml BucPermlReal BucPerMP BucPerMPFer gPerPer KgPerPer "
    "DibluPerLFer DibluPerLPanou VolumPerPFer VolumPerPPanou Otel Otel2";
constexpr char RulesOfOneArticle[] = "BucPerArtCulFix mlPerml mlPermlCul mlPermlAlb "
                                     "mlPermlPrCompensare mlPerPer mlPermp ProfilExp";
constexpr char RulesOfLabour[] = "MT MM MG MSudura4 MDebTC2_1U MDebBnd1U MFrezareBnd";

bool IsAmong(const char* names, const QString& name) {
    return QString(names).split(' ').contains(name, Qt::CaseInsensitive);
}

/// Codes that functions answer, or columns of colours, aren't known beforehand.
bool IsCode(const QString& text) {
    return !text.isEmpty() && !EsteNumarReal(text) && !text.contains('(') && !text.contains(':');
}

/// "series/V65/Profile.table"
QString TextFileOf(TTabelBazaDate kind, const QString& seriesCode) {
    const QString name = TableFileName(kind).section('.', 0, 0) + ".table";
    return GroupOfTable(kind) == TTableGroup::Series ? "series/" + seriesCode + '/' + name
                                                     : "general/" + name;
}

/// A row of a text file.
struct TPlace {
    QString File;
    int Row;
    QString Name;
};

/// What a profile measures, from its row.
struct TSection {
    explicit TSection(const TCurrentRow& row, TPlace place)
        : Place(std::move(place)), Code(row.Text("Cod_Mag")), Variant(row.Text("Varianta")),
          Type(row.Text("Tip_Profil")), C_Total(row.Real("C_Total")), C_Int(row.Real("C_Int")),
          C_Geam(row.Real("C_Geam")), C_Buza(row.Real("C_Buza")), C_Luft(row.Real("C_Luft")),
          C_Latime(row.Real("C_Latime")) {}

    TPlace Place;
    QString Code, Variant, Type;
    double C_Total, C_Int, C_Geam, C_Buza, C_Luft, C_Latime;
};

/// The lines of a column in the current row, or those of a column in the table that it holds.
QStringList LinesIn(const TDataSet& rows, const QString& column, const char* nested = nullptr) {
    if (!nested)
        return TCurrentRow(rows).Text(column).split("\r\n", Qt::SkipEmptyParts);
    QStringList lines;
    if (const auto table = CDSDinCampBlob(rows.FieldByName(column)))
        for (; !table->Eof(); table->Next())
            lines << TCurrentRow(*table).Text(nested);
    return lines;
}

class TCatalogueChecks {
public:
    explicit TCatalogueChecks(TOVEngineBase& engine)
        : FEngine(engine), FTab(TTabeleBazaDate::All(), engine.DateCache()) {}

    QStringList Run() {
        for (const QString& series : FTab.DenumiriiSeriiProfile()) {
            FTab.SeteazaSerie(series);
            ReadSections();
            for (const TReference& reference : references)
                CheckReference(reference);
            for (const TLinkList& list : linkLists)
                CheckLinkList(list);
            CheckCategories();
            CheckPrices();
            CheckSashes();
            CheckBeads();
            CheckDrawings();
        }
        return FWarnings;
    }

private:
    using TVisit = std::function<void(TDataSet& rows, const TPlace& place)>;

    /// In the order of the file, on a cursor of its own.
    void ForEachRow(TTabelBazaDate kind, const TVisit& visit) {
        TZDClientDataSet* table = FTab.Table(kind);
        if (!table || !table->Active())
            return;
        TClientDataSet rows;
        rows.CloneCursor(*table, true);
        const QString key = rows.FindField("Cod_Mag") ? "Cod_Mag" : rows.Field(0).Name();
        for (int row = 1; !rows.Eof(); rows.Next(), ++row)
            visit(rows, {TextFileOf(kind, FTab.CodSerieProfile()), row,
                         rows.FieldByName(key).AsString()});
    }

    /// Series share the general tables, and complain of them once.
    void Warn(const TPlace& place, const QString& column, const QString& text) {
        const QString warning = QString("%1: row %2 (%3), %4: %5")
                                    .arg(place.File)
                                    .arg(place.Row)
                                    .arg(place.Name, column, text);
        if (!FWarnings.contains(warning))
            FWarnings << warning;
    }

    // Codes

    bool IsKnown(TTabelBazaDate articles, const QString& code) {
        TZDClientDataSet* table = FTab.Table(articles);
        return (table && table->Active() && table->Locate("Cod_Mag", code)) ||
               // Lists of hardware and of glass look on among the profiles.
               (articles == tabArticoleFeronerie && IsKnown(tabProfile, code));
    }

    void CheckCode(const TPlace& place, const QString& column, const QString& code,
                   TTabelBazaDate articles) {
        if (IsCode(code) && !IsKnown(articles, code))
            Warn(place, column,
                 QString("%1 has no %2").arg(TextFileOf(articles, FTab.CodSerieProfile()), code));
    }

    void CheckReference(const TReference& reference) {
        ForEachRow(reference.Table, [&](const TDataSet& rows, const TPlace& place) {
            if (reference.Table == tabSetariSeriiProfile &&
                TCurrentRow(rows).Text("SerieProfile") != FTab.SerieProfile())
                return;
            for (const QString& column : QString(reference.Columns).split(' ')) {
                for (const QString& line : LinesIn(rows, column, reference.Nested)) {
                    const QString code = line.section('>', 0, 0).section(',', 0, 0).trimmed();
                    if (code != RowOfSizes)
                        CheckCode(place, column, code, reference.Articles);
                }
            }
        });
    }

    void CheckLinkList(const TLinkList& list) {
        ForEachRow(list.Table, [&](const TDataSet& rows, const TPlace& place) {
            for (const QString& column : QString(list.Columns).split(' ')) {
                for (const QString& line : LinesIn(rows, column)) {
                    const auto [rule, arguments] =
                        ExtrageNumeSiParametri(line.section('>', 0, 0).trimmed());
                    if (IsAmong(RulesOfOneArticle, rule))
                        CheckCode(place, column, arguments.value(0).section(';', 0, 0).trimmed(),
                                  list.Articles);
                    const bool isOfLabour = IsAmong(RulesOfLabour, rule);
                    if (isOfLabour || IsAmong(RulesOfArticles, rule))
                        for (const QString& argument : arguments)
                            CheckCode(place, column, argument.trimmed(),
                                      isOfLabour ? list.Labour : list.Articles);
                }
            }
        });
    }

    void CheckCategories() {
        for (int number = 0; number < TableKindCount; ++number) {
            const auto kind = TTabelBazaDate(number);
            const TZDClientDataSet* table = FTab.Table(kind);
            if (!table || !table->Active() || !table->FindField("CategorieConsum"))
                continue;
            ForEachRow(kind, [&](const TDataSet& rows, const TPlace& place) {
                const TCurrentRow row(rows);
                const QString category = row.Text("CategorieConsum");
                if (!category.isEmpty() && !FTab.cdsCatAdausuri->Locate("Cod", category))
                    Warn(place, "CategorieConsum",
                         TextFileOf(tabCatAdausuri, {}) + " has no " + category);
            });
        }
    }

    // Prices

    /// In each base colour of its category, with and without a foil on each face.
    void CheckPrices() {
        TDataSet& prices = *FTab.cdsProfilePreturi;
        QString foil;
        ForEachRow(tabCuloriApl, [&](const TDataSet& rows, const TPlace&) {
            const TCurrentRow row(rows);
            if (foil.isEmpty())
                foil = row.Text("Culoare");
        });
        ForEachRow(tabProfile, [&](TDataSet& rows, const TPlace& place) {
            const TCurrentRow row(rows);
            if (RO_ProfilTipX(row.Text("Tip_Profil")))
                return;
            if (!prices.Locate("Cod_Mag", place.Name))
                return Warn(place, "Cod_Mag",
                            TextFileOf(tabProfilePreturi, FTab.CodSerieProfile()) +
                                " has no price for it");
            const QString category = row.Text("CategorieCuloare");
            ForEachRow(tabCulori, [&](const TDataSet& colours, const TPlace&) {
                const TCurrentRow colour(colours);
                if (category.isEmpty() || colour.Text("CategorieCuloare") != category)
                    return;
                for (const int faces : {0, 1, 2, 3})
                    CheckPrice(
                        place, rows,
                        {colour.Text("Culoare"), faces & 1 ? foil : "", faces & 2 ? foil : "", ""});
            });
        });
    }

    void CheckPrice(const TPlace& place, TDataSet& profiles, const TCuloareSimplu& colour) {
        TProfil profile;
        try {
            ExtrageProfilDinTabel(FEngine, profile, {profiles, FTab.cdsCulori, FTab.cdsCuloriApl},
                                  {FTab.SerieProfile(), colour});
        } catch (const Exception& error) { // a colour is missing
            return Warn(place, "CategorieCuloare", error.Message());
        }
        if (PretCuTaxeProfileCuPr(FEngine, *FTab.cdsProfilePreturi, profile, {}).Pret <= 0)
            Warn(place, "CategorieCuloare", "it has no price in " + profile.CuloareCompleta());
    }

    // Sections

    void ReadSections() {
        FSections.clear();
        ForEachRow(tabProfile, [&](const TDataSet& rows, const TPlace& place) {
            const TCurrentRow row(rows);
            FSections.emplace_back(row, place);
        });
    }

    const TSection* SectionOf(const QString& code) const {
        const auto section = std::ranges::find(FSections, code, &TSection::Code);
        return section == FSections.end() ? nullptr : &*section;
    }

    void CheckSashes() {
        constexpr double least = 6, most = 8, room = 3;
        for (const TSection& sash : FSections) {
            if (!RO_ProfilCcv(sash.Type))
                continue;
            for (const TSection& around : FSections) {
                if (around.Type != u"Toc" && around.Type != u"Bandou" && around.Type != u"Stulp")
                    continue;
                const double overlap = sash.C_Buza - around.C_Luft;
                if (overlap < least || overlap > most)
                    Warn(sash.Place, "C_Buza",
                         QString("it laps over %1 by %2 mm, not by %3 to %4")
                             .arg(around.Code)
                             .arg(overlap)
                             .arg(least)
                             .arg(most));
                if (around.C_Int - overlap < room)
                    Warn(around.Place, "C_Int",
                         QString("%1 leaves only %2 mm of it free")
                             .arg(sash.Code)
                             .arg(around.C_Int - overlap));
            }
        }
    }

    void CheckBeads() {
        CheckThicknesses();
        constexpr double packer = 5;
        std::optional<double> depth;
        ForEachRow(tabSipciSiGarnituri, [&](const TDataSet& rows, const TPlace& place) {
            const TCurrentRow row(rows);
            const TSection* bead = SectionOf(row.Text("Bagheta"));
            if (!bead)
                return;
            const TSection* rail = SectionOf(row.Text("ProfilSuplimentar"));
            const double height = bead->C_Total + (rail ? rail->C_Total : 0);
            for (const TSection& holder : FSections) {
                if (RO_ProfilCuSipca(holder.Type) && holder.C_Total - holder.C_Int != height)
                    Warn(place, "Bagheta",
                         QString("it is %1 mm high in the rebate of %2, which has %3")
                             .arg(height)
                             .arg(holder.Code)
                             .arg(holder.C_Total - holder.C_Int));
            }
            const double taken = bead->C_Latime + row.Real("Grosime");
            if (taken != depth.value_or(taken))
                Warn(place, "Bagheta",
                     QString("with its filling it is %1 mm deep, where others are %2")
                         .arg(taken)
                         .arg(*depth));
            depth = depth.value_or(taken);
        });
        for (const TSection& holder : FSections)
            if (RO_ProfilCuSipca(holder.Type) && holder.C_Geam - holder.C_Int != packer)
                Warn(holder.Place, "C_Geam",
                     QString("it leaves packers %1 mm, not %2")
                         .arg(holder.C_Geam - holder.C_Int)
                         .arg(packer));
    }

    void CheckThicknesses() {
        QStringList categories;
        ForEachRow(tabCulori, [&](const TDataSet& rows, const TPlace&) {
            const TCurrentRow colour(rows);
            categories << colour.Text("CategorieCuloare");
        });
        categories.removeDuplicates();
        ForEachRow(tabTipuriUmplutura, [&](const TDataSet& rows, const TPlace& place) {
            const TCurrentRow row(rows);
            for (const QString& category : categories)
                if (!FTab.cdsSipciSiGarnituri->Locate("CategorieCuloareProfil;Grosime",
                                                      {category, row.Text("Grosime")}))
                    Warn(place, "Grosime",
                         QString("%1 has no bead for it in the category %2")
                             .arg(TextFileOf(tabSipciSiGarnituri, FTab.CodSerieProfile()),
                                  category));
        });
    }

    void CheckDrawings() {
        FDrawings.SeteazaSerie(FTab.SerieProfile());
        for (const TSection& section : FSections) {
            if (section.C_Total <= 0)
                continue;
            TOVDXF drawing;
            FDrawings.Add(drawing, section.Code, section.Variant, PlacementOf(section));
            const TRectDXF limits = drawing.GetLimits();
            if (drawing.Count() == 0) {
                Warn(section.Place, "Cod_Mag", "it has no drawing");
                continue;
            }
            if (limits.Left != -section.C_Latime)
                Warn(section.Place, "C_Latime",
                     QString("its drawing is %1 mm deep, not %2")
                         .arg(-limits.Left)
                         .arg(section.C_Latime));
            if (limits.Top != section.C_Total)
                Warn(section.Place, "C_Total",
                     QString("its drawing is %1 mm high, not %2")
                         .arg(limits.Top)
                         .arg(section.C_Total));
        }
    }

    /// Outward sashes and French mullions lie as a section needs them.
    static QStringList PlacementOf(const TSection& section) {
        if (RO_ProfilCcvExterior(section.Type))
            return {Translation(-section.C_Latime, 0)};
        if (RO_ProfilStulp(section.Type))
            return {"D", "X", Translation(0, section.C_Int)};
        return {};
    }

    TOVEngineBase& FEngine;
    TBazaDateCDS FTab;
    TProfileDrawings FDrawings{FEngine};
    std::vector<TSection> FSections; ///< of the series in hand
    QStringList FWarnings;
};

} // namespace

QStringList CatalogueWarnings(TOVEngineBase& engine) {
    return TCatalogueChecks(engine).Run();
}
