/*
 * Gives the order tests an engine with a design database and offers made from gallery items.
 * NewOffer enters the offer's row and client and hands its keys to an order in memory; SavedOffer
 * also saves it, after which tests read its row through Column.
 */
#pragma once

#include "engine/core/settings/settings.h"
#include "engine/designdb/offers/order_data.h"
#include "engine/designdb/orders/opening.h"
#include "engine/designdb/orders/saving.h"
#include "engine/designdb/people/clients.h"
#include "engine/designdb/tests/fixture.h"
#include "engine/model/accessories.h"
#include "engine/root/engine.h"
#include "samples/gallery/gallery.h"

/// A whole engine on the sample catalogue.
struct TWholeEngine : TTestEngineGround, TOVEngine {
    // The ground is the first base, so the translation and the installation exist before the
    // engine is built from them. Messages go to the log, where LastMessage finds them.
    TWholeEngine() : TOVEngine(Translation, {.Cai = Installation.Cai(), .LogShowMessage = true}) {}
};

/// An order that is entered as a new offer of the current user, and not saved yet.
inline std::unique_ptr<TComandaCFU> NewOffer(TDateLoc& db, const QStringList& galleryNames,
                                             const QString& client = "Pop") {
    const TOfertaCreata created =
        CreazaFisierNou(db, {.IDUnicClient = "C1", .Client = ClientNamed(client)});
    InregistreazaClientInBazaDeDate(db, "C1", ClientNamed(client), true);
    auto order = NewOrder(db.FOVEng);
    order->FIDUnicOferta = created.IDUnicOferta;
    order->FIDUnicClient = "C1";
    order->FDataTabelOferta = created.DataTabelOferta;
    order->SetTipListaLaDeschidere(tlOferte);
    // Needs the keys set above, by which the data entered in the tables is found.
    db.CitesteDateDinTabele(*order);
    for (const QString& name : galleryNames)
        AddGalleryItem(*order, name);
    return order;
}

inline void AddAccessoryOfGroup(TAccesorii& list, const QString& group, int pieces = 1) {
    TAccesoriu accessory;
    accessory.Denumire = "Grilă";
    accessory.UM = "buc";
    accessory.Cantitate = pieces;
    accessory.Grupa = group;
    list.AddSimple(accessory);
}

/// That engine with a new design database.
class TWithOrders : public TOnDialect {
protected:
    // The order of these members matters: the database and the settings refer to the engine, so it
    // must be built first and destroyed last.
    TWholeEngine Engine;
    TTestDesignDatabase Db{Engine, GetParam()};
    TSetariOV& Settings = Engine.SetariOV();

    std::unique_ptr<TComandaCFU> SavedOffer(const QStringList& galleryNames) {
        auto order = NewOffer(Db, galleryNames);
        EXPECT_TRUE(SalveazaComanda(*order)) << LastMessage().toStdString();
        return order;
    }
    QString Column(const TComandaCFU& order, const QString& column) {
        return Db.Text("SELECT " + column + " FROM " + OfferKeyOf(order).Table +
                           " WHERE IDUnicOferta=:1",
                       {order.FIDUnicOferta});
    }
    QString OfThisYear(const QString& base) {
        return base + '_' + QString::number(Db.DataDePeServer().date().year());
    }
    // Empty when nothing has been shown yet, as value() allows an index of -1.
    QString LastMessage() const { return Engine.Log().value(Engine.Log().size() - 1); }
};
