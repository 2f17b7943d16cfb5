#include "tools/art/clip/controller_text.h"

#include "engine/animation/animator_controller.h"
#include "engine/assets/importer.h"
#include "engine/assets/value_writer.h"
#include "tools/art/text/text_reader.h"

#include <algorithm>
#include <cmath>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr float largest = 1e6f;
constexpr float usualFade = 0.1f;

template <class Named>
int PlaceOf(const std::vector<Named>& list, std::string_view name)
{
    const auto found = std::ranges::find(list, name, &Named::Name);
    return found != list.end() ? int(found - list.begin()) : -1;
}

template <class Named>
int TakeKnown(Words& line, const char* kind, const std::vector<Named>& list)
{
    const auto name = line.TakeWord(kind);
    if (const int place = PlaceOf(list, name); place >= 0)
        return place;
    std::vector<std::string> known;
    for (auto& named : list)
        known.push_back(named.Name);
    throw Mistake::Unknown(kind, name, known);
}

template <class T>
JsonValue ToJson(const T& value)
{
    return ValueWriter(Defaults::LeaveOut).Write(&value, *TypePointer<T>);
}

class ControllerReader
{
public:
    explicit ControllerReader(SourceFile& source) : _texts(source), _clipFolder(source.Address()) {}

    void Give()
    {
        _texts.Read(_texts.Source().Path(), [this](Words& line) { ReadLine(line); });

        JsonValue::Array motions;
        for (auto& [name, address, motion] : _motions)
            motions.push_back(motion.Kind == MotionKind::Clip ? JsonValue::Object{{"Clip", address}} : ToJson(motion));
        _texts.Source().GiveAsset(
            "AnimatorController",
            {{"Parameters", ToJson(_parameters)}, {"Motions", std::move(motions)}, {"Layers", ToJson(_layers)}});
    }

private:
    struct NamedMotion
    {
        std::string Name;
        std::string ClipAddress;
        AnimatorMotion Motion{};
    };

    void ReadLine(Words& line)
    {
        if (line.Skip("use"))
            _texts.Use(line, {".states", ".controller"}, [this](Words& used) { ReadLine(used); });
        else if (line.Skip("clips"))
            _clipFolder = line.TakeWord("the address of a clip text");
        else if (line.Skip("replace"))
            Replace(line);
        else if (line.Skip("table"))
            ReadTable(line);
        else if (line.Skip("blend"))
            ReadBlend(line);
        else if (line.Skip("layer"))
            ReadLayer(line);
        else if (line.Skip("state"))
            ReadState(line);
        else if (line.Skip("from"))
            ReadTransition(line);
        else if (line.IsAtNumber() && _hasOpenMotion)
            ReadParts(line);
        else if (!ReadParameters(line))
            line.RefuseWord("use clips replace float integer bool trigger table blend layer state from");
    }

    bool ReadParameters(Words& line)
    {
        constexpr std::array<std::string_view, 4> kinds{"float", "integer", "bool", "trigger"};
        const auto kind = std::ranges::find(kinds, line.Peek());
        if (kind == kinds.end())
            return false;
        line.Skip(*kind);
        const float ease = line.Skip("ease") ? line.TakeSize() : 0;
        while (!line.IsAtEnd())
            _parameters.push_back({TakeNewName(line, _parameters), AnimatorParameterKind(kind - kinds.begin()), ease});
        return true;
    }

    template <class Named>
    static std::string TakeNewName(Words& line, const std::vector<Named>& list)
    {
        if (PlaceOf(list, line.Peek()) >= 0)
            line.Refuse("a name that is still free");
        return line.TakeWord("a name");
    }

    int TakeParameter(Words& line) { return TakeKnown(line, "a parameter", _parameters); }

    std::string ClipAddress(const std::string& name) const
    {
        return name.contains('/') ? name : _clipFolder + "/" + name;
    }

    // A name that is no table or blend is a clip.
    int TakeMotion(Words& line)
    {
        const auto name = line.TakeWord("a clip, table, blend or -");
        if (name == "-")
            return -1;
        if (const int known = PlaceOf(_motions, name); known >= 0)
            return known;
        _motions.push_back({name, ClipAddress(name)});
        return int(_motions.size()) - 1;
    }

    void Replace(Words& line)
    {
        auto& replaced = _motions[TakeKnown(line, "a clip of the controller", _motions)];
        replaced = {replaced.Name, ClipAddress(line.TakeWord("a clip"))};
    }

    void ReadTable(Words& line)
    {
        const auto name = TakeNewName(line, _motions);
        AnimatorMotion table{.Kind = MotionKind::Table, .X = TakeParameter(line)};
        if (line.Skip("default"))
            table.Default = TakeMotion(line);
        Open(name, table, line);
    }

    void ReadBlend(Words& line)
    {
        const auto name = TakeNewName(line, _motions);
        AnimatorMotion blend{.Kind = MotionKind::Blend, .X = TakeParameter(line)};
        if (!line.IsAtEnd() && !line.IsAtNumber())
            blend.Y = TakeParameter(line), blend.IsPaced = line.Skip("paced");
        Open(name, blend, line);
    }

    void Open(const std::string& name, const AnimatorMotion& motion, Words& line)
    {
        _motions.push_back({name, "", motion});
        _hasOpenMotion = true;
        ReadParts(line);
    }

    // The open motion stays the last one, behind the clips that its parts bring.
    void ReadParts(Words& line)
    {
        while (!line.IsAtEnd())
        {
            MotionPart part;
            part.At.x = line.TakeNumber(-largest, largest);
            part.At.y = _motions.back().Motion.Y >= 0 ? line.TakeNumber(-largest, largest) : 0;
            if (line.IsAtEnd() || line.Peek() == _motions.back().Name)
                line.Refuse("a clip, an earlier table or blend, or -");

            auto open = std::move(_motions.back());
            _motions.pop_back();
            part.Motion = TakeMotion(line);
            open.Motion.Parts.push_back(part);
            _motions.push_back(std::move(open));
        }
    }

    void ReadLayer(Words& line)
    {
        AnimatorLayer layer{TakeNewName(line, _layers)};
        while (!line.IsAtEnd())
            if (line.Skip("adds"))
                layer.Adds = true;
            else if (line.Skip("follows"))
                layer.Follows = TakeKnown(line, "a layer", _layers);
            else if (line.Skip("below"))
                layer.Branches.push_back(line.TakeWord("a node"));
            else if (line.Skip("only"))
                layer.Nodes.push_back(line.TakeWord("a node"));
            else
                line.RefuseWord("adds follows below only");
        if (layer.Follows >= 0)
            for (auto& state : _layers[layer.Follows].States)
                layer.States.push_back({state.Name});
        _layers.push_back(std::move(layer));
    }

    AnimatorLayer& Layer() { return _layers.empty() ? _layers.emplace_back("Base") : _layers.back(); }

    void ReadState(Words& line)
    {
        _hasOpenMotion = false;
        auto& states = Layer().States;
        auto& state = Layer().Follows >= 0 ? states[TakeKnown(line, "a state of the followed layer", states)]
                                           : states.emplace_back(TakeNewName(line, states));
        if (!line.IsAtEnd())
            state.Motion = TakeMotion(line);
    }

    void ReadTransition(Words& line)
    {
        if (Layer().Follows >= 0)
            throw Mistake("no transitions in a layer that follows another", "one");
        std::vector<int> sources;
        while (sources.empty() || !line.Skip("to"))
            sources.push_back(line.Skip("any") ? -1 : TakeKnown(line, "a state", Layer().States));

        AnimatorTransition transition{.To = TakeKnown(line, "a state", Layer().States), .Fade = usualFade};
        while (!line.IsAtEnd())
            if (line.Skip("after"))
                transition.ExitTime = line.TakeNumber(0);
            else if (line.Skip("fade"))
                transition.Fade = line.TakeNumber(0);
            else if (line.Skip("if") || line.Skip("and"))
                transition.Conditions.push_back(TakeCondition(line));
            else
                line.RefuseWord("if and after fade");

        for (int source : sources)
            Layer().Transitions.emplace_back(transition).From = source;
    }

    AnimatorCondition TakeCondition(Words& line)
    {
        const bool isNegated = line.Skip("not");
        AnimatorCondition condition{TakeParameter(line), isNegated ? ConditionTest::Outside : ConditionTest::Inside};
        auto number = [&] { return double(line.TakeNumber(-largest, largest)); };
        const bool isChange = !isNegated && line.Skip("became");
        if (isChange || line.Skip("is"))
        {
            condition.Test = isChange ? ConditionTest::Became : condition.Test;
            condition.Low = number();
            condition.High = line.IsAtNumber() ? number() : condition.Low;
        }
        else if (line.Skip("above"))
            condition.Low = std::nextafter(number(), HUGE_VAL), condition.High = HUGE_VAL;
        else if (line.Skip("below"))
            condition.Low = -HUGE_VAL, condition.High = std::nextafter(number(), -HUGE_VAL);
        else if (_parameters[condition.Parameter].Kind < AnimatorParameterKind::Bool)
            line.RefuseWord("is became above below");
        return condition;
    }

    TextReader _texts;
    std::string _clipFolder;
    std::vector<AnimatorParameter> _parameters;
    std::vector<NamedMotion> _motions;
    std::vector<AnimatorLayer> _layers;
    bool _hasOpenMotion = false; // lines of numbers go on with the last table or blend
};

}

void RegisterControllerImporter()
{
    Importers::Add({".controller", "", [](SourceFile& source) { ControllerReader(source).Give(); }});
}

}
