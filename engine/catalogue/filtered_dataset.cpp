/*
 * Filters and searches a table by what its text columns list or name. The Adauga and Modifica
 * methods store criteria and install one filter function, which asks CurrentRowPasses about each
 * row; a row must meet all list criteria and, where set, the one for side and the one for
 * direction. ListHolds does the list matching for the filter and for LocateCRLF alike. Changing a
 * criterion does not itself switch filtering on; RefreshFiltru does.
 */
#include "engine/catalogue/filtered_dataset.h"

#include "foundation/data/field_values.h"
#include "platform/base/errors.h"

#include <algorithm>

namespace {

/// Blanks around an item don't count. One that merely contains the text is passed over whole.
bool HoldsWholeItem(const QString& text, const QString& item, const TCriteriiFiltru& criterion) {
    // The item must not be empty. Looking for P1 in "P10\nP1", the hit at 0 fails because a 0
    // follows it; the search resumes after the line break and the hit at 4 succeeds, with a break
    // before it and the text's end after it.
    for (qsizetype found = text.indexOf(item); found >= 0;) {
        qsizetype begin = found;
        qsizetype end = found + item.size();
        while (begin > 0 && text[begin - 1] == ' ')
            --begin;
        while (end < text.size() && text[end] == ' ')
            ++end;
        if ((begin == 0 || criterion.CharsBefore.contains(text[begin - 1])) &&
            (end == text.size() || criterion.CharsAfter.contains(text[end])))
            return true;
        // Starting at the last character already covered keeps the next search beyond this hit, so
        // the loop must end.
        qsizetype itemEnd = end - 1;
        while (itemEnd < text.size() && !criterion.CharsAfter.contains(text[itemEnd]))
            ++itemEnd;
        found = text.indexOf(item, itemEnd + 1);
    }
    return false;
}

bool ListHolds(const QString& text, const QVariant& value, const TCriteriiFiltru& criterion) {
    // Any one value is enough, so an empty list matches no row, not even one with an empty column.
    if (value.typeId() == QMetaType::QVariantList || value.typeId() == QMetaType::QStringList) {
        const QVariantList values = value.toList();
        return std::any_of(values.begin(), values.end(),
                           [&](const QVariant& one) { return ListHolds(text, one, criterion); });
    }
    const QString item = value.toString();
    // A blank column is settled here: it matches if the criterion lets empty values in or if the
    // value sought is itself empty.
    if (QStringView(text).trimmed().isEmpty())
        return criterion.IncludeRecordsWithEmptyValue || item.isEmpty();
    // An empty text is contained in every text, so it must be refused before the search.
    if (item.isEmpty())
        return false;
    return criterion.CheckBeforeAndAfter ? HoldsWholeItem(text, item, criterion)
                                         : text.contains(item);
}

/// Catalogues write sides in Romanian (Sus, Jos, St, Dr) or by English initials (T, B, L, R).
bool NamesSide(const QString& written, TPozitieProfilSDSJ side, bool hinge) {
    const QString text = written.toUpper();
    if (text == u"HINGE" || text == u"BALAMA")
        return hinge;
    switch (side) {
    case ppSus:
        // ST also contains a T, so the T counts as top only where no ST is present.
        return text.contains(u"SUS") || (text.contains('T') && !text.contains(u"ST"));
    case ppJos:
        return text.contains(u"JOS") || text.contains('B');
    case ppSt:
        return text.contains(u"ST") || text.contains('L');
    case ppDr:
        // R alone covers both DR and R; SUS, JOS and ST don't contain it.
        return text.contains('R');
    default:
        return false;
    }
}

bool NamesDirection(const QString& text, TPozitieProfil direction) {
    // Capitals are required here, as the text is not converted first.
    if (direction == ppORIZONTAL)
        return text.contains('O') || text.contains('H');
    return direction == ppVERTICAL && text.contains('V');
}

} // namespace

int TCNCClientDataSet::AdaugaLaFiltruListaCRLF(const TCriteriiFiltru& criterion) {
    FCriterii.push_back(criterion);
    InstallFilter();
    // The index stays valid until ResetezaToateFiltrele, since nothing else removes a criterion.
    return NumarFiltre() - 1;
}

void TCNCClientDataSet::ModificaFiltruListaCRLF(int index, const TCriteriiFiltru& criterion) {
    if (index < 0 || index >= NumarFiltre())
        throw Exception(QString("The table has no list criterion %1").arg(index));
    FCriterii[size_t(index)] = criterion;
    InstallFilter();
}

void TCNCClientDataSet::ModificaUltimulFiltruListaCRLF(const TCriteriiFiltru& criterion) {
    // With no criterion yet the index is -1, which throws.
    ModificaFiltruListaCRLF(NumarFiltre() - 1, criterion);
}

void TCNCClientDataSet::AdaugaLaFiltruPozitieSDSJ(const QString& field, TPozitieProfilSDSJ side,
                                                  bool hinge) {
    FCriteriiSDSJ = {field, side, hinge};
    InstallFilter();
}

void TCNCClientDataSet::AdaugaLaFiltruPozitieOV(const QString& field, TPozitieProfil direction) {
    FCriteriiOV = {field, direction};
    InstallFilter();
}

void TCNCClientDataSet::InstallFilter() {
    // The row handed in is ignored: the test reads the dataset's current fields, so it relies on
    // the dataset standing on the row in question.
    SetFilterFunction([this](const TRowView&) { return CurrentRowPasses(); });
}

bool TCNCClientDataSet::CurrentRowPasses() const {
    const auto text = [this](const QString& field) { return FieldByName(field).AsString(); };
    return std::all_of(FCriterii.begin(), FCriterii.end(),
                       [this](const auto& criterion) { return ValoareInListaCRLF(criterion); }) &&
           (!FCriteriiSDSJ ||
            NamesSide(text(FCriteriiSDSJ->Field), FCriteriiSDSJ->Value, FCriteriiSDSJ->Hinge)) &&
           (!FCriteriiOV || NamesDirection(text(FCriteriiOV->Field), FCriteriiOV->Value));
}

void TCNCClientDataSet::RefreshFiltru() {
    SetFiltered(false);
    SetFiltered(true);
}

void TCNCClientDataSet::ResetezaToateFiltrele() {
    // Filtering goes off first, so no row is tested while the criteria are being taken away.
    SetFiltered(false);
    SetFilter({});
    SetFilterFunction({});
    FCriterii.clear();
    FCriteriiSDSJ.reset();
    FCriteriiOV.reset();
}

bool TCNCClientDataSet::ValoareInListaCRLF(const TCriteriiFiltru& criterion) const {
    return ListHolds(CitesteCampString(*this, criterion.Field), criterion.Value, criterion);
}

bool TCNCClientDataSet::FieldStDrSusJosOK(const QString& field, TPozitieProfilSDSJ side) const {
    const TField* column = FindField(field);
    // Passing false for the hinge means that a row saying "balama" never fits a side here.
    return !column || NamesSide(column->AsString(), side, false);
}

bool TCNCClientDataSet::LocateCRLF(const QString& keyFields, const QVariantList& keyValues) {
    const QStringList names = keyFields.split(';');
    if (names.size() > 1 && names.size() != keyValues.size())
        throw EDatabaseError(QString("LocateCRLF: %1 values for the fields %2")
                                 .arg(keyValues.size())
                                 .arg(keyFields));
    std::vector<TCriteriiFiltru> key;
    // Several fields take one value each; a single field takes the whole list. A null within that
    // list is then compared as an empty item, which a blank column matches.
    for (qsizetype i = 0; i < names.size(); ++i)
        key.push_back({names[i], names.size() > 1 ? keyValues[i] : QVariant(keyValues)});
    const auto matches = [this](const TCriteriiFiltru& part) {
        return part.Value.isNull() ? FieldByName(part.Field).IsNull() : ValoareInListaCRLF(part);
    };
    // The search moves the cursor and does not restore it.
    for (First(); !Eof(); Next()) {
        if (std::all_of(key.begin(), key.end(), matches))
            return true;
    }
    return false;
}
