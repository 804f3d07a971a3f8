// Generates sounds and music. The list of sounds names an instrument and its options for each file:
//
//     anniu.ogg   click  note=84
//     boss2.ogg   music  mood=battle seconds=32
#include "tools/packer/look.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>
#include <vorbis/vorbisenc.h>

namespace pack {

using std::numbers::pi;

namespace {

constexpr int kRate = 32000;
constexpr double kBeat = 0.2; // seconds between the repetitions of a sound; the same as between the hits of a skill

// Returns a note's frequency. Notes are numbered as in MIDI: note 69 has 440 Hz, and an octave consists of 12 notes.
double hertz(double note)
{
    return 440 * std::pow(2, (note - 69) / 12);
}

// A sound with one channel. `wrap` is for music that is played in a loop: what still rings at the end of the recording
// is added to its beginning.
class Tape {
public:
    Tape(double seconds, uint32_t seed, bool wrap = false)
        : samples(size_t(seconds * kRate))
        , dice(seed)
        , m_wrap(wrap)
    {
    }

    // Adds a plucked string (Karplus-Strong synthesis): noise that is repeated and filtered. The all-pass filter keeps
    // a note in tune even if its period isn't a whole number of samples.
    void pluck(double at, double note, double loud, double seconds = 1.6)
    {
        double period = kRate / hertz(note) + 0.5, rest = period - std::floor(period);
        double tune = (1 - rest) / (1 + rest), lastIn = 0, lastOut = 0;
        std::vector<double> string(static_cast<size_t>(period));
        for (auto& s : string)
            s = dice.between(-1, 1);
        for (int soft = 0; soft < 2; ++soft)
            for (size_t i = 1; i < string.size(); ++i)
                string[i] = (string[i] + string[i - 1]) / 2;
        double middle = std::accumulate(string.begin(), string.end(), 0.0) / period;
        for (auto& s : string)
            s -= middle;
        add(at, seconds, [&, place = size_t(0)](double t) mutable {
            double sample = string[place], mean = (sample + string[(place + 1) % string.size()]) * 0.499;
            lastOut = tune * (mean - lastOut) + lastIn;
            lastIn = mean;
            string[place] = lastOut;
            place = (place + 1) % string.size();
            return sample * loud * std::min(1.0, (seconds - t) * 8);
        });
    }
    void bell(double at, double note, double loud, double seconds = 1.2)
    {
        double f = hertz(note);
        add(at, seconds, [=](double t) {
            double sum = 0, size = 1;
            for (double partial : { 1.0, 2.01, 2.76, 5.4 }) {
                sum += size * std::sin(2 * pi * f * partial * t) * std::exp(-t * (2 + partial * 1.6) / seconds);
                size *= 0.45;
            }
            return sum * loud * std::min(1.0, t * 400);
        });
    }
    void flute(double at, double note, double loud, double seconds)
    {
        double f = hertz(note);
        add(at, seconds, [=](double t) {
            double phase = 2 * pi * f * t + 0.18 * std::sin(2 * pi * 5 * t) * std::min(1.0, t * 2);
            double shape = std::min({ 1.0, t * 9, (seconds - t) * 7 });
            return (std::sin(phase) + 0.22 * std::sin(2 * phase) + 0.08 * std::sin(3 * phase)) * loud * shape;
        });
    }
    // Adds a drum. Phone speakers can't play the low sound of its body, so the higher sound of its skin must be
    // audible, too.
    void drum(double at, double loud, double note = 36)
    {
        double f = hertz(note), skin = std::max(6 * f, 400.0);
        add(at, 0.5, [=, this](double t) {
            double glide = 1.6 * (1 - std::exp(-t * 26));
            double sum = std::sin(2 * pi * (f * t + glide)) * std::exp(-t * 9);
            sum += std::sin(2 * pi * (skin * t + glide)) * std::exp(-t * 14);
            return (sum + dice.between(-0.35, 0.35) * std::exp(-t * 70)) * loud;
        });
    }
    // Adds a rush of air, for a blade, a wing or a page.
    void wind(double at, double seconds, double from, double to, double loud)
    {
        add(at, seconds, [=, this, low = 0.0, band = 0.0](double t) mutable {
            double pitch = from * std::pow(to / from, t / seconds),
                   f = 2 * std::sin(pi * std::min(pitch, 5000.0) / kRate);
            low += f * band;
            double high = dice.between(-1, 1) - low - 0.35 * band;
            band += f * high;
            return band * std::sin(pi * t / seconds) * loud;
        });
    }
    // Adds a voice: low or high for people, rough for beasts.
    void voice(double at, double note, double seconds, double bend, double rough, double loud)
    {
        double f = hertz(note);
        add(at, seconds, [=, this, phase = 0.0](double t) mutable {
            phase += f * std::pow(2, bend * t / seconds / 12) / kRate;
            phase -= std::floor(phase);
            double sum = 0;
            for (int n = 1; n < 16; ++n) {
                double place = f * n,
                       form = std::exp(-std::pow((place - 620) / 260, 2))
                    + 0.5 * std::exp(-std::pow((place - 1150) / 240, 2)) + 0.06;
                sum += std::sin(2 * pi * phase * n) * form / std::sqrt(n);
            }
            sum *= 1 - rough * (0.5 + 0.5 * std::sin(2 * pi * 31 * t));
            return (sum * 0.5 + dice.between(-0.1, 0.1) * rough) * loud * std::min({ 1.0, t * 25, (seconds - t) * 9 });
        });
    }

    std::vector<float> samples;
    double start = 0; // seconds; the times of all notes are counted from here
    Dice dice;

private:
    template <class F>
    void add(double at, double seconds, F&& wave)
    {
        size_t first = size_t((start + at) * kRate), count = size_t(seconds * kRate);
        for (size_t i = 0; i < count; ++i) {
            double value = wave(double(i) / kRate);
            size_t place = first + i;
            if (m_wrap)
                place %= samples.size();
            if (place < samples.size())
                samples[place] += float(value);
        }
    }
    bool m_wrap;
};

constexpr int kKey = 60; // the key of all music, as the number of a note
constexpr int kScale[] = { 0, 2, 4, 7, 9 }; // a scale of five notes, which sound well together in any combination
int degree(int step)
{
    int octave = step >= 0 ? step / 5 : -((4 - step) / 5);
    return kScale[step - octave * 5] + 12 * octave;
}
// Counts `steps` notes upwards from `note` on the scale of the music, and returns the last one. Effects only use notes
// of this scale, so that they sound well with the music.
double along(double note, int steps)
{
    int step = -25; // five octaves below the key; no `note` is that low
    while (kKey + degree(step + 1) <= note)
        ++step;
    return kKey + degree(step + steps);
}

void compose(Tape& tape, const Row& row, double seconds)
{
    auto mood = row.option("mood", "calm");
    bool battle = mood == "battle", sad = mood == "sad", merry = mood == "merry";
    if (!battle && !sad && !merry && mood != "calm")
        row.fail("a mood is calm, merry, sad or battle");
    int bars = std::max(4, int(std::lround(seconds / (battle ? 1.8 : merry ? 2.0 : 2.7) / 4)) * 4);
    double bar = seconds / bars, beat = bar / 4;
    constexpr int bright[] = { 0, -1, 1, -2 }, dark[] = { -1, 0, -2, -1 };
    auto& chords = sad ? dark : bright;

    struct Tone {
        double at, length;
        int step;
    };
    std::vector<Tone> phrases[4]; // each phrase has two bars
    for (auto& phrase : phrases) {
        int step = tape.dice.upTo(4);
        for (double at = 0; at < 8;) {
            double length = tape.dice.upTo(battle || merry ? 2 : 3) ? 1 : tape.dice.upTo(2) ? 2 : 0.5;
            if (at != std::floor(at))
                length = 0.5; // so that the next note starts on a beat
            phrase.push_back({ at, length, step });
            at += length;
            step = std::clamp(step + tape.dice.upTo(5) - 2, -2, 8);
        }
    }
    for (int pair = 0; pair < bars / 2; ++pair) {
        constexpr int form[] = { 0, 1, 0, 2, 3, 2, 3, 1 };
        for (auto& tone : phrases[form[pair % 8]]) {
            double at = pair * 2 * bar + tone.at * beat;
            double note = kKey + 12 + degree(tone.step);
            if (!battle && !merry && pair % 4 >= 2)
                tape.flute(at, note, 0.1, std::max(0.35, tone.length * beat * 0.95));
            tape.pluck(at, note, 0.5, 2.2);
        }
    }
    for (int n = 0; n < bars; ++n) {
        int root = kKey - 12 + degree(chords[n % 4]);
        for (int quarter = 0; quarter < 4; ++quarter)
            tape.pluck(n * bar + quarter * beat,
                root
                    + (quarter % 2    ? 7
                            : quarter ? 12
                                      : 0),
                quarter ? 0.22 : 0.4, 1.8);
        tape.flute(n * bar, root, 0.055, bar * 1.05);
        tape.flute(n * bar, root + 7, 0.04, bar * 1.05);
        if (battle)
            for (double at : { 0.0, 1.0, 1.5, 2.0, 3.0, 3.5 })
                tape.drum(n * bar + at * beat, at == 0 ? 0.3 : 0.2, at == 1.5 || at == 3.5 ? 43 : 36);
        else if (merry)
            for (double at : { 0.0, 2.0 })
                tape.drum(n * bar + at * beat, 0.25, 45);
    }
}

struct Kind {
    double seconds;
    double note;
    void (*play)(Tape&, double note, double seconds);
};
const std::map<std::string, Kind> kinds {
    { "click", { 0.14, 84, [](Tape& t, double n, double) { t.bell(0, n, 0.35, 0.12), t.drum(0, 0.25, 62); } } },
    { "chime",
        { 1.1, 79,
            [](Tape& t, double n, double s) { t.bell(0, along(n, 0), 0.4, s), t.bell(0.08, along(n, 3), 0.3, s); } } },
    { "coins",
        { 0.6, 91,
            [](Tape& t, double n, double) {
                for (int i = 0; i < 4; ++i)
                    t.bell(i * 0.055, along(n, i % 2 * 2), 0.25, 0.4);
            } } },
    { "hit", { 0.45, 38, [](Tape& t, double n, double) { t.drum(0, 0.9, n), t.wind(0, 0.12, 3000, 500, 0.7); } } },
    { "slash",
        { 0.4, 60, [](Tape& t, double, double s) { t.wind(0, s, 700, 4500, 0.8), t.bell(s * 0.45, 98, 0.08, 0.3); } } },
    { "wind", { 0.7, 60, [](Tape& t, double, double s) { t.wind(0, s, 400, 1800, 0.8); } } },
    { "drum", { 0.6, 40, [](Tape& t, double n, double) { t.drum(0, 0.9, n); } } },
    { "thunder",
        { 1.6, 30,
            [](Tape& t, double n, double s) {
                for (double at : { 0.0, 0.09, 0.3 })
                    t.drum(at, 0.9 - at, n + at * 20);
                t.wind(0, s, 2500, 90, 1.2);
            } } },
    { "fire",
        { 0.8, 36,
            [](Tape& t, double n, double s) {
                t.drum(0, 0.5, n), t.wind(0, s, 900, 160, 1);
                for (int i = 0; i < 14; ++i) // it crackles
                    t.wind(t.dice.between(0, s * 0.8), 0.012, 3000, 2500, 0.6);
            } } },
    { "splash",
        { 0.7, 76,
            [](Tape& t, double n, double s) {
                t.wind(0, s * 0.6, 3500, 900, 0.6);
                for (int i = 0; i < 8; ++i) // bubbles
                    t.flute(t.dice.between(0, s * 0.7), n + t.dice.between(-5, 12), 0.5, 0.09);
            } } },
    { "rubble",
        { 0.9, 33,
            [](Tape& t, double n, double s) {
                t.wind(0, s, 900, 250, 0.9);
                for (int i = 0; i < 5; ++i)
                    t.drum(i * s * 0.1, 0.9 - i * 0.16, n + t.dice.between(0, 4 * i));
            } } },
    { "gong",
        { 2.4, 62,
            [](Tape& t, double n, double s) {
                t.bell(0, n, 0.5, s), t.bell(0.01, n + 0.4, 0.35, s), t.drum(0, 0.4, n - 12);
            } } },
    { "magic",
        { 1.3, 72,
            [](Tape& t, double n, double) {
                for (int i = 0; i < 9; ++i)
                    t.bell(i * 0.06, along(n, i), 0.2, 0.7);
            } } },
    { "win",
        { 2.2, 67,
            [](Tape& t, double n, double) {
                for (int i = 0; i < 6; ++i)
                    t.pluck(i * 0.13, along(n, i), 0.6), t.bell(i * 0.13, along(n, i + 5), 0.12);
                t.drum(0.78, 0.5);
            } } },
    { "lose",
        { 2.2, 64,
            [](Tape& t, double n, double) {
                for (int i = 0; i < 4; ++i)
                    t.pluck(i * 0.28, along(n, -i), 0.6);
            } } },
    { "voice", { 0.5, 48, [](Tape& t, double n, double s) { t.voice(0, n, s, -5, 0, 0.7); } } },
    { "laugh",
        { 0.8, 64,
            [](Tape& t, double n, double) {
                for (int i = 0; i < 4; ++i)
                    t.voice(i * 0.17, n + 3 - i, 0.15, -4, 0, 0.6);
            } } },
    { "growl",
        { 0.9, 34, [](Tape& t, double n, double s) { t.voice(0, n, s, -7, 0.8, 0.9), t.wind(0, s, 300, 120, 0.5); } } },
};

std::string encode(const std::vector<float>& samples, float quality)
{
    vorbis_info info;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, 1, kRate, quality);
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);

    std::string file;
    auto keep = [&](const ogg_page& page) {
        file.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
        file.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
    };
    ogg_page page;
    ogg_packet head, remarks, books;
    vorbis_analysis_headerout(&state, &comment, &head, &remarks, &books);
    for (auto* packet : { &head, &remarks, &books })
        ogg_stream_packetin(&stream, packet);
    while (ogg_stream_flush(&stream, &page))
        keep(page);

    constexpr size_t kChunk = 4096;
    for (size_t at = 0; at <= samples.size(); at += kChunk) {
        size_t count = std::min(kChunk, samples.size() - at);
        if (count)
            std::copy_n(&samples[at], count, vorbis_analysis_buffer(&state, int(count))[0]);
        vorbis_analysis_wrote(&state, int(count));
        if (count && count < kChunk)
            vorbis_analysis_wrote(&state, 0); // marks the end
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page))
                    keep(page);
            }
        }
    }
    while (ogg_stream_flush(&stream, &page))
        keep(page);
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}

// Makes all sounds equally loud on phones, whose speakers play no bass. Effects are measured by their loudest fifth of
// a second, and music by its whole length. Peaks are limited to half of the highest possible value, because up to seven
// sounds may play at once.
void level(std::vector<float>& samples, bool music)
{
    const double wanted = music ? 0.05 : 0.115;
    constexpr double kHighest = 0.5;
    std::vector<double> heard;
    double bass = 0, more = 0;
    for (double sample : samples) {
        bass += (sample - bass) * 0.06;
        more += (sample - bass - more) * 0.06;
        heard.push_back(sample - bass - more);
    }
    size_t window = music ? heard.size() : std::min(heard.size(), size_t(kRate / 5));
    double loudest = 1e-4;
    for (size_t start = 0; start + window <= heard.size(); start += std::max<size_t>(1, window / 4)) {
        auto* first = &heard[start];
        loudest = std::max(loudest, std::sqrt(std::inner_product(first, first + window, first, 0.0) / double(window)));
    }
    for (float& sample : samples)
        sample = float(kHighest * std::tanh(sample * wanted / loudest / kHighest));
}

std::string makeSound(const Row& row)
{
    uint32_t seed = 7;
    for (unsigned char c : row.option("seed", row.name))
        seed = seed * 31 + c;
    bool music = row.words[0] == "music";
    auto kind = kinds.find(row.words[0]);
    double seconds = row.number("seconds", music ? 32 : kind->second.seconds);
    int times = int(row.number("times", 1));
    if (seconds <= 0 || seconds > 600 || times < 1)
        row.fail("a sound lasts up to 600 seconds, and is heard once or more");
    Tape tape(seconds + (times - 1) * kBeat, seed, music);
    if (music)
        compose(tape, row, seconds);
    else
        for (int beat = 0; beat < times; ++beat, tape.start += kBeat)
            kind->second.play(tape, row.number("note", kind->second.note) + beat, seconds);

    if (!music) // fades out the end, where a note may still ring
        for (size_t i = 0, fade = std::min(tape.samples.size(), size_t(kRate / 20)); i < fade; ++i)
            tape.samples[tape.samples.size() - 1 - i] *= float(i) / float(fade);
    row.checkOptions();
    level(tape.samples, music);
    return encode(tape.samples, music ? 0.15f : 0.25f);
}

}

void planSounds(Plan& plan)
{
    for (auto& row : readRows(plan, "sounds"))
        plan.attempt([&] {
            if (row.words.size() != 1 || (row.words[0] != "music" && !kinds.contains(row.words[0])))
                row.fail("a sound is a name and a kind");
            plan.add({ { row.path() }, row.key, [row] { return std::vector { makeSound(row) }; } });
        });
}

}
