#include "engine/core/settings/settings.h"
#include "engine/core/settings/stores.h"

#define SERIES_SETTING(type, read, write, section, ending, missing)                                \
    type TSetariOV::read(const QString& series) const {                                            \
        return ReadSetting(SharedStore(), {section, series + ending}, type(missing));              \
    }                                                                                              \
    void TSetariOV::write(const QString& series, const type& value) {                              \
        WriteSetting(SharedStore(), {section, series + ending}, value);                            \
    }
#include "engine/core/settings/series.inc"
#undef SERIES_SETTING

namespace {

using TCarrySetting = void (TSetariDateCDS::*)(const QString&, const QString&, const QString&);

void CarrySeriesSettings(TSetariDateCDS& store, TCarrySetting carry, const QString& from,
                         const QString& to) {
    // The design program leaves these behind too.
    static const QStringList notCarried{"Read_cbxSetImpl_CuLinieVida",
                                        "Read_EditareaFeronerieiArticoleNefiltrat",
                                        "Read_SchimbCulCuProfileAscunse"};
    if (from == to)
        return;
#define SERIES_SETTING(type, read, write, section, ending, missing)                                \
    if (!notCarried.contains(#read))                                                               \
        (store.*carry)(section, from + ending, to + ending);
#include "engine/core/settings/series.inc"
#undef SERIES_SETTING
}

} // namespace

void TSetariOV::DubleazaDenumireSerieProfile(const QString& series, const QString& copy) {
    CarrySeriesSettings(SharedStore(), &TSetariDateCDS::DubleazaDenumire, series, copy);
}

void TSetariOV::SchimbaDenumireSerieProfile(const QString& series, const QString& newName) {
    CarrySeriesSettings(SharedStore(), &TSetariDateCDS::SchimbaDenumire, series, newName);
}

bool TSetariOV::Read_FolosesteOptimizareaPtPierdere_OLD(const QString& series) const {
    return SharedStore().ReadValBool("ConsumSiOferta", series + "FolosesteOptimizareaPtPierdere");
}

QString TSetariOV::Read_ListaTari() const {
    return SharedStore().ReadValStr("MediuDeLucru", "ListaTari");
}

void TSetariOV::Write_ListaTari(const QString& countries) {
    SharedStore().WriteValStr("MediuDeLucru", "ListaTari", countries);
}
