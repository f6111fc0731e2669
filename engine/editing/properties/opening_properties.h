#pragma once

#include "engine/editing/properties/facade.h"
#include "engine/model/opening.h"
#include "platform/data/client_dataset.h"

/// The properties of an opening: its glass, and the drip profile and handle of the sash around it.
class TProprietatiOchi : public TFacade {
public:
    explicit TProprietatiOchi(TOVEngineBase& engine);

    void SetOchi(TOchi* opening);
    TOchi& Ochi() const { return Bound(FOchi); }
    /// The one that has the hardware set of that sash, or else this one; none while none is bound.
    TOchi* OchiFERO() const;

    QString DenTermopan() const { return Ochi().DenTermopan(); }
    /// Of all that is in it; asks when that is of several kinds. An unknown name only takes its own
    /// glass away.
    void SetDenTermopan(const QString& value);

    /// Cod, Denumire and Varianta of the drip profiles that fit, after an empty row for none.
    TDataSet& cdsLacrimare() { return FcdsLacrimare; }
    void SetLacrimar(); ///< the current one of those

    int HManerCcvInCareEste() const; ///< from below; 0 outside a sash
    void SetHManerCcvInCareEste(int value);

private:
    void RefaceListaLacrimare();
    void AddDripRow(const QString& code, const QString& variant, const QString& name);

    TOchi* FOchi = nullptr;
    TClientDataSet FcdsLacrimare;
};
