/*
 * Makes up clients' names, addresses and building projects by drawing parts from fixed tables and
 * joining them. The caller's random generator is the one state shared here, and each draw moves it
 * on. The order and number of draws therefore decide what later calls return, and adding a draw or
 * a table entry can change all the data made afterwards from the same seed.
 */
#include "samples/plant/names.h"

namespace sample {

namespace {

constexpr const char* FirstNames[] = {
    "Ana",      "Andrei",      "Bogdan",  "Camelia", "Călin",    "Cosmina", "Cristian", "Dana",
    "Dorin",    "Doina",       "Emil",    "Florin",  "Gabriela", "George",  "Ileana",   "Ioan",
    "Irina",    "Lăcrămioara", "Liviu",   "Lucia",   "Marin",    "Mihai",   "Mircea",   "Nicoleta",
    "Octavian", "Oana",        "Paul",    "Petru",   "Raluca",   "Sanda",   "Sorin",    "Ștefan",
    "Tiberiu",  "Tudor",       "Valeria", "Vlad",
};

constexpr const char* FamilyNames[] = {
    "Alunaru",     "Bujoreanu",  "Brădășan",    "Căprioreanu", "Cireșaru",  "Dâmbovanu",
    "Dumbrăvaru",  "Fânaru",     "Florișteanu", "Frăsinaru",   "Ghindaru",  "Gutuiaru",
    "Hribaru",     "Izvoraru",   "Jneapănu",    "Lăstunaru",   "Luncanu",   "Măcrișan",
    "Merișoreanu", "Negurici",   "Olăricu",     "Păltinaru",   "Plopișan",  "Poienaru",
    "Răchițanu",   "Salcâmaru",  "Sălciaru",    "Scorușanu",   "Șipoteanu", "Șoimăraru",
    "Teișanu",     "Troscotaru", "Țărcușanu",   "Ulmișoreanu", "Văduvaru",  "Vișinaru",
    "Zăpodeanu",   "Zăvoiaru",
};

constexpr const char* Trades[] = {"Atelierul", "Casa",    "Construcții", "Case și Acoperișuri",
                                  "Ferestre",  "Proiect", "Renovări",    "Tâmplăria"};

struct TCounty {
    const char* Name;
    const char* PostalCode; ///< how its postal codes begin
    const char* Towns[5];
};

// Town and postal code are both taken from the county that was drawn, so they agree: a town in
// Izvoare gets a code that starts with 62.
constexpr TCounty Counties[] = {
    {"Codru",
     "61",
     {"Târgu Mesteacăn", "Poiana Lăstunului", "Stejerișul Mic", "Gura Păltinului", "Brădățel"}},
    {"Izvoare",
     "62",
     {"Fântâna Rece", "Izvorul Lung", "Podul Morii Vechi", "Șipotele de Jos", "Râul Negurii"}},
    {"Șesuri",
     "63",
     {"Câmpul Macilor", "Lunca Frasinului", "Movila Ciocârliei", "Valea Teiului", "Sânzienele"}},
    {"Plaiuri",
     "64",
     {"Stânca Șoimului", "Dealul Cireșilor", "Vârful Cerbului", "Fața Muntelui", "Zmeurișul"}},
};
// Stands apart from the table above, so that drawing a county at home can't return it and its
// share is set by the chance in Place alone.
constexpr TCounty Abroad = {
    "Obertal", "84", {"Lindenbrunn", "Steinwies", "Moosbach am Hang", "Erlenfeld", "Hochkreuz"}};

constexpr const char* Streets[] = {
    "Str. Teilor",      "Str. Macului",    "Str. Morii",   "Str. Zorilor",    "Str. Fântânii",
    "Aleea Castanilor", "Str. Lungă",      "Str. Școlii",  "Calea Codrului",  "Str. Olarilor",
    "Bd. Primăverii",   "Str. Ciocârliei", "Str. Pădurii", "Aleea Salcâmilor"};

constexpr const char* Buildings[] = {"Vila",   "Casa",      "Pensiunea", "Blocul",
                                     "Școala", "Grădinița", "Cabana",    "Mansarda"};
constexpr const char* BuildingNames[] = {"Teilor",   "din Deal",    "Macilor", "Cireșului",
                                         "Albastră", "de la Moară", "Luncii",  "Zorilor",
                                         "Veche",    "Stejarului"};

// The tables hold letters such as "ș" and "ă", so their bytes must be read as UTF-8, and this
// source must stay in that encoding.
QString Text(const char* text) {
    return QString::fromUtf8(text);
}

} // namespace

QString FirstName(TRandom& random) {
    return Text(random.Pick(FirstNames));
}

QString FamilyName(TRandom& random) {
    return Text(random.Pick(FamilyNames));
}

QString FirmName(TRandom& random) {
    // Drawn in a statement of its own, because C++ doesn't fix which operand of + is evaluated
    // first. With both draws in one expression, the same seed could give other names with another
    // compiler. The functions below do likewise.
    const QString trade = Text(random.Pick(Trades));
    return trade + ' ' + FamilyName(random) + " SRL";
}

QString StreetAddress(TRandom& random) {
    const QString street = Text(random.Pick(Streets));
    return street + " nr. " + QString::number(random.Between(1, 140));
}

TPlace Place(TRandom& random) {
    // About six places in a hundred are abroad. For these no county is drawn, so they use one draw
    // fewer than the others.
    const bool isAbroad = random.Chance(0.06);
    const TCounty& county = isAbroad ? Abroad : random.Pick(Counties);
    const QString town = Text(random.Pick(county.Towns));
    // The county's two digits and four more, padded with zeros: 57 in Codru gives "610057".
    // Without the padding small numbers would make codes that are too short.
    const QString postalCode =
        county.PostalCode + QString::number(random.Below(10000)).rightJustified(4, '0');
    return {town, Text(county.Name), postalCode, isAbroad ? "Austria" : Text("România")};
}

QString BuildingProject(TRandom& random) {
    // Building and name are drawn independently, so any building can get any name, and two orders
    // can have the same project.
    const QString building = Text(random.Pick(Buildings));
    return building + ' ' + Text(random.Pick(BuildingNames));
}

} // namespace sample
