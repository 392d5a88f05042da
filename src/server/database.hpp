#pragma once
#include <boost/pfr/core.hpp>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/core/node.hpp"

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// An SQL statement that is written in the source. A text that is put together while the server runs cannot become one.
struct Sql {
    consteval Sql(const char* text) : Text(text) {}
    const char* Text;
};

// The data cannot be read or written now. Nothing is wrong with the request.
struct DataError : std::runtime_error {
    DataError(const std::string& reason, int code) : std::runtime_error(reason), Code(code) {}
    int Code;  // the error code of SQLite
    // Another program holds the data. The request may succeed a moment later.
    bool IsBusy() const;
    bool IsDiskFull() const;
    bool IsMoved() const;
};

// All data of the server, in one file. Rows are read into a number, a text, or a struct of these in the order of the
// columns. A query with more or fewer columns than the struct has fields throws:
//     _database.First<Profile>("SELECT name, level FROM players WHERE id = ?", id)
class Database {
public:
    static const std::span<const Sql> TableChanges;  // what has made the tables as they are now, in this order

    // Holds so many bytes of the disk in a file of their own. The data get them when others have filled the rest.
    // Makes the changes that the file does not have yet, all or none. A file with more of them is from a newer server:
    // it is refused, and stays as it is.
    explicit Database(const std::filesystem::path& file, std::uintmax_t reserveBytes = 0,
                      std::span<const Sql> tableChanges = TableChanges);
    Database(const Database&) = delete;
    ~Database();

    // When this returns, all changes are on the disk. If it throws, there are none. Work that only reads does not wait
    // for other programs. If another program writes at the same moment, or if the disk is full and the reserve can
    // help, the work is done a second time.
    void Transact(const std::function<void()>& work);
    // Whether the disk has so much room for all data together.
    bool HasRoomFor(double bytes) const;
    // Sets the longest wait for another program that uses the file. It is 5 s if this is not called.
    void WaitForOthers(int milliseconds);

    int Run(Sql sql, const auto&... values) {  // returns how many rows it changed
        Statement statement = prepare(sql, values...);
        while (statement.Next()) {}
        return statement.Changes();
    }

    template <class T> std::vector<T> All(Sql sql, const auto&... values) {
        std::vector<T> rows;
        for (Statement statement = query<T>(sql, values...); statement.Next();) statement.Read(rows.emplace_back());
        return rows;
    }

    template <class T> std::optional<T> First(Sql sql, const auto&... values) {
        std::optional<T> row;
        if (Statement statement = query<T>(sql, values...); statement.Next()) statement.Read(row.emplace());
        return row;
    }

    // Single values that belong to no table.
    void Keep(std::string_view name, const auto& value) {
        Run("REPLACE INTO kept (name, value) VALUES (?, ?)", name, value);
    }
    template <class T> std::optional<T> Kept(std::string_view name) {
        return First<T>("SELECT value FROM kept WHERE name = ?", name);
    }

private:
    class Statement {
    public:
        explicit Statement(sqlite3_stmt* prepared);

        void Bind(std::string_view text);
        template <class T>
        void Bind(T number)
            requires std::is_arithmetic_v<T>
        {
            bindNumber(double(number));
        }
        template <class T> void Bind(const std::optional<T>& value) { value ? Bind(*value) : void(++_bound); }

        void RequireColumns(int count) const;
        bool Next();
        int Changes() const;
        template <class T> void Read(T& target) {
            if constexpr (std::is_arithmetic_v<T>) target = T(nextNumber());
            else if constexpr (std::same_as<T, std::string>) target = nextText();
            else boost::pfr::for_each_field(target, [&](auto& field) { Read(field); });
        }

    private:
        void bindNumber(double number);
        double nextNumber();
        std::string nextText();

        std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> _inUse;
        int _bound = 0;
        int _column = 0;
    };

    Statement prepare(Sql sql, const auto&... values) {
        Statement statement(prepared(sql));
        (statement.Bind(values), ...);
        return statement;
    }
    template <class T> Statement query(Sql sql, const auto&... values) {
        Statement statement = prepare(sql, values...);
        statement.RequireColumns(columnsOf<T>());
        return statement;
    }
    template <class T> static consteval int columnsOf() {
        if constexpr (std::is_arithmetic_v<T> || std::same_as<T, std::string>) return 1;
        else
            return []<std::size_t... I>(std::index_sequence<I...>) {
                return (columnsOf<boost::pfr::tuple_element_t<I, T>>() + ...);
            }(std::make_index_sequence<boost::pfr::tuple_size_v<T>>());
    }
    sqlite3_stmt* prepared(Sql sql);
    void refuseNewerTables();
    void changeTables();
    void makeFileShrink();
    std::uintmax_t freeBytes() const;
    void takeReserve() const;
    void makeRoom();
    void attemptOrWait(const std::function<void()>& work);
    void attempt(Sql begin, const std::function<void()>& work);
    void commit();

    const std::filesystem::path _path, _reserve;
    const std::uintmax_t _reserveBytes;
    const std::span<const Sql> _tableChanges;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> _file;
    std::map<const char*, std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>> _statements;
};

}
