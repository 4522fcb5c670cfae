#include "sheet/tone.h"

#include <QThreadPool>

#include <alsa/asoundlib.h>

#include <cmath>
#include <cstdint>
#include <numbers>
#include <vector>

static constexpr unsigned rate = 44100;

static void ignore(const char *, int, const char *, int, const char *, ...) {}

static std::vector<std::int16_t> samples(double frequency) {
    constexpr double volume = 8000;
    std::vector<std::int16_t> result(rate / 10);
    const auto count = static_cast<double>(result.size());
    for (std::size_t i = 0; i < result.size(); ++i) {
        const auto at = static_cast<double>(i);
        const double fade = std::min({1.0, at / 200, (count - at) / 200}); // without clicks
        result[i] =
            static_cast<std::int16_t>(volume * fade * std::sin(2 * std::numbers::pi * frequency * at / rate));
    }
    return result;
}

void playTone(double frequency) {
    QThreadPool::globalInstance()->start([frequency] {
        snd_lib_error_set_handler(ignore);
        snd_pcm_t *device = nullptr;
        if (snd_pcm_open(&device, "default", SND_PCM_STREAM_PLAYBACK, 0) < 0) return;
        constexpr unsigned latency = 100'000; // microseconds
        if (snd_pcm_set_params(device, SND_PCM_FORMAT_S16, SND_PCM_ACCESS_RW_INTERLEAVED, 1, rate, 1, latency)
            == 0) {
            const auto tone = samples(frequency);
            snd_pcm_writei(device, tone.data(), tone.size());
            snd_pcm_drain(device);
        }
        snd_pcm_close(device);
    });
}
