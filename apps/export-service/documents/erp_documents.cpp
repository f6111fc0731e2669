#include "apps/export-service/documents/erp_documents.h"

#include "engine/core/engine_base.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/frame_queries.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/totals/item_materials.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/vocabulary/opening_codes.h"
#include "foundation/xml/xml_document.h"
#include "platform/base/xml_characters.h"

#include <QLocale>

#include <cmath>

namespace {

using TTexts = std::initializer_list<std::pair<const char*, QString>>;

/// A client's street may hold a control character, and would then spoil the document.
QString ForXml(QString text) {
    std::ranges::replace_if(text, std::not_fn(FitsIntoXml), u' ');
    return text;
}

/// An element whose children hold a text each.
TOVXMLNode& AddElement(TOVXMLNode& parent, const QString& name, TTexts children = {}) {
    TOVXMLNode& element = *parent.AddChild(name);
    for (const auto& [child, text] : children)
        element.AddChild(child)->SetText(ForXml(text));
    return element;
}

/// Halves go away from zero, as they stand in decimals.
double Rounded(double value, double parts) {
    return std::round(std::round(value * parts * 1e6) / 1e6) / parts + 0.0;
}

QString Whole(double value) {
    return QString::number(Rounded(value, 1), 'f', 0);
}

QString Tenths(double value) {
    return QString::number(Rounded(value, 10), 'g', 15).replace('.', QLocale().decimalPoint());
}

/// What is delivered beside a window. The element is made with its first component.
class TComponents {
public:
    explicit TComponents(TOVXMLNode& coverFrame) : FCoverFrame(coverFrame) {}

    /// Each piece has an element code of its own, from the first on.
    void Add(const QString& prefix, int firstCode, int pieces, const QString& title) {
        for (int piece = 0; piece < pieces; ++piece) {
            if (!FList)
                FList = FCoverFrame.AddChild("components");
            AddElement(*FList, "component",
                       {{"componentId", prefix + QString::number(qint64(firstCode) + piece)},
                        {"title", title},
                        {"textShort", title},
                        {"textLong", {}},
                        {"note", {}},
                        {"subComponents", {}}});
        }
    }

    void AddProfiles(const TProfileSupPeLaturi& additions, int pieces) {
        for (const TProfilSupLatura* bar : additions.ProfileSupLaturi()) {
            if (!bar->LivrarePeFer())
                Add({}, bar->FProfil.CodUnicElement, pieces, bar->FProfil.Denumire);
        }
    }

    void AddAccessories(const TAccesorii& accessories,
                        const std::function<bool(int index)>& belongs) {
        for (int i = 0; i < accessories.Count(); ++i) {
            const TAccesoriu& accessory = accessories.FAccesorii[i];
            if (!accessory.LivrarePeFer && belongs(i))
                Add("acc.", accessory.CodUnicElement, accessory.NrBucIntegerDinCantitate(),
                    accessory.Denumire);
        }
    }

private:
    TOVXMLNode& FCoverFrame;
    TOVXMLNode* FList = nullptr;
};

void AddCasement(TOVXMLNode& casements, const TFereastraUsa& window, const TRama& sash) {
    const TProfil& top = sash.ProfilSus();
    TOVXMLNode& casement =
        AddElement(casements, "casement",
                   {{"casementId", QString::number(NrRamaInListaRame(sash))},
                    {"type", top.Serie},
                    {"design_Text", top.CuloareCompleta()},
                    {"gasketStopLongText",
                     DenumireDeschidere(window.FOVEng.RS(), sash.FParinteOchi->FModDeschidere)},
                    {"width", Tenths(sash.Width())},
                    {"height", Tenths(sash.Height())}});
    TOVXMLNode& glasses = AddElement(casement, "glasses");
    for (const TOchi* opening : ListaOchiuriCuTermopanDimPeste0mm(*sash.Ochi(), false)) {
        AddElement(glasses, "glass",
                   {{"glassId", QString::number(NrUmplutura(window, *opening))},
                    {"longText", opening->FTermopan.Denumire},
                    {"depth", QString::number(opening->FGrosimeTermopanDinConsum)},
                    {"width", Whole(GlassWidth(*opening))},
                    {"height", Whole(GlassHeight(*opening))}});
    }
}

TOVXMLNode& AddCoverFrame(TOVXMLNode& coverFrames, const TFereastraUsa& window) {
    TOVXMLNode& frame =
        AddElement(coverFrames, "coverFrame",
                   {{"elementId", QString::number(window.InPanou() ? window.FPozitie % 1000 : 1)},
                    {"type", window.FSerieProfile},
                    {"design_Text", window.FCuloare.CuloareCompleta()},
                    {"width", Whole(window.Width())},
                    {"height", Whole(window.Height())}});
    TOVXMLNode& casements = AddElement(frame, "casements");
    for (const TRama* sash : window.Cercevele())
        AddCasement(casements, window, *sash);

    TComponents components(frame);
    components.AddProfiles(window.PrSup(), window.NrBucatiTotal());
    const TAccesorii& accessories = AccesoriiValide(window);
    components.AddAccessories(accessories, [&](int index) {
        return !window.InPanou() || accessories.FereastraDeCareApartine(index) == &window;
    });
    return frame;
}

/// What belongs to none of its windows goes with the last one.
void AddCoverFrames(TOVXMLNode& coverFrames, const TPanou& panel) {
    TOVXMLNode* last = nullptr;
    for (const TFereastraUsa* window : panel.FerestreUsi())
        last = &AddCoverFrame(coverFrames, *window);
    TComponents components(*last);
    components.AddProfiles(panel.PrSup(), panel.NrBucatiTotal());
    for (const TProfilLegatura* coupling : panel.ProfileLegatura()) {
        if (!coupling->FLivrarePeFer)
            components.Add({}, coupling->FProfil.CodUnicElement, panel.NrBucatiTotal(),
                           coupling->FProfil.Denumire);
    }
    const TAccesorii& accessories = panel.Accesorii();
    components.AddAccessories(
        accessories, [&](int index) { return !accessories.FereastraDeCareApartine(index); });
}

struct TLine {
    QString ID;
    int Quantity;
    QString Name, Description;
    double Width, Height;
    double Kilograms;
};

/// Answers the line, and its list of frames.
std::pair<TOVXMLNode&, TOVXMLNode&> AddLine(TOVXMLNode& lines, const TLine& line) {
    TOVXMLNode& element = AddElement(lines, "line",
                                     {{"documentLineId", line.ID},
                                      {"type", "Product"},
                                      {"quantity", QString::number(line.Quantity)},
                                      {"typeTextLong", line.Name},
                                      {"description", line.Description},
                                      {"architect_Text", {}},
                                      {"width", Whole(line.Width)},
                                      {"height", Whole(line.Height)},
                                      // Grams, which the ERP expects although the header says "mg"
                                      {"weight", Whole(line.Kilograms * 1000)},
                                      {"customerText", {}}});
    return {element, AddElement(element, "coverFrames")};
}

void AddAccessoryLines(TOVXMLNode& lines, const TAccesorii& accessories) {
    for (const TAccesoriu& accessory : accessories.FAccesorii) {
        for (int piece = 0; piece < accessory.NrBucIntegerDinCantitate(); ++piece) {
            AddLine(lines, {"acc." + QString::number(qint64(accessory.CodUnicElement) + piece), 1,
                            accessory.Denumire, accessory.Denumire, accessory.X, accessory.Y, 0});
        }
    }
}

void AddItem(TOVXMLNode& lines, const TObjComanda& item) {
    int deliveryDays = 0;
    const auto [line, coverFrames] =
        AddLine(lines, {QString::number(item.FPozitie), item.FNrBucati, FormateazaDenumire(item),
                        FormateazaDenumire(item, {.CuNrBuc = true}), item.TotalWidth(),
                        item.TotalHeight(), GreutateInKgDinConsum(item, true, deliveryDays)});
    AddElement(line, "files");
    const auto* panel = AsPanel(item);
    if (!panel)
        AddCoverFrame(coverFrames, dynamic_cast<const TFereastraUsa&>(item));
    else if (panel->FerestreUsi().empty())
        AddAccessoryLines(lines, panel->Accesorii());
    else
        AddCoverFrames(coverFrames, *panel);
}

} // namespace

QByteArray SalesOrderDocument(const TComandaCFU& order, const QString& idUnicOferta) {
    TOVXMLDocument document;
    TOVXMLNode& data = *document.AddChild("data");
    AddElement(data, "header",
               {{"source", "GENERIC"},
                {"version", "1.00"},
                {"language", "ro"},
                {"length_unit", "mm"},
                {"mass_unit", "mg"},
                {"area_unit", "mm2"},
                {"volume_unit", "m3"},
                {"quantity_unit", "PCE"},
                {"currency", "EUR"}});
    TOVXMLNode& item = AddElement(AddElement(data, "items"), "item",
                                  {{"processId", idUnicOferta},
                                   {"documentId", idUnicOferta},
                                   {"language", "ro"},
                                   {"type", "SALESORDER"},
                                   {"title", {}},
                                   {"memo", {}}});
    const TDateClient& client = order.FDateClient;
    AddElement(AddElement(item, "addresses"), "address",
               {{"type", "DELIVERY"},
                {"clientId", client.CodClient},
                {"firstname", client.Nume1},
                {"lastname", client.Nume2},
                {"street", client.Strada},
                {"zip", client.CodPostal},
                {"city", client.Oras},
                {"country", client.Tara},
                {"email", client.eMail},
                {"telephone", client.Tel}});
    AddElement(item, "appointments");
    TOVXMLNode& lines = AddElement(item, "lines");
    for (const TObjComanda* object : order.Obiecte())
        AddItem(lines, *object);
    AddAccessoryLines(lines, *order.FAccesorii);
    return document.SaveToStream(true);
}

QByteArray TagsDocument(const std::vector<TWindowTag>& tags) {
    TOVXMLDocument document;
    TOVXMLNode& list = AddElement(*document.AddChild("data"), "tags");
    for (const TWindowTag& tag : tags) {
        const bool isInPanel = tag.NrFer > 1000;
        AddElement(list, "tag",
                   {{"documentId", tag.IDUnicOferta},
                    {"documentLineId", QString::number(isInPanel ? tag.NrFer / 1000 : tag.NrFer)},
                    {"elementId", QString::number(isInPanel ? tag.NrFer % 1000 : 1)},
                    {"tagId", tag.WndCode}});
    }
    return document.SaveToStream(true);
}
