// Writes a small order in each of the binary layouts, from their description.

#include "engine/order-file/tests/order_file_fixture.h"

const QByteArrayList BinaryTags{
    "Orvanta 2.0", "Orvanta 2.1", "Orvanta 2.2", "Orvanta 2.3", "Orvanta 2.4",
    "Orvanta 2.5", "Orvanta 2.6", "Orvanta 2.7", "Orvanta 3.0", "OV   3.0.04",
    "OV   3.0.11", "OV   3.0.28", "OV   3.1.00", "OV   3.1.03", "OV   3.1.05",
    "OV   3.2.03", "OV   3.3.13", "OV   3.3.21", "OV   3.3.24", "OV   4.0.00",
    "OV   4.0.06", "OV   4.0.08", "OV   4.0.12", "OV   4.0.20", "OV   4.1.02"};

namespace {

class TBinaryOrderWriter {
public:
    TBinaryOrderWriter(const QByteArray& tag, bool isShaped, const TBinaryTables& tables)
        : Bytes(tag), FVersion(tag.mid(tag.lastIndexOf(' ') + 1)), FIsShaped(isShaped),
          FTables(tables) {
        Order();
    }

    QByteArray Bytes;

private:
    using TByte = quint8;
    static constexpr char Series[] = "Old 70\r\nThermo";

    template <class T>
    void PutOne(T value) {
        Bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void PutOne(const char* text) {
        PutOne(int(strlen(text)));
        Bytes.append(text);
    }
    void PutOne(const QByteArray& block) {
        PutOne(int(block.size()));
        Bytes.append(block);
    }
    template <class... T>
    void Put(T... values) {
        (PutOne(values), ...);
    }
    bool Since(const char* version) const { return FVersion >= version; }
    template <class... T>
    void From(const char* version, T... values) {
        if (Since(version))
            Put(values...);
    }
    template <class... T>
    void Only(const char* first, const char* last, T... values) {
        if (Since(first) && FVersion <= last)
            Put(values...);
    }

    void Profile(const char* code, const char* type, double width) {
        Put(code, "Bar\r\nWhite", "Old 70", "White", "01", "Alb", type);
        Put(width, width - 20, width - 15, 50.0, 12.0, 0.0, 3.0, 0.0);
        From("2.2", 0x112233, 0x445566);
        From("2.4", false, false, false, false, 0.0, 0.0);
        From("4.0.00", "W101\r\nWelded", "W101\r\nWelded");
        Only("2.4", "3.3.24", 0, 0);
        From("3.0.04", "OZ.30x28");
        From("3.2.03", "Steel", false, 0.0, 0.0, 0.0);
        From("4.0.00", false, 5);
        From("4.0.20", 0, 0, 0, "", "", 0.0, 0.0, 4.0, 5.0);
    }

    void Variables() { Put(1, true, "Cost", "Costs", "1+1", 2.0, false); }

    void Accessories(int count) {
        Put(count);
        if (Since("3.1.00")) {
            Put(false, false);
            Variables();
        }
        for (int i = 0; i < count; ++i) {
            Put(2.0, i == 0 ? "Trickle vent" : "Plas\xE3 \xFE\xE2n\xFE\x61ri",
                "ProcentRabat=12.5\r\nA note", 0.0, 0.0, false);
            From("3.0", i == 0 ? "VENT" : "", "");
            From("3.3.21", "");
            From("4.0.00", "");
            From("4.0.20", 0);
        }
    }

    void SideProfile(int opening) {
        if (opening == Light)
            Profile("B70.201", "CcvInt", 78);
        else
            Profile("B70.101", "Toc", 66);
    }

    void Shape(int opening, double left, double width) {
        const bool isDivided = opening == Root;
        Put(FIsShaped);
        if (!FIsShaped)
            return;
        Put(4);
        const double margin = opening == Light ? 58 : 0;
        const double right = left + width - margin, top = margin, bottom = 1200 - margin;
        left += margin / 2;
        for (const auto& [x, y] :
             {std::pair{left, top}, {right, top}, {right, bottom}, {left, bottom}}) {
            Put(false, x, y, 0.0);
            SideProfile(opening);
            Put(false, 90.0);
        }
        const int hinges = opening == Light ? 1 : -1;
        Put(hinges, hinges, int(isDivided));
        if (isDivided) {
            Put(400.0, 0, 2, 0, 2, 0, 2);
            for (const double x : {400.0, 420.0, 380.0})
                Put(x, 0.0, x, 1200.0);
            Put(90.0, 90.0);
            Profile("B70.301", "Bandou", 40);
        }
        From("2.3", isDivided ? 0 : -1);
    }

    /// Of a window with a fixed light beside a sash.
    enum TOpening { Root = 1, Fixed, SashHolder, Light };

    void Opening(TOpening number, double left, double width) {
        Put(int(number), left, 0.0, width, 1200.0, TByte(number == Root ? 1 : 2));
        if (number == Root) {
            Put(2, 1, 400.0, 600.0, 1, 2, 3, -1, 0);
            Profile("B70.301", "Bandou", 40);
        } else {
            Put(0, -1, -1, number == SashHolder ? 2 : -1, -1);
        }
        Put(TByte(number == SashHolder ? 4 : 0), true);
        Only("2.0", "2.7", "Old 70");
        Put(number == Fixed || number == SashHolder ? 1 : -1,
            number == Root ? 1 : (number == Light ? 2 : -1));
        for (int side = 0; side < 4; ++side)
            SideProfile(number);
        Put(1, "pane");
        From("2.6", "4-16-4 LowE");
        Put("", "Black");
        From("3.1.00", "Standard");
        if (number == SashHolder)
            Put("OD", "Usa", "Zavora", "Multipoint");
        else
            Put("", "", "", "");
        Put(true, 0xFFEEDD);
        Shape(number, left, width);
        From("2.3", number == Light);
        if (number == Light && Since("2.3")) {
            Put("SP18", "Bar 18", TByte(0), 9.0);
            for (int colour = 0; colour < 3; ++colour)
                Put("White", "01", "Alb", 0xFFFFFF);
            Put(1, 500.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0, true);
        }
        const bool hasSet = number == SashHolder && !FTables.HardwareSet.isEmpty();
        From("3.0", hasSet);
        if (hasSet)
            From("3.0", FTables.HardwareSet);
        From("3.0.28", hasSet, 0);
        From("4.0.08", 24, true);
    }

    void Frame(int number, int root, int holder) {
        Put(number, 0.0, 0.0, 0.0, 0.0, root, holder);
        for (int profiles = Since("2.4") ? 1 : 4; profiles > 0; --profiles)
            Profile("", "", 0);
    }

    void Additions() {
        Only("2.5", "4.0.20", 0.0, 0.0);
        for (int side = 0; side < 4 && Since("2.5"); ++side) {
            From("4.1.02", int(side == 0));
            if (side == 0 || !Since("4.1.02"))
                Profile(side == 0 ? "B70.601" : "", "AdausToc", 30);
            if (side == 0)
                From("4.1.02", true);
        }
        From("2.5", TByte(2), TByte(0), TByte(0), TByte(2));
        Only("2.7", "2.7", 0.0, 0.0);
    }

    void Prices() {
        if (Since("3.0")) {
            Put(false, "Price = 1");
            Variables();
            Put(36526.5);
        }
        From("4.0.00", "");
        From("3.0.04", "F1");
    }

    void Window(int position) {
        Put("Door", 4, 2, 3, 1, 2, 3, 4, 1, 1, 2, 4, 2, 1, 0, 0.0, 0, 0.0, 1000.0, 1200.0, "White",
            Series);
        Put("Black", "Black", 0);
        From("2.6", "4-16-4 LowE");
        Put("Screws", "Front\r\nDR1", "Kitchen", 0, 3);
        Opening(Root, 0, 1000);
        Opening(Fixed, 0, 400);
        Opening(SashHolder, 400, 600);
        Opening(Light, 400, 600);
        Put(1);
        Frame(1, Root, -1);
        Frame(2, Light, SashHolder);
        Accessories(0);
        Put(position);
        From("2.4", false);
        Additions();
        Prices();
        From("3.1.00", "Standard\r\nBrown");
        From("3.2.03", true, TByte(0));
        From("3.3.24", false);
        Only("4.0.00", "4.0.00", false);
        From("4.0.06", "");
        From("4.0.00", "Remark");
        From("4.0.08", 24, true);
        From("4.0.20", 0, 100);
    }

    void Panel() {
        Put(0);
        Window(2001);
        Put(1, 0);
        Profile("B70.501", "Imbinare", 20);
        Put(20.0, 1200.0, 0.0, 1030.0, TByte(1), 1, "Hall", "Screws", 0);
        From("2.6", "");
        Put("Old 70", "White", 2);
        Only("2.0", "2.7", 0.0, 0.0);
        Accessories(0);
        Put(2, 2001);
        Prices();
        From("3.2.03", true, TByte(0));
        Only("4.0.00", "4.0.00", false);
        From("4.0.06", "");
        From("4.0.00", "Remark");
        From("4.0.08", 24, true);
    }

    void Order() {
        From("3.2.03", 36526.0, "OFFER");
        From("4.0.06", "Catalogue");
        From("4.0.20", FTables.Miscellany);
        From("3.0", true, "Obs", "Street", "Post", "Town", "Land", 36526.5, 36527.0, 36528.0);
        From("3.0", "Mr", "Pop", "Ion\r\nC12", "1", "2", "3", "@", "Street", "Post", "Town",
             "Land");
        From("3.2.03", 36000.0);
        Put(1, 0);
        Window(1);
        Only("2.0", "2.3", 0);
        Put("C:\\Orders\\Pop.cfu");
        From("3.0.11", "ana");
        From("4.0.00", 77);
        Put("Popescu");
        Only("2.4", "3.1.05", "CL", 5);
        From("3.2.03", "CL5");
        From("2.4", 9);
        From("3.2.03", "Ion", "INT");
        Only("3.1.03", "3.1.05", "ABCDEFGHIJKLMNOPQRST");
        From("3.1.05", "S1", "Seller", "Phone");
        Only("2.0", "2.3", "", "");
        Put("", "", "", "", "");
        From("2.6", "4-16-4 LowE");
        Put(0, "White", "Screws", Series, 5.0, 2.5);
        From("3.2.03", true);
        Put(1, 0);
        Panel();
        Accessories(2);
        Put(2);
        From("2.1", "Black", "Grey");
        From("3.0", FTables.Consumption, FTables.GlassPictures, "Price = 2", "Retail", 36526.0);
        From("4.0.00", "");
        From("3.1.00", "Standard");
        From("3.2.03", TByte(1));
        From("3.3.13", true);
        From("4.0.08", 24, true);
        Put("{\\rtf1 Dear \xDEiriac}", "Regards");
    }

    QByteArray FVersion; ///< such texts compare as their versions do
    bool FIsShaped;
    TBinaryTables FTables;
};

} // namespace

QByteArray BinaryOrder(const QByteArray& tag, bool isShaped, const TBinaryTables& tables) {
    return TBinaryOrderWriter(tag, isShaped, tables).Bytes;
}

TBinaryTables FilledTables() {
    const QByteArray elements =
        TablePacket("Pozitie I, Cod_Mag S50, Cantitate F", {{1, "A", 2}, {1, "A", 3}});
    return {.Miscellany = TablePacket(
                "Variabila S100, ValFloat F, ValStr S200, ValBlob G",
                {{"ValutaBaza", {}, "EUR"},
                 {"FValoareTotala", 1234.5},
                 {"DataMontaj", 36530.25},
                 {"Client_CIF", {}, "RO1"},
                 {"FCodTipScurgere", {}, "DR2"},
                 {"FTipScurgere", {}, "Hidden"},
                 {"FConsumElement", {}, {}, elements},
                 {"FTabelValute", {}, {}, TablePacket("Denumire S3, Valoare F", {{"EUR", 4.9}})}}),
            .HardwareSet = TablePacket("ID I, Cod S30, Cantitate F", {{1, "LOCK", 2}}),
            .Consumption = TablePacket("Pozitie I, Cod_Mag S50, Cantitate F, Valuta S3",
                                       {{1, "A", 5, "0"}, {2, "B", 6, "RON"}}),
            .GlassPictures = TablePacket("Denumire S150, ImaginePlaca G",
                                         {{"4-16-4 LowE", QByteArray("picture")}})};
}
