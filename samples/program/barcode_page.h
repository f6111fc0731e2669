#pragma once

#include <QString>

#include <vector>

/// A code with what it is for.
struct TCodeToScan {
    QString Text;
    QString Code;
};

/// Groups of codes, each under its title.
using TCodeGroups = std::vector<std::pair<QString, std::vector<TCodeToScan>>>;

/// Writes the codes as barcodes to a PDF file, for a printer or for a scanner at the screen.
void SaveBarcodePage(const QString& fileName, const TCodeGroups& groups);
