#pragma once

#include "platform/data/dataset.h"

/// Copies rows from one table to another, column by column of the same name.
class TRowCopier {
public:
    TRowCopier(const TDataSet& source, TDataSet& target);

    /// Fills the row that the target is editing. A value that doesn't fit its column becomes null;
    /// read-only and calculated columns are passed over.
    void Copy(const TRowView& row) const;

    /// Appends every row that the source shows.
    static void AppendAll(TDataSet& source, TDataSet& target,
                          const std::function<void()>& beforePost = {});

private:
    struct TPair {
        int Source;
        TField* Target;
    };
    std::vector<TPair> FPairs;
};
