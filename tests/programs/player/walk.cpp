/*
 * Reads a walk's file into a flat list of steps, each with its place and either an action or an
 * expected error. WalkReader goes line by line, hands commands to ReadCommand and calls itself for
 * included files, whose steps land in the same walk. Nothing is run here, so faults of form show
 * before the first step.
 */
#include "tests/programs/player/walk.h"

#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/text.h"
#include "tests/programs/player/commands.h"
#include "tests/programs/player/servers.h"

#include <fmt/format.h>

#include <algorithm>

namespace Walks
{

using namespace Lib::Engine;
using Path = std::filesystem::path;

namespace
{

class WalkReader
{
public:
    void Add(const Path& file, Walk& walk)
    {
        // Only files still being read count, so a walk may include the same file twice in a row
        // but not within itself.
        if (std::ranges::find(_open, file) != _open.end())
            throw FormatError(file.string() + " names itself");
        const auto text = Files::ReadText(file);

        _open.push_back(file);
        int number = 0;
        for (auto line : Split(text, '\n'))
        {
            const auto place = fmt::format("{}:{}", file.string(), ++number);
            try
            {
                if (Words words(line); !words.IsAtEnd())
                    AddLine(words, place, walk);
            }
            catch (const Error& fault)
            {
                // Each level of inclusion adds its own place in front, so the message leads from
                // the outermost file to the faulty line.
                throw FormatError(place + ": " + fault.Message());
            }
        }
        _open.pop_back();
    }

private:
    void AddLine(Words& words, const std::string& place, Walk& walk)
    {
        for (auto command : {"meta", "battle", "run", "beside"})
            walk.HasCompany |= words.Peek() == command;

        Step step{place, words.Line(), {}, {}, true};
        if (words.Take("include"))
            return Add(ReadPath(words), walk);

        if (words.Take("beside"))
            step.Run = ReadBeside(words);
        else if (Words ahead = words; (ahead.Take("expect") || ahead.Take("allow")) && ahead.Take("error"))
        {
            // Has to be asked before `words` moves on to the copy's position.
            step.MustComeOnce = words.Peek() == "expect";
            step.ExpectedError = (words = ahead).Text();
        }
        else
            step.Run = ReadCommand(words);
        words.ExpectEnd();
        walk.Steps.push_back(std::move(step));
    }

    Action ReadBeside(Words& words)
    {
        const auto file = ReadPath(words);

        // only for its faults: the second player reads it himself
        Walk other;
        Add(file, other);
        return [file](Player& player) { StartSecondPlayer(player, file); };
    }

    Path ReadPath(Words& words) const
    {
        const auto name = words.Word("a walk's file");
        words.ExpectEnd();
        // Paths are relative to the file that names them. Normalizing makes a/../b.txt equal to
        // b.txt, which the search in `_open` relies on.
        return (_open.back().parent_path() / name).lexically_normal();
    }

    std::vector<Path> _open;
};

}

Walk Walk::Read(const Path& file)
{
    Walk walk;
    WalkReader().Add(file.lexically_normal(), walk);
    return walk;
}

void Fail(std::string reason) { throw AssertionError(std::move(reason)); }

}
