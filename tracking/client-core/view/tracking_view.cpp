#include "tracking/client-core/view/tracking_view.h"

#include "foundation/schema/period_names.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/view/internal/state.h"
#include "tracking/schema/tables.h"

#include <QScopedValueRollback>

TVistelBaza::TVistelBaza(TOVConnection& connection, const TOVTrsStringsV2& texts,
                         TFoundElement& found)
    : Posturi(connection), FState(std::make_unique<TState>(*this, connection, texts, found)) {}

TVistelBaza::~TVistelBaza() = default;

// Choices

void TVistelBaza::SetDoarOferteleDinTarkon(bool only) {
    FDoarOferteleDinTarkon = only;
    if (!only)
        FDoarNefinalizateLaPostX = false;
}

void TVistelBaza::SetDoarNefinalizateLaPostX(bool only) {
    FDoarNefinalizateLaPostX = only;
}

void TVistelBaza::SetPostFerComNefin(const QString& number) {
    FPostFerComNefin = number.trimmed().toInt();
    if (FDoarNefinalizateLaPostX)
        FDoarOferteleDinTarkon = true;
}

void TVistelBaza::SeteazaListaCampuriFinaleDinMemo(TStringList& list, const TStringList& memo) {
    list.Clear();
    for (const QString& line : memo) {
        const int number = line.trimmed().toInt();
        if (number >= 1 && number <= NrMaximPosturi && !list.Contains(QString::number(number)))
            list.Add(QString::number(number));
    }
}

// Columns of progress

int TVistelBaza::NrPostDinCampFinal(const QString& fieldName) {
    return CampFinal(fieldName).Post;
}

QColor TVistelBaza::CuloarePostDinCampFinal(const QString& fieldName) const {
    return PostNr(NrPostDinCampFinal(fieldName)).Culoare;
}

QString TVistelBaza::NumeTabelDinCampFinal(const QString& fieldName, const QDate& date) const {
    const TCampFinal field = CampFinal(fieldName);
    return field.Fel ? YearlyName(FState->Connection.TblNames().*field.Fel->Tabel, date.year())
                     : QString();
}

// The lists

TQuery& TVistelBaza::uqOferte() const {
    return FState->Oferte;
}
TClientDataSet& TVistelBaza::uqListaFer() const {
    return FState->Ferestre.Randuri;
}
TClientDataSet& TVistelBaza::dsListaFerClona() const {
    return FState->FereastraAleasa;
}
TClientDataSet& TVistelBaza::dsAccesorii() const {
    return FState->Accesorii.Randuri;
}
TClientDataSet& TVistelBaza::dsTermopane() const {
    return FState->Termopane.Randuri;
}
TClientDataSet& TVistelBaza::dsRame() const {
    return FState->Rame.Randuri;
}
TClientDataSet& TVistelBaza::dsProfileUnice() const {
    return FState->ProfileUnice.Randuri;
}
const QString& TVistelBaza::ListaFerSQL() const {
    return FState->Ferestre.SQL();
}

void TVistelBaza::TState::CitesteOferte(bool forWorkstation) {
    const TAlegereOferte choice = Alegere(forWorkstation);
    {
        const QScopedValueRollback isReading(CitesteListele, true);
        const TControlsDisabler disabler(Oferte);
        SeteazaSQLOferte(Oferte, Connection, choice);
        if (!Oferte.SQL().isEmpty())
            Oferte.Open();
        if (Oferte.Active() && !AlegeComandaCitita())
            Oferte.Locate("IDUnicOferta", Comanda.IDUnicOferta);
    }
    FiltruAcceptat = View.FiltruDBGridOferte;
    DupaMutareInOferte();
}

void TVistelBaza::Refresh_2(bool forWorkstation) {
    // Without a first connection there are no tables to ask for.
    if (FState->Connection.TblNames().SQL_DB.isEmpty())
        return;
    Posturi.RefaceListaPosturi();
    try {
        FState->CitesteOferte(forWorkstation);
    } catch (const EDatabaseError& error) {
        if (error.Kind() != EDatabaseError::TKind::ConnectionLost &&
            FiltruDBGridOferte != FState->FiltruAcceptat) {
            FiltruDBGridOferte = FState->FiltruAcceptat;
            FState->CitesteOferte(forWorkstation);
        }
        throw;
    }
    if (!forWorkstation) // which reads the lists again after each code
        FState->Desene.clear();
}

bool TVistelBaza::SelecteazaFereastra(int nrCrt) {
    TClientDataSet& windows = uqListaFer();
    if (windows.Active() && windows.Locate("NrCrt", nrCrt))
        return true;
    FState->DupaMutareInFerestre();
    return false;
}

bool TVistelBaza::EsteFereastraCurenta(int nrCrt) const {
    const TClientDataSet& windows = uqListaFer();
    return windows.Active() && !windows.IsEmpty() &&
           windows.FieldByName("NrCrt").AsInteger() == nrCrt;
}

void TVistelBaza::SetFiltruPerFerDetaliiCom(bool only) {
    FState->DoarFereastraAleasa = only;
    FState->DupaMutareInFerestre();
}
