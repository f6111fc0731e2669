#pragma once

#include "platform/report/output/image_output.h"
#include "platform/report/output/paged_output.h"

#include <QStringList>

#include <functional>

/// What becomes of an error while a PNG picture is written.
struct TWriteErrors {
    enum class TSilentMode { ReThrow, Silent, MessageBoxes };
    TSilentMode Mode = TSilentMode::ReThrow;
    QStringList Errors; ///< those of the silent mode
    std::function<void(const QString& text)> OnShow;

    /// False when that has raised an error which doesn't pass on.
    bool Attempt(const std::function<void()>& write);
};

/// Saves a report's pages as pictures: one for each page, or one of all.
class TfrxCustomImageExportZD {
public:
    virtual ~TfrxCustomImageExportZD() = default;

    // Where they go. The file's extension gives way to the filter's, behind the page's number.
    QString FileName;
    QString DefaultPath;          ///< for a name without a folder
    QByteArray* Stream = nullptr; ///< takes them in place of files
    bool SlaveExport = false;     ///< for another export: one file, in the temporary folder
    bool OverwritePrompt = false;

    // Which pages
    QString PageNumbers;  ///< "1,3,5-12"; empty for all
    bool CurPage = false; ///< only the one that is being looked at

    // How
    bool SeparateFiles = true;
    bool CropImages = false;
    bool Monochrome = false;
    int Resolution = 96;
    int CompresionLevel = 7;

    /// Lets the user change all that; false cancels. Without it nothing is asked.
    std::function<bool(TfrxCustomImageExportZD&, const QString& reportFile)> ShowModal;
    TWriteErrors WriteErrors;

    TImageFormat Format() const { return FFormat; }
    QString DefaultExt() const;
    QString FilterDesc() const;
    QString GetDescription() const;
    QString ProposedFileName(const QString& reportFile) const;

    /// `currentPage` counts from 1. False when it was cancelled, has no target, or has met an error
    /// that doesn't pass on.
    bool Export(const TPreparedPages& pages, const QString& reportFile = {}, int currentPage = 1);

protected:
    explicit TfrxCustomImageExportZD(TImageFormat format) : FFormat(format) {}

private:
    bool Start(const QString& reportFile);
    bool SaveImage(const QByteArray& image, int page);

    TImageFormat FFormat;
};

class TfrxPNGExportZD final : public TfrxCustomImageExportZD {
public:
    TfrxPNGExportZD() : TfrxCustomImageExportZD(TImageFormat::Png) {}
};

class TfrxEMFExportZD final : public TfrxCustomImageExportZD {
public:
    TfrxEMFExportZD() : TfrxCustomImageExportZD(TImageFormat::Emf) {}
};

/// A PDF file with the options that a user chooses.
struct TfrxPDFExport {
    TPdfOptions Options;
    bool PrintOptimized = false;
    bool Transparency = false;
    std::function<void(const TfrxPDFExport&)> OnBeginExport;

    QByteArray Export(const TPreparedPages& pages) const;
};
