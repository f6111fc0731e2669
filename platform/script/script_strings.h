#pragma once

#include "platform/script/value.h"

#include <functional>

/// What scripts know as TStrings: a list of its own, or the lines of a host's text, as in
/// `call.Part<TScriptStrings>("Lines", readText, writeText)`.
class TScriptStrings {
public:
    TScriptStrings() = default;
    TScriptStrings(std::function<QString()> read, std::function<void(const QString&)> write)
        : FRead(std::move(read)), FWrite(std::move(write)) {}
    virtual ~TScriptStrings() = default;

    struct TLine {
        QString Text;
        qint64 Object = 0;
    };
    using TLines = QList<TLine>; ///< copies are cheap

    const TLines& Lines();
    void Change(const std::function<void(TLines&)>& change);
    QString Text(); ///< each line ended by CR LF
    void SetText(const QString& text);

    bool Sorted = false;
    enum class TOnDuplicate { Ignore, Accept, Error } Duplicates = TOnDuplicate::Ignore;

private:
    std::function<QString()> FRead;
    std::function<void(const QString&)> FWrite;
    QString FKnownText; ///< the host's text that the lines stand for
    TLines FLines;
};
