#pragma once

#include <QString>

// The families of the catalogue's profile types, which are Romanian words and compare exactly.

// Frames.
bool RO_ProfilToc(const QString& type);      ///< outer frame
bool RO_ProfilPrag(const QString& type);     ///< threshold
bool RO_ProfilAdausToc(const QString& type); ///< frame extension
bool RO_ProfilImbinare(const QString& type); ///< coupling profile

// Sashes.
bool RO_ProfilCcv(const QString& type);
bool RO_ProfilCcvInterior(const QString& type); ///< opens inward
bool RO_ProfilCcvExterior(const QString& type); ///< opens outward
bool RO_ProfilCcvInversor(const QString& type); ///< either way
bool RO_ProfilCcvBandou(const QString& type);   ///< sash and mullion in one
bool RO_ProfilCcvStulpCcvbandouCcvInv(const QString& type);

// Divisions.
bool RO_ProfilBandou(const QString& type); ///< mullion or transom
bool RO_ProfilT(const QString& type);      ///< shaped like a T
bool RO_ProfilStulp(const QString& type);  ///< French mullion
bool RO_ProfilSpros(const QString& type);  ///< glazing bar
bool RO_ProfilSprosInt(const QString& type);
bool RO_ProfilSprosExt(const QString& type);

// What is fitted to them.
bool RO_ProfilCuSipca(const QString& type);  ///< takes a glazing bead
bool RO_ProfilSipca(const QString& type);    ///< glazing bead
bool RO_ProfilSupSipca(const QString& type); ///< a bead's additional profile
bool RO_ProfilOtel(const QString& type);     ///< steel
bool RO_ProfilLacrimar(const QString& type); ///< weather bar

bool RO_ProfilPtDebitare(const QString& type); ///< is cut from a bar
bool RO_ProfilTipX(const QString& type);       ///< a kind that stands for several articles
