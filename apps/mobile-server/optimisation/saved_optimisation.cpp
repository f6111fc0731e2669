/*
 * Reads a saved optimisation into profiles, their bars and the pieces cut from these.
 * CitesteOptimizareProfile tells XML from the older binary form by the first bytes. For XML, each
 * level reads its attributes through the Read overload that fits the field's type, and its
 * children through ReadList. Missing nodes travel as null and read as empty text, so the readers
 * need no checks of their own.
 */
#include "apps/mobile-server/optimisation/saved_optimisation.h"

#include "apps/mobile-server/optimisation/binary_optimisation.h"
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
    // A missing attribute arrives as empty text, which counts as 0 here and never reaches the
    // conversion.
    value = text.isEmpty() ? 0 : TextInInt64(text);
}
void Read(const QString& text, bool& value) {
    value = TextInBoolean(text);
}
void Read(const QString& text, double& value) {
    value = TextInRealNanInf(text);
}
template <class TEnum>
requires std::is_enum_v<TEnum>
void Read(const QString& text, TEnum& value) {
    // Enumerations are stored as their numbers: 2 becomes tacRotunjesteInSusLaBara.
    value = TEnum(TextInIntegerDef(text));
}

// A null node gives empty text, so each overload has to cope with that.
template <class T>
void Read(const TOVXMLNode* node, const char* name, T& value) {
    Read(node ? node->GetAttribute(name) : QString(), value);
}

const TOVXMLNode* Child(const TOVXMLNode* node, const QString& name) {
    return node ? node->FindNode(name) : nullptr;
}

/// The numbered children of a list.
template <class T>
std::vector<T> ReadList(const TOVXMLNode* list, const QString& prefix,
                        T (*read)(const TOVXMLNode*)) {
    // The loop goes no further than the children that are there: with a Length of 5 and 3 children
    // it asks for numbers 0 to 2. A list that is missing gives no items.
    int length = 0;
    Read(list, "Length", length);
    std::vector<T> items;
    for (int i = 0; list && i < std::min(length, list->Count()); ++i)
        items.push_back(read(list->FindNode(prefix + QString::number(i))));
    return items;
}

TSetariProfile ReadSetari(const TOVXMLNode* node) {
    TSetariProfile setari;
// The field's name is also the attribute's name, so renaming a field changes what is read from
// saved files.
#define READ(name) Read(node, #name, setari.name)
    READ(NrMinimBare);
    READ(Domeniu2);
    READ(LungMinCapeti);
    READ(OptimizareDubla);
    READ(OptimizareSimplaPeUltimaBaraDacaIntra);
    READ(ComandaUtilaje);
    READ(Grupare);
    READ(GrupaSertarRest);
    READ(swDenProfilDinStoc);
    READ(IgnoraMsgFolosit);
    READ(CodBacSudura);
    READ(LimitaVechimeRest);
#undef READ
    return setari;
}

TDeOptimizat ReadPiece(const TOVXMLNode* node) {
    TDeOptimizat piece;
    Read(node, "OptiuniSelFerUsa", piece.OptiuniSelFerUsa);
    Read(node, "OptiuniSelComplet", piece.OptiuniSelComplet);
    return piece;
}

TOptimizat ReadOptimizat(const TOVXMLNode* node) {
    TOptimizat bar;
    Read(node, "Lung", bar.Lung);
    Read(node, "SertarRestIntrat", bar.SertarRestIntrat);
    Read(node, "IDRestIntrat", bar.IDRestIntrat);
    Read(node, "ID_InStoc", bar.ID_InStoc);
    bar.Profile = ReadList(Child(node, "Debitare"), "Debitare_", ReadPiece);
    return bar;
}

TListaProfile ReadProfile(const TOVXMLNode* node) {
    TListaProfile profile;
    Read(node, "Cod", profile.Cod);
    Read(node, "NrStoc", profile.NrStoc);
    Read(node, "OptiPtConsum", profile.OptiPtConsum);
    Read(node, "NrRamaseDupaOpti", profile.NrRamaseDupaOpti);
    // Goes to two readers, since older files keep the machine's settings in this node too.
    const TOVXMLNode* setari = Child(node, "Setari");
    profile.Setari = ReadSetari(setari);
    profile.SetariCNC = CitesteSetariCNCDinXML(setari, Child(node, "SetariCNC"));
    profile.Opti = ReadList(Child(node, "Opti"), "Opti_", ReadOptimizat);
    profile.ExOpti = ReadList(Child(node, "ExOpti"), "ExOpti_", ReadPiece);
    return profile;
}

} // namespace

TSetariCNC CitesteSetariCNCDinXML(const TOVXMLNode* setari, const TOVXMLNode* setariCNC) {
    TSetariCNC settings;
    if (setariCNC) {
// Every SETTING in the list becomes one Read. An OWN_SETTING becomes nothing and keeps its initial
// value.
#define SETTING(type, name) Read(setariCNC, #name, settings.name);
#define OWN_SETTING(type, name)
#include "apps/mobile-server/optimisation/cnc_settings.inc"
#undef OWN_SETTING
#undef SETTING
        // With a node of its own, the older attributes are not looked at, so the two forms never
        // mix.
        return settings;
    }
    // The older attributes lack the prefix Deb_ that the fields have.
    Read(setari, "GrosimeDisc", settings.Deb_GrosimeDisc);
    Read(setari, "GrosimeDiscDubla", settings.Deb_GrosimeDiscDubla);
    Read(setari, "PierdereLaInceput", settings.Deb_PierdereLaInceput);
    Read(setari, "PierdereLaSfarsit", settings.Deb_PierdereLaSfarsit);
    Read(setari, "IndreaptaRest", settings.Deb_IndreaptaRest);
    Read(setari, "IndreaptaSiPierderea", settings.Deb_IndreaptaSiPierderea);
    return settings;
}

std::vector<TListaProfile> CitesteOptimizareProfile(const QByteArray& content) {
    // The test is for the very first bytes: XML with a blank before its declaration goes to the
    // binary reader, which finds no known header and returns nothing.
    if (!content.startsWith("<?xml"))
        return ReadBinaryOptimisation(content);
    TOVXMLDocument document;
    document.LoadFromStream(content);
    return ReadList(Child(document.GetRoot(), "ListaProfile"), "Profil_", ReadProfile);
}
