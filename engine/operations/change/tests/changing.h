/*
 * Gives tests of window changes an empty order with rebuilding switched on, and turns message
 * trees and finished designs into plain text. A design is written from the top down: order,
 * window, root opening, then the openings and sashes inside, one line per opening. Two windows or
 * orders can then be compared as strings, and a difference in a length, code, colour or glass
 * shows up in the failed line.
 */
#pragma once

#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/model/additions.h"
#include "engine/operations/change/operations.h"
#include "foundation/messages/string_tree.h"
#include "samples/gallery/tests/designing.h"

/// An empty order in an engine that can rebuild windows.
class TChangeTest : public TDesignTest {
protected:
    // FOperations is already constructed when this body runs, so the engine gets a pointer to a
    // finished object.
    TChangeTest() { Engine.Operations.Set(&FOperations); }

    TFereastraUsa& Add(const QString& name) { return AddGalleryWindow(*Order, name); }
    // Looks the window up anew at each call. A change can put another object at the same position,
    // and a reference from Add would then point to the old one.
    TFereastraUsa& At(int position) { return *Order->FereastraUsaDupaPozitie(position); }

    TStringTreeNode Messages{"messages"};
    TStringTreeNode Warnings{"warnings"};

private:
    TOperations FOperations{Engine};
};

/// All that stands below a node: "heading: [first | second] | other".
inline QString TextOf(const TStringTreeNode& node) {
    QStringList texts;
    for (int i = 0; i < node.Count(); ++i) {
        const TStringTreeNode& child = *node.Child(i);
        // A leaf gives its bare text, and a node without children gives an empty string, so
        // comparing with "" means that nothing was reported.
        texts += child.HasChildren() ? child.Text() + ": [" + TextOf(child) + ']' : child.Text();
    }
    return texts.join(" | ");
}

inline QString DesignOf(const TProfil& bar) {
    return QStringList{bar.Cod,           bar.Varianta,      bar.CuloareCompleta(),   bar.CodOtel,
                       bar.CodImbinareSt, bar.CodImbinareDr, Millimetres(bar.C_Total)}
        .join(',');
}

/// What is made of it, a line for each opening: its place, bars, glass and hardware.
inline QString DesignOf(const TOchi& opening) {
    QStringList words{Millimetres(opening.Left()), Millimetres(opening.Top()),
                      Millimetres(opening.FWidth), Millimetres(opening.FHeight)};
    for (const TProfil* bar : opening.ProfileLaturi())
        words += DesignOf(*bar);
    QString below;
    for (const TOchi* child : opening.Ochiuri())
        below += DesignOf(*child);
    if (const TRama* sash = opening.Rama()) {
        words << opening.FFeronerie[0] << opening.FFeronerie[3] << HardwareOf(opening)
              << DesignOf(sash->FProfilLacrimar) << (opening.FActiv ? "active" : "inactive");
        // With a sash, the text of the sash's own opening replaces what the children gave.
        below = DesignOf(*sash->Ochi());
    } else if (!opening.EOchiImpartit()) {
        // Glass is described just for an undivided opening without a sash.
        const TPointD glass = DeterminaDimensiuniCotaGeam(opening);
        words << opening.DenTermopan() << Millimetres(glass.X) << Millimetres(glass.Y)
              << (AreSprosuri(opening) ? "glazing bars" : "");
    }
    return words.join(' ') + '\n' + below;
}

inline std::string DesignOf(const TFereastraUsa& window) {
    QString text =
        QStringList{window.FAmplasare, window.FSerieProfile, window.FCuloare.CuloareCompleta(),
                    Millimetres(window.TotalWidth()), Millimetres(window.TotalHeight())}
            .join(' ');
    // Bars added around the frame go on the window's first line, before its openings.
    for (const TProfilSupLatura* bar : window.PrSup().ProfileSupLaturi())
        text += ' ' + DesignOf(bar->FProfil);
    return (text + '\n' + DesignOf(RootOf(window))).toStdString();
}

inline std::string DesignOf(const TComandaCFU& order) {
    std::string text;
    for (const TFereastraUsa* window : order.ToateFerestrele())
        text += DesignOf(*window);
    for (const TPanou* panel : order.Panouri()) {
        text += (Millimetres(panel->TotalWidth()) + ' ' + Millimetres(panel->TotalHeight()))
                    .toStdString();
        // The joining bars also show their place and length, so a panel laid out differently is
        // noticed.
        for (const TProfilLegatura* bar : panel->ProfileLegatura())
            text += ('\n' + DesignOf(bar->FProfil) + ' ' + Millimetres(bar->FLeft) + ' ' +
                     Millimetres(bar->FLungime))
                        .toStdString();
    }
    return text;
}
