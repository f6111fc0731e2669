/*
 * Reads the settings documents of the machines, lays variants over them and counts the files
 * written for them. A variant is stored as rows of column name and text. Merging converts each
 * text to the kind of its column and puts the results into a query whose updates are cached, so
 * the document's own row stays as it is. The file counter is changed by single UPDATE statements
 * on the database and not through an open query, so that several users can share it.
 */
#include "engine/designdb/workshop/machine_settings.h"

#include "engine/core/engine_base.h"
#include "engine/designdb/database.h"
#include "engine/designdb/statements.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"

#include <QRegularExpression>

namespace {

QStringList FirstColumnOf(TDateLoc& db, const QString& sql, const QVariantList& values = {}) {
    TQuery rows(db.ucDL);
    OpenQuery(rows, sql, values);
    // Sorted by the query object and not by the SQL text, so callers pass statements without ORDER
    // BY.
    rows.SetIndexFieldNames(rows.Field(0).Name());
    QStringList texts;
    for (rows.First(); !rows.Eof(); rows.Next())
        texts.append(rows.Field(0).AsString());
    return texts;
}

/// Variants keep every value as a text.
QVariant ValueForColumn(const TField& column, const TField& text) {
    // The kind of the target column decides. "2.25" becomes a number for a numeric column, an
    // empty text becomes null there, and a text column takes the value unchanged.
    if (!IsNumberKind(column.Kind()))
        return text.Value();
    if (text.AsString().isEmpty())
        return {};
    if (IsWholeNumberKind(column.Kind()))
        return TextInInt64(text.AsString());
    return TextInRealCuSetari(text.AsString());
}

// The way back from ValueForColumn: a null stays null, and 3.0 is noted as "3".
QVariant TextOfColumn(const TField& column) {
    if (column.IsNull())
        return {};
    return IsNumberKind(column.Kind()) ? RealInTextCuPunct(column.AsFloat()) : column.AsString();
}

} // namespace

QStringList CreazaListaSetariMasini(TDateLoc& db) {
    return FirstColumnOf(db, "SELECT DenumireDoc FROM SetariMasini");
}

QStringList CreazaListaVarianteSetariMasini(TDateLoc& db, const QString& document) {
    // Put in front after the sorting, so the document itself stays first whatever the variants are
    // called.
    return QStringList(db.FOVEng.RS().rsBaza) +
           FirstColumnOf(db,
                         "SELECT DISTINCT Varianta FROM SetariMasini_Variante WHERE DenumireDoc=:1",
                         {document});
}

std::unique_ptr<TQuery> CreazaUniQuerySetariMasini(TDateLoc& db, const QString& document) {
    auto query = std::make_unique<TQuery>(db.ucDL);
    // Names the table and its key, so that callers can also write through the query they get.
    query->SetUpdateTable("SetariMasini", "DenumireDoc");
    try {
        // COALESCE lets an empty name find a document whose name is null, which a plain comparison
        // would never match.
        if (OpenQuery(*query, "SELECT * FROM SetariMasini WHERE COALESCE(DenumireDoc, '')=:1",
                      {document}))
            return query;
    } catch (const EDatabaseError& error) {
        LogUnlessConnectionLost(db.FOVEng, error);
    }
    return nullptr;
}

std::unique_ptr<TQuery> CreazaUniQuerySetariMasiniCuVar(TDateLoc& db, const QString& document,
                                                        const QString& variant,
                                                        const TOptiuniVarianta& options) {
    auto merged = CreazaUniQuerySetariMasini(db, document);
    // Null stays null here, and without a variant the query is returned as an ordinary one,
    // without cached updates.
    if (!merged || variant.isEmpty())
        return merged;
    TQuery changes(db.ucDL);
    changes.SetUpdateTable("SetariMasini_Variante", "DenumireDoc;Varianta;NumeCamp");
    if (!OpenQuery(changes,
                   "SELECT * FROM SetariMasini_Variante WHERE DenumireDoc=:1 AND Varianta=:2",
                   {document, variant}))
        return options.IntoarceChiarDacaNuExistaVarianta ? std::move(merged) : nullptr;

    merged->SetCachedUpdates(true); // and they are never applied
    merged->Open();
    TRowValues values;
    // Runs backwards because rows are deleted on the way: removing row 3 of 4 leaves the numbers
    // of rows 1 and 2 as they were.
    for (int row = changes.RecordCount(); row >= 1; --row) {
        changes.SetRecNo(row);
        const TField* column = merged->FindField(changes.FieldByName("NumeCamp").AsString());
        if (!column) {
            changes.Delete();
            continue;
        }
        // Collected first and applied after the loop. Until then the merged row still holds the
        // document's own values, which TextOfColumn needs for ValoareBaza, and a value that can't
        // be converted raises before that row is touched.
        values.append({column->Name(), ValueForColumn(*column, changes.FieldByName("Valoare"))});
        if (options.ActualizeazaValoareBazaInVar)
            ChangeRow(changes, {{"ValoareBaza", TextOfColumn(*column)}});
    }
    ChangeRow(*merged, values);
    return merged;
}

int IntoarceSiIncrementeaza_NumarFisierCNC_utSetariCNCDeb(TDateLoc& db, const QString& document) {
    // The UPDATE comes first, so its lock on the row makes the next caller wait until this one has
    // read its number and committed. A null counter stays null when 1 is added, and comes out as
    // 0.
    TTransaction transaction(db.ucDL);
    db.ucDL.Execute("UPDATE SetariMasini SET NrExportCNC=NrExportCNC+1 WHERE DenumireDoc=:1",
                    {document});
    const QVariant number =
        db.ucDL.QueryValue("SELECT NrExportCNC FROM SetariMasini WHERE DenumireDoc=:1", {document});
    transaction.Commit();
    return number.toInt();
}

void DecrementeazaDacaELaFel_NumarFisierCNC_cdsSetariCNCDeb(TDateLoc& db, const QString& document,
                                                            int nrFisier) {
    // Comparison and change are one statement. With the counter at 2, giving back 1 matches no
    // row, while giving back 2 sets it to 1.
    db.ucDL.Execute(
        "UPDATE SetariMasini SET NrExportCNC=NrExportCNC-1 WHERE DenumireDoc=:1 AND NrExportCNC=:2",
        {document, nrFisier});
}

void Salveaza_NumarFisierCNC_cdsSetariCNCDeb(TDateLoc& db, const QString& document, int nrFisier) {
    // Sets the counter without comparing, so it can also go back to numbers already used.
    db.ucDL.Execute("UPDATE SetariMasini SET NrExportCNC=:2 WHERE DenumireDoc=:1",
                    {document, nrFisier});
}

void utSetariCNCDebAfterInsert(TDataSet& documents) {
    // Patterns of the columns' names.
    const std::pair<QString, QVariant> usualValues[] = {
        {"Deb_GrosimeDisc", 3.0},
        {"Deb_GrosimeDiscDubla|OptiPr.*", "X"},
        {"Domeniu1", 300},
        {"Domeniu2", 4000},
        {"Domeniu1[XY]_Sudura.?", 400},
        {"Domeniu2[XY]_Sudura.?", 3000},
        {"OVTarkon_Img1Pr_TipCotaManer", 4},
        {"NrExportCNC.*|Deb_PierdereLa.*|Deb_AdausLaNereg90(_Unghiuri)?|Deb_.*_U1(_2)?", 0},
        {"Deb_.*_U2(_2)?", 180},
        {"DenumireDoc|Grupe|LocSalvareCNC.*|CentruP_LocSalvareCNC[23]?|Sertar(?!Bagheta).*|Sudura_."
         "*|"
         "Deb_LMT2_.*|Deb_Exclude(Complet|Totul).*|Deb_EticNuSeListeazaLaDebitare",
         ""},
    };
    // A pattern must match the whole name, in any case of letters. Where several patterns fit a
    // column the later one wins, so their order matters. Columns that fit none are left alone,
    // such as those that begin with SertarBagheta.
    for (const auto& [pattern, value] : usualValues) {
        const QRegularExpression names(QRegularExpression::anchoredPattern(pattern),
                                       QRegularExpression::CaseInsensitiveOption);
        for (int index = 0; index < documents.FieldCount(); ++index)
            if (TField& field = documents.Field(index); names.match(field.Name()).hasMatch())
                field.SetValue(value);
    }
}
