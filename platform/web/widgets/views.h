#pragma once

#include "platform/web/widgets/widget.h"

#include <memory>
#include <vector>

class TServedFile;

/// A picture: PNG, JPEG, GIF, BMP or WebP. Anything else shows as none.
class TWebImage : public TWebWidget {
public:
    enum class TFit {
        Inside, ///< as large as its place allows
        Width,  ///< as wide as its place; a panel around it scrolls
    };

    explicit TWebImage(const QString& name = {}, TFit fit = TFit::Inside);
    ~TWebImage() override;

    void SetPicture(const QByteArray& picture, const QString& description = {}); ///< empty: none
    void SetEmptyText(const QString& text) { Set("emptyText", text); } ///< in place of a picture
    std::function<void()> OnClick;

protected:
    void Receive(const QString& event, const QJsonObject& details) override;
    void Prepare(TWebBatch& batch) override;

private:
    QByteArray FPicture; ///< that isn't served yet
    std::unique_ptr<TServedFile> FServed;
};

/// A PDF document in the browser's own viewer; a browser without one offers to open it.
class TWebDocument : public TWebWidget {
public:
    explicit TWebDocument(const QString& name = {});
    ~TWebDocument() override;

    void SetDocument(const QByteArray& pdf,
                     const QString& fileName = "document.pdf"); ///< empty: none

protected:
    void Prepare(TWebBatch& batch) override;

private:
    QByteArray FDocument; ///< that isn't served yet
    QString FFileName;
    std::unique_ptr<TServedFile> FServed;
};

/// Pictures in rows, one of them current.
class TWebPictures : public TWebWidget {
public:
    struct TPicture {
        QByteArray Content;
        QString Caption = {};
    };

    explicit TWebPictures(const QString& name = {});
    ~TWebPictures() override;

    void SetPictureSize(int width, int height);
    void SetPictures(std::vector<TPicture> pictures);
    int Current() const { return Get("current").toInt(-1); } ///< −1: none
    void SetCurrent(int index) { Set("current", index); }

    std::function<void()> OnClick; ///< on the current one

protected:
    void Receive(const QString& event, const QJsonObject& details) override;
    void Prepare(TWebBatch& batch) override;

private:
    std::vector<TPicture> FPictures; ///< that aren't served yet
    bool FHasNew = false;
    std::vector<std::unique_ptr<TServedFile>> FServed;
};

/// Nodes with sub-nodes, or a plain list.
class TWebTree : public TWebWidget {
public:
    struct TNode {
        QString Caption;
        int Tag = 0; ///< tells the nodes apart
        std::vector<TNode> Nodes = {};
        QString Icon = {};
        QString Note = {}; ///< quiet, behind the caption
    };

    explicit TWebTree(const QString& name = {});

    void SetNodes(const std::vector<TNode>& nodes);
    int Selected() const { return Get("selected").toInt(-1); } ///< the node's Tag; −1 for none
    void SetSelected(int tag) { Set("selected", tag); }

    std::function<void()> OnChange; ///< the user selected another node

protected:
    void Receive(const QString& event, const QJsonObject& details) override;
};
