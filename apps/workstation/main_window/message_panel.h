#pragma once

#include "tracking/client-core/reading/registration/answer.h"

#include <QWidget>

/// The answer to a code, in a colour and in letters as large as there is room for.
class TMessagePanel : public QWidget {
    Q_OBJECT
public:
    static constexpr int StripHeight = 70;
    // Values of OutColor
    static constexpr int Red = 2;
    static constexpr int Neutral = 4; ///< as a plain window

    explicit TMessagePanel(QWidget* parent = nullptr);

    void ShowMessage(const TpnlMesajMare& message);
    const TpnlMesajMare& Message() const { return FMessage; }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    TpnlMesajMare FMessage;
};
