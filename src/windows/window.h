// The base of every window but the main one, and the way to find those that exist.
#pragma once

#include <QWidget>

#include <typeinfo>

// Quitting asks about each that marks unsaved work of its own with setWindowModified.
class Window : public QWidget {
    Q_OBJECT

public:
    // What closing does: most windows are gone then, those made at start only hide.
    enum class Closing { Destroys, Hides };

    explicit Window(const QString &caption, Closing closing = Closing::Destroys);
    ~Window() override;

    // All windows that exist, hidden ones included, the front one last; one that is going is not among them.
    static const QList<Window *> &all();

    void bringToFront();

protected:
    virtual bool mayClose() { return true; }
    bool event(QEvent *event) override;
    void showEvent(QShowEvent *event) override; // no larger than the screen
    void closeEvent(QCloseEvent *event) override;

private:
    Closing closing;
};

// A new, still hidden window that is destroyed with `owner`.
template <class T> T &openform(QObject &owner) {
    auto *window = new T;
    QObject::connect(&owner, &QObject::destroyed, window, [window] { delete window; });
    return *window;
}

// The window of exactly this class, or a new, still hidden one that is destroyed with `owner`.
template <class T> T &getform(QObject &owner) {
    for (Window *window : Window::all())
        if (typeid(*window) == typeid(T)) {
            window->bringToFront();
            return static_cast<T &>(*window);
        }
    return openform<T>(owner);
}
