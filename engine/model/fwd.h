#pragma once

// The classes of the model, for headers that only name them.

class TOVEngineBase;
class TVariabile_DefOchiuri;

class TObjComanda;

class TLatura;
struct TImpartLat;
class TFormaNereg;
class TProfileSupLatura;
class TProfileSupPeLaturi;
class TProfileSup4Laturi;
class TSprosuri;
class TAccesorii;
class TOchi;
class TRama;
class TFereastraUsa;
class TProfilLegatura;
class TPanou;
class TComandaCFU;
