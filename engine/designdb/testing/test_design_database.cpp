/*
 * Gives tests a connected design database and short ways to fill and ask it. Rows go in through
 * TTableRows, as in the program, so they are fitted to their columns.
 */
#include "engine/designdb/testing/test_design_database.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/designdb/people/rights.h"
#include "foundation/settings/setari_date.h"

TTestDesignDatabase::TTestDesignDatabase(TOVEngineBase& engine, TDialect dialect)
    : TTestDesignDatabase(engine, std::make_shared<TTestDatabase>(dialect)) {}

// The ground is the first base, so the test database exists before TDateLoc is made and is let go
// after it.
TTestDesignDatabase::TTestDesignDatabase(TOVEngineBase& engine,
                                         std::shared_ptr<const TTestDatabase> database)
    : TTestDesignDatabaseGround{std::move(database)}, TDateLoc(engine) {
    // Falling back is refused, so a test meant for a server fails instead of passing on SQLite.
    Conecteaza({.FallsBackToSqlite = false, .Server = Database->Settings()});
    if (IsSqlite()) {
        // SQLite then doesn't wait for the disk, which is quicker; data of a test needn't survive
        // a crash.
        ucDL.Execute("PRAGMA synchronous=OFF");
        SetariDateLoc().WriteValBool("MediuDeLucru", "cbxSalveazaOfertaCaFisier", false);
        // Read again, so that the engine takes up the value just written.
        engine.SetariOV().CitesteSetariDateLoc();
    }
}

void TTestDesignDatabase::Insert(const QString& table, const TRowValues& values) {
    TTableRows(*this, table).Insert(values).Run(ucDL);
}

QStringList TTestDesignDatabase::Texts(const QString& sql, const QVariantList& values) {
    TQuery rows(ucDL);
    QStringList texts;
    for (OpenQuery(rows, sql, values); !rows.Eof(); rows.Next())
        texts.append(rows.Field(0).AsString());
    return texts;
}

QString TTestDesignDatabase::Text(const QString& sql, const QVariantList& values) {
    return Texts(sql, values).join(',');
}

void TTestDesignDatabase::AddUser(const QString& name, const QList<int>& rights,
                                  const QString& group) {
    TRowValues values{{"UserName", name}, {"Grupa", group}};
    for (const int right : rights)
        values.append({RightColumn(right), "X"});
    Insert("UsersList", values);
    IsUserRigthRefresh(*this);
}

void TTestDesignDatabase::BecomeUser(const QString& name) {
    FOVEng.VarOV().sUserName = name;
    // An unknown name gives an empty group, as no rows join to an empty text.
    FOVEng.VarOV().sUserName_Grupa = Text("SELECT Grupa FROM UsersList WHERE UserName=:1", {name});
}
