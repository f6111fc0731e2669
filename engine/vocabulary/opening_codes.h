#pragma once

#include "engine/records/enumerations.h"
#include "foundation/text/string_list.h"

class TOVTrsStringsV2;

// The ways in which a sash opens. The catalogue and the files name them by Romanian codes ("OBD");
// an X code ("OBX") stands for either hand. Codes compare exactly.

// Codes and names. What is unknown gives the empty text.
QString CodDeschidere_RO(TModDeschidere mode);
TModDeschidere ModDeschidere_RO(const QString& code); ///< mdFIX for what is no code
QString CodDeschidereTradus(const TOVTrsStringsV2& rs, TModDeschidere mode);
QString CodDeschidereTradus(const TOVTrsStringsV2& rs, const QString& code);
QString CodDeschidere_RO(const TOVTrsStringsV2& rs, const QString& translatedCode);
QString DenumireDeschidere(const TOVTrsStringsV2& rs, TModDeschidere mode);      ///< none for mdFIX
QString CodDeschidere_RO_DinDen(const TOVTrsStringsV2& rs, const QString& name); ///< in any case

/// Three lists with a line for each way of opening, as users choose from them.
struct TListaDeschideri {
    TStringList CodRO;
    TStringList CodTradus;
    TStringList Den;
};
TListaDeschideri CreeazaListaDeschideri(const TOVTrsStringsV2& rs);
TListaDeschideri CreeazaListaDeschideriStDrX(const TOVTrsStringsV2& rs); ///< both hands as one

// Mirrors.
TModDeschidere DeschidereOpusa_StDr(TModDeschidere mode);
TModDeschidere DeschidereOpusa_Imperial(TModDeschidere mode); ///< top and bottom too
QString DeschidereOpusaStDr_RO(const QString& code);          ///< pivots stay as they are
/// Top and bottom too; empty for pivots and for what has no opposite.
QString DeschidereOpusa_RO(const QString& code);

// X codes. Other texts are answered unchanged.
QString DeschidereStDrX_RO(const QString& code);
QString DeschidereRO(const QString& xCode, bool right);
bool EsteDeschidereStDrX_RO(const QString& code);

/// Whether the mode's bit is set in one of the catalogue's masks.
bool DeschiderePermisa(qint64 allowed, TModDeschidere mode);
