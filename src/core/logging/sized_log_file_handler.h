#pragma once

#include "engine/base/engine_log.h"
#include "engine/base/files.h"
#include "engine/scene/scene_behaviour.h"

#include <array>
#include <filesystem>
#include <memory>
#include <mutex>

namespace Lib::Engine
{

// A developer's log file for each run, in the folder AutoLogs of the persistent data. Its name tells when it began, as
// T2026-03-03_09-05-07-042.txt, and after its end also what is in it: ..._E3_W0_L12.txt has three errors, no warnings
// and twelve other entries.
class SizedLogFileHandler final : public LogHandler
{
public:
    SizedLogFileHandler();
    ~SizedLogFileHandler() override;

    // the latest one; none when the program does not log to a file
    static SizedLogFileHandler* Instance();

    void LogFormat(LogType type, const ILogContext* context, std::string_view format,
                   const std::vector<FormatArgument>& arguments) override;
    void LogException(const std::exception_ptr& error, const ILogContext* context) override;

    // Ends this file and begins the next.
    void NextLogFile();

    // Gives the file the name with the counts. Later entries still go there, counted from zero.
    void RenameLogFileWithCounts();

private:
    void WriteEntry(LogType type, std::string_view text);
    void MoveToNameWithCounts();
    void ReOpen(std::filesystem::path filePath);

    std::mutex _lock;
    std::filesystem::path _filePath;
    std::unique_ptr<OutputFile> _file;
    std::array<int, 5> _logTypeCountByType{};
};

// Ends the log file with the program. Stands on a root node of the first scene.
class SizedLogFileFinalizer final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<SizedLogFileFinalizer>& type);

private:
    void OnEnabled() override;
    void OnDestroyed() override;
};

}
