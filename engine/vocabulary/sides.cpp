#include "engine/vocabulary/sides.h"

#include "foundation/translation/messages.h"

#include <algorithm>

namespace {

struct TSideWord {
    QStringView Word;
    TPozitieProfilSDSJ Side;
    QString TOVTrsStringsV2::*Short;
    QString TOVTrsStringsV2::*Long;
};

constexpr TSideWord SideWords[] = {
    {u"Sus", ppSus, &TOVTrsStringsV2::rsPPSus, &TOVTrsStringsV2::rsSus},
    {u"Jos", ppJos, &TOVTrsStringsV2::rsPPJos, &TOVTrsStringsV2::rsJos},
    {u"St", ppSt, &TOVTrsStringsV2::rsPPStanga, &TOVTrsStringsV2::rsStanga},
    {u"Dr", ppDr, &TOVTrsStringsV2::rsPPDreapta, &TOVTrsStringsV2::rsDreapta},
    {u"O", ppNu, &TOVTrsStringsV2::rsPPOrizontal, &TOVTrsStringsV2::rsPPDenOrizontal},
    {u"V", ppNu, &TOVTrsStringsV2::rsPPVertical, &TOVTrsStringsV2::rsPPDenVertical}};

const TSideWord* FindSideWord(const QString& word) {
    const auto found = std::ranges::find(SideWords, QStringView(word), &TSideWord::Word);
    return found == std::end(SideWords) ? nullptr : found;
}

constexpr TPozitieProfilSDSJ SidesClockwise[] = {ppSus, ppDr, ppJos, ppSt};

TPozitieProfilSDSJ TurnedClockwise(TPozitieProfilSDSJ side, int quarters) {
    const int number = PozitieProfilCaNumar(side);
    return number == 0 ? ppNu : SidesClockwise[(number - 1 + quarters) % 4];
}

/// Where the side begins when it is read from the top or from the left.
TPozitieProfilSDSJ TopOrLeftEndOf(TPozitieProfilSDSJ side) {
    if (side == ppNu)
        return ppNu;
    return side == ppSus || side == ppJos ? ppSt : ppSus;
}

enum class TMeasuredFrom { TopOrLeft, Handle, Hinges };

struct TReferencePair {
    QStringView Word;
    QStringView Opposite;
    TMeasuredFrom From;
};

constexpr TReferencePair ReferencePairs[] = {
    {u"SusSt", u"JosDr", TMeasuredFrom::TopOrLeft},
    {u"SusStLeg", u"JosDrLeg", TMeasuredFrom::TopOrLeft},
    {u"CotaManerSusSt", u"CotaManerJosDr", TMeasuredFrom::TopOrLeft},
    {u"LatManer", u"LatOpusManer", TMeasuredFrom::Handle},
    {u"LatManerLeg", u"LatOpusManerLeg", TMeasuredFrom::Handle},
    {u"LatBal", u"LatOpusBal", TMeasuredFrom::Hinges},
    {u"LatBalLeg", u"LatOpusBalLeg", TMeasuredFrom::Hinges}};

const TReferencePair* FindReferencePair(const QString& word) {
    for (const TReferencePair& pair : ReferencePairs)
        if (pair.Word == word || pair.Opposite == word)
            return &pair;
    return nullptr;
}

} // namespace

int PozitieProfilCaNumar(TPozitieProfilSDSJ side) {
    const auto found = std::ranges::find(SidesClockwise, side);
    return found == std::end(SidesClockwise) ? 0 : int(found - SidesClockwise) + 1;
}

TPozitieProfilSDSJ PozitieProfilOpus(TPozitieProfilSDSJ side) {
    return TurnedClockwise(side, 2);
}

TPozitieProfilSDSJ PozitieProfilSt(TPozitieProfilSDSJ side) {
    return TurnedClockwise(side, 3);
}

TPozitieProfilSDSJ SeenFromBehind(TPozitieProfilSDSJ side) {
    return side == ppSt || side == ppDr ? PozitieProfilOpus(side) : side;
}

QString PozitieProfilRO(TPozitieProfilSDSJ side, bool mirrored) {
    if (mirrored)
        side = SeenFromBehind(side);
    const auto found = std::ranges::find(SideWords, side, &TSideWord::Side);
    return side == ppNu || found == std::end(SideWords) ? QString() : found->Word.toString();
}

QString PozitieProfilOVRO(TPozitieProfil direction) {
    if (direction == ppDIAGONAL)
        return {};
    return direction == ppORIZONTAL ? "O" : "V";
}

TPozitieProfilSDSJ PozProfilDinPozitieProfilRO(const QString& word) {
    const TSideWord* found = FindSideWord(word);
    return found ? found->Side : ppNu;
}

QString PozitieProfilTradus(const TOVTrsStringsV2& rs, TPozitieProfilSDSJ side) {
    return PozitieProfilTradus(rs, PozitieProfilRO(side));
}

QString PozitieProfilTradus(const TOVTrsStringsV2& rs, const QString& word) {
    const TSideWord* found = FindSideWord(word);
    return found ? rs.*found->Short : QString();
}

QString PozitieProfilTradusLarg(const TOVTrsStringsV2& rs, const QString& word) {
    const TSideWord* found = FindSideWord(word);
    return found ? rs.*found->Long : QString();
}

TPozitieProfilSDSJ PozitieLaturaBalamale(TModDeschidere mode) {
    if (TSetModDeschidere{mdOBS, mdOS, mdCBD, mdCD, mdCRD, mdPVTVS}.Contains(mode))
        return ppSt;
    if (TSetModDeschidere{mdOBD, mdOD, mdCBS, mdCS, mdCRS, mdPVTVD}.Contains(mode))
        return ppDr;
    if (mode == mdBSUS || mode == mdPVT)
        return ppSus;
    return mode == mdBJOS ? ppJos : ppNu;
}

TPozitieProfilSDSJ PozitieLaturaManerDupaModDeschidere(TModDeschidere mode) {
    return PozitieProfilOpus(PozitieLaturaBalamale(mode));
}

TPozitieProfilSDSJ ReferintaLaturaManer(TModDeschidere mode) {
    return PozitieLaturaLateralJosDr(mode);
}

TPozitieProfilSDSJ PozitieLaturaLateralSusSt(TModDeschidere mode) {
    return TopOrLeftEndOf(PozitieLaturaBalamale(mode));
}

TPozitieProfilSDSJ PozitieLaturaLateralJosDr(TModDeschidere mode) {
    return PozitieProfilOpus(PozitieLaturaLateralSusSt(mode));
}

TPozitieProfilSDSJ PozitieLaturaDupaCampulLaturaFero(const QString& word, TModDeschidere mode,
                                                     TLaturiFeronerie sides) {
    if (word == u"Maner")
        return sides.Maner;
    if (word == u"OpusManer")
        return PozitieProfilOpus(sides.Maner);
    if (word == u"Balamale")
        return sides.Balamale;
    if (word == u"OpusBalamale")
        return PozitieProfilOpus(sides.Balamale);
    if (word == u"SusSt")
        return PozitieLaturaLateralSusSt(mode);
    if (word == u"JosDr")
        return PozitieLaturaLateralJosDr(mode);
    return PozProfilDinPozitieProfilRO(word);
}

TPozitieProfilSDSJ PozitieLaturaDupaCampulReferintaFero(const QString& word,
                                                        TPozitieProfilSDSJ side,
                                                        TLaturiFeronerie sides) {
    const TReferencePair* pair = FindReferencePair(word);
    if (!pair || side == ppNu)
        return ppNu;
    const TPozitieProfilSDSJ from = pair->From == TMeasuredFrom::Handle   ? sides.Maner
                                    : pair->From == TMeasuredFrom::Hinges ? sides.Balamale
                                                                          : TopOrLeftEndOf(side);
    return word == pair->Word ? from : PozitieProfilOpus(from);
}

QString ReferintaOpusa(const QString& word) {
    const TReferencePair* pair = FindReferencePair(word);
    return pair ? (word == pair->Word ? pair->Opposite : pair->Word).toString() : word;
}
