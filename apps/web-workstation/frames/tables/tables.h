#pragma once

#include "apps/web-workstation/frames/frame.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/grid.h"

/// A list of the data module's. The browser remembers which columns the worker wants to see.
class TFrameTabel : public TFrame {
public:
    TFrameTabel(TUniMainModule& module, const QString& gridName, const QString& caption);

    void AfiseazaTabelul();
    void InchideTabel();

    void Afiseaza() override { AfiseazaTabelul(); }
    void Clear() override { InchideTabel(); }
    void Leave() override { InchideTabel(); }

protected:
    virtual TDataSet& Tabel() = 0;
    virtual QString CookieName() { return FGrid.Name(); }
    virtual bool CanSort() const { return true; }
    /// The columns that show until the worker chooses others; none for all.
    virtual QStringList FirstColumns() const { return {}; }

    TWebGrid& FGrid;
};

/// The first table of the workstation's list: those are stored with the piece that was read.
class TFrameTab : public TFrameTabel {
public:
    explicit TFrameTab(TUniMainModule& module);

protected:
    TDataSet& Tabel() override;
    QString CookieName() override;
};

/// The window's accessories.
class TFrameTab3Acc : public TFrameTabel {
public:
    explicit TFrameTab3Acc(TUniMainModule& module);

protected:
    TDataSet& Tabel() override;
    bool CanSort() const override { return false; }
};

/// The window's glass units.
class TFrameTabTermFer : public TFrameTabel {
public:
    explicit TFrameTabTermFer(TUniMainModule& module);

protected:
    TDataSet& Tabel() override;
    QStringList FirstColumns() const override;
};

/// Windows that an earlier workstation has read and this one hasn't.
class TFrameTabBuffer : public TFrameTabel {
public:
    explicit TFrameTabBuffer(TUniMainModule& module);

protected:
    TDataSet& Tabel() override;
    QStringList FirstColumns() const override;
};

/// Windows of the order that this workstation hasn't read yet.
class TFrameTabFerRamase : public TFrameTabel {
public:
    explicit TFrameTabFerRamase(TUniMainModule& module);

protected:
    TDataSet& Tabel() override;
    QStringList FirstColumns() const override;
};

/// What was read at each workstation today and this month.
class TFrameTabContorCitiri : public TFrameTabel {
public:
    explicit TFrameTabContorCitiri(TUniMainModule& module);

    void Afiseaza() override {}
    void DupaCod() override { AfiseazaTabelul(); }

protected:
    TDataSet& Tabel() override;
};
