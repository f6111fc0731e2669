#pragma once

#include <QWidget>

#include <functional>

class QCheckBox;
class QLineEdit;
class TZDCheckListBox;

/// Lets the user choose the columns of a grid, over the grid itself.
class TColumnChooser : public QWidget {
    Q_OBJECT
public:
    explicit TColumnChooser(QWidget* parent);

    struct TChoice {
        QString FieldName;
        QString Caption;
        bool Visible;
    };
    void Choose(std::vector<TChoice> choices);
    const std::vector<TChoice>& Choices() const { return FChoices; }

signals:
    void Accepted();

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void FillList();
    void ReadList();

    std::vector<TChoice> FChoices; ///< by caption
    QCheckBox* FAll;
    QLineEdit* FSearch;
    TZDCheckListBox* FList;
};
