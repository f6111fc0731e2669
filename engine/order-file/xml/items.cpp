/*
 * Carries windows and panels between the order's model and its XML elements, with one set of field
 * functions for both directions. Writing walks the live objects and turns their pointers into
 * numbers. Reading goes the other way: openings and frames first become loose parts that know each
 * other only by number, AssembleWindow joins them to the window, the geometry is completed, and
 * the stored results are read last. A panel reads its windows before its own description, outline
 * and results. A window or panel shares the functions for item description and item results, which
 * work on the same element as its own fields.
 */
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/layout/frame_additions.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/openings/contours.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/structure/structure.h"
#include "engine/model/additions.h"
#include "engine/order-file/internal/assembly.h"
#include "engine/order-file/xml/records.h"
#include "foundation/text/texts.h"

namespace {

// Children are numbered from 0 and counted by the attribute "Length", the defaults of TList, so
// two openings stand as FOchiuri_0 and FOchiuri_1. The stems are part of the file format, and
// changing one makes existing files read as empty lists.
const TXmlElement::TList OpeningList{.Stem = "FOchiuri_", .Most = MostPartsOfItem};
const TXmlElement::TList FrameList{.Stem = "FRame_", .Most = MostPartsOfItem};
const TXmlElement::TList PanelWindowList{.Stem = "FFerestreUsi_", .Most = MostItems};
// The bare stem gives children named _0, _1 and so on.
const TXmlElement::TList CouplingList{.Stem = "_", .Most = MostPartsOfItem};

// What windows and panels have in common

void MessageLines(const TXmlElement& e, const TXmlName& name, QStringList& lines) {
    // Works on a joined copy, so writing leaves the list untouched. On reading, the text "a\n b"
    // appends the two lines "a" and "b". An empty text has to be skipped, because splitting it
    // would still yield one blank line. Lines are added to those already there, so the list should
    // be empty before it is read.
    QString text = lines.join('\n').trimmed();
    e(name, text);
    if (e.IsRead() && !text.isEmpty())
        for (const QString& line : text.split('\n'))
            lines.append(line.trimmed());
}

// Puts its attributes straight into the element of the window or panel, so a name used here must
// not be used again by WindowDescription or PanelDescription for something else.
void ItemDescription(const TXmlElement& e, TObjComanda& item) {
    e(u"FPozitie", item.FPozitie);
    e.Natural(u"FNrBucati", item.FNrBucati, MostPieces);
    e(u"FSubPozitie", item.FSubPozitie);
    e(u"FSubPozitie2", item.FSubPozitie2);
    e(u"FAmplasare", item.FAmplasare);
    e(u"FTipMontaj", item.FTipMontaj);
    e(u"FCodObj", item.FCodObj);
    e(u"FCodFormaPredef", item.FCodFormaPredef);
    e(u"FCodFormaPredefBlocata", item.FCodFormaPredefBlocata);
    // The first remark has no number in its name. The others count from 2, one ahead of their
    // index: FObservatii2 is element 1 and FObservatii5 is element 4.
    e(u"FObservatii", item.FObservatii[0]);
    for (int number = 2; number <= 5; ++number)
        e({"FObservatii", number}, item.FObservatii[size_t(number - 1)]);
    e.Natural(u"FUltimulIDUnicProfil", item.FUltimulIDUnicProfil, HighestNumber);

    e.Series(u"FSerieProfile", item.FSerieProfile);
    e(u"FSubSerieProfile", item.FSubSerieProfile);
    OwnColour(e, item.FCuloare);
    e(u"FCuloareBaza", item.FCuloareBaza);
    e(u"FCuloareInt", item.FCuloareInt);
    e(u"FCuloareExt", item.FCuloareExt);
    e(u"FCuloarePlc", item.FCuloarePlc);
    e(u"FCuloarePlcObs", item.FCuloarePlcObs);
    e(u"FDenCuloare", item.FDenCuloare);
    e(u"FDenCuloarePlc", item.FDenCuloarePlc);
}

/// Read after its parts, since putting those together marks it.
void ItemResults(const TXmlElement& e, TObjComanda& item) {
    e(u"FswReConsum", item.FswReConsum);
    e(u"FswVerificatIy", item.FswVerificatIy);
    e(u"FswSaOptimizat", item.FswSaOptimizat);
    e(u"FAdausuri", item.FAdausuri);
    e(u"FAdausuriMontaj", item.FAdausuriMontaj);
    VariableFields(e.Child(u"FVariabileAdausuri"), item.FVariabileAdausuri);
    e(u"FDataCalcConsum", item.FDataCalcConsum);
    e(u"FPretTamplarieFixat", item.FPretTamplarieFixat);
    e(u"FPretMontajFixat", item.FPretMontajFixat);
    e(u"FTransmitanta_Uw", item.FTransmitanta_Uw);
    StampFields(e.Child(u"DateCreare"), item.FDateCreare);
    StampFields(e.Child(u"DateCalcConsum"), item.FDateCalcConsum);

    MessageLines(e, u"FMesajeCalculareConsum", item.FMesajeCalculareConsum);
    e(u"FMsgBlockReports", item.FMsgBlockReports);
    e(u"FMsgBlockReports_Rezistenta", item.FMsgBlockReports_Rezistenta);
    e(u"FMsgErr", item.FMsgErr);
    e(u"FMsgErr_Rezistenta", item.FMsgErr_Rezistenta);
}

// Openings and frames

int NumberOf(const TOchi* opening) {
    // −1 stands for "none" in every link that is written, so an opening without a sash gets −1 in
    // FRama.NrRama.
    return opening ? opening->FNrOchi : -1;
}

int NumberOf(const TRama* frame) {
    return frame ? frame->FNrRama : -1;
}

// Flattens the pointers of one opening into numbers, in the order of its children: one with
// children 2 and 3 and sash 1 gives Children {2, 3} and Sash 1. Needed for writing only, since
// reading fills the same structure from the file.
TOpeningLinks LinksOf(const TOchi& opening) {
    TOpeningLinks links{{}, NumberOf(opening.Rama())};
    for (const TOchi* child : opening.Ochiuri())
        links.Children.push_back(child->FNrOchi);
    return links;
}

// The links travel beside the opening and not in it, because on reading the openings and frames
// that they point to may not exist yet.
void OpeningOutline(const TXmlElement& e, TOchi& opening, TOpeningLinks& links) {
    e(u"FNrOchi", opening.FNrOchi);
    e.Length(u"FLeft", opening.FLeft);
    e.Length(u"FTop", opening.FTop);
    e.Length(u"FWidth", opening.FWidth);
    e.Length(u"FHeight", opening.FHeight);
    e(u"FFixHeight", opening.FFixHeight);
    // The last argument is the highest ordinal that Natural is given as its bound. An enumerator
    // added behind imNU has to take its place here, and the order of the enumerators is fixed by
    // the files.
    e.Ordinal(u"FImpartire", opening.FImpartire, imNU);
    // Only written. On reading, the number of children comes from the list in FOchiuri, which has
    // a count of its own.
    e.Write(u"FNrOchiuri", int(links.Children.size()));
    e.Child(u"FDimImpartire").Lengths(opening.FDimImpartire);
    e.Child(u"FOchiuri").Numbers(links.Children);
    e(u"FRama.NrRama", links.Sash);
    // Both parents are only written. Reading leaves the pointers alone, and the tree is described
    // by the children and sash in the links together with the root number of each frame.
    e.Write(u"FParinteOchi.FNrOchi", NumberOf(opening.FParinteOchi));
    e.Write(u"FParinteRama.FNrRama", NumberOf(opening.FParinteRama));
    e.Child(u"FProfilTeuri")
        .Records({.Stem = "_", .Most = MostPartsOfItem}, opening.FProfilTeuri, ProfileFields);
    ProfileFields(e.Child(u"FProfilSus"), opening.FProfilSus);
    ProfileFields(e.Child(u"FProfilSt"), opening.FProfilSt);
    ProfileFields(e.Child(u"FProfilJos"), opening.FProfilJos);
    ProfileFields(e.Child(u"FProfilDr"), opening.FProfilDr);
}

void OpeningGlazing(const TXmlElement& e, TOchi& opening) {
    OpeningGlass(e, opening.FTermopan);
    e(u"FIDAccLegatDeTermopan", opening.FIDAccLegatDeTermopan);
    e(u"FTipSipciSiGarnituri", opening.FTipSipciSiGarnituri);
    e(u"FGrosimeTermopanDinConsum", opening.FGrosimeTermopanDinConsum);
    e(u"FCodBaghetaDinConsum", opening.FCodBaghetaDinConsum);
    e(u"FDenBaghetaDinConsum", opening.FDenBaghetaDinConsum);
    e(u"FCodPrSupBaghetaDinConsum", opening.FCodPrSupBaghetaDinConsum);
    e(u"FDenPrSupBaghetaDinConsum", opening.FDenPrSupBaghetaDinConsum);
    e(u"FCodGarnituraGeamDinConsum", opening.FCodGarnituraGeamDinConsum);
    e(u"FPretUnitarDinConsum", opening.FPretUnitarDinConsum);
    e(u"FPretUnitarDinConsum_Valuta", opening.FPretUnitarDinConsum_Valuta);
    e.Length(u"FDifC_Geam", opening.FDifC_Geam);
    e.Length(u"FDifC_GeamAccSus", opening.FDifC_GeamAccSus);
}

void OpeningHardware(const TXmlElement& e, TOchi& opening) {
    e.Ordinal(u"FModDeschidere", opening.FModDeschidere, mdPVTVD);
    e(u"FDeschidereInterior", opening.FDeschidereInterior);
    e(u"FGrupaFeronerie", opening.FGrupaFeronerie);
    // Four fixed attributes, FFeronerie_0 to FFeronerie_3, without a count. The array must hold at
    // least four entries.
    for (int i = 0; i < 4; ++i)
        e({"FFeronerie_", i}, opening.FFeronerie[size_t(i)]);
    e(u"FActiv", opening.FActiv);
    e(u"FCuloareFixaFeronerie", opening.FCuloareFixaFeronerie);
    e(u"FCuloareFeronerieAleasa", opening.FCuloareFeronerieAleasa);
    HardwareSetTables(e, opening);
    e(u"FFerAreManer", opening.FFerAreManer);
    // A file without this attribute reads as true, and so it does for FDesenFeronerieV8 below. The
    // usual default of false would change what such files mean.
    e(u"FAuFostSchimbariManualeInCdsSetFer", opening.FAuFostSchimbariManualeInCdsSetFer, true);
    e(u"FDesenFeronerieV8", opening.FDesenFeronerieV8, true);
    e(u"FMesajeIntroducereSetFeronerie", opening.FMesajeIntroducereSetFeronerie);
    e(u"FMsgBlockSave_IntroducereSetFeronerie", opening.FMsgBlockSave_IntroducereSetFeronerie);
    e(u"FMsgBlockReports_IntroducereSetFeronerie",
      opening.FMsgBlockReports_IntroducereSetFeronerie);
    e(u"FMsgReports_IntroducereSetFeronerie", opening.FMsgReports_IntroducereSetFeronerie);
}

void OpeningFields(const TXmlElement& e, TOchi& opening, TOpeningLinks& links) {
    OpeningOutline(e, opening, links);
    OpeningGlazing(e, opening);
    OpeningHardware(e, opening);
    e(u"FObsOchi", opening.FObsOchi);
    // The owner is dereferenced here, so an opening must already know its window when its fields
    // are read. ReadParts therefore constructs it with the window first.
    ShapeFields(e.Child(u"FFormaNereg"), opening.FFormaNereg, *opening.FParinteFereastraUsa,
                &opening);
    GlazingBarFields(e.Child(u"FSprosuri"), opening);
}

// `root` is the number of the opening that the frame holds. It is a parameter for the same reason
// as the links of an opening: on reading it lands in TLooseFrame until the pointer can be set.
void FrameFields(const TXmlElement& e, TRama& frame, int& root) {
    e(u"FNrRama", frame.FNrRama);
    e(u"FOchi.FNrOchi", root);
    e.Write(u"FParinteOchi.FNrOchi", NumberOf(frame.FParinteOchi));
    ProfileFields(e.Child(u"FProfilLacrimar"), frame.FProfilLacrimar);
    e(u"FGramaj", frame.FGramaj);
    e(u"FSertarCcv", frame.FSertarCcv);
    e(u"FSertarRama", frame.FSertarRama);
    e(u"FSertarV2Rama", frame.FSertarV2Rama);
    e(u"FCaruciorV2Rama", frame.FCaruciorV2Rama);
    e(u"FAreFaltSubStulp", frame.FAreFaltSubStulp);
    e(u"FPlanCcv", frame.FPlanCcv);
    e(u"MullionTooCloseToTheHandle", frame.FMullionTooCloseToTheHandle);
    e.Ordinal(u"FRezultatVerifCCV", frame.FRezultatVerifCCV, rscNuSeIncadreaza);
}

// Records resizes the list to the number of items, which on writing is the size that it had. The
// links and root numbers are temporary copies, made afresh for each part.
void WriteParts(const TXmlElement& e, TFereastraUsa& window) {
    e.Child(u"FOchiuri")
        .Records(OpeningList, window.FOchiuri, [](const TXmlElement& item, TOchi* opening) {
            TOpeningLinks links = LinksOf(*opening);
            OpeningFields(item, *opening, links);
        });
    e.Child(u"FRame").Records(FrameList, window.FRame, [](const TXmlElement& item, TRama* frame) {
        int root = NumberOf(frame->Ochi());
        FrameFields(item, *frame, root);
    });
}

// Fills lists of its own instead of those of the window, whose parts are expected to be linked.
// The unique pointers own the parts until AssembleWindow takes them over, so an exception halfway
// through frees what has been read.
TLooseParts ReadParts(const TXmlElement& e, TFereastraUsa& window) {
    TLooseParts parts;
    e.Child(u"FOchiuri")
        .Records(OpeningList, parts.Openings, [&](const TXmlElement& item, TLooseOpening& part) {
            // Records has only made an empty slot, so the object must be created before its fields
            // are read.
            part.Opening = std::make_unique<TOchi>(window);
            OpeningFields(item, *part.Opening, part.Links);
        });
    e.Child(u"FRame").Records(FrameList, parts.Frames,
                              [&](const TXmlElement& item, TLooseFrame& part) {
                                  part.Frame = std::make_unique<TRama>(window);
                                  FrameFields(item, *part.Frame, part.Root);
                              });
    return parts;
}

// Windows

/// A byte, which files hold with a sign: −1 for "not set".
void CornerJointKind(const TXmlElement& e, const TXmlName& name, int& kind) {
    // A kind of 255 is written as −1, and −1 or a missing attribute is read as 255 again. Values
    // above 127 are accepted in both forms: −56 and 200 both become 200. Writing changes only the
    // local copy.
    int stored = qint8(kind);
    e(name, stored, -1);
    if (e.IsRead())
        kind = quint8(e.Reading().Within(stored, -128, 255, name));
}

// Holds what is known without the parts. ReadWindow reads it first, since CompleteSizes and the
// parts come after it.
void WindowDescription(const TXmlElement& e, TFereastraUsa& window) {
    e(u"FTip", window.FTip);
    e.Natural(u"FNrUltimuluiOchi", window.FNrUltimuluiOchi, HighestNumber);
    e.Natural(u"FNrUltimeiRame", window.FNrUltimeiRame, HighestNumber);
    e.Natural(u"FUltimulIDGrupaBandou", window.FUltimulIDGrupaBandou, HighestNumber);
    e.Child(u"FTop").Lengths(window.FTop);
    e.Child(u"FLeft").Lengths(window.FLeft);
    e.Length(u"FWidth", window.FWidth);
    e.Length(u"FHeight", window.FHeight);
    ItemDescription(e, window);

    e(u"FTipSGTocImplicita", window.FTipSGTocImplicita);
    e(u"FTipSGCcvImplicita", window.FTipSGCcvImplicita);
    DefaultGlass(e, window.FTermopanImplicit);
    e(u"FGrupaFeronerieImplicita", window.FGrupaFeronerieImplicita);
    e(u"FCuloareFeronerieImplicita", window.FCuloareFeronerieImplicita);
    e(u"FTipScurgere", window.FTipScurgere);
    e(u"FCodTipScurgere", window.FCodTipScurgere);
    e(u"FTipFereastra", window.FTipFereastra);
    e(u"FOptiuniSel", window.FOptiuniSel);
    e(u"FPermiteImbTehnoHFL", window.FPermiteImbTehnoHFL);
    e(u"FBoltaCuplataCuProfileleAlaturate", window.FBoltaCuplataCuProfileleAlaturate);
    e(u"FPunctSectiune.X", window.FPunctSectiune.X);
    e(u"FPunctSectiune.Y", window.FPunctSectiune.Y);
    e.Ordinal(u"FTipInversareTocIntExt", window.FTipInversareTocIntExt,
              TTipInversareTocIntExt(255)); // any other kind, which catalogues have, turns no frame
    e(u"FEgalizareToateOriz", window.FEgalizareToateOriz);
    e(u"FEgalizareToateVert", window.FEgalizareToateVert);
    CornerJointKind(e, u"FTipImbColt", window.FTipImbColt);
    CornerJointKind(e, u"FTipImbColtDorita", window.FTipImbColtDorita);
}

// Runs after the parts are in place, both because ItemResults needs that and because the fallback
// below looks at the window as a whole.
void WindowResults(const TXmlElement& e, TFereastraUsa& window) {
    ItemResults(e, window);
    // A file without this attribute gets the flag worked out from the assembled window. While
    // writing nothing is lacking, so the stored flag is written as it is.
    if (e.Lacks(u"FCreataCaFiindCuDeschidereExterior"))
        window.FCreataCaFiindCuDeschidereExterior = AreDeschidereExtInToc(window);
    else
        e(u"FCreataCaFiindCuDeschidereExterior", window.FCreataCaFiindCuDeschidereExterior);
    e(u"FDenTipSG", window.FDenTipSG);
    e(u"FDenTipGarnituriBataie", window.FDenTipGarnituriBataie);
    e(u"FDenTipGarnituriBataieInt", window.FDenTipGarnituriBataieInt);
    e(u"FDenTipGarnituriBataieExt", window.FDenTipGarnituriBataieExt);
    e(u"FDenTipGarnituriBataieFlt", window.FDenTipGarnituriBataieFlt);
    e(u"FSertarV2FerUsa", window.FSertarV2FerUsa);
    e(u"FCaruciorV2FerUsa", window.FCaruciorV2FerUsa);
    e(u"FExportatGeamOpti", window.FExportatGeamOpti);
    e(u"FswSaListatProductie", window.FswSaListatProductie);
    e.ElementCode(u"FCodUnicElement", window.FCodUnicElement);
    e(u"FReportsMsg", window.FReportsMsg);
    e(u"FReportsMsg_Rezistenta", window.FReportsMsg_Rezistenta);
    e(u"FTransmitantaSuprafataUf_DinScript", window.FTransmitantaSuprafataUf_DinScript);
    e(u"FMateriale_Pret_Elm", window.FMateriale_Pret_Elm);
    e(u"FMateriale_GreutateKg_Elm", window.FMateriale_GreutateKg_Elm);
    e(u"FMateriale_Pret_Elm_Montaj", window.FMateriale_Pret_Elm_Montaj);
    e(u"FMateriale_GreutateKg_Elm_Montaj", window.FMateriale_GreutateKg_Elm_Montaj);
    PriceTableFields(e.Child(u"SetariTabelPret"), window.FSetariTabelPret);
}

void ChooseHardwareColours(TFereastraUsa& window) {
    // Field 0 of a list separated by commas: from "white,brown" the first colour is "white". An
    // opening that has a colour of its own keeps it.
    const QString first = ExtrageCampText(window.FCuloareFeronerieImplicita, 0, ',');
    for (TOchi* opening : window.FOchiuri)
        if (opening->FCuloareFeronerieAleasa.isEmpty())
            opening->FCuloareFeronerieAleasa = first;
}

// Rebuilds what the file does not hold, in a fixed order: ends of mullions, additions on the
// sides, then frame by frame, then the steps over the whole window. Every frame must have its
// opening, because Ochi() is dereferenced. ReadWindow comes here only after AssembleWindow has
// succeeded.
void CompleteGeometry(TFereastraUsa& window) {
    FindEndsOfMullions(window);
    window.PrSup().CreazaProfileSupLatura();
    for (TRama* frame : window.FRame) {
        // The outline of the sash's opening is renewed before the points of its shape are
        // calculated, so that these use the new outline. A frame without a shape skips that
        // calculation.
        Reface_FormaNCote(*frame->Ochi());
        if (TFormaNereg* shape = frame->FormaNereg())
            CalculeazaPuncteOsciloBatant(*shape);
        Seteaza_PozLaturaManer(*frame);
    }
    Seteaza_TLatura_LBaza_si_LTocPeCareSta(window);
    CalculeazaPuncteInterioareFormeNereg(window);
    AdaugaAdausTocInLocDeBuzaToc(window);
}

// Panels

void CouplingFields(const TXmlElement& e, TProfilLegatura& coupling) {
    ProfileFields(e.Child(u"FProfil"), coupling.FProfil);
    e.Length(u"FGrosime", coupling.FGrosime);
    e.Length(u"FLungime", coupling.FLungime);
    e.Length(u"FTop", coupling.FTop);
    e.Length(u"FLeft", coupling.FLeft);
    e.Ordinal(u"FPozitie", coupling.FPozitie, ppDIAGONAL);
    e(u"FSubPozitie", coupling.FSubPozitie);
    e(u"FSubPozitie2", coupling.FSubPozitie2);
    e(u"FLivrarePeFer", coupling.FLivrarePeFer);
    e(u"FIndexFerPtLivrare", coupling.FIndexFerPtLivrare);
    e(u"FMateriale_Pret_Elm", coupling.FMateriale_Pret_Elm);
    e(u"FMateriale_GreutateKg_Elm", coupling.FMateriale_GreutateKg_Elm);
}

void PanelDescription(const TXmlElement& e, TPanou& panel) {
    e.Child(u"FProfileLegatura")
        .Records(CouplingList, panel.FProfileLegatura,
                 [&](const TXmlElement& item, std::unique_ptr<TProfilLegatura>& coupling) {
                     // On writing each coupling exists. On reading, Records has resized the list
                     // with null pointers, and each is filled here before use.
                     if (!coupling)
                         coupling = std::make_unique<TProfilLegatura>(panel);
                     CouplingFields(item, *coupling);
                 });
    // The shape belongs to the panel itself, hence no opening.
    ShapeFields(e.Child(u"FFormaNereg"), panel.FFormaNereg, panel, nullptr);
    DefaultGlass(e, panel.FTermopanImplicit);
    ItemDescription(e, panel);
    e(u"FSaAranjatManual", panel.FSaAranjatManual);
}

void PanelResults(const TXmlElement& e, TPanou& panel) {
    AccessoryListFields(e.Child(u"FAccesorii"), panel.Accesorii());
    ItemResults(e, panel);
    VariableFields(e.Child(u"FVariabileAdausuriFaraFer"), panel.FVariabileAdausuriFaraFer);
}

void CompleteOutline(TPanou& panel) {
    // The null test must stand first, since the second condition uses the shape. A panel without a
    // shape, or with one of three or five sides, gets the implicit one, and only then are its
    // sides used below.
    if (!panel.FFormaNereg || panel.FFormaNereg->NrLaturi() != 4)
        panel.CreazaFormaNeregImplicita();
    // The old additions are emptied list by list before CreazaProfileSupLatura runs, and the
    // recalculation comes last, when the lists are final.
    if (FormaNeregEsteLaMinim(panel))
        for (TProfileSupLatura* list : panel.PrSup().Liste())
            DeleteAll(*list);
    panel.PrSup().CreazaProfileSupLatura();
    Recalculeaza(panel.PrSup());
}

} // namespace

void WriteWindow(const TXmlElement& e, TFereastraUsa& window) {
    WindowDescription(e, window);
    WriteParts(e, window);
    // Written for a window in a panel as well, although ReadWindow passes over this child there.
    AccessoryListFields(e.Child(u"FAccesorii"), window.Accesorii());
    WindowResults(e, window);
}

// Needs an element that is being read, since Reading() dereferences a pointer that only such an
// element has.
std::unique_ptr<TFereastraUsa> ReadWindow(const TXmlElement& e, bool isInPanel) {
    // An absent element would otherwise read as a window full of zeros and empty texts.
    if (!e.Exists())
        throw EFileRefused(QString());
    TOrderReading& reading = e.Reading();
    auto window = std::make_unique<TFereastraUsa>(reading.Engine);
    WindowDescription(e, *window);
    CompleteSizes(*window, reading);
    // The parts are read first, as the argument, and handed over as a temporary. AssembleWindow
    // returns false when they cannot be joined.
    window->TrebuieStearsa = !AssembleWindow(*window, ReadParts(e, *window));
    // Such a window has its description but no order as parent, no completed geometry and no
    // results. Nothing below may run on it, and callers have to look at the mark.
    if (window->TrebuieStearsa)
        return window;

    // The profile series is demanded only when verification is complete and the order does not
    // hide its windows by FAscundeFerUsi.
    if (reading.Options.TipVerificare == tvcComplet && !reading.Order.FAscundeFerUsi)
        reading.RequireSeries(window->FSerieProfile);
    window->FParinteCustomComanda = &reading.Order;
    if (e.IsOlderThan({11}))
        ReadOldAdditions(e, *window->FProfileSupOLD);
    ChooseHardwareColours(*window);
    CompleteGeometry(*window);
    // Comes after the geometry so that the values in the file are the ones that remain.
    WindowResults(e, *window);
    if (!isInPanel) // else they are the panel's
        AccessoryListFields(e.Child(u"FAccesorii"), window->Accesorii());
    return window;
}

void WritePanel(const TXmlElement& e, TPanou& panel) {
    e.Child(u"FFerestreUsi")
        .Records(PanelWindowList, panel.FFerestreUsi,
                 [](const TXmlElement& item, const auto& window) { WriteWindow(item, *window); });
    PanelDescription(e, panel);
    // Only written. ReadPanel takes nothing from this attribute.
    e.Write(u"FUltimaPozitie", panel.UltimaPozitie());
    PanelResults(e, panel);
}

std::unique_ptr<TPanou> ReadPanel(const TXmlElement& e) {
    TOrderReading& reading = e.Reading();
    auto panel = std::make_unique<TPanou>(reading.Engine);
    // The parent is set once ReadWindow has returned, so during reading a window cannot ask for
    // its panel. That is why it is told by the argument `true`.
    for (const TXmlElement& item : e.Child(u"FFerestreUsi").Items(PanelWindowList))
        panel->FFerestreUsi.emplace_back(ReadWindow(item, true))->FParintePanou = panel.get();
    PanelDescription(e, *panel);
    // Possible only now, since PanelDescription has just read the series. Unlike in ReadWindow, no
    // verification option is consulted at this point.
    if (reading.LacksSeries(panel->FSerieProfile))
        throw EFileRefused("\r\n" + reading.MissingSeries(panel->FSerieProfile));
    CompleteOutline(*panel);
    panel->FParinteCustomComanda = &reading.Order;
    PanelResults(e, *panel);
    return panel;
}
