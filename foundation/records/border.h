#pragma once

#include <QString>

/// Margins around a document or picture, in pixels or percent.
struct TOVBorder {
    int Left = 0;
    int Right = 0;
    int Top = 0;
    int Bottom = 0;

    TOVBorder() = default;
    TOVBorder(int left, int right, int top, int bottom)
        : Left(left), Right(right), Top(top), Bottom(bottom) {}
    explicit TOVBorder(int all) : TOVBorder(all, all, all, all) {}

    /// Four numbers with one blank between them; what is missing or no number gives 0.
    explicit TOVBorder(const QString& text);
    QString AsString() const;

    int Width() const { return Left + Right; }
    int Height() const { return Top + Bottom; }
    bool operator==(const TOVBorder&) const = default;
};
