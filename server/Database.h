#pragma once

#include <concepts>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace carrom::server {

// The disk is full, a rule of a table is broken, a statement is wrong.
struct DatabaseError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// What stands in the place of a `?`, or in a column.
struct SqlValue {
  std::variant<std::nullptr_t, std::int64_t, double, std::string> content;

  SqlValue(std::nullptr_t = nullptr) : content(nullptr) {}
  SqlValue(std::integral auto number) : content(static_cast<std::int64_t>(number)) {}
  SqlValue(double number) : content(number) {}
  SqlValue(std::string text) : content(std::move(text)) {}
  SqlValue(std::string_view text) : content(std::string(text)) {}
  SqlValue(const char* text) : content(std::string(text)) {}
};

// Its columns count from 0. NULL reads as 0 or as an empty text; a column of another kind throws.
struct Row {
  std::vector<SqlValue> columns;

  bool isNull(std::size_t column) const { return columns.at(column).content.index() == 0; }
  std::int64_t number(std::size_t column) const;
  int integer(std::size_t column) const { return static_cast<int>(number(column)); }
  double decimal(std::size_t column) const;
  std::string text(std::size_t column) const;
};

// All that the service keeps, in one SQLite file that is the user's alone. Damaged indexes are made anew.
// A file that is damaged beyond them, missing, empty or without its end gives way to its spare copy. Whatever
// fails throws DatabaseError. Statements are constant texts; values go in by `?` or `?1`.
//
//   database.transaction([&] {
//     if (database.run("UPDATE codes SET used = 1 WHERE code = ? AND NOT used", code) == 0)
//       throw Refusal("That code is used up.");
//     database.afterCommit([=] { tell(player); });
//   });
class Database {
 public:
  explicit Database(const std::filesystem::path& file = {});  // without one nothing outlasts the object
  Database(const Database&) = delete;
  ~Database();

  // Brings the tables of one subject up to date. Each step is a script that runs once in the life of a file,
  // and their count is the subject's version: steps are added at the end, and never changed.
  void migrate(std::string_view subject, const std::vector<const char*>& steps);

  int run(std::string_view sql, const auto&... values) {  // how many rows it has changed
    query(sql, {SqlValue(values)...});
    return changes();
  }
  std::vector<Row> rows(std::string_view sql, const auto&... values) {
    return query(sql, {SqlValue(values)...});
  }
  std::optional<Row> row(std::string_view sql, const auto&... values) {  // the first one
    auto all = rows(sql, values...);
    return all.empty() ? std::nullopt : std::optional(std::move(all.front()));
  }
  std::int64_t number(std::string_view sql, const auto&... values) {  // its first column; 0 without a row
    const auto first = row(sql, values...);
    return first ? first->number(0) : 0;
  }

  // When it returns, all that `work` has written is on the disk; when it throws, none of it is. One inside
  // another can fail by itself, and is committed with the outermost.
  void transaction(const std::function<void()>& work);
  // For telling, and for changes in memory: called behind the commit, never if there is none, and at once
  // outside of a transaction.
  void afterCommit(std::function<void()> call);

  // Renews the spare copy, unless nothing has changed or the last one is still being written; the end does
  // so too. Only the reading takes the caller's time: another thread checks the copy, and writes it if it is
  // sound. A failure is logged, and leaves the older copy. Not within a transaction.
  void keepSpare();

 private:
  struct Close {
    void operator()(sqlite3* connection) const;
    void operator()(sqlite3_stmt* statement) const;
  };

  bool open(const std::filesystem::path& file);  // false: it is damaged
  void close(bool leavingLog);                   // the write-ahead log stays beside the file
  bool hasSoundSpare() const;
  bool isOlderThanSpare();
  void setSpareAside(const std::filesystem::path& file);
  void setUserVersion(std::int64_t version);
  bool rebuild(const std::filesystem::path& file, bool whole);  // false: a table is damaged too
  void recover(const std::filesystem::path& file, bool damaged);
  std::size_t stepsFound(const std::vector<const char*>& steps);  // their tables and columns are there
  std::vector<Row> query(std::string_view sql, const std::vector<SqlValue>& values);
  void check(int result) const;
  int changes() const;

  std::unique_ptr<sqlite3, Close> connection_;
  std::map<std::string, std::unique_ptr<sqlite3_stmt, Close>, std::less<>> prepared_;
  int depth_ = 0;  // of transactions
  std::vector<std::function<void()>> afterCommit_;

  std::filesystem::path spare_;        // none without a file
  std::future<std::int64_t> sparing_;  // gives the next `spared_`
  std::int64_t spared_ = -1;           // the count of changed rows that the spare copy stands for
};

}  // namespace carrom::server
