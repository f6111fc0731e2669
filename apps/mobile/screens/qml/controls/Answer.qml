import QtQuick

// The answer to the last scan, as a coloured band that is read from an arm's length.
Rectangle {
    id: answer

    property string text
    property int code: 3 // 0 done, 1 waits for the next scan, 2 refused, 3 nothing yet
    readonly property color ink: code === 0 || code === 2 ? "#ffffff" : "#000000"

    border { width: code === 3 ? 2 : 0; color: "#10202e" }

    Canvas {
        id: mark
        visible: answer.code < 3
        anchors { left: parent.left; leftMargin: 16; verticalCenter: parent.verticalCenter }
        width: 52
        height: 52
        property int code: answer.code
        onCodeChanged: requestPaint()
        onPaint: {
            const lines = [[[6, 28, 20, 42, 46, 12]], [[6, 26, 44, 26], [30, 12, 46, 26, 30, 40]],
                           [[10, 10, 42, 42], [42, 10, 10, 42]]][code] || []
            const pen = getContext("2d")
            pen.reset()
            pen.lineWidth = 9
            pen.lineCap = "round"
            pen.lineJoin = "round"
            pen.strokeStyle = answer.ink
            for (const line of lines) {
                pen.beginPath()
                pen.moveTo(line[0], line[1])
                for (let i = 2; i < line.length; i += 2)
                    pen.lineTo(line[i], line[i + 1])
                pen.stroke()
            }
        }
    }
    Text {
        anchors {
            fill: parent
            leftMargin: mark.visible ? 84 : 16
            rightMargin: 16
            topMargin: 8
            bottomMargin: 8
        }
        verticalAlignment: Text.AlignVCenter
        text: answer.text
        textFormat: Text.PlainText
        color: answer.ink
        wrapMode: Text.Wrap
        font { pixelSize: 40; bold: true }
        fontSizeMode: Text.Fit
        minimumPixelSize: 18
    }
}
