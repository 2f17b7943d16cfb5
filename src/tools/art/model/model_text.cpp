#include "tools/art/model/model_text.h"

#include "engine/assets/importer.h"
#include "engine/scene/rotation.h"
#include "tools/art/model/shape_line.h"
#include "tools/art/text/text_reader.h"

#include <glm/gtc/quaternion.hpp>

#include <algorithm>
#include <map>
#include <ranges>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr auto palettePath = "Materials/Palette.shapes";
constexpr int mostBones = 255; // a vertex names them in a byte

class ModelReader
{
public:
    ModelReader(TextReader& texts, std::size_t variant) : _texts(texts), _variant(variant) {}

    ModelText Read()
    {
        _model.BudgetPlace = {_texts.Source().Path()};
        _texts.Read(palettePath, ReaderOfLines());
        _texts.Read(_texts.Source().Path(), ReaderOfLines());
        FinishParts();
        FinishNodes();
        return std::move(_model);
    }

    std::size_t VariantCount() const { return std::max<std::size_t>(_variants.size(), 1); }

private:
    // A later line may still give a part its paint.
    struct PaintUse
    {
        std::string Name;
        int Depth;
        bool IsKnown;
    };

    // A later line may still move a bone.
    struct PlaceInModel
    {
        Vector3 Position{0};
        Quaternion Rotation{1, 0, 0, 0};
    };

    TextReader::LineReader ReaderOfLines()
    {
        return [this, firstPart = _model.Parts.size()](Words& line) {
            if (line.Peek().ends_with(':') && !TakeVariantMark(line))
                return;
            IsShapeLine(line) ? ReadShape(line) : ReadLine(line, firstPart);
        };
    }

    void ReadLine(Words& line, std::size_t firstPartOfText)
    {
        if (line.Skip("use"))
            _texts.Use(line, {".shapes", ".model"}, ReaderOfLines());
        else if (line.Skip("paint"))
            ReadPaint(line, firstPartOfText);
        else if (line.Skip("bone"))
            ReadBone(line);
        else if (line.Skip("node"))
            ReadNode(line);
        else if (line.Peek() == "part" || line.Peek() == "coat")
            ReadPart(line);
        else if (!ReadOutfit(line) && !ReadSetting(line))
            line.RefuseWord("use paint bone node part coat material blob shadowless with variants budget grounded "
                            "scale icon file " +
                            std::string(ShapeWords));
    }

    // False, with the whole line taken, when it is for another variant.
    bool TakeVariantMark(Words& line)
    {
        auto name = line.TakeWord("a variant");
        name.pop_back();
        if (name == _model.Variant)
            return true;
        if (!_variants.empty() && std::ranges::count(_variants, name) == 0)
            throw Mistake::Unknown("a variant", name, _variants);
        while (!line.IsAtEnd())
            line.TakeWord("");
        return false;
    }

    bool ReadSetting(Words& line)
    {
        if (line.Skip("variants"))
            ReadVariants(line);
        else if (line.Skip("budget"))
            ReadBudget(line);
        else if (line.Skip("grounded"))
            _model.IsGrounded = true;
        else if (line.Skip("scale"))
            Nodes().front().Scale = Vector3(line.TakeSize());
        else if (line.Skip("icon"))
            _model.Icon = ReadIconLine(line);
        else if (line.Skip("file"))
            _model.File = line.TakeWord("the name of a glTF file"), _model.FilePlace = line.Place();
        else
            return false;
        return true;
    }

    void ReadVariants(Words& line)
    {
        _variants.clear();
        while (_variants.empty() || !line.IsAtEnd())
            _variants.push_back(line.TakeWord("a name"));
        _model.Variant = _variants[std::min(_variant, _variants.size() - 1)];
    }

    void ReadBudget(Words& line)
    {
        _model.BudgetPlace = line.Place();
        _model.BattleBudget = line.TakeCount(4, 100'000);
        _model.MenuBudget = line.IsAtEnd() ? 0 : line.TakeCount(4, 100'000);
    }

    bool ReadOutfit(Words& line)
    {
        auto& outfit = Nodes()[_node].Outfit;
        if (line.Skip("material"))
            outfit.Material = line.TakeWord("an address");
        else if (line.Skip("blob"))
            outfit.BlobRadius = line.TakeNumber(0, 100);
        else if (line.Skip("shadowless"))
            outfit.CastsShadows = false;
        else if (line.Skip("with"))
            outfit.Components.push_back(line.TakeJson());
        else
            return false;
        return true;
    }

    void ReadPaint(Words& line, std::size_t firstPartOfText)
    {
        const auto name = line.TakeWord("a name");
        auto& paint = _paints[name] = {.Top = line.TakeColor(), .Bottom = line.TakeColor()};
        while (!line.IsAtEnd())
            if (line.Skip("dye"))
                paint.Dye = line.TakeCount(1, 3);
            else if (line.Skip("metal"))
                paint.Metal = line.TakeNumber(0, 1);
            else if (line.Skip("glow"))
                paint.Glow = line.TakeNumber(0, 1);
            else
                line.RefuseWord("dye metal glow");

        for (auto i = firstPartOfText; i < _paintUses.size(); ++i)
            if (auto& use = _paintUses[i]; use.Name == name && use.Depth > _texts.Depth())
                _model.Parts[i].Color = paint, use.IsKnown = true;
    }

    void ReadBone(Words& line)
    {
        const auto name = line.TakeWord("a name"), parent = line.TakeWord("a bone or -");
        const Vector3 at = line.TakeVector(), turn = line.Skip("turn") ? line.TakeVector() : Vector3(0);
        PutBone(name, parent, {at, FromEuler(turn)});
        if (line.Skip("mirror"))
            PutBone(OtherSide(name), OtherSide(parent), {at * Vector3(-1, 1, 1), FromEuler(turn * Vector3(1, -1, -1))});
    }

    void PutBone(const std::string& name, const std::string& parent, const PlaceInModel& place)
    {
        const int parentNode = parent == "-" ? 0 : _bones[BoneNamed(parent)];
        const int node = FindOrAddNode(name, parentNode);
        _places[node] = place;
        if (std::ranges::count(_bones, node) > 0)
            return;
        if (_bones.size() == mostBones)
            throw Mistake("at most " + std::to_string(mostBones) + " bones", "more");
        _bones.push_back(node);
    }

    void ReadNode(Words& line)
    {
        const auto name = line.TakeWord("a name");
        std::optional<Vector3> at, turn;
        std::string blueprint;
        int parent = 0;
        while (!line.IsAtEnd())
            if (line.Skip("at"))
                at = line.TakeVector();
            else if (line.Skip("turn"))
                turn = line.TakeVector();
            else if (line.Skip("on"))
                parent = NodeNamed(line.TakeWord("a bone"));
            else if (line.Skip("use"))
                blueprint = line.TakeWord("an address");
            else
                line.RefuseWord("at turn on use");

        _node = name == "-" ? 0 : FindOrAddNode(name, parent);
        if (at && _node > 0)
            _places[_node].Position = *at;
        if (turn && _node > 0)
            _places[_node].Rotation = FromEuler(*turn);
        if (!blueprint.empty())
            Nodes()[_node].Outfit.Blueprint = blueprint;
    }

    void ReadPart(Words& line)
    {
        // it stands also when its line is faulty, so that its shapes are no faults too
        const bool isCoat = line.TakeWord("") == "coat";
        const int under = LastSolidPart();
        auto& part = _model.Parts.emplace_back();
        auto& paint = _paintUses.emplace_back("", _texts.Depth(), true);
        part.Place = line.Place();
        part.Node = _node;
        _shapeDefaults = {};

        paint.Name = line.TakeWord("a paint");
        paint.IsKnown = _paints.contains(paint.Name);
        part.Color = paint.IsKnown ? _paints[paint.Name] : Paint();
        if (isCoat && under < 0)
            throw Mistake("a part above the coat", "none");
        if (isCoat)
            part.Under = under, part.IsBare = _model.Parts[under].IsBare, part.Thickness = line.TakeSize();
        while (!line.IsAtEnd())
            ReadPartWord(line, part);
    }

    void ReadPartWord(Words& line, Part& part)
    {
        if (line.Skip("on"))
            _shapeDefaults.Bone = line.TakeWord("a bone"), BoneNamed(_shapeDefaults.Bone);
        else if (line.Skip("mirror"))
            _shapeDefaults.IsMirrored = true;
        else if (line.Skip("blend"))
            part.Blend = line.TakeNumber(0, 10);
        else if (line.Skip("soft"))
            part.Soft = line.TakeNumber(0, 1);
        else if (line.Skip("hard"))
            part.IsHard = true;
        else if (line.Skip("loose"))
            part.IsLoose = true;
        else if (line.Skip("bare"))
            part.IsBare = true;
        else
            line.RefuseWord("on mirror blend soft hard loose bare");
    }

    int LastSolidPart() const
    {
        for (int i = int(_model.Parts.size()) - 1; i >= 0 && _model.Parts[i].Node == _node; --i)
            if (!_model.Parts[i].IsCoat())
                return i;
        return -1;
    }

    void ReadShape(Words& line)
    {
        if (_model.Parts.empty())
            line.Refuse("a part above the shape");
        auto& part = _model.Parts.back();
        for (auto& shape : ReadShapeLine(line, _shapeDefaults, _random))
        {
            if (!shape.BoneName.empty())
                shape.Bone = BoneNamed(shape.BoneName);
            if (shape.Role == ShapeRole::Add)
                part.Bounds.Add(shape.Bounds);
            part.Shapes.push_back(std::move(shape));
        }
    }

    // its place among the bones
    int BoneNamed(const std::string& name)
    {
        std::vector<std::string> known;
        for (int node : _bones)
            if (known.push_back(Nodes()[node].Name); known.back() == name)
                return int(known.size()) - 1;
        throw Mistake::Unknown("a bone", name, known);
    }

    int NodeNamed(const std::string& name)
    {
        const auto node = _model.Frame.FindNode(name);
        return node ? *node : BoneNamed(name);
    }

    int FindOrAddNode(const std::string& name, int parent)
    {
        if (auto known = _model.Frame.FindNode(name))
            return *known;
        if (name.find_first_of("/:[.") != std::string::npos)
            throw Mistake("a name without /, :, [ and .", '"' + name + '"');
        Nodes().push_back({.Name = name, .Parent = parent});
        _places.push_back(_places[parent]);
        return int(Nodes().size()) - 1;
    }

    void FinishParts()
    {
        const auto names = std::views::keys(_paints);
        const std::vector<std::string> known(names.begin(), names.end());
        for (std::size_t i = 0; i < _model.Parts.size(); ++i)
        {
            auto& part = _model.Parts[i];
            if (!_paintUses[i].IsKnown)
                _texts.Report(part.Place, Mistake::Unknown("a paint", _paintUses[i].Name, known));
            if (!part.IsCoat() && !part.Bounds.IsEmpty())
                AddToMesh(part);
        }
    }

    void AddToMesh(const Part& part)
    {
        auto& meshes = _model.Frame.Meshes;
        const auto box = Bounds::Between(part.Bounds.Low, part.Bounds.High);
        auto mesh = std::ranges::find(meshes, part.Node, &ModelMesh::Node);
        if (mesh == meshes.end())
            mesh = meshes.insert(mesh, {.Node = part.Node, .Box = box});
        mesh->Box = mesh->Box.Joined(box);
        if (std::ranges::any_of(part.Shapes, [](auto& shape) { return !shape.BoneName.empty(); }))
            mesh->Bones = _bones;
    }

    void FinishNodes()
    {
        for (std::size_t i = 1; i < Nodes().size(); ++i)
        {
            auto& parent = _places[Nodes()[i].Parent];
            const Quaternion back = glm::conjugate(parent.Rotation);
            Nodes()[i].Position = back * (_places[i].Position - parent.Position);
            Nodes()[i].Rotation = back * _places[i].Rotation;
        }
    }

    std::vector<ModelNode>& Nodes() { return _model.Frame.Nodes; }

    TextReader& _texts;
    std::size_t _variant;
    std::vector<std::string> _variants;
    ModelText _model;

    std::map<std::string, Paint> _paints;
    std::vector<PaintUse> _paintUses;     // by part
    std::vector<PlaceInModel> _places{1}; // by node
    std::vector<int> _bones;              // their nodes
    int _node = 0;
    ShapeDefaults _shapeDefaults;
    std::mt19937 _random{7};
};

}

std::vector<ModelText::Detail> ModelText::Details() const
{
    std::vector<Detail> details{{Variant.empty() ? "" : "_" + Variant, BattleBudget}};
    if (MenuBudget > 0)
        details.push_back({"_" + Variant + "Menu", MenuBudget});
    return details;
}

std::vector<ModelText> ReadModelText(SourceFile& source)
{
    TextReader texts(source);
    std::vector<ModelText> models;
    for (std::size_t count = 1; models.size() < count;)
    {
        ModelReader reader(texts, models.size());
        models.push_back(reader.Read());
        count = reader.VariantCount();
    }
    return models;
}

}
