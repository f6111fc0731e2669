/*
 * Translates the ways of opening between modes, Romanian codes, translated codes and names, and
 * finds their mirror images. Two constant tables drive it: OpeningModes gives each mode its words,
 * and HandedModes pairs left and right modes under one X code. The small finders in the unnamed
 * namespace answer null when nothing matches, and the public functions turn that into an empty
 * text, mdFIX or the unchanged input. Mirroring by code goes from code to mode, through
 * HandedModes, and back to a code. OfferedModes decides what the lists contain and in which order.
 */
#include "engine/vocabulary/opening_codes.h"

#include "foundation/translation/messages.h"

#include <algorithm>

namespace {

using TMessages = TOVTrsStringsV2;

// Holds pointers to members instead of texts, so the tables can be constant while the language is
// chosen by the message object at each call.
struct TOpeningWords {
    QStringView Code;
    QString TMessages::*Translated;
    QString TMessages::*Name;
};

struct TOpeningMode {
    TModDeschidere Mode;
    TOpeningWords Words;
};

/// Of two modes with the same translation, the earlier one is meant.
constexpr TOpeningMode OpeningModes[] = {
    {mdOBD, {u"OBD", &TMessages::rsOBD, &TMessages::rsDenOBD}},
    {mdOBS, {u"OBS", &TMessages::rsOBS, &TMessages::rsDenOBS}},
    {mdOD, {u"OD", &TMessages::rsOD, &TMessages::rsDenOD}},
    {mdOS, {u"OS", &TMessages::rsOS, &TMessages::rsDenOS}},
    {mdBJOS, {u"BJOS", &TMessages::rsBJOS, &TMessages::rsDenBJOS}},
    {mdBSUS, {u"BSUS", &TMessages::rsBSUS, &TMessages::rsDenBSUS}},
    {mdCBD, {u"CBD", &TMessages::rsCBD, &TMessages::rsDenCBD}},
    {mdCBS, {u"CBS", &TMessages::rsCBS, &TMessages::rsDenCBS}},
    {mdCRD, {u"CRD", &TMessages::rsCRD, &TMessages::rsDenCRD}},
    {mdCRS, {u"CRS", &TMessages::rsCRS, &TMessages::rsDenCRS}},
    {mdCD, {u"CD", &TMessages::rsCD, &TMessages::rsDenCD}},
    {mdCS, {u"CS", &TMessages::rsCS, &TMessages::rsDenCS}},
    {mdCF, {u"CF", &TMessages::rsCF, &TMessages::rsDenCF}},
    {mdFIX, {u"Fix", &TMessages::rsFIX, &TMessages::rsDenFix}},
    {mdGLTN, {u"GLTN", &TMessages::rsGLTN, &TMessages::rsDenGLTN}},
    {mdGLTNJ, {u"GLTNJ", &TMessages::rsGLTNJ, &TMessages::rsDenGLTNJ}},
    {mdPVT, {u"PVT", &TMessages::rsPVT, &TMessages::rsDenPVT}},
    {mdPVTVS, {u"PVTVS", &TMessages::rsPVTVS, &TMessages::rsDenPVTVS}},
    {mdPVTVD, {u"PVTVD", &TMessages::rsPVTVD, &TMessages::rsDenPVTVD}},
    {mdPRLL, {u"PRLL", &TMessages::rsPRLL, &TMessages::rsDenPRLL}}};

// Lists lines in this order and leaves out mdFIX. Each mode here needs an entry in OpeningModes,
// since the list builders dereference WordsOfMode without a check.
constexpr TModDeschidere OfferedModes[] = {mdOBD,   mdOBS, mdOD,    mdOS,    mdBJOS, mdBSUS, mdGLTN,
                                           mdGLTNJ, mdCBD, mdCBS,   mdCRD,   mdCRS,  mdCD,   mdCS,
                                           mdCF,    mdPVT, mdPVTVS, mdPVTVD, mdPRLL};

struct THands {
    TModDeschidere Left;
    TModDeschidere Right;
    TOpeningWords Either;
};

// Left comes first in each row; DeschidereRO and the X list depend on that. A mode may stand in
// one row only, because HandsOfMode stops at the first match.
constexpr THands HandedModes[] = {
    {mdOBS, mdOBD, {u"OBX", &TMessages::rsOBX, &TMessages::rsDenOBX}},
    {mdOS, mdOD, {u"OX", &TMessages::rsOX, &TMessages::rsDenOX}},
    {mdCBS, mdCBD, {u"CBX", &TMessages::rsCBX, &TMessages::rsDenCBX}},
    {mdCRS, mdCRD, {u"CRX", &TMessages::rsCRX, &TMessages::rsDenCRX}},
    {mdCS, mdCD, {u"CX", &TMessages::rsCX, &TMessages::rsDenCX}},
    {mdPVTVS, mdPVTVD, {u"PVTVX", &TMessages::rsPVTVX, &TMessages::rsDenPVTVX}}};

const TOpeningWords* WordsOfMode(TModDeschidere mode) {
    const auto found = std::ranges::find(OpeningModes, mode, &TOpeningMode::Mode);
    return found == std::end(OpeningModes) ? nullptr : &found->Words;
}

// Knows the codes of single modes only. An X code such as OBX gives null here and needs
// HandsOfXCode.
const TOpeningMode* ModeOfCode(const QString& code) {
    for (const TOpeningMode& mode : OpeningModes)
        if (mode.Words.Code == code)
            return &mode;
    return nullptr;
}

const THands* HandsOfMode(TModDeschidere mode) {
    for (const THands& hands : HandedModes)
        if (hands.Left == mode || hands.Right == mode)
            return &hands;
    return nullptr;
}

const THands* HandsOfXCode(const QString& code) {
    for (const THands& hands : HandedModes)
        if (hands.Either.Code == code)
            return &hands;
    return nullptr;
}

bool IsVerticalPivot(TModDeschidere mode) {
    return mode == mdPVTVS || mode == mdPVTVD;
}

// Adds to all three lists at once, so that one index means the same way of opening in each.
void AddOpening(TListaDeschideri& list, const TMessages& rs, const TOpeningWords& words) {
    list.CodRO.Add(words.Code.toString());
    list.CodTradus.Add(rs.*words.Translated);
    list.Den.Add(rs.*words.Name);
}

} // namespace

QString CodDeschidere_RO(TModDeschidere mode) {
    const TOpeningWords* words = WordsOfMode(mode);
    return words ? words->Code.toString() : QString();
}

// A result of mdFIX doesn't tell "Fix" from an unknown text or an X code; a caller who must know
// has to check the code itself.
TModDeschidere ModDeschidere_RO(const QString& code) {
    const TOpeningMode* mode = ModeOfCode(code);
    return mode ? mode->Mode : mdFIX;
}

QString CodDeschidereTradus(const TOVTrsStringsV2& rs, TModDeschidere mode) {
    const TOpeningWords* words = WordsOfMode(mode);
    return words ? rs.*words->Translated : QString();
}

QString CodDeschidereTradus(const TOVTrsStringsV2& rs, const QString& code) {
    const TOpeningMode* mode = ModeOfCode(code);
    return mode ? rs.*mode->Words.Translated : QString();
}

// The search runs in table order, so when a language uses one translation twice the entry nearer
// the top of OpeningModes wins.
QString CodDeschidere_RO(const TOVTrsStringsV2& rs, const QString& translatedCode) {
    for (const TOpeningMode& mode : OpeningModes)
        if (rs.*mode.Words.Translated == translatedCode)
            return mode.Words.Code.toString();
    return {};
}

QString DenumireDeschidere(const TOVTrsStringsV2& rs, TModDeschidere mode) {
    const TOpeningWords* words = WordsOfMode(mode);
    return words && mode != mdFIX ? rs.*words->Name : QString();
}

// Searches the offered modes, so neither the name of mdFIX nor the joint names of the X codes are
// found.
QString CodDeschidere_RO_DinDen(const TOVTrsStringsV2& rs, const QString& name) {
    for (TModDeschidere mode : OfferedModes)
        if (DenumireDeschidere(rs, mode).compare(name, Qt::CaseInsensitive) == 0)
            return CodDeschidere_RO(mode);
    return {};
}

TListaDeschideri CreeazaListaDeschideri(const TOVTrsStringsV2& rs) {
    TListaDeschideri list;
    for (TModDeschidere mode : OfferedModes)
        AddOpening(list, rs, *WordsOfMode(mode));
    return list;
}

TListaDeschideri CreeazaListaDeschideriStDrX(const TOVTrsStringsV2& rs) {
    TListaDeschideri list;
    for (TModDeschidere mode : OfferedModes) {
        const THands* hands = HandsOfMode(mode);
        // A pair is added once, at the place of its left mode, and the right one is skipped: OBD
        // adds nothing and OBS adds OBX. Modes without hands keep their own words, so 19 offered
        // modes make 13 lines.
        if (!hands || mode == hands->Left)
            AddOpening(list, rs, hands ? hands->Either : *WordsOfMode(mode));
    }
    return list;
}

// Works on pivots too: mdPVTVS and mdPVTVD change places here, and it is the functions on codes
// that hold them back.
TModDeschidere DeschidereOpusa_StDr(TModDeschidere mode) {
    const THands* hands = HandsOfMode(mode);
    if (!hands)
        return mode;
    return mode == hands->Left ? hands->Right : hands->Left;
}

// Swaps mdBJOS with mdBSUS, which have no row in HandedModes, and leaves the other modes to the
// left and right mirror.
TModDeschidere DeschidereOpusa_Imperial(TModDeschidere mode) {
    if (mode == mdBJOS || mode == mdBSUS)
        return mode == mdBJOS ? mdBSUS : mdBJOS;
    return DeschidereOpusa_StDr(mode);
}

QString DeschidereOpusaStDr_RO(const QString& code) {
    const TModDeschidere mode = ModDeschidere_RO(code);
    const TModDeschidere opposite = DeschidereOpusa_StDr(mode);
    // An unknown code reads as mdFIX, which is its own opposite, so the text comes back as it was.
    // OBD gives OBS, while BJOS stays.
    return opposite == mode || IsVerticalPivot(mode) ? code : CodDeschidere_RO(opposite);
}

QString DeschidereOpusa_RO(const QString& code) {
    const TModDeschidere mode = ModDeschidere_RO(code);
    const TModDeschidere opposite = DeschidereOpusa_Imperial(mode);
    // Differs from DeschidereOpusaStDr_RO in two ways: BJOS gives BSUS, and a code without an
    // opposite gives the empty text instead of itself.
    return opposite == mode || IsVerticalPivot(mode) ? QString() : CodDeschidere_RO(opposite);
}

// OBS and OBD both give OBX. An X code reads as mdFIX, has no hands and so passes through
// unchanged.
QString DeschidereStDrX_RO(const QString& code) {
    const THands* hands = HandsOfMode(ModDeschidere_RO(code));
    return hands ? hands->Either.Code.toString() : code;
}

// Undoes DeschidereStDrX_RO once the hand is known: OBX gives OBD for right and OBS for left.
QString DeschidereRO(const QString& xCode, bool right) {
    const THands* hands = HandsOfXCode(xCode);
    return hands ? CodDeschidere_RO(right ? hands->Right : hands->Left) : xCode;
}

bool EsteDeschidereStDrX_RO(const QString& code) {
    return HandsOfXCode(code) != nullptr;
}

bool DeschiderePermisa(qint64 allowed, TModDeschidere mode) {
    // The mode's number is its bit, so renumbering the modes would change what stored masks mean:
    // 5 allows numbers 0 and 2. A negative number becomes a huge unsigned one and fails the first
    // test, which also keeps the shift below 64.
    return unsigned(mode) < 64 && (quint64(allowed) >> unsigned(mode) & 1);
}
