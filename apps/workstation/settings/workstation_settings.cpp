#include "apps/workstation/settings/workstation_settings.h"

#include "platform/settings/settings.h"

#include <tuple>

namespace {

const QString Section = R"(\Software\Norvend\Tallox 5.0)";

template <class T>
struct TStored {
    const char* Name;
    T TSetariPost::*Member;
};
template <class T>
TStored(const char*, T TSetariPost::*) -> TStored<T>;

constexpr std::tuple Values{
    TStored{"Lang", &TSetariPost::Lang},
    TStored{"dscboxInputPort", &TSetariPost::PortCititor},
    TStored{"edtFisierSunetOK", &TSetariPost::FisierSunetOK},
    TStored{"edtCaleFisierBarcodeTXT", &TSetariPost::CaleFisierBarcodeTXT},
    TStored{"cbxDoiUtilizatoriSimultan", &TSetariPost::DoiUtilizatoriSimultan},
    TStored{"rbtnTabel_Camp", &TSetariPost::Tabel_Camp},
    TStored{"cbxTabel_TermFer", &TSetariPost::Tabel_TermFer},
    TStored{"edtBufferFerIntrePosturi_NrPost", &TSetariPost::Buffer_NrPost},
    TStored{"edtBufferFerIntrePosturi_Statie", &TSetariPost::Buffer_Statie},
    TStored{"edtPrefixSetareText", &TSetariPost::PrefixText20},
    TStored{"rbtnCentrComenzi", &TSetariPost::CentrComenzi},
    TStored{"Urmarire_dbgfOferte_2_Width", &TSetariPost::LatimeListaOferte},
    TStored{"Prev_TrackBarPos_IMG", &TSetariPost::ZoomDocument},
    TStored{"cbxPrintDocXAuto", &TSetariPost::PrintDocXAuto},
    TStored{"cdsTexteSup", &TSetariPost::TexteSup},
    TStored{"rgrpEtichetaTextAuto", &TSetariPost::MachetaEticheta},
    TStored{"cbxEticImprImplicita", &TSetariPost::EticImprImplicita},
    TStored{"dscboxPrinterPort", &TSetariPost::PortImprimantaEtichete},
    TStored{"cbxVerifSiPostSecLaContorCitiri", &TSetariPost::ContorSiPostSecundar},
    TStored{"cbxVerifPerStatieLaContorCitiri", &TSetariPost::ContorPerStatie},
    TStored{"TTipTotalCitiri", &TSetariPost::TipTotalCitiri},
    TStored{"edtCoefMulAfisCitiri", &TSetariPost::CoefMulAfisCitiri},
};

void Read(const TIniFile& ini, const QString& name, QString& value) {
    value = ini.ReadString(Section, name, value);
}
void Read(const TIniFile& ini, const QString& name, int& value) {
    value = ini.ReadInteger(Section, name, value);
}
void Read(const TIniFile& ini, const QString& name, double& value) {
    value = ini.ReadFloat(Section, name, value);
}
void Read(const TIniFile& ini, const QString& name, bool& value) {
    value = ini.ReadBool(Section, name, value);
}

void Write(TIniFile& ini, const QString& name, const QString& value) {
    ini.WriteString(Section, name, value);
}
void Write(TIniFile& ini, const QString& name, int value) {
    ini.WriteInteger(Section, name, value);
}
void Write(TIniFile& ini, const QString& name, double value) {
    ini.WriteFloat(Section, name, value);
}
void Write(TIniFile& ini, const QString& name, bool value) {
    ini.WriteBool(Section, name, value);
}

/// The sides of a window's place, the last one as it has always been spelled.
void ForEachSide(const char* component, const auto& side) {
    const QString name = component;
    side(name + "_Left", &QRect::x, &QRect::moveLeft);
    side(name + "_Top", &QRect::y, &QRect::moveTop);
    side(name + "_Width", &QRect::width, &QRect::setWidth);
    side(name + "_Hieght", &QRect::height, &QRect::setHeight);
}

QString PrinterName(size_t document) {
    return "cbxPrinterDoc" + QString::number(document + 1);
}

} // namespace

TSetariPost CitesteSetariPost() {
    const TMemIniFile ini = UserSettings();
    TSetariPost settings;
    std::apply(
        [&](const auto&... stored) { (Read(ini, stored.Name, settings.*stored.Member), ...); },
        Values);
    for (size_t i = 0; i < settings.PrinterDoc.size(); ++i)
        Read(ini, PrinterName(i), settings.PrinterDoc[i]);
    for (size_t i = 0; i < NrFerestre; ++i) {
        settings.Deschise[i] = Ferestre[i].DeschisaImplicit;
        if (Ferestre[i].Setare)
            Read(ini, Ferestre[i].Setare, settings.Deschise[i]);
        ForEachSide(Ferestre[i].Component, [&](const QString& name, auto, auto set) {
            if (ini.ValueExists(Section, name))
                (settings.Locuri[i].*set)(ini.ReadInteger(Section, name, 0));
        });
    }
    return settings;
}

void ScrieSetariPost(const TSetariPost& settings, const TSetariPost& known) {
    TMemIniFile ini = UserSettings();
    const auto write = [&](const QString& name, const auto& value, const auto& knownValue) {
        if (value != knownValue)
            Write(ini, name, value);
    };
    std::apply(
        [&](const auto&... stored) {
            (write(stored.Name, settings.*stored.Member, known.*stored.Member), ...);
        },
        Values);
    for (size_t i = 0; i < settings.PrinterDoc.size(); ++i)
        write(PrinterName(i), settings.PrinterDoc[i], known.PrinterDoc[i]);
    for (size_t i = 0; i < NrFerestre; ++i) {
        if (Ferestre[i].Setare)
            write(Ferestre[i].Setare, settings.Deschise[i], known.Deschise[i]);
        if (settings.Locuri[i] == known.Locuri[i])
            continue;
        ForEachSide(Ferestre[i].Component, [&](const QString& name, auto get, auto) {
            Write(ini, name, (settings.Locuri[i].*get)());
        });
    }
    ini.UpdateFile();
}
