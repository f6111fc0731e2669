#pragma once

#include "engine/designdb/statements.h"
#include "foundation/data/zd_client_dataset.h"
#include "foundation/records/order_lists.h"
#include "foundation/schema/table.h"

// A plant can give its offers and orders columns of its own. Each is described by a row of
// CampuriSupOfCom, which is edited in TDateLoc::utCampuriSupOfCom. A column, once made, is never
// removed or narrowed.

/// The description of one. Of the flags for each list, that of tlNu is false.
struct TCampSup {
    QString Nume;
    QString Descriere; ///< its label
    QString Tip;
    TFieldKind Kind = TFieldKind::Unknown;
    int Lungime = 0;               ///< a text has one always
    std::array<bool, 4> Vizibil{}; ///< by TTipListaComanda: the tables that have it
    std::array<bool, 4> Editabil{};
    bool SeCopiazaDinOferteInCom = false;
    bool SeCopiazaDinComInComEx = false;
    QByteArray ListaValori;
    bool DoarListaValori = false;
    bool SiPentruGalerix = false;
    bool DataSiUserModif = false; ///< two more columns tell when it was changed, and by whom
    QString UtilizatoriEditare;   ///< one on each line
    QString UtilizatoriVizualizare;
    QString ParametriAccesorii;
    QString ListaOptiuniSel;
    QString VariabilaRaport;
    QString VarFormarePret;
    QString FuncPostProcesare;

    /// It has a known kind, and a name that can stand in a statement.
    bool IsColumn() const { return Kind != TFieldKind::Unknown && IsIdentifier(Nume); }
    /// Its value is gathered from an order's accessories or options.
    bool IsGathered() const { return !ParametriAccesorii.isEmpty() || !ListaOptiuniSel.isEmpty(); }
    /// A value as its column holds it: texts no longer than that, and null for what is none of its
    /// kind.
    QVariant InColumn(const QVariant& value) const;
    bool operator==(const TCampSup&) const = default;
};

TTipListaComanda ListOfTable(const QString& table); ///< tlNu for a table that is no list
std::vector<TCampSup> CampuriSup(TDateLoc& db);     ///< all, with the edits that wait
std::vector<TCampSup> CampuriSup(TDateLoc& db, TTipListaComanda list); ///< its columns, each once
std::vector<TCampSup> CampuriSup(TDateLoc& db, const QString& table);  ///< those that it has

/// The names of a list's own columns; if asked, only of those that the user may see.
QStringList ListaCampuriSupOfCom(TDateLoc& db, const QString& table, bool doarCeleVizibile);
/// The descriptions as a table, which the Galerix edition reads; null without any.
std::unique_ptr<TZDClientDataSet> ListaCDSCampuriSupOfCom(TDateLoc& db, TTipListaComanda list,
                                                          bool doarCelePentruGalerix);

// Making the columns. One that can't be made is reported and left out.

void ActualizeazaCampuriSupOfCom(TDateLoc& db, const TTableDef& table); ///< if it is a list
/// Writes the edits that wait, and makes their columns in all lists; or those of every description.
void ActualizeazaToateTabeleleCuCampuriSupOfCom(TDateLoc& db, bool toateCampurile);
/// Adds or changes descriptions, for offers, from a table like that of ListaCDSCampuriSupOfCom.
/// They wait like any edits.
void AdaugaCampuriSupDinBDGalerix(TDateLoc& db, TDataSet& descriptions);
/// Takes over such a table that came with the catalogue, and makes all columns.
void PreiaCampuriSupOferta(TDateLoc& db);

// Telling the engine of them.
void RefaceListeCodDenCampuriSup(TDateLoc& db);
void CompleteazaCampuriInTraducere(TDateLoc& db);

// Their values in the current row of a list, for a row of the next one.

enum class TTipTransferCampuriSup { ttcsOfCom, ttcsComComEx };
using enum TTipTransferCampuriSup;

/// Those that are to be copied, and aren't gathered.
TRowValues CopiereCampuriSupDinTabelInTabel(TDateLoc& db, TTipTransferCampuriSup transfer,
                                            const TDataSet& source);
/// The gathered ones, for an extended order.
TRowValues CopiereCampuriSupParamAccSiOptSelDinTabelInTabel(TDateLoc& db, const TDataSet& source);
