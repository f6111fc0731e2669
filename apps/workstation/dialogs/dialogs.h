#pragma once

#include "tracking/client-core/reading/registration/registration.h"

class QWidget;
class TDataModuleTarkonClient;

/// Counts the seconds down before the first connection, unless the user is in a hurry.
void AsteaptaPornirea(int seconds);

/// What has the defect, and with `withMessage` a note about it. Nothing when the user gives up.
std::optional<TDefectInfo> CereDefect(QWidget* parent, const TDataModuleTarkonClient& data,
                                      bool withMessage);

/// A folder, ending with a separator; empty when the user gives up.
QString AlegeFolder(QWidget* parent, const QString& current);
