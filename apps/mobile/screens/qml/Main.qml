import QtQuick
import Pocklet
import "controls"

Window {
    id: window

    property int cameraFrame: 0

    // Translates, and again when the language changes.
    function say(text) {
        return texts.language ? texts.Translate(text) : text
    }

    // What the worker sees, for touches that were meant for something else
    readonly property string shown: [form.page, form.candidates, dialogs.question, dialogs.message,
                                     settings.open, settings.forAdministrator].join()
    property int pageNumber: 0
    readonly property bool isSettled: !settling.running
    onShownChanged: {
        ++pageNumber
        settling.restart()
    }
    Timer { id: settling; interval: 300 }

    width: 480
    height: Math.min(800, Screen.height - 100) // less a desktop's panel and the window's title
    minimumWidth: 240
    minimumHeight: 320
    visible: true
    title: "Pocklet"
    color: Look.background

    // Always upright, as the device is held: when it turns the window on its side, the page is turned
    // back. Wide windows of a desktop are higher than a hand.
    readonly property bool isOnItsSide: width > height && height / Screen.pixelDensity < 120 // mm

    Item {
        readonly property real across: window.isOnItsSide ? window.height : window.width
        readonly property real along: window.isOnItsSide ? window.width : window.height

        x: window.isOnItsSide ? window.width : 0
        rotation: window.isOnItsSide ? 90 : 0
        width: across / scale
        height: along / scale
        scale: Math.min(across / 360, along / 560)
        transformOrigin: Item.TopLeft

        // The settings lie under the pages, which slide aside.
        Settings { visible: pages.x > 0; width: pages.aside; height: parent.height }
        Pages {
            id: pages
            readonly property real aside: width - Look.touch - 5
            x: settings.open ? aside : 0
            width: parent.width
            height: parent.height
            Behavior on x { NumberAnimation { duration: 200 } }
        }
        Dialogs { anchors.fill: parent; onClosed: pages.takeKeys() }
    }
}
