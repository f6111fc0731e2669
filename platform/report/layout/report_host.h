#pragma once

#include "platform/base/errors.h"

#include <QVariant>

#include <functional>

class TDataSet;
class TDialogPage;
class TScript;

/// A template that can't be printed; the message names the object or the line of the script.
class EReportError : public Exception {
public:
    using Exception::Exception;
};

/// What a report asks of the program that it runs in. Each hook may be left empty.
struct TReportHost {
    /// By the name that expressions use, in any letter case; it lives until the report is prepared.
    /// One that is missing (with a warning) or closed has no rows. The host sorts the rows, and has
    /// details follow their master.
    std::function<TDataSet*(const QString& name)> OnDataSet;
    /// A variable that the script hasn't set. Invalid leaves it to the template; one that this
    /// doesn't declare either is an error. The value is never searched for expressions.
    std::function<QVariant(const QString& name)> OnGetValue;
    /// Before the script is compiled: the place to declare variables.
    std::function<void(TScript& script)> OnScript;
    /// Shows a dialog page, with TReport::RunEvent for its controls' events; false cancels the
    /// report. Without it dialogs are skipped.
    std::function<bool(TDialogPage& dialog)> OnDialog;
    /// A picture's file; empty when missing. Without it the disk is read.
    std::function<QByteArray(const QString& name)> OnReadFile;
};
