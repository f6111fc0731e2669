// What a read writes, and how it is taken back.

#include "foundation/translation/messages.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/registration/locations.h"
#include "tracking/client-core/reading/registration/registration.h"
#include "tracking/schema/tables.h"

namespace {

QString PostColumn(int number) {
    return "Post" + QString::number(number);
}

/// The columns of the workstation's read.
QString ReadColumns(int number) {
    return QString("Post%1,Post%1Secundar,Post%1Data").arg(number);
}

bool IsUser(const QString& value) {
    return !value.isEmpty() && value != PostNecitit && value != PostTrecutAutomat;
}

} // namespace

/// The columns of the workstations that an element has passed when it is read here.
QStringList TRegistration::PostsBefore() const {
    QStringList columns;
    for (int i = 0; i < PosturiAuto.indexOf(NrPost); ++i) {
        const QString column = PostColumn(PosturiAuto[i]);
        if (PosturiAuto[i] >= 1 && PosturiAuto[i] <= NrMaximPosturi && !columns.contains(column))
            columns.append(column);
    }
    return columns;
}

/// Who had read it here before, as a text; empty for nobody. Raises Exception when the read belongs
/// to somebody else.
QString TRegistration::CheckEarlierRead(const TDataSet& row, const QDateTime& time) const {
    const QString post = PostColumn(NrPost);
    const QString user = row.FieldByName(post).AsString(), reader = FConnection.UserNameTarkon();
    const QDateTime readAt = row.FieldByName(post + "Data").AsDateTime();
    if (!IsUser(user) || (readAt == time && user == reader)) // this read, carried out again
        return {};
    const QString text =
        FormatText(FTexts.rsCititDejaDeXX, {user, readAt.toString("dd.MM.yyyy HH:mm")});
    const QStringList owners{user, row.FieldByName(post + "Secundar").AsString()};
    if (FPost.BlocarePeUtilizator && !owners.contains(reader, Qt::CaseInsensitive))
        throw Exception(text);
    return text;
}

void TRegistration::MarkRead(TRowUpdate& update, const QDateTime& time) const {
    const QString post = PostColumn(NrPost);
    const QString secondUser = FConnection.SecondUserTarkon().UserName;
    update.Set(post, FConnection.UserNameTarkon());
    update.Set(post + "Secundar", secondUser.isEmpty() ? QVariant() : secondUser);
    update.Set(post + "Data", time);
    update.Set(post + "Statie", Statie);
    for (const QString& before : PostsBefore()) {
        const QString sql =
            "CASE WHEN " + before + '=' + update.Place(PostNecitit) + " THEN %1 ELSE %2 END";
        update.SetSQL(before + "Data", sql.arg(update.Place(time), before + "Data"));
        update.SetSQL(before + "Statie", sql.arg(update.Place(Statie), before + "Statie"));
        // Last, since the others ask for it
        update.SetSQL(before, sql.arg(update.Place(PostTrecutAutomat), before));
    }
}

TpnlMesajMare TRegistration::Citeste(const QStringList& answers) {
    const TRowKey element = FFound.FerAccTerm(), counted = CountedRow();
    QString earlierRead;
    TpnlMesajMare answer{true, FormatText(FTexts.rsXOK, {Denumire()}), 0, true};
    const QString columns = ReadColumns(NrPost) + ',' + LocationColumns;
    Change("READ", answer, counted, columns, [&](const QDateTime& time, const TDataSet& row) {
        earlierRead = CheckEarlierRead(row, time);
        for (const TRowKey& key : FoundRows()) {
            TRowUpdate update(key);
            MarkRead(update, time);
            if (key == counted && !Locatie.isEmpty())
                SetLocatie(update, row, Locatie, FConnection.UserNameTarkon(), time);
            if (key == element) {
                for (int i = 0; i < std::min(answers.size(), FPost.SListNrIntreb.size()); ++i)
                    update.Set("Raspuns" + QString::number(FPost.SListNrIntreb[i]), answers[i]);
            }
            update.ExecuteLater(FConnection.ucDL());
        }
    });
    if (!earlierRead.isEmpty())
        answer.AddNotice(earlierRead);
    if (!FFound.uqFerAccTerm().FieldByName("Defect_user").IsNull())
        answer.AddNotice(FTexts.rsProdusulEsteDefect);
    return answer;
}

void TRegistration::ClearRead(const TRowKey& key, const QDateTime& readAt) const {
    const QString post = PostColumn(NrPost);
    TRowUpdate update(key);
    update.Set(post, PostNecitit);
    for (const char* detail : {"Secundar", "Data", "Statie"})
        update.Set(post + detail, {});
    for (const QString& before : PostsBefore()) {
        // MySQL sees the first column as it has just been set.
        const QString unread = update.Place(PostNecitit);
        const QString sql = "CASE WHEN " + before + " IN (" + update.Place(PostTrecutAutomat) +
                            ',' + unread + ") AND " + before + "Data=" + update.Place(readAt) +
                            " THEN %1 ELSE %2 END";
        update.SetSQL(before, sql.arg(unread, before));
        update.SetSQL(before + "Statie", sql.arg("NULL", before + "Statie"));
        update.SetSQL(before + "Data", sql.arg("NULL", before + "Data"));
    }
    update.ExecuteLater(FConnection.ucDL());
}

TpnlMesajMare TRegistration::Anuleaza() {
    const TRowKey element = FFound.FerAccTerm(), counted = CountedRow();
    TpnlMesajMare answer{true, FormatText(FTexts.rsXAnulat, {Denumire()}), 3, false};
    const QString columns = ReadColumns(NrPost);
    Change("CANCEL", answer, counted, columns, [&](const QDateTime& time, const TDataSet& row) {
        CheckEarlierRead(row, time);
        const QDateTime readAt = row.FieldByName(PostColumn(NrPost) + "Data").AsDateTime();
        for (const TRowKey& key : FoundRows()) {
            if (key != element)
                ClearRead(key, readAt);
        }
        // An element stays read while another frame or profile of it is.
        const QString others =
            QString("SELECT COUNT(*) FROM %1 WHERE %2 AND %3<>'%4'")
                .arg(counted.Table, element.Condition, PostColumn(NrPost), PostNecitit);
        if (counted == element ||
            FConnection.ucDL().QueryValue(others, element.Values).toInt() == 0)
            ClearRead(element, readAt);
    });
    return answer;
}
