import QtQuick

// The answer to the last scan, as a coloured band that is read from an arm's length.
Rectangle {
    id: answer

    property string text
    property string detail // in small letters below it
    property int kind: 3   // 0 done, 1 waits for the next scan, 2 refused, 3 nothing yet
    property int textSize: 26

    readonly property color ink: kind === 1 || kind === 3 ? Look.text : Look.surface
    readonly property bool isTall: height > 200

    // So that the worker notices an answer that reads like the one before.
    function blink() { blinking.restart() }

    radius: Look.radius
    border { width: kind === 3 ? 1 : 0; color: Look.border }

    Icon {
        id: sign
        width: answer.isTall ? Math.min(96, answer.height / 4) : 36
        x: answer.isTall ? (answer.width - width) / 2 : 12
        y: answer.isTall ? answer.height / 10 : (answer.height - height) / 2
        name: ["done", "next", "refused", "barcode"][answer.kind] || "refused"
        color: answer.kind === 3 ? Look.border : answer.ink
    }
    Label {
        id: message
        anchors {
            top: answer.isTall ? sign.bottom : parent.top
            bottom: detail.top
            left: answer.isTall ? parent.left : sign.right
            right: parent.right
            topMargin: 4
            leftMargin: 12
            rightMargin: answer.isTall ? 12 : Look.gap
        }
        horizontalAlignment: answer.isTall ? Text.AlignHCenter : Text.AlignLeft
        text: answer.text.replace(/\r/g, "")
        color: answer.ink
        font { pixelSize: answer.textSize; bold: true }
        wrapMode: /\S{28}/.test(text) ? Text.Wrap : Text.WordWrap
        fontSizeMode: Text.Fit
        minimumPixelSize: 14
        elide: Text.ElideRight
    }
    Label {
        id: detail
        anchors {
            bottom: parent.bottom
            bottomMargin: answer.isTall ? answer.height / 12 : 4
            left: message.left
            right: message.right
        }
        height: text === "" ? 0 : font.pixelSize + 4
        horizontalAlignment: message.horizontalAlignment
        text: answer.detail
        color: answer.ink
        font.pixelSize: answer.isTall ? 20 : 16
        wrapMode: Text.NoWrap
        elide: Text.ElideRight
    }
    Rectangle {
        anchors.fill: parent
        radius: parent.radius
        opacity: 0
        NumberAnimation on opacity { id: blinking; running: false; from: 0.7; to: 0; duration: 200 }
    }
}
