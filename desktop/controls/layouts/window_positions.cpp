/*
 * Keeps the place, size and state of a window under keys that begin with its object name. The
 * overloads with a file name open the file and call those with an open INI file, which do the
 * work. A window of fixed size has only its place stored, and the restore reads no more than that
 * for it. A place that is on no screen now is replaced by the middle of the primary one.
 */
#include "desktop/controls/layouts/layouts.h"
#include "platform/settings/ini_file.h"

#include <QGuiApplication>
#include <QScreen>
#include <QWidget>

namespace {

// Stored as numbers, so the order must stay: 0, 1, 2.
enum TSavedState { Normal, Minimized, Maximized };

bool HasFixedSize(const QWidget& form) {
    return form.minimumSize() == form.maximumSize() ||
           form.windowFlags() & Qt::MSWindowsFixedSizeDialogHint;
}

} // namespace

// Writes only into ini; the caller has to call UpdateFile.
void SalveazaPozitieForma(const QWidget& form, const QString& section, TMemIniFile& ini) {
    const bool isNormal = !form.isMaximized() && !form.isMinimized();
    // A maximised or minimised window is saved with the rectangle that it has when it is neither,
    // so that it can go back to it.
    const QRect place = isNormal ? QRect(form.pos(), form.size()) : form.normalGeometry();
    const QString name = form.objectName();
    ini.WriteInteger(section, name + "Top", place.top());
    ini.WriteInteger(section, name + "Left", place.left());
    if (HasFixedSize(form))
        return;
    ini.WriteInteger(section, name + "Width", place.width());
    ini.WriteInteger(section, name + "Height", place.height());
    ini.WriteInteger(section, name + "WindowState",
                     form.isMaximized()   ? Maximized
                     : form.isMinimized() ? Minimized
                                          : Normal);
}

void RefacePozitieForma(QWidget& form, const QString& section, const TMemIniFile& ini) {
    const QString name = form.objectName();
    // Far from any screen, so a window with no stored place, or with only half of one, is centred.
    const int nowhere = -100'000;
    const QPoint saved(ini.ReadInteger(section, name + "Left", nowhere),
                       ini.ReadInteger(section, name + "Top", nowhere));
    // Tests a point a little inside the top left corner: a window saved at -5 is found at 15 and
    // stays, one at -30 gives -10 and is centred if no screen lies there.
    const QScreen* screen = QGuiApplication::screenAt(saved + QPoint(20, 20));
    const QRect room = (screen ? screen : QGuiApplication::primaryScreen())->availableGeometry();
    QSize size = form.size();
    if (!HasFixedSize(form)) {
        // A size saved on a larger screen is cut to the room there is: 2500 wide becomes 1920
        // where 1920 are available.
        size = QSize(ini.ReadInteger(section, name + "Width", size.width()),
                     ini.ReadInteger(section, name + "Height", size.height()))
                   .boundedTo(room.size());
        form.resize(size);
    }
    QRect centred(QPoint(0, 0), size);
    centred.moveCenter(room.center());
    form.move(screen ? saved : centred.topLeft());

    const int state =
        HasFixedSize(form) ? Normal : ini.ReadInteger(section, name + "WindowState", Normal);
    // Comes after the move and the resize, which give the place that the window returns to when it
    // is no longer maximised.
    if (state == Maximized || state == Minimized) // nobody looks for a window that starts minimised
        form.setWindowState(Qt::WindowMaximized);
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
