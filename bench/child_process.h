/*
 * Starts a program by fork and execv and keeps its id; the destructor asks it to end and waits
 * until it has.
 */
#pragma once

#include "engine/base/error.h"

#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <string>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

// A program that ends with this one. What it prints goes into the file.
class ChildProcess
{
public:
    explicit ChildProcess(std::vector<std::string> words, const std::filesystem::path& output = "/dev/null")
    {
        std::vector<char*> arguments;
        for (auto& word : words)
            arguments.push_back(word.data());
        arguments.push_back(nullptr);

        if ((_id = fork()) < 0)
            throw Lib::Engine::IoError(words.front() + " can't be started.");
        if (_id > 0)
            return;
        // The kernel sends this signal when the parent dies, even if its destructors don't run.
        prctl(PR_SET_PDEATHSIG, SIGTERM);
        dup2(open(output.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644), STDOUT_FILENO);
        dup2(STDOUT_FILENO, STDERR_FILENO);
        execv(arguments.front(), arguments.data());
        // Reached if execv fails. Unlike exit, it leaves the parent's copied buffers and exit
        // handlers alone.
        _exit(1);
    }
    ChildProcess(const ChildProcess&) = delete;

    ~ChildProcess()
    {
        AskToEnd();
        waitpid(_id, nullptr, 0);
    }

    void AskToEnd() const { kill(_id, SIGTERM); }
    int Id() const { return _id; }

private:
    int _id = 0;
};
