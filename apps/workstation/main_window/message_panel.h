#pragma once

#include "tracking/client-core/reading/registration/answer.h"

#include <QWidget>

/// The answer to a code, in a colour, on all the room that it gets or as a strip. Its first line is
/// as large as it can be; what else there is to know is smaller.
class TMessagePanel : public QWidget {
    Q_OBJECT
public:
    static constexpr int StripHeight = 70;
    enum TColour { Green, Blue, Red, White, Neutral }; ///< the values of OutColor

    explicit TMessagePanel(QWidget* parent = nullptr);

    void ShowMessage(const TpnlMesajMare& message);
    const TpnlMesajMare& Message() const { return FMessage; }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    TpnlMesajMare FMessage;
};
