#pragma once

#include <QString>

class QWidget;
class TOVConnection;

/// Asks for the password of the user "Admin", who has none in a new database, and stores it. The
/// badge's code is that of the user's row before the password. Returns that code; empty when the
/// user gives up. Raises what the server raises.
QString AlegeParolaAdmin(QWidget* parent, TOVConnection& connection);
