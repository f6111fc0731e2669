/*
 * Checks how the engine routes messages, saves tables, finds its folders, fills its lookup lists
 * and writes dimensions. Each test makes its own engine, temporary folder or definitions, so they
 * can run in any order. The one thing they could share is the process environment, which the
 * folder test changes and puts back. The lookup tests follow one pattern: change rows or settings,
 * have the lists rebuilt, then compare what is offered.
 */
#include "engine/core/folders.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/report_definitions.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/testing/test_engine.h"
#include "foundation/translation/messages.h"
#include "platform/base/error_text.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QDir>
#include <QScopeGuard>

#include <gmock/gmock.h>

using testing::ElementsAre;

// The ways out are added one after another without removing the earlier ones, so each step also
// shows which wins: the log goes before ExternalShowMessage, that before OnMessageDlg, and the
// host's log serves when none of them is set. Only OnMessageDlg can bring back an answer; the
// other ways count as not agreed.
TEST(EngineMessages, GoToTheLogOrToTheHost) {
    TOVTrsEngineV2 translation;
    QStringList hostLog, shown;
    TOVEngineBase engine(translation, {.CuBazaDeDate = false,
                                       .HostLog = [&](const QString& text) { hostLog << text; }});
    // The answer under test comes first in the list, since the handler set below picks the first
    // one offered.
    const auto agrees = [&](const QString& text, TAnswer first = TAnswer::Yes) {
        return engine.MessageDlg(text, TMessageKind::Question, {first, TAnswer::No});
    };
    EXPECT_FALSE(agrees("no host"));
    engine.OnMessageDlg = [](const QString&, TMessageKind, const TAnswers& answers) {
        return answers.first();
    };
    EXPECT_TRUE(agrees("asked"));
    // The handler answers Retry this time, and only Yes counts as agreement.
    EXPECT_FALSE(agrees("asked again", TAnswer::Retry));
    engine.ExternalShowMessage = [&](const QString& text) { shown << text; };
    EXPECT_FALSE(agrees("handed over"));
    // ExternalShowMessage is still set but no longer called: "logged" is missing from shown and
    // appears in both logs.
    engine.SetLogShowMessage(true);
    EXPECT_FALSE(agrees("logged"));

    EXPECT_THAT(shown, ElementsAre("handed over"));
    EXPECT_THAT(hostLog, ElementsAre("no host", "logged"));
    EXPECT_THAT(engine.Log(), ElementsAre("logged"));

    // The log already holds "logged", so these messages bring it to one more than LogCapacity. The
    // oldest entry gives way, which leaves "0" as the first.
    for (int i = 0; i < TOVEngineBase::LogCapacity; ++i)
        engine.ShowMessage(QString::number(i));
    EXPECT_EQ(engine.Log().size(), TOVEngineBase::LogCapacity);
    EXPECT_EQ(engine.Log().first(), "0");
}

// A table without a file name can't be saved and throws; one with a name but no changes leaves no
// file behind.
TEST(EngineTables, AreWrittenOnlyWhenTheyChanged) {
    TTestEngine engine;
    TClientDataSet table;
    table.FieldDefs().Add("Cod", TFieldKind::Int32);
    table.CreateDataSet();
    table.AddIndex("Key", "Cod", {}, true);
    EXPECT_THROW(engine.ApplyUpdatesCDS(table), Exception);
    table.SetFileName(engine.VarOV().Path.sRootPath + "Codes.cds");
    engine.ApplyUpdatesCDS(table);
    EXPECT_FALSE(QFile::exists(table.FileName()));

    // Replaces the wording of errors while it exists. The log must still receive rsArticolDublu,
    // so the duplicate can't be recognised by an English message.
    const TErrorTranslator romanian([](const QString&) { return "Există deja."; });
    // Both rounds add the same code. The first is written; the second breaks the unique index, and
    // ApplyUpdatesCDS logs that instead of throwing. The row is not posted here, so
    // ApplyUpdatesCDS has to deal with one that is still being edited.
    for (int twice = 0; twice < 2; ++twice) {
        table.Append();
        table.FieldByName("Cod").SetValue(1);
        engine.ApplyUpdatesCDS(table);
    }
    EXPECT_EQ(engine.Log().last(), engine.RS().rsArticolDublu);
    // Read back through a second dataset, so that the file is checked and not the rows in memory.
    TClientDataSet saved;
    saved.LoadFromFile(table.FileName());
    EXPECT_EQ(saved.RecordCount(), 1);
}

// The new root takes over settings and data from an older version's folder, but not its offers.
TEST(EngineFolders, ANewRootStartsFromTheLatestOlderOne) {
    const QTemporaryDir home;
    // Takes the old value when it is created, so it has to stand before the qputenv below.
    const auto restore =
        qScopeGuard([before = qgetenv("XDG_CONFIG_HOME")] { qputenv("XDG_CONFIG_HOME", before); });
    qputenv("XDG_CONFIG_HOME", home.path().toLocal8Bit());
    // Versions 9 and 15 show that the folders are compared as numbers: as text, "9.0" would come
    // after "15.0".
    ReplaceFile(home.filePath("Norvend/Orvanta9.0/Local.INI"), "9");
    ReplaceFile(home.filePath("Norvend/Orvanta15.0/Local.INI"), "15");
    ReplaceFile(home.filePath("Norvend/Orvanta15.0/Date/Valuta.cds"), "rates");
    ReplaceFile(home.filePath("Norvend/Orvanta15.0/2019 Oferte/a.cfu"), "old");

    const TCaiOrvanta folders = DeterminaCaiOV({});
    EXPECT_EQ(folders.sRootPath, home.filePath("Norvend/Orvanta17.0/"));
    EXPECT_EQ(folders.sDatePath_DBNames, "DB_Names 1.txt");
    EXPECT_EQ(ReadWholeFile(folders.sRootPath + "Local.INI"), "15");
    // The older folder kept this file in Date; it must arrive in the data folder of the new root.
    EXPECT_EQ(ReadWholeFile(folders.sDatePath + "Valuta.cds"), "rates");
    EXPECT_FALSE(QDir(folders.sRootPath + "2019 Oferte").exists());
    EXPECT_TRUE(QDir(folders.sRootPath + "Date 1/FastReport").exists());
    // The folder on disk is "Date 1". Asking for it in capitals must find that one and not make a
    // second beside it.
    EXPECT_EQ(DeterminaCaiOV("DATE 1", folders.sRootPath).sDatePath, folders.sDatePath);
    // The root is a file here, so no folder can be made below it.
    EXPECT_THROW(DeterminaCaiOV("Date X", folders.sRootPath + "Local.INI"), EFileError);
}

// Windows redirects what a packaged program writes under AppData into the package's LocalCache.
// That copy counts only once it holds an ini file: the same call gives an empty path before the
// file is there and the copy's path after. Asking for version 15 doesn't find the copy of 16.
TEST(EngineFolders, APackagedInstallationKeepsItsOwnCopy) {
    const QTemporaryDir home;
    const QString plain = home.filePath("AppData/Roaming/Norvend/Orvanta16.0/");
    const QString copy = home.filePath(
        "AppData/Local/Packages/x.orvanta.orvanta16_1/LocalCache/Roaming/Norvend/Orvanta16.0/");
    EXPECT_EQ(CaleInPachetMSIX(plain, 0), "");
    ReplaceFile(copy + "Orvanta.ini", "");
    EXPECT_EQ(CaleInPachetMSIX(plain, 0), copy);
    EXPECT_EQ(CaleInPachetMSIX(plain, 15), "");
    // Only the copy has an ini file, so it wins over the plain folder.
    EXPECT_EQ(CaleCuIniMaiNou(plain, copy), copy);
}

// Narrows the offered series step by step: by the user's permitted series, by zone, and by hiding
// one.
TEST(LookupLists, OfferOnlyWhatThisUserMayOfferHere) {
    TTestEngine engine;
    TStringLists& lists = engine.StrLists();
    EXPECT_THAT(lists.ListaValute.Lines(), ElementsAre("EUR", "RON", "USD"));
    // In the order of the names above: EUR is 1, RON 0.2 and USD 0.9.
    EXPECT_THAT(lists.ListaValoriValute, ElementsAre(1, 0.2, 0.9));
    // The leading space comes from an empty first entry, which lets a user choose no unit.
    EXPECT_EQ(lists.ListaUM.Lines().join(' '),
              " buc ex functii g kg km mc ml mp per script set tabel");
    EXPECT_EQ(lists.ListaTipProfile.Count(), 36);
    EXPECT_TRUE(lists.ListaTipProfile.Contains("Otel"));
    EXPECT_FALSE(lists.cdsCuloriSerii(SamplePvcSeries).IsEmpty());
    EXPECT_THAT(lists.ListaDenSeriiProfileOfertare.Lines(),
                ElementsAre(SamplePvcSeries, SampleAluminiumSeries));

    engine.VarOV().SL_UserName_SeriiPermise.Add(SampleAluminiumSeries);
    // The permitted series take effect only when the lists are rebuilt.
    lists.RefaceToateListeleSeriilor();
    EXPECT_THAT(lists.ListaDenSeriiProfileOfertare.Lines(), ElementsAre(SampleAluminiumSeries));

    // An empty list of permitted series means no restriction, so from here only the zone decides.
    // The changed series belongs to zone A and the offer is for B: it leaves the list for offers
    // but stays in ListaDenSeriiProfile, which still counts two.
    engine.VarOV().SL_UserName_SeriiPermise.Clear();
    engine.ChangeRows("SetariSeriiProfile.cds", "SerieProfile = 'Vultur 65'", {{"ZoneOf", "A"}});
    engine.SetariOV().SetZoneOfertare("B");
    lists.RefaceToateListeleSeriilor();
    EXPECT_THAT(lists.ListaDenSeriiProfileOfertare.Lines(), ElementsAre(SamplePvcSeries));
    EXPECT_EQ(lists.ListaDenSeriiProfile.Count(), 2);

    // Hiding a series takes it out of the full list as well, and here without a call of
    // RefaceToateListeleSeriilor.
    engine.ChangeRows("SeriiProfile.cds", "Cod = 'B70'", {{"AscunsLaTEST", "X"}});
    EXPECT_THAT(lists.ListaDenSeriiProfile.Lines(), ElementsAre(SampleAluminiumSeries));
}

// The currency names survive a failed read but their values don't: three names stand beside an
// empty ListaValoriValute. Code that takes a value by the index of its name has to allow for that.
TEST(LookupLists, StayWhileTheirTableCannotBeRead) {
    TTestEngine engine;
    TStringLists& lists = engine.StrLists();
    TClientDataSet missing;
    missing.SetFileName("missing.cds");
    lists.RefaceListaValute(missing);
    lists.RefaceListaTermopane(missing);
    EXPECT_EQ(lists.ListaValute.Count(), 3);
    EXPECT_THAT(lists.ListaValoriValute, testing::IsEmpty());
    EXPECT_FALSE(lists.ListaTermopane.IsEmpty());
}

// With no zone, the type of the sub-series comes back as it is, even an unknown one. Zone B has a
// default, Replacement, which replaces the given type. Zone D has none, so the given type stays if
// it is offered there; New building is limited to A, so the result is "Fara montaj".
TEST(LookupLists, ProposeTheInstallationOfTheZone) {
    TTestEngine engine;
    engine.ChangeRows("B70Montaj.cds", "TipMontaj = 'New building'",
                      {{"ImplicitPtZoneOf", "A"}, {"ZoneOf", "A"}});
    // Zones are single letters written together, so this is the default for B and also for C.
    engine.ChangeRows("B70Montaj.cds", "TipMontaj = 'Replacement'", {{"ImplicitPtZoneOf", "BC"}});
    const struct {
        QString Zones, OfSubSeries, Proposed;
    } cases[] = {{"", "Unknown", "Unknown"},
                 {"B", "Fara montaj", "Replacement"},
                 {"D", "Replacement", "Replacement"},
                 {"D", "New building", "Fara montaj"}};
    for (const auto& test : cases) {
        engine.SetariOV().SetZoneOfertare(test.Zones);
        engine.StrLists().RefaceToateListeleSeriilor();
        EXPECT_EQ(engine.StrLists().cdsMontajSerii_TipMontaj_ImplicitPtZonaOf(SamplePvcSeries,
                                                                              test.OfSubSeries),
                  test.Proposed);
    }
    EXPECT_FALSE(
        engine.StrLists().cdsMontajSerii_TipMontajExistent("No such series", "Replacement"));
}

TEST(ReportDefinitions, WriteDimensionsAndReadLists) {
    TDefinitiiRapoarte definitions;
    const struct {
        double Millimetres;
        int Decimals;
        QString Text;
    } cases[] = {{2.45, 0, "3"},     {-2.5, 0, "-3"},   {1234.5, 2, "1234.5"},
                 {1.005, 2, "1.01"}, {1200, 1, "1200"}, {-0.01, 1, "0"}};
    // The decimal sign may be a comma, depending on the locale, so it is made a point before
    // comparing.
    for (const auto& test : cases)
        EXPECT_EQ(definitions.DimToText(test.Millimetres, test.Decimals).replace(',', '.'),
                  test.Text);
    definitions.swDesenInSistemImperial = true;
    // 27 mm is 27 / 25.4 = 1.063 inches, and the nearest sixteenth is 1 1/16 = 1.0625.
    EXPECT_EQ(definitions.DimToText(27, 1), "1 1/16");

    // Values are separated by semicolons and counted from 0, so the 5 after the first semicolon
    // has index 1.
    EXPECT_EQ(definitions.GasesteValoare(";5", 1), 5);
    // -1 stands for no value: a negative index, an empty part at 0 and 3, a part that is no number
    // at 2, and one past the end at 4.
    for (int index : {-1, 0, 2, 3, 4})
        EXPECT_EQ(definitions.GasesteValoare(";5;x;", index), -1) << index;
}
