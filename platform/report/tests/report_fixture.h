/*
 * Runs a report in memory, so that a test needs only short markup, a script and a few rows. A test
 * fills tables, hands the markup to Prepare or ErrorOf, and then reads the result through Texts,
 * Find or Printed. The report asks for datasets by name while it runs, and the constructor's
 * callback answers from Tables, so tables must be added before the report is prepared.
 */
#pragma once

#include "platform/data/client_dataset.h"
#include "platform/report/report.h"
#include "platform/report/views/text/flowing_view.h"
#include "platform/testing/print.h"

#include <gmock/gmock.h>

/// A report with datasets of its own.
class TReportTest : public testing::Test {
protected:
    struct TPrinted {
        int Page;
        QString Name, Text;
        QRectF Box;
    };

    explicit TReportTest(TReportClasses classes = StandardReportClasses())
        : Report(Runtime, std::move(classes)) {
        // The pointer leads into the map itself. Adding other tables doesn't move it, but adding
        // the same name again ends it. An unknown name gives null.
        Report.Host.OnDataSet = [this](const QString& name) {
            return Tables.contains(name) ? &Tables[name] : nullptr;
        };
    }

    TClientDataSet& AddTable(const QString& name, const QStringList& fields,
                             const QList<QVariantList>& rows) {
        Tables.erase(name);
        TClientDataSet& table = Tables[name];
        for (qsizetype field = 0; field < fields.size(); ++field) {
            // The first row alone decides the kinds. A null there, or no rows at all, makes an
            // Int32 field.
            const bool isText = !rows.isEmpty() && rows[0][field].typeId() == QMetaType::QString;
            table.FieldDefs().Add(fields[field], isText ? TFieldKind::WideMemo : TFieldKind::Int32);
        }
        table.CreateDataSet();
        for (const QVariantList& row : rows) {
            table.Append();
            for (int field = 0; field < row.size(); ++field)
                table.Field(field).SetValue(row[field]);
            table.Post();
        }
        // Appending leaves the cursor on the last row.
        table.First();
        return table;
    }

    /// A band of 20 units with one text.
    static QString Band(const QString& kind, int top, const QString& text,
                        const QString& attributes = {}) {
        // The text goes into a single-quoted attribute as it is, so it has to be escaped for XML
        // already and can't hold an apostrophe.
        return QString("<Tfrx%1 Top='%2' Height='20' %3><TfrxMemoView Width='150' Height='20' "
                       "Text='%4'/></Tfrx%1>")
            .arg(kind, QString::number(top), attributes, text);
    }
    /// One without margins, so many units high.
    static QString Page(const QString& content, double height = 1000,
                        const QString& attributes = {}) {
        return QString("<TfrxReportPage PaperHeight='%1' %2>%3</TfrxReportPage>")
            .arg(QString::number(height / ReportUnitsPerMm, 'f', 6), attributes, content);
    }
    bool Prepare(const QString& pages, const QString& script = {}, const QString& attributes = {}) {
        Report.Load(("<TfrxReport " + attributes + '>' + pages + "</TfrxReport>").toUtf8());
        // This comes after Load, because it sets the script of the template just loaded.
        Report.Template().Script = script;
        return Report.Prepare();
    }
    QString ErrorOf(const QString& pages, const QString& script = {}) {
        try {
            Prepare(pages, script);
        } catch (const EReportError& error) {
            return error.Message();
        }
        return "no error";
    }

    std::vector<TPrinted> Printed() const {
        std::vector<TPrinted> printed;
        for (size_t page = 0; page < Report.Pages().size(); ++page) {
            for (const auto& view : Report.Pages()[page].Views) {
                const auto* text = dynamic_cast<const TFlowingView*>(view.get());
                printed.push_back(
                    {int(page), view->Name, text ? text->ShownText() : QString(), view->Box()});
            }
        }
        return printed;
    }
    /// The texts with blanks between them, and "|" between pages.
    QString Texts() const {
        QString texts;
        int page = 0;
        // A page change is noticed by comparing with the page of the text before: "a" and "b" on
        // page 0 and "c" on page 1 give "a b | c".
        for (const TPrinted& text : Printed())
            texts += (texts.isEmpty()                               ? ""
                      : text.Page != std::exchange(page, text.Page) ? " | "
                                                                    : " ") +
                     text.Text;
        return texts;
    }
    // The first match in printing order wins. A miss fails the test but lets it run on with an
    // empty record.
    TPrinted Find(const QString& nameOrText) const {
        for (const TPrinted& printed : Printed()) {
            if (printed.Name == nameOrText || printed.Text == nameOrText)
                return printed;
        }
        ADD_FAILURE() << qPrintable(nameOrText) << " isn't printed: " << qPrintable(Texts());
        return {};
    }

    std::map<QString, TClientDataSet> Tables;
    // Stands before Report, which is constructed with it and must be destroyed first.
    TScriptRuntime Runtime;
    TReport Report;
};
