#include "database.hpp"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include "engine/core/log.hpp"
#include "engine/records/files.hpp"

namespace server {

[[noreturn]] static void fail(sqlite3* file) {
    const char* const name = sqlite3_db_filename(file, "main");
    int code = sqlite3_extended_errcode(file);
    const int kind = code & 0xFF;
    const bool isDamaged = kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB;
    std::error_code unknown;
    const bool isFull = kind == SQLITE_IOERR && name && std::filesystem::space(name, unknown).available < 1 << 20;
    if (isFull) code = SQLITE_FULL;
    throw DataError(std::string("the server's data ") + (name ? name : "") + ": " +
                        (isFull ? "the disk is full" : sqlite3_errmsg(file)) +
                        (isDamaged ? "; restore the file from a backup, or move it away to start afresh" : ""),
                    code);
}

bool DataError::IsBusy() const { return (Code & 0xFF) == SQLITE_BUSY; }
bool DataError::IsDiskFull() const { return (Code & 0xFF) == SQLITE_FULL; }
bool DataError::IsMoved() const { return Code == SQLITE_READONLY_DBMOVED; }

// The folder may be from somebody else. SQLite would write to where a link leads, wait for a pipe, and delete the file
// whose name a journal ends with. This server leaves none of these.
static void checkFiles(const std::string& database) {
    constexpr std::string_view endOfName = "\xD9\xD5\x05\xF9\x20\xA1\x63\xD7";
    for (const std::string ending : {"", "-wal", "-shm", "-journal"}) {
        const std::string file = database + ending;
        const std::filesystem::file_status status = symlink_status(std::filesystem::path(file));
        if (!exists(status)) continue;
        if (!is_regular_file(status) || (ending == "-journal" && engine::ReadFile(file).ends_with(endOfName)))
            throw DataError("the server's data " + file + " are not its own; move the file away", SQLITE_CANTOPEN);
    }
}

Database::Database(const std::filesystem::path& file, std::uintmax_t reserveBytes, std::span<const Sql> tableChanges)
    : _path(file),
      _reserve(file.string() + ".reserve"),
      _reserveBytes(reserveBytes),
      _tableChanges(tableChanges),
      _file(nullptr, &sqlite3_close) {
    engine::FileLock preparing(file.string() + ".lock");  // some of the following steps do not wait by themselves
    preparing.Take();
    checkFiles(file);
    if (freeBytes() < 4 << 20) makeRoom();  // opening the file needs some already
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.c_str(), &opened);
    _file.reset(opened);
    if (result != SQLITE_OK) fail(opened);
    // This server has neither triggers nor views. Those of a folder from somebody else might never end.
    for (const int ofOthers : {SQLITE_DBCONFIG_ENABLE_TRIGGER, SQLITE_DBCONFIG_ENABLE_VIEW})
        sqlite3_db_config(opened, ofOthers, 0, nullptr);
    for (const char* ending : {"", "-wal", "-shm"}) {  // files that are made later get the permissions of the first one
        using enum std::filesystem::perms;
        std::error_code missing;
        std::filesystem::permissions(file.string() + ending, owner_read | owner_write, missing);
    }
    WaitForOthers(5000);  // how long each statement waits for a second server that uses the same folder
    refuseNewerTables();
    makeFileShrink();
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA wal_autocheckpoint = 1000");     // pages; on a full disk, the reserve must have room for them
    Run("PRAGMA journal_size_limit = 4194304");  // bytes to which the log file is cut; about 1000 pages
    Run("PRAGMA synchronous = FULL");
    Transact([this] { changeTables(); });
    Run("PRAGMA foreign_keys = ON");  // only now, or a change that replaces a table would delete what refers to it
}

Database::~Database() {
    _statements.clear();
    _file.reset();
    takeReserve();  // the closed log file may have left room for it
}

std::uintmax_t Database::freeBytes() const {
    std::error_code error;
    return std::filesystem::space(_path.parent_path(), error).available;  // the greatest number if that is unknown
}

bool Database::HasRoomFor(double bytes) const {
    std::error_code missing;
    constexpr double logBytes = 4 << 20;
    const double missingReserve = exists(_reserve, missing) ? 0 : double(_reserveBytes);
    return double(file_size(_path, missing)) + double(freeBytes()) >= bytes + logBytes + missingReserve;
}

void Database::takeReserve() const {
    std::error_code error;
    if (_reserveBytes == 0 || exists(_reserve, error) || freeBytes() < _reserveBytes / 4 * 5) return;
    const int file = open(_reserve.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (file < 0) return;
    const bool isTaken = posix_fallocate(file, 0, off_t(_reserveBytes)) == 0;
    close(file);
    if (!isTaken) std::filesystem::remove(_reserve, error);
}

// Gives the reserve to the data, and lets the log file begin anew, so that it need not grow.
void Database::makeRoom() {
    std::error_code missing;
    std::filesystem::remove(_reserve, missing);
    try {
        if (_file) Run("PRAGMA wal_checkpoint(RESTART)");
    } catch (const DataError&) {  // there is no room even for that; the next change fails, and tells why
    }
}

void Database::WaitForOthers(int milliseconds) { sqlite3_busy_timeout(_file.get(), milliseconds); }

// Gives the space of deleted data back to the disk. A file that was made without this is written anew, once.
void Database::makeFileShrink() {
    if (*First<int>("PRAGMA auto_vacuum")) return;
    Run("PRAGMA auto_vacuum = FULL");
    if (*First<int>("PRAGMA page_count")) engine::Guard(typeid(*this), [this] { Run("VACUUM"); });
}

// A file counts its changes in its user_version.
void Database::refuseNewerTables() {
    if (std::size_t(*First<int>("PRAGMA user_version")) > _tableChanges.size())
        throw DataError("the server's data " + _path.string() +
                            " are from a newer version; update this one, or name another folder with --data",
                        SQLITE_CANTOPEN);
}

void Database::changeTables() {
    const std::span<const Sql> missing = _tableChanges.subspan(*First<int>("PRAGMA user_version"));
    if (missing.empty()) return;
    for (const Sql change : missing) Run(change);
    const std::string count = "PRAGMA user_version = " + std::to_string(_tableChanges.size());
    if (sqlite3_exec(_file.get(), count.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) fail(_file.get());
}

void Database::Transact(const std::function<void()>& work) {
    takeReserve();
    try {
        attemptOrWait(work);
    } catch (const DataError& error) {
        if (!error.IsDiskFull()) throw;
        makeRoom();
        attemptOrWait(work);
    }
}

void Database::attemptOrWait(const std::function<void()>& work) {
    try {
        attempt("BEGIN", work);
    } catch (const DataError& error) {
        // Work that has begun to read cannot wait until another program has written.
        if (!error.IsBusy()) throw;
        attempt("BEGIN IMMEDIATE", work);
    }
}

void Database::attempt(Sql begin, const std::function<void()>& work) {
    Run(begin);
    try {
        work();
        commit();
    } catch (...) {
        if (!sqlite3_get_autocommit(_file.get())) Run("ROLLBACK");
        throw;
    }
}

void Database::commit() {
    int isGone = 0;
    if (sqlite3_txn_state(_file.get(), "main") == SQLITE_TXN_WRITE)
        sqlite3_file_control(_file.get(), "main", SQLITE_FCNTL_HAS_MOVED, &isGone);
    if (isGone)
        throw DataError("the server's data have been moved or deleted; start the server again",
                        SQLITE_READONLY_DBMOVED);
    Run("COMMIT");
}

sqlite3_stmt* Database::prepared(Sql sql) {
    if (const auto known = _statements.find(sql.Text); known != _statements.end()) return known->second.get();
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(_file.get(), sql.Text, -1, &statement, nullptr) != SQLITE_OK) fail(_file.get());
    _statements.try_emplace(sql.Text, statement, &sqlite3_finalize);
    return statement;
}

static int makeReadyAgain(sqlite3_stmt* statement) {
    sqlite3_reset(statement);
    return sqlite3_clear_bindings(statement);
}

Database::Statement::Statement(sqlite3_stmt* prepared) : _inUse(prepared, &makeReadyAgain) {}

void Database::Statement::Bind(std::string_view text) {
    // A null pointer would mean NULL instead of an empty text.
    const char* const letters = text.empty() ? "" : text.data();
    if (sqlite3_bind_text(_inUse.get(), ++_bound, letters, int(text.size()), SQLITE_STATIC) != SQLITE_OK)
        fail(sqlite3_db_handle(_inUse.get()));
}

void Database::Statement::bindNumber(double number) {
    if (sqlite3_bind_double(_inUse.get(), ++_bound, number) != SQLITE_OK) fail(sqlite3_db_handle(_inUse.get()));
}

void Database::Statement::RequireColumns(int count) const {
    const int columns = sqlite3_column_count(_inUse.get());
    if (columns != count)
        throw std::logic_error("a query has " + std::to_string(columns) + " columns for " + std::to_string(count) +
                               " fields: " + sqlite3_sql(_inUse.get()));
}

bool Database::Statement::Next() {
    _column = 0;
    const int result = sqlite3_step(_inUse.get());
    if (result != SQLITE_ROW && result != SQLITE_DONE) fail(sqlite3_db_handle(_inUse.get()));
    return result == SQLITE_ROW;
}

int Database::Statement::Changes() const { return sqlite3_changes(sqlite3_db_handle(_inUse.get())); }

double Database::Statement::nextNumber() { return sqlite3_column_double(_inUse.get(), _column++); }

std::string Database::Statement::nextText() {
    const auto* const letters = reinterpret_cast<const char*>(sqlite3_column_text(_inUse.get(), _column));
    const int length = sqlite3_column_bytes(_inUse.get(), _column++);
    return letters ? std::string(letters, length) : "";
}

}
