/*
 * Holds the column lists that go into SELECT statements as plain text. The functions in
 * list_queries.cpp choose one, may add computed columns or the plant's own, and hand the result to
 * PointQuery. Names are parted by a comma and a space, with none before the first or after the
 * last, because the lists are joined to other text by ", ". The compiler runs the pieces of a
 * literal together, so a piece that doesn't end in ", " would fuse two names into one. The key
 * that changed rows are written by, IDUnicOferta, CodUnic or IDUnicClient, has to stay among the
 * columns.
 */
#pragma once

// The columns of the lists, in the order in which users and reports see them.

inline constexpr char OfferListColumns[] =
    "Container, NumeFisier, DataCreare, SerieProfile, SubSerieProfile, Culoare, CuloareAplInt, "
    "CuloareAplExt, CuloareAplFlt, CuloarePlcExt, CuloarePlcExtObs, Bolte, CreatDe, "
    "InregistratDe, TrimisDe, CodUnicOferta, IDUnicClient, CodClient, Nume, Nume2, Nume3, "
    "NrOferta, Obs, DataInregistrare, DataModificare, DataLivrare, DataMontaj, ComandaFerma, "
    "DataComandaFerma, AprobatTehnic, DataAprobatTehnic, TrecutInProdDe, TrecutInProductie, "
    "DataTrecutInProd, StradaLivrare, CodPostalLivrare, OrasLivrare, JudetLivrare, TaraLivrare, "
    "TotalSuprafata, TotalFerestreUsi, TotalFerestre, TotalUsi, TotalUsiBalcon, TotalTermopane, "
    "TotalPaneluri, TotalRame, TotalPret, TotalPretVal, ProcentAdaus, ProcentRabat, "
    "ProcentRabat2, CodIntern, CodIntern2, IDUnicOferta, CodPunctOfertare, Dealer, DZ_Cod, "
    "CP_Cod, FT_Cod, Div1_Cod, Label_Cod, AreFormeNereg, AreFeronerieDeUsa, GrupeAccesorii, "
    "FurnizoriFeronerie, GrupeFeronerie, SeturiFeronerie, MarciFeronerie, TipuriMontaj, "
    "TipuriFerestre, OptiuniSelectabile, DeschisDe, CodSetariMasini, NrFisiereCNC, "
    "CoduriUniceComanda, CoduriCicluProd, NrDispLivrare, Salvari";

// ListaCampuriOferte selects these from one table and adds that table's name as SourceTable. They
// are the columns of OfferListColumns in another order, without Salvari. A column added to one of
// the two lists doesn't appear in the other by itself.
inline constexpr char SingleOfferColumns[] =
    "CreatDe, InregistratDe, TrimisDe, CodUnicOferta, Container, IDUnicClient, CodClient, Nume, "
    "Nume2, Nume3, NrOferta, Obs, DataCreare, DataInregistrare, DataModificare, DataLivrare, "
    "DataMontaj, ComandaFerma, DataComandaFerma, AprobatTehnic, DataAprobatTehnic, "
    "TrecutInProdDe, TrecutInProductie, DataTrecutInProd, StradaLivrare, CodPostalLivrare, "
    "OrasLivrare, JudetLivrare, TaraLivrare, TotalSuprafata, TotalFerestreUsi, TotalFerestre, "
    "TotalUsi, TotalUsiBalcon, TotalTermopane, TotalPaneluri, TotalRame, TotalPret, "
    "TotalPretVal, ProcentAdaus, ProcentRabat, ProcentRabat2, CodIntern, CodIntern2, "
    "IDUnicOferta, NumeFisier, CodPunctOfertare, Dealer, DZ_Cod, CP_Cod, FT_Cod, Div1_Cod, "
    "Label_Cod, SerieProfile, SubSerieProfile, Culoare, CuloareAplInt, CuloareAplExt, "
    "CuloareAplFlt, CuloarePlcExt, CuloarePlcExtObs, Bolte, AreFormeNereg, AreFeronerieDeUsa, "
    "GrupeAccesorii, FurnizoriFeronerie, GrupeFeronerie, SeturiFeronerie, MarciFeronerie, "
    "TipuriMontaj, TipuriFerestre, OptiuniSelectabile, DeschisDe, CodSetariMasini, NrFisiereCNC, "
    "CoduriUniceComanda, CoduriCicluProd, NrDispLivrare";

// A list of orders has the number of sashes between these two.
inline constexpr char OrderColumnsToFrames[] =
    "CodUnic, CodIntern, CodIntern2, CreatDe, InregistratDe, TrimisDe, IDUnicClient, CodClient, "
    "Nume, Nume2, Nume3, NrOferta, Elemente, Obs, TrecutInProdDe, DataTrecutInProd, "
    "DataModificare, Salvari, DataLivrareInitiala, DataLivrare, DataMontaj, DataDeLansatExec, "
    "DataLansareExec, DocumenteListate, ScazutDinStoc, IDUnicOferta, CodUnicGrupa, CodCicluProd, "
    "CodUnicOferta, CodPunctOfertare, Dealer, OrasLivrare, JudetLivrare, TaraLivrare, "
    "CodSetariMasini, NrFisiereCNC, DZ_Cod, CP_Cod, FT_Cod, Div1_Cod, TotalSuprafata, "
    "TotalFerestreUsi, TotalFerestre, TotalUsi, TotalUsiBalcon, TotalTermopane, TotalPaneluri, "
    "TotalGeneralFerUsi, TotalGeneralPret, ProcentAdaus, ProcentRabat, ProcentRabat2, TotalRame";

// Comes after OrderColumnsToFrames in both queries on Comenzi. In the list the computed
// TotalCercevele stands between the two halves; when a single order is read, NumeFisier follows
// TotalRame directly. The key CodUnic is in the first half, so this half alone can't serve an
// editable query.
inline constexpr char OrderColumnsFromFile[] =
    "NumeFisier, SerieProfile, SubSerieProfile, Culoare, CuloareAplInt, CuloareAplExt, "
    "CuloareAplFlt, CuloarePlcExt, CuloarePlcExtObs, Bolte, AreFormeNereg, AreFeronerieDeUsa, "
    "CoduriToc, CoduriCcv, CoduriBndStulp, CoduriBagheta, CoduriPrSup, GrupeAccesorii, "
    "FurnizoriFeronerie, GrupeFeronerie, SeturiFeronerie, MarciFeronerie, TipuriMontaj, "
    "TipuriFerestre, OptiuniSelectabile, DeschisDe, InLucru";

// A single text, because no computed column has to go in the middle. It isn't the sum of the two
// halves above: DataDeLansatExec, DeschisDe and InLucru are absent, columns such as
// IncheiereExecDe and DataRealaLivrare are added, and NumeFisier comes right after Nume3. The same
// text serves whichever table the date picks, so each of those tables must have all these names.
inline constexpr char ExtendedOrderColumns[] =
    "CodUnic, CodIntern, CodIntern2, CreatDe, InregistratDe, TrimisDe, IDUnicClient, CodClient, "
    "Nume, Nume2, Nume3, NumeFisier, NrOferta, Elemente, Obs, TrecutInProdDe, DataTrecutInProd, "
    "DataModificare, Salvari, DataLansareExec, IncheiereExecDe, DataIncheiereExec, "
    "DataLivrareInitiala, DataLivrare, DataMontaj, IntratInMagazie, IesitDinMagazie, "
    "DataRealaLivrare, DocumenteListate, ScazutDinStoc, IDUnicOferta, CodUnicGrupa, "
    "CodCicluProd, CodUnicOferta, CodPunctOfertare, Dealer, OrasLivrare, JudetLivrare, "
    "TaraLivrare, CodSetariMasini, NrFisiereCNC, DZ_Cod, CP_Cod, FT_Cod, Div1_Cod, "
    "TotalSuprafata, TotalFerestreUsi, TotalFerestre, TotalUsi, TotalUsiBalcon, TotalTermopane, "
    "TotalPaneluri, TotalGeneralFerUsi, TotalGeneralPret, ProcentAdaus, ProcentRabat, "
    "ProcentRabat2, TotalRame, SerieProfile, SubSerieProfile, Culoare, CuloareAplInt, "
    "CuloareAplExt, CuloareAplFlt, CuloarePlcExt, CuloarePlcExtObs, Bolte, AreFormeNereg, "
    "AreFeronerieDeUsa, CoduriToc, CoduriCcv, CoduriBndStulp, CoduriBagheta, CoduriPrSup, "
    "GrupeAccesorii, FurnizoriFeronerie, GrupeFeronerie, SeturiFeronerie, MarciFeronerie, "
    "TipuriMontaj, TipuriFerestre, OptiuniSelectabile";

// Selected as it stands, with no columns of the plant's own. IDUnicClient is the key for writing
// changes back.
inline constexpr char ClientListColumns[] =
    "CreatDe, IDUnicClient, CodClient, Titlu, Nume1, Nume2, Nume3, Tel, Fax, Mobil, eMail, "
    "Strada, CodPostal, Oras, Judet, Tara, CategorieClient, DataCreare, PersoanaJuridica, CIF, "
    "NrRegCom";
