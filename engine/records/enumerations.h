#pragma once

#include "engine/records/enum_set.h"
#include "foundation/records/order_lists.h"
#include "foundation/records/profiles.h"

// The engine's enumerations. Files and scripts hold their ordinals, so members keep their places.
// Members that carry a prefix (`mdFIX`) are written without the name of their type.

using enum TTipAjustareConsum;

// Profiles.

/// The side on which a profile lies: none, top, bottom, left, right.
enum class TPozitieProfilSDSJ { ppNu, ppSus, ppJos, ppSt, ppDr };
using enum TPozitieProfilSDSJ;
using TSetPozitieProfilSDSJ = TEnumSet<TPozitieProfilSDSJ>;

enum class TPozitieProfil { ppORIZONTAL, ppVERTICAL, ppDIAGONAL };
using enum TPozitieProfil;

enum class TPozitieOV { povOriz, povVert };
using enum TPozitieOV;

/// Along a side: clockwise or against it.
enum class TDirAxaX { daCeas, daInvCeas };
using enum TDirAxaX;

/// A depth across a profile, from its back: inner edge, glass, rebate, whole width, lip.
enum class TTipCotaProfil { cp0, cpInt, cpGeam, cpFalt, cpTotal, cpBuza };
using enum TTipCotaProfil;

/// The end of a profile, and the origin, from which a positioning dimension counts.
enum class TCapatCotaPozitionareProfil { ccpCentrat, ccpA, ccpB };
using enum TCapatCotaPozitionareProfil;

enum class TStartCotaPozitionareProfil { scpAx, scpParentPr, scpBasePr };
using enum TStartCotaPozitionareProfil;

/// What is fixed to a profile: a mullion, a keep, a piece of hardware.
enum class TTipLegT { tltBandou, tltBlocator, tltPiesaFero };
using enum TTipLegT;

enum class TProfileListaPrinderi { Bandou, Stulp };
using TSetOfProfileListaPrinderi = TEnumSet<TProfileListaPrinderi>;

/// What is added to a side: a profile, a frame lip, an accessory that widens the frame.
enum class TTipProfilSupLatura { Profil, BuzaToc, Acc };

enum class TOperatieSchimbCuloare { opSchimbCul, opSchimbProfil, opActualizCote, opInvCuloareToc };
using enum TOperatieSchimbCuloare;

enum class TTipInversareTocIntExt {
    ttbDescExtInToc,
    ttbDescExtInTocSiNuAreOchiFixNiciDescIntInToc
};
using enum TTipInversareTocIntExt;

/// How a piece that is longer than a bar is split: not at all, into equal parts, into whole bars.
enum class TTipImpartPrInDebLaBara { tipNu, tipEgal, tipBara };
using enum TTipImpartPrInDebLaBara;

// Openings.

/// How an opening is divided.
enum class TImpartire { imORIZONTAL, imVERTICAL, imNU };
using enum TImpartire;

enum class TTipPrImplicitImpartire { Bandou, Stulp };

/// A division is measured from the bottom to its axis, or from axis to axis.
enum class TTipCotaImpart { tcJosAx, tcAxAx };
using enum TTipCotaImpart;

/// Which measure of a mullion is meant: a point on one of the sides that it rests on, or its angle.
enum class TCotaBandouSelectat {
    tcbsLatBaza1P1,
    tcbsLatBaza1P2,
    tcbsLatBaza2P1,
    tcbsLatBaza2P2,
    tcbsLatBaza1P1T,
    tcbsLatBaza1P2T,
    tcbsLatBaza2P1T,
    tcbsLatBaza2P2T,
    tcbsUnghi
};
using enum TCotaBandouSelectat;

/// How a sash opens. A final S or D is left or right; OB is tilt-and-turn, O turn, B tilt.
enum class TModDeschidere {
    mdFIX,
    mdOBS,
    mdOBD,
    mdOS,
    mdOD,
    mdBJOS,
    mdBSUS,
    mdCBD,
    mdCBS,
    mdCD,
    mdCS,
    mdCF,
    mdGLTN,
    mdCRD,
    mdCRS,
    mdPVT,
    mdGLTNJ,
    mdPRLL,
    mdPVTVS,
    mdPVTVD
};
using enum TModDeschidere;
using TSetModDeschidere = TEnumSet<TModDeschidere>;

enum class TDeschidereIntExt { pieInt, pieExt };
using enum TDeschidereIntExt;

/// A handle's height counts from the sash's rebate, from its edge, or from the window's bottom.
enum class TTipCotaManer { cmFaltCcv, cmMargineCcv, cmDeJos };
using enum TTipCotaManer;

/// What fills an opening: a glass unit, a panel, nothing, shutter slats.
enum class TTipGeam { Termopan, Panel, Gol, LameleObloane };

enum class TTipCautareTermopan { tctToate, tctInToc, tctInCcv };
using enum TTipCautareTermopan;

/// Glazing bars stand between the panes or on them.
enum class TTipSpros { tsINTERIOR, tsAPLICAT };
using enum TTipSpros;

/// Inner glazing bars are priced by material, by the metre or by the field.
enum class TTipCalculSprosuriInt { Materiale, LaML, LaCamp };

/// The height above the ground at which a window is installed.
enum class TInaltimeMontaj { inm0_8m, inm8_20m, inm20_100m };
using enum TInaltimeMontaj;

// Accessories.

/// A roller shutter, an insect screen, or a ventilation grille in the glass or in a profile.
enum class TTipAccesoriu {
    Nedefinit,
    Rulou,
    RulouCuPlasa,
    Plasa,
    GrilaVentSusTerm,
    GrilaVentSusProfil,
    GrilaVentJosProfil
};
using TTipuriAccesorii = TEnumSet<TTipAccesoriu>;

/// The catalogue table that an accessory comes from.
enum class TTipSursaAccesoriu {
    tsaAccesorii,
    tsaProfile,
    tsaFeronerie,
    tsaMontaj,
    tsaAccesoriiComp
};
using enum TTipSursaAccesoriu;

/// What a list of accessories belongs to.
enum class TTipParinte { tpNu, tpComanda, tpFereastra, tpUsa, tpUsaBalcon, tpPanou };
using enum TTipParinte;

/// Which openings an accessory may take its sizes from.
enum class TTipSelectieOchi {
    tsoOricare,
    tsoOchiCuCcv,
    tsoOchiCuTermopan,
    tsoOchiRadacina,
    tsoOchiRadacinaSiPanou,
    tsoOchiInToc,
    tsoToculCompletSauOchiNeimpartitPeToculDeJos,
    tsoCcv,
    tsoDimTotaleFer,
    tsoDimTotaleFerSiPanou,
    tsoFARA
};
using enum TTipSelectieOchi;

/// Its sizes are those between the profiles' axes, of the glass, or of the clear opening.
enum class TTipCalcCoteAcc { tccaAx, tccaGeam, tccaLumina };
using enum TTipCalcCoteAcc;

enum class TSursaLivrarePeFer { Fara, TabelArticol };

enum class TTipScriptAcc { ConsumDeb, Descriere, Desen, DesenVExt };

enum class TTipFiltruDesenAcc { Nedefinit, Int, Ext, IntExt, ExtInt };

// Drawings. `False` and `True` are what older report templates say.

enum class TTipDesenTermopan { tdtForma, tdtSprosuri };
using enum TTipDesenTermopan;

enum class TTipDesenCoteFU { False, True, Nu, Complet, Simplu };

enum class TTipDesenCoteBandou { dcbNu, dcbLaAx, dcbLaCotaInt };
using enum TTipDesenCoteBandou;

enum class TTipDesenCotaManer { dcmNu, dcmDeJos, dcmMargineCcv, dcmCotaPeProfilCcv, dcmFaltCcv };
using enum TTipDesenCotaManer;

enum class TShowGlassNames { False, True, None, JustDifferent, All };

enum class TShowCrossSection { None, WindowScale };

enum class TImageSistemImperial { False, True, GlobalSettings };

enum class TTipListareColor { tlcGlobalSettings, tlcColor, tlcBlackAndWhite };
using enum TTipListareColor;

enum class TTipViewSide { wsGlobalSettings, wsFromInside, wsFromOutside, wsFromInside_DoorDIN };
using enum TTipViewSide;

enum class TObjImageHAlign { ihaLeft, ihaRight };
using enum TObjImageHAlign;

// Orders.

/// How an order is checked against the catalogue when it is opened.
enum class TTipVerificareComanda { tvcNu, tvcFaraMesajeFaraStergere, tvcComplet };
using enum TTipVerificareComanda;

/// How much of an order file is read.
enum class TTipDeschidereCFU { tdcfuComplet, tdcfuPtPreview, tdcfuDoarConsum };
using enum TTipDeschidereCFU;

/// What came of registering the copy of an offer.
enum class TResultInregCopieOf {
    ricoNedefinit,
    ricoOK,
    ricoExistaDeja,
    ricoCodInternRespins,
    ricoDataCreare0,
    ricoTotalPret0
};
using enum TResultInregCopieOf;

enum class TTipCampMarcatOferte { tcmoComandaFerma, tcmoAprobatTehnic, tcmoTrecutInProductie };
using enum TTipCampMarcatOferte;

/// Which items a sum counts: those included in the order, those that are listed, all.
enum class TModInsumareElemente { mnfuInclusInComanda, mnfuNeExclusLaListare, mnfuToate };
using enum TModInsumareElemente;

/// Which exchange rate is fetched by itself: none, the day before's, the latest.
enum class TPreluareAutomataCurs { pacNu, pacZiPrecedenta, pacUltimul };
using enum TPreluareAutomataCurs;

// Calculation.

/// What a cut list is made for: cutting, an offer, an installation sheet.
enum class TTipGenerareDimDeb { tgddDebitare, tgddOfertare, tgddFisaMontaj };
using enum TTipGenerareDimDeb;

enum class TTipOptimizare { toNormal, toOptiPtConsum, toOptiPtConsumInGalerix, toNormalFaraMesaje };
using enum TTipOptimizare;

enum class TModExDomeniuOpti { ModExDomeniu_Ext, ModExDomeniu_Int };
using enum TModExDomeniuOpti;

/// What a script function is called for.
enum class TTipApelFunctieScript {
    Consum,
    Debitare,
    Otel,
    CodCuloare,
    TermenAprovizionare,
    NoDeburringWelding,
    FunctieAutomataTipFereastra,
    ModifyOrderAccessoryAfterWindowsConsumption,
    ArmaturaSel,
    FunctieAddGlassToOVTarkon,
    FunctiePostProcCampSup
};
