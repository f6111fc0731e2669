#include "platform/web/widgets/views.h"

#include "platform/web/internal/batch.h"

// A picture

TWebImage::TWebImage(const QString& name, TFit fit) : TWebWidget("image", name) {
    Set("fitWidth", fit == TFit::Width);
}

TWebImage::~TWebImage() = default;

void TWebImage::SetPicture(const QByteArray& picture, const QString& description) {
    FServed.reset();
    FPicture = picture;
    Set("description", description);
    Set("address", QString());
    NoteChange();
}

void TWebImage::Prepare(TWebBatch& batch) {
    const QByteArray picture = std::exchange(FPicture, {});
    const QByteArray type = PictureType(picture);
    if (type.isEmpty())
        return;
    FServed = std::make_unique<TServedFile>(
        batch.Files,
        TSessionFiles::TFile{.Content = picture, .ContentType = type, .Name = "picture"});
    Set("address", FServed->Address());
}

void TWebImage::Receive(const QString& event, const QJsonObject& details) {
    if (event != "click")
        return TWebWidget::Receive(event, details);
    if (OnClick)
        OnClick();
}

// A document

TWebDocument::TWebDocument(const QString& name) : TWebWidget("document", name) {}

TWebDocument::~TWebDocument() = default;

void TWebDocument::SetDocument(const QByteArray& pdf, const QString& fileName) {
    FServed.reset();
    FDocument = pdf;
    FFileName = fileName;
    Set("address", QString());
    NoteChange();
}

void TWebDocument::Prepare(TWebBatch& batch) {
    const QByteArray document = std::exchange(FDocument, {});
    if (!document.startsWith("%PDF-"))
        return;
    FServed = std::make_unique<TServedFile>(
        batch.Files, TSessionFiles::TFile{
                         .Content = document, .ContentType = "application/pdf", .Name = FFileName});
    Set("address", FServed->Address());
}

// Many pictures

TWebPictures::TWebPictures(const QString& name) : TWebWidget("pictures", name) {
    SetCurrent(-1);
}

TWebPictures::~TWebPictures() = default;

void TWebPictures::SetPictureSize(int width, int height) {
    Set("pictureWidth", width);
    Set("pictureHeight", height);
}

void TWebPictures::SetPictures(std::vector<TPicture> pictures) {
    FPictures = std::move(pictures);
    FHasNew = true;
    FServed.clear();
    SetCurrent(-1);
    NoteChange();
}

void TWebPictures::Prepare(TWebBatch& batch) {
    if (!std::exchange(FHasNew, false))
        return;
    QJsonArray items;
    for (const TPicture& picture : std::exchange(FPictures, {})) {
        FServed.push_back(std::make_unique<TServedFile>(
            batch.Files, TSessionFiles::TFile{.Content = picture.Content,
                                              .ContentType = PictureType(picture.Content),
                                              .Name = "picture"}));
        items.append(
            QJsonObject{{"address", FServed.back()->Address()}, {"caption", picture.Caption}});
    }
    Set("items", items);
}

void TWebPictures::Receive(const QString& event, const QJsonObject& details) {
    if (event != "click")
        return TWebWidget::Receive(event, details);
    const int index = details["index"].toInt(-1);
    if (index < 0 || index >= int(FServed.size()))
        return;
    TakeOver("current", index);
    if (OnClick)
        OnClick();
}

// A tree

namespace {

QJsonArray DescribeNodes(const std::vector<TWebTree::TNode>& nodes) {
    QJsonArray described;
    for (const TWebTree::TNode& node : nodes)
        described.append(QJsonObject{{"caption", node.Caption},
                                     {"tag", node.Tag},
                                     {"nodes", DescribeNodes(node.Nodes)},
                                     {"icon", node.Icon},
                                     {"note", node.Note}});
    return described;
}

bool HasTag(const QJsonArray& nodes, int tag) {
    return std::any_of(nodes.begin(), nodes.end(), [&](const QJsonValue& node) {
        return node["tag"].toInt() == tag || HasTag(node["nodes"].toArray(), tag);
    });
}

} // namespace

TWebTree::TWebTree(const QString& name) : TWebWidget("tree", name) {
    SetSelected(-1);
}

void TWebTree::SetNodes(const std::vector<TNode>& nodes) {
    Set("nodes", DescribeNodes(nodes));
}

void TWebTree::Receive(const QString& event, const QJsonObject& details) {
    if (event != "select")
        return TWebWidget::Receive(event, details);
    const int tag = details["tag"].toInt(-1);
    if (!HasTag(Get("nodes").toArray(), tag))
        return;
    TakeOver("selected", tag);
    if (OnChange)
        OnChange();
}
