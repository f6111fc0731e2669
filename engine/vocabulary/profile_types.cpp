/*
 * Tests whether a catalogue type belongs to a family of profiles. Most tests look the text up in a
 * fixed list through IsProfileType, and a few combine other tests. Families may overlap, so a type
 * can pass several of them, and an unknown or empty text passes none. TipProfilSimplu builds on
 * these tests and takes the first that answers true, so widening a family here can change the kind
 * it finds.
 */
#include "engine/vocabulary/profile_types.h"

#include <algorithm>

namespace {

// Compares whole words with regard to case. Views spare a copy of the words, and the list need
// only live for the call.
bool IsProfileType(const QString& type, std::initializer_list<QStringView> family) {
    return std::ranges::find(family, QStringView(type)) != family.end();
}

} // namespace

bool RO_ProfilToc(const QString& type) {
    return type == u"Toc";
}

bool RO_ProfilPrag(const QString& type) {
    return IsProfileType(type, {u"Prag", u"PragAuto", u"PragNul"});
}

bool RO_ProfilAdausToc(const QString& type) {
    return IsProfileType(type, {u"AdausToc", u"TipAdausToc"});
}

// Includes ElementImbinare, a part of a joint, so this is wider than RO_FiltruImbinare.
bool RO_ProfilImbinare(const QString& type) {
    return IsProfileType(type, {u"Imbinare", u"Imbinare90", u"Imbinare135", u"ImbinareVar",
                                u"TipImbinare", u"ElementImbinare"});
}

// CerceveaBandou is not among them, nor in RO_ProfilBandou; code that means it too has to ask
// RO_ProfilCcvBandou.
bool RO_ProfilCcv(const QString& type) {
    return IsProfileType(type, {u"Cercevea", u"CerceveaFaraBg", u"CerceveaExt",
                                u"CerceveaExtFaraBg", u"CerceveaInversor"});
}

bool RO_ProfilCcvInterior(const QString& type) {
    return IsProfileType(type, {u"Cercevea", u"CerceveaFaraBg", u"CerceveaInversor"});
}

// CerceveaInversor passes both this and RO_ProfilCcvInterior, so the two tests don't exclude each
// other.
bool RO_ProfilCcvExterior(const QString& type) {
    return IsProfileType(type, {u"CerceveaExt", u"CerceveaExtFaraBg", u"CerceveaInversor"});
}

bool RO_ProfilCcvInversor(const QString& type) {
    return type == u"CerceveaInversor";
}

bool RO_ProfilCcvBandou(const QString& type) {
    return type == u"CerceveaBandou";
}

// Needs no test of its own for CerceveaInversor, which RO_ProfilCcv already covers.
bool RO_ProfilCcvStulpCcvbandouCcvInv(const QString& type) {
    return RO_ProfilCcv(type) || RO_ProfilStulp(type) || RO_ProfilCcvBandou(type);
}

bool RO_ProfilBandou(const QString& type) {
    return IsProfileType(type, {u"Bandou", u"BandouC", u"BandouT", u"BandouFaraBg"});
}

// SprosT and SprosT_C count here but not in RO_ProfilSpros, so a type can be T-shaped without
// being in either of the narrower families.
bool RO_ProfilT(const QString& type) {
    return RO_ProfilBandou(type) || IsProfileType(type, {u"SprosT", u"SprosT_C"});
}

bool RO_ProfilStulp(const QString& type) {
    return IsProfileType(type, {u"Stulp", u"TipStulp"});
}

bool RO_ProfilSpros(const QString& type) {
    return IsProfileType(type, {u"Spros", u"SprosInt", u"SprosExt"});
}

bool RO_ProfilSprosInt(const QString& type) {
    return type == u"SprosInt";
}

bool RO_ProfilSprosExt(const QString& type) {
    return type == u"SprosExt";
}

// The types ending in FaraBg are left out, although their families otherwise appear here: Cercevea
// passes and CerceveaFaraBg doesn't.
bool RO_ProfilCuSipca(const QString& type) {
    return IsProfileType(type, {u"Toc", u"Cercevea", u"CerceveaExt", u"CerceveaInversor", u"Bandou",
                                u"BandouC", u"BandouT", u"CerceveaBandou"});
}

bool RO_ProfilSipca(const QString& type) {
    return type == u"Bagheta";
}

bool RO_ProfilSupSipca(const QString& type) {
    return type == u"PrSupBagheta";
}

bool RO_ProfilOtel(const QString& type) {
    return type == u"Otel";
}

bool RO_ProfilLacrimar(const QString& type) {
    return type == u"Lacrimar";
}

// Written out in full instead of built from the family tests, because it takes only part of some
// families: Prag and PragAuto pass but PragNul doesn't, and Spros passes but SprosInt and SprosExt
// don't. A type added to a family therefore has to be considered here separately.
bool RO_ProfilPtDebitare(const QString& type) {
    return IsProfileType(type, {u"Toc",
                                u"Cercevea",
                                u"CerceveaExt",
                                u"CerceveaFaraBg",
                                u"CerceveaExtFaraBg",
                                u"CerceveaInversor",
                                u"CerceveaBandou",
                                u"Stulp",
                                u"Bandou",
                                u"BandouC",
                                u"BandouT",
                                u"BandouFaraBg",
                                u"Spros",
                                u"SprosT",
                                u"SprosT_C",
                                u"Imbinare",
                                u"Imbinare90",
                                u"Imbinare135",
                                u"ImbinareVar",
                                u"ElementImbinare",
                                u"Prag",
                                u"PragAuto",
                                u"Otel",
                                u"Bagheta",
                                u"PrSupBagheta",
                                u"Lacrimar",
                                u"AdausToc",
                                u"TipAdausToc",
                                u"ProfilAuxiliar",
                                u"ProfilPlacare"});
}

// TipStulp, TipImbinare and TipAdausToc also pass their own family's test, whereas RO_ProfilBandou
// doesn't know TipBandou. Of the four, only TipAdausToc passes RO_ProfilPtDebitare.
bool RO_ProfilTipX(const QString& type) {
    return IsProfileType(type, {u"TipStulp", u"TipBandou", u"TipImbinare", u"TipAdausToc"});
}
