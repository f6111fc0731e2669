#pragma once

#include <QWidget>

#include <memory>

class TDbConnection;

/// Runs what the user types on the program's connection and shows the rows. The program decides who
/// may open it.
class TFormSQL : public QWidget {
    Q_OBJECT
public:
    /// The connection must outlive the window.
    explicit TFormSQL(TDbConnection& connection, QWidget* parent = nullptr);
    ~TFormSQL() override;

    void SetStatement(const QString& sql); ///< to start from; it isn't run

private:
    struct TParts;
    void Run();
    void ShowCount();

    std::unique_ptr<TParts> FParts;
};
