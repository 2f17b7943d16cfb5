/*
 * Wraps one SQLite connection. Run prepares a statement at its first use, binds the values, and
 * copies all rows out as text; First and Transact are built on it. The constructor opens the file,
 * and Admit checks it before it writes the settings and tables. Transact puts BEGIN and COMMIT
 * around work that calls Run on the same connection. A failing SQLite call that is checked throws
 * an IoError that names the file.
 */
#include "local_meta/storage/database.h"

#include "engine/base/error.h"
#include "engine/base/files.h"

#include <sqlite3.h>
#include <unordered_map>

namespace App::LocalMeta
{

using namespace Lib::Engine;

// Raise it, with the statement in Admit, when an older server could no longer use the file.
static constexpr int SchemaVersion = 1;
// Admit writes the same value as a literal, since a Sql can't be put together at run time. If the
// two differed, the file would be refused at the next start.
static constexpr int ApplicationId = 0x5a4d6574;

// Accounts are named by the text of their id; `number` tells which one is older.
static constexpr Database::Sql Schema[] = {
    "CREATE TABLE IF NOT EXISTS accounts (number INTEGER PRIMARY KEY, id TEXT NOT NULL UNIQUE, code TEXT NOT NULL "
    "UNIQUE,"
    " record TEXT NOT NULL, private_metadata TEXT NOT NULL DEFAULT 'null')",
    "CREATE TABLE IF NOT EXISTS logins (hash TEXT PRIMARY KEY, account TEXT NOT NULL)",
    "CREATE TABLE IF NOT EXISTS tokens (hash TEXT PRIMARY KEY, kind INTEGER NOT NULL, account TEXT NOT NULL,"
    " expires_at INTEGER NOT NULL)",
    "CREATE INDEX IF NOT EXISTS tokens_by_end ON tokens (expires_at)",
    "CREATE TABLE IF NOT EXISTS answers (number INTEGER PRIMARY KEY, account TEXT NOT NULL, key TEXT NOT NULL,"
    " status INTEGER NOT NULL, body TEXT NOT NULL, UNIQUE (account, key))",
    "CREATE TABLE IF NOT EXISTS ladders (name TEXT, account_number INTEGER, points INTEGER NOT NULL,"
    " PRIMARY KEY (name, account_number))",
    "CREATE INDEX IF NOT EXISTS ladders_by_place ON ladders (name, points DESC, account_number)",
    "CREATE TABLE IF NOT EXISTS social_links (account TEXT, service TEXT, identity_hash TEXT NOT NULL, guid TEXT NOT "
    "NULL,"
    " PRIMARY KEY (account, service), UNIQUE (service, identity_hash))",
    "CREATE TABLE IF NOT EXISTS link_conflicts (account TEXT, service TEXT, other TEXT NOT NULL,"
    " PRIMARY KEY (account, service))",
    "CREATE TABLE IF NOT EXISTS servers (name TEXT PRIMARY KEY, address TEXT NOT NULL, region TEXT NOT NULL, build "
    "TEXT NOT NULL)",
    "CREATE TABLE IF NOT EXISTS battles (number INTEGER PRIMARY KEY, id TEXT NOT NULL UNIQUE, server TEXT NOT NULL,"
    " address TEXT NOT NULL, status INTEGER NOT NULL, squad_size INTEGER NOT NULL, record TEXT NOT NULL)",
    "CREATE INDEX IF NOT EXISTS battles_by_server ON battles (server, status)",
    "CREATE TABLE IF NOT EXISTS seats (account TEXT, battle TEXT, squad TEXT NOT NULL, class TEXT NOT NULL,"
    " result TEXT NOT NULL DEFAULT '', PRIMARY KEY (battle, account))",
    "CREATE INDEX IF NOT EXISTS seats_by_account ON seats (account, result)",
    "CREATE TABLE IF NOT EXISTS friendships (id TEXT PRIMARY KEY, asker TEXT NOT NULL, asked TEXT NOT NULL,"
    " is_accepted INTEGER NOT NULL, UNIQUE (asker, asked))",
    "CREATE INDEX IF NOT EXISTS friendships_by_asked ON friendships (asked)",
    "CREATE TABLE IF NOT EXISTS squad_members (account TEXT PRIMARY KEY, squad TEXT NOT NULL, places INTEGER NOT NULL)",
    "CREATE INDEX IF NOT EXISTS squad_members_by_squad ON squad_members (squad)",
};

struct Database::Connection
{
    std::string File;
    sqlite3* Handle = nullptr;
    // The key is the address of the literal, not its text. Sql takes only constants, so the
    // address stays valid; equal texts at two addresses are merely prepared twice.
    std::unordered_map<const char*, sqlite3_stmt*> Statements;

    ~Connection()
    {
        // The statements go first, because sqlite3_close refuses to close a connection that still
        // has some.
        for (auto [text, statement] : Statements)
            sqlite3_finalize(statement);
        sqlite3_close(Handle);
    }

    [[noreturn]] void Fail(const std::string& reason) const
    {
        throw IoError("The database " + File + " can't be used: " + reason);
    }

    void Check(int code) const
    {
        if (code != SQLITE_OK)
            Fail(sqlite3_errmsg(Handle));
    }

    sqlite3_stmt* Prepared(Sql sql)
    {
        // The reference lets SQLite fill the entry in place. After a failed prepare it stays null,
        // so the next call tries again.
        auto& statement = Statements[sql.Text];
        if (!statement)
            Check(sqlite3_prepare_v2(Handle, sql.Text, -1, &statement, nullptr));
        return statement;
    }
};

Database::Database(const std::filesystem::path& file) : _connection(std::make_unique<Connection>(file.string()))
{
    // the journal takes its rights from this file
    if (!Files::Exists(file))
        OutputFile(file, OpenMode::Append, FileAccess::OwnerOnly).Close();

    // SQLite writes straight into the connection's field, so its destructor closes the handle also
    // when opening or Admit throws.
    auto& handle = _connection->Handle;
    _connection->Check(
        sqlite3_open_v2(std::filesystem::absolute(file).c_str(), &handle, SQLITE_OPEN_READWRITE, nullptr));
    // Closing would otherwise copy a leftover journal into the file. That stays off until Admit
    // has passed, so that a refused file isn't altered on the way out.
    sqlite3_db_config(handle, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    Admit();
    sqlite3_db_config(handle, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
}

Database::~Database() = default;

void Database::Admit()
{
    // The connection keeps its locks from now on instead of giving them back after each
    // transaction, which shuts out a second server. It comes before the first read, so that the
    // checks already run under it.
    Run("PRAGMA locking_mode = EXCLUSIVE");
    if (First("PRAGMA quick_check")->Text(0) != "ok")
        _connection->Fail("it is damaged");
    // A file without tables is new and passes with whatever id it has; one with tables must carry
    // ours.
    if (First("SELECT 1 FROM sqlite_schema") && First("PRAGMA application_id")->Number(0) != ApplicationId)
        _connection->Fail("it belongs to another program");
    if (First("PRAGMA user_version")->Number(0) > SchemaVersion)
        _connection->Fail("a newer server has written it");

    // A commit reaches the system at once, but waits for no disk: a power cut may lose the last ones, never a half.
    Run("PRAGMA journal_mode = WAL");
    // SQLite changes neither this nor the journal mode inside a transaction, so both come before
    // Transact.
    Run("PRAGMA synchronous = NORMAL");
    // It runs at every start, and IF NOT EXISTS spares the tables that are there. In one
    // transaction, a new file gets its id, version and tables together or not at all.
    Transact([&] {
        Run("PRAGMA application_id = 0x5a4d6574");
        Run("PRAGMA user_version = 1");
        for (auto statement : Schema)
            Run(statement);
    });
}

std::vector<Database::Row> Database::Run(Sql sql, Values values)
{
    auto* statement = _connection->Prepared(sql);
    int place = 0;
    // Places count from 1. A reset keeps the old bindings of a cached statement, so a call with
    // too few values would silently reuse those of the call before; one with too many throws.
    for (auto& value : values)
        if (auto* text = std::get_if<std::string>(&value))
            _connection->Check(
                sqlite3_bind_text(statement, ++place, text->data(), int(text->size()), SQLITE_TRANSIENT));
        else
            _connection->Check(sqlite3_bind_int64(statement, ++place, std::get<std::int64_t>(value)));

    std::vector<Row> rows;
    while (sqlite3_step(statement) == SQLITE_ROW)
    {
        auto& columns = rows.emplace_back().Columns;
        for (int i = 0; i < sqlite3_column_count(statement); ++i)
        {
            // The text is fetched before its length, since fetching turns a number into text and
            // the length is that of the result: 42 becomes "42" with 2 bytes, which Row::Number
            // parses back.
            auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
            columns.emplace_back(text ? text : "", std::size_t(sqlite3_column_bytes(statement, i)));
        }
    }
    // it tells what has ended the steps
    _connection->Check(sqlite3_reset(statement));
    return rows;
}

std::optional<Database::Row> Database::First(Sql sql, Values values)
{
    // The statement runs to its end even so, and the further rows are dropped. A query that may
    // find many should limit itself.
    auto rows = Run(sql, values);
    return rows.empty() ? std::nullopt : std::optional(std::move(rows.front()));
}

void Database::Transact(const std::function<void()>& work)
{
    // A running total since the file was opened. If it goes from 12 to 15, Commits() grows by one,
    // not by three.
    const auto changes = sqlite3_total_changes64(_connection->Handle);
    // SQLite has no nested BEGIN. A Transact inside another throws here, outside the try, and
    // leaves the rollback to the outer one.
    Run("BEGIN");
    try
    {
        work();
        // It stands inside the try so that a commit that fails is rolled back as well.
        Run("COMMIT");
    }
    catch (...)
    {
        // after some failures it is undone already
        if (!sqlite3_get_autocommit(_connection->Handle))
            Run("ROLLBACK");
        throw;
    }
    _commits += sqlite3_total_changes64(_connection->Handle) != changes;
}

}
