/*
 * Builds small dialogs around one input and hands what was entered to a callback. AskForText and
 * AskForLines each make the page and its input; Ask then adds the buttons, shows the page and
 * calls back only on OK.
 */
#include "apps/mobile-server/delivery-pages/value_dialogs.h"

#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/inputs.h"

namespace {

/// Adds the buttons below the value, and shows the dialog.
void Ask(TUniMainModule& module, std::unique_ptr<TWebPage> dialog, const QString& caption,
         const TWebEdit& value, std::function<void(const QString&)> entered) {
    dialog->SetDialog("560");
    dialog->SetCompact(true);
    dialog->SetCaption(caption);
    auto& buttons = dialog->Add<TWebPanel>(TWebLayout::Row);
    // The empty label takes the spare width and so pushes both buttons to the end of the row.
    buttons.Add<TWebLabel>().SetGrow(true);
    auto& cancel = buttons.Add<TWebButton>("btnCancel", module.Translate("Anulează"));
    cancel.OnClick = [&page = *dialog] { page.Close(); };
    auto& ok = buttons.Add<TWebButton>("btnOK", "OK");
    ok.SetPrimary(true);
    ok.OnClick = [&page = *dialog] { page.Close(TWebResult::OK); };
    // Moving the pointer leaves the page where it is, so the references to it and to its input
    // still hold.
    module.Session.ShowPage(std::move(dialog),
                            [&value, entered = std::move(entered)](TWebResult result) {
                                if (result == TWebResult::OK)
                                    entered(value.Value());
                            });
}

} // namespace

void AskForText(TUniMainModule& module, const QString& caption, const QString& label,
                std::function<void(const QString&)> entered) {
    auto dialog =
        std::make_unique<TWebPage>(module.Session, "frmDialogValoareText", TWebLayout::Column);
    auto& value = dialog->Add<TWebEdit>("edtValoare", label);
    // Enter closes the page with the same result as the OK button.
    value.OnEnter = [&page = *dialog] { page.Close(TWebResult::OK); };
    Ask(module, std::move(dialog), caption, value, std::move(entered));
}

void AskForLines(TUniMainModule& module, const QString& caption, const QString& label,
                 std::function<void(const QStringList&)> entered) {
    auto dialog =
        std::make_unique<TWebPage>(module.Session, "frmDialogValoareMemo", TWebLayout::Column);
    auto& value = dialog->Add<TWebMemo>("memoValoare", label);
    value.SetRows(8);
    // Text "a\nb" arrives as two lines. An empty memo arrives as one empty line, not as an empty
    // list.
    Ask(module, std::move(dialog), caption, value,
        [entered = std::move(entered)](const QString& text) { entered(text.split('\n')); });
}
