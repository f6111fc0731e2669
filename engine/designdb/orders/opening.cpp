/*
 * Loads orders from database fields or the shape catalogue and answers with either the order or a
 * reason for the failure. Every route ends in DeschideFisierDinStream, which parses the bytes.
 * Routes by list wrap it in OpenStored, which handles missing files, and those for placed orders
 * add WithItsElements to narrow the order to its row. OpenToEdit surrounds the routes that note
 * the stored state, against which later saves can be compared.
 */
#include "engine/designdb/orders/opening.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/design/orders/element_list.h"
#include "engine/designdb/database.h"
#include "engine/designdb/lists/blobs.h"
#include "engine/designdb/offers/order_data.h"
#include "engine/designdb/offers/saves.h"
#include "engine/designdb/orders/grouping.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/model/model_state.h"
#include "engine/order-file/order_file.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/files/files.h"
#include "foundation/progress/progress.h"
#include "foundation/translation/messages.h"

namespace {

/// What goes wrong becomes the reason.
TComandaDeschisa TryToOpen(const TOVEngineBase& engine,
                           const std::function<TComandaDeschisa()>& open) {
    // Calls nest: DeschideFisierDinStream turns its own errors into text, and the outer call
    // catches those of the queries around it.
    try {
        return open();
    } catch (const Exception& error) {
        // This call has to let a lost connection through, because once it returns the error is no
        // more than text in the answer.
        LogUnlessConnectionLost(engine, error);
        return {nullptr, error.Message()};
    }
}

TComandaDeschisa OpenStored(TOVEngineBase& engine, const TBlob& file, const QString& name,
                            TOpenOptions options) {
    // No value and an empty one are both reported as a missing file, under the name that the
    // caller gives.
    if (!file || file->isEmpty())
        return {nullptr, FormatText(engine.RS().rsFisierulXNuExista, {name})};
    const auto& newProgress = engine.VarDefO().GetProgress;
    // The bar is owned here and the options only borrow it, so it must live until the reading is
    // done. Without a factory the pointer stays null.
    const std::unique_ptr<IGenericProgressBar> progress = newProgress ? newProgress() : nullptr;
    options.Progress = progress.get();
    return DeschideFisierDinStream(engine, *file, options);
}

/// Its file holds the whole offer; its row tells which part of that it is.
TComandaDeschisa WithItsElements(TComandaDeschisa opened, const QString& table) {
    // A failed opening passes through with its reason, and no query is made.
    if (TComandaCFU* order = opened.Comanda.get()) {
        const QVariant elements = order->FOVEng.DateLoc().ucDL.QueryValue(
            "SELECT Elemente FROM " + table + " WHERE CodUnic=:1", {order->FCodUnic});
        // The adjustment looks up panels by position, so it can run only once the file has been
        // read.
        SeteazaElementeleComenzii(*order, AjusteazaElementeLaV12(*order, elements.toString()));
    }
    return opened;
}

/// `open` reads the file, and comes second: who saves it meanwhile is noticed.
TComandaDeschisa OpenToEdit(TOVEngineBase& engine, const TRowKey& row,
                            const std::function<TComandaDeschisa()>& open) {
    // If this were read after the file, a save landing between the two would count as known
    // although the loaded order lacks it.
    const qint64 saves = LungimeSalvari(engine.DateLoc(), row);
    TComandaDeschisa opened = open();
    if (opened.Comanda) {
        // By now `open` has applied the row's elements too, so the remembered state is that of the
        // order and not of the whole offer.
        RememberAsStored(*opened.Comanda);
        opened.Comanda->FKnownRow.LungimeSalvari = saves;
    }
    return opened;
}

} // namespace

TComandaDeschisa DeschideFisierDinListaOferte(TOVEngineBase& engine, const TOfferKey& offer) {
    return TryToOpen(engine, [&] {
        // The table's name gives the year, and the year gives the companion table that holds the
        // file.
        const QDateTime year = DataTabelDinNume(offer.Table);
        return OpenToEdit(engine, {offer.Table, {"IDUnicOferta", offer.IDUnicOferta}}, [&] {
            return OpenStored(engine,
                              SalveazaInStreamCampDinOferte2(engine.DateLoc(),
                                                             NumeTabelOferte2(year),
                                                             offer.IDUnicOferta, "Fisier"),
                              offer.IDUnicOferta, {.DataTabelO = year, .TipLista = tlOferte});
        });
    });
}

// Any day of the year would name the same table; the first one stands for it.
TComandaDeschisa DeschideFisierDinListaOferte(TOVEngineBase& engine, int year,
                                              const QString& idUnicOferta) {
    return DeschideFisierDinListaOferte(
        engine, TOfferKey{NumeTabelOferte(FirstDayOfYear(year)), idUnicOferta});
}

// A list can join several years, so each row tells its own table.
TComandaDeschisa DeschideFisierDinListaOferte(TOVEngineBase& engine, const TDataSet& list) {
    return DeschideFisierDinListaOferte(engine,
                                        TOfferKey{list.FieldByName("SourceTable").AsString(),
                                                  list.FieldByName("IDUnicOferta").AsString()});
}

TComandaDeschisa DeschideFisierComanda(TOVEngineBase& engine, int codUnic) {
    return TryToOpen(engine, [&] {
        return OpenToEdit(engine, {"Comenzi", {"CodUnic", codUnic}}, [&] {
            const TBlob file = SalveazaInStreamCampDinComanda(engine.DateLoc(), codUnic, "Fisier");
            const TOpenOptions options{.CodUnic = codUnic, .TipLista = tlComenzi};
            return WithItsElements(OpenStored(engine, file, QString::number(codUnic), options),
                                   "Comenzi");
        });
    });
}

TComandaDeschisa DeschideFisierComandaEx(TOVEngineBase& engine, const QString& table, int codUnic) {
    return TryToOpen(engine, [&] {
        // Either table of the pair leads to the same year, from which both names are built anew:
        // one for the file, the other for the elements. This route doesn't pass through
        // OpenToEdit, so it sets no length of saves.
        const QDateTime year = DataTabelDinNume(table);
        const TBlob file = SalveazaInStreamCampDinComandaEx2(
            engine.DateLoc(), NumeTabelComenziEx2(year), codUnic, "Fisier");
        const TOpenOptions options{
            .DataTabelComEx = year, .CodUnic = codUnic, .TipLista = tlComenziEx};
        return WithItsElements(OpenStored(engine, file, QString::number(codUnic), options),
                               NumeTabelComenziEx(year));
    });
}

TComandaDeschisa DeschideFisierDinStream(TOVEngineBase& engine, const QByteArray& file,
                                         const TOpenOptions& options) {
    return TryToOpen(engine, [&]() -> TComandaDeschisa {
        auto order = std::make_unique<TComandaCFU>(engine);
        const TOpenResult result = Deschide(*order, file, options);
        // An opened order may still carry a message, so callers have to test the order and not the
        // text. On failure the unfinished order is destroyed, and a general text stands in if the
        // reader gave none.
        if (result)
            return {std::move(order), result.MesajEroare};
        return {nullptr, result.MesajEroare.isEmpty() ? engine.RS().rsFisierulNuPoateFiDeschis
                                                      : result.MesajEroare};
    });
}

TComandaDeschisa DeschideFormePref(TOVEngineBase& engine, const QString& path,
                                   TTipVerificareComanda check, IGenericProgressBar* progress) {
    return TryToOpen(engine, [&] {
        TFolderCache& catalogue = engine.DateCache();
        // With an active archive there is no file on disk to point to, so the bare file name
        // serves; otherwise it is the full path in the data folder.
        const QString name = catalogue.ArhivaOV_Active()
                                 ? ExtrageNumeFisier(path)
                                 : engine.VarOV().Path.sDatePath + "FormePredef/" + path;
        TComandaDeschisa shape =
            DeschideFisierDinStream(engine, catalogue.OpenFile("FormePredef\\" + path),
                                    {.Fisier = name, .TipVerificare = check, .Progress = progress});
        if (shape.Comanda)
            shape.Comanda->FFisierCompletFormaPredef = path;
        return shape;
    });
}
