#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"

#include <QByteArray>
#include <QDateTime>
#include <QStringList>

class IGenericProgressBar;

// An order to the bytes of an order file (*.cfu) and back. README.md tells the layouts.

struct TSaveOptions {
    bool StergeDateClient = false; ///< the file doesn't tell whom the order is for
    bool StergePreturi = false;    ///< its consumption and its price variables say 1
    bool SeSalveazaCopie = false;  ///< it names this offer as the one that it was made from
    IGenericProgressBar* Progress = nullptr;
};

/// The bytes of the order's file. The order is stamped as modified now, and loses the consumption
/// rows of the items that are due anyway, and the pictures of glass that it no longer has.
QByteArray Salveaza(TComandaCFU& order, const TSaveOptions& options = {});

/// As a copy, into a file that is replaced once all is ready. Raises EFileError.
void SalveazaCopie(TComandaCFU& order, const QString& fileName,
                   IGenericProgressBar* progress = nullptr);

struct TOpenOptions {
    QString Fisier =
        {}; ///< the order's name; without one it takes that in the file, less its folder
    QDateTime DataTabelO = {}; ///< these two choose the year's tables that it came from
    QDateTime DataTabelComEx = {};
    int CodUnic = 0; ///< in the design database; without one it takes that in the file
    TTipVerificareComanda TipVerificare = tvcNu;
    TTipDeschidereCFU TipDeschidere = tdcfuComplet;
    TTipListaComanda TipLista = tlNu; ///< that it comes from
    IGenericProgressBar* Progress = nullptr;
    /// Takes the names of the items that the order loses: they are damaged, or today's catalogue
    /// doesn't make them.
    QStringList* Sterse = nullptr;
};

struct TOpenResult {
    bool Opened = false;
    bool GasitInListaDeOferte = false;
    QString MesajEroare; ///< why not; also of an opened order whose lighter check found faults

    explicit operator bool() const { return Opened; }
};

/// Fills a new, empty order. A file that is damaged inside raises Exception (EFormatError,
/// EConvertError). After that, as after a refusal, the order is only fit to be thrown away.
TOpenResult Deschide(TComandaCFU& order, const QByteArray& file, const TOpenOptions& options = {});

/// Scrambles the first two bytes as older files have them, and unscrambles them. They stay as they
/// are when the catalogue has no administrator's password.
void CriptDecriptCuPrimaParolaAdmin(const TOVEngineBase& engine, QByteArray& file);
