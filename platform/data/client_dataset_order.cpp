#include "platform/base/errors.h"
#include "platform/data/internal/client_table.h"
#include "platform/data/rows/shown_rows.h"

#include <algorithm>

void TClientDataSet::AddIndex(const QString& name, const QString& fieldNames,
                              const QString& descendingFields, bool unique, bool caseInsensitive) {
    CheckActive();
    if (FTable->FindIndex(name))
        throw EDatabaseError(QString("Index '%1' exists already").arg(name));
    FTable->AddIndex({name, fieldNames, descendingFields, unique, caseInsensitive, {}});
}

void TClientDataSet::DeleteIndex(const QString& name) {
    CheckActive();
    const TNamedIndex* index = FTable->FindIndex(name);
    if (!index)
        throw EDatabaseError(QString("Index '%1' not found").arg(name));
    if (index->Unique)
        Rows().RemoveUniqueKey(index->Order);
    const bool isCurrent = index->Name.compare(FIndexName, Qt::CaseInsensitive) == 0;
    std::erase_if(FTable->Indexes, [&](const TNamedIndex& other) { return &other == index; });
    if (isCurrent)
        SetIndexName({});
}

QStringList TClientDataSet::IndexNames() const {
    QStringList names;
    if (FTable) {
        for (const TNamedIndex& index : FTable->Indexes)
            names += index.Name;
    }
    return names;
}

void TClientDataSet::SetIndexName(const QString& name) {
    if (!name.isEmpty()) {
        CheckActive();
        if (!FTable->FindIndex(name))
            throw EDatabaseError(QString("Index '%1' not found").arg(name));
    }
    FIndexName = name;
    TDataSet::SetIndexFieldNames({});
}

void TClientDataSet::SetIndexFieldNames(const QString& fieldNames) {
    const QString indexName = std::exchange(FIndexName, {});
    try {
        TDataSet::SetIndexFieldNames(fieldNames);
    } catch (...) {
        FIndexName = indexName;
        throw;
    }
}

void TClientDataSet::ApplyOrder() {
    const TNamedIndex* index = FIndexName.isEmpty() ? nullptr : FTable->FindIndex(FIndexName);
    if (index)
        SetOrder(index->Order);
    else if (IndexFieldNames().isEmpty())
        SetOrder(FTable->ListedFields("DEFAULT_ORDER"));
    else
        TDataSet::ApplyOrder();
}

// Finding

std::vector<TColumnKey> TClientDataSet::KeyOf(const QVariantList& values) const {
    CheckActive();
    const TRowOrder& order = ShownRows().Order();
    if (values.isEmpty() || size_t(values.size()) > order.size())
        throw EDatabaseError(QString("The table isn't ordered by %1 fields").arg(values.size()));
    std::vector<TColumnKey> key;
    for (qsizetype i = 0; i < values.size(); ++i)
        key.emplace_back(Rows().Layout().Column(order[size_t(i)].Field), values[i]);
    return key;
}

bool TClientDataSet::FindKey(const QVariantList& values) {
    const std::vector<TColumnKey> key = KeyOf(values);
    EndEditing();
    const TShownRows& shown = ShownRows();
    const qsizetype place = shown.FindKey(key);
    if (place >= shown.Size() || !shown.HasKey(place, key))
        return false;
    GoTo(place);
    return true;
}

void TClientDataSet::FindNearest(const QVariantList& values) {
    const std::vector<TColumnKey> key = KeyOf(values);
    EndEditing();
    const qsizetype place = ShownRows().FindKey(key);
    if (place < ShownRows().Size())
        GoTo(place);
    else
        Last();
}

void TClientDataSet::SetRange(const QVariantList& from, const QVariantList& to) {
    const std::vector<TColumnKey> first = KeyOf(from);
    const std::vector<TColumnKey> last = KeyOf(to);
    EndEditing();
    ShownRows().SetRange(first, last);
    ShowOtherRows();
}

void TClientDataSet::CancelRange() {
    CheckActive();
    EndEditing();
    ShownRows().ClearRange();
    ShowOtherRows();
}

// Master and detail

void TClientDataSet::SetMaster(TDataSet* master, const QString& masterFields,
                               const QString& ownFields) {
    FMaster.reset();
    if (!ownFields.isEmpty())
        SetIndexFieldNames(ownFields);
    if (!master) {
        if (Active())
            CancelRange();
        return;
    }
    FMaster = std::make_unique<TMaster>(TMaster{master, masterFields, {}, {}});
    FMaster->Subscription = master->Subscribe([this](TDataSetNotice notice) {
        if (notice == TDataSetNotice::Destroyed)
            FMaster->DataSet = nullptr;
        else
            FollowMaster();
    });
    FollowMaster();
}

TDataSet* TClientDataSet::Master() const {
    return FMaster ? FMaster->DataSet : nullptr;
}

QString TClientDataSet::MasterFields() const {
    return FMaster ? FMaster->Fields : QString();
}

void TClientDataSet::FollowMaster() {
    const QVariantList values = FMaster->Values;
    if (!Active())
        return;
    ApplyRange();
    if (FMaster->Values != values)
        ShowOtherRows();
}

void TClientDataSet::ApplyRange() {
    if (!FMaster || !FMaster->DataSet || !FMaster->DataSet->Active())
        return;
    FMaster->Values.clear();
    for (const QString& name : FMaster->Fields.split(';', Qt::SkipEmptyParts))
        FMaster->Values += FMaster->DataSet->FieldByName(name.trimmed()).Value();
    const std::vector<TColumnKey> key = KeyOf(FMaster->Values);
    ShownRows().SetRange(key, key);
}

void TClientDataSet::FillNewRow() {
    if (!FMaster)
        return;
    const TRowOrder& order = ShownRows().Order();
    for (size_t i = 0; i < order.size() && i < size_t(FMaster->Values.size()); ++i)
        EditedRow().SetValue(order[i].Field, FMaster->Values[qsizetype(i)]);
}

void TClientDataSet::StoreRow() {
    if (State() != TDataSetState::Insert)
        return;
    for (const int field : FTable->NumberedFields) {
        if (Field(field).IsNull())
            EditedRow().SetInt64(field, FTable->NextNumber(field));
        else
            FTable->LastNumber = -1; // to be found again
    }
}
