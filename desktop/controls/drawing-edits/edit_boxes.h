#pragma once

#include "desktop/controls/dimensions/edit_button_right.h"
#include "engine/drawing/dimension_edits.h"
#include "engine/model/fwd.h"

#include <functional>
#include <vector>

/// The boxes over the drawing of a window, in which the user types its dimensions and clicks its
/// profiles. A host draws with a list of edits (TDrawingOptions), and shows that here:
///
///     edits.ReseteazaPosition();
///     DrawItem(window, view, {.EditCote = &edits, .EditProfile = &edits});
///     boxes->Show(edits);
///
/// Boxes are made when more are needed than ever before. They and this belong to the surface.
class TEditBoxes : public QObject {
public:
    /// `window` answers the one that was drawn, as it is now, or null.
    TEditBoxes(QWidget& surface, std::function<TFereastraUsa*()> window,
               const QString& name = "EditCote1");

    /// The boxes that are left over are hidden. One that has the focus stays, without effect.
    void Show(const TListaEditCote& edits);

private:
    template <class TWidget>
    struct TPool {
        std::vector<TWidget*> Widgets;
        std::vector<TEditCota> Edits; ///< what the first ones stand for
    };

    TEditButtonRight& GetNextItem(const TEditCota& edit);
    QPushButton& NextProfileButton(const TEditCota& edit);
    void ReseteazaEdit();
    void KeyDown(size_t index, int key);
    void Run(const std::vector<TEditCota>& edits, size_t index,
             const std::function<void(TFereastraUsa&, TEditCota)>& handler);

    QWidget& FSurface;
    std::function<TFereastraUsa*()> FWindow;
    TPool<TEditButtonRight> FValues;
    TPool<QPushButton> FProfiles;
};
