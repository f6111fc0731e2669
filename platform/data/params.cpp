/*
 * Keeps the parameters of a statement in a list. Add and ByName both search through Find, so names
 * that differ in letter case alone mean the same parameter.
 */
#include "platform/data/query.h"

TParam& TParams::Add(const QString& name, TFieldKind kind, const QVariant& value) {
    TParam* param = Find(name);
    // Growing the list may move its items, so references handed out earlier no longer hold.
    if (!param)
        param = &FItems.emplace_back();
    *param = {name, kind, value};
    return *param;
}

TParam* TParams::Find(const QString& name) {
    for (TParam& param : FItems) {
        if (param.Name.compare(name, Qt::CaseInsensitive) == 0)
            return &param;
    }
    return nullptr;
}

TParam& TParams::ByName(const QString& name) {
    if (TParam* param = Find(name))
        return *param;
    throw EDatabaseError(QString("Parameter '%1' not found").arg(name));
}
