import QtQuick

// A value that is typed when it is touched.
Column {
    id: setting

    property string title
    property string value
    signal clicked()

    spacing: 4
    width: parent.width

    Label { width: parent.width; text: setting.title; color: Look.mutedText; font.pixelSize: 16 }
    BigButton {
        width: parent.width
        height: 46
        textSize: 18
        leadsOn: true
        text: setting.value
        onClicked: setting.clicked()
    }
}
