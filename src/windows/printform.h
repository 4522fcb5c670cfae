// What "Print" does: a picture of a window or of one of its views. No window of its own.
#pragma once

class QWidget;

// Prints a picture of the widget as it is shown now, after the print dialog.
void printform(QWidget &widget);
