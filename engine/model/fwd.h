#pragma once

// The classes of the model, for headers that only name them.

class TOVEngineBase;
class TVariabile_DefOchiuri;

class TObjComanda;
class TOVWindowDoorPanel;
class TOVWindowDoor;
class TOVPanel;
class TOVSquare;
class TOVFrame;
class TOVSide;
class TOVOrder;
class TCustomAccesorii;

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

// What the abstract bases call the concrete classes.
using TCustomLatura = TLatura;
using TCustomFormaNereg = TFormaNereg;
using TCustomOchi = TOchi;
using TCustomRama = TRama;
using TCustomFereastraUsa = TFereastraUsa;
using TCustomProfilLegatura = TProfilLegatura;
using TCustomPanou = TPanou;
using TCustomComandaCFU = TComandaCFU;
