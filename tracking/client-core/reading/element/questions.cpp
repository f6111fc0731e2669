/*
 * Builds the questions by moving the open question table to each of the workstation's numbers and
 * then laying the element's stored answer over the result.
 */
#include "tracking/client-core/reading/element/questions.h"

#include "foundation/text/lists.h"
#include "platform/data/dataset.h"

std::vector<TIntrebare> IntrebariPost(const TPost& post, TDataSet& questions,
                                      const TDataSet& element) {
    std::vector<TIntrebare> asked;
    for (const int number : post.SListNrIntreb) {
        TIntrebare& question = asked.emplace_back(number);
        if (questions.Locate("Numar", number)) {
            question.Intrebare = questions.FieldByName("Intrebare").AsString();
            question.Raspunsuri =
                CreeazaListaDinText(questions.FieldByName("Raspunsuri").AsString());
        } else {
            question.Raspuns = QString(); // nobody can answer what was deleted
        }
        // Number 2 is answered in column Raspuns2. A missing or null column keeps what was set
        // above: no value, or empty for a deleted question.
        const TField* answer = element.FindField(QString("Raspuns%1").arg(number));
        if (answer && !answer->IsNull())
            question.Raspuns = answer->AsString();
    }
    return asked;
}
