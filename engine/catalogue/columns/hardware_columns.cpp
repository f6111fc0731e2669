#include "engine/catalogue/columns/column_groups.h"

namespace {

/// A brand (_M) and a set (_T) for each way that a sash opens, in each kind of product, alone or at
/// a French mullion: "OBX_FS_M". Tilt-and-turn sashes have them for arches and slopes too.
QString DefaultHardwareNames() {
    const QString openings = "OBX OX BJOS BSUS CBX CX CRX CF GLTN GLTNJ PVT PVTVX PRLL Bolta_OBX "
                             "BoltaInc_OBX Trapez_OBX";
    QStringList names;
    for (const QString& opening : openings.split(' ')) {
        for (const char* product : {"F", "U", "UBalcon"}) {
            for (const char* meeting : {"S", "StulpA", "StulpI"})
                names << QString("%1_%2%3_M %1_%2%3_T").arg(opening, product, meeting);
        }
    }
    return names.join(' ');
}

/// Where a piece sits on the rebate. What a set says holds over what the article says.
Column::TGroup PlaceOnRebate() {
    using namespace Column;
    return Join({Ascii(20, "Latura Referinta"), Real("Cota CotaProcent Lungime"),
                 Ascii(2, "IntExt"), Whole("OrdineDesenare OrdinePozitionare")});
}

TFieldDefs ColumnsOfHardwareArticles() {
    using namespace Column;
    return Table({
        Text(30, "Cod_Mag Cod_MagVechi Marca"),
        Text(100, "Denumire DenumireFurnizor"),
        Text(50, "Culoare"),
        Text(10, "UM"),
        Ascii(20, "TipArticol Utilizare"),
        Mark("AfisatPeOferta AfisCotaInDeb Variabil"),
        // On the sash
        PlaceOnRebate(),
        Real("Lungime2 LungimeMin Lungime2Min Dornmass C_LuftMinCerut"),
        Whole("InaltimeManer MinFalt MaxFalt Evitare1Bandou Evitare2Bandou"),
        Mark("InaltimeManerFixa LocMontaj " + Numbered("TipDesen%1", 1, 4)),
        Lines("Desen Cote1Blocatori Cote2Blocatori"),
        // What it fits and brings with it
        Nested("DiagramaGreutate"),
        Lines("CerceveleAcceptate TocuriAcceptate ManereComp CoduriLaSchimbCuloare GrupaCcvInt "
              "GrupaCcvExt Functii FunctiiCaAcc"),
        // What it costs
        Price(),
        Real("MinuteManopera MinuteNormare Impachetare"),
        Text(30, "CodManoperaFer CodManoperaUsa CodFormarePret CatConsumCaAcc"),
        Whole("TermenAprovizionare"),
        Mark("LivrarePeFer RotunjesteLaImpachetare"),
        Reporting(),
        Bars(),
    });
}

} // namespace

TFieldDefs HardwareColumns(TTabelBazaDate kind) {
    using namespace Column;
    switch (kind) {
    case tabArticoleFeronerie:
        return ColumnsOfHardwareArticles();
    case tabFeronerie: // a row whose code is "XY" tells the sizes that the set is made for
        return Table(
            {HardwareSetKey(), Whole("NrCrt NrCrtRenum ParentID"), Text(100, "ChildParentsIDs"),
             Text(30, "Cod_Mag"), Text(100, "Denumire"), Real("Cant"),
             // When it applies
             Text(50, "Culoare"), SizeRange(), Whole("GreutateMax"),
             Mark("VerifDiagGreutate StDr CanatInactiv"), Lines("Functii"), PlaceOnRebate(),
             Mark("DesenInvers swCote2Blocatori"), Nested("cdsBlocatori"),
             Lines("PrelungiriCremon PrelungiriSusCremon"), Whole("MaxPrelungire InvRAPID")});
    case tabListaSeturi:
        return Table({HardwareSetKey(), Text(50, "SetFVechi"), Lines("Descriere VizibilLaSubSerie"),
                      Text(20, "ZoneOf"),
                      Mark("VizibilLaFereastra VizibilLaUsa VizibilLaUsaBalcon "
                           "IgnoraLipsaArtCulImpl AreFaltSubStulp")});
    case tabSetariFeronerieImplicita:
        return Table({Text(30, "SerieProfile SubSerie"), Text(50, "Grupa"), Text(20, "ZoneOf"),
                      Mark("AmbeleDescStulpDuble"), Text(50, DefaultHardwareNames())});
    case tabFurnizorFeronerie:
        return Table({Text(30, "Marca"), Whole("Ordine"), Mark("Vizibil")});
    case tabDesenArtFer:
        return Table({Text(20, "Cod_Mag"), Real("Latime Inaltime"), AsciiLines("Desen")});
    case tabDesenSetFer:
        return Table({HardwareSetKey(), Whole("NrCrt"), SizeRange(), AsciiLines("Desen")});
    default:
        return {};
    }
}
