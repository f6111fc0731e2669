/*
 * Copies the server's shared settings from the data module into the fields and back. Open fills
 * every field; Save changes the module's values first and then has the module store them in one
 * call. A factor that can't be read doesn't hold up the rest: it keeps its old value and is
 * reported at the end.
 */
#include "apps/web-workstation/pages/settings/server_tab.h"

#include "foundation/text/conversions.h"
#include "foundation/translation/languages.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"

TServerTab::TServerTab(TUniMainModule& module)
    : TSettingsTab(module, "Setări pe server", TWebLayout::Column, "tabSetariGeneraleSrv") {
    FFactor.SetKind(TWebEdit::TKind::Number);
}

void TServerTab::Open() {
    FLanguage.SetItems(FdmTarkonC.LimbiUnicodeV2().Lines());
    FLanguage.SetValue(NumeLimbaNativ(FdmTarkonC.DefaultClientLang));
    FTheme.SetItems(TWebSession::Themes());
    FTheme.SetValue(FdmTarkonC.DefaultClientTheme);
    QStringList posts;
    for (const int number : FdmTarkonC.ListaPosturiAuto)
        posts += QString::number(number);
    FPosts.SetValue(posts.join(','));
    FSecondUser.SetChecked(FdmTarkonC.VerificaSiPostSecundarLaContorCitiri);
    FByStation.SetChecked(FdmTarkonC.VerificaPerStatieLaContorCitiri);
    FFactor.SetValue(RealInTextCuSeparator(FdmTarkonC.CoefMulAfisCitiri, '.'));
    FTotal.SetItemIndex(int(FdmTarkonC.VerificaContorCitiri_TipTotal));
}

void TServerTab::Save() {
    FdmTarkonC.DefaultClientLang = NumeLimbaASCII(FLanguage.Value());
    FdmTarkonC.DefaultClientTheme = FTheme.Value();
    FdmTarkonC.ListaPosturiAuto.clear();
    // Items that are no whole number are dropped: "3, x,5" gives 3 and 5, and an empty field
    // empties the list. Order and duplicates stay as typed.
    for (const QString& item : FPosts.Value().split(',')) {
        bool isNumber = false;
        const int number = item.trimmed().toInt(&isNumber);
        if (isNumber)
            FdmTarkonC.ListaPosturiAuto.append(number);
    }
    FdmTarkonC.VerificaSiPostSecundarLaContorCitiri = FSecondUser.Checked();
    FdmTarkonC.VerificaPerStatieLaContorCitiri = FByStation.Checked();
    // Both "1,5" and "1.5" are accepted; NaN marks a text that can't be read.
    const double factor = TextCuPunctInRealDef(FFactor.Value().replace(',', '.'), qQNaN());
    if (!qIsNaN(factor))
        FdmTarkonC.CoefMulAfisCitiri = factor;
    // A negative index, as when nothing is chosen, would be no valid kind, so it becomes 0.
    FdmTarkonC.VerificaContorCitiri_TipTotal = TTipTotalCitiri(std::max(FTotal.ItemIndex(), 0));
    FdmTarkonC.SaveSettingsSetariOVTarkon();
    // Thrown only after saving, so that a mistyped factor doesn't cost the other changes.
    if (qIsNaN(factor))
        throw EDoNotSendException(FFactor.Label() + ' ' + FModule.TS().rsNuEsteUnNumar + " (" +
                                  FFactor.Value() + ')');
}
