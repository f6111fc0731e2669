#pragma once

#include "engine/designdb/database.h"
#include "engine/root/engine.h"
#include "foundation/translation/translation_engine.h"
#include "samples/gallery/gallery.h"
#include "tracking/schema/tracking_database.h"

/// What a client asks for.
struct TEnquiry {
    QString Client;
    QString Town;
    TOrderDefaults Defaults;
    QList<std::pair<QString, int>> Items; ///< names of the gallery, and how many of each
};
std::vector<TEnquiry> SampleEnquiries(); ///< a dozen

/// An order on the shop floor.
struct TLaunchedOrder {
    QString IDUnicOferta;
    int CodUnicOferta = 0;
    struct TWindow {
        int CodUnicElement;
        QString Name;
        QString Barcode; ///< of one of its pieces
    };
    std::vector<TWindow> Windows = {};
};

/// Plays the design program that feeds a plant, which is none of ours: an engine on the sample
/// catalogue that works in the plant's database.
class TDesignOffice {
public:
    /// Works in the folder "Office" below that one.
    TDesignOffice(const QString& folder, const TConnectionSettings& database);

    /// Designs, prices and saves the offer, passes it into production, and writes its tracking
    /// rows. Its file, drawings, cut list and reports are left in `papers`, if that names a folder.
    TLaunchedOrder Launch(const TEnquiry& enquiry, const QString& papers = {});
    std::vector<TLaunchedOrder> LaunchedBefore(); ///< on this catalogue, oldest first

    /// Makes the folder that of an export service, for that ERP, as an installer would: with a
    /// catalogue and the two model files filled in.
    void SetUpExportService(const QString& url, const QString& apiKey) const;
    /// As a workstation does when it gives a window its code.
    void QueueWindowCode(const TLaunchedOrder& order, int codUnicElement, const QString& code);

private:
    std::unique_ptr<TComandaCFU> SaveOffer(const TEnquiry& enquiry);
    TLaunchedOrder ReadBack(const QString& idUnicOferta, int codUnicOferta);

    const QString FFolder;
    TOVTrsEngineV2 FTranslation;
    TOVEngine FEngine;
    TDateLoc& FDateLoc;
    const TDateOVTarkon& FTracking;
    const int FYear;
};
