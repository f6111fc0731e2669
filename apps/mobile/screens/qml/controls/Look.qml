pragma Singleton
import QtQuick

// Colours and sizes. Pages are laid out 360 wide, and then scaled to the screen.
QtObject {
    readonly property color background: "#eef1f4"
    readonly property color surface: "#ffffff"
    readonly property color text: "#1d2730"
    readonly property color mutedText: "#52606c"
    readonly property color line: "#d5dbe1"
    readonly property color border: "#8794a0"
    readonly property color toolbar: "#17324a"
    readonly property color accent: "#1f6691"
    readonly property color pressed: "#cfe3f1"
    readonly property color warning: "#ffcc00"
    readonly property color done: "#dcefe2"
    readonly property color refusal: "#b3261e"

    readonly property int gap: 8
    readonly property int radius: 6
    readonly property int touch: 52 // what a glove hits
}
