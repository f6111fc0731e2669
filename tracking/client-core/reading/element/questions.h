#pragma once

#include "foundation/text/string_list.h"
#include "tracking/client-core/configuration/workstation.h"

#include <optional>

class TDataSet;

/// A question that a workstation asks about each element.
struct TIntrebare {
    int Numar = 0;
    QString Intrebare;
    TStringList Raspunsuri;         ///< to choose from
    std::optional<QString> Raspuns; ///< as the element has it already
};

/// The workstation's questions in their order, one for each of its numbers, out of an open table
/// IntrebariFormular. `element` is the row of the element that was read.
std::vector<TIntrebare> IntrebariPost(const TPost& post, TDataSet& questions,
                                      const TDataSet& element);
