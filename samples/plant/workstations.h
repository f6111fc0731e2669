#pragma once

#include <QList>
#include <QString>

namespace sample {

/// The workstations of the sample plant, in the order of the work.
enum TPostNumber {
    PostDebitare = 1, ///< cutting
    PostPrelucrare,   ///< machining of mullions and thresholds
    PostSudare,       ///< welding
    PostDebavurare,   ///< cleaning of the corners, passed with the welding
    PostFeronerie,    ///< hardware
    PostTermopane,    ///< glass that comes in
    PostGeamuire,     ///< glazing
    PostControl,      ///< inspection
    PostAccesorii,
    PostDepozit, ///< packing and storing
    PostIncarcare,
    PostRemediere, ///< repairs
};
constexpr int PostCount = PostRemediere;

struct TPostInfo {
    int Cod = 0;
    QString Nume;
    QString Statie;  ///< its computer
    int Culoare = 0; ///< 0xRRGGBB
};
const QList<TPostInfo>& Posts();

/// Somebody who logs in with a badge.
struct TWorker {
    QString UserName;
    QString NumeIntreg;
    QString Prefix, Password; ///< the badge's code is the one followed by the other
    QString BadgeCode() const { return Prefix + Password; }
};
/// "Admin" first, then those of the two shifts of each workstation.
const QList<TWorker>& Workers();
/// Index of whoever works there in the shift, 0 or 1.
int WorkerAt(int post, int shift);
/// Who may work where only inspectors may.
QStringList InspectorNames();

} // namespace sample
