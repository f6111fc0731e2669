#include "engine/vocabulary/short_names.h"

#include "foundation/translation/messages.h"

QString ROTipObjToIndiceObj(const TOVTrsStringsV2& rs, const QString& itemType) {
    if (itemType == u"Usa")
        return rs.rsIPUsa;
    if (itemType == u"UsaBalcon")
        return rs.rsIPUsaBalcon;
    return itemType == u"Panou" ? rs.rsIPPanou : rs.rsIPFereastra;
}

QString ObiectComanda(int position, const QString& typeLetters, const QString& orderFile) {
    if (position < 0)
        return orderFile;
    const QString panel = 'P' + QString::number(position / 1000);
    const QString window = typeLetters + QString::number(position % 1000);
    if (position % 1000 == 0)
        return panel;
    return position < 1000 ? window : panel + '-' + window;
}

QString ObiectComandaCodObj(int position, const QString& typeLetters, const QString& orderFile,
                            const QString& code) {
    if (position < 0 || code.isEmpty())
        return ObiectComanda(position, typeLetters, orderFile);
    if (position < 1000 || position % 1000 == 0)
        return code;
    return code + '-' + typeLetters + QString::number(position % 1000);
}
