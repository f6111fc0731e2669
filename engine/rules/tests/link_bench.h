/*
 * A test fixture that runs lists of link rules on one bar and shows the result as short text. The
 * constructor adds its articles and prices to the sample catalogue and hands the rules three
 * result tables. A test takes a window from the gallery, makes a bar with Side or Mullion, and
 * passes it with a list to Outcome or Expect. Cuts and Steels ask the rules for lengths and steel
 * codes instead of rows.
 */
#pragma once

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/tables/working_tables.h"
#include "engine/model/frame.h"
#include "engine/model/window.h"
#include "engine/rules/links/bar_places.h"
#include "engine/rules/links/link_rules.h"
#include "engine/rules/links/table_rows.h"
#include "engine/rules/tests/script_engine.h"
#include "engine/testing/sample_installation.h"
#include "foundation/catalogue/price_table.h"
#include "foundation/messages/string_tree.h"
#include "samples/gallery/gallery.h"

#include <gmock/gmock.h>

/// The link rules on the sample catalogue, with empty consumption tables and some plain articles:
///
///     A, B, C   pieces at 2 EUR; A has a loss of 10 %
///     G         by the metre at 1 EUR
///     K         by the metre, white at 3 EUR and coloured at 5
///     S1 to S3  steel by the metre at 1 EUR
class LinkBench : public testing::Test {
protected:
    LinkBench() {
        Engine.AddRows("B70Profile.cds", R"(
CategorieConsum: Parts
| Cod_Mag | Denumire | UM  | Tip_Profil | CategorieCuloare |
| A       | Part A   | buc | Accesoriu  |                  |
| B       | Part B   | buc | Accesoriu  |                  |
| C       | Part C   | buc | Accesoriu  |                  |
| G       | Gasket   | ml  | Accesoriu  |                  |
| K       | Cover    | ml  | Accesoriu  | Alb              |
| K       | Cover    | ml  | Accesoriu  | Color            |
| S1      | Steel 1  | ml  | Otel       |                  |
| S2      | Steel 2  | ml  | Otel       |                  |
| S3      | Steel 3  | ml  | Otel       |                  |)");
        Engine.AddRows("B70ProfilePreturi.cds", R"(
Valuta: EUR
| Cod_Mag | CategoriePretBaza | Pret | ProcentPierdere |
| A       |                   | 2    | 10              |
| B       |                   | 2    |                 |
| C       |                   | 2    |                 |
| G       |                   | 1    |                 |
| K       | Alb               | 3    |                 |
| K       | Color             | 5    |                 |
| S1      |                   | 1    |                 |
| S2      |                   | 1    |                 |
| S3      |                   | 1    |                 |)");
        // The engine has to know the rules before the order is made, and both are members of this
        // fixture.
        Engine.Rules.Set(&Links);
        CreazaTabelConsum(Rows);
        // Rows are read in this order and not as they were added, which keeps the expected texts
        // steady.
        Rows.SetIndexFieldNames("OrdineCat;Cod_Mag");
        CreazaTabelConsumElement(Elements);
        InitTabelPretCuTaxe(Sums);
        // The rules are given pointers to the fixture's tables, so what a list adds can be read
        // straight from Rows.
        Links.cdsCnsPart = &Rows;
        Links.cdsCnsElmPart = &Elements;
        Links.cdsPretPerCatPart = &Sums;
        Order = NewOrder(Engine);
        Tab.SeteazaSerie(SamplePvcSeries);
    }

    TFereastraUsa& Window(const QString& name) { return AddGalleryWindow(*Order, name); }
    // Takes the second frame of the window, so it is meant for windows that have a sash.
    static TOchi& SashOf(const TFereastraUsa& window) { return *window.FRame.at(1)->Ochi(); }

    void Change(const QString& code, const QVariantMap& values) {
        // The condition is on the code alone, so for K it fits both the white row and the coloured
        // one.
        Engine.ChangeRows("B70Profile.cds", "Cod_Mag = '" + code + "'", values);
    }
    void Script(const QString& routines) {
        // The empty main block makes a whole program of the routines, which the lists can then
        // call.
        Engine.WriteFile("ScriptFunctii.txt", routines + "\nbegin end.");
        // A failed ASSERT leaves this helper but not the test that called it.
        ASSERT_EQ(Links.ScriptFunc().Compile().ErrorMsg, "");
    }

    /// Two pieces of a bar without a steel of its own; one that is chosen is 100 mm shorter.
    TProfileLinks BarOf(TOchi& opening, const TProfil& profile, double length) const {
        TProfileLinks bar{.Table = Tab.cdsProfile,
                          .TablePreturi = Tab.cdsProfilePreturi,
                          .TableCulori = Tab.cdsCulori,
                          .Ochi = &opening,
                          .Profil = profile,
                          .Lungime = length,
                          .LungimeO = length - 100,
                          .NrBuc = 2};
        bar.Profil.ReseteazaArmatura();
        return bar;
    }
    TProfileLinks Side(TOchi& opening, TPozitieProfilSDSJ position) const {
        // The result is used without a test for null, so the position must be a side that the
        // opening's form has.
        TLatura* side = opening.FormaNereg()->LaturaDupaPozitie(position);
        TProfileLinks bar = BarOf(opening, side->FProfil, side->Length());
        // The bar points into the opening's form, so the window must outlive it. The same goes for
        // the line of a mullion.
        bar.Latura = side;
        bar.Pozitie = position;
        return bar;
    }
    TProfileLinks Mullion(TOchi& opening, int index = 0) const {
        // A mullion is known by its place in the list of dividing lines, and at checks the index.
        // Its length is measured along the axis.
        TImpartLat& line = opening.FormaNereg()->FDimImpartLat.at(size_t(index));
        TProfileLinks bar = BarOf(opening, line.Profil, line.LungAx());
        bar.ImpartLat = &line;
        bar.NrTeu = index;
        return bar;
    }

    // The messages of a run are hung under Node, which is where Outcome looks for them.
    TLinkCaller Caller() { return {1, "F1", "Bar", &Node}; }
    // Empties the rows but keeps the columns and the index, so the tables can be used again at
    // once.
    void Forget() {
        for (TClientDataSet* table : {&Rows, &Elements, &Sums})
            table->EmptyDataSet();
        Node.Clear();
    }
    /// What a list adds by itself, and its messages.
    QString Outcome(const QString& list, const TProfileLinks& bar) {
        // Without this the rows and messages of an earlier list would be counted in.
        Forget();
        Links.PrelucreazaLegaturiProfile(list, Caller(), bar);
        return Outcome();
    }
    // Reads what is there without running anything, for a test that has called the rules itself.
    // Rows come first and messages after them, so one piece of A with a message "x" reads "A 1;
    // x".
    QString Outcome() {
        QStringList parts = Column({"Cod_Mag", "Cantitate"});
        for (int i = 0; i < Node.Count(); ++i)
            parts.append(Node.Child(i)->Text());
        return parts.join("; ");
    }
    /// A line for each row.
    QStringList Column(const QStringList& names, TDataSet* table = nullptr) {
        // Without a table the rows of Rows are read. The loop moves the table's own cursor and
        // leaves it at the end.
        TDataSet& rows = table ? *table : Rows;
        QStringList lines;
        for (rows.First(); !rows.Eof(); rows.Next()) {
            QStringList values;
            for (const QString& name : names) {
                const TField& field = rows.FieldByName(name);
                // Seven significant digits hide the noise of floating point: 0.1 + 0.2 is written
                // 0.3.
                values.append(field.Kind() == TFieldKind::Float
                                  ? QString::number(field.AsFloat(), 'g', 7)
                                  : field.AsString());
            }
            lines.append(values.join(' '));
        }
        return lines;
    }

    using TOutcomes = std::initializer_list<std::pair<const char*, const char*>>;
    void Expect(const TProfileLinks& bar, TOutcomes outcomes) {
        for (const auto& [list, outcome] : outcomes)
            EXPECT_EQ(Outcome(list, bar), QString(outcome)) << list;
    }

    TArrayOfTProfilLung Cuts(const QString& list, const TProfileLinks& bar) {
        // The rules are given a callback that runs the list. Nothing is emptied here, so what the
        // list adds comes on top of earlier rows.
        return Links.ProfileDinMLPerML(
            [&] { Links.PrelucreazaLegaturiProfile(list, Caller(), bar); }, bar.Profil);
    }
    /// The list stands in the row of the article C.
    TArrayOfTCodOtelDXF Steels(const QString& list, const TProfileLinks& bar,
                               const TSteelScanOptions& options = {}) {
        TZDClientDataSet row;
        // Works on a copy, so the list isn't left behind in the sample catalogue. The cursor stays
        // on C after Post, and that is the row the rules then read.
        row.OpenCopyOf(*Tab.cdsProfile);
        row.Locate("Cod_Mag", "C");
        row.Edit();
        row.FieldByName("Functii").SetValue(list);
        row.Post();
        return Links.CoduriOtelDinProfil(row, bar.TablePreturi, bar.Profil,
                                         PlaceOfSteel(bar, bar.Lungime), options);
    }

    // The engine comes first because Tab, Links and Order are made from it, and it is therefore
    // destroyed last.
    TScriptEngine Engine;
    TBazaDateCDS& Tab = Engine.TabConsDeb();
    TLegaturi Links{Engine};
    TClientDataSet Rows, Elements, Sums;
    TStringTreeNode Node{"messages"};
    std::unique_ptr<TComandaCFU> Order;
};
