/*
 * Draws the handle of a sash and the height at which it stands. DeseneazaManer works out the
 * handle's place from its computed height, paints it as a few boxes and adds the dimension, while
 * DeseneazaCotaManerDupaPCotaManerDinDesen starts from a point already stored in the sash and
 * draws the dimension alone. Both pass through BaseOfHeight and DrawHandleHeight, and both mark a
 * handle that stands too close to a mullion. Places are window millimetres with Y growing
 * downwards until the sheet turns them into pixels.
 */
#include "engine/design/hardware-sets/handle.h"
#include "engine/drawing/dimension_edits.h"
#include "engine/drawing/paper/fills.h"
#include "engine/drawing/parts/parts.h"
#include "engine/vocabulary/hardware_types.h"
#include "foundation/numbers/rounding.h"

namespace {

bool HasUprightHandleSide(const TRama& sash) {
    return sash.FPozLaturaManer == ppSt || sash.FPozLaturaManer == ppDr;
}

/// 1 when the sash lies to the right of its handle in the window's millimetres, else −1.
double Inwards(const TRama& sash) {
    // Handles on the top or bottom side also get −1, which does no harm to the boxes of a cremon
    // there, as they are symmetric in X.
    return sash.FPozLaturaManer == ppSt ? 1 : -1;
}

double BottomOfRebate(const TRama& sash) {
    return sash.Bottom() - sash.ProfilJos().C_Buza;
}

/// The Y to which a handle's height is measured, unless that is the rebate.
double BaseOfHeight(const TRama& sash, TTipDesenCotaManer kind, double rebate) {
    switch (kind) {
    case dcmDeJos:
        return sash.FParinteFereastraUsa->Height();
    case dcmMargineCcv:
        return sash.Bottom();
    case dcmCotaPeProfilCcv:
        return sash.Bottom() + CotaDebitareCapatManer(sash);
    default:
        return rebate;
    }
}

/// An upright line from a handle's level down, and its length beside it.
struct THandleHeight {
    // In window millimetres, like Base, whereas TextBelowTop is added after the conversion to
    // pixels.
    TPointD Top;
    double Base = 0;
    double TextBelowTop = 0; ///< pixels
    bool IsFromSet = false;
};

void DrawHandleHeight(const TRama& sash, const THandleHeight& height, const TSheet& sheet,
                      const TDrawingOptions& options) {
    // Y grows downwards, so a base at 1340 and a handle at 900 give a height of 440.
    const double value = height.Base - height.Top.Y;
    const TPointD top = sheet.At(height.Top), bottom = sheet.At({height.Top.X, height.Base});
    sheet.SetPen(options.Color ? Ink::Red : Ink::Black, sheet.LineWidth(options));
    sheet.Stroke(top, bottom);
    for (const TPointD& end : {top, bottom})
        sheet.Stroke(end - TPointD{5, 0}, end + TPointD{5, 0});

    const QString text = sheet.Definitions.DimToText(value, 0);
    // The text goes on the side where the sash lies for the viewer. From outside the picture is
    // mirrored, so a sash to the right of its handle gets its text on the left, shifted by the
    // text's own width.
    const bool standsRight = (Inwards(sash) > 0) == sheet.FromInside();
    const TPointD place =
        top + TPointD{standsRight ? 3 : -3 - sheet.SizeOf(text).X, height.TextBelowTop};
    // When dimensions are being edited, the number is handed over as an editable entry and is not
    // written on the sheet.
    if (!options.EditCote) {
        sheet.SetBrush(Ink::White);
        sheet.Write(place, text);
        return;
    }
    options.EditCote->Add({.Kind = TEditKind::CotaManer,
                           .Place = {ClampedInt(place.X), ClampedInt(place.Y)},
                           .Value = double(RotunjesteLaIntreg(value)),
                           .NrOchi = sash.Ochi()->FNrOchi,
                           .MaxNumberOfDigits = 1,
                           .SistemImperial = sheet.Definitions.swDesenInSistemImperial,
                           .CotaDiferenta = height.Base - BottomOfRebate(sash),
                           .CotaInitiala = value,
                           .YInitial = height.IsFromSet ? height.Top.Y : 0});
}

/// The text keeps clear of the bottom bar, and of the filling's number in the middle.
double TextBelowHandle(const TRama& sash, const TDetaliiCremon& details, const TSheet& sheet,
                       const TDrawingOptions& options) {
    const double textHeight = sheet.SizeOf("0").Y;
    const double room = sash.Bottom() - sash.ProfilJos().C_Total - sash.FPCotaManerDinDesen.Y;
    // With text 12 pixels high, 18 are wanted below the handle. If the room is 14 pixels the text
    // rises by 4, and if it is 10 the rise stops at 6, half the text's height.
    if (const double overlap = 1.5 * textHeight - room * sheet.Zoom; overlap > 0)
        return -std::min(overlap, textHeight / 2);
    const TLatura* side = sash.FormaNereg() ? sash.FormaNereg()->FLaturaManerCcv : nullptr;
    const double length = side ? side->LengthC_Buza() : 0;
    const double height = details.InaltimeManerFalt;
    // On a side of 1200, a handle at 700 falls between 600 and 900, so at zoom 0.1 the text starts
    // 35 − 12 = 23 pixels down. Without a side the length is 0 and this case cannot arise.
    if (options.NrLaUmpluturi && height > length / 2 && height < length * 3 / 4)
        return height / 2 * sheet.Zoom - textHeight;
    return 3;
}

void WarnOfMullion(const TPointD& place, bool isUpright, const TSheet& sheet) {
    const QPoint middle = sheet.Pixel(place);
    const QPoint reach = isUpright ? QPoint(10, 6) : QPoint(6, 10);
    sheet.SetPen(isUpright ? Ink::Purple : Ink::Red);
    sheet.SetBrush(Ink::Red);
    sheet.Canvas.Ellipse(middle.x() - reach.x(), middle.y() - reach.y(), middle.x() + reach.x(),
                         middle.y() + reach.y());
}

TPointD PlaceOfPlainHandle(const TRama& sash, double height) {
    // Handles on the upper and lower sides use this inset for Y and ignore the height. On the
    // upright sides it sets X, and the height is counted upwards from the rebate.
    const double inset = sash.Ochi()->ProfilLatura(sash.FPozLaturaManer).C_Buza + 20;
    switch (sash.FPozLaturaManer) {
    case ppSus:
        return {XMijlocLatManer(sash), sash.Top() + inset};
    case ppJos:
        return {XMijlocLatManer(sash), sash.Bottom() - inset};
    case ppSt:
        return {sash.Left() + inset, YFaltJosPropriuLatManer(sash) - height};
    default:
        return {sash.Right() - inset, YFaltJosPropriuLatManer(sash) - height};
    }
}

/// About the handle's point, with X running into the sash.
std::vector<TBounds> PiecesOfPlainHandle(TPozitieProfilSDSJ side, const QString& type) {
    // The long box is the grip, reaching 120 mm into the sash. A type that is neither this nor a
    // cremon gets no boxes, and the caller then leaves out the dimension too.
    if (TipArticol_RO_Broasca(type))
        return {{-20, 20, -35, 130}, {-10, 10, 60, 100}, {-10, 120, -10, 10}};
    if (!TipArticol_RO_Cremon(type))
        return {};
    if (side == ppSus)
        return {{-35, 35, -15, 15}, {-10, 10, -10, 100}};
    if (side == ppJos)
        return {{-35, 35, -15, 15}, {-10, 10, -100, 10}};
    return {{-15, 15, -35, 35}, {-10, 100, -10, 10}};
}

} // namespace

void DeseneazaManer(TRama& sash, const TSheet& sheet, const TDrawingOptions& options) {
    TDetaliiCremon details;
    // This call also fills details, which the choice of boxes and the mullion check below depend
    // on.
    const double height = InaltimeManer(sash, cmFaltCcv, &details);
    if (height <= 0 || sash.FPozLaturaManer == ppNu)
        return;
    const TPointD handle = PlaceOfPlainHandle(sash, height);
    const double inwards = Inwards(sash);
    const bool isUpright = HasUprightHandleSide(sash);

    const TProfil& bar = sash.Ochi()->ProfilLatura(sash.FPozLaturaManer);
    sheet.SetPen(Ink::Black, sheet.LineWidth(options));
    sheet.SetBrush(options.Color ? SeenColour(sheet, bar) : Ink::White);
    const std::vector<TBounds> pieces = PiecesOfPlainHandle(sash.FPozLaturaManer, details.TipArt);
    // Mirroring swaps the bounds: at X 900 with inwards −1, a piece from −10 to 100 runs from 910
    // to 800.
    for (const TBounds& piece : pieces)
        sheet.Box({handle.X + inwards * piece.XMin, handle.X + inwards * piece.XMax,
                   handle.Y + piece.YMin, handle.Y + piece.YMax});
    if (VerificaMullionTooCloseToTheHandle(sash, handle, details))
        WarnOfMullion(handle + (isUpright ? TPointD{inwards * 20, 0} : TPointD{0, 20}), isUpright,
                      sheet);

    const double base = BaseOfHeight(sash, options.TipDesenCotaManer, BottomOfRebate(sash));
    // A base level with the handle or above it would give a height of zero or less.
    if (!isUpright || pieces.empty() || base <= handle.Y)
        return;
    sheet.SetFont(sheet.Definitions.FontImplicit.GetSize());
    // The line stands 110 mm into the sash, clear of a cremon's 100 mm grip.
    DrawHandleHeight(sash, {handle + TPointD{inwards * 110, 0}, base, 20 * sheet.Zoom}, sheet,
                     options);
}

void DeseneazaCotaManerDupaPCotaManerDinDesen(TRama& sash, const TSheet& sheet,
                                              const TDrawingOptions& options) {
    if (sash.FParinteOchi->FModDeschidere == mdFIX)
        return;
    const TPointD handle = sash.FPCotaManerDinDesen;
    TDetaliiCremon details;
    // Called for the details alone, since the handle's place is already known.
    InaltimeManer(sash, cmFaltCcv, &details);
    const bool isTooClose = VerificaMullionTooCloseToTheHandle(sash, handle, details);
    if (handle.IsZero() || options.TipDesenCotaManer == dcmNu || !HasUprightHandleSide(sash))
        return;

    double rebate = BottomOfRebate(sash);
    if (const TFormaNereg* shape = sash.FormaNereg()) {
        const TLatura* side = shape->FLaturaManerCcv;
        // The lower end of the side counts: ends at 250 and 1340 give 1340. A missing side gives
        // 0, and the test of the base below then drops the dimension if it is measured to the
        // rebate.
        rebate = side ? std::max(side->P1C(cpBuza).Y, side->LDr()->P1C(cpBuza).Y) : 0;
    }
    if (const double base = BaseOfHeight(sash, options.TipDesenCotaManer, rebate); base > 0) {
        sheet.SetFont(sheet.Definitions.FontImplicit.GetSize());
        DrawHandleHeight(sash, {handle, base, TextBelowHandle(sash, details, sheet, options), true},
                         sheet, options);
    }
    // Marked last, so that the dimension line does not run over the warning.
    if (isTooClose)
        WarnOfMullion(handle, true, sheet);
}
