import QtQuick

// Questions and messages, above everything else.
Item {
    id: root

    readonly property bool isAsking: dialogs.question !== ""
    readonly property bool isTelling: dialogs.message !== ""

    visible: isAsking || isTelling
    onVisibleChanged: if (!visible) keyboard.forceActiveFocus()

    Connections {
        target: dialogs
        function onChanged() {
            if (root.isTelling)
                told.forceActiveFocus()
            else if (root.isAsking && asked.question !== dialogs.question) {
                pad.numbers = dialogs.forNumbers
                pad.start("")
            }
            asked.question = dialogs.question
        }
    }

    Rectangle { anchors.fill: parent; color: "#cc10202e" }
    MouseArea { anchors.fill: parent }

    Rectangle {
        id: asked
        property string question
        visible: root.isAsking && !root.isTelling
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 10 }
        height: content.height + 24
        radius: 10

        Column {
            id: content
            x: 12
            y: 12
            width: parent.width - 24
            spacing: 10
            Text { text: dialogs.question; font { pixelSize: 28; bold: true } }
            Keypad {
                id: pad
                width: parent.width
                hidden: dialogs.hidden
                onAccepted: dialogs.Answer(text)
            }
            Row {
                spacing: 8
                BigButton {
                    width: (content.width - 16) / 3
                    text: pad.numbers ? "ABC" : "123"
                    onClicked: pad.numbers = !pad.numbers
                }
                BigButton {
                    width: (content.width - 16) / 3
                    text: say("Renunță")
                    onClicked: dialogs.Cancel()
                }
                BigButton {
                    width: (content.width - 16) / 3
                    strong: true
                    text: "OK"
                    onClicked: pad.accepted()
                }
            }
        }
    }

    Rectangle {
        visible: root.isTelling
        anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter
                  margins: 10 }
        height: told.height + 24
        radius: 10

        Column {
            id: told
            x: 12
            y: 12
            width: parent.width - 24
            spacing: 16
            Keys.onReturnPressed: dialogs.Read()
            Text {
                width: parent.width
                text: dialogs.message
                textFormat: Text.PlainText
                wrapMode: Text.Wrap
                font { pixelSize: 26; bold: true }
            }
            BigButton { width: parent.width; strong: true; text: "OK"; onClicked: dialogs.Read() }
        }
    }
}
