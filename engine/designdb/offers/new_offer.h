#pragma once

#include "engine/records/order_data.h"

class TDateLoc;
class TOVEngineBase;

// Numbers that nobody else gets.

int GenereazaCodUnicOferta(TDateLoc& db); ///< 1 again after 9999999; never within a transaction
int GenereazaCodUnicComanda(TDateLoc& db);
int GenereazaCodCicluProd(TDateLoc& db);

/// The day on which an offer was made, as yyyymmdd. Raises EConvertError for an identifier that
/// doesn't begin with one.
int CreatInDinID(const QString& idUnicOferta);

/// What an offer is called after.
struct TNumeOferta {
    QString CreatDe = {};
    TDateClient Client = {};
    QString CodIntern = {};
    QString CodIntern2 = {};
    QString CodIntern3 = {};
    QString Dealer = {};
    int NrOferta = 0; ///< among those of its client
    int CodUnicOferta = 0;
    int CodUnic = 0; ///< of an order
};
/// The name of its file, in the way that the settings ask for. It never names a folder.
QString NumeFisierSalvat(const TOVEngineBase& engine, const TNumeOferta& offer);

struct TOfertaNoua {
    QString IDUnicClient = {};
    TDateClient Client = {};
    /// Its remark, delivery address and date, dealer, sales point, and DZ_Cod, CP_Cod and FT_Cod.
    TDateOferta Oferta = {};
    QString CodIntern = {};
    QString CodIntern2 = {};
    QString CodIntern3 = {};
    QString IDUnicOferta = {}; ///< it gets one when this is empty
};
struct TOfertaCreata {
    QString IDUnicOferta;
    int CodUnicOferta = 0; ///< 0 where offers are kept as files
    int NrOferta = 0;
    QString Fisier;
    QDateTime DataTabelOferta;
};
/// Enters an offer without a file yet, locked for the current user. Raises Exception for an
/// identifier that is there already.
TOfertaCreata CreazaFisierNou(TDateLoc& db, const TOfertaNoua& offer);
