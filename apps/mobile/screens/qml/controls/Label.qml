import QtQuick

// Text as it is: what comes from a barcode or a table is never markup.
Text {
    color: Look.text
    font { family: "Liberation Sans"; pixelSize: 18 }
    textFormat: Text.PlainText
    wrapMode: Text.Wrap
    verticalAlignment: Text.AlignVCenter
}
