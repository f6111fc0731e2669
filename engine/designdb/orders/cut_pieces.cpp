/*
 * Matches the pieces of a cutting plan with orders, windows, frames and mullions by comparing
 * codes, positions and profile ids. IdentificaComanda finds the order, IdentificaFerUsa builds on
 * it to find the window and its frame, and IdentificaBandou searches a window that the caller
 * already has. IdentificaProfilDO goes the other way, from a side to its piece. The pointers in
 * the results lead into the orders and the plan, so they last only as long as those objects do.
 */
#include "engine/designdb/orders/cut_pieces.h"

#include "engine/core/engine_base.h"
#include "engine/design/orders/order_features.h"
#include "engine/model/accessories.h"
#include "engine/vocabulary/kinds.h"
#include "tracking/schema/tracking_database.h"

namespace {

// Needs both openings of the mullion to be set already. For a slanted line the direction stays
// imNU, the two fixings stay empty and the openings keep the order they came in.
void DescribeShapedMullion(TBandouIdentificat& found, TImpartLat& line) {
    found.ImpartLatNereg = &line;
    if (line.EsteVertical() || line.EsteOrizontal()) {
        const bool isUpright = line.EsteVertical();
        found.TipImpBandou = isUpright ? imVERTICAL : imORIZONTAL;
        // Choosing the measure by pointer lets one comparison serve both directions. If OchiStBnd
        // has Left 900 and OchiDrBnd has Left 0, they change places.
        const auto place = isUpright ? &TOchi::Left : &TOchi::Top;
        if ((found.OchiDrBnd->*place)() < (found.OchiStBnd->*place)())
            std::swap(found.OchiStBnd, found.OchiDrBnd);
        found.PrTocPrindere1 = line.Profil1();
        found.PrTocPrindere2 = line.Profil2();
        // Makes the first fixing that of the top or right end, whichever way the line was drawn. Y
        // grows downwards: an upright line from P1.Y = 1400 to P2.Y = 0 has its top at P2, so the
        // two are swapped.
        if (isUpright ? line.P2.Y <= line.P1.Y : line.P2.X > line.P1.X)
            std::swap(found.PrTocPrindere1, found.PrTocPrindere2);
    }
    // Has to follow the swap above, since each side is looked up in the opening that ends up in
    // that place.
    found.LaturaBandou = found.OchiStBnd->FormaNereg()->Latura();
    found.LaturaBandouBnd =
        found.OchiDrBnd->FormaNereg()->LaturaDupaIDProfil(line.Profil.IDUnicProfil);
}

// A plain opening knows the profiles around it, so an upright mullion takes those above and below,
// and a horizontal one those to the right and left, in the same order as for a shaped one.
void DescribePlainMullion(TBandouIdentificat& found) {
    const TOchi& opening = *found.OchiBnd;
    const bool isUpright = opening.FImpartire == imVERTICAL;
    found.TipImpBandou = opening.FImpartire;
    found.PrTocPrindere1 = isUpright ? opening.FProfilSus : opening.FProfilDr;
    found.PrTocPrindere2 = isUpright ? opening.FProfilJos : opening.FProfilSt;
}

} // namespace

TComandaCFU* IdentificaComanda(const TDeOptimizat& piece, const TComenzi& orders) {
    // A code of 0 means that the piece has none, and must not match an order that has none either.
    // When no order has the code, the first one with the same offer is taken.
    TComandaCFU* byCode = FirstThat(orders, [&](const TComandaCFU& order) {
        return piece.CodUnicComanda > 0 && order.FCodUnic == piece.CodUnicComanda;
    });
    return byCode ? byCode : FirstThat(orders, [&](const TComandaCFU& order) {
        return order.FIDUnicOferta == piece.IDUnicOferta;
    });
}

TFerUsaIdentificata IdentificaFerUsa(const TDeOptimizat& piece, const TComenzi& orders) {
    const TComandaCFU* order = IdentificaComanda(piece, orders);
    if (!order)
        return {};
    TFerUsaIdentificata found;
    // Windows of a panel have positions from 1000 up: 2003 / 1000 gives panel 2, while the window
    // itself is looked up by the full 2003. The panel can thus be found although the window isn't.
    if (piece.PozFerUsa >= 1000)
        found.Panou = order->PanouDupaPozitie(piece.PozFerUsa / 1000);
    found.FerUsa = order->FereastraUsaDupaPozitie(piece.PozFerUsa);
    if (found.FerUsa)
        found.Rama = IdentificaRama(piece, *found.FerUsa);
    return found;
}

TRama* IdentificaRama(const TDeOptimizat& piece, const TFereastraUsa& window) {
    const int id = piece.IDUnicProfilBazaOricare();
    // Only the frame's root opening is asked: through its shape if it has one, otherwise by
    // comparing the id with the profiles of its sides.
    return FirstThat(window.FRame, [id](const TRama& frame) {
        const TOchi& root = *frame.Ochi();
        if (const TFormaNereg* shape = root.FormaNereg())
            return shape->AreIDUnicProfil(id);
        return std::ranges::count(root.ProfileLaturi(), id, &TProfil::IDUnicProfil) > 0;
    });
}

TAccessoryPlace IdentificaAccesoriu(const TDeOptimizat& piece, const TComenzi& orders) {
    const TComandaCFU* order = IdentificaComanda(piece, orders);
    return order ? AccesoriiDupaCodElm(*order, piece.PrimulCodUnicElement) : TAccessoryPlace();
}

TBandouIdentificat IdentificaBandou(const TDeOptimizat& piece, const TFereastraUsa& window) {
    const int id = piece.IDUnicProfilBazaOricare();
    TBandouIdentificat found;
    for (const TBandouSort& mullion : window.Bandouri()) {
        TImpartLat* line = mullion.PImpLat();
        // A mullion with a line of its own is compared through that line's profile, a plain one
        // directly by id.
        if (line ? !line->Profil.AreIDUnicProfilOricare(id) : mullion.Profil().IDUnicProfil != id)
            continue;
        found.OchiBnd = mullion.Ochi;
        found.IndexBandou = mullion.IndexBnd;
        found.OchiStBnd = mullion.Ochi1();
        found.OchiDrBnd = mullion.Ochi2();
        found.ProfilBandou = mullion.Profil();
        // Both functions read what was filled in above, so they come last.
        line ? DescribeShapedMullion(found, *line) : DescribePlainMullion(found);
        break;
    }
    // Without a match this still holds its defaults: null pointers and an index of -1.
    return found;
}

TDeOptimizat* IdentificaProfilDO(const TLatura& side, int nrBucataFereastra,
                                 TArrayOfTListaProfile& plan) {
    const TComandaCFU* order = side.ParinteComanda();
    if (!order)
        return nullptr;
    const int position = side.ParinteFereastraUsa()->FPozitie;
    const TTipProfilSimplu kind = TipProfilSimplu(side.FProfil.TipProfilConsDeb);
    for (TListaProfile& profile : plan)
        for (TOptimizat& bar : profile.Opti)
            for (TDeOptimizat& piece : bar.Profile)
                if (piece.PozFerUsa == position && piece.NrBucataFereastra == nrBucataFereastra &&
                    piece.IDUnicProfilBazaOricare() == side.FProfil.IDUnicProfil &&
                    piece.TipProfilSimplu == kind &&
                    IDUnicOfertaSauCodUnic(*order, piece.IDUnicOferta, piece.CodUnicComanda))
                    return &piece;
    return nullptr;
}

QStringList CompleteazaCoduriBareFerUsa(const TFereastraUsa& window) {
    const TComandaCFU* order = window.ParinteComanda();
    if (!order)
        return {};
    // The pieces of a window have consecutive codes. With code 500 and 3 pieces the range is 500
    // up to but not including 503. The sum is made in 64 bits so that it can't overflow an int.
    return window.FOVEng.DateOVTarkon().CompleteazaCoduriBareCuFiltru(
        "IDUnicOferta=:1 AND CodUnicElement>=:2 AND CodUnicElement<:3",
        {order->FIDUnicOferta, window.FCodUnicElement,
         qint64(window.FCodUnicElement) + window.FNrBucati});
}
