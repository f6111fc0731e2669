#pragma once

#include "engine/core/variables.h"
#include "engine/model/order.h"
#include "engine/order-file/order_file.h"
#include "engine/testing/model_engine.h"
#include "foundation/files/zip.h"
#include "platform/testing/print.h"

#include <gmock/gmock.h>

class OrderFileTest : public testing::Test {
protected:
    /// Into a new `order`.
    TOpenResult Open(const QByteArray& file, const TOpenOptions& options = {}) {
        order = std::make_unique<TComandaCFU>(engine);
        return Deschide(*order, file, options);
    }
    TOpenResult OpenXml(const QString& xml, const TOpenOptions& options = {}) {
        return Open(ArhiveazaStreamZip(xml.toUtf8(), "XML"), options);
    }
    TFereastraUsa& Window(int position) { return *order->FereastraUsaDupaPozitie(position); }

    /// The leaves of the engine's tree of messages.
    QStringList Messages() const { return LeavesOf(engine.VarOV().Mesaje.Base()); }

    /// Every attribute of a document, by its path: "/FFerestreUsi/FFerestreUsi_0@FTip".
    static QMap<QString, QString> AttributesOf(const QByteArray& xml);
    static QMap<QString, QString> AttributesOfFile(const QByteArray& file) {
        return AttributesOf(DezarhiveazaStreamZip(file));
    }

    TModelEngine engine;
    std::unique_ptr<TComandaCFU> order;

private:
    static QStringList LeavesOf(const TStringTreeNode& node) {
        QStringList leaves;
        for (int i = 0; i < node.Count(); ++i)
            leaves += node.Child(i)->HasChildren() ? LeavesOf(*node.Child(i))
                                                   : QStringList{node.Child(i)->Text()};
        return leaves;
    }
};

/// The text with one place changed, which must be there.
QString Changed(QString text, const QString& from, const QString& to);

/// An order as the design program writes it, with every name that the layout has.
QString HandWrittenOrder();

/// The packet of a table with these columns and rows.
QByteArray TablePacket(const QString& columns, const QList<QVariantList>& rows);

/// The tables of a binary order, as packets; an empty one is none.
struct TBinaryTables {
    QByteArray Miscellany;
    QByteArray HardwareSet = {}; ///< of its sash
    QByteArray Consumption = {};
    QByteArray GlassPictures = {};
};
TBinaryTables FilledTables(); ///< a few rows in each, in columns of their time

/// The same kind of order in the binary layout of the version with this tag.
QByteArray BinaryOrder(const QByteArray& tag, bool isShaped = false,
                       const TBinaryTables& tables = {});
extern const QByteArrayList BinaryTags;
