#include "platform/data/field_defs.h"

#include "platform/data/database_error.h"

bool IsTextKind(TFieldKind kind) {
    return kind >= TFieldKind::String && kind <= TFieldKind::Guid;
}

bool IsWholeNumberKind(TFieldKind kind) {
    return kind >= TFieldKind::Int8 && kind <= TFieldKind::AutoIncrement;
}

bool IsNumberKind(TFieldKind kind) {
    return IsWholeNumberKind(kind) || (kind >= TFieldKind::Float && kind <= TFieldKind::LongBcd);
}

bool IsDateTimeKind(TFieldKind kind) {
    return kind >= TFieldKind::Date && kind <= TFieldKind::TimeStamp;
}

bool IsBlobKind(TFieldKind kind) {
    return kind == TFieldKind::Memo || kind == TFieldKind::WideMemo || kind == TFieldKind::Blob ||
           kind == TFieldKind::Graphic;
}

bool CanOrder(const TFieldDef& field) {
    return !field.Calculate && !IsBlobKind(field.Kind) && field.Kind != TFieldKind::Unknown &&
           field.Kind < TFieldKind::Structure;
}

bool TFieldDef::operator==(const TFieldDef& other) const {
    return Name == other.Name && Kind == other.Kind && Size == other.Size &&
           Precision == other.Precision && Required == other.Required && ReadOnly == other.ReadOnly;
}

size_t TNameHash::operator()(const QString& name) const {
    size_t hash = 0;
    for (const QChar character : name) {
        const char16_t code = character.unicode();
        // That bit is all that tells the cases of a plain letter apart.
        hash = hash * 33 + ((code < 0x80 ? code : character.toCaseFolded().unicode()) | 0x20u);
    }
    return hash;
}

TFieldDefs::TFieldDefs(std::initializer_list<TFieldDef> defs) : TFieldDefs() {
    for (const TFieldDef& def : defs)
        Insert(Count(), def);
}

TFieldDef& TFieldDefs::Add(const QString& name, TFieldKind kind, int size, bool required) {
    TFieldDef def;
    def.Name = name;
    def.Kind = kind;
    def.Size = size;
    def.Required = required;
    Insert(Count(), def);
    return FContent->Defs.back();
}

void TFieldDefs::Insert(int index, const TFieldDef& def) {
    if (IndexOf(def.Name) >= 0)
        throw EDatabaseError(QString("Field '%1' exists already").arg(def.Name));
    TContent& content = *FContent;
    content.Defs.insert(content.Defs.begin() + index, def);
    for (int i = index; i < Count(); ++i)
        content.Indexes[content.Defs[size_t(i)].Name] = i;
}

void TFieldDefs::Remove(int index) {
    TContent& content = *FContent;
    content.Defs.erase(content.Defs.begin() + index);
    content.Indexes.clear();
    for (int i = 0; i < Count(); ++i)
        content.Indexes[content.Defs[size_t(i)].Name] = i;
}

int TFieldDefs::IndexOf(const QString& name) const {
    const auto& indexes = FContent->Indexes;
    if (indexes.empty())
        return -1;
    // Most callers spell a name as its table does, and that is far quicker to compare.
    const size_t bucket = indexes.bucket(name);
    for (auto entry = indexes.begin(bucket); entry != indexes.end(bucket); ++entry) {
        if (entry->first.size() == name.size() &&
            (entry->first == name || TSameName()(entry->first, name)))
            return entry->second;
    }
    return -1;
}
