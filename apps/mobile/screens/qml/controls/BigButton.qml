import QtQuick

// A button for gloves, with a text or with a sign.
Rectangle {
    id: button

    property string text
    property string icon
    property bool strong: false
    property bool leadsOn: false // to another page or to a question
    property bool isKey: false   // of a keypad
    property int textSize: 20
    readonly property color ink: strong ? Look.surface : Look.text
    signal clicked()

    objectName: icon
    implicitHeight: Look.touch
    radius: Look.radius
    border { width: strong ? 0 : 1; color: Look.border }
    color: strong ? (touch.isPressed ? Qt.darker(Look.accent) : Look.accent)
                  : (touch.isPressed ? Look.pressed : Look.surface)

    Label {
        anchors {
            fill: parent
            leftMargin: button.leadsOn ? 14 : 4
            rightMargin: button.leadsOn ? 34 : 4
        }
        horizontalAlignment: button.leadsOn ? Text.AlignLeft : Text.AlignHCenter
        text: button.text
        color: button.ink
        font { pixelSize: button.textSize; bold: true }
        wrapMode: Text.WordWrap
        fontSizeMode: Text.Fit
        minimumPixelSize: 13
        elide: Text.ElideRight
    }
    Icon { anchors.centerIn: parent; name: button.icon; color: button.ink }
    Icon {
        visible: button.leadsOn
        anchors { right: parent.right; rightMargin: Look.gap; verticalCenter: parent.verticalCenter }
        width: 20
        name: "forward"
        color: Look.border
    }
    Touches {
        id: touch
        anchors.fill: parent
        whenPressed: button.isKey
        onTouched: button.clicked()
    }
}
