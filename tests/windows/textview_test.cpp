#include "windows/textview.h"

#include <QScrollBar>

#include <gtest/gtest.h>

TEST(TextView, NeedsNoScrollingAcross) {
    TextView view;
    view.setText(
        "<b>Source</b><ind x=\"200\">df<ind x=\"500\">p<br>Distance to the river<ind x=\"500\">0.832");
    view.resize(1, 200);
    view.show();
    EXPECT_GT(view.width(), 500);
    EXPECT_EQ(view.horizontalScrollBar()->maximum(), 0);
}
