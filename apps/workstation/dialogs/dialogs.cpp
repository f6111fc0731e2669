/*
 * Builds small modal dialogs in code and runs them with exec(). The dialogs live on the stack, and
 * their widgets are read after exec() returns but before the function ends, since they are
 * destroyed with the dialog. Questions that the user gives up return an empty result, while the
 * wait before connecting ends the same way however it is closed.
 */
#include "apps/workstation/dialogs/dialogs.h"

#include "desktop/controls/base/form_controls.h"
#include "tracking/client-core/reading/data_module.h"

#include <QButtonGroup>
#include <QComboBox>
#include <QDialog>
#include <QDir>
#include <QFileSystemModel>
#include <QGroupBox>
#include <QLabel>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QTimer>
#include <QTreeView>
#include <QVBoxLayout>

namespace {

QPushButton* AddButton(QHBoxLayout& bar, const char* text) {
    auto* button = new QPushButton(Tradus(text));
    button->setAutoDefault(false); // a code's Enter presses nothing
    bar.addWidget(button);
    return button;
}

/// Only what was found can be chosen.
void AddKindsOfDefect(QVBoxLayout& layout, QButtonGroup& kinds,
                      const TDataModuleTarkonClient& data) {
    // The first kind is always enabled and is the one checked at the start, so there is a choice
    // even when no frames or profiles were found.
    const std::tuple<const char*, TTipDefect, bool> choices[] = {
        {"Fereastră, Accesoriu, Termopan", TTipDefect::FerAccTerm, true},
        {"Toc sau Cercevea", TTipDefect::Rama, !data.GasitRame().isEmpty()},
        {"Profil", TTipDefect::Profil, !data.GasitProfileUnice().isEmpty()},
    };
    for (const auto& [text, kind, isFound] : choices) {
        auto* radio = new QRadioButton(Tradus(text));
        radio->setEnabled(isFound);
        radio->setChecked(kind == TTipDefect::FerAccTerm);
        // The kind itself serves as the button's id, and AskForDefect turns the checked id back
        // into a kind.
        kinds.addButton(radio, int(kind));
        layout.addWidget(radio);
    }
}

/// Around the memo, with texts that can be added to it.
QGroupBox* NewMessageBox(QPlainTextEdit* memo, const QStringList& proposals) {
    auto* message = new QGroupBox(Tradus("Mesaj"));
    auto* layout = new QVBoxLayout(message);
    auto* texts = new QComboBox;
    texts->setPlaceholderText(Tradus("Mesaje predefinite"));
    texts->addItems(proposals);
    // Adding items selects the first one; without a selection the placeholder shows.
    texts->setCurrentIndex(-1);
    // The signal activated comes only from the user's choice, so going back to -1 doesn't add
    // another text. The pointers are captured by value because this function has returned by then.
    QObject::connect(texts, &QComboBox::activated, memo, [=](int index) {
        memo->appendPlainText(texts->itemText(index));
        texts->setCurrentIndex(-1);
    });
    layout->addWidget(texts);
    layout->addWidget(memo, 1);
    return message;
}

} // namespace

void WaitBeforeConnecting(int seconds) {
    QDialog dialog;
    dialog.setWindowTitle(Tradus("Așteptare"));
    auto* left = new QLabel;
    left->setAlignment(Qt::AlignCenter);
    QFont font = left->font();
    font.setPixelSize(27);
    left->setFont(font);
    auto* connectNow = new QPushButton(Tradus("Conectare imediată"));
    auto* layout = new QVBoxLayout(&dialog);
    layout->setContentsMargins(40, 30, 40, 30);
    layout->setSpacing(25);
    layout->addWidget(left);
    layout->addWidget(connectNow);
    // The lambdas refer to local variables, including the parameter that is counted down. This
    // holds because exec() doesn't return before the dialog is closed.
    const auto show = [&] { left->setText(QString::number(seconds) + ' ' + Tradus("secunde")); };
    show();
    QTimer second;
    // Starting from 3, it shows 3, 2 and 1, and closes at 0 after three seconds. A start of 0 or
    // less still waits for the first tick.
    QObject::connect(&second, &QTimer::timeout, &dialog, [&] {
        --seconds;
        show();
        if (seconds < 1)
            dialog.accept();
    });
    QObject::connect(connectNow, &QPushButton::clicked, &dialog, &QDialog::accept);
    second.start(1000);
    dialog.exec();
}

QString DefectTask(const TDataModuleTarkonClient& data) {
    // Case doesn't matter, and any other keyword counts as reporting a defect.
    const QString keyword = data.CodBare().toUpper();
    return Tradus(keyword == "NOTDEFECT"   ? "Fără defect"
                  : keyword == "CORRECTED" ? "Defect corectat"
                                           : "Defect");
}

std::optional<TDefectInfo> AskForDefect(QWidget* parent, const TDataModuleTarkonClient& data,
                                        bool withMessage) {
    QDialog dialog(parent);
    dialog.setWindowTitle(DefectTask(data));
    auto* layout = new QVBoxLayout(&dialog);
    auto* memo = new QPlainTextEdit;
    // The group only keeps the choice exclusive; the radio buttons belong to the dialog through
    // its layout.
    QButtonGroup kinds;
    AddKindsOfDefect(*layout, kinds, data);
    // Choosing a kind takes the focus away, so it is given back for typing the note.
    QObject::connect(&kinds, &QButtonGroup::idClicked, memo, [memo] { memo->setFocus(); });
    QWidget* message = NewMessageBox(memo, data.Post().TexteDefect.Lines());
    message->setVisible(withMessage);
    layout->addWidget(message, 1);
    auto* bar = new QHBoxLayout;
    bar->addStretch();
    layout->addLayout(bar);
    QObject::connect(AddButton(*bar, "OK"), &QPushButton::clicked, &dialog, &QDialog::accept);
    // A height of 0 is raised to what the layout needs at least, which makes the dialog as low as
    // possible without the message.
    dialog.resize(560, withMessage ? 460 : 0);
    memo->setFocus();
    if (dialog.exec() != QDialog::Accepted)
        return {};
    return TDefectInfo{TTipDefect(kinds.checkedId()), memo->toPlainText()};
}

QString ChooseFolder(QWidget* parent, const QString& current) {
    QDialog dialog(parent);
    dialog.setWindowTitle(Tradus("Selectare cale"));
    QFileSystemModel folders;
    // Files are left out, but hidden folders can be chosen.
    folders.setFilter(QDir::Dirs | QDir::NoDotAndDotDot | QDir::Hidden);
    folders.setRootPath("/");
    auto* tree = new QTreeView;
    tree->setModel(&folders);
    tree->setHeaderHidden(true);
    // Leaves only the name; the other columns of the model are details.
    for (int column = 1; column < folders.columnCount(); ++column)
        tree->hideColumn(column);
    const QString first = current.isEmpty() ? QDir::currentPath() : current;
    tree->setCurrentIndex(folders.index(first));
    // The folders above it are read and sorted meanwhile, which pushes it out of view.
    QObject::connect(&folders, &QFileSystemModel::directoryLoaded, tree, [=](const QString& read) {
        // Only folders on the way to the first one matter. For "/home/a", reading "/" or "/home"
        // scrolls again, but reading "/usr" doesn't. The short delay lets the tree take in the new
        // rows first.
        if (first.startsWith(read))
            QTimer::singleShot(50, tree, [=] {
                tree->scrollTo(tree->currentIndex(), QTreeView::PositionAtCenter);
            });
    });
    auto* layout = new QVBoxLayout(&dialog);
    auto* bar = new QHBoxLayout;
    layout->addWidget(tree, 1);
    layout->addLayout(bar);
    bar->addStretch();
    QObject::connect(AddButton(*bar, "OK"), &QPushButton::clicked, &dialog, &QDialog::accept);
    QObject::connect(AddButton(*bar, "Anulează"), &QPushButton::clicked, &dialog, &QDialog::reject);
    dialog.resize(560, 560);
    // OK without a selected folder counts as giving up.
    if (dialog.exec() != QDialog::Accepted || !tree->currentIndex().isValid())
        return {};
    const QString path = folders.filePath(tree->currentIndex());
    // The root already ends with a separator and would otherwise get two.
    return path.endsWith('/') ? path : path + '/';
}
