#include "foundation/translation/internal/translation_file.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QSet>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

std::vector<TTranslatedText> English() {
    return ReadTranslationFile(QStringLiteral(TRANSLATION_TEXTS "/English.txt"));
}

TEST(Texts, EveryMessageAndLabelIsTranslatedIntoEnglish) {
    QSet<QString> translated;
    for (const TTranslatedText& text : English())
        translated.insert(text.Name);
    for (const TSourceText& text : SourceTexts())
        EXPECT_TRUE(translated.contains(text.Name))
            << "texts/English.txt has no line for " << qPrintable(text.Name);
}

TEST(Texts, TranslationsHaveTheSamePlacesForValues) {
    for (const TTranslatedText& text : English())
        EXPECT_EQ(text.Translation.count("%s"), text.Text.count("%s")) << qPrintable(text.Text);
}

TEST(Texts, AMisspeltOrRepeatedLineIsRefusedWithItsNumber) {
    const struct {
        const char* Lines;
        const char* Reason;
    } cases[] = {
        {"rsStopp = Stop", ":1: there is no message rsStopp"},
        {"# first\nrsStop Stop", ":2: there is no"},
        {"rsStop = Stop\nrsStop = Halt", ":2: rsStop is translated twice"},
    };
    QTemporaryDir folder;
    for (const auto& [lines, reason] : cases) {
        ReplaceFile(folder.filePath("Test.txt"), lines);
        try {
            ReadTranslationFile(folder.filePath("Test.txt"));
            ADD_FAILURE() << lines;
        } catch (const EFormatError& error) {
            EXPECT_TRUE(error.Message().contains(reason)) << error.what();
        }
    }
}

} // namespace
