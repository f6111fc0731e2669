#include "tracking/client-core/reading/counters/read_counters.h"

#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"
#include "tracking/client-core/connection/connection.h"

#include <QLocale>

#include <cmath>

namespace {

QString NameOf(TTipCitiri kind, const TOVTrsStringsV2& texts) {
    switch (kind) {
    case TTipCitiri::Ferestre:
        return texts.rsFerestre;
    case TTipCitiri::Rame:
        return texts.rsRame;
    case TTipCitiri::Profile:
        return texts.rsProfile;
    case TTipCitiri::Termopane:
        return texts.rsTermopane;
    case TTipCitiri::Accesorii:
        return texts.rsAccesorii;
    default:
        return {};
    }
}

/// With two decimals at most.
QString NumberText(double value) {
    return RealInTextCuSeparator(std::round(value * 100) / 100, QLocale().decimalPoint().front());
}

} // namespace

TReadCounters::TReadCounters(TOVConnection& connection, const TOVTrsStringsV2& texts)
    : FConnection(connection), FTexts(texts), FQuery(connection.ucDL()) {
    TFieldDefs& columns = FTable.FieldDefs();
    columns.Add("Post", TFieldKind::Int32);
    columns.Add("Nume", TFieldKind::WideString, 50);
    columns.Add("Azi", TFieldKind::Float);
    columns.Add("Luna", TFieldKind::Float);
    FTable.SetLogChanges(false);
}

/// What the user did at this workstation since then, or everybody at the station.
double TReadCounters::Since(const QDateTime& start, const TPost& post, TContorizare mode) {
    TCitiriFilter filter;
    filter.TipElement = post.TipCitiri;
    filter.NrPost = post.Cod;
    filter.CoduriManopere = post.CoduriManopere;
    filter.FiltruCitiri = post.FiltruCitiri;
    filter.Inceput = start;
    if (mode.Statie.isEmpty())
        filter.Utilizator = FConnection.UserNameTarkon();
    else
        mode.VerificaSiPostSecundar = false; // each read counts once

    FQuery.SetSQL({});
    for (const int year : {start.date().year(), start.date().year() - 1}) {
        filter.AnTabel = year;
        AdaugaLaSQLCitiri(FConnection, FQuery, filter, mode);
    }
    return FQuery.SQL().isEmpty() ? 0 : Sum(post, mode);
}

double TReadCounters::Sum(const TPost& post, const TContorizare& mode) {
    // Labour is shared by those who did it together; a window that was read stays one window.
    const bool isLabour = mode.TipTotal != TTipTotalCitiri::Numar && !post.CoduriManopere.IsEmpty();
    const bool byMinutes = mode.TipTotal == TTipTotalCitiri::Ore && !isLabour;
    const bool isShared = mode.Statie.isEmpty() && (isLabour || byMinutes);
    double sum = 0;
    for (FQuery.Open(); !FQuery.Eof(); FQuery.Next())
        sum +=
            FQuery.Field(0).AsFloat() / (isShared ? FQuery.FieldByName("NrUtiliz").AsFloat() : 1);
    return byMinutes ? sum * post.MinuteManopera / 60 : sum;
}

TTotalCitiri TReadCounters::Total(const TPost& post, const TContorizare& mode) {
    if (post.TipCitiri == TTipCitiri::Fara || post.Cod == 0 ||
        FConnection.UserNameTarkon().isEmpty())
        return {};
    const QDate today = FConnection.DataDePeServer().date();
    return {Since(today.startOfDay(), post, mode),
            Since(QDate(today.year(), today.month(), 1).startOfDay(), post, mode)};
}

/// Nothing when the workstation's condition makes no sense: that mustn't keep people from working.
std::optional<TTotalCitiri> TReadCounters::TotalIfItCanBeCounted(const TPost& post,
                                                                 const TContorizare& mode) {
    try {
        return Total(post, mode);
    } catch (const EDatabaseError& error) {
        if (error.Kind() == EDatabaseError::TKind::ConnectionLost)
            throw;
        return {};
    }
}

QString TReadCounters::Caption(const TPost& post, const TContorizare& mode, double factor) {
    const QString kind = NameOf(post.TipCitiri, FTexts);
    if (kind.isEmpty())
        return {};
    const std::optional<TTotalCitiri> total = TotalIfItCanBeCounted(post, mode);
    const auto number = [&](double TTotalCitiri::*count) {
        return total ? NumberText((*total).*count * factor) : QString("?");
    };
    return kind + ": " + number(&TTotalCitiri::Azi) + '/' + FTexts.rsZi + ", " +
           number(&TTotalCitiri::Luna) + '/' + FTexts.rsLuna;
}

void TReadCounters::RefreshTable(TDataSet& posturi, int readAt, const TContorizare& mode) {
    const TControlsDisabler disabler(FTable);
    const int current = FTable.Active() ? FTable.FieldByName("Post").AsInteger() : readAt;
    // The user reads at this workstation; for what happens at the others a minute is soon enough.
    const QVariantList basis{FConnection.UserNameTarkon(), mode.Statie, int(mode.TipTotal),
                             mode.VerificaSiPostSecundar};
    const bool isFresh = FTable.Active() && FTableBasis == basis && !FTableIsOld.hasExpired();
    if (!isFresh) {
        FTable.Close();
        FTable.CreateDataSet();
    }
    for (int i = 0; i < posturi.RecordCount(); ++i) {
        const TPost post(posturi, posturi.RowAt(i));
        if (post.TipCitiri != TTipCitiri::Fara && (!isFresh || post.Cod == readAt))
            RefreshRow(post, mode);
    }
    FTable.Locate("Post", current);
    if (!isFresh) {
        FTableBasis = basis;
        FTableIsOld.setRemainingTime(60'000);
    }
}

void TReadCounters::RefreshRow(const TPost& post, const TContorizare& mode) {
    if (FTable.Locate("Post", post.Cod)) {
        FTable.Edit();
    } else {
        FTable.Append();
        FTable.FieldByName("Post").SetValue(post.Cod);
        FTable.FieldByName("Nume").SetValue(post.Nume);
    }
    const std::optional<TTotalCitiri> total = TotalIfItCanBeCounted(post, mode);
    FTable.FieldByName("Azi").SetValue(total ? total->Azi : QVariant());
    FTable.FieldByName("Luna").SetValue(total ? total->Luna : QVariant());
    FTable.Post();
}
