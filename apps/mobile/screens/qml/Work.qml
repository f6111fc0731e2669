import QtQuick
import Pocklet
import "controls"

// A page on which codes are scanned: the answer, and the lists that belong to it.
Column {
    id: work

    readonly property bool hasList: form.page !== MainForm.InregProdFinit
                                    && form.page !== MainForm.GestRest
    readonly property bool isAccepted: form.page === MainForm.InregProdFinit && form.colour === 1
    readonly property bool asksForPlace: isAccepted && form.message === form.code

    spacing: Look.gap

    Label {
        visible: text !== ""
        width: parent.width
        text: form.heading.replace(/,/g, ", ")
        font { pixelSize: text.length > 26 ? 17 : 24; bold: true }
        maximumLineCount: 3
        elide: Text.ElideRight
    }
    BigButton {
        visible: text !== ""
        width: parent.width
        text: form.defaultLocation
        strong: form.asksLocation
        onClicked: form.AskForDefaultLocation()
    }
    Label {
        visible: form.count >= 0
        width: parent.width
        height: 34
        text: say("Articole introduse:")
        font.pixelSize: 20
        Label {
            anchors { right: parent.right; rightMargin: 4; verticalCenter: parent.verticalCenter }
            text: form.count
            font { pixelSize: 30; bold: true }
        }
    }
    Answer {
        id: answer
        readonly property real room:
            work.height - y - (refusals.visible ? refusals.height + Look.gap : 0)
        visible: form.page !== MainForm.LocatiiComanda
        width: parent.width
        height: form.finished ? Math.max(74, room - 50 - Look.gap) : work.hasList ? 74 : room
        textSize: work.hasList && !form.finished ? 26 : 35
        color: form.band
        kind: form.colour
        sign: work.isAccepted && !work.asksForPlace ? "done" : defaultSign
        opacity: form.answered ? 1 : 0.3
        text: (form.message || form.code || say("Scanați codul"))
              + (work.asksForPlace ? "\n" + say("Scanați locația")
                 : work.isAccepted ? "\n" + say("Scanați următorul produs") : "")
        detail: text.includes(form.code) || form.finished && form.colour === 0 ? "" : form.code
    }
    Rectangle {
        id: refusals
        visible: form.refusals.length > 0
        width: parent.width
        height: Math.max(30, Math.min(reasons.contentHeight, work.height / 3))
        radius: Look.radius
        color: Look.refusal
        ListView {
            id: reasons
            anchors.fill: parent
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            model: form.refusals
            onCountChanged: Qt.callLater(positionViewAtEnd)
            delegate: Label {
                required property string modelData
                width: reasons.width
                padding: 6
                text: modelData.replace(/\s+/g, " ")
                color: Look.surface
                font { pixelSize: 16; bold: true }
            }
            ScrollMark { view: reasons; color: Look.surface }
        }
    }
    ListView {
        id: orders
        visible: count > 0
        width: parent.width
        height: Math.min(contentHeight, Math.max(0, work.height - y) / 2)
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        model: form.orders
        delegate: Label {
            required property string modelData
            width: orders.width - 8
            text: modelData
            color: "blue"
            font.pixelSize: 20
            wrapMode: Text.NoWrap
            elide: Text.ElideRight
        }
        ScrollMark { view: orders }
    }
    Label {
        visible: form.page === MainForm.LocatiiComanda && form.items.length === 0
        width: parent.width
        text: say("Comanda nu are elemente în producție")
    }
    Items { visible: work.hasList; width: parent.width; height: Math.max(0, work.height - y) }

    Connections {
        target: form
        function onAnswerShown() { answer.blink() }
    }
}
