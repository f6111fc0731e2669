/*
 * Fetches the bank's rates, keeps the last usable answer on disk and writes one day's rates into
 * the currency table. A download goes from DescarcaCursBNR through a request thread to Finish,
 * which stores the answer with Keep and then fills the catalogue from the stored file. The other
 * methods read that file anew through KeptRates, so the file and the time stamp in the local
 * settings are what lasts between runs. Days stay in the order of the answer, and the first counts
 * as the newest.
 */
#include "engine/core/exchange_rates.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/settings/setari_date.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"
#include "foundation/xml/xml_document.h"
#include "platform/base/files.h"
#include "platform/http/http_client.h"

#include <QFileInfo>
#include <QLocale>
#include <QScopeGuard>

#include <cmath>

namespace {

constexpr char StampSection[] = "EditareValuta";
constexpr char StampKey[] = "DataCereValutaZilnic";
constexpr double SecondsOfDay = 24 * 3600;

// Day 0 of the stored day numbers, so 1 is 31 December 1899. AsDayNumber and FromDayNumber must
// share it, or stamps already saved would shift.
QDate DayZero() {
    return {1899, 12, 30};
}

double AsDayNumber(const QDateTime& moment) {
    return double(DayZero().daysTo(moment.date())) +
           moment.time().msecsSinceStartOfDay() / (1000 * SecondsOfDay);
}

QDateTime FromDayNumber(double days) {
    // Written as a negated range so that NaN is refused too. A stamp of 0 gives an invalid moment,
    // which IsRateDownloadDue takes as no download today.
    if (!(days > 0 && days < 1e6))
        return {};
    // The whole part counts days and the fraction is the time of day: 45000.5 gives 15 March 2023
    // and 0.5 * 86400 = 43200 seconds, which is 12:00. Parts of a second are dropped.
    const double whole = std::floor(days);
    return {DayZero().addDays(qint64(whole)),
            QTime(0, 0).addSecs(int((days - whole) * SecondsOfDay))};
}

struct TDayOfRates {
    QDate Day;
    QHash<QString, double> Rates; ///< for one unit of each currency
};

TDayOfRates ReadDayOfRates(const TOVXMLNode& cube) {
    TDayOfRates day{QDate::fromString(cube.GetAttribute("date"), "yyyy-MM-dd"), {}};
    for (int i = 0; i < cube.Count(); ++i) {
        const TOVXMLNode& rate = *cube.GetNode(i);
        // Some currencies are quoted for several units: a text of 1.25 with the multiplier 100 is
        // kept as 0.0125 for one unit. Without the attribute the divisor is 1. A multiplier of 0
        // gives no finite value, and the test below drops it.
        const double value = TextCuPunctInReal(rate.Text().trimmed()) /
                             TextCuPunctInRealDef(rate.GetAttribute("multiplier"), 1);
        // The bank writes "-" for a currency that it hasn't quoted.
        if (rate.Name() == "Rate" && std::isfinite(value) && value > 0)
            day.Rates.insert(rate.GetAttribute("currency"), value);
    }
    // PreiaCursuriBNR writes whatever rates it gets here, so one for RON could change the main
    // currency's own value of 1.
    day.Rates.remove("RON");
    return day;
}

/// Raises EFormatError for what isn't XML.
std::vector<TDayOfRates> ReadRates(const QByteArray& xml) {
    TOVXMLDocument document;
    document.LoadFromStream(xml);
    const TOVXMLNode* root = document.GetRoot();
    // XML of another shape isn't an error: without DataSet and Body the answer is an empty list,
    // which Keep takes as nothing to store.
    const TOVXMLNode* body = root && root->Name() == "DataSet" ? root->FindNode("Body") : nullptr;
    std::vector<TDayOfRates> days;
    for (int i = 0; body && i < body->Count(); ++i)
        if (body->GetNode(i)->Name() == "Cube")
            days.push_back(ReadDayOfRates(*body->GetNode(i)));
    // An invalid date at the front would pass for the newest day, and a search for an invalid day
    // would find it.
    std::erase_if(days, [](const TDayOfRates& day) { return !day.Day.isValid(); });
    return days;
}

std::vector<TDayOfRates> KeptRates(const QString& fileName) {
    try {
        // A missing file and one that isn't XML both read as no days. Other errors of reading pass
        // on to the caller.
        return QFileInfo::exists(fileName) ? ReadRates(ReadWholeFile(fileName))
                                           : std::vector<TDayOfRates>();
    } catch (const EFormatError&) {
        return {};
    }
}

QString ShortDate(QDate day) {
    return QLocale().toString(day, QLocale::ShortFormat);
}

} // namespace

bool ExistaValutaRON1(TDataSet& currencies) {
    // Besides answering, this leaves the cursor on the RON row when there is one. A closed table
    // answers false before it is searched.
    return currencies.Active() && currencies.Locate("Denumire", "RON") &&
           currencies.FieldByName("Valoare").AsFloat() == 1;
}

// The order of the tests matters, as each one relies on those before it having let the case
// through.
bool IsRateDownloadDue(const QDateTime& now, const QDateTime& lastDownload, QDate newestRates) {
    const QDate today = now.date();
    const int hour = now.time().hour();
    // After a download today nothing is due before 13:00, nor from 16:00 on if that download was
    // made at 15:00 or later. One made at 14:30 doesn't stop here, because its hour isn't above
    // 14, and the rules below decide.
    if (lastDownload.date() == today &&
        (hour < 13 || (lastDownload.time().hour() > 14 && hour > 15)))
        return false;
    if (!newestRates.isValid())
        return true;
    // Friday's rates stand until Monday at 13:00. This has to come before the test of age, which
    // on Sunday would find them two days old and ask for a download.
    if (newestRates.dayOfWeek() == Qt::Friday && now < QDateTime(newestRates.addDays(3), {13, 0}))
        return false;
    // Monday's rates are two days old on Wednesday, so they are fetched again at whatever hour.
    if (newestRates.daysTo(today) > 1)
        return true;
    return newestRates < today && hour > 13 && lastDownload.isValid() &&
           now < lastDownload.addSecs(600);
}

TCursuriValutare::TCursuriValutare(TOVEngineBase& engine) : FEngine(engine) {}
// Defined here because the header only declares TExecHttpThread, and unique_ptr needs the whole
// type to destroy it.
TCursuriValutare::~TCursuriValutare() = default;

QString TCursuriValutare::FileName() const {
    return FEngine.VarOV().Path.sRootPath + "nbrfxrates10days.xml";
}

// ---- downloading

bool TCursuriValutare::DescarcaCursuriValutare(std::function<void()> onFinish, bool forced) {
    // HasTabConsDeb is asked first, since the table behind TabConsDeb is used only when it is
    // there.
    return FEngine.HasTabConsDeb() && ExistaValutaRON1(*FEngine.TabConsDeb().cdsValutaEx) &&
           DescarcaCursBNR(std::move(onFinish), forced);
}

bool TCursuriValutare::DescarcaCursBNR(std::function<void()> onFinish, bool forced) {
    const TSetariDateCDS& local = Existing(FEngine.VarOV().SetariLocale.get(), "settings");
    const QDateTime last = FromDayNumber(local.ReadValFloat(StampSection, StampKey));
    if (!forced && !IsRateDownloadDue(QDateTime::currentDateTime(), last, UltimulCursBNR()))
        return false;

    const auto request = std::make_shared<TExecHttpParametrs>();
    request->TransmisionType = TTransmisionType::ttGetFile;
    request->URL = FEngine.SetariOV().ExchangeRates_Address;
    request->OnEnd = [this](TExecHttpParametrs& result) {
        Finish(result.CommunicationErr ? result.Msg : QString(), result.ResponseStream);
    };
    // Set before the thread is made, so that Finish finds it. Assigning FDownload also destroys
    // the thread of an earlier download.
    FOnFinish = std::move(onFinish);
    FDownload = std::make_unique<TExecHttpThread>(request);
    return true;
}

void TCursuriValutare::Keep(const QByteArray& answer) {
    // An answer without a usable day leaves the older file in place but is still stamped as a
    // download. One that isn't XML raises here, and then neither the file nor the stamp changes.
    if (!ReadRates(answer).empty())
        ReplaceFile(FileName(), answer);
    TSetariDateCDS& local = *FEngine.VarOV().SetariLocale;
    local.WriteValFloat(StampSection, StampKey, AsDayNumber(QDateTime::currentDateTime()));
    local.SalveazaSetari();
}

void TCursuriValutare::Finish(const QString& error, const QByteArray& answer) {
    MesajErrDescarcaBnr = error;
    // Runs a step and turns its Exception into the message, so that a failed Keep stops neither
    // the filling of the table nor the callback. A later failure replaces the message of an
    // earlier one.
    const auto attempt = [this](const std::function<void()>& step) {
        try {
            step();
        } catch (const Exception& failure) {
            MesajErrDescarcaBnr = failure.Message();
        }
    };
    if (error.isEmpty())
        attempt([&] { Keep(answer); });
    attempt([this] { // after a failure, from the answer before
        TStringList dates;
        const QDate day = CompleteazaListaDateCursBNR(dates);
        // The day is invalid when the settings choose none, and then the catalogue's rates stay as
        // they are.
        if (!day.isValid() || !PreiaCursuriBNR(*FEngine.TabConsDeb().cdsValutaEx, day))
            return;
        FEngine.TabConsDeb().SaveTableValuta();
        // A new start doesn't fetch them again on the same day.
        if (TFolderCache& catalogue = FEngine.DateCache(); !catalogue.ValutaLocala)
            catalogue.ArhivaOV_SaveMemoryArchive();
    });
    // Emptied before the call, so that a callback which starts another download can set a new one
    // without losing it afterwards.
    if (const auto onFinish = std::exchange(FOnFinish, {}))
        onFinish();
}

// ---- the kept rates

QDate TCursuriValutare::UltimulCursBNR() const {
    const std::vector<TDayOfRates> days = KeptRates(FileName());
    return days.empty() ? QDate() : days.front().Day;
}

QDate TCursuriValutare::CompleteazaListaDateCursuriValutare(TStringList& dates) const {
    if (!FEngine.HasTabConsDeb() || !ExistaValutaRON1(*FEngine.TabConsDeb().cdsValutaEx))
        return {};
    return CompleteazaListaDateCursBNR(dates);
}

QDate TCursuriValutare::CompleteazaListaDateCursBNR(TStringList& dates) const {
    dates.Clear();
    // The empty line depends on the file alone, so it is there even when no day can be read. With
    // it, line i + 1 of the list shows day i.
    if (QFileInfo::exists(FileName()))
        dates.Add({});
    QList<QDate> days;
    for (const TDayOfRates& day : KeptRates(FileName())) {
        dates.Add(ShortDate(day.Day));
        days << day.Day;
    }

    const auto choice = TPreluareAutomataCurs(FEngine.SetariOV().MediuDeLucru_PreiaAutomatCurs);
    // If the newest rates are of today, the second day is taken: with 12 and 11 June kept, 12 June
    // yields the 11th and 13 June the 12th. An index past the end gives an invalid date.
    if (choice == pacZiPrecedenta)
        return days.value(days.value(0) < QDate::currentDate() ? 0 : 1);
    return choice == pacUltimul ? days.value(0) : QDate();
}

bool TCursuriValutare::PreiaCursuriBNR(TDataSet& currencies, QDate day) const {
    const std::vector<TDayOfRates> days = KeptRates(FileName());
    const auto found = std::ranges::find(days, day, &TDayOfRates::Day);
    if (found == days.end())
        return false;
    // The guard of the main currency would take another one that stands at 1 for it.
    const TControlsDisabler unwatched(currencies);
    // Puts the handler back on every way out, also when Post raises.
    const auto guardAgain = qScopeGuard(
        [&, guard = std::exchange(currencies.BeforePost, {})] { currencies.BeforePost = guard; });
    for (const auto& [currency, rate] : found->Rates.asKeyValueRange()) {
        // A currency that the catalogue doesn't have is skipped, not added.
        if (!currencies.Locate("Denumire", currency))
            continue;
        currencies.Edit();
        currencies.FieldByName("Valoare").SetValue(rate);
        currencies.Post();
    }
    return true;
}

QString TCursuriValutare::PreiaCursuriValutare(TDataSet& currencies, QDate day) const {
    // A table with another main currency gets neither rates nor a message. The text below is for a
    // table in RON whose day isn't kept.
    if (!ExistaValutaRON1(currencies) || PreiaCursuriBNR(currencies, day))
        return {};
    return FormatText(FEngine.RS().rsNuExistaX, {ShortDate(day)});
}
