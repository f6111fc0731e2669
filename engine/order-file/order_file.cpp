/*
 * Turns an order into the bytes of its file and back. Saving first removes consumption and
 * pictures that needn't be kept, then writes XML and packs it. Opening unpacks the bytes, lets the
 * XML or the binary reader fill the order, and then brings windows and panels up to today's model,
 * with a check against the catalogue if the order is opened completely. The flags for consumption
 * and modification are set several times on the way, and the last setting counts.
 */
#include "engine/order-file/order_file.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/design_database.h"
#include "engine/design/accessories/order_accessories.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/layout/frame_additions.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/model/accessories.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/model_state.h"
#include "engine/model/old_additions.h"
#include "engine/operations/rebuild/conversion.h"
#include "engine/order-file/binary/binary_order.h"
#include "engine/order-file/catalogue_check.h"
#include "engine/order-file/internal/container.h"
#include "engine/order-file/internal/reading.h"
#include "engine/order-file/xml/xml_order.h"
#include "foundation/progress/progress.h"
#include "foundation/records/program_version.h"
#include "foundation/translation/messages.h"
#include "platform/base/files.h"

#include <QScopeGuard>
#include <QScopedValueRollback>

namespace {

// The guard acts when it is destroyed, on an exception too. Dropping the result would hide the bar
// at once, hence nodiscard.
[[nodiscard]] auto HideAtEnd(IGenericProgressBar* progress) {
    return qScopeGuard([progress] {
        if (progress)
            progress->HidePB();
    });
}

/// Older programs stored a mitre also where the other side has nothing to meet it.
void AjusteazaProfileAdausTocOV10_0_19(TProfileSup4Laturi& old) {
    const auto square = [](const TProfileSup& a, const TProfileSup& b, TImbProfileSup& joint) {
        const auto isBare = [](const TProfileSup& side) { return side.C_TotalIntSauExt() == 0; };
        const auto isLoaded = [](const TProfileSup& side) { return side.C_TotalIntSauExt() > 0; };
        // Only a joint between a side with a size and a side of size 0 is changed: top 30 and left
        // 0 give ips1Complet, while 30 and 30, or 0 and 0, keep ips12Complet.
        if (joint == ips12Complet && ((isLoaded(a) && isBare(b)) || (isLoaded(b) && isBare(a))))
            joint = ips1Complet;
    };
    square(old.FSus, old.FSt, old.FImbSusSt);
    square(old.FSus, old.FDr, old.FImbSusDr);
    square(old.FJos, old.FSt, old.FImbJosSt);
    square(old.FJos, old.FDr, old.FImbJosDr);
}

/// Answers whether a window came without a shape.
bool ModerniseWindows(const TOrderReading& reading) {
    bool wasRectangular = false;
    for (TFereastraUsa* window : reading.Order.ToateFerestrele()) {
        // The correction works on the old profiles, so it has to come before
        // ConvertesteProfileSupOLD reads them.
        if (reading.IsOlderThan(VersiuneCurenta()))
            AjusteazaProfileAdausTocOV10_0_19(*window->FProfileSupOLD);
        // Has to be asked before SchimbaInFormaNereg gives the window its shape.
        wasRectangular |= !window->FormaNereg();
        SchimbaInFormaNereg(*window);
    }
    for (TFereastraUsa* window : reading.Order.ToateFerestrele())
        ConvertesteProfileSupOLD(*window);
    return wasRectangular;
}

/// The consumption that version 13 stored for these is computed anew.
bool HasProfileByTheMetre(const TComandaCFU& order) {
    return FirstThat(AccessoryLists(order), [](const TAccesorii& list) {
        return std::ranges::any_of(list.FAccesorii, [](const TAccesoriu& accessory) {
            return accessory.Sursa == tsaProfile && accessory.UM == "ml";
        });
    });
}

void CheckAndRefresh(const TOrderReading& reading, TTipVerificareComanda level,
                     TOpenResult& result) {
    TComandaCFU& order = reading.Order;
    // Set before the check, so that whatever the check itself marks isn't overwritten.
    order.SetswReConsum(reading.PositionsChanged);
    if (VerificaComandaOK(order, level, reading.Options.Progress, reading.Options.Sterse)) {
        order.SetswModificat(false);
    } else {
        // A failed check refuses the order only at tvcComplet. At a lighter level it is opened all
        // the same, with the message.
        result.MesajEroare = reading.Engine.RS().rsEroareLaVerificare;
        result.Opened = level != tvcComplet;
    }
    if (order.FTipListaLaDeschidere != tlNu && reading.Engine.DesignDatabase.IsSet())
        result.GasitInListaDeOferte = reading.Engine.DesignDatabase().CitesteDateDinTabele(order);
}

TOpenResult CompleteOrder(const TOrderReading& reading) {
    TComandaCFU& order = reading.Order;
    TOpenResult result;
    result.Opened = true;
    const bool isReadOnly = ModerniseWindows(reading);
    for (TPanou* panel : order.Panouri())
        FitOutline(*panel);
    // Orders that will be read-only, and those for which AscundeFerUsi holds, go through with
    // tvcNu whatever level the options ask for.
    if (reading.Options.TipDeschidere == tdcfuComplet)
        CheckAndRefresh(reading,
                        isReadOnly || order.AscundeFerUsi() ? tvcNu : reading.Options.TipVerificare,
                        result);
    // Comes after CheckAndRefresh, which sets the same flag from PositionsChanged and would undo
    // this.
    if (order.FVer_OrvantaLaUltimaSalvare.Major == 13 && HasProfileByTheMetre(order))
        order.SetswReConsum(true);
    // Comes last and so overrides the recalculation asked for above: consumption of a read-only
    // order is blocked.
    if (isReadOnly) {
        order.SetswReConsum(reading.PositionsChanged);
        order.SetswModificat(false);
        order.FIsReadOnly = true;
        order.FBlocareCalculareConsum = true;
    }
    return result;
}

} // namespace

QByteArray Salveaza(TComandaCFU& order, const TSaveOptions& options) {
    const auto hide = HideAtEnd(options.Progress);
    if (options.Progress) {
        options.Progress->SetTitlePB(order.FOVEng.RS().rsSalveaza);
        options.Progress->SetAndShowPB(0, order.UltimaPozitie() + 2, 1, 0);
    }
    // The positions are collected first and their rows deleted in one go. All three deletions
    // precede SalveazaXML, so the file is written without the removed data.
    std::vector<int> due;
    for (const TObjComanda* item : order.ObiecteInListe())
        if (item->swReConsum())
            due.push_back(item->FPozitie);
    DeleteConsumptionOf(order, due);
    DeleteConsumptionOfDeletedItems(order);
    StergeImaginiTermopaneInexistente(order);

    QByteArray file = PackOrderFile(order.FOVEng, SalveazaXML(order, options));
    if (options.Progress)
        options.Progress->StepItPB();
    return file;
}

void SalveazaCopie(TComandaCFU& order, const QString& fileName, IGenericProgressBar* progress) {
    ReplaceFile(fileName, Salveaza(order, {.SeSalveazaCopie = true, .Progress = progress}));
}

TOpenResult Deschide(TComandaCFU& order, const QByteArray& file, const TOpenOptions& options) {
    order.SetTipListaLaDeschidere(options.TipLista);
    order.FTipDeschidereCFU = options.TipDeschidere;
    order.FCodUnic = options.CodUnic;
    order.FDataTabelOferta = options.DataTabelO;
    order.FDataTabelComenziEx = options.DataTabelComEx;
    // Anything under two bytes isn't even unpacked. Without content the result is not opened and
    // has no message.
    const std::optional<TFisierZip> content =
        file.size() < 2 ? std::nullopt : UnpackOrderFile(order.FOVEng, file);
    if (!content)
        return {};

    // Puts the flag back to its former value on each way out, including exceptions.
    const QScopedValueRollback isOpening(order.FOVEng.VarDefO().swSeDeschideCFU, true);
    const auto hide = HideAtEnd(options.Progress);
    TOrderReading reading(order, options);
    reading.ShowProgress();
    // An entry that isn't named XmlEntryName goes to the binary reader. Only a refusal becomes a
    // message in the result; other exceptions go on to the caller.
    try {
        (content->Name == XmlEntryName ? DeschideXML : DeschideBinar)(reading, content->Content);
        reading.RenameInTables();
    } catch (const EFileRefused& refusal) {
        return {.MesajEroare = refusal.Message()};
    }
    // Reading may have put the file's own number into FCodUnic, so the caller's is set again. With
    // 0 the file's stays.
    if (options.CodUnic > 0)
        order.FCodUnic = options.CodUnic;
    return CompleteOrder(reading);
}
