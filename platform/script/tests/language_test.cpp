// Runs every file of scripts/. A script carries its output in comments: "// expect: " and a line.

#include "platform/base/files.h"
#include "platform/data/client_dataset.h"
#include "platform/script/library.h"
#include "platform/testing/print.h"

#include <QDirIterator>
#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {

QString TextOfFile(const QString& name) {
    return QString::fromUtf8(ReadWholeFile(QDir(SCRIPTS_FOLDER).filePath(name)));
}

std::vector<QString> ScriptFiles() {
    std::vector<QString> names;
    for (QDirIterator files(SCRIPTS_FOLDER, {"*.pas"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();)
        names.push_back(QDir(SCRIPTS_FOLDER).relativeFilePath(files.next()));
    std::ranges::sort(names);
    return names;
}

class Language : public testing::TestWithParam<QString> {};

TEST_P(Language, PrintsWhatItExpects) {
    const QString text = TextOfFile(GetParam());
    QString expected;
    for (const auto& match : QRegularExpression("// expect: ?(.*)").globalMatch(text))
        expected += match.captured(1) + '\n';
    ASSERT_FALSE(expected.isEmpty());

    QString printed;
    auto library = std::make_shared<TScriptLibrary>();
    library->Add("procedure Print(S: String)",
                 [&](const QString& line) { printed += line + '\n'; });
    library->AddClass<TClientDataSet, TDataSet>("TTable", "TDataSet")
        .Method("constructor Create", [] { return std::make_unique<TClientDataSet>(); })
        .Method("procedure CreateDataSet", &TClientDataSet::CreateDataSet);
    TScriptRuntime runtime;
    TScript script(library, runtime);
    script.OnUnit = [](const QString& name) { return TextOfFile("units/" + name + ".unit"); };
    try {
        script.Compile(text);
        script.Run();
    } catch (const EScriptError& error) {
        ADD_FAILURE() << error.Place.Position().toStdString() << ": " << error.what();
    }
    EXPECT_EQ(printed.toStdString(), expected.toStdString());
}

INSTANTIATE_TEST_SUITE_P(Scripts, Language, testing::ValuesIn(ScriptFiles()), [](const auto& test) {
    return QString(test.param).chopped(4).replace('/', '_').toStdString();
});

} // namespace
