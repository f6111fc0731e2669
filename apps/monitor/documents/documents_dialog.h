#pragma once

#include <QDialog>

class TDataSet;
class TFormPreviewImg;
class TOVConnection;

/// The pages that are stored with an element, one at a time.
class TFormDocumente : public QDialog {
    Q_OBJECT
public:
    explicit TFormDocumente(QWidget* parent = nullptr);
    ~TFormDocumente() override; ///< keeps the window's place

    /// Offers the columns "Doc1", "Doc2" … of the current row and shows the first one.
    void SetAndShow(TDataSet& documents);

private:
    TFormPreviewImg* FPreview;
    QLayout* ButtonGroup1;
};

/// A window or an accessory, and the table of the week that holds its documents.
struct TElementCuDocumente {
    QString IDUnicOferta;
    int CodUnicElement = 0;
    QString Tabel;
};

/// Shows them until the user closes the window. Raises Exception when there are none.
void AfiseazaDocumente(QWidget* parent, TOVConnection& connection,
                       const TElementCuDocumente& element);
