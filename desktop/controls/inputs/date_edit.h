#pragma once

#include <QDateTime>
#include <QLineEdit>

/// A field for a date, with a calendar. Empty is no date.
class TDateEdit : public QLineEdit {
    Q_OBJECT
public:
    explicit TDateEdit(bool withTime = false, QWidget* parent = nullptr);

    /// Raises EConvertError when the text is no date.
    QDateTime Value() const;
    void SetValue(const QDateTime& value);

    void ShowCalendar(); ///< also by Alt and the down arrow

    QSize sizeHint() const override; ///< room for a date and the calendar's button

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void ShowButton();
    void PlaceBelow(QWidget& popup) const;

    bool FWithTime;
    QAction* FButton;
};

/// In which date fields show a date: the region's short format, with all digits of the year.
QString DateFormat();

/// Reads a date as people type it: "3.12.2024", "3/12/24", "3.12" of this year, "03122024" or
/// "2024-12-03", or as the user's region writes it, each with an optional time behind a blank. The
/// month comes first only between "/", where the region has it so. Invalid for an empty text;
/// raises EConvertError for what is no date.
QDateTime DateFromTypedText(const QString& text, bool withTime = false);
