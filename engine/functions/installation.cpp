#include "engine/functions/installation.h"

#include "foundation/data/field_values.h"
#include "foundation/translation/messages.h"

namespace {

bool GoToKind(TDataSet& kinds, const QString& kind) {
    return kinds.Active() && kinds.Locate("TipMontaj", kind);
}

} // namespace

bool EsteFaraMontaj(const TOVTrsStringsV2& rs, const QString& kind) {
    return kind.isEmpty() || kind.compare("Fara montaj", Qt::CaseInsensitive) == 0 ||
           kind.compare(rs.rsFaraMontaj, Qt::CaseInsensitive) == 0;
}

bool TipMontajCuManopera(const TOVTrsStringsV2& rs, TDataSet& kinds, const QString& kind) {
    return !EsteFaraMontaj(rs, kind) &&
           !(GoToKind(kinds, kind) && CitesteCampBoolean(kinds, "FaraMontaj"));
}

std::optional<TInstallationList> ListOfInstallation(TDataSet& kinds, const QString& kind,
                                                    bool ofPanel) {
    constexpr QStringView mark = u"<OnlyFunctions>";
    if (!GoToKind(kinds, kind))
        return {};
    const QString links =
        CitesteCampString(kinds, ofPanel ? "FunctiiPanou" : "FunctiiFereastra").trimmed();
    return links.startsWith(mark) ? TInstallationList{links.mid(mark.size()), false}
                                  : TInstallationList{links};
}
