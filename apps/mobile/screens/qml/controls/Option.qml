import QtQuick

// A choice among a few, each a large button.
Column {
    id: option

    property string title
    property var choices: []
    property int current: -1
    property int columns: 2
    signal chosen(int index)

    spacing: 4
    width: parent.width

    Label { width: parent.width; text: option.title; color: Look.mutedText; font.pixelSize: 16 }
    Grid {
        columns: option.columns
        spacing: 6
        Repeater {
            model: option.choices
            BigButton {
                required property string modelData
                required property int index
                width: (option.width - (option.columns - 1) * 6) / option.columns
                height: 46
                textSize: 18
                strong: index === option.current
                text: modelData
                onClicked: option.chosen(index)
            }
        }
    }
}
