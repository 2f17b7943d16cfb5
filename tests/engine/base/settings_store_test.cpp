/*
 * Checks a store of settings that several processes may share through one file. A store reads the
 * file when it is made, changes are kept in memory, and Flush() merges them with what the file
 * holds by then. The tests open a second store on the same file to see what was really written.
 * Child processes stand for other programs, including one killed while writing. Files that are
 * damaged, unreadable for now or not writable must not cost any settings.
 */
#include "engine/base/settings_store.h"

#include "engine/base/files.h"

#include <csignal>
#include <limits>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Lib::Engine;

namespace
{

class Settings : public testing::Test
{
protected:
    Settings()
    {
        char name[] = "/tmp/settings-XXXXXX";
        Folder = mkdtemp(name);
        File = Folder / "settings";
    }
    ~Settings() override { std::filesystem::remove_all(Folder); }

    // runs in a process of its own and gives its id
    template <class Work>
    static pid_t Fork(Work work)
    {
        // The child gets a copy of the memory and never returns from here. _exit() skips
        // destructors and exit handlers, so the child neither removes the shared folder nor goes
        // on with the tests.
        auto process = fork();
        if (process == 0)
        {
            work();
            _exit(0);
        }
        return process;
    }

    std::filesystem::path Folder, File;
};

}

TEST_F(Settings, KeepValuesAndTheirKinds)
{
    // Holds the characters that separate fields and lines in the file, and the backslash that
    // escapes them. It serves as key and value, so both must be escaped.
    std::string odd = "tab\t line\n back\\slash {0} \xD0\xB6";
    SettingsStore store(File);
    store.Set("int", -5);
    store.Set("float", 0.1f);
    store.Set("largest", std::numeric_limits<float>::max());
    store.Set(odd, odd);
    store.Set("empty", "");
    store.Set("deleted", 1);
    store.Delete("deleted");
    EXPECT_EQ(store.Get("int", 0), -5);
    store.Flush();

    SettingsStore next(File);
    EXPECT_EQ(next.Get("int", 0), -5);
    EXPECT_EQ(next.Get("float", 0.0f), 0.1f);
    EXPECT_EQ(next.Get("largest", 0.0f), std::numeric_limits<float>::max());
    EXPECT_EQ(next.Get(odd, ""), odd);
    EXPECT_TRUE(next.Has("empty"));
    EXPECT_FALSE(next.Has("deleted"));
    // A value is found only under the kind it was stored with. Otherwise the fallback is returned.
    EXPECT_EQ(next.Get("int", "another kind"), "another kind");

    // Only the owner may read or write the file.
    struct stat info{};
    ASSERT_EQ(stat(File.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);
}

TEST_F(Settings, ProcessesKeepEachOthersKeys)
{
    SettingsStore store(File);
    store.Set("ours", 1);
    store.Set("both", 1);
    store.Flush();

    // several at once, each with keys of its own
    std::vector<pid_t> others;
    for (int i = 0; i < 4; ++i)
    {
        // Capturing the loop variable by reference does no harm: each child works on its own copy
        // from the moment of the fork.
        others.push_back(Fork([&] {
            SettingsStore other(File);
            for (int k = 0; k < 10; ++k)
            {
                other.Set("theirs" + std::to_string(i * 10 + k), k);
                other.Flush();
            }
        }));
    }
    for (auto other : others)
        waitpid(other, nullptr, 0);
    waitpid(Fork([&] {
                SettingsStore other(File);
                other.Set("both", 2);
                other.Flush();
            }),
            nullptr, 0);

    // The other process has already written 2, but a store takes in foreign changes only with its
    // own Flush(). Its own 1 was flushed long ago, so it is no pending change and gives way.
    EXPECT_EQ(store.Get("both", 0), 1);
    store.Delete("ours");
    store.Flush();
    EXPECT_EQ(store.Get("both", 0), 2);

    SettingsStore next(File);
    EXPECT_FALSE(next.Has("ours"));
    for (int i = 0; i < 40; ++i)
        EXPECT_EQ(next.Get("theirs" + std::to_string(i), -1), i % 10) << i;
}

TEST_F(Settings, AKilledProcessLeavesAWholeFile)
{
    int last = 0;
    for (int i = 0; i < 10; ++i)
    {
        int started[2];
        ASSERT_EQ(pipe(started), 0);
        auto writer = Fork([&] {
            SettingsStore store(File);
            for (int value = store.Get("last", 0) + 1;; ++value)
            {
                // The length depends on the number stored next to it: 1 goes with 50001
                // characters. A file mixed from two flushes would show as a mismatch.
                store.Set("text", std::string(static_cast<std::size_t>(50000 + value % 1000), 'x'));
                store.Set("last", value);
                store.Flush();
                // Reports a finished flush. The parent waits for the first of these bytes, so at
                // least one new value is in the file before the kill.
                if (write(started[1], "", 1) != 1)
                    return;
            }
        });
        char byte;
        EXPECT_EQ(read(started[0], &byte, 1), 1);
        // A slightly longer wait in each round lets the kill hit different moments of writing.
        usleep(static_cast<useconds_t>(i * 300));
        kill(writer, SIGKILL);
        // Waits until the writer is really gone before the file is opened again.
        waitpid(writer, nullptr, 0);
        close(started[0]);
        close(started[1]);

        SettingsStore store(File);
        int value = store.Get("last", 0);
        EXPECT_GT(value, last);
        EXPECT_EQ(store.Get("text", "").size(), static_cast<std::size_t>(50000 + value % 1000));
        last = value;
    }
    EXPECT_FALSE(Files::Exists(Folder / "settings.damaged"));
}

TEST_F(Settings, ADamagedFileIsSetAside)
{
    // In turn: an empty file, a wrong first line, a last line without its end, a number that is
    // none, a missing value, and an unknown escape.
    for (std::string damaged : {"", "something else\n", "settings 1\ni\tkey\t5", "settings 1\ni\tkey\tfive\n",
                                "settings 1\ns\tkey\n", "settings 1\ns\tkey\t\\x\n"})
    {
        Files::WriteWhole(File, damaged);
        SettingsStore store(File);
        EXPECT_FALSE(store.Has("key")) << damaged;
        // The damaged content is kept unchanged under another name, and each round replaces the
        // one before.
        EXPECT_EQ(Files::ReadText(Folder / "settings.damaged"), damaged);

        store.Set("key", 1);
        store.Flush();
        EXPECT_EQ(SettingsStore(File).Get("key", 0), 1);
    }

    // damage under a running program costs it nothing
    SettingsStore store(File);
    // The store read key before the damage. Its flush must write back everything it knows, not
    // just the new value.
    Files::WriteWhole(File, "damaged");
    store.Set("new", 2);
    store.Flush();
    EXPECT_EQ(SettingsStore(File).Get("key", 0), 1);
}

TEST_F(Settings, AFileThatCannotBeReadForNowIsNotSetAside)
{
    SettingsStore earlier(File);
    earlier.Set("old", 1);
    earlier.Flush();

    // a folder in its place fails as a disk does that gives no answer
    Files::Move(File, Folder / "elsewhere");
    // Reading and writing both fail now, but without proof of damage. The store must neither set
    // anything aside nor forget its change.
    Files::CreateFolder(File);
    SettingsStore store(File);
    store.Set("new", 2);
    store.Flush();
    // Removes only an empty folder, so it would throw if the failed flush had left something
    // inside.
    std::filesystem::remove(File);
    Files::Move(Folder / "elsewhere", File);

    // The change is still pending and is now merged with the old content.
    store.Flush();
    SettingsStore later(File);
    EXPECT_EQ(later.Get("old", 0), 1);
    EXPECT_EQ(later.Get("new", 0), 2);
}

TEST_F(Settings, WhatCannotBeWrittenWaitsForTheNextFlush)
{
    SettingsStore store(Folder / "missing" / "settings");
    store.Set("key", 1);
    // The folder does not exist, so nothing can be written. Flush() does not throw, and it keeps
    // the change for the next call.
    store.Flush();
    Files::CreateFolder(Folder / "missing");
    store.Flush();
    EXPECT_EQ(SettingsStore(Folder / "missing" / "settings").Get("key", 0), 1);
}
