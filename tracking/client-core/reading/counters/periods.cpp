#include "tracking/client-core/reading/counters/periods.h"

#include "foundation/schema/period_names.h"
#include "foundation/text/string_list.h"
#include "foundation/translation/messages.h"
#include "tracking/client-core/connection/connection.h"

TPerioada Perioada(const QString& text, const QDate& today, const TOVTrsStringsV2& texts) {
    if (const int year = text.toInt(); year > 0) {
        const QDate first(year, 1, 1);
        return {first, first, QDate(year, 12, 31)};
    }
    const std::pair<const QString&, int> monthsBack[] = {
        {texts.rsPerioada3Luni, 3}, {texts.rsPerioada6Luni, 6}, {texts.rsPerioada1An, 12},
        {texts.rsPerioada2An, 24},  {texts.rsPerioada3An, 36},
    };
    for (const auto& [name, months] : monthsBack) {
        if (text == name)
            return {{}, today.addMonths(-months), today};
    }
    return {{}, {}, today};
}

TStringList PerioadeOferte(TOVConnection& connection, const TOVTrsStringsV2& texts,
                           bool emptyFirst) {
    TStringList periods;
    if (emptyFirst)
        periods.Add({});
    periods.AddStrings({texts.rsPerioada3Luni, texts.rsPerioada6Luni, texts.rsPerioada1An});
    const auto hasOffers = [&](int year) {
        return connection.TableExists_DL(YearlyName("Oferte", year)) &&
               connection.TableExists_DL(YearlyName("Oferte2", year));
    };
    int year = connection.DataDePeServer().date().year();
    if (!hasOffers(year)) // the first days of a year
        --year;
    for (; hasOffers(year); --year)
        periods.Add(QString::number(year));
    return periods;
}
