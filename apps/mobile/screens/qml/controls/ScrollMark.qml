import QtQuick

// Shows that a list goes on, and where in it one is.
Rectangle {
    required property Flickable view

    parent: view
    visible: view.visibleArea.heightRatio < 1
    x: view.width - width
    y: view.visibleArea.yPosition * view.height
    width: 4
    height: view.visibleArea.heightRatio * view.height
    radius: 2
    color: Look.accent
}
