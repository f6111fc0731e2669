#pragma once

#include "apps/monitor/main_window/main_window.h"
#include "desktop/controls/grid/grid.h"
#include "desktop/controls/testing/dialogs.h"
#include "platform/testing/print.h"
#include "tracking/client-core/reading/testing/sample_plant.h"

#include <QDialog>
#include <QTemporaryDir>

#include <gmock/gmock.h>

/// The monitor on a sample plant, in Romanian, used as people use it. Its orders show the progress
/// at workstations 5 and 11.
class TRunningMonitor : public testing::Test {
protected:
    explicit TRunningMonitor(TDialect dialect = TDialect::PostgreSql);
    ~TRunningMonitor() override; ///< fails the test after a message that it hasn't taken

    /// Closes the monitor that runs, and starts another one.
    void Start(const QString& user = "administrator");
    void ExpectLogin(const QString& user, const QString& password);

    /// Raises Exception when there is none.
    template <class T>
    T& Control(const QString& name) const {
        if (T* control = Window->findChild<T*>(name))
            return *control;
        throw Exception("The monitor has no " + name);
    }
    TDataSet& RowsOf(const QString& grid) const { return *Control<TDBGrid>(grid).DataSet(); }
    QString TitleOf(const QString& grid, const QString& field) const; ///< empty when it is hidden
    QString HintOf(const QString& grid) const;

    void Open(const QString& tabTitle);
    void Click(const QString& buttonName);
    void Press(const QString& buttonText); ///< the one that is seen
    void Choose(const QString& comboBox, int index);
    void Command(const QString& grid, const QString& text);
    /// Answers the dialogs of the next export, and notes what they propose.
    void ExpectExport(const QString& fileName);

    int Number(const QString& sql, const QVariantList& values = {});
    /// The windows of the year that the element found last belongs to.
    QString WindowsTable() const;

    TSamplePlant Plant;
    TDbConnection& Db = Plant.OVConn.ucDL();
    const TOVTarkonTableNames& Names = Plant.OVConn.TblNames();
    TDialogs Dialogs;
    const QTemporaryDir Exports;
    QString ProposedFile;
    QStringList ProposedColumns;
    std::unique_ptr<TFormVistel> Window;
};
