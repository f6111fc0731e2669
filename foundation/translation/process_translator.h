#pragma once

#include "foundation/translation/text_category.h"

#include <QString>

class TOVTrsEngineV2;

/// The engine that the controls of a desktop program translate with, since they know no other. Null
/// until the program has set one, and in servers, whose sessions have a language each. An engine
/// that goes takes itself back.
const TOVTrsEngineV2* ProcessTranslator();
void SetProcessTranslator(const TOVTrsEngineV2* engine);

// Without an engine each answers what it was given.
QString NumeCampTradus(const QString& fieldName); ///< what users read above a column
QString NumeCampNetradus(const QString& caption); ///< and back
/// An item of a list whose items are kept in Romanian.
QString TranslateItem(TCategorieTraducereBazaDate category, const QString& text);
