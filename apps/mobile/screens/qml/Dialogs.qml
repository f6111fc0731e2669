import QtQuick
import "controls"

// Questions and messages, above everything else.
Rectangle {
    id: root

    readonly property bool isAsking: dialogs.question !== ""
    readonly property bool isTelling: dialogs.message !== ""
    signal closed()

    visible: isAsking || isTelling
    color: "#b017324a"
    onVisibleChanged: if (!visible) closed()
    onIsTellingChanged: {
        if (isTelling)
            told.forceActiveFocus()
        else if (isAsking)
            pad.resume()
    }

    Connections {
        target: dialogs
        function onAsked(proposal) {
            pad.numbers = dialogs.forNumbers
            pad.start(proposal)
            if (root.isTelling)
                told.forceActiveFocus()
        }
    }

    MultiPointTouchArea { anchors.fill: parent }

    Rectangle {
        visible: root.isAsking && !root.isTelling
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: asked.height + 2 * Look.gap
        color: Look.background

        Column {
            id: asked
            x: Look.gap
            y: Look.gap
            width: parent.width - 2 * Look.gap
            spacing: Look.gap

            Label {
                width: parent.width
                height: 36
                text: dialogs.question
                font { pixelSize: 22; bold: true }
            }
            Keypad {
                id: pad
                width: parent.width
                hidden: dialogs.hidden
                onAccepted: dialogs.Answer(text)
            }
            Row {
                spacing: 6
                BigButton {
                    width: (asked.width - 6) / 2
                    text: pad.numbers ? "ABC" : "123"
                    onClicked: pad.numbers = !pad.numbers
                }
                BigButton {
                    width: (asked.width - 6) / 2
                    text: say("Renunță")
                    onClicked: dialogs.Cancel()
                }
            }
        }
    }

    Rectangle {
        visible: root.isTelling
        anchors.centerIn: parent
        width: parent.width - 4 * Look.gap
        height: told.height + 32
        radius: Look.radius

        Column {
            id: told
            x: 16
            y: 16
            width: parent.width - 32
            spacing: 16
            Keys.onReturnPressed: dialogs.Read()

            Flickable {
                id: view
                width: parent.width
                height: Math.min(contentHeight, root.height - 160)
                contentHeight: message.height
                clip: true
                boundsBehavior: Flickable.StopAtBounds
                Label {
                    id: message
                    width: view.width
                    text: dialogs.message.replace(/\r/g, "")
                    font { pixelSize: 20; bold: true }
                }
                ScrollMark { view: view }
            }
            BigButton { width: parent.width; strong: true; text: "OK"; onClicked: dialogs.Read() }
        }
    }
}
