/*
 * Turns one row of the cut list into a piece to be cut, either the profile itself or its steel.
 * The columns that share a field's name are copied first, then lengths and angles, then the
 * position, and last the drawers and carts. The order matters because later steps read what
 * earlier ones left in the piece: the drawer lookup uses the side, which the position step may
 * have swapped.
 */
#include "engine/calc/optimisers/bars/internal/cut_list_row.h"

#include "engine/functions/production.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

namespace {

// The last branch casts the integer, which serves numbers and enumerations alike; a type without a
// branch of its own must be convertible from int.
template <class T>
T ValueOf(const TCutListRow& row, const QString& column) {
    if constexpr (std::is_same_v<T, QString>)
        return row.Text(column);
    else if constexpr (std::is_same_v<T, QDateTime>)
        return row.Date(column);
    else if constexpr (std::is_same_v<T, double>)
        return row.Real(column);
    else if constexpr (std::is_same_v<T, bool>)
        return row.Flag(column);
    else
        return T(row.Integer(column));
}

// The included list expands once per entry: LISTED becomes an assignment from the column of the
// same name, while SAVED and UNSAVED expand to nothing. A new LISTED field therefore needs a
// column in the cut list too.
void TakeListedFields(const TCutListRow& row, TDeOptimizat& piece) {
#define LISTED(type, name) piece.name = ValueOf<type>(row, QStringLiteral(#name));
#define SAVED(type, name)
#define UNSAVED SAVED
#include "engine/plans/piece_fields.inc"
#undef UNSAVED
#undef SAVED
#undef LISTED
    for (size_t i = 0; i < piece.LabelCod.size(); ++i) {
        piece.LabelCod[i] = row.Text("LabelCod" + QString::number(i));
        piece.LabelVal[i] = row.Text("LabelVal" + QString::number(i));
    }
    piece.SertarMax = row.Integer("MaxID_Sertar");
    piece.PozObj = row.Integer("PozObiect");
    piece.ImagineObj = row.Text("Imagine");
    piece.NumeCom = row.Text("FisierComanda");
    piece.ObsOferta = row.Text("ObjObsOferta");
    piece.OrasLivrare = row.Text("ObjOrasLivrare");
    piece.JudetLivrare = row.Text("ObjJudetLivrare");
    piece.TaraLivrare = row.Text("ObjTaraLivrare");
    piece.Dealer = row.Text("ObjDealer");
    piece.OrdineDebitare = row.Integer("Ordine");
    // Any text in the column turns this on, even "0".
    piece.DeschidereExt = !row.Text("DeschidereExt").isEmpty();
    piece.NrUnicProfil = -1;
    // Summed from the allowances as they stand now; when TCuttingMachine::Prepare later adds to
    // C_DifA or C_DifB, these totals don't follow by themselves.
    piece.C_DifTotA = piece.C_DifA + piece.C_SuduraA;
    piece.C_DifTotB = piece.C_DifB + piece.C_SuduraB;
}

/// 0 when the steel has none, and is cut square.
double SteelAngle(const TCutListRow& row, const QString& column) {
    const double angle = row.Real(column);
    return std::abs(angle) <= 0.01 ? 0 : angle;
}

double OrSquare(double angle) {
    return angle == 0 ? 90 : angle;
}

void TakeSteel(const TCutListRow& row, TDeOptimizat& piece) {
    // One column serves as all four lengths. The shown angles keep 0 for a steel that has none,
    // while the cutting angles become 90.
    piece.LungTaiere = piece.LungTotal = piece.LungInitial = piece.LungInterior = row.Real("LungO");
    piece.Unghi1Afisat = SteelAngle(row, "Unghi1Otel");
    piece.Unghi2Afisat = SteelAngle(row, "Unghi2Otel");
    piece.swUnghi1Null = piece.Unghi1Afisat == 0;
    piece.swUnghi2Null = piece.Unghi2Afisat == 0;
    piece.Unghi1 = OrSquare(piece.Unghi1Afisat);
    piece.Unghi2 = OrSquare(piece.Unghi2Afisat);
    piece.UnghiBeta1 = piece.UnghiBeta2 = 90;
    piece.TipProfilPVC = piece.TipProfil;
    piece.CotaManer = row.Real("CotaManerO");
}

void TakeProfile(const TCutListRow& row, TDeOptimizat& piece) {
    piece.LungTaiereOrig = row.Real("LungPOrig");
    piece.LungTaiere = row.Real("LungP");
    piece.LungTotal = row.Real("LungPTotal");
    piece.LungInitial = row.Real("LungPInitial");
    piece.LungInterior = row.Real("LungPInterior");
    piece.CotaManer = row.Real("CotaManerP");
    piece.LungBandouFrezat = row.Real("LungBandouFrezat");
    piece.Lung_Alaturi = row.Real("Lung_Alaturi");
    piece.UnghiA = row.Real("UnghiA");
    piece.UnghiB = row.Real("UnghiB");
    piece.Unghi1 = row.Real("Unghi1");
    piece.Unghi2 = row.Real("Unghi2");
    piece.UnghiBeta1 = row.Real("UnghiBeta1");
    piece.UnghiBeta2 = row.Real("UnghiBeta2");
    piece.Unghi1Afisat = row.Real("Unghi1Afisat");
    piece.Unghi2Afisat = row.Real("Unghi2Afisat");
    piece.InvSensLaDescExt = row.Flag("InvSensLaDescExt");

    piece.LungOtel = row.Real("LungO");
    piece.LungOtel_Nerotunjit = row.Real("LungO_Nerotunjit");
    // The steel's angles are kept apart from the profile's own Unghi1 and Unghi2, with 90 where
    // the row has none.
    piece.Unghi1Otel = OrSquare(SteelAngle(row, "Unghi1Otel"));
    piece.Unghi2Otel = OrSquare(SteelAngle(row, "Unghi2Otel"));
    for (int i = 0; i < SteelsOfAProfile; ++i) {
        const QString digit = QString::number(i);
        piece.CodOtel[i] = row.Text("CodO" + digit);
        piece.DenOtel[i] = row.Text("DenO" + digit);
        piece.DenOtelS[i] = row.Text("DenO" + digit + "Scurta");
    }
}

/// A machine may want the frame of a window that opens outwards as it is seen from outside.
void TakePosition(const TCutListRow& row, TDeOptimizat& piece, const TPieceSource& source) {
    piece.PozProfil = row.Text("PozProfil");
    piece.PozProfilSimplu = row.Text("PozProfilSimplu");
    piece.PozProfilSimpluRO = row.Text("PozProfilSimpluRO");
    // The test uses the field that holds the fixed codes "St" and "Dr"; the other two receive
    // texts from source.RS. All three change together, and any other position is left alone.
    const bool isLeft = piece.PozProfilSimpluRO == "St";
    if (source.Machine.InvStDrLaTocExt && piece.DeschidereExt && RO_ProfilToc(piece.TipProfil) &&
        (isLeft || piece.PozProfilSimpluRO == "Dr")) {
        piece.PozProfil = piece.PozProfilSimplu =
            isLeft ? source.RS.rsPPDreapta : source.RS.rsPPStanga;
        piece.PozProfilSimpluRO = isLeft ? "Dr" : "St";
    }
}

/// Each number of a list as "cart-drawer".
QStringList CartsOf(const QString& drawers, const TDataSet* racks,
                    const QString& profileType = {}) {
    QStringList carts;
    for (const int number : ListaIntregiDinText(drawers, ",")) {
        // The lookup answers the drawer first and the text turns the two round: drawer "3" in cart
        // 1 gives "1-3".
        const auto [drawer, cart] = GenereazaSertarCarucior(racks, number, {}, profileType);
        carts.append(QString::number(cart) + "-" + drawer);
    }
    return carts;
}

// Pairs drawers and openings by position: drawers 4, 5 and 6 with openings "L,R" give "4L, 5R, 6".
// Surplus openings are dropped.
QString WithOpenings(QStringList drawers, const QString& openings) {
    const TStringList names = ImparteTextInLista(openings, ',', false);
    for (int i = 0; i < std::min<qsizetype>(drawers.size(), names.Count()); ++i)
        drawers[i] += names[i];
    return drawers.join(", ");
}

void TakeDrawers(const TCutListRow& row, TDeOptimizat& piece, const TPieceSource& source) {
    const bool isBead = piece.TipProfil == "Bagheta" || piece.TipProfil == "PrSupBagheta";
    piece.Sertar = row.Integer(isBead && source.Machine.SertarBaghetaSeparat ? "ID_SertarBagheta"
                                                                             : "ID_Sertar");
    // Only the piece's own drawer is looked up with its side and type; the others pass blanks. The
    // machine's settings may be null here and go to the lookup as they are.
    const auto place = [&](QString& drawer, int& cart, int number, bool isOwn = false) {
        const TSertarCarucior found = GenereazaSertarCarucior(
            source.Racks, number, isOwn ? piece.PozProfilSimpluRO : QString(),
            isOwn ? piece.TipProfil : QString());
        drawer = found.Sertar;
        cart = found.Carucior;
    };
    place(piece.Sertar_v2, piece.Carucior_v2, piece.Sertar, true);
    place(piece.Sertar_v2_FerUsa, piece.Carucior_v2_FerUsa, piece.ID_FerUsa);
    place(piece.Sertar_v2_Bnd, piece.Carucior_v2_Bnd, piece.SertarBnd);
    place(piece.Sertar_v2_PrSup, piece.Carucior_v2_PrSup, piece.ID_SertarPrSup);

    piece.ID_Sertare_Cercevele_v2 = CartsOf(piece.ID_Sertare_Cercevele, source.Racks).join(", ");
    piece.ToateCarutSertarV2Fer = CartsOf(piece.ToateSertareleFer, source.Racks).join(", ");
    piece.ID_Sertare_BaghetaCuOchi =
        WithOpenings(ImparteTextInLista(piece.ID_Sertare_Bagheta, ',', true).Lines(),
                     piece.ID_Sertare_Bagheta_Ochi);
    // The same openings go to the plain drawer numbers above and to the cart texts here, so both
    // lists must keep the order of ID_Sertare_Bagheta.
    piece.ID_Sertare_Bagheta_v2CuOchi = WithOpenings(
        CartsOf(piece.ID_Sertare_Bagheta, source.Racks, "Bagheta"), piece.ID_Sertare_Bagheta_Ochi);
}

} // namespace

TDeOptimizat CompleteazaDeOptimizatDinRand(const TCutListRow& row, bool isSteel,
                                           const TPieceSource& source) {
    TDeOptimizat piece;
    piece.swEsteOtel = isSteel;
    TakeListedFields(row, piece);
    (isSteel ? TakeSteel : TakeProfile)(row, piece);
    piece.Denumire = isSteel || source.Profile.Setari.swDenProfilDinStoc ? source.Profile.Denumire
                                                                         : row.Text("DenP");
    // Copied before the saw has its say: TCuttingMachine::Prepare may lengthen the originals, and
    // these keep what the list gave.
    piece.LungTaiereAfisata = piece.LungTaiere;
    piece.LungTotalAfisata = piece.LungTotal;
    piece.LungInteriorAfisata = piece.LungInterior;
    TakePosition(row, piece, source);
    TakeDrawers(row, piece, source);
    return piece;
}
