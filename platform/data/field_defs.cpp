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

TFieldDefs::TFieldDefs(std::initializer_list<TFieldDef> defs) {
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
    return FDefs.back();
}

void TFieldDefs::Insert(int index, const TFieldDef& def) {
    if (IndexOf(def.Name) >= 0)
        throw EDatabaseError(QString("Field '%1' exists already").arg(def.Name));
    FDefs.insert(FDefs.begin() + index, def);
    for (int i = index; i < Count(); ++i)
        FIndexes[FDefs[size_t(i)].Name.toCaseFolded()] = i;
}

void TFieldDefs::Remove(int index) {
    FDefs.erase(FDefs.begin() + index);
    FIndexes.clear();
    for (int i = 0; i < Count(); ++i)
        FIndexes[FDefs[size_t(i)].Name.toCaseFolded()] = i;
}

void TFieldDefs::Clear() {
    FDefs.clear();
    FIndexes.clear();
}

int TFieldDefs::IndexOf(const QString& name) const {
    const auto found = FIndexes.find(name.toCaseFolded());
    return found == FIndexes.end() ? -1 : found->second;
}
