// Written from the description of the layout and not from the engine's lists of fields, so that a
// name which is misspelt there shows. Each record stands in full once, and else with what it needs.

#include "engine/order-file/tests/order_file_fixture.h"

namespace hand {
namespace {

// Builds ` name="value"` for each name and adds a blank at the end, so that a result can stand
// before or after a raw string that has no blank of its own. "A B" through Texts gives ` A="my A"
// B="my B" `.
QString Each(const QString& names, const std::function<QString(const QString&)>& value) {
    QString attributes;
    // The names must be parted by single blanks: two in a row would give an empty name, and with
    // it an attribute that no parser takes. That is why the broken string literals below end in
    // one blank, except the last.
    for (const QString& name : names.split(' '))
        attributes += ' ' + name + "=\"" + value(name) + '"';
    // The value goes in as it stands, without escaping, so a function passed to Each must return
    // text that is already valid inside an XML attribute.
    return attributes + ' ';
}

/// Values that differ from name to name, so that two fields can't share a member unseen.
int NumberFor(const QString& name) {
    // Depends on the name alone, so a value is the same in each run. The remainder is at most
    // 9972, which puts the result between 10 and 9982.
    return qChecksum(name.toLatin1()) % 9973 + 10;
}
QString Texts(const QString& names) {
    return Each(names, [](const QString& name) { return "my " + name; });
}
// The line breaks are character references because an XML parser turns a literal line break in an
// attribute into a blank, while CR and LF written this way arrive unchanged.
QString Lines(const QString& names) {
    return Each(names, [](const QString& name) { return name + "&#xD;&#xA;two&#xD;&#xA;"; });
}
QString Wholes(const QString& names) {
    return Each(names, [](const QString& name) { return QString::number(NumberFor(name)); });
}
// The digits of NumberFor become decimals, with a 5 behind them: 120 gives 0.1205. Without the 5,
// 12 and 120 would both mean 0.12, and a final zero could vanish when the number is written again.
QString Reals(const QString& names) {
    return Each(names,
                [](const QString& name) { return QString("0.%1%2").arg(NumberFor(name)).arg(5); });
}
QString Flags(const QString& names) {
    return Each(names, [](const QString&) { return "1"; });
}
// Only the year depends on the name and lies between 1990 and 2029: a number of 50 gives 1990 + 10
// = 2000. The other parts all differ from each other, so that two of them can't be swapped unseen.
QString Dates(const QString& names) {
    return Each(names, [](const QString& name) {
        return QString("%1.03.04 05:06:07:089").arg(1990 + NumberFor(name) % 40);
    });
}
// The attribute is present with no text, which is another case for a reader than an attribute that
// is absent.
QString Empty(const QString& names) {
    return Each(names, [](const QString&) { return ""; });
}

// The start tag with all its attributes takes one line, and an element without children is closed
// on that same line. The mutation test relies on this when it removes an element by removing its
// line.
QString Element(const QString& name, const QString& attributes, const QString& children = {}) {
    return '<' + name + ' ' + attributes +
           (children.isEmpty() ? "/>\n" : ">\n" + children + "</" + name + ">\n");
}

/// Each item is made for its name.
using TItem = std::function<QString(const QString& name)>;
// Writes the number of items into the counter attribute and names the children by stem and index
// from 0. Four items with the stem "FLatura_" and the counter "NrLaturi" give NrLaturi="4" and
// FLatura_0 to FLatura_3; an empty list gives a count of 0 and no children.
QString List(const QString& name, const QString& stem, const QList<TItem>& items,
             const QString& counter = "Length") {
    QString children;
    for (int i = 0; i < items.size(); ++i)
        children += items[i](stem + QString::number(i));
    return Element(name, QString("%1=\"%2\"").arg(counter).arg(items.size()), children);
}
// Leaves the element's name open until List calls the function with stem and index. The strings
// are captured by value, since the function outlives the arguments it was made from.
TItem Item(const QString& attributes, const QString& children = {}) {
    return [=](const QString& name) { return Element(name, attributes, children); };
}

// Values

QString Colour(const QString& name) {
    // The values follow from the attribute names and not from the element's name, so all colours
    // made here have equal contents and differ only in where they stand.
    return Element(
        name, Texts("Culoare CodCuloare SufixCodCuloare CategorieCuloare CategoriePret DbImage") +
                  Wholes("RGB"));
}

// The short form of a profile, with two measures derived from the width: 66 gives C_Total 66,
// C_Int 46 and C_Geam 51. Coordinates elsewhere, such as those in Transom, are worked out from
// these numbers and must change with them.
QString Profile(const QString& name, const QString& code, const QString& type, int width) {
    return Element(name, QString(R"(Cod="%1" Varianta="White" Serie="Brădet 70" TipProfil="%2" )"
                                 R"(C_Total="%3" C_Int="%4" C_Geam="%5")")
                             .arg(code, type)
                             .arg(width)
                             .arg(width - 20)
                             .arg(width - 15));
}

QString FullProfile(const QString& name) {
    // The full form of what Profile writes in short. Its measures come from Reals and are all
    // below 1, so they serve to check that fields are kept and don't fit the geometry of a window.
    return Element(
        name,
        R"(Serie="Brădet 70" IntExt="E")" +
            Texts("Cod Varianta Denumire Marca CuloarePlcObs FunctieCodCuloare SufixCod "
                  "SufixCodCuloareApl TipProfil TipProfilConsDeb IDUnicImbinareSt IDUnicImbinareDr "
                  "DenImbinareSt DenImbinareDr CodImbinareSt CodImbinareDr PrindereBndProfileEx "
                  "CodOtel DenOtel FuncDXFOtel CodPrindere1 CodPrindere2 Material Obs "
                  "CodDinFunctii") +
            Flags("PermiteCulAplInt PermiteCulAplExt PermiteCulAplFlt PermiteCulAplIntCaProfil "
                  "PermiteCulAplExtCaProfil PermiteCulAplFltCaProfil BaghetaPeExterior "
                  "InversareIntExtBlocata UnghiIntregSt UnghiIntregDr PrindereMecSt PrindereMecDr "
                  "swIx Armatura45gr ExDebitare") +
            Reals("C_Total C_Latime C_Int C_Geam C_GeamBaza C_Otel C_Luft C_LuftSpreToc "
                  "C_LuftSupCcv C_LuftSupCcvUser C_Buza C_BuzaBaza C_Prag C_GarnBuza C_GarnGeam "
                  "CotaImbSt CotaImbDr CotaImbStDesen CotaImbDrDesen CotaOtelImbSt CotaOtelImbDr "
                  "WNecesar WCalculat C_Otel1 C_Otel2 C_Bandou1 C_Bandou2 C_ActivStulp "
                  "C_InactivStulp") +
            Wholes("VariantaCodCuloare IDUnicProfil IDUnicProfilOtel IDUnicProfilFunctii "
                   "IDUnicProfilBagheta IDUnicProfilBaghetaSup IDUnicProfilBaghetaSupExt "
                   "CodUnicElement TipPrindere1 TipPrindere2 RazaCurburaMin"),
        Element("CulBaza",
                Texts("Culoare CodCuloare CategorieCuloare CategoriePret DbImageInt DbImageExt") +
                    Wholes("RGBInt RGBExt")) +
            Colour("CulAplInt") + Colour("CulAplExt") + Colour("CulAplFlt") + Colour("CulPlcExt"));
}

QString Glass(const QString& name) {
    // The full form; Opening writes a FTermopan with nothing but the same Denumire. The raw string
    // needs no blank at its end because Texts begins with one.
    return Element(name, R"(Denumire="4-16-4 LowE" Tip="1")" +
                             Texts("Cod SubPozitie SubPozitie2 CodAcc CodBare") +
                             Wholes("Culoare Grosime GrosimeSticla Gramaj") +
                             Flags("EsteTermLaMP") +
                             Reals("Materiale_Pret_Elm Materiale_GreutateKg_Elm"));
}

QString SimpleColour() {
    return Element("FCuloare", Texts("Baza AplInt AplExt AplFlt"));
}

QString Variables(const QString& name) {
    // The child is called FVariabileAdausuri_0 whatever the list itself is called, so under
    // FormarePret it doesn't take the name of its parent.
    return List(name, "FVariabileAdausuri_",
                {Item(R"(Den="PretTotal" Val="10")" + Flags("EsteVariabila Modificata") +
                      Texts("DenLung Exp ExpCifre"))});
}

QString Stamps() {
    // Both elements get the very same attributes, so they can be told apart only by their names.
    const QString stamp =
        Dates("Data") + Texts("BazaDeDate VersiuneOV ZoneOf NumeUtilizator NrCheie");
    return Element("DateCreare", stamp) + Element("DateCalcConsum", stamp);
}

// Accessories

QString Cache(const QString& name) {
    // Some results are stored as a value with its type beside it: OutOffsetXValue is "12.5" with
    // the type "float", while OutOffsetYValue is empty with the type "null". The type is what
    // tells a missing value from an empty text. Params does the same with T0 and V0, T1 and V1,
    // where Length counts the pairs. OutDescriptionList has High instead, the highest index, so
    // High="0" means one entry.
    return Element(
        name,
        R"(swReScript="0" CacheWidth="1.5" CacheHeight="2.25" InParentProfileSeries="Brădet 70" )"
        R"(OutOffsetXValue="12.5" OutOffsetXType="float" OutOffsetYValue="" OutOffsetYType="null")" +
            Dates("DataModifScript DataCalcul") + Flags("InDelivOnWnd") +
            Reals("InWidth InHeight InAngle1 InAngle2 OutScale OutFinalPrice OutU_Value "
                  "Out_rho_FactorReflexieExt Out_tau_FactorTransmisieExt") +
            Texts("InAccColor InParentProfileSubSeries InParentBaseColor InParentIntColor "
                  "InParentExtColor InParentGlass OutErrorMsg OutErrorPos OutErrorUnit "
                  "OutWarningMsg OutUsedScriptTablesList") +
            Wholes("InParentGlassThickness OutMaxDrawW OutMaxDrawH"),
        List("OutScriptCache", "ScriptCache_",
             {Item(R"(MethodName="LINETO")",
                   Element("Params", R"(Length="2" T0="int" V0="7" T1="bool" V1="1")"))}) +
            Element("OutDescriptionList", R"(High="0" Desc0="A shutter" Lang0="English")"));
}

QString Accessories() {
    // The one accessory in full. The name ends in _0 because it is the first item of a list that
    // is put together by hand below, and its ScriptParams count their items in Count where most
    // lists here use Length.
    const QString shutter = Element(
        "FAccesorii_0",
        R"(UM="script" Cantitate="3" TipAccesoriu="1" Sursa="4" SerieProfile="Brădet 70" PozitieFerUsa="0")" +
            Texts("CodObj Denumire Obs Amplasare UMAfisata IDAccLegatDeTermopan Cod CodMontaj "
                  "CodOrig CodInitial TabelCulori Culoare CuloareInt CuloareExt CodCuloare "
                  "DbImageInt DbImageExt DbImageAcc Grupa PozitieIntExt ApartineDe TipSelectieOchi "
                  "TipCalcCote PozitieFataDeFer CodFormarePret Furnizor SubPozitie SubPozitie2") +
            Reals("X Y U1 U2 DifC_GeamAccSus ProcentRabat rho_FactorReflexieExt "
                  "tau_FactorTransmisieExt CotaCalcX CotaCalcY PretLocal PretBaza C_Total") +
            Flags("UnghiManual UnghiDeLaToc Montaj LivrarePeFer CoteManual Cumparat IntraInDimFer "
                  "SchimbAutoCuloare ImplicitCantFerUsa AreArticoleCuXYInConsum") +
            Wholes("RGBInterior RGBExterior CodUnicElement OrdineCat NrOchi1 NrOchi2 "
                   "IDUnicProfilAdausToc"),
        List("ScriptParams", "Item_", {Item(R"(Name="Box" Value="165" Type="int")")}, "Count") +
            Variables("FormarePret") + FullProfile("Profil") + Cache("CacheConsumDeb") +
            Cache("CacheDescriere") + Cache("CacheDesen") + Cache("CacheDesenVExt"));
    // List isn't used since this element has attributes besides its count and a child that isn't
    // an item. Count must therefore be kept equal to the number of FAccesorii_ elements by hand.
    return Element("FAccesorii", R"(Count="1" FswReConsum="0" FswModificat="0")",
                   Variables("FVariabileAdausuri") + shutter);
}

// Shapes

struct TBox {
    // Top is smaller than Bottom. With an arch, Top is the height at which the arch begins, and
    // Arch is how far it rises above that, so the full height is Bottom - Top + Arch.
    int Left, Top, Right, Bottom;
    int Arch = 0;
};

// What a shape can have beyond four plain sides. A caller who sets Attributes replaces the whole
// default, so all three of its attributes have to be written again, even those that stay at -1.
struct TShapeExtras {
    QString OnLastSide = {};
    QString Attributes =
        R"(FLaturaBalamale_NrLatura="-1" FLaturaBalamaleParinte_NrLatura="-1" LaturaImp_NrLatura="-1")";
    QList<TItem> Lines = {};
};

// Writes a box as four sides that all have the same profile, 66 wide. Only the first side, along
// the top, can be arched, and only the last one, on the left, takes the extra child.
QString Shape(const TBox& box, const QString& code, const QString& type,
              const TShapeExtras& extras = {}) {
    // A side states only the corner where it starts and ends where the next one starts. From left
    // top the order is right top, right bottom, left bottom, so side 0 is the top, 1 the right, 2
    // the bottom and 3 the left. Other elements refer to sides by these numbers, so the order
    // can't change alone.
    const auto side = [&](int x, int y, int arch, const QString& more = {}) {
        return Item(QString(R"(FX="%1" FY="%2" FHBolta="%3" FDirBolta="1" FswPrag="0" FUnghi="90")")
                        .arg(x)
                        .arg(y)
                        .arg(arch),
                    Profile("FProfil", code, type, 66) + more);
    };
    return Element(
        "FFormaNereg", R"(AreFormaNereg="1" )" + extras.Attributes,
        List("Laturi", "FLatura_",
             {side(box.Left, box.Top, box.Arch), side(box.Right, box.Top, 0),
              side(box.Right, box.Bottom, 0), side(box.Left, box.Bottom, 0, extras.OnLastSide)},
             "NrLaturi") +
            List("FDimImpartLat", "FDimImpartLat_", extras.Lines) +
            List("FDimImpartLatGrupa", "FDimImpartLatGrupa_", {}));
}

QString Extension() {
    // Goes into the last side of a shape, through OnLastSide. Its child is numbered from 1, as
    // FProfile1, where List would begin at 0, so it is written out with its Count beside it.
    return Element(
        "FProfileSupLatura", R"(FSpreInterior="0" Count="1")",
        Element(
            "FProfile1",
            R"(EsteBuzaToc="0" EsteAcc="0" FaraDesen="0" SuprSt="0" SuprDr="0" IndexFerPtLivrare="-1")" +
                Flags("Vizibil LivrarePeFer SuduraSt SuduraDr") + Texts("SubPozitie SubPozitie2") +
                Reals("Materiale_Pret_Elm Materiale_GreutateKg_Elm"),
            Profile("FProfil", "B70.601", "AdausToc", 30)));
}

TItem Transom() {
    // Fits the frame in Arch and no other. The line runs at y = 700 from side 3 at x = 0 to side 1
    // at x = 1000. Its profile is 40 wide, so its edges lie at 680 and 720, and they begin at 46,
    // the C_Int of a profile of 66, and end at 1000 - 46 = 954. DreaptaImp_ holds the same line as
    // 0x + 1y - 700 = 0, and Dim is 700 - 300 = 400, measured from the frame's Top.
    return Item(
        R"(Dim="400" LatInt1="3" LatInt2="1" LatInt1St="3" LatInt2St="1" LatInt1Dr="3" LatInt2Dr="1" )"
        R"(X1="0" Y1="700" X2="1000" Y2="700" X1st="46" Y1st="680" X2st="954" Y2st="680" )"
        R"(X1dr="46" Y1dr="720" X2dr="954" Y2dr="720" Unghi1="90" Unghi2="90" HBolta="0" DirBolta="0" )"
        R"(DreaptaImp_a="0" DreaptaImp_b="1" DreaptaImp_c="-700" IDGrupa="0" SertarBnd="4")",
        Profile("Profil", "B70.301", "Bandou", 40));
}

QString GlazingBars() {
    // The list and its items share a stem: FItem holds FItem_0, with the number of items in
    // Length.
    return Element("FSprosuri",
                   R"(AreSprosuri="1" FTip="1" FC_Total="9")" +
                       Texts("FCod FDenumire FCodExt FDenumireExt"),
                   Colour("FCuloare") + Colour("FCuloareExt") + Colour("FCuloareInt") +
                       List("FItem", "FItem_",
                            {Item(R"(CotaT="300" Marg1="5" Marg2="6" Oriz="1")" +
                                  Reals("Int1 Int2 Int1St Int1Dr Int2St Int2Dr"))}));
}

// Windows

struct TLinks {
    // Openings and frames refer to each other by number and not by their place in a list, and -1
    // stands for none. Each link is written at both ends, here and in Frame, and the two have to
    // agree.
    int Number;
    int Frame = -1; ///< whose root it is
    // The frame that hangs in this opening; that frame names this opening as its holder.
    int Sash = -1;
    // The opening that this one is a part of. Such a part has no Frame, since only the undivided
    // opening is a frame's root.
    int Parent = -1;
};

TItem Opening(const TLinks& links, const TBox& box, const QString& children,
              const QString& attributes = {}) {
    // Width and height are taken from the box, with the arch added to the height: the frame in
    // Arch gives 1500 - 300 + 300 = 1500.
    return Item(
        QString(
            R"(FNrOchi="%1" FParinteRama.FNrRama="%2" FRama.NrRama="%3" FParinteOchi.FNrOchi="%4" )"
            R"(FWidth="%5" FHeight="%6" FImpartire="2" FDeschidereInterior="1" FActiv="1" )")
                .arg(links.Number)
                .arg(links.Frame)
                .arg(links.Sash)
                .arg(links.Parent)
                .arg(box.Right - box.Left)
                .arg(box.Bottom - box.Top + box.Arch) +
            attributes,
        children + Element("FTermopan", R"(Denumire="4-16-4 LowE")"));
}

// The other end of the links in TLinks: root is the opening whose Frame is this number, and holder
// the one whose Sash is this number. The outermost frame has no holder and gets -1.
TItem Frame(int number, int root, int holder, const QString& attributes = {},
            const QString& children = {}) {
    return Item(QString(R"(FNrRama="%1" FOchi.FNrOchi="%2" FParinteOchi.FNrOchi="%3" )")
                        .arg(number)
                        .arg(root)
                        .arg(holder) +
                    attributes,
                children);
}

TItem Window(int position, int left, const QList<TItem>& openings, const QList<TItem>& frames,
             const QString& attributes = {}, const QString& children = {}) {
    // The size is fixed at 1000 by 1500, so the outermost box of each window has to measure that,
    // its arch included. The two last numbers are 9, above any opening or frame number used here.
    // FTop and FLeft are arrays of one value, kept in attributes as Length and _0.
    return Item(
        QString(R"(FTip="Fereastra" FPozitie="%1" FNrBucati="1" FWidth="1000" FHeight="1500" )"
                R"(FSerieProfile="Brădet 70" FNrUltimuluiOchi="9" FNrUltimeiRame="9" )")
                .arg(position) +
            attributes,
        Element("FTop", R"(Length="1" _0="0")") +
            Element("FLeft", QString(R"(Length="1" _0="%1")").arg(left)) +
            List("FOchiuri", "FOchiuri_", openings) + List("FRame", "FRame_", frames) + children);
}

// Shared by the window that is written in full and the panel, which both have these attributes.
// One price is given and the other left empty, and FMesajeCalculareConsum parts its lines by LF
// alone where Lines uses CR and LF.
QString ItemAttributes() {
    return R"(FswReConsum="0" FPretTamplarieFixat="120.5" FPretMontajFixat="" )"
           R"(FMesajeCalculareConsum="one&#xA;two&#xA;three")" +
           Texts("FCuloareBaza FCuloareInt FCuloareExt FCuloarePlc FCuloarePlcObs FDenCuloare "
                 "FDenCuloarePlc FSubSerieProfile FTipMontaj FAmplasare FSubPozitie FSubPozitie2 "
                 "FAdausuri FAdausuriMontaj FCodObj FCodFormaPredef FCodFormaPredefBlocata "
                 "FswSaOptimizat FObservatii FObservatii2 FObservatii3 FObservatii4 FObservatii5") +
           Dates("FDataCalcConsum") + Flags("FswVerificatIy") + Wholes("FUltimulIDUnicProfil") +
           Reals("FTransmitanta_Uw") +
           Lines("FMsgBlockReports FMsgBlockReports_Rezistenta FMsgErr FMsgErr_Rezistenta");
}

// The child elements that the full window and the panel have in common, as ItemAttributes is for
// their attributes.
QString ItemChildren() {
    return SimpleColour() + Glass("FTermopanImplicit") + Variables("FVariabileAdausuri") + Stamps();
}

/// Its lists don't follow its tree: the inner sash stands before the outer one.
TItem SashInSash() {
    // Each box lies 58 inside the one before on all sides: 58 and 942 in a width of 1000, then 116
    // and 884. The heights follow in the same way, with 1442 and 1384.
    const TBox frame{0, 0, 1000, 1500}, sash{58, 58, 942, 1442}, light{116, 116, 884, 1384};
    // The attributes of an opening in full, given to opening 1 only. The other two get the few
    // that Opening writes, and opening 3 its own FModDeschidere.
    const QString holder =
        R"(FModDeschidere="2" FLeft="0" FTop="0" FNrOchiuri="0" FDifC_Geam="0" FDifC_GeamAccSus="0")" +
        Texts(
            "FIDAccLegatDeTermopan FTipSipciSiGarnituri FGrupaFeronerie FFeronerie_0 FFeronerie_1 "
            "FFeronerie_2 FFeronerie_3 FCuloareFixaFeronerie FCuloareFeronerieAleasa FObsOchi "
            "FCodBaghetaDinConsum FDenBaghetaDinConsum FCodPrSupBaghetaDinConsum "
            "FDenPrSupBaghetaDinConsum FCodGarnituraGeamDinConsum FPretUnitarDinConsum_Valuta "
            "FMesajeIntroducereSetFeronerie") +
        Flags("FFerAreManer FFixHeight") +
        R"(FAuFostSchimbariManualeInCdsSetFer="0" FDesenFeronerieV8="0")" +
        Wholes("FGrosimeTermopanDinConsum") + Reals("FPretUnitarDinConsum") +
        Empty("FcdsSetFerOrig.CDSData FcdsSetFer.CDSData") +
        Lines("FMsgBlockSave_IntroducereSetFeronerie FMsgBlockReports_IntroducereSetFeronerie "
              "FMsgReports_IntroducereSetFeronerie");
    // The empty arrays are written with Length="0" and not left out. FOchiuri here is the array of
    // an opening's parts; the element of the same name in Window is the list of all openings.
    const QString flat =
        Element("FDimImpartire", R"(Length="0")") + Element("FOchiuri", R"(Length="0")") +
        Element("FProfilTeuri", R"(Length="0")") + FullProfile("FProfilSus") +
        FullProfile("FProfilSt") + FullProfile("FProfilJos") + FullProfile("FProfilDr");
    // Stands in place of the default in TShapeExtras and names side 1, the right one, twice. The
    // last attribute repeats the default's -1.
    const QString hinged =
        R"(FLaturaBalamale_NrLatura="1" FLaturaBalamaleParinte_NrLatura="1" LaturaImp_NrLatura="-1")";
    // From the outside in, frame 1 has the root 1, which holds frame 4; that has the root 3, which
    // holds frame 2 with the root 7. The openings stand as 1, 7, 3 and the frames as 1, 2, 4, so a
    // reader that takes a number for an index, or expects a holder before what it holds, goes
    // wrong.
    return Window(
        1, 0,
        {Opening({1, 1, 4}, frame, flat + Shape(frame, "B70.101", "Toc", {Extension()}), holder),
         Opening({7, 2}, light, Shape(light, "B70.201", "CcvInt") + GlazingBars()),
         Opening({3, 4, 2}, sash, Shape(sash, "B70.201", "CcvInt", {.Attributes = hinged}),
                 R"(FModDeschidere="5")")},
        {Frame(1, 1, -1), Frame(2, 7, 3),
         Frame(4, 3, 1,
               R"(FRezultatVerifCCV="2")" + Reals("FGramaj") + Texts("FSertarV2Rama") +
                   Wholes("FSertarCcv FSertarRama FCaruciorV2Rama FPlanCcv") +
                   Flags("FAreFaltSubStulp MullionTooCloseToTheHandle"),
               Profile("FProfilLacrimar", "B70.701", "Lacrimar", 30))},
        ItemAttributes() + R"( FTipImbColt="-1" FTipImbColtDorita="3" FTipInversareTocIntExt="1")" +
            Texts(
                "FTipSGTocImplicita FTipSGCcvImplicita FTipScurgere FTipFereastra FCodTipScurgere "
                "FDenTipSG FDenTipGarnituriBataie FDenTipGarnituriBataieInt "
                "FDenTipGarnituriBataieExt FDenTipGarnituriBataieFlt FSertarV2FerUsa "
                "FCaruciorV2FerUsa FGrupaFeronerieImplicita") +
            R"(FCuloareFeronerieImplicita=" Brown , White")" +
            Flags("FExportatGeamOpti FswSaListatProductie FPermiteImbTehnoHFL "
                  "FBoltaCuplataCuProfileleAlaturate FEgalizareToateOriz FEgalizareToateVert "
                  "FCreataCaFiindCuDeschidereExterior") +
            Wholes("FCodUnicElement FUltimulIDGrupaBandou") +
            Reals("FPunctSectiune.X FPunctSectiune.Y FTransmitantaSuprafataUf_DinScript "
                  "FMateriale_Pret_Elm FMateriale_GreutateKg_Elm FMateriale_Pret_Elm_Montaj "
                  "FMateriale_GreutateKg_Elm_Montaj") +
            Lines("FReportsMsg FReportsMsg_Rezistenta FOptiuniSel"),
        ItemChildren() + Element("SetariTabelPret", Wholes("XPas XStart XStop YPas YStart YStop")));
}

TItem Arch() {
    // The two parts meet at y = 700 and fill the frame: 700 - 300 + 300 = 700 for the upper one
    // and 800 for the lower, together 1500. Only the upper part keeps the arch.
    const TBox frame{0, 300, 1000, 1500, 300}, top{0, 300, 1000, 700, 300},
        bottom{0, 700, 1000, 1500};
    const QString divided =
        R"(FLaturaBalamale_NrLatura="-1" FLaturaBalamaleParinte_NrLatura="-1" LaturaImp_NrLatura="3" )"
        R"(LaturaImp_TipImpNereg="2" FImpartireInainteDeVer6="0")";
    // Opening 1 lists its parts 2 and 3 in FOchiuri, and each of them names 1 as its parent.
    // FNrOchiuri, the array's Length and the number of parts must stay equal. The extras are given
    // by position: nothing on the last side, then the attributes, then the dividing line.
    return Window(3, 0,
                  {Opening({1, 1}, frame,
                           Element("FOchiuri", R"(Length="2" _0="2" _1="3")") +
                               Shape(frame, "B70.101", "Toc", {{}, divided, {Transom()}}),
                           R"(FNrOchiuri="2")"),
                   Opening({.Number = 2, .Parent = 1}, top, Shape(top, "B70.101", "Toc")),
                   Opening({.Number = 3, .Parent = 1}, bottom, Shape(bottom, "B70.101", "Toc"))},
                  {Frame(1, 1, -1)});
}

TItem Panel() {
    const TBox frame{0, 0, 1000, 1500};
    // Makes one of the two equal windows of the panel. Numbers of openings and frames count within
    // a window, so both can use 1.
    const auto fixed = [&](int position, int left) {
        return Window(position, left, {Opening({1, 1}, frame, Shape(frame, "B70.101", "Toc"))},
                      {Frame(1, 1, -1)});
    };
    // Fills the gap between the windows: it starts at 1000, where the first one ends, and is 20
    // thick, which puts the second window at 1020.
    const TItem coupling = Item(
        R"(FGrosime="20" FLungime="1500" FTop="0" FLeft="1000" FPozitie="1" FIndexFerPtLivrare="1")" +
            Texts("FSubPozitie FSubPozitie2") + Flags("FLivrarePeFer") +
            Reals("FMateriale_Pret_Elm FMateriale_GreutateKg_Elm"),
        Profile("FProfil", "B70.501", "Imbinare", 20));
    // The panel's own outline is 1000 + 20 + 1000 = 2020 wide and has no profile, hence the two
    // empty texts. FUltimaPozitie is the position of its last window, 2002.
    return Item(
        R"(FPozitie="2" FUltimaPozitie="2002" FNrBucati="2" FSerieProfile="Brădet 70" FSaAranjatManual="1" )" +
            ItemAttributes(),
        List("FFerestreUsi", "FFerestreUsi_", {fixed(2001, 0), fixed(2002, 1020)}) +
            List("FProfileLegatura", "_", {coupling}) + Shape({0, 0, 2020, 1500}, "", "") +
            ItemChildren() + Variables("FVariabileAdausuriFaraFer"));
}

// The order

QString Offer() {
    // The names with a dot, such as DistLiv.Km, are plain attributes of this element; a dot is
    // allowed in an XML name and makes no child.
    return Element("FDateOferta",
                   Texts("Obs StradaLivrare CodPostalLivrare OrasLivrare JudetLivrare TaraLivrare "
                         "DistLiv.destination_addresses DistLiv.origin_addresses "
                         "DistLiv.distance_text DistLiv.distance_value DistLiv.status "
                         "CodPunctOfertare NrCheieOfertare ComandaFerma DZ_Cod CP_Cod FT_Cod "
                         "CampSup0Denumire CampSup0Valoare") +
                       Dates("DataCreare DataModificare DataLivrare DataMontaj") +
                       Wholes("DistLiv.Km CodUnicOferta CodUnicOfertaAnterior") +
                       R"(NrOfertaClient="0")" + Flags("DistLiv.IntrodusManual") +
                       Reals("TotalPret"));
}

QString Client() {
    return Element("FDateClient",
                   Texts("Titlu Nume1 Nume2 Nume3 Tel Mobil Fax eMail Strada CodPostal Oras Judet "
                         "Tara CodClient CIF NrRegCom Categorie") +
                       Dates("DataCreare") + Flags("PersoanaJuridica"));
}

QString Order() {
    // FClientNume to FClientNume3 repeat what Texts writes for Nume1 to Nume3 in Client, so both
    // places must change together. The windows have the positions 1 and 3 and the panel 2, so
    // FUltimaPozitie is 3 and the two lists have to be merged to get the items in order.
    // FCodUnicElementLiber is 50000, above anything that Wholes can give. FGeamOpti has attributes
    // named by digits, which is not valid XML, so a strict parser needs them renamed first.
    return Element(
        "Base",
        R"(Ver="OV     12.0" Ver_Orvanta="17.0.11" FTipListaLaDeschidereLaSalvare="0" FAscundeFerUsi="0" )"
        R"(FSerieProfile="Brădet 70" FUltimaPozitie="3" FInaltimeMontaj="2" FCodUnicElementLiber="50000" )"
        R"(FActualizeazaAdresaLivrareDupaEditareClient="0" FClientNume="my Nume1" FClientNume2="my Nume2" )"
        R"(FClientNume3="my Nume3" FExCFU="")" +
            Texts(
                "FElementeLaSalvare FIDUnicOferta FBazaDeDateLaCreare FVersiuneOVLaCreare "
                "FZoneOfLaCreareOferta FNumeUtilizatorCreare FNrCheieCreare FValutaBaza "
                "FValoareTotalaValuta FCodIntern2Comanda FCodIntern3Comanda FCodTipScurgere "
                "FTipScurgere FFisierComanda FIDUnicClient FCodInternComanda FVanzator_Cod "
                "FVanzator_Nume FVanzator_Tel FVanzator_email FVanzator_Functie FCuloarePlc "
                "FCuloarePlcObs FTipMontaj FSubSerieProfile FTipSGTocImplicita FTipSGCcvImplicita "
                "FAdausuri FDenSetAdausuri FAdausuriMontaj FGrupaFeronerieImplicita "
                "FCuloareFeronerieImplicita FIntroducere FIncheiere") +
            Flags("FFormePredefCaMacheta FFormePredefTermopanComanda FFormePredefCuloareComanda "
                  "FAdausSuplimentarSiLaAcc FswSeFolosesteCodifElemente FConsumulAFostModificat") +
            Reals("FUnghiMaxCuplareBoltaCuLaterale FValoareTotala FDiscount FDiscount2 "
                  "FAdausSuplimentar") +
            Wholes("FCodUnic FClasaVant FTipImbColt") + Dates("FDataTabelOferta") +
            Lines("FOptiuniSel.Text") +
            Empty(
                "FcdsSetariSeriiLoc.CDSData FConsumElement.CDSData FcdsDimDebGen.CDSData "
                "FTabelValute.CDSData FNecesarProfile.CDSData FValoriGlobale.CDSData "
                "FDetaliiBlocatori.CDSData FConsum.CDSData FImgTermopan.CDSData FDbImage.CDSData"),
        Offer() + Client() + List("FFerestreUsi", "FFerestreUsi_", {SashInSash(), Arch()}) +
            List("FPanouri", "FPanouri_", {Panel()}) + Accessories() + Glass("FTermopanImplicit") +
            SimpleColour() + Variables("FVariabileAdausuri") +
            Element("FGeamOpti", R"(0="00FF" 1="4142")"));
}

} // namespace
} // namespace hand

// The header promises UTF-8, but the result is a QString, so the caller has to encode it that way;
// the series name has a letter outside ASCII.
QString HandWrittenOrder() {
    return "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n" + hand::Order();
}
