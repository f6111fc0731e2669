/*
 * Builds sample windows and one panel by name, using the design steps. Each builder adds one item
 * to the order and answers it; a table pairs the builders with their names. AddGalleryItem finds
 * the builder, lets the hardware rebuild the windows if it asks to, and then stores the name in
 * the item. GalleryOrder does this for every name in a new order, so names, table and positions
 * follow the same sequence.
 */
#include "samples/gallery/gallery.h"

#include "engine/model/panel.h"
#include "engine/operations/create/sash_creation.h"

namespace {

TObjComanda& Fixed(TComandaCFU& order) {
    return AddWindow(order, {1000, 1200});
}

TObjComanda& Divided(TComandaCFU& order) {
    TFereastraUsa& window = AddWindow(order, {1800, 1500});
    // The transom leaves 400 above and 1100 below. Index 1 is the lower part, which the mullions
    // split into three of 600 each.
    AddMullions(*AddTransoms(RootOf(window), {400})[1], {600, 600});
    return window;
}

TObjComanda& TiltAndTurn(TComandaCFU& order) {
    TFereastraUsa& window = AddWindow(order, {1000, 1200});
    AddSash(RootOf(window), mdOBD);
    return window;
}

TObjComanda& MullionAndSash(TComandaCFU& order) {
    TFereastraUsa& window = AddWindow(order, {.Width = 1500, .Height = 1400, .Pieces = 2});
    // Index 0 is the left part, 700 wide. The right one takes the remaining 800 and stays without
    // a sash.
    AddSash(*AddMullions(RootOf(window), {700})[0], mdOBS);
    return window;
}

TObjComanda& DoubleSash(TComandaCFU& order) {
    TFereastraUsa& window = AddWindow(order, {1400, 1400});
    // The mullion stands in the middle of the 1400, and the sash goes into the right half.
    AddSash(*AddFrenchMullion(RootOf(window), 700)[1], mdOBD);
    return window;
}

/// A small light for airing, at the top of a large sash.
TObjComanda& SashInSash(TComandaCFU& order) {
    TFereastraUsa& window = AddWindow(order, {1000, 1600});
    TOchi& sash = AddSash(RootOf(window), mdOS);
    // The transom divides the opening inside the first sash, so the second sash sits in its upper
    // 600.
    AddSash(*AddTransoms(sash, {600})[0], mdBJOS);
    return window;
}

TObjComanda& Door(TComandaCFU& order) {
    TFereastraUsa& door = AddWindow(order, {1000, 2100, "Usa"});
    // The transom belongs to the sash: it lies 1250 from the top of the sash's inner opening, not
    // of the frame.
    AddTransoms(AddSash(RootOf(door), mdOD), {1250});
    return door;
}

TObjComanda& BalconyDoor(TComandaCFU& order) {
    TFereastraUsa& door = AddWindow(order, {850, 2100, "UsaBalcon"});
    AddSash(RootOf(door), mdOBS);
    return door;
}

TObjComanda& Trapezoid(TComandaCFU& order) {
    // Y grows downwards. The left side runs from 400 to 1500 and the right one from 0 to 1500, so
    // they are 1100 and 1500 high and the top slopes.
    TFereastraUsa& window =
        AddWindow(order, {.Width = 900,
                          .Height = 1500,
                          .Outline = {{{0, 400}}, {{900, 0}}, {{900, 1500}}, {{0, 1500}}}});
    AddSash(RootOf(window), mdOD);
    return window;
}

TObjComanda& Triangle(TComandaCFU& order) {
    // The right angle is at the lower left, and the first side falls from there upwards-left to
    // the lower right corner.
    return AddWindow(
        order, {.Width = 1200, .Height = 900, .Outline = {{{0, 0}}, {{1200, 900}}, {{0, 900}}}});
}

/// A half circle over a transom, and a sash below it.
TObjComanda& Arched(TComandaCFU& order) {
    // The first side spans 1000 from left to right with an arch of 500, half of that, so it is a
    // half circle. It reaches up to 0, and the straight sides below add 1300 to make 1800.
    TFereastraUsa& window = AddWindow(
        order, {.Width = 1000,
                .Height = 1800,
                .Outline = {{{0, 500}, 500, 1}, {{1000, 500}}, {{1000, 1800}}, {{0, 1800}}}});
    AddSash(*AddTransoms(RootOf(window), {100})[1], mdOBD);
    return window;
}

TObjComanda& Round(TComandaCFU& order) {
    // Two half circles make the whole: the first goes from left to right over the top, the second
    // back again below.
    return AddWindow(
        order,
        {.Width = 1000, .Height = 1000, .Outline = {{{0, 500}, 500, 1}, {{1000, 500}, 500, 1}}});
}

TObjComanda& GlazingBars(TComandaCFU& order) {
    TFereastraUsa& window = AddWindow(order, {900, 1300});
    // One upright and two level bars divide the sash's glass into six fields.
    AddGlazingBars(AddSash(RootOf(window), mdOBS), 1, 2);
    return window;
}

/// 30 mm on the left and on the right, and 60 mm below.
TObjComanda& Extensions(TComandaCFU& order) {
    TFereastraUsa& window = AddWindow(order, {1000, 1200});
    // An article's code begins with its series, up to the first dot: "B70.101" gives "B70" and so
    // "B70.601". This lets the item be made in another series too.
    const QString series = window.ProfilToc().Cod.section('.', 0, 0);
    AddExtension(window, ppSt, series + ".601");
    AddExtension(window, ppDr, series + ".601");
    AddExtension(window, ppJos, series + ".602");
    return window;
}

TObjComanda& Ventilated(TComandaCFU& order) {
    TFereastraUsa& window = AddWindow(order, {900, 1000});
    AddAccessory(window.Accesorii(), "Vent above the glass", 1);
    return window;
}

/// A balcony door, and a window coupled to its right.
TObjComanda& Panel(TComandaCFU& order) {
    TPanou& panel = AddPanel(order);
    AddSash(RootOf(AddWindow(panel, {850, 2100, "UsaBalcon"})), mdOBS);
    // Has to stand between the two windows, since a coupling attaches to the panel's last window.
    AddCoupling(panel, ppVERTICAL);
    AddTransoms(RootOf(AddWindow(panel, {1200, 2100})), {1300});
    return panel;
}

struct TGalleryItem {
    const char* Name;
    TObjComanda& (*Add)(TComandaCFU&);
};

// The order here is that of GalleryNames and of the positions in GalleryOrder. Names must be
// unique, because the lookup takes the first match.
constexpr TGalleryItem galleryItems[] = {
    {"fixed", Fixed},
    {"divided", Divided},
    {"tilt-and-turn", TiltAndTurn},
    {"mullion-and-sash", MullionAndSash},
    {"double-sash", DoubleSash},
    {"sash-in-sash", SashInSash},
    {"door", Door},
    {"balcony-door", BalconyDoor},
    {"trapezoid", Trapezoid},
    {"triangle", Triangle},
    {"arched", Arched},
    {"round", Round},
    {"glazing-bars", GlazingBars},
    {"extensions", Extensions},
    {"panel", Panel},
    {"ventilated", Ventilated},
};

} // namespace

QStringList GalleryNames() {
    QStringList names;
    for (const TGalleryItem& item : galleryItems)
        names.append(item.Name);
    return names;
}

TObjComanda& AddGalleryItem(TComandaCFU& order, const QString& name) {
    // The names are listed straight from the table, so an index in one is valid in the other.
    const qsizetype index = GalleryNames().indexOf(name);
    if (index < 0)
        throw Exception("The gallery has no " + name);
    TObjComanda& added = galleryItems[index].Add(order);
    // Noted before the rebuild, which may put another object in the item's place. The item is
    // therefore fetched again by its position below.
    const int position = added.FPozitie;
    for (TFereastraUsa* window : WindowsOfItem(added))
        RebuildIfHardwareAsks(*window);
    TObjComanda& item = *order.ObiectDupaPozitie(position);
    item.SetAmplasare(name);
    return item;
}

TFereastraUsa& AddGalleryWindow(TComandaCFU& order, const QString& name) {
    // Panel is the one builder that doesn't answer a TFereastraUsa. Refusing its name here keeps
    // the cast below valid, and nothing has been added to the order yet.
    if (name == u"panel")
        throw Exception("The gallery's panel is no window");
    return static_cast<TFereastraUsa&>(AddGalleryItem(order, name));
}

std::unique_ptr<TComandaCFU> GalleryOrder(TOVEngineBase& engine, const TOrderDefaults& defaults) {
    std::unique_ptr<TComandaCFU> order = NewOrder(engine, defaults);
    for (const QString& name : GalleryNames())
        AddGalleryItem(*order, name);
    return order;
}
