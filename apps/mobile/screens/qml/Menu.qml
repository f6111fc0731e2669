import QtQuick

ListView {
    model: form.candidates.length > 0 ? form.candidates : form.menu
    spacing: 10
    clip: true
    boundsBehavior: Flickable.StopAtBounds

    delegate: BigButton {
        required property var modelData
        width: ListView.view.width
        height: 72
        align: Text.AlignLeft
        text: modelData.text || modelData
        onClicked: modelData.option ? form.Choose(modelData.option)
                                    : form.CautaLocatiiComanda(modelData)
    }
}
