/*
 * Lays editable boxes and profile buttons over a drawing and turns what the user does in them into
 * edits of the window. Show walks through the list of edits and gives each the next widget of one
 * of two pools, where widget number i stands for edit number i. Signals carry just that number, so
 * a widget that is used again acts on the edit it was last given. Typed values, arrow steps and
 * clicks all end in Run, which asks for the current window before it calls the handler.
 */
#include "desktop/controls/drawing-edits/edit_boxes.h"

#include "desktop/controls/base/errors.h"
#include "engine/editing/drawing_edits.h"

#include <QPushButton>

namespace {

constexpr int boxHeight = 18;

// A font size of zero or less becomes -1, with which QFont takes its default size.
QFont BoldFont(const TVCLFontEml& font) {
    return QFont(font.GetName(), font.GetSize() > 0 ? font.GetSize() : -1, QFont::Bold);
}

void PlaceValue(TEditButtonRight& box, const TEditCota& edit) {
    const bool isMargin = edit.Kind == TEditKind::SprosMarg1 || edit.Kind == TEditKind::SprosMarg2;
    box.SetButtonVisible(isMargin);
    // The number of decimals and the unit are set before the value, because the value is formatted
    // with them when it is written.
    box.Edit().Edit().SetMaxNumberOfDigits(edit.MaxNumberOfDigits);
    box.Edit().SetSistemImperial(edit.SistemImperial);
    if (edit.Kind == TEditKind::CotaBandouSel && edit.CotaBandouSel == tcbsUnghi)
        box.SetDegreeValue(edit.Value);
    else
        box.SetValueMM(edit.Value);
    // The height must be final before the box is placed, since SetCenter depends on the size. A
    // font taller than the usual box makes it grow.
    box.resize(box.width(), std::max(boxHeight, box.fontMetrics().height() + 2));
    // For a CotaManer the place is the top left corner of the box; for the other kinds it is the
    // middle.
    if (edit.Kind == TEditKind::CotaManer)
        box.move(edit.Place);
    else
        box.SetCenter(edit.Place);
}

void PlaceProfile(QPushButton& button, const TEditCota& edit) {
    // QPushButton takes a single "&" as the mark of a shortcut key, so it is doubled to be shown.
    // The size is measured on the plain text, where "A&B" counts three characters.
    button.setText(QString(edit.Text).replace("&", "&&"));
    button.resize(button.fontMetrics().size(0, edit.Text) + QSize(3, 3));
    button.move(edit.Place - QPoint(button.width() / 2, button.height() / 2));
}

} // namespace

TEditBoxes::TEditBoxes(QWidget& surface, std::function<TFereastraUsa*()> window,
                       const QString& name)
    : QObject(&surface), FSurface(surface), FWindow(std::move(window)) {
    setObjectName(name);
}

void TEditBoxes::Show(const TListaEditCote& edits) {
    // Only the lists of edits are emptied. The widgets stay, and the count of edits starts again
    // from 0, so the first widgets are handed out first.
    FValues.Edits.clear();
    FProfiles.Edits.clear();
    for (const TEditCota& edit : edits.Items()) {
        if (edit.Kind == TEditKind::Profil) {
            QPushButton& button = NextProfileButton(edit);
            PlaceProfile(button, edit);
            button.show();
        } else {
            TEditButtonRight& box = GetNextItem(edit);
            box.setFont(BoldFont(edits.Font()));
            PlaceValue(box, edit);
            box.show();
        }
    }
    ReseteazaEdit();
}

void TEditBoxes::ReseteazaEdit() {
    // Widgets from Edits.size() on stand for nothing in this drawing: with 5 widgets and 3 edits
    // these are numbers 3 and 4.
    for (size_t i = FValues.Edits.size(); i < FValues.Widgets.size(); ++i)
        FValues.Widgets[i]->setVisible(FValues.Widgets[i]->hasFocus());
    for (size_t i = FProfiles.Edits.size(); i < FProfiles.Widgets.size(); ++i)
        FProfiles.Widgets[i]->hide();
}

// Adds the edit and answers the widget with the same index, made here if the pool is too short.
// The pool grows by one at most, as the index can't pass the number of widgets.
TEditButtonRight& TEditBoxes::GetNextItem(const TEditCota& edit) {
    const size_t index = FValues.Edits.size();
    FValues.Edits.push_back(edit);
    if (index == FValues.Widgets.size()) {
        auto* box = FValues.Widgets.emplace_back(new TEditButtonRight(&FSurface));
        box->setObjectName(objectName() + "Item" + QString::number(index));
        box->AutoSizeWidth = true;
        // The connections are made once per widget and capture the index, not the edit, which is
        // replaced at every Show.
        connect(box, &TEditButtonRight::KeyDown, this,
                [this, index](int key) { KeyDown(index, key); });
        connect(box, &TEditButtonRight::ButtonClick, this,
                [this, index] { Run(FValues.Edits, index, EditMargButtonClick); });
    }
    return *FValues.Widgets[index];
}

QPushButton& TEditBoxes::NextProfileButton(const TEditCota& edit) {
    const size_t index = FProfiles.Edits.size();
    FProfiles.Edits.push_back(edit);
    if (index == FProfiles.Widgets.size()) {
        auto* button = FProfiles.Widgets.emplace_back(new QPushButton(&FSurface));
        button->setStyleSheet("background: #FFDDDD; color: black; border: none; padding: 0");
        connect(button, &QPushButton::clicked, this,
                [this, index] { Run(FProfiles.Edits, index, EditProfile_OnClick); });
    }
    return *FProfiles.Widgets[index];
}

void TEditBoxes::KeyDown(size_t index, int key) {
    // A box that kept the focus after its edit went away still sends keys; its index is then past
    // the end of the list.
    if (index >= FValues.Edits.size())
        return;
    TEditButtonRight& box = *FValues.Widgets[index];
    // The arrows step a handle only from a valid entry. An unfinished formula has no length to
    // step from.
    const bool stepsHandle = FValues.Edits[index].Kind == TEditKind::CotaManer &&
                             (key == Qt::Key_Up || key == Qt::Key_Down) &&
                             box.Edit().Edit().HasValidEntry();
    if (key != Qt::Key_Return && !stepsHandle)
        return;
    // An arrow applies the new length at once, without Enter: from 1200, Up gives 1201 and Down
    // 1199.
    const double value = stepsHandle ? box.Edit().ValueMM() + (key == Qt::Key_Up ? 1 : -1)
                                     : box.Edit().ValueMM_Double();
    Run(FValues.Edits, index, [value](TFereastraUsa& window, TEditCota edit) {
        ApplyEdit(window, std::move(edit), value);
    });
}

// The handler gets its own copy of the edit. Applying it may lead to a new drawing and so to Show,
// which empties the very list that `edits` refers to.
void TEditBoxes::Run(const std::vector<TEditCota>& edits, size_t index,
                     const std::function<void(TFereastraUsa&, TEditCota)>& handler) {
    Attempt(&FSurface, [&] {
        // The window is asked for at the time of the action, not when the box was made. Without a
        // window, or with an index that is no longer in use, nothing happens.
        if (TFereastraUsa* window = FWindow(); window && index < edits.size())
            handler(*window, edits[index]);
    });
}
