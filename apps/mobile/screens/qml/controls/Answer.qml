import QtQuick

// The answer to the last scan, as a coloured band that is read from an arm's length.
Rectangle {
    id: answer

    property string text   // the first line counts, the others are in small letters below it
    property string detail // the first of those
    property int kind: 3   // 0 done, 1 waits for the next scan, 2 refused, 3 nothing yet
    property string sign: defaultSign
    property int textSize: 26

    readonly property string defaultSign: ["done", "next", "refused", "barcode"][kind] || "refused"
    readonly property var lines: text.split(/\s*\n\s*/).filter(line => line !== "")
    readonly property color ink: kind === 1 || kind === 3 ? Look.text : Look.surface
    readonly property bool isTall: height > 200

    // So that the worker notices an answer that reads like the one before.
    function blink() { blinking.restart() }

    radius: Look.radius
    border { width: kind === 3 ? 1 : 0; color: Look.border }

    Icon {
        id: icon
        width: answer.isTall ? Math.min(96, answer.height / 4) : 36
        x: answer.isTall ? (answer.width - width) / 2 : 12
        y: answer.isTall ? answer.height / 10 : (answer.height - height) / 2
        name: answer.sign
        color: answer.kind === 3 ? Look.border : answer.ink
    }
    Label {
        id: message
        anchors {
            top: answer.isTall ? icon.bottom : parent.top
            bottom: detail.text === "" ? parent.bottom : detail.top
            left: answer.isTall ? parent.left : icon.right
            right: parent.right
            topMargin: 4
            leftMargin: 12
            rightMargin: answer.isTall ? 12 : Look.gap
        }
        horizontalAlignment: answer.isTall ? Text.AlignHCenter : Text.AlignLeft
        text: answer.lines[0] || ""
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
        horizontalAlignment: message.horizontalAlignment
        text: [answer.detail, ...answer.lines.slice(1)].filter(line => line !== "").join("\n")
        color: answer.ink
        font { pixelSize: answer.isTall ? 22 : 16; bold: answer.isTall }
        maximumLineCount: answer.isTall ? 5 : 2
        elide: Text.ElideRight
    }
    Rectangle {
        anchors.fill: parent
        radius: parent.radius
        opacity: 0
        NumberAnimation on opacity { id: blinking; running: false; from: 0.7; to: 0; duration: 200 }
    }
}
