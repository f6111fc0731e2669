#pragma once

#include "foundation/records/border.h"
#include "foundation/records/colours.h"
#include "foundation/text/string_list.h"

#include <array>

class TDataSet;
class TRowView;

/// What is read at a workstation. Tables hold the ordinals.
enum class TTipCitiri { Fara, Ferestre, Rame, Profile, Termopane, Accesorii };

/// A workstation with all that is set up for it: a row of table Posturi.
struct TPost {
    int Cod = 0; ///< 1 to 20; 0: no such workstation
    QString Nume;
    TColor Culoare = clAlb;

    // Reads
    TTipCitiri TipCitiri = TTipCitiri::Fara;
    TTipCitiri TipCitiri2 = TTipCitiri::Fara;
    TStringList TexteDefect;  ///< for the codes DEFECT1, DEFECT2 …
    QList<int> SListNrIntreb; ///< numbers of the questions to answer at each read

    // Users
    int MinuteLogout = 0; ///< idle minutes before the user is logged off; 0: never
    TStringList UtilizatoriPermisi;
    bool BlocarePeUtilizator = false; ///< a read belongs to its user

    // Labour
    TStringList CoduriManopere; ///< articles of the element's consumption that are done here
    double MinuteManopera = 0;  ///< of a piece, where there are no articles
    QString FiltruCitiri;       ///< condition on the elements that counters count, as it was typed

    // What is shown of the element that was read, by the numbers of its columns: 2 for "Img2"
    QList<int> NrImg;
    QList<int> NrTab;
    QList<int> NrText;
    QList<int> NrDocFer;           ///< documents of windows
    QList<int> NrDocAcc;           ///< of accessories
    QList<int> NrDocTerm;          ///< of glass units
    bool LocatiiCcvBandou = false; ///< also where sashes and mullions lie
    TStringList CoduriTabPr;

    // Margins of document 1, 2 …; those that are missing are 0
    QList<TOVBorder> DocFerBorder;
    QList<TOVBorder> DocAccBorder;
    QList<TOVBorder> DocTermBorder;
    QByteArray cdsTexteSup; ///< texts printed on documents: a dataset packet; empty for none

    /// A label in a printer's language.
    struct TLabel {
        QString Text;
        int TipLimbajImpr = 0;
    };
    std::array<TLabel, 3> TextLabel;

    TPost() = default;
    TPost(const TDataSet& posturi, const TRowView& row);

    /// Letter case makes no difference; without a list everybody may work here.
    bool PermiteUtilizator(const QString& userName) const;
};

/// The workstation with this number, of an open table Posturi whose cursor stays where it is.
TPost CautaPost(TDataSet& posturi, int number);
