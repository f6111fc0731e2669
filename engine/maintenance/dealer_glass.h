#pragma once

class TClientDataSet;
class TDataSet;
class TOVEngineBase;

// A dealer keeps filling types and their price scripts of its own in "AditionalGlazing.cds" and
// "AditionalGlazingScript.cds" of the root folder, where a new catalogue doesn't replace them. In
// the catalogue's tables they are marked in the column AditionalGlazing, and their keys begin with
// "+".

/// Replaces the dealer's rows of the catalogue by those of the files. A missing file is made empty;
/// one that can't be loaded is shown to the user and left as it is.
void ActualizeazaTermopaneDealer(const TOVEngineBase& engine);

// Each answers whether it changed the table. A key that the catalogue has already isn't added.
bool StergeTermopaneDealer(TClientDataSet& fillings);
bool AdaugaTermopaneDealer(TClientDataSet& fillings, TDataSet& dealers);
bool StergeScriptTermopaneDealer(TClientDataSet& scripts);
bool AdaugaScriptTermopaneDealer(TClientDataSet& scripts, TDataSet& dealers);
