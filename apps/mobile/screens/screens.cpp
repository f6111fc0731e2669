#include "apps/mobile/screens/screens.h"

#include <QGuiApplication>
#include <QQmlContext>
#include <QQuickImageProvider>
#include <QQuickItem>
#include <QQuickWindow>

namespace {

/// What the camera sees, for the page that shows it.
class TCameraPicture : public QQuickImageProvider {
public:
    TCameraPicture() : QQuickImageProvider(Image) {}
    QImage requestImage(const QString&, QSize* size, const QSize&) override {
        *size = Picture.size();
        return Picture;
    }
    QImage Picture;
};

} // namespace

TScreens::TScreens(TMainForm& form) : FForm(form) {
    qmlRegisterUncreatableType<TMainForm>("Pocklet", 1, 0, "MainForm", "There is one");
    auto* const camera = new TCameraPicture; // the engine owns it
    FEngine.addImageProvider("camera", camera);
    QQmlContext& context = *FEngine.rootContext();
    context.setContextProperty("form", &form);
    context.setContextProperty("texts", &form.Texts());
    context.setContextProperty("dialogs", &form.Dialogs());
    context.setContextProperty("settings", &form.Settings());
    FEngine.load(QUrl("qrc:/Main.qml"));
    FWindow = qobject_cast<QQuickWindow*>(FEngine.rootObjects().value(0));
    if (!FWindow)
        throw Exception("The app's pages can't be loaded");

    form.Scanner().OnPicture = [this, camera, frame = 0](const QImage& picture) mutable {
        camera->Picture = picture;
        FWindow->setProperty("cameraFrame", ++frame);
    };
    FWindow->installEventFilter(this);
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this,
            [this](Qt::ApplicationState state) { FForm.EvenimentAplicatie(state); });
    // That is how an app is left on a desktop.
    connect(FWindow, &QWindow::windowStateChanged, this, [this](Qt::WindowState state) {
        if (state == Qt::WindowMinimized)
            FForm.EvenimentAplicatie(Qt::ApplicationHidden);
    });
}

TScreens::~TScreens() {
    FForm.Scanner().OnPicture = {};
}

/// Keys are a scanner's unless a field waits for them; so no message can swallow a scan. A code
/// that is scanned into a field takes the place of what was typed there.
bool TScreens::eventFilter(QObject*, QEvent* event) {
    if (event->type() != QEvent::KeyPress)
        return false;
    const QKeyEvent& key = *static_cast<QKeyEvent*>(event);
    QQuickItem* focus = FWindow->activeFocusItem();
    if (!focus || !focus->flags().testFlag(QQuickItem::ItemAcceptsInputMethod))
        return FForm.Scanner().TakeKey(key);
    if (const QString code = FForm.Scanner().ScannedIntoField(key); !code.isEmpty())
        focus->setProperty("text", code);
    return false;
}
