#include "apps/admin/tables/workstations_table.h"

#include "desktop/controls/base/look.h"
#include "desktop/controls/grid/read_anew.h"
#include "desktop/controls/inputs/db_combo_box.h"
#include "desktop/controls/inputs/db_memo.h"
#include "foundation/drawing/tools.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"
#include "platform/data/condition.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/counters/read_statistics.h"
#include "tracking/schema/tables.h"

#include <QColorDialog>
#include <QLabel>
#include <QPainter>
#include <QPointer>
#include <QRegularExpression>
#include <QVBoxLayout>

namespace {

constexpr char OnlyKept[] = "Valoarea se păstrează, dar niciun program nu o folosește.";

/// By how the column's name begins; the first that fits.
constexpr std::pair<const char*, const char*> Explanations[] = {
    {"CoduriTabPr", OnlyKept},
    {"TipCitiri2", OnlyKept},
    {"TextLabel", OnlyKept},
    {"TipLimbajImpr", OnlyKept},
    {"MinuteLogout",
     "După atâtea minute fără citiri utilizatorul este delogat; 0 pentru niciodată."},
    {"CoduriManopere", "Codurile manoperelor care se fac la acest post, câte unul pe rând."},
    {"MinuteManopera", "Minutele unei bucăți, când postul nu are coduri de manoperă."},
    {"FiltruCitiri", "Contoarele numără doar ce îndeplinește condiția, de exemplu: NrFer > 10"},
    {"UtilizatoriPermisi", "Câte un nume de utilizator pe rând; fără niciunul pot lucra toți."},
    {"BlocarePeUtilizator", "O citire poate fi repetată sau anulată doar de cel care a făcut-o."},
    {"TexteDefect", "Textele codurilor DEFECT1, DEFECT2 …, câte unul pe rând."},
    {"LocatiiCcvBandou", "Arată și unde se află cercevelele și bandourile ferestrei citite."},
    {"Nr", "Numere separate prin virgulă, de exemplu: 1,3"},
    {"Doc", "Un rând pentru fiecare document din browser, ca 5 5 0 0: stânga, dreapta, sus și jos, "
            "în procente."},
    {"Cod", "Numărul postului, de la 1 la 20."},
};

QStringList KindsOfReads() {
    return {"0", "1", "2", "3", "4", "5"};
}

bool IsLongText(const TGridColumn& column) {
    static const QStringList names{"CoduriTabPr",       "CoduriManopere", "DocFerBorder",
                                   "DocAccBorder",      "DocTermBorder",  "TexteDefect",
                                   "UtilizatoriPermisi"};
    return column.FieldName.startsWith("TextLabel", Qt::CaseInsensitive) ||
           names.contains(column.FieldName, Qt::CaseInsensitive);
}

void PaintColour(QPainter& painter, const TGridCell& cell) {
    if (!cell.Column.Is("Culoare") || cell.Row.IsNull(cell.Field.Index()))
        return;
    DeseneazaTextCelula(painter, cell, {}); // no number, only the colour
    const int side = cell.Rectangle.height();
    painter.setBrush(QColor(TCuloareDesen(TColor(cell.Row.AsInt64(cell.Field.Index())))));
    painter.drawRect(QRect(cell.Rectangle.topLeft(), QSize(side, side)).adjusted(4, 3, -3, -4));
}

} // namespace

TWorkstationsTable::TWorkstationsTable(TOVConnection& connection, const TOVTrsStringsV2& texts)
    : TTableEditor(connection.ucDL(), "Posturi de lucru", "dbgPosturi"), FConnection(connection),
      FTexts(texts) {
    Grid().SetTitleLines(2);
    Grid().OnDrawCell = PaintColour;
    FQuery.OnNewRecord = [this](TDataSet& row) {
        const QVariantList taken = OtherValues("Cod");
        int number = 1;
        while (taken.contains(number))
            ++number;
        row.FieldByName("Cod").SetValue(number);
    };
    FQuery.BeforeEdit = [this, keep = FQuery.BeforeEdit](TDataSet& row) {
        ReadRowAnew(FQuery);
        keep(row);
    };
}

void TWorkstationsTable::Open() {
    OpenTable(FConnection.TblNames().Posturi, "Cod", "Cod");
}

void TWorkstationsTable::RenameUser(const QString& oldName, const QString& newName) {
    Refresh();
    for (int row = 0; row < FQuery.RowCount(); ++row) {
        const TRowView workstation = FQuery.RowAt(row);
        TStringList users = ImparteTextInLista(
            workstation.AsString(FQuery.FieldByName("UtilizatoriPermisi").Index()), '\n', false);
        const int place = users.IndexOf(oldName.trimmed());
        if (place < 0)
            continue;
        users.Set(place, newName);
        FConnection.ucDL().Execute(
            "UPDATE " + FConnection.TblNames().Posturi + " SET UtilizatoriPermisi=:1 WHERE Cod=:2",
            {users.Lines().join("\r\n"), workstation.Value(FQuery.FieldByName("Cod").Index())});
    }
    Refresh();
}

QWidget* TWorkstationsTable::MakeDetails() {
    auto* details = new QWidget;
    auto* layout = new QVBoxLayout(details);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(NewNameOfRow());
    layout->addWidget(new QLabel("Tip citiri"));
    layout->addWidget(NewKindBox());
    for (const auto& [label, fieldName] : {std::pair("Texte defect", "TexteDefect"),
                                           {"Utilizatori permiși", "UtilizatoriPermisi"}}) {
        layout->addWidget(new QLabel(label));
        layout->addWidget(NewMemo(fieldName), 1);
    }
    return details;
}

/// The grid's first columns are soon scrolled out of sight.
QWidget* TWorkstationsTable::NewNameOfRow() {
    auto* name = new QLabel;
    name->setTextFormat(Qt::PlainText);
    name->setFont(QFont(font().families(), font().pointSize(), QFont::Bold));
    name->setFixedHeight(Look().ControlHeight);
    FShowsName = FQuery.Subscribe([this, label = QPointer(name)](TDataSetNotice) {
        if (label && FQuery.Active())
            label->setText(FQuery.FieldByName("Cod").AsString() + "   " +
                           FQuery.FieldByName("Nume").AsString());
    });
    return name;
}

QWidget* TWorkstationsTable::NewKindBox() {
    auto* kind = new TZDDBComboBox;
    kind->setObjectName("ZDDBComboBox1");
    kind->addItems(KindsOfReads());
    kind->SetExt_TraduceLocal(NamesOfKinds());
    kind->SetDataField(&FQuery, "TipCitiri");
    return kind;
}

QWidget* TWorkstationsTable::NewMemo(const QString& fieldName) {
    auto* memo = new TDBMemo;
    memo->setObjectName("dbmemo" + fieldName);
    memo->setToolTip(Explanation(fieldName));
    memo->setLineWrapMode(QPlainTextEdit::NoWrap);
    memo->setTabChangesFocus(true);
    memo->setMinimumHeight(2 * memo->fontMetrics().lineSpacing() + 12); // for notebooks
    memo->SetDataField(&FQuery, fieldName);
    return memo;
}

TItemTranslator TWorkstationsTable::NamesOfKinds() const {
    return [&texts = FTexts](int, const QString& number) {
        return QStringList{texts.rsFerestre, texts.rsRame, texts.rsProfile, texts.rsTermopane,
                           texts.rsAccesorii}
            .value(number.toInt() - 1);
    };
}

void TWorkstationsTable::SetUpColumn(TGridColumn& column) const {
    column.EditButton = column.Is("Culoare") || IsLongText(column);
    column.FirstWidth = column.Is("Cod")       ? 48
                        : column.Is("Culoare") ? 64
                        : column.Is("Nume") || column.Is("FiltruCitiri") || IsLongText(column)
                            ? 140
                            : 100;
    if (column.Is("TipCitiri") || column.Is("TipCitiri2")) {
        column.PickList = KindsOfReads();
        column.ShownText = NamesOfKinds();
    }
}

QString TWorkstationsTable::Explanation(const QString& fieldName) const {
    for (const auto& [beginning, text] : Explanations) {
        if (fieldName.startsWith(beginning, Qt::CaseInsensitive))
            return text;
    }
    return {};
}

/// Reads can only be kept for workstations that have columns in the tables of elements.
void TWorkstationsTable::CheckRow() {
    Require("Cod");
    const int number = FQuery.FieldByName("Cod").AsInteger();
    if (OldValue("Cod") != number && (number < 1 || number > NrMaximPosturi))
        Refuse("Codul unui post este între 1 și %s.", {QString::number(NrMaximPosturi)});
    const auto isNew = [this](const char* name) {
        return FQuery.FieldByName(name).AsString() != OldValue(name).toString();
    };
    // A wrong separator would end all questions, and nobody would notice.
    static const QRegularExpression numbers("^ *([0-9]* *, *)*[0-9]* *$");
    for (const char* list :
         {"NrIntreb", "NrImg", "NrTab", "NrText", "NrDocFer", "NrDocAcc", "NrDocTerm"}) {
        if (isNew(list) && !numbers.match(FQuery.FieldByName(list).AsString()).hasMatch())
            Refuse(Explanation(list));
    }
    if (isNew("FiltruCitiri") || isNew("TipCitiri"))
        TryFilter();
}

/// Raises what the counters and the monitor would.
void TWorkstationsTable::TryFilter() const {
    TCitiriFilter filter;
    filter.FiltruCitiri = FQuery.FieldByName("FiltruCitiri").AsString();
    TCondition::Parse(filter.FiltruCitiri);
    const int kind = FQuery.FieldByName("TipCitiri").AsInteger();
    if (filter.FiltruCitiri.trimmed().isEmpty() || kind < int(TTipCitiri::Ferestre) ||
        kind > int(TTipCitiri::Accesorii))
        return;
    filter.TipElement = TTipCitiri(kind);
    filter.NrPost = 1; // all have the same columns
    filter.AnTabel = FConnection.DataDePeServer().date().year();
    filter.Sfarsit = QDate(1901, 1, 1).startOfDay(); // no reads are needed
    TQuery reads(FConnection.ucDL());
    AdaugaLaSQLCitiri(FConnection, reads, filter, {});
    if (!reads.SQL().isEmpty())
        reads.Open();
}

void TWorkstationsTable::EditInDialog(const QString& fieldName) {
    if (!FQuery.IsEditing())
        ReadRowAnew(FQuery);
    if (fieldName.compare("Culoare", Qt::CaseInsensitive) != 0)
        return TTableEditor::EditInDialog(fieldName);
    const TField& field = FQuery.FieldByName(fieldName);
    const QColor colour = QColorDialog::getColor(
        field.IsNull() ? QColor(Qt::white) : QColor(TCuloareDesen(TColor(field.AsInteger()))),
        this);
    if (colour.isValid())
        Store(fieldName, colour.red() | colour.green() << 8 | colour.blue() << 16);
}
