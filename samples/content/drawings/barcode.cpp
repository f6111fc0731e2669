/*
 * Encodes a text as Code 128 and flattens it to one flag per stripe.
 */
#include "samples/content/drawings/barcode.h"

#include <ZXing/BitMatrix.h>
#include <ZXing/MultiFormatWriter.h>

namespace sample {

std::vector<bool> BarcodeStripes(const QString& text) {
    ZXing::MultiFormatWriter writer(ZXing::BarcodeFormat::Code128);
    // Width 0 gives the narrowest image, one pixel per stripe; with no margin, the caller provides
    // the white edge.
    const ZXing::BitMatrix bars = writer.setMargin(0).encode(text.toStdString(), 0, 1);
    std::vector<bool> stripes;
    for (int i = 0; i < bars.width(); ++i)
        stripes.push_back(bars.get(i, 0));
    return stripes;
}

} // namespace sample
