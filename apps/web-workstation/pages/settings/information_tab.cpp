/*
 * Shows the page's size, the browser's pixel ratio and the program's version in read-only fields.
 * Open sets the version once, with the time at which the executable was last modified; ShowWindow
 * rewrites the rest.
 */
#include "apps/web-workstation/pages/settings/information_tab.h"

#include "foundation/translation/messages.h"

#include <QCoreApplication>
#include <QFileInfo>

TInformationTab::TInformationTab(TUniMainModule& module)
    : TSettingsTab(module, "Informații", TWebLayout::Column, "tabInformatii") {
    for (TWebEdit* edit : {&FWidth, &FHeight, &FRatio, &FVersion})
        edit->SetReadOnly(true);
}

void TInformationTab::Open() {
    const QFileInfo program(QCoreApplication::applicationFilePath());
    FVersion.SetValue(FModule.TS().rsVersiune + ' ' +
                      program.lastModified().toString("dd.MM.yyyy HH:mm:ss"));
    // Width, height and ratio are filled only by this handler.
    Page()->OnResize = [this] { ShowWindow(); };
}

void TInformationTab::ShowWindow() {
    FWidth.SetValue(QString::number(Page()->ShownWidth()));
    FHeight.SetValue(QString::number(Page()->ShownHeight()));
    FRatio.SetValue(QString::number(Session().PixelRatio()));
}
