#pragma once

#include "apps/mobile/scanner/camera.h"
#include "apps/mobile/settings/pocklet_settings.h"

#include <QThread>

class QKeyEvent;

/// The barcode in a picture, and the name of its format ("CODE_128", "QR_CODE"); empty for none.
struct TCodBare {
    QString Format;
    QString Text;
};
TCodBare CitesteCodBare(const QImage& picture);

/// Films until it finds a barcode. One picture at a time is looked at, on a thread of its own, and
/// of those that come meanwhile none; of the others every fourth.
class TCameraBarCodeScanner {
public:
    /// `completed` and `picture` (the live one) are called in this thread.
    TCameraBarCodeScanner(ICamera& camera, std::function<void(const TCodBare&)> completed,
                          std::function<void(const QImage&)> picture);
    ~TCameraBarCodeScanner();

    void StartCamera(const std::function<void(const QString&)>& failed);
    void StopCamera();

private:
    void TakeFrame(const QImage& frame);

    ICamera& FCamera;
    std::function<void(const TCodBare&)> FCompleted;
    std::function<void(const QImage&)> FPicture;
    QObject FReceiver; ///< of what the thread finds
    std::unique_ptr<QThread> FDecoding;
    int FFrames = 0;
    bool FIsOn = false;
};

/// The scanner of the device: its camera, or hardware that types the codes like a keyboard and
/// needs no trigger from here.
class TBarCodeScanner {
public:
    explicit TBarCodeScanner(std::unique_ptr<ICamera> camera);
    ~TBarCodeScanner();

    std::function<void(const TCodBare&)> OnScannerCompleted;
    std::function<void(const QImage&)> OnPicture; ///< the live one
    std::function<void(const QString&)> OnCameraError;

    TScannerType ScannerType() const { return FScannerType; }
    void SetScannerType(TScannerType type); ///< stops the camera

    void DoTriggerScan();
    void DoStopScan();

    /// Takes a key of a scanner that types: a code ends with Enter, and begins anew after a pause.
    /// False for a key that is no part of a code.
    bool TakeKey(const QKeyEvent& key);
    /// For a key that is typed into a field: the code, when a scanner has typed one and this key
    /// ends it. Fingers are slower.
    QString ScannedIntoField(const QKeyEvent& key);

private:
    bool AddKey(const QKeyEvent& key);

    std::unique_ptr<ICamera> FCamera;
    std::unique_ptr<TCameraBarCodeScanner> FDecoder; ///< while the type is the camera
    TScannerType FScannerType = TScannerType::No;
    QString FTyped;
    // By the keys' own clock, which a busy program doesn't disturb
    quint64 FTypedSince = 0;
    quint64 FTypedAt = 0;
};
