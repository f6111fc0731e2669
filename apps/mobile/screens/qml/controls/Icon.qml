import QtQuick

// A sign of a few strokes, so that no font has to have it.
Item {
    id: icon

    property string name
    property color color: Look.text

    // From x, y to x, y, in a square of 24
    readonly property var strokes: ({
        back: [[15, 5, 8, 12], [8, 12, 15, 19]],
        forward: [[9, 5, 16, 12], [16, 12, 9, 19]],
        settings: [[4, 6, 20, 6], [4, 12, 20, 12], [4, 18, 20, 18]],
        done: [[3, 13, 9, 19], [9, 19, 21, 6]],
        next: [[3, 12, 21, 12], [14, 5, 21, 12], [14, 19, 21, 12]],
        refused: [[5, 5, 19, 19], [19, 5, 5, 19]],
        erase: [[3, 12, 21, 12], [10, 5, 3, 12], [10, 19, 3, 12]],
        shift: [[12, 4, 12, 20], [5, 11, 12, 4], [19, 11, 12, 4]],
        barcode: [[2, 5, 2, 19], [8, 5, 8, 19], [12, 5, 12, 19], [18, 5, 18, 19], [22, 5, 22, 19]]
    })[name] || []

    width: 24
    height: width

    Repeater {
        model: icon.strokes
        Rectangle {
            required property var modelData
            readonly property real unit: icon.width / 24
            readonly property real dx: (modelData[2] - modelData[0]) * unit
            readonly property real dy: (modelData[3] - modelData[1]) * unit

            height: 3 * unit
            width: Math.hypot(dx, dy) + height
            x: modelData[0] * unit + (dx - width) / 2
            y: modelData[1] * unit + (dy - height) / 2
            rotation: Math.atan2(dy, dx) * 180 / Math.PI
            radius: height / 2
            antialiasing: true
            color: icon.color
        }
    }
}
