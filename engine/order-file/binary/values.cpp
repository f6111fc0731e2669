#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/order-file/binary/records.h"
#include "foundation/data/field_values.h"
#include "foundation/text/conversions.h"

namespace {

void ReadJointName(TOrderStream& in, QString& id, QString& name) {
    const QStringList lines = in.Lines();
    id = lines.value(0);
    name = lines.value(1);
}

void ReadCorners(TOrderStream& in, TProfil& p) {
    using enum TFileVersion;
    p.IDUnicImbinareSt = p.IDUnicImbinareDr = "-";
    if (!in.From(V2_4))
        return;
    in.Read(p.UnghiIntregSt, p.UnghiIntregDr, p.PrindereMecSt, p.PrindereMecDr);
    in.Read(p.CotaImbSt, p.CotaImbDr);
    p.CotaImbStDesen = p.CotaImbSt;
    p.CotaImbDrDesen = p.CotaImbDr;
    if (in.From(V4_0_00)) {
        ReadJointName(in, p.IDUnicImbinareSt, p.DenImbinareSt);
        ReadJointName(in, p.IDUnicImbinareDr, p.DenImbinareDr);
    } else {
        in.SkipInt32();
        in.SkipInt32();
    }
}

void ReadSteelAndFixings(TOrderStream& in, TProfil& p) {
    using enum TFileVersion;
    if (in.From(V3_0_04))
        in.Read(p.CodOtel);
    if (in.From(V3_2_03)) {
        in.Read(p.DenOtel, p.swIx);
        in.SkipDoubles(3);
    }
    p.IDUnicProfil = -1;
    if (in.From(V4_0_00))
        in.Read(p.Armatura45gr, p.IDUnicProfil);
    if (in.From(V4_0_20)) {
        p.CodUnicElement = ElementCodeOrNone(in.Int32());
        in.Read(p.TipPrindere1, p.TipPrindere2, p.CodPrindere1, p.CodPrindere2);
        in.Read(p.C_Otel1, p.C_Otel2, p.C_Bandou1, p.C_Bandou2);
    }
    p.C_ActivStulp = p.C_InactivStulp = p.C_Bandou1;
}

/// The second line of its name, if it has one.
void SplitOffVariant(TProfil& p) {
    if (const qsizetype end = p.Denumire.indexOf("\r\n"); end >= 0) {
        p.Varianta = p.Denumire.mid(end + 2);
        p.Denumire.truncate(end);
    } else {
        p.Varianta = p.CulBaza.CategorieCuloare + p.TipProfil + '1';
    }
}

/// The discount is a line among the remarks.
void TakeRemarks(TAccesoriu& accessory, const QString& stored) {
    TStringList lines;
    lines.SetText(stored);
    if (const QString discount = lines.Value("ProcentRabat"); !discount.isEmpty()) {
        accessory.ProcentRabat = TextInRealDef(discount, 0);
        lines.Delete(lines.IndexOfName("ProcentRabat"));
    }
    accessory.Obs = lines.Text();
    if (accessory.Obs.size() > 2)
        accessory.Obs.chop(2);
}

TAccesoriu ReadOneAccessory(TOrderStream& in) {
    using enum TFileVersion;
    TAccesoriu a;
    a.U1 = a.U2 = 90; // cut square, since these files tell no angles
    in.Read(a.Cantitate, a.Denumire);
    TakeRemarks(a, in.String());
    in.Read(a.X, a.Y, a.Montaj);
    if (in.From(V3_0))
        in.Read(a.Cod, a.CodMontaj);
    a.CodOrig = in.From(V3_3_21) ? in.String() : a.Cod;
    in.Reading.TakeNewName(tabAccesorii, a.Denumire, a.CodOrig);
    a.CodInitial = a.Cod;
    if (in.From(V4_0_00))
        in.Read(a.Grupa);
    if (in.From(V4_0_20))
        a.CodUnicElement = ElementCodeOrNone(in.Int32());

    if (!in.From(V3_0))
        if (const TDataSet* row = in.Reading.Row(tabAccesorii, "Denumire", a.Denumire)) {
            a.CodOrig = a.Cod = TCurrentRow(*row).Text("Cod_Mag");
            a.CodMontaj = CitesteCampString(*row, "CodMagMontaj");
            a.Grupa = CitesteCampString(*row, "Grupa");
        }
    return a;
}

/// That took the design program's editor, which an engine doesn't have.
[[noreturn]] void ExtrageDoarTextDinRTF(const QString&) {
    throw Exception("FRTFEditor = nil");
}

} // namespace

TProfil ReadProfile(TOrderStream& in) {
    TProfil p;
    in.Read(p.Cod, p.Denumire);
    p.Serie = in.Reading.SerieProfileRead(in.String());
    in.Read(p.CulBaza.Culoare, p.CulBaza.CodCuloare, p.CulBaza.CategorieCuloare, p.TipProfil);
    p.CulBaza.CategoriePret = p.CulBaza.CategorieCuloare;
    p.CulPlcExt.Clear();
    p.TipProfilConsDeb = p.TipProfil;

    in.Read(p.C_Total, p.C_Int, p.C_Geam, p.C_Otel, p.C_Luft, p.C_Buza, p.C_Bandou1, p.C_Prag);
    p.C_GeamBaza = p.C_Geam;
    p.C_BuzaBaza = p.C_Buza;
    p.C_Bandou2 = p.C_Bandou1;
    p.CulAplInt.RGB = p.CulAplExt.RGB = clAlb;
    if (in.From(TFileVersion::V2_2))
        in.Read(p.CulAplInt.RGB, p.CulAplExt.RGB);
    ReadCorners(in, p);
    ReadSteelAndFixings(in, p);
    SplitOffVariant(p);
    in.Reading.TakeNewCodes(p);
    return p;
}

TArrayOfTVariabila ReadVariables(TOrderStream& in) {
    TArrayOfTVariabila variables;
    for (int left = in.Count(); left > 0; --left) {
        TVariabila& v = variables.emplace_back();
        in.Read(v.EsteVariabila, v.Den, v.DenLung, v.Exp, v.Val, v.Modificata);
    }
    return variables;
}

void ReadAccessories(TOrderStream& in, TAccesorii& list) {
    using enum TFileVersion;
    const int count = in.Count();
    if (in.From(V3_1_00)) {
        in.Read(list.FswReConsum, list.FswModificat);
        list.FVariabileAdausuri = ReadVariables(in);
    }
    for (int i = 0; i < count; ++i)
        list.AddSimple(ReadOneAccessory(in));
    if (in.From(V3_1_03))
        return;
    if (list.FParinteObj)
        list.FParinteObj->SetswReConsum(true);
    else
        list.FswReConsum = true;
}

QString ReadMarkups(TOrderStream& in) {
    const QString text = in.String();
    if (!in.From(TFileVersion::V4_0_00))
        ExtrageDoarTextDinRTF(text);
    return text;
}

void ReadSeries(TOrderStream& in, QString& series, QString& subSeries) {
    const QStringList lines = in.TrimmedLines();
    series = in.Reading.SerieProfileRead(lines.value(0));
    subSeries = lines.value(1, "Standard");
}

void ReadDefaultHardware(TOrderStream& in, QString& group, QString& colour) {
    const QStringList lines =
        in.From(TFileVersion::V3_1_00) ? in.TrimmedLines() : QStringList{"Standard"};
    group = lines.value(0);
    colour = lines.value(1);
}

void ReadGlassThickness(TOrderStream& in, TTermopan& glass) {
    if (in.From(TFileVersion::V4_0_08))
        in.Read(glass.Grosime, glass.EsteTermLaMP);
    in.Reading.TakeNewName(glass);
}

QString ReadGlassName(TOrderStream& in) {
    return in.From(TFileVersion::V2_6) ? in.String() : QString();
}
