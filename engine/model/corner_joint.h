#pragma once

/// How the additional profiles of two sides meet: those of the side that ends at the corner run
/// through, or those of the side that starts there, or both are mitred. Files hold the ordinals.
enum class TImbProfileSup { ips1Complet, ips2Complet, ips12Complet };
using enum TImbProfileSup;

/// The next of the three, round again.
inline TImbProfileSup ModSuprapunereUrmator(TImbProfileSup joint) {
    return TImbProfileSup((int(joint) + 1) % 3);
}

/// A corner of a window, clockwise.
enum class TCorner { SusSt, SusDr, JosDr, JosSt };
