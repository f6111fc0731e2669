#include "foundation/translation/design_data.h"

#include "platform/data/dataset.h"

void TTraducereDate::Clear() {
    FByCategory.clear();
    FGeneral.clear();
}

void TTraducereDate::Load(TDataSet& table) {
    const TField& category = table.FieldByName("CodGrupa");
    const TField& text = table.FieldByName("Text");
    const TField& translation = table.FieldByName("TextTran");
    for (table.First(); !table.Eof(); table.Next()) {
        if (translation.AsString().isEmpty())
            continue;
        FByCategory[category.AsInteger()][text.AsString()] = translation.AsString();
        FGeneral[text.AsString()] = translation.AsString();
    }
}

QString TTraducereDate::Traduce(TCategorieTraducereBazaDate category, const QString& text) const {
    const auto translations = FByCategory.constFind(category);
    return translations == FByCategory.cend() ? text : translations->value(text, text);
}

QString TTraducereDate::TraduceBazaDeDate(TCategorieTraducereBazaDate category, const QString& text,
                                          TTextPieces pieces) const {
    if (!pieces)
        return Traduce(category, text);

    const bool byLine = pieces.testFlag(TTextPiece::Line);
    const QChar separator = byLine ? '\n' : ',';
    const TTextPieces further = byLine ? pieces & TTextPiece::CommaItem : TTextPieces();
    QStringList translated;
    for (const QString& piece : text.split(separator)) {
        const QString core = piece.trimmed();
        const qsizetype start = piece.indexOf(core);
        translated.append(piece.left(start) + TraduceBazaDeDate(category, core, further) +
                          piece.mid(start + core.size()));
    }
    return translated.join(separator);
}

QString TTraducereDate::TraduceGenerala(const QString& text) const {
    return FGeneral.value(text, text);
}

void TTraducereDate::TraduceTrsTextScript(TStringList& script, bool onlyHead) const {
    for (int i = 0; i < script.Count(); ++i) {
        const QString& line = script[i];
        const QString code = line.trimmed();
        if (onlyHead && (code.startsWith("procedure ", Qt::CaseInsensitive) ||
                         code.startsWith("begin", Qt::CaseInsensitive)))
            break;
        const qsizetype first = line.indexOf('\''), last = line.lastIndexOf('\'');
        if (first == last || !code.startsWith("TrsText_", Qt::CaseInsensitive))
            continue;
        const QString text = line.mid(first + 1, last - first - 1).replace("''", "'");
        QString translation = Traduce(ttMesajeScript, text);
        if (translation != text)
            script.Set(i, line.left(first + 1) + translation.replace("'", "''") + line.mid(last));
    }
}
