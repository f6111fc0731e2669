/*
 * Tests the export from the choice of columns to the files on disk. Each test gets a small table
 * and a temporary folder, which also holds the remembered choices, so tests don't see each other's
 * settings. Dialogs block the call that opens them, so timers set beforehand act as the user. The
 * dBase test needs the real converter and links it next to the test program for a while.
 */
#include "desktop/controls/export/export.h"
#include "desktop/controls/export/internal/column_dialog.h"
#include "desktop/controls/export/internal/dbf_export.h"
#include "desktop/controls/inputs/check_list_box.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <QApplication>
#include <QDialog>
#include <QFile>
#include <QLineEdit>
#include <QMessageBox>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTimer>

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class Export : public testing::Test {
protected:
    Export() {
        FolderSetariExport = FFolder.path();
        FTable.FieldDefs() = {{"DenumireProfil", TFieldKind::WideString, 20},
                              {"DenumireProdus", TFieldKind::WideString, 20},
                              {"Lungime", TFieldKind::Int32}};
        FTable.CreateDataSet();
        FTable.Append();
        FTable.Field(0).SetValue("a");
        FTable.Post();
    }
    // The folder is a global and would otherwise go on pointing to a directory that is about to be
    // removed.
    ~Export() override { FolderSetariExport.clear(); }

    /// Opens the dialog, lets `use` work in it, and accepts.
    std::optional<TColoaneExport> Choose(const TOptiuniExport& options,
                                         const std::function<void(TZDCheckListBox&)>& use) {
        // Has to be set before the call below, which returns only after the dialog is closed; the
        // timer fires inside the dialog's own event loop. For the same reason capturing `use` by
        // reference is fine.
        QTimer::singleShot(0, [&] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            use(*dialog->findChild<TZDCheckListBox*>());
            dialog->accept();
        });
        return AlegeColoaneExport(nullptr, FTable, options);
    }

    QTemporaryDir FFolder;
    TClientDataSet FTable;
};

} // namespace

TEST_F(Export, RemembersTheColumnsThatWereChosen) {
    const auto first = Choose({}, [](TZDCheckListBox& list) {
        EXPECT_TRUE(list.CheckedItemsText().isEmpty());
        list.SetChecked(2, true);
    });
    EXPECT_THAT(first->Fields, ElementsAre("Lungime"));
    // "Lungime" is ticked from the first choice, the other one as a default field, found in spite
    // of its small letters.
    const auto second = Choose({.DefaultFields = "denumireprofil"}, [](TZDCheckListBox&) {});
    EXPECT_THAT(second->Fields, ElementsAre("DenumireProfil", "Lungime"));
    // A new name means a section without stored marks, so "*" ticks all three columns.
    FTable.SetName("Other");
    const auto all = Choose({.DefaultFields = "*"}, [](TZDCheckListBox&) {});
    EXPECT_EQ(all->Fields.size(), 3);
}

TEST_F(Export, AWorkbookTakesItsNameOnlyWhenItIsWhole) {
    const QString name = FFolder.filePath("comenzi");
    ExportaDataSetInExcel(nullptr, FTable, name, {.Interactive = false});
    EXPECT_TRUE(QFile::exists(name + ".xlsx"));
    // An existing file stands where the path needs a folder, so the target can't be written and
    // the error must reach the caller.
    EXPECT_THROW(ExportaDataSetInExcel(nullptr, FTable, name + ".xlsx/x", {.Interactive = false}),
                 Exception);
}

TEST_F(Export, AFileThatIsThereIsReplacedOnlyAfterOneQuestion) {
    // Created empty on purpose: a size of 0 at the end proves that nothing was written over it.
    QFile before(FFolder.filePath("comenzi.xlsx"));
    ASSERT_TRUE(before.open(QIODevice::WriteOnly));
    int questions = 0;
    QTimer user;
    // Called at each tick for whatever dialog is open: it presses the default button of a
    // question, fills in the name in a file dialog, and accepts the others, such as the one with
    // the columns.
    const auto answer = [&] {
        auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        if (auto* question = qobject_cast<QMessageBox*>(dialog)) {
            ++questions;
            // The default button is the one that cancels, which is why the export is expected to
            // answer false.
            return question->defaultButton()->click();
        }
        if (auto* name = dialog ? dialog->findChild<QLineEdit*>("fileNameEdit") : nullptr)
            name->setText(FFolder.filePath("comenzi"));
        if (dialog)
            dialog->accept();
    };
    // Queued, so that the timer's own event is over before the answer runs, and the timer can tick
    // on if accepting one dialog opens another.
    user.callOnTimeout(&user, answer, Qt::QueuedConnection);
    user.start(10);
    EXPECT_FALSE(ExportaDataSetInExcel(nullptr, FTable, {}, {.ProposedFields = {"Lungime"}}));
    EXPECT_EQ(questions, 1);
    EXPECT_EQ(QFileInfo(before).size(), 0);
}

TEST_F(Export, DBaseNamesAreShortAndDiffer) {
    // The first three names agree in their first ten letters, so the second and third get the
    // numbers 1 and 2.
    EXPECT_THAT(NumeDBase({"DenumireProfil", "DenumireProdus", "Denumirepret", "Cod"}),
                ElementsAre("DENUMIREPR", "DENUMIREP1", "DENUMIREP2", "COD"));
}

TEST_F(Export, TheConverterMakesTheDBaseFileAndItsAbsenceIsTold) {
    const QString fileName = FFolder.filePath("comenzi.dbf");
    const QString converter = QCoreApplication::applicationDirPath() + "/cds2dbf";
    // A converter left behind by an interrupted run would spoil the check of its absence.
    QFile::remove(converter);
    EXPECT_THROW(ExportaDataSetInDbf(FTable, {"DenumireProfil"}, fileName), Exception);
    EXPECT_FALSE(QFile::exists(fileName));
    ASSERT_TRUE(QFile::link(CONVERTER, converter));
    // Both fields shorten to the same ten letters, so this also passes a numbered name to the
    // converter.
    ExportaDataSetInDbf(FTable, {"DenumireProfil", "DenumireProdus"}, fileName);
    QFile::remove(converter);
    EXPECT_TRUE(QFile::exists(fileName));
}
