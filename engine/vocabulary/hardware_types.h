#pragma once

#include <QString>

#include <vector>

// What the type of a hardware article says that it is.

inline bool TipArticol_RO_Maner(const QString& type) {
    return type == u"Maner";
}
inline bool TipArticol_RO_CasetaManer(const QString& type) {
    return type == u"CasetaManer";
}
inline bool TipArticol_RO_Cremon(const QString& type) {
    return type == u"Cremon";
}
inline bool TipArticol_RO_Broasca(const QString& type) {
    return type == u"Broasca";
}
inline bool TipArticol_RO_Butuc(const QString& type) {
    return type == u"Butuc";
}
inline bool TipArticol_RO_BalamaUsa(const QString& type) {
    return type == u"BalamaUsa";
}
inline bool TipArticol_RO_MecanismStulp(const QString& type) {
    return type == u"MecanismStulp";
}
inline bool TipArticol_RO_CremonSauBroasca(const QString& type) {
    return TipArticol_RO_Cremon(type) || TipArticol_RO_Broasca(type);
}
inline bool TipArticol_RO_CremonSauBroascaSauMecanismStulp(const QString& type) {
    return TipArticol_RO_CremonSauBroasca(type) || TipArticol_RO_MecanismStulp(type);
}

/// A piece that makes a mechanism longer.
struct TPrelungire {
    QString Cod;
    double Lung = 0;

    bool operator==(const TPrelungire&) const = default;
};
using TArrayOfTPrelungire = std::vector<TPrelungire>;

/// Pieces, each as often as needed, that together are between `min` and `max` long. They are given
/// longest first, and long ones are preferred. Where nothing fits, the answer is the shortest
/// piece.
TArrayOfTPrelungire AlegePrelungiri(const TArrayOfTPrelungire& pieces, double min, double max);
