/*
 * Turns a saved optimisation into profiles with their settings, stock, bars and pieces. Content
 * that opens as XML is parsed here, and the rest goes to the binary reader. The readers work from
 * the root down, and each value passes through a Read overload chosen by the type of its field. A
 * missing node is handed on as null and reads as empty text, so older plans need no separate path.
 * The version found at the root decides whether the profile or the piece tells if it is steel.
 */
#include "engine/plans/saved_bar_plan.h"

#include "engine/plans/internal/binary_bar_plan.h"
#include "engine/plans/plan_bytes.h"
#include "foundation/text/conversions.h"
#include "foundation/xml/xml_document.h"

namespace {

void Read(const QString& text, QString& value) {
    value = text;
}
void Read(const QString& text, int& value) {
    value = TextInIntegerDef(text);
}
void Read(const QString& text, qint64& value) {
    // Empty text gives 0 before any conversion is tried, since a missing node arrives here as
    // empty text.
    value = text.isEmpty() ? 0 : TextInInt64(text);
}
void Read(const QString& text, bool& value) {
    value = TextInBoolean(text);
}
void Read(const QString& text, double& value) {
    value = TextInRealNanInf(text);
}
/// A day number, or a date written out.
void Read(const QString& text, QDateTime& value) {
    // Empty text goes the way of the day numbers, where 0 means no date.
    if (text.isEmpty() || EsteNumarReal(text))
        value = DateOfDayNumber(TextCuPunctInReal(text));
    else
        value = DataOraDinText(text);
}
template <class TEnum>
requires std::is_enum_v<TEnum>
void Read(const QString& text, TEnum& value) {
    value = TEnum(TextInIntegerDef(text));
}

// The value is assigned even when the node is null, so a default that the record held before
// doesn't survive the call.
template <class T>
void Read(const TOVXMLNode* node, const QString& name, T& value) {
    Read(node ? node->GetAttribute(name) : QString(), value);
}

// The attribute is called exactly like the field, so renaming a field changes what is looked for
// in saved plans. It needs a variable `node` in scope and brings its own semicolon.
#define READ(record, name) Read(node, QStringLiteral(#name), record.name);

const TOVXMLNode* Child(const TOVXMLNode* node, const QString& name) {
    return node ? node->FindNode(name) : nullptr;
}

/// The numbered children of a list.
auto ReadList(const TOVXMLNode* list, const QString& prefix, const auto& read) {
    int length = 0;
    Read(list, "Length", length);
    std::vector<decltype(read(list))> items;
    // Length is trusted only up to the number of children: a Length of 1000 over 3 children gives
    // 3 rounds, and a null list gives none.
    for (int i = 0; list && i < std::min(length, list->Count()); ++i) {
        const QString name = prefix + QString::number(i);
        const TOVXMLNode* inPlace = list->GetNode(i);
        // The child at the same place is tried first, which spares a search by name. For i = 2 in
        // "Opti_" that is child 2 if it is called Opti_2; otherwise the name is looked up in the
        // whole list.
        items.push_back(read(inPlace->Name() == name ? inPlace : list->FindNode(name)));
    }
    return items;
}

TSetariProfile ReadSetari(const TOVXMLNode* node) {
    TSetariProfile setari;
    READ(setari, GrosimeDisc)
    READ(setari, GrosimeDiscDubla)
    READ(setari, NrMinimBare)
    READ(setari, Domeniu2)
    READ(setari, LungMinCapeti)
    READ(setari, PierdereLaInceput)
    READ(setari, PierdereLaSfarsit)
    READ(setari, IndreaptaRest)
    READ(setari, IndreaptaSiPierderea)
    READ(setari, OptimizareDubla)
    READ(setari, OptimizareSimplaPeUltimaBaraDacaIntra)
    READ(setari, ComandaUtilaje)
    READ(setari, Grupare)
    READ(setari, GrupaSertarRest)
    READ(setari, swDenProfilDinStoc)
    READ(setari, IgnoraMsgFolosit)
    READ(setari, CodBacSudura)
    READ(setari, LimitaVechimeRest)
    return setari;
}

/// What pieces once had under other names, or not at all.
void ReadOlderNames(const TOVXMLNode& node, TDeOptimizat& piece) {
    // Needs the fields that were saved under their present names to be read already, as
    // TipProfilSimplu is copied from the piece and not from the node.
    if (!node.HasAttribute("TipProfilSimpluDupaUtilizare"))
        piece.TipProfilSimpluDupaUtilizare = piece.TipProfilSimplu;
    if (!node.HasAttribute("IDUnicProfil"))
        Read(&node, "ID_Profil", piece.IDUnicProfil);
    // Without CampSupXML the extra fields are spread over numbered attributes. The size of the
    // list gives the next number, so an empty list starts at CampSup0Denumire and each append
    // moves on by one. The condition doesn't change inside the loop; the first empty name ends it.
    while (!node.HasAttribute("CampSupXML")) {
        const QString field = "CampSup" + QString::number(piece.CampSup.size());
        const QString name = node.GetAttribute(field + "Denumire");
        if (name.isEmpty())
            break;
        piece.CampSup.append({name, node.GetAttribute(field + "Valoare")});
    }
}

/// Before version 9 only the profile tells whether it is steel.
TDeOptimizat ReadPiece(const TOVXMLNode* node, std::optional<bool> isSteel) {
    TDeOptimizat piece;
// The list of fields is included with these meanings: SAVED and LISTED both read the attribute,
// UNSAVED leaves the field at its default. A field added to the list is thus read here according
// to its kind.
#define SAVED(type, name) READ(piece, name)
#define LISTED SAVED
#define UNSAVED(type, name)
#include "engine/plans/piece_fields.inc"
#undef UNSAVED
#undef LISTED
#undef SAVED
    // The size of CodOtel sets the range for all five arrays, so the others must be at least as
    // long.
    for (size_t i = 0; i < piece.CodOtel.size(); ++i) {
        const QString digit = QString::number(i);
        Read(node, "CodOtel" + digit, piece.CodOtel[i]);
        Read(node, "DenOtel" + digit, piece.DenOtel[i]);
        Read(node, "DenOtel" + digit + "S", piece.DenOtelS[i]);
        Read(node, "LabelCod" + digit, piece.LabelCod[i]);
        Read(node, "LabelVal" + digit, piece.LabelVal[i]);
    }
    if (node)
        ReadOlderNames(*node, piece);
    // Stays after the reading of the fields, so that the profile's answer wins over the piece's
    // own. Without one the piece keeps what it has.
    piece.swEsteOtel = isSteel.value_or(piece.swEsteOtel);
    return piece;
}

// `readPiece` already carries the profile's steel flag, so a bar needs to know nothing of
// versions.
TOptimizat ReadBar(const TOVXMLNode* node, const auto& readPiece) {
    TOptimizat bar;
    READ(bar, Lung)
    READ(bar, Bara)
    READ(bar, LungRamas)
    READ(bar, swCeARamasEsteRest)
    READ(bar, swRestulSeTaieInDoua)
    READ(bar, LungRest2)
    READ(bar, SertarRestIntrat)
    READ(bar, IDRestIntrat)
    READ(bar, CodCicluProdRestIntrat)
    READ(bar, NrFisierCNCRestIntrat)
    READ(bar, ID_InStoc)
    READ(bar, SertarRestRezultat)
    READ(bar, SertarRest2Rezultat)
    READ(bar, IDRestRezultat)
    READ(bar, IDRest2Rezultat)
    READ(bar, ID_InStocRestRezultat)
    READ(bar, ID_InStocRest2Rezultat)
    READ(bar, CodCicluProdRestRezultat)
    READ(bar, NrFisierCNCRestRezultat)
    READ(bar, swLMT2)
    bar.Profile = ReadList(Child(node, "Debitare"), "Debitare_", readPiece);
    return bar;
}

void ReadDescription(const TOVXMLNode* node, TListaProfile& profile) {
    READ(profile, Marca)
    READ(profile, SerieBD)
    READ(profile, Serie)
    READ(profile, Cod)
    READ(profile, SufixCod)
    READ(profile, CodMasina)
    READ(profile, Denumire)
    READ(profile, TipProfil)
    READ(profile, TipProfilSimplu)
    Read(node, "Culoare", profile.Culoare.Baza);
    // The parts of the colour lie inside profile.Culoare under names that differ from their
    // attributes, so READ can't serve for them.
    Read(node, "CuloareAplInt", profile.Culoare.AplInt);
    Read(node, "CuloareAplExt", profile.Culoare.AplExt);
    Read(node, "CuloareAplFlt", profile.Culoare.AplFlt);
    READ(profile, CategorieCuloare)
    READ(profile, CodCuloare)
    READ(profile, DenCuloare)
    READ(profile, CuloareInt)
    READ(profile, CuloareExt)
    READ(profile, CodCuloareAfisata)
    READ(profile, CuloareAfisata)
    READ(profile, C_Total)
    READ(profile, C_Latime)
    READ(profile, C_Buza)
    READ(profile, OptiPtConsum)
    READ(profile, ImpartPrInDebLaBara)
}

void ReadStock(const TOVXMLNode* node, TListaProfile& profile) {
    READ(profile, NrStoc)
    READ(profile, StocBare)
    READ(profile, StocCapeti)
    READ(profile, BareRamase)
    READ(profile, LungBaraMax)
    int lengths = 0;
    Read(node, "Length_BareStoc", lengths);
    for (int i = 0; i < lengths; ++i) {
        const QString name = "BareStoc" + QString::number(i);
        // Length_BareStoc is only an upper limit. If it says 5 and BareStoc3Lungime is missing,
        // lengths 0 to 2 are kept and the later ones aren't looked for.
        if (!node->HasAttribute(name + "Lungime"))
            break;
        TBaraStoc& bars = profile.BareStoc.emplace_back();
        Read(node, name + "Lungime", bars.Lungime);
        Read(node, name + "StocInitial", bars.StocInitial);
        Read(node, name + "StocRamas", bars.StocRamas);
    }
}

void ReadMeasures(const TOVXMLNode* node, TListaProfile& profile) {
    READ(profile, NrRamaseDupaOpti)
    READ(profile, vPierdere)
    READ(profile, vCapeti)
    READ(profile, vNrCapetiIn)
    READ(profile, vNrCapetiOut)
    READ(profile, vLungCapetiOut)
    READ(profile, vNrBareIn)
    READ(profile, vNrBareInMinim)
    READ(profile, IndiceOpti)
    READ(profile, LungBaraOK)
    READ(profile, swPierdereMinProgresiva)
    READ(profile, swDeOptiInitSortatInvers)
}

#undef READ

/// The optimiser's settings repeat six of the machine's; newer plans have only the machine's.
void TakeSawFromMachine(TSetariProfile& setari, const TSetariCNC& machine) {
    setari.GrosimeDisc = machine.Deb_GrosimeDisc;
    setari.GrosimeDiscDubla = machine.Deb_GrosimeDiscDubla;
    setari.PierdereLaInceput = machine.Deb_PierdereLaInceput;
    setari.PierdereLaSfarsit = machine.Deb_PierdereLaSfarsit;
    setari.IndreaptaRest = machine.Deb_IndreaptaRest;
    setari.IndreaptaSiPierderea = machine.Deb_IndreaptaSiPierderea;
}

TListaProfile ReadProfile(const TOVXMLNode* node, int version) {
    TListaProfile profile;
    ReadDescription(node, profile);
    ReadStock(node, profile);
    ReadMeasures(node, profile);
    const TOVXMLNode* setari = Child(node, "Setari");
    profile.Setari = ReadSetari(setari);
    profile.SetariCNC = CitesteSetariCNCDinXML(setari, Child(node, "SetariCNC"));
    // GrosimeDisc stands for all six settings: when it is missing, what ReadSetari made of empty
    // text is replaced. The machine's settings must therefore be complete before this step.
    if (!setari || !setari->HasAttribute("GrosimeDisc"))
        TakeSawFromMachine(profile.Setari, profile.SetariCNC);

    // Stays empty from version 9 on, and then each piece keeps its own flag. Below that, emplace()
    // makes room for the flag which Read fills from the profile.
    std::optional<bool> isSteel;
    if (version < 9)
        Read(node, "swEsteOtel", isSteel.emplace());
    const auto readPiece = [&](const TOVXMLNode* piece) { return ReadPiece(piece, isSteel); };
    profile.Opti = ReadList(Child(node, "Opti"), "Opti_",
                            [&](const TOVXMLNode* bar) { return ReadBar(bar, readPiece); });
    // Unlike Opti, this list holds pieces directly, with no bars between.
    profile.ExOpti = ReadList(Child(node, "ExOpti"), "ExOpti_", readPiece);
    return profile;
}

} // namespace

TSetariCNC CitesteSetariCNCDinXML(const TOVXMLNode* setari, const TOVXMLNode* setariCNC) {
    if (!setariCNC)
        return MachineOf(ReadSetari(setari));
    TSetariCNC settings;
// Here too the attribute has the name of the field. Entries marked OWN_SETTING aren't read from
// the node and keep their defaults.
#define SETTING(type, name) Read(setariCNC, #name, settings.name);
#define OWN_SETTING(type, name)
#include "engine/plans/cnc_settings.inc"
#undef OWN_SETTING
#undef SETTING
    return settings;
}

TArrayOfTListaProfile CitesteOptimizareProfile(const QByteArray& content) {
    // Content of five bytes or fewer, even empty, goes to the binary reader as well.
    if (content.size() <= 5 || !content.startsWith("<?xml"))
        return ReadBinaryBarPlan(content);
    TOVXMLDocument document;
    document.LoadFromStream(content);
    int version = 0;
    // Read before the list, because the lambda below hands the version to each profile.
    Read(document.GetRoot(), "VerInt", version);
    return ReadList(Child(document.GetRoot(), "ListaProfile"), "Profil_",
                    [&](const TOVXMLNode* profile) { return ReadProfile(profile, version); });
}
