#include "engine/render/import/svg_importer.h"

#include "engine/assets/importer.h"
#include "engine/assets/payload_files.h"
#include "engine/base/error.h"
#include "engine/base/numbers.h"
#include "engine/render/import/svg_picture.h"
#include "engine/render/texture_payload.h"

#include <algorithm>
#include <render_makers.h>
#include <sstream>

namespace Lib::Engine
{

namespace
{

// in units; a larger sprite has a texture of its own, at one pixel per unit
constexpr float LargestOnPage = 512;
constexpr float Largest = 4096;

// Reads no more than the root's attributes, since every start from sources describes every sprite.
class SvgHead
{
public:
    explicit SvgHead(SourceFile& source) : _source(source), _text(source.Bytes())
    {
        _start = std::min(_text.find("<svg"), _text.size());
        _root = _text.substr(_start, _text.find('>', _start) - _start);
    }

    // So many numbers from 0 to Largest; all 0 without the attribute.
    std::vector<float> Numbers(const std::string& name, std::size_t count, const char* expected) const
    {
        const auto value = Attribute(name);
        std::vector<float> numbers(count);
        if (!value)
            return numbers;

        std::istringstream words{std::string(*value)};
        bool areRight = true;
        for (auto& number : numbers)
            areRight &= words >> number && number >= 0 && number <= Largest;
        if (std::string rest; areRight && (!(words >> rest) || rest == "px"))
            return numbers;
        Refuse(name + " with " + expected, JsonValue(*value).ShortText());
        return std::vector<float>(count);
    }

    void Refuse(std::string expected, std::string found) const
    {
        RefuseAt(_start, std::move(expected), std::move(found));
    }

    void RefuseTexts() const
    {
        if (const auto at = _text.find("<text"); at != _text.npos)
            RefuseAt(at, "shapes", "a text, which would need a font");
    }

    void RefuseOtherFiles() const
    {
        for (std::string_view sign : {"href=", "url(", "@import"})
            for (auto at = _text.find(sign); at != _text.npos; at = _text.find(sign, at + 1))
            {
                auto target = _text.substr(std::min(_text.find_first_not_of("\"' ", at + sign.size()), _text.size()));
                if (!target.starts_with('#'))
                    RefuseAt(at, "a reference to a part of this file",
                             JsonValue(target.substr(0, target.find_first_of("\"')"))).ShortText());
            }
    }

private:
    std::optional<std::string_view> Attribute(const std::string& name) const
    {
        for (auto at = _root.find(name + "="); at != _root.npos; at = _root.find(name + "=", at + 1))
            if (const auto quote = at + name.size() + 1; std::isspace(_root[at - 1] & 0xff) && quote < _root.size())
                return _root.substr(quote + 1, _root.find(_root[quote], quote + 1) - quote - 1);
        return {};
    }

    void RefuseAt(std::size_t place, std::string expected, std::string found) const
    {
        const auto line = 1 + std::ranges::count(_text.substr(0, place), '\n');
        _source.Report(_source.Path(), static_cast<int>(line), std::move(expected), std::move(found));
    }

    SourceFile& _source;
    std::string_view _text;
    std::size_t _start = 0;
    std::string_view _root;
};

void DescribeSvg(SourceFile& source)
{
    const SvgHead head(source);
    const float width = head.Numbers("width", 1, "a number of units")[0];
    const float height = head.Numbers("height", 1, "a number of units")[0];
    const auto slice = head.Numbers("data-slice", 4, "four numbers: left, top, right, bottom");
    const float bleed = head.Numbers("data-bleed", 1, "one number")[0];
    if (width < 1 || height < 1)
        return head.Refuse("an svg element with a width and a height", "none");
    if (slice[0] + slice[2] + 2 * bleed >= width || slice[1] + slice[3] + 2 * bleed >= height)
        head.Refuse("a middle between the borders and the bleed", "none");
    head.RefuseTexts();
    head.RefuseOtherFiles();

    const bool isOnPage = std::max(width, height) <= LargestOnPage;
    const float pixelsPerUnit = isOnPage ? 2 : 1;
    const int columns = RoundTo<int>(width * pixelsPerUnit), rows = RoundTo<int>(height * pixelsPerUnit);
    const auto picture = isOnPage ? source.Address() : source.Address() + "_texture";
    if (!isOnPage)
        GiveTexture(source, picture, columns, rows, {});
    source.GiveAsset("Sprite", {isOnPage ? JsonMember{"Payload", PayloadPath(picture)} : JsonMember{"Image", picture},
                                {"Area", JsonValue::Array{0, 0, columns, rows}},
                                {"PixelsPerUnit", pixelsPerUnit},
                                {"Borders", JsonValue::Array(slice.begin(), slice.end())},
                                {"Bleed", bleed}});
    source.AddBake({[=, text = source.Bytes()](Bake& bake) {
        WriteTexturePayload(bake, picture, columns, rows, DrawSvg(text, columns, rows));
    }});
}

}

void RegisterSvgImporter() { Importers::Add({.Ending = ".svg", .Makers = renderMakers, .Describe = DescribeSvg}); }

}
