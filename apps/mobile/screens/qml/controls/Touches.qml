import QtQuick

// What a finger touches. Each finger counts by itself: quick touches, overlapping ones, and one that
// rests beside them. A touch is meant for what the worker has seen, so it does nothing when the page
// has just come, or comes while the finger is down. A double touch of anything but a key is one.
MultiPointTouchArea {
    id: area

    property bool whenPressed: false // as keys do; otherwise when the finger is taken away
    readonly property bool isPressed: fingers > 0
    property int fingers: 0
    signal touched()

    property var began: ({}) // by finger: the page that it touched

    function isInside(point) {
        return point.x >= 0 && point.y >= 0 && point.x < width && point.y < height
    }

    onPressed: points => {
        fingers += points.length
        for (const point of points) {
            began[point.pointId] = window.isSettled ? window.pageNumber : -1
            if (whenPressed && window.isSettled)
                touched()
        }
    }
    onReleased: points => {
        fingers -= points.length
        for (const point of points)
            if (!whenPressed && !doubled.running && began[point.pointId] === window.pageNumber
                    && isInside(point)) {
                doubled.restart()
                touched()
            }
    }
    onCanceled: points => fingers -= points.length

    Timer { id: doubled; interval: 300 }
}
