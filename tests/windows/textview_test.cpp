#include "windows/textview.h"

#include <QHBoxLayout>
#include <QScrollBar>
#include <QTextCursor>

#include <gtest/gtest.h>

#include <cmath>

TEST(TextView, NeedsNoScrollingAcross) {
    for (const int fontSize : {9, 14, 28}) {
        QWidget window;
        TextView view;
        QHBoxLayout layout(&window);
        layout.addWidget(&view);
        view.setFont(QFont(view.font().family(), fontSize));
        view.setText("<b>Source</b><ind x=\"200\">df<ind x=\"500\">p<br>"
                     "Levene's test for homogeneity of variance, from means<ind x=\"500\">4.046E-18");
        window.resize(1, 200);
        window.show();
        EXPECT_GT(view.width(), 400);
        EXPECT_EQ(view.horizontalScrollBar()->maximum(), 0);
    }
}

// WCAG's contrast ratio.
static double contrast(const QColor &a, const QColor &b) {
    const auto luminance = [](const QColor &color) {
        const auto linear = [](double c) {
            return c <= 0.04045 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4);
        };
        return 0.2126 * linear(color.redF()) + 0.7152 * linear(color.greenF())
             + 0.0722 * linear(color.blueF());
    };
    const auto [darker, lighter] = std::minmax({luminance(a), luminance(b)});
    return (lighter + 0.05) / (darker + 0.05);
}

TEST(TextView, ColoursAreLegibleOnLightAndDarkDesktops) {
    TextView view;
    view.setText("<font color=\"brown\">Model 2</font>");
    for (const char *ground : {"white", "#232629", "white"}) {
        QPalette palette = view.palette();
        palette.setColor(QPalette::Base, ground);
        view.setPalette(palette);
        QTextCursor cursor(view.document());
        cursor.movePosition(QTextCursor::NextCharacter);
        EXPECT_GE(contrast(cursor.charFormat().foreground().color(), ground), 4.5) << ground;
    }
}
