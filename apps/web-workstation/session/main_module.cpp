#include "apps/web-workstation/session/main_module.h"

#include "foundation/log/log.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "platform/base/files.h"

#include <QDir>
#include <QFileInfo>

namespace {

QString LanguageCode(const QString& asciiName) {
    if (asciiName == "Romana")
        return "ro";
    return asciiName == "English" ? "en" : "und";
}

/// Names come from browsers and from a table that people edit.
QString SoundPath(const TDataModuleTarkonClient& data, const QString& fileName) {
    return data.RootPath() + "files/" + QFileInfo(QString(fileName).replace('\\', '/')).fileName();
}

} // namespace

TUniMainModule::TUniMainModule(TWebSession& session, TPicturePool& pictures)
    : Session(session), Pictures(pictures), dmTarkonC({}, {}, TSettingsScope::Machine) {
    TOVLog::SalveazaInLog(dmTarkonC.MesajeCreare().Text());
    dmTarkonC.SetNrPost(1);
    session.TranslateFieldName = [this](const QString& name) {
        return TS().FTrsFN.TranslateFieldName(name);
    };
}

void TUniMainModule::SetLanguage(const QString& asciiName) {
    TOVTrsEngineV2& engine = dmTarkonC.TrsEngV2();
    engine.SetLangASCIIName(asciiName);
    Session.SetLanguage(LanguageCode(engine.LangASCIIName()),
                        [&engine](const QString& text) { return engine.TranslateAnyText(text); });
}

void TUniMainModule::Translate(TWebPage& page) {
    page.TranslatePage(
        [this](const QString& text) { return dmTarkonC.TrsEngV2().TranslateAnyText(text); });
}

void TUniMainModule::SaveSound(const QString& fileName, const QByteArray& content) {
    const QString path = SoundPath(dmTarkonC, fileName);
    QDir().mkpath(QFileInfo(path).path());
    ReplaceFile(path, content);
}

QByteArray TUniMainModule::ReadSound(const QString& fileName) const {
    const QString path = SoundPath(dmTarkonC, fileName);
    return QFileInfo(path).isFile() ? ReadWholeFile(path) : QByteArray();
}
