import QtQuick

Flickable {
    contentHeight: column.height
    clip: true
    boundsBehavior: Flickable.StopAtBounds

    Column {
        id: column
        width: parent.width
        spacing: 18

        Option {
            title: say("Limbă")
            choices: texts.languages
            current: texts.languages.indexOf(texts.language)
            onChosen: index => texts.language = texts.languages[index]
        }
        Option {
            visible: settings.configurations.length > 0
            title: say("Configurație")
            choices: settings.configurations
            current: settings.configuration
            onChosen: index => settings.configuration = index
        }
        BigButton {
            width: parent.width
            text: settings.forAdministrator ? say("Schimbă parola") : say("Setări")
            onClicked: settings.AdministratorOrPassword()
        }
        Column {
            visible: settings.forAdministrator
            width: parent.width
            spacing: 18

            Setting {
                title: say("Server")
                value: settings.hostName
                onEdited: text => settings.hostName = text
            }
            Setting {
                title: say("Parola serverului")
                hidden: true
                value: settings.serverPassword
                onEdited: text => settings.serverPassword = text
            }
            Option {
                title: say("Scaner")
                choices: [say("Intern"), "Zebra"]
                current: settings.usesCamera ? 0 : 1
                onChosen: index => settings.usesCamera = index === 0
            }
            Setting {
                title: say("Logout automat în caz de inactivitate după (minute)")
                numbers: true
                value: settings.logoutMinutes
                onEdited: text => settings.logoutMinutes = Number(text)
            }
            Option {
                title: say("Logout la părăsirea aplicației")
                choices: [say("Da"), say("Nu")]
                current: settings.logoutOnLeaving ? 0 : 1
                onChosen: index => settings.logoutOnLeaving = index === 0
            }
        }
    }
}
