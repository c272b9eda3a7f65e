// Makes sounds and music from plucked strings and drums. The files are WAV although their names end in .mp3: the game
// recognises them by their first bytes.
#include <algorithm>
#include <cmath>
#include <cstring>

#include "Canvas.h"
#include "Tables.h"

static constexpr int rate = 22050;

namespace {
struct Wave {
    std::vector<float> samples;
    explicit Wave(double seconds) : samples(size_t(seconds * rate)) {}

    // Adds the sound of a plucked string: noise that repeats and gets duller each time.
    void pluck(double at, double pitch, double loudness, double seconds, Dice& dice) {
        std::vector<float> string(size_t(rate / pitch));
        for (float& sample : string) sample = float(dice.between(-1, 1) * loudness);
        for (size_t i = 0, n = size_t(seconds * rate), from = size_t(at * rate); i < n; ++i) {
            float& sample = string[i % string.size()];
            samples[(from + i) % samples.size()] += sample;
            sample = (sample + string[(i + 1) % string.size()]) * 0.498f;
        }
    }
    void drum(double at, double pitch, double loudness, double seconds) {
        for (size_t i = 0, n = size_t(seconds * rate), from = size_t(at * rate); i < n; ++i) {
            const double t = double(i) / rate, fall = std::exp(-t * 9 / seconds * 0.6);
            samples[(from + i) % samples.size()] +=
                float(std::sin(2 * M_PI * pitch * t * (1 - t * 0.3)) * fall * loudness);
        }
    }
    std::string bytes() const {
        const uint32_t length = uint32_t(samples.size() * 2);
        std::string out(44, '\0');
        auto number = [&](size_t at, uint32_t value, size_t size) { std::memcpy(&out[at], &value, size); };
        std::memcpy(&out[0], "RIFF", 4), number(4, 36 + length, 4), std::memcpy(&out[8], "WAVEfmt ", 8);
        number(16, 16, 4), number(20, 1, 2), number(22, 1, 2), number(24, rate, 4), number(28, rate * 2, 4),
            number(32, 2, 2);
        number(34, 16, 2), std::memcpy(&out[36], "data", 4), number(40, length, 4);
        for (const float sample : samples) {
            const auto value = int16_t(std::clamp(sample, -1.f, 1.f) * 32000);
            out.append(reinterpret_cast<const char*>(&value), 2);
        }
        return out;
    }
};
}  // namespace

static double noteOf(int step) {  // in a scale of five notes
    constexpr int halves[] = {0, 2, 4, 7, 9};
    return 220 * std::pow(2, (step / 5 * 12 + halves[step % 5]) / 12.);
}

static std::string makeSound(const std::string& name) {
    Dice dice(name);
    if (name.find("click") != std::string::npos) {
        Wave wave(0.08);
        wave.drum(0, 900, 0.35, 0.07);
        return wave.bytes();
    }
    // Apart from the clicks, names that begin with a small letter belong to music. All others get a short sound.
    if (!std::islower(uint8_t(name[name.rfind('/') + 1]))) {
        Wave wave(0.7);
        wave.drum(0, dice.between(90, 220), 0.6, 0.3);
        wave.pluck(0.02, noteOf(dice.below(10)), 0.35, 0.6, dice);
        return wave.bytes();
    }
    Wave wave(16);
    int step = 5 + dice.below(5);
    for (double beat = 0; beat < 32; beat += dice.of({1., 1., 2., 0.5})) {
        wave.pluck(beat / 2, noteOf(step), 0.22, 1.8, dice);
        step = std::clamp(step + dice.below(5) - 2, 2, 12);
    }
    for (int beat = 0; beat < 32; beat += 4) {
        wave.drum(beat / 2., 70, 0.3, 0.5);
        wave.pluck(beat / 2., noteOf(dice.below(5)) / 2, 0.22, 2, dice);
    }
    return wave.bytes();
}

void addSound(Package& package, const std::string& name) {
    package.add(name, "sound", [name] { return makeSound(name); });
}
