import QtQuick

// A value that is typed.
Column {
    id: setting

    property string title
    property string value
    property bool hidden: false
    property bool numbers: false
    signal edited(string text)

    spacing: 6
    width: parent.width

    Text { text: setting.title; width: parent.width; wrapMode: Text.Wrap; font { pixelSize: 20; bold: true } }
    Rectangle {
        width: parent.width
        height: 60
        border { width: 2; color: "#10202e" }
        radius: 6
        TextInput {
            anchors { fill: parent; leftMargin: 12; rightMargin: 12 }
            verticalAlignment: TextInput.AlignVCenter
            font.pixelSize: 26
            clip: true
            text: setting.value
            echoMode: setting.hidden ? TextInput.Password : TextInput.Normal
            inputMethodHints: setting.numbers ? Qt.ImhDigitsOnly : Qt.ImhNoPredictiveText
            validator: setting.numbers ? minutes : null
            onTextEdited: setting.edited(text)
            IntValidator { id: minutes; bottom: 0; top: 100000 }
        }
    }
}
