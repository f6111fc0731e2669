/*
 * Keeps one panel tree in FBaza and changes it by panel ID. Citeste fills it from text and numbers
 * it, Imparte and Sterge grow and cut it, and Text writes it out. FLastID holds the highest ID
 * given so far, so a deleted panel's number isn't handed out again until the next layout is read.
 */
#include "apps/web-workstation/layout/edited_layout.h"

namespace {

constexpr int ShortestLayout = 20;

TPanouForma* Find(TPanouForma& panel, const std::function<bool(const TPanouForma&)>& isWanted) {
    if (isWanted(panel))
        return &panel;
    for (TPanouForma& part : panel.Parts)
        if (TPanouForma* found = Find(part, isWanted))
            return found;
    return nullptr;
}

} // namespace

void TFormaEditata::Citeste(const QString& text) {
    if (text.size() < ShortestLayout)
        return;
    // Read into a local first: if this throws, the previous layout and FLastID stay as they were.
    TPanouForma layout = CitesteFormaXML(text);
    FLastID = 0;
    FBaza.reset();
    if (layout.Parts.empty())
        return;
    Numeroteaza(layout.ID);
    NumeroteazaParti(layout);
    FBaza = std::move(layout);
}

/// IDs that don't grow, or are missing, are given anew.
void TFormaEditata::Numeroteaza(int& id) {
    // After 1, 2, 3 a second 2 becomes 4, while a following 9 stays 9.
    FLastID = id > FLastID ? id : FLastID + 1;
    id = FLastID;
}

void TFormaEditata::NumeroteazaParti(TPanouForma& panel) {
    // Both parts get their numbers before either is entered, so siblings come before their
    // children.
    for (TPanouForma& part : panel.Parts)
        Numeroteaza(part.ID);
    for (TPanouForma& part : panel.Parts)
        NumeroteazaParti(part);
}

QString TFormaEditata::Text() const {
    return FBaza ? ScrieFormaXML(*FBaza) : QString();
}

TPanouForma* TFormaEditata::Gaseste(int id) {
    return FBaza ? Find(*FBaza, [id](const TPanouForma& panel) { return panel.ID == id; })
                 : nullptr;
}

TPanouForma* TFormaEditata::GasesteIntreg(int id) {
    return FBaza ? Find(*FBaza,
                        [id](const TPanouForma& panel) {
                            return !panel.Parts.empty() &&
                                   (panel.Parts[0].ID == id || panel.Parts[1].ID == id);
                        })
                 : nullptr;
}

bool TFormaEditata::EsteIn(int panelId, int id) {
    TPanouForma* outer = Gaseste(id);
    return outer &&
           Find(*outer, [panelId](const TPanouForma& panel) { return panel.ID == panelId; });
}

void TFormaEditata::Imparte(int id) {
    if (!FBaza) {
        // The caller's ID is ignored here; in a new object the whole becomes 1 and its parts 2 and
        // 3.
        id = ++FLastID;
        FBaza = TPanouForma{.ID = id};
    }
    TPanouForma* panel = Gaseste(id);
    if (!panel || !panel->Parts.empty())
        return;
    const int side = ++FLastID, centre = ++FLastID;
    panel->Parts = {{.ID = side, .Region = "west", .Width = "50%"},
                    {.ID = centre, .Region = "center"}};
}

void TFormaEditata::Sterge(int id) {
    // Clearing removes the sibling too, and the parent is a leaf again.
    if (TPanouForma* whole = GasesteIntreg(id))
        whole->Parts.clear();
    else if (FBaza && FBaza->ID == id)
        FBaza.reset();
}
