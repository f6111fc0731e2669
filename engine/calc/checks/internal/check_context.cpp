#include "engine/calc/checks/internal/check_context.h"

#include "engine/core/variables.h"
#include "foundation/text/conversions.h"

void TCheckContext::Warn(const QString& message, const QStringList& values) const {
    if (!message.isEmpty())
        NodWarn.AddChild(values.isEmpty() ? message : FormatText(message, values));
}

void TCheckContext::SelectSeries(const QString& series) const {
    const QString order = "Cod_Mag;Varianta"; // the link rules look steels up by it
    if (Tab.SeteazaSerie(series) && Tab.cdsProfile->IndexFieldNames() != order)
        Tab.cdsProfile->SetIndexFieldNames(order);
}

bool TCheckContext::LocateProfile(const TProfil& profile) const {
    return Tab.cdsProfile->Active() &&
           Tab.cdsProfile->Locate("Cod_Mag;Varianta", {profile.Cod, profile.Varianta});
}

QString TCheckContext::Fixed(double value, int decimals) const {
    return QString::number(value, 'f', decimals)
        .replace('.', Engine.VarOV().AFormatSettings.decimalPoint());
}

QString TCheckContext::Shortest(double value) const {
    return RealInTextCuSeparator(value, Engine.VarOV().AFormatSettings.decimalPoint().front());
}
