import QtQuick

// A field with large keys below it, for numbers or for letters.
Column {
    id: pad

    property bool numbers: true
    property bool hidden: false // what is typed
    property alias text: field.text
    signal accepted()

    readonly property var keys: numbers
        ? ["1", "2", "3", "4", "5", "6", "7", "8", "9", "-", "0", "⌫"]
        : ["A", "B", "C", "D", "E", "F", "G", "H", "I", "J", "K", "L", "M", "N", "O", "P", "Q", "R",
           "S", "T", "U", "V", "W", "X", "Y", "Z", "-", "⌫"]
    readonly property int columns: numbers ? 3 : 7

    function start(text) {
        field.text = text
        field.forceActiveFocus()
    }

    spacing: 8

    Rectangle {
        width: pad.width
        height: 64
        border { width: 3; color: "#10202e" }
        radius: 6
        TextInput {
            id: field
            objectName: "field"
            anchors { fill: parent; leftMargin: 14; rightMargin: 14 }
            verticalAlignment: TextInput.AlignVCenter
            font { pixelSize: 32; bold: true }
            clip: true
            echoMode: pad.hidden ? TextInput.Password : TextInput.Normal
            inputMethodHints: Qt.ImhNoPredictiveText | Qt.ImhSensitiveData
            onAccepted: pad.accepted()
        }
    }
    Grid {
        columns: pad.columns
        spacing: 6
        Repeater {
            model: pad.keys
            BigButton {
                required property string modelData
                width: (pad.width - (pad.columns - 1) * 6) / pad.columns
                height: pad.numbers ? 66 : 62
                textSize: 28
                text: modelData
                onClicked: {
                    if (modelData === "⌫")
                        field.remove(field.cursorPosition - 1, field.cursorPosition)
                    else
                        field.insert(field.cursorPosition, modelData)
                    field.forceActiveFocus()
                }
            }
        }
    }
}
