#include "core/logging/sized_log_file_handler.h"

#include "engine/base/date_time.h"
#include "engine/base/error.h"
#include "engine/base/folders.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scenes.h"

#include <atomic>
#include <utility>

namespace Lib::Engine
{

static std::atomic<SizedLogFileHandler*> latest = nullptr;

static std::filesystem::path NewFilePath()
{
    auto folder = CurrentFolders().PersistentData / "AutoLogs";
    Files::CreateFolder(folder);
    return folder / DateTime::Now().ToText("Tyyyy-MM-dd_HH-mm-ss-fff.txt");
}

SizedLogFileHandler::SizedLogFileHandler()
{
    ReOpen(NewFilePath());
    latest = this;
}

SizedLogFileHandler::~SizedLogFileHandler()
{
    auto* self = this;
    latest.compare_exchange_strong(self, nullptr);
}

SizedLogFileHandler* SizedLogFileHandler::Instance() { return latest; }

void SizedLogFileHandler::LogFormat(LogType type, const ILogContext*, std::string_view format,
                                    const std::vector<FormatArgument>& arguments)
{
    WriteEntry(type, EntryText(format, arguments));
}

void SizedLogFileHandler::LogException(const std::exception_ptr& error, const ILogContext*)
{
    WriteEntry(LogType::Exception, DescribeError(error));
}

void SizedLogFileHandler::WriteEntry(LogType type, std::string_view text)
{
    auto entry = DateTime::Now().ToText("[HH:mm:ss:fff]");
    entry.append("[").append(LogTypeName(type)).append("] ").append(text).append("\n");
    entry += EngineLog::StackText(type);

    std::lock_guard lock(_lock);
    _logTypeCountByType.at(static_cast<std::size_t>(type))++;
    _file->Write(entry);
}

void SizedLogFileHandler::NextLogFile()
{
    std::lock_guard lock(_lock);
    MoveToNameWithCounts();
    ReOpen(NewFilePath());
}

void SizedLogFileHandler::RenameLogFileWithCounts()
{
    std::lock_guard lock(_lock);
    MoveToNameWithCounts();
    ReOpen(_filePath);
}

void SizedLogFileHandler::MoveToNameWithCounts()
{
    auto count = [&](LogType type) { return _logTypeCountByType.at(static_cast<std::size_t>(type)); };
    auto name = Format("{0}_E{1}_W{2}_L{3}{4}", _filePath.stem().native(),
                       count(LogType::Error) + count(LogType::Assert) + count(LogType::Exception),
                       count(LogType::Warning), count(LogType::Log), _filePath.extension().native());
    auto path = _filePath.parent_path() / name;
    Files::Move(_filePath, path);
    _filePath = std::move(path);
}

void SizedLogFileHandler::ReOpen(std::filesystem::path filePath)
{
    _file = std::make_unique<OutputFile>(filePath, OpenMode::Append);
    _filePath = std::move(filePath);
    _logTypeCountByType = {};
}

void SizedLogFileFinalizer::OnEnabled() { KeepAcrossScenes(Node()); }

void SizedLogFileFinalizer::OnDestroyed()
{
    if (auto* handler = SizedLogFileHandler::Instance())
        handler->RenameLogFileWithCounts();
}

void SizedLogFileFinalizer::Describe(TypeBuilder<SizedLogFileFinalizer>& type) { type.Define<SceneBehaviour>({}); }

}
