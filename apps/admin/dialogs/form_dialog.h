#pragma once

#include <QDialog>

#include <functional>

class QFormLayout;

/// A dialog of some fields below a line of explanation. It stays open while what was entered can't
/// be stored, so that nobody has to type it again.
class TFormDialog : public QDialog {
public:
    TFormDialog(QWidget* parent, const QString& title, const QString& explanation);

    QFormLayout& Form() { return *FForm; }
    /// Shows it; "OK" calls `store`, whose errors are told. False when the user gives up.
    bool Ask(const std::function<void()>& store);

private:
    QFormLayout* FForm;
};
