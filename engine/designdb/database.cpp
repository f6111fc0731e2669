#include "engine/designdb/database.h"

#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/variables.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/lists/list_queries.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/designdb/statements.h"
#include "engine/designdb/workshop/machine_settings.h"
#include "engine/designdb/workshop/stock.h"
#include "foundation/settings/setari_date.h"

namespace {

/// The value that a column gets when a row is posted with nothing in it.
TDataSet::TEvent FillsEmpty(const QString& column, const QString& value) {
    return [=](TDataSet& rows) {
        if (TField& field = rows.FieldByName(column); field.AsString().isEmpty())
            field.SetValue(value);
    };
}

} // namespace

TDateLoc::TDateLoc(TOVEngineBase& engine)
    : FOVEng(engine), FRights(std::make_unique<TUserRights>(*this)) {
    utCampuriSupOfCom.SetCachedUpdates(true);
    utSetariCNCDeb.AfterInsert = utSetariCNCDebAfterInsert;
    utStocProfile.BeforePost = utStocProfileBeforePost;
    uqSetariBarlux.BeforePost = [this](TDataSet& rows) { uqSetariBarluxBeforePost(*this, rows); };
    utStoc.BeforePost = FillsEmpty("CodCuloare", "");
    uqDealer.BeforePost = FillsEmpty("NrCheie", "?");
}

TDateLoc::~TDateLoc() {
    Disconnect();
}

const QString& TDateLoc::UserName() const {
    return FOVEng.VarOV().sUserName;
}

// Tables

bool TDateLoc::TableExistsNow(const QString& table) {
    return TableExists(table) || ucDL.TableExists(table, {}, true);
}

TFieldDefs TDateLoc::Columns(const QString& table) {
    TFieldDefs& columns = FColumns[table.toLower()];
    if (columns.Count() == 0)
        columns = ucDL.Columns(table);
    return columns;
}

void TDateLoc::TableExistsReset() {
    FColumns.clear();
    ucDL.TableNames({}, true);
}

// Settings

TSetariDateCDS& TDateLoc::SetariDateLoc() {
    return Existing(FSetariDateLoc.get(), "design database");
}

int TDateLoc::SetariDateLoc_Rapoarte_gbSortareComenziInListare() {
    return SetariDateLoc().ReadValInt("Rapoarte", "gbSortareComenziInListare", 1);
}

// Queries

std::vector<TQuery*> TDateLoc::Queries() {
    return {&uqUsers,
            &uqDealer,
            &uqLogo,
            &uqLogo2,
            &uqIntInc,
            &uqDepozitZonal,
            &uqCentruProductie,
            &uqFurnizorTermopan,
            &uqListaDiverse1,
            &uqLabelType,
            &uqTipuriFerestre,
            &utVariabile,
            &utStoc,
            &utSchimbCodGestiune,
            &utCoduriExProfile,
            &utGrupeSertarRest,
            &utSetariCNCDeb,
            &utCampuriSupOfCom,
            &uqActiuni,
            &utStocProfile,
            &uqSetariBarlux,
            &uqOptimizari,
            &uqOferteB,
            &uqTabelSursaOferta,
            &uqComenzi2,
            &uqComenziB,
            &uqComenziEx2,
            &uqClienti2,
            &uqMiscari,
            &uqUserSettings,
            &UniQuery1FR,
            &UniQuery2FR,
            &UniQuery3FR,
            &uqSetariDateLoc};
}

void TDateLoc::CloseAll() {
    for (TQuery* query : Queries()) {
        FOVEng.ExecutaPostOK(*query, false);
        query->Close();
    }
    vtListaOferte.Close();
}

void TDateLoc::PregatesteComponentele() {
    const struct {
        TQuery& Query;
        QString Table;
        QString Key;
        QString Order = {};
    } tables[] = {
        {uqSetariDateLoc, "SetariDateLoc", "Categorie;Denumire"},
        {utCampuriSupOfCom, "CampuriSupOfCom", "Nume"},
        {uqUsers, "UsersList", "UserName", "UserName"},
        {uqDealer, "Dealer", "NrCheie"},
        {uqLogo, "Logo", "NrUnic", "Denumire"},
        {uqLogo2, "Logo", "NrUnic", "Denumire"},
        {uqIntInc, "IntInc", "NrUnic", "Denumire"},
        {uqDepozitZonal, "DepozitZonal", "Cod"},
        {uqCentruProductie, "CentruProductie", "Cod"},
        {uqFurnizorTermopan, "FurnizorTermopan", "Cod"},
        {uqListaDiverse1, "ListaDiverse1", "Cod"},
        {uqLabelType, "LabelType", "Cod"},
        {uqTipuriFerestre, "TipuriFerestre", "Cod"},
        {utVariabile, "Variabile", "Cod"},
        {utStoc, "Stoc", "Cod;CodCuloare"},
        {utSchimbCodGestiune, "SchimbCodGestiune", "CodVechi"},
        {utCoduriExProfile, "CoduriExProfile", "Cod"},
        {utGrupeSertarRest, "GrupeSertarRest", "Grupa"},
        {utSetariCNCDeb, "SetariMasini", "DenumireDoc", "DenumireDoc"},
        {uqActiuni, NumeTabelActiuni(DataDePeServer()), "NrInreg"},
    };
    for (const auto& table : tables) {
        SelectWholeTable(table.Query, table.Table, table.Key);
        table.Query.SetIndexFieldNames(table.Order);
    }
    uqLogo2.SetSQL("SELECT NrUnic, Denumire, LogoXmm, LogoYmm, Subsol, Subsol2, ID FROM Logo");
    for (TQuery* query : {&UniQuery1FR, &UniQuery2FR, &UniQuery3FR})
        query->SetSQL("SELECT 1");
    SeteazaTabel_StocProfile(*this, 1);
    SeteazaTabel_SetariBarlux(*this, 1);
}

void TDateLoc::RefaceListele() {
    TStringLists& lists = FOVEng.StrLists();
    lists.RefaceListaLogo(uqLogo2);
    lists.RefaceListaIntInc(uqIntInc);
    lists.ListaCodDen_DepozitZonal.RefaceListaCodDen(uqDepozitZonal);
    lists.ListaCodDen_CentruProductie.RefaceListaCodDen(uqCentruProductie);
    lists.ListaCodDen_FurnizorTermopan.RefaceListaCodDen(uqFurnizorTermopan);
    lists.ListaCodDen_ListaDiverse1.RefaceListaCodDen(uqListaDiverse1);
    lists.ListaCodDen_LabelType.RefaceListaCodDen(uqLabelType);
    lists.ListaCodDen_TipuriFerestre.RefaceListaCodDen(uqTipuriFerestre);
    RefaceListeCodDenCampuriSup(*this);
    CompleteazaCampuriInTraducere(*this);
}

TQuery& TDateLoc::UniQueryFR(int number) {
    if (number < 1 || number > 3)
        throw Exception(QString("There is no query UniQuery%1FR").arg(number));
    return *std::array{&UniQuery1FR, &UniQuery2FR, &UniQuery3FR}[number - 1];
}

std::vector<std::pair<QString, TDataSet*>> TDateLoc::ReportDataSets() {
    return {
        {"ListaOferte", &vtListaOferte}, {"TabelSursaOferta", &uqTabelSursaOferta},
        {"Oferte", &uqOferteB},          {"Comenzi", &uqComenziB},
        {"ComenziEx", &uqComenziEx2},    {"Clienti", &uqClienti2},
        {"StocProfile", &utStocProfile}, {"UniQuery1FR", &UniQuery1FR},
        {"UniQuery2FR", &UniQuery2FR},   {"UniQuery3FR", &UniQuery3FR},
    };
}

void LogUnlessConnectionLost(const TOVEngineBase& engine, const Exception& error) {
    const auto* ofDatabase = dynamic_cast<const EDatabaseError*>(&error);
    if (ofDatabase && ofDatabase->Kind() == EDatabaseError::TKind::ConnectionLost)
        throw *ofDatabase;
    engine.AddToLog(error.Message());
}
