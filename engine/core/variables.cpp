/*
 * Gives access to the catalogue's version numbers and treats the two message trees as one. The
 * stores may be absent: without them the versions read as 0, the structure check passes and
 * writing a version does nothing.
 */
#include "engine/core/variables.h"

#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/settings/setari_date.h"

namespace {

constexpr int CurrentTechnicalVersion = 17010;

} // namespace

TVariabile_OV::TVariabile_OV() = default;
TVariabile_OV::~TVariabile_OV() = default;

bool TVariabile_OV::SetariDateInitializat() const {
    return SetariDate && SetariDate->FswInitializat();
}

void TVariabile_OV::ClearMesaje() {
    Mesaje.Clear();
    MesajeWarn.Clear();
}

void TVariabile_OV::StergeRadaciniGoale_Mesaje() {
    Mesaje.DeleteEmptyNodesFromBase();
    MesajeWarn.DeleteEmptyNodesFromBase();
}

void TVariabile_OV::SetServerBDParam(const QString& name, const QString& value) {
    ServerBDParams.SetValue(name, value);
}

void TVariabile_OV::LoadServerBDParam() {
    // The loader is optional; without one the parameters stay as they are.
    if (LoadServerBDParamsFromSpecificDB)
        LoadServerBDParamsFromSpecificDB();
}

int TVariabile_OV::GetVersiuneOVInBD() const {
    if (!FccDateCache)
        return 0;
    TZDClientDataSet version;
    try {
        // A missing file leaves the table closed, which gives 0 below; an unreadable format gives
        // 0 too. Other errors go on to the caller.
        FccDateCache->OpenTable(version, "OV_Ver.cds", TFisierLipsa::InchideTabelul);
    } catch (const EFormatError&) {
        return 0;
    }
    return version.Active() ? CitesteCampInteger(version, "Ver") : 0;
}

int TVariabile_OV::TechnicalDBVersionFromDB() const {
    return SetariDate ? SetariDate->ReadValInt("DBVer", "Value") : 0;
}

bool TVariabile_OV::TechnicalDBVersionOK() const {
    // With no settings store there is nothing to be outdated. Otherwise 17009 fails, while 17010
    // and higher numbers pass.
    return !SetariDate || TechnicalDBVersionFromDB() >= CurrentTechnicalVersion;
}

void TVariabile_OV::SetTechnicalDBVersion() {
    if (!SetariDate)
        return;
    SetariDate->WriteValInt("DBVer", "Value", CurrentTechnicalVersion);
    SetariDate->SalveazaSetari();
}
