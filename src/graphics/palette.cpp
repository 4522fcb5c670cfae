#include "graphics/palette.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// Lightness and two axes of hue, in which distances are as large as they look (Ottosson 2020).
using Oklab = std::array<double, 3>;

Oklab oklab(Argb color) {
    const auto light = [color](int shift) {
        const double channel = (color >> shift & 0xFF) / 255.0;
        return channel <= 0.04045 ? channel / 12.92 : std::pow((channel + 0.055) / 1.055, 2.4);
    };
    const double red = light(16), green = light(8), blue = light(0);
    const double l = std::cbrt(0.4122214708 * red + 0.5363325363 * green + 0.0514459929 * blue);
    const double m = std::cbrt(0.2119034982 * red + 0.6806995451 * green + 0.1073969566 * blue);
    const double s = std::cbrt(0.0883024619 * red + 0.2817188376 * green + 0.6299787005 * blue);
    return {0.2104542553 * l + 0.7936177850 * m - 0.0040720468 * s,
            1.9779984951 * l - 2.4285922050 * m + 0.4505937099 * s,
            0.0259040371 * l + 0.7827717662 * m - 0.8086757660 * s};
}

struct Candidate {
    Argb color;
    Oklab place;
    double clearance = 1e9; // from the nearest colour in use

    void keepFrom(const Oklab &used) {
        clearance =
            std::min(clearance, std::hypot(place[0] - used[0], place[1] - used[1], place[2] - used[2]));
    }
};

// Eight steps along each channel, neither nearly black nor pale.
std::vector<Candidate> candidates() {
    std::vector<Candidate> all;
    const auto channel = [](Argb step) { return std::min<Argb>(32 * step, 255); };
    for (Argb step = 0; step < 9 * 9 * 9; ++step) {
        const Argb color =
            0xFF000000 | channel(step / 81) << 16 | channel(step / 9 % 9) << 8 | channel(step % 9);
        if (const Oklab place = oklab(color); place[0] > 0.4 && place[0] < 0.85)
            all.push_back({color, place});
    }
    return all;
}

} // namespace

std::vector<Argb> withfurthershades(std::vector<Argb> palette) {
    constexpr std::size_t size = 256;
    std::vector<Candidate> shades = candidates();
    const auto use = [&shades](Argb color) {
        for (const Oklab place = oklab(color); Candidate & shade : shades) shade.keepFrom(place);
    };
    use(white); // the paper
    std::ranges::for_each(palette, use);
    while (palette.size() < size) {
        palette.push_back(std::ranges::max_element(shades, {}, &Candidate::clearance)->color);
        use(palette.back());
    }
    return palette;
}
