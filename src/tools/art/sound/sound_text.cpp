#include "tools/art/sound/sound_text.h"

#include "engine/assets/importer.h"
#include "engine/base/text.h"
#include "tools/art/sound/sound_line.h"

#include <map>

using namespace Lib::Engine;

namespace Lib::Art
{
namespace
{

constexpr double LongestSound = 180;
constexpr double LongestStage = 20;

// of all layers and repeats together: keeps a slip of the pen from baking for an hour
constexpr double MostSeconds = 10'000;

constexpr SoundLine::Choice<double> Loudnesses[] = {
    {"interface", -26}, {"steps", -34}, {"blows", -27}, {"skills", -29}, {"loops", -36}, {"music", -31},
};
constexpr SoundLine::Choice<SoundSource> Tones[] = {
    {"sine", SoundSource::Sine},
    {"triangle", SoundSource::Triangle},
    {"saw", SoundSource::Saw},
};
constexpr SoundLine::Choice<SoundSource> OtherSources[] = {
    {"noise", SoundSource::Noise},
    {"pluck", SoundSource::Pluck},
    {"bell", SoundSource::Bell},
    {"thump", SoundSource::Thump},
};
constexpr SoundLine::Choice<SoundFilter::Pass> Passes[] = {
    {"low", SoundFilter::Pass::Low},
    {"band", SoundFilter::Pass::Band},
    {"high", SoundFilter::Pass::High},
};

using Voice = std::vector<SoundLayer>;

SoundSource ReadSource(SoundLine& line)
{
    const bool isTone = line.Skip("tone");
    const auto source = isTone ? line.TryTake(Tones) : line.TryTake(OtherSources);
    if (!source)
        line.Refuse(isTone ? "sine, triangle or saw" : "tone, noise, pluck, bell or thump");
    return *source;
}

// What a layer and a line of notes can both say.
bool ReadPlacing(SoundLine& line, SoundLayer& layer)
{
    if (line.Skip("start"))
        layer.Start = line.TakeNumber(0, LongestSound);
    else if (line.Skip("gain"))
        layer.Gain = line.TakeNumber(0, 10);
    else if (line.Skip("repeat"))
    {
        layer.Repeats = line.TakeCount(500);
        layer.Interval = line.TakeNumber(0.001, LongestSound);
    }
    else
        return false;
    return true;
}

bool ReadEnvelope(SoundLine& line, SoundLayer& layer)
{
    if (line.Skip("attack"))
        layer.Attack = line.TakeNumber(0.001, LongestStage);
    else if (line.Skip("hold"))
        layer.Hold = line.TakeNumber(0, LongestStage);
    else if (line.Skip("decay"))
        layer.Decay = line.TakeNumber(0.005, LongestStage);
    else if (line.Skip("steady"))
        layer.IsSteady = true;
    else if (line.Skip("fade"))
        layer.Fade = line.TakeNumber(0, 1);
    else if (line.Skip("scatter"))
        layer.Scatter = line.TakeNumber(0, 1);
    else
        return false;
    return true;
}

bool ReadColour(SoundLine& line, SoundLayer& layer, bool isInVoice)
{
    if (line.Skip("vibrato"))
        layer.Vibrato = {line.TakeNumber(0.01, 100), line.TakeNumber(0, 12)};
    else if (line.Skip("tremolo"))
        layer.Tremolo = {line.TakeNumber(0.01, 100), line.TakeNumber(0, 1)};
    else if (line.Skip("drive"))
        layer.Drive = line.TakeNumber(0, 20);
    else if (const auto pass = line.TryTake(Passes))
    {
        layer.Filters.push_back({*pass, line.TakeGlide(isInVoice)});
        if (line.Skip("sharp"))
            layer.Filters.back().Sharpness = line.TakeNumber(0.3, 40);
    }
    else
        return false;
    return true;
}

SoundLayer ReadLayer(SoundLine& line, bool isInVoice)
{
    SoundLayer layer;
    layer.Source = ReadSource(line);
    if (layer.Source != SoundSource::Noise)
        layer.Pitches = line.TakeGlide(isInVoice);
    while (!line.IsAtEnd())
        if (!ReadPlacing(line, layer) && !ReadEnvelope(line, layer) && !ReadColour(line, layer, isInVoice))
            line.Refuse("start, attack, hold, decay, steady, gain, vibrato, tremolo, low, band, high, drive, repeat, "
                        "fade or scatter");
    return layer;
}

struct Note
{
    double Pitch;
    int Beat;
    int Beats = 1;
};

// "C4+E4" is a chord, "-" holds what came before, "." is a rest, and "|" only helps the eye.
std::vector<Note> ReadNotes(SoundLine& line, SoundLayer& placing)
{
    std::vector<Note> notes;
    for (int beat = 0; !line.IsAtEnd();)
    {
        if (line.Skip("|") || ReadPlacing(line, placing))
            continue;

        if (line.Peek() == "-")
        {
            for (auto& note : notes)
                note.Beats += note.Beat + note.Beats == beat;
        }
        else if (line.Peek() != ".")
        {
            for (auto name : Split(line.Peek(), '+'))
                if (const auto pitch = PitchOfNote(name))
                    notes.push_back({*pitch, beat});
                else
                    line.Refuse("a note, as C4, F#3 or C4+E4");
        }
        line.TakeWord("a note");
        ++beat;
    }
    return notes;
}

SoundLayer Tuned(SoundLayer layer, double note)
{
    auto tune = [&](Glide& glide) {
        for (auto& pitch : glide)
            pitch = {pitch.IsOfNote ? pitch.Value * note : pitch.Value};
    };
    tune(layer.Pitches);
    for (auto& filter : layer.Filters)
        tune(filter.Pitches);
    return layer;
}

class SoundReader
{
public:
    explicit SoundReader(SourceFile& source) : _source(source) {}

    SoundText Read()
    {
        ReadLines(_source.Path(), _source.Bytes(), &SoundReader::ReadSoundLine);
        if (!_hasFaults && (_sound.Length == 0 || _sound.Loudness == 0 || _sound.Layers.empty()))
            _source.Report(_source.Path(), 0, "a length, a loudness and at least one layer", "less");
        return std::move(_sound);
    }

private:
    void ReadLines(const std::string& path, std::string_view text, void (SoundReader::*read)(SoundLine&))
    {
        int number = 0;
        for (auto words : Split(WithoutByteOrderMark(text), '\n'))
        {
            ++number;
            SoundLine line(words);
            if (line.IsAtEnd())
                continue;
            if (!line.IsIndented())
                _voice = nullptr;
            try
            {
                (this->*read)(line);
                if (!line.IsAtEnd())
                    line.Refuse("the end of the line");
            }
            catch (const SoundLine::Mistake& mistake)
            {
                _source.Report(path, number, mistake.Message(), mistake.Found);
                _hasFaults = true;
            }
        }
        _voice = nullptr;
    }

    void ReadVoiceLine(SoundLine& line)
    {
        if (_voice)
            _voice->push_back(ReadLayer(line, true));
        else if (line.Skip("voice"))
            _voice = &(_voices[std::string(line.TakeWord("a name"))] = {});
        else
            line.Refuse("voice");
    }

    void ReadSoundLine(SoundLine& line)
    {
        if (_voice || line.Peek() == "voice")
            ReadVoiceLine(line);
        else if (line.Skip("length"))
            _sound.Length = line.TakeNumber(0.02, LongestSound);
        else if (line.Skip("loudness"))
            ReadLoudness(line);
        else if (line.Skip("loop"))
            _sound.IsLoop = true;
        else if (line.Skip("variants"))
            _sound.Variants = line.TakeCount(9);
        else if (line.Skip("reverb"))
        {
            _sound.ReverbShare = line.TakeNumber(0, 1);
            _sound.ReverbTime = line.TakeNumber(0.1, 4);
        }
        else if (line.Skip("use"))
            ReadSharedVoices(line);
        else if (line.Skip("notes"))
            Play(line);
        else
            Add(ReadLayer(line, false));
    }

    void ReadLoudness(SoundLine& line)
    {
        const auto loudness = line.TryTake(Loudnesses);
        if (!loudness)
            line.Refuse("interface, steps, blows, skills, loops or music");
        _sound.Loudness = *loudness;
    }

    void ReadSharedVoices(SoundLine& line)
    {
        const auto path = std::string(line.Peek()) + ".voices";
        const auto* text = _source.Include(path);
        if (!text)
            line.Refuse("the address of a .voices file");
        line.TakeWord("an address");
        ReadLines(path, *text, &SoundReader::ReadVoiceLine);
    }

    void Play(SoundLine& line)
    {
        const auto voice = _voices.find(line.Peek());
        if (voice == _voices.end())
            line.Refuse("the name of a voice");
        line.TakeWord("a name");
        const double beat = 60 / line.TakeNumber(10, 6000);

        SoundLayer placing;
        const auto notes = ReadNotes(line, placing);
        for (int repeat = 0; repeat < placing.Repeats; ++repeat)
            for (auto& note : notes)
                for (auto& part : voice->second)
                {
                    auto layer = Tuned(part, note.Pitch);
                    layer.Start += placing.Start + repeat * placing.Interval + note.Beat * beat;
                    layer.Gain *= placing.Gain;

                    // what is struck rings out in its own time
                    if (layer.Hold > 0)
                        layer.Hold += (note.Beats - 1) * beat;
                    Add(std::move(layer));
                }
    }

    void Add(SoundLayer layer)
    {
        if (layer.IsSteady && !_sound.IsLoop)
            throw SoundLine::Mistake("\"loop\" before a steady layer", "none");
        if (layer.Start + (layer.Repeats - 1) * layer.Interval >= _sound.Length)
            throw SoundLine::Mistake("a length before this line, within which all its starts lie",
                                     ToText(_sound.Length));

        _seconds +=
            layer.Repeats * std::max(0.1, layer.IsSteady ? _sound.Length : layer.Attack + layer.Hold + layer.Decay);
        if (_seconds > MostSeconds)
            throw SoundLine::Mistake("layers of " + ToText(MostSeconds) + " s in all at most", "more");
        _sound.Layers.push_back(std::move(layer));
    }

    SourceFile& _source;
    SoundText _sound;
    std::map<std::string, Voice, std::less<>> _voices;
    Voice* _voice = nullptr; // to which indented lines belong
    double _seconds = 0;
    bool _hasFaults = false;
};

}

SoundText ReadSoundText(SourceFile& source) { return SoundReader(source).Read(); }

}
