#include "engine/rules/built-in/profile_variables.h"

#include "engine/design/joints/sash_fit.h"
#include "engine/design/joints/side_cutting.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/shapes/division_cutting.h"
#include "engine/design/totals/item_areas.h"
#include "engine/model/frame.h"
#include "engine/model/window.h"
#include "engine/records/accessory.h"
#include "engine/rules/links/link_rules.h"
#include "engine/vocabulary/opening_codes.h"

std::optional<double> TValProfilExp::ValoareVariabila(const QString& name) const {
    static const QHash<QString, TTipCotaProfil> levels{
        {"INTL", cpInt}, {"RABBETL", cpBuza}, {"SASHRABBETL", cpFalt}, {"LIGHTL", cpTotal}};
    const TObjComanda* item = I.FerUsaSauPanouCurent();
    const bool hasOpening = I.IOchi && I.IOchi->FParinteFereastraUsa == I.IFereastra;
    if (name == u"L")
        return I.ILungime;
    if (name == u"REINFL")
        return I.ILungimeO;
    if (name == u"X" || name == u"Y")
        return !item ? 0 : name == u"X" ? item->Width() : item->Height();
    if (name == u"XOCHI" || name == u"YOCHI")
        return !hasOpening ? 0 : name == u"XOCHI" ? I.IOchi->FWidth : I.IOchi->FHeight;
    if (name == u"WINDOWSQM")
        return item ? SuprafataTamplarieMP(*item) : 0;
    if (levels.contains(name))
        return SideInWindow() ? SideInWindow()->LengthProfileC(levels[name]) : 0;
    if (name == u"WEATHERBARL" || name == u"FRAMELIGHTL")
        return FrameLightLength(name == u"WEATHERBARL");
    if (name == u"ANGLE1" || name == u"ANGLE2")
        return CutAngle(name == u"ANGLE1");
    if (name.size() >= 3 && (name[0] == u'B' || name[0] == u'H') && name[1].isDigit() &&
        name[2].isLetter())
        return SizeOfOpening(name);
    return std::nullopt;
}

const TLatura* TValProfilExp::SideInWindow() const {
    return I.ILatura && I.IFereastra && I.ILatura->ParinteFereastraUsa() == I.IFereastra ? I.ILatura
                                                                                         : nullptr;
}

/// Of the side around a sash on which the context's side lies.
double TValProfilExp::FrameLightLength(bool ofDripBar) const {
    const TOchi* root = SideInWindow() ? SideInWindow()->ParinteOchi() : nullptr;
    const TOchi* holder = root ? root->HolderOfSash() : nullptr;
    const TFormaNereg* shape = holder ? holder->FormaNereg() : nullptr;
    const TLatura* side = shape ? shape->LaturaDupaPozitie(I.IPozitie) : nullptr;
    if (!side)
        return 0;
    const double length = side->LengthProfileC(cpTotal);
    return ofDripBar ? AjusteazaLungimeLacrimarPeDescInactiva(*holder, length,
                                                              root->FParinteRama->FProfilLacrimar)
                     : length;
}

double TValProfilExp::CutAngle(bool atStart) const {
    if (I.ILatura)
        return atStart ? UnghiDebitareSt(*I.ILatura, true) : UnghiDebitareDr(*I.ILatura, true);
    if (I.IImpartLat) {
        const TUnghiuriDebBandou angles = UnghiuriDebitare(*I.IImpartLat);
        return atStart ? angles.Unghi1 : angles.Unghi2;
    }
    return !I.IPAcc ? 0 : atStart ? I.IPAcc->U1 : I.IPAcc->U2;
}

/// "B2OBX" is the width, "H2OBX" the height, of the second tilt-and-turn opening along the bar.
double TValProfilExp::SizeOfOpening(const QString& name) const {
    constexpr double doesNotApply = -1e100;
    if (!I.ILatura || !I.IFereastra)
        return doesNotApply;
    const QString code = name.mid(2);
    const TModDeschidere left = ModDeschidere_RO(DeschidereRO(code, false));
    const TModDeschidere right = ModDeschidere_RO(DeschidereRO(code, true));
    int count = 0;
    for (const TOchi* opening :
         OchiuriFixeSauCuCcvPeProfilSort(*I.IFereastra, I.ILatura->FProfil.IDUnicProfil, povOriz)) {
        count += opening->FModDeschidere == left || opening->FModDeschidere == right;
        if (count == name[1].digitValue())
            return name[0] == u'B' ? opening->FWidth : opening->FHeight;
    }
    return doesNotApply;
}
