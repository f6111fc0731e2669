/*
 * Places cut pieces in cart compartments by the saw's rack settings, finds files one folder level
 * down by name patterns, and reads one setting of the optimiser. The functions share no state. For
 * a compartment, RackOf first picks the suffix of the setting names, and the rack's size is then
 * read under those names.
 */
#include "engine/functions/production.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/design_database.h"
#include "engine/functions/tables.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/settings/setari_date.h"

#include <QDir>

namespace {

/// What the names of the rack's settings end with.
QString RackOf(const TCurrentRow& settings, const QString& profileType) {
    if ((RO_ProfilSipca(profileType) || RO_ProfilSupSipca(profileType)) &&
        (settings.IsMarked("SertarBaghetaSeparat") ||
         settings.IsMarked("Deb_LMT2_DouaDimDeTaiereDeodata")))
        return "_Bagheta";
    // A "_Toc" rack with a missing dimension is passed over, so its pieces go to the rack whose
    // settings have no suffix.
    if (RO_ProfilToc(profileType) && settings.Whole("ColoaneRastel_Toc") > 0 &&
        settings.Whole("LiniiRastel_Toc") > 0)
        return "_Toc";
    return {};
}

QStringList EntriesMatching(const QDir& folder, const QString& pattern, QDir::Filters kinds) {
    // In Qt, "*.*" matches only names with a dot, so it is widened to "*" to find names without an
    // extension too.
    return folder.entryList({pattern == u"*.*" ? "*" : pattern}, kinds | QDir::Hidden);
}

} // namespace

TSertarCarucior GenereazaSertarCarucior(const TDataSet* machineSettings, int number,
                                        const QString& side, const QString& profileType) {
    if (number <= 0 || !machineSettings || machineSettings->IsEmpty())
        return {};
    const TCurrentRow settings(*machineSettings);
    const QString rack = RackOf(settings, profileType);
    const int columns = settings.Whole("ColoaneRastel" + rack);
    const int lines = settings.Whole("LiniiRastel" + rack);
    if (columns <= 0 || lines <= 0)
        return {};

    const int linesBefore = (number - 1) / columns;
    QString compartment;
    if (lines > 1)
        compartment += QString::number(linesBefore % lines + 1);
    // A single column needs no letter, but a rack of one line keeps it, so the compartment is
    // never empty.
    if (lines == 1 || columns > 1)
        compartment += QChar(char16_t(u'A' + (number - 1) % columns));
    if (settings.IsMarked("DubleazaColoaneSertar" + rack) && (side == u"Sus" || side == u"Jos"))
        compartment += "--";
    return {compartment, linesBefore / lines + 1};
}

TStringList CautaFisiereCNC(const QString& root, const QString& baseFolder,
                            const QString& folderPattern, const QString& filePattern) {
    const QString base = baseFolder.isEmpty() ? QString() : baseFolder + '\\';
    // Only the path for QDir gets forward slashes; the results keep backslashes and leave out the
    // root. The root is joined as it is, so it must bring its own separator.
    const QDir top(QString(root + base).replace('\\', '/'));
    TStringList files;
    for (const QString& folder : EntriesMatching(top, folderPattern, QDir::Dirs)) {
        for (const QString& file :
             EntriesMatching(top.filePath(folder), filePattern, QDir::AllEntries))
            files.Add(base + folder + '\\' + file);
    }
    return files;
}

bool GestiuneBareStocOpti(const TOVEngineBase& engine) {
    return engine.DesignDatabase().SetariDateLoc().ReadValBool("Optimizare",
                                                               "cbxGestiuneBareStocOpti", true);
}
