#pragma once

#include "engine/core/tables/listing_tables.h"
#include "engine/core/variables.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "engine/reports/listing.h"
#include "engine/root/engine.h"
#include "engine/testing/test_engine.h"
#include "foundation/cache/folder_cache.h"
#include "platform/report/report.h"
#include "platform/report/views/text/flowing_view.h"
#include "samples/gallery/gallery.h"

#include <gmock/gmock.h>

/// A whole engine with its listing, and an empty offer.
class TListingTest : public testing::Test, public TTestEngineGround {
protected:
    TListingTest() {
        Engine.VarOV().AFormatSettings = QLocale::c();
        Engine.VarOV().swListProdDinOrice = true;
    }
    ~TListingTest() override { Listing.GolesteListaComenzi(); }

    std::unique_ptr<TComandaCFU> NewOffer(const QString& name) {
        std::unique_ptr<TComandaCFU> offer = NewOrder(Engine);
        offer->FFisierComanda = name + ".cfu";
        offer->FIDUnicOferta = "20260301" + name;
        offer->FDataTabelOferta = QDate(2026, 3, 1).startOfDay();
        offer->FTipListaLaDeschidere = tlOferte;
        return offer;
    }

    /// The report "Test", with these marks, of one page without margins.
    void AddReport(const QStringList& marks, const QString& page, const QString& script = {}) {
        const QString text = QString(script).replace('<', "&#60;").replace('"', "&#34;");
        Engine.DateCache().SaveFile("FastReport\\Test.fr3", ("<TfrxReport ScriptText.Text=\"" +
                                                             text + "\"><TfrxReportPage>" + page +
                                                             "</TfrxReportPage></TfrxReport>")
                                                                .toUtf8());
        QString row = "Denumire: Test\nDenRaport: Test.fr3\nOrdine: 0\n";
        for (const QString& mark : marks)
            row += mark + ": X\n";
        AddCatalogueRows(Engine.DateCache(), "SetariRapoarte.cds", row);
        Listing.IncarcaSetariRapoarte(true);
    }

    TListingResult Build(const QString& report, const std::vector<TComandaCFU*>& orders) {
        Listing.GolesteListaComenzi();
        for (TComandaCFU* order : orders)
            Listing.ListaComenzi.push_back({.Com = order});
        Listing.CreazaListaComenziSel(true);
        Listing.SelecteazaRaport(report, false, true);
        return Listing.CreazaTabeleRaportSelectat();
    }

    const TPreparedPages& Prepare(const QString& report = "Test") {
        EXPECT_EQ(Build(report, {Order.get()}), TListingResult::Ok) << qPrintable(Messages());
        EXPECT_TRUE(Listing.GenereazaRaportSelectat().Prepared);
        return Listing.frxReport1().Pages();
    }

    QStringList PrintedTexts() const {
        QStringList texts;
        for (const TPreparedPage& page : Listing.frxReport1().Pages()) {
            for (const auto& view : page.Views) {
                if (const auto* text = dynamic_cast<const TFlowingView*>(view.get()))
                    texts << text->ShownText();
            }
        }
        return texts;
    }

    /// For each row the values of those columns, between "|".
    static QStringList Rows(TDataSet& table, const QString& columns) {
        QStringList rows;
        for (table.First(); !table.Eof(); table.Next()) {
            QStringList values;
            for (const QString& column : columns.split(' '))
                values << table.FieldByName(column).AsString();
            rows << values.join('|');
        }
        return rows;
    }

    static double Sum(TDataSet& table, const QString& column) {
        double sum = 0;
        for (table.First(); !table.Eof(); table.Next())
            sum += table.FieldByName(column).AsFloat();
        return sum;
    }

    QString Messages() const { return Engine.Log().join('\n'); }

    TOVEngine Engine{Translation,
                     {.Cai = Installation.Cai(), .LogShowMessage = true, .HostLog = [](auto&) {}}};
    TListare& Listing = Engine.StartListing();
    TCreareTableleListare& Builder = Listing.CreareTab();
    TDateList& Tables = Engine.DateList();
    std::unique_ptr<TComandaCFU> Order = NewOffer("Popescu");
};
