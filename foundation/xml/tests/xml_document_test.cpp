/*
 * Checks the XML document through its public methods: the exact text it writes, the way back from
 * text to tree, forms that other programs write, and the errors for damaged text and unfit names.
 * Most tests build or read a small document and compare strings. Failure is tested as closely as
 * success, since a failed reading must give the right message and leave the old tree in place.
 */
#include "foundation/xml/xml_document.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

namespace {

// The message of the error, or a null string when the text is read without one. Exceptions of
// other types pass through and fail the test.
QString ErrorOf(const QByteArray& text) {
    TOVXMLDocument document;
    try {
        document.LoadFromStream(text);
    } catch (const EFormatError& error) {
        return error.Message();
    }
    return {};
}

} // namespace

TEST(XMLDocument, WritesBothForms) {
    TOVXMLDocument document;
    // Without a root there is nothing to write, not even the declaration.
    EXPECT_EQ(document.SaveToStream(true), QByteArray());
    TOVXMLNode* root = document.AddChild("Base");
    root->SetAttribute("Ver", "1");
    root->SetAttribute("0", "a<b\r\n\"ă'&>");
    // Replaces the first value and adds no second attribute. In the output "0" stands before
    // "Ver", because attributes are ordered by name and not by the time they were set.
    root->SetAttribute("Ver", "2");
    root->AddChild("Empty");
    root->AddChild("Text")->SetText("x & y");
    EXPECT_EQ(document.SaveToStream(true),
              QByteArray("<?xml version=\"1.0\" encoding=\"utf-8\"?>\r\n"
                         "<Base 0=\"a&lt;b&#xD;&#xA;&quot;ă&apos;&amp;&gt;\" Ver=\"2\">\r\n"
                         "  <Empty/>\r\n"
                         "  <Text>x &amp; y</Text>\r\n"
                         "</Base>"));
    EXPECT_EQ(document.SaveToString(),
              QString("<?xml version=\"1.0\" encoding=\"utf-8\"?>"
                      "<Base 0=\"a&lt;b&#xD;&#xA;&quot;ă&apos;&amp;&gt;\" Ver=\"2\">"
                      "<Empty/><Text>x &amp; y</Text></Base>"));
}

TEST(XMLDocument, ReadsWhatItWrites) {
    // The mark comes first because QString::fromUtf8 drops it there, and the parser has to put it
    // back.
    QString everyCharacter = QChar(QChar::ByteOrderMark);
    // Covers the control characters, the five letters with named entities, and letters of one and
    // two bytes.
    for (int code = 1; code < 0x300; ++code)
        everyCharacter += QChar(code);
    // A character of four bytes in UTF-8 and two units in QString.
    everyCharacter += QString::fromUtf8("\xF0\x9F\x9A\xAA");

    TOVXMLDocument document;
    TOVXMLNode* root = document.AddChild("Base");
    root->SetAttribute("_1", everyCharacter);
    root->AddChild("FCuloare")->SetText(everyCharacter);
    // A lone blank must survive, as this element has no children.
    root->AddChild("FCuloare")->SetText(" ");
    for (bool readable : {false, true}) {
        TOVXMLDocument copy;
        copy.LoadFromStream(document.SaveToStream(readable));
        const TOVXMLNode& base = *copy.GetRoot();
        EXPECT_EQ(base.GetAttribute("_1"), everyCharacter);
        // In the readable form line breaks and indents surround the children; they must not turn
        // up as text of the root.
        EXPECT_EQ(base.Text(), QString());
        ASSERT_EQ(base.Count(), 2);
        EXPECT_EQ(base.FindNode("FCuloare")->Text(), everyCharacter);
        EXPECT_EQ(base.GetNode(1)->Text(), QString(" "));
        // Names are compared with regard to case.
        EXPECT_FALSE(base.FindNode("fculoare"));
        EXPECT_FALSE(base.HasAttribute("2"));
    }
}

TEST(XMLDocument, ReadsOtherWritersForms) {
    TOVXMLDocument document;
    // Has a byte order mark, single quotes, blanks around "=" and before ">", a document type, and
    // comments before, in and after the root.
    document.LoadFromStream(
        "\xEF\xBB\xBF<?xml version='1.0'?>\n<!-- <a> -->\n"
        "<!DOCTYPE a [ <!ENTITY b \"c\"> ]>\n"
        "<a z = 'say \"hi\"' b=\"&#65;&#x1F6AA;\" >one<!-- no --><![CDATA[<&]]> "
        "two</a >\n<!-- end -->\n");
    const TOVXMLNode& root = *document.GetRoot();
    EXPECT_EQ(root.GetAttribute("z"), QString("say \"hi\""));
    EXPECT_EQ(root.GetAttribute("b"), QString::fromUtf8("A\xF0\x9F\x9A\xAA"));
    // Three pieces joined: "one" before the comment, "<&" from the CDATA section, where nothing is
    // decoded, and " two" after it.
    EXPECT_EQ(root.Text(), QString("one<& two"));
}

TEST(XMLDocument, TellsWhatIsDamaged) {
    const QString parseError = "Parse error";
    // The first two texts lack an inner end tag, and the message names that element. The one with
    // a null byte gives its length, 14, or it would end at that byte. The last opens a million
    // elements and must fail at the depth limit without exhausting the stack.
    const struct {
        QByteArray Text;
        QString Error;
    } cases[] = {
        {"<Base><FRama></Base>", "End of the node FRama not found"},
        {"<Base><FRama a=\"1\">", "End of the node FRama not found"},
        {"<Base a=\"1", parseError},
        {"<Base a=1/>", parseError},
        {"<Base a/>", parseError},
        {"<Base a=\"1\" b=\"2\" a=\"3\"/>", parseError},
        {"<Base a=\"<\"/>", parseError},
        {"<Base>&b;</Base>", parseError},
        {"<Base>&65;</Base>", parseError},
        {"<Base>&#0;</Base>", parseError},
        {"<Base>&#x110000;</Base>", parseError},
        {"<Base>&amp</Base>", parseError},
        {"<Base/><Base/>", parseError},
        {"<Base/>text", parseError},
        {"</Base>", parseError},
        {"<>", parseError},
        {"<Base a\x01=\"1\"/>", parseError},
        {QByteArray("<Base>\0</Base>", 14), parseError},
        {"", parseError},
        {"PK\x03\x04", parseError},
        {"<!DOCTYPE a [ <!ENTITY b \"&a;&a;\"> ]><a>&b;</a>", parseError},
        {QByteArray("<a>").repeated(1'000'000), parseError},
    };
    // Shows only the first 60 bytes of a failing text, as the longest has 3 MB.
    for (const auto& c : cases)
        EXPECT_EQ(ErrorOf(c.Text), c.Error) << c.Text.left(60).toStdString();
}

TEST(XMLDocument, KeepsItsContentWhenReadingFails) {
    TOVXMLDocument document;
    document.AddChild("Base");
    // Parse raises before the new root is assigned.
    EXPECT_THROW(document.LoadFromStream("<a>"), EFormatError);
    EXPECT_EQ(document.GetRoot()->Name(), QString("Base"));
}

TEST(XMLDocument, RefusesNamesThatWouldChangeTheDocument) {
    TOVXMLNode node("a");
    // The empty name, and names with a character that would end the name or start other markup
    // once written.
    for (const QString name : {"", "b c", "b/", "b=\"1\"", "b>", "&b"}) {
        EXPECT_THROW(node.AddChild(name), Exception) << name.toStdString();
        EXPECT_THROW(node.SetAttribute(name, "1"), Exception) << name.toStdString();
    }
}
