#pragma once

#include "apps/web-workstation/frames/frame.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/inputs.h"
#include "platform/web/widgets/views.h"

/// What is good to know about the element.
class TFrameText : public TFrame {
public:
    explicit TFrameText(TUniMainModule& module);

    void Afiseaza() override;
    void Clear() override { FMemo.SetValue({}); }

private:
    TWebMemo& FMemo = Add<TWebMemo>("UniMemo1");
};

/// A code that is tied to the window, such as that of an NFC tag. Its colour tells how far that is.
class TFrameWndCode : public TFrame {
public:
    explicit TFrameWndCode(TUniMainModule& module);

    void AfiseazaCodTemp();

    void Afiseaza() override { AfiseazaCodTemp(); }
    void Clear() override { FCode.SetValue({}); }
    void DupaCod() override { AfiseazaCodTemp(); }
    bool IsWrittenInto() const override { return true; }

private:
    TWebEdit& FCode = Add<TWebEdit>("edtWndCode", "Cod fereastră");
};

/// A title, a text to edit, and buttons that say what to do with it.
class TFrameTextDeScris : public TFrame {
public:
    TFrameTextDeScris(TUniMainModule& module, const QString& title);

    void Clear() override { FMemo.SetValue({}); }
    bool IsWrittenInto() const override { return true; }

protected:
    void AddSaveButton(const QString& name, const QString& caption,
                       std::function<void(const QString& text)> save);

    TWebMemo& FMemo = Add<TWebMemo>("Memo1");
};

/// A message for the next workstations.
class TFrameModifText20 : public TFrameTextDeScris {
public:
    explicit TFrameModifText20(TUniMainModule& module);
    void Afiseaza() override;
};

/// Where the element lies.
class TFrameModifLocatie : public TFrameTextDeScris {
public:
    explicit TFrameModifLocatie(TUniMainModule& module);
    void Afiseaza() override;
};

/// The report of the optimisation that cut the piece: a PDF document.
class TFrameRaportOpti : public TFrame {
public:
    explicit TFrameRaportOpti(TUniMainModule& module);

    void Afiseaza() override;
    void Clear() override { Show({}); }

private:
    void Show(const QByteArray& report);

    QByteArray FShown;
    TWebDocument& FReport = Add<TWebDocument>("uURLfOptiPDF");
};
