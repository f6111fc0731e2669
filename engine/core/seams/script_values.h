#pragma once

#include "engine/records/profile.h"

/// The plain values that a catalogue's script reads, under the names that it knows them by. Whoever
/// asks for a script fills in those that it has.
struct TScriptValues {
    // The rebate's sides: of the sash, and of the two leaves of its pair
    int Left = 0, Right = 0, Up = 0, Down = 0;
    int LeftActive = 0, RightActive = 0, UpActive = 0, DownActive = 0;
    int LeftInactive = 0, RightInactive = 0, UpInactive = 0, DownInactive = 0;
    int HandleSideLength = 0;
    int RabbeteLength = 0; ///< of the article's side

    // Its hardware
    QString OpeningType, OpeningSet, ActiveOpeningSet;
    int ActiveHandleHeight = 0;
    int ActiveRequiredHandleHeight = 0;
    QString ActiveEspagCode, InactiveEspagCode;
    QString WindowHardwareColor, HardwareColor, HardwareFixedColor, ArticleColor;
    bool HasActiveOpening = true;
    bool OutsideOpening = false;
    bool HasFalseMullion = false;
    QString FalseMullionCode;
    int WeightGr = 0; ///< of its glass
    double KgPerSqm = 0;

    // The profiles of the sash and of the opening around it
    QString SashCode, FrameCode, DownFrameCode, ThresholdCode;
    double SashPrHeight = 0, SashPrWidth = 0;
    double FramePrHeight = 0, FramePrWidth = 0;
    int FrameType = 0; ///< a TTipProfilSimplu
    bool ProfilesInFrameAreTurned = false;
    QString DrainageCapsCode;
    TProcListaOtelInOchi ProcListaOtelCcv, ProcListaOtelToc;

    // The profile that is meant
    int PrType = 0;     ///< a TTipProfilSimplu
    int PrPosition = 0; ///< a TPozitieProfilSDSJ
    double PrArchHeight = 0;
    QString PrBaseColor, PrBaseColorCode, PrBaseColorCategory;
    QString PrIntAplColor, PrIntAplColorCode;
    QString PrExtAplColor, PrExtAplColorCode;
    QString PrRabbetAplColor, PrRabbetAplColorCode;
    QString PrExtPlatingColor;

    // The window and its order
    QString PrSeries, PrSubSeries, OrderPrSeries, OrderPrSubSeries;
    QString WindowType;
    int WindowQty = 0;
};
