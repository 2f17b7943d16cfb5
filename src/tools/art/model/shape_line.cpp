#include "tools/art/model/shape_line.h"

#include "engine/base/text.h"
#include "engine/scene/rotation.h"

#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include <algorithm>

namespace Lib::Art
{

namespace
{

constexpr int mostCopies = 500;
constexpr int rockFacets = 20;
constexpr std::string_view formWords = "ball box rock limb ring lathe plate"; // in the order of Form

Matrix4 Moving(Vector3 way) { return glm::translate(Matrix4(1), way); }
Matrix4 Sizing(Vector3 factors) { return glm::scale(Matrix4(1), factors); }
Matrix4 Turning(Vector3 degrees) { return glm::mat4_cast(Engine::FromEuler(degrees)); }

// Cutting corners makes a curve.
std::vector<Vector4> Rounded(const std::vector<Vector4>& joints)
{
    std::vector<Vector4> rounded{joints.front()};
    for (std::size_t i = 1; i < joints.size(); ++i)
    {
        if (i > 1)
            rounded.push_back(glm::mix(joints[i - 1], joints[i], 0.25f));
        if (i + 1 < joints.size())
            rounded.push_back(glm::mix(joints[i - 1], joints[i], 0.75f));
    }
    rounded.push_back(joints.back());
    return rounded;
}

class ShapeLine
{
public:
    ShapeLine(Words& line, const ShapeDefaults& defaults, std::mt19937& random)
        : _line(line),
          _random(random),
          _isMirrored(defaults.IsMirrored)
    {
        _shape.BoneName = defaults.Bone;
        _shape.Role = line.Skip("cut") ? ShapeRole::Cut : line.Skip("keep") ? ShapeRole::Keep : ShapeRole::Add;
        _shape.Kind = TakeForm();
        _copies = {Moving(_shape.Kind == Form::Limb ? Vector3(0) : line.TakeVector())};
        TakeMeasures();
        while (!line.IsAtEnd())
            TakeChange();
    }

    std::vector<Shape> Copies()
    {
        std::vector<Shape> shapes;
        for (auto& copy : _copies)
        {
            const Matrix4 turn = Turning(AnyVector() * _jitter * 60.0f);
            const Matrix4 toModel = copy * turn * Sizing(Vector3(1 + Any() * _jitter)) * _own;
            Shape shape = _shape;
            if (shape.Kind == Form::Rock)
                shape.Facets = AnyFacets();
            shape.Place(toModel);
            shapes.push_back(shape);
            if (!_isMirrored)
                continue;
            shape.BoneName = OtherSide(shape.BoneName);
            shape.Place(Sizing({-1, 1, 1}) * toModel);
            shapes.push_back(std::move(shape));
        }
        return shapes;
    }

private:
    Form TakeForm()
    {
        for (int form = 0; auto word : Engine::Split(formWords, ' '))
            if (++form; _line.Skip(word))
                return Form(form - 1);
        _line.RefuseWord(formWords);
    }

    void TakeMeasures()
    {
        switch (_shape.Kind)
        {
        case Form::Limb:
            while (_shape.Joints.size() < 2 || _line.IsAtNumber())
                _shape.Joints.push_back({_line.TakeVector(), _line.TakeSize()});
            if (_shape.Joints.size() > 2)
                _shape.Joints = Rounded(Rounded(_shape.Joints));
            break;
        case Form::Ring:
            _shape.Size = {_line.TakeSize(), _line.TakeSize(), 0};
            break;
        case Form::Plate:
            _shape.Size.z = _line.TakeSize();
            [[fallthrough]];
        case Form::Lathe:
            while (_shape.Outline.size() < 3 || _line.IsAtNumber())
                _shape.Outline.push_back({_line.TakeNumber(), _line.TakeNumber()});
            break;
        default:
            _shape.Size = Vector3(_line.TakeSize());
            if (_line.IsAtNumber())
                _shape.Size = {_shape.Size.x, _line.TakeSize(), _line.TakeSize()};
        }
    }

    void TakeChange()
    {
        if (_line.Skip("turn"))
            _own = Turning(_line.TakeVector()) * _own;
        else if (_line.Skip("squash"))
            Squash({_line.TakeSize(), _line.TakeSize(), _line.TakeSize()});
        else if (_line.Skip("round"))
            _shape.Round = _line.TakeNumber(0, 10);
        else if (_line.Skip("taper"))
            _shape.Taper = _line.TakeNumber(-10, 10);
        else if (_line.Skip("flutes"))
            _shape.Flutes = float(_line.TakeCount(1, 100)), _shape.FluteDepth = _line.TakeNumber(0, 10);
        else if (_line.Skip("on"))
            _shape.BoneName = _line.TakeWord("a bone");
        else if (_line.Skip("mirror"))
            _isMirrored = true;
        else if (_line.Skip("jitter"))
            _jitter = _line.TakeNumber(0, 0.9f);
        else if (_line.Skip("row"))
            TakeRow();
        else if (_line.Skip("around"))
            TakeAround();
        else if (_line.Skip("scatter"))
            TakeScatter();
        else
            _line.RefuseWord("turn squash round taper flutes on mirror jitter row around scatter");
    }

    void Squash(Vector3 factors)
    {
        _own = Sizing(factors) * _own;
        _shape.Squash *= std::min({factors.x, factors.y, factors.z});
    }

    void TakeRow()
    {
        const int count = TakeCopyCount();
        const Vector3 step = _line.TakeVector();
        Repeat(count, [&](int i, const Matrix4& copy) { return Moving(step * float(i)) * copy; });
    }

    void TakeAround()
    {
        const int count = TakeCopyCount();
        Repeat(count, [&](int i, const Matrix4& copy) { return Turning({0, 360.0f * i / count, 0}) * copy; });
    }

    void TakeScatter()
    {
        const int count = TakeCopyCount();
        const Vector3 radii = _line.TakeVector();
        const float lowest = _line.TakeNumber(-1, 1);
        Repeat(count, [&](int i, const Matrix4& copy) {
            const Vector3 out = OnSphere(i, count, lowest);
            const Vector3 lean(std::acos(out.y) * 0.6f, std::atan2(out.x, out.z), 0);
            return copy * Moving(out * radii) * Turning(glm::degrees(lean));
        });
    }

    int TakeCopyCount()
    {
        const int count = _line.TakeCount(1, 1'000'000);
        if (const auto all = count * std::ssize(_copies); all > mostCopies)
            throw Mistake("at most " + std::to_string(mostCopies) + " copies", std::to_string(all));
        return count;
    }

    void Repeat(int count, const std::function<Matrix4(int, const Matrix4&)>& place)
    {
        std::vector<Matrix4> more;
        for (int i = 0; i < count; ++i)
            for (auto& copy : _copies)
                more.push_back(place(i, copy));
        _copies = std::move(more);
    }

    std::vector<Vector4> AnyFacets()
    {
        std::vector<Vector4> facets;
        for (int i = 0; i < rockFacets; ++i)
        {
            const Vector3 out = glm::normalize(OnSphere(i, rockFacets) + AnyVector() * 0.25f) / _shape.Size;
            facets.push_back(Vector4(out, 0.88f + Any() * 0.1f) / glm::length(out));
        }
        return facets;
    }

    // from -1 to 1
    float Any() { return float(_random()) / 0x1p31f - 1; }
    Vector3 AnyVector() { return {Any(), Any(), Any()}; }

    Words& _line;
    std::mt19937& _random;
    Shape _shape;
    Matrix4 _own{1}; // about its own place
    std::vector<Matrix4> _copies;
    bool _isMirrored;
    float _jitter = 0;
};

}

bool IsShapeLine(const Words& line) { return std::ranges::count(Engine::Split(ShapeWords, ' '), line.Peek()) > 0; }

std::vector<Shape> ReadShapeLine(Words& line, const ShapeDefaults& defaults, std::mt19937& random)
{
    return ShapeLine(line, defaults, random).Copies();
}

}
