#pragma once

#include "tracking/client-core/reading/registration/registration.h"

class QWidget;
class TDataModuleTarkonClient;

/// Counts the seconds down before the first connection, unless the user is in a hurry.
void WaitBeforeConnecting(int seconds);

/// What the code that asks about a defect is for.
QString DefectTask(const TDataModuleTarkonClient& data);

/// What has the defect, and with `withMessage` a note about it. Nothing when the user gives up.
std::optional<TDefectInfo> AskForDefect(QWidget* parent, const TDataModuleTarkonClient& data,
                                        bool withMessage);

/// A folder, ending with a separator; empty when the user gives up.
QString ChooseFolder(QWidget* parent, const QString& current);
