#pragma once

#include "foundation/records/order_lists.h"
#include "platform/data/client_dataset.h"
#include "platform/data/condition.h"
#include "tracking/client-core/view/watched_workstations.h"

#include <QDate>
#include <QSize>

#include <functional>
#include <memory>

class QPainter;
class TFoundElement;
class TOVTrsStringsV2;

/// What a workstation follows: the order that was read last, or all of a production cycle or day.
struct TUrmarireCl {
    int CicluProductiePtFiltru = 0; ///< 0 and less: any
    QDate DataProductiePtFiltru;    ///< launched into production then; invalid: whenever
    /// Only the order of the element that was read last, as long as the cycle or the day asked for
    /// is that element's.
    bool DoarComandaCurenta = true;

    bool SeFiltreazaDupaCicluProd() const { return CicluProductiePtFiltru > 0; }
};

/// Orders and how far they have come, with the windows and other elements of the order that is
/// current in the list. Grids show its datasets; it draws the cells of progress and the windows.
///
/// For the orders, a column "FinalFer5" counts the windows that workstation 5 hasn't read yet, so 0
/// means that they are all done; it is null for an order without any in production. "InProdFer"
/// tells how many there are. The same goes for Acc, Term, Rame and PrUnic.
///
/// In the other lists a column "Post5" tells who read the element at workstation 5 and when; it is
/// empty as long as nobody has.
class TVistelBaza {
public:
    /// All three must outlive it: a data module's OVConn(), TS() and Found().
    TVistelBaza(TOVConnection& connection, const TOVTrsStringsV2& texts, TFoundElement& found);
    ~TVistelBaza();

    TPosturiWatch Posturi;
    const TPostWatch& PostNr(int number) const { return Posturi.PostNr(number); }
    QString PerioadaSiSursaCitiriInUqTemp; ///< what the queries of the workstations hold

    // Which orders to show. These count from the next refresh on.
    QString PerioadaOf_TextTradus;     ///< when they were created, as PerioadeOferte lists it
    TUrmarireCl UrmarireCl;            ///< goes before the period; for workstations only
    TCondition FiltruDBGridOferte;     ///< that users typed; its fields stand behind the alias "O"
    int Oferte_2_NrArticoleMax = 2000; ///< the newest ones; 0: all
    bool DoarOferteleDinTarkon() const { return FDoarOferteleDinTarkon; } ///< in production
    void SetDoarOferteleDinTarkon(bool only);
    bool DoarNefinalizateLaPostX() const { return FDoarNefinalizateLaPostX; }
    void SetDoarNefinalizateLaPostX(bool only);
    int PostFerComNefin() const { return FPostFerComNefin; } ///< the workstation that is meant
    void SetPostFerComNefin(const QString& number);

    // Workstations whose progress the orders show, a number a line
    TStringList PosturiFinalFer;
    TStringList PosturiFinalAcc;
    TStringList PosturiFinalTerm;
    TStringList PosturiFinalRame;
    TStringList PosturiFinalPrUnic;

    // What is listed besides windows. These count from the next order on.
    bool AccVizibil = false;
    bool TermVizibil = false;
    bool RameVizibil = false;
    bool PrUnicVizibil = false;
    bool ExAccLivratePeFer = false; ///< without what is delivered mounted on its window
    bool ExTermLivratePeFer = false;

    /// Reads the orders anew and stays on the current one. Its callers set swRefresh_2 meanwhile,
    /// and don't call it while it is set. When the server refuses a filter that users typed, the
    /// orders are read with the one before it, which takes its place, and the error is raised.
    void Refresh_2(bool forWorkstation);
    bool swRefresh_2 = false;

    /// Around each move of the orders list, also that of a refresh. In between, the lists of the
    /// new order are read. `highestNrCrt` is −1 for an order without windows.
    std::function<void(TDataSet& uqOferte)> Before_uqOferteAfterScroll;
    std::function<void(TDataSet& uqOferte, int highestNrCrt)> After_uqOferteAfterScroll;

    // The lists
    TQuery& uqOferte() const;
    TClientDataSet& uqListaFer() const;      ///< the order's windows, "NrCrt" counts them from 0
    TClientDataSet& dsListaFerClona() const; ///< the selected window alone
    TClientDataSet& dsAccesorii() const;
    TClientDataSet& dsTermopane() const;
    TClientDataSet& dsRame() const;
    TClientDataSet& dsProfileUnice() const;
    const QString& ListaFerSQL() const; ///< the statement behind uqListaFer

    // The selected window
    /// False when there is no such window; then the selection stays.
    bool SelecteazaFereastra(int nrCrt);
    bool EsteFereastraCurenta(int nrCrt) const;
    /// Lists show only what belongs to the selected window.
    void SetFiltruPerFerDetaliiCom(bool only);
    QByteArray ImagineFereastra(int nrCrt) const; ///< as it is stored; empty without one

    // Drawing, also of rows that aren't current. Cells are painted over what the grid has drawn;
    // those that tell no progress stay as they are.
    void DeseneazaCampListaOferte(QPainter& painter, const QRect& rectangle, const TField& field,
                                  const TRowView& row) const;
    /// For columns "Post5", "Post5Data" … of the elements' lists and of any query of their tables.
    void Deseneaza_Preview_2_PosturiDrawColumnCell(QPainter& painter, const QRect& rectangle,
                                                   const TField& field, const TRowView& row) const;
    void DeseneazaFereastra(QPainter& painter, int nrCrt, bool selected,
                            const QRect& rectangle) const;
    /// A PNG picture of so many pixels; `pixelRatio` of them make one on the screen's measure.
    QByteArray DeseneazaFereastraInStream(int nrCrt, const QSize& pixels, double pixelRatio) const;

    // Columns of progress
    static int NrPostDinCampFinal(const QString& fieldName); ///< 5 of "FinalFer5"; 0 for others
    QColor CuloarePostDinCampFinal(const QString& fieldName) const;
    /// The table with the elements that the column counts; empty for others.
    QString NumeTabelDinCampFinal(const QString& fieldName, const QDate& date) const;
    /// The lines that are numbers of workstations.
    static void SeteazaListaCampuriFinaleDinMemo(TStringList& list, const TStringList& memo);

    /// The columns that the installation has added to a list and the user may see, separated by
    /// ", ".
    QString ListaCampuriSupOfCom(TTipListaComanda list) const;

private:
    struct TState;
    std::unique_ptr<TState> FState;
    bool FDoarOferteleDinTarkon = false;
    bool FDoarNefinalizateLaPostX = false;
    int FPostFerComNefin = 0;
};
