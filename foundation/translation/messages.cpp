/*
 * Holds the program's messages in the current language and maps words of the data to them. The
 * tables refer to texts by member pointer, so Translate can refill each string in place and the
 * word lookups see the new language at once. FormatText fills values into such a text, and
 * SourceTexts lists the names with their Romanian originals.
 */
#include "foundation/translation/messages.h"

#include "foundation/translation/internal/translations.h"

#include <QStringList>

namespace {

// The name serves as key into the translations and the member pointer tells where the result goes,
// which makes Translate a plain loop.
struct TMessage {
    const char* Name;
    QString TOVTrsStringsV2::*Text;
    QStringView Romanian;
};

constexpr TMessage Messages[] = {
#define MESSAGE(name, romanian) {#name, &TOVTrsStringsV2::name, u"" romanian},
#include "foundation/translation/texts/messages.inc"
#undef MESSAGE
};

/// A word of the data, in Romanian, and the message that says what users read.
struct TWord {
    QStringView Romanian;
    QString TOVTrsStringsV2::*Label;
};

// Word and message name need not match: Bagheta is shown with vtpSipca and BandouFaraBg with
// vtpBandouCFaraBg, so a label cannot be derived from the word.
constexpr TWord ProfileTypes[] = {
    {u"Accesoriu", &TOVTrsStringsV2::vtpAccesoriu},
    {u"AdausToc", &TOVTrsStringsV2::vtpAdausToc},
    {u"Bagheta", &TOVTrsStringsV2::vtpSipca},
    {u"Bandou", &TOVTrsStringsV2::vtpBandou},
    {u"BandouC", &TOVTrsStringsV2::vtpBandouC},
    {u"BandouFaraBg", &TOVTrsStringsV2::vtpBandouCFaraBg},
    {u"BandouT", &TOVTrsStringsV2::vtpBandouT},
    {u"Cercevea", &TOVTrsStringsV2::vtpCercevea},
    {u"CerceveaBandou", &TOVTrsStringsV2::vtpCerceveaBandou},
    {u"CerceveaExt", &TOVTrsStringsV2::vtpCerceveaExt},
    {u"CerceveaExtFaraBg", &TOVTrsStringsV2::vtpCerceveaExtFaraBg},
    {u"CerceveaFaraBg", &TOVTrsStringsV2::vtpCerceveaFaraBg},
    {u"CerceveaInversor", &TOVTrsStringsV2::vtpCerceveaInversor},
    {u"ElementImbinare", &TOVTrsStringsV2::vtpElementImbinare},
    {u"Feronerie", &TOVTrsStringsV2::vtpFeronerie_DimDebGen},
    {u"Imbinare", &TOVTrsStringsV2::vtpImbinare},
    {u"Imbinare135", &TOVTrsStringsV2::vtpImbinare135},
    {u"Imbinare90", &TOVTrsStringsV2::vtpImbinare90},
    {u"ImbinareVar", &TOVTrsStringsV2::vtpImbinareVar},
    {u"Lacrimar", &TOVTrsStringsV2::vtpLacrimar},
    {u"Otel", &TOVTrsStringsV2::vtpOtel},
    {u"PrSupBagheta", &TOVTrsStringsV2::vtpPrSupSipca},
    {u"Prag", &TOVTrsStringsV2::vtpPrag},
    {u"PragAuto", &TOVTrsStringsV2::vtpPragAuto},
    {u"PragNul", &TOVTrsStringsV2::vtpPragNul},
    {u"ProfilAuxiliar", &TOVTrsStringsV2::vtpProfilAuxiliar},
    {u"ProfilPlacare", &TOVTrsStringsV2::vtpProfilPlacare},
    {u"Spros", &TOVTrsStringsV2::vtpSpros},
    {u"SprosExt", &TOVTrsStringsV2::vtpSprosExt},
    {u"SprosInt", &TOVTrsStringsV2::vtpSprosInt},
    {u"SprosT", &TOVTrsStringsV2::vtpSprosT},
    {u"SprosT_C", &TOVTrsStringsV2::vtpSprosT_C},
    {u"Stulp", &TOVTrsStringsV2::vtpStulp},
    {u"TipAdausToc", &TOVTrsStringsV2::vtpTipAdausToc},
    {u"TipBandou", &TOVTrsStringsV2::vtpTipBandou},
    {u"TipImbinare", &TOVTrsStringsV2::vtpTipImbinare},
    {u"TipStulp", &TOVTrsStringsV2::vtpTipStulp},
    {u"Toc", &TOVTrsStringsV2::vtpToc},
};

constexpr TWord ItemTypes[] = {
    {u"Fereastra", &TOVTrsStringsV2::toFereastra},
    {u"Usa", &TOVTrsStringsV2::toUsa},
    {u"UsaBalcon", &TOVTrsStringsV2::toUsaBalcon},
    {u"Panou", &TOVTrsStringsV2::toPanou},
};

constexpr TWord Units[] = {
    {u"buc", &TOVTrsStringsV2::rsUM_BUC}, {u"ml", &TOVTrsStringsV2::rsUM_ML},
    {u"mp", &TOVTrsStringsV2::rsUM_MP},   {u"mc", &TOVTrsStringsV2::rsUM_MC},
    {u"per", &TOVTrsStringsV2::rsUM_PER},
};

// Count is deduced from the table passed in, so one function serves tables of different lengths.
// The comparison respects letter case, and an unknown word comes back as it is.
template <size_t Count>
QString LabelOf(const TOVTrsStringsV2& messages, const TWord (&words)[Count], const QString& word) {
    for (const TWord& known : words)
        if (known.Romanian == word)
            return messages.*known.Label;
    return word;
}

} // namespace

TOVTrsStringsV2::TOVTrsStringsV2() {
    // Empty translations leave the texts in Romanian, so the fields are filled before an engine
    // loads a table.
    Translate({});
}

TOVTrsStringsV2::~TOVTrsStringsV2() = default;

void TOVTrsStringsV2::Translate(const TTranslations& translations) {
    for (const TMessage& message : Messages)
        this->*message.Text =
            translations.Translate(QLatin1String(message.Name), message.Romanian.toString());
    // Labels follow in the same call, which keeps messages and column names in one language.
    FTrsFN.Translate(translations);
}

QString TOVTrsStringsV2::TraduceTipProfilDinRO(const QString& profileType) const {
    return LabelOf(*this, ProfileTypes, profileType);
}

QString TOVTrsStringsV2::TraduceTipProfilInRO(const QString& label) const {
    // Table order decides when two types read alike in the current language: the first one is
    // answered.
    for (const TWord& type : ProfileTypes)
        if (this->*type.Label == label)
            return type.Romanian.toString();
    return label;
}

QString TOVTrsStringsV2::TraduceTipFerUsaDinRO(const QString& itemType) const {
    return LabelOf(*this, ItemTypes, itemType);
}

QString TOVTrsStringsV2::TraduceUM_DinRO(const QString& unit) const {
    return LabelOf(*this, Units, unit);
}

QString TOVTrsStringsV2::TraduceMesajServerBD(int code, const QString& serverMessage,
                                              const QString& supplierCode) const {
    if (code == 55)
        return "55: " + FormatText(rsMesajServerBD55, {supplierCode});
    if (code == -1 && serverMessage.isEmpty())
        return "-1 The server returned an empty or invalid content";
    return serverMessage;
}

// Copies the text piece by piece and searches for the next place in the original only, from done
// onwards, so a %s inside a value is left alone: "%s: %s!" with "a%s" and "b" gives "a%s: b!".
// Places without a value stay as %s, and values without a place are dropped.
QString FormatText(const QString& text, const QStringList& values) {
    QString filled;
    qsizetype done = 0;
    for (const QString& value : values) {
        const qsizetype place = text.indexOf("%s", done);
        if (place < 0)
            break;
        filled += QStringView(text).mid(done, place - done);
        filled += value;
        done = place + 2;
    }
    return filled + text.mid(done);
}

std::vector<TSourceText> SourceTexts() {
    std::vector<TSourceText> texts;
    for (const TMessage& message : Messages)
        texts.push_back({message.Name, message.Romanian.toString()});
// The list is expanded once more here, since the table of labels is private to field_labels.cpp.
// The prefix rsNC_ must match the one that Translate looks up there.
#define FIELD_LABEL(fieldName, romanian)                                                           \
    texts.push_back({"rsNC_" #fieldName, QStringLiteral(romanian)});
#include "foundation/translation/texts/field_labels.inc"
#undef FIELD_LABEL
    return texts;
}
