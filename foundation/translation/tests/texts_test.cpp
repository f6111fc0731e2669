/*
 * Checks the translation files against the program's sources: messages and labels need an English
 * line, ErrorText calls a Romanian one, and a translation needs as many %s as its text. The last
 * test feeds the reader bad lines and expects an exception that gives the line's number.
 */
#include "foundation/translation/internal/translation_file.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <QSet>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

std::vector<TTranslatedText> English() {
    return ReadTranslationFile(QStringLiteral(TRANSLATION_TEXTS "/English.txt"));
}

std::vector<TTranslatedText> Romanian() {
    return ReadTranslationFile(QStringLiteral(TRANSLATION_TEXTS "/Romana.txt"));
}

TEST(Texts, EveryMessageAndLabelIsTranslatedIntoEnglish) {
    QSet<QString> translated;
    for (const TTranslatedText& text : English())
        translated.insert(text.Name);
    for (const TSourceText& text : SourceTexts())
        EXPECT_TRUE(translated.contains(text.Name))
            << "texts/English.txt has no line for " << qPrintable(text.Name);
}

TEST(Texts, EveryErrorTextIsTranslatedIntoRomanian) {
    QSet<QString> translated;
    for (const TTranslatedText& text : Romanian())
        translated.insert(text.Text);
    // Captures the string literal that opens a call, with its escapes. The last alternative also
    // accepts a closing quote, white space and a new opening quote, so that a text split over
    // several lines is caught whole.
    const QRegularExpression call(R"re(\bErrorText\(\s*"((?:[^"\\]|\\.|"\s+")*)")re");
    const QRegularExpression lineBreak(R"("\s+")");
    int count = 0;
    for (const char* folder : {"apps", "desktop", "engine", "foundation", "platform", "tracking"}) {
        QDirIterator files(SOURCES "/" + QString(folder), {"*.cpp", "*.h"}, QDir::Files,
                           QDirIterator::Subdirectories);
        while (files.hasNext()) {
            for (const auto& match : call.globalMatch(QString(ReadWholeFile(files.next())))) {
                // Joins split literals and turns an escaped quote into a plain one, since the file
                // holds the text and not its spelling in C++.
                const QString text = match.captured(1).remove(lineBreak).replace("\\\"", "\"");
                EXPECT_TRUE(translated.contains(text))
                    << "texts/Romana.txt has no line for " << qPrintable(text);
                ++count;
            }
        }
    }
    // With no call found, through a wrong path or pattern, the loops would check nothing and still
    // pass.
    EXPECT_GT(count, 0);
}

TEST(Texts, TranslationsHaveTheSamePlacesForValues) {
    for (const auto& language : {English(), Romanian()}) {
        for (const TTranslatedText& text : language)
            EXPECT_EQ(text.Translation.count("%s"), text.Text.count("%s")) << qPrintable(text.Text);
    }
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
            // Reached when nothing was thrown, which is a failure as well.
            ADD_FAILURE() << lines;
        } catch (const EFormatError& error) {
            EXPECT_TRUE(error.Message().contains(reason)) << error.what();
        }
    }
}

} // namespace
