#pragma once

#include "foundation/translation/text_category.h"

#include <QString>

#include <memory>

class TOVTrsEngineV2;

/// The engine that the controls of a desktop program translate with, since they know no other. Null
/// until the program has set one, and in servers, whose sessions have a language each. An engine
/// that goes takes itself back.
const TOVTrsEngineV2* ProcessTranslator();
void SetProcessTranslator(const TOVTrsEngineV2* engine);
/// The engine of a program that has no data module to bring one. It is the process's own until it
/// is freed. Instead of a language without a table it speaks English.
std::unique_ptr<TOVTrsEngineV2> CreeazaMotorTraducere(const QString& folder,
                                                      const QString& language);

// Without an engine each answers what it was given.
QString NumeCampTradus(const QString& fieldName); ///< what users read above a column
QString NumeCampNetradus(const QString& caption); ///< and back
/// An item of a list whose items are kept in Romanian.
QString TranslateItem(TCategorieTraducereBazaDate category, const QString& text);
