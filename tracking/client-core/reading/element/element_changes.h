#pragma once

#include <QString>

class TFoundElement;
class TOVConnection;
class TOVTrsStringsV2;

/// The windows that belong together with one of them: its offer, or all of its production cycle.
enum class TTipGrupareProduse { IDUnicOferta, CicluProd };

/// Leaves a message for the next workstations on all windows of the group. Raises Exception when
/// nothing was found, or when the element is in no production cycle.
void SeteazaText20(TOVConnection& connection, TFoundElement& found, TTipGrupareProduse grouping,
                   const QString& text, const TOVTrsStringsV2& texts);

/// Ties a code to the found window, such as that of an NFC tag, and queues it for export. Raises
/// Exception when no window was found.
void WriteWndCode(TOVConnection& connection, TFoundElement& found, const QString& code,
                  const TOVTrsStringsV2& texts);
