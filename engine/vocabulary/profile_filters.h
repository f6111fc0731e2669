#pragma once

#include <QList>
#include <QString>

// Filter conditions: the column of this name holds one of a family's profile types.

QString RO_FiltruToc(const QString& field);
QString RO_FiltruPrag(const QString& field);
QString RO_FiltruAdausToc(const QString& field);

QString RO_FiltruCcv(const QString& field);
QString RO_FiltruCcvInterior(const QString& field);
QString RO_FiltruCcvExterior(const QString& field); ///< without the reversible sash
QString RO_FiltruCcvInv(const QString& field);
QString RO_FiltruCcvBandou(const QString& field);
QString RO_FiltruCcvGeneral(const QString& field); ///< sashes and sash mullions

QString RO_FiltruBandou(const QString& field);
QString RO_FiltruBandouPtCcv(const QString& field);
QString RO_FiltruBandouPtToc(const QString& field);
QString RO_FiltruStulp(const QString& field);

QString RO_FiltruImbinare(const QString& field);
QString RO_FiltruImbinareComplet(const QString& field); ///< with the parts that joints are made of
QString RO_FiltruSipcaComplet(const QString& field);    ///< beads and their supports
QString RO_FiltruLacrimar(const QString& field);
QString RO_FiltruOtel(const QString& field);

/// The coupling profiles that aren't hidden.
QString FiltruProfileImbinare();

/// The offers with these codes, each once, in lists short enough for every server.
QString FiltruCoduriUniceOferta(const QList<int>& codes);
