#include "tracking/client-core/web/tracking_web_module.h"

#include "foundation/log/log.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"

#include <QRegularExpression>

namespace {

/// Columns that an element has twenty of, and their titles.
constexpr std::pair<const char*, const char*> NumberedColumns[] = {
    {"Post%1", "Post %s"},
    {"Post%1Data", "Post %s: dată"},
    {"Post%1Secundar", "Post %s: utilizator 2"},
    {"Post%1Statie", "Post %s: stație"},
    {"Raspuns%1", "Răspuns %s"},
    {"Text%1", "Textul %s"}};

QString LanguageCode(const QString& asciiName) {
    if (asciiName == "Romana")
        return "ro";
    return asciiName == "English" ? "en" : "und";
}

} // namespace

TTrackingWebModule::TTrackingWebModule(TWebSession& session, TConnecting connecting)
    : Session(session), dmTarkonC({}, {}, TSettingsScope::Machine, connecting) {
    TOVLog::SalveazaInLog(dmTarkonC.MesajeCreare().Text());
    dmTarkonC.SetNrPost(1);
    session.TranslateFieldName = [this](const QString& name) { return ColumnTitle(name); };
}

QString TTrackingWebModule::ColumnTitle(const QString& fieldName) const {
    const QString label = TS().FTrsFN.TranslateFieldName(fieldName);
    if (label != fieldName)
        return label;
    static const QRegularExpression digits("\\d+");
    const QString number = digits.match(fieldName).captured();
    for (const auto& [name, title] : NumberedColumns)
        if (fieldName.compare(QString(name).arg(number), Qt::CaseInsensitive) == 0)
            return Translate(title).replace("%s", number);
    return fieldName;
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
