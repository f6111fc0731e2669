/*
 * Carries values between the database and the lines of a list, and turns ticked lines into a
 * filter condition. LinieAfisata translates and formats a value for display; Conditie trims the
 * line and translates it back, so both must use the same group. Without a callback, or for ttNu,
 * text passes unchanged.
 */
#include "engine/selection/selection.h"

#include "foundation/sql/text.h"

QString TSelectie::Tradus(TCategorieTraducereBazaDate group, const QString& text) const {
    return OnTraduceText && group != ttNu ? OnTraduceText(group, text) : text;
}

QString TSelectie::Netradus(TCategorieTraducereBazaDate group, const QString& text) const {
    return OnTraduceInversText && group != ttNu ? OnTraduceInversText(group, text) : text;
}

void TSelectie::AnuntaListeNoi() const {
    if (OnRefaceDimensiuniPanelFiltru)
        OnRefaceDimensiuniPanelFiltru();
}

QString TSelectieCuValori::Conditie(const TListaValori& list) const {
    // LOCAL_rsToate overrides the other ticks, and LOCAL_rsFara overrides plain values. With
    // nothing ticked the result is empty too.
    if (list.Bifate.Lines().contains(LOCAL_rsToate))
        return {};
    if (list.Bifate.Lines().contains(LOCAL_rsFara))
        return QString("%1=%2 OR %1 is NULL").arg(list.Camp, list.EsteNumar ? "0" : "''");
    QStringList terms;
    for (const QString& line : list.Bifate) {
        const QString value = Netradus(FTexteTraduse ? list.Grupa : ttNu, line.trimmed());
        terms.append(list.Camp + '=' + TextPentruFiltru(value));
    }
    return terms.join(" OR ");
}

QString TSelectieCuValori::LinieAfisata(const TListaValori& list, const QString& value) const {
    return list.EsteNumar ? TextGrosimeCuSpatiiInainte(value)
                          : TextCuSpatiuDeAfisat(Tradus(FTexteTraduse ? list.Grupa : ttNu, value));
}

bool TSelectieCuValori::EsteValoare(const QString& line) const {
    return line != LOCAL_rsToate && line != LOCAL_rsFara;
}

void TSelectieCuValori::Afiseaza(const TListaValori& list, QStringList lines, bool keepsEnd) const {
    if (!list.Afisate)
        return;
    // A list of numbers gets LOCAL_rsToate even with no values.
    if (list.EsteNumar)
        lines << LOCAL_rsToate;
    else if (keepsEnd || !lines.isEmpty())
        lines << LOCAL_rsFara << LOCAL_rsToate;
    list.Afisate->Clear();
    list.Afisate->AddStrings(TStringList(lines));
}
