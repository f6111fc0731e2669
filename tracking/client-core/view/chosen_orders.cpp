/*
 * Turns a view's settings into the criteria by which orders are listed: the columns to read, the
 * years whose tables are searched, and the condition on them. Alegere fills the choice and passes
 * it to AlegeTimpul, which sets the years, may change other fields of the choice and returns the
 * condition on time. A monitor's choice also gets the extra columns of ListaCampuriSupOfCom and
 * the connection's obligatory filter, while a workstation's gets neither.
 */
#include "platform/data/row_reader.h"
#include "platform/data/spelling.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/counters/periods.h"
#include "tracking/client-core/view/internal/state.h"
#include "tracking/schema/tracking_database.h"

// Which orders are listed, and what of them.

namespace {

constexpr int MostYears = 30;

// Columns of the offers' tables. Workstations see what helps them to find an order and its pieces.
constexpr char FirstFields[] = "CodIntern,Nume,DataLivrare,TotalFerestreUsi";
constexpr char WorkstationFields[] = "Obs,NumeFisier,SerieProfile,Culoare,OrasLivrare,"
                                     "CoduriCicluProd,NrDispLivrare,CodUnicOferta,IDUnicOferta";
constexpr char MonitorFields[] =
    "CodUnicOferta,CodIntern2,Nume2,Nume3,CodClient,NrOferta,Obs,NumeFisier,CreatDe,TrimisDe,"
    "InregistratDe,DataCreare,DataInregistrare,DataModificare,DataMontaj,ComandaFerma,"
    "DataComandaFerma,AprobatTehnic,DataAprobatTehnic,TrecutInProdDe,DataTrecutInProd,OrasLivrare,"
    "JudetLivrare,TaraLivrare,Dealer,CodPunctOfertare,DZ_Cod,CP_Cod,FT_Cod,Div1_Cod,"
    "TotalSuprafata,TotalTermopane,TotalPaneluri,TotalRame,TotalPret,TotalPretVal,SerieProfile,"
    "Culoare,AreFormeNereg,AreFeronerieDeUsa,GrupeAccesorii,SeturiFeronerie,TipuriMontaj,"
    "CoduriUniceComanda,CoduriCicluProd,NrFisiereCNC,NrDispLivrare,IDUnicOferta";

// Newest first, both ends included. With last 2024 and first 0 the list runs from 2024 down to
// 1994, which is 31 years; a first later than last gives an empty list.
QList<int> YearsBack(int last, int first = 0) {
    QList<int> years;
    for (int year = last; year >= std::max(first, last - MostYears); --year)
        years.append(year);
    return years;
}

} // namespace

/// The order of the element that was read last, if that is what the workstation follows.
std::optional<TComandaCurenta> TVistelBaza::TState::ComandaCitita() const {
    const TUrmarireCl& asked = View.UrmarireCl;
    if (!asked.DoarComandaCurenta || Found.An() == 0)
        return {};
    const TQuery& element = Found.uqFerAccTerm();
    // Without an element the cycle counts as 0 and the launch date as invalid, so that no field of
    // a closed or empty set is read.
    const bool isKnown = element.Active() && !element.IsEmpty();
    const int cycle = isKnown ? element.FieldByName("CodCicluProd").AsInteger() : 0;
    const QDate launched = isKnown ? element.FieldByName("Data").AsDateTime().date() : QDate();
    // The order must still fit the filter: the same cycle if one is asked for, otherwise the same
    // launch day if that is valid. With neither, it is followed only while no period is chosen.
    const bool isMeant =
        asked.SeFiltreazaDupaCicluProd()
            ? asked.CicluProductiePtFiltru == cycle
            : (asked.DataProductiePtFiltru.isValid() ? asked.DataProductiePtFiltru == launched
                                                     : View.PerioadaOf_TextTradus.isEmpty());
    if (!isMeant)
        return {};
    return TComandaCurenta{Found.uqProfil().FieldByName("IDUnicOferta").AsString(), Found.An()};
}

TAlegereOferte TVistelBaza::TState::Alegere(bool forWorkstation) const {
    TAlegereOferte choice;
    choice.PrimeleCampuri = QString(FirstFields).split(',');
    choice.AlteCampuri = QString(forWorkstation ? WorkstationFields : MonitorFields).split(',');
    choice.NrMaxim = View.Oferte_2_NrArticoleMax;
    choice.DoarInProductie = forWorkstation || View.FDoarOferteleDinTarkon;
    if (View.FDoarNefinalizateLaPostX)
        choice.PostNefinalizat = View.FPostFerComNefin;
    // PosturiFinal of the choice has the same index as FeluriElemente, so the order of the kinds
    // in that array matters here.
    for (size_t i = 0; i < FeluriElemente.size(); ++i) {
        TStringList workstations;
        SeteazaListaCampuriFinaleDinMemo(workstations, View.*FeluriElemente[i].PosturiFinal);
        for (const QString& number : workstations)
            choice.PosturiFinal[i].append(number.toInt());
    }
    choice.FiltruTastat = View.FiltruDBGridOferte;
    // Has to come after DoarInProductie is set, as AlegeTimpul switches it off again for an order
    // that was just read.
    choice.Conditie = AlegeTimpul(choice);
    if (!forWorkstation) {
        const QString customFields = View.ListaCampuriSupOfCom(tlOferte);
        // The separator must be the one with which ListaCampuriSupOfCom joins the names. Skipping
        // empty parts keeps an empty answer from adding a column without a name.
        choice.AlteCampuri += customFields.split(", ", Qt::SkipEmptyParts);
        choice.Conditie = TCondition::All(
            {choice.Conditie, TCondition::Parse(Connection.FiltruObligOferte(), "O")});
    }
    return choice;
}

/// The years, and what limits the offers further.
TCondition TVistelBaza::TState::AlegeTimpul(TAlegereOferte& choice) const {
    const TUrmarireCl& asked = View.UrmarireCl;
    // The order that was read last goes before cycle, day and period: one year and one identifier
    // are then enough.
    if (const std::optional<TComandaCurenta> order = ComandaCitita()) {
        choice.Ani = {order->An};
        choice.DoarInProductie = false; // it is
        return {"O.IDUnicOferta", TComparison::Equal, order->IDUnicOferta};
    }
    const QDate today = Connection.DataDePeServer().date();
    if (asked.SeFiltreazaDupaCicluProd()) {
        choice.CicluProd = asked.CicluProductiePtFiltru;
        // A cycle doesn't tell the year, so the search goes back from today as far as YearsBack
        // allows.
        choice.Ani = YearsBack(today.year());
        return {};
    }
    if (const QDate launched = asked.DataProductiePtFiltru; launched.isValid()) {
        choice.DataProductie = launched;
        // The year before is searched too: for a launch on 10 January 2024, the tables of 2024 and
        // 2023.
        choice.Ani = YearsBack(launched.year(), launched.year() - 1);
        return {};
    }
    const TPerioada period = Perioada(View.PerioadaOf_TextTradus, today, Texts);
    // Without a valid start the lower bound is 0, and MostYears alone limits the list.
    choice.Ani = YearsBack(period.End.year(), period.Start.isValid() ? period.Start.year() : 0);
    // A full year or an open start is already covered by the choice of years. Only a start within
    // a year needs a condition, with the date as a number: 15 March 2024 becomes 20240315.
    if (period.FullYear.isValid() || !period.Start.isValid())
        return {};
    return {"O.CreatIn", TComparison::GreaterOrEqual, period.Start.toString("yyyyMMdd").toInt()};
}

QString TVistelBaza::ListaCampuriSupOfCom(TTipListaComanda list) const {
    // Indexed by the list's type, so the entries must follow the order of TTipListaComanda. For
    // tlNu the method returns before the lookup.
    const char* visible[] = {nullptr, "VizibilInOferte", "VizibilInComenzi", "VizibilInComenziEx"};
    TOVConnection& connection = FState->Connection;
    if (list == tlNu || !connection.TableExists_DL("CampuriSupOfCom"))
        return {};
    TRowReader fields(connection.ucDL(),
                      QString("SELECT Nume,Tip,DataSiUserModif,UtilizatoriVizualizare FROM "
                              "CampuriSupOfCom WHERE %1<>''")
                          .arg(visible[list]));
    TStringList names; // letter case makes no difference
    while (fields.Next()) {
        const TRowView field = fields.Row();
        const QString name = field.AsString(0);
        TStringList users;
        users.SetCaseSensitive(true);
        users.SetText(field.AsString(3));
        // Skips repeated names, names that can't stand plainly in a list of columns, unknown
        // types, and fields meant for other users. A field without a list of users is for
        // everyone; user names, unlike field names, are compared with their letter case.
        if (names.Contains(name) || !IsPlainName(name) ||
            TipCampDinDenumire(field.AsString(1)) == TFieldKind::Unknown ||
            (!users.IsEmpty() && !users.Contains(connection.UserNameOV())))
            continue;
        names.Add(name);
        if (!field.AsString(2).trimmed().isEmpty()) // fixed length: "" is a blank
            names.AddStrings({name + "_date", name + "_user"});
    }
    return names.Lines().join(", ");
}
