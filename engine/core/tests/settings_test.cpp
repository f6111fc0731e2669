/*
 * Checks how settings travel between TSetariOV and its three stores: the shared table in the
 * catalogue's archive, the local table and Local.INI. A reading test writes raw keys into a store,
 * calls the matching Citeste method and looks at the values. A saving test sets values, calls the
 * matching Salveaza method and mostly reads the file back through an object of its own. Other
 * tests cover what has to survive in between: changes by another engine, secrets that can't be
 * read, and renamed series.
 */
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/testing/test_engine.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/settings/setari_date.h"
#include "foundation/text/ciphers.h"
#include "platform/base/files.h"
#include "platform/settings/ini_file.h"
#include "platform/testing/print.h"

#include <QFile>

#include <gmock/gmock.h>

namespace {

// The references below lead into Engine, so it has to be declared first. Values holds what the
// program uses, Shared and Local the raw keys behind it; a change in one shows in the other only
// after reading or saving.
class Settings : public testing::Test {
protected:
    TTestEngine Engine;
    TSetariOV& Values = Engine.SetariOV();
    TSetariDateCDS& Shared = *Engine.VarOV().SetariDate;
    TSetariDateCDS& Local = *Engine.VarOV().SetariLocale;
    const QString Root = Engine.VarOV().Path.sRootPath;
};

// Without a database there is nothing to read, so these values come from the code. A setting kept
// by series gives its default for an unknown name too, while TabConsDeb has no tables to hand out
// and throws.
TEST(SettingsWithoutStores, AreTheDefaults) {
    TOVTrsEngineV2 translation;
    const TOVEngineBase engine(translation, {.CuBazaDeDate = false});
    const TSetariOV& values = engine.SetariOV();
    EXPECT_EQ(values.SetariDiverse_edtAdausLaBolte, 300);
    EXPECT_EQ(values.CoefCurbura(), 0.9189);
    EXPECT_EQ(values.MediuDeLucru_TipVedereIntExt, 1);
    EXPECT_EQ(values.ConectareDateLocale_DataBase, "orvanta");
    EXPECT_EQ(values.StocOpti_NrBareImplicit, 1000000);
    EXPECT_TRUE(values.Read_PermiteDescExtDoarInToc("any"));
    EXPECT_THROW(engine.TabConsDeb(), Exception);
}

// Each line puts one older or unusable entry into a store. The old switch for the inside view,
// when off, gives view type 2 and not the default 1. An empty name becomes MU, and a precision
// that is no number becomes 3.
TEST_F(Settings, OlderKeysAndEmptyTextsGiveDefaults) {
    Shared.WriteValBool("MediuDeLucru", "cbxVedereDinInterior", false);
    Shared.WriteValInt("MediuDeLucru", "FormatNumeSalvare", 11);
    // The newer key has to be gone, so that the older switch AdaugaPunctLaCod can decide and give
    // a full stop as separator.
    Shared.DeleteVal("ConsumSiOferta", "edtSeparCodCodCul");
    Shared.WriteValBool("ConsumSiOferta", "AdaugaPunctLaCod", true);
    Shared.WriteValStr("FormatExportConsum", "edtExportMUName", "");
    Shared.WriteValStr("FormatExportConsum", "sedtPrecizieExpConsum", "many");
    Shared.WriteValStr("FormarePret", "edtCodVarSupNeta", "SupBruta");
    // This one goes into the local store, yet CitesteSetariDate below picks it up.
    Local.WriteValBool("SetariDiverse", "cbxDeseneazaCuloareTermopan", false);
    Values.CitesteSetariDate();

    EXPECT_EQ(Values.MediuDeLucru_TipVedereIntExt, 2);
    EXPECT_EQ(Values.MediuDeLucru_FormatNumeSalvare, 11);
    EXPECT_EQ(Engine.VarOV().Tip_NumeFisierSalvat, 1);
    EXPECT_EQ(Values.ConsumSiOferta_edtSeparCodCodCul, ".");
    EXPECT_EQ(Values.FormatExportConsum_edtExportMUName, "MU");
    EXPECT_EQ(Values.FormatExportConsum_sedtPrecizieExpConsum, 3);
    EXPECT_EQ(Values.FormarePret_edtCodVarSupNeta, "SupNeta");
    EXPECT_FALSE(Values.SetariDiverse_cbxDeseneazaCuloareTermopan);
}

// The keys in the store often differ from the member names: CodObs2Fer is key "2" of section
// CodObsFer, and the zone lies in FiltruZoneOf. They have to stay as they are, since the design
// program uses them too.
TEST_F(Settings, AreSavedIntoTheArchiveUnderTheDesignProgramsKeys) {
    Values.SetariDiverse_cbxPermiteSchimbTocCcv_C_TotalDiferita = false;
    Values.CodObs2Fer = "Floor";
    Values.PermiteAdausNegativ = true;
    Values.FormatExportConsum_edtExportPath = "C:\\Export";
    Values.SetZoneOfertare("AB");
    Values.SalveazaSetariDate();

    // A cache of its own reads the archive from disk, so a value that only reached the engine's
    // memory would fail here.
    TFolderCache cache(Engine.VarOV().Path.sDatePath);
    cache.SetArhivaOVFile("Sample.ov17b", 17);
    const TSetariDateCDS saved(cache, "SetariDate.cds");
    EXPECT_FALSE(
        saved.ReadValBool("SetariDiverse", "cbxPermiteSchimbTocCcv_C_TotalDiferita", true));
    EXPECT_EQ(saved.ReadValStr("CodObsFer", "2"), "Floor");
    EXPECT_TRUE(saved.ReadValBool("Setari", "PermiteAdausNegativ"));
    // The path was set without a final backslash and is saved with one.
    EXPECT_EQ(saved.ReadValStr("FormatExportConsum", "edtExportPath"), "C:\\Export\\");
    EXPECT_EQ(saved.ReadValStr("FiltruZoneOf", "Zone"), "AB");
    // Not set in this test; a save must write the untouched settings as well.
    EXPECT_EQ(saved.ReadValFloat("ConsumSiOferta", "TVA"), 21);
}

// The engine never reads the other's change before it saves, so its own copies of EMail_Name and
// HostName are out of date. A save may write only what changed here and has to leave the other
// keys as they are in the file.
TEST_F(Settings, TwoEnginesKeepEachOthersChanges) {
    // Writes to the same two files as another engine would, with its own objects, so this engine
    // isn't told of it.
    const auto changeElsewhere = [&](int text) {
        TSetariDateCDS other(Root + "SetariLocale.cds");
        other.WriteValStr("SetariEMail", "EMail_Name", QString::number(text));
        other.SalveazaSetari();
        TMemIniFile ini(Root + "Local.INI");
        ini.WriteString("ConectareDateLocale", "HostName", QString::number(text));
        ini.UpdateFile();
    };
    // The second round checks that a change by another is still noticed after this engine has
    // written the files itself.
    for (const int round : {1, 2}) {
        changeElsewhere(round);
        Values.SetariEMail_EMail_SMTPPort = round;
        // The second save has nothing new to write and must not bring back the older values.
        for (int save = 0; save < 2; ++save) {
            Values.SalveazaSetariLocale();
            Values.SalveazaSetariINI();
        }
        const TSetariDateCDS saved(Root + "SetariLocale.cds");
        EXPECT_EQ(saved.ReadValStr("SetariEMail", "EMail_Name"), QString::number(round));
        EXPECT_EQ(saved.ReadValInt("SetariEMail", "EMail_SMTPPort"), round);
        EXPECT_EQ(TIniFile(Root + "Local.INI").ReadString("ConectareDateLocale", "HostName", ""),
                  QString::number(round));
    }
}

// Reading the settings moves the switch into the table: each accessory gets its X and the switch
// is turned off. Were it left on, the next reading would set marks again that a user had removed
// since.
TEST_F(Settings, OneOldSwitchBecomesAMarkOfEachAccessory) {
    Engine.ChangeRows("Accesorii.cds", "", {{"SchimbAutoCuloare", ""}});
    Shared.WriteValBool("SetariDiverse", "cbxSchimbaAutomatSiCuloareAcc", true);
    Values.CitesteSetariDate();

    TZDClientDataSet accessories;
    Engine.DateCache().OpenTable(accessories, "Accesorii.cds");
    for (; !accessories.Eof(); accessories.Next())
        EXPECT_EQ(accessories.FieldByName("SchimbAutoCuloare").AsString(), "X");
    EXPECT_FALSE(Shared.ReadValBool("SetariDiverse", "cbxSchimbaAutomatSiCuloareAcc"));
}

// The series name is the beginning of the key, as in S2cbxBaghetaLa90, so a rename has to move the
// keys. S1 then reads as the default again, while DubleazaDenumireSerieProfile leaves the original
// with its values.
TEST_F(Settings, FollowARenamedSeries) {
    Values.Write_BaghetaLa90("S1", true);
    Values.Write_DefaultPrImgFolder("S1", "Bars");
    Values.SchimbaDenumireSerieProfile("S1", "S2");
    EXPECT_TRUE(Shared.ReadValBool("SetariDiverse", "S2cbxBaghetaLa90"));
    EXPECT_TRUE(Values.Read_BaghetaLa90PrSup("S2")) << "as the beads, until it is set";
    EXPECT_EQ(Values.Read_DefaultPrImgFolder("S2"), "Bars");
    EXPECT_FALSE(Values.Read_BaghetaLa90("S1"));

    Values.DubleazaDenumireSerieProfile(SamplePvcSeries, "S3");
    EXPECT_EQ(Values.Read_CotaSudura("S3"), 3);
    EXPECT_EQ(Values.Read_CotaSudura(SamplePvcSeries), 3);
}

// One common letter is enough: with zone A, "CA" fits and "BCa" doesn't, as case matters. An empty
// zone on either side fits everything. In the filter each character gets a LIKE of its own, and
// the quote is doubled so that it can't end the text.
TEST_F(Settings, ZonesAreLettersAndQuotedInFilters) {
    EXPECT_TRUE(Values.ZoneOfertareOK("BC"));
    Values.SetZoneOfertare("A'");
    EXPECT_FALSE(Values.ZoneOfertareOK("BCa"));
    EXPECT_TRUE(Values.ZoneOfertareOK("CA"));
    EXPECT_TRUE(Values.ZoneOfertareOK(""));
    EXPECT_EQ(Values.FiltruZoneOfertare(),
              "ZoneOf IS NULL OR ZoneOf='' OR ZoneOf LIKE '%A%' OR ZoneOf LIKE '%''%'");
}

// The stored text is sound but its key is missing, or the key is there but the text is no hex.
// Both read as empty. Saving that emptiness would lose the secret, so the stored text has to stay
// as it was.
TEST_F(Settings, ASecretThatCannotBeReadSurvivesASave) {
    const QString sound = CodificaTextCuCheieHex("secret", "key");
    const std::pair<QString, QString> cases[] = {{sound, ""}, {"no hex", "key"}};
    for (const auto& [stored, key] : cases) {
        Shared.WriteValStr("FormarePret", "edtCheieGoogleAPI_DistLivKm", stored);
        Engine.VarOV().Keys.Settings = key;
        Values.CitesteSetariDate();
        EXPECT_EQ(Values.FormarePret_edtCheieGoogleAPI_DistLivKm, "");
        Values.SalveazaSetariDate();
        EXPECT_EQ(Shared.ReadValStr("FormarePret", "edtCheieGoogleAPI_DistLivKm"), stored);
    }
    Values.FormarePret_edtCheieGoogleAPI_DistLivKm = "secret";
    Values.SalveazaSetariDate();
    // The key of the last case is still set. Equal text shows that the cipher gives the same
    // result for the same secret and key.
    EXPECT_EQ(Shared.ReadValStr("FormarePret", "edtCheieGoogleAPI_DistLivKm"), sound);
}

// With no key a secret can't be hidden, and each of the three saves throws instead of writing it
// as plain text.
TEST_F(Settings, ANewSecretNeedsItsKey) {
    Engine.VarOV().Keys = {};
    Values.FormarePret_edtCheieGoogleAPI_DistLivKm = "new";
    Values.SetariEMail_EMail_Password = Values.varParolaDL = "new";
    EXPECT_THROW(Values.SalveazaSetariDate(), Exception);
    EXPECT_THROW(Values.SalveazaSetariLocale(), Exception);
    EXPECT_THROW(Values.SalveazaSetariINI(), Exception);
}

// A password found as plain text still works, and the next save replaces it: the text value is
// emptied and the ciphered bytes go under the same key as an AnsiStr value. Others also lose the
// right to read the file.
TEST_F(Settings, APlainEMailPasswordIsHiddenAtTheNextSave) {
    Engine.VarOV().Keys.EMail = "key";
    EXPECT_FALSE(Values.SetariEMail_SCerePLaTrimitere);
    Local.WriteValStr("SetariEMail", "EMail_Password", "plain");
    Values.CitesteSetariLocale();
    EXPECT_TRUE(Values.SetariEMail_SCerePLaTrimitere);
    Values.SalveazaSetariLocale();

    const TSetariDateCDS saved(Root + "SetariLocale.cds");
    EXPECT_EQ(saved.ReadValStr("SetariEMail", "EMail_Password"), "");
    EXPECT_EQ(DecodificaTextCuCheie(saved.ReadValAnsiStr("SetariEMail", "EMail_Password"), "key"),
              "plain");
    EXPECT_FALSE(QFile::permissions(Root + "SetariLocale.cds") & QFile::ReadOther);
}

// A stored password without a stored switch makes SetariEMail_SCerePLaTrimitere true, as the test
// above shows. The save therefore has to write the false explicitly, or it would turn true at the
// next reading.
TEST_F(Settings, WhatWasLeftOffStaysSoThoughItsDefaultChanges) {
    Engine.VarOV().Keys.EMail = "key";
    Values.SetariEMail_EMail_Password = "first";
    Values.SalveazaSetariLocale();
    Values.CitesteSetariLocale();
    EXPECT_FALSE(Values.SetariEMail_SCerePLaTrimitere);
}

// PerContainer=1 leads to a section with the catalogue's name at its end, here Sample. That
// section stands alone: its missing HostName is empty and not "common". The file is written as
// local.ini and read as Local.INI, so its name is matched without regard to case.
TEST_F(Settings, EachCatalogueMayHaveItsOwnConnection) {
    ReplaceFile(Root + "local.ini", "[ConectareDateLocale]\r\nPerContainer=1\r\nHostName=common\r\n"
                                    "[ConectareDateLocaleSample]\r\nServerType=SQLServer\r\n");
    SalveazaTextCodificat(Root + "Local.psw", "shared", "key");
    Values.CitesteSetariINI();
    EXPECT_EQ(Values.ConectareDateLocale_ServerType, "SQL Server");
    EXPECT_EQ(Values.ConectareDateLocale_HostName, "");
    EXPECT_EQ(Values.CaleExport_Vidrel, Root + "ExportVidrel/");

    Values.ConectareDateLocale_HostName = "own";
    Values.SalveazaSetariINI();
    EXPECT_EQ(TIniFile(Root + "Local.INI").ReadString("ConectareDateLocaleSample", "HostName"),
              "own");
    // The password was only in the common file; saving puts it into the catalogue's own.
    EXPECT_EQ(CitesteTextCodificat(Root + "LocalSample.psw", "key"), "shared");
}

// A value runs to the end of its line, so a quote, a brace, an equals sign and a space inside a
// key are kept as typed.
TEST_F(Settings, KeysThatWereEnteredByHandAreHiddenFromOthers) {
    const QString file = Root + "Installation.ini";
    ReplaceFile(file, "[Installation]\nNumber=7\n[Keys]\nEMail=a\"1{=b c\n");
    // Others may read the file at first, so the last check can pass only if Load itself took that
    // right away.
    QFile::setPermissions(file, QFile::ReadOwner | QFile::WriteOwner | QFile::ReadOther);
    const TInstallationKeys keys = TInstallationKeys::Load(Root);
    EXPECT_EQ(keys.NrCheie, "7");
    EXPECT_EQ(keys.EMail, "a\"1{=b c");
    EXPECT_FALSE(QFile::permissions(file) & QFile::ReadOther);
}

} // namespace
