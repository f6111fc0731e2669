#include "desktop/controls/layouts/layouts.h"
#include "platform/settings/ini_file.h"

#include <QGuiApplication>
#include <QMdiSubWindow>
#include <QScreen>

namespace {

enum TSavedState { Normal, Minimized, Maximized };

/// A window inside another one stands in a frame of its own.
template <typename T>
T& Frame(T& form) {
    auto* frame = qobject_cast<QMdiSubWindow*>(form.parentWidget());
    return frame ? *frame : form;
}

bool HasFixedSize(const QWidget& form) {
    return form.minimumSize() == form.maximumSize() ||
           form.windowFlags() & Qt::MSWindowsFixedSizeDialogHint;
}

/// The screen, or the area of the surrounding window, that has a point; the usual one otherwise.
struct TRoom {
    QRect Rectangle;
    bool HasPoint;
};
TRoom RoomAt(const QWidget& frame, const QPoint& point) {
    if (!frame.isWindow() && frame.parentWidget()) {
        const QRect area = frame.parentWidget()->rect();
        return {area, area.contains(point)};
    }
    const QScreen* screen = QGuiApplication::screenAt(point);
    return {(screen ? screen : QGuiApplication::primaryScreen())->availableGeometry(),
            screen != nullptr};
}

} // namespace

void SalveazaPozitieForma(const QWidget& form, const QString& section, TMemIniFile& ini) {
    const QWidget& frame = Frame(form);
    const bool isNormal = !frame.isMaximized() && !frame.isMinimized();
    const QRect place = isNormal ? QRect(frame.pos(), frame.size()) : frame.normalGeometry();
    const QString name = form.objectName();
    ini.WriteInteger(section, name + "Top", place.top());
    ini.WriteInteger(section, name + "Left", place.left());
    if (HasFixedSize(form))
        return;
    ini.WriteInteger(section, name + "Width", place.width());
    ini.WriteInteger(section, name + "Height", place.height());
    ini.WriteInteger(section, name + "WindowState",
                     frame.isMaximized()   ? Maximized
                     : frame.isMinimized() ? Minimized
                                           : Normal);
}

void RefacePozitieForma(QWidget& form, const QString& section, const TMemIniFile& ini) {
    QWidget& frame = Frame(form);
    const QString name = form.objectName();
    const int nowhere = -100'000;
    const QPoint saved(ini.ReadInteger(section, name + "Left", nowhere),
                       ini.ReadInteger(section, name + "Top", nowhere));
    const TRoom room = RoomAt(frame, saved + QPoint(20, 20));
    QSize size = frame.size();
    if (!HasFixedSize(form)) {
        size = QSize(ini.ReadInteger(section, name + "Width", size.width()),
                     ini.ReadInteger(section, name + "Height", size.height()))
                   .boundedTo(room.Rectangle.size());
        frame.resize(size);
    }
    QRect centred(QPoint(0, 0), size);
    centred.moveCenter(room.Rectangle.center());
    frame.move(room.HasPoint ? saved : centred.topLeft());

    const int state =
        HasFixedSize(form) ? Normal : ini.ReadInteger(section, name + "WindowState", Normal);
    if (state == Maximized || state == Minimized) // nobody looks for a window that starts minimised
        frame.setWindowState(Qt::WindowMaximized);
}

void SalveazaPozitieForma(const QWidget& form, const QString& section, const QString& fileName) {
    if (FolderSetari.isEmpty())
        return;
    TMemIniFile ini = CreeazaIniCuReincercare(fileName);
    SalveazaPozitieForma(form, section, ini);
    ini.UpdateFile();
}

void RefacePozitieForma(QWidget& form, const QString& section, const QString& fileName) {
    if (!FolderSetari.isEmpty())
        RefacePozitieForma(form, section, CreeazaIniCuReincercare(fileName));
}
