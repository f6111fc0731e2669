import QtQuick
import "controls"

Item {
    Label {
        id: title
        width: parent.width
        height: Math.max(44, parent.height / 4)
        horizontalAlignment: Text.AlignHCenter
        text: say("Autentificare")
        font { pixelSize: 30; bold: true }
    }
    Answer {
        id: answer
        anchors.top: title.bottom
        width: parent.width
        height: Math.min(260, parent.height - title.height)
        color: form.band
        kind: form.colour
        text: form.message || say("Scanați ecusonul")
    }
    Connections {
        target: form
        function onAnswerShown() { answer.blink() }
    }
}
