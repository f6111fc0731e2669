import QtQuick

Column {
    spacing: 24

    Text {
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        text: say("Autentificare")
        font { pixelSize: 44; bold: true }
        topPadding: 60
    }
    Answer {
        width: parent.width
        height: 150
        color: form.band
        code: form.colour
        text: form.message || say("Scanați ecusonul")
    }
}
