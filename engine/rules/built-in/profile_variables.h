#pragma once

#include "engine/rules/links/link_context.h"

#include <optional>

/// The variables of ProfilExp's formulas, in millimetres, square metres and degrees.
class TValProfilExp {
public:
    explicit TValProfilExp(const TLinkContext& context) : I(context) {}

    /// By its upper-case name; none for an unknown one. It is 0 where what it measures is missing,
    /// but an opening that isn't there gives a value below DoesNotApplyBelow.
    std::optional<double> ValoareVariabila(const QString& name) const;

private:
    const TLatura* SideInWindow() const;
    double FrameLightLength(bool ofDripBar) const;
    double CutAngle(bool atStart) const;
    double SizeOfOpening(const QString& name) const;

    const TLinkContext& I;
};
