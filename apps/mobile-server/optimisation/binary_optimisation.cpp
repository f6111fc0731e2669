#include "apps/mobile-server/optimisation/binary_optimisation.h"

#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"

#include <QtEndian>

namespace {

/// Sizes of values, in bytes.
constexpr int Flag = 1, Integer = 4, Int64 = 8, Real = 8;

/// 0 without a header that is known.
int VersionOf(const QByteArray& content) {
    for (int version = 2; version <= 7; ++version) {
        if (content.startsWith(QByteArray("\x09\0\0\0Barlux 0", 12) + QByteArray::number(version)))
            return version;
    }
    return 0;
}

/// Values follow each other without names, so those that nobody asks for are stepped over.
class TPlanReader {
public:
    TPlanReader(QByteArrayView content, int version) : FRest(content), FVersion(version) {}

    std::vector<TListaProfile> ReadPlan() {
        SkipTexts(1); // the header
        return ReadList(&TPlanReader::ReadProfile);
    }

private:
    TListaProfile ReadProfile();
    void ReadSettings(TListaProfile& profile);
    void ReadLaterSettings(TListaProfile& profile) const;
    TOptimizat ReadBar();
    TDeOptimizat ReadPiece();

    QByteArrayView Take(qint64 size) {
        if (size > FRest.size())
            throw EFormatError(ErrorText("The saved optimisation is damaged"));
        return std::exchange(FRest, FRest.sliced(size)).first(size);
    }
    template <class T>
    T Read() {
        return qFromLittleEndian<T>(Take(sizeof(T)).data());
    }
    bool ReadFlag() { return Read<quint8>() != 0; }
    QByteArrayView ReadBytes() { return Take(Read<quint32>()); }
    QString ReadText() { return QString::fromLatin1(ReadBytes()); }
    template <class T>
    std::vector<T> ReadList(T (TPlanReader::*read)()) {
        std::vector<T> items;
        for (auto left = Read<quint32>(); left > 0; --left)
            items.push_back((this->*read)());
        return items;
    }
    void Skip(int size) { Take(size); }
    void SkipTexts(int count) {
        while (count-- > 0)
            ReadBytes();
    }

    QByteArrayView FRest;
    int FVersion;
    QByteArrayView FNamedValues; ///< the table that the profile's last piece came with
};

TListaProfile TPlanReader::ReadProfile() {
    TListaProfile profile;
    SkipTexts(1); // series
    profile.Cod = ReadText();
    SkipTexts(4);                         // the machine's code, the colour twice, name
    Skip(Flag + Real + 3 * Int64 + Flag); // steel, allowance, stock
    ReadSettings(profile);
    FNamedValues = {};
    profile.Opti = ReadList(&TPlanReader::ReadBar);
    ReadLaterSettings(profile);
    Skip(4 * Real + 3 * Integer); // losses, offcuts and bars in all
    return profile;
}

void TPlanReader::ReadSettings(TListaProfile& profile) {
    profile.SetariCNC.Deb_GrosimeDisc = Read<double>();
    profile.SetariCNC.Deb_GrosimeDiscDubla = ReadFlag();
    TSetariProfile& setari = profile.Setari;
    setari.NrMinimBare = ReadFlag();
    Skip(Integer);
    setari.Domeniu2 = Read<qint32>();
    setari.LungMinCapeti = Read<qint32>();
    setari.OptimizareDubla = ReadFlag();
    setari.ComandaUtilaje = ReadFlag();
    Skip(Flag);
    setari.Grupare = ReadText();
}

/// Settings that came with version 7 stand with each piece, not with their profile.
void TPlanReader::ReadLaterSettings(TListaProfile& profile) const {
    if (FNamedValues.isEmpty())
        return;
    TClientDataSet values;
    values.LoadFromBytes(FNamedValues.toByteArray());
    const auto value = [&](const QString& name, const QString& column) {
        return values.Locate("Cod", name) ? values.FieldByName(column).Value() : QVariant();
    };
    const auto length = [&](const QString& name) {
        return int(std::clamp<double>(value(name, "ValFloat").toDouble(), INT_MIN, INT_MAX));
    };
    profile.SetariCNC.Deb_PierdereLaInceput = length("WS_PierdereLaInceput");
    profile.SetariCNC.Deb_PierdereLaSfarsit = length("WS_PierdereLaSfarsit");
    profile.Setari.CodBacSudura = value("WP_CodBacSudura", "ValString").toString();
}

TOptimizat TPlanReader::ReadBar() {
    TOptimizat bar;
    bar.Lung = Read<qint32>();
    Skip(Flag); // whether it is a whole bar
    bar.Profile = ReadList(&TPlanReader::ReadPiece);
    Skip(Real + Flag); // what is left of it
    return bar;
}

/// Pieces had no options yet.
TDeOptimizat TPlanReader::ReadPiece() {
    Skip(4 * Real);                 // lengths
    SkipTexts(1);                   // steel
    Skip(5 * Real);                 // its length, angles
    SkipTexts(2);                   // marks of the angles
    Skip(2 * Flag);                 // whether there are none
    SkipTexts(2);                   // position, handle
    Skip(Real);                     // width of the cut
    SkipTexts(8);                   // order, client and object
    Skip(Integer + Real + Integer); // offer, delivery, order
    if (FVersion >= 3)
        Skip(Integer); // production cycle
    SkipTexts(1);      // the order's own code
    Skip(Integer);     // drawer
    if (FVersion >= 6)
        Skip(Integer); // frame
    Skip(2 * Integer); // positions of object and window
    SkipTexts(2);      // picture, kind of profile
    if (FVersion >= 3)
        Skip(Integer); // the profile's number
    else
        SkipTexts(1);
    if (FVersion >= 4)
        Skip(Real); // length alongside
    if (FVersion >= 5) {
        Skip(2 * Integer);        // numbers of profile and element
        SkipTexts(3);             // hardware
        Skip(Integer + 8 * Real); // window, allowances at both ends
    }
    if (FVersion >= 7)
        FNamedValues = ReadBytes();
    return {};
}

} // namespace

std::vector<TListaProfile> ReadBinaryOptimisation(const QByteArray& content) {
    const int version = VersionOf(content);
    if (version == 0)
        return {};
    return TPlanReader(content, version).ReadPlan();
}
