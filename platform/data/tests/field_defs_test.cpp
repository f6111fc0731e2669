/*
 * Checks that name lookup ignores case, that positions shift with Insert and Remove, and that
 * adding a name differing only in case throws.
 */
#include "platform/data/database_error.h"
#include "platform/data/field_defs.h"

#include <gtest/gtest.h>

TEST(FieldDefs, NamesAreFoundWithoutRegardToCaseAlsoAfterChanges) {
    TFieldDefs defs{{"Cod", TFieldKind::Int32}, {"Denumire", TFieldKind::WideString, 50}};
    defs.Insert(0, {"Ordine", TFieldKind::Int32});
    EXPECT_EQ(defs.IndexOf("DENUMIRE"), 2);
    defs.Remove(0);
    EXPECT_EQ(defs.IndexOf("denumire"), 1);
    EXPECT_EQ(defs.IndexOf("ordine"), -1);
    EXPECT_THROW(defs.Add("COD", TFieldKind::Int32), EDatabaseError);
}
