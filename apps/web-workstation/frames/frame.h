#pragma once

#include "apps/web-workstation/session/main_module.h"
#include "platform/web/widgets/panel.h"

/// What a leaf of the layout shows of the element that was read.
class TFrame : public TWebPanel {
public:
    TFrame(TUniMainModule& module, const QString& caption, TWebLayout layout = TWebLayout::Border)
        : TWebPanel(layout), FModule(module) {
        SetCaption(caption);
        SetFramed(true);
        SetLeastHeight(150); // a title, a strip of buttons, and something between them
    }

    virtual void Afiseaza() = 0; ///< after a read
    virtual void Clear() = 0;    ///< when nothing is read
    virtual void DupaCod() {}    ///< after every code, whatever it was
    /// Then it is filled before the answer shows: later it would lose what is typed by then.
    virtual bool IsWrittenInto() const { return false; }

protected:
    TDataModuleTarkonClient& dmTarkonC() const { return FModule.dmTarkonC; }
    const TOVTrsStringsV2& TS() const { return FModule.TS(); }
    /// Into a strip along the lower edge.
    void AddButton(const QString& name, const QString& caption, std::function<void()> onClick);

    TUniMainModule& FModule;

private:
    TWebPanel* FButtons = nullptr;
};

/// Makes the frame of a kind of TTipCadran; null for what stays empty.
std::unique_ptr<TFrame> CreeazaCadru(int panelType, TUniMainModule& module);
