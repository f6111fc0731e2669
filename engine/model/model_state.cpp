/*
 * Supplies the view, the colours and the message routing that windows of one engine share. The
 * chosen side decides whether X positions are mirrored and which face's colour a bar shows; that
 * colour can then be faded towards white or turned into a contrasting one. Messages go to a tree
 * node or to the engine, and the check of arches feeds its text into the same route. Without a
 * catalogue database, construction stops early and the defaults stand.
 */
#include "engine/model/model_state.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/model/item.h"
#include "engine/model/side.h"
#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/messages/string_tree.h"
#include "foundation/numbers/rounding.h"
#include "foundation/progress/progress.h"
#include "foundation/translation/messages.h"

namespace {

struct TChannels {
    int Red;
    int Green;
    int Blue;
};

TChannels Channels(TColor colour) {
    // Red sits in the lowest byte, so 0x0000FF is pure red.
    return {colour & 0xFF, colour >> 8 & 0xFF, colour >> 16 & 0xFF};
}

/// The tightest radius at which the inner edge of a bar is still `coefficient` times as long as its
/// middle.
int LeastBendingRadius(const TProfil& bar, double coefficient) {
    // With outer radius r and depth d, the inner edge has radius r - d and the middle r - d / 2.
    // Solving r - d = c (r - d / 2) gives the formula below: d = 100 and c = 0.75 lead to 250,
    // where 150 is 0.75 of 200.
    const double depth = RO_ProfilT(bar.TipProfil) ? 2 * bar.C_Total : bar.C_Total;
    // A coefficient of 1 would divide by zero.
    if (coefficient == 1)
        return 0;
    return ClampedInt(std::trunc((coefficient / 2 - 1) * depth / (coefficient - 1)));
}

} // namespace

TVariabile_DefOchiuri::TVariabile_DefOchiuri(TOVEngineBase& engine)
    : FOVEng(engine), GetProgress([] { return std::make_unique<TGenericProgressBar>(); }) {
    // Returning here leaves FTab and loc_cdsSetSeriiPr_LuftSup null; GetProgress is already set.
    if (!engine.BazaDateDisponibila())
        return;
    const TSetariOV& settings = engine.SetariOV();
    const int side = settings.MediuDeLucru_TipVedereIntExt;
    // The number is checked before the cast; 0, negative or too large values fall back to the view
    // from inside.
    SetTipVedereIntExt(side > 0 && side <= int(wsFromInside_DoorDIN) ? TTipViewSide(side)
                                                                     : wsFromInside);
    swDesenCuloareTermopan = settings.SetariDiverse_cbxDeseneazaCuloareTermopan;
    loc_cdsSetSeriiPr_LuftSup = std::make_unique<TZDClientDataSet>();
    FTab = std::make_unique<TBazaDateCDS>(TTabeleBazaDate::All(), engine.DateCache());
    if (FTab->cdsValutaEx->Active())
        FTab->cdsValutaEx->SetIndexFieldNames("Ordine");
}

TVariabile_DefOchiuri::~TVariabile_DefOchiuri() = default;

// The view

void TVariabile_DefOchiuri::SetTipVedereIntExt(TTipViewSide value) {
    FTipVedereIntExt = value;
    swDesenVedereDinInterior = value == wsFromInside || value == wsFromInside_DoorDIN;
}

bool TVariabile_DefOchiuri::swDeseneazaTextVedereIntExt() const {
    // The DIN view for doors shows the caption even with the switch off.
    return FTipVedereIntExt == wsFromInside_DoorDIN || FswDeseneazaTextVedereIntExt;
}

double TVariabile_DefOchiuri::CotaVedereIntExt(double latimeMax, double cota) const {
    // From outside, 300 in a width of 1200 becomes 900. A width of 0 leaves the position
    // unmirrored.
    return swDesenVedereDinExterior() && latimeMax != 0 ? latimeMax - cota : cota;
}

void TVariabile_DefOchiuri::SeteazaDesenSectiuni(const TObjComanda* item, TShowCrossSection value,
                                                 bool liniiSectiuni) {
    // A null item fails both tests, so only the section lines change.
    if (dynamic_cast<const TFereastraUsa*>(item))
        DesenSectiuni.PeFerUsa = value;
    else if (item)
        DesenSectiuni.PePanou = value;
    DesenSectiuni.LiniiSectiuni = liniiSectiuni;
}

// Colours

TColor TVariabile_DefOchiuri::ColorTrs(TColor colour) const {
    // Negative values are system colours, whose low bytes are an index and not channels.
    if (colour < 0)
        return colour;
    const auto faded = [this](int channel) {
        // With Transparenta at 4, channel 55 becomes 255 - 200 / 4 = 205. Values below 1 count as
        // 1, which avoids dividing by zero.
        return 255 - (255 - channel) / std::max(1, Transparenta);
    };
    const auto [red, green, blue] = Channels(colour);
    return faded(red) | faded(green) << 8 | faded(blue) << 16;
}

TColor TVariabile_DefOchiuri::CuloareProfil(const TProfil& profile) const {
    if (swDesenVedereDinInterior)
        return profile.CulAplInt.RGB;
    return profile.ArePlacareExt() ? profile.CulPlcExt.RGB : profile.CulAplExt.RGB;
}

TColor TVariabile_DefOchiuri::ColorTrsProfil(const TProfil& profile) const {
    return ColorTrs(CuloareProfil(profile));
}

TColor TVariabile_DefOchiuri::CuloareOpusaProfil(const TProfil& profile) const {
    return CuloareContrastanta(CuloareProfil(profile));
}

bool EsteCuloareInchisa(TColor colour) {
    return CuloareContrastanta(colour) == clAlb;
}

bool EsteCuloareRosiatica(TColor colour) {
    const auto [red, green, blue] = Channels(colour);
    // Both conditions must hold: 220, 100, 100 passes, while 220, 150, 150 reaches the limit of
    // 300 and fails.
    return red > 200 && green + blue < 300;
}

// Messages

void TVariabile_DefOchiuri::AfiseazaMesaj(const QString& message) const {
    // With the switch on but no node set, the message still goes to the user.
    if (swFolosesteTreeView && NodTree_DefO)
        NodTree_DefO->AddChild(message);
    else
        FOVEng.ShowMessage(message);
}

void TVariabile_DefOchiuri::AfiseazaMesajWarn(const QString& message) const {
    if (swFolosesteTreeView && NodTreeWarn_DefO)
        NodTreeWarn_DefO->AddChild(message);
    else
        FOVEng.ShowMessage(message);
}

QString TVariabile_DefOchiuri::MesajCurburaMin(const TLatura& side, int razaCurburaMin) const {
    if (side.NuAreBolta())
        return {};
    const int radius = ClampedInt(std::trunc(side.RazaCerc()));
    // A positive least radius from the caller wins over the computed one. A radius equal to the
    // least passes, and an empty text means no objection.
    const int least = razaCurburaMin > 0
                          ? razaCurburaMin
                          : LeastBendingRadius(side.FProfil, FOVEng.SetariOV().CoefCurbura());
    if (radius >= least)
        return {};
    return FormatText(FOVEng.RS().rsRazaDeCurburaPreaMicaXMinX,
                      {QString::number(radius), QString::number(least)});
}

void TVariabile_DefOchiuri::AfiseazaMesajCurburaMin(const TLatura& side, int razaCurburaMin) const {
    if (const QString message = MesajCurburaMin(side, razaCurburaMin); !message.isEmpty())
        AfiseazaMesaj(message);
}
