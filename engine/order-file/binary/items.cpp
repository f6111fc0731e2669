#include "engine/core/engine_base.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/joints/corner_joints.h"
#include "engine/design/openings/contours.h"
#include "engine/design/structure/structure.h"
#include "engine/hardware/set_table.h"
#include "engine/model/additions.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/old_additions.h"
#include "engine/order-file/binary/records.h"
#include "engine/order-file/internal/assembly.h"

namespace {

// Shapes and glazing bars

void ReadSide(TOrderStream& in, TLatura& side) {
    in.Boolean();
    in.Read(side.FX, side.FY, side.FHBolta);
    side.FDirBolta = 1;
    side.FProfil = ReadProfile(in);
    in.Read(side.FswPrag, side.FUnghi);
}

TImpartLat ReadLine(TOrderStream& in, const TFormaNereg& shape) {
    TImpartLat line;
    in.Read(line.Dim);
    const std::array ends{&line.Ax(), &line.St, &line.Dr};
    for (TLineEnds* pair : ends) {
        pair->LatInt1 = shape.LaturaDupaNr(in.Int32());
        pair->LatInt2 = shape.LaturaDupaNr(in.Int32());
    }
    for (TLineEnds* pair : ends)
        in.Read(pair->P1.X, pair->P1.Y, pair->P2.X, pair->P2.Y);
    in.Read(line.Unghi1, line.Unghi2);
    line.Profil = ReadProfile(in);
    return line;
}

std::unique_ptr<TFormaNereg> ReadShape(TOrderStream& in, TOchi& opening) {
    if (!in.Boolean())
        return {};
    const int sides = in.Reading.Within(in.Int32(), 2, MostPartsOfItem, "NrLaturi");
    auto shape = std::make_unique<TFormaNereg>(opening.FOVEng, TSideStart{}, &opening);
    for (int i = 0; i < sides; ++i)
        ReadSide(in, i == 0 ? *shape->Latura() : *shape->AdaugaLatura({}));
    shape->FLaturaBalamaleOchiCuCcv = shape->LaturaDupaNr(in.Int32());
    shape->FLaturaBalamaleCcv = shape->LaturaDupaNr(in.Int32());
    for (int left = in.Count(MostPartsOfItem); left > 0; --left)
        shape->FDimImpartLat.push_back(ReadLine(in, *shape));
    if (in.From(TFileVersion::V2_3))
        shape->FLaturaImp = shape->LaturaDupaNr(in.Int32());
    // The lines of the first versions name no side, and need their equations no less.
    if (shape->FLaturaImp || !shape->FDimImpartLat.empty())
        shape->FTipImpNereg = tinLaturaUnghi;
    CompleteShape(*shape);
    return shape;
}

void ReadGlazingBars(TOrderStream& in, TOchi& opening) {
    if (!in.Boolean())
        return;
    const QString code = in.String();
    const QString name = in.String();
    TSprosuri& bars = AddSprosuri(opening, {code, name, code, name, in.Ordinal(tsAPLICAT, "FTip")});
    in.Read(bars.FC_Total);
    for (TCuloare* colour : {&bars.FCuloare, &bars.FCuloareExt, &bars.FCuloareInt})
        in.Read(colour->Culoare, colour->CodCuloare, colour->CategorieCuloare, colour->RGB);
    bars.FItem.resize(size_t(in.Count(MostPartsOfItem)));
    for (TSpros& bar : bars.FItem) {
        in.Read(bar.CotaT, bar.Marg1, bar.Marg2, bar.Int1, bar.Int2);
        in.Read(bar.Int1St, bar.Int1Dr, bar.Int2St, bar.Int2Dr, bar.Oriz);
    }
}

// Openings and frames

void ReadDivision(TOrderStream& in, TOchi& opening, TOpeningLinks& links) {
    in.Read(opening.FNrOchi, opening.FLeft, opening.FTop, opening.FWidth, opening.FHeight);
    opening.FImpartire = in.Ordinal(imNU, "FImpartire");
    in.SkipInt32(); // the number of its children
    opening.FDimImpartire = in.Doubles();
    for (int left = in.CountFromHighest(MostPartsOfItem); left > 0; --left)
        links.Children.push_back(in.Int32());
    in.Read(links.Sash);
    for (int left = in.CountFromHighest(MostPartsOfItem); left > 0; --left)
        opening.FProfilTeuri.push_back(ReadProfile(in));
}

void ReadSideProfiles(TOrderStream& in, TOchi& o) {
    for (TProfil* profile : {&o.FProfilSus, &o.FProfilSt, &o.FProfilJos, &o.FProfilDr})
        *profile = ReadProfile(in);
    if (!in.From(TFileVersion::V2_4)) // they came without joints
        if (TDataSet* joints =
                in.Reading.TableOfSeries(tabImbinariColt, o.FParinteFereastraUsa->FSerieProfile))
            SeteazaImbinarileLaColturi(*joints, o.FProfilSt, o.FProfilDr, o.FProfilSus,
                                       o.FProfilJos);
}

void ReadStoredHardware(TOrderStream& in, TOchi& opening) {
    using enum TFileVersion;
    if (in.From(V3_0) && in.Boolean()) {
        opening.FcdsSetFer = CreazaCdsSetFer();
        in.Reading.LoadTable(*opening.FcdsSetFer, in.Block());
        opening.FcdsSetFerOrig = CopyOfHardwareSet(opening.FcdsSetFer.get());
    }
    if (in.From(V3_0_28)) {
        in.Read(opening.FFerAreManer);
        in.SkipInt32();
    }
    opening.FAuFostSchimbariManualeInCdsSetFer = true;
    opening.FDesenFeronerieV8 = true;
}

TLooseOpening ReadOpening(TOrderStream& in, TFereastraUsa& window) {
    using enum TFileVersion;
    TLooseOpening part{std::make_unique<TOchi>(window)};
    TOchi& opening = *part.Opening;
    ReadDivision(in, opening, part.Links);
    opening.FModDeschidere = in.Ordinal(mdPVTVD, "FModDeschidere");
    in.Read(opening.FDeschidereInterior);
    if (!in.From(V3_0))
        window.FSerieProfile = in.Reading.SerieProfileRead(in.String());
    in.SkipInt32(); // its parents
    in.SkipInt32();
    ReadSideProfiles(in, opening);
    in.SkipStrings(in.Count());
    opening.FTermopan.Denumire = ReadGlassName(in);
    in.SkipStrings(1);
    in.Read(opening.FTipSipciSiGarnituri);
    opening.FGrupaFeronerie = in.From(V3_1_00) ? in.String() : "Standard";
    for (QString& text : opening.FFeronerie)
        in.Read(text);
    in.Read(opening.FActiv, opening.FTermopan.Culoare);
    opening.FFormaNereg = ReadShape(in, opening);
    if (in.From(V2_3))
        ReadGlazingBars(in, opening);
    ReadStoredHardware(in, opening);
    ReadGlassThickness(in, opening.FTermopan);
    return part;
}

TLooseFrame ReadFrame(TOrderStream& in, TFereastraUsa& window) {
    TLooseFrame part{std::make_unique<TRama>(window)};
    in.Read(part.Frame->FNrRama);
    in.SkipDoubles(4);
    in.Read(part.Root);
    in.SkipInt32(); // its parent
    if (in.From(TFileVersion::V2_4))
        part.Frame->FProfilLacrimar = ReadProfile(in);
    else
        for (int side = 0; side < 4; ++side)
            ReadProfile(in);
    return part;
}

void ReadTree(TOrderStream& in, TFereastraUsa& window) {
    TLooseParts parts;
    for (int left = in.CountFromHighest(MostPartsOfItem); left > 0; --left)
        parts.Openings.push_back(ReadOpening(in, window));
    for (int left = in.CountFromHighest(MostPartsOfItem); left > 0; --left)
        parts.Frames.push_back(ReadFrame(in, window));
    if (!AssembleWindow(window, std::move(parts)))
        in.Reading.Refuse("the openings of a window form no tree");

    FindEndsOfMullions(window);
    for (TRama* frame : window.FRame) {
        if (!in.From(TFileVersion::V3_0) && frame->FParinteOchi &&
            window.FOVEng.BazaDateDisponibila())
            IntroduceSetFeronerie(*frame->FParinteOchi); // no set was stored
        Reface_FormaNCote(*frame->Ochi());
        Seteaza_PozLaturaManer(*frame);
    }
}

// Windows and panels

void ReadWindowDescription(TOrderStream& in, TFereastraUsa& window) {
    const QString kind = in.String();
    window.FTip = kind == "Usa" || kind == "Door" ? "Usa" : "Fereastra";
    in.SkipInt32(); // how many openings and frames it has, and their numbers: they tell again
    in.SkipInt32();
    for (int list = 0; list < 2; ++list)
        for (int left = in.CountFromHighest(); left > 0; --left)
            in.SkipInt32();
    window.FNrUltimuluiOchi = in.Natural(HighestNumber, "FNrUltimuluiOchi");
    window.FNrUltimeiRame = in.Natural(HighestNumber, "FNrUltimeiRame");
    window.FNrBucati = in.Natural(MostPieces, "FNrBucati");
    window.FTop = in.Doubles();
    window.FLeft = in.Doubles();
    in.Read(window.FWidth, window.FHeight, window.FCuloare.Baza);
    CompleteSizes(window, in.Reading);
    ReadSeries(in, window.FSerieProfile, window.FSubSerieProfile);
    in.Reading.RequireSeries(window.FSerieProfile);

    in.Read(window.FTipSGTocImplicita, window.FTipSGCcvImplicita);
    in.SkipStrings(in.Count());
    window.FTermopanImplicit.Denumire = ReadGlassName(in);
    in.Read(window.FTipMontaj);
    const QStringList drainage = in.TrimmedLines();
    window.FTipScurgere = drainage.value(0);
    window.FCodTipScurgere = drainage.value(1);
    in.Read(window.FAmplasare, window.FTermopanImplicit.Culoare);
}

void ReadAdditions(TOrderStream& in, TProfileSup4Laturi& old) {
    using enum TFileVersion;
    if (!in.From(V2_5))
        return;
    if (!in.Is(V4_1_02))
        in.SkipDoubles(2);
    for (TProfileSup* side : {&old.FSt, &old.FDr, &old.FSus, &old.FJos}) {
        if (in.Is(V4_1_02)) {
            for (int left = in.Count(MostAdditionsOfSide); left > 0; --left)
                side->Add({ReadProfile(in), in.Boolean()}, true);
        } else if (const TProfil only = ReadProfile(in); !only.IsEmpty()) {
            side->Add({only, true}, true);
        }
    }
    for (TImbProfileSup* joint : {&old.FImbSusSt, &old.FImbSusDr, &old.FImbJosDr, &old.FImbJosSt})
        *joint = in.Ordinal(ips12Complet, "FImb");
    if (in.Is(V2_7))
        in.SkipDoubles(2);
}

void ReadPricesAndCode(TOrderStream& in, TObjComanda& item) {
    using enum TFileVersion;
    if (in.From(V3_0)) {
        in.Read(item.FswReConsum);
        item.FAdausuri = ReadMarkups(in);
        item.FVariabileAdausuri = ReadVariables(in);
        in.Read(item.FDataCalcConsum);
    }
    if (in.From(V4_0_00))
        in.Read(item.FAdausuriMontaj);
    if (in.From(V3_0_04))
        in.Read(item.FCodObj);
}

void ReadStrengthMark(TOrderStream& in, TObjComanda& item) {
    if (in.From(TFileVersion::V3_2_03)) {
        in.Read(item.FswVerificatIy);
        in.Byte();
    }
}

void ReadMarksAndRemarks(TOrderStream& in, TObjComanda& item) {
    using enum TFileVersion;
    if (in.Is(V4_0_00))
        in.Boolean();
    if (in.From(V4_0_06))
        in.Read(item.FswSaOptimizat);
    if (in.From(V4_0_00))
        in.Read(item.FObservatii[0]);
}

void ReadCoupling(TOrderStream& in, TProfilLegatura& coupling) {
    coupling.FProfil = ReadProfile(in);
    in.Reading.RequireSeries(coupling.FProfil.Serie);
    in.Read(coupling.FGrosime, coupling.FLungime, coupling.FTop, coupling.FLeft);
    coupling.FPozitie = in.Ordinal(ppDIAGONAL, "FPozitie");
}

void ReadPanelParts(TOrderStream& in, TPanou& panel) {
    for (int left = in.CountFromHighest(MostItems); left > 0; --left)
        panel.FFerestreUsi.emplace_back(ReadWindow(in))->FParintePanou = &panel;
    in.SkipInt32();
    for (int left = in.CountFromHighest(MostPartsOfItem); left > 0; --left)
        ReadCoupling(
            in, *panel.FProfileLegatura.emplace_back(std::make_unique<TProfilLegatura>(panel)));
    in.SkipInt32(); // their number again
}

} // namespace

std::unique_ptr<TFereastraUsa> ReadWindow(TOrderStream& in) {
    using enum TFileVersion;
    auto owned = std::make_unique<TFereastraUsa>(in.Reading.Engine);
    TFereastraUsa& window = *owned;
    window.FParinteCustomComanda = &in.Reading.Order;
    ReadWindowDescription(in, window);
    ReadTree(in, window);
    ReadAccessories(in, window.Accesorii());
    in.Read(window.FPozitie);
    if (in.From(V2_4))
        in.Read(window.FExportatGeamOpti);
    ReadAdditions(in, *window.FProfileSupOLD);
    window.PrSup().CreazaProfileSupLatura();
    ReadPricesAndCode(in, window);
    ReadDefaultHardware(in, window.FGrupaFeronerieImplicita, window.FCuloareFeronerieImplicita);
    for (TOchi* opening : window.FOchiuri)
        opening->FCuloareFeronerieAleasa = window.FCuloareFeronerieImplicita;
    ReadStrengthMark(in, window);
    if (in.From(V3_3_24))
        in.Read(window.FswSaListatProductie);
    ReadMarksAndRemarks(in, window);
    ReadGlassThickness(in, window.FTermopanImplicit);
    if (in.From(V4_0_20)) {
        window.FCodUnicElement = ElementCodeOrNone(in.Int32());
        window.FUltimulIDUnicProfil = in.Natural(HighestNumber, "FUltimulIDUnicProfil");
    }
    Seteaza_TLatura_LBaza_si_LTocPeCareSta(window);
    return owned;
}

std::unique_ptr<TPanou> ReadPanel(TOrderStream& in) {
    auto owned = std::make_unique<TPanou>(in.Reading.Engine);
    TPanou& panel = *owned;
    panel.CreazaFormaNeregImplicita();
    panel.PrSup().CreazaProfileSupLatura();
    ReadPanelParts(in, panel);
    in.Read(panel.FAmplasare, panel.FTipMontaj);
    in.SkipStrings(in.Count());
    panel.FTermopanImplicit.Denumire = ReadGlassName(in);
    ReadSeries(in, panel.FSerieProfile, panel.FSubSerieProfile);
    in.Reading.RequireSeries(panel.FSerieProfile);
    in.Read(panel.FCuloare.Baza);
    panel.FNrBucati = in.Natural(MostPieces, "FNrBucati");
    if (!in.From(TFileVersion::V3_0))
        in.SkipDoubles(2);
    ReadAccessories(in, panel.Accesorii());
    in.Read(panel.FPozitie);
    in.SkipInt32(); // the position of its last window
    panel.FParinteCustomComanda = &in.Reading.Order;
    ReadPricesAndCode(in, panel);
    ReadStrengthMark(in, panel);
    ReadMarksAndRemarks(in, panel);
    ReadGlassThickness(in, panel.FTermopanImplicit);
    return owned;
}
