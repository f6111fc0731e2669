// Shows what a template looks like without its program: fills it with made-up rows for the fields
// that it names, and writes a PDF, or a PNG, JPEG, EMF or HTML file.
//
//     render_template FILE OUT.pdf [ROWS]

#include "platform/base/files.h"
#include "platform/data/client_dataset.h"
#include "platform/report/output/html_output.h"
#include "platform/report/output/image_output.h"
#include "platform/report/output/paged_output.h"
#include "platform/report/report.h"

#include <QBuffer>
#include <QDir>
#include <QGuiApplication>
#include <QPainter>
#include <QRegularExpression>

#include <iostream>

namespace {

/// What a template does with a field; of several uses the later one here decides.
enum class TUse { Words, Amount, Date, Computed, Digits, ShortDigits, Ean13, Picture };

QByteArray MadeUpPicture() {
    QImage image(120, 80, QImage::Format_RGB32);
    image.fill(QColor(225, 235, 245));
    QPainter painter(&image);
    painter.setPen(QPen(QColor(70, 110, 150), 4));
    painter.drawRect(20, 10, 80, 60);
    painter.drawLine(60, 10, 60, 70);
    painter.end();
    QBuffer png;
    image.save(&png, "png");
    return png.data();
}

struct TDataShape {
    int Rows = 0; ///< of each dataset; 0 gives each about half a page of them
    int RowsPerGroup = 4;
};

// Computed with 4 rows per group gives 1 for rows 0 to 3 and 2 for rows 4 to 7; with INT_MAX the
// rows all fall into group 1. Digits are given as text, and row % 100 keeps the short ones at six
// places.
QVariant MadeUpValue(const QString& field, TUse use, int row, int rowsPerGroup) {
    switch (use) {
    case TUse::Words:
        return field + ' ' + QString::number(row + 1);
    case TUse::Amount:
        return 12.5 + row * 37.25;
    case TUse::Date:
        return QDateTime(QDate(2024, 3, 1).addDays(row), QTime(9, 30));
    case TUse::Computed: // passes for a text, a number and a Boolean alike, and makes groups
        return QString::number(row / rowsPerGroup + 1);
    case TUse::Digits:
        return QString::number(123456789000 + row);
    case TUse::ShortDigits:
        return QString::number(123400 + row % 100);
    case TUse::Ean13:
        return QString::number(594123400000 + row);
    case TUse::Picture:
        break;
    }
    return MadeUpPicture();
}

// Makes the data sets that a template names. The constructor walks through the whole template
// first, since a field's kind can depend on several uses; a table is filled when DataSet first
// asks for it, with the columns gathered by then.
class TMadeUpData {
public:
    TMadeUpData(const TTemplateElement& root, const TDataShape& shape) : FShape(shape) {
        Survey(root);
    }

    TDataSet* DataSet(const QString& name) {
        // The pointer handed out stays good while this object lives, as std::map doesn't move its
        // entries. A name that the survey didn't meet gets a table with the "#" column alone.
        TTable& table = FTables[name.toLower()];
        if (!table.Rows.Active())
            Fill(table);
        return &table.Rows;
    }

private:
    struct TTable {
        QMap<QString, std::pair<QString, TUse>> Fields; ///< by names in small letters
        int RowCount = 30;
        TClientDataSet Rows;
    };

    void Note(const QString& dataSet, const QString& field, TUse use) {
        // A new entry starts as Words, the lowest use, and std::max can only raise it, so the
        // order of TUse matters: a field shown both as words and as an amount becomes an amount,
        // whichever is met first.
        auto& known = FTables[dataSet.trimmed().toLower()].Fields[field.toLower()];
        known = {field, std::max(known.second, use)};
    }

    // The order of the tests counts: a bar code asks for digits whatever its width, and a narrow
    // field with a number or date format follows that format, while one 40 wide without a format
    // gets short group numbers.
    static TUse UseIn(const TTemplateElement& element) {
        const QString barType = element.Text("BarType"),
                      format = element.Text("DisplayFormat.Kind");
        if (element.Is("TfrxPictureView"))
            return TUse::Picture;
        if (barType.contains("EAN8") || barType.contains("UPC"))
            return TUse::ShortDigits;
        if (!barType.isEmpty())
            return barType.contains("EAN13") ? TUse::Ean13 : TUse::Digits;
        if (element.Is("TfrxCheckBoxView"))
            return TUse::Computed;
        double width = 0;
        if (format.isEmpty() && ReadPropertyValue(element.Text("Width"), width) && width < 60)
            return TUse::Computed; // has no room for words
        return format == "fkNumeric"    ? TUse::Amount
               : format == "fkDateTime" ? TUse::Date
                                        : TUse::Words;
    }

    void SurveyText(const QString& text, TUse use) {
        static const QRegularExpression Field(
            R"re((?:(\[%?<?)|<|^)([^<>\[\]"'(),=+*]+)\."([^"]+)">?(%?\]| #n| #d)?)re");
        for (const auto& match : Field.globalMatch(text)) {
            const QString end = match.captured(4);
            // [Orders."Name"] is a whole value and takes the element's use. [<Orders."Sum"> * 2]
            // has no closing bracket right behind the field and counts as Computed, as does a
            // reference without an opening bracket.
            TUse own = match.capturedLength(1) == 0 || end.isEmpty() ? TUse::Computed
                       : end == " #n"                                ? TUse::Amount
                       : end == " #d"                                ? TUse::Date
                                                                     : TUse::Words;
            // Bar codes impose their digits even on expressions. A picture element doesn't make
            // pictures of fields that its texts merely mention; only its DataField does.
            if (own == TUse::Words || (use > TUse::Computed && use != TUse::Picture))
                own = use == TUse::Picture ? own : use;
            Note(match.captured(2), match.captured(3), own);
        }
    }

    void Survey(const TTemplateElement& element) {
        const QString dataSet = element.Text("DataSetName").isEmpty()
                                    ? element.Text("DataSet").section('.', -1)
                                    : element.Text("DataSetName");
        for (const auto& attribute : element.Attributes)
            SurveyText(attribute.Value.toString(), UseIn(element));
        if (!element.Text("DataField").isEmpty())
            Note(dataSet, element.Text("DataField"), UseIn(element));
        if (double height = 0;
            element.Tag.endsWith("Data") && ReadPropertyValue(element.Text("Height"), height)) {
            // A master band 15 high gets int(500 / 25) = 20 rows, and one 500 high gets int(0.98)
            // = 0, raised to 1; other data bands get at most 6. Several bands on one data set
            // leave it the smallest count.
            int& count = FTables[dataSet.toLower()].RowCount;
            count = std::min(
                count, element.Is("TfrxMasterData") ? std::max(int(500 / (height + 10)), 1) : 6);
        } else if (element.Is("TfrxReportPage")) {
            FTables[dataSet.toLower()].RowCount = 2;
        }
        for (const TTemplateElement& child : element.Children)
            Survey(child);
    }

    void Fill(TTable& table) const {
        table.Fields.insert("#", {"#", TUse::Amount}); // no table is without columns
        for (const auto& [name, use] : std::as_const(table.Fields)) {
            table.Rows.FieldDefs().Add(name, use == TUse::Amount    ? TFieldKind::Float
                                             : use == TUse::Date    ? TFieldKind::DateTime
                                             : use == TUse::Picture ? TFieldKind::Blob
                                                                    : TFieldKind::WideMemo);
        }
        table.Rows.CreateDataSet();
        for (int row = 0; row < (FShape.Rows > 0 ? FShape.Rows : table.RowCount); ++row) {
            table.Rows.Append();
            for (const auto& [name, use] : std::as_const(table.Fields))
                table.Rows.FieldByName(name).SetValue(
                    MadeUpValue(name, use, row, FShape.RowsPerGroup));
            table.Rows.Post();
        }
        table.Rows.First();
    }

    TDataShape FShape;
    std::map<QString, TTable> FTables;
};

/// Routines and types of the template's own program are made up, too, as the script misses them.
TPreparedPages PrepareWithMadeUpData(const QString& fileName, const TDataShape& shape) {
    const TTemplateSource source{.ReadParent = [&](const QString& name) {
        return ReadWholeFile(QFileInfo(fileName).dir().filePath(name));
    }};
    const QByteArray file = ReadWholeFile(fileName);
    TScriptRuntime runtime;
    runtime.Limits.Steps /= 10; // made-up data is short
    TScriptLibrary library;
    // Each round rebuilds the data and the report with a library that has one more made-up name,
    // because each error yields one name. A name that is still missing after it was made up ends
    // the loop with its error.
    for (QStringList madeUp;;) {
        TMadeUpData data(ReadTemplateElements(file, source), shape);
        TReport report(runtime, StandardReportClasses(), library);
        report.Load(file, source);
        report.Host.OnDataSet = [&](const QString& name) { return data.DataSet(name); };
        // Gives "1" just for names that neither a declared variable with an expression nor the
        // script accounts for; for the others it returns an invalid QVariant.
        report.Host.OnGetValue = [&](const QString& name) {
            const auto& declared = report.Template().Variables;
            const bool hasValue = std::ranges::any_of(declared, [&](const auto& variable) {
                return variable.Name.compare(name, Qt::CaseInsensitive) == 0 &&
                       !variable.Expression.isEmpty();
            });
            return hasValue || report.Script()->VariableKind(name) ? QVariant() : QVariant("1");
        };
        report.Host.OnReadFile = [](const QString&) { return MadeUpPicture(); };
        try {
            if (!report.Prepare())
                throw Exception("The script stopped the report");
            for (const QString& warning : report.Warnings())
                std::cerr << "Warning: " << warning.toStdString() << '\n';
            for (const QString& name : madeUp)
                std::cerr << "Warning: " << name.toStdString() << " is made up\n";
            return report.Pages();
        } catch (const EReportError& error) {
            // Relies on the wording of the script's messages: without a match the name is empty,
            // and the error goes on to the caller.
            const auto missing =
                QRegularExpression(R"((Undeclared identifier|Unknown type): '(\w+)')")
                    .match(error.Message());
            const QString name = missing.captured(2);
            if (name.isEmpty() || madeUp.contains(name))
                throw;
            madeUp.append(name);
            // TMadeUpData merely lends the missing type a class. A missing routine gets eight
            // optional parameters, so it takes calls with 0 to 8 arguments.
            if (missing.captured(1) == "Unknown type")
                library.AddClass<TMadeUpData>(name);
            else
                library.Add("function " + name + "(A, B, C, D, E, F, G, H: Variant = 0): Variant",
                            [](TScriptCall&) { return TScriptValue("1"); });
        }
    }
}

/// A script may count on one group, or one row, as its program gives it no more.
TPreparedPages PrepareSomehow(const QString& fileName, int rows) {
    // Tries groups of 4 rows, then one group for all. The last call below, with a single row
    // whatever the caller asked for, is outside the try, so its error reaches main.
    for (const TDataShape shape : {TDataShape{rows, 4}, TDataShape{rows, INT_MAX}}) {
        try {
            return PrepareWithMadeUpData(fileName, shape);
        } catch (const EReportError&) {
            continue; // the last try tells of an error that isn't the data's
        }
    }
    return PrepareWithMadeUpData(fileName, {1, 1});
}

// Expects the suffix in small letters. One that is neither in the map nor "html" gives a PDF.
QByteArray Exported(const TPreparedPages& pages, const QString& suffix) {
    const QMap<QString, TImageFormat> images = {
        {"png", TImageFormat::Png}, {"jpg", TImageFormat::Jpeg}, {"emf", TImageFormat::Emf}};
    if (images.contains(suffix))
        return ExportImages(pages, {.Format = images[suffix], .Separate = false}).value(0);
    return suffix == "html" ? ExportHtml(pages) : ExportPdf(pages);
}

} // namespace

int main(int argc, char** argv) {
    // Must come before the application is made, which picks its platform then; this one needs no
    // display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    try {
        if (arguments.size() < 3)
            throw Exception("Usage: render_template FILE OUT.pdf [ROWS]");
        // A missing ROWS, or one that isn't a number, becomes 0, which leaves the row counts to
        // the survey of the template.
        const TPreparedPages pages = PrepareSomehow(arguments[1], arguments.value(3).toInt());
        // The export is complete before ReplaceFile is called, so a failure in it leaves an
        // earlier output file as it was.
        ReplaceFile(arguments[2], Exported(pages, QFileInfo(arguments[2]).suffix().toLower()));
        std::cout << pages.size() << " pages\n";
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
