/*
 * Answers questions about a bar plan and edits it in place: the extra fields of pieces, the
 * offcuts of bars, sums over a profile and the orders involved. The sums run over Opti and, where
 * needed, over the pieces of each bar, largely through SumOf. Offcut lengths rest on LungRamas and
 * the split that Set_swRestulSeTaieInDoua derives from it, so that method has to run again after
 * LungRamas changes. Removing the pieces that another machine cuts therefore updates the bar first
 * and the profile's counters after it.
 */
#include "engine/plans/bar_plan.h"

#include "foundation/numbers/rounding.h"
#include "foundation/text/lists.h"
#include "foundation/xml/xml_document.h"
#include "platform/base/errors.h"

namespace {

// Takes a member pointer or a lambda as `value`; an empty vector gives 0.
template <class T, class TValue>
auto SumOf(const std::vector<T>& items, const TValue& value) {
    // The unary plus turns bool into int, so that summing a flag counts the items that have it.
    // items[0] is only looked at for its type and never evaluated, so the vector may be empty.
    decltype(+std::invoke(value, items[0])) sum = 0;
    for (const T& item : items)
        sum += std::invoke(value, item);
    return sum;
}

// The message names the accessor and the index, as in "TDeOptimizat.CodOtelX(10?)".
const QString& OneOfTen(const TDeOptimizat::TTen& texts, const char* name, int nr) {
    if (nr < 0 || nr >= std::ssize(texts))
        throw Exception(QString("TDeOptimizat.%1(%2?)").arg(name).arg(nr));
    return texts[nr];
}

} // namespace

const QString& TDeOptimizat::CodOtelX(int nr) const {
    return OneOfTen(CodOtel, "CodOtelX", nr);
}

const QString& TDeOptimizat::DenOtelX(int nr) const {
    return OneOfTen(DenOtel, "DenOtelX", nr);
}

// Unread XML is taken in first, so the search sees its fields. The first of several equal names
// wins, and an unknown name gives a null QString.
QString TDeOptimizat::ValoareCampSup(const QString& denumire) {
    InitializeazaCampSupDinXML();
    const auto field = std::ranges::find(CampSup, denumire, &TOVNameValuePairStr::Name);
    return field == CampSup.end() ? QString() : field->Value;
}

// Unread text replaces what CampSup held. It is emptied at the end, so that later calls return at
// once and keep the list.
void TDeOptimizat::InitializeazaCampSupDinXML() {
    if (CampSupXML.isEmpty())
        return;
    TOVXMLDocument document;
    document.LoadFromStream(CampSupXML.toUtf8());
    const TOVXMLNode* node = document.GetRoot();
    if (node && node->Name() != "CampSup")
        node = node->FindNode("CampSup");
    CampSup.clear();
    // The next number is the list's new size, so reading ends at the first gap: with 0N, 1N and
    // 3N, two fields are read.
    for (QString i = "0"; node && node->HasAttribute(i + "N"); i.setNum(CampSup.size()))
        CampSup.append({node->GetAttribute(i + "N"), node->GetAttribute(i + "V")});
    CampSupXML.clear();
}

// Writes the numbering that InitializeazaCampSupDinXML reads. Only CampSup is written, so text
// still waiting in CampSupXML has to be read beforehand.
QString TDeOptimizat::GenereazaXMLDinCampSup() const {
    if (CampSup.isEmpty())
        return {};
    TOVXMLDocument document;
    TOVXMLNode* node = document.AddChild("CampSup");
    for (int i = 0; i < CampSup.size(); ++i) {
        node->SetAttribute(QString::number(i) + "N", CampSup[i].Name);
        node->SetAttribute(QString::number(i) + "V", CampSup[i].Value);
    }
    return document.SaveToString();
}

// A bar of 6000 with pieces of 4900 and a kept offcut of 1000 loses 100; if the offcut isn't kept,
// 1100.
double TOptimizat::LungimePierdere() const {
    return Lung - (swCeARamasEsteRest ? LungRamas : 0) - SumOf(Profile, &TDeOptimizat::LungTaiere);
}

void TOptimizat::Set_swRestulSeTaieInDoua(int lungMaxRest, int lungRest2) {
    swRestulSeTaieInDoua = LungRamas > lungMaxRest;
    // 0 stands for equal halves. With 3000 left and a limit of 2500, a lungRest2 of 1000 is used,
    // but one of 3500 wouldn't fit, so the offcut is halved.
    LungRest2 = swRestulSeTaieInDoua && LungRamas > lungRest2 ? lungRest2 : 0;
}

int TOptimizat::LengthProfileCuExDebInOpti() const {
    return SumOf(Profile, &TDeOptimizat::ExDebInOpti);
}

int TOptimizat::LengthProfileFaraExDebInOpti() const {
    return int(Profile.size()) - LengthProfileCuExDebInOpti();
}

void TOptimizat::StergeProfileExDeb(int lungMaxRest, int lungRest2) {
    // The room is summed while the pieces are still in Profile, and LungRamas must be complete
    // before the split is chosen from it.
    LungRamas += SumOf(Profile, [](const TDeOptimizat& piece) {
        return piece.ExDebInOpti ? piece.LungTotal_GrosT : 0;
    });
    if (std::erase_if(Profile, std::mem_fn(&TDeOptimizat::ExDebInOpti)) > 0) {
        swCeARamasEsteRest = true;
        Set_swRestulSeTaieInDoua(lungMaxRest, lungRest2);
    }
}

bool TListaProfile::IdenticCu(const TListaProfile& other) const {
    return Cod == other.Cod && SufixCod == other.SufixCod &&
           CuloareCompleta() == other.CuloareCompleta();
}

// Goes by the listed lengths alone, whatever StocRamas says; 0 if none is listed.
int TListaProfile::LungMaxBara() const {
    int longest = 0;
    for (const TBaraStoc& bars : BareStoc)
        longest = std::max(longest, bars.Lungime);
    return longest;
}

int TListaProfile::LungimeRestDePusInStoc(int bar) const {
    const TOptimizat& cut = Opti.at(bar);
    if (!cut.swRestulSeTaieInDoua)
        return int(TrunchiazaPrecis(cut.LungRamas));
    // Parting the offcut costs one kerf. With 3000 left and a kerf of 4, 2996 remain: 1996 beside
    // a LungRest2 of 1000, or 1498 for each half.
    const double both = cut.LungRamas - Setari.GrosimeDisc;
    return int(TrunchiazaPrecis(cut.LungRest2 > 0 ? both - cut.LungRest2 : both / 2));
}

int TListaProfile::LungimeRest2DePusInStoc(int bar) const {
    const TOptimizat& cut = Opti.at(bar);
    if (!cut.swRestulSeTaieInDoua)
        return 0;
    return cut.LungRest2 > 0 && cut.LungRamas > cut.LungRest2 ? cut.LungRest2
                                                              : LungimeRestDePusInStoc(bar);
}

int TListaProfile::NrBucRestDePusInStoc(int bar) const {
    const TOptimizat& cut = Opti.at(bar);
    if (!cut.swCeARamasEsteRest)
        return 0;
    return cut.swRestulSeTaieInDoua ? 2 : 1;
}

bool TListaProfile::RestulFaraPrExDebInOptiSeTaieInDouaSiPrExDebNuIntraPeCeleDouaJumatati(
    int bar, int lungMaxRest) const {
    const TOptimizat& cut = Opti.at(bar);
    const double cutElsewhere = SumOf(cut.Profile, [](const TDeOptimizat& piece) {
        return piece.ExDebInOpti ? piece.LungTaiere_GrosT() : 0;
    });
    if (cut.LungRamas + RotunjesteInSus(cutElsewhere) <= lungMaxRest)
        return false;
    // Pieces go in cutting order to the first offcut while they fit, otherwise to the second; no
    // other arrangement is tried. With two halves of 1498, pieces of 1000, 800 and 700 leave 1500
    // for the second, so the answer is true.
    double roomOnFirst = LungimeRestDePusInStoc(bar);
    double onSecond = 0;
    for (const TDeOptimizat& piece : cut.Profile) {
        const double length = piece.ExDebInOpti ? RotunjesteInSus(piece.LungTotal_GrosT) : 0;
        if (length <= roomOnFirst)
            roomOnFirst -= length;
        else
            onSecond += length;
    }
    return onSecond > LungimeRest2DePusInStoc(bar);
}

int TListaProfile::NrTotalBucResturiDePusInStoc() const {
    int count = 0;
    for (int bar = 0; bar < std::ssize(Opti); ++bar)
        count += NrBucRestDePusInStoc(bar);
    return count;
}

int TListaProfile::NrProfileOptimizate() const {
    return SumOf(Opti, [](const TOptimizat& bar) { return int(bar.Profile.size()) - 1; });
}

int TListaProfile::NrBareIn(int lungBara) const {
    return SumOf(Opti, [&](const TOptimizat& bar) { return bar.Bara && bar.Lung == lungBara; });
}

qint64 TListaProfile::LungTotalIntrat() const {
    // Widened before adding, so that the sum is not limited to the range of int.
    return SumOf(Opti, [](const TOptimizat& bar) { return qint64(bar.Lung); });
}

qint64 TListaProfile::LungTotalBareIntrate() const {
    return SumOf(Opti, [](const TOptimizat& bar) { return qint64(bar.Bara ? bar.Lung : 0); });
}

double TListaProfile::LungTotalProfileDebitate() const {
    return SumOf(Opti, [](const TOptimizat& bar) {
        return SumOf(bar.Profile, [](const TDeOptimizat& piece) {
            return piece.ExDebInOpti ? 0 : piece.LungTaiere;
        });
    });
}

double TListaProfile::LungTotalProfileOptimizate() const {
    return SumOf(
        Opti, [](const TOptimizat& bar) { return SumOf(bar.Profile, &TDeOptimizat::LungTotal); });
}

double TListaProfile::LungTotalResturiDePusInStoc() const {
    return SumOf(Opti, [this](const TOptimizat& bar) {
        if (!bar.swCeARamasEsteRest)
            return 0.0;
        // A split loses one kerf. Nothing is truncated here, unlike in the lengths of single
        // offcuts.
        return bar.LungRamas - (bar.swRestulSeTaieInDoua ? Setari.GrosimeDisc : 0);
    });
}

double TListaProfile::LungTotalPierdere() const {
    return double(LungTotalIntrat()) - LungTotalProfileOptimizate() - LungTotalResturiDePusInStoc();
}

// New offcuts count as loss here, unlike in LungTotalPierdere: 6000 taken and 4500 cut give 0.25.
double TListaProfile::PierdereTotalaCalculata() const {
    const auto taken = double(LungTotalIntrat());
    return taken == 0 ? 0 : (taken - LungTotalProfileDebitate()) / taken;
}

double TListaProfile::LungTotalExOpti() const {
    return SumOf(ExOpti, &TDeOptimizat::LungTotal);
}

bool TListaProfile::AreProfileExDebInOpti() const {
    return std::ranges::any_of(Opti, &TOptimizat::LengthProfileCuExDebInOpti);
}

void TListaProfile::StergeProfileExDebInOpti(int lungMaxRest, int lungRest2) {
    for (TOptimizat& bar : Opti) {
        // Kept from before the call, which may enlarge LungRamas and set the flag; the counters
        // must lose the old offcut, not the new one.
        const bool hadOffcut = bar.swCeARamasEsteRest;
        const double offcut = bar.LungRamas;
        bar.StergeProfileExDeb(lungMaxRest, lungRest2);
        if (!bar.Profile.empty())
            continue;
        --(bar.Bara ? vNrBareIn : vNrCapetiIn);
        if (hadOffcut) {
            --vNrCapetiOut;
            vLungCapetiOut -= int(RotunjesteLaIntreg(offcut));
        }
    }
    // Erased only after the loop, whose references into Opti would not survive it.
    std::erase_if(Opti, [](const TOptimizat& bar) { return bar.Profile.empty(); });
}

TComenziDinOptimizari ListaComenziDinOptimizari(const TArrayOfTListaProfile& plan) {
    TStringList names, offers, orders;
    const auto add = [](TStringList& list, const QString& text) {
        if (!list.Contains(text))
            list.Add(text);
    };
    for (const TListaProfile& profile : plan) {
        for (const TOptimizat& bar : profile.Opti) {
            for (const TDeOptimizat& piece : bar.Profile) {
                add(names, piece.NumeCom);
                // The bar after each code, with the one put in front below, delimits every code on
                // both sides. A plan without pieces gives just "|".
                add(offers, QString::number(piece.CodUnicOferta) + "|");
                add(orders, QString::number(piece.CodUnicComanda) + "|");
            }
        }
    }
    return {ListaInTextVirgula(names), "|" + offers.Lines().join(""),
            "|" + orders.Lines().join("")};
}

bool ListaAreProfileExcluse(const TArrayOfTListaProfile& plan) {
    return std::ranges::any_of(
        plan, [](const TListaProfile& profile) { return !profile.ExOpti.empty(); });
}
