/*
 * Reads the mullion welding machine's settings from a data row and decides which mullion and frame
 * pairs it accepts, then sets up the state that the engine's parts share. Two tables tie column
 * names to members, and the loader walks them after resetting everything.
 */
#include "engine/records/base_variables.h"

#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/text/lists.h"

#include <algorithm>

namespace {

using TWeld = TSetariSuduraX;

// A switch that is missing from this table is reset with the others but never read from the row.
constexpr std::pair<const char*, bool TWeld::*> WeldingSwitches[] = {
    {"DoarBndV_SuduraX", &TWeld::DoarBndV_SuduraX},
    {"DoarBndCuWeld_SuduraX", &TWeld::DoarBndCuWeld_SuduraX},
    {"ToateBndSauNu_SuduraX", &TWeld::ToateBndSauNu_SuduraX},
    {"ToateBndAceeasiDirSauNu_SuduraX", &TWeld::ToateBndAceeasiDirSauNu_SuduraX},
    {"ToateBndSudAceeasiDirSauNu_SuduraX", &TWeld::ToateBndSudAceeasiDirSauNu_SuduraX},
    {"BndSiDoarPeOParte_SuduraX", &TWeld::BndSiDoarPeOParte_SuduraX},
    {"NuBndDinUsa_SuduraX", &TWeld::NuBndDinUsa_SuduraX},
    {"SertarBandouPerRama", &TWeld::SertarBandouPerRama},
    {"SertarStulpDupaCcvInactiva", &TWeld::SertarStulpDupaCcvInactiva},
    {"SertarPrSupSeparatDeToc", &TWeld::SertarPrSupSeparatDeToc},
    {"SertarToc_PrimeleCeleFaraCcv", &TWeld::SertarToc_PrimeleCeleFaraCcv}};

// These stay variants so that Null can mean "no limit", which a plain number couldn't tell from 0.
constexpr std::pair<const char*, QVariant TWeld::*> WeldingLimits[] = {
    {"DimRamaMin_SuduraX", &TWeld::DimRamaMin_SuduraX},
    {"DimRamaMax_SuduraX", &TWeld::DimRamaMax_SuduraX},
    {"DimRamaMaxOriz_SuduraX", &TWeld::DimRamaMaxOriz_SuduraX},
    {"DimRamaMaxLatInalt_SuduraX", &TWeld::DimRamaMaxLatInalt_SuduraX},
    {"DimMinAxAxTocBnd_SuduraX", &TWeld::DimMinAxAxTocBnd_SuduraX},
    {"DimMinAxAxBndBnd_SuduraX", &TWeld::DimMinAxAxBndBnd_SuduraX}};

} // namespace

void TSetariSuduraX::Set_SetariCNC_Sudura(const TDataSet* machineSettings) {
    // Resetting comes first, so leaving early yields the defaults and not the previous machine's
    // values.
    Reset_SetariCNC_Sudura();
    if (!machineSettings || !machineSettings->Active() || machineSettings->IsEmpty())
        return;
    NrCapete_SuduraX = CitesteCampInteger(*machineSettings, "NrCapete_SuduraX", NrCapete_SuduraX);
    for (const auto& [column, field] : WeldingSwitches)
        this->*field = CitesteCampBoolean(*machineSettings, column);
    for (const auto& [column, field] : WeldingLimits)
        this->*field = CitesteCampVariant(*machineSettings, column);
    // Trimming keeps a field of mere blanks from counting as a pair; an empty list accepts every
    // pair, a filled one only its own.
    PerechiBndToc_SuduraX.SetText(
        CitesteCampString(*machineSettings, "PerechiBndToc_SuduraX").trimmed());
}

bool TSetariSuduraX::PerechiBndToc_SuduraX_InLista(const QString& mullionCode,
                                                   const QString& frameCode) const {
    // Order matters: the line "B1,T2" accepts mullion B1 in frame T2, but not T2 in B1. A line
    // that splits into more or fewer than two parts matches nothing.
    const TStringList wanted{mullionCode, frameCode};
    return PerechiBndToc_SuduraX.IsEmpty() ||
           std::ranges::any_of(PerechiBndToc_SuduraX, [&](const QString& line) {
               return ImparteTextInLista(line, ',', true) == wanted;
           });
}

TVariabile_OV_Baza::TVariabile_OV_Baza() {
    SL_UserName_SeriiPermise.SetCaseSensitive(true);
}

// Defined here because the header only declares TFolderCache, and the unique_ptr needs the full
// type to delete it.
TVariabile_OV_Baza::~TVariabile_OV_Baza() = default;

QString TVariabile_OV_Baza::TestePath() const {
    // FccDateCache must be set before this is called. Nothing is put between the root and
    // "Tests/", so the root has to end with its own separator.
    return Path.sRootPath + "Tests/" + FccDateCache->ContainerName();
}
