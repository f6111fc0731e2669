/*
 * Judges which free rectangles of glass are worth keeping, collects the panes and works out where
 * the steps of a sheet lie. TPasTaiere holds sizes and indexes but no position, so PlacesOfSteps
 * derives positions from the sheet's corner at 0, 0. Its answer points into the sheet's steps,
 * which must outlive it unmoved.
 */
#include "engine/plans/glass/glass_plan.h"

#include "foundation/numbers/rounding.h"

int PanluxBaza::TSetariProfile::Kerf() const {
    return std::max(ClampedInt(RotunjesteInSus(GrosimeDisc)), 0);
}

bool PanluxBaza::TSetariProfile::IsOffcut(int x, int y) const {
    return x > 0 && y > 0 && !EsteDeAruncat(AruncaXsauY, AruncaXsiY, x, y);
}

// With limits of 200 and 500, 250 x 600 is kept, but 300 x 400 is waste.
bool EsteDeAruncat(int aruncaXsauY, int aruncaXsiY, int x, int y) {
    return std::min(x, y) < aruncaXsauY || std::max(x, y) < aruncaXsiY;
}

PanluxBaza::TDeOptimizat& TGeamOpti::AdaugaGeamLaListaInit(const QString& numeCom,
                                                           const QString& descriere, int nrCrt,
                                                           int x, int y) {
    // The reference holds only until ListaInit grows again.
    PanluxBaza::TDeOptimizat& pane = ListaInit.emplace_back();
    pane.NumeCom = numeCom;
    pane.Descriere = descriere;
    pane.NrCrt = nrCrt;
    pane.X = x;
    pane.Y = y;
    return pane;
}

double TGeamOpti::SupTotalIntratMP() const {
    double area = 0;
    for (const PanluxBaza::TOptimizat& sheet : Opti)
        area += double(sheet.X) * sheet.Y / 1e6;
    return area;
}

void TGeamOpti::ClearMeasures() {
    vPierdere = vCapeti = 0;
    vNrCapetiIn = vNrCapetiOut = vNrColiIn = 0;
}

std::vector<TPlacedStep> PlacesOfSteps(const PanluxBaza::TOptimizat& sheet, int kerf) {
    std::vector<TPlacedStep> places;
    for (const PanluxBaza::TPasTaiere& step : sheet.PasTaiere)
        places.push_back({&step, 0, 0});
    // A step stands before its rests, so its own place is known by now.
    for (const TPlacedStep& own : places) {
        const PanluxBaza::TPasTaiere* step = own.Step;
        if (!step->Geam)
            continue;
        const bool isUpright = step->PrimaTaiere == dtVERT;
        const auto place = [&](int rest, double dx, double dy) {
            if (rest < 0)
                return;
            places[rest].Left = ClampedInt(own.Left + dx);
            places[rest].Bottom = ClampedInt(own.Bottom + dy);
        };
        // After an upright first cut Rest1 lies right of the pane and Rest2 above it: a 500 x 300
        // pane at 0, 0 with a kerf of 4 puts them at 504, 0 and 0, 304.
        place(isUpright ? step->Rest1 : step->Rest2, double(step->XGeam()) + kerf, 0);
        place(isUpright ? step->Rest2 : step->Rest1, 0, double(step->YGeam()) + kerf);
    }
    return places;
}
