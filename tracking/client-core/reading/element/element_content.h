#pragma once

#include "foundation/records/border.h"
#include "tracking/client-core/configuration/workstation.h"
#include "tracking/client-core/reading/found/found_element.h"

/// What a workstation shows of the element that was read. Documents and pictures are asked for by
/// their place in the workstation's lists, from 0. All of it is empty while nothing was found.
class TElementContent {
public:
    /// All three must outlive it.
    TElementContent(TOVConnection& connection, TFoundElement& found, const TPost& post)
        : FConnection(connection), FFound(found), FPost(post) {}

    QByteArray Document(int index);            ///< a picture as it is stored; empty without one
    TOVBorder DocumentBorder(int index) const; ///< the margins that it is shown with
    /// A picture of the piece that was read, or the element's own behind the end of the list.
    QByteArray Image(int index);

    /// What is good to know about the element, in lines.
    QString Text();
    /// The message for the next workstations: the prefix alone while there is none.
    QString Text20(const QString& prefix);

    /// The report of the optimisation that cut the piece, or its second report: a PDF file.
    QByteArray OptimisationReport(bool second);

private:
    QStringList LocationsOfParts();

    TOVConnection& FConnection;
    TFoundElement& FFound;
    const TPost& FPost;
};
