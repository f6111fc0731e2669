/*
 * Handles one accessory of a list while its consumption is worked out: fills in its colours, has
 * its price formed and adds its own row. The accessory is known by its index and looked up at each
 * use, and the outcome is written back into it. Tables, links and messages are shared through Run.
 */
#include "engine/calc/consumption/accessories/accessory_in_hand.h"

#include "engine/calc/consumption/object_markups.h"
#include "foundation/cache/folder_cache.h"

TAccesoriu& TAccessoryInHand::Accessory() const {
    return Existing(List.PAccesoriu(Index), "accessory at this place any more");
}

// Index 3 turns "X" into "X#ID3", so equal codes at different places stay apart.
QString TAccessoryInHand::TextCuID(const QString& code) const {
    return code + "#ID" + QString::number(Index);
}

void TAccessoryInHand::CompleteazaCuloriAccesoriu() const {
    TAccesoriu& accessory = Accessory();
    TZDClientDataSet& colours = *Run.Tab.cdsAccesoriiCulori;
    // Closed before anything else, so the colours of a previous accessory can't stay open when
    // this one has no table or colour. If the file or the colour is missing, a message is given
    // and the accessory keeps its values.
    colours.Close();
    if (accessory.TabelCulori.isEmpty() || accessory.Culoare.isEmpty())
        return;
    const QString file = "AccesoriiCulori" + accessory.TabelCulori + ".cds";
    Run.Engine.DateCache().OpenTable(colours, file, TFisierLipsa::InchideTabelul);
    if (!colours.Active())
        return Run.Engine.ShowMessage(FormatText(Run.RS.rsFisierulXNuExista, {file}));
    if (!colours.Locate("Culoare", accessory.Culoare))
        return Run.Tell(Run.RS.rsNuExistaCuloareaX, {accessory.Culoare});
    const TCurrentRow row(colours);
    accessory.CodCuloare = row.Text("CodCuloare");
    accessory.CuloareInt = row.Text("CuloareInt");
    accessory.CuloareExt = row.Text("CuloareExt");
}

void TAccessoryInHand::FormPrice(double total, double loss) const {
    TCalculareAdausuriObj(Run.Engine)
        .CalculeazaPerAcc(Accessory(), Run.Order, {total, loss, Run.Links.PretTotalCat},
                          *Run.NodTree);
}

void TAccessoryInHand::AddOwnRow(const TArticolConsum& article,
                                 std::optional<double> priceBeforeFormation) const {
    TLegaturi& links = Run.Links;
    // The three links apply to the row added below and return to their former values on leaving,
    // also through an exception.
    const QScopedValueRollback delivery(links.swLivrarePeFer,
                                        std::optional(Accessory().LivrarePeFer));
    const QScopedValueRollback isAccessory(links.EsteAccesoriu, true);
    const QScopedValueRollback cost(links.PretFaraFormarePret, priceBeforeFormation);
    Run.Add(article);
    Accessory().Cod = article.Cod;
    // Reads the row on which Run.Part stands, so it has to come after Run.Add.
    Accessory().OrdineCat = TCurrentRow(Run.Part).Whole("OrdineCat");
}
