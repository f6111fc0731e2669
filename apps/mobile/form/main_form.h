#pragma once

#include "apps/mobile/form/settings_panel.h"
#include "apps/mobile/form/unfinished_work.h"
#include "apps/mobile/scanner/barcode_scanner.h"

#include <QColor>
#include <QDeadlineTimer>
#include <QVariant>

/// The colour of an answer's band.
QColor CuloareMesaj(int colour);

/// The app without its looks: which page is shown, what it shows, and what a scanned code does
/// there. Codes are worked off in their order, each on the page on which it was scanned.
class TMainForm : public QObject {
    Q_OBJECT
    Q_PROPERTY(TPage page READ Page NOTIFY changed)
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(QString heading READ Heading NOTIFY changed)
    Q_PROPERTY(QString code READ Code NOTIFY changed)
    Q_PROPERTY(QStringList refusals READ Refusals NOTIFY changed)
    Q_PROPERTY(QString message READ Message NOTIFY changed)
    Q_PROPERTY(int colour READ Colour NOTIFY changed)
    Q_PROPERTY(QColor band READ Band NOTIFY changed)
    Q_PROPERTY(bool answered READ IsAnswered NOTIFY changed)
    Q_PROPERTY(int count READ Count NOTIFY changed)
    Q_PROPERTY(QStringList orders READ Orders NOTIFY changed)
    Q_PROPERTY(QStringList items READ Items NOTIFY changed)
    Q_PROPERTY(bool finished READ IsFinished NOTIFY changed)
    Q_PROPERTY(QString defaultLocation READ DefaultLocation NOTIFY changed)
    Q_PROPERTY(bool asksLocation READ AsksLocation NOTIFY changed)
    Q_PROPERTY(QVariantList menu READ Menu NOTIFY changed)
    Q_PROPERTY(QStringList candidates READ Candidates NOTIFY changed)
    Q_PROPERTY(int waiting READ Waiting NOTIFY changed)
    Q_PROPERTY(QStringList unanswered READ Unanswered NOTIFY changed)
    Q_PROPERTY(bool connectionLost READ ConnectionLost NOTIFY changed)
    Q_PROPERTY(bool hasScanButton READ HasScanButton NOTIFY changed)
    Q_PROPERTY(bool scanning READ IsScanning NOTIFY changed)

public:
    enum TPage {
        Login,
        MenuPage,
        InregProdFinit,
        Livrare,
        PachetMob,
        ContinutPachet,
        LocatiiComanda,
        GestRest,
        LocatiiTocCcv
    };
    Q_ENUM(TPage)

    TMainForm(std::unique_ptr<ICamera> camera, int port);
    ~TMainForm() override;

    TTexts& Texts() { return FTexts; }
    TDialogs& Dialogs() { return FDialogs; }
    TSettingsPanel& Settings() { return FPanel; }
    TBarCodeScanner& Scanner() { return FScanner; }

    // What the page shows
    TPage Page() const { return FPage; }
    QString Title() const;
    const QString& Heading() const { return FShown.Heading; } ///< the delivery or order chosen
    QString Message() const;
    const QString& Code() const { return FShown.Code; } ///< that the message is about
    /// Earlier codes that were refused, with the reasons, until the worker makes a pause. Before
    /// them what is to be scanned again for a package.
    QStringList Refusals() const;
    int Colour() const { ///< TMsgColor
        return IsFinished() && FShown.Colour != mcRosu ? int(mcVerde) : FShown.Colour;
    }
    QColor Band() const { return CuloareMesaj(Colour()); }
    /// False while the message is of an earlier code than the last one.
    bool IsAnswered() const { return Unanswered().isEmpty(); }
    int Count() const { return FShown.Count; } ///< of items
    const QStringList& Orders() const { return FShown.Orders; }
    const QStringList& Items() const { return FShown.Items; } ///< lines
    bool IsFinished() const { return FShown.IsFinished; }     ///< a delivery of which all is loaded
    QString DefaultLocation() const; ///< the caption of its button; empty where there is none
    bool AsksLocation() const { return FAsksLocation; } ///< the next code is the default one
    QVariantList Menu() const; ///< the buttons that the configuration offers
    const QStringList& Candidates() const { return FCandidates; }        ///< orders to choose from
    int Waiting() const { return FSession.Client.WaitingCalls(); }       ///< calls of any kind
    const QStringList& Unanswered() const { return FWork.Unanswered(); } ///< the oldest first
    bool ConnectionLost() const { return FConnectionLost; }

    // Moving between the pages
    Q_INVOKABLE void Choose(int option); ///< a button of the menu, which opens that TScreen
    Q_INVOKABLE void Back();             ///< from the menu it logs out
    Q_INVOKABLE void AskForDefaultLocation();
    Q_INVOKABLE void CautaLocatiiComanda(const QString& code);

    // Codes
    /// From a scanner, or typed. Nothing on the menu, or while the settings are open.
    Q_INVOKABLE void PrimesteCodBare(const QString& code);
    /// What a code that is typed on this page begins with.
    Q_INVOKABLE QString PrecompleteazaCod() const { return FPage == GestRest ? "R" : ""; }

    // The scan button, for the camera
    bool HasScanButton() const;
    bool IsScanning() const { return FIsScanning; }
    Q_INVOKABLE void PressScanButton();
    void OpresteScanare();

    /// The app has come to the front, or was left.
    void EvenimentAplicatie(Qt::ApplicationState state);

signals:
    void changed();
    void answerShown(); ///< also one that reads like the last

private:
    struct TShown {
        QString Heading;
        QString Message;
        QString Code;
        QStringList Refusals;
        int Colour = mcAlb;
        int Count = -1; ///< where nothing is counted
        QStringList Orders;
        QStringList Items;
        bool IsFinished = false;
        QDeadlineTimer Looking; ///< until the worker has had the time to read the message
        bool IsSeen = true;     ///< the next code came only after that
    };

    void Enter(TPage page);
    void Deconectare();
    void LogOutWhenAnswered();
    bool StaysLoggedIn();
    void HandleError(const Exception& error);
    void TellGivenUpCodes();
    void KeepPackage(const QString& code, int colour, bool isLeft);

    void LogIn();
    template <class TAnswer>
    void Scan(const TRemoteMethod<TAnswer(QString)>& method, const QString& code,
              std::function<void(const TAnswer&)> show);
    template <class TAnswer>
    void ShowAnswer(const QString& code, const TAnswer& answer, bool isLate);
    void ShowPackage(const TRaspunsPachet2& answer);
    void SeteazaLocatiePrestabilita(const QString& code);

    void AskForDelivery(bool byGroup);
    void AskForOrder();
    QString OrderCodeLabel() const;

    TPockletSettings FSettings;
    TTexts FTexts;
    TDialogs FDialogs;
    TDeviceSession FSession;
    TSettingsPanel FPanel;
    TBarCodeScanner FScanner;
    bool FIsScanning = false;
    bool FConnectionLost = false;
    int FConnectionChanges = 0; ///< how often it was lost or came back
    TUnfinishedWork FWork{FSettings.RootPath()};
    QStringList FBadges; ///< that wait to be tried; the first one is under way

    TPage FPage = Login;
    TShown FShown;
    int FVisit = 0;                        ///< counts the pages and questions that were begun
    TScreen FScreen = TScreen::PutElement; ///< the button of the menu that was touched last
    QVariant FAwaited; ///< the button or the candidate that the server is being asked about
    bool FAsksLocation = false;
    QString FDefaultLocation;
    bool FByOfferCode = false; ///< how the installation knows its orders
    QStringList FCandidates;
};
