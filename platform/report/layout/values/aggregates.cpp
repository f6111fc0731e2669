/*
 * Gathers the rows that sums, averages, extremes and counts are made of, and answers for them
 * while bands are printed. FindCalls must come first: it searches texts, script and variables, and
 * makes one aggregate for each different call and holder. AddRow then gives entries to those that
 * read the band's rows, Value reads a running total, and BandPrinted starts the holder's
 * aggregates again. Each entry carries a row clock, by which the latest rows can be hidden or
 * dropped.
 */
#include "platform/report/layout/values/aggregates.h"

#include "platform/base/error_text.h"
#include "platform/report/layout/report_host.h"
#include "platform/report/views/text/flowing_view.h"
#include "platform/script/script.h"

#include <QRegularExpression>

namespace {

/// The arguments of a call, from behind its opening bracket; none when it isn't closed.
QStringList ArgumentsAt(const QString& text, qsizetype start) {
    // Only commas and closing brackets at depth 0 and outside quotes split the text, so SUM(IIF(a,
    // b, c), MasterData1) has two arguments. Empty brackets give one empty argument, which tells
    // COUNT() from a call that isn't closed.
    QStringList arguments;
    QChar quote;
    int depth = 0;
    for (qsizetype at = start; at < text.size(); ++at) {
        const QChar character = text[at];
        if (!quote.isNull()) {
            quote = character == quote ? QChar() : quote;
        } else if (character == u'\'' || character == u'"') {
            quote = character;
        } else if (depth == 0 && (character == u',' || character == u')')) {
            arguments.append(text.sliced(start, at - start).trimmed());
            start = at + 1;
            if (character == u')')
                return arguments;
        } else {
            depth +=
                QStringView(u"([").contains(character) - QStringView(u")]").contains(character);
        }
    }
    return {};
}

/// The data band of an aggregate that names none.
const TReportBand* ImpliedRows(const TPagePlan& plan, const TReportBand* holder,
                               const QString& expression) {
    if (const TReportBand* own = holder ? plan.DataBandOf(*holder) : nullptr)
        return own;
    // The first band whose data set the expression mentions wins. Without the test for an empty
    // name, a band with no data set would match at the first dot.
    for (const TReportBand* band : plan.Bands) {
        if (!band->DataSetName.isEmpty() &&
            expression.contains(band->DataSetName + '.', Qt::CaseInsensitive))
            return band;
    }
    return plan.Masters.empty() ? nullptr : plan.Masters.front().Band;
}

QString ExpressionsOf(const TReportView& view) {
    const auto* text = dynamic_cast<const TFlowingView*>(&view);
    return (text ? text->SourceText() : view.Property("Expression").toString()) + '\n' +
           view.Property("Highlight.Condition").toString();
}

/// An expression may hold others in brackets of their own: [IIF([Page#] = 1, [Items."No"], 0)].
/// Those that a script has for sets, for arrays and behind a name stay.
QString WithoutInnerBrackets(const QString& expression) {
    constexpr char text[] = "'[^']*'";
    constexpr char field[] = R"re((?<![\w\])]|\bin )\[\s*(\w+\."[^"]*")\s*\])re";
    constexpr char nameBehindSign[] =
        R"((?:^|(?<=[-(,=<>+*/]|[-(,=<>+*/] ))\[\s*([a-z_]\w*#?)\s*\])";
    static const QRegularExpression Reference(QStringList{text, field, nameBehindSign}.join('|'),
                                              QRegularExpression::CaseInsensitiveOption);
    if (!expression.contains('[') || expression.contains("Format(", Qt::CaseInsensitive))
        return expression;
    QString plain;
    qsizetype done = 0;
    for (const auto& match : Reference.globalMatch(expression)) {
        plain += QStringView(expression).sliced(done, match.capturedStart() - done);
        // Quoted text has no group and goes back as it was. IIF([Page#] = 1, [Items."No"], 0)
        // becomes IIF(<Page#> = 1, <Items."No">, 0).
        plain += match.hasCaptured(1) || match.hasCaptured(2)
                     ? '<' + match.captured(match.lastCapturedIndex()) + '>'
                     : match.captured();
        done = match.capturedEnd();
    }
    return plain += QStringView(expression).sliced(done);
}

} // namespace

// The order must be that of TAggregateKind, since FindCallsIn turns an index in this list into the
// kind.
QStringList AggregateNames() {
    return {"SUM", "AVG", "MIN", "MAX", "COUNT"};
}

QString ScriptFormOf(const QString& expression) {
    // Quoted texts and fields already in angle brackets match without a group and stay.
    // SUM(Items."Price") becomes ReportAggregateSUM(<Items."Price">), while MySum( and Obj.Sum(
    // keep their names because of what stands before the word.
    static const QRegularExpression Word(
        R"re('[^']*'|<[^<>"']*\."[^"]*">|(\w+\."[^"]*")|(?<![\w.])((?:SUM|AVG|MIN|MAX|COUNT)(?=\s*\()))re",
        QRegularExpression::CaseInsensitiveOption);
    const QString plain = WithoutInnerBrackets(expression);
    QString form;
    qsizetype done = 0;
    for (const auto& match : Word.globalMatch(plain)) {
        form += QStringView(plain).sliced(done, match.capturedStart() - done);
        form += match.lastCapturedIndex() == 1   ? '<' + match.captured() + '>'
                : match.lastCapturedIndex() == 2 ? AggregatePrefix + match.captured()
                                                 : match.captured();
        done = match.capturedEnd();
    }
    return form += QStringView(plain).sliced(done);
}

// Each entry holds the total up to itself: 5, 3 and 4 have the sums 5, 8 and 12, or the minimums
// 5, 3 and 3. A total at an earlier clock is so read, not computed again. Clocks must not fall
// from one entry to the next.
void TAggregates::TAggregate::Add(qint64 clock, const TScriptValue& value) {
    TScriptValue total = value;
    if (!Entries.empty()) {
        const TScriptValue& before = Entries.back().Total;
        if (Call.Kind == TAggregateKind::Min || Call.Kind == TAggregateKind::Max)
            total = (CompareValues(value, before) < 0) == (Call.Kind == TAggregateKind::Min)
                        ? value
                        : before;
        else
            total = before.AsReal() + value.AsReal();
    }
    Entries.push_back({clock, value, total});
}

// A binary search, which relies on the order of the clocks. The given clock itself is left out:
// entries at 5, 6 and 7 give 2 for 7.
size_t TAggregates::TAggregate::CountBefore(qint64 clock) const {
    return size_t(std::ranges::lower_bound(Entries, clock, {}, &TEntry::Clock) - Entries.begin());
}

void TAggregates::FindCallsIn(
    const QString& text, const TReportComponent* holder,
    const std::function<const TReportComponent*(const QString&)>& rowsOf) {
    static const QRegularExpression Start(R"((?<![\w.])(SUM|AVG|MIN|MAX|COUNT)\s*\()",
                                          QRegularExpression::CaseInsensitiveOption);
    for (const auto& match : Start.globalMatch(text)) {
        QStringList arguments = ArgumentsAt(text, match.capturedEnd());
        if (arguments.isEmpty())
            continue;
        TAggregateCall call;
        call.Kind = TAggregateKind(AggregateNames().indexOf(match.captured(1).toUpper()));
        // COUNT has no expression. Once the other kinds have given theirs up, the band stands
        // first and the flags second for all of them.
        if (call.Kind != TAggregateKind::Count)
            call.Expression = ScriptFormOf(arguments.takeFirst());
        call.Band = arguments.value(0).isEmpty() ? nullptr : FRoot->FindObject(arguments[0]);
        call.Flags = arguments.value(1).toInt();
        // As the expression is in script form, SUM(Items."Price") and SUM(<Items."Price">) in one
        // band are the same call and share their entries.
        const auto isSame = [&](const TAggregate& other) {
            return other.Call == call && other.Holder == holder;
        };
        if (std::ranges::none_of(FAggregates, isSame))
            FAggregates.push_back({call, holder, call.Band ? call.Band : rowsOf(call.Expression)});
    }
}

void TAggregates::FindCalls(const TReportTemplate& root, const std::list<TPagePlan>& plans) {
    FRoot = &root;
    for (const TPagePlan& plan : plans) {
        for (const TReportBand* band : plan.Bands) {
            for (const TReportView* view : band->Own<TReportView>())
                FindCallsIn(ExpressionsOf(*view), band,
                            std::bind_front(ImpliedRows, std::cref(plan), band));
        }
    }
    if (plans.empty())
        return;
    const auto rowsOf = std::bind_front(ImpliedRows, std::cref(plans.front()), nullptr);
    FindCallsIn(root.Script, nullptr, rowsOf);
    for (const TReportTemplate::TVariable& variable : root.Variables)
        FindCallsIn(variable.Expression, nullptr, rowsOf);
}

void TAggregates::Clear() {
    for (TAggregate& aggregate : FAggregates) {
        aggregate.Entries.clear();
        aggregate.Error = {};
    }
}

void TAggregates::AddRow(const TReportBand& band, bool isPlaced, IViewData& data) {
    for (TAggregate& aggregate : FAggregates) {
        const TAggregateCall& call = aggregate.Call;
        // An aggregate in the row's own band takes the row when isPlaced is false, the others when
        // it is true, so none takes it twice from the two calls. One that has failed takes no more
        // rows.
        if (aggregate.Rows != &band || (aggregate.Holder == &band) == isPlaced || aggregate.Error ||
            !(band.Visible || (call.Flags & TAggregateCall::CountsInvisible)))
            continue;
        try {
            const TScriptValue value =
                call.Kind == TAggregateKind::Count ? 1 : data.Evaluate(call.Expression).OrEmpty();
            const bool adds = call.Kind != TAggregateKind::Min && call.Kind != TAggregateKind::Max;
            if (!adds && value.IsEmpty())
                continue; // a missing price isn't the lowest one
            // A blank text adds 0 but is still an entry: the average of 10 and a blank is 5.
            const bool isBlank = value.IsText() && value.Text().trimmed().isEmpty();
            aggregate.Add(FClock, !adds ? value : isBlank ? 0.0 : value.AsReal(data.Locale()));
        } catch (const EScriptAborted&) {
            // An abort goes straight on to the caller. Other errors are kept, and Value raises
            // them when the aggregate is asked for.
            throw;
        } catch (const Exception&) {
            aggregate.Error = std::current_exception();
        }
    }
    // Only a placed row moves the clock. If nothing else is placed in between, a row has the same
    // number in its own band's aggregates and in the others.
    FClock += isPlaced;
}

TScriptValue TAggregates::Value(const TAggregateCall& call, const TReportComponent* holder) {
    const auto heldBy = [&](const TReportComponent* wanted) {
        return std::ranges::find_if(FAggregates, [&](const TAggregate& aggregate) {
            return aggregate.Holder == wanted && aggregate.Call == call;
        });
    };
    auto aggregate = heldBy(holder);
    if (aggregate == FAggregates.end())
        aggregate = heldBy(nullptr);
    if (aggregate == FAggregates.end())
        throw EReportError(ErrorText("An aggregate must stand in a band, and name a data band"));
    if (aggregate->Error)
        std::rethrow_exception(aggregate->Error);
    // BandPrinted needs this for an aggregate without a holder, which starts again with the band
    // that asked last.
    aggregate->Reader = holder;
    const size_t count = aggregate->CountBefore(FHiddenFrom);
    // Without rows the answer is 0 for every kind, which also guards the index and the division
    // below.
    if (count == 0 || call.Kind == TAggregateKind::Count)
        return qint64(count);
    const TScriptValue& total = aggregate->Entries[count - 1].Total;
    return call.Kind == TAggregateKind::Avg ? total.AsReal() / double(count) : total;
}

void TAggregates::BandPrinted(const TReportBand& band) {
    for (TAggregate& aggregate : FAggregates) {
        if ((aggregate.Holder ? aggregate.Holder : aggregate.Reader) != &band ||
            (aggregate.Call.Flags & TAggregateCall::RunsOn))
            continue;
        // Hidden rows belong to the next sheet, so they are added again and get new totals: of 5,
        // 7 and 2 with the last one hidden, 2 stays with the total 2. The list must be emptied
        // first, or Add would go on from the old total.
        for (const TEntry& entry : std::exchange(aggregate.Entries, {})) {
            if (entry.Clock >= FHiddenFrom)
                aggregate.Add(entry.Clock, entry.Value);
        }
    }
}

// The totals that stay are still right, as none depends on a later entry. The clock isn't set
// back, so rows added afterwards keep the order.
void TAggregates::DropFrom(qint64 clock) {
    for (TAggregate& aggregate : FAggregates)
        aggregate.Entries.resize(aggregate.CountBefore(clock));
}
