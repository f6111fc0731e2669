#pragma once

#include "engine/core/seams/design_database.h"
#include "platform/data/client_dataset.h"
#include "platform/data/query.h"

#include <optional>

class TOVEngineBase;
class TUserRights;

struct TOptiuniConectare {
    bool StartCuConectareLaSQLite = false; ///< the local file, whatever Local.INI says
    bool FallsBackToSqlite = true;         ///< when the server can't be used; else that raises
    std::optional<TConnectionSettings> Server = {}; ///< in place of the one of Local.INI
};

struct TRezultatConectare {
    bool FellBackToSqlite = false;
    QString Reason; ///< why the server couldn't be used
};

/// The design database of an engine: offers, orders, clients, users, machine settings and stock, on
/// a server that the plant's computers share, or in a local SQLite file. It holds the connections,
/// and the queries that hosts and reports know by name. What is done with it are free functions, by
/// topic: see README.md. Used by the engine's thread.
class TDateLoc : public IDesignDatabase {
public:
    explicit TDateLoc(TOVEngineBase& engine);
    ~TDateLoc() override;

    TOVEngineBase& FOVEng;

    /// Connects, makes and upgrades the tables, and becomes the engine's DateLoc and
    /// DesignDatabase. Raises Exception when no database can be used.
    TRezultatConectare Conecteaza(const TOptiuniConectare& options = {});
    bool Connected() const override { return FSetariDateLoc != nullptr; } ///< also while it is lost

    // The statement that meets a lost connection raises, and so does the rest of its transaction.
    // The next one connects anew.
    TDbConnection ucDL;
    /// A second connection, for locks and marks that others see at once, whatever transaction is
    /// open on the first.
    TDbConnection& ucDLUpdateOpti_Connect();

    TDialect Dialect() const { return ucDL.Dialect(); }
    bool IsSqlite() const { return Dialect() == TDialect::Sqlite; }
    QDateTime DataDePeServer() override { return ucDL.ServerTime(); }
    const QString& UserName() const; ///< of the engine's user

    // Tables, by a list that is kept
    bool TableExists(const QString& table) override { return ucDL.TableExists(table); }
    bool TableExistsNow(const QString& table); ///< a missing one is asked for anew
    TFieldDefs Columns(const QString& table);  ///< none for a missing one
    void TableExistsReset();                   ///< forgets tables and columns
    QString FMySQLDefaultEngine = "InnoDB";    ///< the storage engine of new tables
    bool FMySQLEngineChanged = false;

    // The settings that its users share
    TSetariDateCDS& SetariDateLoc() override;
    int SetariDateLoc_Rapoarte_gbSortareComenziInListare();

    // For order files: offers/order_data.h
    std::optional<TDateClient> DateClient(const QString& idUnicClient) override;
    bool CitesteDateDinTabele(TComandaCFU& order) override;

    TUserRights& Rights() const { return *FRights; } ///< people/rights.h

    // Whole tables, to be opened. What is posted is written at once.
    TQuery uqUsers{ucDL};
    TQuery uqDealer{ucDL};
    TQuery uqLogo{ucDL};
    TQuery uqLogo2{ucDL}; ///< without the pictures
    TQuery uqIntInc{ucDL};
    TQuery uqDepozitZonal{ucDL};
    TQuery uqCentruProductie{ucDL};
    TQuery uqFurnizorTermopan{ucDL};
    TQuery uqListaDiverse1{ucDL};
    TQuery uqLabelType{ucDL};
    TQuery uqTipuriFerestre{ucDL};
    TQuery utVariabile{ucDL};
    TQuery utStoc{ucDL};
    TQuery utSchimbCodGestiune{ucDL};
    TQuery utCoduriExProfile{ucDL};
    TQuery utGrupeSertarRest{ucDL};
    TQuery utSetariCNCDeb{ucDL};    ///< the machine settings; a new row gets the usual values
    TQuery utCampuriSupOfCom{ucDL}; ///< open, and its posts wait: lists/extra_fields.h
    TQuery uqActiuni{ucDL};         ///< of the month in which it connected

    // Those that are pointed at a table or a row first
    TQuery utStocProfile{ucDL}; ///< workshop/stock.h; at first those of number 1
    TQuery uqSetariBarlux{ucDL};
    TQuery uqOptimizari{ucDL}; ///< workshop/optimisations.h
    TQuery uqOferteB{ucDL};    ///< lists/list_queries.h
    TQuery uqTabelSursaOferta{ucDL};
    TQuery uqComenzi2{ucDL};
    TQuery uqComenziB{ucDL};
    TQuery uqComenziEx2{ucDL};
    TQuery uqClienti2{ucDL};
    TQuery uqMiscari{ucDL};
    TQuery uqUserSettings{ucDL};
    TClientDataSet vtListaOferte; ///< what reports get as the list of offers

    TQuery& UniQueryFR(int number) override;
    std::vector<std::pair<QString, TDataSet*>> ReportDataSets() override;

    void CloseAll(); ///< posts what is being edited, and closes them all

private:
    struct TServer;
    std::vector<TQuery*> Queries();
    void Disconnect();
    void Open(const TServer& server);
    void Reconnect(TDbConnection& connection);
    void BringIntoUse();
    void PregatesteComponentele();
    void RefaceListele();

    TDbConnection ucDLUpdateOpti;
    QList<int> FPortKnockingList;
    bool FReadsUncommitted = false;
    QHash<QString, TFieldDefs> FColumns; ///< by table, in lower case
    TQuery UniQuery1FR{ucDL};
    TQuery UniQuery2FR{ucDL};
    TQuery UniQuery3FR{ucDL};
    TQuery uqSetariDateLoc{ucDL};
    std::unique_ptr<TSetariDateCDS> FSetariDateLoc;
    std::unique_ptr<TUserRights> FRights;
};

/// The password of the server that Local.INI names; empty without its file or its key.
QString ParolaServer(const TOVEngineBase& engine);

/// For errors that the work goes on after. A lost connection is none of them: it is raised again.
void LogUnlessConnectionLost(const TOVEngineBase& engine, const Exception& error);
