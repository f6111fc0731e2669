#pragma once

#include "tracking/client-core/connection/settings.h"

#include <QGroupBox>

class QButtonGroup;
class QLineEdit;
class TSecretEdit;

/// Where the database is, to be changed. The password is never shown: its field is empty, and the
/// password stays unless something is typed there.
class TConnectionBox : public QGroupBox {
    Q_OBJECT
public:
    explicit TConnectionBox(QWidget* parent = nullptr);

    void SetAddress(const TServerAddress& address);
    TServerAddress Address() const; ///< as it was typed

private:
    TServerAddress FAddress;
    QButtonGroup* FTypes;
    QLineEdit* edtNumeServer;
    QLineEdit* edtBazaDateOrvanta;
    QLineEdit* edtUser;
    TSecretEdit* edtParola;
    QLineEdit* edtPort;
};
