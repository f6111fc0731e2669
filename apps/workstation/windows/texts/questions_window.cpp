/*
 * Asks the workstation's questions and collects a chosen answer for each. Ask() builds a label and
 * a TAnswers list per question, a choice sets FIsWaiting, and Save() hands the answers over in the
 * order of the questions. FAnswers points to the lists inside FQuestions, so the two must be
 * filled and emptied together. ShowState() derives the buttons and the colour of pnlOK from
 * FIsWaiting and FAnswers, and must run once they have changed.
 */
#include "apps/workstation/windows/texts/questions_window.h"

#include "desktop/controls/base/look.h"

#include <QLabel>
#include <QListWidget>
#include <QPushButton>
#include <QScrollArea>
#include <QScrollBar>
#include <QVBoxLayout>

namespace {

constexpr int LetterSize = 20, AnswerHeight = 56, NarrowestAnswer = 110; // pixels

/// Answers stand side by side, as large as fingers need them.
class TAnswers : public QListWidget {
public:
    TAnswers() {
        QFont letters = font();
        letters.setPixelSize(LetterSize);
        setFont(letters);
        setFlow(LeftToRight);
        setWrapping(true);
        setResizeMode(Adjust);
        setSpacing(3);
        setFrameShape(NoFrame);
        setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        setStyleSheet(QString("QListWidget { background: transparent }"
                              "QListWidget::item { background: %1; color: %2; border: 1px solid %3;"
                              " border-radius: 3px }"
                              "QListWidget::item:selected { background: %4; color: %5 }")
                          .arg(Look().Surface.name(), Look().Text.name(), Look().Border.name(),
                               Look().Accent.name(), Look().AccentText.name()));
    }
    void Add(const QString& text) {
        auto* item = new QListWidgetItem(text, this);
        item->setTextAlignment(Qt::AlignCenter);
        // Half of AnswerHeight remains on each side of the text: 100 pixels of text make an item
        // 156 wide, while 40 would make 96 and get the 110 of NarrowestAnswer.
        const int width = fontMetrics().horizontalAdvance(text) + AnswerHeight;
        item->setSizeHint({std::max(width, NarrowestAnswer), AnswerHeight});
    }

protected:
    /// As high as its rows.
    void resizeEvent(QResizeEvent* event) override {
        // The base class first lays the items out for the new width; only then does contentsSize()
        // tell the height. An empty list keeps room for one row, 62 pixels.
        QListWidget::resizeEvent(event);
        setFixedHeight(std::max(contentsSize().height(), AnswerHeight + 6));
    }
};

} // namespace

TFormFormular::TFormFormular(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TWorkWindow(data, settings), pnlOK(new QWidget) {
    auto* area = new QScrollArea;
    auto* questions = new QWidget;
    FQuestions = new QVBoxLayout(questions);
    // This stretch stays the last item: AddQuestion() inserts before it and Clear() stops at it.
    FQuestions->addStretch();
    area->setWidget(questions);
    area->setFrameShape(QFrame::NoFrame);
    area->setWidgetResizable(true);
    area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);

    btnAnuleaza = new QPushButton("Anulează");
    btnSalveaza = new QPushButton("Salvează");
    pnlOK->setAutoFillBackground(true);
    pnlOK->setFixedWidth(AnswerHeight);
    for (QPushButton* button : {btnAnuleaza, btnSalveaza})
        button->setMinimumSize(3 * AnswerHeight, AnswerHeight);
    auto* bar = new QHBoxLayout;
    bar->addWidget(btnAnuleaza);
    bar->addStretch();
    bar->addWidget(pnlOK);
    bar->addWidget(btnSalveaza);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(6, 6, 6, 6);
    layout->addWidget(area, 1);
    layout->addLayout(bar);
    // Connected first and so called first: whoever hears Cancelled finds the window already empty.
    connect(btnAnuleaza, &QPushButton::clicked, this, &TFormFormular::Clear);
    connect(btnAnuleaza, &QPushButton::clicked, this, &TFormFormular::Cancelled);
    connect(btnSalveaza, &QPushButton::clicked, this, &TFormFormular::SaveClicked);
    ShowState();
}

void TFormFormular::Ask() {
    Clear();
    for (const TIntrebare& question :
         IntrebariPost(Data.Post(), Data.uqIntrebariFormular(), Data.uqFerAccTerm()))
        AddQuestion(question);
    FIsWaiting = !FAnswers.empty();
    ShowState();
}

void TFormFormular::AddQuestion(const TIntrebare& question) {
    auto* text = new QLabel(question.Intrebare);
    text->setTextFormat(Qt::PlainText);
    text->setWordWrap(true);
    text->setContentsMargins(3, 10, 0, 0);
    QFont font = text->font();
    font.setPixelSize(LetterSize);
    font.setBold(true);
    text->setFont(font);
    auto* answers = new TAnswers;
    QStringList texts = question.Raspunsuri.Lines();
    // An answer already given that isn't among those offered is added at the end, or it couldn't
    // be shown as selected.
    if (question.Raspuns && !texts.contains(*question.Raspuns))
        texts.append(*question.Raspuns);
    for (const QString& answer : texts)
        answers->Add(answer);
    // Done before the connection below, so that this selection isn't taken for a choice of the
    // user and emits no AnswerChosen.
    if (question.Raspuns)
        answers->setCurrentRow(int(texts.indexOf(*question.Raspuns)));
    connect(answers, &QListWidget::itemSelectionChanged, this, [this] {
        FIsWaiting = true;
        ShowState();
        emit AnswerChosen();
    });
    FQuestions->insertWidget(FQuestions->count() - 1, text);
    FQuestions->insertWidget(FQuestions->count() - 1, answers);
    FAnswers.push_back(answers);
}

void TFormFormular::Clear() {
    while (FQuestions->count() > 1) {
        // The unique_ptr deletes only the layout item; the widget isn't deleted with it and needs
        // its own deleteLater().
        const std::unique_ptr<QLayoutItem> item(FQuestions->takeAt(0));
        item->widget()->deleteLater(); // it may be telling of a choice right now
        item->widget()->hide();
    }
    FAnswers.clear();
    FIsWaiting = false;
    ShowState();
}

// True as well when there are no questions, so ShowState() tests for that before it shows green.
bool TFormFormular::AuRaspunsToate() const {
    return std::all_of(FAnswers.begin(), FAnswers.end(), [](const QListWidget* answers) {
        return !answers->selectedItems().isEmpty();
    });
}

void TFormFormular::ShowState() {
    QPalette palette = pnlOK->palette();
    palette.setColor(QPalette::Window,
                     !FAnswers.empty() && AuRaspunsToate() ? QColor(0, 128, 0) : Look().Window);
    pnlOK->setPalette(palette);
    btnAnuleaza->setEnabled(FIsWaiting);
    btnSalveaza->setEnabled(FIsWaiting);
}

void TFormFormular::Save() {
    QStringList answers;
    // An unanswered question gives an empty text, so that each answer keeps the place of its
    // question.
    for (const QListWidget* list : FAnswers)
        answers.append(list->selectedItems().isEmpty() ? QString()
                                                       : list->selectedItems().first()->text());
    Data.SalveazaRaspunsuri(answers);
    // Reached only when storing didn't raise; otherwise the answers still count as waiting and can
    // be saved again.
    FIsWaiting = false;
    ShowState();
}
