#pragma once

// A beep of a tenth of a second, in the background; silent without a sound card.
void playTone(double frequency);
