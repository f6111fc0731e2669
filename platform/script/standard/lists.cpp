/*
 * Gives scripts TList, TStrings and TStringList, and loads and saves the latter two as text files.
 * The string functions read through Lines() and edit through Change(), so a list that stands for a
 * host's text stays in step with it. A list with Sorted set must keep the order of CompareLines,
 * because places in it are found by binary search: AddLine puts a line where it belongs, and
 * inserting or rewriting a line by position is refused. Much of the work is priced in steps, by
 * the items or characters it touches.
 */
#include "platform/base/code_pages.h"
#include "platform/base/files.h"
#include "platform/script/script_strings.h"
#include "platform/script/standard/standard.h"

#include <QStringDecoder>

namespace Scripting {
namespace {

using TLine = TScriptStrings::TLine;
using TLines = TScriptStrings::TLines;

// Objects are held as plain numbers, so removing an item or clearing the list does not free what
// it stands for.
struct THandleList {
    std::vector<qint64> Items;
};

/// Before an item goes into a list, which moves those behind it.
void SpendOnInsertion(TScriptCall& call, size_t count, size_t at) {
    // The size is checked as it will be after the insertion. The price grows with the items that
    // must move: at the front of 1600 items it is 8 + 100 steps, at the end 8.
    call.CheckSize(qint64(count) + 1);
    call.Spend(8 + qint64(count - at) / 16);
}

template <class TItems, class TTest>
qint64 FindIndex(TScriptCall& call, const TItems& items, TTest test) {
    // The price is half a step for each item passed over, so a match at index 10 costs 5. It is
    // charged after the search, when that distance is known. No match gives -1.
    const auto found = std::ranges::find_if(items, test);
    call.Spend((found - items.begin()) / 2);
    return found == items.end() ? -1 : found - items.begin();
}

template <class TItems>
void EraseAt(TScriptCall& call, TItems& items, qint64 index) {
    // The index must be checked first, since both the price and the iterator are computed from it.
    const size_t at = CheckedIndex(index, items.size());
    call.Spend(qint64(items.size() - at) / 16);
    items.erase(items.begin() + index);
}

void AddHandleList(TScriptLibrary& library) {
    const auto indexOf = [](TScriptCall& call, THandleList& list, qint64 item) {
        return FindIndex(call, list.Items, [&](qint64 other) { return other == item; });
    };
    // One more than the count is allowed as the limit, so that an index equal to the count
    // appends. Add relies on this when it passes the size as the index.
    const auto insert = [](TScriptCall& call, THandleList& list, qint64 index, qint64 item) {
        SpendOnInsertion(call, list.Items.size(), CheckedIndex(index, list.Items.size() + 1));
        list.Items.insert(list.Items.begin() + index, item);
    };
    library.AddClass<THandleList>("TList")
        .Method("constructor Create", [] { return std::make_unique<THandleList>(); })
        .Method("function Add(Item: TObject): Integer",
                [insert](TScriptCall& call, THandleList& list, qint64 item) {
                    insert(call, list, std::ssize(list.Items), item);
                    return list.Items.size() - 1;
                })
        .Method("procedure Insert(Index: Integer; Item: TObject)", insert)
        .Method("procedure Delete(Index: Integer)", [](TScriptCall& call, THandleList& list,
                                                       qint64 i) { EraseAt(call, list.Items, i); })
        .Method("function Remove(Item: TObject): Integer",
                [indexOf](TScriptCall& call, THandleList& list, qint64 item) {
                    const qint64 index = indexOf(call, list, item);
                    // An item that is not in the list is no error: the list stays as it is and the
                    // script gets -1. Only the first match is removed.
                    if (index >= 0)
                        EraseAt(call, list.Items, index);
                    return index;
                })
        .Method("procedure Clear", [](THandleList& list) { list.Items.clear(); })
        .Method("function IndexOf(Item: TObject): Integer", indexOf)
        .Property("Count: Integer", [](THandleList& list) { return list.Items.size(); })
        .Property(
            "Items[Index: Integer]: TObject; default",
            [](THandleList& list, qint64 i) {
                return list.Items[CheckedIndex(i, list.Items.size())];
            },
            [](THandleList& list, qint64 i, qint64 item) {
                list.Items[CheckedIndex(i, list.Items.size())] = item;
            });
}

// Sorting, the search in sorted lists and IndexOf share this comparison. They must agree on it, or
// a sorted list would no longer find its own lines.
int CompareLines(QStringView a, QStringView b) {
    return a.compare(b, Qt::CaseInsensitive);
}

const TLine& LineAt(TScriptStrings& list, qint64 index) {
    // The result points into the list's own lines, so it must be used before the list is changed
    // or its host's text is read anew.
    const TLines& lines = list.Lines();
    return lines[CheckedIndex(index, lines.size())];
}

// Inserting or rewriting a line at a given position could break the order that SortedPlace depends
// on. Deleting a line or setting its object cannot, so those skip this check.
void CheckUnsorted(const TScriptStrings& list) {
    if (list.Sorted)
        throw Exception("Operation not allowed on sorted list");
}

/// Before the lines are read as one text, or all looked at.
void SpendOnLines(TScriptCall& call, TScriptStrings& list) {
    // Two characters more for each line stand for the CR LF that Text() adds: "ab" and "c" count
    // as 7.
    qint64 size = 0;
    for (const TLine& line : list.Lines())
        size += line.Text.size() + 2;
    call.CheckSize(size);
    call.Spend(size / 4);
}

/// Where the text is or would go in a sorted list, and whether it is there.
std::pair<qint64, bool> SortedPlace(TScriptStrings& list, const QString& text) {
    // Needs lines in the order of CompareLines. The place is that of the first line not less than
    // the text: among a, B, b, c the text "b" gives 1 and true, while "bb" gives 3 and false. An
    // empty list gives 0 and false.
    const TLines& lines = list.Lines();
    const auto place = std::partition_point(lines.begin(), lines.end(), [&](const TLine& line) {
        return CompareLines(line.Text, text) < 0;
    });
    return {place - lines.begin(), place != lines.end() && CompareLines(place->Text, text) == 0};
}

void PutLine(TScriptCall& call, TScriptStrings& list, qint64 index, const TLine& line) {
    // Index and size are checked inside Change, against lines just brought up to date with the
    // host. An exception from the checks leaves before the insertion and before the host's text is
    // written.
    list.Change([&](TLines& lines) {
        SpendOnInsertion(call, lines.size(), CheckedIndex(index, lines.size() + 1));
        lines.insert(lines.begin() + index, line);
    });
}

void InsertLine(TScriptCall& call, TScriptStrings& list, qint64 index, const QString& text,
                qint64 object) {
    CheckUnsorted(list);
    PutLine(call, list, index, {text, object});
}

qint64 AddLine(TScriptCall& call, TScriptStrings& list, const QString& text, qint64 object) {
    // An unsorted list takes the line at its end and does not look for duplicates. In a sorted
    // list of a and c, "b" goes to 1, while "A" meets the existing a: Ignore returns 0 and adds
    // nothing, Accept inserts in front of it, and Error throws.
    const auto [index, isThere] =
        list.Sorted ? SortedPlace(list, text) : std::pair<qint64, bool>(list.Lines().size(), false);
    if (isThere && list.Duplicates == TScriptStrings::TOnDuplicate::Error)
        throw Exception("String list does not allow duplicates");
    if (!isThere || list.Duplicates == TScriptStrings::TOnDuplicate::Accept)
        PutLine(call, list, index, {text, object});
    return index;
}

void DeleteLine(TScriptCall& call, TScriptStrings& list, qint64 index) {
    list.Change([&](TLines& lines) { EraseAt(call, lines, index); });
}

void SetLine(TScriptStrings& list, qint64 index, const QString& text) {
    CheckUnsorted(list);
    list.Change([&](TLines& lines) { lines[CheckedIndex(index, lines.size())].Text = text; });
}

void SortLines(TScriptCall& call, TScriptStrings& list) {
    SpendOnLines(call, list);
    call.Spend(std::ssize(list.Lines()) * 20);
    // A stable sort leaves lines that differ only in case in the order they had, and objects move
    // along with their lines.
    list.Change([](TLines& lines) {
        std::ranges::stable_sort(
            lines, [](const TLine& a, const TLine& b) { return CompareLines(a.Text, b.Text) < 0; });
    });
}

/// A sorted list takes them by its own rules.
void ReplaceLines(TScriptCall& call, TScriptStrings& list, TLines fresh) {
    // The new lines come by value, because they may be this very list's own, as when a list is
    // assigned to itself; clearing it first would otherwise empty them too. A sorted list is
    // cleared and filled line by line through AddLine: b, a, B becomes a, b if duplicates are
    // ignored.
    call.Spend(std::ssize(fresh) * 8);
    list.Change([&](TLines& lines) { lines = list.Sorted ? TLines() : fresh; });
    if (list.Sorted)
        for (const TLine& line : fresh)
            AddLine(call, list, line.Text, line.Object);
}

QString WholeText(TScriptCall& call, TScriptStrings& list) {
    SpendOnLines(call, list);
    return list.Text();
}

void SetWholeText(TScriptCall& call, TScriptStrings& list, const QString& text) {
    call.CheckSize(text.size());
    call.Spend(text.size() / 4);
    // A temporary list without a host does the splitting, so the target is changed only by
    // ReplaceLines and a sorted one still gets its order.
    TScriptStrings split;
    split.SetText(text);
    ReplaceLines(call, list, split.Lines());
}

qint64 IndexOfName(TScriptCall& call, TScriptStrings& list, const QString& name) {
    // The first equals sign must stand right behind the name: in "Colour=red" it is at 6, so
    // "colour" matches and "Col" does not. A name that itself contains an equals sign finds
    // nothing.
    return FindIndex(call, list.Lines(), [&](const TLine& line) {
        return line.Text.indexOf(u'=') == name.size() &&
               line.Text.startsWith(name, Qt::CaseInsensitive);
    });
}

QString NamedValue(TScriptCall& call, TScriptStrings& list, const QString& name) {
    // An absent name and a name with nothing behind its equals sign both give an empty text.
    const qint64 index = IndexOfName(call, list, name);
    return index < 0 ? QString() : LineAt(list, index).Text.mid(name.size() + 1);
}

void SetNamedValue(TScriptCall& call, TScriptStrings& list, const QString& name,
                   const QString& value) {
    const qint64 index = IndexOfName(call, list, name);
    call.CheckSize(name.size() + value.size());
    call.Spend((name.size() + value.size()) / 4);
    // An empty value removes the line instead of storing "name=". On a sorted list a new name gets
    // its place through AddLine, but replacing an existing value throws in SetLine.
    if (value.isEmpty()) {
        if (index >= 0)
            DeleteLine(call, list, index);
    } else if (index < 0)
        AddLine(call, list, name + u'=' + value, 0);
    else
        SetLine(list, index, name + u'=' + value);
}

QString CommaText(TScriptCall& call, TScriptStrings& list) {
    SpendOnLines(call, list);
    QStringList items;
    for (const TLine& line : list.Lines()) {
        // A single empty line is quoted, since without quotes the result would be empty and read
        // back as no lines at all. Blanks, control characters, commas and quotes also call for
        // quoting, with inner quotes doubled: c"d becomes "c""d".
        const bool needsQuotes = (line.Text.isEmpty() && list.Lines().size() == 1) ||
                                 std::ranges::any_of(line.Text, [](QChar c) {
                                     return c <= u' ' || c == u',' || c == u'"';
                                 });
        items << (needsQuotes ? u'"' + QString(line.Text).replace("\"", "\"\"") + u'"' : line.Text);
    }
    return items.join(u',');
}

TLines SplitCommaText(const QString& text) {
    TLines lines;
    qsizetype at = 0;
    const auto isAt = [&](QChar c) { return at < text.size() && text[at] == c; };
    const auto skipBlanks = [&] {
        while (at < text.size() && text[at] <= u' ')
            ++at;
    };
    // Outside quotes, blanks part items just as commas do: a b,"c d" gives a, b and c d. Each pass
    // moves forward by at least one character, even when an item is empty, as in front of the
    // comma in ",a".
    for (skipBlanks(); at < text.size();) {
        QString& item = lines.emplace_back().Text;
        // At a quote the condition steps past it and looks at the next character. A second quote
        // is added as one and the item goes on; otherwise the loop ends just behind the closing
        // quote. A quote that is not closed takes the rest of the text.
        if (isAt(u'"')) {
            // A quote ends the item unless another one follows it.
            for (++at; at < text.size() && (text[at] != u'"' || (++at, isAt(u'"'))); ++at)
                item += text[at];
        } else
            while (at < text.size() && text[at] > u' ' && text[at] != u',')
                item += text[at++];
        skipBlanks();
        if (isAt(u',')) {
            ++at;
            skipBlanks();
            // A comma at the very end announces one more item, an empty one: "a," gives a and an
            // empty line.
            if (at == text.size())
                lines.emplace_back();
        }
    }
    return lines;
}

QString DecodeTextFile(const QByteArray& bytes, int codePage) {
    // A byte order mark decides the encoding, and without one UTF-8 is tried. Bytes that do not
    // fit it, such as a lone 0xE9 between ASCII letters, make the script's code page take over.
    QStringDecoder decoder(QStringDecoder::encodingForData(bytes).value_or(QStringDecoder::Utf8));
    // The decoder runs only on conversion to QString, so the type must be spelled out here for
    // hasError() to have something to report.
    const QString text = decoder(bytes);
    return decoder.hasError() ? DecodeText(bytes, codePage) : text;
}

void AddStringsMethods(TScriptClass<TScriptStrings>& strings) {
    strings
        .Method("function Add(S: String): Integer",
                [](TScriptCall& call, TScriptStrings& list, const QString& s) {
                    return AddLine(call, list, s, 0);
                })
        .Method("function AddObject(S: String; Item: TObject): Integer", AddLine)
        .Method("procedure Insert(Index: Integer; S: String)",
                [](TScriptCall& call, TScriptStrings& list, qint64 index, const QString& s) {
                    InsertLine(call, list, index, s, 0);
                })
        .Method("procedure InsertObject(Index: Integer; S: String; Item: TObject)", InsertLine)
        .Method("procedure Delete(Index: Integer)", DeleteLine)
        .Method("procedure Clear", [](TScriptStrings& list) { list.SetText({}); })
        .Method("procedure Assign(Source: TStrings)",
                [](TScriptCall& call, TScriptStrings& list, TScriptStrings& source) {
                    ReplaceLines(call, list, source.Lines());
                })
        .Method("function IndexOf(S: String): Integer",
                [](TScriptCall& call, TScriptStrings& list, const QString& s) {
                    // Comparing lengths first spares the full comparison for lines that cannot
                    // match.
                    return FindIndex(call, list.Lines(), [&](const TLine& line) {
                        return line.Text.size() == s.size() && CompareLines(line.Text, s) == 0;
                    });
                })
        .Method("function IndexOfName(Name: String): Integer", IndexOfName)
        .Method("function IndexOfObject(Item: TObject): Integer",
                [](TScriptCall& call, TScriptStrings& list, qint64 object) {
                    return FindIndex(call, list.Lines(),
                                     [&](const TLine& line) { return line.Object == object; });
                })
        .Method("procedure LoadFromFile(FileName: String)",
                [](TScriptCall& call, TScriptStrings& list, const QString& file) {
                    SetWholeText(call, list,
                                 DecodeTextFile(ReadWholeFile(file), call.Locale().CodePage));
                })
        .Method("procedure SaveToFile(FileName: String)",
                [](TScriptCall& call, TScriptStrings& list, const QString& file) {
                    // The whole text is checked, joined and encoded before the file is touched, so
                    // an exception on the way leaves the old file in place.
                    ReplaceFile(file, EncodeText(WholeText(call, list), call.Locale().CodePage));
                });
}

void AddStringsProperties(TScriptClass<TScriptStrings>& strings) {
    strings.Property("Count: Integer", [](TScriptStrings& list) { return list.Lines().size(); })
        .Property(
            "Strings[Index: Integer]: String; default",
            [](TScriptStrings& list, qint64 index) { return LineAt(list, index).Text; }, SetLine)
        .Property(
            "Objects[Index: Integer]: TObject",
            [](TScriptStrings& list, qint64 index) { return LineAt(list, index).Object; },
            [](TScriptStrings& list, qint64 index, qint64 object) {
                // Allowed on sorted lists as well, because objects play no part in the order.
                list.Change(
                    [&](TLines& all) { all[CheckedIndex(index, all.size())].Object = object; });
            })
        .Property("Names[Index: Integer]: String",
                  [](TScriptStrings& list, qint64 index) {
                      const QString& line = LineAt(list, index).Text;
                      // Without an equals sign indexOf gives -1, for which left() would return the
                      // whole line; raised to 0 it gives an empty name.
                      return line.left(std::max<qsizetype>(line.indexOf(u'='), 0));
                  })
        .Property("Values[Name: String]: String", NamedValue, SetNamedValue)
        .Property("Text: String", WholeText, SetWholeText)
        .Property("CommaText: String", CommaText,
                  [](TScriptCall& call, TScriptStrings& list, const QString& text) {
                      // Charged by the length of the text before it is split. ReplaceLines then
                      // adds its own price for the lines.
                      call.Spend(text.size() / 2);
                      ReplaceLines(call, list, SplitCommaText(text));
                  });
}

} // namespace

void AddListClasses(TScriptLibrary& library) {
    AddHandleList(library);
    auto strings = library.AddClass<TScriptStrings>("TStrings", "TPersistent");
    AddStringsMethods(strings);
    AddStringsProperties(strings);

    // The order must match TOnDuplicate, as the Duplicates property exchanges plain numbers with
    // scripts.
    library.AddEnumeration({"dupIgnore", "dupAccept", "dupError"});
    library.AddClass<TScriptStrings>("TStringList", "TStrings")
        .Method("constructor Create",
                [](TScriptCall& call) {
                    // TStrings and TStringList share one C++ class, so the script class of the new
                    // object is named explicitly.
                    return call.Script.Give(std::make_unique<TScriptStrings>(), "TStringList");
                })
        .Method("procedure Sort", SortLines)
        .Method("function Find(S: String; var Index: Integer): Boolean",
                [](TScriptStrings& list, const QString& s, TScriptValue& index) {
                    // Index is set even when the text is not found; it then tells where the text
                    // would go.
                    const auto [place, isThere] = SortedPlace(list, s);
                    index = place;
                    return isThere;
                })
        .Property("Sorted: Boolean", &TScriptStrings::Sorted,
                  [](TScriptCall& call, TScriptStrings& list, bool sorted) {
                      // The lines are sorted before the flag is set, because from then on searches
                      // and insertions count on the order. Switching it off leaves the lines as
                      // they are, and duplicates already in the list stay.
                      if (sorted && !list.Sorted)
                          SortLines(call, list);
                      list.Sorted = sorted;
                  })
        .Property("Duplicates: Integer", &TScriptStrings::Duplicates);
}

} // namespace Scripting
