#include "engine/reports/template_translation.h"

#include "engine/core/engine_base.h"
#include "foundation/files/files.h"
#include "foundation/text/texts.h"
#include "foundation/translation/translation_engine.h"
#include "platform/report/template/report_template.h"
#include "platform/report/views/text/text_view.h"

#include <QRegularExpression>

namespace {

/// A text as what stands between its expressions, and those without their delimiters.
struct TSplitText {
    QStringList Words; ///< one more than there are expressions
    QStringList Expressions;
    bool EndsUnclosed = false; ///< then the last words end with an opening delimiter

    TSplitText(const QString& text, const QString& opening, const QString& closing) {
        for (qsizetype from = 0;;) {
            const qsizetype start = text.indexOf(opening, from);
            const qsizetype inside = start + opening.size();
            const qsizetype end = start < 0 ? -1 : text.indexOf(closing, inside);
            if (end < 0) {
                EndsUnclosed = start >= 0;
                Words << text.mid(from, EndsUnclosed ? inside - from : -1);
                return;
            }
            Words << text.mid(from, start - from);
            Expressions << text.mid(inside, end - inside);
            from = end + closing.size();
        }
    }
};

bool HasTranslatedCaption(const TDialogControl& control) {
    static const QRegularExpression kinds(
        "^Tfrx(Label|Button|CheckBox|RadioButton|Panel|GroupBox|BitBtn|SpeedButton)Control$");
    return kinds.match(control.Class().Name).hasMatch();
}

} // namespace

QString TranslatedAroundExpressions(const QString& text, const QString& delimiters,
                                    const TTextTranslator& translate) {
    QString opening = delimiters.section(',', 0, 0), closing = delimiters.section(',', 1);
    if (opening.isEmpty() || closing.isEmpty()) {
        opening = '[';
        closing = ']';
    }
    const TSplitText source(text, opening, closing);
    const QString reduced = source.Words.join(opening + closing);
    const QString translation = TextDeTradus(reduced) ? translate(reduced) : reduced;
    const TSplitText target(translation, opening, closing);
    if (translation == reduced || target.EndsUnclosed ||
        target.Expressions.size() > source.Expressions.size())
        return text;

    QString filled = target.Words[0];
    for (qsizetype index = 0; index < target.Expressions.size(); ++index)
        filled += opening + source.Expressions[index] + closing + target.Words[index + 1];
    return filled;
}

QString TranslatedScriptTexts(const QString& script, const TVariableTranslator& translate) {
    static const QRegularExpression assignment(R"(^\s*(TrsText_[^']*?)\s*:=[^']*'((?:[^']|'')*+)')",
                                               QRegularExpression::CaseInsensitiveOption);
    if (!script.contains("TrsText_"))
        return script;
    QStringList lines = script.split('\n');
    for (QString& line : lines | std::views::drop(1)) {
        const QRegularExpressionMatch match = assignment.match(line);
        if (!match.hasMatch())
            continue;
        const QString text = translate(match.captured(1), match.captured(2).replace("''", "'"));
        line.replace(match.capturedStart(2), match.capturedLength(2),
                     InlocuiesteCaractereControl(text, '_').replace("'", "''"));
    }
    return lines.join('\n');
}

void AddTranslations(TOVEngineBase& engine, const std::function<void()>& translate) {
    try {
        translate();
        if (engine.TrsEng().cdsAddTrs_Active() && engine.TrsEng().cdsAddTrs_ChangeCount() > 0)
            engine.TrsEng().SaveAddTrs();
    } catch (const Exception& error) {
        engine.AddToLog(error.Message());
    }
}

void TranslateTemplate(TOVEngineBase& engine, TReportTemplate& report, const QString& fileName) {
    TOVTrsEngineV2& translation = engine.TrsEng();
    const QString& language = translation.LangASCIIName();
    if (language.isEmpty() || language == "Romana" || fileName.isEmpty() ||
        !translation.cdsAddTrs_Active())
        return;

    const TTextOrigin origin{.Name = ExtrageNumeFisier(fileName), .FromReport = true};
    const auto translate = [&](const QString& text) {
        return translation.TranslateText(text, origin);
    };
    AddTranslations(engine, [&] {
        for (TTextView* view : report.All<TTextView>())
            view->Text =
                TranslatedAroundExpressions(view->Text, view->ExpressionDelimiters, translate);
        for (TDialogControl* control : report.All<TDialogControl>()) {
            if (HasTranslatedCaption(*control) && TextDeTradus(control->Caption))
                control->Caption = translate(control->Caption);
        }
        report.Script =
            TranslatedScriptTexts(report.Script, [&](const QString& name, const QString& text) {
                return translation.TranslateVarText(name, text, origin);
            });
    });
}
