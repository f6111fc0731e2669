/*
 * Reads an order's elements of one kind into a list in memory, where the three columns of each
 * workstation's read become one text. Citeste builds the statement, MakeColumns derives the list's
 * columns and FSources from the fields that come back, and the rows are copied by way of FSources.
 * This works only while the statement keeps the reads in one block, right behind the first
 * columns.
 */
#include "tracking/client-core/view/internal/element_list.h"

#include "foundation/schema/period_names.h"
#include "platform/data/row_reader.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/schema/tables.h"

#include <QLocale>
#include <QRegularExpression>

namespace {

constexpr char FieldsOfAll[] =
    "Defect_user,Defect_date,Defect_Info,DefectCorectat_user,DefectCorectat_date,LocatiiTrecute,"
    "Data,CodCicluProd,CodUnicElement";

// Must match the number of columns that Citeste asks for per workstation.
constexpr int ColumnsOfRead = 3; ///< the user, a second one, the time

bool IsUser(const QString& name) {
    return !name.isEmpty() && name != PostNecitit;
}

/// In the user's order. The year is told only when a window comes back after more than one.
QString ShortTime(const QDateTime& time, const QDateTime& launched) {
    static const QRegularExpression year("\\W*y+\\W*");
    // Takes the year out together with the separators around it: "dd.MM.yy" becomes "dd.MM".
    const QLocale locale;
    QString date = locale.dateFormat(QLocale::ShortFormat);
    if (!launched.isValid() || time < launched.addYears(1))
        date.remove(year);
    return locale.toString(time, date + " HH:mm");
}

/// A read out of three columns: "Popa I. + Ionescu M. 12.03 14:05". Null when there is none.
QVariant ReadText(const TRowView& row, int column, const QDateTime& launched) {
    const QString user = row.AsString(column);
    // The first user decides: without one the read counts as missing, whatever the other two
    // columns hold.
    if (!IsUser(user))
        return {};
    QString text = user;
    if (const QString second = row.AsString(column + 1); IsUser(second))
        text += " + " + second;
    if (const QDateTime time = row.AsDateTime(column + 2); time.isValid())
        text += ' ' + ShortTime(time, launched);
    return text;
}

} // namespace

bool TListaElemente::MakeColumns(const TFieldDefs& fields, int firstRead, int readCount) {
    TFieldDefs columns{{"NrCrt", TFieldKind::Int32}};
    FSources.clear();
    for (int i = 0; i < fields.Count();) {
        // With five first columns and two workstations, columns 5 to 7 become source 5, columns 8
        // to 10 source 6, and column 11 source 7. The text takes the name of the first of its
        // three columns.
        const bool isRead = i >= firstRead && i < firstRead + readCount * ColumnsOfRead;
        FSources.push_back({i, isRead});
        columns.Add(fields[i].Name, isRead ? TFieldKind::WideString : fields[i].Kind,
                    isRead ? 80 : fields[i].Size);
        i += isRead ? ColumnsOfRead : 1;
    }
    if (Randuri.Active() && Randuri.FieldDefs() == columns) {
        Randuri.EmptyDataSet();
        return false;
    }
    Randuri.Close();
    Randuri.FieldDefs() = columns;
    Randuri.CreateDataSet();
    return true;
}

bool TListaElemente::Citeste(TOVConnection& connection, const TComandaCurenta& order,
                             const TPosturiWatch& workstations, bool withoutMountedOnes) {
    const QStringList first = QString(FFel.PrimeleCampuri).split(',');
    const int readCount = workstations.Posturi_High() + 1;
    QStringList fields = first;
    for (int i = 0; i < readCount; ++i)
        fields.append(QString("Post%1,Post%1Secundar,Post%1Data").arg(workstations.GetPost(i).Cod));
    // Some kinds have no further columns; an empty part would leave two commas in a row in the
    // statement.
    fields += QString(FFel.AlteCampuri).split(',', Qt::SkipEmptyParts);
    fields.append(FieldsOfAll);
    // The order's identifier is bound as a parameter. Set withoutMountedOnes only for kinds whose
    // table has LivrarePeFer; CitesteListe does so for accessories and termopane.
    FSQL = "SELECT " + fields.join(',') + " FROM " +
           YearlyName(connection.TblNames().*FFel.Tabel, order.An) + " WHERE IDUnicOferta=:1" +
           (withoutMountedOnes ? " AND (LivrarePeFer IS NULL OR LivrarePeFer='')" : "") +
           " ORDER BY " + first[0] + ",CodUnicElement";

    TRowReader rows(connection.ucDL(), FSQL, {order.IDUnicOferta});
    const int launchedAt = rows.Fields().IndexOf("Data");
    // Keeps attached controls from following each appended row.
    const TControlsDisabler disabler(Randuri);
    Randuri.SetFiltered(false); // the filter knows the columns that there were
    const bool hasNewColumns = MakeColumns(rows.Fields(), int(first.size()), readCount);
    for (int number = 0; rows.Next(); ++number) {
        const TRowView row = rows.Row();
        const QDateTime launched = row.AsDateTime(launchedAt);
        Randuri.Append();
        Randuri.Field(0).SetValue(number);
        for (size_t i = 0; i < FSources.size(); ++i) {
            // Field 0 is NrCrt, so source i fills field i + 1.
            const auto [column, isRead] = FSources[i];
            Randuri.Field(int(i) + 1)
                .SetValue(isRead ? ReadText(row, column, launched) : row.Value(column));
        }
        Randuri.Post();
    }
    Randuri.First();
    return hasNewColumns;
}
