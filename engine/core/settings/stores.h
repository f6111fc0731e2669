#pragma once

#include "foundation/settings/setari_date.h"
#include "platform/settings/ini_file.h"

#include <QHash>
#include <QVariant>

// One way to read and write a setting of any type, in a store or in an INI file.

struct TSettingKey {
    QString Section;
    QString Name;

    /// Of a field that is named "Section_Name".
    static TSettingKey OfField(const QString& field) {
        const qsizetype cut = field.indexOf('_');
        return {field.left(cut), field.mid(cut + 1)};
    }
};

/// The operations for a type of value.
template <class T>
struct TSettingType;

template <>
struct TSettingType<bool> {
    static constexpr std::pair InStore{&TSetariDateCDS::ReadValBool, &TSetariDateCDS::WriteValBool};
    static constexpr std::pair InIni{&TIniFile::ReadBool, &TIniFile::WriteBool};
};

template <>
struct TSettingType<int> {
    static constexpr std::pair InStore{&TSetariDateCDS::ReadValInt, &TSetariDateCDS::WriteValInt};
    static constexpr std::pair InIni{&TIniFile::ReadInteger, &TIniFile::WriteInteger};
};

template <>
struct TSettingType<double> {
    static constexpr std::pair InStore{&TSetariDateCDS::ReadValFloat,
                                       &TSetariDateCDS::WriteValFloat};
};

template <>
struct TSettingType<QString> {
    static constexpr std::pair InStore{&TSetariDateCDS::ReadValStr, &TSetariDateCDS::WriteValStr};
    static constexpr std::pair InIni{&TIniFile::ReadString, &TIniFile::WriteString};
};

/// Its reader and its writer.
template <class T, class TStore>
constexpr auto SettingOperations() {
    if constexpr (std::is_base_of_v<TIniFile, TStore>)
        return TSettingType<T>::InIni;
    else
        return TSettingType<T>::InStore;
}

template <class T, class TStore>
T ReadSetting(const TStore& store, const TSettingKey& key, const T& missing) {
    return (store.*SettingOperations<T, TStore>().first)(key.Section, key.Name, missing);
}

template <class T, class TStore>
void WriteSetting(TStore& store, const TSettingKey& key, const T& value) {
    (store.*SettingOperations<T, TStore>().second)(key.Section, key.Name, value);
}

// What is done to each setting of a list.

template <class TStore>
struct TSettingReader {
    const TStore& Store;

    template <class T>
    void operator()(const TSettingKey& key, T& field, const T& missing) const {
        field = ReadSetting(Store, key, missing);
    }
};

/// What an engine last read or wrote, of one store: each value, and what it is while none is
/// stored.
using TKnownSettings = QHash<std::pair<QString, QString>, QVariantList>;

/// Once a list has been read, and tidied up.
struct TSettingKeeper {
    TKnownSettings& Known;

    template <class T>
    void operator()(const TSettingKey& key, const T& field, const T& missing) const {
        Known[{key.Section, key.Name}] = {field, missing};
    }
};

/// Only what has changed since: another engine may have changed the rest.
template <class TStore>
struct TSettingWriter {
    TStore& Store;
    TKnownSettings& Known;

    template <class T>
    void operator()(const TSettingKey& key, const T& field, const T& missing) const {
        QVariantList& known = Known[{key.Section, key.Name}];
        const QVariantList now{field, missing};
        if (known == now)
            return;
        WriteSetting(Store, key, field);
        known = now;
    }
};

template <class TStore>
TSettingReader(const TStore&) -> TSettingReader<TStore>;
template <class TStore>
TSettingWriter(TStore&, TKnownSettings&) -> TSettingWriter<TStore>;
