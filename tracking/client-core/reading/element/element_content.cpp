#include "tracking/client-core/reading/element/element_content.h"

#include "foundation/schema/period_names.h"
#include "platform/data/row_reader.h"
#include "platform/data/spelling.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/schema/tables.h"

namespace {

/// The workstation's documents for elements of the found kind.
struct TDocuments {
    const QList<int>& Numbers;
    const QList<TOVBorder>& Borders;
    /// The element's column that names the table with its documents; null where they stand in the
    /// element's own row.
    const char* TableColumn;
};

TDocuments DocumentsOf(const TFoundElement& found, const TPost& post) {
    if (!found.GasitTermopane().isEmpty())
        return {post.NrDocTerm, post.DocTermBorder, nullptr};
    if (!found.GasitAccesorii().isEmpty())
        return {post.NrDocAcc, post.DocAccBorder, "NumeFisAccesorii2"};
    return {post.NrDocFer, post.DocFerBorder, "NumeFisFerestre2"};
}

/// The number that a workstation's list has there; 0 when there is none, or no such column.
int NumberAt(const QList<int>& numbers, int index, int most) {
    const int number = numbers.value(index);
    return number <= most ? number : 0;
}

} // namespace

// Documents and pictures

QByteArray TElementContent::Document(int index) {
    const TDocuments documents = DocumentsOf(FFound, FPost);
    const int number = NumberAt(documents.Numbers, index, NrMaximDocumente);
    TRowKey row = FFound.FerAccTerm();
    if (number <= 0 || row.IsEmpty())
        return {};
    if (documents.TableColumn) {
        const QString table = FFound.uqFerAccTerm().FieldByName(documents.TableColumn).AsString();
        const QString name = table.section('.', -1);
        // The week may be new; the documents of old ones may have been dropped.
        if (!IsPlainName(name) ||
            !(FConnection.TableExists_Tarkon(name) || FConnection.TableExists_Tarkon(name, true)))
            return {};
        row.Table = FConnection.SQL_DB_Tarkon() + name;
    }
    return ReadBlob(FConnection.ucDL(), row, QString("Doc%1").arg(number));
}

TOVBorder TElementContent::DocumentBorder(int index) const {
    const TDocuments documents = DocumentsOf(FFound, FPost);
    return documents.Borders.value(documents.Numbers.value(index) - 1);
}

QByteArray TElementContent::Image(int index) {
    const int number = NumberAt(FPost.NrImg, index, NrMaximImagini);
    if (number <= 0)
        return ReadBlob(FConnection.ucDL(), FFound.FerAccTerm(), "Img1Baza");
    return ReadBlob(FConnection.ucDL(), FFound.Profil(), QString("Img%1").arg(number));
}

QByteArray TElementContent::OptimisationReport(bool second) {
    if (FFound.Profil().IsEmpty() || FFound.FerAccTerm().IsEmpty())
        return {};
    const QVariant file = FFound.uqProfil().FieldByName("NrFisierCNC").Value(),
                   number = FFound.uqProfil().FieldByName("NrOpti").Value();
    if (file.isNull() || number.isNull())
        return {};
    // The numbers start anew each month, so the optimisation must be one of the element's offer.
    const QString offer = FFound.uqFerAccTerm().FieldByName("CodUnicOferta").AsString();
    const QVariantList key{file, number, "%|" + offer + "|%"};
    const auto find = [&](const QString& table) {
        const char* column = second ? "Opti2_PDF" : "Opti_NDR";
        TRowReader rows(FConnection.ucDL(),
                        QString("SELECT %1 FROM %2 WHERE NrFisierCNC=:1 AND NrOpti=:2 AND "
                                "CoduriUniceOferta LIKE :3")
                            .arg(column, table),
                        key);
        return rows.Next() ? std::optional(rows.Row().AsBytes(0)) : std::nullopt;
    };
    const QDate today = FConnection.DataDePeServer().date();
    for (int months = 0; months < 12; ++months) {
        const QString table = MonthlyName("Optimizari", today.addMonths(-months));
        if (FConnection.TableExists_DL(table)) {
            if (const auto report = find(table))
                return *report;
        }
    }
    // The month's first optimisation may have made its table just now.
    const QString newest = MonthlyName("Optimizari", today);
    const bool isNew =
        !FConnection.TableExists_DL(newest) && FConnection.TableExists_DL(newest, true);
    return isNew ? find(newest).value_or(QByteArray()) : QByteArray();
}

// Texts

/// "R12 - Cercevea 1", for what the window is put together from.
QStringList TElementContent::LocationsOfParts() {
    const TOVTarkonTableNames& names = FConnection.TblNames();
    QStringList lines;
    const auto add = [&](const QString& table, const QString& number, int first) {
        const TRowKey parts = FFound.KeyBy({"IDUnicOferta", "CodUnicElement"}, table);
        if (parts.IsEmpty())
            return;
        TRowReader rows(
            FConnection.ucDL(),
            "SELECT Locatie,Denumire FROM " + parts.Table + " WHERE " + parts.Condition +
                QString(" AND Locatie<>'' AND %1>=%2 ORDER BY %1").arg(number).arg(first),
            parts.Values);
        while (rows.Next())
            lines.append(rows.Row().AsString(0) + " - " + rows.Row().AsString(1));
    };
    add(names.Rame, "NrRama", 1); // without the outer frame
    add(names.ProfileUnice, "IDUnicProfil", 0);
    return lines;
}

QString TElementContent::Text() {
    if (FFound.FerAccTerm().IsEmpty())
        return {};
    const TQuery& element = FFound.uqFerAccTerm();
    QStringList lines{element.FieldByName("Denumire").AsString()};
    for (const int number : FPost.NrText) {
        if (const TField* text = element.FindField(QString("Text%1").arg(number)))
            lines.append(text->AsString());
    }
    lines.append(
        QString::fromUtf8(ReadBlob(FConnection.ucDL(), FFound.Profil(), "TexteSuplimentare")));
    if (FPost.LocatiiCcvBandou && !FFound.GasitFerestre().isEmpty())
        lines += LocationsOfParts();
    lines.removeAll({});
    return lines.join("\r\n");
}

QString TElementContent::Text20(const QString& prefix) {
    if (FFound.FerAccTerm().IsEmpty())
        return {};
    const QString text = FFound.uqFerAccTerm().FieldByName("Text20").AsString();
    return text.isEmpty() ? prefix : text;
}
