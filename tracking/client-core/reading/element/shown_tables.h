#pragma once

#include "platform/data/client_dataset.h"
#include "tracking/client-core/configuration/workstation.h"
#include "tracking/client-core/reading/found/found_element.h"

/// The tables that a workstation shows of the piece that was read. A table that there isn't, or
/// that is damaged, is closed.
class TTabeleAfisate {
public:
    /// All three must outlive it.
    TTabeleAfisate(TOVConnection& connection, TFoundElement& found, const TPost& post)
        : FConnection(connection), FFound(found), FPost(post) {}

    /// Loads a table into dsTabel, by its place in the workstation's list, from 0.
    void SetIndexTabel(int index);
    int IndexTabel() const { return FIndexTabel; }
    /// The number of that table, "2" for column Tab2; empty behind the end of the list.
    QString NrTabel() const;
    TClientDataSet& dsTabel() { return FTabel; }

    /// The window's accessories: table 3, where the workstation has it. Each call loads it.
    TClientDataSet& dsTabel3Acc();
    /// The window's glass units.
    TQuery& dsTabelTermFer() { return FFound.uqTermFer(); }

    void SetCampSortareTabel(const QString& field);
    void SetCampSortareTabelTermFer(const QString& field);

private:
    void Load(TClientDataSet& table, int number);

    TOVConnection& FConnection;
    TFoundElement& FFound;
    const TPost& FPost;
    int FIndexTabel = -1;
    TClientDataSet FTabel;
    TClientDataSet FTabel3Acc;
};
