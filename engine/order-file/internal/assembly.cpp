#include "engine/order-file/internal/assembly.h"

#include "engine/design/shapes/shape_changes.h"
#include "engine/design/structure/division.h"
#include "engine/order-file/internal/reading.h"

namespace {

constexpr int DeepestOpening = 100;

class TTreeAssembly {
public:
    TTreeAssembly(TFereastraUsa& window, TLooseParts& parts) : FWindow(window), FParts(parts) {}

    bool IsOneTree() {
        if (FParts.Frames.empty() || FParts.Openings.empty() || !NumbersAreUnique())
            return false;
        FIsShaped = FParts.Openings.front().Opening->FFormaNereg != nullptr;
        FUnseenOpenings = FOpenings;
        FUnseenFrames = FFrames;
        return VisitFrame(FParts.Frames.front().Frame->FNrRama, 0) && FUnseenOpenings.isEmpty() &&
               FUnseenFrames.isEmpty();
    }

    void HandOver() {
        for (const TLooseOpening& part : FParts.Openings) {
            FWindow.FOchiuri.push_back(part.Opening.get());
            FWindow.FNrUltimuluiOchi = std::max(FWindow.FNrUltimuluiOchi, part.Opening->FNrOchi);
        }
        for (const TLooseFrame& part : FParts.Frames) {
            FWindow.FRame.push_back(part.Frame.get());
            FWindow.FNrUltimeiRame = std::max(FWindow.FNrUltimeiRame, part.Frame->FNrRama);
        }
        FWindow.FToc = TakeFrame(FParts.Frames.front(), nullptr);
        const auto root = std::ranges::find(FWindow.FOchiuri, FWindow.FToc->Ochi());
        std::rotate(FWindow.FOchiuri.begin(), root, root + 1);
    }

private:
    bool NumbersAreUnique() {
        const auto isNumber = [](int number) { return number >= 0 && number <= HighestNumber; };
        for (TLooseOpening& part : FParts.Openings)
            if (isNumber(part.Opening->FNrOchi))
                FOpenings.insert(part.Opening->FNrOchi, &part);
        for (TLooseFrame& part : FParts.Frames)
            if (isNumber(part.Frame->FNrRama))
                FFrames.insert(part.Frame->FNrRama, &part);
        return FOpenings.size() == std::ssize(FParts.Openings) &&
               FFrames.size() == std::ssize(FParts.Frames);
    }

    bool VisitFrame(int number, int depth) {
        const TLooseFrame* part = FUnseenFrames.take(number);
        return part && VisitOpening(part->Root, depth);
    }

    bool VisitOpening(int number, int depth) {
        const TLooseOpening* part = FUnseenOpenings.take(number);
        if (!part || depth > DeepestOpening || bool(part->Opening->FFormaNereg) != FIsShaped)
            return false;
        const auto& [children, sash] = part->Links;
        if (FFrames.contains(sash))
            return children.empty() && VisitFrame(sash, depth + 1);
        return children.empty() || (HasMullionsFor(*part->Opening, children.size()) &&
                                    std::ranges::all_of(children, [&](int child) {
                                        return VisitOpening(child, depth + 1);
                                    }));
    }

    static bool HasMullionsFor(const TOchi& opening, size_t children) {
        if (opening.FFormaNereg)
            return opening.FFormaNereg->FDimImpartLat.size() == children - 1;
        return opening.FImpartire != imNU && opening.FProfilTeuri.size() >= children - 1 &&
               opening.FDimImpartire.size() >= children;
    }

    /// What is left over from an earlier division would count as mullions.
    static void DropSpareMullions(TOchi& opening) {
        const size_t children = opening.FOchiuri.size();
        const size_t mullions = children == 0 ? 0 : children - 1;
        if (opening.FFormaNereg) {
            opening.FFormaNereg->FDimImpartLat.resize(mullions);
        } else {
            opening.FProfilTeuri.resize(mullions);
            opening.FDimImpartire.resize(children);
            if (children == 0)
                opening.FImpartire = imNU;
        }
    }

    std::unique_ptr<TRama> TakeFrame(TLooseFrame& part, TOchi* holder) {
        part.Frame->FParinteOchi = holder;
        part.Frame->FOchi = TakeOpening(*FOpenings[part.Root]);
        part.Frame->FOchi->FParinteRama = part.Frame.get();
        return std::move(part.Frame);
    }

    std::unique_ptr<TOchi> TakeOpening(TLooseOpening& part) {
        TOchi& opening = *part.Opening;
        for (const int child : part.Links.Children)
            opening.FOchiuri.emplace_back(TakeOpening(*FOpenings[child]))->FParinteOchi = &opening;
        if (TLooseFrame* sash = FFrames.value(part.Links.Sash))
            opening.FRama = TakeFrame(*sash, &opening);
        DropSpareMullions(opening);
        return std::move(part.Opening);
    }

    TFereastraUsa& FWindow;
    TLooseParts& FParts;
    QHash<int, TLooseOpening*> FOpenings, FUnseenOpenings;
    QHash<int, TLooseFrame*> FFrames, FUnseenFrames;
    bool FIsShaped = false;
};

} // namespace

bool AssembleWindow(TFereastraUsa& window, TLooseParts parts) {
    TTreeAssembly assembly(window, parts);
    if (!assembly.IsOneTree())
        return false;
    assembly.HandOver();
    return true;
}

void CompleteSizes(TFereastraUsa& window, TOrderReading& reading) {
    const size_t pieces = size_t(std::max(1, window.FNrBucati));
    for (std::vector<double>* places : {&window.FLeft, &window.FTop}) {
        if (places->size() < pieces)
            reading.MakeUp(qint64(pieces - places->size()), "FNrBucati");
        places->resize(pieces);
    }
    window.FTotalWidth = window.FWidth;
    window.FTotalHeight = window.FHeight;
}

void CompleteShape(TFormaNereg& shape) {
    if (shape.FTipImpNereg == tinLaturaUnghi) {
        for (TImpartLat& line : shape.FDimImpartLat)
            line.DreaptaImp = line.EcuatieDr();
        shape.FTipImpNereg = tinDreapta;
        shape.FImpartireInainteDeVer6 = true;
    }
    shape.CalculeazaPuncteInterioare();
    if (shape.FLaturaBalamaleCcv) {
        shape.CalculeazaPuncteInterioareCcv_DeLaCotaInt(shape);
        CalculeazaPuncteOsciloBatant(shape);
    }
}

void FindEndsOfMullions(TFereastraUsa& window) {
    for (size_t i = 0; i < window.FOchiuri.size(); ++i) // the list may shrink
        RecalculeazaIntersectiiBandouri(*window.FOchiuri[i]);
}
