import QtQuick

// A field with large keys below it, for numbers or for letters.
Column {
    id: pad

    property bool numbers: true
    property bool hidden: false // what is typed
    property bool small: false  // letters
    property alias text: field.text
    signal accepted()

    readonly property int columns: numbers ? 4 : 7
    readonly property var keys: numbers ? [..."123", "erase", ..."456-789./0:_"]
        : [...(small ? "abcdefghijklmnopqrstu" : "ABCDEFGHIJKLMNOPQRSTU"), "shift",
           ...(small ? "vwxyz" : "VWXYZ"), "erase"]

    function start(text) {
        small = false
        field.text = text
        field.forceActiveFocus()
    }
    function resume() {
        field.forceActiveFocus()
    }
    function press(key) {
        if (key === "shift")
            small = !small
        else if (key === "erase")
            field.remove(field.cursorPosition - 1, field.cursorPosition)
        else
            field.insert(field.cursorPosition, key)
    }

    spacing: 6

    Row {
        spacing: 6
        Rectangle {
            width: pad.width - ok.width - 6
            height: Look.touch
            border { width: 2; color: Look.accent }
            radius: Look.radius
            TextInput {
                id: field
                anchors { fill: parent; leftMargin: 10; rightMargin: 10 }
                verticalAlignment: TextInput.AlignVCenter
                color: Look.text
                font { family: "Liberation Sans"; pixelSize: 24; bold: true }
                clip: true
                echoMode: pad.hidden ? TextInput.Password : TextInput.Normal
                inputMethodHints: Qt.ImhNoPredictiveText | Qt.ImhSensitiveData
                onAccepted: pad.accepted()
            }
        }
        BigButton { id: ok; width: 80; strong: true; text: "OK"; onClicked: pad.accepted() }
    }
    Grid {
        columns: pad.columns
        spacing: 4
        Repeater {
            model: pad.keys
            BigButton {
                required property string modelData
                width: (pad.width - (pad.columns - 1) * 4) / pad.columns
                height: 46
                isKey: true
                textSize: 22
                text: modelData.length === 1 ? modelData : ""
                icon: modelData.length === 1 ? "" : modelData
                onClicked: pad.press(modelData)
            }
        }
    }
}
