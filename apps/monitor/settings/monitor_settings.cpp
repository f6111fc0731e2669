#include "apps/monitor/settings/monitor_settings.h"

#include "platform/settings/settings.h"
#include "tracking/client-core/view/tracking_view.h"

namespace {

constexpr char Section[] = R"(\Software\Norvend\Korbel 7)";
constexpr char OldSection[] = R"(\Software\Norvend\Korbel 5.0)";

constexpr std::array Memos{"MemoPosturiFinal", "MemoPosturiFinalAcc", "MemoPosturiFinalTerm",
                           "MemoPosturiFinalRame", "MemoPosturiFinalPrUnic"};

constexpr std::pair<const char*, bool TSetariMonitor::*> Flags[] = {
    {"cbxAccVizibil", &TSetariMonitor::AccVizibil},
    {"cbxTermVizibil", &TSetariMonitor::TermVizibil},
    {"cbxRameVizibil", &TSetariMonitor::RameVizibil},
    {"cbxPrUnicVizibil", &TSetariMonitor::PrUnicVizibil},
    {"cbxExAccLivratePeFer", &TSetariMonitor::ExAccLivratePeFer},
    {"cbxExTermLivratePeFer", &TSetariMonitor::ExTermLivratePeFer},
};

constexpr std::pair<const char*, int TSetariMonitor::*> Numbers[] = {
    {"cboxPostFerNescanate", &TSetariMonitor::IndexPostNescanate},
    {"dbgfOferte_2Height", &TSetariMonitor::InaltimeOferte},
    {"pnlDetaliiComHeight", &TSetariMonitor::InaltimeDetalii},
    {"pnlCentrComListaCom", &TSetariMonitor::LatimeComenziCentr},
};

constexpr char PostComNefin[] = "cboxPostFerComNefin";

/// "DataBase" tells that it was done; what users have changed since isn't overwritten.
void PreiaSetariDinCheiaVeche(TMemIniFile& settings) {
    const QString database = settings.ReadString(OldSection, "DataBase", "orvanta_tarkon");
    const QStringList keys = settings.ReadSection(OldSection);
    if (keys.isEmpty() || database.isEmpty() || !settings.ReadString(Section, "DataBase").isEmpty())
        return;
    for (const QString& key : keys)
        settings.WriteString(Section, key, settings.ReadString(OldSection, key));
    settings.WriteString(Section, "DataBase", database);
}

} // namespace

void TSetariMonitor::Aplica(TVistelBaza& view) const {
    TStringList* lists[] = {&view.PosturiFinalFer, &view.PosturiFinalAcc, &view.PosturiFinalTerm,
                            &view.PosturiFinalRame, &view.PosturiFinalPrUnic};
    for (size_t i = 0; i < PosturiFinal.size(); ++i)
        TVistelBaza::SeteazaListaCampuriFinaleDinMemo(*lists[i], PosturiFinal[i]);
    view.AccVizibil = AccVizibil;
    view.TermVizibil = TermVizibil;
    view.RameVizibil = RameVizibil;
    view.PrUnicVizibil = PrUnicVizibil;
    view.ExAccLivratePeFer = ExAccLivratePeFer;
    view.ExTermLivratePeFer = ExTermLivratePeFer;
}

TSetariMonitor CitesteSetariMonitor() {
    TMemIniFile stored = UserSettings();
    PreiaSetariDinCheiaVeche(stored);
    TSetariMonitor settings;
    for (size_t i = 0; i < Memos.size(); ++i)
        settings.PosturiFinal[i].SetText(stored.ReadString(Section, Memos[i]));
    for (const auto& [name, flag] : Flags)
        settings.*flag = stored.ReadBool(Section, name, false);
    for (const auto& [name, number] : Numbers)
        settings.*number = std::max(stored.ReadInteger(Section, name, 0), 0);
    settings.PostComNefin = stored.ReadString(Section, PostComNefin);
    stored.UpdateFile();
    return settings;
}

void ScrieSetariMonitor(const TSetariMonitor& settings) {
    TMemIniFile stored = UserSettings();
    for (size_t i = 0; i < Memos.size(); ++i)
        stored.WriteString(Section, Memos[i], settings.PosturiFinal[i].Text());
    for (const auto& [name, flag] : Flags)
        stored.WriteBool(Section, name, settings.*flag);
    for (const auto& [name, number] : Numbers)
        stored.WriteInteger(Section, name, settings.*number);
    stored.WriteString(Section, PostComNefin, settings.PostComNefin);
    stored.UpdateFile();
}
