#include "apps/web-workstation/pages/settings/configurations_tab.h"

#include "apps/web-workstation/pages/layout_editor/layout_editor.h"
#include "apps/web-workstation/pages/settings/sound_file.h"
#include "foundation/data/editing.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/grid_columns.h"
#include "tracking/client-core/configuration/client_configuration.h"

TConfigurationsTab::TConfigurationsTab(TUniMainModule& module)
    : TSettingsTab(module, "Configurații", TWebLayout::Border, "tabConfiguratii"),
      FTable(FdmTarkonC.ConfigClientSrv().uqConfigClient()) {
    FFields.SetRegion(TWebRegion::East);
    FFields.SetWidth("42%");
    FFields.SetResizable(true);
    FFields.SetScrollable(true);
    FList.SetFramed(true);
    auto& strip = FList.Add<TWebPanel>(TWebLayout::Row);
    strip.SetRegion(TWebRegion::South);
    strip.SetBar(true);
    auto& navigator = strip.Add<TWebNavigator>("dbnConfigClient");
    navigator.SetDataSet(&FTable);
    navigator.OnInsert = [this] { FGrid.EditRow(); };
    navigator.OnRefresh = [this] { FTable.Refresh(); };
    BuildLayout();
    auto& use = AddGroup(FFields);
    AddField<TWebCheckBox>(use, "ExVizualizare", "Exclus din vizualizare");
    AddField<TWebCheckBox>(use, "DoiUtilizatoriSimultan",
                           "Permite conectarea simultan a doi utilizatori");
    BuildSound();
    auto& tracking = AddGroup(FFields, "Urmărire");
    AddField<TWebEdit>(tracking, "Urmarire_PosturiFinalFer",
                       "Posturi afișate ca final pentru ferestre:");
    AddField<TWebEdit>(tracking, "Urmarire_PosturiFinalAcc",
                       "Posturi afișate ca final pentru accesorii:");
    AddField<TWebCheckBox>(tracking, "Urmarire_ListaOf", "Listă oferte");
    AddField<TWebCheckBox>(tracking, "Urmarire_ListaDesenFer", "Listă desene cu ferestre");
    AddField<TWebCheckBox>(tracking, "Urmarire_DetaliiFer", "Detalii fereastră");
    AddField<TWebCheckBox>(tracking, "Urmarire_ListaAcc", "Listă accesorii");
    auto& buffer = AddGroup(FFields, "Buffer ferestre de la un post anterior");
    AddField<TWebEdit>(buffer, "BufferFerIntrePosturi_NrPost", "Număr post");
    AddField<TWebEdit>(buffer, "BufferFerIntrePosturi_Statie", "Nume stație");
    AddField<TWebEdit>(AddGroup(FFields, "Setare Text 20 (ca mesaj între posturi)"),
                       "PrefixModifText20", "Prefix mesaj");
    AddField<TWebCheckBox>(AddGroup(FFields, "Raport optimizare"), "RaportOpti_RaportSecundar",
                           "Raport secundar");
}

template <class T>
void TConfigurationsTab::AddField(TWebPanel& group, const QString& fieldName,
                                  const QString& label) {
    group.Add<T>(fieldName, label).ShowField(FTable, fieldName);
}

void TConfigurationsTab::BuildLayout() {
    auto& group = AddGroup(FFields, "Forma");
    auto& layout = group.Add<TWebMemo>("Forma");
    layout.SetWrap(false);
    layout.SetFixedPitch(true);
    layout.SetRows(4);
    layout.ShowField(FTable, "Forma");
    auto& edit = group.Add<TWebButton>("btnModificaForma", "Modifică");
    edit.SetIcon("edit");
    edit.OnClick = [this] { EditLayout(); };
}

void TConfigurationsTab::EditLayout() {
    if (FTable.IsEmpty())
        return;
    FTable.RefreshRecord(); // another administrator may have changed it meanwhile
    auto page = std::make_unique<TfrmEditareForma>(Session(), FModule,
                                                   FTable.FieldByName("Forma").AsString());
    const TfrmEditareForma& editor = *page;
    Session().ShowPage(std::move(page), [this, &editor](TWebResult result) {
        if (result == TWebResult::OK)
            Store("Forma", editor.XMLForma());
    });
}

void TConfigurationsTab::BuildSound() {
    auto& group = AddGroup(FFields, "Fișier de sunet la înregistrarea citirii:");
    AddField<TWebEdit>(group, "FisierSunetOK", {});
    auto& upload = group.Add<TWebUpload>("uploadSunetOK", "Upload");
    upload.SetAccept(".wav,.mp3,.ogg");
    upload.OnFile = [this](const TWebUpload::TFile& file) {
        if (!EsteFisierDeSunet(file.Content))
            throw EDoNotSendException(FModule.TS().rsFisierulNuEsteDeSunet);
        FModule.SaveSound(file.Name, file.Content);
        Store("FisierSunetOK", file.Name);
        Session().PlaySound(file.Content); // so the administrator hears what the workers will
    };
}

void TConfigurationsTab::Store(const QString& fieldName, const QString& value) {
    if (FTable.RowCount() == 0)
        return;
    PuneInEditare(FTable);
    FTable.FieldByName(fieldName).SetValue(value);
    SalveazaInregistrare(FTable);
}

void TConfigurationsTab::Open() {
    FTable.BeforePost = [this](const TDataSet&) {
        if (FTable.FieldByName("Cod").AsString().trimmed().isEmpty())
            throw EDoNotSendException(FormatText(FModule.Translate("Completați coloana „%s”."),
                                                 {Session().TranslateFieldName("Cod")}));
    };
    using TKind = TWebColumn::TKind;
    FGrid.SetColumns(
        {{.FieldName = "Cod", .Editable = true},
         {.FieldName = "Denumire", .Editable = true},
         {.FieldName = "Post", .Editable = true},
         {.FieldName = "ExVizualizare", .Editable = true, .Kind = TKind::Check},
         {.FieldName = "DoiUtilizatoriSimultan", .Editable = true, .Kind = TKind::Check},
         {.FieldName = "FisierSunetOK", .Visible = false},
         {.FieldName = "BufferFerIntrePosturi_NrPost", .Visible = false},
         {.FieldName = "BufferFerIntrePosturi_Statie", .Visible = false}});
    FTable.Locate("Cod", FdmTarkonC.ConfigClientSrv().CodConfig());
    FGrid.SetDataSet(&FTable);
    IncarcaColoaneGrid(FGrid);
}

void TConfigurationsTab::Save() {
    SalveazaColoaneGrid(FGrid);
    if (!FTable.Modified()) // such as a row that was added and left empty
        return FTable.Cancel();
    try {
        SalveazaInregistrare(FTable);
    } catch (const Exception&) {
        FTable.Cancel(); // the workstation goes on with what the table holds
        throw;
    }
}

void TConfigurationsTab::Leave() {
    FTable.BeforePost = {};
    FGrid.SetDataSet(nullptr);
}
