#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"

#include <QImage>

// Items and panes as pictures for documents, as large as their size allows. The engine's drawing
// state is afterwards as it was. For accessories see accessory_pictures.h.

struct TPictureOptions {
    QSize Size = {}; ///< pixels
    int DPI = 96;
    TTipViewSide TipVedereIntExt = wsFromInside;
    TTipDesenCotaManer TipDesenCotaManer = dcmNu;
    int IDUnicProfil = -1;     ///< a profile to highlight
    int NrTermopanMarcat = -1; ///< and, in a metafile, a filling

    // Metafiles and PCX pictures have no border and no colours, but all dimensions and numbers.
    int Border = 0;
    TTipDesenCoteFU DeseneazaCote = TTipDesenCoteFU::Complet;
    bool NrLaUmpluturi = false;
    bool DeseneazaColor = true;
    bool DeseneazaSelectie = false;
    bool Transparent = false; ///< the white of a PNG picture is
};

struct TDrawnImage {
    QImage Image;
    double Scara = 0; ///< at which it was drawn
};

struct TDrawnFile {
    QByteArray File;
    double Scara = 0;
};

// A window or a panel
TDrawnImage CreazaImagineFereastraBMP(TObjComanda& item, const TPictureOptions& options);
TDrawnFile CreazaImagineFereastraPNG(TObjComanda& item, const TPictureOptions& options);
TDrawnFile CreazaImagineFereastraJPG(TObjComanda& item, const TPictureOptions& options);
TDrawnFile CreazaImagineFereastraEMF(TObjComanda& item, const TPictureOptions& options);
/// In black and white, for label printers.
QByteArray CreazaImagineFereastraPCX(TFereastraUsa& window, const TPictureOptions& options);

// The pane of an opening, from inside: its shape or its glazing bars. Of the options only the size,
// the resolution and the border count.
TDrawnImage CreazaImagineTermopanBMP(TTipDesenTermopan kind, const TOchi& opening,
                                     const TPictureOptions& options);
TDrawnFile CreazaImagineTermopanPNG(TTipDesenTermopan kind, const TOchi& opening,
                                    const TPictureOptions& options);
TDrawnFile CreazaImagineTermopanEMF(TTipDesenTermopan kind, const TOchi& opening,
                                    const TPictureOptions& options);
