#pragma once

#include "apps/workstation/windows/base/work_window.h"

class TFormPreviewImg;
class TNumberButtons;

/// The documents that the workstation shows of an element, one at a time.
class TFormDocument : public TWorkWindow {
    Q_OBJECT
public:
    TFormDocument(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Refresh() override; ///< shows the first document
    void Clear() override;

    void ShowDocument(int number); ///< from 1; nothing for a number without a button
    void PgUp();
    void PgDown();

private:
    TFormPreviewImg* FPreview;
    TNumberButtons* FButtons;
};
