/*
 * Holds the plant's fixed tables of workstations and workers. Both are built at the first call and
 * shared afterwards; Workers draws its names from a fixed seed, so badges stay the same from run
 * to run. WorkerAt ties the two together by position.
 */
#include "samples/plant/workstations.h"

#include "samples/plant/names.h"

namespace sample {

const QList<TPostInfo>& Posts() {
    // In the order of TPostNumber, as callers look a post up at its number minus 1.
    static const QList<TPostInfo> posts = {
        {PostDebitare, "Debitare", "DEB-01", 0x2F74B5},
        {PostPrelucrare, "Prelucrare CNC", "CNC-01", 0x3C9DA0},
        {PostSudare, "Sudare", "SUD-01", 0xD9822B},
        {PostDebavurare, "Debavurare", "SUD-01", 0xE6B23C},
        {PostFeronerie, "Feronerie", "FER-01", 0x7A5CA8},
        {PostTermopane, "Recepție termopane", "TRM-01", 0x4FB3E8},
        {PostGeamuire, "Geamuire", "GEA-01", 0x3A8F5C},
        {PostControl, "Control final", "CTC-01", 0xC0392B},
        {PostAccesorii, "Accesorii", "ACC-01", 0x9C7A4E},
        {PostDepozit, "Depozit", "DEP-01", 0x6E7F80},
        {PostIncarcare, "Încărcare", "INC-01", 0x27445C},
        {PostRemediere, "Remediere", "REM-01", 0xB03A78},
    };
    return posts;
}

const QList<TWorker>& Workers() {
    static const QList<TWorker> workers = [] {
        QList<TWorker> list = {{"Admin", "Administrator", "ADM-", "40718265"}};
        TRandom random(20);
        QStringList names;
        while (list.size() <= 2 * PostCount) {
            const QString family = FamilyName(random);
            const QString first = FirstName(random);
            // User names are made of the family name and an initial, so using a family name once
            // keeps them unique.
            if (names.contains(family))
                continue;
            names.append(family);
            const QString number = QString::number(random.Between(10'000'000, 99'999'999));
            list.append({family + ' ' + first.left(1) + '.', family + ' ' + first, "OP-", number});
        }
        return list;
    }();
    return workers;
}

int WorkerAt(int post, int shift) {
    // Index 0 is "Admin", so post 1 has 1 and 2, and post 8 has 15 and 16.
    return 2 * post - 1 + shift;
}

QStringList InspectorNames() {
    return {Workers()[WorkerAt(PostControl, 0)].UserName,
            Workers()[WorkerAt(PostControl, 1)].UserName};
}

} // namespace sample
