import QtQuick
import Pocklet

Window {
    id: window

    property int cameraFrame: 0
    property string typed // by a scanner that works as a keyboard

    readonly property bool isWorking: form.page !== MainForm.Login && form.page !== MainForm.MenuPage
    readonly property bool takesCodes: !settings.open && form.page !== MainForm.MenuPage
                                       && form.page !== MainForm.LocatiiComanda

    // Translates, and again when the language changes.
    function say(text) {
        return texts.language ? texts.Translate(text) : text
    }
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
        keyboard.forceActiveFocus()
    }

    width: 480
    height: 800
    visible: true
    title: "Pocklet"
    color: "#ffffff"

    Connections {
        target: form
        function onChanged() {
            if (!takesCodes && entry.visible)
                hideEntry()
        }
    }

    Item {
        id: keyboard
        focus: true
        Keys.onPressed: event => {
            if (event.key === Qt.Key_Return || event.key === Qt.Key_Enter) {
                if (window.typed)
                    form.PrimesteCodBare(window.typed)
                window.typed = ""
            } else if (event.text >= " ") {
                window.typed += event.text
                pause.restart()
            }
        }
        Timer { id: pause; interval: 1000; onTriggered: window.typed = "" }
    }

    Rectangle {
        id: header
        width: parent.width
        height: 76
        color: "#10202e"

        BigButton {
            id: back
            visible: form.page !== MainForm.Login || settings.open
            anchors { left: parent.left; leftMargin: 6; verticalCenter: parent.verticalCenter }
            height: 64
            text: form.page === MainForm.MenuPage && form.candidates.length === 0 ? say("Ieșire")
                                                                               : say("Înapoi")
            onClicked: settings.open ? settings.ComutaPanouSetari() : form.Back()
        }
        Text {
            anchors {
                left: back.visible ? back.right : parent.left
                right: gear.visible ? gear.left : parent.right
                leftMargin: 14
                rightMargin: 8
                verticalCenter: parent.verticalCenter
            }
            text: settings.open ? say("Setări") : form.title || "Pocklet"
            color: "#ffffff"
            font { pixelSize: 26; bold: true }
            wrapMode: Text.Wrap
            maximumLineCount: 2
            elide: Text.ElideRight
            fontSizeMode: Text.Fit
            minimumPixelSize: 18
            height: 68
            verticalAlignment: Text.AlignVCenter
        }
        BigButton {
            id: gear
            visible: form.page === MainForm.Login && !settings.open
            anchors { right: parent.right; rightMargin: 6; verticalCenter: parent.verticalCenter }
            height: 64
            text: say("Setări")
            onClicked: settings.ComutaPanouSetari()
        }
    }

    // What waits for the server. The worker scans on meanwhile.
    Rectangle {
        id: strip
        anchors.top: header.bottom
        width: parent.width
        height: form.connectionLost ? 60 : form.waiting > 0 ? 30 : 0
        color: form.connectionLost ? "#ffd400" : "#d5e3ef"
        clip: true
        Text {
            anchors { fill: parent; leftMargin: 12; rightMargin: 12 }
            verticalAlignment: Text.AlignVCenter
            text: form.connectionLost
                  ? say("Fără legătură cu serverul. Se încearcă din nou…") + " (" + form.waiting + ")"
                  : say("Comunicație cu server-ul...")
            wrapMode: Text.Wrap
            font { pixelSize: form.connectionLost ? 21 : 18; bold: true }
        }
    }

    Loader {
        anchors {
            top: strip.bottom
            bottom: entry.visible ? entry.top : footer.top
            left: parent.left
            right: parent.right
            margins: 10
        }
        source: settings.open ? "Settings.qml"
                : form.page === MainForm.Login ? "Login.qml"
                : form.page === MainForm.MenuPage ? "Menu.qml" : "Work.qml"
    }

    Image {
        visible: form.scanning
        anchors { top: strip.bottom; bottom: footer.top; left: parent.left; right: parent.right }
        fillMode: Image.PreserveAspectCrop
        cache: false
        source: form.scanning && window.cameraFrame ? "image://camera/" + window.cameraFrame : ""
    }

    Keypad {
        id: entry
        visible: false
        anchors { left: parent.left; right: parent.right; bottom: footer.top; margins: 10 }
        onAccepted: {
            form.PrimesteCodBare(text)
            start(form.PrecompleteazaCod())
        }
    }

    Row {
        id: footer
        // The last button takes half of the width.
        readonly property bool hasLast: form.hasScanButton || entry.visible
        readonly property real unit: hasLast ? (width - 16) / 4 : (width - 8) / 2
        visible: window.takesCodes
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 10 }
        height: visible ? 72 : 0
        spacing: 8
        BigButton {
            text: "ABC"
            width: footer.unit
            height: 72
            strong: entry.visible && !entry.numbers
            onClicked: toggleEntry(false)
        }
        BigButton {
            text: "123"
            width: footer.unit
            height: 72
            strong: entry.visible && entry.numbers
            onClicked: toggleEntry(true)
        }
        BigButton {
            visible: form.hasScanButton && !entry.visible
            text: form.scanning ? say("Stop") : say("Scanează")
            width: footer.unit * 2
            height: 72
            strong: true
            onClicked: form.PressScanButton()
        }
        BigButton {
            visible: entry.visible
            text: "OK"
            width: footer.unit * 2
            height: 72
            strong: true
            onClicked: entry.accepted()
        }
    }

    Dialogs { anchors.fill: parent }
}
