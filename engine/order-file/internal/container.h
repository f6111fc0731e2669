#pragma once

#include "foundation/files/zip.h"

class TOVEngineBase;

/// The entry of a ZIP archive that holds an order as XML.
inline constexpr char XmlEntryName[] = "XML";

QByteArray PackOrderFile(const TOVEngineBase& engine, const QByteArray& xml);

/// What a file holds below its cipher and its archive: a file that is no archive holds itself,
/// without a name. None for an empty archive; raises EFormatError for a damaged one.
std::optional<TFisierZip> UnpackOrderFile(const TOVEngineBase& engine, const QByteArray& file);
