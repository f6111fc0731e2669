#pragma once

#include <QString>

#include <optional>

class TDataSet;
class TOVTrsStringsV2;

// The kinds of installation of a series, by the table of them.

bool EsteFaraMontaj(const TOVTrsStringsV2& rs, const QString& kind);
/// Whether it is charged.
bool TipMontajCuManopera(const TOVTrsStringsV2& rs, TDataSet& kinds, const QString& kind);

/// What a kind brings with it. The usual labour comes too, unless its link list begins with
/// "<OnlyFunctions>".
struct TInstallationList {
    QString Links;
    bool HasUsualLabour = true;
};
/// None for a kind that the series lacks.
std::optional<TInstallationList> ListOfInstallation(TDataSet& kinds, const QString& kind,
                                                    bool ofPanel);
