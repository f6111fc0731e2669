#pragma once

#include <QDate>

class QWidget;

/// Asks for a day, today at first. Invalid when the user gives up.
QDate AlegeData(QWidget* parent, const QString& label);
