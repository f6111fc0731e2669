#pragma once

#include "apps/web-workstation/layout/layout.h"

/// A layout that is being edited. Panels are known by their IDs, which grow in reading order.
class TFormaEditata {
public:
    /// A text too short to be a layout changes nothing. Raises Exception when it is none.
    void Citeste(const QString& text);
    QString Text() const; ///< empty while there are no panels

    const std::optional<TPanouForma>& Baza() const { return FBaza; }
    TPanouForma* Gaseste(int id); ///< null when there is none
    /// The panel that the one with this ID is a part of; null for the whole.
    TPanouForma* GasesteIntreg(int id);
    /// Whether a panel is the one of that ID or lies within it.
    bool EsteIn(int panelId, int id);

    /// Divides a leaf: a side panel on the left takes half. Without panels it makes the first ones.
    void Imparte(int id);
    /// Undoes the division that the panel is a part of; the whole goes with all its panels.
    void Sterge(int id);

private:
    void Numeroteaza(int& id);
    void NumeroteazaParti(TPanouForma& panel);

    std::optional<TPanouForma> FBaza;
    int FLastID = 0;
};
