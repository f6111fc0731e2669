import QtQuick
import "controls"

// What the device is set up for; in its place the orders that a code may mean.
ListView {
    id: menu

    readonly property bool hasCandidates: form.candidates.length > 0

    model: hasCandidates ? form.candidates : form.menu
    spacing: 6
    boundsBehavior: Flickable.StopAtBounds

    header: Label {
        width: menu.width
        height: !text ? 0 : menu.hasCandidates ? 34 : 68
        text: menu.hasCandidates ? say("Alegeți comanda")
            : menu.count === 0 ? say("Configurația acestui dispozitiv nu permite nicio operație.")
            : ""
        font.bold: true
    }
    delegate: BigButton {
        required property var modelData
        width: menu.width - (mark.visible ? Look.gap : 0)
        height: 64
        leadsOn: true
        text: modelData.text || modelData
        onClicked: modelData.option ? form.Choose(modelData.option)
                                    : form.CautaLocatiiComanda(modelData)
    }

    ScrollMark { id: mark; view: menu }
}
