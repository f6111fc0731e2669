/*
 * Runs the translation engine against the built tables and against folders made for single tests.
 * It takes engines through changes of language, forms, missing translations, older files and
 * design data, and then checks the process-wide translator and the choice of languages. Where a
 * folder cache is used, folder, cache and engine are declared in this order, so that the engine
 * goes first and the folder last.
 */
#include "foundation/cache/folder_cache.h"
#include "foundation/translation/internal/translation_table.h"
#include "foundation/translation/languages.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/process_translator.h"
#include "foundation/translation/translation_engine.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QAction>
#include <QTemporaryDir>

#include <gtest/gtest.h>
#include <thread>

namespace {

const QString BuiltTables = TRANSLATION_TABLES;

// CodGrupa takes the category of a text. Other tests borrow these columns just to have a table
// with a number and some texts.
TFieldDefs DesignDataDefs() {
    return {{"CodGrupa", TFieldKind::Int32},
            {"Text", TFieldKind::WideString, 100},
            {"TextTran", TFieldKind::WideString, 100}};
}

// Fills a new table with rows and stores it in the cache under the path. Values go to fields by
// position, so a row must follow the order of defs and must not be longer.
void SaveTable(TFolderCache& cache, const QString& path, const TFieldDefs& defs,
               const std::vector<QVariantList>& rows) {
    TZDClientDataSet table;
    table.FieldDefs() = defs;
    table.CreateDataSet();
    for (const QVariantList& row : rows) {
        table.Append();
        for (int i = 0; i < row.size(); ++i)
            table.Field(i).SetValue(row[i]);
        table.Post();
    }
    cache.SaveTable(table, path);
}

TEST(TranslationEngine, ErrorsSpeakTheLanguageOfTheirThread) {
    // Provokes an error and returns its message; an empty string means that nothing was thrown.
    // The bad value is "%s" because it is quoted in a text that has places of its own, and it must
    // come out unchanged.
    const auto badValue = [] {
        TClientDataSet table;
        table.FieldDefs() = DesignDataDefs();
        table.CreateDataSet();
        table.Append();
        try {
            table.Field(0).SetValue("%s");
        } catch (const Exception& error) {
            return error.Message();
        }
        return QString();
    };
    const QString english = "Field 'CodGrupa': '%s' is not a valid number";
    const QString romanian = "Câmpul 'CodGrupa': '%s' nu este un număr valid";
    {
        TOVTrsEngineV2 engine(BuiltTables, "Romana");
        EXPECT_EQ(badValue(), romanian);
        // The second thread has an English engine while the first one stays Romanian: the language
        // of errors belongs to a thread, and the end of the session must not disturb the outer
        // engine. The join comes before the next check, which fixes the order.
        std::thread([&] {
            const TOVTrsEngineV2 session(BuiltTables, "English");
            EXPECT_EQ(badValue(), english);
        }).join();
        EXPECT_EQ(badValue(), romanian);
        engine.SetLangASCIIName("English");
        EXPECT_EQ(badValue(), english);
        // Back to Romanian, so that the English answer after the block can only come from the
        // engine's end.
        engine.SetLangASCIIName("Romana");
    }
    EXPECT_EQ(badValue(), english);
}

TEST(TranslationEngine, SpeaksTheLanguageOfItsTableAndGoesBackToRomanian) {
    TOVTrsEngineV2 engine(BuiltTables);
    EXPECT_EQ(engine.LangASCIIName(), "English");
    // A reference, not a copy: the later checks of it prove that a change of language refills the
    // same string.
    const QString& message = engine.TS().rsCodBareNegasit;
    EXPECT_EQ(message, "Barcode not found!");
    EXPECT_EQ(engine.TranslateAnyText("Cod bare negăsit!"), "Barcode not found!");
    EXPECT_EQ(engine.TS().FTrsFN.TranslateFieldName("cod_mag"), "Stock code");

    engine.SetLangUnicodeName("Română");
    EXPECT_EQ(engine.LangASCIIName(), "Romana");
    EXPECT_EQ(message, "Cod bare negăsit!");
    EXPECT_EQ(engine.TS().FTrsFN.TranslateFieldName("cod_mag"), "Cod Magazie");

    engine.SetLangASCIIName("English");
    EXPECT_EQ(message, "Barcode not found!");
}

TEST(TranslationEngine, TextsStayRomanianWithoutASoundTable) {
    QTemporaryDir folder;
    ReplaceFile(folder.filePath("Damaged.cds"), "not a table");
    // Klingon has no file, and Damaged has one that is no table. Both must leave the Romanian
    // texts, without an exception reaching the caller.
    for (const char* language : {"Klingon", "Damaged"}) {
        const TOVTrsEngineV2 engine(folder.path(), language);
        EXPECT_EQ(engine.TS().rsStop, "Stop");
        EXPECT_EQ(engine.TS().rsParola, "Parolă") << language;
    }
}

TEST(TranslationEngine, ALanguageNameThatIsAPathIsNotFollowed) {
    QTemporaryDir folder;
    // A sound table lies just where "../Other" leads from the folder Translation, so a path that
    // was followed would show as "Password" instead of "Parolă".
    QFile::copy(BuiltTables + "/English.cds", folder.filePath("Other.cds"));
    const TOVTrsEngineV2 engine(folder.filePath("Translation"), "../Other");
    EXPECT_EQ(engine.LangASCIIName(), "English");
    EXPECT_EQ(engine.TS().rsParola, "Parolă");
}

TEST(TranslationEngine, CodesAndWordsThatAreReadBackDifferFromEachOtherInEnglish) {
    const TOVTrsEngineV2 engine(BuiltTables);
    const TOVTrsStringsV2& texts = engine.TS();
    const QStringList codes{texts.rsOBD,   texts.rsOBS,  texts.rsOD,    texts.rsOS,
                            texts.rsBJOS,  texts.rsBSUS, texts.rsCBD,   texts.rsCBS,
                            texts.rsCRD,   texts.rsCRS,  texts.rsCD,    texts.rsCS,
                            texts.rsCF,    texts.rsFIX,  texts.rsGLTN,  texts.rsPVT,
                            texts.rsGLTNJ, texts.rsPRLL, texts.rsPVTVS, texts.rsPVTVD};
    // Two codes with the same English text would make the set smaller than the list.
    EXPECT_EQ(QSet<QString>(codes.begin(), codes.end()).size(), codes.size());
    // The types go to their labels and back. TraduceTipProfilInRO answers with the first match, so
    // a label shared by two types would bring back the wrong word for the later one.
    for (const char* type : {"Bagheta", "BandouFaraBg", "Cercevea", "CerceveaExt", "CerceveaFaraBg",
                             "Imbinare", "Otel", "Prag", "Spros", "SprosT", "SprosT_C", "Toc"})
        EXPECT_EQ(texts.TraduceTipProfilInRO(texts.TraduceTipProfilDinRO(type)), type);
}

TEST(TranslationEngine, FormsCanChangeTheirLanguageAgainAndAgain) {
    TOVTrsEngineV2 engine(BuiltTables);
    // A plain object serves as the form, and actions as its controls, since they have a text, a
    // tool tip and a status tip as properties. The entry is a child of the button, so it is
    // reached only when TranslateForm goes down more than one level.
    QObject form;
    auto* button = new QAction("Parolă", &form);
    auto* entry = new QAction("Parolă", button);
    // The mere presence of this property makes the text count as input; its value does not matter.
    entry->setProperty("readOnly", false);
    entry->setStatusTip("Stânga");

    engine.TranslateForm(form);
    EXPECT_EQ(button->text(), "Password");
    // The button has no tool tip of its own and shows its text there, so the translated text
    // appears in both.
    EXPECT_EQ(button->toolTip(), "Password");
    EXPECT_EQ(entry->text(), "Parolă") << "what a user types is not translated";
    EXPECT_EQ(entry->statusTip(), "Left");

    // A text set after a translation no longer equals the remembered one, so it has to be taken as
    // a new Romanian text.
    button->setText("Scanează");
    engine.TranslateForm(form);
    EXPECT_EQ(button->text(), "Scan");

    engine.SetLangASCIIName("Romana");
    engine.TranslateForm(form);
    // The way back starts from the Romanian text kept beside the property, not from "Scan".
    EXPECT_EQ(button->text(), "Scanează");
    EXPECT_EQ(entry->statusTip(), "Stânga");

    engine.SetLangASCIIName("English");
    engine.TranslateForm(form);
    EXPECT_EQ(button->text(), "Scan");
}

TEST(TranslationEngine, KeepsTextsThatMissATranslationForTheTranslators) {
    QTemporaryDir folder;
    TFolderCache cache(folder.path());
    TOVTrsEngineV2 engine(BuiltTables);
    // Before a cache is set there is nowhere to collect texts, and the text just comes back.
    EXPECT_EQ(engine.TranslateText("Ofertă de preț", {"Oferta.fr3", true}), "Ofertă de preț");
    EXPECT_FALSE(engine.cdsAddTrs_Active()) << "there is no design data yet";

    engine.SetDateCache(&cache);
    ASSERT_TRUE(engine.cdsAddTrs_Active());
    engine.TranslateText("Parolă", {"Oferta.fr3", true});
    EXPECT_EQ(engine.cdsAddTrs_ChangeCount(), 0) << "the program's own table has it";
    engine.TranslateText("Ofertă de preț", {"Oferta.fr3", true});
    // Repeated on purpose: the count of 2 below is one entry for this text and one for the
    // report's name.
    engine.TranslateText("Ofertă de preț", {"Oferta.fr3", true});
    EXPECT_EQ(engine.TranslateReportName("Deviz", true), "Deviz");
    EXPECT_EQ(engine.cdsAddTrs_ChangeCount(), 2);
    engine.SaveAddTrs();
    EXPECT_EQ(engine.cdsAddTrs_ChangeCount(), 0);

    // Plays the translator's part: finds the saved row by its name, which is ReportsNames_
    // followed by the report's name, and fills in the translation.
    TZDClientDataSet table;
    cache.OpenTable(table, "Translation\\English.cds");
    ASSERT_TRUE(table.Locate("Nume", "ReportsNames_Deviz"));
    EXPECT_EQ(table.FieldByName("Origine").AsString(), "Reports list");
    table.Edit();
    table.FieldByName("TextTran").SetValue("Quotation");
    table.Post();
    cache.SaveTable(table);
    // The cache is set again after the table was changed, and from then on the new translation is
    // expected.
    engine.SetDateCache(&cache);
    EXPECT_EQ(engine.TranslateReportName("Deviz"), "Quotation");
}

TEST(TranslationEngine, TakesOverTheTranslationsOfEarlierVersions) {
    QTemporaryDir folder;
    TFolderCache cache(folder.path());
    // The older layout has a folder for the language, and the Romanian text in TextRO. "Parolă" is
    // also in the built table, whose "Password" must win over "Old password".
    SaveTable(cache, "English\\Rapoarte.cds",
              {{"ID", TFieldKind::Int32},
               {"TextRO", TFieldKind::WideString, 50},
               {"TextTran", TFieldKind::WideString, 50}},
              {{1, "Deviz", "Quotation"}, {2, "Parolă", "Old password"}});
    TOVTrsEngineV2 engine(BuiltTables);
    engine.SetDateCache(&cache);
    ASSERT_TRUE(engine.OLD_ExistaFolderVechi("English"));
    ASSERT_TRUE(engine.cdsOldTrs_Active());
    // Taking over, saving and deleting run in this order, so that the old folder goes only once
    // its texts are stored.
    engine.UpgradeTraducereVeche();
    engine.SaveAddTrs();
    engine.DeleteOldTrsFolder();

    EXPECT_FALSE(engine.OLD_ExistaFolderVechi("English"));
    engine.SetDateCache(&cache);
    EXPECT_EQ(engine.TranslateAnyText("Deviz"), "Quotation");
    EXPECT_EQ(engine.TranslateAnyText("Parolă"), "Password");
}

TEST(TranslationEngine, TranslatesDesignDataByCategory) {
    QTemporaryDir folder;
    TFolderCache cache(folder.path());
    SaveTable(cache, "Translation\\Date\\English.cds", DesignDataDefs(),
              {{ttCuloriProfile, "Alb", "White"},
               {ttCuloriProfile, "Nuc", "Walnut"},
               {ttTermopan, "Clar", "Clear"},
               {ttMesajeScript, "Nu'i bun", "It's bad"}});
    TOVTrsEngineV2 engine(BuiltTables);
    engine.SetDateCache(&cache);
    const TTraducereDate& names = engine.TradDate();
    EXPECT_EQ(names.TraduceBazaDeDate(ttCuloriProfile, "Alb"), "White");
    // "Alb" is listed under ttCuloriProfile, and a lookup stays within its category.
    EXPECT_EQ(names.TraduceBazaDeDate(ttTermopan, "Alb"), "Alb");
    // Without flags the whole string is the key, so nothing matches. With Line and CommaItem the
    // pieces are looked up one by one: Gri has no translation and stays, and the separators are
    // kept as they were, with or without a blank.
    EXPECT_EQ(names.TraduceBazaDeDate(ttCuloriProfile, "Alb\r\nNuc, Gri,Alb"),
              "Alb\r\nNuc, Gri,Alb");
    EXPECT_EQ(names.TraduceBazaDeDate(ttCuloriProfile, "Alb\r\nNuc, Gri,Alb",
                                      TTextPiece::Line | TTextPiece::CommaItem),
              "White\r\nWalnut, Gri,White");
    EXPECT_EQ(names.TraduceGenerala("Clar"), "Clear");

    // Script strings double the apostrophe: Nu''i bun stands for the key "Nu'i bun", and the
    // translation is written back as It''s bad. By default the lines after begin are left alone;
    // passing false includes them. The line that assigns to Text stays as it is, since its name
    // does not start with TrsText_.
    TStringList script{"TrsText_1 = 'Nu''i bun';", "Text := 'Nu''i bun';", "begin",
                       "trstext_2 := 'Nu''i bun'"};
    names.TraduceTrsTextScript(script);
    EXPECT_EQ(script, (TStringList{"TrsText_1 = 'It''s bad';", "Text := 'Nu''i bun';", "begin",
                                   "trstext_2 := 'Nu''i bun'"}));
    names.TraduceTrsTextScript(script, false);
    EXPECT_EQ(script[3], "trstext_2 := 'It''s bad'");

    // The reference stays usable when the cache is taken away; the names then answer with what
    // they were given.
    engine.SetDateCache(nullptr);
    EXPECT_EQ(names.TraduceBazaDeDate(ttCuloriProfile, "Alb"), "Alb");
}

TEST(TranslationEngine, ColumnsOfATableAreLabelled) {
    TOVTrsEngineV2 engine(BuiltTables);
    // Added before the language is set, since a label that comes from the data has to last through
    // that call.
    engine.TS().FTrsFN.AddFieldName("Text", "Remark");
    TClientDataSet table;
    table.FieldDefs() = DesignDataDefs();
    // Upper case here and mixed case below: neither finding the field nor finding its label may
    // depend on letter case.
    table.FieldDefs().Add("CODINTERN", TFieldKind::Int32);
    table.CreateDataSet();
    engine.SetLangASCIIName("English");
    engine.TS().FTrsFN.TranslateDataSetFields(table);
    EXPECT_EQ(table.FieldByName("CodIntern").DisplayLabel(), "Internal code");
    EXPECT_EQ(table.FieldByName("Text").DisplayLabel(), "Remark");
    EXPECT_EQ(table.FieldByName("TextTran").DisplayLabel(), "TextTran");
}

TEST(TranslationEngine, ControlsTranslateWithTheProgramsEngineWhileItLives) {
    EXPECT_EQ(NumeCampTradus("Cod_Mag"), "Cod_Mag");
    {
        // The block limits the engine's life. The check after it expects the input back although
        // nobody has set the translator to null, so the engine must have withdrawn itself.
        const TOVTrsEngineV2 engine(BuiltTables);
        SetProcessTranslator(&engine);
        EXPECT_EQ(NumeCampTradus("Cod_Mag"), "Stock code");
        EXPECT_EQ(NumeCampNetradus("Stock code"), "Cod_Mag");
        EXPECT_EQ(TranslateItem(ttOrvanta, "Parolă"), "Password");
        EXPECT_EQ(TranslateItem(ttNu, "Parolă"), "Parolă");
    }
    EXPECT_EQ(TranslateItem(ttOrvanta, "Parolă"), "Parolă");
}

TEST(TranslationEngine, OnlyTextsThatSaySomethingAreWorthTranslating) {
    for (const char* text : {"Preț", " Total ofertă ", "mm2 total"})
        EXPECT_TRUE(TextDeTradus(text)) << text;
    // Single letters, numbers, units and formula parts say nothing to translate, whereas "mm2
    // total" above passes because a word stands beside the unit.
    for (const char* text :
         {"", " A ", "12.5", "W/m2K", "Uw =", "[] x []", "lblPret", "Orvanta 17"})
        EXPECT_FALSE(TextDeTradus(text)) << text;
}

TEST(Languages, AreListedByTheirNativeNamesWhenEnglishIsThere) {
    EXPECT_EQ(IncarcaListaLimbi(BuiltTables), (TStringList{"English", "Română"}));
    EXPECT_EQ(LimbaDisponibila(BuiltTables, "Romana"), "Romana");
    EXPECT_EQ(LimbaDisponibila(BuiltTables, "Espanol"), "English");
    QTemporaryDir folder;
    QFile::copy(BuiltTables + "/Romana.cds", folder.filePath("Romana.cds"));
    // A Romanian table alone gives an empty list, because the list depends on English.cds being
    // there.
    EXPECT_TRUE(IncarcaListaLimbi(folder.path()).IsEmpty());
    for (const char* language : {"Balgarski", "English"}) // the first one isn't for everybody
        QFile::copy(BuiltTables + "/English.cds", folder.filePath(QString(language) + ".cds"));
    // Balgarski sorts before English and would be the choice of LimbaDisponibila; a missing
    // Espanol must lead to English all the same.
    EXPECT_EQ(CreeazaMotorTraducere(folder.path(), "Espanol")->LangASCIIName(), "English");
    EXPECT_EQ(CreeazaMotorTraducere(folder.path(), "Romana")->LangASCIIName(), "Romana");
    EXPECT_EQ(NumeLimbaASCII(NumeLimbaNativ("Cestina")), "Cestina");
    EXPECT_EQ(NumeLimbaNativ("Deutsch"), "Deutsch");
}

TEST(Languages, AServerTakesAnAmericanDayForNoPlants) {
    // Holds the current default locale, which is put back at the end because setDefault acts on
    // the whole process and would reach other tests.
    const QLocale before;
    // The C locale and American English give way to Romanian, hence 08.01.2027 for both. British
    // and German dates begin with the day, so these regions keep their own forms.
    for (const auto& [region, day] : {std::pair("C", "08.01.2027"),
                                      {"en_US", "08.01.2027"},
                                      {"en_GB", "08/01/2027"},
                                      {"de_DE", "08.01.27"}}) {
        QLocale::setDefault(QLocale(region));
        SetRegionOfServer();
        EXPECT_EQ(QLocale().toString(QDate(2027, 1, 8), QLocale::ShortFormat), day) << region;
    }
    QLocale::setDefault(before);
}

} // namespace
