#pragma once

#include "tracking/client-core/configuration/workstation.h"
#include "tracking/client-core/reading/found/found_element.h"
#include "tracking/client-core/reading/registration/answer.h"

#include <functional>
#include <optional>

class TOVTrsStringsV2;
class TRowUpdate;

/// What has a defect: the element, or the one frame or profile that the barcode stands on.
enum class TTipDefect { FerAccTerm, Rama, Profil };

/// What a user says of a defect. Without a kind it is the element that has it.
struct TDefectInfo {
    std::optional<TTipDefect> Kind;
    QString Text;
};

/// What a workstation does with the element that was found. Each change is one transaction, logged,
/// and answers what the worker is told; it raises Exception when nothing was changed.
///
/// A read marks the element, and also the frame and the single profile that the barcode stands on.
/// The workstation's kind of reads tells which of them it counts and puts to a place. A window that
/// it counts has passed the workstations before with all its parts.
class TRegistration {
public:
    /// All four must outlive it.
    TRegistration(TOVConnection& connection, const TOVTrsStringsV2& texts, TFoundElement& found,
                  const TPost& post)
        : FConnection(connection), FTexts(texts), FFound(found), FPost(post) {}

    int NrPost = 0;
    QString Statie;
    QString Locatie;        ///< where an element lies that was read here; empty: where it lay
    bool HasPlace = false;  ///< it was put to one since its code was scanned, and stays there
    QList<int> PosturiAuto; ///< in the order of work: a read at one has passed those before it
    /// A read that was done here then is about to be replaced or taken back.
    std::function<void(const QDateTime& time)> OnReadGone;

    /// The element passes this workstation. The answers are those to its questions.
    TpnlMesajMare Citeste(const QStringList& answers = {});
    /// Takes the read back, and what had passed with it.
    TpnlMesajMare Anuleaza();

    TpnlMesajMare MarcheazaDefect(const TDefectInfo& defect);
    // Without a kind, or where that one has no defect, of all that belongs to the barcode.
    TpnlMesajMare StergeDefect(std::optional<TTipDefect> kind); ///< there was none
    TpnlMesajMare CorecteazaDefect(std::optional<TTipDefect> kind);

    /// The element, or what is counted here.
    bool EsteDefect();

    TpnlMesajMare MutaLa(const QString& location);
    QString LocatieCurenta();

    /// Where this is, for the operation log.
    QString TextStatie() const;

private:
    using TChange = std::function<void(const QDateTime& time, const TDataSet& row)>;
    /// `change` gets these columns of the row, which is the element's or belongs to it.
    void Change(const QString& action, TpnlMesajMare& answer, const TRowKey& row,
                const QString& columns, const TChange& change);

    QList<TRowKey> FoundRows() const;
    TRowKey CountedRow();
    QString DefectColumns(const TRowKey& counted) const;
    bool IsDefective(const TDataSet& counted) const;
    TRowKey RowOf(TTipDefect kind) const;
    QString Denumire() const;

    QStringList PostsBefore() const;
    QString CheckEarlierRead(const TDataSet& row, const QDateTime& time) const;
    QList<TRowKey> PartsPassing(const TRowKey& counted) const;
    QVariant ReadAt(const TDataSet& row) const;
    void MarkBefore(TRowUpdate& update, const QDateTime& time, const QString& replaced) const;
    void ClearBefore(TRowUpdate& update, const QString& readAt) const;
    void MarkRead(TRowUpdate& update, const QDateTime& time) const;
    void ClearAnswers(TRowUpdate& update) const;
    void ClearRead(const TRowKey& key) const;
    void EndDefects(std::optional<TTipDefect> kind,
                    const std::function<void(TRowUpdate& update)>& setDetails);

    TOVConnection& FConnection;
    const TOVTrsStringsV2& FTexts;
    TFoundElement& FFound;
    const TPost& FPost;
};
