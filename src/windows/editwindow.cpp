/*
 * Puts the results of commands into the document and builds the small windows that ask for them.
 * The window stacks its content, a line that names the columns read, and a row of buttons.
 * `rememberSheet` notes the columns, and `checkSheet` compares them with the sheet again before
 * something is written. Enter goes to the button added last, unless the field has just refused
 * what was typed.
 */
#include "windows/editwindow.h"

#include "dialogs/dialogs.h"
#include "windows/appearance.h"
#include "windows/workspace.h"

#include <QKeyEvent>
#include <QVBoxLayout>

// A declined question ends it before the commit. A message that comes with a sheet is a warning
// and the result is still true; one without a sheet is an error.
bool applyEdit(const EditResult &result) {
    if (!result.question.isEmpty() && !dialogs().confirm(result.question)) return false;
    if (result.sheet) workspace().document.commit(*result.sheet);
    if (!result.message.isEmpty())
        result.sheet ? dialogs().warning(result.message) : dialogs().error(result.message);
    return result.sheet.has_value();
}

EditWindow::EditWindow(const QString &caption, Closing closing)
    : OptionsWindow(caption, closing),
      contents(new QVBoxLayout),
      line(new OneLineLabel),
      buttons(new QHBoxLayout) {
    contents->addWidget(addPanel());
    auto *closeButton = new QPushButton("Close");
    closeButton->setAutoDefault(false);
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);
    buttons->addStretch(1);
    buttons->addWidget(closeButton);
    auto *layout = new QVBoxLayout(this);
    layout->addLayout(contents, 1);
    layout->addWidget(line);
    layout->addLayout(buttons);
    layout->setSizeConstraint(QLayout::SetFixedSize); // options need no more room than they take
}

// Added content takes the spare height, so the fixed size from the constructor is lifted and the
// user can resize the window.
void EditWindow::addContent(QWidget *content) {
    contents->addWidget(content, 1);
    layout()->setSizeConstraint(QLayout::SetDefaultConstraint);
}

QPushButton *EditWindow::actionButton(const QString &caption, std::function<void()> action) {
    auto *button = new QPushButton(caption);
    // Only one button can be the default, so each new one takes Enter from the one before.
    if (onEnter) onEnter->setDefault(false);
    onEnter = button;
    button->setDefault(true);
    // "Close" is the last item of the row, after the stretch, so count() - 1 is its place. New
    // buttons go before it, in the order of their calls.
    buttons->insertWidget(buttons->count() - 1, button);
    connect(button, &QPushButton::clicked, this, [=, this] { act(button, {action}); });
    return button;
}

void EditWindow::rememberSheet() {
    read = ReadColumns::selected();
    setRoles({});
}

void EditWindow::setRoles(const QList<ColumnRole> &roles) {
    const QString text = rolesLine(roles, {}, read);
    line->setMinimumWidth(
        std::clamp(line->fontMetrics().horizontalAdvance(text), scaled(340, font()), scaled(460, font())));
    line->setLine(text);
}

bool EditWindow::checkSheet() const {
    // Edits have to end before the columns are compared, or the answer would not cover them.
    workspace().document.endEdits();
    if (isSheetUnchanged()) return true;
    dialogs().error("The selected data have changed since this window read them. Choose its command again.");
    return false;
}

void EditWindow::showEvent(QShowEvent *event) {
    OptionsWindow::showEvent(event);
    if (onEnter && !focusWidget()) onEnter->setFocus(); // else "Close" gets the keyboard
}

QString EditWindow::typedText() const {
    const auto *field = qobject_cast<const QLineEdit *>(focusWidget());
    return field ? field->text() : QString();
}

bool EditWindow::event(QEvent *event) {
    if (event->type() == QEvent::ShortcutOverride) beforeEnter = typedText(); // comes before the key itself
    return OptionsWindow::event(event);
}

void EditWindow::keyPressEvent(QKeyEvent *event) {
    if (event->key() == Qt::Key_Escape) {
        close();
    } else if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) {
        QPushButton *button = onEnter;
        // Without an action button, Enter in a field presses the next widget in the focus chain,
        // if that is a push button.
        if (const auto *field = qobject_cast<QLineEdit *>(focusWidget()); field && !button)
            button = qobject_cast<QPushButton *>(field->nextInFocusChain()); // the one beside it
        // With "abc" typed over "10", `beforeEnter` is "abc". If the field puts "10" back on
        // Enter, the texts differ and the button isn't pressed with a value the user didn't type.
        const bool refused = typedText() != beforeEnter; // by the field, which has its former text again
        if (button && !refused) button->click();
    } else {
        OptionsWindow::keyPressEvent(event);
    }
}
