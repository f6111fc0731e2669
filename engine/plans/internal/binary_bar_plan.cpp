/*
 * Reads a bar plan from its binary form, versions 2 to 7, as nested lists: profiles, their bars,
 * and the pieces on each bar. Values are taken strictly in sequence, so the order of the Read and
 * Skip calls is the format itself. Version 7 put further values in a table of names behind each
 * piece; bars and profiles look theirs up in the table of the last piece read, which is why they
 * do so after their lists. MachineOf derives the machine's settings from the finished profile
 * settings.
 */
#include "engine/plans/internal/binary_bar_plan.h"

#include "engine/plans/plan_bytes.h"
#include "platform/base/code_pages.h"
#include "platform/data/client_dataset.h"

#include <cmath>

namespace {

/// 0 without a header that is known.
int VersionOf(const QByteArray& content) {
    for (int version = 2; version <= 7; ++version) {
        // A length of 9, then "Barlux 0" and a digit; the 12 counts the 4 bytes of the length and
        // the 8 characters.
        if (content.startsWith(QByteArray("\x09\0\0\0Barlux 0", 12) + QByteArray::number(version)))
            return version;
    }
    return 0;
}

/// What version 7 added stands in a small table behind each piece, also what is its bar's or its
/// profile's. A name that is missing reads as 0 or empty.
class TNamedValues {
public:
    TNamedValues() = default;
    explicit TNamedValues(QByteArrayView packet) {
        if (packet.isEmpty())
            return;
        TClientDataSet table;
        table.LoadFromBytes(packet.toByteArray());
        const TField &name = table.FieldByName("Cod"), &number = table.FieldByName("ValFloat"),
                     &text = table.FieldByName("ValString");
        // Runs from the last row to the first, so that when a name occurs twice the first row
        // overwrites the later one and wins.
        for (table.Last(); !table.Bof(); table.Prior())
            FValues[name.AsString()] = {number.AsFloat(), text.AsString()};
    }

    void Get(const QString& name, QString& value) const { value = FValues.value(name).second; }
    // The text decides, not the number: any text that is not empty means true, even "0".
    void Get(const QString& name, bool& value) const {
        value = !FValues.value(name).second.isEmpty();
    }
    void Get(const QString& name, double& value) const { value = FValues.value(name).first; }
    void Get(const QString& name, int& value) const {
        const double number = FValues.value(name).first;
        // Converting a double outside the range of int is undefined, so such a number becomes 0.
        // So does one that is not a number, as its comparison fails. Fractions are cut off.
        value = std::abs(number) <= INT_MAX ? int(number) : 0;
    }
    void Get(const QString& name, QDateTime& value) const {
        value = DateOfDayNumber(FValues.value(name).first);
    }

private:
    QHash<QString, std::pair<double, QString>> FValues;
};

void TakeNamedValues(const TNamedValues& values, TDeOptimizat& piece) {
// The member's name is also the key in the saved table, so renaming a member would make the value
// of existing plans read as 0 or empty, without an error. A name that is absent overwrites the
// member too.
#define GET(name) values.Get(QStringLiteral(#name), piece.name)
    GET(CodClient), GET(CodPunctOfertare), GET(ObsOferta), GET(Dealer), GET(CodUnicOferta);
    GET(OrasLivrare), GET(JudetLivrare), GET(TaraLivrare), GET(DataMontaj);
    GET(DZ_Cod), GET(DZ_Denumire), GET(CodIntern2Comanda), GET(CodIntern3Comanda), GET(Label_Cod);
    GET(Sertar_v2), GET(Carucior_v2), GET(Sertar_v2_FerUsa), GET(Carucior_v2_FerUsa);
    GET(ID_Sertare_Cercevele), GET(ID_Sertare_Cercevele_v2), GET(ID_Sertare_Bagheta);
    GET(ID_Sertare_Bagheta_Ochi), GET(ID_Sertare_BaghetaCuOchi);
    GET(ToateSertareleFer), GET(ToateCarutSertarV2Fer);
    GET(CodPrindereA), GET(CodPrindereB), GET(DenImbinareA), GET(DenImbinareB);
    GET(Denumire), GET(PrimulCodUnicElement), GET(NrBucataFereastra), GET(CotaManer);
    GET(LungTaiereAfisata), GET(LungTotalAfisata), GET(LungInteriorAfisata), GET(LungTotal_GrosT);
    GET(LungOtel_Nerotunjit), GET(swLungimeModificata), GET(swFaraArmatura);
    GET(loc_CotaManer), GET(loc_Info), GET(loc_UnealtaSuruburi), GET(loc_DenumirePrag);
    GET(loc_CategorieCuloare), GET(loc_SurubArmatura), GET(loc_NrLaturiDebavurare);
    GET(loc_TextTocFix), GET(loc_TextTocFaraCcv), GET(loc_TextAreBandou), GET(loc_TextFaraArmatura);
    GET(loc_PozProfilSimplu), GET(loc_NrOchi);
#undef GET
    // The key differs from the member's name, so the macro cannot serve here.
    values.Get("ID_Sertare_Bagheta_v2", piece.ID_Sertare_Bagheta_v2CuOchi);
    // The first code is among the values read in sequence by ReadPiece; the table holds the others
    // as CodOtel1, CodOtel2 and so on.
    for (size_t i = 1; i < piece.CodOtel.size(); ++i)
        values.Get("CodOtel" + QString::number(i), piece.CodOtel[i]);
}

class TBinaryPlanReader {
public:
    TBinaryPlanReader(QByteArrayView content, int version) : FBytes(content), FVersion(version) {}

    TArrayOfTListaProfile ReadPlan() {
        // The header has the form of a counted text, so it can be passed over as one.
        Skip<QString>(); // the header
        return ReadList(&TBinaryPlanReader::ReadProfile);
    }

private:
    TListaProfile ReadProfile();
    void ReadSettings(TSetariProfile& setari);
    TOptimizat ReadBar();
    TDeOptimizat ReadPiece();

    void ReadOne(QString& text) { text = DecodeText(FBytes.TakeCounted(), InstalledCodePage); }
    void ReadOne(bool& flag) { flag = FBytes.Take<quint8>() != 0; }
    void ReadOne(QDateTime& date) { date = DateOfDayNumber(FBytes.Take<double>()); }
    // The width taken is that of the member's type. Giving a member another numeric type would
    // shift everything read after it.
    template <class TNumber>
    void ReadOne(TNumber& number) {
        number = FBytes.Take<TNumber>();
    }
    void Read(auto&... values) { (ReadOne(values), ...); }
    // For stored values that have no member here. The type still matters, since it tells how many
    // bytes to pass.
    template <class T>
    void Skip() {
        T unused;
        ReadOne(unused);
    }
    template <class T>
    std::vector<T> ReadList(T (TBinaryPlanReader::*read)()) {
        std::vector<T> items;
        for (int left = FBytes.TakeCount(); left > 0; --left)
            items.push_back((this->*read)());
        return items;
    }

    TPlanBytes FBytes;
    int FVersion;
    bool FIsSteel = false;     ///< of the profile that is being read
    TNamedValues FNamedValues; ///< of its last piece
};

TListaProfile TBinaryPlanReader::ReadProfile() {
    TListaProfile p;
    Read(p.Serie, p.Cod, p.CodMasina, p.CodCuloare, p.Culoare.Baza, p.Denumire, FIsSteel,
         p.C_Total);
    Read(p.StocBare, p.StocCapeti, p.BareRamase);
    Skip<bool>();
    ReadSettings(p.Setari);
    // Keeps the values of the previous profile's last piece from being taken for this one when it
    // has no pieces. Before version 7 it stays empty, so the lookups below give 0 or empty text.
    FNamedValues = {};
    // Reading the bars also fills FNamedValues, on which the lookups further down depend.
    p.Opti = ReadList(&TBinaryPlanReader::ReadBar);
    Skip<double>();
    Read(p.IndiceOpti, p.vPierdere, p.vCapeti, p.vNrCapetiIn, p.vNrCapetiOut, p.vNrBareIn);

    FNamedValues.Get("WS_PierdereLaInceput", p.Setari.PierdereLaInceput);
    FNamedValues.Get("WS_PierdereLaSfarsit", p.Setari.PierdereLaSfarsit);
    FNamedValues.Get("WP_CodBacSudura", p.Setari.CodBacSudura);
    FNamedValues.Get("WP_CodCuloareAfisata", p.CodCuloareAfisata);
    FNamedValues.Get("WP_CuloareAfisata", p.CuloareAfisata);
    // Comes last because it copies PierdereLaInceput and PierdereLaSfarsit, which have just been
    // looked up.
    p.SetariCNC = MachineOf(p.Setari);
    return p;
}

void TBinaryPlanReader::ReadSettings(TSetariProfile& setari) {
    Read(setari.GrosimeDisc, setari.GrosimeDiscDubla, setari.NrMinimBare);
    Skip<int>();
    Read(setari.Domeniu2, setari.LungMinCapeti, setari.OptimizareDubla, setari.ComandaUtilaje);
    Skip<bool>();
    Read(setari.Grupare);
}

TOptimizat TBinaryPlanReader::ReadBar() {
    TOptimizat bar;
    Read(bar.Lung, bar.Bara);
    bar.Profile = ReadList(&TBinaryPlanReader::ReadPiece);
    Read(bar.LungRamas, bar.swCeARamasEsteRest);
    // Has to follow the list of pieces, since the bar's value stands in the table behind its last
    // piece.
    FNamedValues.Get("WO_swRestulSeTaieInDoua", bar.swRestulSeTaieInDoua);
    return bar;
}

TDeOptimizat TBinaryPlanReader::ReadPiece() {
    TDeOptimizat p;
    // Steel is a property of the profile and is not stored with the piece, so ReadProfile leaves
    // it in FIsSteel before the bars are read.
    p.swEsteOtel = FIsSteel;
    Read(p.LungTaiere, p.LungTotal, p.LungInitial, p.LungInterior, p.CodOtel[0], p.LungOtel);
    p.LungTaiereOrig = p.LungTaiere;
    Read(p.Unghi1, p.Unghi2, p.Unghi1Afisat, p.Unghi2Afisat, p.Unghi1Bold, p.Unghi2Bold);
    Read(p.swUnghi1Null, p.swUnghi2Null, p.PozProfil, p.AreManer, p.GrosT);
    Read(p.NumeCom, p.NumeClient, p.Obiect, p.TipObj, p.CodObiect, p.Amplasare);
    Read(p.IDUnicClient, p.IDUnicOferta, p.NrOferta, p.DataLivrare, p.CodUnicComanda);
    // The version checks stand where the values lie in the bytes. Moving one would put all later
    // values of the piece out of step.
    if (FVersion >= 3)
        Read(p.CodCicluProd);
    Read(p.CodInternComanda, p.Sertar);
    if (FVersion >= 6)
        Read(p.ID_Rama);
    Read(p.PozObj, p.PozFerUsa, p.ImagineObj, p.TipProfilPVC);
    // Version 2 has a text in this place, which is passed over, and -1 remains to say that there
    // is no number.
    p.IDUnicProfil = -1;
    if (FVersion >= 3)
        Read(p.IDUnicProfil);
    else
        Skip<QString>();
    if (FVersion >= 4)
        Read(p.Lung_Alaturi);
    if (FVersion >= 5) {
        Read(p.NrUnicProfil, p.CodUnicElement, p.Fero_Marca, p.Fero_Desc, p.Fero_Set, p.ID_FerUsa);
        Read(p.C_OtelA, p.C_OtelB, p.C_DifA, p.C_DifB);
        Read(p.C_SuduraA, p.C_SuduraB, p.C_DifTotA, p.C_DifTotB);
    }
    if (FVersion >= 7) {
        // Replaces the table of the piece before, so that after a list is read the table of its
        // last piece is at hand.
        FNamedValues = TNamedValues(FBytes.TakeCounted());
        TakeNamedValues(FNamedValues, p);
    } else {
        // Older content has no table: the steel is taken as cut square at 90, and the delivery
        // date stands in for DataMontaj.
        p.Unghi1Otel = p.Unghi2Otel = 90;
        p.DataMontaj = p.DataLivrare;
    }
    return p;
}

} // namespace

// Content that is empty or has no known header answers an empty list and raises nothing, so a
// caller cannot tell it from a plan without profiles.
TArrayOfTListaProfile ReadBinaryBarPlan(const QByteArray& content) {
    const int version = VersionOf(content);
    if (version == 0)
        return {};
    return TBinaryPlanReader(content, version).ReadPlan();
}

// Copies six values one to one and leaves the machine's other settings at their defaults. It is a
// copy, so a later change to the profile's settings needs another call.
TSetariCNC MachineOf(const TSetariProfile& setari) {
    TSetariCNC machine;
    machine.Deb_GrosimeDisc = setari.GrosimeDisc;
    machine.Deb_GrosimeDiscDubla = setari.GrosimeDiscDubla;
    machine.Deb_PierdereLaInceput = setari.PierdereLaInceput;
    machine.Deb_PierdereLaSfarsit = setari.PierdereLaSfarsit;
    machine.Deb_IndreaptaRest = setari.IndreaptaRest;
    machine.Deb_IndreaptaSiPierderea = setari.IndreaptaSiPierderea;
    return machine;
}
