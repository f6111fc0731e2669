#pragma once

#include "foundation/records/colours.h"
#include "foundation/text/string_list.h"

class TDataSet;

// A colour that is missing from its table, or hidden there, is replaced by the first one that can
// be chosen; by none when there is no such one. The table then stands on the colour.

/// A required colour must also have a name and, unless the list is empty, be an accepted one.
void ValideazaCuloareInTabel(QString& colour, TDataSet& table, bool isRequired = false,
                             const TStringList& accepted = {});

/// The foils that a sub-series accepts inside, outside and on the rebate; empty for all.
struct TCuloriAplAcceptate {
    TStringList Int, Ext, Flt;
};

/// Also drops the foils that the base colour refuses, and chooses those that it requires.
void ValideazaCuloareSimplu(TCuloareSimplu& colour, TDataSet& colours, TDataSet& foils,
                            const TCuloriAplAcceptate& accepted = {});
