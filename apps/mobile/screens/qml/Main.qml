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

    width: 480
    height: 800
    minimumWidth: 240
    minimumHeight: 320
    visible: true
    title: "Pocklet"
    color: Look.background

    Item {
        width: window.width / scale
        height: window.height / scale
        scale: Math.min(window.width / 360, window.height / 560)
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
