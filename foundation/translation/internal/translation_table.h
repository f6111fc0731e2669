#pragma once

#include "platform/data/field_defs.h"

/// The columns of a language's table: "Nume" (of a message, label or variable), "Text" in Romanian
/// and "TextTran". Those of added translations also have "Origine" and "Raport".
TFieldDefs TranslationTableDefs(bool withOrigin);
