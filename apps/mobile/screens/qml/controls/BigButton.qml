import QtQuick

// A button for gloves.
Rectangle {
    id: button

    property string text
    property bool strong: false
    property int textSize: 23
    property int align: Text.AlignHCenter
    signal clicked()

    implicitHeight: 68
    implicitWidth: label.implicitWidth + 40
    radius: 8
    border.width: 2
    border.color: "#10202e"
    color: strong ? (touch.pressed ? "#3a5d7c" : "#10202e") : (touch.pressed ? "#9fc3e3" : "#ffffff")
    opacity: enabled ? 1 : 0.35

    Text {
        id: label
        anchors { fill: parent; leftMargin: 14; rightMargin: 14 }
        verticalAlignment: Text.AlignVCenter
        horizontalAlignment: button.align
        text: button.text
        color: button.strong ? "#ffffff" : "#000000"
        font { pixelSize: button.textSize; bold: true }
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: 15
    }
    MouseArea {
        id: touch
        anchors.fill: parent
        onClicked: button.clicked()
    }
}
