#pragma once

#include <QColor>
#include <QImage>
#include <QRect>

#include <vector>

class QPainter;

/// A window as it is drawn among the others of its order.
struct TDesenFereastra {
    QString Titlu;
    QString Locatie;
    bool AreDefect = false;
    bool Selectata = false;
    QImage Imagine; ///< fills LocImagine

    struct TPas {
        int Post = 0;
        QColor Culoare;
        bool Citita = false;
    };
    std::vector<TPas> Pasi; ///< the workstations that it goes through
};

void DeseneazaFereastra(QPainter& painter, const QRect& rectangle, const TDesenFereastra& window);
/// The room that the window's picture gets in it.
QRect LocImagine(const QRect& rectangle);

/// How much of something is done, over what the cell shows: a bar that fills it when all is done.
/// The number is what is left to do; a tick says that nothing is.
void DeseneazaProgres(QPainter& painter, const QRect& rectangle, const QColor& colour, qint64 left,
                      qint64 total);

/// A cell in the colour of a workstation.
void DeseneazaCelulaColorata(QPainter& painter, const QRect& rectangle, const QColor& colour,
                             const QString& text);
