/*
 * Declares the editor page, which works on a layout of its own in FLayout. Nothing is stored here:
 * the page closes with OK or without it, and the edited text is available from XMLForma. The
 * controls are created by the member initialisers, while the constructor sets them up and fills
 * them.
 */
#pragma once

#include "apps/web-workstation/layout/edited_layout.h"
#include "apps/web-workstation/pages/page_header.h"
#include "apps/web-workstation/session/main_module.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/inputs.h"
#include "platform/web/widgets/views.h"

/// Edits what a workstation's page shows, and where: the panels as a tree, the selected one's
/// properties, and a preview.
class TfrmEditareForma : public TWebPage {
public:
    TfrmEditareForma(TWebSession& session, TUniMainModule& module, const QString& layout);

    QString XMLForma() const { return FLayout.Text(); }

private:
    /// A number and its unit, "%" or "px".
    struct TSizeFields {
        // Null until AddSize fills them in.
        TWebPanel* Panel = nullptr;
        TWebEdit* Number = nullptr;
        TWebComboBox* Unit = nullptr;

        void Show(const QString& size) const;
        QString Size() const;
    };

    void BuildHeader();
    void BuildProperties();
    TSizeFields AddSize(const QString& name, const QString& label);
    void ShowTree(int selected);
    void ShowProperties();
    void ShowPreview();
    // Writes the visible fields into the selected panel.
    void TakeProperties();

    // Kept by reference, so the module must outlive the page.
    TUniMainModule& FModule;
    TFormaEditata FLayout;

    // The order of these members matters: each panel must be declared before those added to it, as
    // FBody before FLeft and FLeft before FTree.
    TWebPanel& FHeader = Add<TPageHeader>("Modificare formă");
    TWebPanel& FBody = Add<TWebPanel>(TWebLayout::Border);
    TWebPanel& FLeft = FBody.Add<TWebPanel>(TWebLayout::Border);
    TWebPanel& FPreview = FBody.Add<TWebPanel>(TWebLayout::Border, "pnlBaza");
    TWebPanel& FTools = FLeft.Add<TWebPanel>(TWebLayout::Row);
    TWebPanel& FProperties = FLeft.Add<TWebPanel>(TWebLayout::Column);
    TWebTree& FTree = FLeft.Add<TWebTree>("UniTreeView1");
    TWebComboBox& FKind = FProperties.Add<TWebComboBox>("cbxPanelType", "Tip cadran");
    TWebComboBox& FRegion = FProperties.Add<TWebComboBox>("cbxRegion", "Poziție");
    TSizeFields FWidth, FHeight;
};
