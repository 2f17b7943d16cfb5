/*
 * Checks reading, writing, listing and moving of files in a fresh temporary folder, and which
 * error each kind of failure gives. The steps build on one another, so their order matters.
 */
#include "engine/base/files.h"

#include "engine/base/error.h"

#include <unistd.h>

using namespace Lib::Engine;

TEST(Files, DoWhatTheirNamesSay)
{
    // A writable array, because mkdtemp() puts the chosen name in place of the X's.
    char name[] = "/tmp/files-XXXXXX";
    std::filesystem::path folder = mkdtemp(name);
    auto b = folder / "b", a = folder / "a", missing = folder / "missing";

    Files::WriteWhole(b, std::string(100000, 'b'));
    // The shorter text must replace the longer one entirely. Its 7 bytes are 3 of the byte order
    // mark and 4 of text, and only ReadText() drops the mark.
    Files::WriteWhole(b, "\xEF\xBB\xBFtext");
    EXPECT_EQ(Files::Length(b), 7);
    EXPECT_EQ(Files::ReadText(b), "text");
    EXPECT_EQ(Files::ReadBytes(b).size(), 7u);

    {
        OutputFile file(a, OpenMode::Append);
        file.Write("one ");
    }
    {
        OutputFile file(a, OpenMode::Append);
        file.Write("two");
        file.FlushToDisk();
        file.Close();
        EXPECT_THROW(file.Write("three"), DisposedError);
    }
    EXPECT_EQ(Files::ReadText(a), "one two");
    OutputFile(a, OpenMode::Truncate).Write("new");
    EXPECT_EQ(Files::ReadText(a), "new");

    Files::CreateFolder(folder / "c" / "d");
    Files::CreateFolder(folder / "c" / "d");
    // The list is sorted and leaves out folders: b was written first, and c is missing.
    EXPECT_EQ(Files::List(folder), (std::vector{a, b}));
    EXPECT_FALSE(Files::Exists(folder / "c"));

    Files::Move(a, b);
    EXPECT_EQ(Files::ReadText(b), "new");
    EXPECT_FALSE(Files::Exists(a));
    // The file is already gone, which is no error.
    Files::Delete(a);

    EXPECT_THROW(Files::ReadText(missing), FileNotFoundError);
    EXPECT_THROW(Files::Length(missing), FileNotFoundError);
    EXPECT_THROW(Files::Move(missing, b), FileNotFoundError);
    EXPECT_THROW(Files::List(missing), FileNotFoundError);
    EXPECT_THROW(Files::ReadText(folder), IoError);
    EXPECT_THROW(Files::WriteWhole(folder / "c", "x"), IoError);
    // The failed calls must leave no stray files behind.
    EXPECT_EQ(Files::List(folder), std::vector{b});
    std::filesystem::remove_all(folder);
}
