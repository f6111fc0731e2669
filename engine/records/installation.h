#pragma once

#include <QString>

/// The folders of an installation. Each ends with a separator.
struct TCaiOrvanta {
    QString sAppExePath;
    QString sRootPath;
    QString sTempPath;
    QString sDatePath_DBNames; ///< the file that names the catalogue's databases
    QString sDatePath;         ///< the catalogue's
    QString sDateFolder;       ///< its name alone: "Date NAME"
    QString sDateImgPath;
    QString sDateScriptTablesPath;
    QString sDateLocalePath;
    QString sConsumuriPath;
    QString sRapunsEMail_Path;
    QString sFastReport_Path;
    QString sFormePredefPath;
    QString sTestePath;

    QString sNumeContainerDate() const { return sDateFolder.mid(5); }
};

/// How the design database's server is reached.
struct TDateConexiuneServerSQL {
    bool FolosesteAcesteDateDeConexiune = false;
    QString ServerType;
    QString DataBase;
    QString HostName;
    QString UserName;
    QString PortNum;
    QString Password;
};
