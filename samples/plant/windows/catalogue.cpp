#include "samples/plant/windows/catalogue.h"

#include "samples/plant/workstations.h"

namespace sample {

const TProfileArticle& TProfileSeries::Article(TProfileKind kind, bool ofDoor) const {
    switch (kind) {
    case TProfileKind::Toc:
        return Toc;
    case TProfileKind::Cercevea:
        return ofDoor ? CerceveaUsa : Cercevea;
    case TProfileKind::Bandou:
        return Bandou;
    case TProfileKind::Prag:
        return Prag;
    case TProfileKind::Bagheta:
        break;
    }
    return Bagheta;
}

const QList<TProfileSeries>& ProfileSeries() {
    static const QList<TProfileSeries> series = {
        {"Brădet 70",
         {"B70.101", "Toc Brădet 70", 64},
         {"B70.201", "Cercevea Brădet 70", 78},
         {"B70.205", "Cercevea ușă Brădet 70", 104},
         {"B70.301", "Bandou Brădet 70", 82},
         {"B70.901", "Prag aluminiu 70", 24},
         {"B70.401", "Baghetă 24 mm", 18},
         "OZ.30x20",
         70},
        {"Brădet 82",
         {"B82.101", "Toc Brădet 82", 70},
         {"B82.201", "Cercevea Brădet 82", 80},
         {"B82.205", "Cercevea ușă Brădet 82", 110},
         {"B82.301", "Bandou Brădet 82", 88},
         {"B82.901", "Prag aluminiu 82", 24},
         {"B82.401", "Baghetă 44 mm", 18},
         "OZ.35x28",
         82},
        {"Cetina 60",
         {"C60.101", "Toc Cetina 60", 58},
         {"C60.201", "Cercevea Cetina 60", 74},
         {"C60.205", "Cercevea ușă Cetina 60", 98},
         {"C60.301", "Bandou Cetina 60", 76},
         {"C60.901", "Prag aluminiu 60", 24},
         {"C60.401", "Baghetă 24 mm", 16},
         "OZ.28x20",
         60},
    };
    return series;
}

const QList<TProfileColour>& ProfileColours() {
    static const QList<TProfileColour> colours = {
        {"Alb", "01", "Alb", "", "", 0xF7F7F4},
        {"Alb / Stejar auriu", "12", "Alb", "", "Stejar auriu", 0xF7F7F4},
        {"Stejar auriu", "22", "Maro", "Stejar auriu", "Stejar auriu", 0xB5762F},
        {"Alb / Gri antracit", "15", "Alb", "", "Gri antracit", 0xF7F7F4},
        {"Gri antracit", "25", "Gri", "Gri antracit", "Gri antracit", 0x7C828A},
        {"Alb / Nuc închis", "13", "Alb", "", "Nuc închis", 0xF7F7F4},
    };
    return colours;
}

const QList<TGlassKind>& GlassKinds() {
    static const QList<TGlassKind> kinds = {
        {"T24.LE", "4F-16Ar-4LowE", 24},
        {"T44.3LE", "4LowE-16Ar-4F-16Ar-4LowE", 44},
        {"T24.S", "33.1-14Ar-4LowE", 24},
        {"T24.MAT", "4Mat-16Ar-4LowE", 24},
        {"T44.SOL", "6Solar-16Ar-4F-14Ar-4LowE", 44},
    };
    return kinds;
}

const QList<TAccessoryKind>& AccessoryKinds() {
    static const QList<TAccessoryKind> kinds = {
        {"GLI.250", "Glaf interior PVC 250 mm", "m", false, 62},
        {"GLE.180", "Glaf exterior aluminiu 180 mm", "m", false, 48},
        {"PLS.RAMA", "Plasă de insecte cu ramă", "buc", false, 115},
        {"PLS.RULOU", "Plasă de insecte tip rulou", "buc", true, 240},
        {"RUL.EXT", "Rulou exterior suprapus", "buc", true, 620},
        {"VENT.HIGRO", "Fantă de ventilație higroreglabilă", "buc", true, 85},
        {"CUT.COMP", "Cutie cu componente", "buc", false, 0},
    };
    return kinds;
}

const QList<TLabour>& Labour() {
    static const QList<TLabour> labour = {
        {"MAN.DEB", "Manoperă debitare profile", PostDebitare, 3, 2, 0.9},
        {"MAN.SUD", "Manoperă sudare și debavurare", PostSudare, 1, 4, 1.0},
        {"MAN.FER", "Manoperă montare feronerie", PostFeronerie, 2, 9, 1.1},
        {"MAN.GEA", "Manoperă geamuire", PostGeamuire, 4, 3, 1.1},
        {"MAN.CTC", "Manoperă control și reglaj", PostControl, 3, 1, 1.2},
        {"MAN.AMB", "Manoperă ambalare", PostDepozit, 4, 0, 0.8},
    };
    return labour;
}

} // namespace sample
