// What "Print" does: a picture of a window on paper. It is no window itself.
#pragma once

class QWidget;

// Prints a picture of the widget as it is shown now, after the print dialog.
void printform(QWidget &widget);
