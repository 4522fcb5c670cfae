#include "sheet/helpform.h"

#include <QPushButton>
#include <QTextBrowser>
#include <QVBoxLayout>

static void registerPages() { Q_INIT_RESOURCE(help); }

ThelpForm::ThelpForm() : Window("Help") {
    registerPages();
    WebBrowser = new QTextBrowser;
    WebBrowser->setOpenExternalLinks(true);
    WebBrowser->document()->setDocumentMargin(18);

    auto *contents = new QPushButton("Contents");
    auto *back = new QPushButton("Back");
    auto *forward = new QPushButton("Forward");
    back->setEnabled(false);
    forward->setEnabled(false);
    connect(contents, &QPushButton::clicked, WebBrowser, &QTextBrowser::home);
    connect(back, &QPushButton::clicked, WebBrowser, &QTextBrowser::backward);
    connect(forward, &QPushButton::clicked, WebBrowser, &QTextBrowser::forward);
    connect(WebBrowser, &QTextBrowser::backwardAvailable, back, &QWidget::setEnabled);
    connect(WebBrowser, &QTextBrowser::forwardAvailable, forward, &QWidget::setEnabled);

    auto *buttons = new QHBoxLayout;
    for (QPushButton *button : {contents, back, forward}) buttons->addWidget(button);
    buttons->addStretch(1);
    auto *layout = new QVBoxLayout(this);
    layout->addLayout(buttons);
    layout->addWidget(WebBrowser, 1);
    resize(800, 600);
}

void ThelpForm::execute(const QString &url) {
    WebBrowser->setSource(QUrl(url));
    show();
}
