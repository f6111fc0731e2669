#pragma once

#include "engine/design/items/new_windows.h"
#include "engine/design/items/order_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/model/tests/outlines.h"
#include "engine/testing/model_engine.h"
#include "platform/testing/print.h"

/// An offer in the sample's PVC series, to be filled with fixed windows of TestBar.
class TOrderTest : public testing::Test {
protected:
    TModelEngine Engine;
    TComandaCFU Order{Engine, NewOrder()};

    TFereastraUsa& AddWindow(double width = 1000, double height = 1000, int pieces = 1) {
        return *Order.FereastraUsaDupaPozitie(
            AdaugaFerUsa(Order, NewWindow(width, height, pieces), Outline(width, height), false));
    }

    TFereastraUsa& AddWindow(TPanou& panel, double width = 1000, double height = 1000,
                             int pieces = 1) {
        return *panel.FereastraUsaDupaPozitie(
            AdaugaFerUsa(panel, NewWindow(width, height, pieces), Outline(width, height)));
    }

    TPanou& AddPanel(int windows = 0) {
        TNewPanel description;
        description.SerieProfile = SamplePvcSeries;
        TPanou& panel = *Order.PanouDupaPozitie(AdaugaPanou(Order, description));
        for (int i = 0; i < windows; ++i)
            AddWindow(panel);
        return panel;
    }

    /// 70 thick.
    static TProfilLegatura& AddCoupling(TPanou& panel, TPozitieProfil direction = ppVERTICAL,
                                        double length = 1000) {
        TProfil bar = TestBar();
        bar.C_Int = 70;
        return *AdaugaProfilLegatura(panel, length, direction, bar);
    }

    /// 50 wide.
    static TProfilSupLatura& AddExtension(TObjComanda& item, TPozitieProfilSDSJ side) {
        Recalculeaza(item.PrSup());
        TProfileSupLatura& list = *item.PrSup().ProfilSupDupaPozitie(side);
        auto bar = list.NewBar(TTipProfilSupLatura::Profil);
        bar->FProfil.Cod = "EXT";
        bar->FProfil.C_Total = bar->FProfil.C_Int = 50;
        TProfilSupLatura& added = *list.Add(std::move(bar), true);
        Recalculeaza(item.PrSup());
        return added;
    }

    static TAccesoriu& AddAccessory(TAccesorii& list, const QString& code, int onWindow = 0) {
        TAccesoriu& accessory = list.FAccesorii.emplace_back();
        accessory.Cod = accessory.CodInitial = code;
        accessory.Cantitate = 1;
        accessory.UM = "buc";
        accessory.CoteManual = true;
        accessory.PozitieFerUsa = onWindow;
        return accessory;
    }

    /// As after a calculation and a save.
    void ClearFlags() {
        Order.SetswReConsum(false);
        Order.SetswModificat(false);
    }

    static TNewWindow NewWindow(double width, double height, int pieces = 1) {
        TNewWindow window;
        window.Tip = "Fereastra";
        window.Width = width;
        window.Height = height;
        window.NrBucati = pieces;
        window.SerieProfile = SamplePvcSeries;
        window.SubSerieProfile = "Standard";
        return window;
    }

    std::unique_ptr<TFormaNereg> Outline(double width, double height) {
        return MakeOutline(Engine, RectangleOutline(width, height));
    }

    std::unique_ptr<TFereastraUsa> LooseWindow(double width = 1000, double height = 1000) {
        return BuildWindow(Engine, NewWindow(width, height), Outline(width, height));
    }

    static TNewOrder NewOrder() {
        TNewOrder order;
        order.SerieProfile = SamplePvcSeries;
        order.SubSerieProfile = "Standard";
        return order;
    }
};
