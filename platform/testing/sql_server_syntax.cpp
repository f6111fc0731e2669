/*
 * Sends the statements to a Node script as a JSON array and returns what it prints.
 */
#include "platform/testing/sql_server_syntax.h"

#include "platform/base/errors.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QProcess>

QString SqlServerSyntaxErrors(const QStringList& statements) {
    QProcess node;
    node.start("node", {SQL_SERVER_SYNTAX "/check.js"});
    node.write(QJsonDocument(QJsonArray::fromStringList(statements)).toJson());
    node.closeWriteChannel();
    if (!node.waitForFinished(60'000))
        throw Exception("node didn't answer: " + node.errorString());
    const QString answer = QString::fromUtf8(node.readAllStandardOutput());
    // A failing exit with output is a regular answer, the errors found. Only one without output
    // means that the script itself couldn't run.
    if (node.exitCode() != 0 && answer.isEmpty())
        throw Exception(QString::fromUtf8(node.readAllStandardError()) +
                        "\ntools/install installs what it needs");
    return answer;
}
