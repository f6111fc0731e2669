#pragma once

#include "engine/design/openings/opening_measures.h"
#include "engine/design/tests/hand_made_window.h"
#include "engine/model/tests/outlines.h"
#include "engine/testing/model_engine.h"
#include "platform/testing/print.h"

struct TEngineOfTest {
    TModelEngine Engine;
};

class TOpeningTest : public testing::Test, protected TEngineOfTest, protected THandMadeWindow {
protected:
    TOpeningTest() : THandMadeWindow(Engine) {}

    TOchi& Child(int index) const { return *Root().FOchiuri.at(size_t(index)); }
    QString Messages() const { return Engine.Log().join('\n'); }

    /// "left,top widthxheight" of each child, with ";" between them.
    static QString PlacesOfChildren(const TOchi& opening) {
        const auto text = [](double value) {
            return QString::number(std::round(value * 100) / 100 + 0.0);
        };
        QStringList places;
        for (const TOchi* child : opening.Ochiuri())
            places += text(child->Left()) + "," + text(child->Top()) + " " + text(child->FWidth) +
                      "x" + text(child->FHeight);
        return places.join(';');
    }
};
