#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace App::LocalMeta
{

// The one file in which the server keeps what must outlast it. Whatever fails is an IoError.
class Database
{
public:
    using Values = std::initializer_list<std::variant<std::int64_t, std::string>>;

    // A statement is a literal, so that nothing from outside can get into one but as the value of a "?".
    struct Sql
    {
        consteval Sql(const char* text) : Text(text) {}
        const char* Text;
    };

    // NULL is the empty text.
    struct Row
    {
        std::vector<std::string> Columns;

        const std::string& Text(std::size_t column) const { return Columns.at(column); }
        std::int64_t Number(std::size_t column) const { return std::stoll(Text(column)); }
    };

    // Makes a missing file, for its owner only. One that is damaged, foreign, newer or in use is left alone.
    explicit Database(const std::filesystem::path& file);
    ~Database();

    std::vector<Row> Run(Sql sql, Values values = {});
    std::optional<Row> First(Sql sql, Values values = {});

    // All of it is kept, also when the process is killed right after; or nothing, when it throws.
    void Transact(const std::function<void()>& work);

    // of transactions that changed something
    std::int64_t Commits() const { return _commits; }

private:
    struct Connection;

    void Admit();

    std::unique_ptr<Connection> _connection;
    std::int64_t _commits = 0;
};

}
