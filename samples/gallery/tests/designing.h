#pragma once

#include "engine/testing/model_engine.h"
#include "platform/testing/print.h"
#include "samples/gallery/gallery.h"

#include <gmock/gmock.h>

/// An empty order in the sample's PVC series.
class TDesignTest : public testing::Test {
protected:
    TModelEngine Engine;
    std::unique_ptr<TComandaCFU> Order = NewOrder(Engine);
};

inline QString Millimetres(double value) {
    return QString::number(std::round(value * 100) / 100 + 0.0);
}

/// Of the openings that aren't divided, from this one down and in reading order: "600x400 900x400".
/// A sash counts as the opening that holds it.
inline QString SizesIn(const TOchi& whole) {
    std::vector<const TOchi*> parts{&whole};
    for (size_t i = 0; i < parts.size(); ++i)
        for (const TOchi* child : parts[i]->Ochiuri())
            parts.push_back(child);
    std::erase_if(parts, [](const TOchi* part) { return part->EOchiImpartit(); });
    std::ranges::sort(parts, {}, [](const TOchi* part) {
        return std::pair(std::lround(part->Top()), std::lround(part->Left()));
    });
    QStringList sizes;
    for (const TOchi* part : parts)
        sizes += Millimetres(part->FWidth) + 'x' + Millimetres(part->FHeight);
    return sizes.join(' ');
}

/// The bars around an opening, clockwise, each with its steel: "B70.101/OZ.30x28 …".
inline QString BarsOf(const TOchi& opening) {
    QStringList bars;
    for (const TProfil* bar : opening.ProfileLaturi())
        bars += bar->CodOtel.isEmpty() ? bar->Cod : bar->Cod + '/' + bar->CodOtel;
    return bars.join(' ');
}

/// The articles in the hardware set of an opening with a sash, sorted.
inline QString HardwareOf(const TOchi& opening) {
    QStringList codes;
    if (const TDataSet* set = opening.FcdsSetFer.get())
        for (int row = 0; row < set->RowCount(); ++row)
            codes += set->RowAt(row).AsString(set->FieldByName("Cod").Index());
    codes.sort();
    return codes.join(' ');
}
