#pragma once

#include "engine/model/panel.h"
#include "engine/records/order_data.h"
#include "foundation/data/zd_client_dataset.h"
#include "foundation/records/version.h"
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

/// What is selected in an order, as positions; −1 for nothing.
struct TOrderSelection {
    int PozFereastraUsaSel = -1;
    int PozPanouSel = -1;
    int PozObjSelUnic = -1; ///< the one thing: a window, a panel or a coupling profile
};

/// Whom a new order is for, and what its windows start with.
struct TNewOrder {
    QString IDUnicClient;
    int NrOferta = 0;
    QString Fisier;
    QString IDUnicOferta;
    QDateTime DataTabelOferta;
    QString SerieProfile;
    QString SubSerieProfile;
    TCuloareSimplu Culoare;
    QString TipMontaj;
    QString CodTipScurgere;
    QString TipScurgere;
    QString TipSGToc;
    QString TipSGCcv;
    QString GrupaFero;
    TTermopan Termopan;
    QString ValutaDeCalcul;
    TZDClientDataSet* cdsValute = nullptr; ///< the catalogue's currencies without it
};

/// An offer or order of windows and doors: what an order file holds. It is used by the thread of
/// its engine, which outlives it.
///
/// Windows and panels share the positions 1 to 999 without gaps. Window k of the panel at P stands
/// at P × 1000 + k, and its coupling profile with index i at P × 1000000 + i + 1.
class TComandaCFU {
public:
    TComandaCFU(TOVEngineBase& engine, const TNewOrder& order);
    explicit TComandaCFU(TOVEngineBase& engine); ///< empty, for readers
    ~TComandaCFU();
    TComandaCFU(const TComandaCFU&) = delete;
    TComandaCFU& operator=(const TComandaCFU&) = delete;

    static constexpr int PozitieAccesorii = 2147483647; ///< stands for its own accessories

    TOVEngineBase& FOVEng;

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

    // What is ordered. The lists are not in the order of the positions.
    std::vector<std::unique_ptr<TFereastraUsa>> FFerestreUsi;
    std::vector<std::unique_ptr<TPanou>> FPanouri;
    std::unique_ptr<TAccesorii> FAccesorii; ///< those of no window
    TOrderSelection FSelection;

    // Which order it is
    QString FFisierComanda;
    QString FFisierCompletFormaPredef; ///< of the predefined design that it was made from
    QString FIDUnicOferta;
    QString FIDUnicClient;
    int FCodUnic = -1; ///< in the design database
    QString FCodInternComanda;
    QString FCodIntern2Comanda;
    QString FCodIntern3Comanda;
    QDateTime FDataTabelOferta; ///< these two choose the year's table
    QDateTime FDataTabelComenziEx;
    QString FVanzator_Cod; ///< the seller
    QString FVanzator_Nume;
    QString FVanzator_Tel;
    QString FVanzator_email;
    QString FVanzator_Functie;
    QString FIntroducere; ///< the offer's opening and closing words, as RTF
    QString FIncheiere;

    // What new windows get
    QString FSerieProfile;
    QString FSubSerieProfile;
    TCuloareSimplu FCuloare;
    QString FCuloarePlc;
    QString FCuloarePlcObs;
    TTermopan FTermopanImplicit;
    QString FTipSGTocImplicita;
    QString FTipSGCcvImplicita;
    QString FGrupaFeronerieImplicita;
    QString FCuloareFeronerieImplicita;
    QString FCodTipScurgere;
    QString FTipScurgere;
    QString FTipMontaj;
    int FTipImbColt = 0;
    TStringList FOptiuniSel;
    mutable double FUnghiMaxCuplareBoltaCuLaterale = 0; ///< read it through its function
    bool FFormePredefCaMacheta = false;                 ///< predefined designs serve as a pattern,
    bool FFormePredefTermopanComanda = false;           ///< take the order's glass,
    bool FFormePredefCuloareComanda = false;            ///< and its colour

    // The strength check
    TInaltimeMontaj FInaltimeMontaj = inm0_8m;
    int FClasaVant = 1;
    bool FswVerificareRezistenta = false;
    bool FswSuntMesajeVerificareRezistenta = false;

    // Prices
    double FDiscount = 0; ///< in per cent
    double FDiscount2 = 0;
    double FAdausSuplimentar = 0;
    bool FAdausSuplimentarSiLaAcc = false;
    QString FDenSetAdausuri;
    QString FAdausuri;
    QString FAdausuriMontaj;
    std::vector<TVariabila> FVariabileAdausuri;
    QString FValutaBaza;
    double FValoareTotala = 0;
    QString FValoareTotalaValuta;

    // Its tables
    TZDClientDataSet FTabelValute;
    TZDClientDataSet FValoriGlobale;
    TZDClientDataSet FcdsSetariSeriiLoc;
    TZDClientDataSet FcdsDiverse;
    TZDClientDataSet FNecesarProfile;
    TZDClientDataSet FDetaliiBlocatori;
    TZDClientDataSet FcdsAccCompPanlux;
    TZDClientDataSet FImgTermopan;     ///< pictures of glass
    TZDClientDataSet FDbImage;         ///< and of textures
    std::vector<QByteArray> FGeamOpti; ///< plans of the glass optimiser

    // Its state
    bool FswModificat = false; ///< the order itself, not its items
    bool FEsteNouaSiNesalvata = false;
    bool FConsumulAFostModificat = false; ///< by hand
    bool FswOptiAModificatPierdereaInConsum = false;
    int FCodUnicElementLiber = 0;
    TZDVersion FVer_OrvantaLaUltimaSalvare;
    QString FElementeLaSalvare;
    QString FExCFU;

    // Where it comes from, and what of it counts
    void SetTipListaLaDeschidere(TTipListaComanda list); ///< tlComenziEx makes it read-only
    bool EsteOferta() const;
    bool DeschisDinListaDeComenzi() const;
    bool DeschisDinListaDeComenziEx() const;
    bool EsteComandaSauComandaEx() const;

    bool EsteInclusDoarOGrupaDeAcc() const;
    bool SuntExcluseToateAccesoriile() const;
    /// Only accessories are shown. Once it is seen to follow from the fields above, it stays.
    bool AscundeFerUsi() const;

    // Its items
    TPointers<TFereastraUsa> FerestreUsi() const { return FFerestreUsi; } ///< outside panels
    TPointers<TPanou> Panouri() const { return FPanouri; }
    std::vector<TObjComanda*> Obiecte() const;           ///< both, by position
    std::vector<TObjComanda*> ObiecteInListe() const;    ///< the windows, then the panels
    std::vector<TFereastraUsa*> ToateFerestrele() const; ///< those alone, then those of each panel
    std::vector<TObjComanda*> ToateFerestreleSiPanourile() const; ///< those, then the panels
    int UltimaPozitie() const { return int(FFerestreUsi.size() + FPanouri.size()); }

    // By position; none or −1 when there is no such thing
    TFereastraUsa* FereastraUsaDupaPozitie(int pozitie) const; ///< also in a panel
    TPanou* PanouDupaPozitie(int pozitie) const;
    TObjComanda* ObiectDupaPozitie(int pozitie) const;
    TObjComanda* ObjComandaDupaOricePozitie(int pozitie) const; ///< also in a panel
    TObjComanda* ObjUltimaPozitie() const { return ObiectDupaPozitie(UltimaPozitie()); }
    TObjComanda* ObiectDupaCodificare(const QString& codObj) const;
    int CodObjEsteUnic(const QString& codObj) const; ///< how many items have that code
    int IndexFereastraDupaPozitie(int pozitie) const;
    int IndexPanouDupaPozitie(int pozitie) const;

    // Selection
    void SetPozFereastraUsaSel(int pozitie);
    void SetPozPanouSel(int pozitie);
    void SetPozObjSelUnic(int pozitie);
    TFereastraUsa* FereastraUsaSelectata() const;
    TPanou* PanouSelectat() const;
    TProfilLegatura* ProfilLegaturaSelectat() const;
    int PozitieProfilLegaturaSelectat() const;
    TObjComanda* ObiectSelectatUnic() const;             ///< none when that is a coupling profile
    TFereastraUsa* FereastraUsaSelectataOricare() const; ///< when that is a window
    TOchi* OchiSelectatUnic() const;

    // Flags, of the order and all its items
    bool swModificat() const;
    bool swReConsum() const;
    bool swVerificatIy() const;
    void SetswModificat(bool value);
    void SetswReConsum(bool value);
    void SeteazaSwReconsumLaToateElementele();
    void SeteazaSwReconsumLaToateElementeleSiStergeConsum();
    void SeteazaSwVerificaIyLaToateElementele();

    /// How far from straight a corner may be for an arch to be bent with its neighbour.
    double UnghiMaxCuplareBoltaCuLaterale() const;

    // Setters that mark it
    void SetFisierComanda(const QString& value);
    void ScrieIDUnicClient(const QString& value);
    void SetDateClient(TDateClient value);
    void SetDateOferta(TDateOferta value);
    void SetCuloarePlc(const QString& value);
    void SetCuloarePlcObs(const QString& value);
    void SetGrupaFeronerieImplicita(const QString& value);
    void SetCuloareFeronerieImplicita(const QString& value);
    void SetFormePredefCaMacheta(bool value);
    void SetFormePredefTermopanComanda(bool value);
    void SetFormePredefCuloareComanda(bool value);
    void SetAdausSuplimentarSiLaAcc(bool value);
    void SetValoareTotala(double value);
    void SetValoareTotalaValuta(const QString& value);
    void SetConsumulAFostModificat(bool value);

    // Those that mark its items as modified too
    void SetCuloare(TCuloareSimplu value);
    void SetCuloareBaza(const QString& value);
    void SetIntroducere(const QString& value);
    void SetIncheiere(const QString& value);
    void SetCodInternComanda(const QString& value);
    void SetCodIntern2Comanda(const QString& value);
    void SetCodIntern3Comanda(const QString& value);

    // Those that make its consumption due
    void SetDiscount(double value);
    void SetDiscount2(double value);
    void SetAdausSuplimentar(double value);
    void SetAdausuri(const QString& value);
    void SetValutaBaza(const QString& value);
    void SetInaltimeMontaj(TInaltimeMontaj value);
    void SetClasaVant(int value);
    void SetswSeFolosesteCodifElemente(bool value);
    void SetAdausuriMontaj(QString value); ///< these two also of its items
    void SetTipMontaj(QString value);
};
