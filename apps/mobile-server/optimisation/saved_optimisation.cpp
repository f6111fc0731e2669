#include "apps/mobile-server/optimisation/saved_optimisation.h"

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
    value = text.isEmpty() ? 0 : TextInInt64(text);
}
void Read(const QString& text, bool& value) {
    value = TextInBoolean(text);
}
void Read(const QString& text, double& value) {
    value = TextInRealNanInf(text);
}
void Read(const QString& text, TModExDomeniuOpti& value) {
    value = TModExDomeniuOpti(TextInIntegerDef(text));
}

template <class T>
void Read(const TOVXMLNode* node, const char* name, T& value) {
    Read(node ? node->GetAttribute(name) : QString(), value);
}

const TOVXMLNode* Child(const TOVXMLNode* node, const QString& name) {
    return node ? node->FindNode(name) : nullptr;
}

/// Calls `read` with the numbered children of a list.
template <class TRead>
void ForEach(const TOVXMLNode* list, const QString& prefix, const TRead& read) {
    int length = 0;
    Read(list, "Length", length);
    if (list)
        length = std::min(length, list->Count());
    for (int i = 0; i < length; ++i)
        read(list->FindNode(prefix + QString::number(i)));
}

TSetariProfile ReadSetari(const TOVXMLNode* node) {
    TSetariProfile setari;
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

TOptimizat ReadOptimizat(const TOVXMLNode* node) {
    TOptimizat bar;
    Read(node, "Lung", bar.Lung);
    Read(node, "SertarRestIntrat", bar.SertarRestIntrat);
    Read(node, "IDRestIntrat", bar.IDRestIntrat);
    Read(node, "ID_InStoc", bar.ID_InStoc);
    return bar;
}

TListaProfile ReadProfile(const TOVXMLNode* node) {
    TListaProfile profile;
    Read(node, "Cod", profile.Cod);
    Read(node, "NrStoc", profile.NrStoc);
    const TOVXMLNode* setari = Child(node, "Setari");
    profile.Setari = ReadSetari(setari);
    profile.SetariCNC = CitesteSetariCNCDinXML(setari, Child(node, "SetariCNC"));
    ForEach(Child(node, "Opti"), "Opti_",
            [&](const TOVXMLNode* bar) { profile.Opti.push_back(ReadOptimizat(bar)); });
    return profile;
}

} // namespace

TSetariCNC CitesteSetariCNCDinXML(const TOVXMLNode* setari, const TOVXMLNode* setariCNC) {
    TSetariCNC settings;
    if (setariCNC) {
#define SETTING(type, name) Read(setariCNC, #name, settings.name);
#define OWN_SETTING(type, name)
#include "apps/mobile-server/optimisation/cnc_settings.inc"
#undef OWN_SETTING
#undef SETTING
        return settings;
    }
    Read(setari, "GrosimeDisc", settings.Deb_GrosimeDisc);
    Read(setari, "GrosimeDiscDubla", settings.Deb_GrosimeDiscDubla);
    Read(setari, "PierdereLaInceput", settings.Deb_PierdereLaInceput);
    Read(setari, "PierdereLaSfarsit", settings.Deb_PierdereLaSfarsit);
    Read(setari, "IndreaptaRest", settings.Deb_IndreaptaRest);
    Read(setari, "IndreaptaSiPierderea", settings.Deb_IndreaptaSiPierderea);
    return settings;
}

std::vector<TListaProfile> CitesteOptimizareProfile(const QByteArray& content) {
    std::vector<TListaProfile> profiles;
    if (!content.startsWith("<?xml"))
        return profiles;
    TOVXMLDocument document;
    document.LoadFromStream(content);
    ForEach(Child(document.GetRoot(), "ListaProfile"), "Profil_",
            [&](const TOVXMLNode* profile) { profiles.push_back(ReadProfile(profile)); });
    return profiles;
}
