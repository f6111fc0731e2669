#include "engine/design/articles/item_articles.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/totals/item_areas.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/glazing_bars.h"
#include "engine/order-file/tests/order_file_fixture.h"
#include "foundation/text/ciphers.h"
#include "samples/gallery/gallery.h"

#include <QRegularExpression>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using XmlTest = OrderFileTest;

bool AreSameValue(const QString& a, const QString& b) {
    bool isNumber = false;
    const double number = a.toDouble(&isNumber);
    return a == b || (isNumber && !b.isEmpty() && std::abs(number - b.toDouble()) <= 1e-9);
}

/// The first few of the expected attributes that are missing or have another value.
QStringList Differences(const QMap<QString, QString>& expected, const QMap<QString, QString>& found,
                        const QString& namesThatMayChange) {
    const QRegularExpression mayChange("@(" + namesThatMayChange + ")$");
    QStringList differences;
    for (const auto& [path, value] : expected.asKeyValueRange())
        if (!found.contains(path) ||
            !(AreSameValue(value, found[path]) || path.contains(mayChange)))
            differences.append(path + ": " + value.left(40) + " -> " +
                               found.value(path, "none").left(40));
    return differences.mid(0, 20);
}

/// A table with these columns and rows, as a file holds it.
QString StoredTable(const QString& columns, const QList<QVariantList>& rows) {
    return BytesInHex(ArhiveazaStreamZip(TablePacket(columns, rows), "CDS"));
}

QString WithTable(const QString& xml, const QString& name, const QString& table) {
    return Changed(xml, ' ' + name + ".CDSData=\"", ' ' + name + ".CDSData=\"" + table);
}

QString OfVersion(const QString& version) {
    return Changed(HandWrittenOrder(), "17.0.11", version);
}

QStringList Column(TDataSet& table, const QString& name) {
    QStringList values;
    for (table.First(); !table.Eof(); table.Next())
        values.append(table.FieldByName(name).AsString());
    return values;
}

QString WithConsumption() {
    return WithTable(
        HandWrittenOrder(), "FConsum",
        StoredTable("Pozitie I, Cod_Mag W50, Cantitate F, Pret F, Valuta W3",
                    {{1, "A", 2, 30, "0"}, {2, "B", 4, 50, "EUR"}, {3, "C", 6, 70, "RON"}}));
}

} // namespace

TEST_F(XmlTest, ReadsAnOrderThatWasWrittenByHand) {
    ASSERT_EQ(OpenXml(HandWrittenOrder()).MesajEroare, "");
    ASSERT_THAT(Messages(), IsEmpty());
    EXPECT_EQ(order->FDateClient.Nume1, "my Nume1");
    EXPECT_EQ(order->FDateCreare.Data, order->FDateOferta.DataCreare);
    EXPECT_THAT(order->FGeamOpti, ElementsAre(QByteArray("\0\xFF", 2), QByteArray("AB")));
    EXPECT_FALSE(order->swModificat() || order->swReConsum());

    const TFereastraUsa& window = Window(1);
    const TOchi& light = *window.Toc()->Ochi()->Rama()->Ochi()->Rama()->Ochi();
    EXPECT_EQ(&light, window.FOchiuri[1]);
    EXPECT_EQ(light.RamaInCareEste()->FParinteOchi->FModDeschidere, mdBJOS);
    EXPECT_DOUBLE_EQ(GlassWidth(light), 768 - 2 * 51);
    EXPECT_EQ(light.FCuloareFeronerieAleasa, "Brown");
    EXPECT_TRUE(light.FDesenFeronerieV8 && light.FAuFostSchimbariManualeInCdsSetFer);
    EXPECT_EQ(light.FTermopan.Cod, "T24.LE");
    EXPECT_DOUBLE_EQ(window.TotalWidth(), 1030);
    EXPECT_EQ(window.FTipImbColt, TFereastraUsa::ImbColtNesetata);
    EXPECT_EQ(window.FMesajeCalculareConsum, QStringList({"one", "two", "three"}));
    EXPECT_EQ(window.FPretMontajFixat, std::nullopt);

    const TOchi& arch = *Window(3).Toc()->Ochi();
    ASSERT_EQ(arch.Ochiuri().size(), 2);
    EXPECT_NEAR(arch.FormaNereg()->Top(), 0, 1e-6);
    EXPECT_NEAR(arch.FormaNereg()->FDimImpartLat[0].AxT.P1.X, 66, 1e-6);
    EXPECT_EQ(Window(3).FTipImbColtDorita, TFereastraUsa::ImbColtNesetata);

    EXPECT_DOUBLE_EQ(order->PanouDupaPozitie(2)->Width(), 2020);
    EXPECT_EQ(Window(2002).FParintePanou, order->PanouDupaPozitie(2));

    const TAccesoriu& shutter = order->FAccesorii->FAccesorii.at(0);
    EXPECT_EQ(shutter.ScriptParam("Box"), QVariant(165));
    EXPECT_EQ(shutter.CacheDesen.OutScriptCache.at(0).Params, QVariantList({7, true}));
    EXPECT_EQ(shutter.CacheDescriere.OutDescription("English"), "A shutter");
    EXPECT_TRUE(shutter.CacheDesen.OutOffsetY.isNull());
}

TEST_F(XmlTest, WritesTheNamesAndValuesThatWereWrittenByHandAndNoOtherNames) {
    ASSERT_TRUE(OpenXml(HandWrittenOrder()));
    const auto byHand = AttributesOf(HandWrittenOrder().toUtf8());
    const auto written = AttributesOfFile(Salveaza(*order));
    const QString computed = "DataModificare|.*CDSData|FUnghi|Int[12](St|Dr)?|[XY][12](st|dr)";
    EXPECT_THAT(Differences(byHand, written, computed), IsEmpty());

    const auto namesIn = [](const QMap<QString, QString>& attributes) {
        QSet<QString> names;
        for (const QString& path : attributes.keys())
            for (const QString& name : QString(path).replace('@', "/@").split('/'))
                names.insert(name);
        return names;
    };
    EXPECT_THAT((namesIn(written) - namesIn(byHand)).values(), IsEmpty());
}

TEST_F(XmlTest, TheGalleryComesThroughUnchanged) {
    const auto gallery = GalleryOrder(engine);
    ASSERT_EQ(Open(Salveaza(*gallery), {.TipVerificare = tvcComplet}).MesajEroare, "");
    EXPECT_THAT(Messages(), IsEmpty());

    ASSERT_EQ(order->ToateFerestrele().size(), gallery->ToateFerestrele().size());
    for (const TFereastraUsa* made : gallery->ToateFerestrele()) {
        SCOPED_TRACE(made->FAmplasare.toStdString());
        const TFereastraUsa& read = Window(made->FPozitie);
        EXPECT_NEAR(read.TotalWidth(), made->TotalWidth(), 1e-9);
        EXPECT_NEAR(read.TotalHeight(), made->TotalHeight(), 1e-9);
        EXPECT_NEAR(SuprafataGeamVizibilMP(read), SuprafataGeamVizibilMP(*made), 1e-9);
        EXPECT_EQ(CoteManerDeJos(read), CoteManerDeJos(*made));
        ASSERT_EQ(read.FOchiuri.size(), made->FOchiuri.size());
        for (size_t i = 0; i < read.FOchiuri.size(); ++i) {
            const TOchi &a = *read.FOchiuri[i], &b = *made->FOchiuri[i];
            EXPECT_NEAR(GlassWidth(a), GlassWidth(b), 1e-9);
            EXPECT_NEAR(FaltHeight(a), FaltHeight(b), 1e-9);
            EXPECT_EQ(a.FcdsSetFer ? Column(*a.FcdsSetFer, "Cod") : QStringList(),
                      b.FcdsSetFer ? Column(*b.FcdsSetFer, "Cod") : QStringList());
            for (int bar = 0; b.FSprosuri && bar < b.FSprosuri->Count(); ++bar)
                EXPECT_NEAR(a.FSprosuri->FItem.at(bar).Cota, b.FSprosuri->FItem[bar].Cota, 1e-9);
        }
    }

    const QByteArray second = Salveaza(*order);
    ASSERT_TRUE(Open(second));
    const auto before = AttributesOfFile(second), after = AttributesOfFile(Salveaza(*order));
    EXPECT_EQ(after.size(), before.size());
    EXPECT_THAT(Differences(before, after, "DataModificare"), IsEmpty());
}

TEST_F(XmlTest, RefusesWhatNoOrderHolds) {
    const struct {
        const char *From, *To, *Message;
    } cases[] = {
        {"OV     12.0", "OV    12.0", "Fișier incompatibil"},
        {R"(NrLaturi="4")", R"(NrLaturi="-4")", "NrLaturi = -4"},
        {R"(<FTop Length="1")", R"(<FTop Length="2000000")", "too much is missing"},
        {R"(<FAccesorii Count="1")", R"(<FAccesorii Count="999999999")", "too much is missing"},
        {R"(FNrBucati="1")", R"(FNrBucati="900000")", "too much is missing"},
        {R"(High="0")", R"(High="-2")", "= -1"},
        {R"(FModDeschidere="2")", R"(FModDeschidere="20")", "FModDeschidere = 20"},
        {R"(FPozitie="3")", R"(FPozitie="1000")", "FPozitie = 1000"},
        {R"(FPozitie="3")", R"(FPozitie="2")", "two items at position 2"},
        {R"(<FFerestreUsi Length="2")", R"(<FFerestreUsi Length="3")", "\r\nFereastraUsaRead(2)"},
        {R"(FSerieProfile="Brădet 70" FUltimaP)", R"(FSerieProfile="Gone" FUltimaP)",
         "Nu Există seria de profile Gone"},
        {R"(FSerieProfile="Brădet 70" FSaAr)", R"(FSerieProfile="Gone" FSaAr)",
         "profile Gone\r\nFișierul nu poate fi deschis!\r\nPanouRead(0)"},
    };
    for (const auto& [from, to, message] : cases) {
        const TOpenResult result = OpenXml(Changed(HandWrittenOrder(), from, to));
        EXPECT_FALSE(result) << to;
        EXPECT_THAT(result.MesajEroare.toStdString(), testing::HasSubstr(message));
    }
    EXPECT_THROW(OpenXml(Changed(HandWrittenOrder(), R"(FNrOchi="1")", R"(FNrOchi="x")")),
                 EConvertError);
    EXPECT_FALSE(engine.VarDefO().swSeDeschideCFU);
}

TEST_F(XmlTest, DropsAWindowWhosePartsFormNoTreeAndStaysDue) {
    const std::pair<const char*, const char*> cases[] = {
        {R"(FNrOchi="7" FParinteRama)", R"(FNrOchi="3" FParinteRama)"},   // a number twice
        {R"(FRama.NrRama="2")", R"(FRama.NrRama="4")"},                   // a sash in itself
        {R"(FRama.NrRama="2")", R"(FRama.NrRama="-1")"},                  // one that hangs nowhere
        {R"(FOchi.FNrOchi="7")", R"(FOchi.FNrOchi="8")"},                 // a frame without root
        {R"(AreFormaNereg="1")", R"(AreFormaNereg="0")"},                 // shaped only in part
        {R"(<FOchiuri Length="0"/>)", R"(<FOchiuri Length="1" _0="1"/>)"} // its own child
    };
    for (const auto& [from, to] : cases) {
        SCOPED_TRACE(to);
        engine.VarOV().ClearMesaje();
        ASSERT_TRUE(OpenXml(Changed(HandWrittenOrder(), from, to)));
        EXPECT_THAT(Messages(), ElementsAre("A fost ștearsă poziția 1 pentru că avea erori"));
        ASSERT_EQ(order->UltimaPozitie(), 2);
        EXPECT_TRUE(Window(2).swReConsum());
        EXPECT_TRUE(Window(1002).InPanou());
    }
}

TEST_F(XmlTest, DropsADamagedWindowFromItsPanel) {
    QString xml = HandWrittenOrder();
    const qsizetype first = xml.indexOf(R"(FPozitie="2001")");
    xml = xml.left(first) + Changed(xml.mid(first), R"(FOchi.FNrOchi="1")", R"(FOchi.FNrOchi="5")");
    ASSERT_TRUE(OpenXml(xml));
    EXPECT_THAT(Messages(), ElementsAre("A fost ștearsă poziția 2001 pentru că avea erori"));
    EXPECT_EQ(order->PanouDupaPozitie(2)->FerestreUsi().size(), 1);
    EXPECT_TRUE(Window(2001).Toc() && Window(2001).swReConsum());
}

TEST_F(XmlTest, FitsAPanelsOutlineToItsWindows) {
    QString xml = HandWrittenOrder();
    const qsizetype panel = xml.lastIndexOf("<FProfileLegatura");
    xml = xml.left(panel) + Changed(xml.mid(panel), R"(FX="0" FY="0")", R"(FX="-40" FY="30")");
    ASSERT_TRUE(OpenXml(xml));
    const TBounds outline = order->Panouri()[0]->FN()->DeterminaMargini();
    EXPECT_THAT((std::array{outline.XMin, outline.YMin, outline.XMax, outline.YMax}),
                ElementsAre(0, 0, 2020, 1500));
    EXPECT_FALSE(order->Panouri()[0]->swModificat() || order->Panouri()[0]->swReConsum())
        << "it was only read";
}

TEST_F(XmlTest, TheNameInAFileNamesNoPlace) {
    const QString xml = Changed(HandWrittenOrder(), "my FFisierComanda", R"(/etc/..\x/Order.cfu)");
    ASSERT_TRUE(OpenXml(xml));
    EXPECT_EQ(order->FFisierComanda, "Order.cfu");
    ASSERT_TRUE(OpenXml(xml, {.Fisier = "/orders/A.cfu", .CodUnic = 7}));
    EXPECT_EQ(order->FFisierComanda, "/orders/A.cfu");
    EXPECT_EQ(order->FCodUnic, 7);
}

TEST_F(XmlTest, ReadsAsDeepAsItIsAsked) {
    ASSERT_TRUE(OpenXml(WithConsumption(), {.TipDeschidere = tdcfuDoarConsum}));
    EXPECT_EQ(Column(order->FConsum, "CantitateInit"), QStringList({"2", "4", "6"}));
    EXPECT_EQ(Column(order->FConsum, "Cod_Mag_Initial2"), QStringList({"A", "B", "C"}));
    EXPECT_EQ(order->FValutaBaza, "EUR");
    EXPECT_EQ(order->UltimaPozitie(), 0);

    const QString withoutCurrency = Changed(WithConsumption(), "my FValutaBaza", "");
    ASSERT_TRUE(OpenXml(withoutCurrency));
    EXPECT_EQ(order->FValutaBaza, "EUR");
    ASSERT_TRUE(OpenXml(withoutCurrency, {.TipDeschidere = tdcfuPtPreview}));
    EXPECT_EQ(order->FValutaBaza, "");
    EXPECT_TRUE(order->FConsum.IsEmpty());
    EXPECT_EQ(order->UltimaPozitie(), 3);

    ASSERT_TRUE(OpenXml(Changed(WithConsumption(), "17.0.11", "11.0.1"),
                        {.TipDeschidere = tdcfuPtPreview}));
    EXPECT_EQ(order->FConsum.RecordCount(), 3);
}

TEST_F(XmlTest, SavingDropsTheConsumptionOfItemsThatAreDue) {
    ASSERT_TRUE(OpenXml(WithConsumption()));
    Window(2002).SetswReConsum(true);
    ASSERT_TRUE(Open(Salveaza(*order)));
    EXPECT_EQ(Column(order->FConsum, "Cod_Mag"), QStringList({"A", "C"}));
}

TEST_F(XmlTest, KindsThatOnlyTheCatalogueKnowsComeThrough) {
    ASSERT_TRUE(OpenXml(HandWrittenOrder()));
    Window(1).SetTipInversareTocIntExt(TTipInversareTocIntExt(2));
    Window(1).FTermopanImplicit.Tip = TTipGeam(4);
    ASSERT_EQ(Open(Salveaza(*order)).MesajEroare, "");
    EXPECT_EQ(int(Window(1).FTipInversareTocIntExt), 2);
    EXPECT_EQ(int(Window(1).FTermopanImplicit.Tip), 4);
}

TEST_F(XmlTest, LeavesPricesAndTheClientOutOfTheFileOnly) {
    ASSERT_TRUE(OpenXml(WithConsumption()));
    const QByteArray file = Salveaza(
        *order, {.StergeDateClient = true, .StergePreturi = true, .SeSalveazaCopie = true});
    EXPECT_EQ(Column(order->FConsum, "Pret"), QStringList({"30", "50", "70"}));
    EXPECT_EQ(Window(1).FVariabileAdausuri.at(0).Val, 10);
    EXPECT_EQ(order->FDateOferta.OrasLivrare, "my OrasLivrare");
    for (const char* secret :
         {"my Nume1", "my Nume2", "my Tel", "my Oras", "my DistLiv", "my FFisier"})
        EXPECT_FALSE(DezarhiveazaStreamZip(file).contains(secret)) << secret;

    ASSERT_TRUE(Open(file));
    EXPECT_EQ(order->FDateClient.Nume1, "my FCodInternComanda (my FCodIntern2Comanda)");
    EXPECT_EQ(Column(order->FConsum, "Pret"), QStringList({"1", "1", "1"}));
    EXPECT_EQ(Window(1).FVariabileAdausuri.at(0).Val, 1);
    EXPECT_EQ(order->FDateOferta.CodUnicOfertaAnterior, order->FDateOferta.CodUnicOferta);
}

TEST_F(XmlTest, ConvertsTheAccessoriesOfOlderVersions) {
    const auto accessoryOf = [&](const QString& xml) {
        EXPECT_TRUE(OpenXml(xml));
        return order->FAccesorii->FAccesorii.at(0);
    };
    const auto byTheMetre = [](const QString& version) {
        return Changed(OfVersion(version),
                       R"(UM="script" Cantitate="3" TipAccesoriu="1" Sursa="4")",
                       R"(UM="ml" Cantitate="2.5" Sursa="1")");
    };
    EXPECT_EQ(accessoryOf(OfVersion("14.0.0")).VariabileAdausuri.at(0).Val, 10);
    EXPECT_EQ(accessoryOf(OfVersion("13.9.9")).VariabileAdausuri.at(0).Val, 30);
    EXPECT_EQ(accessoryOf(OfVersion("11.9.9")).CodInitial, "my Cod");
    EXPECT_EQ(accessoryOf(byTheMetre("12.0.108")).X, 2500);
    EXPECT_EQ(accessoryOf(byTheMetre("12.0.109")).Cantitate, 2.5);
    EXPECT_FALSE(order->swReConsum());
    accessoryOf(byTheMetre("13.0.0"));
    EXPECT_TRUE(order->swReConsum());
    EXPECT_EQ(accessoryOf(Changed(HandWrittenOrder(), " U1=", " Gone=")).U2, 90);
}

TEST_F(XmlTest, ConvertsAnOlderHardwareSet) {
    const QString set =
        StoredTable("ID I, Cod W30, Cantitate F, CantitateInit F, Referinta S15, CotaOpusa S1",
                    {{1, "SPREAD", 2, 2, "Echidistant"}, {2, "ADDED", 1, 0, "SusSt", "X"}});
    ASSERT_TRUE(OpenXml(WithTable(OfVersion("11.0.0"), "FcdsSetFer", set)));
    const TOchi& holder = *Window(1).Toc()->Ochi();
    QStringList rows;
    for (int i = 0; i < holder.FcdsSetFer->RecordCount(); ++i) {
        QStringList row;
        for (const char* column : {"Cod", "Referinta", "CotaProcent", "DesenInvers"})
            row += holder.FcdsSetFer->RowAt(i).AsString(
                holder.FcdsSetFer->FieldByName(column).Index());
        rows += row.join(' ').simplified();
    }
    EXPECT_THAT(rows, testing::UnorderedElementsAre("SPREAD SusSt 33.3", "SPREAD SusSt 66.7",
                                                    "ADDED JosDr X"));
    EXPECT_EQ(Column(*holder.FcdsSetFerOrig, "Cod"), QStringList({"SPREAD", "SPREAD"}));
}

TEST_F(XmlTest, AnOlderHardwareSetTakesFromTheCatalogueWhatItLacks) {
    engine.ChangeRows("ArticoleFeronerie.cds", "Cod_Mag = 'ZH.B'",
                      {{"Culoare", "Bronze"}, {"Referinta", "Echidistant"}});
    const QString set = StoredTable("ID I, Cod W30, Cantitate F, Referinta S15, CotaOpusa S1",
                                    {{1, "ZH.B", 2}, {2, "ZH.B", 1, "SusSt"}});
    ASSERT_TRUE(OpenXml(WithTable(OfVersion("11.0.0"), "FcdsSetFer", set)));
    TDataSet& rows = *Window(1).Toc()->Ochi()->FcdsSetFer;
    EXPECT_THAT(Column(rows, "Culoare"), ElementsAre("Bronze", "Bronze", "Bronze"));
    EXPECT_THAT(Column(rows, "CotaProcent"), testing::UnorderedElementsAre("33.3", "66.7", ""));
}

TEST_F(XmlTest, ReadsTheFlatAttributesOfVersion10) {
    QString xml = Changed(OfVersion("10.0.5"), R"(FPozitie="3")",
                          R"(FPozitie="3" FCuloare="Oak" FTermopanImplicit="Float" FImbJosSt="2")");
    xml = Changed(xml, R"(Cod="B70.301")",
                  R"(Cod="B70.301" Culoare="Oak" CategorieCuloare="C" C_Bandou="3")");
    xml = Changed(
        xml, "</FFerestreUsi_1>",
        R"(<FProfileSt Count="1"><ProfileSup_0 swVizibil="1"><Profil Cod="X" C_Total="25"/>)"
        R"(</ProfileSup_0></FProfileSt></FFerestreUsi_1>)");
    ASSERT_TRUE(OpenXml(xml));
    const TFereastraUsa& window = Window(3);
    EXPECT_EQ(window.FCuloare.Baza, "Oak");
    EXPECT_EQ(window.FTermopanImplicit.Denumire, "Float");
    const TProfil& transom = window.FormaNereg()->FDimImpartLat.at(0).Profil;
    EXPECT_EQ(transom.CulBaza.CategoriePret, "C");
    EXPECT_EQ(transom.C_Bandou2, 3);
    EXPECT_EQ(transom.C_ActivStulp, 3);
    EXPECT_EQ(transom.IDUnicImbinareSt, "-");
    ASSERT_EQ(window.PrSup().St()->Count(), 1);
    EXPECT_NEAR(window.TotalWidth(), 1025, 1e-6);
}

TEST_F(XmlTest, GivesARenamedSeriesItsName) {
    engine.ChangeRows("SeriiProfile.cds", "Cod = 'B70'", {{"DenumireVeche3", "Old 70"}});
    ASSERT_TRUE(OpenXml(HandWrittenOrder().replace("Brădet 70", "Old 70")));
    EXPECT_EQ(order->FSerieProfile, SamplePvcSeries);
    EXPECT_EQ(Window(2001).ProfilToc().Serie, SamplePvcSeries);
    EXPECT_EQ(Window(1).Toc()->FProfilLacrimar.Serie, "");
}
