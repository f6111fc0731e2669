#pragma once

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/settings/settings.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "engine/root/engine.h"
#include "engine/testing/test_engine.h"
#include "foundation/messages/string_tree.h"
#include "platform/testing/print.h"
#include "samples/gallery/gallery.h"

#include <gmock/gmock.h>

/// A whole engine on a sample catalogue of its own, with an empty order in the PVC series.
class TWorkshopTest : public testing::Test, protected TTestEngineGround {
protected:
    void AddRows(const QString& file, const QString& rows) {
        AddCatalogueRows(Engine.DateCache(), file, rows);
        Engine.TabConsDeb().RedeschideToateTabele();
    }
    void ChangeRows(const QString& file, const QString& filter, const QVariantMap& values) {
        ChangeCatalogueRows(Engine.DateCache(), file, filter, values);
        Engine.TabConsDeb().RedeschideToateTabele();
    }
    void ChangeProfile(const QString& code, const QVariantMap& values) {
        ChangeRows("B70Profile.cds", "Cod_Mag = '" + code + "'", values);
    }

    TOVEngine Engine{Translation, {.Cai = Installation.Cai(), .LogShowMessage = true}};
    TSetariOV& Settings = Engine.SetariOV();
    std::unique_ptr<TComandaCFU> Order = NewOrder(Engine);
};

/// The messages of a tree, without the names that they stand under; one on each line.
inline QString MessagesIn(const TStringTreeNode& node) {
    QStringList lines;
    for (int i = 0; i < node.Count(); ++i)
        lines << (node.Child(i)->HasChildren() ? MessagesIn(*node.Child(i))
                                               : node.Child(i)->Text());
    return lines.join('\n');
}
