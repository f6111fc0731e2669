#include "engine/functions/hardware/keeps.h"

#include "engine/core/engine_base.h"
#include "engine/functions/hardware/hardware_catalogue.h"
#include "engine/functions/tables.h"
#include "foundation/data/field_values.h"
#include "foundation/data/packets.h"
#include "foundation/numbers/intervals.h"
#include "foundation/sql/text.h"
#include "foundation/text/conversions.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

namespace {

QString KeepsFilter(const TDataSet& keeps, const TPiesaCuBlocatori& piece) {
    QString filter;
    if (keeps.FindField("PtPrelungiri"))
        filter = piece.EstePrelungire ? "NOT(PtPrelungiri IS NULL) AND (PtPrelungiri <> '')"
                                      : "(PtPrelungiri IS NULL) OR (PtPrelungiri = '')";
    if (keeps.FindField("StDr"))
        AdaugaConditieAND(filter, "(StDr IS NULL OR StDr = '' OR StDr = " +
                                      TextPentruFiltru(piece.StDrNecesar) + ')');
    return filter;
}

bool KeepApplies(const TOVEngineBase& engine, const TCurrentRow& keep,
                 const TPiesaCuBlocatori& piece, const TConditieBlocator& applies) {
    if (!keep.IsMarked("Cod") ||
        !ValoriInIntervale(piece.FFB, keep.Real("MinX"), keep.Real("MaxX"), piece.FFH,
                           keep.Real("MinY"), keep.Real("MaxY")))
        return false;
    const TDataSet* article = HardwareArticleRow(engine, keep.Text("Cod"));
    if (!article)
        return applies(keep.Text("Functii"), std::nullopt);
    return applies(keep.Text("Functii") + "\r\n" + FunctiiArticoleFero(*article),
                   TCurrentRow(*article).Text("Culoare"));
}

} // namespace

QString NumeCamp_CoteXBlocatori(const QString& swCote2Blocatori) {
    const int number = swCote2Blocatori.isEmpty()          ? 1
                       : EsteNumarIntreg(swCote2Blocatori) ? TextInIntegerDef(swCote2Blocatori)
                                                           : 2;
    return QString("Cote%1Blocatori").arg(number);
}

TBlocatori ExtrageBlocatori(const TOVEngineBase& engine, const TField& keeps,
                            const TPiesaCuBlocatori& piece, const TConditieBlocator& applies) {
    const std::unique_ptr<TZDClientDataSet> table = CDSDinCampBlob(keeps);
    if (!table)
        return {};
    const QString pieceCode = CitesteCampString(keeps.DataSet(), "Cod_Mag");
    table->SetIndexFieldNames("IndexCota");
    table->SetFilter(KeepsFilter(*table, piece));
    table->SetFiltered(true);

    const QStringList lockingPoints = CreeazaListaDinText(piece.Cote).Lines();
    QStringList positions, codes;
    const TCurrentRow keep(*table);
    for (table->First(); !table->Eof(); table->Next()) {
        if (!KeepApplies(engine, keep, piece, applies))
            continue;
        const int point = keep.Whole("IndexCota");
        const QString position = point == -1 && table->FindField("Cota")
                                     ? RealInTextCuPunct(keep.Real("Cota"))
                                     : lockingPoints.value(point).trimmed();
        if (EsteNumarReal(position)) {
            positions.append(position);
            codes.append(keep.Text("Cod"));
        } else if (!position.isEmpty()) {
            engine.ShowMessage(FormatText(engine.RS().rsCotaBlocatorXLaPiesaXNuEsteNumar,
                                          {QString::number(point + 1), pieceCode}));
        }
    }
    return {positions.join("\r\n"), codes.join("\r\n").trimmed()};
}
