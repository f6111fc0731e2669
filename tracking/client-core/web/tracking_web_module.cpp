#include "tracking/client-core/web/tracking_web_module.h"

#include "foundation/log/log.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"

namespace {

QString LanguageCode(const QString& asciiName) {
    if (asciiName == "Romana")
        return "ro";
    return asciiName == "English" ? "en" : "und";
}

} // namespace

TTrackingWebModule::TTrackingWebModule(TWebSession& session)
    : Session(session), dmTarkonC({}, {}, TSettingsScope::Machine) {
    TOVLog::SalveazaInLog(dmTarkonC.MesajeCreare().Text());
    dmTarkonC.SetNrPost(1);
    session.TranslateFieldName = [this](const QString& name) {
        return TS().FTrsFN.TranslateFieldName(name);
    };
}

void TTrackingWebModule::SetLanguage(const QString& asciiName) {
    TOVTrsEngineV2& engine = dmTarkonC.TrsEngV2();
    engine.SetLangASCIIName(asciiName);
    Session.SetLanguage(LanguageCode(engine.LangASCIIName()),
                        [this](const QString& text) { return Translate(text); });
}

QString TTrackingWebModule::Translate(const QString& romanian) const {
    return dmTarkonC.TrsEngV2().TranslateAnyText(romanian);
}

void TTrackingWebModule::Translate(TWebPage& page) const {
    page.TranslatePage([this](const QString& text) { return Translate(text); });
}
