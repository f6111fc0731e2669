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
    for (int i = 0; i < int(FButtons.size()); i++)
        FButtons[size_t(i)]->SetDown(FFirst + i == number);
}

void TChoiceStrip::ShowUpTo(int last) {
    SetVisible(last > FFirst);
    for (int i = 0; i < int(FButtons.size()); i++)
        FButtons[size_t(i)]->SetVisible(FFirst + i <= last);
}

// Documents

TFrameDocument::TFrameDocument(TUniMainModule& module) : TFrame(module) {
    FScrollBox.SetScrollable(true);
    FImage.SetEmptyText(TS().rsDocument);
    FStrip.OnSelect = [this](int number) { SetIndexDocCurent(number - 1); };
    const TPost& post = dmTarkonC().Post();
    FStrip.ShowUpTo(
        int(std::max({post.NrDocFer.size(), post.NrDocAcc.size(), post.NrDocTerm.size()})));
}

void TFrameDocument::SetIndexDocCurent(int index) {
    FIndexDocCurent = index;
    FStrip.Select(index + 1);
    FScrollBox.ScrollTo(0);
    FImage.ShowPicture(dmTarkonC().CreateBlobStreamDocument(index),
                       dmTarkonC().GetDocBorder(index));
}

void TFrameDocument::DoPgUP() {
    FScrollBox.ScrollTo(
        std::max(FScrollBox.ScrollPosition() - FScrollBox.ShownHeight() + PageOverlap, 0));
}

void TFrameDocument::DoPgDOWN() {
    FScrollBox.ScrollTo(FScrollBox.ScrollPosition() + FScrollBox.ShownHeight() - PageOverlap);
}

// Images

TFrameImg1::TFrameImg1(TUniMainModule& module) : TFrame(module) {
    FImage.SetEmptyText(TS().rsImagine1);
}

void TFrameImg1::Afiseaza() {
    FImage.ShowPicture(dmTarkonC().CreateBlobStreamImagine(0));
}

TFrameImg2::TFrameImg2(TUniMainModule& module) : TFrame(module) {
    FImage.SetEmptyText(TS().rsImagine2);
    FStrip.OnSelect = [this](int number) { SetNrImgCurenta(number - 1); };
    FStrip.ShowUpTo(int(dmTarkonC().Post().NrImg.size()));
}

void TFrameImg2::SetNrImgCurenta(int number) {
    FNrImgCurenta = number;
    FStrip.Select(number + 1);
    FImage.ShowPicture(number > 0 ? dmTarkonC().CreateBlobStreamImagine(number) : QByteArray());
}
