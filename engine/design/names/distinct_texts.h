#pragma once

#include "foundation/text/lists.h"

#include <functional>

/// Collects texts as they are met. Of those that differ only in letter case the first stays.
class TDistinctTexts {
public:
    void Add(const QString& text) {
        if (!FTexts.Contains(text))
            FTexts.Add(text);
    }
    void Add(const TStringList& texts) { AdaugaElementeLipsa(FTexts, texts); }

    /// What each of the items answers: a text, or a list of them.
    template <class Range, class Texts>
    static TDistinctTexts Of(const Range& items, Texts textsOf) {
        TDistinctTexts all;
        for (const auto* item : items)
            all.Add(std::invoke(textsOf, *item));
        return all;
    }

    TDistinctTexts Sorted() const {
        TDistinctTexts sorted = *this;
        sorted.FTexts.Sort();
        return sorted;
    }

    const TStringList& List() const { return FTexts; }
    QString BetweenCommas() const { return ListaInTextVirgulaSiElibereaza(FTexts); }
    QString Lines() const { return ListaInTextFaraSfarsit(FTexts); }
    QString TrimmedLines() const { return Lines().trimmed(); }
    QString LinesTrimmedAtEnd() const {
        QString text = Lines();
        while (!text.isEmpty() && text.back().isSpace())
            text.chop(1);
        return text;
    }

private:
    TStringList FTexts;
};
