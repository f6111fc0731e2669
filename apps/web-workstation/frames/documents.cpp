#include "apps/web-workstation/frames/documents.h"

#include "foundation/translation/messages.h"
#include "platform/web/web_session.h"

namespace {

constexpr int ButtonFontSize = 18;
constexpr int PageOverlap = 30; ///< pixels that stay in view

} // namespace

// The strip of buttons

TChoiceStrip::TChoiceStrip(int first, int last) : FFirst(first) {
    SetRegion(TWebRegion::West);
    SetPadded(true);
    SetScrollable(true);
    for (int number = first; number <= last; number++) {
        auto& button = Add<TWebButton>("", QString::number(number));
        button.SetFontSize(ButtonFontSize);
        button.SetGroup("choice");
        button.OnClick = [this, number] { OnSelect(number); };
        FButtons.push_back(&button);
    }
}

void TChoiceStrip::Select(int number) {
    const int count = int(FButtons.size());
    const bool isButton = number >= FFirst && number < FFirst + count;
    for (int i = 0; i < count; i++) {
        const bool isSelected = FFirst + i == number;
        FButtons[size_t(i)]->SetDown(isSelected);
        FButtons[size_t(i)]->SetVisible(FFirst + i <= FLastInUse || isSelected);
    }
    SetVisible(FLastInUse > FFirst || (isButton && number > FFirst));
}

void TChoiceStrip::ShowUpTo(int last) {
    FLastInUse = std::max(last, FFirst);
    Select(-1);
}

// Documents

TFrameDocument::TFrameDocument(TUniMainModule& module) : TFrame(module, module.TS().rsDocument) {
    FScrollBox.SetScrollable(true);
    FImage.SetIcon("document");
    FStrip.OnSelect = [this](int number) { SetIndexDocCurent(number - 1); };
    const TPost& post = dmTarkonC().Post();
    FStrip.ShowUpTo(
        int(std::max({post.NrDocFer.size(), post.NrDocAcc.size(), post.NrDocTerm.size()})));
}

void TFrameDocument::SetIndexDocCurent(int index) {
    FIndexDocCurent = index;
    FStrip.Select(index + 1);
    FScrollBox.ScrollTo(0);
    try {
        FImage.ShowPicture(dmTarkonC().CreateBlobStreamDocument(index),
                           dmTarkonC().GetDocBorder(index));
    } catch (const Exception&) {
        FImage.ShowPicture({}); // not the one before under this number
        throw;
    }
}

void TFrameDocument::DoPgUP() {
    FScrollBox.ScrollTo(
        std::max(FScrollBox.ScrollPosition() - FScrollBox.ShownHeight() + PageOverlap, 0));
}

void TFrameDocument::DoPgDOWN() {
    FScrollBox.ScrollTo(FScrollBox.ScrollPosition() + FScrollBox.ShownHeight() - PageOverlap);
}

// Images

TFrameImg1::TFrameImg1(TUniMainModule& module) : TFrame(module, module.TS().rsImagine1) {
    FImage.SetIcon("picture");
}

void TFrameImg1::Afiseaza() {
    FImage.ShowPicture(dmTarkonC().CreateBlobStreamImagine(0));
}

TFrameImg2::TFrameImg2(TUniMainModule& module) : TFrame(module, module.TS().rsImagine2) {
    FImage.SetIcon("picture");
    FStrip.OnSelect = [this](int number) { SetNrImgCurenta(number - 1); };
    FStrip.ShowUpTo(int(dmTarkonC().Post().NrImg.size()));
}

void TFrameImg2::SetNrImgCurenta(int number) {
    FNrImgCurenta = number;
    FStrip.Select(number + 1);
    try {
        FImage.ShowPicture(number > 0 ? dmTarkonC().CreateBlobStreamImagine(number) : QByteArray());
    } catch (const Exception&) {
        FImage.ShowPicture({}); // not the one before under this number
        throw;
    }
}
