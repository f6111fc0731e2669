import QtQuick
import Pocklet
import "controls"

// The lines that the server has answered, drawn as what they are: a line of underscores parts what
// is still to load from what is loaded, an arrow marks the elements of the order above them.
ListView {
    id: items

    readonly property var rows: {
        const lines = Array.from(form.items)
        const title = text => ({ text: text, isTitle: true })
        if (form.page === MainForm.ContinutPachet)
            return lines.filter(line => line).map(
                line => line.startsWith("   -> ") ? { text: line.substring(6) } : title(line))
        if (form.page !== MainForm.Livrare || form.message === "Error")
            return lines.map(line => ({ text: line.replace(/^ - /, "-- - ") }))
        const divider = lines.findIndex(line => line.startsWith("______"))
        const part = (name, lines, isLoaded) => lines.length === 0 ? []
            : [title(say(name) + ": " + lines.length),
               ...lines.map(line => ({ text: line, isLoaded: isLoaded }))]
        return divider < 0 ? part("De încărcat", lines, false)
                           : [...part("De încărcat", lines.slice(0, divider), false),
                              ...part("Încărcat", lines.slice(divider + 1), true)]
    }

    // By their number, so that the list stays where it was scrolled to while only texts change.
    model: rows.length
    clip: true
    boundsBehavior: Flickable.StopAtBounds

    // Pieces are packed one after the other, and the worker looks for the last one.
    function showLast() {
        if (form.page === MainForm.PachetMob)
            Qt.callLater(positionViewAtEnd)
    }
    onCountChanged: showLast()
    onHeightChanged: showLast()

    delegate: Rectangle {
        required property int index
        readonly property var row: items.rows[index] || { text: "" }

        width: items.width
        height: row.text === "" ? Look.gap : line.implicitHeight + 12
        color: row.text === "" ? "transparent"
             : row.isTitle ? Look.line : row.isLoaded ? Look.done : Look.surface
        Label {
            id: line
            anchors { fill: parent; leftMargin: Look.gap; rightMargin: Look.gap }
            text: parent.row.text
            font { pixelSize: 16; bold: !!parent.row.isTitle }
        }
        Rectangle { anchors.bottom: parent.bottom; width: parent.width; height: 1; color: Look.line }
    }

    ScrollMark { view: items }
}
