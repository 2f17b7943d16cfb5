#include "engine/ui/text/font_importer.h"

#include "engine/assets/importer.h"
#include "engine/assets/payload_files.h"
#include "engine/base/error.h"
#include "engine/base/files.h"

#include <font_makers.h>

namespace Lib::Engine
{

static constexpr auto fontFolder = "/usr/share/fonts/truetype/";

std::string ReadSystemFont(const std::string& file) { return Files::ReadText(fontFolder + file); }

static std::string TextIn(const JsonValue& json, const std::string& name)
{
    auto* member = json.Find(name);
    if (!member || !member->AsText())
        throw FormatError("It names no " + name + ".");
    return *member->AsText();
}

static void DescribeFont(SourceFile& source)
{
    const auto json = ParseJson(source.Bytes());
    const auto package = TextIn(json, "Package");
    const auto file = TextIn(json, "File");
    if (!Files::Exists(fontFolder + file))
        source.Report({source.Path(), "File", fontFolder + file + " of the package " + package, "no such file"});

    JsonValue::Object members{{"Payload", PayloadPath(source.Address())}};
    for (auto& member : *json.AsObject())
        if (member.Name != "Package")
            members.push_back(member);
    source.GiveAsset("Font", std::move(members));

    source.AddBake({[package, file, address = source.Address()](Bake& bake) {
        bake.WritePayload(PayloadPath(address), ReadSystemFont(file));
        bake.WriteFile(address + ".licence.txt", Files::ReadText("/usr/share/doc/" + package + "/copyright"));
    }});
}

void RegisterFontImporter() { Importers::Add({.Ending = ".font", .Makers = fontMakers, .Describe = DescribeFont}); }

}
