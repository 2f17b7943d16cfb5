#include "tools/art/clip/clip_text.h"

#include "tools/art/clip/clip.h"
#include "tools/art/text/text_reader.h"

#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

#include <algorithm>
#include <map>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr float mostDegrees = 36'000;

struct Channel
{
    std::string Target;
    TrackKind Kind;
    bool IsSwitch = false;

    auto operator<=>(const Channel&) const = default;
};

using Pose = std::map<Channel, Vector4>;
using Keys = std::map<float, Vector4>; // by time

std::pair<Channel, Vector4> Flipped(Channel channel, Vector4 value)
{
    if (channel.Kind != TrackKind::Member)
        channel.Target = OtherSide(channel.Target);
    if (channel.Kind == TrackKind::Move)
        value.x = -value.x;
    if (channel.Kind == TrackKind::Turn)
        value *= Vector4(1, -1, -1, 1);
    return {channel, value};
}

// "Head" is "Bone_Head"; "@Lid" is any node, "@" the animator's own.
std::string NodeOf(const std::string& word) { return word.starts_with('@') ? word.substr(1) : "Bone_" + word; }

// With these a curve never overshoots its keys.
Vector4 SlopeBetween(Vector4 before, Vector4 after)
{
    return glm::mix(Vector4(0), 2.0f * before * after / (before + after), glm::greaterThan(before * after, Vector4(0)));
}

void AddSlopes(ClipTrack& track)
{
    auto rise = [&](std::size_t to) {
        return (track.Values[to] - track.Values[to - 1]) / (track.Times[to] - track.Times[to - 1]);
    };
    track.SlopesBefore.assign(track.Times.size(), Vector4(0));
    for (std::size_t key = 1; key + 1 < track.Times.size(); ++key)
        track.SlopesBefore[key] = SlopeBetween(rise(key), rise(key + 1));
}

// Each lap goes on where the one before ended, so a spin from 0 to 360 keeps its speed.
Keys WithLapsAround(const Keys& keys, float length)
{
    const bool isClosed = keys.begin()->first == 0 && keys.rbegin()->first == length;
    const Vector4 gain = isClosed ? keys.rbegin()->second - keys.begin()->second : Vector4(0);
    Keys laps = keys;
    for (float lap : {-1.0f, 1.0f, 2.0f, -2.0f})
        for (auto [time, value] : keys)
            laps.emplace(time + lap * length, value + lap * gain);
    return laps;
}

void KeepKeysAround(ClipTrack& track, float length)
{
    const auto first = std::ranges::upper_bound(track.Times, 0.0f) - track.Times.begin() - 1;
    const auto end = std::ranges::lower_bound(track.Times, length) - track.Times.begin() + 1;
    auto cut = [&](auto& list) {
        if (!list.empty())
            list = {list.begin() + first, list.begin() + end};
    };
    cut(track.Times), cut(track.Values), cut(track.SlopesBefore);
}

ClipTrack TrackOf(const Channel& channel, const Keys& keys, const Clip& clip)
{
    const bool isConstant = std::ranges::all_of(keys, [&](auto& key) { return key.second == keys.begin()->second; });
    if (isConstant)
        return {channel.Target, channel.Kind, KeyBlend::Step, {0}, {keys.begin()->second}};

    ClipTrack track{channel.Target, channel.Kind, channel.IsSwitch ? KeyBlend::Step : KeyBlend::Curve};
    for (auto [time, value] : clip.Loops ? WithLapsAround(keys, clip.Length) : keys)
        track.Times.push_back(time), track.Values.push_back(value);
    if (!channel.IsSwitch)
        AddSlopes(track);
    if (clip.Loops)
        KeepKeysAround(track, clip.Length);
    return track;
}

class ClipReader
{
public:
    explicit ClipReader(SourceFile& source) : _texts(source) {}

    void GiveAll()
    {
        _texts.Read(_texts.Source().Path(), [this](Words& line) { ReadLine(line); });
        for (auto& [clip, keys, poseTimes] : _clips)
        {
            for (auto& [channel, ofChannel] : keys)
            {
                if (channel.Kind != TrackKind::Member)
                    for (float time : poseTimes)
                        ofChannel.emplace(time, channel.Kind == TrackKind::Size ? Vector4(1, 1, 1, 0) : Vector4(0));
                clip.Tracks.push_back(TrackOf(channel, ofChannel, clip));
            }
            GiveClip(_texts.Source(), clip);
        }
    }

private:
    struct KeyedClip
    {
        Clip Head;
        std::map<Channel, Keys> Channels{};
        std::vector<float> PoseTimes{}; // a key that names any bone has all others at rest
    };

    void ReadLine(Words& line)
    {
        if (line.Skip("use"))
            Use(line);
        else if (line.Skip("pose"))
            BeginPose(line);
        else if (line.Skip("clip"))
            BeginClip(line);
        else if (_pose)
            ReadInto(*_pose, line);
        else if (!_clip)
            line.RefuseWord("use pose clip");
        else if (line.Skip("at"))
            ReadKey(line);
        else if (line.Skip("event"))
            ReadEvent(line);
        else
            line.RefuseWord("at event use pose clip");
    }

    void Use(Words& line)
    {
        const auto ownClips = _clips.size();
        _texts.Use(line, {".clips"}, [this](Words& used) { ReadLine(used); });
        _clips.resize(ownClips);
        _pose = nullptr, _clip = nullptr;
    }

    void BeginPose(Words& line)
    {
        _pose = &(_poses[line.TakeWord("a name")] = {});
        ReadInto(*_pose, line);
    }

    void BeginClip(Words& line)
    {
        _pose = nullptr;
        _clip = &_clips.emplace_back();
        _clip->Head = {.Name = line.TakeWord("a name"), .Length = line.TakeSize(), .Loops = line.Skip("loop")};
    }

    void ReadKey(Words& line)
    {
        const float time = line.TakeNumber(0, _clip->Head.Length);
        Pose pose;
        ReadInto(pose, line);
        for (auto& [channel, value] : pose)
            _clip->Channels[channel][time] = value;
        if (std::ranges::any_of(pose, [](auto& entry) { return entry.first.Kind != TrackKind::Member; }))
            _clip->PoseTimes.push_back(time);
    }

    void ReadEvent(Words& line)
    {
        auto& events = _clip->Head.Events;
        Clip::Event event{line.TakeNumber(0, _clip->Head.Length), line.TakeWord("an operation"),
                          line.IsAtEnd() ? "" : line.TakeWord("an address")};
        events.insert(std::ranges::upper_bound(events, event.Time, {}, &Clip::Event::Time), event);
    }

    void ReadInto(Pose& pose, Words& line)
    {
        for (bool isFlipped = false; !line.IsAtEnd();)
            if (line.Skip("flipped"))
                isFlipped = !isFlipped;
            else
                for (std::pair<Channel, Vector4> entry : TakeEntries(line))
                {
                    auto [channel, value] = isFlipped ? Flipped(entry.first, entry.second) : entry;
                    pose[channel] = value;
                }
    }

    Pose TakeEntries(Words& line)
    {
        const auto word = line.TakeWord("a pose or a bone");
        if (word == "move" || word == "size")
            return {{{NodeOf(line.TakeWord("a bone")), word == "move" ? TrackKind::Move : TrackKind::Size},
                     {line.TakeVector(), 0}}};
        if (word == "set")
            return TakeMember(line);
        if (line.IsAtNumber())
            return {{{NodeOf(word), TrackKind::Turn}, {line.TakeVector(mostDegrees), 0}}};
        if (auto pose = _poses.find(word); pose != _poses.end())
            return pose->second;

        std::vector<std::string> known;
        for (auto& [name, pose] : _poses)
            known.push_back(name);
        throw Mistake::Unknown("a bone with three numbers or a pose", word, known);
    }

    static Pose TakeMember(Words& line)
    {
        Channel channel{line.TakeWord("the path of a member"), TrackKind::Member};
        channel.IsSwitch = line.Peek() == "true" || line.Peek() == "false";
        if (channel.IsSwitch)
            return {{channel, {line.TakeWord("") == "true", 0, 0, 0}}};
        if (line.Peek().starts_with('#'))
            return {{channel, line.TakeColor()}};

        // one number stands for all parts
        Vector4 value(line.TakeNumber(-1e6f, 1e6f));
        for (int part = 1; part < 4 && line.IsAtNumber(); ++part)
            value[part] = line.TakeNumber(-1e6f, 1e6f);
        return {{channel, value}};
    }

    TextReader _texts;
    std::map<std::string, Pose> _poses;
    std::vector<KeyedClip> _clips;

    // what the lines belong to
    Pose* _pose = nullptr;
    KeyedClip* _clip = nullptr;
};

}

void RegisterClipImporter()
{
    Importers::Add({".clips", "", [](SourceFile& source) { ClipReader(source).GiveAll(); }});
}

}
