/*
 * Builds the column list of a translation table; with an origin, two more columns follow the three
 * that are always there.
 */
#include "foundation/translation/internal/translation_table.h"

TFieldDefs TranslationTableDefs(bool withOrigin) {
    TFieldDefs defs{{"Nume", TFieldKind::WideString, 100},
                    {"Text", TFieldKind::WideMemo},
                    {"TextTran", TFieldKind::WideMemo}};
    if (withOrigin) {
        defs.Add("Origine", TFieldKind::WideString, 100);
        defs.Add("Raport", TFieldKind::WideString, 1);
    }
    return defs;
}
