#pragma once

#include "apps/web-workstation/frames/frame.h"
#include "apps/web-workstation/frames/prepared_image.h"
#include "platform/web/widgets/controls.h"

/// Buttons of which one is down, for what there is several of.
class TChoiceStrip : public TWebPanel {
public:
    /// The buttons' numbers, from the first one on.
    TChoiceStrip(int first, int last);

    void Select(int number); ///< none when there is no such button
    /// Those behind it show only while they are selected; one alone needn't be chosen from.
    void ShowUpTo(int last);
    std::function<void(int number)> OnSelect;

private:
    int FFirst;
    int FLastInUse = 0;
    std::vector<TWebButton*> FButtons;
};

/// One of the element's documents, as wide as the frame.
class TFrameDocument : public TFrame {
public:
    explicit TFrameDocument(TUniMainModule& module);

    int IndexDocCurent() const { return FIndexDocCurent; }
    void SetIndexDocCurent(int index); ///< from 0
    void DoPgUP();
    void DoPgDOWN();

    void Afiseaza() override { SetIndexDocCurent(0); }
    void Clear() override { FImage.ShowPicture({}); }

private:
    int FIndexDocCurent = 0;
    TChoiceStrip& FStrip = Add<TChoiceStrip>(1, 9);
    TWebPanel& FScrollBox = Add<TWebPanel>(TWebLayout::Column, "UniScrollBox1");
    TPreparedImage& FImage =
        FScrollBox.Add<TPreparedImage>(FModule.Pictures, "UniImage1", TWebImage::TFit::Width);
};

/// The element's first image.
class TFrameImg1 : public TFrame {
public:
    explicit TFrameImg1(TUniMainModule& module);

    void Afiseaza() override;
    void Clear() override { FImage.ShowPicture({}); }

private:
    TPreparedImage& FImage = Add<TPreparedImage>(FModule.Pictures, "UniImage1");
};

/// One of its further images, "2" to "5".
class TFrameImg2 : public TFrame {
public:
    explicit TFrameImg2(TUniMainModule& module);

    int NrImgCurenta() const { return FNrImgCurenta; }
    void SetNrImgCurenta(int number); ///< from 1; −1 for none

    void Afiseaza() override { SetNrImgCurenta(1); }
    void Clear() override { SetNrImgCurenta(-1); }

private:
    int FNrImgCurenta = -1;
    TChoiceStrip& FStrip = Add<TChoiceStrip>(2, 5);
    TPreparedImage& FImage = Add<TPreparedImage>(FModule.Pictures, "UniImage2");
};
