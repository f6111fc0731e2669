/*
 * Declares the station page as a tree of controls around a plant that it doesn't own. The members
 * are added in order of declaration, from the body to its panels to what these hold; private
 * methods fill them, and Leave ends the page's hold on the dataset.
 */
#pragma once

#include "platform/web/example/sample_plant.h"
#include "platform/web/web_session.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/grid.h"
#include "platform/web/widgets/reader.h"
#include "platform/web/widgets/views.h"

/// Where windows are scanned, all day long.
class TStationPage : public TWebPage {
public:
    TStationPage(TWebSession& session, TSamplePlant& plant);

    void Leave() override;

private:
    void BuildGrid();
    void BuildStrip();
    void Read(const QString& code);
    void ShowWindow();
    void ShowDrawings();
    void MarkAll();
    void Export();

    // Must outlive the page; the callbacks reach it too, through the page they capture.
    TSamplePlant& FPlant;
    TWebMenu& FMenu = Add<TWebMenu>("mnuDiverse");
    TWebPanel& FBody = Add<TWebPanel>(TWebLayout::Border);
    TWebPanel& FStrip = FBody.Add<TWebPanel>(TWebLayout::Row);
    TWebPanel& FMessagePanel = FBody.Add<TWebPanel>(TWebLayout::Column);
    TWebLabel& FMessage = FMessagePanel.Add<TWebLabel>("Scanați o fereastră", "pnlMesajMare");
    TWebTabs& FPictures = FBody.Add<TWebTabs>("tabImagini");
    TWebPanel& FWindowTab = FPictures.Add<TWebPanel>(TWebLayout::Border);
    TWebImage& FImage = FWindowTab.Add<TWebImage>("UniImage1");
    TWebPanel& FDrawingsTab = FPictures.Add<TWebPanel>(TWebLayout::Border);
    TWebPictures& FDrawings = FDrawingsTab.Add<TWebPictures>("dbgDesenFer");
    TWebPanel& FDocumentTab = FPictures.Add<TWebPanel>(TWebLayout::Border);
    TWebDocument& FDocument = FDocumentTab.Add<TWebDocument>("uURLfOptiPDF");
    TWebGrid& FGrid = FBody.Add<TWebGrid>("dbgTabel");
    TWebReader& FReader = FStrip.Add<TWebReader>("edtInput", "Cod bare");
    // Record number of the window drawn last; -1 matches no record, so the first call draws.
    int FShown = -1;
};
