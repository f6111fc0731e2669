/*
 * Lets the user tick the columns of a dataset and keeps the ticks in an ini file for the next
 * time. The form only holds the controls; AlegeColoaneExport fills it from the options and the
 * stored settings, runs it, and reads it back. Rows of the list stand in the order of the
 * dataset's fields, so row i is field i both when filling and when reading. Settings are kept
 * under display labels, while the answer holds field names.
 */
#include "desktop/controls/export/internal/column_dialog.h"

#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/inputs/check_list_box.h"
#include "platform/data/dataset.h"
#include "platform/settings/ini_file.h"

#include <QCheckBox>
#include <QCoreApplication>
#include <QDialog>
#include <QDialogButtonBox>
#include <QPushButton>
#include <QVBoxLayout>

namespace {

/// The columns with their check marks, and the form of the file.
class TFormSetari : public QDialog {
public:
    explicit TFormSetari(QWidget* parent) : QDialog(parent) {
        setWindowTitle(Tradus("Coloane"));
        All = new QCheckBox(Tradus("Toate"));
        DBF = new QCheckBox("dBase (*.dbf)");
        DoubleHeader = new QCheckBox(Tradus("Cap de tabel dublu"));
        List = new TZDCheckListBox;
        auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
        auto* layout = new QVBoxLayout(this);
        for (QWidget* widget :
             {static_cast<QWidget*>(List), static_cast<QWidget*>(All), static_cast<QWidget*>(DBF),
              static_cast<QWidget*>(DoubleHeader), static_cast<QWidget*>(buttons)})
            layout->addWidget(widget);
        resize(320, 600);
        // The signal is `clicked` and not `toggled`, so setting the mark from code, as is done
        // when the form is filled, doesn't change the list.
        connect(All, &QCheckBox::clicked, List, &TZDCheckListBox::SetAllChecked);
        // Set before the next connection, whose handler uses it.
        OK = buttons->button(QDialogButtonBox::Ok);
        connect(List, &QListWidget::itemChanged, this,
                [this] { OK->setEnabled(!List->CheckedItemsText().isEmpty()); });
        connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
        connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    }

    TZDCheckListBox* List;
    QCheckBox* All;
    QCheckBox* DBF;
    QCheckBox* DoubleHeader;
    QPushButton* OK; ///< waits for a column
};

} // namespace

std::optional<TColoaneExport> AlegeColoaneExport(QWidget* parent, TDataSet& dataSet,
                                                 const TOptiuniExport& options) {
    const QString folder =
        FolderSetariExport.isEmpty() ? QCoreApplication::applicationDirPath() : FolderSetariExport;
    TMemIniFile settings(folder + "/DataSet2Excel.ini");
    // Datasets without a name share one section, and with it their remembered columns.
    const QString section = dataSet.Name().isEmpty() ? "NoName" : dataSet.Name();
    const QStringList defaults = options.DefaultFields.split(';', Qt::SkipEmptyParts);

    TFormSetari form(parent);
    for (int i = 0; i < dataSet.FieldCount(); ++i) {
        const TField& field = dataSet.Field(i);
        // The first rule that applies wins: all fields fixed, then a default field, which is
        // ticked even if it was stored as unticked, then the stored mark. Only a column without a
        // stored mark falls back on "*" or the proposed fields. "*" itself matches no field name
        // in `defaults`, so it acts only as this fallback.
        const bool isChosen =
            options.AllFieldsFixed || defaults.contains(field.Name(), Qt::CaseInsensitive) ||
            settings.ReadBool(
                section, field.DisplayLabel(),
                options.DefaultFields == "*" ||
                    options.ProposedFields.contains(field.Name(), Qt::CaseInsensitive));
        form.List->AddItem(field.DisplayLabel(), isChosen);
    }
    // The state at the start is set here, so that it is right even if no item changes before the
    // user looks at it.
    form.OK->setEnabled(!form.List->CheckedItemsText().isEmpty());
    // With all fields fixed the list can be read but not changed, and every row is ticked already.
    form.List->setDisabled(options.AllFieldsFixed);
    form.All->setDisabled(options.AllFieldsFixed);
    form.All->setChecked(form.List->CheckedItemsText().size() == form.List->count());
    // A hidden box still carries the answer: with HideDBF its mark is ForceDBF, and the stored
    // choice is ignored.
    form.DBF->setHidden(options.HideDBF);
    form.DBF->setChecked(options.HideDBF ? options.ForceDBF
                                         : settings.ReadBool(section, "swDBF", false));
    form.DoubleHeader->setVisible(options.OfferDoubleHeader);
    form.DoubleHeader->setChecked(options.OfferDoubleHeader &&
                                  settings.ReadBool(section, "swCapTabelDublu", false));
    // Cancelling leaves before the first write, so the choice of the last time stays.
    if (form.exec() != QDialog::Accepted)
        return std::nullopt;

    TColoaneExport chosen{{}, form.DBF->isChecked(), form.DoubleHeader->isChecked()};
    for (int i = 0; i < dataSet.FieldCount(); ++i) {
        // Unticked columns are stored too. Without that, a proposed column the user has removed
        // would be ticked again the next time.
        settings.WriteBool(section, dataSet.Field(i).DisplayLabel(), form.List->Checked(i));
        if (form.List->Checked(i))
            chosen.Fields += dataSet.Field(i).Name();
    }
    // A format the caller has imposed is not the user's choice and must not overwrite the stored
    // one. The same holds below for a double header that wasn't offered.
    if (!options.HideDBF)
        settings.WriteBool(section, "swDBF", chosen.DBF);
    if (options.OfferDoubleHeader)
        settings.WriteBool(section, "swCapTabelDublu", chosen.DoubleHeader);
    settings.UpdateFile();
    return chosen;
}
