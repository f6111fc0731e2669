#pragma once

#include "platform/data/query.h"

// Typed values for the places of a statement. Years up to 1900 stand for no date.

void AdaugaParametruString(TParams& params, const QString& name, const QString& value);
void AdaugaParametruMemo(TParams& params, const QString& name, const QString& value);
void AdaugaParametruInteger(TParams& params, const QString& name, qint64 value);
void AdaugaParametruFloat(TParams& params, const QString& name, double value);
void AdaugaParametruData(TParams& params, const QString& name, const QDate& value);
void AdaugaParametruDataOra(TParams& params, const QString& name, const QDateTime& value);
/// No bytes are null.
void AdaugaParametruBlob(TParams& params, const QString& name, const QByteArray& value);
void AdaugaParametruNull(TParams& params, const QString& name,
                         TFieldKind kind = TFieldKind::Unknown);
void AdaugaParametruDinCamp(TParams& params, const QString& name, const TField& field);

void SeteazaParametruWideString(TParam& param, const QString& value);
