import QtQuick
import "controls"

Item {
    Rectangle {
        id: strip
        width: parent.width
        height: Look.touch + 4
        color: Look.toolbar
        Label {
            x: Look.gap
            height: parent.height
            text: "Orvanta 17"
            color: Look.surface
            font { pixelSize: 19; bold: true }
        }
        BigButton {
            x: parent.width - width - Look.gap
            y: 2
            width: 160
            strong: true
            textSize: 17
            text: settings.forAdministrator ? say("Schimbă parola") : say("Setări")
            onClicked: settings.AdministratorOrPassword()
        }
    }
    Rectangle { x: parent.width - 1; width: 1; height: parent.height; color: Look.border }

    Flickable {
        id: view
        anchors { fill: parent; topMargin: strip.height; rightMargin: 2 }
        contentHeight: column.height + 2 * Look.gap
        clip: true
        boundsBehavior: Flickable.StopAtBounds

        Column {
            id: column
            x: Look.gap
            y: Look.gap
            width: view.width - 2 * Look.gap
            spacing: 12

            // First, since it is what the button above has just been touched for.
            Column {
                visible: settings.forAdministrator
                width: parent.width
                spacing: 12
                onVisibleChanged: view.contentY = 0

                Setting {
                    title: say("Server")
                    value: settings.hostName || "…"
                    onClicked: settings.AskForHostName()
                }
                Setting {
                    title: say("Parola serverului")
                    value: settings.hasServerPassword ? "••••••••" : "…"
                    onClicked: settings.AskForServerPassword()
                }
                Option {
                    title: say("Scaner")
                    choices: [say("Intern"), "Zebra"]
                    current: settings.usesCamera ? 0 : 1
                    onChosen: index => settings.usesCamera = index === 0
                }
                Setting {
                    title: say("Logout automat în caz de inactivitate după")
                    value: settings.logoutMinutes > 0
                           ? say("%s minute").replace("%s", settings.logoutMinutes)
                           : say("Niciodată")
                    onClicked: settings.AskForLogoutMinutes()
                }
                Option {
                    title: say("Logout la părăsirea aplicației")
                    choices: [say("Da"), say("Nu")]
                    current: settings.logoutOnLeaving ? 0 : 1
                    onChosen: index => settings.logoutOnLeaving = index === 0
                }
            }
            Option {
                title: say("Limbă")
                choices: texts.languages
                current: texts.languages.indexOf(texts.language)
                onChosen: index => settings.SetLanguage(texts.languages[index])
            }
            Option {
                visible: settings.configurations.length > 0
                title: say("Configurație")
                columns: 1
                choices: settings.configurations
                current: settings.configuration
                onChosen: index => settings.configuration = index
            }
        }
    }
    ScrollMark { view: view }
}
