import QtQuick
import Pocklet

// A page on which codes are scanned: the answer, and the lists that belong to it.
Column {
    id: work

    readonly property bool hasList: form.page !== MainForm.InregProdFinit
                                    && form.page !== MainForm.GestRest
    readonly property bool hasAnswer: form.page !== MainForm.LocatiiComanda
    readonly property int divider: form.items.findIndex(line => line.startsWith("______"))

    spacing: 10

    BigButton {
        id: place
        visible: form.defaultLocation !== ""
        width: parent.width
        text: form.defaultLocation
        strong: form.asksLocation
        onClicked: form.AskForDefaultLocation()
    }
    Answer {
        id: answer
        visible: work.hasAnswer
        width: parent.width
        height: form.finished ? work.height / 2
                : work.hasList ? 120 : work.height - (place.visible ? place.height + 10 : 0)
        color: form.band
        code: form.colour
        opacity: form.answered ? 1 : 0.25
        text: form.message || (form.colour % 2 ? say("Scanați codul") : "")
    }
    Row {
        id: counted
        visible: form.count >= 0
        spacing: 12
        Text {
            text: say("Articole introduse:")
            font.pixelSize: 24
            anchors.verticalCenter: parent.verticalCenter
        }
        Text { text: form.count; font { pixelSize: 36; bold: true } }
    }
    Text {
        id: orders
        visible: form.orders.length > 0
        width: parent.width
        text: form.orders.join("\n")
        textFormat: Text.PlainText
        wrapMode: Text.Wrap
        color: "#0033aa"
        font { pixelSize: 22; bold: true }
        maximumLineCount: 4
        elide: Text.ElideRight
    }
    Text {
        visible: form.page === MainForm.LocatiiComanda && form.items.length === 0
        width: parent.width
        text: say("Comanda nu are elemente în producție")
        wrapMode: Text.Wrap
        font { pixelSize: 28; bold: true }
    }
    ListView {
        visible: work.hasList
        width: parent.width
        height: work.height - y
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        model: form.items
        delegate: Rectangle {
            required property string modelData
            required property int index
            readonly property bool isDivider: index === work.divider
            readonly property bool isLoaded: work.divider >= 0 && index > work.divider
            readonly property bool isInside: modelData.startsWith("   -> ") // of the order above
            width: ListView.view.width
            height: isDivider ? 14 : modelData === "" ? 20 : line.implicitHeight + 14
            color: isDivider ? "#10202e" : isLoaded ? "#d2ead2" : "#ffffff"
            Text {
                id: line
                visible: !parent.isDivider
                anchors { verticalCenter: parent.verticalCenter; left: parent.left; right: parent.right
                          leftMargin: parent.isInside ? 32 : 8; rightMargin: 8 }
                text: parent.isInside ? parent.modelData.substring(6) : parent.modelData
                textFormat: Text.PlainText
                wrapMode: Text.Wrap
                font { pixelSize: 22; bold: form.page === MainForm.ContinutPachet && !parent.isInside }
            }
            Rectangle {
                width: parent.width
                height: 1
                color: "#8a98a5"
                anchors.bottom: parent.bottom
            }
        }
    }
}
