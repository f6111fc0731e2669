#pragma once

#include "apps/export-service/documents/erp_documents.h"
#include "apps/export-service/service/export_settings.h"
#include "apps/export-service/service/service_log.h"

#include <span>

class TDateOVTarkon;
class TDbConnection;

/// An order as the ERP gets it.
struct TSalesOrder {
    int CodUnicOferta = 0; ///< what people know it by
    QByteArray Document;
};

/// One walk through the queue of window codes: each order that the ERP doesn't have yet is posted,
/// and then the codes of those that it has. What fails stays in the queue. An order that the ERP
/// refused (500) waits there until an administrator sets it back.
struct TExportCycle {
    TDbConnection& Connection;
    const TDateOVTarkon& Tracking;
    TErpServer Server;
    /// Gets the documents of orders that weren't taken, and marks for those that were until the
    /// database knows it, so that they aren't posted again when it or the service breaks down.
    QString FolderOfOrders;
    /// Raises Exception that tells why the order can't be had.
    std::function<TSalesOrder(int year, const QString& idUnicOferta)> DescribeOrder;
    TSalveazaInLog Log;
    TSalveazaInLog LogNews; ///< for what is said in each cycle until somebody mends it
    /// Once it does, no further post begins. One that is under way is waited for until its status
    /// is there. Asked in any thread.
    std::function<bool()> IsStopping;

    /// Raises only what concerns the database as a whole.
    void ExportaAutomat() const;

private:
    struct TQueueRow;
    struct TCodesOfOrder;
    struct TAnswer;

    std::vector<TQueueRow> ReadQueue() const;
    bool ErpHasOrder(const TQueueRow& row) const;
    int ExportaComanda(const TQueueRow& row) const;
    void StoreState(const QString& idUnicOferta, int state) const;
    QString MarkOf(const QString& idUnicOferta) const;
    void MarkAsTaken(const QString& idUnicOferta) const;
    TCodesOfOrder CodesOf(std::span<const TQueueRow> rows) const;
    bool ExportaTags(std::span<const TCodesOfOrder> orders) const;
    TAnswer ExportaXMLPeServer(const QByteArray& document,
                               const std::function<void()>& onTaken = {}) const;
};
