#include "tracking/client-core/view/watched_workstations.h"

#include "foundation/drawing/tools.h"
#include "tracking/client-core/connection/connection.h"

TPosturiWatch::TPosturiWatch(TOVConnection& connection) : FConnection(connection) {}

void TPosturiWatch::RefaceListaPosturi() {
    TQuery rows(FConnection.ucDL());
    rows.SetSQL("SELECT * FROM " + FConnection.TblNames().Posturi + " ORDER BY Cod");
    rows.Open();
    const int colour = rows.FieldByName("Culoare").Index();
    FPosturi.clear();
    for (int i = 0; i < rows.RowCount(); ++i) {
        const TPost post(rows, rows.RowAt(i));
        const bool hasColour = !rows.RowAt(i).IsNull(colour);
        FPosturi.push_back(
            {post.Cod, post.Nume, hasColour ? TCuloareDesen(post.Culoare) : TCuloareDesen(Qt::gray),
             post.TipCitiri, post.CoduriManopere, post.MinuteManopera, post.FiltruCitiri});
    }
    FTemp.clear();
    for (size_t i = 0; i < FPosturi.size(); ++i)
        FTemp.emplace_back(FConnection.ucDL());
}

const TPostWatch& TPosturiWatch::GetPost(int index) const {
    return FPosturi[size_t(index)];
}

const TPostWatch& TPosturiWatch::PostNr(int number) const {
    static const TPostWatch none;
    const auto found = std::find_if(FPosturi.begin(), FPosturi.end(),
                                    [=](const TPostWatch& post) { return post.Cod == number; });
    return found == FPosturi.end() ? none : *found;
}

TQuery& TPosturiWatch::GetUqTemp(int index) {
    return FTemp[size_t(index)];
}

void TPosturiWatch::Reset_uqTemp() {
    for (TQuery& query : FTemp)
        query.SetSQL({});
}
