#include "apps/workstation/settings/workstation_settings.h"

#include "platform/settings/settings.h"

#include <tuple>

namespace {

constexpr char Section[] = R"(\Software\Norvend\Tallox 5.0)";

template <class T>
struct TStored {
    const char* Name;
    T TWorkstationSettings::*Member;
};
template <class T>
TStored(const char*, T TWorkstationSettings::*) -> TStored<T>;

constexpr std::tuple Values{
    TStored{"Lang", &TWorkstationSettings::Lang},
    TStored{"dscboxInputPort", &TWorkstationSettings::ReaderPort},
    TStored{"edtFisierSunetOK", &TWorkstationSettings::FisierSunetOK},
    TStored{"edtCaleFisierBarcodeTXT", &TWorkstationSettings::CaleFisierBarcodeTXT},
    TStored{"cbxDoiUtilizatoriSimultan", &TWorkstationSettings::DoiUtilizatoriSimultan},
    TStored{"rbtnTabel_Camp", &TWorkstationSettings::Tabel_Camp},
    TStored{"cbxTabel_TermFer", &TWorkstationSettings::Tabel_TermFer},
    TStored{"edtBufferFerIntrePosturi_NrPost", &TWorkstationSettings::Buffer_NrPost},
    TStored{"edtBufferFerIntrePosturi_Statie", &TWorkstationSettings::Buffer_Statie},
    TStored{"edtPrefixSetareText", &TWorkstationSettings::PrefixText20},
    TStored{"rbtnCentrComenzi", &TWorkstationSettings::CentrComenzi},
    TStored{"Urmarire_dbgfOferte_2_Width", &TWorkstationSettings::OrdersWidth},
    TStored{"Prev_TrackBarPos_IMG", &TWorkstationSettings::DocumentZoom},
    TStored{"cbxPrintDocXAuto", &TWorkstationSettings::PrintDocXAuto},
    TStored{"cdsTexteSup", &TWorkstationSettings::TexteSup},
    TStored{"rgrpEtichetaTextAuto", &TWorkstationSettings::LabelTemplate},
    TStored{"cbxEticImprImplicita", &TWorkstationSettings::EticImprImplicita},
    TStored{"dscboxPrinterPort", &TWorkstationSettings::LabelPort},
    TStored{"cbxVerifSiPostSecLaContorCitiri",
            &TWorkstationSettings::VerificaSiPostSecundarLaContorCitiri},
    TStored{"cbxVerifPerStatieLaContorCitiri",
            &TWorkstationSettings::VerificaPerStatieLaContorCitiri},
    TStored{"TTipTotalCitiri", &TWorkstationSettings::VerificaContorCitiri_TipTotal},
    TStored{"edtCoefMulAfisCitiri", &TWorkstationSettings::CoefMulAfisCitiri},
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

TWorkstationSettings ReadWorkstationSettings() {
    const TMemIniFile ini = UserSettings();
    TWorkstationSettings settings;
    std::apply(
        [&](const auto&... stored) { (Read(ini, stored.Name, settings.*stored.Member), ...); },
        Values);
    for (size_t i = 0; i < settings.PrinterDoc.size(); ++i)
        Read(ini, PrinterName(i), settings.PrinterDoc[i]);
    for (size_t i = 0; i < DeskWindowCount; ++i) {
        settings.IsOpen[i] = DeskWindows[i].IsOpenAtFirst;
        if (DeskWindows[i].Setting)
            Read(ini, DeskWindows[i].Setting, settings.IsOpen[i]);
        ForEachSide(DeskWindows[i].Component, [&](const QString& name, auto, auto set) {
            if (ini.ValueExists(Section, name))
                (settings.Places[i].*set)(ini.ReadInteger(Section, name, 0));
        });
    }
    return settings;
}

void WriteWorkstationSettings(const TWorkstationSettings& settings,
                              const TWorkstationSettings& known) {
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
    for (size_t i = 0; i < DeskWindowCount; ++i) {
        if (DeskWindows[i].Setting)
            write(DeskWindows[i].Setting, settings.IsOpen[i], known.IsOpen[i]);
        if (settings.Places[i] == known.Places[i])
            continue;
        ForEachSide(DeskWindows[i].Component, [&](const QString& name, auto get, auto) {
            Write(ini, name, (settings.Places[i].*get)());
        });
    }
    ini.UpdateFile();
}
