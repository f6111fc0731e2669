#pragma once

#include <QProcess>

/// A sound file, played by a program of its own: neither a missing sound device nor a file that no
/// player bears can keep this one from its work.
class TSound : public QObject {
    Q_OBJECT
public:
    explicit TSound(const QString& fileName);
    ~TSound() override;

    void Play(); ///< from the beginning

signals:
    void Failed(); ///< the file can't be played

private:
    void Start();

    QString FFileName;
    QProcess FPlayer;
    bool FHasPlayer = true; ///< each failed start would leave an open file behind
};
