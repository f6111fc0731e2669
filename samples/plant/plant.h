#pragma once

#include "samples/plant/names.h"
#include "samples/plant/windows/window.h"
#include "samples/plant/workstations.h"

#include <QDateTime>

namespace sample {

/// How large a plant, and when.
struct TPlantOptions {
    QDateTime Now = QDateTime::currentDateTime(); ///< nothing has happened later
    int WorkingDays = 60;                         ///< of production until then
    double WindowsPerDay = 40;
    quint64 Seed = 1;
    /// Days until now whose orders have pictures and documents. Those of older ones have been
    /// cleared away.
    int DaysWithContent = 15;
};

/// A piece passed a workstation.
struct TRead {
    QDateTime Time;
    int Post = 0;
    int Worker = 0;       ///< index in Workers; Automatic: passed with a later read
    int SecondWorker = 0; ///< 0: none
    int Station = 0;      ///< the workstation whose computer it was

    static constexpr int Automatic = -1;
};

/// Where a piece was put.
struct TStay {
    QString Location;
    QDateTime Time;
    int Post = 0;
    int Worker = 0;
};

struct TDefect {
    QString Text;
    QDateTime Time, Corrected; ///< invalid: never, not yet
    int Worker = 0, Corrector = 0;
};

/// What workstations and hand-helds know of an element, a frame, a single profile or a glass unit.
struct TTracked {
    std::vector<TRead> Reads; ///< one for each workstation
    std::vector<TStay> Stays; ///< the last is where it is now
    TDefect Defect;
    QString Package;
    QDateTime Packed;
};

/// One of a position's identical windows.
struct TWindow {
    TTracked Window;
    std::vector<TTracked> Frames;                   ///< the outer frame, then the sashes
    std::vector<std::pair<int, TTracked>> Profiles; ///< followed by themselves, with IDUnicProfil
    std::vector<TTracked> Glass;                    ///< by NrTermopan - 1
};

struct TPosition {
    int NrFer = 0;
    int FirstCode = 0; ///< CodUnicElement of the first piece
    TWindowDesign Design;
    int Count = 0;                ///< of identical windows
    std::vector<TWindow> Windows; ///< when they are in production
    QString Name() const { return QString("F%1 ").arg(NrFer) + Design.Description(); }
};

constexpr int BoxOfPartsCode = 600000; ///< the CodUnicElement of the box of an order's small parts

struct TAccessory {
    int NrFer = 0;
    int Code = 0; ///< CodUnicElement
    int Kind = 0; ///< index in AccessoryKinds
    double Quantity = 1;
    int Count = 1; ///< of pieces that one row stands for
    TTracked Piece;
};

/// An offer, which may have become an order and gone into production.
struct TOrder {
    int CodUnicOferta = 0;
    QString IDUnicOferta;
    int CodUnicComanda = 0; ///< 0: only offered
    int CodCicluProd = 0;   ///< 0: not launched into production
    QDateTime Created, Ordered, Launched;
    QDate Delivery;      ///< as agreed
    QDateTime Delivered; ///< invalid: not yet
    int NrDispLivrare = 0;

    int Client = 0; ///< index in TPlant::Clients
    QString Project;
    int Colour = 0; ///< index in ProfileColours
    int Glass = 0;  ///< index in GlassKinds
    std::vector<TPosition> Positions;
    std::vector<TAccessory> Accessories;

    int Year() const { return Created.date().year(); } ///< of its tables
    int WindowCount() const;
    const TPosition& PositionOf(int nrFer) const { return Positions[size_t(nrFer) - 1]; }
    const TProfileSeries& Series() const { return Positions.front().Design.Profiles(); }
    QString InternalCode() const;
};

struct TClient {
    QString ID, Code;
    QString Name, Name2;
    bool IsFirm = false;
    TPlace Place;
    QString Address, Phone, Email;
};

/// What one lorry takes.
struct TDelivery {
    int Numar = 0, Grupa = 0;
    QDateTime Created, Loaded; ///< Loaded is invalid until all is on the lorry
    QString County;
    QString TransportCode() const;
};

/// The orders that were launched on one day, cut together.
struct TProductionCycle {
    int CodCicluProd = 0;
    QDateTime Launched;
    int NrOpti = 0; ///< in its month
    int NrFisierCNC = 0;
};

/// The sample plant as it stands at a moment, made in memory: the same for the same options.
struct TPlant {
    explicit TPlant(const TPlantOptions& options);

    TPlantOptions Options;
    std::vector<TClient> Clients;
    std::vector<TOrder> Orders; ///< by CodUnicOferta
    std::vector<TProductionCycle> Cycles;
    std::vector<TDelivery> Deliveries;

    const TClient& ClientOf(const TOrder& order) const { return Clients[size_t(order.Client)]; }
    const TProductionCycle& CycleOf(const TOrder& order) const {
        return Cycles[size_t(order.CodCicluProd) - 1];
    }
    QString FileName(const TOrder& order) const; ///< NumeFisier
    bool HasContent(const TOrder& order) const {
        return order.CodCicluProd > int(Cycles.size()) - Options.DaysWithContent;
    }
};

} // namespace sample
