import QtQuick

// A choice among a few, each a large button.
Column {
    id: option

    property string title
    property var choices: []
    property int current: -1
    signal chosen(int index)

    spacing: 6
    width: parent.width

    Text { text: option.title; font { pixelSize: 20; bold: true } }
    Grid {
        columns: option.choices.length > 2 ? 2 : Math.max(1, option.choices.length)
        spacing: 8
        Repeater {
            model: option.choices
            BigButton {
                required property string modelData
                required property int index
                width: (option.width - (parent.columns - 1) * 8) / parent.columns
                height: 60
                strong: index === option.current
                text: modelData
                onClicked: option.chosen(index)
            }
        }
    }
}
