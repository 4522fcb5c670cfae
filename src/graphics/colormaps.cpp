/*
 * Turns places on a scale, values and series numbers into opaque colours. A value is first scaled
 * to a place from 0 to 1 by the graph's limits, then the chosen scheme blends between fixed
 * colours piece by piece.
 */
#include "graphics/colormaps.h"

#include "graphics/palette.h"

#include <algorithm>

namespace {

Argb rgb(double red, double green, double blue) {
    // The cast cuts off fractions, so schemes multiply by 255.9 to reach 255 at the end; the clamp
    // stops overshoot from spilling into the next channel.
    const auto channel = [](double value) { return static_cast<Argb>(std::clamp(value, 0.0, 255.0)); };
    return 0xFF000000 | channel(red) << 16 | channel(green) << 8 | channel(blue);
}

// Runs from blue through cyan, green and yellow to red.
Argb coldHot(double t) {
    if (t < 1 / 3.0) return rgb(0, 3 * t * 255.9, 255);
    if (t < 2 / 3.0) return rgb(3 * (t - 1 / 3.0) * 255.9, 255, 3 * (2 / 3.0 - t) * 255.9);
    return rgb(255, 3 * (1 - t) * 255.9, 0);
}

Argb grayscale(double t) { return rgb((1 - t) * 255.9, (1 - t) * 255.9, (1 - t) * 255.9); }

Argb flame(double t) {
    if (t < 0.4) return rgb(2.5 * t * 255.9, 0, 50);
    if (t < 0.8) return rgb(255, 2.5 * (t - 0.4) * 255.9, 50);
    // Blue continues from 50 at 0.8 to 255 at 1, which ends in white.
    return rgb(255, 255, 1025 * t - 770);
}

Argb autumn(double t) { return t < 0.5 ? rgb(200 * t + 155, 0, 0) : rgb(255, 2 * (t - 0.5) * 255.9, 0); }

// Dark red at 0, white at 0.5 and dark blue at 1, so a middle value looks neutral.
Argb correlation(double t) {
    if (t < 0.25) return rgb(512 * t + 127, 0, 0);
    if (t < 0.5) return rgb(255, 4 * (t - 0.25) * 255, 4 * (t - 0.25) * 255);
    if (t < 0.75) return rgb(255 - 4 * (t - 0.5) * 255, 255 - 4 * (t - 0.5) * 255, 255);
    return rgb(0, 0, 255 - 4 * (t - 0.75) * 128);
}

} // namespace

Argb color_map(int colorscheme, double t) {
    // Written as a negation so that NaN also gives white.
    if (!(t >= 0 && t <= 1)) return white;
    switch (colorscheme) {
    case 1:
        return grayscale(t);
    case 2:
        return flame(t);
    case 3:
        return autumn(t);
    case 4:
        return correlation(t);
    default:
        return coldHot(t);
    }
}

Argb valuecolor(const grcontext &g, double value) {
    if (num::isMissing(value)) return white; // also where all known values are equal
    const double range = g.colorscalemax - g.colorscalemin;
    // A range of zero would divide by zero, so the middle colour is used.
    return color_map(g.colorscheme, range == 0 ? 0.5 : (value - g.colorscalemin) / range);
}

Argb graycolor(Argb color) {
    const Argb mean = ((color >> 16 & 0xFF) + (color >> 8 & 0xFF) + (color & 0xFF)) / 3;
    return 0xFF000000 | mean << 16 | mean << 8 | mean;
}

Argb defaultcolor(int i) {
    static const std::vector<Argb> colors =
        withfurthershades({black, red, blue, green, aqua, 0xFF800080, 0xFF00FF00, 0xFF808000, 0xFF800000,
                           0xFFFF00FF, 0xFF000080, 0xFF008080, 0xFFFFFF00, grey, 0xFF87CEEB, 0xFFC0C0C0});
    return colors[static_cast<std::size_t>(i) % colors.size()];
}
