/*
 * Draws unique numbers from counter tables, makes up the name of an offer's file and enters the
 * rows of a new offer. CreazaFisierNou takes the server's time once, since it chooses the tables
 * of the year and goes into the row and a new identifier. The numbers follow, then the file's
 * name, which may contain them, and at last the rows in one transaction. The numbers are drawn
 * before that transaction, so an entry that fails leaves a gap in the count.
 */
#include "engine/designdb/offers/new_offer.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/designdb/database.h"
#include "engine/designdb/offers/actions.h"
#include "engine/designdb/offers/offer_state.h"
#include "engine/designdb/schema/tables.h"
#include "engine/designdb/statements.h"
#include "foundation/design-tables/tables.h"
#include "foundation/files/files.h"
#include "foundation/text/conversions.h"
#include "foundation/text/texts.h"
#include "foundation/text/unique_codes.h"
#include "foundation/translation/messages.h"

namespace {

constexpr int LastOfferNumber = 9999999;

// The query finds no row, as 1=0 is false, and just describes the columns. The database makes the
// number when the row is inserted, and it is read back from that row. Table and column go into the
// text unchecked, so they must be names fixed in the code.
int NextNumber(TDateLoc& db, const QString& table, const QString& column) {
    TQuery counter(db.ucDL);
    counter.SetUpdateTable(table, column);
    counter.SetGeneratedKey(column);
    OpenQuery(counter, "SELECT " + column + ", ID FROM " + table + " WHERE 1=0");
    AppendRow(counter, {{"ID", GenereazaCodUnic()}});
    return counter.FieldByName(column).AsInteger();
}

// Fills the places one after another, in any case of letters: "[Nume1]_[NrOferta]" becomes
// "Alfa_3" for client Alfa and number 3. The closing bracket belongs to the place, so
// "[CodIntern]" doesn't hit the beginning of "[CodIntern2]". A CodUnic of 0 leaves its place
// empty.
QString FilledTemplate(const QString& form, const TNumeOferta& offer) {
    const std::pair<QString, QString> places[] = {
        {"[CreatDe]", offer.CreatDe},
        {"[Nume1]", offer.Client.Nume1},
        {"[Nume2]", offer.Client.Nume2},
        {"[Nume3]", offer.Client.Nume3},
        {"[CodIntern]", offer.CodIntern},
        {"[CodIntern2]", offer.CodIntern2},
        {"[CodIntern3]", offer.CodIntern3},
        {"[Dealer]", offer.Dealer},
        {"[NrOferta]", QString::number(offer.NrOferta)},
        {"[CodUnicOferta]", QString::number(offer.CodUnicOferta)},
        {"[CodUnic]", offer.CodUnic > 0 ? QString::number(offer.CodUnic) : ""},
        {"[CategorieClient]", offer.Client.Categorie},
    };
    QString name = form;
    for (const auto& [place, value] : places)
        name.replace(place, value, Qt::CaseInsensitive);
    return name;
}

// The setting chooses the pattern; a value without a case, such as 3, gets the default, for
// instance "Alfa (3)". Trimming takes away the blank that an empty part would leave at an end. The
// result may still hold characters that a file's name can't have.
QString NameOfKind(const TVariabile_OV& variables, const TNumeOferta& offer) {
    const QString& name = offer.Client.Nume1;
    const QString bothNames = (name + ' ' + offer.Client.Nume2).trimmed();
    const QString number = QString::number(offer.NrOferta);
    switch (variables.Tip_NumeFisierSalvat) {
    case 1:
        return (offer.CodIntern + ' ' + bothNames).trimmed();
    case 2:
        return name + '_' + offer.CreatDe + '_' + number;
    case 4:
        return (bothNames + ' ' + offer.CodIntern).trimmed();
    case 5:
        return (name.trimmed() + '.' + offer.CreatDe + '.' + offer.CodIntern).trimmed();
    case 6:
        return (offer.CodIntern2.trimmed() + '_' + name + '_' + offer.Client.Nume2).trimmed();
    case 7:
        return QString::number(offer.CodUnicOferta) + '_' + offer.CodIntern.trimmed() + '_' +
               name.trimmed();
    case 8:
        return (offer.CodIntern + ' ' + (name + ' ' + offer.CodIntern2).trimmed()).trimmed();
    case 9:
        return (name + ' ' + offer.Dealer).trimmed();
    case 10:
        return FilledTemplate(variables.Tip_NumeFisPersonalizat, offer);
    default:
        return name + " (" + number + ')';
    }
}

// Without an offer of this client in the table MAX is NULL, and the number is 1. A highest number
// of 4 gives 5, and one of 0 gives 2, since the offer that is there counts as the first. The table
// is that of one year, so the count starts again with the next.
int NextNumberOfClient(TDateLoc& db, const QString& table, const QString& idUnicClient) {
    const QVariant last = db.ucDL.QueryValue("SELECT MAX(COALESCE(NrOferta, 0)) FROM " + table +
                                                 " WHERE IDUnicClient=:1",
                                             {idUnicClient});
    return last.isNull() ? 1 : std::max(last.toInt(), 1) + 1;
}

// The columns of time share one value, so a new row shows the same moment for creation, change and
// lock.
TRowValues RowOfNewOffer(TDateLoc& db, const TOfertaNoua& offer, const TOfertaCreata& created) {
    const TDateOferta& data = offer.Oferta;
    const QDateTime& now = created.DataTabelOferta;
    // The time of day is dropped: delivery and mounting start out as the same midnight.
    const QDateTime delivery = data.DataLivrare.date().startOfDay();
    // DeschisDe takes the lock together with the row, except on SQLite, which has none. Salvari
    // begins empty, and by that StergeOferteAbandonate knows an offer that was never saved.
    return {
        {"CreatIn", CreatInDinID(created.IDUnicOferta)},
        {"IDUnicOferta", created.IDUnicOferta},
        {"CodUnicOferta", created.CodUnicOferta},
        {"NrOferta", created.NrOferta},
        {"NumeFisier", NumeFisierFaraExtensie(created.Fisier)},
        {"CreatDe", db.UserName()},
        {"InregistratDe", db.UserName()},
        {"DeschisDe", db.IsSqlite() ? "" : db.UserName()},
        {"DataDeschisDe", now},
        {"Container", db.FOVEng.VarOV().Path.sNumeContainerDate()},
        {"IDUnicClient", offer.IDUnicClient},
        {"CodClient", offer.Client.CodClient},
        {"Nume", offer.Client.Nume1},
        {"Nume2", offer.Client.Nume2},
        {"Nume3", offer.Client.Nume3},
        {"DataCreare", now},
        {"DataCreareMin", now},
        {"DataInregistrare", now},
        {"DataModificare", now},
        {"DataLivrare", delivery},
        {"DataMontaj", delivery},
        {"StradaLivrare", data.StradaLivrare},
        {"CodPostalLivrare", data.CodPostalLivrare},
        {"OrasLivrare", data.OrasLivrare},
        {"JudetLivrare", data.JudetLivrare},
        {"TaraLivrare", data.TaraLivrare},
        {"Obs", data.Obs},
        {"CodIntern", offer.CodIntern.trimmed()},
        {"CodIntern2", offer.CodIntern2.trimmed()},
        {"CodPunctOfertare", data.CodPunctOfertare},
        {"Dealer", data.Dealer},
        {"DZ_Cod", data.DZ_Cod},
        {"CP_Cod", data.CP_Cod},
        {"FT_Cod", data.FT_Cod},
        {"NrFisiereCNC", ""},
        {"CoduriUniceComanda", ""},
        {"CoduriCicluProd", ""},
        {"NrDispLivrare", ""},
        {"Salvari", ""},
    };
}

void WriteNewOffer(TDateLoc& db, const TOfertaNoua& offer, const TOfertaCreata& created) {
    const TActionLog actions(db);
    const TBoundSQL row = TTableRows(db, NumeTabelOferte(created.DataTabelOferta))
                              .Insert(RowOfNewOffer(db, offer, created));
    // The row, its counterpart in the second table and the entry in the log are committed
    // together, so an offer isn't left with one of them missing.
    TTransaction transaction(db.ucDL);
    row.Run(db.ucDL);
    TTableRows(db, NumeTabelOferte2(created.DataTabelOferta))
        .Insert({{"IDUnicOferta", created.IDUnicOferta}})
        .Run(db.ucDL);
    actions.Write({db.FOVEng.RS().rsCreareOferta, created.CodUnicOferta, 0, created.IDUnicOferta,
                   offer.CodIntern.trimmed(), offer.CodIntern2.trimmed(),
                   NumeFisierFaraExtensie(created.Fisier)});
    transaction.Commit();
}

} // namespace

// Whoever draws 9999999 still gets that number, but first replaces the counter table, so that the
// next user starts from the beginning.
int GenereazaCodUnicOferta(TDateLoc& db) {
    const int number = NextNumber(db, "CodUnicOferta", "CodUnicOferta");
    if (number < LastOfferNumber)
        return number;
    const TSchemaLock lock(db);
    // Asked again under the lock: of two users who both reached the end, the second finds a fresh
    // table, whose highest number is small or missing, and leaves it alone.
    if (db.ucDL.QueryValue("SELECT MAX(CodUnicOferta) FROM CodUnicOferta").toInt() >=
        LastOfferNumber) { // else another has started it anew
        DropTable(db.ucDL, "CodUnicOferta");
        CreateTableIfMissing(db, TabelCodUnicOferta());
    }
    return number;
}

// Unlike the number of an offer, this one isn't started anew at an upper limit.
int GenereazaCodUnicComanda(TDateLoc& db) {
    return NextNumber(db, "CodComandaUnic", "CodUnic");
}

int GenereazaCodCicluProd(TDateLoc& db) {
    return NextNumber(db, "CodCicluProd", "CodCicluProd");
}

// The first eight characters are read as one number, year first, so that a later day is also the
// greater number. A shorter identifier is refused before it is cut.
int CreatInDinID(const QString& idUnicOferta) {
    if (idUnicOferta.size() < 8)
        throw EConvertError("\"" + idUnicOferta + "\" doesn't begin with a day");
    return int(TextInInt64(idUnicOferta.left(8)));
}

// Characters that would name a drive or a folder become "_": "A/B (3)" is saved as "A_B (3).cfu".
// This is done after the pattern is filled, so it also covers what clients' names and the user's
// own template bring in.
QString NumeFisierSalvat(const TOVEngineBase& engine, const TNumeOferta& offer) {
    const QString name = InlocuiesteCaractere(NameOfKind(engine.VarOV(), offer), ":\\/", "_");
    return InlocuiesteCaractereControl(name, '_') + ".cfu";
}

TOfertaCreata CreazaFisierNou(TDateLoc& db, const TOfertaNoua& offer) {
    // An identifier given by the caller must be new in the tables of all years that the search
    // reaches, while the key of the table guards just its own year.
    if (!offer.IDUnicOferta.isEmpty() &&
        !OfertaEsteInListaDeOferte(db, offer.IDUnicOferta).isEmpty())
        throw Exception("Oferta cu IDUnicOferta=" + offer.IDUnicOferta + " exista deja");

    TOfertaCreata created;
    const QDateTime now = created.DataTabelOferta = db.DataDePeServer();
    // Comes before NextNumberOfClient, which reads the table of this year.
    SeteazaTabelOferte(db, now, true);
    if (!db.FOVEng.SetariOV().MediuDeLucru_SeLucreazaDoarCuFisiereDeOf)
        created.CodUnicOferta = GenereazaCodUnicOferta(db);
    created.NrOferta = NextNumberOfClient(db, NumeTabelOferte(now), offer.IDUnicClient);
    created.Fisier =
        NumeFisierSalvat(db.FOVEng, {db.UserName(), offer.Client, offer.CodIntern.trimmed(),
                                     offer.CodIntern2.trimmed(), offer.CodIntern3.trimmed(),
                                     offer.Oferta.Dealer, created.NrOferta, created.CodUnicOferta});

    // Where a server's clock tells only seconds, two users may draw the same identifier.
    for (int triesLeft = offer.IDUnicOferta.isEmpty() ? 5 : 0;; --triesLeft) {
        // A given identifier can't be exchanged for another, so it has one try. Otherwise
        // triesLeft runs from 5 to 0, which makes six tries, each with a new identifier but with
        // the same numbers and file name.
        created.IDUnicOferta =
            offer.IDUnicOferta.isEmpty() ? GenereazaCodUnic(now) : offer.IDUnicOferta;
        try {
            WriteNewOffer(db, offer, created);
            return created;
        } catch (const EDatabaseError& error) {
            // Another error would come back with a new identifier too, so it goes to the caller at
            // once.
            if (error.Kind() != EDatabaseError::TKind::KeyViolation || triesLeft == 0)
                throw;
        }
    }
}
