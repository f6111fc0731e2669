#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"
#include "engine/records/order_data.h"
#include "foundation/data/zd_client_dataset.h"
#include "foundation/text/string_list.h"

#include <QHash>
#include <QVariantMap>

/// How an order's row in the design database stood when the order was last read or saved.
struct TKnownRow {
    QVariantMap Values;     ///< by column
    QHash<int, int> Pieces; ///< of its elements, by their codes
    qint64 LungimeSalvari = 0;
    QString SalvareNesigura; ///< the save that may or may not have succeeded
};

/// An offer or order, as scripts and reports see it.
class TOVOrder {
public:
    TOVOrder() = default;
    virtual ~TOVOrder();
    TOVOrder(const TOVOrder&) = delete;
    TOVOrder& operator=(const TOVOrder&) = delete;

    // Whom it is for
    TDateClient FDateClient;
    TDateOferta FDateOferta;
    TDateCreare FDateCreare;
    bool FActualizeazaAdresaLivrareDupaEditareClient = true;
    int FCodCicluProd = -1; ///< the production cycle
    int FOrdineVizualizareCom = 0;

    // How it was opened
    TTipListaComanda FTipListaLaDeschidere = tlNu;
    TTipListaComanda FTipListaLaDeschidereLaSalvare = tlNu;
    TTipDeschidereCFU FTipDeschidereCFU = tdcfuComplet;
    bool FIsReadOnly = false;
    bool FBlocareCalculareConsum = false;
    bool FEsteInSalvare = false;
    TKnownRow FKnownRow;
    bool FswSeFolosesteCodifElemente = false; ///< the items' codes take part in the consumption

    // What of it counts
    mutable bool FAscundeFerUsi = false; ///< read it through its function
    QString FGrupaAccInclusa; ///< the one group of accessories; "---" for none, empty for all
    bool FSeGenereazaDocumenteAccesoriu = false;

    // What the calculation left
    TZDClientDataSet FConsum;
    TZDClientDataSet FConsumElement;
    TZDClientDataSet FcdsDimDebGen; ///< the cut list

    void SetTipListaLaDeschidere(TTipListaComanda list); ///< tlComenziEx makes it read-only
    bool EsteOferta() const;
    bool DeschisDinListaDeComenzi() const;
    bool DeschisDinListaDeComenziEx() const;
    bool EsteComandaSauComandaEx() const;

    bool EsteInclusDoarOGrupaDeAcc() const;
    bool SuntExcluseToateAccesoriile() const;
    /// Only accessories are shown. Once it is seen to follow from the fields above, it stays.
    bool AscundeFerUsi() const;

    virtual void SetswSeFolosesteCodifElemente(bool value) { FswSeFolosesteCodifElemente = value; }
    virtual void SetDateClient(TDateClient value) { FDateClient = std::move(value); }
    virtual void SetDateOferta(TDateOferta value) { FDateOferta = std::move(value); }

    virtual QString InternalCode() const = 0;
    virtual QString InternalCode2() const = 0;
    virtual int WindowsDoorsTotalQty() const = 0;
    virtual int NumarProfileCuBolta() const = 0;
    virtual double GlobalValuesValue(const QString& code) = 0;

    virtual bool AddAccessory(const QString& code, double quantity, double price) = 0;
    virtual bool AddOrModifyAccessory(const QString& code, double quantity, double price,
                                      const QString& obj) = 0;
    virtual bool DeleteAccessory(const QString& code) = 0;

    virtual bool AreMsgErr() const = 0;
    virtual QString MsgErrText() const = 0;
    virtual TStringList MsgErrStrings() const = 0;
    virtual bool AreMsgBlockSave() const = 0;
    virtual QString MsgBlockSaveText() const = 0;
    virtual bool AreMsgBlockReports() const = 0;
    virtual QString MsgBlockReportsText() const = 0;
};
