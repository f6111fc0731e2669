import QtQuick
import Pocklet
import "controls"

// What all pages have around them: the toolbar, the state of the connection, and the ways to enter
// a code without a scanner.
Rectangle {
    id: pages

    readonly property bool isLogin: form.page === MainForm.Login
    readonly property bool takesCodes: !settings.open && form.page !== MainForm.MenuPage
                                       && form.page !== MainForm.LocatiiComanda
    readonly property int page: form.page

    function toggleEntry(numbers) {
        if (entry.visible && entry.numbers === numbers)
            return hideEntry()
        entry.numbers = numbers
        if (!entry.visible) {
            entry.visible = true
            entry.start(form.PrecompleteazaCod())
        }
    }
    function hideEntry() {
        entry.visible = false
        if (!dialogs.question && !dialogs.message)
            takeKeys()
    }
    function takeKeys() {
        if (entry.visible)
            entry.resume()
        else
            toolbar.forceActiveFocus()
    }

    color: Look.background
    onPageChanged: hideEntry()
    onTakesCodesChanged: hideEntry()

    Rectangle {
        id: toolbar
        width: parent.width
        height: Look.touch + 4
        color: Look.toolbar

        BigButton {
            id: back
            x: 2
            y: 2
            width: pages.isLogin ? Look.touch : 92
            strong: true
            textSize: 18
            icon: !pages.isLogin ? "" : settings.open ? "back" : "settings"
            text: pages.isLogin ? ""
                : form.page === MainForm.MenuPage && form.candidates.length === 0 ? say("Ieșire")
                : say("Înapoi")
            onClicked: pages.isLogin ? settings.ComutaPanouSetari() : form.Back()
        }
        Label {
            anchors { fill: parent; leftMargin: back.width + 14; rightMargin: Look.gap }
            text: form.title
            color: Look.surface
            font { pixelSize: 19; bold: true }
        }
    }

    // The worker scans on meanwhile.
    Rectangle {
        id: lost
        anchors.top: toolbar.bottom
        width: parent.width
        height: visible ? reason.implicitHeight + 12 : 0
        visible: form.connectionLost
        color: Look.warning
        Label {
            id: reason
            x: Look.gap
            y: 6
            width: parent.width - 2 * x
            text: say("Fără legătură cu serverul. Se reîncearcă…")
                  + (form.unanswered.length === 0 ? ""
                     : "\n" + say("Coduri în așteptare: %s").replace("%s", form.unanswered.length))
            font { pixelSize: 16; bold: true }
        }
    }

    Loader {
        id: content
        anchors {
            top: lost.bottom
            bottom: entry.visible ? entry.top : footer.visible ? footer.top : parent.bottom
            left: parent.left
            right: parent.right
            margins: Look.gap
        }
        clip: true
        source: pages.isLogin ? "Login.qml"
              : form.page === MainForm.MenuPage ? "Menu.qml" : "Work.qml"
    }

    Rectangle {
        visible: form.scanning
        anchors.fill: content
        color: "black"
        onVisibleChanged: window.cameraFrame = 0
        Image {
            objectName: "camera"
            anchors.fill: parent
            fillMode: Image.PreserveAspectFit
            cache: false
            source: form.scanning && window.cameraFrame ? "image://camera/" + window.cameraFrame : ""
        }
        MultiPointTouchArea { anchors.fill: parent }
    }

    // Only for an answer that takes a while: it would flicker with every scan.
    Rectangle {
        id: waiting
        readonly property bool isDue: form.waiting > 0 && !form.connectionLost
        visible: isDue && !patience.running
        anchors.centerIn: content
        width: content.width - 32
        height: 56
        radius: 12
        color: "hotpink"
        border { width: 2; color: "firebrick" }
        onIsDueChanged: patience.restart()
        Timer { id: patience; interval: 300 }
        Label {
            anchors.centerIn: parent
            text: say("Comunicație cu server-ul...")
            font.bold: true
        }
    }

    Keypad {
        id: entry
        visible: false
        hidden: pages.isLogin // a badge
        anchors { left: parent.left; right: parent.right; bottom: footer.top; margins: Look.gap }
        onAccepted: {
            const code = text
            text = form.PrecompleteazaCod()
            if (code !== text || form.waiting === 0) // else "OK" once more, out of impatience
                form.PrimesteCodBare(code)
        }
    }

    Row {
        id: footer
        readonly property real unit: form.hasScanButton ? (width - 2 * spacing) / 4
                                                        : (width - spacing) / 2
        visible: pages.takesCodes
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Look.gap }
        spacing: 6

        BigButton {
            text: "ABC"
            width: footer.unit
            strong: entry.visible && !entry.numbers
            onClicked: pages.toggleEntry(false)
        }
        BigButton {
            text: "123"
            width: footer.unit
            strong: entry.visible && entry.numbers
            onClicked: pages.toggleEntry(true)
        }
        BigButton {
            visible: form.hasScanButton
            text: form.scanning ? say("Stop") : say("Scanează")
            width: footer.unit * 2
            strong: !entry.visible
            onClicked: {
                pages.hideEntry()
                form.PressScanButton()
            }
        }
    }
}
