#pragma once

#include <functional>

class QDialog;
class QLayout;

/// "OK", which does what is given, and "Anulează", in the program's language.
QLayout* DialogButtons(QDialog& dialog, const std::function<void()>& onOK);
