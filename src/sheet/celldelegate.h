// Draws the cells of the sheet and edits them; attribute cells offer their values in a list.
#pragma once

#include "document/document.h"

#include <QStyledItemDelegate>

// A number that doesn't fit loses last digits, never its exponent or its whole part: then it is "###".
QString fittedText(const QString &text, const QFontMetrics &metrics, int width);

class CellDelegate : public QStyledItemDelegate {
    Q_OBJECT

public:
    CellDelegate(const Document &document, QObject *parent);

    void setBinary(bool on) { binary = on; } // numbers as black and white squares
    void setTyping(bool on) { typing = on; } // the edit begins with a character: all arrows leave the cell

    static bool offersList(const QModelIndex &index);

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override;
    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &option,
                          const QModelIndex &index) const override;
    void setEditorData(QWidget *editor, const QModelIndex &index) const override;
    void setModelData(QWidget *editor, QAbstractItemModel *model, const QModelIndex &index) const override;

signals:
    void left(QKeyEvent *key); // the edit ended with a key that moves on

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    void drawSquare(QPainter &painter, const QRect &cell, const QModelIndex &index) const;

    const Document &document;
    bool binary = false;
    bool typing = false;
};
