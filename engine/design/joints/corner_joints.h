#pragma once

#include "engine/model/fwd.h"
#include "engine/records/profile.h"

class TDataSet;

// How two bars meet at a corner, from a series' table of joints (`cdsImbinariColt`). Clockwise, P1
// ends at the corner with its right end and P2 begins there with its left one. A joint once chosen
// stays for as long as the table has it.

/// Which of the sides around a corner run in one line: P0 is the one before P1, P3 after P2.
enum class TProfile0123Coliniare { Nu, P0P1Coliniare, P1P2Coliniare, P2P3Coliniare };

struct TCornerOptions {
    bool InverseazaP1P2 = false; ///< the frame is turned, so the table's first profile is P2
    TProfile0123Coliniare ProfileColiniare = TProfile0123Coliniare::Nu;
    bool ReseteazaDacaNuGaseste = false; ///< else a corner without a joint stays as it is
    bool EsteDejaPozitionat = false;     ///< the table's current row is the joint
};

/// Goes to the corner's row, and answers whether there is one.
bool CautaImbinarileLaColturiP1P2(TDataSet& joints, const TProfil& p1, const TProfil& p2,
                                  const TCornerOptions& options = {});
void SeteazaImbinarileLaColturiP1P2(TDataSet& joints, TProfil& p1, TProfil& p2,
                                    const TCornerOptions& options = {});

// All corners of a shape
void SeteazaImbinarileLaColturi(TDataSet& joints, TFormaNereg& shape, bool reseteazaDacaNuGaseste,
                                bool excludeDacaProfileleSuntIdentice);
void ReseteazaImbinarileLaColturi(TFormaNereg& shape);

// Those of a rectangle
void SeteazaImbinarileLaColturi(TDataSet& joints, TProfil& st, TProfil& dr, TProfil& sus,
                                TProfil& jos);
void ReseteazaImbinarileLaColturi(TProfil& st, TProfil& dr, TProfil& sus, TProfil& jos);
