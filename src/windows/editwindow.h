// The base of the small windows that change the sheet, and how every command does it.
#pragma once

#include "document/edit.h"
#include "windows/columnroles.h"
#include "windows/optionswindow.h"

class QHBoxLayout;
class QVBoxLayout;

// Puts the result of a command into the document, in one step, and shows its message.
// False when nothing has changed.
bool applyEdit(const EditResult &result);

// A small window: its options, or whatever widget is added, above a "Close" button.
class EditWindow : public OptionsWindow {
    Q_OBJECT

protected:
    explicit EditWindow(const QString &caption, Closing closing = Closing::Destroys);

    void addContent(QWidget *content);
    // The button stands beside "Close".
    QPushButton *actionButton(const QString &caption, std::function<void()> action);
    template <class Form> QPushButton *actionButton(const QString &caption, void (Form::*method)()) {
        return actionButton(caption, bound(method));
    }

    // What the window works on is what it read when it opened. Changes made to the selected columns since
    // then would be lost, so it refuses to write over them. A line names them.
    void rememberSheet();
    void setRoles(const QList<ColumnRole> &roles);
    bool isSheetUnchanged() const { return read.areInPlace(); }
    bool checkSheet() const; // the same, with an error box

    void showEvent(QShowEvent *event) override;
    bool event(QEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    QString typedText() const; // in the field that has the keyboard

    QVBoxLayout *contents;
    OneLineLabel *line;
    QHBoxLayout *buttons;
    QPushButton *onEnter = nullptr;
    QString beforeEnter;
    ReadColumns read;
};
