/*
 * Works out what a bar's stored measures, joints, steel and colours mean together. Several answers
 * are fallbacks: the value for one end or case is taken when it is set, else a more general one.
 * The corner resets clear what the steel set-back and the joint test read, and the full colour
 * code counts foils only when GetCulori() reports some. The last two functions turn fixing points
 * into text and back.
 */
#include "engine/records/profile.h"

#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"
#include "platform/base/errors.h"

namespace {

const QString NoJoint = QStringLiteral("-");

// A block that starts at 0 isn't reserved and holds nothing. From 100 with 10 identifiers it holds
// 100 to 109.
bool InIdBlock(int id, int first, int count) {
    return first >= 1 && id >= first && id - first < count;
}

// The joint's own measure comes first, then 1 mm for a square cut, and only then the profile's
// general one.
double SteelSetBack(double ofJoint, bool cutSquare, double ofProfile) {
    if (ofJoint > 0)
        return ofJoint;
    return cutSquare ? 1 : ofProfile;
}

QString OneDecimal(double value) {
    return RealInTextCuPunct(double(RotunjesteLaIntregBancar(value * 10)) / 10);
}

} // namespace

const QString& TProfil::CodDinFunctiiDacaEsteExDebitare() const {
    return ExDebitare && !CodDinFunctii.isEmpty() ? CodDinFunctii : Cod;
}

bool TProfil::AreIDUnicProfilOricare(int id) const {
    return id == IDUnicProfil || InIdBlock(id, IDUnicProfilOtel, NrIDOtel) ||
           InIdBlock(id, IDUnicProfilFunctii, NrIDFunctii) || id == IDUnicProfilBagheta ||
           id == IDUnicProfilBaghetaSup || id == IDUnicProfilBaghetaSupExt;
}

double TProfil::Cota(TTipCotaProfil level) const {
    switch (level) {
    case cp0:
        return 0;
    case cpInt:
        return C_Int;
    case cpGeam:
        return C_Geam;
    case cpFalt:
        return C_Int + C_Luft;
    case cpTotal:
        return C_Total;
    case cpBuza:
        return C_Buza;
    }
    // Reached by a level without a case above, so that it stops the calculation instead of passing
    // for 0.
    throw Exception("TProfil.Cota()");
}

bool TProfil::AjusteazaLuftulCaSaCorespundaCuCeeaCeCereFeroneria(double frameAirGap) {
    const double gap = C_LuftSupCcvTotal() + frameAirGap;
    if (C_LuftCcvMinCerutDeFero <= gap)
        return false;
    // Only the shortfall is added, and only to the user's part, so the other two parts of the sum
    // stay as they were. With 5 needed and 4 there, it grows by 1.
    C_LuftSupCcvUser += C_LuftCcvMinCerutDeFero - gap;
    return true;
}

void TProfil::ReseteazaImbColt() {
    ReseteazaImbColtSt();
    ReseteazaImbColtDr();
}

void TProfil::ReseteazaImbColtSt() {
    UnghiIntregSt = PrindereMecSt = false;
    CotaImbSt = CotaImbStDesen = CotaOtelImbSt = 0;
    IDUnicImbinareSt = NoJoint;
    DenImbinareSt.clear();
    CodImbinareSt.clear();
}

void TProfil::ReseteazaImbColtDr() {
    UnghiIntregDr = PrindereMecDr = false;
    CotaImbDr = CotaImbDrDesen = CotaOtelImbDr = 0;
    IDUnicImbinareDr = NoJoint;
    DenImbinareDr.clear();
    CodImbinareDr.clear();
}

bool TProfil::AreImbinariColt() const {
    // A profile whose joints were never set has empty identifiers, and a reset one has "-"; both
    // mean no joint.
    const auto isJoint = [](const QString& id) { return !id.isEmpty() && id != NoJoint; };
    return isJoint(IDUnicImbinareSt) && isJoint(IDUnicImbinareDr);
}

void TProfil::ReseteazaArmatura() {
    Armatura45gr = swIx = false;
    WNecesar = WCalculat = 0;
    CodOtel.clear();
    DenOtel.clear();
    FuncDXFOtel.clear();
}

QString TProfil::CodOtelCuFunctieDXF() const {
    return FuncDXFOtel.isEmpty() ? CodOtel : CodOtel + '>' + FuncDXFOtel;
}

void TProfil::SetCodOtelCuFunctieDXF(const QString& text) {
    // The first '>' divides the text, so the function may hold others. With none, or with one at
    // the very start, the whole text is the code.
    const qsizetype mark = text.indexOf('>');
    const QString function = mark > 0 ? text.mid(mark + 1) : QString();
    CodOtel = mark > 0 ? text.left(mark) : text;
    // Whatever doesn't start with exactly "DXF(" is dropped, and a function from before never
    // survives.
    FuncDXFOtel = function.startsWith("DXF(") ? function : QString();
}

double TProfil::CotaOtelSt() const {
    return SteelSetBack(CotaOtelImbSt, UnghiIntregSt, C_Otel);
}

double TProfil::CotaOtelDr() const {
    return SteelSetBack(CotaOtelImbDr, UnghiIntregDr, C_Otel);
}

double TProfil::C_Otel1Bnd() const {
    // The measures for each end count only when both ends are fixed; with one end free, both fall
    // back to C_Otel.
    return TipPrindere1 > 0 && TipPrindere2 > 0 ? C_Otel1 : C_Otel;
}

double TProfil::C_Otel2Bnd() const {
    return TipPrindere1 > 0 && TipPrindere2 > 0 ? C_Otel2 : C_Otel;
}

TCuloareSimplu TProfil::GetCulori() const {
    return {CulBaza.Culoare, CulAplInt.Culoare, CulAplExt.Culoare, CulAplFlt.Culoare};
}

QString TProfil::CodCuloareCompleta() const {
    return CodCuloareCompletaCuCodCuloareBaza(CulBaza.CodCuloare);
}

QString TProfil::CodCuloareCompletaCuCodCuloareBaza(const QString& baseCode) const {
    if (!AreCuloriAplicate())
        return baseCode;
    return baseCode + CulAplInt.CodCuloare + CulAplExt.CodCuloare + CulAplFlt.CodCuloare +
           SufixCodCuloareApl;
}

bool TProfil::AreCuloriAplicate() const {
    return GetCulori().AreCuloriAplicate();
}

bool TProfil::CulAplDiferite() const {
    // A missing foil differs from nothing. All three pairs are needed for that reason: with no
    // foil outside, only the second pair can tell the inside from the rebate.
    const auto differ = [](const TCuloare& a, const TCuloare& b) {
        return !a.Culoare.isEmpty() && !b.Culoare.isEmpty() && a.Culoare != b.Culoare;
    };
    return differ(CulAplInt, CulAplExt) || differ(CulAplInt, CulAplFlt) ||
           differ(CulAplFlt, CulAplExt);
}

void TProfil::SchimbaCuloarePlacare(const TCuloare& cladding) {
    CulPlcExt.Culoare = cladding.Culoare;
    CulPlcExt.CodCuloare = cladding.CodCuloare;
    CulPlcExt.CategorieCuloare = cladding.CategorieCuloare;
    CulPlcExt.RGB = cladding.RGB;
    CulPlcExt.DbImage = cladding.DbImage;
    CuloarePlcObs.clear();
}

void TProfil::Set_CuloarePlcObs(const QString& remark, const QString& onlyForCladding) {
    // The remark is taken only while the bar still has the cladding it was written for.
    if (CulPlcExt.Culoare == onlyForCladding)
        CuloarePlcObs = remark;
}

// A code must hold neither ',' nor ';', since TextInLegT() splits at them.
QString LegTInText(const TArrayOfLegT& points) {
    QString text;
    for (const TLegT& point : points)
        text += OneDecimal(point.Cota) + ',' + OneDecimal(point.CotaPlusBuza) + ',' +
                OneDecimal(point.Unghi) + ',' + point.Cod + ';';
    return text;
}

TArrayOfLegT TextInLegT(const QString& text) {
    TArrayOfLegT points;
    for (const QString& piece : text.split(';', Qt::SkipEmptyParts)) {
        const QStringList parts = piece.split(',');
        // The kind isn't in the text, so each point read gets the default, tltBandou.
        points.push_back({TextCuPunctInReal(parts.value(0)), TextCuPunctInReal(parts.value(1)),
                          TextCuPunctInReal(parts.value(2)), parts.value(3)});
    }
    return points;
}
