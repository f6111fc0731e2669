#pragma once

#include <QThread>

/// A sound file that is played beside the program's work, in a thread of its own. A computer
/// without a sound device plays nothing.
class TSound : public QObject {
    Q_OBJECT
public:
    explicit TSound(const QString& fileName);
    ~TSound() override;

    void Play(); ///< from the beginning

signals:
    void Failed(const QString& error); ///< the file can't be played

private:
    QThread FThread;
    QObject* FPlayer; ///< lives in the thread
};
