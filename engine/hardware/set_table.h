#pragma once

#include "foundation/data/zd_client_dataset.h"

#include <memory>

/// The columns of a sash's hardware set: a row for each article.
const TFieldDefs& HardwareSetFields();

/// An open set without rows.
std::unique_ptr<TZDClientDataSet> CreazaCdsSetFer();

/// Another table with the same rows in the same order; null for null.
std::unique_ptr<TZDClientDataSet> CopyOfHardwareSet(const TClientDataSet* set);
